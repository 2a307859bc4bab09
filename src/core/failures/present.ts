/*
 * Decides whether and where a failure is shown, and gives the caller the user's choice as a
 * promise. Canceled failures and repeated reads end early, and a toast resolves at once. A banner
 * or modal goes out as a window event, and its promise stays in `waiting` until an action event
 * with the same id or the timeout settles it. Both maps belong to the module, so all callers share
 * them. The host has to set `__errorUxHostReady` first, or the failure falls back to a toast.
 */
import { ToastService } from '@/core/messages/toasts'
import type { FailureKind, NormalizedError, Surface } from './classify'

export interface NoticeAction {
  id: string
  label: string
  variant?: 'primary' | 'secondary' | 'ghost'
}

/** A failure on its way to the banner or the modal. */
export interface ErrorUxNotice {
  id: string
  surface: 'banner' | 'modal'
  title: string
  message: string
  details: string
  status: number | null
  kind: FailureKind
  severity: NormalizedError['severity']
  requestId: string
  cfRay: string
  actions: NoticeAction[]
  /** Stays until the user acts, or saves what he meant to. */
  sticky: boolean
  isUnconfirmed: boolean
  autoDismissMs: number | null
}

interface PresentOptions {
  title?: string
  surface?: Surface
  dedupeKey?: string
  actions?: NoticeAction[]
  duration?: number
  timeoutMs?: number
  /** The failed work can be retried. */
  canRetry?: boolean
}

interface PresentAnswer {
  action: string
  fallback?: boolean
  timedOut?: boolean
}

/** The presenter and the host component talk through window events, so neither has to import the other. */
export const noticeEvent = 'app-error-ux'
export const noticeActionEvent = 'app-error-ux-action'
export const savedEvent = 'app-saved'

declare global {
  interface Window {
    __errorUxHostReady?: boolean
  }
}

/**
 * In milliseconds. A key shown at 0 is held back at 4000 and shown again at 4500.
 */
const repeatWindow = 4500
/**
 * After two minutes, unless `timeoutMs` says otherwise, the notice counts as dismissed, so that no
 * caller waits forever.
 */
const answerPatience = 120_000
const shownAt = new Map<string, number>()
const waiting = new Map<string, WaitingNotice>()
let isListening = false

/** Ends the banner that says the contrary. One about a lost answer waits until that write was checked. */
export const tellSaved = (wasChecked = false) =>
  window.dispatchEvent(new CustomEvent(savedEvent, { detail: wasChecked }))

export const ErrorUxPresenter = { present }

interface WaitingNotice {
  message: string
  canRetry: boolean
  answer: Promise<PresentAnswer>
  resolve: (answer: PresentAnswer) => void
}

/** Shows a failure once and resolves with what the user chose. A failed write is always shown. */
async function present(
  record: NormalizedError | null | undefined,
  options: PresentOptions = {},
): Promise<PresentAnswer> {
  if (!record || record.isCanceled) return { action: 'ignored' }
  if (!record.isWrite) {
    // The check also records the key. A repeat within the window returns at once, while a failure
    // with another key can still join a standing notice below.
    if (isRepeat(options.dedupeKey ?? record.dedupeKey)) return { action: 'deduped' }
    const standing = noticeFor(record, options)
    // "Retry" is passed on so that each joined caller repeats its own work. Any other choice
    // becomes "deduped": otherwise one press on "Create Ticket" would reach several callers.
    if (standing) return { action: (await standing.answer).action === 'retry' ? 'retry' : 'deduped' }
  }
  const surface = options.surface ?? record.surfaceHint
  if (surface === 'toast') {
    showToast(record, options)
    return { action: 'dismiss' }
  }
  if (!window.__errorUxHostReady) {
    showToast(record, options)
    return { action: 'dismiss', fallback: true }
  }
  return announce(record, surface, options)
}

function isRepeat(key: string): boolean {
  if (!key) return false
  const now = Date.now()
  // Forgets keys older than 9000 ms, so that the map doesn't grow with every new message.
  for (const [other, time] of shownAt) if (now - time > 2 * repeatWindow) shownAt.delete(other)
  const last = shownAt.get(key)
  if (last !== undefined && now - last < repeatWindow) return true
  // Repeats that are held back don't renew the time, so a lasting failure shows up again after the
  // window instead of staying silent.
  shownAt.set(key, now)
  return false
}

