import { quietly } from '@/core/failures/errorHandler'
import type { StoreRecord } from '@/core/storage/records'
import { readStore } from '@/core/storage/storeRecords'
import { dispatch, getters } from '@/store/store'

type Details = Record<string, unknown>

/** Opens the employee login of a store. */
export async function enterStore(store: StoreRecord): Promise<void> {
  const record = completeStore(store, await branchDetails(store), getters.getMainCustomerID)
  if (!record.StoreDB) throw new Error(`Selected store is missing StoreDB for CustomerID ${record.CustomerID}`)
  await dispatch('loginToStore', record)
}

/** The branch's fields under the store's own; what the store lacks comes from the branch, whatever it is called there. */
export function completeStore(store: StoreRecord, details: Details, headOffice?: unknown): StoreRecord {
  // The partner's keys stay in the memory of the module that uses them.
  const { business_api_key: _business, trellan_api_key: _partner, ...rest } = details
  const branch = readStore(rest)
  return {
    ...branch,
    ...store,
    StoreDB: store.StoreDB || branch.StoreDB,
    StoreName: store.StoreName || branch.StoreName,
    CustomerID: store.CustomerID || branch.CustomerID,
    mainCustomerID: readStore(store).mainCustomerID ?? branch.mainCustomerID ?? headOffice ?? undefined,
  } as StoreRecord
}

/** A branch service that is down or slow, or doesn't know the store, keeps nobody out: it has shown its failure. */
async function branchDetails(store: StoreRecord): Promise<Details> {
  const patience = new Promise<Details>((resolve) => setTimeout(resolve, store.StoreDB ? 4000 : 20_000, {}))
  const details = quietly(dispatch('fetchStoreDetails', store.CustomerID)).then((branch) => branch ?? {})
  return ((await Promise.race([details, patience])) as Details | null) ?? {}
}
