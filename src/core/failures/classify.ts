/*
 * Turns whatever was thrown into one NormalizedError record. normalizeError reads status, code,
 * message and headers, runs a set of tests on them, lets kindOf settle on one kind, and takes
 * title, severity, surface and words from the `rules` entry of that kind. A write whose answer was
 * lost overrides title and words, since it may have been saved. `readable` attaches the record to
 * the error itself, and `isReadable` finds it there later, so a failure keeps its first
 * classification and at most gets another title.
 */
import { isRecord } from '@/core/values/shapes'
import { refusedCode, unusableCode } from '@/core/requests/replies'
import { hideAuth } from './errorReports'
import { extractErrorMessage } from './readableText'

/**
 * Each kind needs an entry in `rules`, which the Record type there enforces, and a place in the
 * order of kindOf.
 */
export type FailureKind =
  | 'canceled'
  | 'timeout'
  | 'network'
  | 'cloudflare'
  | 'auth'
  | 'not_found'
  | 'validation'
  | 'rate_limit'
  | 'server'
  | 'client'
  | 'unknown'
export type Surface = 'toast' | 'banner' | 'modal'

/** A failure in the classified form that the whole client uses. */
export interface NormalizedError {
  kind: FailureKind
  status: number | null
  code: string
  method: string
  endpoint: string
  requestId: string
  /** The request id ("ray id") given by the proxy network in front of the services. */
  cfRay: string
  title: string
  /** The sentence shown to people. */
  userMessage: string
  serverMessage: string
  /** For support, behind "Show Details". */
  technicalDetails: string
  severity: 'low' | 'medium' | 'high'
  isCloudflare: boolean
  isNetwork: boolean
  isTimeout: boolean
  isCanceled: boolean
  isWrite: boolean
  /** A write whose answer never came, or was unreadable: it may have been saved. */
  isUnconfirmed: boolean
  /**
   * Follows from the kind alone and says nothing about whether a write was saved; `isUnconfirmed`
   * does.
   */
  isRetryable: boolean
  /**
   * True for severity 'high', which the rules give to `cloudflare` and `server`.
   * `shouldOfferTicket` has the same value.
   */
  isSevere: boolean
  surfaceHint: Surface
  shouldOfferTicket: boolean
  /**
   * Holds the path without host and query, so the same failure at `/stock?x=1` and `/stock?x=2`
   * gives the same key.
   */
  dedupeKey: string
  source: string
  originalError: unknown
}

interface KindRule {
  title: string
  severity: NormalizedError['severity']
  surface: Surface
  retryable?: boolean
  /** Fixed words, or what to say when the server gave none. */
  says?: string
  fallback?: string
}

/** A script of the client that didn't arrive. No service was asked, and asking again brings nothing. */
export const missingPart = 'MISSING_PART'

const somethingWrong = 'Something went wrong. Please try again.'

/**
 * Where a rule has `says`, the server's message is left out of the user's sentence. `server` has
 * neither `says` nor `fallback`: wordsFor makes up a sentence with the status for it.
 */
const rules: Record<FailureKind, KindRule> = {
  canceled: { title: 'An Error Occurred', severity: 'medium', surface: 'toast', says: 'The request was canceled.' },
  timeout: {
    title: 'Service Unavailable',
    severity: 'medium',
    surface: 'banner',
    retryable: true,
    says: 'Connection timed out. Please try again.',
  },
  network: {
    title: 'Service Unavailable',
    severity: 'medium',
    surface: 'banner',
    retryable: true,
    says: 'Unable to reach the service. Please check your internet connection and try again.',
  },
  cloudflare: {
    title: 'Service Unavailable',
    severity: 'high',
    surface: 'modal',
    retryable: true,
    says: 'Service is temporarily unavailable. Please try again in a moment.',
  },
  auth: { title: 'Access Error', severity: 'medium', surface: 'toast', fallback: somethingWrong },
  not_found: {
    title: 'Resource Not Found',
    severity: 'low',
    surface: 'toast',
    says: 'Failed to connect to server (URL not found).',
  },
  validation: {
    title: 'Validation Error',
    severity: 'low',
    surface: 'toast',
    fallback: 'Some input values are invalid. Please review and try again.',
  },
  rate_limit: {
    title: 'Rate Limit Reached',
    severity: 'medium',
    surface: 'toast',
    retryable: true,
    says: 'Too many requests. Please wait a moment before trying again.',
  },
  server: { title: 'Server Error', severity: 'high', surface: 'modal', retryable: true },
  client: { title: 'An Error Occurred', severity: 'low', surface: 'toast', fallback: somethingWrong },
  unknown: { title: 'An Error Occurred', severity: 'medium', surface: 'toast', fallback: somethingWrong },
}

/**
 * Any of these counts as a gateway failure without a look at headers or body. 500 is not among
 * them, so it needs a sign of the network in front to count as one.
 */
const gatewayStatuses = [502, 503, 504, 520, 521, 522, 523, 524, 525, 526, 530]
/** The gateway passed the request on, and then gave up on the answer. */
const answerLostStatuses = [502, 504, 520, 524]
const checkFirst = 'This may have been saved all the same: please check before you try again.'

