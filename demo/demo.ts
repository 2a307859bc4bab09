import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { Controls } from './controls.ts'
import { serveRoutes, type ServiceRoutes } from './serviceRoutes.ts'
import { World, type WorldOptions } from './world/world.ts'
import { appServices } from './session/app.ts'
import { branchServices } from './franchise/branches.ts'
import { customersServices } from './sales/customers.ts'
import { financeServices } from './finance/finance.ts'
import { headOfficeUserServices } from './session/headOfficeUsers.ts'
import { integrationsServices } from './integrations/integrations.ts'
import { purchasingServices } from './purchasing/purchasing.ts'
import { sessionServices } from './session/session.ts'
import { keyMapServices } from './settings/keyMaps.ts'
import { messageServices } from './settings/messages.ts'
import { settingsServices } from './settings/settings.ts'
import { serveNeighbours } from './session/neighbours.ts'
import { shellServices } from './session/shell.ts'
import { staffServices } from './session/staff.ts'
import { stockServices } from './catalogue/stock.ts'
import { expiringStockServices } from './stockWork/expiringStock.ts'
import { massUpdateServices } from './stockWork/massUpdates.ts'
import { specialsServices } from './stockWork/specials.ts'
import { stockCategoryServices } from './catalogue/stockCategories.ts'
import { stockChangeServices } from './stockWork/stockChanges.ts'
import { stockLabelServices } from './catalogue/stockLabels.ts'
import { stockLinkServices } from './catalogue/stockLinks.ts'
import { stockTakeServices } from './stockWork/stockTakes.ts'
import { taxServices } from './fiscal/taxes.ts'
import { ticketServices } from './settings/tickets.ts'
import { tillServices } from './finance/tills.ts'
import { transfersServices } from './stockWork/transfers.ts'

/** What each area's services are given: one router per service, and the shop they answer from. */
export interface Demo extends ServiceRoutes {
  world: World
}

/** In alphabetical order; which handler answers doesn't depend on it. */
const areas = [
  appServices,
  branchServices,
  customersServices,
  expiringStockServices,
  financeServices,
  headOfficeUserServices,
  integrationsServices,
  keyMapServices,
  massUpdateServices,
  messageServices,
  purchasingServices,
  sessionServices,
  settingsServices,
  shellServices,
  specialsServices,
  staffServices,
  stockCategoryServices,
  stockChangeServices,
  stockLabelServices,
  stockLinkServices,
  stockServices,
  stockTakeServices,
  taxServices,
  ticketServices,
  tillServices,
  transfersServices,
]

const allowMethods = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE']

/**
 * The maker's services, played by one small server that keeps state: what is created is found again. The same handlers
 * serve the demo, the browser tests and, without a network, the unit tests.
 */
export function createDemo(options: WorldOptions = {}) {
  const controls = new Controls()
  const world = new World(options)
  const app = new Hono()

  // As the services do it for clients on other hosts, the desktop shell's file among them.
  app.use(cors({ origin: '*', allowMethods, allowHeaders: ['Content-Type', 'DB', 'X-Api-Key'] }))
  controls.install(app, world)
  serveNeighbours(app, world)
  serveRoutes(app, world, (routers) => areas.forEach((declare) => declare({ ...routers, world })))
  // Handlers answer their own failures: what arrives here is a connection that shall break.
  app.onError((broken) => {
    throw broken
  })
  return { app, world, controls }
}

export type DemoServer = ReturnType<typeof createDemo>
