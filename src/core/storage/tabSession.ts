import { computed, reactive, ref } from 'vue'
import type { RouteMeta, Router } from 'vue-router'
import { markTold } from '@/core/failures/told'
import { isPhoneWrapper } from '@/core/hosts/host'
import { decodeRecord } from '@/core/values/base64'
import { isRecord, readJson } from '@/core/values/shapes'
import type { EmployeeRecord, MobileUserRecord, StoreRecord } from './records'

/**
 * The tabs of a browser share what is kept on the device, so another tab can put its store or employee in the place of
 * this one's. Each tab therefore knows its own: those that it found when it was loaded, or has kept since. While they
 * are not the kept ones, a screen that works with them sends nothing and keeps nothing, and goes on reading its own.
 *
 * For example, a clerk counts the stock of Cairo Road in one tab and enters Kabwata in a second one. The device now keeps
 * Kabwata. Without this, the count would be saved there. With it, the first tab still knows Cairo Road, says that another
 * tab has entered Kabwata, and lets the count be saved once Cairo Road is the kept store again.
 */
export interface Session {
  account: MobileUserRecord | null
  store: StoreRecord | null
  employee: EmployeeRecord | null
}

/** Keeps the session's keys apart from plain local-storage keys of the same name. */
const prefix = 'preferences.'

const accountKeys = ['mobileUser', 'allStores'] as const
const seatKeys = ['currentStore', 'currentUser'] as const
const listKeys = [
  'allUsers',
  'stock',
  'categories',
  'sendingItem',
  'taxLabels',
  'hasLoyalty',
  'baseCurrency',
  'storeCurrencies',
  'paymentMethods',
  'allSecurities',
] as const

/** What ends with the account. The device id, printer profiles and the Android flag belong to the device. */
export const sessionKeys = [...accountKeys, ...seatKeys, ...listKeys] as const

type Texts = Record<'mobileUser' | 'currentStore' | 'currentUser', string | null>

const kept = reactive(readTexts())
const own = reactive({ ...kept })
const worksFor = ref<NonNullable<RouteMeta['worksFor']>>('store')

/**
 * The lists of this tab's store that aren't kept: the kept ones are another's, and head office goes on beside it, or the
 * device has no room for them. They last as long as the page.
 */
const ownLists = new Map<string, string | null>()

export const keptSession = computed(() => sessionIn(kept))
export const ownSession = computed(() => sessionIn(own))

const isOtherAccount = computed(() => {
  const { account } = ownSession.value
  return account !== null && emailOf(account) !== emailOf(keptSession.value.account)
})

/** Whoever is at work in the same store goes on, even if the account was signed in anew under another name. */
const isOtherSeat = computed(() => {
  const { store, employee } = ownSession.value
  const now = keptSession.value
  if (!store) return isOtherAccount.value
  return store.StoreDB !== now.store?.StoreDB || (employee !== null && idOf(employee) !== idOf(now.employee))
})

/** Follows the other tabs, for the notice that lies over the screen. `isReplaced()` knows it at any moment. */
export const isSessionReplaced = computed(() =>
  worksFor.value === 'store' ? isOtherSeat.value : worksFor.value === 'account' && isOtherAccount.value,
)

/** A tab that enters a store empties the storage and fills it again: only what it ends with counts. */
window.addEventListener('storage', () => setTimeout(isReplaced, 200))
// A page that comes back from the browser's cache has heard nothing of the others.
window.addEventListener('pageshow', isReplaced)

/** Each screen says by its route what of the session it works with. */
export function followScreens(router: Router): void {
  router.afterEach(({ meta }, _from, failure) => {
    if (!failure) worksFor.value = meta.worksFor ?? (meta.access === 'account' ? 'account' : 'store')
  })
}

/** Another tab has entered another store, signed in another employee, or signed this tab's out. */
export function isReplaced(): boolean {
  compare()
  return isSessionReplaced.value
}

