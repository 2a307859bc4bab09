/*
 * Records a supplier's consignment invoice and reads back the recent ones. Both requests go to the
 * GRV addresses of the current store's database, which is looked up anew for each call.
 */
import { franchise, getList, post } from '@/core/requests/http'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { periods } from '@/core/values/dates'
import type { ConsignmentInvoiceRow } from '@/store/purchasing/suppliers'

/**
 * The amounts travel as text, as does the date.
 */
export interface ConsignmentInvoice {
  supplierID: string
  invoiceNumber: string
  invoiceDate: string
  descriptionOfGoodsServices: string
  total: string
  vatCharged: string
}

export async function recordConsignmentInvoice(invoice: ConsignmentInvoice): Promise<void> {
  // The user is added after the invoice's own fields, so the acting user wins over one that came
  // with them.
  const body = { ...invoice, user: await actingUser() }
  // Names the booking by invoice number and supplier, so two different invoices get different
  // descriptions.
  const books = `Consignment invoice ${invoice.invoiceNumber} from ${invoice.supplierID}`
  await post(franchise`GRV/${await storeDB()}/recordConsignmentInvoice`, body, { books })
}

/** Those of the last three months, whichever period the screen shows. */
export async function latestConsignmentInvoices(supplierID: string): Promise<ConsignmentInvoiceRow[]> {
  // The supplier goes into the query beside the 90-day period, not into the address.
  const address = franchise`GRV/${await storeDB()}/getConsignmentInvoicesBySupplier`
  return getList(address, { query: { ...periods.lastDays(90), supplierID }, orEmpty: true })
}
