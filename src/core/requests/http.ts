import axios, { type AxiosRequestConfig } from 'axios'
import { serviceAddress, type ServiceName } from './addresses'

/**
 * The one HTTP client. An address is written with the tag of its service, which encodes every value put into it:
 *
 *     get(franchise`stock/${db}/search`, { query: { Description: text } })
 *
 * No other text ever becomes an address, so a value can't lead a request elsewhere.
 */
export const http = axios.create()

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
export const onlineStore = service('qorvstoreApi')
export const bulkInvoicing = service('qorvSoftZephraApi')
export const stockTemplates = service('StockTemplateApi')
export const updateSigning = service('quillmarkApi')

declare const tagged: unique symbol
/** A complete address, made by the tag of a service. */
export type Address = string & { [tagged]: true }

export type QueryValue = string | number | boolean | null | undefined
export type Query = Record<string, QueryValue | QueryValue[]>

export interface RequestOptions {
  query?: object
  headers?: Record<string, string>
  /** Milliseconds until the request counts as failed. */
  timeout?: number
  signal?: AbortSignal
}

/** How several services wrap their answers. */
export interface ServerReplyEnvelope<Data = unknown> {
  success: boolean
  message: string
  data: Data
}

export interface FileReply {
  data: Blob
  headers: Record<string, string>
}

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

/** The address with a query behind it, for links that the browser opens itself. */
export function withQuery(address: Address, query: object): Address {
  const parameters = queryText(query)
  return (parameters ? `${address}?${parameters}` : address) as Address
}

async function send<Reply>(method: string, address: Address, body: unknown, options: RequestOptions): Promise<Reply> {
  const response = await http.request<Reply>({ ...common(address, options), method, data: body })
  return response.data
}

async function fileReply(request: AxiosRequestConfig, address: Address, options: RequestOptions): Promise<FileReply> {
  try {
    const response = await http.request<Blob>({ ...common(address, options), ...request, responseType: 'blob' })
    return { data: response.data, headers: response.headers as Record<string, string> }
  } catch (failure) {
    // Where a document was asked for, the service's own words arrive as a file too.
    const response = (failure as { response?: { data: unknown } }).response
    if (response?.data instanceof Blob) response.data = await response.data.text()
    throw failure
  }
}

function common(address: Address, { query, headers, timeout, signal }: RequestOptions): AxiosRequestConfig {
  return { url: query ? withQuery(address, query) : address, headers, timeout, signal }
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
  return (parts: TemplateStringsArray, ...values: (string | number | null | undefined)[]): Address => {
    const base = serviceAddress(name)
    const path = parts.reduce((text, part, index) => text + pathSegment(values[index - 1]) + part)
    return ((base.endsWith('/') || path === '' ? base : `${base}/`) + path) as Address
  }
}

function pathSegment(value: string | number | null | undefined): string {
  const text = String(value ?? '')
  // Browsers read these two as steps through the path, encoded or not.
  if (text === '.' || text === '..') throw new Error(`"${text}" can't be looked up by itself.`)
  return encodeURIComponent(text)
}
