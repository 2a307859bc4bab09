import type { Hono } from 'hono'
import { hostPaths } from './hosts.ts'
import type { World } from './world/world.ts'

export interface ReceivedRequest {
  method: string
  path: string
  query: Record<string, string>
  /** By names in small letters. */
  headers: Record<string, string>
  body: unknown
}

/** What an address shall do instead of answering as usual. */
export interface Behaviour {
  /** Part of the address, or a pattern of it. */
  path: string | RegExp
  method?: string
  status?: number
  reply?: unknown
  headers?: Record<string, string>
  /** Milliseconds until it answers. */
  delay?: number
  /**
   * The connection breaks without an answer. A browser then sends the request again by itself, so with `times: 1` it gets
   * through. A flow that breaks a single request does so in the browser: `page.route(address, (route) => route.abort())`.
   */
  breaks?: boolean
  /** How often; without it, until the controls are reset. */
  times?: number
}

/**
 * Lets tests ask what the services received, and make any address fail, answer late or answer with given data:
 * in process through this object, from a browser through `/demo/control`.
 */
export class Controls {
  received: ReceivedRequest[] = []
  #behaviours: Behaviour[] = []

  behave(behaviour: Behaviour): void {
    this.#behaviours.unshift({ ...behaviour })
  }

  reset(): void {
    this.received = []
    this.#behaviours = []
  }

  /** Requests whose address holds the text, oldest first. */
  requests(part: string, method?: string): ReceivedRequest[] {
    return this.received.filter(
      ({ path, method: used }) => path.includes(part) && (!method || used === method.toUpperCase()),
    )
  }

  install(app: Hono, world: World): void {
    const control = `${hostPaths.root}control`
    app.post(`${control}/behave`, async (context) => {
      const { pattern, ...behaviour } = await context.req.json<Behaviour & { pattern?: string }>()
      this.behave(pattern ? { ...behaviour, path: new RegExp(pattern) } : behaviour)
      return context.json({ ok: true })
    })
    app.post(`${control}/reset`, (context) => {
      this.reset()
      world.restart()
      return context.json({ ok: true })
    })
    app.get(`${control}/received`, (context) =>
      context.json(this.requests(context.req.query('path') ?? '', context.req.query('method'))),
    )

    app.use(`${hostPaths.root}*`, async (context, next) => {
      const { req } = context
      const body = await req.raw.clone().text()
      this.received.push({
        method: req.method,
        path: decodeURI(req.path),
        query: req.query(),
        headers: lowerCased(req.header()),
        body: parsed(body),
      })
      const behaviour = this.#behaviours.find(
        ({ path, method, times }) =>
          times !== 0 &&
          (!method || method.toUpperCase() === req.method) &&
          (typeof path === 'string' ? req.path.includes(path) : path.test(req.path)),
      )
      if (!behaviour) return next()
      if (behaviour.times) behaviour.times -= 1
      if (behaviour.delay) await new Promise((resolve) => setTimeout(resolve, behaviour.delay))
      if (behaviour.breaks) throw new TypeError('Failed to fetch')
      if (behaviour.status === undefined && behaviour.reply === undefined) return next()
      const reply = behaviour.reply ?? { message: `Told to answer ${behaviour.status}` }
      return typeof reply === 'string'
        ? new Response(reply, {
            status: behaviour.status ?? 200,
            headers: { 'content-type': 'text/html', ...behaviour.headers },
          })
        : Response.json(reply, { status: behaviour.status ?? 200, headers: behaviour.headers })
    })
  }
}

const lowerCased = (headers: Record<string, string>) =>
  Object.fromEntries(Object.entries(headers).map(([name, value]) => [name.toLowerCase(), value]))

function parsed(text: string): unknown {
  try {
    return text ? JSON.parse(text) : null
  } catch {
    return text
  }
}
