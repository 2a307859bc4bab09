import { onScopeDispose } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import { failureText, isUnconfirmed } from '@/core/failures/errorHandler'
import { showError } from '@/core/messages/messages'
import { reloadScreen } from '@/core/navigation/reload'
import { router } from '@/core/navigation/router'
import { storeDB } from '@/core/storage/currentSession'
import { dispatch, getters } from '@/store/store'
import { releaseLockByBeacon } from './requests'

/** The service refuses a lock that is held, even to its holder. So whether we hold it is remembered here. */
let held: { id: string; database: string } | null = null
/** Takes and releases reach the service in the order in which they were asked for. */
let lastTurn: Promise<unknown> = Promise.resolve()

/** Keeps others from changing or accepting a sent transfer. Asks nothing while the lock is ours already. */
export function takeEditLock(stockSentId: string | number): Promise<void> {
  return inTurn(async () => {
    const lock = { id: String(stockSentId), database: await storeDB() }
    if (held?.id === lock.id && held.database === lock.database) return
    await dispatch('setTransferEditing', stockSentId)
    held = lock
  })
}

export function tellLockRefused(error: unknown): void {
  console.warn('The edit lock was refused:', failureText(error))
  showError('Cannot edit this transfer right now. Please try again.')
}

/** Never fails: a lock that stays set must not keep anybody on a screen. */
export function releaseEditLock(stockSentId: string | number): Promise<void> {
  return inTurn(async () => {
    const lock = held
    if (lock?.id !== String(stockSentId)) return
    held = null
    // The action speaks to the current store, which may be another one by now.
    if (lock.database !== getters.getCurrentStore?.StoreDB) return releaseLockByBeacon(lock.database, lock.id)
    try {
      await dispatch('clearTransferEditing', stockSentId)
    } catch (error) {
      console.warn('The edit lock could not be released:', failureText(error))
      if (!isUnconfirmed(error)) held = lock
    }
  })
}

/**
 * Releases the lock however the screen ends: by navigation, with its session, or with the page. Only another screen on
 * which the edit `goesOn` takes it over.
 */
export function releaseLockOnLeaving(
  stockSentId: string | number,
  goesOn: (to: RouteLocationNormalized) => boolean,
): void {
  const ownName = router.currentRoute.value.name
  let isReleased = false
  async function leave(to: RouteLocationNormalized) {
    if (to.name !== ownName && goesOn(to)) return
    isReleased = true
    await releaseEditLock(stockSentId)
  }
  // The last step before the next screen: whoever is asked about unsaved lines may still stay.
  onScopeDispose(router.beforeResolve(leave))

  const listening = new AbortController()
  window.addEventListener('pagehide', releaseWithPage, { signal: listening.signal })
  // A page that the browser brings back from its cache has given up its lock, and must take it again.
  window.addEventListener('pageshow', ({ persisted }) => persisted && reloadScreen(), { signal: listening.signal })
  onScopeDispose(() => {
    listening.abort()
    if (!isReleased) void leave(router.currentRoute.value)
  })
}

function releaseWithPage(): void {
  if (held) releaseLockByBeacon(held.database, held.id)
  held = null
}

function inTurn(work: () => Promise<void>): Promise<void> {
  const turn = lastTurn.then(work)
  lastTurn = turn.catch(() => undefined)
  return turn
}