/** A failure that has its words: a sentence for people, and the classified record behind it. */
export interface ReadableError extends Error {
  normalizedError: NormalizedError
}

/**
 * A plain object that has a `normalizedError` doesn't pass, and the shape of the record isn't
 * checked.
 */
export function isReadable(error: unknown): error is ReadableError {
  return error instanceof Error && 'normalizedError' in error
}

/** Gives a failure its words where it happens, so that whoever tells it needn't know where it came from. */
export function readable(error: Error, title?: string): ReadableError {
  // A record that is there already is kept: `readable` overwrites the message, so a second
  // classification would read the sentence for people in place of the original text.
  const normalizedError = isReadable(error) ? error.normalizedError : normalizeError(error, { title: defaultTitle })
  const named = { ...normalizedError, title: nameFor(normalizedError.isUnconfirmed, title, normalizedError.title) }
  // Changes the given error in place of wrapping it, so its code, response and identity stay as
  // they were.
  return Object.assign(error, { normalizedError: named, message: named.userMessage })
}

export const defaultTitle = 'An Error Occurred'

/** Nobody may call a write failed whose answer was lost. */
export function nameFor(isUnconfirmed: boolean, given: string | undefined, usual: string): string {
  // A given title of blanks counts as none. An unconfirmed write ignores the given title, so "Not
  // saved" can't appear over something that may have been saved.
  return isUnconfirmed ? 'Not Confirmed' : given?.trim() || usual
}

/** Turns whatever failed into one classified record. Shows nothing and never fails. */
export function normalizeError(
  error: unknown,
  { title: givenTitle, source = 'request' }: { title?: string; source?: string } = {},
): NormalizedError {
  const failure = isRecord(error) || error instanceof Error ? (error as FailedRequest) : {}
  const response = failure.response
  // Status 0 becomes null too, so the code below has a single value for "no reply".
  const status = response?.status || null
  // "This order was canceled" says nothing about the request, where it comes from the service. The client's own sentences
  // repeat such words too, and name their cause.
  const isRefusal = failure.code === refusedCode
  const isWorded = isRefusal || (failure.cause !== undefined && !failure.config)
  // Emptying the message switches off just the text patterns in the tests below; codes and the
  // status still count.
  const message = typeof failure.message === 'string' && !isWorded ? failure.message : ''
  // A refusal is described by its own message, so its body is skipped. Where there is no message,
  // the thrown value itself is read, which lets a thrown string give its words.
  const serverMessage =
    extractErrorMessage(isRefusal ? null : response?.data) || extractErrorMessage(failure.message ?? error)
  // The address goes through hideAuth here, before the details and the dedupe key are built from
  // it.
  const request = {
    status,
    code: failure.code ?? '',
    method: (failure.config?.method ?? '').toUpperCase(),
    endpoint: hideAuth(failure.config?.url ?? ''),
    requestId: header(response?.headers, 'x-request-id'),
    cfRay: header(response?.headers, 'cf-ray'),
  }
  // Several of these can hold at once: status 504 with the message "Gateway timeout" sets both
  // isTimeout and isCloudflare. The record keeps both flags, while kindOf picks 'timeout'.
  const tests = {
    isCanceled: failure.__CANCEL__ === true || request.code === 'ERR_CANCELED' || /canceled/i.test(message),
    isTimeout:
      request.code === 'ECONNABORTED' || request.code === 'ETIMEDOUT' || status === 408 || /timeout/i.test(message),
    isNetwork: false,
    isCloudflare: isGatewayFailure(status, response, request.cfRay, serverMessage),
  }
  // Set afterwards because it depends on isCanceled. A status means that a reply arrived, so it
  // rules this out.
  tests.isNetwork =
    !status &&
    !tests.isCanceled &&
    (request.code === 'ERR_NETWORK' || /network error|failed to fetch|load failed|internet/i.test(message))

  const kind = kindOf(status, tests)
  const rule = rules[kind]
  // With a status, the list decides: 504 counts as lost, 503 does not. Without one, a network
  // failure or a timeout does, but a canceled request doesn't.
  const isAnswerLost = status ? answerLostStatuses.includes(status) : kind === 'network' || kind === 'timeout'
  // A failure without a config counts as no write. Only an explicit `hasLeft: false` says that the
  // request was never sent, which rules out that it was saved.
  const { isWrite = false, hasLeft = true } = failure.config ?? {}
  const isUnconfirmed = isWrite && hasLeft && (isAnswerLost || request.code === unusableCode)
  // A write that ends in 504 reads "No answer came from the service. This may have been saved all
  // the same…". After an unreadable answer the server message stands in front instead.
  const userMessage = isUnconfirmed
    ? `${isAnswerLost ? 'No answer came from the service.' : serverMessage} ${checkFirst}`
    : (rule.says ?? wordsFor(kind, status, serverMessage, rule.fallback))
  const title = nameFor(isUnconfirmed, givenTitle, rule.title)
  const isSevere = rule.severity === 'high'

  return {
    kind,
    ...request,
    title,
    userMessage,
    serverMessage,
    technicalDetails: technicalDetails({ kind, source, serverMessage, ...request }),
    severity: rule.severity,
    ...tests,
    isWrite,
    isUnconfirmed,
    isRetryable: rule.retryable === true,
    isSevere,
    // A warning against booking twice must not fade away like a toast.
    surfaceHint: isUnconfirmed && rule.surface === 'toast' ? 'banner' : rule.surface,
    shouldOfferTicket: isSevere,
    dedupeKey: [
      kind,
      status ?? 'na',
      request.code || 'na',
      request.method || 'na',
      pathOf(request.endpoint),
      cut(userMessage, 120),
    ].join('|'),
    source,
    originalError: error,
  }
}

