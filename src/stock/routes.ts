/*
 * Lists the screens of the stock part, each with a name, a path and a function that imports its
 * view, and where a screen asks for rights, with the result of needs as well. The constants at the
 * top hold such results for groups of screens that share them, while other screens call needs in
 * place. Because the views are imported inside functions, loading this table doesn't load them:
 * the module of a view is fetched when its function is first called. The screens form one array
 * under the store key, grouped by task.
 */
import { screen } from '@/core/navigation/routeTable'
import { needs } from '@/shared/access/rights'

/**
 * Shared by the screens for transfers between stores and by create-missing-item, which stands
 * among the items but asks for the same right. It is one object handed to several screens, so a
 * change to it reaches all of them at once. A screen that is to differ needs its own call of
 * needs.
 */
const transfers = needs('franchiseSection')
/** An item's page, and what opens from it. */
const items = needs('editStock', 'addStock', 'Department')
/** A special also opens from the page of an item in it. */
const specials = needs('Specail', 'editStock', 'addStock', 'Department')

/**
 * Name and path are separate strings, and neither follows from the other: multiSpecials opens at
 * /multiSpecial/:id and ActiveSpecials at /active-specials. So whoever changes one must look for
 * uses of that very string. Where a screen has viewKeys too, the result of needs is spread into a
 * new object, which leaves a shared constant as it is. The paths of the three special editors end
 * in :id, and useSpecial, which lies beside them, reads the address value of that name, so the
 * parameter must keep it.
 */
export const stockRoutes = {
  store: [
    // Items
    screen('stock-search', '/stock-search', () => import('./search/StockSearchView.vue'), {
      ...needs('editStock'),
      viewKeys: ['search'],
    }),
    screen(
      'stock-create',
      '/stock-create',
      () => import('./item/create/CreateStockView.vue'),
      needs('addStock', 'editStock', 'Department'),
    ),
    screen('stock-edit', '/stock-edit', () => import('./item/edit/EditStockView.vue'), items),
    screen('stock-categories-search', '/stock-categories-search', () => import('./categories/ViewCategories.vue'), {
      ...needs('Department'),
      viewKeys: ['listed', 'search'],
    }),
    screen('case-hierarchy', '/CaseHierachy', () => import('./cases/CaseHierarchy.vue'), items),
    screen('stock-cases', '/stock-cases/', () => import('./cases/StockCaseLinkView.vue'), items),
    screen('create-missing-item', '/create-missing-item', () => import('./branch/CreateMissingItem.vue'), transfers),

    // Counting and correcting
    screen('stock-take', '/stock-take', () => import('./count/StockTakeView.vue'), needs('StockTake')),
    screen(
      'stock-adjustment',
      '/stock-adjustment',
      () => import('./corrections/AdjustStockView.vue'),
      needs('Adjustment'),
    ),
    screen(
      'stock-production',
      '/stock-production',
      () => import('./corrections/ProductionView.vue'),
      needs('MassProduction'),
    ),
    screen(
      'stock-conversion',
      '/stock-conversion',
      () => import('./conversion/StockConversionView.vue'),
      needs('Adjustment'),
    ),
    screen('StockArchive', '/StockArchive', () => import('./corrections/StockArchiveView.vue'), needs('deleteCode')),

    // Recipes and preparation
    screen('stock-recipes', '/stock-recipes', () => import('./recipes/StockRecipesView.vue'), items),
    screen(
      'stock-recipes-list',
      '/stock-recipes-list',
      () => import('./recipes/StockRecipesListView.vue'),
      needs('editStock'),
    ),
    screen(
      'cooking-instructions',
      '/cooking-instructions',
      () => import('./preparation/CookingInstructionSetupView.vue'),
      items,
    ),

    // Transfers between stores
    screen('stock-transfer', '/stock-transfer', () => import('./transfers/SelectTransferTypeView.vue'), transfers),
    screen(
      'select-receiving-store',
      '/select-receiving-store',
      () => import('./transfers/receiver/SelectReceivingStoreView.vue'),
      transfers,
    ),
    screen('transfer-items', '/transfer-items', () => import('./transfers/sending/ViewItemsToSendView.vue'), transfers),
    screen(
      'transfer-items-search',
      '/transfer-items-search',
      () => import('./transfers/sending/SearchSendingItemsView.vue'),
      transfers,
    ),
    screen(
      'select-cooking-instructions',
      '/select-cooking-instructions',
      () => import('./transfers/options/CookingInstruction.vue'),
      transfers,
    ),
    screen(
      'incoming-stock-transfer',
      '/incoming-stock-transfer',
      () => import('./transfers/incoming/IncomingTransfersView.vue'),
      transfers,
    ),
    screen(
      'view-stock-transfer',
      '/view-stock-transfer',
      () => import('./transfers/incoming/ViewTransferView.vue'),
      transfers,
    ),
    screen(
      'saved-stock-transfer',
      '/saved-stock-transfer',
      () => import('./transfers/lists/SavedTransfersView.vue'),
      transfers,
    ),
    screen(
      'not-received-transfer',
      '/not-received-transfer',
      () => import('./transfers/lists/NotReceivedTransfersView.vue'),
      transfers,
    ),
    screen(
      'rejected-stock-transfer',
      '/rejected-stock-transfer',
      () => import('./transfers/lists/RejectedTransfersView.vue'),
      transfers,
    ),

    // Prices
    screen(
      'mass-price-edit',
      '/mass-price-edit',
      () => import('./prices/MassPriceEditView.vue'),
      needs('massPriceEditor'),
    ),
    screen('MassStockUpdate', '/MassStockUpdate', () => import('./massUpdate/MassStockUpdate.vue'), {
      ...needs('massUpdate'),
      viewKeys: ['tab'],
    }),

    // Specials
    screen('specials', '/specials', () => import('./specials/SpecialsView.vue'), needs('Specail')),
    screen('create-special', '/create-special', () => import('./specials/CreateSpecialView.vue'), needs('Specail')),
    screen('discountSpecial', '/discountSpecial/:id', () => import('./specials/editors/DiscountSpecial.vue'), specials),
    screen('multiSpecials', '/multiSpecial/:id', () => import('./specials/editors/MultiSpecial.vue'), specials),
    screen('comboSpecial', '/comboSpecial/:id', () => import('./specials/editors/ComboSpecial.vue'), specials),
    screen('specials-edit', '/specials-edit', () => import('./specials/SpecialsPlaceholder.vue')),
    screen('ActiveSpecials', '/active-specials', () => import('./specials/ActiveSpecialsView.vue'), needs('Specail')),
    screen('expiring-stock', '/stock/expiring', () => import('./expiring/ExpiringStockView.vue')),
  ],
}
