import { openDocument } from '@/core/navigation/documents'
import { analyticsDocuments, withQuery } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'

export type StockWorkbook = 'productSupplier' | 'allCategories'

/** Of all filters of the search, the workbooks know the department alone. */
export async function openStockWorkbook(kind: StockWorkbook, department?: string | null): Promise<void> {
  const options = { showAll: true, direction: 'asc', limit: 100_000, department: department || null }
  await openDocument(withQuery(analyticsDocuments`stocks/export/excel/${kind}/${await storeDB()}`, options))
}
