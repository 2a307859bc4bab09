import {
  mdiAccountEditOutline,
  mdiAccountGroupOutline,
  mdiAccountKeyOutline,
  mdiAccountPlusOutline,
  mdiAccountTieOutline,
  mdiAlertOutline,
  mdiArchiveOutline,
  mdiAutorenew,
  mdiBankOutline,
  mdiBookOpenOutline,
  mdiCalculatorVariantOutline,
  mdiCartOutline,
  mdiCashFast,
  mdiCashMinus,
  mdiCashMultiple,
  mdiCashRegister,
  mdiChartBoxOutline,
  mdiChartLine,
  mdiClipboardListOutline,
  mdiCogOutline,
  mdiConnection,
  mdiCreditCardOutline,
  mdiCubeOutline,
  mdiCurrencyUsd,
  mdiDomain,
  mdiDownloadOutline,
  mdiFactory,
  mdiFileCertificateOutline,
  mdiFileChartOutline,
  mdiFileDocumentEditOutline,
  mdiFileExportOutline,
  mdiFileTreeOutline,
  mdiFormatListBulletedType,
  mdiHandCoinOutline,
  mdiHandshakeOutline,
  mdiHelpCircleOutline,
  mdiKeyboardOutline,
  mdiLifebuoy,
  mdiLogout,
  mdiMessageAlertOutline,
  mdiNotebookEditOutline,
  mdiOfficeBuildingOutline,
  mdiPackageVariant,
  mdiPackageVariantPlus,
  mdiPencilBoxMultipleOutline,
  mdiPencilOutline,
  mdiPercentOutline,
  mdiPlusMinusVariant,
  mdiPotSteamOutline,
  mdiPuzzleOutline,
  mdiReceiptTextCheckOutline,
  mdiReceiptTextOutline,
  mdiSafeSquareOutline,
  mdiScaleBalance,
  mdiShieldAccountOutline,
  mdiStarCircleOutline,
  mdiStoreOutline,
  mdiStorefrontOutline,
  mdiSwapHorizontal,
  mdiTableLarge,
  mdiTagMultipleOutline,
  mdiTagOutline,
  mdiTicketOutline,
  mdiTimerSandEmpty,
  mdiTrashCanOutline,
  mdiTruckDeliveryOutline,
  mdiTruckOutline,
  mdiViewDashboardOutline,
  mdiWalletOutline,
  mdiWarehouse,
} from '@mdi/js'
import { openConfiguredPage } from '@/core/navigation/configuredPages'
import type { MenuEntry, MenuSection } from './menu'
import SalesDump from '@/shell/bar/SalesDump.vue'
import {
  openAnalytics,
  openBelowMin,
  openCashFlowStatement,
  openGrvReceived,
  openLegacyReports,
  openOnlineStoreAdmin,
  openReportsPlatform,
} from './reportPages'
import { logOutEmployee, switchStore } from '@/shared/access/leaving'
import { dispatch, getters } from '@/store/store'

const hasPaymentsAccount = () => Boolean(getters.getTrellanDetails)
const isSapIntegrated = () => Boolean(getters['integrations/sap/isSapIntegrated'])
const isSageIntegrated = () => Boolean(getters['integrations/sage/isSageIntegrated'])
const isSage300Integrated = () => Boolean(getters['integrations/sage300/isSage300Integrated'])

// Entries that stand in more than one section.
const createItem: MenuEntry = { label: 'Create Item', icon: mdiPackageVariantPlus, to: 'stock-create', key: 'addStock' }
const editStock: MenuEntry = { label: 'Edit Stock', icon: mdiPencilOutline, to: 'stock-search', key: 'editStock' }
const receiveStock: MenuEntry = {
  label: 'Receive Stock',
  icon: mdiTruckDeliveryOutline,
  to: 'stock-received-supplier',
  key: 'GRV',
}
const stockTake: MenuEntry = { label: 'Stock Take', icon: mdiClipboardListOutline, to: 'stock-take', key: 'StockTake' }
const expiringStock: MenuEntry = { label: 'Expiring Stock', icon: mdiTimerSandEmpty, to: 'expiring-stock' }
const createCustomer: MenuEntry = {
  label: 'Create Customer',
  icon: mdiAccountPlusOutline,
  to: 'debtor-create',
  key: 'AddDeb',
}
const editCustomer: MenuEntry = {
  label: 'Edit Customer',
  icon: mdiAccountEditOutline,
  to: 'debtor-search',
  key: 'EditDeb',
}
const viewInvoices: MenuEntry = {
  label: 'View Invoices',
  icon: mdiReceiptTextOutline,
  to: 'ViewInvoices',
  key: 'Reports',
  lock: 'LoadTable',
}
const quotes: MenuEntry = { label: 'View Quotes', icon: mdiFileDocumentEditOutline, to: 'quotes', key: 'LoadTable' }
const cashups: MenuEntry = { label: 'Store Cashups', icon: mdiCashMultiple, to: 'storeCashups', key: 'bofficeCashup' }
const accounts: MenuEntry = {
  label: 'Cash and Accounts',
  icon: mdiSafeSquareOutline,
  to: 'safe-search',
  key: 'financePanel',
  staysOpen: true,
}
const expenses: MenuEntry = {
  label: 'Expense Records',
  icon: mdiCashMinus,
  to: 'viewExpenseRecords',
  key: 'financePanel',
  staysOpen: true,
}
const vatReports: MenuEntry = {
  label: 'VAT Reports',
  icon: mdiPercentOutline,
  run: () => openAnalytics('vatReports'),
  key: 'vatReports',
  staysOpen: true,
}
const vatCodesGuide: MenuEntry = {
  label: 'VAT Codes Guide',
  icon: mdiBookOpenOutline,
  run: () => openConfiguredPage('vatCodesGuideAddress'),
  staysOpen: true,
}

