import { franchise, getRecord, post } from '@/core/requests/http'
import { stored } from '@/core/storage/stored'
import { readStore } from '@/core/storage/storeRecords'
import { mainCustomerId } from '@/shared/branches/headOffice'
import { readRegistry, type FranchiseStoreRecord } from '@/shared/branches/registry'
import type { Branch } from '@/shared/branches/sessionStores'
import { getters } from '@/store/store'
import { branchByKey } from './branch'
import type { StoreHealthReport } from './health'

/** Every branch of the head office. The list stays in this tab for the screens of a single branch. */
export async function readBranches(): Promise<Branch[]> {
  if (!getters.getMainCustomerID && !stored.mainCustomerID.get()) throw new Error('Main customer ID not found')
  const rows = await readRegistry(mainCustomerId())
  stored.branches.write(rows)
  return rows.map(readStore)
}

/** The branch that an address names: from what this tab knows, else from the registry. */
export async function findBranch(key: string): Promise<Branch | undefined> {
  const known = [stored.viewedBranch.read(), stored.branches.read(), getters.getAllStores]
    .flat()
    .filter(Boolean) as FranchiseStoreRecord[]
  const branch = branchByKey(known.map(readStore), key) ?? branchByKey(await readBranches(), key)
  if (branch) stored.viewedBranch.write(branch)
  return branch
}

/** The branch as the registry has it now. */
export async function readBranchAgain(branch: Branch): Promise<Branch> {
  return (await readBranches()).find(({ StoreDB }) => StoreDB === branch.StoreDB) ?? branch
}

/** An edited branch, also in the list that this tab keeps: its old name would come back from there. */
export function keepEdited(branch: Branch, edited: FranchiseStoreRecord): void {
  stored.viewedBranch.write({ ...branch, ...edited })
  const rows = stored.branches.read<FranchiseStoreRecord[]>()
  const isEdited = (row: FranchiseStoreRecord) => readStore(row).StoreDB === branch.StoreDB
  if (rows) stored.branches.write(rows.map((row) => (isEdited(row) ? { ...row, ...edited } : row)))
}

/** `store` is a database, or the id of a branch that has none. */
export function readHealth(store: string): Promise<StoreHealthReport> {
  return getRecord(franchise`stores/${store}/health`)
}

export async function takeHealthSnapshot(store: string): Promise<void> {
  await post(franchise`stores/${store}/health/snapshots`)
}
