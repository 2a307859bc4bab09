import { screen } from '@/core/navigation/routeTable'

export const purchasingRoutes = {
  store: [
    // Receiving goods
    screen('stock-received-supplier', '/stock-received-supplier'),
    screen('stock-receive-items', '/stock-receive-items'),
    screen('resume-saved-grv', '/resume-saved-grv'),
    screen('view-gate-entry', '/view-gate-entry'),
    screen('GRV', '/GRV'),

    // Purchase orders and central receiving
    screen('view-purchase-orders', '/view-purchase-orders', () => import('./orders/PurchaseOrdersView.vue')),
    screen('editItemsReceived', '/editItemsReceived', () => import('./orderEditor/OrderEditor.vue')),
    screen('central-grv-management', '/central-grv-management', () => import('./central/CentralGrvManagementView.vue')),
  ],
}
