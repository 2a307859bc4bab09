import { findRecord, franchise } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { Storage } from '@/core/storage/storage'
import type { ServerDateTime } from '@/core/values/dates'

type Amount = number | string

/** A line of the invoice; the first one also carries its head. */
export interface PrintedLine {
  Plu: string
  Description: string
  Qty: Amount
  ExclUnit: Amount
  Unit: Amount
  discount: Amount
  VAT: Amount
  Line: Amount
  InvNum?: string | number
  User?: string
  PaymentType?: string
  Reference?: string
  Currency?: { Symbol?: string }
  date?: ServerDateTime
}

export interface InvoicePrintData {
  /** The lines, under the service's own spelling. */
  complted?: PrintedLine[]
  /** The customer's order. */
  otherPrint?: string
}

export async function readPrintData(invoice: string, reprint: boolean): Promise<InvoicePrintData | null> {
  return findRecord(franchise`invnumandi/${invoice}/db/${await storeDB()}`, {
    query: { invData: false, rawBt: false, reprint, pc: await Storage.getPCName() },
  })
}
