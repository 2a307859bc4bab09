/*
 * Declares the routes of the integrations, grouped under store and office: the ERP systems,
 * accounting, Tally reports and fiscal invoicing. A section puts its screens inside a shell, while
 * a screen on its own names its full path. Components are given as functions that import them, so
 * each is loaded only when its function is called. The three ERP sections reuse the same
 * components and differ in the system passed as a prop; some other screens carry a right that they
 * need or further route options.
 */
import { screen, section, type Load } from '@/core/navigation/routeTable'
import { needs } from '@/shared/access/rights'

// The ERP systems share their screens, which are told the system that they show.
const erpShell: Load = () => import('./erp/ErpShell.vue')
/**
 * Held in constants because each system's section uses them.
 */
const postingMonitor: Load = () => import('./erp/postings/PostingMonitor.vue')
const erpItems: Load = () => import('./erp/comparison/ErpItems.vue')
/**
 * Serves debtors as well: SAP has it under the path 'debtors', the Sage systems under 'customers'.
 */
const erpCustomers: Load = () => import('./erp/comparison/ErpCustomers.vue')
/**
 * The loader of the screen, not the list of the same name in sync/jobs.ts that holds the jobs
 * themselves.
 */
const syncJobs: Load = () => import('./erp/sync/SyncJobs.vue')
/**
 * Passed twice in each section: spread into the options of the shell, and again to each shared
 * screen. A shared screen added without it wouldn't be told its system. The texts must be valid
 * ErpId values, since tables such as syncJobs and documentFields are looked up by them.
 * Sage300Logs goes without, as it serves a single system.
 */
const sap = { props: { system: 'sap' } }
const sage = { props: { system: 'sage' } }
const sage300 = { props: { system: 'sage300' } }

export const integrationsRoutes = {
  store: [
    // ERP systems
    section('/sap', { shell: erpShell, ...sap }, [
      screen('SapInvoices', 'invoices', postingMonitor, sap),
      screen('SapStock', 'stock', erpItems, sap),
      screen('SapDebtors', 'debtors', erpCustomers, sap),
      screen('SapSync', 'sync', syncJobs, sap),
    ]),
    section('/sage', { shell: erpShell, ...sage }, [
      screen('SageInvoices', 'invoices', postingMonitor, sage),
      screen('SageStock', 'stock', erpItems, sage),
      screen('SageCustomers', 'customers', erpCustomers, sage),
      screen('SageSync', 'sync', syncJobs, sage),
    ]),
    section('/sage300', { shell: erpShell, ...sage300 }, [
      screen('Sage300Invoices', 'invoices', postingMonitor, sage300),
      screen('Sage300Stock', 'stock', erpItems, sage300),
      screen('Sage300Customers', 'customers', erpCustomers, sage300),
      screen('Sage300Sync', 'sync', syncJobs, sage300),
      screen('Sage300Logs', 'logs', () => import('./erp/requestLog/Sage300Logs.vue')),
    ]),

    // Accounting
    section(
      '/store/accounting',
      { name: 'AccountingIntegration', shell: () => import('./accounting/AccountingIntegration.vue') },
      [
        screen('AccountingInvoices', 'invoices', () => import('./accounting/tabs/AccountingInvoices.vue')),
        screen('AccountingPayments', 'payments', () => import('./accounting/tabs/AccountingPayments.vue')),
        screen('AccountingMasters', 'masters', () => import('./accounting/tabs/AccountingMasters.vue')),
        screen('AccountingLedgers', 'ledgers', () => import('./accounting/tabs/AccountingLedgers.vue')),
        screen('AccountingTax', 'tax', () => import('./accounting/tabs/AccountingTax.vue')),
      ],
    ),
    screen('TallyReports', '/reports/tally', () => import('./tally/TallyReports.vue'), needs('Reports')),

    // Fiscal invoicing
    screen(
      'smart-invoicing-setup',
      '/smart-invoicing-setup',
      () => import('./smart-invoice/signUp/SmartInvoicingSetup.vue'),
      {
        meta: { requiresOtpVerification: true },
      },
    ),
    screen('Acknowledgement', '/Acknowledgement', () => import('./smart-invoice/signUp/Acknowledgment.vue')),
    screen(
      'smart-invoice-grv',
      '/smart-invoice-grv',
      () => import('./smart-invoice/SmartInvoiceGRVs.vue'),
      needs('GRV'),
    ),
    screen(
      'smart-invoice-imports',
      '/smart-invoice-imports',
      () => import('./smart-invoice/IncomingImportsView.vue'),
      needs('GRV'),
    ),
  ],
  office: [
    // Fiscal invoicing
    screen('Invoices', '/Invoices', () => import('./bulk-invoicing/FranchiseInvoices.vue')),
  ],
}
