import type { Page } from '@playwright/test'

/** What the client asked of its host: "Share.share" or "fileAPI.saveFile", and with what. */
interface HostCall {
  name: string
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- as varied as the hosts' operations
  values: any[]
}

export interface FakeHost {
  calls: (name?: string) => Promise<HostCall[]>
  /** Lets the host report something, such as "App.backButton" or "updateAPI.onAvailable". */
  tell: (event: string, data?: unknown) => Promise<void>
  /** What sleeps does its work at last. */
  wake: () => Promise<void>
}

/** What operations answer, by name. A text that begins with "!" makes the operation fail with the rest, "…" lets it sleep. */
type Answers = Record<string, unknown>

/** A real host answers in a later task, not within the one that asked. Milliseconds. */
const delay = 5

const phoneOperations: Record<string, string[]> = {
  App: ['getInfo', 'minimizeApp'],
  AppLauncher: ['canOpenUrl', 'openUrl'],
  Browser: ['open'],
  Device: ['getId', 'getInfo', 'getLanguageCode'],
  FileOpener: ['open'],
  Filesystem: ['checkPermissions', 'requestPermissions', 'writeFile', 'getUri'],
  LocalNotifications: ['checkPermissions', 'requestPermissions', 'createChannel', 'schedule', 'cancel', 'getPending'],
  Network: ['getStatus'],
  Preferences: ['get', 'set', 'remove', 'keys'],
  Share: ['share'],
  StatusBar: ['setOverlaysWebView'],
}

const phoneAnswers: Answers = {
  'Device.getId': { identifier: 'phone-1' },
  'Device.getInfo': {
    platform: 'android',
    manufacturer: 'Google',
    model: 'Pixel 7',
    osVersion: '14',
    webViewVersion: '120',
  },
  'App.getInfo': { version: '2.1.25' },
  'Filesystem.checkPermissions': { publicStorage: 'granted' },
  'LocalNotifications.checkPermissions': { display: 'granted' },
  'Network.getStatus': { connected: true, connectionType: 'wifi' },
}

/** Opens the client in the phone wrapper: call it before the first `goto`. */
export async function inPhone(
  page: Page,
  { platform = 'android', answers = {} }: { platform?: 'android' | 'ios'; answers?: Answers } = {},
): Promise<FakeHost> {
  await page.addInitScript(
    ({ platform, answers, operations, delay }) => {
      const calls: HostCall[] = []
      const listeners: Record<string, ((data: unknown) => void)[]> = {}
      const preference = (key: string) => `preferences.${key}`
      // Kept where a browser keeps them, so that a session can be prepared the same way.
      const preferences: Record<string, (options: { key: string; value: string }) => unknown> = {
        get: ({ key }) => ({ value: localStorage.getItem(preference(key)) }),
        set: ({ key, value }) => localStorage.setItem(preference(key), value),
        remove: ({ key }) => localStorage.removeItem(preference(key)),
        keys: () => ({
          keys: Object.keys(localStorage)
            .filter((key) => key.startsWith(preference('')))
            .map((key) => key.slice(12)),
        }),
      }
      const core = {
        isNativePlatform: () => true,
        getPlatform: () => platform,
        PluginHeaders: Object.entries(operations).map(([name, methods]) => ({
          name,
          methods: [
            ...methods.map((method) => ({ name: method, rtype: 'promise' })),
            { name: 'addListener', rtype: 'callback' },
            { name: 'removeListener', rtype: 'promise' },
          ],
        })),
        async nativePromise(plugin: string, method: string, options: { key: string; value: string; path?: string }) {
          const name = `${plugin}.${method}`
          if (plugin !== 'Preferences') calls.push({ name, values: [options] })
          await new Promise((resolve) => setTimeout(resolve, delay))
          if (plugin === 'Preferences') return preferences[method]!(options)
          const answer = answers[name]
          if (typeof answer === 'string' && answer.startsWith('!')) throw new Error(answer.slice(1))
          return answer ?? (name === 'Filesystem.getUri' ? { uri: `file:///phone/${options.path}` } : {})
        },
        nativeCallback(
          plugin: string,
          _method: string,
          { eventName }: { eventName: string },
          listener: (data: unknown) => void,
        ) {
          ;(listeners[`${plugin}.${eventName}`] ??= []).push(listener)
          return `${plugin}.${eventName}`
        },
      }
      const marker = platform === 'android' ? { androidBridge: {} } : { webkit: { messageHandlers: { bridge: {} } } }
      Object.assign(window, { ...marker, Capacitor: core, fakeHost: { calls, listeners } })
    },
    { platform, answers: { ...phoneAnswers, ...answers }, operations: phoneOperations, delay },
  )
  return controlOf(page)
}

/** Opens the client in the desktop shell, which offers the operations named in `answers`: "fileAPI.saveFile". */
export async function inDesktopShell(page: Page, answers: Answers = {}): Promise<FakeHost> {
  await page.addInitScript(
    ({ answers, delay }) => {
      const calls: HostCall[] = []
      const listeners: Record<string, ((data: unknown) => void)[]> = {}
      const bridges: Record<string, Record<string, unknown>> = { shellBridge: {} }
      for (const [name, answer] of Object.entries(answers)) {
        const [bridge, operation] = name.split('.') as [string, string]
        bridges[bridge] ??= {}
        bridges[bridge][operation] = /^on[A-Z]/.test(operation)
          ? (listener: (data: unknown) => void) => {
              const heard = (listeners[name] ??= [])
              heard.push(listener)
              return () => void heard.splice(heard.indexOf(listener), 1)
            }
          : async (...values: unknown[]) => {
              calls.push({ name, values })
              if (answer === '…') return new Promise((wake) => window.addEventListener('wake', () => wake(true)))
              await new Promise((resolve) => setTimeout(resolve, delay))
              if (typeof answer === 'string' && answer.startsWith('!')) throw new Error(answer.slice(1))
              return answer
            }
      }
      Object.assign(window, { ...bridges, fakeHost: { calls, listeners } })
    },
    { answers, delay },
  )
  return controlOf(page)
}

/** What the shell hands over of a companion app's link, which signs the manager in to the second store. */
export const linkToOtherStore = {
  hasSession: true,
  sessionId: 'session-102',
  store: { StoreDB: 'mulonga_kabwata', StoreName: 'Mulonga Fresh Kabwata' },
  page: 'stock',
}

interface HostState {
  calls: HostCall[]
  listeners: Record<string, ((data: unknown) => void)[]>
}

function controlOf(page: Page): FakeHost {
  return {
    async calls(name) {
      const all = await page.evaluate(() => (window as unknown as { fakeHost: HostState }).fakeHost.calls)
      return name ? all.filter((call) => call.name === name) : all
    },
    async wake() {
      await page.evaluate(() => void window.dispatchEvent(new Event('wake')))
    },
    async tell(event, data) {
      // The client listens once it has loaded what the host needs.
      await page.waitForFunction(
        (name) => (window as unknown as { fakeHost: HostState }).fakeHost.listeners[name]?.length,
        event,
      )
      await page.evaluate(
        ([name, detail]) =>
          (window as unknown as { fakeHost: HostState }).fakeHost.listeners[name as string]!.forEach((listener) =>
            listener(detail),
          ),
        [event, data],
      )
    },
  }
}
