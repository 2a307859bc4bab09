/*
 * Works out what the client runs on and how much room the screen's edges need. For the edges,
 * initializeSafeArea leads: it collects the device's data, including insets that are measured or,
 * failing that, assumed by maker, then scales and pads them for the maker and writes the result to
 * CSS custom properties on the root element. Makers are recognised by the user agent alone.
 * Nothing is cached here, so each call measures and tests afresh.
 */
import { messageOf } from '@/core/failures/messageOf'
import { isDesktopShell, isPhoneWrapper } from './host'
import {
  getPlatformInfo,
  getViewportWidth,
  getWrapperPlatform,
  isMobileViewport,
  mobileBreakpoint,
} from './platformInfo'

export interface SafeAreaInsets {
  top: number
  bottom: number
  left: number
  right: number
}

/** Extra insets that one manufacturer's phones need beyond those they report. */
export interface ManufacturerAdjustment extends Partial<SafeAreaInsets> {
  /**
   * Scales the reported inset before the fixed extra of that side is added, so the extra itself
   * isn't scaled.
   */
  multiplier: number
}

export interface DeviceInfo {
  manufacturer: string
  model: string
  osVersion: string
  webViewVersion: string
  platform: string
  screenWidth: number
  screenHeight: number
  pixelRatio: number
  isNative: boolean
  isAndroid: boolean
  isIOS: boolean
  hasNotch: boolean
  safeAreaInsets: SafeAreaInsets
  isSamsungDevice: boolean
  isPixelDevice: boolean
  isXiaomiDevice: boolean
  supportsCssEnv: boolean
  /**
   * This and `adjustments` are filled in by initializeSafeArea; getDeviceInfo leaves them out.
   */
  calculatedInsets?: SafeAreaInsets
  adjustments?: ManufacturerAdjustment
}

/**
 * Must stay unchanged: the assumed insets are copied from it, and a failed initializeSafeArea
 * returns this very object.
 */
const noInsets: SafeAreaInsets = { top: 0, bottom: 0, left: 0, right: 0 }
const sides = ['top', 'bottom', 'left', 'right'] as const
/**
 * Looked for in the user agent with case respected, and only where the browser lacks `env()`. The
 * space in "Mi " keeps it from matching longer words that begin with "Mi".
 */
const notchedDevices = ['iPhone', 'iPad', 'Pixel', 'Nexus', 'SM-G', 'SM-N', 'Mi ', 'OnePlus', 'HUAWEI', 'HONOR']

/** Which host and layout the client has, what it runs on, and how far the screen's unsafe edges reach. */
export const DeviceDetection = {
  getDeviceInfo,
  detectNotch,
  getSafeAreaInsets,
  isSamsungDevice: () => /Samsung|SM-\w+|Galaxy/i.test(navigator.userAgent),
  isPixelDevice: () => /Pixel/i.test(navigator.userAgent),
  isXiaomiDevice: () => /Mi\s|Redmi|POCO|Xiaomi/i.test(navigator.userAgent),
  // The comparison turns the undefined of a browser without `CSS.supports` into false.
  supportsCssEnv: () => window.CSS?.supports?.('padding: env(safe-area-inset-top)') === true,
  getMobileBreakpoint: () => mobileBreakpoint,
  getViewportWidth,
  isMobileViewport,
  isDesktopShell,
  isPhoneWrapper,
  getWrapperPlatform,
  getPlatformInfo,
  isMobile: async () => (await getPlatformInfo()).isMobile,
  isDesktop: async () => (await getPlatformInfo()).isDesktop,
  getDeviceDescription,
  getManufacturerAdjustments,
  calculateFinalInsets,
  applySafeAreaToCSS,
  initializeSafeArea,
}

/**
 * The order decides: the desktop shell and the named phone platforms are answered before the
 * window's layout is looked at, so a wide Android app is still described as mobile, while iOS is
 * told apart by layout.
 */
async function getDeviceDescription(): Promise<string> {
  const info = await getPlatformInfo()
  if (info.isDesktopShell) return 'Desktop App'
  if (info.platform === 'android') return 'Android App (Mobile Mode)'
  if (info.platform === 'ios') return info.isMobile ? 'iOS App (Mobile Mode)' : 'iOS App (Desktop Mode)'
  if (info.isPhoneWrapper) return 'Mobile App'
  if (info.isMobile) return info.deviceType === 'tablet' ? 'Tablet Browser' : 'Mobile Browser'
  return 'Desktop Browser'
}

async function getDeviceInfo(): Promise<DeviceInfo> {
  const info = await (await import('@capacitor/device')).Device.getInfo()
  const platform = info.platform || 'web'
  return {
    manufacturer: info.manufacturer || 'Unknown',
    model: info.model || 'Unknown',
    osVersion: info.osVersion || 'Unknown',
    webViewVersion: info.webViewVersion || 'Unknown',
    platform,
    screenWidth: screen.width,
    screenHeight: screen.height,
    pixelRatio: window.devicePixelRatio || 1,
    isNative: isPhoneWrapper(),
    isAndroid: platform === 'android',
    isIOS: platform === 'ios',
    hasNotch: detectNotch(),
    safeAreaInsets: await getSafeAreaInsets(),
    isSamsungDevice: DeviceDetection.isSamsungDevice(),
    isPixelDevice: DeviceDetection.isPixelDevice(),
    isXiaomiDevice: DeviceDetection.isXiaomiDevice(),
    supportsCssEnv: DeviceDetection.supportsCssEnv(),
  }
}

