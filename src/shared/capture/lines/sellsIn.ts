import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { rateOf } from '@/store/finance/currencies'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { getters } from '@/store/store'

type PricedLine = Pick<GrvLine, 'itemCurrency' | 'selling'>

/**
 * The symbol of the currency that the item sells in, where that isn't the store's own. Prices on a delivery are in the
 * store's currency or the supplier's, so it leaves the price of such an item alone.
 */
export function sellsIn({ itemCurrency }: PricedLine): string | undefined {
  const currency = getters.getCurrencyById(itemCurrency)
  return currency && !isSet(currency.Base) ? currency.Symbol : undefined
}

/** What the item sells for in the currency of its costs, to be compared with them. */
export const sellsFor = (line: PricedLine) =>
  toNumber(line.selling) * (sellsIn(line) ? rateOf(getters.getCurrencyById(line.itemCurrency)) : 1)
