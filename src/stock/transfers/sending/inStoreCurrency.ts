import type { BelowMinimumRow } from '@/shared/belowMinimum/pickBelowMinimum'
import type { NewTransferLine } from '@/store/stockWork/transferRecords'
import { dispatch, getters } from '@/store/store'
import { productPrice } from '../../preparation/options'

/**
 * The line at its item's price in the store's currency, which all of a transfer is in. The services list the price in the
 * item's own currency, and most don't name that: what sells for $ 7.5 would be sent for K 7.5.
 */
export async function inStoreCurrency(line: NewTransferLine, listed?: BelowMinimumRow): Promise<NewTransferLine> {
  if (getters.getStoreCurrencies.length === 1) return line
  const item = listed?.currency ? listed : await dispatch('getItemByPLU', line.Plu)
  const base = getters.getBaseCurrency.id
  return item && String(item.currency ?? base) !== String(base)
    ? { ...line, sendPrice: await productPrice(item) }
    : line
}
