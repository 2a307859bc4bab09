import { isRecord } from '@/core/values/shapes'
import { resetLoading } from '@/core/messages/loading'
import { stripMimeType } from '@/core/values/base64'
import { normalizeError, type NormalizedError, type Surface } from './classify'
import { ErrorUxPresenter, type NoticeAction } from './present'
import { extractErrorMessage } from './readableText'
import {
  buildTicketDescription,
  captureScreenDataUrl,
  createSupportTicketFromNormalized,
  requestSupportContact,
} from './supportTicket'

export interface FailureOptions {
  source?: string
  surface?: Surface
  dedupeKey?: string
  actions?: NoticeAction[]
  /** Runs the failed work again; "Retry" is offered only with it. */
  onRetry?: () => unknown
  /** False keeps the loading overlay as it is. */
  clearGlobalLoader?: boolean
  skipPresentation?: boolean
  /** Resolve with the classified failure instead of failing. */
  suppressThrow?: boolean
}

/** What `tomcatError` fails with: a sentence for people, and the classified failure behind it. */
export interface ReadableError extends Error {
  normalizedError: NormalizedError
  originalError: unknown
  userAction: string
}

/** The failure path of every request: classify, show once, act on the answer, fail with a readable error. */
export const errorHandler = {
  throwNotFound: () => 'Failed to connect to server (URL not found).',
  throwTimeOut: () => 'Connection timed out. Please try again.',
  escapeHtml,
  extractErrorMessage,
  normalizeError,
  franchiseLoginError: (error: unknown) =>
    normalizeError(error, { title: 'Login Failed', source: 'login' }).userMessage,
  captureScreenDataUrl,
  stripMimeType: (value: unknown) => (typeof value === 'string' ? stripMimeType(value) : value),
  requestSupportContact,
  buildTicketDescription,
  createSupportTicketFromNormalized,
  tomcatError,
  customerTrellanError: tomcatError,
}

/** Waits for the user's answer before it ends, so no clean-up may depend on it. `withFailureNotice` doesn't wait. */
export async function tomcatError(
  error: unknown,
  silent = false,
  title = 'An Error Occurred',
  options: FailureOptions = {},
): Promise<NormalizedError> {
  const { record, answered } = beginFailure(error, silent, title, isRecord(options) ? (options as FailureOptions) : {})
  const userAction = await answered
  if (options?.suppressThrow) return record
  throw readableError(record, userAction)
}

/**
 * Wraps a request of a store action: a failure is shown and the action fails at once with a readable error, while the
 * notice stays on the screen for as long as it takes.
 *
 *     return withFailureNotice(get(franchise`stock/${db}/${plu}`), 'Could not load the item')
 */
export async function withFailureNotice<Result>(
  request: Promise<Result>,
  title?: string,
  options: FailureOptions = {},
): Promise<Result> {
  try {
    return await request
  } catch (error) {
    if (wasShown(error)) throw error
    throw readableError(beginFailure(error, false, title ?? 'An Error Occurred', options).record, 'dismiss')
  }
}

/** For loads that nobody asked for and whose place on the screen tells of a failure, too: `withFailureNotice(request, undefined, inBackground)`. */
export const inBackground: FailureOptions = { surface: 'toast' }

/** As `withFailureNotice`, but the action then ends without a result instead of failing. */
export async function orFailureNotice<Result>(
  request: Promise<Result>,
  title?: string,
  options: FailureOptions = {},
): Promise<Result | undefined> {
  try {
    return await withFailureNotice(request, title, options)
  } catch {
    return undefined
  }
}

/** For requests whose caller tells the failure in a place of its own, such as inside the dialog that is open. */
export function toldByCaller<Result>(request: Promise<Result>): Promise<Result> {
  return withFailureNotice(request, undefined, { skipPresentation: true })
}

/** The failure as a dialog that stays open tells it: `work: (values) => save(values).catch(requestFailed)`. */
export function requestFailed(error: unknown): Promise<never> {
  return Promise.reject(new Error(`Request failed: ${failureText(error)}`))
}

/** The failure went through the presenter already: whoever catches it shows nothing more. */
export function wasShown(error: unknown): error is ReadableError {
  return error instanceof Error && 'normalizedError' in error
}

/** The service answered and refused; any other failure says nothing about what was asked. */
export function wasRefused(error: unknown): boolean {
  const status = failedStatus(error)
  return status !== null && status < 500
}

export function failedStatus(error: unknown): number | null {
  return (wasShown(error) ? error.normalizedError : normalizeError(error)).status
}

/** The sentence for a message of one's own, such as the failure text in a list; `otherwise` when the failure says nothing. */
export function failureText(error: unknown, otherwise?: string): string {
  if (wasShown(error)) return error.message
  return otherwise && !(error as Error | null)?.message ? otherwise : normalizeError(error).userMessage
}

function beginFailure(error: unknown, silent: boolean, title: string, options: FailureOptions) {
  const record = normalizeError(error, { title, source: options.source })
  if (options.clearGlobalLoader !== false) resetLoading()
  const quiet = silent || options.skipPresentation || record.isCanceled
  const answered = quiet ? Promise.resolve('dismiss') : presentAndAct(record, options)
  return { record, answered }
}

async function presentAndAct(record: NormalizedError, options: FailureOptions): Promise<string> {
  const { surface, dedupeKey, actions, onRetry } = options
  const { action } = await ErrorUxPresenter.present(record, {
    title: record.title,
    surface,
    dedupeKey,
    actions,
    canRetry: Boolean(onRetry),
  })
  if (action === 'create_ticket' && record.shouldOfferTicket)
    await createSupportTicketFromNormalized(record, record.title)
  if (action === 'retry') {
    try {
      await onRetry?.()
    } catch (error) {
      console.error('Retry callback failed', error)
    }
  }
  return action
}

function readableError(record: NormalizedError, userAction: string): ReadableError {
  const error = new Error(record.userMessage || 'An unexpected error occurred.')
  return Object.assign(error, { normalizedError: record, originalError: record.originalError, userAction })
}

function escapeHtml(value: unknown): unknown {
  if (value === null || value === undefined || value === '') return value
  const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }
  return String(value).replace(/[&<>"']/g, (char) => entities[char]!)
}
