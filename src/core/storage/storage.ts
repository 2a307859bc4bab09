import { attempt } from '@/core/failures/attempt'
import { stored } from './stored'
import { encodeRecord } from '@/core/values/base64'
import { credentials } from './credentials'
import { messageOf } from '@/core/failures/messageOf'
import { backOffice, onlineSales, post, put } from '@/core/requests/http'
import { getDeviceID, getHostname, getPCName } from '@/core/hosts/device'
import { forgetReportedUser } from '@/core/failures/errorReports'
import { getPreference, removePreference, setPreference, type PreferenceKey } from './preferences'
import { isRecord } from '@/core/values/shapes'
import { serviceAddress } from '@/core/requests/addresses'
import { clearTexts, recordIn, sessionKeys } from './tabSession'
import type {
  CategoryRecord,
  CurrencyRecord,
  EmployeeRecord,
  MobileUserRecord,
  PaymentMethodRecord,
  SecurityGroupRecord,
  StoreRecord,
  TaxLabelRecord,
} from './records'

/** How long a logout waits for the server before it goes ahead without it. */
const logoutPatience = 4000

/** The session between page loads: account, stores, current store, employee, and the lists cached for the current store. */
export const Storage = {
  saveItem: (key: string, text: string) => localStorage.setItem(key, text),
  getItem: (key: string) => localStorage.getItem(key),
  removeItem: (key: string) => localStorage.removeItem(key),
  clearAll: clearTexts,
  clearForLogout,

  setPaymentMethods: (list: PaymentMethodRecord[]) => write('paymentMethods', list),
  getPaymentMethods: () => read<PaymentMethodRecord[]>('paymentMethods'),
  setAndroid: (opened: boolean) => write('isAndroid', JSON.stringify(opened)),
  getAndroid: async () => {
    const flag = await read<string | boolean>('isAndroid')
    return flag === null ? null : String(flag)
  },
  setMobileUser,
  getMobileUser,
  setAllStores: (list: StoreRecord[]) => write('allStores', list),
  getAllStores: () => read<StoreRecord[]>('allStores'),
  setCurrentStore: (store: StoreRecord | null) => write('currentStore', store),
  getCurrentStore: () => read<StoreRecord>('currentStore'),
  /** Never throws, because nearly every request reads the session first. */
  getCurrentStoreDB: async () => (await read<StoreRecord>('currentStore').catch(() => null))?.StoreDB || null,
  getCurrentStoreID: async () => (await read<StoreRecord>('currentStore'))?.CustomerID ?? null,
  setStock: (list: unknown[]) => write('stock', list),
  getAllStock: <Item>() => read<Item[]>('stock'),
  setSendingItem: (item: unknown) => write('sendingItem', item),
  getSendingItem: <Item>() => read<Item>('sendingItem'),
  setCategories: (list: CategoryRecord[]) => write('categories', list),
  getCategories: () => read<CategoryRecord[]>('categories'),
  setBaseCurrency: (currency: CurrencyRecord) => write('baseCurrency', currency),
  getBaseCurrency: () => read<CurrencyRecord>('baseCurrency'),
  setStoreCurrencies: (list: CurrencyRecord[]) => write('storeCurrencies', list),
  getStoreCurrencies: () => read<CurrencyRecord[]>('storeCurrencies'),
  setCurrentUser: (employee: EmployeeRecord | null) => write('currentUser', employee && withoutPin(employee)),
  getCurrentUser: () => read<EmployeeRecord>('currentUser'),
  setAllUsers: (list: EmployeeRecord[]) => write('allUsers', list.map(withoutPin)),
  getAllUsers: () => read<EmployeeRecord[]>('allUsers'),
  setTaxLabels: (list: TaxLabelRecord[]) => write('taxLabels', list),
  getAllTaxLabels: () => read<TaxLabelRecord[]>('taxLabels'),

  setLabelPrinterProfiles: (profiles?: Record<string, unknown>) => write('labelPrinterProfiles', profiles ?? {}),
  getLabelPrinterProfiles,
  getLabelPrinterProfile: async (name: string) => (name ? ((await getLabelPrinterProfiles())[name] ?? null) : null),
  setLabelPrinterProfile: async <Profile>(name: string, profile: Profile) => {
    if (!name) return null
    await write('labelPrinterProfiles', { ...(await getLabelPrinterProfiles()), [name]: profile })
    return profile
  },
  setHasLoyalty: (registered: boolean) => write('hasLoyalty', registered),
  getHasLoyalty: () => read<boolean>('hasLoyalty'),
  setDeviceID: (id: string) => write('deviceID', id),
  getDeviceID,
  getPCName,
  getHostname,
  setAllSecurities: (list: unknown) => write('allSecurities', Array.isArray(list) ? list : []),
  getAllSecurities: async () => {
    const list = await read<SecurityGroupRecord[]>('allSecurities')
    return Array.isArray(list) ? list : []
  },
  logout,
}

