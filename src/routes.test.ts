import { beforeAll, expect, it } from 'vitest'
import type { RouteRecordRaw } from 'vue-router'
import { router } from '@/core/navigation/router'
import { routes } from '@/routes'
import { helpRoutePermissions } from '@/settings/help/jumps'

/** The table decides what opens; what it draws is left out here. */
const undrawn = (route: RouteRecordRaw): RouteRecordRaw =>
  ({
    ...route,
    ...(route.component && { component: {} }),
    ...(route.children && { children: route.children.map(undrawn) }),
  }) as RouteRecordRaw

beforeAll(() => routes.map(undrawn).forEach((route) => router.addRoute(route)))

it.each([
  ['/franchise/stock/templates/new', 'FranchiseTemplateCreate'],
  ['/franchise/stock/templates/7', 'FranchiseTemplateDetail'],
  ['/sap', 'SapInvoices'],
  ['/store/accounting', 'AccountingInvoices'],
  ['/security/group/Manager', 'security-management'],
  ['/stock-cases', 'stock-cases'],
  ['/ticket', 'Create-Ticket'],
  ['/ticket/12', 'TicketDetail'],
  ['/createExpenseCategory', 'createExpenseCategory'],
  ['/CreateExpenseCategory', 'CreateExpenseCategory'],
  ['/select-store', 'SelectStore'],
  ['/SelectStore', undefined],
])('%s opens %s', async (path, name) => {
  await router.push(path)
  expect(router.currentRoute.value.name).toBe(name)
})

it('the name of both store choices opens the newer one', () => {
  expect(router.resolve({ name: 'SelectStore' }).path).toBe('/select-store')
})

it("knows every path that the manual's links guard", () => {
  const isUnknown = (path: string) => router.resolve(path).matched.at(-1)?.path.replace(/\/$/, '') !== path
  expect(Object.keys(helpRoutePermissions).filter(isUnknown)).toEqual([])
})
