import type { Doubt } from '@/core/dialogs/doubts'
import { isSameCode } from '@/core/values/codes'
import { displayDate, extractDatePart } from '@/core/values/dates'
import { phrase, roundAmount } from '@/core/values/format'

interface Payment {
  date: string
  /** What it was for. */
  words: string
  amount: number
  user?: string
  invoice?: string
}

/** Two people may enter one payment: on the same day, each in their own words, or under the same invoice number. */
export function paidBefore(
  payments: readonly Payment[],
  { amount, day, invoice, money }: { amount: number; day: string; invoice?: string; money: string },
): Doubt | undefined {
  const sameAmount = payments.filter((paid) => roundAmount(paid.amount) === roundAmount(amount))
  const same =
    sameAmount.find((paid) => extractDatePart(paid.date) === extractDatePart(day)) ??
    sameAmount.find((paid) => invoice && isSameCode(paid.invoice, invoice))
  return (
    same && {
      title: 'Paid before?',
      text: phrase`${money} was booked as "${same.words}" already (${displayDate(same.date)}, ${same.user}). This would be ${money} more.`,
      confirm: 'Book',
      cancel: "Don't Send",
    }
  )
}
