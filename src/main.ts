import '@/core/app/olderBrowsers'
import { attempt } from '@/core/failures/attempt'
import { createApp, defineAsyncComponent } from 'vue'
import App from '@/App.vue'
import { startErrorReports } from '@/core/failures/errorReports'
import { showUncaughtFailures } from '@/core/failures/uncaught'
import { publishGlobals } from '@/core/app/globals'
import { followBlanks } from '@/core/app/blanks'
import { followDoubleClicks } from '@/core/app/doubleClick'
import { ignoreHeldKeys } from '@/core/app/heldKeys'
import { followScanner } from '@/core/scanner/scanner'
import { isPhoneWrapper } from '@/core/hosts/host'
import { whenIdle } from '@/core/app/idle'
import { followDays } from '@/core/app/newDay'
import { keepOffline } from '@/core/offline/offline'
import { whenFree } from '@/core/navigation/waiting/holding'
import { router } from '@/core/navigation/router'
import { guardEntries } from '@/core/navigation/unsaved'
import { settingsFault } from '@/core/requests/settings'
import { Storage } from '@/core/storage/storage'
import { followScreens } from '@/core/storage/tabSession'
import { followPresses } from '@/core/app/presses'
import { followStart } from '@/core/app/starting'
import { followTab } from '@/core/app/tabStops'
import { startTheme } from '@/core/app/theme'
import { trackUsage } from '@/core/app/usage'
import { tellVersion } from '@/core/app/version'
import { ignoreOtherWindows } from '@/core/app/otherWindows'
import { followTypingOver } from '@/core/app/typeOver'
import { createWidgets } from '@/core/app/vuetify'
import { routes } from '@/routes'
import { rightsGuard } from '@/session/rightsGuard'
import { routeGuard } from '@/session/routeGuard'
import { keepToStore } from '@/session/storeGuard'
import { loadDataStore } from '@/store/loadDataStore'
import { version } from '../package.json'

start()

/** The client's start, step by step. No step but the first can keep it from coming up. */
function start() {
  if (settingsFault()) {
    showSettingsFault()
    return
  }
  publishGlobals()
  startTheme()
  tellVersion(version)
  routes.forEach((route) => router.addRoute(route))
  if (import.meta.env.DEV)
    router.addRoute({
      path: '/kit',
      component: () => import('@/shared/tiles/KitWithTiles.vue'),
      meta: { access: 'open' },
    })
  if (window.deepLinkAPI) holdFirstVisit(attempt('[START] links', followLinks))
  else whenIdle(() => attempt('[START] links', followLinks))
  guardEntries(router)
  router.beforeEach(routeGuard)
  keepToStore(router)
  router.beforeEach(rightsGuard)
  followScreens(router)
  trackUsage(router)
  followStart(router)
  followPresses()
  followDoubleClicks()
  ignoreOtherWindows()
  followTypingOver()
  followBlanks()
  followTab()
  ignoreHeldKeys()
  followScanner()
  followDays()

  const app = createApp(App)
  // No screen shows the assistant. Whichever comes to place <chat-bot> loads it.
  app.component(
    'ChatBot',
    defineAsyncComponent(() => import('@/shell/assistant')),
  )
  showUncaughtFailures(app)
  app.use(router).use(createWidgets()).mount('#app')

  void router.isReady().then(refreshSession)
  void attempt('[START] error reports', () => startErrorReports(app, router))
  keepOffline(async () => (await loadDataStore()).commit('setUpdateAvailability', true))
  void attempt('[START] host', followHost)
}

/** What only one host needs is loaded only there. */
async function followHost() {
  if (window.updateAPI)
    (await import('@/store/settings/updateService')).updateService.init((await loadDataStore()).store)
  if (!isPhoneWrapper()) return
  const [{ startPhone }, { notificationService }, { logOutEmployee }, { logout }] = await Promise.all([
    import('@/core/hosts/phone'),
    import('@/core/hosts/notifications'),
    import('@/shared/access/leaving'),
    import('@/store/session/logout'),
  ])
  await startPhone(() => logOutEmployee({ isAsked: false }), logout)
  await notificationService.init()
}

/** Companion apps open the client through the desktop shell; `deepLinkTester` on the console plays them in every host. */
async function followLinks() {
  const { deepLinkService } = await import('@/core/navigation/links/deepLinks')
  await deepLinkService.initialize({ dispatch: async (action, link) => (await loadDataStore()).dispatch(action, link) })
  window.deepLinkTester = (await import('@/core/navigation/links/deepLinkTester')).deepLinkTester
}

/** A link that opened the client decides where it begins; without one, or when it fails, the address does. */
function holdFirstVisit(linked: Promise<void>) {
  const release = router.beforeEach(async () => {
    release()
    await Promise.race([linked, shellPatience()])
  })
}

/** A shell that doesn't say whether there is a link keeps nobody waiting for long; a sign-in that has begun does. */
async function shellPatience() {
  await new Promise((resolve) => setTimeout(resolve, 8000))
  await whenFree()
}

/** The guard has decided by then where the first visit leads. The login has ways of its own into a kept session. */
async function refreshSession() {
  if (['login', 'FranchiseLogin'].includes(String(router.currentRoute.value.name)) || !(await Storage.getMobileUser()))
    return
  await (await loadDataStore()).dispatch('refreshState')
}

/** In the notice of `index.html`, whose button loads the page again. */
function showSettingsFault() {
  document.querySelector('#starting .missing')!.textContent =
    `The back office can't start: settings.js beside this page ${settingsFault()}. Please ask whoever runs this site to mend it. ${window.startFailure ?? ''}`
  document.documentElement.classList.add('start-failed')
}
