import { ref } from 'vue'

export type ThemeName = 'light' | 'dark'

/** The colours on the page now. */
export const themeName = ref<ThemeName>('light')

/** The stored choice; until there is one, what the device prefers, also when that changes. */
export function startTheme(): void {
  try {
    const preference = window.matchMedia('(prefers-color-scheme: dark)')
    const follow = () => {
      const stored = localStorage.getItem('theme')
      applyTheme(stored === 'dark' || stored === 'light' ? stored : preference.matches ? 'dark' : 'light')
    }
    preference.addEventListener('change', follow)
    follow()
  } catch {
    applyTheme('light')
  }
}

/** Someone chose: the choice is kept on the device. */
export function chooseTheme(name: ThemeName): void {
  localStorage.setItem('theme', name)
  applyTheme(name)
}

export function applyTheme(name: ThemeName): void {
  themeName.value = name
  document.documentElement.classList.toggle('dark-theme', name === 'dark')
  document.documentElement.dataset.theme = name
}
