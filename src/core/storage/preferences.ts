import { isPhoneWrapper } from '@/core/hosts/host'
import { keepText, readText, type sessionKeys } from './tabSession'

export type PreferenceKey =
  | (typeof sessionKeys)[number]
  | 'deviceID'
  | 'labelPrinterProfiles'
  | 'isAndroid'
  | 'user-locale'
  | 'tessora_nav_stack'

/** The host's key-value store of texts: the phone's own preferences, elsewhere the page's local storage. */
export async function getPreference(key: PreferenceKey): Promise<string | null> {
  if (isPhoneWrapper()) return (await (await phonePreferences()).get({ key })).value
  return readText(key)
}

export async function setPreference(key: PreferenceKey, value: string): Promise<void> {
  if (isPhoneWrapper()) await (await phonePreferences()).set({ key, value })
  else keepText(key, value)
}

export async function removePreference(key: PreferenceKey): Promise<void> {
  if (isPhoneWrapper()) await (await phonePreferences()).remove({ key })
  else keepText(key, null)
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
