import { analyticsDocuments, franchise, getList, getRecord, withQuery, type Address } from '@/core/requests/http'
import { actingUser, currentStore, storeDB } from '@/core/storage/currentSession'
import { toNumber } from '@/core/values/numbers'
import type { StoreMessage } from '@/store/franchise/activity'

export async function getUnreadMessages(): Promise<StoreMessage[]> {
  const { StoreDB, Group } = await currentStore()
  return getList(franchise`messages`, {
    query: { read: false, database: StoreDB, username: await actingUser(), group: Group },
  })
}

/** How many of the store's health checks ask for attention. */
export async function countHealthWarnings(): Promise<number> {
  const { StoreDB, CustomerID } = await currentStore()
  if (!CustomerID) return 0
  const health = await getRecord<{ yellowCount?: number | string }>(franchise`stores/${StoreDB}/health`)
  return toNumber(health.yellowCount)
}

/** The first and the last day are both part of the dump. */
export async function salesDumpAddress(from: string, to: string): Promise<Address> {
  return withQuery(analyticsDocuments`sales/export/excel/${await storeDB()}/salesdump`, { from, to })
}
