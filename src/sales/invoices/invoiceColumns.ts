/*
 * Defines the columns of the invoice list and derives those of the export from them, so a column
 * added to the list also reaches the export. The store's systems decide which optional columns
 * appear. The status column is for the list alone; the export has plain columns for the accounting
 * systems instead.
 */
import type { ExportColumn } from '@/core/kit/list/exports'
import type { ListColumn } from '@/core/kit/list/listColumns'
import { inItsCurrency } from '@/shared/currencies/worth'
import type { InvoiceSearchRow } from '@/store/sales/invoices'
import type { Systems } from './invoiceRows'

export function invoiceColumns(systems: Systems): ListColumn<InvoiceSearchRow>[] {
  return [
    { key: 'InvNum', label: 'Invoice No', isName: true },
    {
      key: 'smartInvoiceNumber',
      label: 'Smart Invoice No',
      text: ({ smartInvoiceNumber }) => smartInvoiceNumber || '—',
      // Reads the flag when it is called, not when the columns are built, so it follows later
      // changes to the same systems object.
      when: () => systems.smartInvoice,
      card: { label: 'Smart Inv #' },
    },
    { key: 'Total', label: 'Total', ...inItsCurrency('Total', 'Symbol'), card: { place: 'head' } },
    { key: 'PaymentType', label: 'Payment Type', card: { label: 'Payment' } },
    {
      key: 'FullName',
      label: 'Customer',
      // A missing customer name shows as the word NULL, and the tone below mutes it to set it
      // apart from a real name.
      text: ({ FullName }) => FullName || 'NULL',
      tone: ({ FullName }) => (FullName ? undefined : 'muted'),
    },
    { key: 'TotalQty', label: 'Total Qty', format: 'quantity', card: { label: 'Qty' } },
    { key: 'date', label: 'Date' },
    { key: 'user', label: 'User' },
    { key: 'status', label: 'Status', value: () => '', width: '196px', card: { place: 'line' } },
  ]
}

/** The file holds the values as they came, and a column for each accounting system in place of the status. */
export function exportColumns(systems: Systems): ExportColumn<InvoiceSearchRow>[] {
  // A column without a condition stays, as its missing answer falls back to true. With no system
  // in use, 7 of the 9 columns remain; with all three there are 8, and 2 more follow below.
  const listed = invoiceColumns(systems).filter(({ key, when }) => key !== 'status' && (when?.() ?? true))
  return [
    ...listed,
    ...(systems.sap ? [{ key: 'isSapInvoice', label: 'SAP Invoice' } as const] : []),
    ...(systems.sage300 ? [{ key: 'isSage300Invoice', label: 'Sage 300' } as const] : []),
  ]
}
