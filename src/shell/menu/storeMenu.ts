/*
 * Describes the store's menu as data: a few entries above, then sections whose entries stand under
 * headings. Entries used in several sections are declared once and spread where a place needs
 * another label or lock, so a change to the shared one reaches its copies. Conditions, news and
 * actions are functions, because the data is built once at load while the store's state changes
 * later. `findInMenu` evaluates the conditions and filters by label, so labels are also what the
 * search and the other names depend on.
 */
import { defineAsyncComponent } from 'vue'
import {
  mdiAccountEditOutline,
  mdiAccountMultipleOutline,
  mdiAccountKeyOutline,
  mdiAccountPlusOutline,
  mdiAlertOutline,
  mdiArchiveOutline,
  mdiAutorenew,
  mdiBankOutline,
  mdiBookOpenOutline,
  mdiCalculatorVariantOutline,
  mdiCartOutline,
  mdiCash,
  mdiCashMinus,
  mdiCashMultiple,
  mdiCashRegister,
  mdiChartBoxOutline,
  mdiChartLine,
  mdiClipboardListOutline,
  mdiConnection,
  mdiCreditCardOutline,
  mdiCubeOutline,
  mdiCurrencyUsd,
  mdiDomain,
  mdiDownloadOutline,
  mdiFactory,
  mdiFileCertificateOutline,
  mdiFileDocumentEditOutline,
  mdiFileExcelOutline,
  mdiFileTreeOutline,
  mdiHandCoinOutline,
  mdiHandshake,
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
  mdiShoppingOutline,
  mdiSwapHorizontal,
  mdiTableLarge,
  mdiTagMultipleOutline,
  mdiTagOutline,
  mdiTicketOutline,
  mdiTimerSandEmpty,
  mdiDeleteOutline,
  mdiTruckDeliveryOutline,
  mdiTune,
  mdiViewDashboardOutline,
  mdiWalletOutline,
  mdiWarehouse,
} from '@mdi/js'
import { openConfiguredPage } from '@/core/navigation/links/configuredPages'
import type { MenuEntry, MenuSection } from './menu'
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

/**
 * Loaded when the panel is first drawn, so the export form costs nothing at the start. It unfolds
 * below "Sales Dump Export", which therefore has neither `to` nor `run`.
 */
const SalesDump = defineAsyncComponent(() => import('@/shell/bar/SalesDump.vue'))

/**
 * Decides between two entries: with an account "Reset Account" is shown, without one "Request
 * Account". As one uses the negation of the other, exactly one of them is there at a time.
 */
const hasPaymentsAccount = () => Boolean(getters.getTrellanDetails)
/**
 * Hides a whole section. `findInMenu` drops it before looking at its entries, so the search can't
 * bring up an SAP screen for a store without the integration.
 */
const isSapIntegrated = () => Boolean(getters['integrations/sap/isSapIntegrated'])
/**
 * Hides a single entry; the section around it stays, and `findEntries` leaves the entry out
 * whatever is searched.
 */
const isSageIntegrated = () => Boolean(getters['integrations/sage/isSageIntegrated'])
/**
 * Asked independently of the other Sage integration, so a store with both gets both dashboards.
 */
const isSage300Integrated = () => Boolean(getters['integrations/sage300/isSage300Integrated'])

// Entries that stand in more than one section.
const createItem: MenuEntry = { label: 'Create Item', icon: mdiPackageVariantPlus, to: 'stock-create' }
/**
 * Becomes "Edit Stock Item" under Stock Management. Other names are matched against the full
 * label, so each of the two labels has to be listed there to be found by them.
 */
const editStock: MenuEntry = { label: 'Edit Stock', icon: mdiPencilOutline, to: 'stock-search' }
/**
 * Becomes "Receive Stock / GRV" under Stock Management. A search for "grv" finds that copy by its
 * label but not this entry, whose label lacks the word.
 */
