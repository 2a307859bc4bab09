import type { CurrencyRecord } from '@/core/storage/records'
import { phrase } from '@/core/values/format'
import { getters } from '@/store/store'

/**
 * Services name the currency of an account, a supplier or an item by its symbol alone: a second "$" would pay and show every
 * dollar at the rate of the other. One that is stored like that can still be saved.
 */
export function problemWithSymbol({ id, Symbol }: Partial<CurrencyRecord>): string | undefined {
  const symbol = Symbol?.trim()
  const alike = getters.getStoreCurrencies.filter((one) => symbol && one.Symbol?.trim() === symbol)
  if (!alike.length || alike.some((one) => one.id === id)) return undefined
  return phrase`${symbol} stands for ${alike[0]!.Name} already. Please enter another symbol: amounts tell their currency by it alone.`
}
