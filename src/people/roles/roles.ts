import { franchiseGroup } from '@/shared/branches/headOffice'
import type { FranchiseRoleRecord } from '@/store/session/securities'
import { createRole, fetchFranchiseRoles, type RoleId } from './requests'

/** The roles of the account's franchise group. */
export async function readRoles(): Promise<FranchiseRoleRecord[]> {
  return fetchFranchiseRoles(await franchiseGroup())
}

/** A user's record names their role by its id or by its name. */
export function findRole(roles: FranchiseRoleRecord[], idOrName: RoleId | null | undefined) {
  const text = String(idOrName ?? '')
  return text ? (roles.find(({ id }) => String(id) === text) ?? roleNamed(roles, text)) : undefined
}

/** The id of the group's role of that name, whatever its letter case. A role that is missing is created. */
export async function resolveFranchiseRoleId(typedName: string, group: string | undefined): Promise<RoleId> {
  const name = typedName.trim()
  if (!name) throw new Error('Security group is required.')
  if (!group) throw new Error('Franchise group is not available.')
  const known = roleNamed(await fetchFranchiseRoles(group), name)
  if (known) return known.id
  await createRole(name, group)
  const created = roleNamed(await fetchFranchiseRoles(group), name)
  if (!created) throw new Error(`Could not create franchise role for "${name}".`)
  return created.id
}

function roleNamed(roles: FranchiseRoleRecord[], name: string): FranchiseRoleRecord | undefined {
  return roles.find(({ id, role }) => String(id ?? '') && String(role ?? '').toLowerCase() === name.toLowerCase())
}
