import { franchise, post } from '@/core/requests/http'
import { actingUser, storeDB } from '@/core/storage/currentSession'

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
