/*
 * Tells callers which host the client runs in and what layout suits it. The desktop shell is asked
 * for first, then the phone wrapper, and a plain browser is what remains. Each branch spreads its
 * findings over the same neutral defaults, so the required fields are filled whichever way it
 * goes. Only the phone branch waits for plugins, and their failure costs details but not the
 * answer.
 */
import { isDesktopShell, isPhoneWrapper } from './host'

/** The host and the layout that the client has; computed afresh on each call. */
export interface PlatformInfo {
  isWeb: boolean
  isMobile: boolean
  isDesktop: boolean
  isDesktopShell: boolean
  isPhoneWrapper: boolean
  /** "web", the phone's platform such as "android", or the shell's operating system. */
  platform: string
  platformType: 'web' | 'mobile' | 'desktop'
  deviceType: string
  isNative: boolean
  /**
   * This and the four below are filled in by the phone branch alone.
   */
  screenWidth?: number
  manufacturer?: string
  model?: string
  osVersion?: string
  appVersion?: string
}

export const mobileBreakpoint = 768

export async function getPlatformInfo(): Promise<PlatformInfo> {
  const none: PlatformInfo = {
    isWeb: false,
    isMobile: false,
    isDesktop: false,
    isDesktopShell: false,
    isPhoneWrapper: false,
    platform: 'web',
    platformType: 'web',
    deviceType: 'unknown',
    isNative: false,
  }
  if (isDesktopShell()) {
    const platform = window.process?.platform ?? 'desktop'
    return {
      ...none,
      isDesktopShell: true,
      isDesktop: true,
      platform,
      deviceType: platform,
      platformType: 'desktop',
      isNative: true,
    }
  }
  if (isPhoneWrapper()) {
    const screenWidth = getViewportWidth()
    // Later spreads win: `none` has to come first, or its false flags and "unknown" would cover
    // the layout that was found.
    return {
      ...none,
      isPhoneWrapper: true,
      isNative: true,
      platform: getWrapperPlatform(),
      screenWidth,
      ...phoneLayout(),
      ...(await phoneDetails()),
    }
  }
  return { ...none, isWeb: true, ...browserLayout() }
}

type Layout = Pick<PlatformInfo, 'isMobile' | 'isDesktop' | 'platformType' | 'deviceType'>

const mobile = (deviceType: string): Layout => ({
  isMobile: true,
  isDesktop: false,
  platformType: 'mobile',
  deviceType,
})
const desktop = (deviceType: string): Layout => ({
  isMobile: false,
  isDesktop: true,
  platformType: 'desktop',
  deviceType,
})

function phoneLayout(): Layout {
  const platform = getWrapperPlatform()
  if (platform === 'android') return mobile('android')
  // In the iOS wrapper 390 pixels give mobile "ios", while 1024 give desktop "tablet", with
  // `isMobile` false.
  if (platform === 'ios') return isMobileViewport() ? mobile('ios') : desktop('tablet')
  return desktop('native')
}

function browserLayout(): Layout {
  const isMobileAgent = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i.test(
    navigator.userAgent || navigator.vendor,
  )
  const hasTouch = 'ontouchstart' in window || navigator.maxTouchPoints > 0
  const isNarrow = isMobileViewport()
  // An Android agent at 1024 pixels is mobile "tablet". Without such an agent, a 600 pixel window
  // is mobile only if it has touch.
  return isMobileAgent || (isNarrow && hasTouch) ? mobile(isNarrow ? 'mobile' : 'tablet') : desktop('web')
}

async function phoneDetails(): Promise<Partial<PlatformInfo>> {
  try {
    const { manufacturer, model, osVersion } = await (await import('@capacitor/device')).Device.getInfo()
    const { version } = await (await import('@capacitor/app')).App.getInfo()
    // Reached only when both plugins answered, so a failing second call drops the first one's
    // details too.
    return { manufacturer, model, osVersion, appVersion: version }
  } catch {
    return {}
  }
}

export function getWrapperPlatform(): string {
  try {
    return window.Capacitor?.getPlatform?.() ?? 'web'
  } catch {
    return 'web'
  }
}

export function getViewportWidth(): number {
  // `||` and not `??`, since a width of 0 must fall through to the screen's.
  return window.innerWidth || window.screen?.width || 0
}

/** An unknown window width is treated as that of a phone. */
export function isMobileViewport(): boolean {
  return getViewportWidth() <= mobileBreakpoint
}
