import { attempt } from '@/core/failures/attempt'
import { StatusBar } from '@capacitor/status-bar'
import { stored } from '@/core/storage/stored'
import { hasBackTarget, navigateBack } from '@/core/navigation/backStack'
import { confirmed } from '@/core/dialogs/questions'
import { closeTopOverlay } from '@/core/dialogs/topOverlay'
import { router } from '@/core/navigation/router'
import { isHeld, isWayOutAsked } from '@/core/navigation/waiting/holding'
import { withLosses } from '@/core/navigation/unsaved'
import { DeviceDetection } from './deviceDetection'
import { phonePlatform } from './host'
import { openUrlOrFile } from './outside'

/** What the phone wrapper adds to the client. Loaded only there; a failing step doesn't stop the others. */
export async function startPhone(leaveStore: () => Promise<unknown>, recordLogout: () => Promise<void>): Promise<void> {
  const { App } = await import('@capacitor/app')
  document.addEventListener('click', openOutsideLink, { capture: true })
  void attempt('[LIFECYCLE] status bar', () => StatusBar.setOverlaysWebView({ overlay: false }))
  void attempt('[LIFECYCLE] pause', () => App.addListener('pause', () => void leftAlone(recordLogout)))
  if (phonePlatform() === 'android')
    void attempt('[LIFECYCLE] back key', () =>
      App.addListener('backButton', ({ canGoBack }) => void goBack(canGoBack, leaveStore)),
    )
  void attempt('[LIFECYCLE] safe area', keepInsideSafeArea)
}

/** On the phone, external links open in the in-app browser, so that "done" returns to the client. */
function openOutsideLink(event: MouseEvent): void {
  const link = event.target instanceof Element ? event.target.closest<HTMLAnchorElement>('a[href]') : null
  if (!link || !leadsOutside(link)) return
  event.preventDefault()
  void openUrlOrFile(link.href)
}

function leadsOutside(link: HTMLAnchorElement): boolean {
  if (/^https?:\/\//i.test(link.getAttribute('href')!)) return true
  // Addresses of these schemes are downloads that the client created itself.
  if (['blob:', 'data:'].includes(link.protocol)) return false
  return link.protocol !== location.protocol || link.host !== location.host
}

/** The phone was put away: the server hears that the employee left, and what a link handed over is dropped. */
async function leftAlone(recordLogout: () => Promise<void>): Promise<void> {
  await attempt('[LIFECYCLE] pause', recordLogout)
  await attempt('[LIFECYCLE] pause', async () => {
    stored.isLinkPrefilled.remove()
    stored.linkedSignIn.remove()
  })
}

/**
 * The back key does the first that applies: offer the way out of work that runs, close the top dialog, ask before leaving
 * the store, go back, or minimise the app.
 */
async function goBack(canGoBack: boolean | undefined, leaveStore: () => Promise<unknown>): Promise<void> {
  if (isHeld.value) {
    isWayOutAsked.value = true
    return
  }
  if (closeTopOverlay()) return
  if (router.currentRoute.value.name === 'stock') {
    const text = withLosses('Do you want to logout?', 'screen')
    const question = { title: 'Logout?', text, confirm: 'Yes, Logout', cancel: 'Cancel' }
    if (await confirmed(question)) await leaveStore()
    return
  }
  // Whoever chooses to stay, because something isn't saved, stays in the app too.
  if ((canGoBack ?? history.length > 1) && hasBackTarget(router)) return void (await navigateBack(router))
  await attempt('[LIFECYCLE] back key', async () => (await import('@capacitor/app')).App.minimizeApp())
}

async function keepInsideSafeArea(): Promise<void> {
  const { insets, error } = await DeviceDetection.initializeSafeArea()
  const root = document.documentElement.style
  if (error) return root.setProperty('--safe-area-inset-top', '0px')
  root.setProperty('--status-bar-height', `${insets.top}px`)

  const measureAgain = () => void DeviceDetection.initializeSafeArea()
  let resized = 0
  window.addEventListener('orientationchange', () => setTimeout(measureAgain, 100))
  window.addEventListener('resize', () => {
    clearTimeout(resized)
    resized = window.setTimeout(measureAgain, 200)
  })
}
