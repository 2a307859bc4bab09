import type { PermissionKey } from '@/store/session/permissionKeys'
import type { PlainRouteName } from '@/core/navigation/destination'
import { hold } from '@/core/navigation/waiting/holding'
import { openAnew, router } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import { dispatch } from '@/store/store'
import { accountMay } from './accountRights'

/** Where an entry of the menu, a tile, a shortcut or a link of the manual leads. */
export interface Target {
  /**
   * Permission that is asked first: the one that the screen needs, unless another is named here; false for none. A
   * supervisor can grant it, so a lock mark never stops the press.
   */
  key?: PermissionKey | false
  /** Permission of the account's role that is asked instead in head office, while no employee is signed in to a store. */
  officeKey?: string
  /** Name of the screen, */
  to?: PlainRouteName
  /** or what happens instead. */
  run?: () => unknown
}

/** Asks, then goes. False when the permission was refused, or `run` answers false because its question was cancelled: then nothing has happened. */
export function openTarget(target: Target): Promise<boolean> {
  return hold(async () => {
    if (!(await isAllowed(target))) return false
    if (target.to) await openAnew(target.to)
    return (await target.run?.()) !== false
  })
}

/** What a press on the target asks. */
export function keyOf({ key, to }: Target): PermissionKey | undefined {
  if (key !== undefined) return key || undefined
  return to && router.hasRoute(to) ? router.resolve({ name: to }).meta.rights?.[0] : undefined
}

async function isAllowed(target: Target): Promise<boolean> {
  const key = keyOf(target)
  if (!key) return true
  if (target.officeKey && !(await Storage.getCurrentUser())) return accountMay(target.officeKey)
  // Any answer of the gate but false lets the employee through.
  return (await dispatch('validateSecurityPermission', key)) !== false
}
