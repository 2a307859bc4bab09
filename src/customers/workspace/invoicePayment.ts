import { ask, confirmed } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { toNumber } from '@/core/values/numbers'
import { readCreditNotes } from '@/shared/refunds/returned'
import type { DebtorInvoiceRow } from '@/store/sales/debtors'
import { dispatch } from '@/store/store'
import type { DebtorAccount } from './account'

/** Settles one invoice into a safe of the account's currency. The service works out the amount. */
export async function payInvoice(account: DebtorAccount, invoice: DebtorInvoiceRow): Promise<void> {
  const { TranactionID, amount, date } = invoice
  const [safes, creditNotes, verified] = await Promise.all([
    dispatch('searchSafes', { safeName: '', currency: account.currency.Name }),
    quietly(readCreditNotes(TranactionID, date)),
    quietly(dispatch('getDebtorBalance', account.id)),
  ])
  if (!safes.length) return void showWarning('No payment accounts/safes available for this currency')

  // One sum often pays several invoices, and each of them stays in the list with its button.
  const owed = Math.max(verified ?? account.balance, 0)
  const isLikelyPaid = owed === 0 || (!creditNotes?.length && toNumber(amount) >= 2 * owed)
  const payment = await ask({
    title: isLikelyPaid ? 'Pay more than is owed?' : 'Select Payment Source',
    icon: isLikelyPaid ? 'warning' : undefined,
    text: [
      `Invoice ${TranactionID} of ${account.money(toNumber(amount))}`,
      // Whoever reads the whole amount here would ask the customer for it.
      creditNotes?.length && `Some of it was credited, by ${creditNotes.join(', ')}: only the rest is to be paid.`,
      isLikelyPaid && `This customer owes ${account.money(owed)}. What is paid above that stays on the account.`,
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
