import { backOffice, franchise, getList, post } from '@/core/requests/http'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { periods } from '@/core/values/dates'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import type { ConsignmentInvoiceRow } from '@/store/purchasing/suppliers'

export interface ConsignmentInvoice {
  supplierID: string
  invoiceNumber: string
  invoiceDate: string
  descriptionOfGoodsServices: string
  total: string
  vatCharged: string
}

export async function recordConsignmentInvoice(invoice: ConsignmentInvoice): Promise<void> {
  const body = { ...invoice, user: await actingUser() }
  const books = `Consignment invoice ${invoice.invoiceNumber} from ${invoice.supplierID}`
  await post(franchise`GRV/${await storeDB()}/recordConsignmentInvoice`, body, { books })
}

// Of any period, whichever the screen shows.
export async function everyOrder(id: string): Promise<PurchaseOrderRow[]> {
  const address = backOffice`purchaseOrder/${await storeDB()}/getBySupplier`
  return getList(address, { query: { ...periods.ever(), id }, orEmpty: true })
}

export async function everyConsignmentInvoice(supplierID: string): Promise<ConsignmentInvoiceRow[]> {
  const address = franchise`GRV/${await storeDB()}/getConsignmentInvoicesBySupplier`
  return getList(address, { query: { ...periods.ever(), supplierID }, orEmpty: true })
}
