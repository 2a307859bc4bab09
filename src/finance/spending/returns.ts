import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import type { SpendingRow } from './accountTotals'

/**
 * The entries that can still be returned. No service marks one that was: its return stands in the list too, with the amount
 * below 0 and the same words in its reason. Where two are alike, only the service knows which of them went back.
 */
export function leftToReturn<Row extends SpendingRow>(rows: readonly Row[]): Set<Row['ledgerID']> {
  const entries = rows.filter(({ amount }) => toNumber(amount) > 0)
  const returns = rows.filter(({ amount }) => toNumber(amount) < 0)
  const isLeft = (entry: Row) => {
    const own = returns.filter((back) => takesBack(back, entry))
    const alike = entries.filter((one) => own.some((back) => takesBack(back, one)))
    return !own.length || own.length < alike.length
  }
  return new Set(entries.filter(isLeft).map(({ ledgerID }) => ledgerID))
}

const takesBack = (back: SpendingRow, entry: SpendingRow) =>
  back.acc_name === entry.acc_name &&
  roundAmount(sumOf([back, entry], ({ amount }) => amount)) === 0 &&
  String(back.reason ?? '').endsWith(String(entry.reason ?? ''))
