/*
 * Posts the supplier and cost of an item under the current store's database, which is awaited
 * first.
 */
import { franchise, post } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { ItemCode } from '@/store/catalogue/stockItem'

export async function linkSupplier(link: { plu: ItemCode; supplierId: string; cost: number }): Promise<void> {
  await post(franchise`item-suppliers/${await storeDB()}`, link)
}
