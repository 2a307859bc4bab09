import { ref, shallowReactive, watch } from 'vue'
import { stored } from '@/core/storage/stored'
import { isDesktopShell, isPhoneWrapper } from '@/core/hosts/host'
import { getPreference, setPreference } from '@/core/storage/preferences'
import { en, type Translation } from './en'

/** The languages to choose from, by their own names. */
export const languages = { en: 'English', es: 'Español', fr: 'Français' }

/** "common.language" */
export type TextKey = {
  [Group in keyof Translation]: `${Group}.${keyof Translation[Group] & string}`
}[keyof Translation]

const others: Record<string, () => Promise<Translation>> = {
  es: async () => (await import('./es')).es,
  fr: async () => (await import('./fr')).fr,
}
const loaded = shallowReactive<Record<string, Translation>>({ en })

/** The current language; texts that were looked up follow it. */
export const locale = ref(stored.locale.get() || language(navigator.language))

watch(locale, loadTexts, { immediate: true })
void detectLocale().then((code) => (locale.value = code in languages ? code : 'en'))

async function loadTexts(code: string): Promise<void> {
  const load = others[code]
  if (load && !loaded[code]) loaded[code] = await load()
}

/** A text in the current language, in English until that has arrived. */
export function translate(path: TextKey): string {
  const [group, name] = path.split('.') as [string, string]
  const texts = (loaded[locale.value] ?? en) as unknown as Record<string, Record<string, string>>
  return texts[group]![name]!
}

/** Applies the user's choice of language, stores it on the device and tells the host. */
export async function chooseLocale(code: keyof typeof languages): Promise<void> {
  locale.value = code
  stored.locale.set(code)
  if (isPhoneWrapper()) await setPreference('user-locale', code)
  window.shellBridge?.send?.('change-locale', code)
  // Waits for the texts, so that the confirmation appears in the new language.
  await loadTexts(code)
}

/** The language stored on this device, else the host's language. */
export async function detectLocale(): Promise<string> {
  try {
    if (isPhoneWrapper()) return (await getPreference('user-locale')) || language(await phoneLanguage())
    return stored.locale.get() || language(isDesktopShell() ? shellLanguage() : navigator.language)
  } catch (error) {
    console.error('Error detecting locale:', error)
    return 'en'
  }
}

/** Reduces a locale such as "es-ES" to its language; an empty one gives English. */
function language(tag: unknown): string {
  return String(tag ?? '').split('-')[0] || 'en'
}

async function phoneLanguage(): Promise<string> {
  const { Device } = await import('@capacitor/device')
  return (await Device.getLanguageTag()).value
}

function shellLanguage(): unknown {
  if (window.shellBridge?.sendSync) return window.shellBridge.sendSync('get-locale')
  console.warn('The shell does not tell its language.')
  return navigator.language
}
