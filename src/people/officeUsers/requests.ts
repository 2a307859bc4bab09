import { backOffice, getList, put } from '@/core/requests/http'
import { Storage, withoutPin } from '@/core/storage/storage'
import { isSameName } from '@/shared/accounts/createdBefore'
import { franchiseGroup } from '@/shared/branches/headOffice'
import { dispatch } from '@/store/store'
import { requireOfficeRight } from '../common/officeRights'

/** Somebody who works in the head-office portal. Their ids have nothing to do with those of a store's employees. */
export interface FranchiseUserRecord {
  id: number | string
  email?: string
  /** The role's id or its name. */
  role?: number | string
  archived?: boolean
  Username?: string
}

export async function readOfficeUsers(): Promise<FranchiseUserRecord[]> {
  const query = { group: await franchiseGroup() }
  return (await getList<FranchiseUserRecord>(backOffice`api/franchise`, { query, orEmpty: true })).map(withoutPin)
}

/** For a warning before somebody takes rights from themselves. */
export async function isSignedInAs(email: string | undefined): Promise<boolean> {
  return isSameName(email, (await Storage.getMobileUser())?.email)
}

export async function archiveOfficeUser(id: FranchiseUserRecord['id']): Promise<void> {
  await requireOfficeRight('Archive Franchise User')
  await dispatch('deleteFranchsieEmployee', id)
}

export async function unarchiveOfficeUser(id: FranchiseUserRecord['id']): Promise<void> {
  await requireOfficeRight('Archive Franchise User')
  await put(backOffice`api/franchise/change-status/${id}`, undefined, { query: { archive: false } })
}
