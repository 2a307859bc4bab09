import { stored } from '@/core/storage/stored'
import type { PlainRouteName } from '@/core/navigation/destination'
import { encodeRecord } from '@/core/values/base64'
import { credentials } from '@/core/storage/credentials'
import { messageOf } from '@/core/failures/messageOf'
import type { DeepLinkEventData } from '@/core/hosts/bridges'
import { isDesktopShell } from '@/core/hosts/host'
import { isRecord } from '@/core/values/shapes'
import { whileLoading } from '@/core/messages/loading'
import { showError, showSuccess } from '@/core/messages/messages'
import type { EmployeeRecord, MobileUserRecord, StoreRecord } from '@/core/storage/records'
import { whenFree } from '../waiting/holding'
import { followLink, goTo } from '../router'
import { Storage, withoutPin } from '@/core/storage/storage'

/** Whom a link signs in, and where. */
export interface DeepLinkAuthRecord {
  mobileUser: MobileUserRecord
  store: StoreRecord
  /** The employee, with the PIN typed in the sending app; stored records name them only. */
  user: Partial<EmployeeRecord> | string
  device?: string | { id?: string }
  page?: { name?: string } | string
}

/** The data store's sign-ins for links. They check everything before they touch the running session. */
interface LinkSignIns {
  dispatch(name: SignInAction, link: Link): Promise<LinkResult>
}
type SignInAction = 'deepLinkLogin' | 'sessionLogin'

interface Link {
  sessionId?: string
  mobileUser?: MobileUserRecord
  store?: StoreRecord
  user?: Partial<EmployeeRecord>
  /** The name of a route. */
  page?: unknown
  device?: unknown
}

interface LinkResult {
  success: boolean
  error?: string
}

/** For developers and support staff, on the console. */
export interface DeepLinkDebug {
  getStatus: typeof getStatus
  simulateDeepLink: typeof simulateDeepLink
  generateTestLink: typeof generateTestDeepLink
  getPendingData: typeof checkForPendingDeepLink
  reAuth: typeof reAuth
}

declare global {
  interface Window {
    deepLinkDebug?: DeepLinkDebug
  }
}

type Kind = 'auth' | 'session'

/** Screens that simple links name; any other key opens the stock screen. */
const pages = new Map<string, PlainRouteName>([
  ['stock', 'stock'],
  ['reports', 'Reports'],
  ['debtors', 'debtor-search'],
  ['support', 'Support'],
  ['userLogin', 'userLogin'],
  ['login', 'login'],
  ['finance', 'FranchiseFinance'],
  ['grv', 'GRV'],
  ['dashboard', 'dashboard'],
  ['employee', 'employee-search'],
  ['cashup', 'storeCashups'],
  ['stock-adjustment', 'stock-adjustment'],
  ['stock-transfer', 'stock-transfer'],
])

let session: LinkSignIns | null = null
let isInitialized = false
/** Links that arrived before the service was ready, oldest first. */
let waiting: { kind: Kind; data: DeepLinkEventData }[] = []
/** The shell may deliver a link twice. */
let lastHandled: Partial<Record<Kind, number>> = {}
/** Links that follow each other closely must not mix two sessions. */
let lastSignIn: Promise<unknown> = Promise.resolve()

/** Companion apps open the client through links, which the desktop shell reads and hands over here. */
export const deepLinkService = {
  initialize,
  checkForPendingDeepLink,
  checkForStoredAuth,
  handleDeepLinkAuth,
  handleDeepLinkSession,
  performAutoLogin,
  navigateToPage,
  openZoduzoDevaVureze,
  getStatus,
  simulateDeepLink,
  generateTestDeepLink,
  reAuth,
  cleanup,
}

/** Ends when the link that opened the client, if one did, has been followed. */
async function initialize(store: LinkSignIns): Promise<void> {
  session = store
  if (isInitialized) return
  listen()
  await window.deepLinkAPI?.signalReady?.()
  await checkForPendingDeepLink()
  isInitialized = true
  window.deepLinkDebug = {
    getStatus,
    simulateDeepLink,
    generateTestLink: generateTestDeepLink,
    getPendingData: checkForPendingDeepLink,
    reAuth,
  }
  const early = waiting
  waiting = []
  for (const { kind, data } of early) await receive(kind, data)
}

