import { ref } from 'vue'

export type ThemeName = 'light' | 'dark'

/** The colours on the page now. */
export const themeName = ref<ThemeName>('light')

/** The stored choice, else what the device prefers. */
export function startTheme(): void {
  try {
    const stored = localStorage.getItem('theme')
    const preferred = window.matchMedia('(prefers-color-scheme: dark)').matches ? 'dark' : 'light'
    applyTheme(stored === 'dark' || stored === 'light' ? stored : preferred)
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
