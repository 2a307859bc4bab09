import { resetLoading } from '@/core/messages/loading'
import { confirmed } from '@/core/dialogs/questions'
import { isUnconfirmed, nullIfNotFound } from '@/core/failures/errorHandler'
import { stillOpen } from '@/core/requests/stillOpen'
import { storeDB } from '@/core/storage/currentSession'
import { periods } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import type { Context } from '@/store/store'
import type { GrvCaptureRequest } from './stockReceive'

/**
 * What was received twice is owed twice, and counted twice. So the order, import or e-invoice that a delivery is made from
 * must still wait for it. A saved delivery has been read again by whoever goes on with it.
 */
export async function stillToReceive(
  { dispatch }: Pick<Context<object>, 'dispatch'>,
  capture: GrvCaptureRequest,
): Promise<void> {
  const { purchaseOrder, oldGrvNumber, isSmartInvoiceImport, eInvoice, invoiceNumber, supplierNumber = '' } = capture
  if (oldGrvNumber) return
  if (purchaseOrder) {
    await stillOpen(
      isOrderReceived({ dispatch }, capture),
      (isReceived) => isReceived && `Purchase order ${purchaseOrder} has been received already.`,
    )
  } else if (isSmartInvoiceImport) {
    await stillOpen(
      dispatch('getAllZraImports'),
      (waiting) =>
        !waiting.some(({ taskCd }) => String(taskCd) === String(invoiceNumber)) &&
        `Import ${invoiceNumber} has been received already.`,
    )
  } else if (eInvoice) {
    await stillOpen(
      dispatch('getIncomingZraInvoices', supplierNumber),
      (waiting) =>
        !waiting.some((one) => String(one.invoiceNumber) === eInvoice) &&
        `Invoice ${eInvoice} has been received already.`,
    )
  }
}

/**
 * The service receives nothing for an order that somebody has deleted, and no order twice: of one that came on two trucks,
 * the second delivery may only have been saved. Its goods are counted by then, and go without the order once the user agrees.
 * Answers null when they don't. Any other refusal stands.
 */
export async function withoutOrder(
  { dispatch }: Pick<Context<object>, 'dispatch'>,
  capture: GrvCaptureRequest,
  refusal: unknown,
): Promise<GrvCaptureRequest | null> {
  const { purchaseOrder } = capture
  if (!purchaseOrder || isUnconfirmed(refusal)) throw refusal
  const isDeleted = !(await dispatch('getItemsInPurchaseOrder', purchaseOrder).catch(nullIfNotFound))
  if (!isDeleted && !(await isOrderReceived({ dispatch }, capture))) throw refusal
  resetLoading()
  const isMeant = await confirmed({
    title: 'Receive without the order?',
    text: isDeleted
      ? `Purchase order ${purchaseOrder} has been deleted meanwhile.`
      : `Purchase order ${purchaseOrder} has been received already.\nIs this the rest of it?`,
    icon: 'warning',
    confirm: 'Receive',
    cancel: "Don't Send",
  })
  return isMeant ? { ...capture, purchaseOrder: undefined } : null
}

/** The service tells how an order stands only in lists. */
async function isOrderReceived(
  { dispatch }: Pick<Context<object>, 'dispatch'>,
  { purchaseOrder, supplierNumber = '' }: Pick<GrvCaptureRequest, 'purchaseOrder' | 'supplierNumber'>,
): Promise<boolean> {
  const filter = { dateColumn: 'processedDate', limit: 500, processed: true, approved: true } as const
  const received = await dispatch('getPurchaseOrders', {
    ...periods.lastDays(31),
    ...filter,
    supplier: supplierNumber,
  })
  // Other stores of the group number their orders likewise.
  const ownDB = await storeDB()
  return received.some(
    (order) =>
      String(order.orderNum) === String(purchaseOrder) &&
      isSet(order.processed) &&
      (order.storeDB?.trim() || ownDB) === ownDB,
  )
}