function listen(): void {
  const shell = window.deepLinkAPI
  lastHandled = {}
  shell?.onDeepLinkAuth?.((data) => void receive('auth', data))
  shell?.onDeepLinkSession?.((data) => void receive('session', data))
  shell?.onDeepLinkError?.((data) => void showError(`Failed to process deep link: ${data?.error || 'Unknown error'}`))
  shell?.onDeepLink?.(async ({ page }) => {
    await whenFree()
    if (page) await navigateToPage(page)
  })
}

async function receive(kind: Kind, data: DeepLinkEventData): Promise<void> {
  if (!isInitialized) return void waiting.push({ kind, data })
  if (data.timestamp !== undefined && data.timestamp === lastHandled[kind]) return
  lastHandled[kind] = data.timestamp
  await handleLink(kind, data)
}

/** Waits until nothing is sent and no dialog is open. Each link handler has already shown its own failure. */
async function handleLink(kind: Kind, data: DeepLinkEventData): Promise<void> {
  await whenFree()
  try {
    await (kind === 'auth' ? handleDeepLinkAuth(data) : handleDeepLinkSession(data))
  } catch (error) {
    console.error('A link was not followed:', messageOf(error))
  }
}

/** The link that opened the client. The shell keeps a session link until the next one. */
async function checkForPendingDeepLink(): Promise<void> {
  try {
    const data = await window.deepLinkAPI?.getPendingDeepLink?.()
    if (!data) return
    const kind = data.hasAuth ? 'auth' : data.hasSession ? 'session' : null
    if (kind !== 'session') await window.deepLinkAPI?.markDeepLinkProcessed?.()
    if (kind) {
      lastHandled[kind] = data.timestamp
      await handleLink(kind, data)
    } else if (data.page) {
      await navigateToPage(data.page)
    }
  } catch (error) {
    console.error('The waiting link can not be read:', messageOf(error))
  }
}

async function handleDeepLinkAuth({ hasAuth, auth, page }: DeepLinkEventData): Promise<void> {
  if (!hasAuth || !auth) return void showError('No authentication data found in deep link')
  await signIn('deepLinkLogin', 'Failed to process authentication data', () => ({
    ...complete(auth, 'Missing required authentication data in deep link'),
    page,
  }))
}

async function handleDeepLinkSession({ sessionId, store, page, device }: DeepLinkEventData): Promise<void> {
  await signIn('sessionLogin', 'Failed to process session deep link', () => {
    if (!sessionId) throw new Error('No sessionId in deep link payload')
    const record = typeof store === 'string' ? { StoreDB: store, StoreName: store } : store
    return { sessionId, store: record as StoreRecord | undefined, page, device }
  })
}

/** Follows the record that a link left for this page. The sign-in screens do so by themselves. */
async function checkForStoredAuth(): Promise<void> {
  try {
    const text = stored.linkedSignIn.get()
    if (!text) return
    await performAutoLogin(JSON.parse(text) as DeepLinkAuthRecord)
    stored.linkedSignIn.remove()
  } catch (error) {
    console.error('The stored link was not followed:', messageOf(error))
  }
}

/** Signs in from a record that holds no passwords: the account's, kept by this device, is the employee's as well. */
async function performAutoLogin(record: DeepLinkAuthRecord): Promise<void> {
  await signIn('deepLinkLogin', 'Auto-login failed', async () => {
    const link = complete(record, 'Missing required authentication data')
    return { ...link, user: { ...link.user, password: (await credentials.read(link.mobileUser.email)) ?? undefined } }
  })
  await navigateToPage(pageName(record.page) ?? 'stock')
  showSuccess('Successfully logged in via deep link')
}

/** Runs link sign-ins one at a time, under the loading overlay. A failure is shown, then rethrown. */
async function signIn(action: SignInAction, failureTitle: string, read: () => Link | Promise<Link>): Promise<void> {
  const mine = lastSignIn.then(() =>
    whileLoading(async () => {
      const { success, error } = await session!.dispatch(action, await read())
      if (!success)
        throw new Error(error || (action === 'sessionLogin' ? 'Session login failed' : 'Deep link login failed'))
    }, 'Signing in...'),
  )
  lastSignIn = mine.catch(() => undefined)
  try {
    await mine
  } catch (error) {
    showError(`${failureTitle}: ${messageOf(error)}`)
    throw error
  }
}

