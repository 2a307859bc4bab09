import { ask, confirmed } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { readCreditNotes } from '@/shared/refunds/returned'
import type { DebtorInvoiceRow } from '@/store/sales/debtors'
import { currentDate } from '@/store/session/root'
import { dispatch } from '@/store/store'
import { samePayment } from '../payments/paidBefore'
import type { DebtorAccount } from './account'

/** Settles one invoice into a safe of the account's currency. The service works out the amount. */
export async function payInvoice(account: DebtorAccount, invoice: DebtorInvoiceRow): Promise<void> {
  const { TranactionID, date } = invoice
  const amount = toNumber(invoice.amount)
  const money = account.money(amount)
  const [safes, creditNotes, verified, entered] = await Promise.all([
    dispatch('searchSafes', { safeName: '', currency: account.currency.Name }),
    quietly(readCreditNotes(TranactionID, date)),
    quietly(dispatch('getDebtorBalance', account.id)),
    samePayment({ customer: account.id, amount, money, day: currentDate() }),
  ])
  if (!safes.length) return void showWarning('No payment accounts/safes available for this currency')

  // One sum often pays several invoices, or a part of one, and each stays in the list with its button.
  const owed = Math.max(verified ?? account.balance, 0)
  const isMoreThanOwed = roundAmount(amount - owed) > 0
  // Of an invoice that was credited in part, less than this amount is booked.
  const isWhole = !creditNotes?.length
  const isEntered = isWhole && entered
  const doubt = (isMoreThanOwed && (isWhole || owed === 0) && 'Pay more than is owed?') || (isEntered && 'Paid before?')
  const payment = await ask({
    title: doubt || 'Select Payment Source',
    icon: doubt ? 'warning' : undefined,
    text: [
      `Invoice ${TranactionID} of ${money}`,
      // Whoever reads the whole amount here would ask the customer for it.
      !isWhole && `Some of it was credited, by ${creditNotes.join(', ')}: only the rest is to be paid.`,
      isMoreThanOwed && `This customer owes ${account.money(owed)}. What is paid above that stays on the account.`,
      isEntered,
    ]
      .filter(Boolean)
      .join('\n'),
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
    work: ({ paidFrom }) => dispatch('makeInvoicePayment', { invoiceNumber: TranactionID, paidFrom }),
  })
  if (!payment.confirmed) return
  showSuccess('Payment Successful')
  const reloading = account.reload()

  const receipt = payment.result?.id
  if (receipt && (await confirmed({ title: 'Do you want to Print Payment?' })))
    await dispatch('printAccountPayment', receipt)
  await reloading
}
