import { getRecord, onlineSales } from '@/core/requests/http'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { toNumber } from '@/core/values/numbers'
import { isRecord } from '@/core/values/shapes'
import { sendRefundSale } from '@/shared/refunds/credits'
import type { RefundReason } from '@/shared/refunds/refundSale'
import { refundAmounts } from './refundAmounts'
import type { RefundLine, SoldLine } from './refundLines'

export interface SoldInvoice {
  InvNum: string
  CustomerName?: string
  CustomerID?: string
  SaleDate?: string
  PaymentType?: string
  total: number
  items: SoldLine[]
}

/** The record may come wrapped, and its fields under several names. */
export async function readInvoice(invoice: string): Promise<SoldInvoice> {
  const address = onlineSales`invoice/${await storeDB()}/getInvNum`
  const reply = await getRecord<Record<string, unknown>>(address, { query: { invoice } })
  const record = !reply.items && isRecord(reply.response) ? reply.response : reply
  const first = (...names: string[]) => names.map((name) => record[name] as string | undefined).find(Boolean)
  return {
    InvNum: first('InvNum', 'invNum') ?? invoice,
    CustomerName: first('CustomerName', 'customerName'),
    CustomerID: first('CustomerID', 'customerID'),
    SaleDate: first('SaleDate', 'saleDate', 'Date', 'date'),
    PaymentType: first('PaymentType', 'paymentType', 'Payment'),
    total: toNumber(first('total', 'Total')),
    items: Array.isArray(record.items) ? record.items.filter(isRecord) : [],
  }
}

/** Refunds the ticked lines. Answers the number of the credit note, where the service names it. */
export async function sendRefund(
  invoice: SoldInvoice,
  lines: RefundLine[],
  reason: RefundReason,
  earlier: readonly string[],
): Promise<string | number | null> {
  const refund = {
    ...refundAmounts(lines),
    invoice: invoice.InvNum,
    customer: invoice.CustomerID ?? null,
    date: invoice.SaleDate,
    paymentType: invoice.PaymentType,
    reason,
    // The service knows a refund from the back office by the database in place of a workstation.
    PC: await storeDB(),
    user: await actingUser(),
  }
  return sendRefundSale(refund, earlier)
}
