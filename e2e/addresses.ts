import type { RouteRecordRaw } from 'vue-router'
import { routes } from '../src/routes.ts'
import { loadBatch } from './areaSteps/bulkInvoices.ts'
import { receivingOpenings } from './areaSteps/receiving.ts'
import type { SignedIn } from './session.ts'
import { enterAsTechnician } from './technician.ts'
import type { Page } from './test.ts'

interface Opening extends SignedIn {
  /** The whole address, with a record of the demo shop in it. */
  path?: string
  /** For the screens that send on whoever is signed in already. */
  isSignedOut?: boolean
  /** The way in, for a screen that its address alone doesn't open. */
  enter?: (page: Page) => Promise<void>
}

const stockTemplate = '/franchise/stock/templates/tpl-4f1c0a52-6f8e-4a37-9d0e-1b5f6a7c8d90'

/** How the screens that show one record, or need a certain store, are opened. All others open by their plain path. */
const openings: Record<string, Opening> = {
  // Signing in
  login: { isSignedOut: true },
  FranchiseLogin: { isSignedOut: true },
  '/SelectStore': { isAccountOnly: true },
  FranchiseSelectStore: { isSignedOut: true },

  // Stock items
  'stock-edit': { path: '/stock-edit?plu=6001000000377' },
  'stock-cases': { path: '/stock-cases/?plu=6001000000377' },
  'create-missing-item': { path: '/create-missing-item?storeID=4102' },

  // Stock take and recipes
  'stock-recipes': { path: '/stock-recipes?plu=6001000009998' },
  'cooking-instructions': { path: '/cooking-instructions?plu=2028' },

  // Transfers
  'transfer-items': { path: '/transfer-items?storeID=4102&documentNumber=700' },
  'transfer-items-search': { path: '/transfer-items-search?storeID=4102' },
  'select-cooking-instructions': { path: '/select-cooking-instructions?plu=2028&storeID=4102' },
  'view-stock-transfer': { path: '/view-stock-transfer?documentNumber=709&senderID=4102' },

  // Prices and specials
  discountSpecial: { path: '/discountSpecial/1' },
  multiSpecials: { path: '/multiSpecial/2' },
  comboSpecial: { path: '/comboSpecial/3' },

  // Receiving
  ...receivingOpenings(),

  // Purchase orders
  editItemsReceived: { path: '/editItemsReceived?isGRV=false&supplier=S001&orderNum=1801' },

  // Suppliers
  'supplier-update': { path: '/supplier-update?id=S012' },

  // Customers
  'debtor-update': { path: '/debtor-update?id=1004' },

  // Payments received, lay-bys, head-office customers
  RecievePayment: { path: '/RecievePayment?id=1001' },
  'lay-by-customer': { path: '/lay-by-customer?id=2&customerData={"Name":"Grace Mulenga","createdby":"Joseph"}' },
  'edit-main-debtor': { path: '/edit-main-debtor?id=2' },

  // Sales documents
  InvoiceRefund: { path: '/invoice-refund/10003' },
  'invoice-delivery-note': { path: '/invoice-delivery-note?saleNumber=5005' },

  // Cash book
  'view-safe': { path: '/view-safe?chartID=1001' },
  'expense-category-details': { path: '/expense-category/details?chartID=5004' },

  // Employees
  'employee-update': { path: '/employee-update?id=106' },
  'Franchise-employee-update': { path: '/Franchise-employee-update?id=72' },
  FranchiseEmployeeType: { path: '/FranchiseEmployeeType?group=2' },

  // Head office
  FranchiseStoreDetail: { path: '/franchise/stores/4103' },
  FranchiseStoreEdit: { path: '/franchise/stores/4103/edit' },
  FranchiseTemplateDetail: { path: stockTemplate },
  FranchiseTemplateEdit: { path: `${stockTemplate}/edit` },
  FranchiseTemplateApply: { path: `${stockTemplate}/apply` },
  FranchiseTemplateRuns: { path: `${stockTemplate}/runs` },

  // Accounting
  SageInvoices: { store: 'mulonga_kabwata' },
  SageStock: { store: 'mulonga_kabwata' },
  SageCustomers: { store: 'mulonga_kabwata' },
  SageSync: { store: 'mulonga_kabwata' },
  Sage300Sync: { store: 'mulonga_kabwata' },
  Sage300Invoices: { store: 'mulonga_kabwata' },
  Sage300Stock: { store: 'mulonga_kabwata' },
  Sage300Customers: { store: 'mulonga_kabwata' },
  Sage300Logs: { store: 'mulonga_kabwata' },

  // Fiscal invoicing
  Invoices: { enter: (page) => loadBatch(page, 2) },
  'smart-invoice-grv': { path: '/smart-invoice-grv?supplierID=S001' },
  'smart-invoice-imports': { path: '/smart-invoice-imports?supplierID=S001' },

  // Settings
  SystemAdjustments: { enter: enterAsTechnician },
  'email-setup': { path: '/email-setup/4101?database=mulonga_cairo' },
  Messages: { path: '/Messages?id=4102' },

  // Support
  TicketDetail: { path: '/ticket/7090' },
}

/** The screens of the route table, each with the way to open it. */
export const everyScreen = screensOf(routes).map((screen) => ({ ...screen, ...openings[screen.name] }))

function screensOf(records: readonly RouteRecordRaw[], parent = ''): { name: string; path: string }[] {
  return records.flatMap(({ name, path, children, redirect }) => {
    const whole = path.startsWith('/') ? path : `${parent}/${path}`
    if (children) return screensOf(children, whole)
    return redirect || path.includes(':unknown') ? [] : [{ name: String(name ?? path), path: whole }]
  })
}
