import { backOffice, put } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'

/** The service finds the order by its reference. */
export async function linkOrderToInvoice(reference: string, invoice: number): Promise<void> {
  await put(backOffice`purchaseOrder/${await storeDB()}/link-to-invoice/${reference}/${invoice}`)
}
