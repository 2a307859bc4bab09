import { isPhoneWrapper } from '@/core/hosts/host'

/**
 * The host's key-value store of texts: the phone's own preferences, elsewhere the page's local storage. The prefix keeps
 * its keys apart from plain local-storage keys of the same name.
 */
const prefix = 'preferences.'

/** What ends with the account. The device id, printer profiles and the Android flag belong to the device. */
export const sessionKeys = [
  'mobileUser',
  'allStores',
  'currentStore',
  'allUsers',
  'currentUser',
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

export type PreferenceKey =
  | (typeof sessionKeys)[number]
  | 'deviceID'
  | 'labelPrinterProfiles'
  | 'isAndroid'
  | 'user-locale'
  | 'tessora_nav_stack'

export async function getPreference(key: PreferenceKey): Promise<string | null> {
  if (isPhoneWrapper()) return (await (await phonePreferences()).get({ key })).value
  return localStorage.getItem(prefix + key)
}

export async function setPreference(key: PreferenceKey, value: string): Promise<void> {
  if (isPhoneWrapper()) await (await phonePreferences()).set({ key, value })
  else localStorage.setItem(prefix + key, value)
}

export async function removePreference(key: PreferenceKey): Promise<void> {
  if (isPhoneWrapper()) await (await phonePreferences()).remove({ key })
  else localStorage.removeItem(prefix + key)
}

/**
 * The plugin is wrapped in an object because it is a proxy that also answers `then`, so `await` would take it for a
 * promise.
 */
async function phonePreferences() {
  const { Preferences } = await import('@capacitor/preferences')
  return {
    get: (options: { key: string }) => Preferences.get(options),
    set: (options: { key: string; value: string }) => Preferences.set(options),
    remove: (options: { key: string }) => Preferences.remove(options),
  }
}
