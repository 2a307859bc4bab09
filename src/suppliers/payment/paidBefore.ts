import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'
import { displayDate, extractDatePart } from '@/core/values/dates'
import { phrase } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { readInvoicePayments } from '@/shared/purchasing/paying/debts'
import { isTooMuch } from '@/shared/purchasing/paying/overpayment'
import { isNumbered } from '@/shared/purchasing/vouchers/sameInvoice'
import type { Doubt } from '@/core/dialogs/doubts'

interface InvoicePayment {
  supplier: string
  invoiceNumber: string
  amount: number
  date: string | null
  /** Writes a figure in the supplier's currency. */
  money: (figure: number) => string
}

/**
 * Two people may pay one invoice on the same morning, and the supplier is owed enough for others that nobody notices. An
 * invoice is also paid in parts, so this asks only about more than came with it, and about the same amount once more: on
 * the same day or, where no goods came with the number, whenever it was. "On account" may be the same amount every week.
 */
export async function paidBefore({
  supplier,
  invoiceNumber,
  amount,
  date,
  money,
}: InvoicePayment): Promise<Doubt | undefined> {
  if (await mayBeBooked(`Payment to supplier ${supplier}`)) return undefined
  const before = (await quietly(readInvoicePayments(supplier, invoiceNumber))) ?? { payments: [], left: null }
  const [last] = before.payments
  const isPaidOnce = before.left === null && isNumbered(invoiceNumber)
  const isRepeated = before.payments.some(
    ({ Inclusive, Date: paidOn }) =>
      toNumber(Inclusive) === amount && (isPaidOnce || extractDatePart(paidOn) === extractDatePart(date ?? '')),
  )
  const isMoreThanLeft = before.left !== null && isTooMuch(amount, before.left)
  if (!last || !(isRepeated || isMoreThanLeft)) return undefined
  const paid = money(sumOf(before.payments, ({ Inclusive }) => Inclusive))
  const how = before.payments.some(({ isRequested }) => isRequested) ? 'paid or sent for approval' : 'paid'
  return {
    title: 'Paid before?',
    text: phrase`${paid} was ${how} for invoice ${invoiceNumber} already (${displayDate(last.Date)}, ${last.User}). This would be ${money(amount)} more.`,
    confirm: 'Pay',
    cancel: "Don't Send",
  }
}
