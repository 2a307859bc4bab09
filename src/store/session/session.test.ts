/*
 * Exercises signing in, entering a store, following links and rebuilding the session by
 * dispatching store actions against a demo backend, then comparing what the page, the device and
 * the router hold afterwards. The demo's controls delay or replace replies and count requests,
 * which lets a test hold a reply back while something else happens. Page state and device storage
 * are separate here: a value put in Storage reaches the getters once an action such as
 * refreshState has loaded it, so some tests dispatch that first. The routes below stand in for the
 * screens that the actions navigate to.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { credentials } from '@/core/storage/credentials'
import type { StoreRecord } from '@/core/storage/records'
import { router } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import { followScreens } from '@/core/storage/tabSession'
import { askBeforeDropping } from '@/core/navigation/unsaved'
import { useDemo } from '@/testing/demo'
import { commit, dispatch, getters } from '@/store/store'
import { confirmDialog, dialog, leaveDialog } from '@/testing/dialogs'
import { landingOf } from './linkSignIn'

const demo = useDemo()
const screen = { template: '<p />' }
/**
 * The session code reads this meta when no store is chosen: 'store' and 'employee' screens are
 * sent to login, while 'open' ones stay where they are.
 */
const access = {
  login: 'open',
  userLogin: 'store',
  stock: 'employee',
  currency: 'employee',
} as const
for (const [name, allowed] of Object.entries(access))
  router.addRoute({ name, path: `/${name}`, component: screen, meta: { access: allowed } })
// The choice of a store goes on whatever another tab does.
router.addRoute({
  name: 'SelectStore',
  path: '/SelectStore',
  component: screen,
  meta: { access: 'open', worksFor: 'account' },
})
followScreens(router)

// Stock is an 'employee' screen, so a session that loses its store is redirected from here, and a
// link that goes nowhere can be seen to leave the route alone.
beforeEach(() => router.push('/stock'))

const storeNamed = (database: string) => demo.world.storeOf(database).info as StoreRecord
const account = { email: 'demo@mulonga.example', password: 'demo' }

it('enters a store with nobody signed in and nothing left of the last one, while its lists still load', async () => {
  commit('setTaxLabels', [{ TaxLabel: 'OLD', TaxName: '', TaxRate: 1 }])
  // Entering a store starts its lists without awaiting them. With this reply held for 500 ms, the
  // action must still finish on userLogin.
  demo.controls.behave({ path: 'currency', delay: 500 })
  // Without a head office of its own, the record takes the account's, or failing that its own
  // CustomerID. The 4103 expected below comes from that fallback.
  await dispatch('loginToStore', { ...storeNamed('mulonga_ndola'), mainCustomerID: undefined })
  expect(router.currentRoute.value.name).toBe('userLogin')
  expect(await Storage.getCurrentUser()).toBeNull()
  expect(await Storage.getCurrentStore()).toMatchObject({ StoreDB: 'mulonga_ndola', mainCustomerID: 4103 })
  expect(getters.getCurrentUser).toEqual({})
  // Polled, because the lists are still arriving in the background when loginToStore resolves.
  await expect.poll(async () => (await Storage.getAllTaxLabels())?.some(({ TaxLabel }) => TaxLabel === 'A')).toBe(true)
  expect((await Storage.getAllTaxLabels())?.some(({ TaxLabel }) => TaxLabel === 'OLD')).toBe(false)
})

it('a sign-in shares the slow lists that entering the store has asked for; who changed them reads them anew', async () => {
  const timesRead = () =>
    ['users', 'empsecurity'].map((list) => demo.controls.requests(`${list}/mulonga_ndola/getAll`).length)
  // The delay keeps the reads begun by loginToStore in flight while the sign-in asks for the same
  // lists. With instant replies there would be nothing left to share.
  demo.controls.behave({ path: /(users|empsecurity)\/mulonga_ndola/, delay: 400 })
  await dispatch('loginToStore', storeNamed('mulonga_ndola'))
  const [check] = await Promise.all([dispatch('validateUser', '1234'), dispatch('getAllSecurities')])
  expect(check).toMatchObject({ isValid: true, employee: { Username: 'Chanda' } })
  expect(timesRead()).toEqual([1, 1])

  // This read begins before the deletion, so its reply can't serve whoever asks after it. The
  // users list is thus read once on entry, once here and once after the change, which makes 3,
  // while the securities stay at 1.
  const early = dispatch('getAllUsers')
  await dispatch('deleteEmployee', 105)
  await early
  expect(timesRead()).toEqual([3, 1])
})

