/*
 * Sends invoices again to the revenue authority or to an accounting system and tells the user how
 * it went. The single retries report a failure themselves and return false, so their callers need
 * not catch anything from the dispatch. The bulk retry runs a batch behind a progress window and
 * sums it up in one message at the end.
 */
import { tellFailure } from '@/core/failures/errorHandler'
import { openDialog } from '@/core/dialogs/dialogs'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { showInfo, showSuccess, showWarning } from '@/core/messages/messages'
import { Batch, type BatchSummary } from '@/shared/batches/batch'
import { summaryOf } from '@/shared/batches/sendEach'
import type { InvoiceSearchRow } from '@/store/sales/invoices'
import { dispatch } from '@/store/store'
import BulkRetryProgress from './BulkRetryProgress.vue'
import { isUnanswered } from './retryFailures'

/**
 * The keys are the systems that retryPosting accepts. Each one names its store action and the
 * words that follow the invoice number on success.
 */
const postings = {
  sap: { action: 'retrySapInvoice', success: 'retry successful' },
  sage300: { action: 'retrySage300Invoice', success: 'Sage 300 retry successful' },
} as const

/** True when the revenue authority took the invoice. */
export async function retrySmartInvoice({ InvNum }: InvoiceSearchRow): Promise<boolean> {
  try {
    await dispatch('retrySmartInvoice', InvNum)
  } catch (failure) {
    tellFailure(failure)
    return false
  }
  showSuccess(`Invoice #${InvNum} retried successfully`)
  return true
}

/** True when the accounting system took the invoice. */
export async function retryPosting(system: keyof typeof postings, { InvNum }: InvoiceSearchRow): Promise<boolean> {
  const { action, success } = postings[system]
  try {
    const retried = dispatch(action, { invoiceNumber: InvNum, reason: 'Manual retry from View Invoices' })
    // The wait must stay inside the try: a rejected action arrives here with the invoice number in
    // front of its message, and the catch below turns it into false.
    await withFailurePrefix(`Failed to retry Invoice #${InvNum}`, retried)
  } catch (failure) {
    tellFailure(failure)
    return false
  }
  showSuccess(`Invoice #${InvNum} ${success}`)
  return true
}

/** Sends them all at once and shows how each stands. Closing the window stops nothing: the client waits for the rest. */
export async function retrySmartInvoices(numbers: (string | number)[], onEnded: () => void): Promise<void> {
  // With nothing to send, no window opens and onEnded isn't called.
  if (numbers.length === 0) return
  const batch = new Batch(
    numbers,
    (number) => dispatch('retrySmartInvoicesRaw', number),
    (summary) => {
      // The caller's own step runs before the message, when the batch has its summary.
      onEnded()
      sumUp(summary)
    },
  )
  // Starts before the window opens, since openDialog is awaited until it closes. The wait after it
  // keeps the promise open until the last answer is in, even if the window was closed early.
  batch.start()
  await openDialog(BulkRetryProgress, { batch })
  await batch.ended()
}

function sumUp({ succeeded, failed }: BatchSummary<unknown>): void {
  // Failures without an answer are counted apart, as those invoices may have been taken. With none
  // succeeded and 3 failed, 1 of them unanswered, the user gets the neutral message with 2 failed
  // and 1 unanswered, not the warning that all failed.
  const unanswered = failed.filter(({ failure }) => isUnanswered(failure)).length
  const counts = { failed: failed.length - unanswered, unanswered, unsent: 0 }
  if (failed.length === 0) showSuccess(`${succeeded.length} invoice(s) retried successfully`)
  else if (succeeded.length + unanswered === 0) showWarning(`All retries failed (${failed.length})`)
  else showInfo(summaryOf(`${succeeded.length} succeeded`, counts))
}
