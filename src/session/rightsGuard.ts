import type { NavigationGuardReturn, RouteLocationNormalized } from 'vue-router'
import { isByAddress } from '@/core/navigation/router'
import type { PermissionKey } from '@/store/session/permissionKeys'
import { loadDataStore } from '@/store/loadDataStore'

/** What the employee at work was let into since the page was loaded: "back" to it asks nothing again. */
interface Turn {
  employee: string
  /** The rights of all groups by then: once they are changed, everything is asked again. */
  groups: string
  screens: Set<unknown>
  /** Given by a supervisor at the address of a screen. */
  rights: Set<PermissionKey>
}

let turn: Turn | undefined

/**
 * Asks the right of a screen from whoever comes by its address. The client's own ways have asked before they lead here, or
 * needn't ask.
 */
export async function rightsGuard(
  to: RouteLocationNormalized,
  from: RouteLocationNormalized,
): Promise<NavigationGuardReturn> {
  if (to.meta.isSignIn) turn = undefined
  const { rights } = to.meta
  if (!rights || to.name === from.name) return true

  const known = await currentTurn()
  const isKnown = known.screens.has(to.name) || rights.some((right) => known.rights.has(right))
  const answer =
    isKnown || !isByAddress(to) || (await (await loadDataStore()).dispatch('validateSecurityPermission', rights))
  // The start screen takes the place of the refused address, so that the browser's "back" doesn't ask the same again.
  if (answer === false) return { name: 'stock', replace: true }
  // The question may have found other rights than were known before it.
  const { screens, rights: given } = await currentTurn()
  screens.add(to.name)
  if (answer !== true) given.add(rights[0])
  return true
}

/** For a hand-over of another app, which lands where that app says, whatever the address. */
export async function letIn(screen: string): Promise<void> {
  const { screens } = await currentTurn()
  screens.add(screen)
}

async function currentTurn(): Promise<Turn> {
  const { getters } = await loadDataStore()
  const { id, Type } = getters.getCurrentUser
  const group = getters.getAllUsers.find((one) => String(one.id) === String(id))?.Type ?? Type
  const employee = [getters.getCurrentStore?.StoreDB, id, group].join(' ')
  const groups = JSON.stringify(getters.getSecurities)
  // After a reload the groups come a moment later than the first screen.
  if (turn?.employee !== employee || ![groups, '[]'].includes(turn.groups))
    turn = { employee, groups, screens: new Set(), rights: new Set() }
  turn.groups = groups
  return turn
}
