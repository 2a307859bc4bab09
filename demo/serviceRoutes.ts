import type { Context, Hono } from 'hono'
import type * as client from '../src/core/requests/http.ts'
import { services, type Host } from '../src/core/requests/services.ts'
import { faultHeader, hostPaths } from './hosts.ts'
import type { StoreData, World } from './world/world.ts'

// eslint-disable-next-line @typescript-eslint/no-explicit-any -- bodies have as many shapes as there are services
export type Body = any

/** One request as a handler sees it. */
export interface Call {
  params: Record<string, string>
  query: Record<string, string>
  /** All values of a name that the query repeats. */
  queryList: (name: string) => string[]
  /** The JSON body, or the fields of a form. */
  body: Body
  headers: Headers
  /** The store whose database the address, the query or the `DB` header names. */
  store: StoreData
}

/** Answers with whatever it returns, as JSON; a `Response` goes out as it is. */
type Handler = (call: Call) => unknown

/** `throw refuse(400, 'Code already used')` */
export function refuse(status: number, message: string): Response {
  return Response.json({ success: false, message }, { status })
}

type Method = 'get' | 'post' | 'put' | 'patch' | 'delete'
export type Service = Record<Method, (path: string, handler: Handler) => void>

const names = {
  onlineSales: 'serverApi',
  franchise: 'franchiseTomcatApi',
  franchiseSpring: 'stocklistApi2',
  backOffice: 'backOfficeTomcatApi',
  subscription: 'subscriptionTomcatApi',
  loyalty: 'loyaltyApi',
  accounting: 'accountingApi',
  pettyCash: 'qorvPettyCashApi',
  printing: 'printApi',
  onlinePrinting: 'onlinePrintServiceApi',
  analyticsDocuments: 'analyticsDocApi',
  tickets: 'ticketApi',
  merivane: 'merivaneApi',
  paymentGateway: 'gateWayApi',
  drovixMobile: 'drovixMobileApi',
  sapAdapter: 'sapAdapterApi',
  sage300Adapter: 'sage300AdapterApi',
  storeGroups: 'regApi',
  bulkInvoicing: 'qorvSoftZephraApi',
} as const satisfies Record<string, keyof typeof services>

/** The services whose address isn't built from a host and a path of the table. */
const otherPaths = {
  franchiseLegacy: `${hostPaths.companyHost}QorvSoftPosOnline/api/`,
  stockTemplates: `${hostPaths.companyHost}QorvSoftPosOnline/api/`,
  sageAdapter: `${hostPaths.secondHost}sage-adapter/`,
}

type Client = typeof client
type AddressTag = (parts: TemplateStringsArray, ...values: never[]) => client.Address
type TagName = { [Name in keyof Client]: Client[Name] extends AddressTag ? Name : never }[keyof Client]

/** One router for each address tag of the client, under the tag's name. A tag without a router doesn't compile. */
export type ServiceRoutes = Record<TagName, Service>

interface Route {
  method: Method
  path: string
  handler: Handler
}

/**
 * Lets `declare` name its handlers, in any order, and serves them. Where two paths fit a request, the one with the
 * earlier fixed step answers (`stock/:db/search` before `stock/:db/:code`). A second handler for a path is refused.
 */
export function serveRoutes(app: Hono, world: World, declare: (routers: ServiceRoutes) => void): void {
  const routes = new Map<string, Route>()
  const routerBelow = (base: string): Service => {
    const on = (method: Method) => (below: string, handler: Handler) => {
      const path = base.replace(/\/?$/, '/') + below
      const key = `${method} ${path.replace(/:\w+/g, ':')}`
      if (routes.has(key)) throw new Error(`The demo has two handlers for ${method} ${path}: extend the first one.`)
      routes.set(key, { method, path, handler })
    }
    return { get: on('get'), post: on('post'), put: on('put'), patch: on('patch'), delete: on('delete') }
  }
  declare({
    ...mapValues(names, (name) => routerBelow(hostPaths[services[name][0] as Host] + services[name][1])),
    ...mapValues(otherPaths, routerBelow),
  })

  const ordered = [...routes.values()].sort((a, b) => vagueness(a.path).localeCompare(vagueness(b.path)))
  for (const { method, path, handler } of ordered) app.on(method.toUpperCase(), path, answerWith(handler, world))
  app.all(`${hostPaths.root}*`, ({ req }) => {
    console.warn(`[demo] nobody answers ${req.method} ${req.path}`)
    return demoFault(404, 'No demo handler', `The demo services don't know ${req.path}`)
  })
}

/** A digit for each step of a path: fixed, a placeholder with a pattern, any value, any rest. */
function vagueness(path: string): string {
  const digitOf = (step: string) =>
    /\*|\{\.[+*]/.test(step) ? 3 : !step.startsWith(':') ? 0 : step.includes('{') ? 1 : 2
  return path.split('/').map(digitOf).join('')
}

function mapValues<Key extends string, From, To>(record: Record<Key, From>, change: (value: From) => To) {
  const entries = Object.entries<From>(record).map(([key, value]) => [key, change(value)])
  return Object.fromEntries(entries) as Record<Key, To>
}

function answerWith(handler: Handler, world: World) {
  return async (context: Context) => {
    try {
      return answered(await handler(await callOf(context, world)))
    } catch (thrown) {
      if (thrown instanceof Response) return thrown
      console.error('[demo]', context.req.method, context.req.path, thrown)
      return demoFault(500, 'The demo handler crashed', String(thrown))
    }
  }
}

function demoFault(status: number, fault: string, message: string): Response {
  return Response.json({ message }, { status, headers: { [faultHeader]: fault } })
}

async function callOf(context: Context, world: World): Promise<Call> {
  const { req } = context
  const params = req.param() as Record<string, string>
  const query = req.query()
  const header = req.header('DB')
  const database =
    params.db ?? query.DB ?? query.database ?? query.storeDb ?? query.storeDB ?? (header ? atob(header) : undefined)
  return {
    params,
    query,
    queryList: (name) => req.queries(name) ?? [],
    body: await bodyOf(context),
    headers: req.raw.headers,
    store: world.storeOf(database),
  }
}

async function bodyOf({ req }: Context): Promise<unknown> {
  const type = req.header('content-type') ?? ''
  if (type.includes('form')) return req.parseBody({ all: true })
  const text = await req.text()
  try {
    return text ? JSON.parse(text) : undefined
  } catch {
    return text
  }
}

function answered(result: unknown): Response {
  if (result instanceof Response) return result
  return result === undefined ? new Response(null, { status: 200 }) : Response.json(result)
}
