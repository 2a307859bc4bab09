import { quietly } from '@/core/failures/errorHandler'
import type { StoreRecord } from '@/core/storage/records'
import { readStore } from '@/core/storage/storeRecords'
import { commit, getters } from '@/store/store'
import { isSameName } from '../accounts/createdBefore'
import { mainCustomerId } from './headOffice'
import { readRegistry, type FranchiseStoreRecord } from './registry'

/** A branch of the registry or a store of the account, read by `readStore`. */
export type Branch = FranchiseStoreRecord & StoreRecord

/** After a store was created, or another became the main one: money, customers and groups go by the session's list. */
export async function renewSessionStores(): Promise<void> {
  const rows = await quietly(readRegistry(mainCustomerId()))
  makeSessionStores((rows ?? []).map(readStore))
}

/** An empty list isn't taken: a session without stores is sent back to the account login. */
export function makeSessionStores(branches: Branch[]): void {
  const stores = branches.map((branch) => laidOverAccount(branch, getters.getAllStores, mainCustomerId()))
  if (stores.length) commit('setAllStores', stores)
}

/** The registry knows neither franchise group nor head office, and the session can't do without them. */
export function laidOverAccount(branch: Branch, accountStores: StoreRecord[], headOffice: number | string): Branch {
  const known = accountStores.map(readStore).find(({ StoreDB }) => isSameName(StoreDB, branch.StoreDB))
  return {
    ...known,
    ...branch,
    StoreName: known?.StoreName || branch.StoreName,
    CustomerID: known?.CustomerID || branch.CustomerID,
    // A store that the account lists without a group is in none.
    Group: known ? known.Group || branch.Group : branch.Group || accountStores.find(({ Group }) => Group)?.Group,
    mainCustomerID: known?.mainCustomerID ?? branch.mainCustomerID ?? headOffice,
  }
}
