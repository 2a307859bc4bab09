import { onScopeDispose } from 'vue'
import type { RouteLocationNormalized } from 'vue-router'
import { confirmed } from '@/core/dialogs/questions'
import { isUnconfirmed, tellInPlace, wasRefused } from '@/core/failures/errorHandler'
import { showError } from '@/core/messages/messages'
import { unlessStopped } from '@/core/navigation/waiting/holding'
import { reloadScreen } from '@/core/navigation/reload'
import { router } from '@/core/navigation/router'
import { storeDB } from '@/core/storage/currentSession'
import { stored } from '@/core/storage/stored'
import { dispatch, getters } from '@/store/store'
import { releaseLockByBeacon } from './requests'

interface Lock {
  id: string
  database: string
}

/** The service refuses a lock that is held, even to its holder. So whether we hold it is remembered here. */
let held: Lock | null = null
/** Takes and releases reach the service in the order in which they were asked for. */
let lastTurn: Promise<unknown> = Promise.resolve()

/** Keeps others from changing or accepting a sent transfer. Asks nothing while the lock is ours already. */
export async function takeEditLock(stockSentId: string | number): Promise<void> {
  const taken = inTurn(async () => {
    const lock = { id: String(stockSentId), database: await storeDB() }
    if (isSameLock(held, lock)) return
    const isLeftHere = isSameLock(stored.lockedTransfer.read<Lock>(), lock)
    // Ours from here on: a page that closes before the answer gives it up as well.
    held = lock
    try {
      await dispatch('setTransferEditing', stockSentId).catch((error: unknown) => {
        if (!isLeftHere || !wasRefused(error)) throw error
        return takeBack(stockSentId, error)
      })
      stored.lockedTransfer.write(lock)
    } catch (error) {
      if (!isUnconfirmed(error)) held = null
      throw error
    }
  })
  try {
    await unlessStopped(taken, 'The transfer was not opened for editing, because you stopped waiting.')
  } catch (error) {
    // The lock may be granted all the same, and nobody else would ever release it.
    void releaseEditLock(stockSentId)
    throw error
  }
}

/**
 * A phone whose battery is empty, or which drops the page, frees nothing. Nobody could change or accept the transfer any
 * more, so the device remembers its lock, and whoever goes on there may take it back.
 */
async function takeBack(stockSentId: string | number, refusal: unknown): Promise<void> {
  const goesOn = await confirmed({
    title: 'Go on changing this transfer?',
    text: 'It was being changed on this device when the page was cut off. Go on only if it is open nowhere else.',
    icon: 'warning',
    confirm: 'Go On',
    cancel: 'Back',
  })
  if (!goesOn) throw refusal
  await dispatch('clearTransferEditing', stockSentId)
  await dispatch('setTransferEditing', stockSentId)
}

export function tellLockRefused(error: unknown): void {
  console.warn('The edit lock was refused:', tellInPlace(error))
  showError('Cannot edit this transfer right now. Please try again.')
}

/** Never fails: a lock that stays set must not keep anybody on a screen. */
export function releaseEditLock(stockSentId: string | number): Promise<void> {
  return inTurn(async () => {
    const lock = held
    if (lock?.id !== String(stockSentId)) return
    held = null
    forget(lock)
    // The action speaks to the current store, which may be another one by now.
    if (lock.database !== getters.getCurrentStore?.StoreDB) return releaseLockByBeacon(lock.database, lock.id)
    try {
      await dispatch('clearTransferEditing', stockSentId)
    } catch (error) {
      console.warn('The edit lock could not be released:', tellInPlace(error))
      if (isUnconfirmed(error)) releaseLockByBeacon(lock.database, lock.id)
      else held = lock
    }
  })
}

/** Releases the lock when the screen ends, by navigation or with its session. Only another screen on which the edit `goesOn` takes it over. */
export function releaseLockOnLeaving(
  stockSentId: string | number,
  goesOn: (to: RouteLocationNormalized) => boolean,
): void {
  const ownName = router.currentRoute.value.name
  async function leave(to: RouteLocationNormalized) {
    if (to.name !== ownName && goesOn(to)) return
    await unlessStopped(releaseEditLock(stockSentId)).catch(() => undefined)
  }
  // The last step before the next screen: whoever is asked about unsaved lines may still stay.
  onScopeDispose(router.beforeResolve(leave))
  onScopeDispose(() => leave(router.currentRoute.value))
}

window.addEventListener('pagehide', () => {
  if (!held) return
  releaseLockByBeacon(held.database, held.id)
  forget(held)
  held = null
  // A page that the browser brings back from its cache must take the lock again.
  window.addEventListener('pageshow', reloadScreen, { once: true })
})

const isSameLock = (one: Lock | null, other: Lock) => one?.id === other.id && one.database === other.database

/** Another window may have locked another one meanwhile. */
function forget(lock: Lock): void {
  if (isSameLock(stored.lockedTransfer.read<Lock>(), lock)) stored.lockedTransfer.remove()
}

function inTurn(work: () => Promise<void>): Promise<void> {
  const turn = lastTurn.then(work)
  lastTurn = turn.catch(() => undefined)
  return turn
}
