import { onScopeDispose, ref } from 'vue'
import { stored } from '@/core/storage/stored'

export type ThemeName = 'light' | 'dark'

/** The theme in use. */
export const themeName = ref<ThemeName>('light')
let isFollowingDevice = false

/** The stored choice; until there is one, what the device prefers when the client starts. */
export function startTheme(): void {
  try {
    const chosen = stored.theme.get()
    const prefersDark = window.matchMedia('(prefers-color-scheme: dark)').matches
    applyTheme(chosen === 'dark' || chosen === 'light' ? chosen : prefersDark ? 'dark' : 'light')
  } catch {
    applyTheme('light')
  }
}

/**
 * For a device without a stored theme: stores what it prefers, and follows that preference for as long as the calling
 * component lives, or until someone chooses.
 */
export function followDeviceTheme(): void {
  if (['dark', 'light'].includes(stored.theme.get() ?? '')) return
  const preference = window.matchMedia('(prefers-color-scheme: dark)')
  const preferred = () => (preference.matches ? 'dark' : 'light')
  const follow = () => isFollowingDevice && applyTheme(preferred())
  chooseTheme(preferred())
  isFollowingDevice = true
  preference.addEventListener('change', follow)
  onScopeDispose(() => preference.removeEventListener('change', follow))
}

/** Applies the user's choice of theme and keeps it on the device. */
export function chooseTheme(name: ThemeName): void {
  isFollowingDevice = false
  stored.theme.set(name)
  applyTheme(name)
}

function applyTheme(name: ThemeName): void {
  themeName.value = name
  document.documentElement.classList.toggle('dark-theme', name === 'dark')
  document.documentElement.dataset.theme = name
}
