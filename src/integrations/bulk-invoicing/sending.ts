import { openDialog } from '@/core/dialogs/dialogs'
import { ask, confirmed } from '@/core/dialogs/questions'
import { whileLoading } from '@/core/messages/loading'
import { showSuccess, showWarning } from '@/core/messages/messages'
import { counted } from '@/core/values/format'
import { allAtOnce } from '@/shared/batches/batch'
import type { BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'
import FailedInvoices from './FailedInvoices.vue'
import { isReady, tabOf } from './invoices'
import { outcomeOf, outcomeOfFailure, type Outcome } from './outcome'
import { postInvoice } from './requests'
import type { ShownInvoices } from './shownInvoices'

export async function submitInvoices(shown: ShownInvoices, selected: BulkInvoiceRecord[]): Promise<void> {
  const ready = selected.filter(isReady)
  if (ready.length === 0) return
  const { accepted, failures } = await sendAll(shown, ready, false)
  if (accepted) showSuccess(`${counted(accepted, 'invoice')} processed successfully`)
  if (failures.length) await openDialog(FailedInvoices, { failures })
}

/** Answers whether anything was sent. */
export async function retryInvoices(shown: ShownInvoices, selected: BulkInvoiceRecord[]): Promise<boolean> {
  const waiting = selected.filter((invoice) => tabOf(invoice) === 'unprocessed')
  if (waiting.length === 0) {
    showWarning('Please select at least one invoice to retry')
    return false
  }
  if (!(await confirmRetry(`the selected ${waiting.length} invoice(s)`))) return false

  shown.tell('Retrying invoices...')
  const cleared = waiting.map((invoice) => ({ ...invoice, message: '', error: '' }))
  const { accepted, failures } = await sendAll(shown, cleared, true)
  if (failures.length === 0) {
    const text = accepted === 1 ? 'Invoice process successfully' : `All ${accepted} invoices retried successfully`
    await ask({ title: 'Success!', text, icon: 'success', confirm: 'OK', cancel: false })
  } else {
    const text = `${accepted} invoices succeeded\n${failures.length} invoices failed`
    if (accepted) await ask({ title: 'Completed', text, icon: 'info', confirm: 'OK', cancel: false })
    await openDialog(FailedInvoices, { failures })
  }
  shown.tell(`Retry completed: ${accepted} succeeded, ${failures.length} failed`, failures.length === 0)
  return true
}

/** For the invoice's dialog: true once it is accepted, false when the user thought again. Any other end fails. */
export async function retryInvoice(shown: ShownInvoices, invoice: BulkInvoiceRecord): Promise<boolean> {
  if (!(await confirmRetry(`invoice ${invoice.invoiceId}`))) return false
  const { verdict, code, message, error } = await send(shown, { ...invoice, message: '', error: undefined }, true)
  void shown.reload()
  if (verdict === 'accepted') return true
  if (verdict === 'offline') throw new Error(message)
  throw new Error(error ? `Failed to retry invoice: ${message}` : `Code: ${code}. ${message}`)
}

function confirmRetry(what: string): Promise<boolean> {
  const text = `Are you sure you want to retry ${what}?`
  return confirmed({ title: 'Confirm Retry', text, icon: 'warning', confirm: 'Yes, Retry', cancel: 'No, Cancel' })
}

function sendAll(shown: ShownInvoices, invoices: BulkInvoiceRecord[], isRetry: boolean) {
  return whileLoading(
    async () => {
      const { succeeded: ended } = await allAtOnce(invoices, (invoice) => send(shown, invoice, isRetry))
      await shown.reload()
      const outcomes = ended.map(({ item, result }) => ({ ...result!, invoice: item }))
      const failures = outcomes.filter(({ verdict }) => verdict !== 'accepted')
      return { accepted: outcomes.length - failures.length, failures }
    },
    `Sending ${counted(invoices.length, 'invoice')}...`,
  )
}

/** Never fails: a failed request is an outcome like any other. */
async function send(shown: ShownInvoices, invoice: BulkInvoiceRecord, isRetry: boolean): Promise<Outcome> {
  shown.mark(invoice.invoiceId, isRetry ? 'retrying' : 'processing')
  const outcome = await postInvoice(invoice, isRetry).then(outcomeOf, outcomeOfFailure)
  shown.record(invoice.invoiceId, outcome)
  return outcome
}
