import { currencySymbol, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'

/** An entry of an expense or asset account, as the lists of records have it. */
export interface SpendingRow {
  ledgerID: number | string
  date: string
  /** Name of the account. */
  acc_name?: string | null
  reason: string
  amount: number | string
  user: string
  symbol?: string | null
}

export interface AccountTotal {
  name: string
  total: number
  count: number
  symbol: string
}

/** One for each account and currency. The largest first; equal ones in the order of their first rows. */
export function accountTotals(rows: readonly Pick<SpendingRow, 'acc_name' | 'amount' | 'symbol'>[]): AccountTotal[] {
  const totals = new Map<string, AccountTotal>()
  for (const { acc_name, amount, symbol: own } of rows) {
    const name = acc_name || 'Unknown Account'
    const symbol = own || currencySymbol.value
    const key = `${symbol} ${name}`
    const account = totals.get(key) ?? { name, total: 0, count: 0, symbol }
    totals.set(key, { ...account, total: roundAmount(account.total + toNumber(amount), 6), count: account.count + 1 })
  }
  return [...totals.values()].sort((one, other) => other.total - one.total)
}
