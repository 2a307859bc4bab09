import { screen } from '@/core/navigation/routeTable'

export const franchiseRoutes = {
  office: [
    screen('FranchiseHomeNew', '/franchise'),
    screen('FranchiseStockNew', '/franchise/stock'),

    // Branches
    screen('FranchiseStores', '/franchise/stores'),
    screen('FranchiseStoreDetail', '/franchise/stores/:id'),
    screen('FranchiseStoreEdit', '/franchise/stores/:id/edit'),
    screen('FranchiseDeviceLoginRecords', '/franchise/reports/device-logins'),

    // Store groups
    screen(
      'FranchiseStoreGroups',
      '/franchise/stock/store-groups',
      () => import('./storeGroups/FranchiseStoreGroups.vue'),
    ),

    // Stock templates and quick link
    screen('FranchiseTemplatesList', '/franchise/stock/templates'),
    screen('FranchiseTemplateCreate', '/franchise/stock/templates/new'),
    screen('FranchiseTemplateDetail', '/franchise/stock/templates/:templateId'),
    screen('FranchiseTemplateEdit', '/franchise/stock/templates/:templateId/edit'),
    screen('FranchiseTemplateApply', '/franchise/stock/templates/:templateId/apply'),
    screen('FranchiseTemplateRuns', '/franchise/stock/templates/:templateId/runs'),
    screen('FranchiseQuickLink', '/franchise/quick-link'),

    // Customers and money across branches
    screen('FranchiseCustomersNew', '/franchise/customers'),
    screen('FranchiseFundsNew', '/franchise/funds'),
    screen('FranchiseFinance', '/FranchiseFinance'),
  ],
}
