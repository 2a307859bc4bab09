/*
 * Sends selected bulk invoices to the service, for the first time or again, and tells the user how
 * it ended. The exported functions share one path: the list is read afresh so that settled
 * invoices drop out, the rest are posted through send, and the list is reloaded. The ShownInvoices
 * they are given is the common state: send marks a row there before its request and records the
 * outcome after it. Failed requests come back as outcomes, so the batch functions count them,
 * while retryInvoice turns them into an error for its dialog.
 */
import { openDialog } from '@/core/dialogs/dialogs'
import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import { ask, confirmed } from '@/core/dialogs/questions'
import { showInfo, showSuccess, showWarning } from '@/core/messages/messages'
import { stillOpen } from '@/core/requests/stillOpen'
import { counted } from '@/core/values/format'
import { shortList } from '@/core/values/shortList'
import { sendEach, summaryOf } from '@/shared/batches/sendEach'
import type { BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'
import FailedInvoices from './FailedInvoices.vue'
import { isAccepted, isOdd, isReady, nameOf, odditiesOf, tabOf } from './invoices'
import { outcomeOf, outcomeOfFailure, type Outcome } from './outcome'
import { withoutRepeats } from './repeatedNumbers'
import { postInvoice } from './requests'
import type { ShownInvoices } from './shownInvoices'

export async function submitInvoices(shown: ShownInvoices, selected: BulkInvoiceRecord[]): Promise<void> {
  if (!selected.some(isReady)) return
  // The test runs twice, on the selection and on the fresh copies, so the doubts below are about
  // what will really be sent.
  const ready = await stillWaiting(shown, selected.filter(isReady), isReady)
  if (ready.length === 0 || !(await isMeant(doubtAbout(ready)))) return
  const { accepted, failures, unsent } = await sendAll(shown, ready, false)
  if (accepted) showSuccess(`${counted(accepted, 'invoice')} processed successfully`)
  // Both messages may appear: with 3 accepted, 1 refused and 1 unsent, the success message names 3
  // and the dialog shows the other two.
  if (failures.length || unsent) await openDialog(FailedInvoices, { failures, unsent })
}

function doubtAbout(invoices: BulkInvoiceRecord[]): Doubt | undefined {
  const odd = invoices.filter(isOdd).map((invoice) => `${nameOf(invoice)}: ${odditiesOf(invoice).join(', ')}`)
  if (!odd.length) return undefined
  const text = shortList(odd).join('\n')
  return { title: 'Are these invoices right?', text, confirm: 'Submit All the Same', cancel: 'Back' }
}

/** Answers whether anything was sent. */
export async function retryInvoices(shown: ShownInvoices, selected: BulkInvoiceRecord[]): Promise<boolean> {
  const waiting = selected.filter((invoice) => tabOf(invoice) === 'unprocessed')
  if (waiting.length === 0) {
    showWarning('Please select at least one invoice to retry')
    return false
  }
  if (!(await confirmRetry(`the selected ${waiting.length} invoice(s)`))) return false

  // Looser than the tab test above: whatever isn't accepted by now is still sent.
  const unsettled = await stillWaiting(shown, waiting, (invoice) => !isAccepted(invoice))
  if (unsettled.length === 0) return true
  shown.tell('Retrying invoices...')
  // Copies, so the rows on the screen keep their old message until the list changes.
  const cleared = unsettled.map((invoice) => ({ ...invoice, message: '' }))
  const { accepted, failures, unsent } = await sendAll(shown, cleared, true)
  // A lost answer is among the failures but isn't a refusal, so it is counted apart: 3 failures
  // with 1 unanswered leave 2 failed.
  const unanswered = failures.filter(({ verdict }) => verdict === 'unanswered').length
  const failed = failures.length - unanswered
  // Compared with all that were to go out, so a single unsent or unanswered invoice leads to the
  // other branch.
  if (accepted === cleared.length) {
    const text = accepted === 1 ? 'Invoice process successfully' : `All ${accepted} invoices retried successfully`
    await ask({ title: 'Success!', text, icon: 'success', confirm: 'OK', cancel: false })
  } else {
    const text = `${accepted} invoices succeeded\n${failed} invoices failed`
    if (accepted) await ask({ title: 'Completed', text, icon: 'info', confirm: 'OK', cancel: false })
    await openDialog(FailedInvoices, { failures, unsent })
  }
  const summary = summaryOf(`${accepted} succeeded`, { failed, unanswered, unsent })
  // Told last, because the reload in sendAll writes its own status line for a batch and would
  // replace this one.
  shown.tell(`Retry completed: ${summary}`, accepted === cleared.length)
  return true
}

/** For the invoice's dialog: true once it is accepted, false when the user thought again. Any other end fails. */
export async function retryInvoice(shown: ShownInvoices, invoice: BulkInvoiceRecord): Promise<boolean> {
  if (!(await confirmRetry(`invoice ${nameOf(invoice)}`))) return false
  const isWaiting = (one: BulkInvoiceRecord) => one.invoiceId === invoice.invoiceId && !isAccepted(one)
  const gone = `Invoice ${nameOf(invoice)} was accepted or deleted meanwhile.`
  // The check answers false while the invoice still waits, and the text otherwise.
  await stillOpen(shown.renewed(), (invoices) => !invoices.some(isWaiting) && gone)
  if (!(await withoutRepeats([invoice], await shown.load.value.accepted)).length) return false
  const { verdict, code, message, error } = await send(shown, { ...invoice, message: '' }, true)
  await shown.reload()
  // Where the answer was lost, the service may know by now that the invoice went through.
  const isKnownAsAccepted = shown.invoices.some((one) => one.invoiceId === invoice.invoiceId && isAccepted(one))
  if (verdict === 'accepted' || (verdict === 'unanswered' && isKnownAsAccepted)) return true
  if (verdict !== 'refused') throw new Error(message)
  // With code 5, message "No stock" and no error, the text is "Code: 5. No stock".
  throw new Error(error ? `Failed to retry invoice: ${message}` : `Code: ${code}. ${message}`)
}

/** As they are stored now, without those that somebody else has sent or deleted since, or that stand in another batch. */
async function stillWaiting(
  shown: ShownInvoices,
  chosen: BulkInvoiceRecord[],
  isWaiting: (invoice: BulkInvoiceRecord) => boolean,
): Promise<BulkInvoiceRecord[]> {
  const ids = chosen.map(({ invoiceId }) => invoiceId)
  const waiting = (await shown.renewed()).filter((one) => ids.includes(one.invoiceId) && isWaiting(one))
  // Counted before repeats are taken out, so those aren't put down to somebody else: 5 chosen and
  // 3 still waiting make 2.
  const settled = chosen.length - waiting.length
  if (settled) showInfo(`${counted(settled, 'invoice')} dealt with by somebody else meanwhile, and not sent again`)
  // The accepted numbers are read after the renewal, since that may replace the loaded view.
  return withoutRepeats(waiting, await shown.load.value.accepted)
}

function confirmRetry(what: string): Promise<boolean> {
  const text = `Are you sure you want to retry ${what}?`
  return confirmed({ title: 'Confirm Retry', text, icon: 'warning', confirm: 'Yes, Retry', cancel: 'No, Cancel' })
}

async function sendAll(shown: ShownInvoices, invoices: BulkInvoiceRecord[], isRetry: boolean) {
  // The reload waits until the sending is over, and the outcomes are kept in ended meanwhile.
  const { ended, unsent } = await sendEach(invoices, 'Sending invoices', (invoice) => send(shown, invoice, isRetry))
  await shown.reload()
  // An entry without a result gives an empty list and so counts neither as accepted nor as failed.
  const outcomes = ended.flatMap((one) => ('result' in one ? { ...one.result, invoice: one.item } : []))
  const failures = outcomes.filter(({ verdict }) => verdict !== 'accepted')
  return { accepted: outcomes.length - failures.length, failures, unsent: unsent.length }
}

/** Never fails: a failed request is an outcome like any other. */
async function send(shown: ShownInvoices, invoice: BulkInvoiceRecord, isRetry: boolean): Promise<Outcome> {
  shown.mark(invoice.invoiceId, isRetry ? 'retrying' : 'processing')
  // How the last sending ended is no part of the invoice: sent again, it is the same one.
  const sent = { ...invoice, error: '', response: null }
  // A rejected request goes to outcomeOfFailure, so the line below runs for it too and the row
  // doesn't stay marked as under way.
  const outcome = await postInvoice(sent, isRetry).then(outcomeOf, outcomeOfFailure)
  // Kept by id outside the loaded list, so a reloaded batch still shows it.
  shown.record(invoice.invoiceId, outcome)
  return outcome
}
