/*
 * Binds the ids of a supplier's or customer's record to the store actions that read and add its
 * documents. Each exported function checks its ids first, takes label, owner and limits from
 * `ofSupplier` or `ofCustomer`, and adds its own `list` and `upload`. The ids and `storeDB` are
 * held in closures, so a context stays with one record, and nothing is dispatched until one of its
 * functions is called.
 */
import { showWarning } from '@/core/messages/messages'
import type { AttachmentRecord, AttachmentUpload, AttachmentUploadConfig } from '@/store/purchasing/attachments'
import { dispatch } from '@/store/store'

/**
 * What a set of documents belongs to, and how it is read and added to. The functions below make one; where a code or a
 * number is missing they warn and answer null. `storeDB` is given for a record of another store of the group.
 *
 *     const context = grvDocuments(supplierCode, voucher.GrvNum, voucher.storeDB)
 */
export interface DocumentsContext {
  label: string
  owner: 'supplier' | 'customer'
  /**
   * Asked anew at each call, like `list`: the context keeps no answer, so a caller that needs one
   * twice has to hold on to it.
   */
  limits: () => Promise<AttachmentUploadConfig>
  list: () => Promise<AttachmentRecord[]>
  /**
   * May answer null, so a caller has to check before it uses the record.
   */
  upload: (upload: AttachmentUpload) => Promise<AttachmentRecord | null>
}

/**
 * The checks below are for truthiness, so 0 and an empty text are refused just as null is.
 */
type Key = number | string | null | undefined

/**
 * A profile takes no `storeDB`, so its limits are asked for with `storeDB` undefined.
 */
export function supplierDocuments(supplierId: Key): DocumentsContext | null {
  if (!supplierId) return incomplete('Supplier ID is missing.')
  return {
    ...ofSupplier(`Supplier Profile (#${supplierId})`),
    list: () => dispatch('getSupplierProfileAttachments', { supplierId }),
    upload: (upload) => dispatch('uploadSupplierProfileAttachment', { supplierId, ...upload }),
  }
}

export function grvDocuments(supplierId: Key, grvNum: Key, storeDB?: string): DocumentsContext | null {
  if (!supplierId || !grvNum) return incomplete('GRV attachment context is incomplete.')
  // One object serves both reading and adding, so the two can't end up at different vouchers or
  // stores.
  const voucher = { supplierId, grvNum, storeDB }
  return {
    ...ofSupplier(`Supplier GRV (#${grvNum})`, storeDB),
    list: () => dispatch('getSupplierGrvAttachments', voucher),
    // `upload` is spread last: a property in it with the name of one in `voucher` would win.
    upload: (upload) => dispatch('uploadSupplierGrvAttachment', { ...voucher, ...upload }),
  }
}

export function orderDocuments(supplierId: Key, orderNum: Key, storeDB?: string): DocumentsContext | null {
  if (!supplierId || !orderNum) return incomplete('Purchase order attachment context is incomplete.')
  const order = { supplierId, orderNum, storeDB }
  return {
    ...ofSupplier(`Supplier Purchase Order (#${orderNum})`, storeDB),
    list: () => dispatch('getSupplierPurchaseOrderAttachments', order),
    upload: (upload) => dispatch('uploadSupplierPurchaseOrderAttachment', { ...order, ...upload }),
  }
}

/**
 * The payment's id alone isn't enough: the supplier's goes with it in each request, so both are
 * required.
 */
export function supplierPaymentDocuments(supplierId: Key, paymentId: Key, storeDB?: string): DocumentsContext | null {
  if (!supplierId || !paymentId) return incomplete('Payment attachment context is incomplete.')
  const payment = { supplierId, paymentId, storeDB }
  return {
    ...ofSupplier(`Supplier Payment (#${paymentId})`, storeDB),
    list: () => dispatch('getSupplierPaymentAttachments', payment),
    upload: (upload) => dispatch('uploadSupplierPaymentAttachment', { ...payment, ...upload }),
  }
}

export function customerDocuments(customerId: Key): DocumentsContext | null {
  if (!customerId) return incomplete('Customer ID is missing.')
  return {
    ...ofCustomer(`Customer Profile (#${customerId})`),
    list: () => dispatch('getCustomerProfileAttachments', { customerId }),
    upload: (upload) => dispatch('uploadCustomerProfileAttachment', { customerId, ...upload }),
  }
}

export function customerPaymentDocuments(customerId: Key, paymentId: Key, storeDB?: string): DocumentsContext | null {
  if (!customerId || !paymentId) return incomplete('Payment attachment context is incomplete.')
  const payment = { customerId, paymentId, storeDB }
  return {
    ...ofCustomer(`Customer Payment (#${paymentId})`, storeDB),
    list: () => dispatch('getCustomerPaymentAttachments', payment),
    upload: (upload) => dispatch('uploadCustomerPaymentAttachment', { ...payment, ...upload }),
  }
}

/**
 * `as const` keeps `owner` the literal 'supplier'. Widened to string, it would no longer fit
 * `DocumentsContext`.
 */
function ofSupplier(label: string, storeDB?: string) {
  return { label, owner: 'supplier', limits: () => dispatch('getSupplierAttachmentUploadConfig', { storeDB }) } as const
}

function ofCustomer(label: string, storeDB?: string) {
  return { label, owner: 'customer', limits: () => dispatch('getCustomerAttachmentUploadConfig', { storeDB }) } as const
}

/**
 * Answers null so that a caller can warn and leave in a single `return`.
 */
function incomplete(warning: string): null {
  showWarning(warning)
  return null
}
