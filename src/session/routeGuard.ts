import type { NavigationGuardReturn, RouteLocationNormalized } from 'vue-router'
import { stored } from '@/core/storage/stored'
import type { PlainRouteName } from '@/core/navigation/destination'
import { decodeRecord } from '@/core/values/base64'
import { messageOf } from '@/core/failures/messageOf'
import { whileLoading } from '@/core/messages/loading'
import { showWarning } from '@/core/messages/messages'
import { router } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import { joinKeptSession } from '@/core/storage/tabSession'
import type { LinkedSignIn } from '@/store/session/linkSignIn'
import { loadDataStore } from '@/store/loadDataStore'
import { takeAddressSignIn } from '@/core/navigation/links/addressSignIn'
import { letIn } from './rightsGuard'

/** Sends whoever may not open a screen to the sign-in that is missing. */
export async function routeGuard(to: RouteLocationNormalized): Promise<NavigationGuardReturn> {
  if (to.meta.requiresOtpVerification && stored.isSupportCodePending.get() === 'true') return { name: 'SupportOtp' }
  const auth = takeAddressSignIn() ?? to.query.auth
  if (typeof auth === 'string' && auth) return signInByAddress(to, auth)

  const access = to.meta.access ?? 'employee'
  if (access === 'employee') joinKeptSession()
  if (access === 'open') return true
  if (!(await Storage.getMobileUser())) return turnedAway('login', 'Please Login!')
  if (access === 'account') return admitted()
  if (!(await Storage.getCurrentStore())) return turnedAway('SelectStore', 'Please Select a Store')
  if (access === 'store') return true
  return (await Storage.getCurrentUser()) ? admitted() : turnedAway('userLogin', 'User logged out Please Login!')
}

/** After a reload the getters know store and employee before the first screen is built, so no screen has to wait. */
async function admitted(): Promise<true> {
  const { commit, getters } = await loadDataStore()
  const [stores, store, employee] = await Promise.all([
    Storage.getAllStores(),
    Storage.getCurrentStore(),
    Storage.getCurrentUser(),
  ])
  if (stores && getters.getAllStores.length === 0) commit('setAllStores', stores)
  if (store && !getters.getCurrentStore) commit('setCurrentStore', store)
  if (employee && !getters.getCurrentUser.Username) commit('setCurrentUser', employee)
  return true
}

function turnedAway(name: PlainRouteName, reason: string) {
  showWarning(reason)
  return { name }
}

/** The till app hands over its sign-in. One that reaches a running client is still in the address, and leaves it first. */
async function signInByAddress(
  { path, hash, query: { auth: _auth, ...query } }: RouteLocationNormalized,
  auth: string,
): Promise<NavigationGuardReturn> {
  const clean = router.resolve({ path, hash, query })
  window.history.replaceState({ ...window.history.state, current: clean.fullPath }, '', clean.href)
  try {
    // An unencoded "+" of Base64 arrives as a blank.
    const link = decodeRecord<LinkedSignIn>(auth.replaceAll(' ', '+'))
    if (!link) throw new Error('The sign-in record of the address can not be read')
    const landing = await whileLoading(async () => (await loadDataStore()).dispatch('tillHandOff', link))
    if (!landing) return false
    await letIn(landing.name)
    return landing
  } catch (error) {
    console.error('[ROUTER] Deep link auth failed:', messageOf(error))
    // The account login enters the kept store by itself, which would sign the working employee out.
    const isAtWork = Boolean(await Storage.getCurrentUser())
    return turnedAway(isAtWork ? 'stock' : 'login', 'Deep link login failed. Please login again.')
  }
}
