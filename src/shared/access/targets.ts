import type { PermissionKey } from '@/store/session/permissionKeys'
import type { PlainRouteName } from '@/core/navigation/destination'
import { goTo } from '@/core/navigation/router'
import { dispatch } from '@/store/store'

/** Where an entry of the menu, a tile, a shortcut or a link of the manual leads. */
export interface Target {
  /** Permission that is asked first. A supervisor can grant it, so a lock mark never stops the press. */
  key?: PermissionKey
  /** Name of the screen, */
  to?: PlainRouteName
  /** or what happens instead. */
  run?: () => unknown
}

/** Asks, then goes. False when the permission was refused, or `run` answers false because its question was cancelled: then nothing has happened. */
export async function openTarget({ key, to, run }: Target): Promise<boolean> {
  if (key && !(await isAllowed(key))) return false
  if (to) void goTo({ name: to })
  return (await run?.()) !== false
}

/** Any answer of the gate but false lets the employee through. */
async function isAllowed(key: PermissionKey): Promise<boolean> {
  return (await dispatch('validateSecurityPermission', key)) !== false
}
