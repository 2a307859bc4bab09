/*
 * Names the store's purchasing screens, each with its path, its view and the rights that it asks
 * for. The views are imported by functions, so the code of a screen is loaded when it is opened
 * and not at the start.
 */
import { screen } from '@/core/navigation/routeTable'
import { needs } from '@/shared/access/rights'

/**
 * The order of the rights counts: the test of the routes joins them as they stand, so
 * `needs('GRV', 'EditCred')` is expected as "GRV or EditCred". Where a screen has `viewKeys` as
 * well, they are spread into one object with the rights.
 */
export const purchasingRoutes = {
  store: [
    // Receiving goods
    screen(
      'stock-received-supplier',
      '/stock-received-supplier',
      () => import('./receiving/SelectSupplierView.vue'),
      needs('GRV'),
    ),
    screen(
      'stock-receive-items',
      '/stock-receive-items',
      () => import('./capture/SelectItemsReceived.vue'),
      needs('GRV', 'EditCred', 'viewPurchaseOrder'),
    ),
    screen(
      'resume-saved-grv',
      '/resume-saved-grv',
      () => import('./capture/ResumeSavedGrv.vue'),
      needs('GRV', 'EditCred'),
    ),
    screen(
      'view-gate-entry',
      '/view-gate-entry',
      () => import('./gate/GateEntryItemsView.vue'),
      needs('viewPurchaseOrder', 'EditCred', 'GRV'),
    ),
    screen('GRV', '/GRV', () => import('./capture/OlderCapture.vue'), needs('GRV')),

    // Purchase orders and central receiving
    screen('view-purchase-orders', '/view-purchase-orders', () => import('./orders/PurchaseOrdersView.vue'), {
      ...needs('viewPurchaseOrder'),
      viewKeys: ['supplier', 'user'],
    }),
    screen(
      'editItemsReceived',
      '/editItemsReceived',
      () => import('./orderEditor/OrderEditor.vue'),
      needs('viewPurchaseOrder', 'EditCred', 'GRV'),
    ),
    screen(
      'central-grv-management',
      '/central-grv-management',
      () => import('./central/CentralGrvManagementView.vue'),
      { ...needs('GRV'), viewKeys: ['tab'] },
    ),
  ],
}
