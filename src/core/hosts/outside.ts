import { isScriptAddress } from '@/core/navigation/links/links'
import { settings } from '@/core/requests/settings'
import { typeByEnding } from './fileTypes'
import { isPhoneWrapper, phonePlatform } from './host'

const isWebAddress = (address: string) => /^https?:\/\//i.test(address)

/** Opens what lies outside the client: a web page, a file on the phone, or an address of another app such as "mailto:". */
export async function openUrlOrFile(address: string): Promise<void> {
  if (isScriptAddress(address)) return console.warn('Refused to open a script address')
  if (isWebAddress(address)) return openWebPage(address)
  if (!isPhoneWrapper()) return clickLink(address)

  const isFile = /^(file|content):/i.test(address) || !/^[a-z][a-z0-9+.-]*:/i.test(address)
  if (!isFile) return openApp(address)
  const { openWithViewer } = await import('./phoneFiles')
  const cached = /^content:/i.test(address) ? address : await addressInCache(address)
  await openWithViewer(cached ?? address, typeByEnding(address), cached ? 'document' : 'file')
}

interface OtherApp {
  /** A URL that opens the app. */
  url?: string
  androidPackageId?: string
  playStoreUrl?: string
  appStoreUrl?: string
  appleAppId?: string
  iosBundleId?: string
  title?: string
}

/** Opens another app, or its store page where the app isn't installed. */
export async function openDeepLinkOrStore(app: OtherApp): Promise<void> {
  const { url = '', androidPackageId, appleAppId } = app
  const androidPage =
    app.playStoreUrl ||
    (androidPackageId &&
      settings.androidStorePage &&
      `${settings.androidStorePage}?id=${encodeURIComponent(androidPackageId)}`)
  const applePage =
    app.appStoreUrl ||
    (appleAppId && settings.appleStorePage && `${settings.appleStorePage}/id${encodeURIComponent(appleAppId)}`)
  try {
    if (!url || isScriptAddress(url)) throw new Error('No address of the app is known')
    if (isWebAddress(url)) return await openWebPage(url)
    if (!isPhoneWrapper()) return openWindow(storePageFor(navigator.userAgent) || url)

    const { AppLauncher } = await import('@capacitor/app-launcher')
    const { value } = await AppLauncher.canOpenUrl({ url })
    if (value) await AppLauncher.openUrl({ url })
    else if (phonePlatform() === 'android' && androidPage) await openWebPage(androidPage)
    else if (phonePlatform() === 'ios' && applePage) openSystem(applePage.replace(/^https?:/i, 'itms-apps:'), applePage)
    else openSystem(url)
  } catch {
    const page = app.appStoreUrl || app.playStoreUrl || url
    if (page && !isScriptAddress(page)) openWindow(page)
  }

  function storePageFor(agent: string) {
    if (/android/i.test(agent)) return androidPage
    return /iPad|iPhone|iPod/i.test(agent) ? applePage : undefined
  }
}

/** In the phone's in-app browser, so that "done" leads back to the client. */
async function openWebPage(address: string): Promise<void> {
  try {
    const { Browser } = await import('@capacitor/browser')
    await Browser.open({ url: address })
  } catch {
    openSystem(address)
  }
}

async function openApp(address: string): Promise<void> {
  try {
    const { AppLauncher } = await import('@capacitor/app-launcher')
    await AppLauncher.openUrl({ url: address })
  } catch {
    openSystem(address)
  }
}

/** Tries each address until the host opens one; if none opens, the page itself navigates there. */
function openSystem(...addresses: string[]): void {
  for (const address of addresses) {
    try {
      window.open(address, '_system')
      return
    } catch {
      // Try the next address.
    }
  }
  window.location.href = addresses.at(-1)!
}

const openWindow = (address: string) => void window.open(address, '_blank', 'noopener')

function clickLink(address: string): void {
  Object.assign(document.createElement('a'), { href: address, target: '_blank', rel: 'noopener' }).click()
}

/** The app's own cache is addressed by paths below it. Null for a file that lies elsewhere. */
async function addressInCache(address: string): Promise<string | null> {
  const isAddress = /^file:/i.test(address)
  const path = isAddress ? address.split('/cache/').slice(1).join('/cache/') : address.replace(/^\/+/, '')
  if (!path) return null
  try {
    const { Directory, Filesystem } = await import('@capacitor/filesystem')
    return (await Filesystem.getUri({ path, directory: Directory.Cache })).uri || address
  } catch {
    return isAddress ? null : address
  }
}