function detectNotch(): boolean {
  // Where `env()` works, the measured top inset settles it, and a device on the list with a top
  // inset of 0 counts as having no notch.
  if (DeviceDetection.supportsCssEnv()) return measuredInsets().top > 0
  return notchedDevices.some((name) => navigator.userAgent.includes(name))
}

/** What the platform reports, else what the maker's phones usually need. */
async function getSafeAreaInsets(): Promise<SafeAreaInsets> {
  const measured = measuredInsets()
  // One side above zero is enough to trust the whole measurement, zeros included. The assumed
  // values below apply only when all four sides are zero, and are never mixed with measured ones.
  if (sides.some((side) => measured[side] > 0)) return measured
  // Pixel is tested before Samsung, so an agent that names both gets a top of 24 and no bottom
  // inset.
  if (DeviceDetection.isPixelDevice()) return { ...noInsets, top: 24 }
  if (DeviceDetection.isSamsungDevice()) return { ...noInsets, top: 32, bottom: 8 }
  if (DeviceDetection.isXiaomiDevice()) return { ...noInsets, top: 28, bottom: 4 }
  return { ...noInsets, top: 24 }
}

function measuredInsets(): SafeAreaInsets {
  // Script can't read `env()` values directly, so they are set as the padding of a hidden element
  // and read back from its computed style. The element has to be in the document while it is read;
  // being absolutely positioned, it doesn't push other content aside.
  const probe = document.createElement('div')
  probe.style.cssText = `position: absolute; visibility: hidden; ${sides.map((side) => `padding-${side}: env(safe-area-inset-${side})`).join(';')}`
  document.body.append(probe)
  const style = getComputedStyle(probe)
  // parseInt drops the unit and any fraction, so "34px" gives 34; an empty value gives NaN, which
  // becomes 0.
  const inset = (side: string) => parseInt(style.getPropertyValue(`padding-${side}`), 10) || 0
  const insets = { top: inset('top'), bottom: inset('bottom'), left: inset('left'), right: inset('right') }
  probe.remove()
  return insets
}

function getManufacturerAdjustments(
  device: Pick<DeviceInfo, 'model' | 'isSamsungDevice' | 'isPixelDevice' | 'isXiaomiDevice'>,
): ManufacturerAdjustment {
  // The extra 8 at the bottom needs an S followed by two digits in the model: "Galaxy S23" gets
  // it, "Galaxy A53" doesn't. Spreading the `false` of a failed test adds nothing.
  if (device.isSamsungDevice) return { multiplier: 1.1, ...(/S\d{2}/.test(device.model) && { bottom: 8 }) }
  if (device.isPixelDevice) return { multiplier: 1 }
  return device.isXiaomiDevice ? { multiplier: 1.05, top: 4 } : { multiplier: 1 }
}

function calculateFinalInsets(
  insets: SafeAreaInsets,
  adjustment: ManufacturerAdjustment = { multiplier: 1 },
): SafeAreaInsets {
  // For a Galaxy S23 with an assumed bottom of 8: 8 × 1.1 + 8 = 16.8, rounded to 17. A side
  // without an extra is only scaled, so its top of 32 becomes 35.
  const final = (side: keyof SafeAreaInsets) =>
    Math.round(insets[side] * adjustment.multiplier + (adjustment[side] ?? 0))
  return { top: final('top'), bottom: final('bottom'), left: final('left'), right: final('right') }
}

function applySafeAreaToCSS(insets: SafeAreaInsets): void {
  // Set inline on the root element, these take precedence over ordinary style sheet rules for the
  // same properties there.
  for (const side of sides) document.documentElement.style.setProperty(`--safe-area-inset-${side}`, `${insets[side]}px`)
}

/** Measures the edges and hands them to the style sheet, which keeps the screens inside them. */
async function initializeSafeArea(): Promise<{ insets: SafeAreaInsets; deviceInfo?: DeviceInfo; error?: string }> {
  try {
    const device = await getDeviceInfo()
    const adjustments = getManufacturerAdjustments(device)
    const insets = calculateFinalInsets(device.safeAreaInsets, adjustments)
    applySafeAreaToCSS(insets)
    return { insets, deviceInfo: { ...device, calculatedInsets: insets, adjustments } }
  } catch (error) {
    // Failing here doesn't reject: the caller gets zero insets and the message. The CSS properties
    // keep what they had, since they are written only after everything before has succeeded.
    console.error('Failed to initialize safe area:', error)
    return { insets: noInsets, error: messageOf(error) }
  }
}
