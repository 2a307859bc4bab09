import type { Doubt } from '@/core/dialogs/doubts'
import { displayDate, extractDatePart } from '@/core/values/dates'
import { phrase, roundAmount } from '@/core/values/format'

interface Payment {
  date: string
  /** What it was for. */
  words: string
  amount: number
  user?: string
}

/** Two people may enter one payment on the same day, each in their own words. */
export function paidBefore(
  payments: readonly Payment[],
  { amount, day, money }: { amount: number; day: string; money: string },
): Doubt | undefined {
  const same = payments.find(
    (paid) => extractDatePart(paid.date) === extractDatePart(day) && roundAmount(paid.amount) === roundAmount(amount),
  )
  return (
    same && {
      title: 'Paid before?',
      text: phrase`${money} was booked as "${same.words}" already (${displayDate(same.date)}, ${same.user}). This would be ${money} more.`,
      confirm: 'Book',
      cancel: "Don't Send",
    }
  )
}
