import { toNumber } from '@/core/values/numbers'
import { rateOf } from '@/store/finance/currencies'
import { getters } from '@/store/store'

/** What an amount is worth in the base currency; a symbol that no currency has counts as that one. */
export function worthOf(amount: unknown, symbol: string | null | undefined): number {
  return toNumber(amount) * rateOf(getters.getCurrencyBySymbol(symbol ?? '') ?? getters.getBaseCurrency)
}
