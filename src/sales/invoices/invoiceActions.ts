/*
 * Runs the credit, refund and email actions of a row in the invoice search. Crediting starts with
 * one question that has two ways on: confirming credits the whole invoice, while the deny button
 * leads to the refund page for selected lines. Both ways ask mayRefund before they go further.
 * Emailing stands apart and only needs the row and the customer's address.
 */
import { ask } from '@/core/dialogs/questions'
import { showWarning } from '@/core/messages/messages'
import { handOver } from '@/core/navigation/links/handover'
import { goTo } from '@/core/navigation/router'
import { currencySymbol, phrase } from '@/core/values/format'
import { emailDocument } from '@/shared/email/emailDocument'
import type { InvoiceSearchRow } from '@/store/sales/invoices'
import { dispatch } from '@/store/store'
import { totalText } from '@/shared/currencies/totalText'
import { mayRefund } from '@/shared/refunds/permission'
import { creditNoteNumbers, stillCreditable } from '@/shared/refunds/returned'
import { addressOfCustomer } from '../customerAddress'

/** Asks whether to take back the whole invoice or some of its lines. True when the whole was credited. */
export async function creditInvoice(invoice: InvoiceSearchRow): Promise<boolean> {
  const answer = await ask({
    title: 'Are you sure?',
    text: `Invoice ${invoice.InvNum}\nThis will Credit The Entire Invoice!`,
    icon: 'warning',
    confirm: 'Credit Entire Invoice',
    deny: 'Refund Selected Items',
    cancel: 'Cancel',
    danger: true,
    size: 560,
    async work() {
      // The order matters: permission first, then the check, then the credit. The result of
      // stillCreditable is not used, so it can stop the credit only by throwing.
      if (!(await mayRefund())) return false
      const { InvNum, CustomerID, date, creditNoteNumbers: known } = invoice
      await stillCreditable(InvNum, date, creditNoteNumbers(known))
      return dispatch('creditEntireInvoice', { invoiceNumber: InvNum, customerID: CustomerID })
    },
  })
  if (answer.by === 'deny') await openRefund(invoice)
  // Prints what the credit action returned, not the original invoice. The printing is not awaited,
  // so the caller hears of the credit without waiting for the printer.
  if (answer.confirmed) void dispatch('printInvoice', { invoice: answer.result, reprint: false })
  return answer.confirmed
}

/**
 * Without an invoice number it only warns, and without permission it ends before anything is
 * handed over. The hand-over and the route name the same invoice, and the hand-over comes first.
 */
export async function openRefund({ InvNum, Symbol }: InvoiceSearchRow): Promise<void> {
  if (!InvNum) return void showWarning('No invoice selected for refund')
  // The lines of an invoice come without their currency, which only the search tells.
  const query = Symbol && Symbol !== currencySymbol.value ? { sym: Symbol } : {}
  if (!(await mayRefund())) return
  handOver('InvoiceRefund', String(InvNum))
  await goTo({ name: 'InvoiceRefund', params: { invNum: InvNum }, query })
}

export async function emailInvoice(invoice: InvoiceSearchRow): Promise<void> {
  // The address is looked up while the arguments are put together, so emailDocument isn't called
  // until it is there, and not at all if the lookup throws.
  await emailDocument({
    title: `Send Invoice #${invoice.InvNum}`,
    documentType: 'invoice',
    id: invoice.InvNum,
    address: await addressOfCustomer(invoice.CustomerID),
    note: [
      phrase`Created By : ${invoice.user}`,
      phrase`Payment Type : ${invoice.PaymentType}`,
      `Invoice Total : ${totalText(invoice.Total, invoice.Symbol)}`,
    ].join('\n'),
    notePlaceholder: 'Enter additional notes for the email',
    confirm: 'Send Email',
    staysOpen: true,
  })
}
