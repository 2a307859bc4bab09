import axios, { CanceledError, type AxiosError, type AxiosRequestConfig, type AxiosResponse } from 'axios'
import { readable } from '@/core/failures/classify'
import { tellSaved } from '@/core/failures/present'
import { markStale, refuseIfStopped, untilCalledOff } from '@/core/navigation/waiting/holding'
import { refuseDeletedEmployee } from '@/core/storage/currentSession'
import { refuseIfReplaced } from '@/core/storage/tabSession'
import { toNumber } from '@/core/values/numbers'
import { serviceAddress, type ServiceName } from './addresses'
import { inStore, maySend, noteConfirmed, noteUnconfirmed, type BookingName } from './repeats'
import { faultOf, isNothing, refusedCode, type Expectation, type ReplyFault } from './replies'

/**
 * The one HTTP client. An address is written with the tag of its service, which encodes every value put into it:
 *
 *     getList<StockRow>(franchise`stock/${await storeDB()}/search`, { query: { Description: text } })
 *     getRecord<Supplier>(backOffice`creditor/${await storeDB()}/${code}`)
 *     postForList<Invoice>(backOffice`debtor/${await storeDB()}/invoices`, filter)
 *     put(franchise`supplier/${await storeDB()}/${code}`, supplier)
 *
 * No other text ever becomes an address, so a value can't lead a request elsewhere, and a missing value throws.
 * Every request fails when a web page comes back, and when it is answered with `success` false, unless its caller takes
 * that for an answer and says `ownSuccess`. None goes out while another tab has put its store or employee in the place of
 * this one's.
 */
export const http = axios.create()

http.interceptors.request.use((request) => {
  refuseIfReplaced()
  return request
})

export const onlineSales = service('serverApi')
export const franchise = service('franchiseTomcatApi')
export const franchiseSpring = service('stocklistApi2')
export const franchiseLegacy = service('franchiseApi')
export const backOffice = service('backOfficeTomcatApi')
export const subscription = service('subscriptionTomcatApi')
export const loyalty = service('loyaltyApi')
export const accounting = service('accountingApi')
export const pettyCash = service('qorvPettyCashApi')
export const printing = service('printApi')
export const onlinePrinting = service('onlinePrintServiceApi')
export const analyticsDocuments = service('analyticsDocApi')
export const tickets = service('ticketApi')
export const merivane = service('merivaneApi')
export const paymentGateway = service('gateWayApi')
export const drovixMobile = service('drovixMobileApi')
export const sapAdapter = service('sapAdapterApi')
export const sageAdapter = service('sageAdapterApi')
export const sage300Adapter = service('sage300AdapterApi')
export const storeGroups = service('regApi')
export const bulkInvoicing = service('qorvSoftZephraApi')
export const stockTemplates = service('StockTemplateApi')

declare const tagged: unique symbol
/** A complete address, made by the tag of a service. */
export type Address = string & { [tagged]: true }

type QueryValue = string | number | boolean | null | undefined
type Query = Record<string, QueryValue | QueryValue[]>

export interface RequestOptions extends Expectation {
  /**
   * What the request does, where its verb says otherwise: a search or a sign-in step by POST is a read, a GET that books
   * something is a write. A read ends after a minute. A write has no limit, since giving up invites a second booking.
   * A note is what the client tells a service by itself, such as a login or the release of a lock: nobody waits for it.
   */
  as?: 'read' | 'write' | 'note'
  /**
   * Names what a write books, such as a supplier's invoice. After a lost answer the user is asked before it goes out again,
   * also when an amount or a line was corrected in between.
   */
  books?: BookingName
  query?: object
  headers?: Record<string, string>
  /** Milliseconds until the request counts as failed. */
  timeout?: number
}

/** How several services wrap their answers. */
export interface ServerReplyEnvelope<Data = unknown> {
  success: boolean
  message: string
  data: Data
}

declare module 'axios' {
  interface AxiosRequestConfig {
    isWrite?: boolean
    /** The device was online, so a write without an answer may have been saved all the same. */
    hasLeft?: boolean
  }
}

const readLimit = 60_000
const fileLimit = 300_000
let writesSent = 0
let writesAnswered = 0

/** Counts the writes sent. Work during which the count didn't change can safely be run again. */
export const writeCount = () => writesSent
export const isWriting = () => writesSent > writesAnswered

/** The account is left: answers that are still on their way belong to it, and reach neither a screen nor the device. */
export const refuseLateAnswers = () => void (departures += 1)
let departures = 0

export interface FileReply {
  data: Blob
  headers: Record<string, string>
}

