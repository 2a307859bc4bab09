/*
 * Carries out what a user can do with the shown batch, from a question to the request and then to
 * the table. Both deletions take the same path: `deleted` asks, the work reads the invoices again
 * and checks that they are still unsent, and only then is the deletion dispatched. The shown list
 * changes after that has succeeded, so a refusal or a cancelled question leaves it as it was.
 */
import { ask, confirmed } from '@/core/dialogs/questions'
import { isEmailAddress } from '@/core/values/emailAddress'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { showError, showSuccess } from '@/core/messages/messages'
import { stillOpen } from '@/core/requests/stillOpen'
import { franchiseGroup } from '@/shared/branches/headOffice'
import type { BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'
import { dispatch } from '@/store/store'
import { isReady, nameOf } from './invoices'
import { mailReport } from './requests'
import type { ShownInvoices } from './shownInvoices'

/** Printing, reporting and deleting. All of it concerns the batch in the table, never one that is merely chosen. */

export async function downloadInvoices({ batch }: ShownInvoices, kind: 'success' | 'failed'): Promise<void> {
  const processed = kind === 'success'
  await dispatch('printPDFInvs', { processed, batch, group: await franchiseGroup(), auditNumbers: [] })
}

/**
 * The invoices are sent along as the table holds them, they are not read again first.
 */
export async function emailReports({ batch, invoices }: ShownInvoices): Promise<void> {
  if (batch === null) return
  const answer = await ask({
    title: 'Send Reports',
    icon: 'info',
    fields: [{ name: 'email', label: 'Email Address', kind: 'email', placeholder: 'Enter email address' }],
    confirm: 'Send',
    validate: ({ email }) => (isEmailAddress(email) ? null : 'Please enter a valid email address'),
    async work({ email }) {
      const failed = 'Failed to send reports'
      // `mailReport` answers false when the reply is anything but 'SENT'. Throwing turns that into
      // a failure as well, so the success message below isn't reached.
      if (!(await withFailurePrefix(failed, mailReport(email, batch, invoices)))) throw new Error(failed)
    },
  })
  if (!answer.confirmed) return
  const text = `Reports sent successfully to ${answer.values.email}`
  await ask({ title: 'Success', text, icon: 'success', confirm: 'OK', cancel: false })
}

export async function deleteInvoice(shown: ShownInvoices, invoice: BulkInvoiceRecord): Promise<void> {
  const { invoiceId } = invoice
  const number = nameOf(invoice)
  // Judged by the shown copy, which may be out of date, so the work below asks the same of the
  // renewed list.
  if (!isReady(invoice)) {
    const text = `You cant delete already processed invoice: ${number})`
    await ask({ title: 'NOT ALLOWED!', text, icon: 'warning', confirm: 'Ok', closeButton: true })
    return
  }
  const isGone = await deleted(`Invoice No. : ${number}`, async () => {
    // The invoice must be found and still be pending. If it has meanwhile become 'success', it is
    // in the list but doesn't match, and the text about somebody else is returned.
    const isThisReady = (one: BulkInvoiceRecord) => one.invoiceId === invoiceId && isReady(one)
    const gone = `Invoice ${number} was submitted or deleted by somebody else meanwhile.`
    // The callback answers false when all is well, otherwise the reason to stop. It has to come
    // before the dispatch, or an invoice that was just submitted could be deleted.
    await stillOpen(shown.renewed(), (invoices) => !invoices.some(isThisReady) && gone)
    await dispatch('deleteBulkSingleInvoice', invoiceId)
  })
  if (!isGone) return
  // Taken out of the table at once, without waiting for the reload.
  shown.remove(invoiceId)
  showSuccess('Done')
  await shown.reload()
}

/** Answers the number of the batch once it is gone. */
export async function deleteBatch(shown: ShownInvoices): Promise<number | undefined> {
  const { batch } = shown
  // `void` makes the answer undefined, the same as after a question that was declined.
  if (batch === null) return void showError('Please select a batch')
  const isGone = await deleted(`Batch No. : ${batch}`, async () => {
    await stillOpen(shown.renewed(), (invoices) => {
      // Has to come first, because `every` is true for an empty list and a batch that is gone
      // would pass the next check.
      if (invoices.length === 0) return `Batch ${batch} was deleted by somebody else meanwhile.`
      // One invoice that is no longer pending is enough to keep the whole batch.
      return !invoices.every(isReady) && `Batch ${batch} was submitted by somebody else meanwhile.`
    })
    await dispatch('deleteBulkBatch', batch)
  })
  if (!isGone) return
  shown.dropBatch()
  showSuccess('Batch deleted successfully')
  return batch
}

/**
 * The work is handed to the dialog, and callers touch the table only after the answer true.
 */
function deleted(what: string, work: () => Promise<void>): Promise<boolean> {
  const text = `This step cannot be reversed (${what})`
  return confirmed({
    title: 'Are you sure ?',
    text,
    confirm: 'Confirm',
    cancel: 'Cancel',
    danger: true,
    closeButton: true,
    work,
  })
}
