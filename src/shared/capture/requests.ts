/*
 * Fetches what an item cost on its earlier receipts from one supplier, once the database of the
 * current session is known.
 */
import { franchise, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'

/** One earlier receipt of an item. */
export interface LastCostRow {
  GRVNUM: number
  LineTotal: number
  Qty: number
  CurrentDate: string
}

export async function readLastCosts(plu: string, supplier: string): Promise<LastCostRow[]> {
  return getList(franchise`GRV/${await storeDB()}/last-costs`, { query: { plu, supplier }, orEmpty: true })
}
