import { joined } from '@/core/requests/joined'
import { clearStoredExcept, stored } from '@/core/storage/stored'
import type { PlainRouteName } from '@/core/navigation/destination'
import { credentials } from '@/core/storage/credentials'
import { quietly } from '@/core/failures/errorHandler'
import { messageOf } from '@/core/failures/messageOf'
import { isSet } from '@/core/values/flags'
import { forgetHandovers } from '@/core/navigation/links/handover'
import { isPrefilled, linkedRecord } from '@/core/storage/linkedRecord'
import { backOffice, franchise, get, post } from '@/core/requests/http'
import { ask, askFor } from '@/core/dialogs/questions'
import type { MobileUserRecord, StoreRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { currentRouteName, goTo, router } from '@/core/navigation/router'
import { forgetEntries, mayLoseAll } from '@/core/navigation/unsaved'
import { takeOverSession } from '@/core/storage/tabSession'
import { forgetSessionExcept, Storage, withoutPin } from '@/core/storage/storage'
import { ToastService } from '@/core/messages/toasts'
import type { Context } from '@/store/store'

/** The account as it signs in; the password goes no further than the request and the credential store. */
export type AccountSignIn = MobileUserRecord & { password: string }

interface SignedInAccount {
  account: MobileUserRecord
  password?: string
  stores: StoreRecord[]
}

export interface StoreListRefresh {
  refreshed: boolean
  source: 'cache' | 'network'
  lastSyncedAt?: number
  storesCount?: number
  reason?: 'missing-mobile-credentials' | 'invalid-response-shape' | 'request-failed' | 'account-changed'
}

export type ResolvedStore =
  | { success: true; source: 'cache' | 'fetched' }
  | { success: false; reason: 'no-storeDB' | 'no-customerID' | 'exception' }

type State = object

/** The lists that every screen of a store relies on. */
const lookups = [
  'updateToLatestVersion',
  'getAllTaxLabels',
  'getAllUsers',
  'getAllSecurities',
  'getCategories',
  'getAllCurrencies',
  'checkSmartInvoicing',
  'getBaseCurrency',
  'isLoyaltyActivated',
  'getTrellanDetails',
  'getAllPaymentMethods',
] as const

const tenMinutes = 600_000

/** The start of a session and the dashboard both ask whether the store is registered. */
const askOnce = joined<unknown>()

let runningRefresh: Promise<StoreListRefresh> | null = null
let isAskedToRegister = false

/** Signing in, entering a store, and rebuilding the session after a reload. */
export const sessionModule = defineModule({
  lifetime: 'page',
  state: (): State => ({}),

  actions: {
    /** Brings the session back from the device, then loads the store's lists anew. */
    async refreshState(context: Context<State>): Promise<void> {
      if (await restoreSession(context)) await loadLookups(context)
    },

    async mobileUserLogin({ commit, dispatch }: Context<State>, account: AccountSignIn): Promise<StoreRecord[]> {
      const record = { ...account, deviceId: account.deviceId || (await ownDevice()) }
      const stores = await signInAccount(record)
      await dispatch('keepAccount', { account: withoutPin(record), password: record.password, stores })
      commit('setAllStores', stores)
      if (stores[0]?.hasSetupOfflineSetting === false) await askForOfflineHours(dispatch)
      return stores
    },
    /** The account signed in at the server: it stays on this device, its password in the credential store alone. */
    async keepAccount(
      { commit, dispatch }: Context<State>,
      { account, password, stores }: SignedInAccount,
    ): Promise<void> {
      takeOverSession()
      const last = await Storage.getMobileUser()
      if (last && last.email !== account.email) await dispatch('leaveStore')
      commit('setMainCustomerID', stores[0]?.mainCustomerID ?? stores[0]?.CustomerID ?? null)
      stored.account.set(JSON.stringify(account))
      stored.storesSyncedAt.set(String(Date.now()))
      // Not awaited: the browser may ask the user whether to remember the password.
      if (password) void credentials.keep(account.email, password)
      await Promise.all([Storage.setMobileUser(account), Storage.setAllStores(stores)])
    },
    /** Keeps the store list current without a visible sign-in. */
    async silentRefreshStores(
      { commit }: Context<State>,
      { maxAgeMs, force }: { maxAgeMs?: number; force?: boolean } = {},
    ): Promise<StoreListRefresh> {
      const lastSyncedAt = Number(stored.storesSyncedAt.get())
      const age = Date.now() - lastSyncedAt
      if (!force && lastSyncedAt > 0 && age >= 0 && age < ((maxAgeMs ?? 0) > 0 ? maxAgeMs! : tenMinutes))
        return { refreshed: false, source: 'cache', lastSyncedAt }
      runningRefresh ??= refreshStores(commit).finally(() => (runningRefresh = null))
      return runningRefresh
    },

    async loginToStore(context: Context<State>, store: StoreRecord): Promise<void> {
      await enter(store, 'userLogin', context)
    },
    async loginToStore2(context: Context<State>, store: StoreRecord): Promise<void> {
      await enter(store, 'StoreTologin', context)
    },
    async loginToStoreFromFranchise(context: Context<State>, store: StoreRecord): Promise<void> {
      await enter(store, 'Support', context)
    },
    async loginToStoreFromFranchise2(context: Context<State>, store: StoreRecord): Promise<void> {
      await enter(store, 'FranchiseFinance', context)
    },
    async loginToStoreFrmFranchise(context: Context<State>, store: StoreRecord): Promise<void> {
      await enter(store, 'userLogin', context)
    },
    /** Makes a store current and stays where the user is. */
    async selectstoretoadd({ dispatch }: Context<State>, store: StoreRecord): Promise<void> {
      await dispatch('makeStoreCurrent', store)
      await dispatch('refreshState')
    },
    /** Entering a store signs its employee out and drops the previous store's data. */
    async makeStoreCurrent(
      { commit, dispatch, getters, forgetStore }: Context<State>,
      store: StoreRecord,
    ): Promise<void> {
      const record = withHeadOffice(store, getters.getMainCustomerID)
      takeOverSession()
      await dispatch('changeEmployee', null)
      // Another tab may have entered another store since, whose lists the device keeps now. This page still holds its own.
      const kept = await Storage.getCurrentStoreDB()
      if ((getters.getCurrentStore?.StoreDB ?? kept) !== record.StoreDB) {
        forgetStore()
        forgetHandovers()
        commit('setSmartInvoicingStatus', null)
      }
      if (kept !== record.StoreDB)
        await forgetSessionExcept(['mobileUser', 'allStores', 'currentStore', 'currentUser', 'isAndroid'])
      await Storage.setCurrentStore(record)
      commit('setCurrentStore', record)
    },

    async leaveStore({ commit, dispatch, forgetStore }: Context<State>): Promise<void> {
      await dispatch('changeEmployee', null)
      await Storage.setCurrentStore(null)
      commit('setCurrentStore')
      commit('setSmartInvoicingStatus', null)
      forgetStore()
      forgetHandovers()
    },

    /** Drops what is cached. Device, printers, account, its stores, the current store and the employee stay. */
    async clearStoreState({ commit }: Context<State>): Promise<void> {
      const [device, account, stores, store, employee] = await Promise.all([
        Storage.getDeviceID(),
        Storage.getMobileUser(),
        Storage.getAllStores(),
        Storage.getCurrentStore(),
        Storage.getCurrentUser(),
      ])
      clearStoredExcept([stored.account, stored.mainCustomerID, stored.accountingKey])
      await forgetSessionExcept(['allStores', 'mobileUser', 'currentUser'])
      await Storage.setDeviceID(device)
      commit('setAllStores', stores)
      commit('setMobileUser', account)
      if (store) commit('setCurrentStore', store)
      if (employee) commit('setCurrentUser', employee)
    },

    /** Completes the current store's record, from the server where the kept one has no customer number. */
    async resolveCurrentStore({ commit, getters }: Context<State>, storeDB: string): Promise<ResolvedStore> {
      if (!storeDB) return { success: false, reason: 'no-storeDB' }
      try {
        const kept = await Storage.getCurrentStore()
        const record = kept?.CustomerID ? kept : await fetchStore(storeDB)
        if (!record?.CustomerID) return { success: false, reason: 'no-customerID' }
        // The user may have left this store while its record was on the way.
        if (kept && (await Storage.getCurrentStoreDB()) !== kept.StoreDB)
          return { success: false, reason: 'no-storeDB' }
        commit('setCurrentStore', withHeadOffice(record, getters.getMainCustomerID))
        return { success: true, source: record === kept ? 'cache' : 'fetched' }
      } catch (error) {
        console.warn('[store] resolveCurrentStore failed:', messageOf(error))
        return { success: false, reason: 'exception' }
      }
    },
    /** Reads whether the store is registered, and if it isn't, whether it has sent its documents. Asks the user nothing. */
    async renewSmartInvoicingStatus({ commit, dispatch, getters }: Context<State>): Promise<void> {
      const isRegistered = await readRegistration(commit)
      if (isRegistered === false && getters.getSmartInvoicingLive) await dispatch('checkIfStoreDocsSubmitted')
    },
    /** For whatever is saved by it: asks again while the status isn't known, and fails when it can't be had. */
    async requireSmartInvoicingStatus({ commit, getters }: Context<State>): Promise<boolean> {
      if (!getters.isSmartInvoicingKnown) await readRegistration(commit)
      return getters.getSmartInvoicingStatus
    },
    /** Renews the status, and urges an employee at work in a store that has yet to sign up. */
    async checkSmartInvoicing({ dispatch, getters }: Context<State>): Promise<void> {
      const database = await Storage.getCurrentStoreDB()
      await dispatch('renewSmartInvoicingStatus')
      if (!database || (await Storage.getCurrentStoreDB()) !== database) return
      if (getters.getSmartInvoicingStatus || !getters.getSmartInvoicingLive) return
      const quietScreens = ['userLogin', 'login', 'smart-invoicing-setup']
      const isAtWork = (await Storage.getCurrentUser()) && !quietScreens.includes(String(currentRouteName()))
      if (!getters.getDocSubmissionStatus && isAtWork && stored.isSupportCodePending.get() !== 'true')
        await askToRegister()
    },
  },
})

/** Whether the current store is registered for smart invoicing; nothing once another store is the current one. */
async function readRegistration(commit: Context<State>['commit']): Promise<boolean | undefined> {
  const database = await Storage.getCurrentStoreDB()
  if (!database) return undefined
  const reply = await askOnce([database], () => get(franchise`GRV/${database}/checkSmartInvoicing`))
  if ((await Storage.getCurrentStoreDB()) !== database) return undefined
  commit('setSmartInvoicingStatus', isSet(reply))
  return isSet(reply)
}

/** True when a store is chosen, whose lists can be loaded. */
async function restoreSession({ commit, dispatch }: Context<State>): Promise<boolean> {
  commit('setAllStores')
  commit('setCurrentStore')
  commit('setCurrentUser')
  commit('setAllSecurities')
  const stores = await Storage.getAllStores()
  if (!stores?.length && (await takeLinkedSession(commit)))
    return restoreSession({ commit, dispatch } as Context<State>)
  const store = await Storage.getCurrentStore()
  if (!stores?.length || !store?.mainCustomerID) {
    if (needsStore()) {
      await dispatch('clearStoreState')
      await goTo({ name: 'login' })
    }
    return false
  }
  commit('setMainCustomerID', store.mainCustomerID)
  return Boolean(store.StoreDB)
}

/** Only store screens redirect when no store is chosen; the store choice and head office work without one. */
function needsStore(): boolean {
  const { meta, matched } = router.currentRoute.value
  return matched.length > 0 && ['store', 'employee'].includes(meta.access ?? 'employee')
}

/** A link left its session for this page; a pre-fill still needs the record on the sign-in screens. */
async function takeLinkedSession(commit: Context<State>['commit']): Promise<boolean> {
  if (isPrefilled()) return false
  const linked = linkedRecord()
  if (!linked?.mobileUser || !linked.store || !linked.user) return false
  const { mobileUser, store } = linked
  commit('setMobileUser', mobileUser)
  await Promise.all([Storage.setAllStores([store]), Storage.setCurrentStore(withHeadOffice(store))])
  stored.linkedSignIn.remove()
  return true
}

/** Each list shows its own failure; the others still arrive. */
async function loadLookups({ dispatch }: Context<State>): Promise<void> {
  void quietly(dispatch('getZraSupportedCountries'))
  await Promise.all(lookups.map((name) => quietly<unknown>(dispatch(name))))
}

/** What was captured in a store ends when another one is entered, so the user is asked first. */
export async function mayEnter(store: StoreRecord, last: StoreRecord | null): Promise<boolean> {
  if (last?.StoreDB === store.StoreDB) return true
  if (!(await mayLoseAll())) return false
  forgetEntries()
  return true
}

/** Lists load while the employee types: a slow service must not keep anybody out of the store. */
async function enter(store: StoreRecord, route: PlainRouteName, context: Context<State>): Promise<void> {
  if (!(await mayEnter(store, context.getters.getCurrentStore))) return
  await context.dispatch('makeStoreCurrent', store)
  if (await restoreSession(context)) void loadLookups(context)
  await goTo({ name: route })
}

/** A store that names no head office belongs to the account's; where there is none, it is its own. */
function withHeadOffice(store: StoreRecord, ofAccount?: number | string | null): StoreRecord {
  return { ...store, mainCustomerID: store.mainCustomerID ?? ofAccount ?? store.CustomerID }
}

/** Sessions that older links opened hold a store without its franchise group. It is completed where the server knows it. */
export async function withGroup(store: StoreRecord, commit: Context<State>['commit']): Promise<StoreRecord> {
  if (store.Group || !store.StoreDB) return store
  const found = await fetchStore(store.StoreDB)
  if (!found?.Group) return store
  const completed = withHeadOffice({ ...store, ...found })
  await Storage.setCurrentStore(completed)
  commit('setCurrentStore', completed)
  return completed
}

/** A store as the server knows it. Sign-ins wait for it, so it has a short time limit. */
export async function fetchStore(storeDB: string): Promise<StoreRecord | null> {
  return get(franchise`stores/getByDb`, { query: { storeDB }, timeout: 8000, expect: 'record', orEmpty: true })
}

/** The account's stores, when the server accepts its password. Changes nothing on the device. */
export async function signInAccount(account: AccountSignIn): Promise<StoreRecord[]> {
  const stores = await post<StoreRecord[] | { message?: string } | null>(backOffice`mobileUser/login`, account, {
    as: 'read',
  })
  if (!Array.isArray(stores))
    throw new Error(stores?.message || 'The sign-in service gave no list of stores. Please try again.')
  return stores
}

async function refreshStores(commit: Context<State>['commit']): Promise<StoreListRefresh> {
  const { email, id } = (await Storage.getMobileUser()) ?? {}
  const password = email ? await credentials.read(email) : null
  if (!email || !password) return { refreshed: false, source: 'cache', reason: 'missing-mobile-credentials' }
  try {
    const stores = await post(
      backOffice`mobileUser/login`,
      { email, password, id, deviceId: await ownDevice() },
      { as: 'read' },
    )
    if (!Array.isArray(stores)) return { refreshed: false, source: 'network', reason: 'invalid-response-shape' }
    if ((await Storage.getMobileUser())?.email !== email)
      return { refreshed: false, source: 'network', reason: 'account-changed' }
    const lastSyncedAt = Date.now()
    commit('setAllStores', stores as StoreRecord[])
    stored.storesSyncedAt.set(String(lastSyncedAt))
    return { refreshed: true, source: 'network', lastSyncedAt, storesCount: stores.length }
  } catch (error) {
    console.warn('[store] silentRefreshStores failed', messageOf(error))
    return { refreshed: false, source: 'network', reason: 'request-failed' }
  }
}

const ownDevice = () => Storage.getDeviceID().catch(() => undefined)

/** Asked once for an account; the sign-in has succeeded already and stands whatever happens here. */
async function askForOfflineHours(dispatch: Context<State>['dispatch']): Promise<void> {
  const notice = { duration: 1200, showCloseButton: false }
  try {
    const { by } = await ask({
      title: 'Allow Offline Invoicing?',
      text: 'Your POS offline settings are not set. Do you want to allow POS to work offline?',
      icon: 'question',
      confirm: 'Yes, allow',
      cancel: 'No',
      closable: false,
    })
    if (by === 'cancel') {
      await dispatch('saveMaxOfflineHours', 0)
      ToastService.info('Offline invoicing disabled', undefined, notice)
      return
    }
    // A dialog that was only left is no answer: the question returns at the next sign-in.
    if (by !== 'confirm') return
    const hours = await askFor({
      title: 'Max Offline Hours',
      field: {
        label: 'Enter the number of hours POS may operate offline',
        kind: 'number',
        min: 1,
        step: 1,
        initial: 8,
        required: 'Please enter a valid number of hours (minimum 1)',
      },
      confirm: 'Save',
      cancel: false,
    })
    if (hours === null) return
    await dispatch('saveMaxOfflineHours', hours)
    ToastService.success('Offline hours saved', undefined, notice)
  } catch (error) {
    console.warn('The offline limit was not saved:', messageOf(error))
  }
}

async function askToRegister(): Promise<void> {
  if (isAskedToRegister) return
  isAskedToRegister = true
  const { by } = await ask({
    title: 'Register for Smart Invoicing Now',
    text: 'You are not registered for smart invoicing. Please register now.',
    icon: 'warning',
    confirm: 'Register',
    closeButton: true,
    closable: false,
  })
  isAskedToRegister = false
  if (by === 'confirm') await goTo({ name: 'smart-invoicing-setup' })
}