/** One outage fails many loads with the same words: the notice that waits stands for them all, and so does its "Retry". */
function noticeFor(record: NormalizedError, { canRetry = false }: PresentOptions): WaitingNotice | undefined {
  // `canRetry` has to agree as well: a caller that can retry must not wait on a notice without
  // that button.
  return [...waiting.values()].find(
    (notice) => record.isRetryable && notice.message === record.userMessage && notice.canRetry === canRetry,
  )
}

function showToast(record: NormalizedError, options: PresentOptions): void {
  const { kind } = record
  // The tone is also the name of the toast method: `validation` calls `warning` for 4500 ms,
  // `network` calls `error` for 7000 ms.
  const tone = ['validation', 'client', 'auth'].includes(kind) ? 'warning' : kind === 'not_found' ? 'info' : 'error'
  const duration =
    options.duration ??
    (kind === 'validation' ? 4500 : ['network', 'timeout', 'cloudflare'].includes(kind) ? 7000 : 5500)
  ToastService[tone](record.userMessage, options.title ?? record.title, { duration })
}

function announce(
  record: NormalizedError,
  surface: 'banner' | 'modal',
  options: PresentOptions,
): Promise<PresentAnswer> {
  listenForAnswers()
  // The random part of the id can come out shorter than six characters, so it is padded.
  const notice: ErrorUxNotice = {
    id: `err-${Date.now()}-${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`,
    surface,
    title: options.title ?? record.title,
    message: record.userMessage,
    details: record.technicalDetails,
    status: record.status,
    kind: record.kind,
    severity: record.severity,
    requestId: record.requestId,
    cfRay: record.cfRay,
    actions: options.actions?.length ? options.actions : defaultActions(record, options.canRetry),
    isUnconfirmed: record.isUnconfirmed,
    sticky: surface === 'modal' || record.isRetryable || record.isUnconfirmed,
    autoDismissMs: surface === 'banner' ? 15_000 : null,
  }
  let resolve: WaitingNotice['resolve'] = () => {}
  // A promise runs its callback at once, so `resolve` is already the real one when it is stored in
  // the next step.
  const given = new Promise<PresentAnswer>((answered) => (resolve = answered))
  waiting.set(notice.id, { message: notice.message, canRetry: Boolean(options.canRetry), answer: given, resolve })
  const timer = setTimeout(
    () => answer(notice.id, { action: 'dismiss', timedOut: true }),
    options.timeoutMs ?? answerPatience,
  )
  // Listeners run during this call and may answer in it. The answer listener, the entry in
  // `waiting` and the timer must therefore stand before it.
  window.dispatchEvent(new CustomEvent(noticeEvent, { detail: notice }))
  return given.finally(() => clearTimeout(timer))
}

function defaultActions(record: NormalizedError, canRetry = false): NoticeAction[] {
  const actions: NoticeAction[] = [{ id: 'dismiss', label: 'Dismiss', variant: 'ghost' }]
  if (record.shouldOfferTicket) actions.unshift({ id: 'create_ticket', label: 'Create Ticket', variant: 'secondary' })
  // Put in front last, so the full order is Retry, Create Ticket, Dismiss.
  if (record.isRetryable && canRetry) actions.unshift({ id: 'retry', label: 'Retry', variant: 'primary' })
  return actions
}

function listenForAnswers(): void {
  // Each call would otherwise add a further listener, as the function below is a new one every
  // time.
  if (isListening) return
  isListening = true
  window.addEventListener(noticeActionEvent, (event) => {
    const { id, action } = (event as CustomEvent<{ id: string; action?: string }>).detail
    answer(id, { action: action || 'dismiss' })
  })
}

/**
 * The first answer wins: it removes the entry, so a later click or timeout for the same id finds
 * nothing.
 */
function answer(id: string, given: PresentAnswer): void {
  waiting.get(id)?.resolve(given)
  waiting.delete(id)
}
