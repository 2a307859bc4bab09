import { quietly } from '@/core/failures/errorHandler'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { rateOf } from '@/store/finance/currencies'
import type { NewTransferLine } from '@/store/stockWork/transferRecords'
import { dispatch, getters } from '@/store/store'

/** An item that is to be sent, as a search, a scan or the list of what another store is short of has it. */
interface ListedItem extends Omit<NewTransferLine, 'sendPrice'> {
  price: number
  /** Id of the currency that the price is in. Not every service names it. */
  currency?: number
}

/**
 * The one way into a transfer. All of it is in the store's currency, while the services list the price in the item's own:
 * what sells for $ 7.5 would be sent for K 7.5. The stock is kept for the question about a quantity that exceeds it.
 */
export async function newLine({ price, currency, ...line }: ListedItem): Promise<NewTransferLine> {
  const isPriceKnown = currency !== undefined || getters.getStoreCurrencies.length === 1
  const isKnown = isPriceKnown && line.QTY !== undefined
  const reading = isKnown ? Promise.resolve(null) : dispatch('getItemByPLU', line.Plu)
  const item = await (isPriceKnown ? quietly(reading) : reading)
  const sendPrice = await inStoreCurrency(price, currency ?? item?.currency)
  return { ...line, sendPrice, QTY: line.QTY ?? item?.QTY }
}

async function inStoreCurrency(price: number, currency?: number): Promise<number> {
  if (String(currency ?? getters.getBaseCurrency.id) === String(getters.getBaseCurrency.id)) return price
  await dispatch('requireCurrencies')
  return roundAmount(toNumber(price) * rateOf(getters.getCurrencyById(currency)))
}
