import type { RouteComponent, RouteMeta, RouteRecordRaw } from 'vue-router'
import type { Access } from '@/core/navigation/router'

/**
 * Every screen of the client: name, path and, where it is built, its component, loaded on the first visit.
 * Paths are compared with regard to letter case; a fixed path wins over one with parameters.
 */
type Screen = () => Promise<RouteComponent | { default: RouteComponent }>

const comingScreen: Screen = () => import('@/core/kit/page/ComingScreen.vue')

const dashboard: Screen = () => import('@/shell/dashboard/StoreDashboard.vue')

function screen(name: string, path: string, component: Screen = comingScreen, meta?: RouteMeta): RouteRecordRaw {
  return { name, path, component, meta }
}

/** A group of screens at one address, opened on its first child. */
function section(path: string, children: RouteRecordRaw[], name?: string): RouteRecordRaw {
  return { path, name, redirect: `${path}/${children[0]!.path}`, children } as RouteRecordRaw
}

const signIn: RouteMeta = { access: 'open', isSignIn: true }
const employeeSignIn: RouteMeta = { access: 'store', isSignIn: true }

/** One login that ends on a screen of its own under each name. */
function storeUserLogin(variant: string): RouteRecordRaw {
  return {
    ...screen(variant, `/${variant}`, () => import('@/session/stores/StoreUserLogin.vue'), signIn),
    props: { variant },
  } as RouteRecordRaw
}

/** Screens without a frame. */
const signInScreens = [
  screen('login', '/', () => import('@/session/account/LoginView.vue'), signIn),
  screen('FranchiseLogin', '/franchise-login', () => import('@/session/account/LoginView.vue'), signIn),
  storeUserLogin('StoreTologin'),
  screen('userLogin', '/userLogin', () => import('@/session/employee/UserLoginView.vue'), employeeSignIn),
  screen('SelectStore', '/select-store', () => import('@/session/stores/SelectStoreView.vue'), signIn),
  screen('verifySupportLogin', '/verifySupportLogin', () => import('@/session/support/SupportStaffView.vue'), signIn),
  screen('SupportOtp', '/SupportOtp', () => import('@/session/support/SupportOtp.vue'), signIn),
  screen('EmployeeOtp', '/employee-otp', () => import('@/session/employee/EmployeeOtp.vue'), employeeSignIn),
]

/** Head office: a signed-in account is enough. */
const officeScreens = [
  screen('Reports', '/Reports'),
  screen('Franchise-employee-update', '/Franchise-employee-update'),
  screen('Support', '/Support'),
  screen('FranchiseSelectStore', '/FranchiseSelectStore', comingScreen, { access: 'open' }),
  screen('Messages', '/Messages'),
  screen('FranchiseFinance', '/FranchiseFinance'),
  screen('LoginStats', '/LoginStats'),
  // The older store login shares its name with /select-store, which keeps it: this one is reached by its path.
  { path: '/SelectStore', component: () => import('@/session/stores/FranchiseStoreLogin.vue'), meta: signIn },
  screen('Invoices', '/Invoices'),
  screen('FranchiseHR', '/FranchiseHR'),
  screen('Franchise-Security', '/Franchise-Security'),
  screen('FranchiseHomeNew', '/franchise'),
  screen('FranchiseStores', '/franchise/stores'),
  screen('FranchiseStoreDetail', '/franchise/stores/:id'),
  screen('FranchiseStoreEdit', '/franchise/stores/:id/edit'),
  screen('FranchiseHRNew', '/franchise/hr'),
  screen('FranchiseEmployees', '/franchise/hr/employees'),
  screen('FranchiseSecurities', '/franchise/hr/securities'),
  screen('FranchiseStockNew', '/franchise/stock'),
  screen('FranchiseQuickLink', '/franchise/quick-link'),
  screen('FranchiseTemplatesList', '/franchise/stock/templates'),
  screen('FranchiseStoreGroups', '/franchise/stock/store-groups'),
  screen('FranchiseTemplateCreate', '/franchise/stock/templates/new'),
  screen('FranchiseTemplateDetail', '/franchise/stock/templates/:templateId'),
  screen('FranchiseTemplateEdit', '/franchise/stock/templates/:templateId/edit'),
  screen('FranchiseTemplateApply', '/franchise/stock/templates/:templateId/apply'),
  screen('FranchiseTemplateRuns', '/franchise/stock/templates/:templateId/runs'),
  screen('FranchiseFundsNew', '/franchise/funds'),
  screen('FranchiseCustomersNew', '/franchise/customers'),
  screen('FranchiseDeviceLoginRecords', '/franchise/reports/device-logins'),
  storeUserLogin('StoreLogin'),
  screen('StoreManagement', '/StoreManagement', () => import('@/session/stores/StoreManagement.vue')),
  storeUserLogin('LoginToStore'),
  screen('Create-Employee', '/Create-Employee'),
  screen('Edit-Employee', '/Edit-Employee'),
  screen('Franchise-Securities', '/Franchise-Securities'),
]

