/*
 * Checks the whole route table in the client's real router, and the rights that the menus and the
 * manual's links ask for. The routes are added once, with empty components in place of their
 * views, and the tests then only push, resolve or list them. The two large tables at the end are
 * complete: a right, a path or a label that is added, renamed or moved must be changed there too,
 * which makes each change of access a visible one.
 */
import { beforeAll, expect, it } from 'vitest'
import type { RouteRecordRaw } from 'vue-router'
import { router } from '@/core/navigation/router'
import { routes } from '@/routes'
import { helpRoutePermissions } from '@/settings/help/jumps'
import { keyOf } from '@/shared/access/targets'
import { officeMenu } from '@/shell/menu/officeMenu'
import { storeMenu } from '@/shell/menu/storeMenu'

/** The table decides what opens; what it draws is left out here. */
const undrawn = (route: RouteRecordRaw): RouteRecordRaw =>
  ({
    ...route,
    ...(route.component && { component: {} }),
    ...(route.children && { children: route.children.map(undrawn) }),
  }) as RouteRecordRaw

// `addRoute` takes a record with its children, so adding the frames adds their screens as well.
beforeAll(() => routes.map(undrawn).forEach((route) => router.addRoute(route)))

// A fixed path wins over one with a parameter: "new" opens the creation screen, while 7 opens the
// detail. Upper and lower case count, as the two expense category paths lead to different screens.
// An address that no screen has ends at the catch-all route, whose name is undefined.
it.each([
  ['/franchise/stock/templates/new', 'FranchiseTemplateCreate'],
  ['/franchise/stock/templates/7', 'FranchiseTemplateDetail'],
  ['/sap', 'SapInvoices'],
  ['/store/accounting', 'AccountingInvoices'],
  ['/security/group/Manager', 'security-management'],
  ['/stock-cases', 'stock-cases'],
  ['/ticket', 'Create-Ticket'],
  ['/ticket/12', 'TicketDetail'],
  ['/createExpenseCategory', 'createExpenseCategory'],
  ['/CreateExpenseCategory', 'CreateExpenseCategory'],
  ['/select-store', 'SelectStore'],
  ['/SelectStore', undefined],
])('%s opens %s', async (path, name) => {
  // The current route changes only once the navigation is over, so the push is awaited.
  await router.push(path)
  expect(router.currentRoute.value.name).toBe(name)
})

it('the name of both store choices opens the newer one', () => {
  expect(router.resolve({ name: 'SelectStore' }).path).toBe('/select-store')
})

it("knows every path that the manual's links guard", () => {
  // The last match is the innermost record, the screen and not its frame. Its path can end in a
  // slash, as "/stock-cases/" does, and is compared without it. An unknown path matches the
  // catch-all, whose own path is a pattern and so differs from the address.
  const isUnknown = (path: string) => router.resolve(path).matched.at(-1)?.path.replace(/\/$/, '') !== path
  expect(Object.keys(helpRoutePermissions).filter(isUnknown)).toEqual([])
})

it("every link that the manual guards asks for a right: the screen's own, or one that it names", () => {
  // The key that the manual names goes first, and the screen's first right stands in only where
  // there is none. `resolve` merges the meta of the frame and the screen, so rights set on either
  // would be found.
  const rightOf = ([path, guard]: [string, { key?: string } | undefined]) =>
    guard?.key ?? router.resolve(path).meta.rights?.[0]
  // Comparing with an empty list makes a failure name the links concerned.
  expect(Object.entries(helpRoutePermissions).filter((link) => !rightOf(link))).toEqual([])
})

