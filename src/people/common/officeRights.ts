import { getAccountPermissions, roleLacks } from '@/shared/access/accountRights'

/**
 * Changes of head office's own users ask for the permission that the franchise manager's landing shows them by, whatever way led
 * to them. An account without any permission passes: else nobody could give out the first ones.
 */
export async function requireOfficeRight(permission: string): Promise<void> {
  const held = await getAccountPermissions()
  if (held.length && !held.includes(permission.toUpperCase())) throw new Error(roleLacks(permission))
}
