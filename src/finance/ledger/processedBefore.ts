import type { Doubt } from '@/core/dialogs/doubts'
import { mayBeBooked } from '@/core/requests/repeats'
import { displayDay, extractDatePart } from '@/core/values/dates'
import { rangeOf } from '@/core/values/period'
import { isInBooks } from '@/shared/safes/movedBefore'
import { bookedBefore } from '../spending/bookedBefore'
import { readExpenses } from '../spending/requests'
import type { Journal } from './journal'

/**
 * Two people may each enter one journal. What it puts on an expense account stands among the expenses, with its reason; any
 * other is known by its accounts and amounts. `rate` is that of the journal's currency.
 */
export async function processedBefore({ reason, dateTime, lines }: Journal, rate: number): Promise<Doubt | undefined> {
  const expenses = lines.filter(({ debit, chartType }) => debit && chartType === 'Expense')
  if (expenses.length) {
    const bookings = expenses.map(({ account, value: amount }) => ({ account, amount, reason }))
    return bookedBefore('Manual journal', readExpenses, dateTime, ...bookings)
  }
  if (await mayBeBooked('Manual journal')) return undefined
  const day = extractDatePart(dateTime)
  const range = rangeOf({ hasTimes: false, from: day, to: day })
  const entries = lines.map(({ account, debit, value }) => ({ account, debit, amount: value * rate }))
  if (!range || !(await isInBooks(entries, range))) return undefined
  return {
    title: 'Booked before?',
    text: `A journal of ${displayDay(dateTime)} has the same amounts on the same accounts.\nIs this another one?`,
    confirm: 'Book',
    cancel: "Don't Send",
  }
}
