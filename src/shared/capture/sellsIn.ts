import { isSet } from '@/core/values/flags'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { getters } from '@/store/store'

/**
 * The symbol of the currency that the item sells in, where that isn't the store's own. Prices on a delivery are in the
 * store's currency or the supplier's, so it leaves the price of such an item alone.
 */
export function sellsIn({ itemCurrency }: GrvLine): string | undefined {
  const currency = getters.getCurrencyById(itemCurrency)
  return currency && !isSet(currency.Base) ? currency.Symbol : undefined
}
