import { createApp, reactive } from 'vue'
import ToastContainer from './ToastContainer.vue'
import { settings } from '@/core/requests/settings'
import type { QueuedToast, ToastRequest } from './toastRequest'

/** What is on the screen, oldest first. */
export const toasts = reactive<QueuedToast[]>([])

let container: HTMLElement | null = null
let count = 0

export const ToastService = {
  show,
  info: (message: string, title = 'Information', extra: Partial<ToastRequest> = {}) =>
    show({ message, title, type: 'info', ...extra }),
  success: (message: string, title = 'Success', extra: Partial<ToastRequest> = {}) =>
    show({ message, title, type: 'success', ...extra }),
  warning: (message: string, title = 'Warning', extra: Partial<ToastRequest> = {}) =>
    show({ message, title, type: 'warning', ...extra }),
  error: (message: string, title = 'Error', extra: Partial<ToastRequest> = {}) =>
    show({ message, title, type: 'error', ...extra }),
}

export function removeToast(id: string): void {
  const index = toasts.findIndex((toast) => toast.id === id)
  if (index < 0) return
  const [closed] = toasts.splice(index, 1)
  closed?.onClose?.()
}

function show(request: ToastRequest): string {
  count += 1
  const id = `toast-${count}`
  const toast = { duration: 3000, logoPath: settings.toastLogo, ...request, id }
  try {
    mountContainer()
    toasts.push(toast)
    setTimeout(() => isLost(toast) && showPlain(toast), 500)
  } catch (error) {
    console.error('Toasts can not be drawn:', error)
    showPlain(toast)
  }
  return id
}

/** A small application of its own, so that messages show before, beside and after the client's screens. */
function mountContainer(): void {
  if (container?.isConnected) return
  const element = document.createElement('div')
  document.body.append(element)
  createApp(ToastContainer, { toasts, onClosed: removeToast }).mount(element)
  container = element
}

/** The toast is still queued but not on the page, so rendering it failed. */
function isLost({ id }: QueuedToast): boolean {
  return toasts.some((toast) => toast.id === id) && !container?.querySelector('.toast')
}

/** Last resort: a plain element that needs nothing but the page. */
function showPlain({ title, message, type = 'info', duration }: QueuedToast): void {
  const element = document.createElement('div')
  element.className = `plain-toast ${type}`
  element.setAttribute('role', 'alert')
  element.textContent = [title, message].filter(Boolean).join(': ')
  element.addEventListener('click', () => element.remove())
  document.body.append(element)
  if (duration) setTimeout(() => element.remove(), duration)
}
