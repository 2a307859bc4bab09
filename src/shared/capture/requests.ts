import { failedStatus } from '@/core/failures/errorHandler'
import { findRecord, franchise, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { StockItemRecord } from '@/store/catalogue/stockItem'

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

/** Null for a code that no item has, which the service says with an empty reply or with 404. */
export async function findItem(code: string): Promise<StockItemRecord | null> {
  try {
    return await findRecord<StockItemRecord>(franchise`stock/${await storeDB()}/${code}`, { having: 'PLU' })
  } catch (error) {
    if (failedStatus(error) === 404) return null
    throw error
  }
}
