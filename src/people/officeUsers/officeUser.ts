/*
 * Creates head-office users and edits them. Both ways check the right first, may ask whether a
 * step is meant, and send what requestOf makes of the entry. A creation that is called off answers
 * false, while a called-off edit throws a CanceledError.
 */
import { CanceledError } from 'axios'
import { shallowRef } from 'vue'
import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { findRow, useRecord } from '@/core/kit/record/record'
import { asSecond, isSameName } from '@/shared/accounts/createdBefore'
import { franchiseGroup } from '@/shared/branches/headOffice'
import type { FranchiseRoleRecord } from '@/store/session/securities'
import { dispatch } from '@/store/store'
import type { RoleId } from '../roles/requests'
import { findRole, readRoles } from '../roles/roles'
import { requireOfficeRight } from '../common/officeRights'
import { isSignedInAs, readOfficeUsers, type FranchiseUserRecord } from './requests'

/** What is typed into the forms of a head-office user. */
export interface OfficeUserEntry {
  /**
   * Null until a role is chosen, and requestOf refuses to go on with null.
   */
  roleId: RoleId | null
  email: string
  password: string
}

export const blankOfficeUser = (): OfficeUserEntry => ({ roleId: null, email: '', password: '' })

/** Tells whether the user was created: somebody who has an account already gets another only if that is meant. */
export async function createOfficeUser(entry: OfficeUserEntry): Promise<boolean> {
  await requireOfficeRight('Create Franchise User')
  // Built before the question, so that a missing role fails before anybody is asked about a second
  // account.
  const request = await requestOf(entry)
  // Without a list nobody counts as known, and no doubt is raised.
  const users = (await quietly(readOfficeUsers())) ?? []
  const known = users.find(({ email }) => isSameName(email, entry.email))
  const doubt =
    known &&
    asSecond(`${known.email} has a head-office account already.\nA second one would have its own role and password.`)
  if (!(await isMeant(doubt))) return false
  await dispatch('createFranchiseEmployee', request)
  return true
}

/** A user in a form, with the roles to choose from. The password starts empty. */
export function useOfficeUserEdit(id: FranchiseUserRecord['id']) {
  // Shared by the choice in the form, the label of the role and the question about one's own role.
  const roles = shallowRef<FranchiseRoleRecord[]>([])
  const user = useRecord({
    async read(): Promise<OfficeUserEntry> {
      const [{ role, email = '' }, known] = await Promise.all([
        readUser(id),
        roles.value.length ? roles.value : readRoles(),
      ])
      // Kept for the next read, which fetches the roles again only while there are none.
      roles.value = known
      // The stored role may be an id or a name, but the form works with ids. One that matches no
      // role becomes null, so a role must be chosen before saving.
      return { roleId: findRole(known, role)?.id ?? null, email, password: '' }
    },
    async save(entry, stored) {
      await requireOfficeRight('Update Franchise User')
      // The stored email tells whose account it is, as the typed one may just have been changed.
      // The question comes only when the role changes too.
      if (entry.roleId !== stored.roleId && (await isSignedInAs(stored.email)) && !(await isMeant(ownRole(entry))))
        throw new CanceledError('Not saved.')
      await dispatch('FranchiseeditEmployee', { idn: id, ...(await requestOf(entry)) })
    },
    labels: {
      roleId: { label: 'Security Group', text: (roleId: RoleId) => findRole(roles.value, roleId)?.role },
    },
  })
  return { user, roles }

  /** Whoever loses the right to edit users can't take it back. */
  function ownRole({ roleId }: OfficeUserEntry): Doubt {
    return {
      title: 'Change your own role?',
      text: `This is the account that you are signed in with.\nIt will only have the rights of "${findRole(roles.value, roleId)?.role}".`,
      confirm: 'Change It',
      cancel: 'Keep It',
    }
  }
}

/**
 * Ids are compared as text, because they may be numbers or strings: 7 finds "7".
 */
const readUser = (userId: FranchiseUserRecord['id']) =>
  findRow(
    readOfficeUsers(),
    ({ id }) => String(id) === String(userId),
    'This user is not in the list of the head office.',
  )

async function requestOf<Entry extends OfficeUserEntry>({ roleId, password, ...entry }: Entry) {
  if (roleId === null) throw new Error('Please select a role.')
  // An empty password is left out of the request altogether, so an edit that doesn't touch it
  // sends none.
  return { ...entry, roleId, ...(password && { password }), group: await franchiseGroup(), franchise: true as const }
}
