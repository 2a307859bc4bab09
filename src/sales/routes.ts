import { screen } from '@/core/navigation/routeTable'

export const salesRoutes = {
  store: [
    // Invoices and refunds
    screen('ViewInvoices', '/view-invoices', () => import('./invoices/SalesRecords.vue')),
    screen('InvoiceRecords', '/InvoiceRecords', () => import('./invoices/card/InvoiceRecords.vue')),
    screen('InvoiceRefund', '/invoice-refund/:invNum', () => import('./refunds/RefundInvoicePage.vue')),

    // Delivery notes
    screen('DeliveryNotes', '/DeliveryNotes', () => import('./deliveryNotes/DeliveryNotesView.vue')),
    screen('invoice-delivery-note', '/invoice-delivery-note', () => import('./deliveryNotes/ViewDeliveryNote.vue')),

    // Quotes
    screen('quotes', '/quotes', () => import('./quotes/QuotesView.vue')),
  ],
}
