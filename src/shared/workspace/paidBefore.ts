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

interface Typed {
  amount: number
  day: string
  invoice?: string
  /** The amount with its currency; with an invoice how any is written, since the one that was paid for it may differ. */
  money: string | ((figure: number) => string)
}

/** Two people may enter one payment: on the same day, each in their own words, or under the same invoice number. */
export function paidBefore(payments: readonly Payment[], { amount, day, invoice, money }: Typed): Doubt | undefined {
  const inMoney = (figure: number) => (typeof money === 'string' ? money : money(figure))
  const isSameAmount = (paid: Payment) => roundAmount(paid.amount) === roundAmount(amount)
  const same =
    payments.find((paid) => isSameAmount(paid) && extractDatePart(paid.date) === extractDatePart(day)) ??
    payments.find(
      (paid) => invoice && isSameCode(paid.invoice, invoice) && (isSameAmount(paid) || isRounded(paid.amount, amount)),
    )
  return (
    same && {
      title: 'Paid before?',
      text: phrase`${inMoney(same.amount)} was booked as "${same.words}" already (${displayDate(same.date)}, ${same.user}). This would be ${inMoney(amount)} more.`,
      confirm: 'Book',
      cancel: "Don't Send",
    }
  )
}

/** Cash for an invoice of K 108.85 is often K 109. */
const isRounded = (one: number, other: number) =>
  Math.abs(one - other) < 1 && (Number.isInteger(one) || Number.isInteger(other))
