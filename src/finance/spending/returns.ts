import { quietly } from '@/core/failures/errorHandler'
import type { Load } from '@/core/kit/load'
import { displayDay } from '@/core/values/dates'
import { phrase, roundAmount } from '@/core/values/format'
import { sumOf } from '@/core/values/numbers'
import { bookedBack, totalText } from '@/shared/currencies/totalText'
import type { SpendingRow } from './accountTotals'

/** One of the two may be the return of the other: no list says which entry a return belongs to. */
export const isOpposite = (one: SpendingRow, other: SpendingRow) =>
  one.acc_name === other.acc_name && roundAmount(sumOf([one, other], ({ amount }) => amount)) === 0

/**
 * What is asked before an entry is returned. Only the service knows whether somebody has returned it already, so the user is
 * shown what may be its return.
 */
export async function returnWords<Row extends SpendingRow>(entry: Row, records: Load<Row[]>): Promise<string> {
  const listed = (await quietly(records.readAgain())) ?? records.value
  const question = bookedBack(entry.reason, totalText(entry.amount, entry.symbol))
  const opposite = listed.find((row) => isOpposite(entry, row))
  if (!opposite) return question
  const { reason, date, amount, symbol, user } = opposite
  return phrase`${question}\nIt may have been returned already: "${reason}" of ${displayDay(date)} over ${totalText(amount, symbol)} (${user}).`
}
