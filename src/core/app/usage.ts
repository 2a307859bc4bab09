import type { Router } from 'vue-router'
import { serviceAddress } from '@/core/requests/addresses'
import { merivane, post } from '@/core/requests/http'
import { Storage } from '@/core/storage/storage'

interface UsageEvent {
  app_name: string
  /** What was used; a screen is "page:" and its name. */
  feature: string
  action: string
  user_id: string | null
}

const appKey = 'tessora-core'

let queue: UsageEvent[] = []
let user: string | null = null
let timer = 0

/**
 * Tells the maker which screens are used: gathered and sent twice a minute. It is best effort: what can't be sent is
 * dropped, and nobody ever waits for it.
 */
export const appUsage = {
  setUser: (id: unknown) => {
    user = id ? String(id) : null
  },
  getUser: () => user,
  recordEvent: (feature: string, action?: string) =>
    void post(merivane`usage/record`, usageEvent(feature, action), { as: 'note' }).catch(() => undefined),
  queueEvent: (feature: string, action?: string) => void queue.push(usageEvent(feature, action)),
  recordBatch,
  startBatchTimer,
  stopBatchTimer: () => window.clearInterval(timer),
  getQueueSize: () => queue.length,
  getAppKey: () => appKey,
  getApiBaseUrl: () => `${serviceAddress('merivaneApi')}usage`,
}

/** Counts the screens that employees open, from the first one on. */
export function trackUsage(router: Router): void {
  router.afterEach(async (to, _from, failure) => {
    if (!failure) countPageView(await Storage.getCurrentUser(), to.name)
  })
  appUsage.startBatchTimer()
}

/** Without an employee nothing is counted. */
export function countPageView(
  employee: { UserID?: unknown; id?: unknown; Username?: string } | null | undefined,
  screen: unknown,
): void {
  const id = employee?.UserID || employee?.id
  if (!id || !employee?.Username?.trim()) return
  appUsage.setUser(id)
  if (screen) appUsage.queueEvent(`page:${String(screen)}`)
}

function startBatchTimer(period = 30_000): void {
  window.clearInterval(timer)
  timer = window.setInterval(recordBatch, period)
}

function recordBatch(): void {
  if (queue.length === 0) return
  const events = queue
  queue = []
  post(merivane`usage/record/batch`, events, { as: 'note' }).catch(() => undefined)
}

function usageEvent(feature: string, action = 'view'): UsageEvent {
  return { app_name: appKey, feature, action, user_id: user }
}
