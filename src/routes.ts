/*
 * Joins the route lists of all areas into the one table that the router gets. Which of the three
 * lists a screen is spread into decides its frame and the access that the frame asks for; the
 * rights of a single screen come from its own area. The types at the end are taken from the same
 * lists, so paths and table can't drift apart.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { Access } from '@/core/navigation/router'
import { asRecords, type Load, type PathsOf, type Route } from '@/core/navigation/routeTable'
import { customersRoutes } from '@/customers/routes'
import { financeRoutes } from '@/finance/routes'
import { franchiseRoutes } from '@/franchise/routes'
import { integrationsRoutes } from '@/integrations/routes'
import { peopleRoutes } from '@/people/routes'
import { purchasingRoutes } from '@/purchasing/routes'
import { salesRoutes } from '@/sales/routes'
import { sessionRoutes } from '@/session/routes'
import { settingsRoutes } from '@/settings/routes'
import { shellRoutes } from '@/shell/routes'
import { stockRoutes } from '@/stock/routes'
import { suppliersRoutes } from '@/suppliers/routes'

/**
 * These stand at the top level, outside both frames, and get no access from a frame.
 */
const unframedScreens = [...customersRoutes.unframed, ...sessionRoutes.unframed]

/** Head office: a signed-in account is enough. */
const officeScreens = [
  ...franchiseRoutes.office,
  ...integrationsRoutes.office,
  ...peopleRoutes.office,
  ...sessionRoutes.office,
  ...settingsRoutes.office,
]

/** The store: an employee must be signed in to it. */
const storeScreens = [
  ...customersRoutes.store,
  ...financeRoutes.store,
  ...integrationsRoutes.store,
  ...peopleRoutes.store,
  ...purchasingRoutes.store,
  ...salesRoutes.store,
  ...settingsRoutes.store,
  ...shellRoutes.store,
  ...stockRoutes.store,
  ...suppliersRoutes.store,
]

/** Every screen of the client, in its frame. Each area lists its own in its `routes.ts`. */
export const routes: RouteRecordRaw[] = asRecords([
  ...unframedScreens,
  frame(() => import('@/shell/frames/OfficeFrame.vue'), 'account', officeScreens),
  frame(() => import('@/shell/frames/StoreFrame.vue'), 'employee', storeScreens),
  {
    name: undefined,
    path: '/:unknown(.*)*',
    // Vue Router ranks paths by how specific they are, so this pattern matches only what no other
    // route does.
    component: () => import('@/core/kit/page/NotFound.vue'),
    meta: { access: 'employee' },
  },
])

/**
 * Both frames have the path "/". Their children's paths start with a slash and so are absolute,
 * and the frame adds nothing to the address.
 */
function frame(component: Load, access: Access, children: Route[]) {
  return { name: undefined, path: '/', component, meta: { access }, children }
}

/**
 * Taken from the lists and not from `routes`, whose declared type no longer knows the single names
 * and paths.
 */
type Screen = (typeof unframedScreens | typeof officeScreens | typeof storeScreens)[number]

/**
 * Merges into the interface of the navigation module, and exists for the type checker alone.
 */
declare module '@/core/navigation/destination' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface RoutePaths extends PathsOf<Screen> {}
}