const paymentsAccount = {
  words: ['Reset Account', 'Request Account'],
  icon: mdiAccountKeyOutline,
  key: 'Settings',
  activeOn: ['RestAccount', 'TrellanSignup'],
} satisfies Partial<MenuEntry>

/** Above the sections, always in reach. */
export const firstEntries: MenuEntry[] = [
  { label: 'Dashboard', icon: mdiViewDashboardOutline, to: 'dashboard' },
  expiringStock,
]

/** Every way into the store's screens, in the order of the day. Permission keys are spelled as the server spells them. */
export const storeMenu: MenuSection[] = [
  {
    title: 'Daily Operations',
    icon: mdiStoreOutline,
    isOpenAtStart: true,
    entries: {
      'Stock Management': [createItem, editStock, receiveStock, stockTake],
      'Customer Service': [createCustomer, editCustomer, viewInvoices],
      'Till Management': [
        { label: 'Edit Float', icon: mdiCashRegister, to: 'Float-screen', key: 'floatSetup' },
        cashups,
        { label: 'Shortcuts', icon: mdiKeyboardOutline, to: 'Shortcuts', key: 'Settings' },
      ],
    },
  },
  {
    title: 'Add-ons & Integrations',
    icon: mdiPuzzleOutline,
    entries: {
      '': [
        { ...paymentsAccount, label: 'Reset Account', isShown: hasPaymentsAccount, to: 'RestAccount' },
        { ...paymentsAccount, label: 'Request Account', isShown: () => !hasPaymentsAccount(), to: 'TrellanSignup' },
        {
          label: 'Qorv-Accounting',
          icon: mdiCalculatorVariantOutline,
          words: ['Accounting', 'Qorv-Accounting', 'QuickBooks'],
          to: 'AccountingIntegration',
          activeOn: [
            'AccountingIntegration',
            'AccountingInvoices',
            'AccountingPayments',
            'AccountingMasters',
            'AccountingLedgers',
            'AccountingTax',
          ],
        },
        {
          label: 'Manage Online Store',
          icon: mdiStorefrontOutline,
          words: ['Online Store', 'Manage Online Store'],
          run: openOnlineStoreAdmin,
          key: 'Settings',
          lock: false,
          staysOpen: true,
        },
        {
          label: 'Sage Dashboard',
          icon: mdiChartBoxOutline,
          isShown: isSageIntegrated,
          to: 'SageInvoices',
          activeOn: ['SageInvoices', 'SageStock', 'SageCustomers', 'SageSync'],
        },
        {
          label: 'Sage 300 Dashboard',
          icon: mdiChartBoxOutline,
          isShown: isSage300Integrated,
          to: 'Sage300Invoices',
          activeOn: ['Sage300Invoices', 'Sage300Stock', 'Sage300Customers', 'Sage300Sync', 'Sage300Logs'],
        },
        { label: 'Mintova', icon: mdiWalletOutline, run: () => openConfiguredPage('walletWebAddress') },
        { label: 'Loyalty Setup', icon: mdiStarCircleOutline, to: 'LoyaltySetup' },
      ],
    },
  },
  {
    title: 'Sales Management',
    icon: mdiReceiptTextOutline,
    entries: {
      '': [
        { ...viewInvoices, label: 'Invoice' },
        { ...quotes, label: 'Quote' },
        { ...cashups, label: 'Cashup Reports' },
        { label: 'Active Specials', icon: mdiTagMultipleOutline, to: 'ActiveSpecials', key: 'Specail' },
      ],
    },
  },
  {
    title: 'Supplier Management',
    icon: mdiHandshakeOutline,
    entries: {
      '': [
        { label: 'Create Supplier', icon: mdiAccountPlusOutline, to: 'supplier-create', key: 'AddCred' },
        { label: 'Edit Supplier', icon: mdiAccountTieOutline, to: 'supplier-search', key: 'EditCred' },
      ],
    },
  },
  {
    title: 'Reports & Analytics',
    icon: mdiChartLine,
    entries: {
      'Standard Reports': [
        { label: 'Legacy Reports', icon: mdiFileChartOutline, run: openLegacyReports, key: 'Reports' },
        { label: 'New Reports Platform', icon: mdiChartBoxOutline, run: openReportsPlatform, key: 'Reports' },
        { label: 'Tally Reports', icon: mdiTableLarge, to: 'TallyReports', key: 'Reports' },
      ],
      'Financial Reports': [
        vatReports,
        vatCodesGuide,
        {
          label: 'Income Statement',
          icon: mdiScaleBalance,
          run: () => openAnalytics('IncomeStatement'),
          key: 'vatReports',
          staysOpen: true,
        },
        { ...accounts, label: 'Cash & Accounts' },
        { ...expenses, label: 'Expense Reports' },
        {
          label: 'Cash Flow Statement',
          icon: mdiCashFast,
          run: openCashFlowStatement,
          key: 'cashflowStatement',
          lock: 'financePanel',
          staysOpen: true,
        },
      ],
      'Inventory Reports': [
        {
          label: 'Stock Value',
          icon: mdiWarehouse,
          run: () => dispatch('openStockValueReport'),
          key: 'Reports',
          staysOpen: true,
        },
        { label: 'Low Stock Alert', icon: mdiAlertOutline, run: openBelowMin, key: 'Reports', staysOpen: true },
        { label: 'GRV Reports', icon: mdiTruckOutline, run: openGrvReceived, key: 'Reports', staysOpen: true },
      ],
      'Data Export': [
        { label: 'Sales Dump Export', icon: mdiFileExportOutline, lock: 'SalesReport', panel: SalesDump },
      ],
    },
  },
  {
    title: 'Stock Management',
    icon: mdiPackageVariant,
    entries: {
      '': [
        createItem,
        { ...editStock, label: 'Edit Stock Item' },
        { label: 'Delete Stock', icon: mdiTrashCanOutline, to: 'StockArchive', key: 'deleteCode', isDanger: true },
        { label: 'Specials', icon: mdiTagOutline, to: 'specials', key: 'Specail' },
        { ...expiringStock, lock: 'Specail' },
        { label: 'Mass Price Edit', icon: mdiPencilBoxMultipleOutline, to: 'mass-price-edit', key: 'massPriceEditor' },
        { label: 'Mass Stock Update', icon: mdiFormatListBulletedType, to: 'MassStockUpdate', key: 'massUpdate' },
        { label: 'Stock Categories', icon: mdiFileTreeOutline, to: 'stock-categories-search', key: 'Department' },
        { ...receiveStock, label: 'Receive Stock / GRV', words: ['Receive Stock', 'GRV'] },
        { label: 'Central GRV Management', icon: mdiTruckOutline, to: 'central-grv-management', key: 'GRV' },
        { label: 'Purchase Orders', icon: mdiCartOutline, to: 'view-purchase-orders', key: 'viewPurchaseOrder' },
        { label: 'Production', icon: mdiFactory, to: 'stock-production', key: 'MassProduction' },
        { label: 'Stock Adjustments', icon: mdiPlusMinusVariant, to: 'stock-adjustment', key: 'Adjustment' },
        stockTake,
        { label: 'Recipes', icon: mdiPotSteamOutline, to: 'stock-recipes-list', key: 'editStock' },
        { label: 'Stock Transfer', icon: mdiSwapHorizontal, to: 'stock-transfer', key: 'franchiseSection' },
        { label: 'Stock Conversion', icon: mdiAutorenew, to: 'stock-conversion', key: 'Adjustment' },
      ],
    },
  },
  {
    title: 'Customer Management',
    icon: mdiAccountGroupOutline,
    entries: {
      '': [
        {
          label: 'Franchise / Main Debtors',
          icon: mdiDomain,
          words: ['Franchise', 'Main Debtors'],
          to: 'main-debtors',
          key: 'Debtor',
        },
        { ...createCustomer, label: 'Create Account Customer' },
        { ...editCustomer, label: 'Edit Account Customer' },
        quotes,
        viewInvoices,
        {
          label: 'Proof-Of-Payment',
          icon: mdiReceiptTextCheckOutline,
          to: 'pointOfPayment',
          key: 'Payment',
          lock: 'financePanel',
        },
        {
          label: 'Delivery Notes',
          icon: mdiTruckDeliveryOutline,
          to: 'DeliveryNotes',
          key: 'Reports',
          lock: 'financePanel',
        },
        { label: 'Layby Customers', icon: mdiHandCoinOutline, to: 'Layby', key: 'LaybySale' },
      ],
    },
  },
  {
    title: 'Finance & Admin',
    icon: mdiBankOutline,
    entries: {
      'Financial Management': [
        accounts,
        { label: 'Currency Setup', icon: mdiCurrencyUsd, to: 'currency', key: 'currency', staysOpen: true },
        {
          label: 'Expense Categories',
          icon: mdiFormatListBulletedType,
          to: 'viewExpensecategories',
          key: 'financePanel',
          staysOpen: true,
        },
        expenses,
        {
          label: 'Ledger Entries',
          icon: mdiNotebookEditOutline,
          to: 'create-manual-ledger-entry',
          key: 'manualEntry',
          staysOpen: true,
        },
        vatReports,
        vatCodesGuide,
      ],
      'HR Management': [
        {
          label: 'Create Employee',
          icon: mdiAccountPlusOutline,
          to: 'employee-create',
          key: 'CreateEmp',
          staysOpen: true,
        },
        { label: 'Edit Employee', icon: mdiAccountEditOutline, to: 'employee-search', key: 'editEmp', staysOpen: true },
        {
          label: 'Employee Security',
          icon: mdiShieldAccountOutline,
          to: 'security-management',
          key: 'editEmp',
          staysOpen: true,
        },
      ],
      'Asset Management': [
        {
          label: 'Fixed Asset Categories',
          icon: mdiFileTreeOutline,
          to: 'AssetCategories',
          key: 'financePanel',
          staysOpen: true,
        },
        {
          label: 'Fixed Asset Records',
          icon: mdiArchiveOutline,
          to: 'AssetRecords',
          key: 'financePanel',
          staysOpen: true,
        },
      ],
    },
  },
  {
    title: 'System & Settings',
    icon: mdiCogOutline,
    entries: {
      'System Configuration': [
        { label: 'System Settings', icon: mdiCogOutline, to: 'SystemSettings', key: 'Settings', staysOpen: true },
        {
          label: 'Franchise Management',
          icon: mdiOfficeBuildingOutline,
          to: 'FranchiseHomeNew',
          key: 'franchiseSection',
          staysOpen: true,
        },
      ],
      'Till & Payments': [
        { label: 'Payment Methods', icon: mdiCreditCardOutline, to: 'PaymentMethods', key: 'Payment' },
        { label: 'Trellan Settings', icon: mdiWalletOutline, to: 'TrellanOptions', key: 'Settings' },
        { label: 'Smart Invoicing', icon: mdiFileCertificateOutline, to: 'smart-invoicing-setup', key: 'Settings' },
      ],
    },
  },
  {
    title: 'SAP Integration',
    icon: mdiConnection,
    isShown: isSapIntegrated,
    entries: {
      '': [
        { label: 'Invoices', icon: mdiReceiptTextOutline, to: 'SapInvoices' },
        { label: 'Stock / Items', icon: mdiCubeOutline, words: ['Stock', 'Items'], to: 'SapStock' },
        { label: 'Debtors', icon: mdiAccountGroupOutline, to: 'SapDebtors' },
      ],
    },
  },
  {
    title: 'Support & Documentation',
    icon: mdiLifebuoy,
    entries: {
      '': [
        { label: 'Report an Issue', icon: mdiMessageAlertOutline, to: 'Create-Ticket', key: 'Boffice' },
        { label: 'View Tickets', icon: mdiTicketOutline, to: 'ViewOpenTicket', key: 'Boffice' },
        {
          label: 'Service Level Agreement',
          icon: mdiFileCertificateOutline,
          run: () => openConfiguredPage('slaDocumentAddress'),
          staysOpen: true,
        },
        { label: 'User Manual', icon: mdiHelpCircleOutline, to: 'help', staysOpen: true },
      ],
    },
  },
  {
    title: 'Sign Out',
    icon: mdiLogout,
    isFixed: true,
    entries: {
      '': [
        {
          label: 'Download & Update',
          icon: mdiDownloadOutline,
          to: 'updates',
          news: () => (getters['updates/updatesAvailable'] ? 'Update available' : ''),
        },
        { label: 'User Logout', icon: mdiLogout, run: logOutEmployee },
        { label: 'Switch Store', icon: mdiStoreOutline, run: switchStore },
      ],
    },
  },
]
