import { ask, confirmed } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { stillOpen } from '@/core/requests/stillOpen'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { readCreditNotes } from '@/shared/refunds/returned'
import type { DebtorInvoiceRow } from '@/store/sales/debtors'
import { currentDate } from '@/store/session/root'
import { dispatch } from '@/store/store'
import { paidSince, samePayment } from '../payments/paidBefore'
import type { DebtorAccount } from './account'

/** Settles one invoice into a safe of the account's currency. The service works out the amount. */
export async function payInvoice(account: DebtorAccount, invoice: DebtorInvoiceRow): Promise<void> {
  const { TranactionID: invoiceNumber } = invoice
  const [safes, { doubt, text }] = await Promise.all([
    dispatch('searchSafes', { safeName: '', currency: account.currency.Name }),
    readStanding(account, invoice),
  ])
  if (!safes.length) return void showWarning('No payment accounts/safes available for this currency')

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
      const words = `The account was paid or credited meanwhile. Choose "Pay this invoice" again to see what is owed now.`
      await stillOpen(readStanding(account, invoice), (now) => now.text !== text && words)
      return dispatch('makeInvoicePayment', { invoiceNumber, paidFrom })
    },
  })
  if (!payment.confirmed) return
  showSuccess('Payment Successful')
  const reloading = account.reload()

  const receipt = payment.result?.id
  if (receipt && (await confirmed({ title: 'Do you want to Print Payment?' })))
    await dispatch('printAccountPayment', receipt)
  await reloading
}

/** What the payer is told about the invoice, and what speaks against paying it whole. */
async function readStanding(account: DebtorAccount, invoice: DebtorInvoiceRow) {
  const { TranactionID, date, amount: total } = invoice
  const amount = toNumber(total)
  const money = account.money(amount)
  const [creditNotes, verified, { named, unclear }, alike] = await Promise.all([
    quietly(readCreditNotes(TranactionID, date)),
    quietly(dispatch('getDebtorBalance', account.id)),
    paidSince(invoice, account),
    samePayment({ customer: account.id, amount, money, day: currentDate() }),
  ])

  // One sum often pays several invoices, or a part of one, and each stays in the list with its button.
  const owed = Math.max(verified ?? account.balance, 0)
  const isMoreThanOwed = roundAmount(amount - owed) > 0
  // Of an invoice that was credited in part, less than this amount is booked.
  const isWhole = !creditNotes?.length
  const entered = isWhole ? (named && `${named} This would be ${money} more.`) || alike : named
  const doubt = (isMoreThanOwed && (isWhole || owed === 0) && 'Pay more than is owed?') || (entered && 'Paid before?')
  const text = [
    `Invoice ${TranactionID} of ${money}`,
    // Whoever reads the whole amount here would ask the customer for it.
    !isWhole && `Some of it was credited, by ${creditNotes.join(', ')}: only the rest is to be paid.`,
    isMoreThanOwed && `This customer owes ${account.money(owed)}. What is paid above that stays on the account.`,
    entered,
    !entered && unclear.length && ['Paid since then, perhaps for it too:', ...unclear].join('\n'),
  ]
  return { doubt, text: text.filter(Boolean).join('\n') }
}
