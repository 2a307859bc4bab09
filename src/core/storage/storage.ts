/*
 * Reads and writes the session's records as JSON texts through the preferences, which choose the
 * phone's own store or the page's local storage. Most entries go through `write` and `read`; the
 * account is also encoded, and employees lose their PIN on the way in. On a page outside the phone
 * wrapper, a call can reject once another tab has replaced the session.
 */
import { encodeRecord } from '@/core/values/base64'
import { getDeviceID, getHostname, getPCName } from '@/core/hosts/device'
import { getPreference, removePreference, setPreference, type PreferenceKey } from './preferences'
import { isRecord } from '@/core/values/shapes'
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

/** The session between page loads: account, stores, current store, employee, and the lists cached for the current store. */
export const Storage = {
  // These three use the key as it is, without the prefix of the session's keys, and go past the
  // check for another tab.
  saveItem: (key: string, text: string) => localStorage.setItem(key, text),
  getItem: (key: string) => localStorage.getItem(key),
  removeItem: (key: string) => localStorage.removeItem(key),
  clearAll: clearTexts,

  setPaymentMethods: (list: PaymentMethodRecord[]) => write('paymentMethods', list),
  getPaymentMethods: () => read<PaymentMethodRecord[]>('paymentMethods'),
  // The flag is turned into text twice: true is kept as `"true"` with its quotes and read back as
  // the text `true`. `getAndroid` also accepts a plain boolean, and gives null when nothing is
  // kept.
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
  // Unlike `getCurrentStoreDB`, this passes a failed read on to the caller. `??` lets a customer
  // number of 0 through.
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
  // Null is written as the text `null`; the key itself stays.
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
    // The whole set is kept under one key, so the other profiles are read and written back along
    // with the changed one.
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
}

/** Removes everything cached except the keys named. */
export async function forgetSessionExcept(kept: readonly PreferenceKey[]): Promise<void> {
  // `isAndroid` isn't one of the session keys, so it has to be added here. The device id and the
  // printer profiles are in neither list and stay.
  const all = [...sessionKeys, 'isAndroid'] as const
  // One removal that is refused doesn't stop the others, and the caller isn't told of it.
  await Promise.allSettled(all.filter((key) => !kept.includes(key)).map(removePreference))
}

/** Employee records are kept and sent without their PIN. */
export function withoutPin<Employee extends object>(employee: Employee): Omit<Employee, 'password' | 'Password'> {
  // Makes a shallow copy without either spelling, so the caller's record keeps its PIN.
  const { password, Password, ...rest } = employee as Employee & { password?: unknown; Password?: unknown }
  return rest as Omit<Employee, 'password' | 'Password'>
}

async function write(key: PreferenceKey, value: unknown): Promise<void> {
  // `JSON.stringify(undefined)` gives no text at all, so undefined is kept as `null`.
  await setPreference(key, JSON.stringify(value ?? null))
}

async function read<Value>(key: PreferenceKey): Promise<Value | null> {
  const text = await getPreference(key)
  if (!text) return null
  try {
    return JSON.parse(text) as Value
  } catch {
    // A text that isn't JSON comes back as it is, so `abc-1` stays `abc-1`. One that happens to be
    // JSON is parsed: `123` becomes a number, whatever type the caller named.
    return text as Value
  }
}

async function setMobileUser(record: (MobileUserRecord & { password?: string }) | null | undefined): Promise<void> {
  // The encoded text goes through `write`, so it is kept as a JSON string in quotes. No record
  // means that the key is removed.
  if (record) await write('mobileUser', encodeRecord(withoutPin(record)))
  else await removePreference('mobileUser')
}

async function getMobileUser(): Promise<MobileUserRecord | null> {
  // `read` would stop at the encoded text; `recordIn` also decodes it, and takes plain JSON and
  // unquoted Base64 too.
  return recordIn(await getPreference('mobileUser'))
}

async function getLabelPrinterProfiles(): Promise<Record<string, unknown>> {
  const profiles = await read('labelPrinterProfiles')
  // Whatever isn't a record counts as no profiles, so callers can look up names and spread the
  // result without a check.
  return isRecord(profiles) ? profiles : {}
}