/** What a sign-in needs of the record; an employee may be named by the user name alone. */
function complete(record: unknown, refusal: string) {
  if (!isRecord(record) || !record.mobileUser || !record.store || !record.user) throw new Error(refusal)
  const { mobileUser, store, user } = record as unknown as DeepLinkAuthRecord
  return { mobileUser, store, user: typeof user === 'string' ? { Username: user } : user }
}

/** Opens the screen of a simple link. Never fails. */
async function navigateToPage(key: unknown): Promise<void> {
  try {
    await followLink({ name: pages.get(String(key)) ?? 'stock' })
  } catch (error) {
    console.error('The screen of the link did not open:', messageOf(error))
    await goTo({ name: 'stock' }).catch((failure) => console.error(messageOf(failure)))
  }
}

/** Opens the client for the same user in another place; answers the address where the host can't open it. */
async function openZoduzoDevaVureze(
  record: DeepLinkAuthRecord,
  page: DeepLinkAuthRecord['page'] = { name: 'stock' },
): Promise<{ ok: boolean; url?: string; error?: string }> {
  try {
    const { mobileUser, store, user } = complete(record, 'Missing required user or store data')
    const url = linkAddress(
      { mobileUser: withoutPin(mobileUser), store, user, device: await Storage.getDeviceID() },
      pageName(page),
    )
    if (!window.shellBridge?.openExternal) return { ok: true, url }
    await window.shellBridge.openExternal(url)
    return { ok: true }
  } catch (error) {
    showError(`Failed to open Zoduzo DevaVureze: ${messageOf(error)}`)
    return { ok: false, error: messageOf(error) }
  }
}

function linkAddress(record: object, page = 'stock'): string {
  return `TessoraCore://open?auth=${encodeURIComponent(encodeRecord(record))}&page=${encodeURIComponent(page)}`
}

function getStatus() {
  return {
    isInitialized,
    hasDeepLinkAPI: Boolean(window.deepLinkAPI),
    pendingMessages: waiting.length,
    environment: { isDesktopShell: isDesktopShell() },
  }
}

/** Simulates a link from the desktop shell with this record. */
function simulateDeepLink(record: DeepLinkAuthRecord): void {
  const { mobileUser, user } = record
  const kept = {
    ...record,
    mobileUser: mobileUser && withoutPin(mobileUser),
    user: isRecord(user) ? withoutPin(user) : user,
  }
  stored.linkedSignIn.set(JSON.stringify(kept))
  void handleLink('auth', { hasAuth: true, auth: record })
}

const testRecord = {
  mobileUser: { id: 'test-user', username: 'test', email: 'test@example.com' },
  store: {
    StoreDB: 'testDB',
    StoreName: 'Test Store',
    mainCustomerID: '12345',
    CustomerID: 67890,
    id: 1,
    group: '1000000000',
    data: '2025-01-01 00:00:00',
    isSmartInvoking: 0,
    hasSetupOfflineSetting: true,
    mainBranch: true,
    device: 'test-device-id',
  },
  user: { id: 'test-user', name: 'Test User' },
  device: { id: 'test-device' },
}

export interface TestLinkOptions {
  /** Replaces members of the test record. */
  authData?: Record<string, unknown>
  pageName?: string
}

function generateTestDeepLink({ authData = {}, pageName = 'stock' }: TestLinkOptions = {}): {
  link: string
  authData: Record<string, unknown>
} {
  const { page: _page, ...record } = { ...testRecord, ...authData } as Record<string, unknown>
  return { link: linkAddress(record, pageName), authData: record }
}

async function reAuth(record?: DeepLinkAuthRecord): Promise<LinkResult> {
  if (!record || !session) return { success: false, error: 'Missing auth data or store' }
  try {
    return await session.dispatch('deepLinkLogin', {
      ...complete(record, 'Missing required authentication data'),
      page: pageName(record.page),
    })
  } catch (error) {
    return { success: false, error: messageOf(error) }
  }
}

function cleanup(): void {
  window.deepLinkAPI?.removeAllListeners?.()
  isInitialized = false
}

const pageName = (page: DeepLinkAuthRecord['page']) => (typeof page === 'string' ? page : page?.name) || undefined
