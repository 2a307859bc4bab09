/*
 * Defines three modules with empty state, keyed by the names they are given here.
 */
import { defineModule } from '@/core/registry'

export const invoicePostingModules = {
  'sapInvoices-dashboard': defineModule({ state: () => ({}) }),
  'sageInvoices-dashboard': defineModule({ state: () => ({}) }),
  'sage300Invoices-dashboard': defineModule({ state: () => ({}) }),
}
