import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { backOffice, get, getList, post } from '@/core/requests/http'
import { readJson } from '@/core/values/shapes'
import { shortList } from '@/core/values/shortList'
import type { FranchiseRoleRecord } from '@/store/session/securities'

export interface FranchisePermissionRecord {
  name: string
}

export type RoleId = FranchiseRoleRecord['id']

/** The service sends the list as it is or as JSON text, and something else for a group without roles. */
export async function fetchFranchiseRoles(group: string | undefined): Promise<FranchiseRoleRecord[]> {
  if (!group) return []
  const reply = await get(backOffice`api/roles`, { query: { group } })
  const roles = readJson(reply)
  return Array.isArray(roles) ? roles : []
}

export async function createRole(role: string, group: string): Promise<void> {
  await post(backOffice`api/roles`, { role, group })
}

/** Every permission that a role can be given. */
export function readPermissionCatalogue(): Promise<FranchisePermissionRecord[]> {
  return getList(backOffice`api/roles/permissions`)
}

export function readRolePermissions(role: RoleId): Promise<FranchisePermissionRecord[]> {
  return getList(backOffice`api/franchise/role-permissions/${role}`, { orEmpty: true })
}

/** One after another; the first failure ends it, and those before it stay assigned. */
export async function assignPermissions(role: RoleId, permissions: string[]): Promise<void> {
  for (const [place, permission] of permissions.entries()) {
    const added = shortList(permissions.slice(0, place)).join(', ')
    const state = `Failed to add permissions.${added && ` Added so far: ${added}.`}`
    await withFailurePrefix(state, post(backOffice`api/roles/assign-permission`, { permission, role }))
  }
}
