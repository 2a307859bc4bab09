import { openDocument } from '@/core/navigation/documents'
import { printing, withQuery } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'

export async function exportSuppliers(Limit: number): Promise<void> {
  openDocument(withQuery(printing`creditor/${await storeDB()}/exportSupplierList`, { Limit }))
}
