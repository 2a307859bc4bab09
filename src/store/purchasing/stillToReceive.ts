import { resetLoading } from '@/core/messages/loading'
import { confirmed } from '@/core/dialogs/questions'
import { nullIfNotFound } from '@/core/failures/errorHandler'
import { stillOpen } from '@/core/requests/stillOpen'
import { storeDB } from '@/core/storage/currentSession'
import { periods } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import type { Context } from '@/store/store'
import type { GrvCaptureRequest } from './stockReceive'

/** The service tells how an order stands only in lists, and offers none that was received before. */
export async function isOrderReceived(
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

/** What was received twice is owed twice, and counted twice. So whatever a delivery is made from must still wait for it. */
export async function stillToReceive(
  { dispatch }: Pick<Context<object>, 'dispatch'>,
  capture: GrvCaptureRequest,
): Promise<void> {
  const { purchaseOrder, isSmartInvoiceImport, eInvoice, invoiceNumber, supplierNumber = '' } = capture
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
 * The service receives nothing for an order that somebody has deleted, but the goods may have been counted by then. They go
 * without it once the user agrees; answers null when they don't.
 */
export async function withoutDeletedOrder(
  { dispatch }: Pick<Context<object>, 'dispatch'>,
  capture: GrvCaptureRequest,
): Promise<GrvCaptureRequest | null> {
  const { purchaseOrder } = capture
  if (!purchaseOrder || (await dispatch('getItemsInPurchaseOrder', purchaseOrder).catch(nullIfNotFound))) return capture
  resetLoading()
  const isMeant = await confirmed({
    title: 'Receive without the order?',
    text: `Purchase order ${purchaseOrder} has been deleted meanwhile.`,
    icon: 'warning',
    confirm: 'Receive',
    cancel: "Don't Send",
  })
  return isMeant ? { ...capture, purchaseOrder: undefined } : null
}
