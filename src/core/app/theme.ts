import { ref } from 'vue'

export type ThemeName = 'light' | 'dark'

/** The colours on the page now. */
export const themeName = ref<ThemeName>('light')

/** The stored choice; until there is one, what the device prefers when the client starts. */
export function startTheme(): void {
  try {
    const stored = localStorage.getItem('theme')
    const prefersDark = window.matchMedia('(prefers-color-scheme: dark)').matches
    applyTheme(stored === 'dark' || stored === 'light' ? stored : prefersDark ? 'dark' : 'light')
  } catch {
    applyTheme('light')
  }
}

/** Someone chose: the choice is kept on the device. */
export function chooseTheme(name: ThemeName): void {
  localStorage.setItem('theme', name)
  applyTheme(name)
}

function applyTheme(name: ThemeName): void {
  themeName.value = name
  document.documentElement.classList.toggle('dark-theme', name === 'dark')
  document.documentElement.dataset.theme = name
}
