import { shallowRef } from 'vue'
import { findRow, useRecord } from '@/core/kit/record/record'
import { franchiseGroup } from '@/shared/branches/headOffice'
import type { FranchiseRoleRecord } from '@/store/session/securities'
import { dispatch } from '@/store/store'
import type { RoleId } from '../roles/requests'
import { findRole, readRoles } from '../roles/roles'
import { requireOfficeRight } from '../common/officeRights'
import { readOfficeUsers, type FranchiseUserRecord } from './requests'

/** What is typed into the forms of a head-office user. */
export interface OfficeUserEntry {
  roleId: RoleId | null
  email: string
  password: string
}

export const blankOfficeUser = (): OfficeUserEntry => ({ roleId: null, email: '', password: '' })

export async function createOfficeUser(entry: OfficeUserEntry): Promise<void> {
  await requireOfficeRight('Create Franchise User')
  await dispatch('createFranchiseEmployee', await requestOf(entry))
}

/** A user in a form, with the roles to choose from. The password starts empty. */
export function useOfficeUserEdit(id: FranchiseUserRecord['id']) {
  const roles = shallowRef<FranchiseRoleRecord[]>([])
  const user = useRecord({
    async read(): Promise<OfficeUserEntry> {
      const [{ role, email = '' }, known] = await Promise.all([
        readUser(id),
        roles.value.length ? roles.value : readRoles(),
      ])
      roles.value = known
      return { roleId: findRole(known, role)?.id ?? null, email, password: '' }
    },
    async save(entry) {
      await requireOfficeRight('Update Franchise User')
      await dispatch('FranchiseeditEmployee', { idn: id, ...(await requestOf(entry)) })
    },
    labels: {
      roleId: { label: 'Security Group', text: (roleId: RoleId) => findRole(roles.value, roleId)?.role },
    },
  })
  return { user, roles }
}

const readUser = (userId: FranchiseUserRecord['id']) =>
  findRow(
    readOfficeUsers(),
    ({ id }) => String(id) === String(userId),
    'This user is not in the list of the head office.',
  )

async function requestOf<Entry extends OfficeUserEntry>({ roleId, password, ...entry }: Entry) {
  if (roleId === null) throw new Error('Please select a role.')
  return { ...entry, roleId, ...(password && { password }), group: await franchiseGroup(), franchise: true as const }
}
