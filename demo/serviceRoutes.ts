import type { Context, Hono } from 'hono'
import { services, type Host } from '../src/core/requests/services.ts'
import { hostPaths } from './hosts.ts'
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
export type Handler = (call: Call) => unknown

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
  onlineStore: 'qorvstoreApi',
  bulkInvoicing: 'qorvSoftZephraApi',
  updateSigning: 'quillmarkApi',
} as const satisfies Record<string, keyof typeof services>

/** The services whose address isn't built from a host and a path of the table. */
const otherPaths = {
  franchiseLegacy: `${hostPaths.companyHost}QorvSoftPosOnline/api/`,
  sageAdapter: `${hostPaths.secondHost}sage-adapter/`,
}

export type ServiceRoutes = Record<keyof typeof names | keyof typeof otherPaths, Service>

export function serviceRoutes(app: Hono, world: World): ServiceRoutes {
  const paths = Object.entries(names).map(([name, key]) => {
    const [host, path] = services[key]
    return [name, hostPaths[host as Host] + path] as const
  })
  return Object.fromEntries(
    [...paths, ...Object.entries(otherPaths)].map(([name, path]) => [name, routesBelow(app, world, path)]),
  ) as ServiceRoutes
}

function routesBelow(app: Hono, world: World, base: string): Service {
  const root = base.endsWith('/') ? base : `${base}/`
  const on = (method: Method) => (path: string, handler: Handler) => {
    app.on(method.toUpperCase(), root + path, async (context) => {
      try {
        return answered(await handler(await callOf(context, world)))
      } catch (refusal) {
        if (refusal instanceof Response) return refusal
        console.error('[demo]', context.req.method, context.req.path, refusal)
        return Response.json({ message: String(refusal) }, { status: 500 })
      }
    })
  }
  return { get: on('get'), post: on('post'), put: on('put'), patch: on('patch'), delete: on('delete') }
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
