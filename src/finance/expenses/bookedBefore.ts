import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'
import { isSameCode } from '@/core/values/codes'
import { displayDay } from '@/core/values/dates'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { totalText } from '@/shared/currencies/totalText'
import type { ExpenseForm } from '@/store/finance/expenses'
import { leftToReturn } from '../spending/returns'
import { readExpensesOf } from './requests'

/**
 * Two people may each enter one bill, or one of them after the telephone rang. The list has no numbers of bills, so it is
 * known by its day, category, amount and words. One that was returned was entered anew on purpose.
 */
export async function bookedBefore({ date, Expense, InclAmount, Reason }: ExpenseForm): Promise<Doubt | undefined> {
  if (await mayBeBooked('Expense')) return undefined
  const rows = (await quietly(readExpensesOf(date.slice(0, 10)))) ?? []
  const left = leftToReturn(rows)
  const before = rows.find(
    ({ ledgerID, acc_name, amount, reason }) =>
      left.has(ledgerID) &&
      isSameCode(acc_name, Expense) &&
      toNumber(amount) === toNumber(InclAmount) &&
      isSameCode(reason, Reason),
  )
  if (!before) return undefined
  return {
    title: 'Booked before?',
    text: phrase`"${before.reason}" of ${displayDay(date)} over ${totalText(before.amount, before.symbol)} was booked already (${before.user}).\nIs this another one?`,
    confirm: 'Book',
    cancel: "Don't Send",
  }
}
