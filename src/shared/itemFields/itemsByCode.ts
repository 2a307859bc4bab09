import { quietly } from '@/core/failures/errorHandler'
import { readEach } from '@/core/requests/readEach'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'

/** The stored items, for documents that name only their codes. One that can't be read is left out. */
export async function itemsByCode(codes: readonly string[]): Promise<Map<string, StockItemRecord>> {
  const items = await readEach(codes, (code) => quietly(dispatch('getItemByPLU', code)))
  return new Map(codes.flatMap((code, place) => (items[place] ? [[code, items[place]]] : [])))
}
