import { toNumber } from '@/core/values/numbers'
import { rateOf } from '@/store/finance/currencies'
import { getters } from '@/store/store'

/** What an amount is worth in the base currency; a symbol that no currency has counts as that one. */
export function worthOf(amount: unknown, symbol: string | null | undefined): number {
  return toNumber(amount) * rateOf(getters.getCurrencyBySymbol(symbol ?? '') ?? getters.getBaseCurrency)
}

/** For a column whose rows name the currency of their amount: `{ key: 'Total', ...inItsCurrency('Total', 'Symbol') }`. */
export function inItsCurrency<Amount extends string, Currency extends string>(amount: Amount, symbol: Currency) {
  type Row = { [field in Amount]?: unknown } & { [field in Currency]?: string | null }
  return {
    format: 'money',
    symbol: (row: Row) => row[symbol],
    worth: (row: Row) => worthOf(row[amount], row[symbol]),
  } as const
}
