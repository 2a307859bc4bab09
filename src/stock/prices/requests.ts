/*
 * Exchanges price workbooks with the service for the current store: one call opens the template as
 * a document, the other uploads a filled workbook and returns its rows.
 */
import { openDocument } from '@/core/navigation/documents'
import { franchiseSpring, postForList, stockTemplates } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { StockBrowseItem } from '@/store/catalogue/stock'

/**
 * Both figures may be text, null or absent, so they need converting before anything is reckoned.
 */
export type UploadedPrice = StockBrowseItem & { cost?: number | string | null; price?: number | string | null }

export async function openPriceList(): Promise<void> {
  openDocument(stockTemplates`excel/exportMassPriceEditTemplate/${await storeDB()}`)
}

/** The service reads the workbook and answers its rows; it changes no price. */
export async function readPriceList(workbook: File): Promise<UploadedPrice[]> {
  const form = new FormData()
  form.append('file', workbook)
  return postForList(franchiseSpring`stockImport/${await storeDB()}/readMassPriceEditFile`, form)
}
