import type { RouteLocationNormalized } from 'vue-router'
import { ask } from '@/core/dialogs/questions'
import { isUnconfirmed, orFailureNotice, quietly } from '@/core/failures/errorHandler'
import { showInfo } from '@/core/messages/messages'
import { goTo, router } from '@/core/navigation/router'
import { askBeforeDropping } from '@/core/navigation/unsaved'
import { stillOpen } from '@/core/requests/stillOpen'
import { isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { joinedRows, lineOfSavedVoucher, totalOfLines } from '@/shared/capture/lines/lines'
import { sendNewPrices } from '@/shared/itemFields/scalePrices'
import { whoBegan } from '@/shared/keptWork/keptChanges'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import { newCapture, type GrvCaptureRequest, type GrvRecord, type OpenCapture } from '@/store/purchasing/stockReceive'
import { commit, dispatch, getters } from '@/store/store'
import { readVouchersSince } from '../requests'
import { offerToPrintVoucher, type PrintOptions } from './voucherPrinting'

/**
 * The ways into the capture screens, and the way out. `supplier` is the supplier's code. The client holds one document at
 * a time. Whoever opens it again goes on with what they typed; they are asked before another one takes its place.
 */

type DocumentNumber = number | string

export const startVoucher = (supplier: string) => startNew({ isGRV: 'true', supplier })
export const startOrder = (supplier: string) => startNew({ isGRV: 'false', supplier })

/** Receives an approved order as it stands, in a store without a gate. If its delivery was saved for later, that goes on. */
export async function receiveOrder(supplier: string, order: PurchaseOrderRow): Promise<void> {
  const orderNumber = order.orderNum
  const saved = await savedDeliveryOf(supplier, order)
  if (!saved) return open({ isGRV: 'true', supplier, orderNumber, isConvert: 'true' })
  if (await resumeVoucher(supplier, saved))
    showInfo(`Purchase order ${orderNumber} came with GRV ${saved}, which was saved and goes on here.`)
}

export const receiveSmartInvoice = (supplier: string, invoiceNumber: string) =>
  open({ isGRV: 'true', supplier, invoiceNumber, smartInv: 'true' })

/** Sends goods of a finalised voucher back. */
export const returnVoucher = (supplier: string, grvNumber: DocumentNumber) =>
  open({ isGRV: 'true', isRefund: 'true', supplier, grvNumber })

/** Goes on with a saved voucher, unless the user stays. */
export async function resumeVoucher(supplier: string, grvNumber: DocumentNumber): Promise<boolean> {
  if (!isUnfinished(savedVoucherKey(grvNumber))) {
    if (!(await mayDropCapture())) return false
    await dispatch('resetGrvData')
  }
  await goTo({ name: 'resume-saved-grv', query: { isGRV: 'true', supplier, savedGrv: grvNumber } })
  return true
}

/** A saved voucher as the document to be captured. The rate is that of its supplier's currency. */
export async function readSavedVoucher(grvNumber: DocumentNumber, currencyRate: number): Promise<OpenCapture> {
  const { items, otherExpenses, invoiceNumber, isSmartInvoice, purchaseOrder } = await readUnfinished(grvNumber)
  const rows = (items ?? []).map((row) => lineOfSavedVoucher(row, currencyRate))
  const document = {
    key: savedVoucherKey(grvNumber),
    invoiceNumber: String(invoiceNumber ?? ''),
    isSmartInvoice: isSet(isSmartInvoice),
    purchaseOrder,
  }
  return newCapture(document, joinedRows(rows), otherExpenses ?? [])
}

/**
 * The voucher with which an order came, should it be saved for later. Until it is finalised, the order counts as open. Only
 * the voucher itself names its order.
 */
export async function savedDeliveryOf(
  supplier: string,
  { orderNum, created }: PurchaseOrderRow,
): Promise<DocumentNumber | undefined> {
  const vouchers = await quietly(readVouchersSince(supplier, created ?? ''))
  const saved = (vouchers ?? []).filter((row) => !isSet(row.processed) && isOwnStore(row))
  const records = await Promise.all(saved.map(({ GrvNum }) => quietly(dispatch('readGrv', GrvNum))))
  return saved.find((_, place) => String(records[place]?.purchaseOrder) === String(orderNum))?.GrvNum
}

/** Fails for a voucher that was finalised meanwhile: by somebody else, or by a request whose answer was lost. */
async function readUnfinished(grvNumber: DocumentNumber): Promise<GrvRecord> {
  const words = `GRV ${grvNumber} has been finalised already.`
  return stillOpen(dispatch('readGrv', grvNumber), ({ processed }) => isSet(processed) && words)
}

/** Names the document that a capture screen opens, and tells it from every other. Other screens open none. */
export function documentAt({
  name,
  query,
}: {
  name?: unknown
  query: RouteLocationNormalized['query']
}): string | undefined {
  if (!['stock-receive-items', 'resume-saved-grv', 'GRV'].includes(String(name))) return undefined
  if (query.savedGrv) return savedVoucherKey(String(query.savedGrv))
  if (query.grvNumber) return `Return on GRV ${query.grvNumber}`
  if (query.orderNumber) return `Purchase Order ${query.orderNumber}`
  if (query.smartInv === 'true') return `Smart Invoice ${query.invoiceNumber} of ${query.supplier}`
  return newKey(isVoucher(query), String(query.supplier || getters.getSelectedSupplierCode))
}

/** Whether the address of a capture screen asks for a voucher. Else it is an order. */
export const isVoucher = ({ isGRV }: RouteLocationNormalized['query']) => !['', 'false'].includes(String(isGRV ?? ''))

/** What follows a finalised voucher. The dashboard takes the screen's place, so that "back" can't receive it again. */
export async function printAndPay(
  GrvNum: DocumentNumber,
  { refund, supplierNumber = '', items = [] }: Partial<GrvCaptureRequest>,
  options?: PrintOptions,
): Promise<void> {
  // Nobody pays for goods that went back.
  if (refund) return leaveAndPrint(GrvNum, options)
  void sendNewPrices((code) => items.some(({ PLU }) => String(PLU) === code))
  await offerToPrintVoucher(GrvNum, options)
  // The delivery is booked, whatever becomes of the payment.
  if (GrvNum) {
    const voucher = { GrvNum, Amount: roundAmount(totalOfLines(items)) }
    await orFailureNotice(
      import('../paying/payments').then(({ payVoucher }) => payVoucher(voucher, supplierNumber, { isDirect: true })),
    )
  }
  await goTo({ name: 'stock' }, { replace: true })
}

/** What follows a voucher that is only kept for later. */
export async function leaveAndPrint(grvNumber: DocumentNumber, options?: PrintOptions): Promise<void> {
  await goTo({ name: 'stock' }, { replace: true })
  await offerToPrintVoucher(grvNumber, options)
}

const savedVoucherKey = (grvNumber: DocumentNumber) => `Saved GRV ${grvNumber}`
const newKey = (isDelivery: boolean, supplier: string) =>
  `${isDelivery ? 'New delivery from' : 'New purchase order for'} supplier ${supplier}`

const isUnfinished = (key: string) =>
  getters.isCaptureChanged && getters.getCapturedDocument.key === key && !isEmptied()

/** With all of its lines removed, a document has nothing to go on with: whoever opens it again wants to see them. */
const isEmptied = () => getters.getBegunCapture.itemsToReceive.length > 0 && getters.getItemsToReceive.length === 0

function unsentWords() {
  const { key, supplierName, begunBy } = getters.getCapturedDocument
  const state = getters.mayCaptureBeSaved
    ? 'may have been saved already, since no answer came when it was sent. Please check first'
    : 'is neither saved nor sent'
  return `${key}${supplierName ? ` (${supplierName})` : ''}: what ${whoBegan(begunBy)} entered ${state}.`
}

const mayDropCapture = askBeforeDropping(
  () => getters.isCaptureChanged,
  {
    title: 'Drop what was captured?',
    get text() {
      return unsentWords()
    },
    confirm: 'Drop It',
    cancel: 'Keep It',
    /** Saving it frees the screen for the next driver's delivery. */
    get save() {
      const { isNewDelivery } = getters.getCapturedDocument
      return isNewDelivery && getters.getItemsToReceive.length ? { label: 'Save GRV', work: saveCapture } : undefined
    },
  },
  (to) => ![undefined, getters.getCapturedDocument.key].includes(documentAt(to)),
)

async function saveCapture(): Promise<boolean> {
  const { supplierCode, invoiceNumber, isSmartInvoice, purchaseOrder } = getters.getCapturedDocument
  const delivery = {
    invoiceNumber: invoiceNumber.trim(),
    supplierNumber: supplierCode,
    purchaseOrder,
    items: getters.getItemsToReceive,
    otherExpenses: getters.getOtherExpenses,
    isSmartInvoice,
    refund: false,
  }
  const saving = dispatch('saveGRV', delivery).catch((failure: unknown) => {
    if (isUnconfirmed(failure)) commit('doubtCapture')
    throw failure
  })
  const number = await orFailureNotice(saving)
  if (number === undefined) return false
  showInfo(`What was captured waits ${number ? `as GRV ${number}` : 'among the saved deliveries'}.`)
  return true
}

async function startNew(query: { isGRV: string; supplier: string }): Promise<void> {
  const key = newKey(isVoucher(query), query.supplier)
  if (isUnfinished(key) && !(await goOnOrStartAnew('Cancel'))) return
  await open(query)
}

/** What was captured may wait to be gone on with, or have been given up long ago. False when the user does neither. */
export async function goOnOrStartAnew(cancel?: string): Promise<boolean> {
  const { by } = await ask({
    title: 'Go on with what was captured?',
    text: unsentWords(),
    icon: 'question',
    confirm: 'Go On',
    deny: 'Start Anew',
    cancel: cancel ?? false,
    closable: Boolean(cancel),
  })
  if (by === 'deny') await dispatch('resetGrvData')
  return by === 'deny' || by === 'confirm'
}

async function open(query: Record<string, DocumentNumber>): Promise<void> {
  const place = { name: 'stock-receive-items', query } as const
  const isSame = documentAt(router.resolve(place)) === getters.getCapturedDocument.key
  // What nobody has changed is read anew. Before another document takes its place, the user is asked.
  if (!getters.isCaptureChanged || (isSame && isEmptied())) await dispatch('resetGrvData')
  await goTo(place)
}
