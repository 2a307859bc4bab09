import { isPhoneWrapper } from '@/core/hosts/host'

/**
 * The host's key-value store of texts: the phone's own preferences, elsewhere the page's local storage. The prefix keeps
 * its keys apart from plain local-storage keys of the same name.
 */
const prefix = 'preferences.'

export async function getPreference(key: string): Promise<string | null> {
  if (isPhoneWrapper()) return (await (await phonePreferences()).get({ key })).value
  return localStorage.getItem(prefix + key)
}

export async function setPreference(key: string, value: string): Promise<void> {
  if (isPhoneWrapper()) await (await phonePreferences()).set({ key, value })
  else localStorage.setItem(prefix + key, value)
}

export async function removePreference(key: string): Promise<void> {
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