it('signs in the owner of the password, and not a namesake who stands first in the roster', async () => {
  // The two names differ in case alone, so a search by name that ignores case would stop at id 7.
  // The password 1234 belongs to 102.
  commit('setAllUsers', [
    { id: 7, Username: 'CHANDA', Type: 'Cashier' },
    { id: 102, Username: 'Chanda', Type: 'Manager' },
  ])
  expect(await dispatch('validateUser', '1234')).toMatchObject({ employee: { id: 102 } })
})

it.each([
  ['stock', 'login'],
  ['SelectStore', 'SelectStore'],
])('a session without a store leads from %s to %s', async (from, to) => {
  await router.push({ name: from })
  await Storage.setCurrentStore(null)
  await dispatch('refreshState')
  expect(router.currentRoute.value.name).toBe(to)
})

it('takes the record that a link left, unless the login screens still need it', async () => {
  // The linked record is looked at only when the device has no store list, so the list has to be
  // emptied first.
  await Storage.setAllStores([])
  await Storage.setCurrentStore(null)
  // The record needs its account, store and user together; if one is missing it is ignored and
  // stays where it is.
  const record = JSON.stringify({ mobileUser: { email: 'a@b.c' }, store: storeNamed('mulonga_ndola'), user: { id: 1 } })
  sessionStorage.setItem('deepLinkAuth', record)
  sessionStorage.setItem('deepLinkPrefill', 'true')
  await dispatch('refreshState')
  expect(sessionStorage.getItem('deepLinkAuth')).toBe(record)
  // With the pre-fill flag gone, the next refresh moves the record's account and store into the
  // session, removes the record and restores again from what it has just stored.
  sessionStorage.removeItem('deepLinkPrefill')
  await dispatch('refreshState')
  expect(sessionStorage.getItem('deepLinkAuth')).toBeNull()
  expect(await Storage.getCurrentStoreDB()).toBe('mulonga_ndola')
})

it('refreshes the store list once for all who ask, and only when it is old', async () => {
  // The silent refresh signs in with the kept password. Without one it ends as
  // 'missing-mobile-credentials' and sends no request.
  await credentials.keep(account.email, account.password)
  // Both calls get the same running promise, hence one request. The third call finds a list
  // younger than ten minutes and answers from the cache.
  const results = await Promise.all([dispatch('silentRefreshStores'), dispatch('silentRefreshStores')])
  expect(results).toMatchObject([{ refreshed: true, storesCount: 4 }, { refreshed: true }])
  expect(await dispatch('silentRefreshStores')).toMatchObject({ refreshed: false, source: 'cache' })
  expect(demo.controls.requests('mobileUser/login')).toHaveLength(1)
  // An object in place of an array is not taken as a store list. The forced call skips the age
  // check, so it does reach this reply.
  demo.controls.behave({ path: 'mobileUser/login', reply: { message: 'no list' } })
  expect(await dispatch('silentRefreshStores', { force: true })).toMatchObject({
    refreshed: false,
    reason: 'invalid-response-shape',
  })
})

it('drops caches and settings but keeps who is signed in where', async () => {
  localStorage.setItem('theme', 'dark')
  localStorage.setItem('mainCustomerID', '4100')
  // An empty list rather than none: the null expected at the end then shows that the entry was
  // removed.
  await Storage.setTaxLabels([])
  // The action reads these values before clearing and commits them back afterwards. Its keep list
  // for the session leaves out the current store, which therefore depends on that order.
  const before = await Promise.all([
    Storage.getMobileUser(),
    Storage.getCurrentStore(),
    Storage.getCurrentUser(),
    Storage.getAllStores(),
  ])
  await dispatch('clearStoreState')
  expect(
    await Promise.all([
      Storage.getMobileUser(),
      Storage.getCurrentStore(),
      Storage.getCurrentUser(),
      Storage.getAllStores(),
    ]),
  ).toEqual(before)
  expect([
    localStorage.getItem('theme'),
    localStorage.getItem('mainCustomerID'),
    await Storage.getAllTaxLabels(),
  ]).toEqual([null, '4100', null])
})

