import { isNavigationFailure, NavigationFailureType, START_LOCATION, type Router } from 'vue-router'
import { closeTopOverlay } from '@/core/dialogs/topOverlay'
import { isReplaced } from '@/core/storage/tabSession'
import { wantedPlace } from '../destination'
import { beginWork, isFree, isHeld, isWayOutAsked } from './holding'
import { isSameScreen } from '../viewKeys'

/** Opening a screen is work as any other: until it is there, the last one can't be used. */
export function holdNavigations(router: Router): void {
  let opening: ReturnType<typeof beginWork> | undefined
  let heldFor: ReturnType<typeof wantedPlace> | undefined
  router.beforeEach((to, from) => {
    if (from === START_LOCATION || isSameScreen(to, from) || wantedPlace(to) === heldFor) return
    heldFor = wantedPlace(to)
    opening?.()
    opening = beginWork()
  })
  // Code that arrives after the user stopped waiting for it opens nothing any more.
  router.beforeResolve(() => !opening?.isStopped())
  router.afterEach((_to, _from, failure) => {
    if (!isNavigationFailure(failure, NavigationFailureType.cancelled)) opening?.()
  })
  router.onError(() => opening?.())
}

/**
 * The browser's "back" and "forward" change the address before anybody is asked. While something runs or a dialog is
 * open, the address returns before the router hears of it: they then offer the way out, or close the dialog. Under the
 * notice of another tab they do nothing. Called before the router is created, since the first to listen hears it first.
 */
export function keepPlaceWhileBusy(positionOfRouter: () => unknown): void {
  window.addEventListener('popstate', (event) => {
    const steps = Number(positionOfRouter()) - Number(event.state?.position)
    const hasReturned = steps === 0
    if (Number.isNaN(steps) || (isFree.value && !isReplaced() && !hasReturned)) return
    event.stopImmediatePropagation()
    if (!hasReturned) return window.history.go(steps)
    if (isReplaced()) return
    if (isHeld.value) isWayOutAsked.value = true
    else closeTopOverlay()
  })
}
