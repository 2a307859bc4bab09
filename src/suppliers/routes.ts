/*
 * Lists the store's supplier screens with their paths and the rights they need. Each view sits
 * behind a dynamic import, so its code is loaded on demand.
 */
import { screen } from '@/core/navigation/routeTable'
import { needs } from '@/shared/access/rights'

export const suppliersRoutes = {
  store: [
    screen('supplier-search', '/supplier-search', () => import('./search/SupplierSearch.vue'), needs('EditCred')),
    screen('supplier-create', '/supplier-create', () => import('./create/CreateSupplierView.vue'), needs('AddCred')),
    screen('supplier-update', '/supplier-update', () => import('./account/ViewSupplierScreen.vue'), {
      ...needs('EditCred', 'GRV'),
      viewKeys: ['board'],
    }),
  ],
}
