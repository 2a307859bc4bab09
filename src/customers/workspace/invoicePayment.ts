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
  const [safes, creditNotes] = await Promise.all([
    dispatch('searchSafes', { safeName: '', currency: account.currency.Name }),
    quietly(readCreditNotes(TranactionID, date)),
  ])
  if (!safes.length) return void showWarning('No payment accounts/safes available for this currency')

  const payment = await ask({
    title: 'Select Payment Source',
    text: [
      `Invoice ${TranactionID} of ${account.money(toNumber(amount))}`,
      // Whoever reads the whole amount here would ask the customer for it.
      creditNotes?.length && `Some of it was credited, by ${creditNotes.join(', ')}: only the rest is to be paid.`,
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
