import { failureText } from '@/core/failures/errorHandler'
import { showSuccess, throwErr } from '@/core/messages/messages'
import { counted } from '@/core/values/format'
import { allAtOnce } from '@/shared/batches/batch'
import { dispatch } from '@/store/store'

export async function retryInvoice(invoiceNumber: string): Promise<void> {
  await dispatch('retrySage300Invoice', { invoiceNumber, reason: 'Manual retry from Sage 300 Invoice Dashboard' })
}

/** Sends them all at once and sums up once. True when at least one went through. */
export async function retryInvoices(invoices: string[]): Promise<boolean> {
  const { succeeded, failed } = await allAtOnce(invoices, (invoiceNumber) =>
    dispatch('retrySage300Invoice', { invoiceNumber, reason: 'Batch retry from Sage 300 Dashboard', isOfBatch: true })
      // Taken at once, or each failure would raise a notice of its own while the others still run.
      .catch((failure) => Promise.reject(failureText(failure))),
  )
  if (failed.length) {
    const reasons = failed.map(({ item, failure }) => `Invoice ${item}: ${failure}`)
    void throwErr(reasons.join('\n'), `${succeeded.length} retried, ${failed.length} failed`)
  } else showSuccess(`Retry initiated for ${counted(succeeded.length, 'invoice')}`)
  return succeeded.length > 0
}