const receiveStock: MenuEntry = {
  label: 'Receive Stock',
  icon: mdiTruckDeliveryOutline,
  to: 'stock-received-supplier',
}
/**
 * Stands in two sections under the same label, so one mention among the other names covers both:
 * "stocktake", written without the space, finds the two of them.
 */
const stockTake: MenuEntry = { label: 'Stock Take', icon: mdiClipboardListOutline, to: 'stock-take' }
/**
 * Also stands above the sections. The copy under Stock Management sets a `lock` of its own, which
 * `lockOf` prefers to the key of the entry; this one has no such override.
 */
const expiringStock: MenuEntry = { label: 'Expiring Stock', icon: mdiTimerSandEmpty, to: 'expiring-stock' }
/**
 * Becomes "Create Account Customer" under Customer Management. The word in between matters for the
 * search: "create customer" fits this label but not the longer one.
 */
const createCustomer: MenuEntry = {
  label: 'Create Customer',
  icon: mdiAccountPlusOutline,
  to: 'debtor-create',
}
/**
 * Becomes "Edit Account Customer" under Customer Management; both open the same screen, so both
 * are highlighted there.
 */
const editCustomer: MenuEntry = {
  label: 'Edit Customer',
  icon: mdiAccountEditOutline,
  to: 'debtor-search',
}
/**
 * Stands in three sections, once as "Invoice". The spread carries `lock` along, so the renamed
 * copy shows its lock by the same permission.
 */
const viewInvoices: MenuEntry = {
  label: 'View Invoices',
  icon: mdiReceiptTextOutline,
  to: 'ViewInvoices',
  lock: 'LoadTable',
}
/**
 * Becomes "Quote" under Sales Management. The search cuts the plural, so "quotes" turns into
 * "quote" and fits both labels.
 */
const quotes: MenuEntry = { label: 'View Quotes', icon: mdiFileDocumentEditOutline, to: 'quotes' }
/**
 * Becomes "Cashup Reports" under Sales Management. "cash up" with a space fits neither label; both
 * are found through the other names, which have to list each of them.
 */
const cashups: MenuEntry = {
  label: 'Store Cashups',
  icon: mdiCashMultiple,
  to: 'storeCashups',
}
/**
 * Becomes "Cash & Accounts" among the reports. Typing "cash and" fits only the label here, since
 * the search compares letters and doesn't equate the two spellings.
 */
const accounts: MenuEntry = {
  label: 'Cash and Accounts',
  icon: mdiSafeSquareOutline,
  to: 'safe-search',
}
/**
 * Becomes "Expense Reports" among the financial reports, though it opens the same records as this
 * one.
 */
const expenses: MenuEntry = {
  label: 'Expense Records',
  icon: mdiCashMinus,
  to: 'viewExpenseRecords',
}
/**
 * Used unchanged in two sections. It opens no screen of the client, so `isActive` has no route to
 * compare and it is never highlighted; its permission key is written out for the same reason.
 */
const vatReports: MenuEntry = {
  label: 'VAT Reports',
  icon: mdiPercentOutline,
  // The arrow function puts the call off until the entry is pressed. Only then does
  // `openAnalytics` look up the store, so a switch of stores in between is taken into account.
  run: () => openAnalytics('vatReports'),
  key: 'vatReports',
  staysOpen: true,
}
/**
 * Follows the VAT reports in both sections. Unlike them it names neither a key nor a lock.
 */
const vatCodesGuide: MenuEntry = {
  label: 'VAT Codes Guide',
  icon: mdiBookOpenOutline,
  // Passes the name of a configured page, not an address.
  run: () => openConfiguredPage('vatCodesGuideAddress'),
  staysOpen: true,
}

/**
 * What the two payments account entries share. `Partial` allows for the missing label, which each
 * adds itself. Both list both screens in `activeOn`, so whichever of the two is shown is
 * highlighted on either screen.
 */
