import { screen } from '@/core/navigation/routeTable'

export const purchasingRoutes = {
  store: [
    // Receiving goods
    screen('stock-received-supplier', '/stock-received-supplier', () => import('./receiving/SelectSupplierView.vue')),
    screen('stock-receive-items', '/stock-receive-items', () => import('./capture/SelectItemsReceived.vue')),
    screen('resume-saved-grv', '/resume-saved-grv', () => import('./capture/ResumeSavedGrv.vue')),
    screen('view-gate-entry', '/view-gate-entry', () => import('./gate/GateEntryItemsView.vue')),
    screen('GRV', '/GRV', () => import('./capture/OlderCapture.vue')),

    // Purchase orders and central receiving
    screen('view-purchase-orders', '/view-purchase-orders', () => import('./orders/PurchaseOrdersView.vue')),
    screen('editItemsReceived', '/editItemsReceived', () => import('./orderEditor/OrderEditor.vue')),
    screen('central-grv-management', '/central-grv-management', () => import('./central/CentralGrvManagementView.vue')),
  ],
}
