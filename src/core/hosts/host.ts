import './bridges'

/** The client runs in a browser, in the phone wrapper or in the desktop shell, each recognised by what it puts on the page. */
export type Host = 'browser' | 'phone' | 'desktop'

export function currentHost(): Host {
  if (isPhoneWrapper()) return 'phone'
  return isDesktopShell() ? 'desktop' : 'browser'
}

export function isDesktopShell(): boolean {
  return (
    Boolean(window.shellBridge || window.hardwareIPC || window.process?.versions?.electron) ||
    /electron/i.test(navigator.userAgent)
  )
}

export function isPhoneWrapper(): boolean {
  try {
    return window.Capacitor?.isNativePlatform?.() === true
  } catch {
    return false
  }
}

/** "android" or "ios" inside the phone wrapper, null elsewhere. */
export function phonePlatform(): 'android' | 'ios' | null {
  const platform = isPhoneWrapper() ? window.Capacitor?.getPlatform?.() : null
  return platform === 'android' || platform === 'ios' ? platform : null
}
