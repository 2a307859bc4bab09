import type { LocalNotificationSchema } from '@capacitor/local-notifications'
import { messageOf } from '@/core/failures/messageOf'
import { isDesktopShell, isPhoneWrapper } from './host'
import { openUrl } from '@/core/navigation/links/links'

export interface NotificationRequest {
  title?: string
  body?: string
  /** Address of a picture. */
  icon?: string
  /** Browser: no sound. */
  silent?: boolean
  /** Browser: replaces an earlier notification with the same tag. */
  tag?: string
  data?: unknown
  /** Browser: stays until the user acts. */
  requireInteraction?: boolean
  /** Browser: opens when the notification is pressed. */
  onClickUrl?: string
  scheduleAt?: Date | string
  /** The remaining options apply to phones only. */
  id?: number
  largeIcon?: string
  smallIcon?: string
  channelId?: string
  actionTypeId?: string
  extra?: unknown
}

export interface NotificationResult {
  ok: boolean
  /** "unsupported", or the permission that stopped it. */
  reason?: string
  error?: string
  via?: 'ipc'
  /** Set when a timer in this page is used because the host can't schedule notifications. */
  emulated?: boolean
  value?: unknown[]
}

export interface PermissionStatus {
  /** The host's own word, such as "granted", "denied" or "default", else "unsupported" or "error". */
  status: string
  error?: string
}

const channel = {
  id: 'default_high',
  name: 'Default (High)',
  description: 'General notifications',
  importance: 4,
  visibility: 1,
} as const
/** The longest delay that `setTimeout` accepts; a longer one would fire immediately. */
const longestTimer = 2 ** 31 - 1
const defaultIcon = () => new URL('assets/icon.png', document.baseURI).href
const unsupported: NotificationResult = { ok: false, reason: 'unsupported' }

/**
 * Notifications of the system, in whichever host the client runs. No method throws: failures are reported in the
 * result.
 */
export const notificationService = {
  init,
  requestPermission,
  getPermissionStatus,
  ensurePermission: async () => {
    const current = await getPermissionStatus()
    return current.status === 'granted' ? current : requestPermission()
  },
  areEnabled: async () => (await requestPermission()).status === 'granted',
  show,
  schedule,
  cancel: (id: number) => onPhone(({ LocalNotifications }) => LocalNotifications.cancel({ notifications: [{ id }] })),
  getPending,
}

/** Creates the phone's notification channel, and asks for permission if the user hasn't decided yet. */
async function init(): Promise<NotificationResult> {
  if (isPhoneWrapper()) {
    await onPhone(async ({ LocalNotifications }) => {
      const { display } = await LocalNotifications.checkPermissions()
      if (display !== 'granted') await LocalNotifications.requestPermissions()
    })
    await onPhone(({ LocalNotifications }) => LocalNotifications.createChannel(channel))
  } else {
    await webPermission()
  }
  return { ok: true }
}

async function requestPermission(): Promise<PermissionStatus> {
  if (isPhoneWrapper()) return phonePermission('requestPermissions')
  return { status: await webPermission() }
}

async function getPermissionStatus(): Promise<PermissionStatus> {
  if (isPhoneWrapper()) return phonePermission('checkPermissions')
  return { status: 'Notification' in window ? Notification.permission : 'unsupported' }
}

async function show(title: string, request: NotificationRequest = {}): Promise<NotificationResult> {
  const { body = '', icon = defaultIcon(), silent, tag, data, requireInteraction, onClickUrl } = request
  if (isPhoneWrapper()) return scheduleOnPhone({ ...request, title, extra: data, scheduleAt: undefined })
  try {
    if (isDesktopShell() && window.shellBridge?.notify) {
      await window.shellBridge.notify({ title: title || '', body, icon })
      return { ok: true, via: 'ipc' }
    }
    const permission = await webPermission()
    if (permission !== 'granted') return { ok: false, reason: permission }
    const notification = new Notification(title, { body, icon, silent, tag, data, requireInteraction })
    if (onClickUrl) notification.onclick = () => openUrl(new URL(onClickUrl, location.href).href)
    return { ok: true }
  } catch (error) {
    return failed(error)
  }
}

async function schedule(request: NotificationRequest): Promise<NotificationResult> {
  if (isPhoneWrapper()) return scheduleOnPhone(request)
  const { title = '', scheduleAt } = request
  if (!scheduleAt) return show(title, request)
  const delay = new Date(scheduleAt).getTime() - Date.now()
  setTimeout(() => void show(title, request), Math.min(Math.max(0, delay), longestTimer))
  return { ok: true, emulated: true }
}

async function getPending(): Promise<NotificationResult> {
  let value: unknown[] = []
  const result = await onPhone(
    async ({ LocalNotifications }) => (value = (await LocalNotifications.getPending()).notifications),
  )
  return result.ok ? { ok: true, value } : result
}

async function scheduleOnPhone(request: NotificationRequest): Promise<NotificationResult> {
  const {
    title = '',
    body = '',
    icon,
    largeIcon = icon,
    smallIcon = 'ic_stat_notify',
    channelId = channel.id,
    actionTypeId,
    extra,
    scheduleAt,
  } = request
  const id = request.id ?? Math.trunc(Date.now() % 1_000_000_000)
  const at = scheduleAt ? new Date(scheduleAt) : new Date()
  const notification: LocalNotificationSchema = {
    id,
    title,
    body,
    schedule: { at },
    smallIcon,
    largeIcon,
    channelId,
    actionTypeId,
    extra,
  }
  return onPhone(({ LocalNotifications }) => LocalNotifications.schedule({ notifications: [notification] }))
}

type PhoneNotifications = typeof import('@capacitor/local-notifications')

async function onPhone(work: (plugin: PhoneNotifications) => Promise<unknown>): Promise<NotificationResult> {
  try {
    const plugin = await phoneNotifications()
    if (!plugin) return unsupported
    await work(plugin)
    return { ok: true }
  } catch (error) {
    return failed(error)
  }
}

async function phonePermission(operation: 'checkPermissions' | 'requestPermissions'): Promise<PermissionStatus> {
  let status = ''
  const { ok, reason, error } = await onPhone(
    async ({ LocalNotifications }) => (status = (await LocalNotifications[operation]()).display),
  )
  return ok ? { status } : { status: reason ?? 'error', error }
}

/** Null outside the phone, and where the installed wrapper can't notify. */
async function phoneNotifications(): Promise<PhoneNotifications | null> {
  if (!isPhoneWrapper()) return null
  const [{ Capacitor }, plugin] = await Promise.all([
    import('@capacitor/core'),
    import('@capacitor/local-notifications'),
  ])
  return Capacitor.isPluginAvailable('LocalNotifications') ? plugin : null
}

/** Asks the user only while they haven't decided. */
async function webPermission(): Promise<string> {
  if (!('Notification' in window)) return 'unsupported'
  if (Notification.permission !== 'default') return Notification.permission
  return Notification.requestPermission().catch(() => 'error')
}

function failed(error: unknown): NotificationResult {
  return { ok: false, error: messageOf(error) }
}
