import type { NewTransferLine } from '@/store/stockWork/transferRecords'
import { dispatch, getters } from '@/store/store'
import { productPrice } from '../../preparation/options'

/**
 * The line at its item's price in the store's currency, which all of a transfer is in. The services list the price in the
 * item's own currency and don't name that: what sells for $ 7.5 would be sent for K 7.5.
 */
export async function inStoreCurrency(line: NewTransferLine): Promise<NewTransferLine> {
  if (getters.getStoreCurrencies.length === 1) return line
  const item = await dispatch('getItemByPLU', line.Plu)
  const base = getters.getBaseCurrency.id
  return item && String(item.currency ?? base) !== String(base)
    ? { ...line, sendPrice: await productPrice(item) }
    : line
}
