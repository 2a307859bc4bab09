/*
 * Reads the cash-ups of the session's store by filter and dates, and opens the PDF of a single
 * one.
 */
import { openDocument } from '@/core/navigation/documents'
import { franchiseLegacy, getList, onlineSales } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { DateRange } from '@/core/values/dates'
import type { CashupFilter, CashupRecord } from '@/store/finance/cashups'

/** Of any days, unlike those of `searchCashups`. */
export async function readWaitingCashups(filter: CashupFilter, range: DateRange): Promise<CashupRecord[]> {
  // `range` is spread last, so its fields win over fields of the same name in `filter`.
  return getList(onlineSales`cashup/${await storeDB()}/search`, { query: { ...filter, ...range } })
}

export async function openTillCashup(number: number): Promise<void> {
  openDocument(franchiseLegacy`PDFReport/CashUp/${number}/${await storeDB()}`)
}
