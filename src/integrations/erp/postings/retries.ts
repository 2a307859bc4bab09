import { shallowReactive } from 'vue'
import { tellInPlace, isUnconfirmed, tellFailure } from '@/core/failures/errorHandler'
import { showSuccess, throwErr } from '@/core/messages/messages'
import { counted } from '@/core/values/format'
import { sendEach, summaryOf } from '@/shared/batches/sendEach'
import { dispatch } from '@/store/store'

/** Invoices that are being posted. Whoever leaves the screen and returns meanwhile must not post them a second time. */
export const underWay = shallowReactive(new Set<string>())

const post = (invoiceNumber: string, reason: string) =>
  dispatch('retrySage300Invoice', { invoiceNumber, reason, isOfBatch: true })

/** Never fails: it tells a failure itself, by the invoice's number, since the user goes on meanwhile. */
export async function retryInvoice(invoiceNumber: string): Promise<void> {
  underWay.add(invoiceNumber)
  try {
    await post(invoiceNumber, 'Manual retry from Sage 300 Invoice Dashboard')
    showSuccess('Invoice retry initiated successfully')
  } catch (failure) {
    tellFailure(failure, `Failed to retry Sage 300 invoice ${invoiceNumber}`)
  } finally {
    underWay.delete(invoiceNumber)
  }
}

/** Sends them all and sums up once. */
export async function retryInvoices(invoices: string[]): Promise<void> {
  const { ended, unsent } = await sendEach(invoices, 'Retrying invoices', (invoiceNumber) =>
    post(invoiceNumber, 'Batch retry from Sage 300 Dashboard'),
  )
  const failures = ended.filter((one) => 'failure' in one)
  const succeeded = ended.length - failures.length
  if (succeeded === invoices.length) return void showSuccess(`Retry initiated for ${counted(succeeded, 'invoice')}`)

  const unanswered = failures.filter(({ failure }) => isUnconfirmed(failure)).length
  const counts = { failed: failures.length - unanswered, unanswered, unsent: unsent.length }
  const reasons = failures.map(({ item, failure }) => `Invoice ${item}: ${tellInPlace(failure)}`)
  void throwErr(reasons.join('\n'), summaryOf(`${succeeded} retried`, counts))
}