/** Removes everything cached except the keys named. */
export async function forgetSessionExcept(kept: readonly PreferenceKey[]): Promise<void> {
  const all = [...sessionKeys, 'labelPrinterProfiles', 'isAndroid'] as const
  await Promise.allSettled(all.filter((key) => !kept.includes(key)).map(removePreference))
}

/** Employee records are kept and sent without their PIN. */
export function withoutPin<Employee extends object>(employee: Employee): Omit<Employee, 'password' | 'Password'> {
  const { password, Password, ...rest } = employee as Employee & { password?: unknown; Password?: unknown }
  return rest as Omit<Employee, 'password' | 'Password'>
}

async function write(key: PreferenceKey, value: unknown): Promise<void> {
  await setPreference(key, JSON.stringify(value ?? null))
}

async function read<Value>(key: PreferenceKey): Promise<Value | null> {
  const text = await getPreference(key)
  if (!text) return null
  try {
    return JSON.parse(text) as Value
  } catch {
    return text as Value
  }
}

async function setMobileUser(record: (MobileUserRecord & { password?: string }) | null | undefined): Promise<void> {
  if (record) await write('mobileUser', encodeRecord(withoutPin(record)))
  else await removePreference('mobileUser')
}

async function getMobileUser(): Promise<MobileUserRecord | null> {
  return recordIn(await getPreference('mobileUser'))
}

async function getLabelPrinterProfiles(): Promise<Record<string, unknown>> {
  const profiles = await read('labelPrinterProfiles')
  return isRecord(profiles) ? profiles : {}
}

/** Records on the server that the employee left. The callers clear the employee. */
async function logout(): Promise<void> {
  // Support staff leave the app to read their code: nobody has signed in yet, and their name must stay.
  if (!(await Storage.getCurrentUser().catch(() => null))) return
  try {
    const username = stored.supportName.get() || (await Storage.getCurrentUser())?.Name
    if (username) {
      const record = { username, platform: 'ZoduzoDevaVureze', pc: await getPCName() }
      const database = await Storage.getCurrentStoreDB()
      await post(onlineSales`supervisorOverrides/${database}/recordLogout`, record, {
        timeout: logoutPatience,
        as: 'note',
      })
    }
  } catch (error) {
    console.error('Error during logout:', messageOf(error))
  }
  forgetReportedUser()
  stored.supportName.remove()
}

/** Logs the account out. Every step runs even if another fails; the device id is kept. */
async function clearForLogout(): Promise<void> {
  const deviceId = await getDeviceID()
  await attempt('[Storage.clearForLogout] device logout record failed', async () => {
    if (serviceAddress('backOfficeTomcatApi') && deviceId) {
      await put(backOffice`mobileUser/device-login/logout`, undefined, {
        query: { deviceId },
        timeout: logoutPatience,
        as: 'note',
      })
    }
  })
  await attempt('[Storage.clearForLogout] password not removed', () => credentials.remove())
  await attempt('[Storage.clearForLogout] session keys not removed', () =>
    Promise.all(sessionKeys.map(removePreference)),
  )
  await attempt('[Storage.clearForLogout] kept replies not removed', async () => {
    if ('caches' in window) await caches.delete('service-replies')
  })
  await attempt('[Storage.clearForLogout] page storage not cleared', async () => {
    sessionStorage.clear()
    clearTexts()
  })
  await attempt('[Storage.clearForLogout] device id not kept', () => Storage.setDeviceID(deviceId))
  await attempt('[Storage.clearForLogout] shell storage not cleared', async () => {
    await window.shellBridge?.hardwareInvoke?.('app:clearStorage')
  })
}
