import { computed } from 'vue'
import { mdiMoonWaningCrescent, mdiRefresh, mdiWhiteBalanceSunny } from '@mdi/js'
import { reloadPage } from '@/core/navigation/unsaved'
import { chooseTheme, themeName } from '@/core/app/theme'

/** Something that a bar offers, on itself or in one of its lists. Without `run` it only informs. */
export interface BarAction {
  label: string
  /** The action's name in the menu of a narrow window, where that differs. */
  narrowLabel?: string
  icon: string
  run?: () => unknown
  tone?: 'error' | 'warning' | 'info'
  disabled?: boolean
  /** More about it than the label says. */
  hint?: string
  /** How many there are, beside the icon. */
  count?: number
  /** A dot beside the icon. */
  needsCare?: boolean
}

export const themeAction = computed<BarAction>(() => {
  const isDark = themeName.value === 'dark'
  return {
    label: isDark ? 'Light Mode' : 'Dark Mode',
    hint: isDark ? 'Switch to Light Mode' : 'Switch to Dark Mode',
    icon: isDark ? mdiWhiteBalanceSunny : mdiMoonWaningCrescent,
    run: () => chooseTheme(isDark ? 'light' : 'dark'),
  }
})

export const reloadAction = (label: string): BarAction => ({ label, icon: mdiRefresh, run: reloadPage })