/** A list; anything else fails. With `orEmpty`, an empty reply is an empty list. */
export async function getList<Row>(address: Address, options: RequestOptions = {}): Promise<Row[]> {
  return rowsIn(await get<Row[] | null>(address, { ...options, expect: 'list' }))
}

/** A list, or null where an empty reply says that the last one still holds. */
export async function findList<Row>(address: Address, options: RequestOptions = {}): Promise<Row[] | null> {
  const reply = await get<Row[] | null>(address, { ...options, expect: 'list', orEmpty: true })
  return isNothing(reply) ? null : reply
}

/** A search that sends its filter as a body: a read, like `getList`. */
export async function postForList<Row>(address: Address, body?: unknown, options: RequestOptions = {}): Promise<Row[]> {
  return rowsIn(await post<Row[] | null>(address, body, { as: 'read', ...options, expect: 'list' }))
}

const rowsIn = <Row>(reply: Row[] | null): Row[] => (Array.isArray(reply) ? reply : [])

type RecordOptions<Reply> = RequestOptions & { having?: keyof Reply; orEmpty?: never }

/** A record; anything else fails. For one that can be edited, name its key: `{ having: 'PLU' }`. */
export async function getRecord<Reply>(address: Address, options: RecordOptions<Reply> = {}): Promise<Reply> {
  return get(address, { ...options, expect: 'record' })
}

/** A record, or null where the service answers nothing, or an empty record, for "there is none". */
export async function findRecord<Reply>(address: Address, options: RecordOptions<Reply> = {}): Promise<Reply | null> {
  const reply = await get<Reply>(address, { ...options, expect: 'record', orEmpty: true })
  return isNothing(reply) ? null : reply
}

/** A figure, also when it arrives as text; anything else fails. With `orEmpty`, an empty reply is 0. */
export async function getNumber(address: Address, options: RequestOptions = {}): Promise<number> {
  return toNumber(await get(address, { ...options, expect: 'number' }))
}

/** For flags and texts, and for replies that come in several shapes. */
export async function get<Reply = unknown>(address: Address, options: RequestOptions = {}): Promise<Reply> {
  return send('get', address, undefined, options)
}

export async function post<Reply = unknown>(
  address: Address,
  body?: unknown,
  options: RequestOptions = {},
): Promise<Reply> {
  return send('post', address, body, options)
}

/** For the rare caller that passes the reply's status on. */
export async function postWithStatus<Reply>(address: Address, body: unknown): Promise<{ data: Reply; status: number }> {
  const { data, status } = await checkedResponse<Reply>('post', address, body, {})
  return { data, status }
}

export async function put<Reply = unknown>(
  address: Address,
  body?: unknown,
  options: RequestOptions = {},
): Promise<Reply> {
  return send('put', address, body, options)
}

export async function patch<Reply = unknown>(
  address: Address,
  body?: unknown,
  options: RequestOptions = {},
): Promise<Reply> {
  return send('patch', address, body, options)
}

export async function del<Reply = unknown>(
  address: Address,
  options: RequestOptions & { body?: unknown } = {},
): Promise<Reply> {
  return send('delete', address, options.body, options)
}

/** A document instead of a record. `openResponseFile` hands it to the user. */
export async function getFile(address: Address, options: RequestOptions = {}): Promise<FileReply> {
  return fileReply({ method: 'get' }, address, options)
}

export async function postForFile(address: Address, body: unknown, options: RequestOptions = {}): Promise<FileReply> {
  return fileReply({ method: 'post', data: body }, address, options)
}

/** Marks a step of an address that may be empty: franchise`category/${main}/${optional(sub)}`. */
export function optional(value: Step): OptionalStep {
  return { optional: value }
}

type Step = string | number | null | undefined
type OptionalStep = { optional: Step }

/** The address with a query behind it, for links that the browser opens itself. */
export function withQuery(address: Address, query: object): Address {
  const parameters = queryText(query)
  return (parameters ? `${address}?${parameters}` : address) as Address
}

async function send<Reply>(method: string, address: Address, body: unknown, options: RequestOptions): Promise<Reply> {
  return (await checkedResponse<Reply>(method, address, body, options)).data
}

async function checkedResponse<Reply>(method: string, address: Address, body: unknown, given: RequestOptions) {
  const options = await inStore(given)
  const isWrite = options.as ? options.as !== 'read' : method !== 'get'
  return worded({ method, url: addressOf(address, options), data: body }, options, async (request) => {
    const response = await answered<Reply>(request, options, isWrite, readLimit)
    const fault = faultOf(response.data, options)
    if (fault) throw replyFailure(fault, response)
    return response
  })
}

