/*
 * Maps the franchise paths to their screens, as a single list under the key `office`. An entry
 * gives `screen` a name, a path and a function that imports the component, so building the table
 * loads none of the components: an `import()` runs only once its function is called. Some entries
 * add a last argument with `viewKeys` or `meta`. A path segment that starts with a colon is a
 * parameter, as the 12 in /franchise/stores/12/edit.
 */
import { screen } from '@/core/navigation/routeTable'

/**
 * The path /franchise/stock/templates/new also has the shape of
 * /franchise/stock/templates/:templateId, so the form for a new template opens only while the
 * fixed word wins over the parameter. The paths below one template share the parameter
 * `templateId`, and those below one store share `id`; whatever reads a parameter by its name has
 * to follow a renaming here.
 */
export const franchiseRoutes = {
  office: [
    screen('FranchiseHomeNew', '/franchise', () => import('./home/FranchiseHome.vue')),
    screen('FranchiseStockNew', '/franchise/stock', () => import('./home/FranchiseStockNew.vue')),

    // Branches
    screen('FranchiseStores', '/franchise/stores', () => import('./branches/FranchiseStores.vue')),
    screen('FranchiseStoreDetail', '/franchise/stores/:id', () => import('./branches/FranchiseStoreDetail.vue')),
    screen('FranchiseStoreEdit', '/franchise/stores/:id/edit', () => import('./branches/FranchiseStoreEdit.vue')),
    screen(
      'FranchiseDeviceLoginRecords',
      '/franchise/reports/device-logins',
      () => import('./deviceLogins/FranchiseDeviceLoginRecords.vue'),
    ),

    // Store groups
    screen(
      'FranchiseStoreGroups',
      '/franchise/stock/store-groups',
      () => import('./storeGroups/FranchiseStoreGroups.vue'),
      { viewKeys: ['invoicer'] },
    ),

    // Stock templates and quick link
    screen(
      'FranchiseTemplatesList',
      '/franchise/stock/templates',
      () => import('./templates/FranchiseTemplatesList.vue'),
    ),
    screen(
      'FranchiseTemplateCreate',
      '/franchise/stock/templates/new',
      () => import('./templates/FranchiseTemplateCreate.vue'),
    ),
    screen(
      'FranchiseTemplateDetail',
      '/franchise/stock/templates/:templateId',
      () => import('./templates/FranchiseTemplateDetail.vue'),
    ),
    screen(
      'FranchiseTemplateEdit',
      '/franchise/stock/templates/:templateId/edit',
      () => import('./templates/FranchiseTemplateEdit.vue'),
    ),
    screen(
      'FranchiseTemplateApply',
      '/franchise/stock/templates/:templateId/apply',
      () => import('./templates/runs/FranchiseTemplateApply.vue'),
    ),
    screen(
      'FranchiseTemplateRuns',
      '/franchise/stock/templates/:templateId/runs',
      () => import('./templates/runs/FranchiseTemplateRuns.vue'),
    ),
    screen('FranchiseQuickLink', '/franchise/quick-link', () => import('./quickLink/FranchiseQuickLink.vue')),

    // Customers and money across branches
    screen('FranchiseCustomersNew', '/franchise/customers', () => import('./customers/FranchiseCustomersNew.vue')),
    screen('FranchiseFundsNew', '/franchise/funds', () => import('./money/FranchiseFundsNew.vue')),
    screen('FranchiseFinance', '/FranchiseFinance', () => import('./money/FranchiseFinance.vue'), {
      meta: { worksFor: 'store' },
      viewKeys: ['kind'],
    }),
  ],
}
