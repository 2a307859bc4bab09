import type { Hono } from 'hono'
import { hostPaths } from '../hosts.ts'
import { printout } from '../printout.ts'
import type { World } from '../world/world.ts'

/** The maker's other sites, to which the menus hand over. The demo only shows that the visitor arrived. */
export function serveNeighbours(app: Hono, world: World): void {
  const arrival = (title: string) => () =>
    printout(world.storeOf(undefined).info, title, [['Demo', 'A site of its own opens here, already signed in.']])

  app.get(`${hostPaths.reportsHost}platform/`, arrival('Reports Platform'))
  app.get(`${hostPaths.reportsHost}legacy/`, arrival('Legacy Reports'))
  app.post(`${hostPaths.onlineStoreHost}qorv-store/v1/admin/auth/handoff`, arrival('Online Store'))
}