it('a link signs in by the session of a companion app, and a refused one changes nothing', async () => {
  const store = storeNamed('mulonga_kabwata')
  // The spread copies the entries, so later writes to localStorage don't alter what is compared.
  const before = { ...localStorage }
  expect(await dispatch('deepLinkLogin', { sessionId: 'session-999', store })).toEqual({
    success: false,
    error: 'Session lookup returned failure',
  })
  expect({ ...localStorage }).toEqual(before)
  expect(router.currentRoute.value.name).toBe('stock')

  expect(await dispatch('sessionLogin', { sessionId: 'session-103', store, page: 'currency' })).toEqual({
    success: true,
  })
  expect(await Storage.getCurrentUser()).toMatchObject({ Username: 'Bwalya' })
  expect(await Storage.getMobileUser()).toMatchObject({ fromDeeplink: true, mainCustomerID: 4100, CustomerID: 4102 })
  expect(router.currentRoute.value.name).toBe('currency')
})

it('a link for whoever is at work in that store already opens its page and leaves all else alone', async () => {
  // Brings the stored session into the page, so that the link meets an employee already at work.
  await dispatch('refreshState')
  commit('setTaxLabels', [{ TaxLabel: 'KEPT', TaxName: '', TaxRate: 1 }])
  const signedIn = await Storage.getMobileUser()
  // Some lists name the id otherwise.
  const roster = [{ UserID: '102', Username: 'chanda', Type: 'Manager' }]
  // The id comes as the text '102' under another key, and the name in lower case. The link must
  // still be recognised as the signed-in employee's own.
  demo.controls.behave({ path: 'users/mulonga_cairo/getAll', reply: roster })
  const link = { sessionId: 'session-102', store: storeNamed('mulonga_cairo'), page: 'currency' }
  expect(await dispatch('sessionLogin', link)).toEqual({ success: true })
  expect(router.currentRoute.value.name).toBe('currency')
  // Loading the store's lists again would replace this label, so its survival shows that the store
  // wasn't entered anew.
  expect(getters.getTaxLabels).toMatchObject([{ TaxLabel: 'KEPT' }])
  expect(await Storage.getMobileUser()).toEqual(signedIn)
})

it('a link that brings another account to the same store asks before what was captured there is dropped', async () => {
  await dispatch('refreshState')
  let isCaptured = true
  askBeforeDropping(() => isCaptured, { title: 'Drop what was captured?', text: 'A delivery' })
  // Not awaited yet: the action waits for the dialog, which is answered on the next line.
  const following = dispatch('sessionLogin', { sessionId: 'session-103', store: storeNamed('mulonga_cairo') })
  await leaveDialog('Drop what was captured?')
  await following
  expect(await Storage.getCurrentUser()).toMatchObject({ Username: 'Chanda' })
  // The guard reads this variable whenever it is asked, so from here on it reports nothing to
  // lose.
  isCaptured = false
})

// The fields of a row replace those of a valid link as a whole: { user: { id: 102 } } also takes
// the password away, and an undefined mobileUser overrides the one given. In the third row, 1234
// is the password of 102, not of 103.
it.each([
  [{ user: { id: 102 } }, 'Deep link user payload missing password'],
  [{ user: { id: 900, password: '1234' } }, 'Deep link user not found in store users'],
  [
    { user: { id: 103, password: '1234' } },
    'The password of the link does not belong to its employee. Please sign in.',
  ],
  [{ user: { id: 106, password: '5678' } }, 'This employee needs a code to sign in. Please sign in.'],
  [{ user: { id: 101, password: '0000' } }, 'This employee needs a code to sign in. Please sign in.'],
  [{ mobileUser: undefined }, 'Deep link payload missing both sessionId and mobileUser'],
])('refuses a link with %j', async (fields, error) => {
  await credentials.keep(account.email, account.password)
  const link = {
    mobileUser: { email: account.email },
    store: storeNamed('mulonga_kabwata'),
    user: { id: 102, password: '1234' },
  }
  vi.spyOn(console, 'error').mockReturnValue()
  expect(await dispatch('deepLinkLogin', { ...link, ...fields })).toEqual({ success: false, error })
  // The links name mulonga_kabwata, so still finding mulonga_cairo shows that a refusal comes
  // before the store is changed.
  expect(await Storage.getCurrentStoreDB()).toBe('mulonga_cairo')
})

