import { isAnythingSet } from '@/core/values/flags'
import { rateOf } from '@/store/finance/currencies'
import { getters } from '@/store/store'

/** Whether an entry was taken into a close of its account. */
export const isClosed = ({ closed }: { closed?: unknown }) => isAnythingSet(closed)

/** Balances and entries come in the base currency: divided by this they are in the account's own. */
export function rateOfAccount(symbol: string | null | undefined): number {
  return rateOf(symbol ? getters.getCurrencyBySymbol(symbol) : getters.getBaseCurrency)
}

/** For a balance that is shown as it came. */
export function symbolOfBalance(symbol: string | undefined): string | undefined {
  return rateOfAccount(symbol) === 1 ? symbol : getters.getBaseCurrency.Symbol
}
