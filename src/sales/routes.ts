import { screen } from '@/core/navigation/routeTable'

export const salesRoutes = {
  store: [
    // Invoices and refunds
    screen('ViewInvoices', '/view-invoices'),
    screen('InvoiceRecords', '/InvoiceRecords'),
    screen('InvoiceRefund', '/invoice-refund/:invNum'),

    // Delivery notes
    screen('DeliveryNotes', '/DeliveryNotes'),
    screen('invoice-delivery-note', '/invoice-delivery-note'),

    // Quotes
    screen('quotes', '/quotes'),
  ],
}
