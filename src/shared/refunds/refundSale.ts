import { toNumber } from '@/core/values/numbers'
import { isRecord } from '@/core/values/shapes'
import type { InvoiceLine, RefundSaleRecord } from '@/store/sales/invoices'

export interface RefundReason {
  code: string
  description: string
}

/** The reasons that the revenue authority knows. */
export const refundReasons: readonly RefundReason[] = [
  { code: '01', description: 'Missing Quantity' },
  { code: '02', description: 'Missing Item' },
  { code: '03', description: 'Damaged' },
  { code: '04', description: 'Wasted' },
  { code: '05', description: 'Raw Material Shortage' },
  { code: '06', description: 'Refund' },
  { code: '07', description: 'Wrong Customer TPIN' },
]

/** Goods that came back on the invoice itself: refunding them once more would pay for what was never bought. */
export const leftOutNote = "Lines of negative quantity can't be refunded. They are left out."

/** The reason in a refund or a whole credit. The service reads the two fields the other way round than they are named. */
export function reasonFields({ code, description }: RefundReason) {
  return { refundReason: code, refundReasonCode: description }
}

/** What a screen knows of a refund. Each works out the amounts itself: their lines come with and without VAT. */
export interface Refund {
  /** Kept when the refund is sent again, since the answer to the first may have been lost. */
  localId: string
  invoice: string | number
  customer: string | number | null
  /** Of the invoice. */
  date: string | undefined
  paymentType: string | undefined
  PC: string
  user: string
  reason: RefundReason
  items: InvoiceLine[]
  subTotal: number
  vat: number
  total: number
  paidAmount: number
}

/** The sale that takes the lines back, as `processInvoiceCredit` sends it. */
export function refundSale(refund: Refund): RefundSaleRecord {
  return {
    PC: refund.PC,
    change: 0,
    customer: refund.customer,
    date: refund.date,
    discount: 0,
    export: false,
    invoice: refund.invoice,
    items: refund.items,
    localId: refund.localId,
    paidAmount: refund.paidAmount,
    paymentType: refund.paymentType,
    reference: '',
    refund: true,
    ...reasonFields(refund.reason),
    saleNumber: 0,
    subTotal: refund.subTotal,
    tip: 0,
    total: refund.total,
    units: 1,
    user: refund.user,
    vat: refund.vat,
    creditEntireInvoice: false,
  }
}

/**
 * The number in the reply to a credit; null when it names none, and then there is nothing to print: the
 * service may also answer with a word.
 */
export function creditNoteNumber(reply: unknown): string | number | null {
  const named = isRecord(reply)
    ? (isRecord(reply.response) && reply.response.invoice) || reply.invoice
    : toNumber(reply) && reply
  return (typeof named === 'string' || typeof named === 'number') && named ? named : null
}
