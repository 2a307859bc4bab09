import type { StoreRecord } from '@/core/storage/records'
import { dispatch, getters } from '@/store/store'

type Details = Record<string, unknown>

/** Where the four fields that a session needs stand, in the store's record and in its branch's. */
const namesOf = {
  StoreDB: ['StoreDB', 'storeDB', 'database', 'Database'],
  StoreName: ['StoreName', 'storeName', 'CustomerName', 'customerName'],
  CustomerID: ['CustomerID', 'customerId', 'id'],
  mainCustomerID: ['mainCustomerID', 'mainCustomerId'],
} as const

/** Opens the employee login of a store. */
export async function enterStore(store: StoreRecord): Promise<void> {
  const record = completeStore(store, await branchDetails(store), getters.getMainCustomerID)
  if (!record.StoreDB)
    throw new Error(`Selected store is missing StoreDB for CustomerID ${record.CustomerID ?? store.CustomerID}`)
  await dispatch('loginToStore', record)
}

/** The branch's fields under the store's own; what the store lacks comes from the branch, whatever it is called there. */
export function completeStore(store: StoreRecord, details: Details, headOffice?: unknown): StoreRecord {
  const record = store as unknown as Details
  const found = (field: keyof typeof namesOf) => {
    const ownNames = field === 'mainCustomerID' ? namesOf[field] : [field]
    return [...ownNames.map((name) => record[name]), ...namesOf[field].map((name) => details[name])].find(isPresent)
  }
  // The partner's keys stay in the memory of the module that uses them.
  const { business_api_key: _business, trellan_api_key: _partner, ...branch } = details
  return {
    ...branch,
    ...store,
    StoreDB: found('StoreDB'),
    StoreName: found('StoreName'),
    CustomerID: found('CustomerID'),
    mainCustomerID: found('mainCustomerID') ?? headOffice ?? undefined,
  } as StoreRecord
}

const isPresent = (value: unknown) => value !== undefined && value !== null && value !== ''

/** A branch service that is down or slow, or doesn't know the store, keeps nobody out: it has shown its failure. */
async function branchDetails(store: StoreRecord): Promise<Details> {
  const patience = new Promise<Details>((resolve) => setTimeout(resolve, store.StoreDB ? 4000 : 20_000, {}))
  const details = dispatch('fetchStoreDetails', store.CustomerID).catch(() => ({}))
  return ((await Promise.race([details, patience])) as Details | null) ?? {}
}
