import type { Destination } from '@/core/navigation/destination'
import { credentials } from '@/core/storage/credentials'
import { messageOf } from '@/core/failures/messageOf'
import { isRecord } from '@/core/values/shapes'
import { isSet } from '@/core/values/flags'
import { franchise, get, getList } from '@/core/requests/http'
import type { EmployeeRecord, MobileUserRecord, SecurityGroupRecord, StoreRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { goTo, router } from '@/core/navigation/router'
import { forgetEntries, mayLoseAll, mayReplaceEntries } from '@/core/navigation/unsaved'
import { Storage } from '@/core/storage/storage'
import { askPermission } from './securities'
import { fetchStore, signInAccount } from './session'
import type { Context } from '@/store/store'
import { checkPassword, findEmployee, isSupportEntry, rosterOf } from './users'
import type { RouteLocationRaw } from 'vue-router'

/** An employee as a companion app names it, with the password typed there. */
interface LinkedEmployee {
  id?: number | string
  Username?: string
  username?: string
  password?: string
  Password?: string
}

/** A sign-in that a companion app of the same maker hands over. */
export interface LinkedSignIn {
  sessionId?: string
  store?: StoreRecord
  mobileUser?: MobileUserRecord & { password?: string }
  user?: LinkedEmployee
  device?: unknown
  page?: unknown
}

export type LinkOutcome = { success: true } | { success: false; error: string }

/** A session that the server has confirmed from the account to the employee. */
interface ConfirmedSession {
  account: MobileUserRecord
  /** Of the account: for the credential store. */
  password?: string
  stores: StoreRecord[]
  store: StoreRecord
  employee: EmployeeRecord
}

type State = object

/**
 * Links that open the client already signed in. Everything is checked at the server first: until it has agreed, nothing
 * of the running session is touched, and after a refusal that session stands.
 */
export const linkSignInModule = defineModule({
  lifetime: 'page',
  state: (): State => ({}),

  actions: {
    async deepLinkLogin(context: Context<State>, link: LinkedSignIn): Promise<LinkOutcome> {
      try {
        const hasSession = link.sessionId && link.store?.StoreDB
        const session = hasSession
          ? await confirmSession(link.sessionId!, link.store!)
          : await confirmKnownAccount(link)
        if (await takeOver(session, context))
          await goTo(landingOf(link.page)).catch((error) =>
            console.warn('The page of the link did not open:', messageOf(error)),
          )
        return { success: true }
      } catch (error) {
        console.error('[store] deep link sign-in failed:', messageOf(error))
        if (!(await Storage.getMobileUser())) await goTo({ name: 'login' })
        return { success: false, error: messageOf(error) }
      }
    },
    async sessionLogin(
      { dispatch }: Context<State>,
      link: Pick<LinkedSignIn, 'sessionId' | 'store' | 'page' | 'device'>,
    ): Promise<LinkOutcome> {
      return dispatch('deepLinkLogin', link)
    },
    /**
     * The till app names account and employee, each with its password. Returns the page to go on to; none where somebody at
     * work stays with what they typed.
     */
    async tillHandOff(
      context: Context<State>,
      link: LinkedSignIn & { isAndroid?: unknown },
    ): Promise<Destination | null> {
      const device = typeof link.device === 'string' ? link.device.trim() : ''
      const mobileUser = { ...link.mobileUser!, deviceId: device || undefined }
      if (!(await takeOver(await confirmPasswords({ ...link, mobileUser }), context))) return null
      if (device) await Storage.setDeviceID(device)
      await Storage.setAndroid(Boolean(link.isAndroid))
      return landingOf(link.page)
    },
  },
})

/** Where a link leads: a screen by its name or its path; the dashboard when there is no such screen. */
export function landingOf(page: unknown): Destination {
  const location = typeof page === 'string' && !page.startsWith('/') ? { name: page } : page
  const isLocation = typeof location === 'string' || (isRecord(location) && Boolean(location.name || location.path))
  return (isLocation && screenAt(location as RouteLocationRaw)) || { name: 'stock' }
}

function screenAt(location: RouteLocationRaw): Destination | null {
  try {
    const { name, params, query } = router.resolve(location)
    return name ? ({ name, params, query } as Destination) : null
  } catch {
    // The router knows no such name, or a part of the path is missing.
    return null
  }
}

/** A link without passwords of the account: this device may hold it. */
async function confirmKnownAccount(link: LinkedSignIn): Promise<ConfirmedSession> {
  const { mobileUser, store } = link
  if (!mobileUser || !store) throw new Error('Deep link payload missing both sessionId and mobileUser')
  console.warn('[store] a link names its account instead of a session')
  const password = await credentials.read(mobileUser.email)
  if (!password) throw new Error('This device holds no password for the account of the link. Please sign in.')
  return confirmPasswords({ ...link, mobileUser: { email: mobileUser.email, id: mobileUser.id, password } })
}

async function confirmPasswords({ mobileUser, store, user }: LinkedSignIn): Promise<ConfirmedSession> {
  if (!mobileUser?.email || !mobileUser.password || !store?.StoreDB)
    throw new Error('Deep link payload missing account or store')
  const typed = user?.password || user?.Password
  if (!typed) throw new Error('Deep link user payload missing password')

  const { password, ...account } = { ...mobileUser, deviceId: mobileUser.deviceId ?? (await Storage.getDeviceID()) }
  const stores = await signInAccount({ ...account, password: password! })
  const roster = await rosterOf(store.StoreDB)
  const employee = findEmployee(roster, { empId: user!.id, username: user!.Username || user!.username })
  if (!employee) throw new Error('Deep link user not found in store users')

  const result = await checkPassword(store.StoreDB, typed)
  if (!result.isValid || !findEmployee([employee], result))
    throw new Error('The password of the link does not belong to its employee. Please sign in.')
  if (result.requires2FA || isSupportEntry(employee))
    throw new Error('This employee needs a code to sign in. Please sign in.')
  await mayEnter(employee, store.StoreDB, roster)
  const known = stores.find(({ StoreDB }) => StoreDB === store.StoreDB)
  return { account, password, stores, store: { ...known, ...store }, employee }
}

interface PosSessionReply {
  success?: unknown
  userId?: number | string
  username?: string
  name?: string
  email?: string
  type?: string
  isAdmin?: unknown
}

/** The service that issued the session says whose it is. */
async function confirmSession(sessionId: string, link: StoreRecord): Promise<ConfirmedSession> {
  const reply = await get<PosSessionReply | null>(franchise`posAuth/${link.StoreDB}/session/${sessionId}`, {
    timeout: 8000,
    ownSuccess: true,
  })
  if (!reply || !isSet(reply.success)) throw new Error('Session lookup returned failure')
  const roster = await rosterOf(link.StoreDB).catch(() => [])
  const employee = findEmployee(roster, { empId: reply.userId, username: reply.username }) ?? {
    id: reply.userId ?? '',
    Username: reply.username ?? '',
    Name: reply.name || reply.username,
    Email: reply.email,
    Type: reply.type,
    isAdmin: isSet(reply.isAdmin),
  }
  await mayEnter(employee, link.StoreDB, roster)
  const store = link.CustomerID ? link : { ...link, ...(await fetchStore(link.StoreDB).catch(() => null)) }
  const account = {
    id: employee.id,
    email: employee.Email ?? '',
    mainCustomerID: store.mainCustomerID ?? store.CustomerID,
    CustomerID: store.CustomerID,
    fromDeeplink: true,
  }
  return { account, stores: [store], store, employee }
}

async function mayEnter(employee: EmployeeRecord, database: string, roster: EmployeeRecord[]): Promise<void> {
  const groups = await getList<SecurityGroupRecord>(franchise`empsecurity/${database}/getAll`)
  const staff = async () => ({ database, groups, roster })
  if (!(await askPermission('Boffice', employee, staff))) throw new Error('Permission denied.')
}

/**
 * The confirmed session takes the place of the one before. Whoever is at work in that store already goes on with what they
 * have; anybody else is asked before it is lost. False when they stay.
 */
async function takeOver(
  { account, password, stores, store, employee }: ConfirmedSession,
  { commit, dispatch, getters }: Context<State>,
): Promise<boolean> {
  const atWork = getters.getCurrentUser as EmployeeRecord
  const isSameStore = getters.getCurrentStore?.StoreDB === store.StoreDB
  if (isSameStore && findEmployee([atWork], { empId: employee.id, username: employee.Username })) return true
  // What the data store holds ends with the store or the account. A companion app may bring an account of its own.
  const isSameAccount = (await Storage.getMobileUser())?.email === account.email
  if (!(await (isSameStore && isSameAccount ? mayReplaceEntries() : mayLoseAll()))) return false
  forgetEntries()
  await dispatch('clearStoreState')
  await dispatch('keepAccount', { account, password, stores })
  commit('setAllStores', stores)
  await dispatch('makeStoreCurrent', store)
  await dispatch('changeEmployee', employee)
  void dispatch('refreshState')
  return true
}