/** The store: an employee must be signed in to it. */
const storeScreens = [
  section('/sap', [
    screen('SapInvoices', 'invoices'),
    screen('SapStock', 'stock'),
    screen('SapDebtors', 'debtors'),
    screen('SapSync', 'sync'),
  ]),
  section('/sage', [
    screen('SageInvoices', 'invoices'),
    screen('SageStock', 'stock'),
    screen('SageCustomers', 'customers'),
    screen('SageSync', 'sync'),
  ]),
  section('/sage300', [
    screen('Sage300Invoices', 'invoices'),
    screen('Sage300Stock', 'stock'),
    screen('Sage300Customers', 'customers'),
    screen('Sage300Sync', 'sync'),
    screen('Sage300Logs', 'logs'),
  ]),
  screen('ActiveSpecials', '/active-specials'),
  screen('expiring-stock', '/stock/expiring'),
  screen('stock', '/stock', dashboard),
  screen('dashboard', '/dashboard', dashboard),
  screen('storeCashups', '/storeCashups'),
  section(
    '/store/accounting',
    [
      screen('AccountingInvoices', 'invoices'),
      screen('AccountingPayments', 'payments'),
      screen('AccountingMasters', 'masters'),
      screen('AccountingLedgers', 'ledgers'),
      screen('AccountingTax', 'tax'),
    ],
    'AccountingIntegration',
  ),
  screen('TallyReports', '/reports/tally'),
  screen('stock-create', '/stock-create', () => import('@/stock/item/create/CreateStockView.vue')),
  screen('stock-search', '/stock-search', () => import('@/stock/search/StockSearchView.vue')),
  screen('case-hierarchy', '/CaseHierachy', () => import('@/stock/cases/CaseHierarchy.vue')),
  screen('stock-edit', '/stock-edit', () => import('@/stock/item/edit/EditStockView.vue')),
  screen('stock-received-supplier', '/stock-received-supplier'),
  screen('editItemsReceived', '/editItemsReceived'),
  screen('stock-receive-items', '/stock-receive-items'),
  screen('resume-saved-grv', '/resume-saved-grv'),
  screen('central-grv-management', '/central-grv-management'),
  screen('smart-invoice-grv', '/smart-invoice-grv'),
  screen('stock-take', '/stock-take'),
  screen('stock-recipes', '/stock-recipes'),
  screen('stock-recipes-list', '/stock-recipes-list'),
  screen('cooking-instructions', '/cooking-instructions'),
  screen('view-purchase-orders', '/view-purchase-orders'),
  screen('view-gate-entry', '/view-gate-entry'),
  screen('stock-cases', '/stock-cases/', () => import('@/stock/cases/StockCaseLinkView.vue')),
  screen(
    'stock-cooking-instructions',
    '/stock-cooking-instructions',
    () => import('@/shell/dashboard/StockDashboard.vue'),
  ),
  screen('stock-categories-search', '/stock-categories-search', () => import('@/stock/categories/ViewCategories.vue')),
  screen('stock-adjustment', '/stock-adjustment'),
  screen('stock-production', '/stock-production'),
  screen('PaymentMethods', '/PaymentMethods'),
  screen('specials', '/specials'),
  // Permissions of a head-office role, opened from the head-office role list.
  screen('FranchiseEmployeeType', '/FranchiseEmployeeType', comingScreen, { access: 'account' }),
  screen('discountSpecial', '/discountSpecial/:id'),
  screen('multiSpecials', '/multiSpecial/:id'),
  screen('comboSpecial', '/comboSpecial/:id'),
  screen('create-special', '/create-special'),
  screen('specials-edit', '/specials-edit'),
  screen('mass-price-edit', '/mass-price-edit'),
  screen('MassStockUpdate', '/MassStockUpdate'),
  screen('stock-conversion', '/stock-conversion'),
  screen('debtor-create', '/debtor-create'),
  screen('pre-loyalty', '/pre-loyalty'),
  screen('main-debtors', '/main-debtors'),
  screen('Layby', '/Layby'),
  screen('lay-by-customer', '/lay-by-customer'),
  screen('Loyalty', '/Loyalty'),
  screen('DebtorSafe', '/DebtorSafe'),
  screen('edit-main-debtor', '/edit-main-debtor'),
  screen('debtor-search', '/debtor-search'),
  screen('RecievePayment', '/RecievePayment'),
  screen('debtor-update', '/debtor-update'),
  screen('invoice-delivery-note', '/invoice-delivery-note'),
  screen('quotes', '/quotes'),
  screen('ViewInvoices', '/view-invoices'),
  screen('InvoiceRefund', '/invoice-refund/:invNum'),
  screen('pointOfPayment', '/pointOfPayment'),
  screen('DeliveryNotes', '/DeliveryNotes'),
  screen('createExpenseCategory', '/createExpenseCategory'),
  screen('viewExpensecategories', '/viewExpensecategories'),
  screen('viewExpenseRecords', '/viewExpenseRecords'),
  screen('expense-category-details', '/expense-category/details'),
  screen('supplier-create', '/supplier-create'),
  screen('GRV', '/GRV'),
  screen('supplier-search', '/supplier-search'),
  screen('supplier-update', '/supplier-update'),
  screen('employee-create', '/employee-create'),
  screen('employee-search', '/employee-search'),
  screen('Float-screen', '/Float-screen'),
  screen('employee-update', '/employee-update', () => import('@/people/employees/EmployeeUpdate.vue')),
  screen('security-management', '/security'),
  screen('stock-transfer', '/stock-transfer'),
  screen('create-missing-item', '/create-missing-item', () => import('@/stock/branch/CreateMissingItem.vue')),
  screen('incoming-stock-transfer', '/incoming-stock-transfer'),
  screen('rejected-stock-transfer', '/rejected-stock-transfer'),
  screen('saved-stock-transfer', '/saved-stock-transfer'),
  screen('not-received-transfer', '/not-received-transfer'),
  screen('view-stock-transfer', '/view-stock-transfer'),
  screen('transfer-items', '/transfer-items'),
  screen('StockArchive', '/StockArchive'),
  screen('transfer-items-search', '/transfer-items-search'),
  screen('select-receiving-store', '/select-receiving-store'),
  screen('AssetCategories', '/AssetCategories'),
  screen('AssetRecords', '/AssetRecords'),
  screen('select-cooking-instructions', '/select-cooking-instructions'),
  screen('CreateExpenseCategory', '/CreateExpenseCategory'),
  screen('TrellanOptions', '/TrellanOptions'),
  screen('ResetAccount', '/ResetAccount'),
  screen('Acknowledgement', '/Acknowledgement'),
  screen('TrellanRecords', '/TrellanRecords'),
  screen('TrellanSignup', '/TrellanSignup'),
  screen('UpdateTrellanDetails', '/UpdateTrellanDetails'),
  screen('smart-invoicing-setup', '/smart-invoicing-setup', comingScreen, { requiresOtpVerification: true }),
  screen('finance-select', '/finance-select'),
  screen('currency', '/currency'),
  screen('safe-search', '/safe-search'),
  screen('view-safe', '/view-safe'),
  screen('email-setup', '/email-setup/:mainCustomerID'),
  screen('SystemSettings', '/SystemSettings'),
  screen('Shortcuts', '/Shortcuts'),
  screen('SystemAdjustments', '/SystemAdjustments'),
  screen('Labelsetup', '/Labelsetup'),
  { ...screen('Create-Ticket', '/Ticket'), alias: '/ticket' } as RouteRecordRaw,
  screen('ViewOpenTicket', '/ViewOpenTicket'),
  screen('smart-invoice-imports', '/smart-invoice-imports'),
  screen('create-manual-ledger-entry', '/create-manual-ledger-entry'),
  screen('RestAccount', '/RestAccount'),
  screen('DrovixMobileSetup', '/DrovixMobileSetup'),
  screen('LoyaltySetup', '/LoyaltySetup'),
  screen('LoyaltyCustomers', '/LoyaltyCustomers'),
  screen('ViewClosedTicket', '/ViewClosedTicket'),
  screen('TicketDetail', '/ticket/:id'),
  screen('help', '/help'),
  screen('updates', '/updates', () => import('@/settings/updates/Updates.vue')),
  screen('InvoiceRecords', '/InvoiceRecords'),
]

/** Older addresses of the security screen. */
const formerSecurityScreens = Object.entries({
  'employee-security': '/employee-security',
  'employee-security-type': '/employee-security-type',
  'employee-security-update': '/employee-security-update',
  'security-groups': '/security-groups',
  'security-types': '/security/group/:groupName',
  'security-permissions': '/security/group/:groupName/type/:typeName',
}).map(([name, path]) => ({ name, path, redirect: { name: 'security-management' } }))

function frame(component: Screen, access: Access, children: RouteRecordRaw[]): RouteRecordRaw {
  return { path: '/', component, meta: { access }, children } as RouteRecordRaw
}

export const routes: RouteRecordRaw[] = [
  ...signInScreens,
  frame(() => import('@/shell/frames/OfficeFrame.vue'), 'account', officeScreens),
  frame(() => import('@/shell/frames/StoreFrame.vue'), 'employee', [...storeScreens, ...formerSecurityScreens]),
  { path: '/:unknown(.*)*', component: () => import('@/core/kit/page/NotFound.vue'), meta: { access: 'employee' } },
]