it('these addresses ask for a right, and no others', () => {
  const asked: Record<string, string[]> = {}
  // `getRoutes` gives a flat list in which children stand beside their frames, each with its full
  // path and its own meta. Screens with several rights are grouped under all of them, in the order
  // in which the screen names them, so "GRV or EditCred" and "EditCred or GRV" are two groups.
  // Routes without rights are left out.
  for (const { path, meta } of router.getRoutes()) if (meta.rights) (asked[meta.rights.join(' or ')] ??= []).push(path)
  // Sorting makes the result independent of the order in which the areas are added. The default
  // sort puts capitals before small letters, so "/GRV" comes ahead of "/central-grv-management".
  Object.values(asked).forEach((paths) => paths.sort())
  expect(asked).toEqual({
    AddCred: ['/supplier-create'],
    AddDeb: ['/debtor-create'],
    Adjustment: ['/stock-adjustment', '/stock-conversion'],
    bofficeCashup: ['/storeCashups'],
    convertToInvoice: ['/invoice-delivery-note'],
    CreateEmp: ['/employee-create'],
    currency: ['/currency'],
    Debtor: ['/edit-main-debtor', '/main-debtors'],
    deleteCode: ['/StockArchive'],
    Department: ['/stock-categories-search'],
    EditCred: ['/supplier-search'],
    EditDeb: ['/debtor-search'],
    editEmp: ['/employee-search', '/employee-update', '/security'],
    editStock: ['/stock-recipes-list', '/stock-search'],
    financePanel: ['/AssetCategories'],
    floatSetup: ['/Float-screen'],
    franchiseSection: [
      '/create-missing-item',
      '/incoming-stock-transfer',
      '/not-received-transfer',
      '/rejected-stock-transfer',
      '/saved-stock-transfer',
      '/select-cooking-instructions',
      '/select-receiving-store',
      '/stock-transfer',
      '/transfer-items',
      '/transfer-items-search',
      '/view-stock-transfer',
    ],
    GRV: [
      '/GRV',
      '/central-grv-management',
      '/smart-invoice-grv',
      '/smart-invoice-imports',
      '/stock-received-supplier',
    ],
    invoiceCapture: ['/createExpenseCategory'],
    LaybySale: ['/Layby', '/lay-by-customer'],
    LoadTable: ['/quotes'],
    manualEntry: ['/create-manual-ledger-entry'],
    massPriceEditor: ['/mass-price-edit'],
    MassProduction: ['/stock-production'],
    massUpdate: ['/MassStockUpdate'],
    Payment: ['/PaymentMethods', '/RecievePayment', '/pointOfPayment'],
    Reports: ['/DeliveryNotes', '/InvoiceRecords', '/invoice-refund/:invNum', '/reports/tally', '/view-invoices'],
    Settings: [
      '/Labelsetup',
      '/Shortcuts',
      '/SystemAdjustments',
      '/SystemSettings',
      '/TrellanOptions',
      '/TrellanSignup',
      '/UpdateTrellanDetails',
      '/email-setup/:mainCustomerID',
    ],
    Specail: ['/active-specials', '/create-special', '/specials'],
    'Specail or editStock or addStock or Department': [
      '/comboSpecial/:id',
      '/discountSpecial/:id',
      '/multiSpecial/:id',
    ],
    StockTake: ['/stock-take'],
    viewPurchaseOrder: ['/view-purchase-orders'],
    'EditCred or GRV': ['/supplier-update'],
    'EditDeb or Debtor': ['/debtor-update'],
    'addStock or editStock or Department': ['/stock-create'],
    'editStock or addStock or Department': [
      '/CaseHierachy',
      '/cooking-instructions',
      '/stock-cases/',
      '/stock-edit',
      '/stock-recipes',
    ],
    'financePanel or manualEntry': [
      '/AssetRecords',
      '/expense-category/details',
      '/finance-select',
      '/viewExpenseRecords',
      '/viewExpensecategories',
    ],
    'financePanel or ViewAllSafes': ['/safe-search'],
    'financePanel or ViewAllSafes or Payment': ['/view-safe'],
    'GRV or EditCred': ['/resume-saved-grv'],
    'GRV or EditCred or viewPurchaseOrder': ['/stock-receive-items'],
    'viewPurchaseOrder or EditCred or GRV': ['/editItemsReceived', '/view-gate-entry'],
  })
})

it('the menus ask for the right of each entry', () => {
  const asked: Partial<Record<string, string[]>> = {}
  // The store's menu is a list of groups whose entries are lists under keys, so it is flattened
  // twice; the office menu has its lists directly under keys and needs it once.
  const entriesOfStore = storeMenu.flatMap(({ entries }) => Object.values(entries).flat())
  for (const entry of [...entriesOfStore, ...Object.values(officeMenu).flat()]) {
    const key = keyOf(entry)
    // The set keeps a label once where several entries share it under one right. Labels are
    // compared as written, so "Cash & Accounts" and "Cash and Accounts" both stay. Entries without
    // a key are passed over.
    if (key) asked[key] = [...new Set([...(asked[key] ?? []), entry.label])].sort()
  }
  expect(asked).toEqual({
    AddCred: ['Create Supplier'],
    AddDeb: ['Create Account Customer', 'Create Customer'],
    addStock: ['Create Item'],
    Adjustment: ['Stock Adjustments', 'Stock Conversion'],
    Boffice: ['Report an Issue', 'View Tickets'],
    bofficeCashup: ['Cashup Reports', 'Store Cashups'],
    cashflowStatement: ['Cash Flow Statement'],
    CreateEmp: ['Create Employee'],
    currency: ['Currency Setup'],
    Debtor: ['Franchise / Main Debtors'],
    deleteCode: ['Delete Stock'],
    Department: ['Stock Categories'],
    EditCred: ['Edit Supplier'],
    EditDeb: ['Edit Account Customer', 'Edit Customer'],
    editEmp: ['Edit Employee', 'Employee Security'],
    editStock: ['Edit Stock', 'Edit Stock Item', 'Recipes'],
    financePanel: [
      'Cash & Accounts',
      'Cash and Accounts',
      'Expense Categories',
      'Expense Records',
      'Expense Reports',
      'Fixed Asset Categories',
      'Fixed Asset Records',
    ],
    floatSetup: ['Edit Float'],
    franchiseSection: ['Franchise Management', 'Stock Transfer'],
    GRV: ['Central GRV Management', 'Receive Stock', 'Receive Stock / GRV'],
    LaybySale: ['Layby Customers'],
    LoadTable: ['Quote', 'View Quotes'],
    manualEntry: ['Ledger Entries'],
    massPriceEditor: ['Mass Price Edit'],
    MassProduction: ['Production'],
    massUpdate: ['Mass Stock Update'],
    Payment: ['Payment Methods', 'Proof-Of-Payment'],
    Reports: [
      'Delivery Notes',
      'Device Login Records',
      'GRV Reports',
      'Invoice',
      'Legacy Reports',
      'Low Stock Alert',
      'New Reports Platform',
      'Reports & Analytics',
      'Stock Value',
      'Tally Reports',
      'View Invoices',
    ],
    Settings: [
      'Manage Online Store',
      'Request Account',
      'Reset Account',
      'Shortcuts',
      'Smart Invoicing',
      'System Settings',
      'Trellan Settings',
    ],
    Specail: ['Active Specials', 'Specials'],
    StockTake: ['Stock Take'],
    vatReports: ['Income Statement', 'VAT Reports'],
    viewPurchaseOrder: ['Purchase Orders'],
  })
})