const paymentsAccount = {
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
        { label: 'Edit Float', icon: mdiCashRegister, to: 'Float-screen' },
        cashups,
        { label: 'Shortcuts', icon: mdiKeyboardOutline, to: 'Shortcuts' },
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
          icon: mdiShoppingOutline,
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
        { label: 'Active Specials', icon: mdiTagMultipleOutline, to: 'ActiveSpecials' },
      ],
    },
  },
  {
    title: 'Supplier Management',
    icon: mdiHandshake,
    entries: {
      '': [
        { label: 'Create Supplier', icon: mdiAccountPlusOutline, to: 'supplier-create' },
        { label: 'Edit Supplier', icon: mdiAccountEditOutline, to: 'supplier-search' },
      ],
    },
  },
  {
    title: 'Reports & Analytics',
    icon: mdiChartLine,
    entries: {
      'Standard Reports': [
        { label: 'Legacy Reports', icon: mdiChartBoxOutline, run: openLegacyReports, key: 'Reports' },
        { label: 'New Reports Platform', icon: mdiChartBoxOutline, run: openReportsPlatform, key: 'Reports' },
        { label: 'Tally Reports', icon: mdiTableLarge, to: 'TallyReports' },
      ],
      'Financial Reports': [
        vatReports,
        vatCodesGuide,
        {
          label: 'Income Statement',
          icon: mdiScaleBalance,
          // The page and the permission are named separately: this opens the income statement but
          // asks for the same key as the VAT reports. Changing one doesn't change the other.
          run: () => openAnalytics('IncomeStatement'),
          key: 'vatReports',
          staysOpen: true,
        },
        { ...accounts, label: 'Cash & Accounts' },
        { ...expenses, label: 'Expense Reports' },
        {
          label: 'Cash Flow Statement',
          icon: mdiCash,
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
          // Returns the promise of the dispatch, so whoever runs the entry can wait for it. Unlike
          // "Low Stock Alert" below, it isn't wrapped in `whileLoading` here.
          run: () => dispatch('openStockValueReport'),
          key: 'Reports',
          staysOpen: true,
        },
        { label: 'Low Stock Alert', icon: mdiAlertOutline, run: openBelowMin, key: 'Reports', staysOpen: true },
        { label: 'GRV Reports', icon: mdiTruckDeliveryOutline, run: openGrvReceived, key: 'Reports', staysOpen: true },
      ],
      'Data Export': [{ label: 'Sales Dump Export', icon: mdiFileExcelOutline, lock: 'SalesReport', panel: SalesDump }],
    },
  },
  {
    title: 'Stock Management',
    icon: mdiPackageVariant,
    entries: {
      '': [
        createItem,
        { ...editStock, label: 'Edit Stock Item' },
        { label: 'Delete Stock', icon: mdiDeleteOutline, to: 'StockArchive', isDanger: true },
        { label: 'Specials', icon: mdiTagOutline, to: 'specials' },
        { ...expiringStock, lock: 'Specail' },
        { label: 'Mass Price Edit', icon: mdiPencilBoxMultipleOutline, to: 'mass-price-edit' },
        {
          label: 'Mass Stock Update',
          icon: mdiPencilBoxMultipleOutline,
          to: 'MassStockUpdate',
        },
        { label: 'Stock Categories', icon: mdiFileTreeOutline, to: 'stock-categories-search' },
        { ...receiveStock, label: 'Receive Stock / GRV' },
        { label: 'Central GRV Management', icon: mdiTruckDeliveryOutline, to: 'central-grv-management' },
        { label: 'Purchase Orders', icon: mdiCartOutline, to: 'view-purchase-orders' },
        { label: 'Production', icon: mdiFactory, to: 'stock-production' },
        { label: 'Stock Adjustments', icon: mdiPlusMinusVariant, to: 'stock-adjustment' },
        stockTake,
        { label: 'Recipes', icon: mdiPotSteamOutline, to: 'stock-recipes-list' },
        { label: 'Stock Transfer', icon: mdiSwapHorizontal, to: 'stock-transfer' },
        { label: 'Stock Conversion', icon: mdiAutorenew, to: 'stock-conversion' },
      ],
    },
  },
  {
    title: 'Customer Management',
    icon: mdiAccountMultipleOutline,
    entries: {
      '': [
        {
          label: 'Franchise / Main Debtors',
          icon: mdiDomain,
          to: 'main-debtors',
        },
        { ...createCustomer, label: 'Create Account Customer' },
        { ...editCustomer, label: 'Edit Account Customer' },
        quotes,
        viewInvoices,
        {
          label: 'Proof-Of-Payment',
          icon: mdiReceiptTextCheckOutline,
          to: 'pointOfPayment',
          lock: 'financePanel',
        },
        {
          label: 'Delivery Notes',
          icon: mdiTruckDeliveryOutline,
          to: 'DeliveryNotes',
          lock: 'financePanel',
        },
        { label: 'Layby Customers', icon: mdiHandCoinOutline, to: 'Layby' },
      ],
    },
  },
  {
    title: 'Finance & Admin',
    icon: mdiBankOutline,
    entries: {
      'Financial Management': [
        accounts,
        { label: 'Currency Setup', icon: mdiCurrencyUsd, to: 'currency' },
        {
          label: 'Expense Categories',
          icon: mdiFileTreeOutline,
          to: 'viewExpensecategories',
        },
        expenses,
        {
          label: 'Ledger Entries',
          icon: mdiNotebookEditOutline,
          to: 'create-manual-ledger-entry',
        },
        vatReports,
        vatCodesGuide,
      ],
      'HR Management': [
        {
          label: 'Create Employee',
          icon: mdiAccountPlusOutline,
          to: 'employee-create',
        },
        { label: 'Edit Employee', icon: mdiAccountEditOutline, to: 'employee-search' },
        {
          label: 'Employee Security',
          icon: mdiShieldAccountOutline,
          to: 'security-management',
        },
      ],
      'Asset Management': [
        {
          label: 'Fixed Asset Categories',
          icon: mdiFileTreeOutline,
          to: 'AssetCategories',
        },
        {
          label: 'Fixed Asset Records',
          icon: mdiArchiveOutline,
          to: 'AssetRecords',
        },
      ],
    },
  },
  {
    title: 'System & Settings',
    icon: mdiTune,
    entries: {
      'System Configuration': [
        {
          label: 'System Settings',
          icon: mdiTune,
          to: 'SystemSettings',
        },
        {
          label: 'Franchise Management',
          icon: mdiOfficeBuildingOutline,
          to: 'FranchiseHomeNew',
          key: 'franchiseSection',
        },
      ],
      'Till & Payments': [
        { label: 'Payment Methods', icon: mdiCreditCardOutline, to: 'PaymentMethods' },
        { label: 'Trellan Settings', icon: mdiWalletOutline, to: 'TrellanOptions' },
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
        { label: 'Stock / Items', icon: mdiCubeOutline, to: 'SapStock' },
        { label: 'Debtors', icon: mdiAccountMultipleOutline, to: 'SapDebtors' },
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
          // Opens beside the client like the VAT codes guide, and the menu stays in place.
          run: () => openConfiguredPage('slaDocumentAddress'),
          staysOpen: true,
        },
        { label: 'User Manual', icon: mdiHelpCircleOutline, to: 'help' },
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
          // A function rather than a text, because the answer may change long after this list was
          // built. Without an update it returns an empty text, and no dot is drawn.
          news: () => (getters['updates/updatesAvailable'] ? 'Update available' : ''),
        },
        { label: 'User Logout', icon: mdiLogout, run: logOutEmployee },
        { label: 'Switch Store', icon: mdiStoreOutline, run: switchStore },
      ],
    },
  },
]
