import { clearTexts, setItem } from './tabSession'

/**
 * Every key of the page's own storage, under its one name. Never a password, a PIN or a service key. The session's
 * records are in `Storage`.
 *
 *     stored.ticketInView.set(id)
 *     const branch = stored.partnerBranch.read<Branch>()
 */
export const stored = {
  // The device
  theme: onDevice('theme'),
  locale: onDevice('user-locale'),
  defaultPrinter: onDevice('defaultPosPrinter'),
  isInstalled: onDevice('pwaInstalled'),
  isAssistantOn: onDevice('ai.chatbot.enabled'),
  announcementDismissals: onDevice('qorvAnnouncementsDismissals'),
  announcementAcknowledged: onDevice('qorvAnnouncementsAcknowledged'),

  // The account
  account: onDevice('mobileUser'),
  mainCustomerID: onDevice('mainCustomerID'),
  storesSyncedAt: onDevice('storesLastSyncedAt'),
  skipsStoreEntry: onDevice('skipStoreAutoRedirect'),

  // Signing in
  supportName: onDevice('Supportlogged in user'),
  supportId: onDevice('supportUserId'),
  isSupportCodePending: onDevice('otpVerificationInProgress'),
  employeeCodeSession: inTab('otpSession'),
  linkedSignIn: inTab('deepLinkAuth'),
  isLinkPrefilled: inTab('deepLinkPrefill'),

  // "Back"
  visits: inTab('visitedScreens'),

  // The dashboard
  dashboard: (database: string | undefined, figure: string) => onDevice(`dashboard.${database}.${figure}`),

  // Stock
  sentTransfers: inTab('sentTransfers'),
  lockedTransfer: onDevice('lockedTransfer'),
  /** Unfinished work belongs to the store, whose next employee goes on with it. */
  unfinished: (work: string, database: string | undefined) => onDevice(`unfinished.${work}.${database}`),

  // Finance
  currencyPageSize: onDevice('currencyMaskSetup.pageSize'),
  partnerBranch: onDevice('trellanStoreDetails'),
  partnerLink: onDevice('trellanInfoDetails'),

  // Head office
  branchUsers: (mainCustomer: number | string) => inTab(`franchise:usersByStore:${mainCustomer}`),
  branches: inTab('franchise:stores'),
  viewedBranch: inTab('franchise:store'),
  openBranch: inTab('franchise:selectedStoreId'),

  // Accounting and ERP systems. The one key that is kept here: whoever sets up the device puts it there, and we only read it.
  accountingKey: onDevice('qorvAccountingApiKey'),
  syncLog: (system: 'sap' | 'sage' | 'sage300') => onDevice(`${system}SyncLogs`),

  // Support tickets
  ticketInView: onDevice('ticketID'),
}

export interface StoredValue {
  get(): string | null
  set(text: string): void
  remove(): void
  /** The record that was written; null when there is none, or when it can't be read. */
  read<Value>(): Value | null
  /** Never fails: when the storage is full the last record goes too, so that nothing stale is read later. */
  write(value: unknown): void
}

/** The account is left: only its unfinished work stays on the device. */
export function clearStored(): void {
  sessionStorage.clear()
  clearStoredExcept([])
}

/** Unfinished work waits for its store, and a technician has set the printers up, whoever signs in. */
const outlivesSession = /^unfinished\.|Printer/

/** Empties the device's storage but for the values named, and for what is no session's. */
export function clearStoredExcept(kept: StoredValue[]): void {
  const lasting = Object.keys(localStorage).filter((key) => outlivesSession.test(key))
  const texts = [...kept, ...lasting.map(onDevice)].map((value) => [value, value.get()] as const)
  clearTexts()
  for (const [value, text] of texts) if (text !== null) value.set(text)
}

function onDevice(key: string): StoredValue {
  return valueIn(() => localStorage, key)
}

function inTab(key: string): StoredValue {
  return valueIn(() => sessionStorage, key)
}

function valueIn(storage: () => Storage, key: string): StoredValue {
  return {
    get: () => storage().getItem(key),
    set: (text) => setItem(storage(), key, text),
    remove: () => storage().removeItem(key),
    read() {
      try {
        return JSON.parse(storage().getItem(key) ?? 'null')
      } catch {
        return null
      }
    },
    write(value) {
      try {
        storage().setItem(key, JSON.stringify(value ?? null))
      } catch {
        storage().removeItem(key)
      }
    },
  }
}