interface FailedRequest {
  message?: unknown
  cause?: unknown
  code?: string
  __CANCEL__?: boolean
  config?: { method?: string; url?: string; isWrite?: boolean; hasLeft?: boolean }
  response?: { status?: number; data?: unknown; headers?: Record<string, unknown> }
}

/**
 * The order matters where several tests hold. 'cloudflare' comes before the statuses, so a 403
 * from the network in front isn't taken for missing rights. A status below 400 gives 'unknown',
 * and one such as 409 falls through to 'client'.
 */
function kindOf(
  status: number | null,
  tests: Pick<NormalizedError, 'isCanceled' | 'isTimeout' | 'isNetwork' | 'isCloudflare'>,
): FailureKind {
  if (tests.isCanceled) return 'canceled'
  if (tests.isTimeout) return 'timeout'
  if (tests.isNetwork) return 'network'
  if (tests.isCloudflare) return 'cloudflare'
  if (!status || status < 400) return 'unknown'
  if (status === 401 || status === 403) return 'auth'
  if (status === 404) return 'not_found'
  if (status === 400 || status === 422) return 'validation'
  if (status === 429) return 'rate_limit'
  return status >= 500 ? 'server' : 'client'
}

/**
 * For 'server', an empty message, a bare `{}` or the mention of an HTML error page is replaced by
 * a sentence with the status; other kinds show any message that isn't empty.
 */
function wordsFor(kind: FailureKind, status: number | null, serverMessage: string, fallback = somethingWrong): string {
  if (kind !== 'server') return serverMessage || fallback
  const useless = !serverMessage || /^\{\}$|html error page/i.test(serverMessage)
  return useless ? `A server error occurred (HTTP ${status}). Please try again.` : serverMessage
}

function isGatewayFailure(
  status: number | null,
  response: FailedRequest['response'],
  cfRay: string,
  serverMessage: string,
): boolean {
  if (status && gatewayStatuses.includes(status)) return true
  const fromEdge = cfRay !== '' || /cloudflare/i.test(header(response?.headers, 'server'))
  const text = typeof response?.data === 'string' ? response.data : ''
  // Signs of the network in front aren't enough alone. A 403 with `Server: cloudflare` and the
  // body "No rights" stays 'auth'; with a page that names cloudflare it becomes a gateway failure,
  // as does any status from 500 up.
  return fromEdge && ((status ?? 0) >= 500 || /cloudflare/i.test(text + serverMessage))
}

/**
 * `name` must be given in lower case, since the keys are lowered before they are compared. A
 * missing or empty header gives ''.
 */
function header(headers: Record<string, unknown> | undefined, name: string): string {
  if (!headers) return ''
  const key = name in headers ? name : Object.keys(headers).find((other) => other.toLowerCase() === name)
  return key && headers[key] ? String(headers[key]) : ''
}

function technicalDetails(
  facts: Pick<
    NormalizedError,
    'kind' | 'source' | 'status' | 'code' | 'method' | 'endpoint' | 'requestId' | 'cfRay' | 'serverMessage'
  >,
): string {
  const lines = [
    ['Category', facts.kind],
    ['Source', facts.source],
    ['HTTP Status', facts.status],
    ['Error Code', facts.code],
    ['Method', facts.method],
    ['Endpoint', facts.endpoint],
    ['Request ID', facts.requestId],
    ['Cloudflare Ray', facts.cfRay],
    ['Server Message', facts.serverMessage],
    ['Page', pageAddress()],
  ]
  // Facts without a value get no line, so a failure without a reply shows no "HTTP Status".
  return cut(
    lines
      .filter(([, value]) => value)
      .map(([label, value]) => `${label}: ${value}`)
      .join('\n'),
    2200,
  )
}

/** The page's address without a sign-in record. */
export function pageAddress(): string {
  return hideAuth(window.location.href)
}

function pathOf(endpoint: string): string {
  if (!endpoint) return 'unknown'
  try {
    // A relative address is resolved against the page. One that can't be parsed is cut at its
    // question mark instead.
    return new URL(endpoint, window.location.href).pathname
  } catch {
    return endpoint.split('?')[0] || 'unknown'
  }
}

/**
 * The dots come on top of the limit: a limit of 120 can give 123 characters.
 */
export function cut(text: string, limit: number): string {
  return text.length > limit ? `${text.slice(0, limit)}...` : text
}
