import { generateUUID } from '@/core/values/ids'
import { storeDB } from '@/core/storage/currentSession'
import { dispatch } from '@/store/store'
import { creditNoteNumber, refundSale, type Refund } from './refundSale'

/** The ids of refunds that were not confirmed, by what they take back. */
const openIds = new Map<string, string>()

/**
 * Takes back lines of an invoice. Answers the number of the credit note, where the service names it.
 *
 * The answer may be lost though the lines are credited. So the same lines go out under the same id until they are
 * confirmed, whatever was closed in between, and the service doesn't credit them twice. Once the user has seen their credit
 * note among the `earlier` ones, the same lines mean that more came back.
 */
export async function sendRefundSale(
  refund: Omit<Refund, 'localId'>,
  earlier: readonly string[],
): Promise<string | number | null> {
  const content = JSON.stringify([await storeDB(), refund.invoice, refund.items, earlier])
  const localId = openIds.get(content) ?? generateUUID()
  openIds.set(content, localId)
  const invoiceData = refundSale({ ...refund, localId })
  const reply = await dispatch('processInvoiceCredit', { creditEntireInvoice: false, invoiceData })
  openIds.delete(content)
  return creditNoteNumber(reply)
}
