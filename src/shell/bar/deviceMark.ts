/*
 * Yields the icon, label and hint that tell which device and layout the client has. The host is
 * read once at the start and again after the window changes size; the computed mark follows that
 * shared reading. Until the first reading arrives, the mark is worked out from nothing and shows a
 * laptop in desktop mode.
 */
import { computed, shallowRef, watch } from 'vue'
import { useDisplay } from 'vuetify'
import { mdiCellphone, mdiLaptop, mdiMonitor } from '@mdi/js'
import { getPlatformInfo, type PlatformInfo } from '@/core/hosts/platformInfo'
import type { BarAction } from './barActions'

/** Where the client runs and for which kind of window it is laid out. */
export function useDeviceMark() {
  const platform = shallowRef<PlatformInfo>()
  const { width, height } = useDisplay()
  let timer = 0

  // One reading for a burst of resizes.
  watch([width, height], () => {
    window.clearTimeout(timer)
    timer = window.setTimeout(read, 120)
  })
  void read()

  async function read() {
    // A failed reading keeps the previous one, so the mark doesn't fall back to the laptop.
    platform.value = await getPlatformInfo().catch(() => platform.value)
  }
  return computed(() => markOf(platform.value))
}

function markOf(info: Partial<PlatformInfo> = {}): BarAction {
  const { isDesktopShell, isPhoneWrapper, isMobile, platform } = info
  // The desktop shell wins over a narrow layout: with `isDesktopShell` and `isMobile` both set,
  // the icon is still the monitor.
  const icon = isDesktopShell ? mdiMonitor : isPhoneWrapper || isMobile ? mdiCellphone : mdiLaptop
  const mode = isMobile ? 'Mobile' : 'Desktop'
  if (isDesktopShell) return { icon, label: 'Desktop Mode', hint: 'Desktop Application' }
  if (isPhoneWrapper && platform === 'android')
    return { icon, label: 'Android Mobile Mode', hint: 'Android App (always mobile mode)' }
  if (isPhoneWrapper && platform === 'ios')
    return { icon, label: `iOS ${mode} Mode`, hint: `iOS Device (${mode.toLowerCase()} mode)` }
  return { icon, label: `${mode} Mode`, hint: `${mode} Device` }
}
