/**
 * The flags of a security group that screens ask for, spelt as the services spell them, each with the name that people know it
 * by. The names load with the first refusal: whoever only needs the keys takes their type alone.
 */
export const permissions = {
  Cashier: {
    LoadTable: 'Quotes',
    LaybySale: 'Lay-by Sales',
    Payment: 'Receive Payments',
    BelowCostSale: 'Sell Below Cost',
  },
  Debtor: {
    Debtor: 'Franchise Customers',
    AddDeb: 'Create Customers',
    EditDeb: 'Edit Customers',
  },
  Finance: {
    financePanel: 'Finance',
    invoiceCapture: 'Capture Expenses',
    ledgerReturn: 'Return Ledger Entries',
    manualEntry: 'Manual Ledger Entries',
    currency: 'Currencies',
    ViewAllSafes: 'View All Safes',
    CloskingSheet: 'Close Safes',
    cashflowStatement: 'Cash Flow Statement',
    allowBackDatingEntries: 'Back-Date Entries',
  },
  'HR / Staff': {
    CreateEmp: 'Create Employees',
    editEmp: 'Edit Employees',
    deleteEmp: 'Delete Employees',
    changePassword: 'Change Passwords',
  },
  Reports: {
    Reports: 'Reports',
    SalesReport: 'Sales Report',
    vatReports: 'VAT Reports',
    safeCloseReports: 'Safe Close Reports',
  },
  Stock: {
    addStock: 'Create Items',
    editStock: 'Edit Items',
    deleteCode: 'Archive Items',
    GRV: 'Receive Stock',
    StockTake: 'Stock Take',
    Adjustment: 'Adjust Stock',
    MassProduction: 'Production',
    Department: 'Categories',
    Specail: 'Specials',
    massPriceEditor: 'Mass Price Editor',
    massUpdate: 'Mass Update',
    franchiseSection: 'Transfers Between Stores',
  },
  Supervisor: {
    Boffice: 'Back Office',
    Settings: 'Settings',
    Refund: 'Refunds',
    VoidAll: 'Void Quotes',
    convertToInvoice: 'Convert to Invoice',
  },
  Supplier: {
    AddCred: 'Create Suppliers',
    EditCred: 'Edit Suppliers',
    viewPurchaseOrder: 'View Purchase Orders',
    approvePurchaseOrder: 'Approve Purchase Orders',
    viewGrvPricing: 'View Receiving Prices',
    canSellBelowAverage: 'Prices Below Average Cost',
  },
  TillAdmin: {
    bofficeCashup: 'Store Cash-Up',
    floatSetup: 'Set Up Floats',
    autoRecieveFloat: 'Receive Float Automatically',
    viewCashUp: 'View Cash-Ups',
    createCashUp: 'Create Cash-Ups',
    editCashUp: 'Edit Cash-Ups',
    deleteCashUp: 'Delete Cash-Ups',
  },
} as const

/**
 * Taken from the constant itself, so a flag added above is known to the types without a second
 * list to maintain.
 */
type Permissions = typeof permissions
/**
 * The union of the flags in all categories. The mapped type turns each category into the union of
 * its flags, such as 'Refund' | 'VoidAll' and so on for Supervisor, and the index at the end joins
 * these. A plain keyof would give the category names instead, so 'Finance' is no valid key while
 * 'financePanel' is.
 */
export type PermissionKey = { [Category in keyof Permissions]: keyof Permissions[Category] }[keyof Permissions]

/**
 * Merges the categories into one flat object and looks the flag up there: 'GRV' gives 'Receive
 * Stock'. The empty first argument matters, because Object.assign writes into it; without it the
 * Cashier group would take in all the others. A flag must stand in one category only, or the name
 * in the later category wins.
 */
export const permissionName = (key: PermissionKey): string => Object.assign({}, ...Object.values(permissions))[key]
