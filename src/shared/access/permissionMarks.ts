import type { PermissionKey } from '@/store/session/permissionKeys'
import { getters } from '@/store/store'
import { isGranted } from '@/store/session/securities'

/** Marks only hint: a press asks the gate, where a supervisor can still allow it. */

/** On the dashboard whoever has no known group is locked out. */
export function isLockedOut(key: PermissionKey): boolean {
  return !isGranted(getters.getOwnSecurityGroup?.[key])
}

/**
 * In the menu nothing is locked before the groups have arrived, and the first answer for a key holds as long as the
 * menu, so that marks don't change under the hand.
 */
export function useMenuLocks(): (key: PermissionKey) => boolean {
  const known = new Map<string, boolean>()
  return (key) => {
    if (getters.getSecurities.length === 0 || !getters.getCurrentUser.Type) return false
    if (!getters.getOwnSecurityGroup) return true
    if (!known.has(key)) known.set(key, isLockedOut(key))
    return known.get(key)!
  }
}
