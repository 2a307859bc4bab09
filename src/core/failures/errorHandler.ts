import { isEmpty, isRecord } from '@/core/values/shapes'
import { resetLoading } from '@/core/messages/loading'
import { showWarning } from '@/core/messages/messages'
import { stripMimeType } from '@/core/values/base64'
import {
  defaultTitle,
  isReadable,
  missingPart,
  nameFor,
  normalizeError,
  readable,
  type NormalizedError,
  type ReadableError,
  type Surface,
} from './classify'
import { ErrorUxPresenter, type NoticeAction } from './present'
import { messageOf } from './messageOf'
import { extractErrorMessage } from './readableText'
import { buildTicketDescription } from './support/supportRequest'
import type { ContactRequest } from './support/supportTicket'
import { markTold, wasTold } from './told'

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

/** What `tomcatError` fails with. */
export interface AnsweredError extends ReadableError {
  originalError: unknown
  userAction: string
}

/** Few failures end in a ticket, so what raises it loads with the first. */
const supportTicket = () => import('./support/supportTicket')

/** The failure path of every request: classify, show once, act on the answer, fail with a readable error. */
export const errorHandler = {
  throwNotFound: () => 'Failed to connect to server (URL not found).',
  throwTimeOut: () => 'Connection timed out. Please try again.',
  escapeHtml,
  extractErrorMessage,
  normalizeError,
  franchiseLoginError: (error: unknown) =>
    normalizeError(error, { title: 'Login Failed', source: 'login' }).userMessage,
  captureScreenDataUrl: async () => (await supportTicket()).captureScreenDataUrl(),
  stripMimeType: (value: unknown) => (typeof value === 'string' ? stripMimeType(value) : value),
  requestSupportContact: async (request?: ContactRequest) => (await supportTicket()).requestSupportContact(request),
  buildTicketDescription,
  createSupportTicketFromNormalized: async (record: NormalizedError, title?: string) =>
    (await supportTicket()).createSupportTicketFromNormalized(record, title),
  tomcatError,
  customerTrellanError: tomcatError,
}

/** Waits for the user's answer before it ends, so no clean-up may depend on it. `tellFailure` doesn't wait. */
export async function tomcatError(
  error: unknown,
  silent = false,
  title?: string,
  given: FailureOptions = {},
): Promise<NormalizedError> {
  const options: FailureOptions = isRecord(given) ? given : {}
  const record = classify(error, title, options)
  const isQuiet = silent || options.skipPresentation || record.isCanceled
  const isRepeat = wasTold(error)
  markTold(error)
  if (options.clearGlobalLoader !== false) resetLoading()
  const userAction = isQuiet ? 'dismiss' : isRepeat ? 'deduped' : await presentAndAct(record, options)
  if (options.suppressThrow) return record
  const failure = answeredError(record, userAction)
  markTold(failure)
  throw failure
}

/** Tells a caught failure, unless it was told already. `useAction` does this for a press. */
export function tellFailure(error: unknown, title?: string, options: FailureOptions = {}): void {
  if (!needsNoNotice(error)) void tomcatError(error, false, title, { ...options, suppressThrow: true })
}

/** Names what failed, for whoever tells it: `titled(getRecord(…), 'Could not load the item')`. */
export async function titled<Result>(request: Promise<Result>, title: string): Promise<Result> {
  try {
    return await request
  } catch (error) {
    throw isSlip(error) ? error : readable(error as Error, title)
  }
}

/** For an action that ends without a result in place of failing: it tells the failure itself. */
export async function orFailureNotice<Result>(request: Promise<Result>, title?: string): Promise<Result | undefined> {
  try {
    return await request
  } catch (error) {
    if (isSlip(error)) throw error
    tellFailure(error, title)
    return undefined
  }
}

/** A slip in our own code, which is reported and told as such. */
export const isSlip = (error: unknown) => error instanceof TypeError || error instanceof ReferenceError

/**
 * The reload that follows a write inside an action. It never fails, or the next press would write a second time.
 *
 *     await afterWrite(dispatch('getAllCurrencies'))
 */
