import { screen } from '@/core/navigation/routeTable'

export const suppliersRoutes = {
  store: [
    screen('supplier-search', '/supplier-search'),
    screen('supplier-create', '/supplier-create'),
    screen('supplier-update', '/supplier-update'),
  ],
}
