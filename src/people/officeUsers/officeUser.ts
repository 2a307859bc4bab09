import { useDraft, useLoad } from '@/core/kit/load'
import { franchiseGroup } from '@/shared/branches/headOffice'
import { dispatch } from '@/store/store'
import type { RoleId } from '../roles/requests'
import { findRole, readRoles } from '../roles/roles'
import type { FranchiseUserRecord } from './requests'

/** What is typed into the forms of a head-office user. */
export interface OfficeUserEntry {
  roleId: RoleId | null
  email: string
  password: string
}

export const blankOfficeUser = (): OfficeUserEntry => ({ roleId: null, email: '', password: '' })

export async function createOfficeUser(entry: OfficeUserEntry): Promise<void> {
  await dispatch('createFranchiseEmployee', await requestOf(entry))
}

/** A working copy of the user that `find` answers, with the roles to choose from. Its password starts empty. */
export function useOfficeUserEdit(find: () => Promise<FranchiseUserRecord> | FranchiseUserRecord) {
  const entry = useDraft(blankOfficeUser())
  const loaded = useLoad(
    async () => {
      const [user, roles] = await Promise.all([find(), readRoles()])
      entry.take({ roleId: findRole(roles, user.role)?.id ?? null, email: user.email ?? '', password: '' })
      return { user, roles }
    },
    null,
    { isEdited: true },
  )

  async function save(): Promise<void> {
    const idn = loaded.value?.user.id
    if (idn === undefined) throw new Error('Missing employee id.')
    await dispatch('FranchiseeditEmployee', { idn, ...(await requestOf(entry.draft)) })
    entry.take({ ...entry.draft, password: '' })
  }
  return { entry, loaded, save }
}

async function requestOf({ roleId, email, password }: OfficeUserEntry) {
  if (roleId === null) throw new Error('Please select a role.')
  return { roleId, email, ...(password && { password }), group: await franchiseGroup(), franchise: true as const }
}
