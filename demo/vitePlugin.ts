import type { IncomingMessage } from 'node:http'
import { getRequestListener } from '@hono/node-server'
import type { Connect, Plugin } from 'vite'
import type { createDemo } from './demo.ts'
import { demoSettings, hostPaths } from './hosts.ts'

type DemoModule = { createDemo: typeof createDemo }
type Listener = ReturnType<typeof getRequestListener>

/** Shops kept at once: every browser test has its own. The one that was used longest ago goes first. */
const limit = 40

/**
 * Serves the demo services and their `settings.js` beside the client, for development and for the browser tests.
 * A build knows nothing of them. `BACK_OFFICE_DEMO=off` leaves `public/settings.js` in force, for work against real services.
 */
export function demoServices(): Plugin {
  const isOff = process.env.BACK_OFFICE_DEMO === 'off'
  return {
    name: 'demo-services',
    // The services answer for themselves which pages may ask them.
    config: () => ({ server: { cors: false }, preview: { cors: false } }),
    // Loaded through the server, so that a change of the services is in force with the next request.
    configureServer(server) {
      if (!isOff) install(server.middlewares, () => server.ssrLoadModule('/demo/demo.ts') as Promise<DemoModule>)
    },
    configurePreviewServer({ middlewares }) {
      if (!isOff) install(middlewares, () => import('./demo.ts'))
    },
  }
}

/** A page of another origin sends no cookie: it names its shop in the services' host, `http://my-shop.localhost:4173`. */
function shopOf({ cookie = '', host = '' }: IncomingMessage['headers']): string {
  return (/demo-shop=([\w-]+)/.exec(cookie) ?? /^([\w-]+)\.localhost/.exec(host))?.[1] ?? 'main'
}

function install(middlewares: Connect.Server, load: () => Promise<DemoModule>): void {
  let module: DemoModule | null = null
  const shops = new Map<string, Listener>()

  async function listenerFor(request: IncomingMessage): Promise<Listener> {
    const loaded = await load()
    if (loaded !== module) shops.clear()
    module = loaded
    const name = shopOf(request.headers)
    const known = shops.get(name)
    shops.delete(name)
    if (known) shops.set(name, known)
    if (known) return known
    const { app } = loaded.createDemo({ items: Number(process.env.BACK_OFFICE_ITEMS) || undefined })
    // Its own kind of Response would not be recognised as the one that handlers answer with.
    const listener = getRequestListener((incoming) => app.fetch(incoming), {
      overrideGlobalObjects: false,
      errorHandler: () => undefined,
    })
    shops.set(name, listener)
    if (shops.size > limit) shops.delete(shops.keys().next().value!)
    return listener
  }

  middlewares.use((request, response, next) => {
    const path = request.url?.split('?')[0] ?? '/'
    if (path.endsWith('/settings.js')) {
      response.setHeader('content-type', 'text/javascript')
      response.end(`window.backOfficeSettings = ${JSON.stringify(demoSettings(`http://${request.headers.host}`))}`)
    } else if (path.startsWith(hostPaths.root)) {
      listenerFor(request)
        .then((answer) => answer(request, response))
        .then(() => response.headersSent || request.socket.destroy())
        .catch(next)
    } else {
      next()
    }
  })
}