it('another account finds neither the store nor the employee of the last one', async () => {
  // keepAccount leaves the store when the last account's email differs from the new one. Signing
  // in again with the same email would keep both store and employee.
  await Storage.setMobileUser({ email: 'other@shop.example' })
  await dispatch('mobileUserLogin', account)
  expect([await Storage.getCurrentStore(), await Storage.getCurrentUser()]).toEqual([null, null])
})

it('drops a store list that arrives after its account has left', async () => {
  await credentials.keep(account.email, account.password)
  demo.controls.behave({ path: 'mobileUser/login', delay: 200 })
  const refresh = dispatch('silentRefreshStores', { force: true })
  // Waits until the request is out, when the refresh has already read its email and password.
  // Changing the account sooner would end it before the check under test, which compares the
  // emails once the reply is in.
  await expect.poll(() => demo.controls.requests('mobileUser/login')).toHaveLength(1)
  await dispatch('keepAccount', { account: { email: 'other@shop.example' }, stores: [] })
  expect(await refresh).toMatchObject({ refreshed: false })
  expect(await Storage.getAllStores()).toEqual([])
})

it('leaves an account without stores no head office of the account before', async () => {
  await dispatch('mobileUserLogin', account)
  // The head office is taken from the first store. An empty list gives null, which has to replace
  // the number left by the sign-in above.
  await dispatch('keepAccount', { account: { email: 'other@shop.example' }, stores: [] })
  expect([getters.getMainCustomerID, localStorage.getItem('mainCustomerID')]).toEqual([null, null])
})

it('does not carry the smart-invoicing status over to the next store', async () => {
  commit('setSmartInvoicingStatus', true)
  // A change of store resets the status to null, meaning not known, and the getter gives false for
  // that.
  await dispatch('makeStoreCurrent', storeNamed('mulonga_ndola'))
  expect(getters.getSmartInvoicingStatus).toBe(false)
})

// The second value is a function so that the store is looked up when the test runs, not when the
// table is built.
it.each([
  ['entered another store', () => storeNamed('mulonga_kabwata')],
  ['left the store', () => null],
])('keeps what was captured for whoever enters the same store again, though another tab has %s', async (_, kept) => {
  await dispatch('makeStoreCurrent', storeNamed('mulonga_cairo'))
  commit('addToReceivedItems', { PLU: '6001000000377', Description: 'Rice', receivedQty: 12 })
  await router.push('/SelectStore')
  // Written straight to localStorage, as another tab would do it: the device now names another
  // store, or none, while this page still holds mulonga_cairo.
  localStorage.setItem('preferences.currentStore', JSON.stringify(kept()))
  localStorage.setItem('preferences.taxLabels', JSON.stringify([{ TaxLabel: 'KABWATA' }]))

  // Two comparisons decide here. The page's own store is the same, so the 12 received stay; the
  // device's store differs, so the cached tax labels go.
  await dispatch('makeStoreCurrent', storeNamed('mulonga_cairo'))
  expect(getters.getItemsToReceive).toMatchObject([{ receivedQty: 12 }])
  expect(await Storage.getAllTaxLabels()).toBeNull()
  await dispatch('makeStoreCurrent', storeNamed('mulonga_ndola'))
  expect(getters.getItemsToReceive).toEqual([])
})

it('saves no offline hours when their question is left without an answer', async () => {
  // The question is put when this field of the first store is exactly false; a store that lacks
  // the field doesn't raise it.
  const stores = [{ ...storeNamed('mulonga_cairo'), hasSetupOfflineSetting: false }]
  demo.controls.behave({ path: 'mobileUser/login', reply: stores })
  const signIn = dispatch('mobileUserLogin', account)
  await confirmDialog('Allow Offline Invoicing?')
  const { answer } = await dialog('Max Offline Hours')
  // Escape yields no hours, so the action returns before saving. Answering "No" to the first
  // question is different: that saves 0.
  answer({ by: 'escape', confirmed: false, values: {} })
  await signIn
  expect(demo.controls.requests('max-offline-hours')).toEqual([])
})

it.each([
  ['currency', '/currency'],
  ['/currency?tab=2', '/currency?tab=2'],
  [{ path: '/currency' }, '/currency'],
  [{ name: 'nowhere' }, '/stock'],
  ['/nowhere', '/stock'],
  [undefined, '/stock'],
])('a link to the page %j ends on %s', (page, path) => {
  // Resolving works out the address without navigating. A name or path that no route knows falls
  // back to stock, and a query such as ?tab=2 is kept.
  expect(router.resolve(landingOf(page)).fullPath).toBe(path)
})
