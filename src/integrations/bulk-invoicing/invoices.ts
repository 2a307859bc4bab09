import { plainCode } from '@/core/values/codes'
import { displayDay, readDate, toDateText } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { isEmpty } from '@/core/values/shapes'
import type { BulkBatchStats, BulkInvoiceLine, BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'
import type { Outcome } from './outcome'

export type StatusTab = 'processed' | 'unprocessed' | 'pending'

export const statusOf = ({ status }: Pick<BulkInvoiceRecord, 'status'>) => (status ?? '').toLowerCase()

export const isAccepted = (invoice: BulkInvoiceRecord) => statusOf(invoice) === 'success'
export const isReady = (invoice: BulkInvoiceRecord) => statusOf(invoice) === 'pending'
/** The invoice was sent, and the service knows that it didn't go through. */
export const hasFailed = (invoice: BulkInvoiceRecord) => ['failed', 'retry', 'edit'].includes(statusOf(invoice))

/** What its customer and the table call it; its id is known to nobody. */
export const nameOf = ({ auditNumber, invoiceId }: BulkInvoiceRecord) => auditNumber || invoiceId

/** Every invoice stands in exactly one tab. */
export function tabOf(invoice: BulkInvoiceRecord): StatusTab {
  if (isAccepted(invoice)) return 'processed'
  return isReady(invoice) ? 'pending' : 'unprocessed'
}

/** The one to look at first: what needs attention, what waits to be sent, or what went through. */
export function firstFilledTab(invoices: BulkInvoiceRecord[]): StatusTab | undefined {
  const filled = invoices.map(tabOf)
  return (['unprocessed', 'pending', 'processed'] as const).find((tab) => filled.includes(tab))
}

/** The period's statistics count beyond the limit of their list, so their figures head the tabs where they are held. */
export function tabCounts(invoices: BulkInvoiceRecord[], stats: BulkBatchStats | null): Record<StatusTab, number> {
  const count = (tab: StatusTab) => invoices.filter((invoice) => tabOf(invoice) === tab).length
  return {
    processed: stats?.success ?? count('processed'),
    unprocessed: stats?.fail ?? count('unprocessed'),
    pending: (stats?.invoiceList?.length ? stats.pending : null) ?? count('pending'),
  }
}

export function totalOf({ lines }: Pick<BulkInvoiceRecord, 'lines'>): number {
  const sum = sumOf(lines ?? [], ({ lineTotal }) => lineTotal)
  return Number(sum.toPrecision(15))
}

/** The service's own total counts, also where it leaves the lines out. */
export const amountOf = (invoice: BulkInvoiceRecord) => invoice.line ?? totalOf(invoice)

type IsOdd = (invoice: BulkInvoiceRecord, lines: BulkInvoiceLine[]) => unknown
const oddities: Record<string, IsOdd> = {
  'No number': ({ auditNumber }) => isEmpty(auditNumber),
  'No customer': ({ customerName }) => isEmpty(customerName),
  'No date': ({ postedDate }) => isEmpty(postedDate),
  'No exchange rate': ({ currency, rate }) => !isHome(currency) && [0, 1].includes(toNumber(rate)),
  'A line without item': (_, lines) => lines.some(({ plu }) => isEmpty(plu)),
  'A line without quantity': (_, lines) => lines.some(({ qty }) => !toNumber(qty)),
  // What is given away has no total either.
  'A line without price': (_, lines) =>
    lines.some(({ unitPrice, lineTotal }) => !toNumber(unitPrice) && toNumber(lineTotal)),
  'No total': (invoice) => !toNumber(amountOf(invoice)),
  "The total doesn't fit the prices": (invoice, lines) => {
    const total = toNumber(amountOf(invoice))
    // Some workbooks name the day's dollar rate with invoices in kwacha too.
    const worth = sumOf(lines, worthOf) * ((!isHome(invoice.currency) && toNumber(invoice.rate)) || 1)
    // The tax may lie between the two, but no digit too many.
    return total && worth && (total / worth > 2 || total / worth < 0.5)
  },
}

/** What looks odd on an invoice that waits to be sent. It is told, and stops nobody. */
export function odditiesOf(invoice: BulkInvoiceRecord): string[] {
  if (!isReady(invoice)) return []
  return Object.keys(oddities).filter((oddity) => oddities[oddity]!(invoice, invoice.lines ?? []))
}

export const isOdd = (invoice: BulkInvoiceRecord) => odditiesOf(invoice).length > 0

/** "ZMW", "K" and "Kwacha". */
const isHome = (currency: unknown) => /^(ZM|KWACHA|K?$)/.test(plainCode(currency))

/**
 * A line as it came, with all that was corrected in it since. Its total changes as quantity, price and discount do: the
 * revenue authority would be told of four pieces at the price of three. Whether it holds the tax doesn't matter to that.
 * Worked out from the last correction, it would stay 0 after a quantity of 0 was mended.
 */
export function correctedLine<Line extends BulkInvoiceLine>(line: Line, corrections: Partial<BulkInvoiceLine>): Line {
  const next = { ...line, ...corrections, lineTotal: line.lineTotal }
  const [before, after] = [worthOf(line), worthOf(next)]
  if (!line.lineTotal || !before || before === after) return next
  return { ...next, lineTotal: roundAmount((toNumber(line.lineTotal) * after) / before) }
}

const worthOf = ({ qty, unitPrice, discountPercent }: BulkInvoiceLine) =>
  toNumber(qty) * toNumber(unitPrice) * (1 - toNumber(discountPercent) / 100)

/** An invoice of a batch as it is shown, submitted and reported: with its total and how its last sending ended. */
export function withOutcome(invoice: BulkInvoiceRecord, outcome?: Outcome): BulkInvoiceRecord {
  return {
    ...invoice,
    line: totalOf(invoice),
    status: statusOf(invoice) || outcome?.status || 'failed',
    error: invoice.message || outcome?.error || 'Failed to submit.',
    response: outcome?.response ?? null,
  }
}

/** Four decimals for an amount that has any. */
export function formatLineNumber(value: unknown): string {
  const text = String(value ?? '')
  return text.includes('.') && Number.isFinite(Number(text)) ? Number(text).toFixed(4) : text
}

/** A transaction date, however the workbook wrote it, as "5 Jan 2026". What is no date stays as it is. */
export function formatDateToDisplay(value: string | number | null | undefined): string {
  const text = String(value ?? '')
  const date = /^\d{1,2} \w{3} \d{4}$/.test(text) ? null : transactionDate(text)
  return date ? displayDay(toDateText(date)) : text
}

export function transactionDate(text: string): Date | null {
  if (/^(\d{8}$|\d{4}-\d\d-\d\d)/.test(text)) return readDate(text)
  // "05/12/2026" is May in some workbooks, and December in others.
  if (/^\d{1,2}[/.-]\d{1,2}[/.-]/.test(text)) return null
  const date = new Date(text)
  return Number.isNaN(date.getTime()) ? null : date
}
