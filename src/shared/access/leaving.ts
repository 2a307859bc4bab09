import type { LocationQueryRaw } from 'vue-router'
import { stored } from '@/core/storage/stored'
import type { PlainRouteName } from '@/core/navigation/destination'
import { messageOf } from '@/core/failures/messageOf'
import { whileLoading } from '@/core/messages/loading'
import { confirmed } from '@/core/dialogs/questions'
import { router } from '@/core/navigation/router'
import { forgetEntries, leaveUnasked, mayLoseAll, withLosses } from '@/core/navigation/unsaved'
import { clearForLogout, whoLeaves } from '@/store/session/logout'
import { commit, dispatch } from '@/store/store'

/** The ways out, the same from every frame and sign-in screen. Each asks first and answers whether the user left. */

/** The employee's turn ends; the next one signs in to the same store. */
export async function logOutEmployee({ isAsked = true } = {}): Promise<boolean> {
  if (isAsked && !(await isSure('You are logging out', 'screen'))) return false
  try {
    await endEmployeeTurn()
  } catch (error) {
    console.error('Error during logout:', messageOf(error))
    stored.supportName.remove()
    await goTo('userLogin')
  }
  return true
}

/** The employee's logout for a caller that asks its own question and tells a failure itself. */
export async function endEmployeeTurn(): Promise<void> {
  await whileLoading(async () => {
    const departure = await whoLeaves('Username')
    departure?.record()
    await dispatch('changeEmployee', null)
    stored.supportName.remove()
    await goTo('userLogin')
  }, 'Signing out...')
}

/** Leaves the store; the account, its stores and the device stay. */
export async function switchStore(): Promise<boolean> {
  if (!(await isSure('You are logging out of the Current store'))) return false
  await whileLoading(async () => {
    try {
      const departure = await whoLeaves()
      await dispatch('leaveStore')
      await dispatch('clearStoreState')
      departure?.record()
      await goTo('SelectStore')
    } catch (error) {
      console.error('Error during store switch:', messageOf(error))
      stored.supportName.remove()
      await goTo('login')
    }
  })
  return true
}

/** Leaves the account: nothing but the device's id and printers stays, and no store is entered by itself on the next login screen. */
export async function logOutAccount({ isAsked = true } = {}): Promise<boolean> {
  if (!(await (isAsked ? isSure('You are logging out of the Current Franchise') : mayLoseAll()))) return false
  await whileLoading(async () => {
    await clearForLogout()
    await dispatch('leaveStore').catch((error) => console.warn('The session could not be emptied:', messageOf(error)))
    commit('setAllStores', [])
    commit('setMainCustomerID', null)
    stored.skipsStoreEntry.set('1')
    await goTo('login', { fromFranchiseLogout: '1' })
  }, 'Signing out...')
  return true
}

/** What the data store holds ends with the store only: the next employee finds it. */
const isSure = (text: string, ends?: 'screen') =>
  confirmed({
    title: 'Are you sure?',
    text: withLosses(text, ends),
    icon: 'warning',
    confirm: 'Yes, Log Out!',
    cancel: 'Cancel',
  })

/**
 * Whoever leaves has been asked already. The time keeps the navigation from being refused as a repeat. When even it fails,
 * the page starts anew.
 */
async function goTo(name: PlainRouteName, query: LocationQueryRaw = {}): Promise<void> {
  forgetEntries()
  try {
    await router.replace({ name, query: { ...query, ts: Date.now() } })
  } catch (error) {
    console.error('The page is loaded anew:', messageOf(error))
    window.history.replaceState(null, '', router.resolve({ name, query }).href)
    leaveUnasked()
    window.location.reload()
  }
}
