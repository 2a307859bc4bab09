import { openDocument } from '@/core/navigation/documents'
import { franchiseLegacy } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'

export async function openTillCashup(number: number): Promise<void> {
  openDocument(franchiseLegacy`PDFReport/CashUp/${number}/${await storeDB()}`)
}
