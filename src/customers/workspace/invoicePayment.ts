/*
 * Pays one invoice from a chosen safe, after telling the user what may speak against it. Safes,
 * payments, credit notes and balance are read together, and `standingOf` turns them into the
 * dialog's title and text. These doubts warn but don't block. On confirmation the payments are
 * read again and compared with the first reading, before the payment is sent.
 */
import { ask, confirmed } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { stillOpen } from '@/core/requests/stillOpen'
import { isSameCode } from '@/core/values/codes'
import { displayDate } from '@/core/values/dates'
import { phrase, roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import { readCreditNotes } from '@/shared/refunds/returned'
import { paidBefore } from '@/shared/workspace/paidBefore'
import type { DebtorInvoiceRow } from '@/store/sales/debtors'
import { currentDate } from '@/store/session/root'
import { dispatch } from '@/store/store'
import { readCustomerPayments } from '../payments/paid'
import type { DebtorAccount } from './account'

/** Settles one invoice into a safe of the account's currency. The service works out the amount. */
export async function payInvoice(account: DebtorAccount, invoice: DebtorInvoiceRow): Promise<void> {
  const { TranactionID: invoiceNumber, date } = invoice
  // Only the safes are indispensable, so their failure ends the payment. The other three are read
  // quietly: a failure leaves undefined, which is dealt with further down.
  const [safes, payments, creditNotes, balance] = await Promise.all([
    dispatch('searchSafes', { safeName: '', currency: account.currency.Name }),
    quietly(readCustomerPayments(account.id, date)),
    quietly(readCreditNotes(invoiceNumber, date)),
    quietly(dispatch('getDebtorBalance', account.id)),
  ])
  if (!safes.length) return void showWarning('No payment accounts/safes available for this currency')

  const { doubt, text } = standingOf(account, invoice, { payments, creditNotes: creditNotes ?? [], balance })
  const payment = await ask({
    title: doubt || 'Select Payment Source',
    icon: doubt ? 'warning' : undefined,
    text,
    confirm: 'Continue',
    fields: [
      {
        name: 'paidFrom',
        label: 'Account / Safe',
        kind: 'choice',
        options: safes,
        placeholder: 'Select account/safe',
        required: 'Please select an account or safe.',
      },
    ],
    async work({ paidFrom }) {
      const words = `Invoice ${invoiceNumber} was paid meanwhile.`
      // Compares the sums paid for this invoice, so a new payment for another one doesn't count.
      // With 0 at first and 500 now, the user gets the words above. If either reading failed there
      // is nothing to compare, and the payment goes on.
      const isPaid = (now?: Payment[]) => now && payments && paidFor(invoice, now) !== paidFor(invoice, payments)
      await stillOpen(quietly(readCustomerPayments(account.id, date)), (now) => isPaid(now) && words)
      return dispatch('makeInvoicePayment', { invoiceNumber, paidFrom })
    },
  })
  if (!payment.confirmed) return
  showSuccess('Payment Successful')
  // Started before the print question and awaited after it, so the boards refresh while the user
  // decides.
  const reloading = account.reload()

  const receipt = payment.result?.id
  if (receipt && (await confirmed({ title: 'Do you want to Print Payment?' })))
    await dispatch('printAccountPayment', receipt)
  await reloading
}

type Payment = Awaited<ReturnType<typeof readCustomerPayments>>[number]

/** The service writes "Invoice 10869" on what was paid for an invoice. Some write only its number. */
const isFor = ({ TranactionID }: DebtorInvoiceRow, { words }: Payment) =>
  [`Invoice ${TranactionID}`, TranactionID].some((name) => isSameCode(words, name))
/**
 * Payments that don't name this invoice add 0, so the sum is 0 when none does.
 */
const paidFor = (invoice: DebtorInvoiceRow, payments: Payment[]) =>
  sumOf(payments, (payment) => (isFor(invoice, payment) ? payment.amount : 0))

interface Standing {
  /** None when they couldn't be read: the user can pay all the same. */
  payments: Payment[] | undefined
  /**
   * Empty too when they couldn't be read.
   */
  creditNotes: string[]
  /**
   * When undefined, the balance that the account already holds is used.
   */
  balance: number | undefined
}

/** What the payer is told about the invoice, and what speaks against paying it whole. */
function standingOf(account: DebtorAccount, invoice: DebtorInvoiceRow, standing: Standing) {
  // The default lets the sums below work on an empty list. Whether the reading failed is still
  // seen in `standing.payments`.
  const { payments = [], creditNotes, balance } = standing
  const amount = toNumber(invoice.amount)
  const money = account.money(amount)
  const paid = paidFor(invoice, payments)
  const repeated = paidBefore(payments, { amount, day: currentDate(), money })
  // A customer in credit has a negative balance, which counts as owing nothing.
  const owed = Math.max(balance ?? account.balance, 0)
  // Rounded first, so that a floating-point remainder doesn't count as more than owed.
  const isMoreThanOwed = roundAmount(amount - owed) > 0
  const others = payments.filter((payment) => !isFor(invoice, payment))
  // Lines that don't apply come out as false, 0 or undefined, and are filtered out at the end.
  const text = [
    `Invoice ${invoice.TranactionID} of ${money}`,
    // Whoever reads the whole amount here would ask the customer for it.
    creditNotes.length && `It was credited, by ${creditNotes.join(', ')}: only what is left of it is to be paid.`,
    !standing.payments && 'What was paid for it could not be read. Check that before you pay.',
    paid && `${account.money(paid)} was paid for it already.`,
    !paid && repeated?.text,
    isMoreThanOwed && `This customer owes ${account.money(owed)}. What is paid above that stays on the account.`,
    ...(others.length ? ['Also paid since then:', ...shortList(others.map(inWords))] : []),
  ]
  // An earlier payment takes precedence in the title. After a credit, paying more than is owed is
  // no doubt unless nothing is owed: for an invoice of 500 with a credit note and 300 owed, the
  // text mentions the surplus but the title stays neutral.
  const doubt =
    ((paid || repeated) && 'Paid before?') ||
    (isMoreThanOwed && (!creditNotes.length || owed === 0) && 'Pay more than is owed?')
  return { doubt, text: text.filter(Boolean).join('\n') }

  function inWords({ date, amount: sum, words, user }: Payment) {
    return phrase`${displayDate(date)}: ${account.money(sum)}, ${words} (${user})`
  }
}
