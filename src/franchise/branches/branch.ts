import { isSet } from '@/core/values/flags'
import type { StoreRecord } from '@/core/storage/records'
import { readStore } from '@/core/storage/storeRecords'
import type { Branch } from '@/shared/branches/sessionStores'

/** What names a branch in an address; empty when it has neither id nor reference. */
export const branchKey = ({ id, reference }: Branch) => String(id || reference || '')

/** The id comes first, since one branch's reference may read like another's id. */
export function branchByKey(branches: Branch[], key: string): Branch | undefined {
  return branches.find(({ id }) => isSame(id, key)) ?? branches.find(({ reference }) => isSame(reference, key))
}

/** As choices name a branch: a closed one can be wound up, but nothing goes there by mistake. */
export function branchTitle({ StoreName, archived }: { StoreName: string; archived?: unknown }): string {
  return isSet(archived) ? `${StoreName} (Archived)` : StoreName
}

/** The account's own record of a branch, complete enough to be entered. A namesake with another database isn't it. */
export function accountStoreOf(branch: Branch, accountStores: StoreRecord[]): StoreRecord | undefined {
  const stores = accountStores.map(readStore)
  const store =
    stores.find(({ StoreDB }) => isSame(StoreDB, branch.StoreDB)) ??
    stores.find(
      ({ StoreDB, StoreName }) =>
        !(StoreDB && branch.StoreDB) && (isSame(StoreName, branch.StoreName) || isSame(StoreName, branch.reference)),
    )
  return (
    store && { ...store, StoreDB: store.StoreDB || branch.StoreDB, CustomerID: store.CustomerID || branch.CustomerID }
  )
}

/** Two empty fields are not the same. */
function isSame(one: unknown, other: unknown): boolean {
  const text = String(one ?? '').toLowerCase()
  return text !== '' && text === String(other ?? '').toLowerCase()
}