export async function afterWrite<Result>(reload: Promise<Result>): Promise<Result | undefined> {
  try {
    return await reload
  } catch (error) {
    markTold(error)
    showWarning('The change was saved, but what is shown could not be brought up to date.')
    return undefined
  }
}

/**
 * For a load that nobody asked for and that the screen can do without: its failure is only logged.
 *
 *     void quietly(dispatch('getZraSupportedCountries'))
 */
export async function quietly<Result>(load: Promise<Result>): Promise<Result | undefined> {
  try {
    return await load
  } catch (error) {
    markTold(error)
    console.warn('A request in the background failed:', messageOf(error))
    return undefined
  }
}

/** The service answered and refused; any other failure says nothing about what was asked. */
export function wasRefused(error: unknown): boolean {
  const status = failedStatus(error)
  return status !== null && status < 500
}

/** A write whose answer never came: it may have been saved, so no message may say that it wasn't. */
export function isUnconfirmed(error: unknown): boolean {
  return classify(error).isUnconfirmed
}

/** For a service that says "there is none" with 404: `request.catch(nullIfNotFound)`. */
export function nullIfNotFound(error: unknown): null {
  if (failedStatus(error) !== 404) throw error
  markTold(error)
  return null
}

export function failedStatus(error: unknown): number | null {
  return classify(error).status
}

/** The record that the service answered a failed request with; empty where it sent none. */
export function failedReply(error: unknown): Record<string, unknown> {
  const reply = (error as { response?: { data?: unknown } } | null)?.response?.data
  return isRecord(reply) ? reply : {}
}

/**
 * The sentence for a place of one's own, such as a list or a dialog; `otherwise` when the failure says nothing. Taking it
 * counts as telling the failure, so no notice follows. For the console there is `messageOf`.
 */
export function tellInPlace(error: unknown, otherwise?: string): string {
  const { userMessage } = classify(error)
  markTold(error)
  return otherwise && !(error as Error | null)?.message ? otherwise : userMessage
}

const codeOf = (error: unknown) => (error as { code?: string } | null)?.code

/** Whoever called the work off knows that it didn't go on. */
export const isCalledOff = (error: unknown) => codeOf(error) === 'ERR_CANCELED'

/** The message of a write without an employee stands already. */
export function needsNoNotice(error: unknown): boolean {
  return wasTold(error) || isCalledOff(error) || codeOf(error) === 'SALES_WRITE_USER_REQUIRED'
}

function classify(error: unknown, title?: string, { source }: FailureOptions = {}): NormalizedError {
  if (!isReadable(error)) return normalizeError(error, { title: title ?? defaultTitle, source })
  const { normalizedError } = error
  return { ...normalizedError, title: nameFor(normalizedError.isUnconfirmed, title, normalizedError.title) }
}

const reloadActions: NoticeAction[] = [
  { id: 'reload', label: 'Reload', variant: 'primary' },
  { id: 'dismiss', label: 'Dismiss' },
]

async function presentAndAct(record: NormalizedError, options: FailureOptions): Promise<string> {
  const { surface, dedupeKey, actions, onRetry } = options
  const isPartMissing = record.code === missingPart
  const { action } = await ErrorUxPresenter.present(record, {
    title: record.title,
    surface: isPartMissing ? 'modal' : surface,
    dedupeKey,
    actions: isPartMissing ? reloadActions : actions,
    canRetry: Boolean(onRetry),
  })
  if (action === 'reload') window.location.reload()
  if (action === 'create_ticket' && record.shouldOfferTicket)
    await errorHandler.createSupportTicketFromNormalized(record, record.title)
  if (action === 'retry') {
    try {
      await onRetry?.()
    } catch (error) {
      console.error('Retry callback failed', error)
    }
  }
  return action
}

function answeredError(record: NormalizedError, userAction: string): AnsweredError {
  const error = new Error(record.userMessage || 'An unexpected error occurred.')
  return Object.assign(error, { normalizedError: record, originalError: record.originalError, userAction })
}

function escapeHtml(value: unknown): unknown {
  if (isEmpty(value)) return value
  const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }
  return String(value).replace(/[&<>"']/g, (char) => entities[char]!)
}
