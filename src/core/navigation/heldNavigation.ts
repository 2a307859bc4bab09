import { isNavigationFailure, NavigationFailureType, START_LOCATION, type Router } from 'vue-router'
import { closeTopOverlay } from '@/core/dialogs/topOverlay'
import { beginWork, isFree, isHeld, isWayOutAsked } from './holding'
import { isOtherRecord } from './viewKeys'

/** Opening a screen is work as any other: until it is there, the last one can't be used. */
export function holdNavigations(router: Router): void {
  let opening: ReturnType<typeof beginWork> | undefined
  router.beforeEach((to, from) => {
    const isOtherScreen = to.path !== from.path || isOtherRecord(to, from)
    if (from === START_LOCATION || !isOtherScreen || to.redirectedFrom) return
    opening?.()
    opening = beginWork()
  })
  // Code that arrives after the user stopped waiting for it opens nothing any more.
  router.beforeResolve(() => !opening?.isStopped())
  router.afterEach((_to, _from, failure) => {
    if (!isNavigationFailure(failure, NavigationFailureType.cancelled)) opening?.()
  })
  router.onError(() => opening?.())
  keepPlaceWhileBusy(router)
}

/**
 * The browser's "back" and "forward" change the address before anybody is asked. While something runs or a dialog is
 * open, the address returns before the router hears of it: they then offer the way out, or close the dialog.
 */
function keepPlaceWhileBusy(router: Router): void {
  let isReturning = false
  const followButton = (event: PopStateEvent) => {
    const steps = Number(router.options.history.state.position) - Number(event.state?.position)
    if (!isReturning && (isFree.value || !steps)) return
    event.stopImmediatePropagation()
    isReturning = !isReturning
    if (!isReturning) return
    window.history.go(steps)
    if (isHeld.value) isWayOutAsked.value = true
    else closeTopOverlay()
  }
  window.addEventListener('popstate', followButton, { capture: true })
}
