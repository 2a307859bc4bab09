/**
 * The client runs in a browser, in the phone wrapper or in the desktop shell. Each is recognised by what it puts on the
 * page before the client loads, so a test opens the client "in" a host by doing the same.
 */
export type Host = 'browser' | 'phone' | 'desktop'

interface PhoneCore {
  isNativePlatform?: () => boolean
  getPlatform?: () => string
}

/** The desktop shell's general bridge: one call by channel. */
interface ShellBridge {
  hardwareInvoke?: (channel: string, ...values: unknown[]) => Promise<unknown>
}

declare global {
  interface Window {
    Capacitor?: PhoneCore
    shellBridge?: ShellBridge
    hardwareIPC?: object
  }
}

export function currentHost(): Host {
  if (phonePlatform()) return 'phone'
  return isDesktopShell() ? 'desktop' : 'browser'
}

export function isDesktopShell(): boolean {
  return Boolean(window.shellBridge || window.hardwareIPC) || /electron/i.test(navigator.userAgent)
}

export function isPhoneWrapper(): boolean {
  return phonePlatform() !== null
}

/** "android" or "ios" inside the phone wrapper, null elsewhere. */
export function phonePlatform(): 'android' | 'ios' | null {
  try {
    const platform = window.Capacitor?.isNativePlatform?.() ? window.Capacitor.getPlatform?.() : null
    return platform === 'android' || platform === 'ios' ? platform : null
  } catch {
    return null
  }
}
