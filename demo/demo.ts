import { Hono } from 'hono'
import { hostPaths } from './hosts.ts'
import { Controls } from './controls.ts'
import { serviceRoutes, type ServiceRoutes } from './serviceRoutes.ts'
import { World, type WorldOptions } from './world/world.ts'
import { appServices } from './session/app.ts'
import { settingsServices } from './settings/settings.ts'
import { taxServices } from './fiscal/taxes.ts'
import { ticketServices } from './settings/tickets.ts'
import { tillServices } from './finance/tills.ts'
import { stockServices } from './catalogue/stock.ts'
import { purchasingServices } from './purchasing/purchasing.ts'
import { financeServices } from './finance/finance.ts'
import { customersServices } from './sales/customers.ts'
import { transfersServices } from './stockWork/transfers.ts'
import { integrationsServices } from './integrations/integrations.ts'
import { shellServices } from './session/shell.ts'
import { sessionServices } from './session/session.ts'
import { staffServices } from './session/staff.ts'

/** What each area's services are given: one router per service, and the shop they answer from. */
export interface Demo extends ServiceRoutes {
  world: World
}

/**
 * The maker's services, played by one small server that keeps state: what is created is found again. The same handlers
 * serve the demo, the browser tests and, without a network, the unit tests.
 */
export function createDemo(options: WorldOptions = {}) {
  const controls = new Controls()
  const world = new World(options)
  const app = new Hono()
  const demo: Demo = { ...serviceRoutes(app, world), world }

  controls.install(app, world)
  // Areas answer in this order; within one, fixed paths stand before those with placeholders.
  sessionServices(demo)
  staffServices(demo)
  appServices(demo)
  settingsServices(demo)
  taxServices(demo)
  tillServices(demo)
  ticketServices(demo)
  stockServices(demo)
  purchasingServices(demo)
  financeServices(demo)
  customersServices(demo)
  transfersServices(demo)
  integrationsServices(demo)
  shellServices(demo)

  app.all(`${hostPaths.root}*`, (context) => {
    console.warn(`[demo] nobody answers ${context.req.method} ${context.req.path}`)
    return context.json({ message: `The demo services don't know ${context.req.path}` }, 404)
  })
  // Handlers answer their own failures: what arrives here is a connection that shall break.
  app.onError((broken) => {
    throw broken
  })
  return { app, world, controls }
}

export type DemoServer = ReturnType<typeof createDemo>
