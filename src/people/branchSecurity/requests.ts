import { get, getList, onlineSales, post, put } from '@/core/requests/http'
import type { Current } from '@/core/kit/record/record'
import { actingUser } from '@/core/storage/currentSession'
import { readStore } from '@/core/storage/storeRecords'
import { categories } from '@/people/security/permissions'
import { mainCustomerId } from '@/shared/branches/headOffice'
import { dispatch, getters } from '@/store/store'
import { thenReadAgain } from '@/store/thenReadAgain'
import { readGroupFields, type GroupField } from './groupFields'

export interface BranchSecurityGroupsRecord {
  id: number | string
  StoreName: string
  StoreDB: string
  /** The names of its security groups. */
  securities: string[]
}

export async function readBranchGroups(): Promise<BranchSecurityGroupsRecord[]> {
  const address = onlineSales`franchise/${mainCustomerId()}/getAllSecurityGroups`
  const rows = await getList<{ id: number | string; securities?: string[] }>(address, { orEmpty: true })
  return rows.map((row) => ({ ...readStore(row), securities: row.securities ?? [] }))
}

/** The service names a group's rights category by category. One that it names in several is shown once. */
export async function readGroup(database: string, groupName: string): Promise<GroupField[]> {
  if (!database) throw new Error('Missing store database id')
  const read = ({ label }: { label: string }) =>
    get(onlineSales`${database}/getSecuritiesByType`, { query: { type: label, groupName } })
  const fields = (await Promise.all(categories.map(read))).flatMap(readGroupFields)
  return [...new Map(fields.map((field) => [field.key, field])).values()]
}

export async function saveGroup(database: string, groupName: string, fields: Current<GroupField[]>): Promise<void> {
  const rows = fields.map(({ field, title, value }) => ({ field, title, value }))
  const changed = put(onlineSales`${database}/update`, rows, { query: { groupName, user: await user() } })
  await thenReadAgain(changed, () => renewOwnRights(database))
}

export async function createGroup(database: string, groupName: string): Promise<void> {
  const created = post(onlineSales`${database}/create`, undefined, { query: { groupName, user: await user() } })
  await thenReadAgain(created, () => renewOwnRights(database))
}

/** At head office no employee need be signed in. */
const user = async () => (await actingUser()) || 'admin'

/** What was changed for the store that is open on this device holds at once. */
async function renewOwnRights(database: string): Promise<void> {
  if (database === getters.getCurrentStore?.StoreDB) await dispatch('renewSecurities')
}
