import { screen } from '@/core/navigation/routeTable'

export const suppliersRoutes = {
  store: [
    screen('supplier-search', '/supplier-search', () => import('./search/SupplierSearch.vue')),
    screen('supplier-create', '/supplier-create', () => import('./create/CreateSupplierView.vue')),
    screen('supplier-update', '/supplier-update', () => import('./account/ViewSupplierScreen.vue')),
  ],
}
