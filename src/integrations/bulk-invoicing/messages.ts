/*
 * Turns what is known of an invoice's result into text and shows it in a dialog with a single
 * button. `resultText` looks the code up and is kept apart from the dialog, so the wording can be
 * used without opening one. Failures of a submission have a dialog of their own, which reads the
 * error and not the code.
 */
import { ask } from '@/core/dialogs/questions'
import type { BulkInvoiceLine, BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'
import { getSmartInvoiceResponseInfo } from '@/store/fiscal/smartInvoiceCodes'
import { nameOf } from './invoices'

/** What the revenue authority last said of an invoice. */
export function resultText({ code, message }: Pick<BulkInvoiceRecord, 'code' | 'message'>): string {
  const { status, entity, action } = getSmartInvoiceResponseInfo(code)
  // An unknown code has no entity or advice to show, so the message stands alone.
  if (status === 'unknown') return message || 'No message available'
  const advice = action === 'reregister_and_retry' && 'Please re-register the smart invoice and try again'
  // The filter drops an empty message and the `false` of a missing advice, so no blank lines
  // remain.
  return [`Code: ${code}`, `Entity: ${entity}`, message, advice].filter(Boolean).join('\n')
}

export async function showInvoiceMessage(invoice: BulkInvoiceRecord): Promise<void> {
  const title = `Invoice ${nameOf(invoice)} Message`
  await ask({ title, text: resultText(invoice), icon: 'info', confirm: 'OK', cancel: false })
}

export async function showFailedError({ invoiceId, error }: BulkInvoiceLine): Promise<void> {
  // The error may be a text or an object with a message, and an empty one of either kind gets the
  // general wording.
  const reason = (typeof error === 'string' ? error : error?.message) || 'Unknown error occurred'
  const text = `Invoice ${invoiceId || 'N/A'} failed with error: ${reason}`
  await ask({ title: 'Error', text, icon: 'error', confirm: 'OK', cancel: false })
}
