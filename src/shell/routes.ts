/*
 * Lists the store's screens; each component loads through a dynamic import, and '/stock' and
 * '/dashboard' share one loader.
 */
import { screen } from '@/core/navigation/routeTable'

const dashboard = () => import('./dashboard/StoreDashboard.vue')

export const shellRoutes = {
  store: [
    screen('stock', '/stock', dashboard),
    screen('dashboard', '/dashboard', dashboard),
    screen('stock-cooking-instructions', '/stock-cooking-instructions', () => import('./dashboard/StockDashboard.vue')),
  ],
}