/** The notice over the screen tells it; a dialog under it says later why it is still open. */
export function refuseIfReplaced(): void {
  if (!isReplaced()) return
  const refusal = new Error('Nothing was sent, because another tab had changed the store or the employee.')
  markTold(refusal)
  throw refusal
}

/** What is kept becomes this tab's, as in a page that is being loaded. */
export function takeKeptSession(): void {
  Object.assign(kept, readTexts())
  Object.assign(own, kept)
  ownLists.clear()
}

/** Whoever signs in anew, or enters a store, does so in the place of whatever is kept by then. */
export function takeOverSession(): void {
  refuseIfReplaced()
  takeKeptSession()
}

/** A tab without a store, or without an employee, takes those that another tab has signed in to since. */
export function joinKeptSession(): void {
  compare()
  if (!isOtherSeat.value) Object.assign(own, kept)
}

export function readText(key: string): string | null {
  compare()
  if (key in own) return own[key as keyof Texts]
  if (!isOfOtherStore(key)) return ownLists.get(key) ?? localStorage.getItem(prefix + key)
  // An empty list would be taken for an answer.
  refuseIfReplaced()
  return ownLists.get(key) ?? null
}

export function keepText(key: string, text: string | null): void {
  if (isIn(sessionKeys, key)) refuseIfReplaced()
  if (isOfOtherStore(key)) ownLists.set(key, text)
  else writeText(key, text)
  if (key in own) own[key as keyof Texts] = kept[key as keyof Texts] = text
}

function writeText(key: string, text: string | null): void {
  ownLists.delete(key)
  try {
    if (text !== null) return setItem(localStorage, prefix + key, text)
  } catch (failure) {
    if (!isIn(listKeys, key)) throw failure
    ownLists.set(key, text)
  }
  localStorage.removeItem(prefix + key)
}

/** Browsers give each site a few megabytes, and say no more than which call has failed. */
export function setItem(storage: Storage, key: string, text: string): void {
  try {
    storage.setItem(key, text)
  } catch {
    throw new Error(
      "This browser has no room left for the back office. Please delete this site's data in the browser's settings, and sign in again.",
    )
  }
}

/** Empties the device's storage. */
export function clearTexts(): void {
  refuseIfReplaced()
  localStorage.clear()
  takeKeptSession()
}

/** The record in a text. Older versions wrote the account as plain JSON or as Base64 without quotes. */
export function recordIn<Value>(text: string | null): Value | null {
  const value = readJson(text) ?? text
  return isRecord(value) ? (value as Value) : value ? decodeRecord<Value>(String(value)) : null
}

function compare(): void {
  Object.assign(kept, readTexts())
  if (isOtherSeat.value) return
  // The same store and employee: their records may have been changed by another tab.
  own.mobileUser = kept.mobileUser
  if (ownSession.value.store) own.currentStore = kept.currentStore
  if (ownSession.value.employee) own.currentUser = kept.currentUser
}

const isOfOtherStore = (key: string) => isIn(listKeys, key) && isOtherSeat.value

const isIn = (keys: readonly string[], key: string) => keys.includes(key)

/** The phone wrapper has one page, and preferences of its own. */
function readTexts(): Texts {
  const read = (key: string) => (isPhoneWrapper() ? null : localStorage.getItem(prefix + key))
  return { mobileUser: read('mobileUser'), currentStore: read('currentStore'), currentUser: read('currentUser') }
}

function sessionIn({ mobileUser, currentStore, currentUser }: Texts): Session {
  return { account: recordIn(mobileUser), store: recordIn(currentStore), employee: recordIn(currentUser) }
}

const emailOf = (account: MobileUserRecord | null) => account?.email?.toLowerCase()
/** Not the whole record: whoever saves their profile stays the same employee. */
const idOf = (employee: EmployeeRecord | null) => String(employee?.id || employee?.UserID || employee?.Username)
