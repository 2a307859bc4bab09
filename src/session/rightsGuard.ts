import type { NavigationGuardReturn, RouteLocationNormalized } from 'vue-router'
import { isByAddress } from '@/core/navigation/router'
import type { PermissionKey } from '@/store/session/permissionKeys'
import { loadDataStore } from '@/store/loadDataStore'

/** What the employee at work was let into since the page was loaded: "back" to it asks nothing again. */
interface Turn {
  employee: string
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
  // It takes the place of the address, so that the browser's "back" doesn't lead to the same question.
  if (answer === false) return { name: 'stock', replace: true }
  known.screens.add(to.name)
  if (answer !== true) known.rights.add(rights[0])
  return true
}

/** For a hand-over of another app, which lands where that app says, whatever the address. */
export async function letIn(screen: string): Promise<void> {
  const { screens } = await currentTurn()
  screens.add(screen)
}

async function currentTurn(): Promise<Turn> {
  const { getters } = await loadDataStore()
  const employee = `${getters.getCurrentStore?.StoreDB} ${getters.getCurrentUser.id}`
  if (turn?.employee !== employee) turn = { employee, screens: new Set(), rights: new Set() }
  return turn
}
