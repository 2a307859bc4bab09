/*
 * Describes the tabs of a lay-by customer as data: invoices, payments, pending and overdue sales.
 * Each tab joins the columns of the screen, the amount that its total adds up and the columns of
 * its file. The sale columns are shared objects, so a change to one reaches every tab that lists
 * it; a tab that needs a variant spreads the column into a new object.
 */
import type { ExportColumn } from '@/core/kit/list/exports'
import type { ListColumn } from '@/core/kit/list/listColumns'
import { displayDay } from '@/core/values/dates'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { paidAmount, type OverdueSale } from './laybys'
import type { LaybyPaymentRecord, LaybySaleRecord } from './requests'

/** A tab of a lay-by customer: what it shows, what it adds up, and what its file holds. */
export interface LaybyTab<Row> {
  label: string
  columns: ListColumn<Row>[]
  /** Stands before the number that heads a card, which has no column heading to say what it is. */
  cardTitle: string
  totalLabel: string
  amountOf: (row: Row) => unknown
  emptyText: string
  exportName: string
  exportColumns: ExportColumn<Row>[]
}

/**
 * Goes by truthiness: an empty text, null and the number 0 read "N/A", while the text "0" stays as
 * it is.
 */
export const orNotAvailable = (value: unknown) => String(value || 'N/A')

type SaleColumn = ListColumn<LaybySaleRecord>

// A column with `text` still exports its field as the service sent it.
const invoice: SaleColumn = {
  key: 'invoiceNumber',
  label: 'Invoice #',
  isName: true,
  // An empty or missing invoice number gives way to the id, so that the row still has a name.
  text: (sale) => String(sale.invoiceNumber || sale.id),
}
const sale: SaleColumn = {
  key: 'salenumber',
  label: 'Sale #',
  isName: true,
  text: ({ salenumber, id }) => String(salenumber || id),
}
const date: SaleColumn = {
  key: 'date',
  label: 'Date',
  format: 'day',
  text: ({ date }) => orNotAvailable(displayDay(date)),
}
const amount: SaleColumn = { key: 'amount', label: 'Amount', format: 'money' }
const remaining: SaleColumn = {
  key: 'remainingAmount',
  label: 'Remaining',
  format: 'money',
  // `Infinity` stands in for a remainder that is missing or can't be read, so such a sale warns as
  // if something were owed. Both 0 and "0" are good.
  tone: ({ remainingAmount }) => (toNumber(remainingAmount, Infinity) > 0 ? 'warning' : 'good'),
}
const seller: SaleColumn = {
  key: 'SalesPerson',
  label: 'Sales Person',
  text: ({ SalesPerson }) => orNotAvailable(SalesPerson),
}
const terms: SaleColumn = { key: 'terms', label: 'Terms', format: 'number', text: ({ terms }) => orNotAvailable(terms) }
const status: SaleColumn = {
  key: 'status',
  label: 'Status',
  isChip: true,
  text: ({ status }) => status || 'Pending',
  // The match is exact, so any other spelling warns, and so does a missing status, which is shown
  // as "Pending".
  tone: ({ status }) => (status === 'Paid' ? 'good' : 'warning'),
}
const daysOverdue: ListColumn<OverdueSale> = {
  key: 'daysOverdue',
  label: 'Days Overdue',
  format: 'number',
  // Needs no good case, since `overdueSales` drops the sales that are less than one day overdue.
  tone: () => 'bad',
}

export const invoicesTab: LaybyTab<LaybySaleRecord> = {
  label: 'Invoices',
  cardTitle: 'Invoice #',
  columns: [invoice, { key: 'salenumber', label: 'Salenumber' }, date, amount, seller, terms, status],
  totalLabel: 'Total Amount:',
  amountOf: (row) => row.amount,
  emptyText: 'No invoices found',
  exportName: 'layby_invoices',
  exportColumns: [invoice, date, amount, seller, terms],
}

/**
 * Builds the columns for the screen and for the file, which differ only in the `value` of the
 * amount. With `paidAmount`, a payment of "0" and a `soldAmount` of 50 shows 50; with {} the field
 * "0" itself is taken.
 */
const paymentColumns = (amount: Pick<ListColumn<LaybyPaymentRecord>, 'value'>): ListColumn<LaybyPaymentRecord>[] => [
  { key: 'id', label: 'Payment ID', isName: true },
  {
    key: 'createdDate',
    label: 'Date',
    format: 'day',
    text: ({ createdDate }) => orNotAvailable(displayDay(createdDate)),
  },
  { key: 'paymentAmount', label: 'Amount', format: 'money', ...amount },
  { key: 'debtor_id', label: 'Debtor ID', text: ({ debtor_id }) => orNotAvailable(debtor_id) },
  { key: 'difference', label: 'Difference', format: 'number', text: ({ difference }) => orNotAvailable(difference) },
]
/**
 * The same function gives the shown amount and the total, so the two agree where `soldAmount`
 * stands in.
 */
export const paymentsTab: LaybyTab<LaybyPaymentRecord> = {
  label: 'Payments',
  cardTitle: 'Payment #',
  columns: paymentColumns({ value: paidAmount }),
  totalLabel: 'Total Amount:',
  amountOf: paidAmount,
  emptyText: 'No payments found',
  exportName: 'layby_payments',
  // The file has the amount as the service sent it.
  exportColumns: paymentColumns({}),
}

/**
 * Serves the screen and the file alike, so a column added here appears in both.
 */
const pendingColumns = [sale, date, amount, remaining, seller, terms]
export const pendingTab: LaybyTab<LaybySaleRecord> = {
  label: 'Pending Sales',
  cardTitle: 'Sale #',
  columns: pendingColumns,
  totalLabel: 'Total Amount:',
  // Adds up the whole amount of each sale, not what is left of it, which is what the overdue tab
  // adds up.
  amountOf: (row) => row.amount,
  emptyText: 'No pending sales found',
  exportName: 'layby_pending_sales',
  exportColumns: pendingColumns,
}

/**
 * The spread leaves the shared `remaining` column untouched for the pending tab. `terms` is left
 * out here because the screen and the file each add their own.
 */
const overdueColumns: ListColumn<OverdueSale>[] = [
  sale,
  date,
  amount,
  { ...remaining, tone: () => 'bad' },
  daysOverdue,
  seller,
]
/**
 * Terms of 3 read "3 months" on the screen, while the file has the bare figure under a heading
 * that names the unit.
 */
export const overdueTab: LaybyTab<OverdueSale> = {
  label: 'Overdue',
  cardTitle: 'Sale #',
  columns: [...overdueColumns, { ...terms, text: (row) => phrase`${row.terms} months` }],
  totalLabel: 'Total Overdue Amount:',
  amountOf: (row) => row.remainingAmount,
  emptyText: 'No overdue sales found',
  exportName: 'layby_overdue',
  exportColumns: [...overdueColumns, { key: 'terms', label: 'Terms (Months)' }],
}
