/*
 * Leads out of the app at three depths: the employee's turn, the store, and the whole account.
 * Each way asks first and changes nothing on a refusal. After a yes it clears its part of the
 * stored state behind a loading indicator, and only then replaces the route, so the next screen
 * opens on the cleared state.
 */
import { whileLoading } from '@/core/loading'
import { confirmed, type Question } from '@/core/questions'
import { router } from '@/core/router'
import { Storage } from '@/core/storage'

const yesLogOut: Partial<Question> = { icon: 'warning', confirm: 'Yes, Log Out!', cancel: 'Cancel' }

/** Ends the employee's turn. The store stays chosen for the next one. */
export async function leaveEmployee(): Promise<void> {
  if (!(await confirmed({ ...yesLogOut, title: 'Are you sure?', text: 'You are logging out' }))) return
  await whileLoading(async () => {
    void Storage.logout()
    await Storage.setCurrentUser(null)
    await router.replace({ name: 'userLogin', query: { ts: Date.now() } })
  }, 'Signing out...')
}

/** Leaves the store for another one of the account. */
export async function switchStore(): Promise<void> {
  if (!(await confirmed({ ...yesLogOut, title: 'Are you sure?', text: 'You are logging out of the Current store' }))) return
  await whileLoading(async () => {
    await Storage.setCurrentUser(null)
    await Storage.setCurrentStore(null)
    await router.replace({ name: 'SelectStore', query: { ts: Date.now() } })
  })
}

/** Leaves the account from the head office. */
export async function leaveFranchise(): Promise<void> {
  if (!(await confirmed({ ...yesLogOut, title: 'Are you sure?', text: 'You are logging out of the Current Franchise' }))) return
  await whileLoading(async () => {
    await Storage.clearForLogout()
    // Saved after the clearing, so that the clearing can't take it away again.
    Storage.saveItem('skipStoreAutoRedirect', '1')
    await router.replace({ name: 'login', query: { ts: Date.now(), fromFranchiseLogout: '1' } })
  }, 'Signing out...')
}
