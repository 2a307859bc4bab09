/*
 * Lists the store's sales screens for the route table: invoices and refunds, delivery notes, and
 * quotes. Each entry joins a name and a path to a page that is imported only when its function is
 * called, and to the right that it needs.
 */
import { screen } from '@/core/navigation/routeTable'
import { needs } from '@/shared/access/rights'

/**
 * The refund's path carries the invoice number as `invNum`. Quotes spread what `needs` returns, so
 * that `viewKeys` can stand beside it.
 */
export const salesRoutes = {
  store: [
    // Invoices and refunds
    screen('ViewInvoices', '/view-invoices', () => import('./invoices/SalesRecords.vue'), needs('Reports')),
    screen('InvoiceRecords', '/InvoiceRecords', () => import('./invoices/card/InvoiceRecords.vue'), needs('Reports')),
    screen(
      'InvoiceRefund',
      '/invoice-refund/:invNum',
      () => import('./refunds/RefundInvoicePage.vue'),
      needs('Reports'),
    ),

    // Delivery notes
    screen('DeliveryNotes', '/DeliveryNotes', () => import('./deliveryNotes/DeliveryNotesView.vue'), needs('Reports')),
    screen(
      'invoice-delivery-note',
      '/invoice-delivery-note',
      () => import('./deliveryNotes/ViewDeliveryNote.vue'),
      needs('convertToInvoice'),
    ),

    // Quotes
    screen('quotes', '/quotes', () => import('./quotes/QuotesView.vue'), { ...needs('LoadTable'), viewKeys: ['tab'] }),
  ],
}