async function fileReply(request: AxiosRequestConfig, address: Address, options: RequestOptions): Promise<FileReply> {
  const asFile: AxiosRequestConfig = { ...request, url: addressOf(address, options), responseType: 'blob' }
  return worded(asFile, options, async () => {
    const response = await answered<Blob>(asFile, options, options.as === 'write', fileLimit).catch(wordsOfFile)
    const fault = faultOf(await wordsIn(response.data), { ...options, expect: 'document' })
    if (fault) throw replyFailure(fault, response)
    return { data: response.data, headers: response.headers as Record<string, string> }
  })
}

/** Where a document was asked for, the service's own words arrive as a file too. */
async function wordsOfFile(failure: AxiosError): Promise<never> {
  const { response } = failure
  if (response?.data instanceof Blob) response.data = await response.data.text()
  throw failure
}

/** A failure has its words from here on. After a lost answer nobody knows whether the screen still shows what is stored. */
async function worded<Reply>(
  request: AxiosRequestConfig,
  { as, books }: RequestOptions,
  ask: (request: AxiosRequestConfig) => Promise<Reply>,
): Promise<Reply> {
  try {
    const reply = await ask(request)
    noteConfirmed({ ...request, books })
    return reply
  } catch (error) {
    const failure = readable(error as Error)
    if (failure.normalizedError.isUnconfirmed && as !== 'note') {
      noteUnconfirmed({ ...request, books })
      markStale()
    }
    throw failure
  }
}

/** The service's answer, unless the user stops waiting for it: then the request ends like one whose connection broke. */
async function answered<Reply>(
  request: AxiosRequestConfig,
  { as, books, headers, timeout }: RequestOptions,
  isWrite: boolean,
  limit: number,
): Promise<AxiosResponse<Reply>> {
  const sent = { ...request, headers, isWrite, hasLeft: navigator.onLine }
  if (as === 'note') return http.request({ ...sent, timeout: timeout ?? limit })

  if (isWrite) {
    refuseIfStopped()
    await refuseDeletedEmployee()
  }
  if (isWrite && !(await maySend({ ...request, books }))) throw new CanceledError('Not sent.')
  const waiting = new AbortController()
  const forget = untilCalledOff(() => waiting.abort())
  const config: AxiosRequestConfig = {
    ...sent,
    timeout: timeout ?? (isWrite ? undefined : limit),
    signal: waiting.signal,
  }
  if (isWrite) writesSent += 1
  const departuresBefore = departures
  try {
    const response = await http.request(config)
    if (departures > departuresBefore) throw new CanceledError('The account was left.')
    if (isWrite) tellSaved()
    return response
  } catch (failure) {
    throw waiting.signal.aborted ? Object.assign(new Error('timeout'), { code: 'ECONNABORTED', config }) : failure
  } finally {
    forget()
    if (isWrite) writesAnswered += 1
  }
}

const addressOf = (address: Address, { query }: RequestOptions) => (query ? withQuery(address, query) : address)

/** What a file says when it is a web page or a record instead of a document. */
async function wordsIn(file: Blob): Promise<unknown> {
  if (file.size === 0) return ''
  if (!/html|json/.test(file.type)) return null
  const text = await file.text()
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Only a refusal keeps its reply: any other body, such as a proxy's page, didn't come from the service. */
function replyFailure({ code, message }: ReplyFault, response: AxiosResponse): Error {
  return Object.assign(new Error(message), { code, config: response.config }, code === refusedCode && { response })
}

/** Fields without a value are left out; a list repeats its name. */
function queryText(query: object): string {
  const parameters = new URLSearchParams()
  for (const [name, value] of Object.entries(query as Query)) {
    for (const single of Array.isArray(value) ? value : [value]) {
      if (single !== null && single !== undefined) parameters.append(name, String(single))
    }
  }
  return parameters.toString()
}

function service(name: ServiceName) {
  return (parts: TemplateStringsArray, ...values: (Step | OptionalStep)[]): Address => {
    const base = serviceAddress(name)
    const path = parts.reduce((text, part, index) => text + pathSegment(values[index - 1]) + part)
    return ((base.endsWith('/') || path === '' ? base : `${base}/`) + path) as Address
  }
}

function pathSegment(step: Step | OptionalStep): string {
  const isOptional = typeof step === 'object' && step !== null
  const text = String((isOptional ? step.optional : step) ?? '')
  // An empty step names another resource: deleting "supplier/7" must never become deleting "supplier/".
  if (!isOptional && (text === '' || Number.isNaN(step)))
    throw new Error('The request was not sent, because a code or number that it needs is missing.')
  // Browsers read these two as steps through the path, encoded or not.
  if (text === '.' || text === '..') throw new Error(`"${text}" can't be looked up by itself.`)
  return encodeURIComponent(text)
}
