import { comingScreen, screen, section } from '@/core/navigation/routeTable'

export const integrationsRoutes = {
  store: [
    // ERP systems
    section('/sap', {}, [
      screen('SapInvoices', 'invoices'),
      screen('SapStock', 'stock'),
      screen('SapDebtors', 'debtors'),
      screen('SapSync', 'sync'),
    ]),
    section('/sage', {}, [
      screen('SageInvoices', 'invoices'),
      screen('SageStock', 'stock'),
      screen('SageCustomers', 'customers'),
      screen('SageSync', 'sync'),
    ]),
    section('/sage300', {}, [
      screen('Sage300Invoices', 'invoices'),
      screen('Sage300Stock', 'stock'),
      screen('Sage300Customers', 'customers'),
      screen('Sage300Sync', 'sync'),
      screen('Sage300Logs', 'logs'),
    ]),

    // Accounting
    section('/store/accounting', { name: 'AccountingIntegration' }, [
      screen('AccountingInvoices', 'invoices'),
      screen('AccountingPayments', 'payments'),
      screen('AccountingMasters', 'masters'),
      screen('AccountingLedgers', 'ledgers'),
      screen('AccountingTax', 'tax'),
    ]),
    screen('TallyReports', '/reports/tally'),

    // Fiscal invoicing
    screen('smart-invoicing-setup', '/smart-invoicing-setup', comingScreen, {
      meta: { requiresOtpVerification: true },
    }),
    screen('Acknowledgement', '/Acknowledgement'),
    screen('smart-invoice-grv', '/smart-invoice-grv'),
    screen('smart-invoice-imports', '/smart-invoice-imports'),
  ],
  office: [
    // Fiscal invoicing
    screen('Invoices', '/Invoices'),
  ],
}
