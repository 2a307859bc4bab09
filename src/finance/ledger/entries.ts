import { rateOf } from '@/store/finance/currencies'
import { getters } from '@/store/store'

/** Whether an entry was taken into a close of its account. Open ones come as nothing, 0, "0" or false. */
export function isClosed({ closed }: { closed?: unknown }): boolean {
  return Boolean(closed) && !['0', 'false'].includes(String(closed))
}

/** Balances and entries come in the base currency: divided by this they are in the account's own. */
export function rateOfAccount(symbol: string | undefined): number {
  return rateOf(symbol ? getters.getCurrencyBySymbol(symbol) : getters.getBaseCurrency)
}
