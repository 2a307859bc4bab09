import type { Current } from '@/core/kit/record/record'
import { nullIfNotFound } from '@/core/failures/errorHandler'
import { franchise, getList, getRecord, onlineSales, post } from '@/core/requests/http'
import { stillOpen } from '@/core/requests/stillOpen'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import type { StoreRecord } from '@/core/storage/records'
import { readStore } from '@/core/storage/storeRecords'
import { mainCustomerId } from '@/shared/branches/headOffice'
import { asKeptIn, type DebtorRecord } from '@/store/sales/debtors'

/** A branch with its account customers. Their codes count per branch. */
export interface BranchDebtorsRow extends StoreRecord {
  debtors: DebtorRecord[]
}

/** Every branch of the group; with a search, each with only the customers that fit it. */
export async function readBranchDebtors(search?: string): Promise<BranchDebtorsRow[]> {
  const rows = await getList<{ debtors?: DebtorRecord[] }>(franchise`debtor/franchise/${mainCustomerId()}/search`, {
    query: search === undefined ? {} : { q: search.trim() || null, limit: 500 },
    orEmpty: true,
  })
  return rows.map((row) => ({ ...readStore(row), debtors: row.debtors ?? [] }))
}

/** The same branch in another reply. */
export function sameBranch(rows: BranchDebtorsRow[], { id, StoreDB }: StoreRecord): BranchDebtorsRow | undefined {
  return rows.find((row) => String(row.id) === String(id) && row.StoreDB === StoreDB)
}

export function readDebtor(database: string, { Id }: DebtorRecord): Promise<DebtorRecord> {
  return getRecord(onlineSales`debtor/${database}/${Id}`, { having: 'Id' })
}

export async function saveDebtor(database: string, debtor: Current<DebtorRecord>): Promise<void> {
  await post(franchise`debtor/${database}`, asKeptIn(database, debtor))
}

export async function transferDebtor(debtor: DebtorRecord, fromDB: string, toDB: string): Promise<void> {
  const { Id, Name } = debtor
  await stillOpen(
    readDebtor(fromDB, debtor).catch(nullIfNotFound),
    (found) => (!found || isSet(found.Archive)) && phrase`${Name} has moved to another branch already.`,
  )
  // Sent on to another branch after a lost answer, the customer could end up in both.
  const options = { query: { fromDB, toDB }, books: `Customer ${Id} leaves ${fromDB}` }
  await post(franchise`debtor/franchise/transfer`, { debtorId: String(Id) }, options)
}
