/*
 * Checks the rules of bulk invoicing that need no service: how a reply becomes an outcome, how
 * invoices are counted, totalled, corrected and dated, and what is reported as odd. Most are
 * tables of input and expected result. Many expectations name just some of the fields, as
 * `toMatchObject` ignores the others.
 */
import { expect, test } from 'vitest'
import type { BulkBatchStats, BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'
import { formatDateToDisplay, correctedLine, formatLineNumber, odditiesOf, tabCounts, withOutcome } from './invoices'
import { resultText } from './messages'
import { outcomeOf, outcomeOfFailure } from './outcome'
import { rowsToCheck } from './workbook'

const offline = 'ZRA VSCD is Offline'

// The offline sign decides before the code does: '000' with that sign is not accepted, and '999'
// ends the same way. An `mrcNo` is joined to the message after a comma. In a refusal the inner
// `Code` and `Message` go before the outer code 884.
test.each([
  [
    { code: '000', response: { rcptSign: 'QX7' } },
    { verdict: 'accepted', status: 'success' },
  ],
  [
    { code: '000', response: { rcptSign: offline, mrcNo: 'W1' } },
    { verdict: 'offline', status: 'retry', message: `${offline}, W1` },
  ],
  [
    { code: '999', response: { rcptSign: `Sorry: ${offline}.` } },
    { verdict: 'offline', status: 'retry' },
  ],
  [
    { code: '884', response: { Code: '12', Message: 'No such TPIN' } },
    { verdict: 'refused', status: 'error', code: '12', message: 'No such TPIN' },
  ],
  [{ code: '910' }, { verdict: 'refused', code: '910', message: 'Request parameter error' }],
  ['', { verdict: 'refused', status: 'unknown', code: 'Unknown', message: 'Unknown error' }],
])('the reply %j ends as %j', (reply, outcome) => {
  expect(outcomeOf(reply)).toMatchObject(outcome)
})

// Even a body with the code '000' ends as refused, since the request itself failed.
test.each([
  [
    { Code: '921', Message: 'Closed' },
    { code: '921', message: 'Closed' },
  ],
  [{ code: '000' }, { status: 'error' }],
  [undefined, { code: 'SYSTEM_ERROR', status: 'unknown' }],
])('a failed request with the body %j is refused', (data, outcome) => {
  // Without a body the error gets no `response`, and the code SYSTEM_ERROR is put in its place.
  const failure = Object.assign(new Error('Failed'), data && { response: { status: 400, data } })
  expect(outcomeOfFailure(failure)).toMatchObject({ verdict: 'refused', ...outcome })
})

test('the tabs count the invoices, or take the figures of the period', () => {
  // Upper and lower case count alike. 'edit', 'error' and a missing status all fall under
  // unprocessed, which makes three.
  const invoices = ['SUCCESS', 'Pending', 'edit', 'error', undefined].map((status) => ({ invoiceId: 1, status }))
  const stats = { total: 1, success: 70, fail: 80, pending: 90, invoiceList: invoices }
  expect(tabCounts(invoices, null)).toEqual({ processed: 1, unprocessed: 3, pending: 1 })
  expect(tabCounts(invoices, stats)).toEqual({ processed: 70, unprocessed: 80, pending: 90 })
  // With an empty list the pending figure of 90 is passed over and the invoices are counted
  // instead.
  expect(tabCounts(invoices, { ...stats, invoiceList: [] }).pending).toBe(1)
  // Each figure that is missing falls back to its own count.
  expect(tabCounts(invoices, { invoiceList: invoices } as BulkBatchStats)).toEqual(tabCounts(invoices, null))
})

test('an invoice of a batch gets its total, and counts as failed without a status', () => {
  // Adding such decimals can leave a tiny remainder, which rounding to 15 digits removes, so the
  // total is exactly 3. The line without a total adds nothing.
  const lines = [{ lineTotal: 0.1 }, { lineTotal: 2.7 }, {}, { lineTotal: 0.2 }]
  expect(withOutcome({ invoiceId: 1, lines })).toMatchObject({
    line: 3,
    status: 'failed',
    error: 'Failed to submit.',
    response: null,
  })
  expect([12.5, 12, '2.5', undefined].map(formatLineNumber)).toEqual(['12.5000', '12', '2.5000', ''])
})

// The old total is scaled by the new worth over the old: 1914 × (4 × 638) / (3 × 638) = 2552, and
// 1914 × (3 × 500 × 0.9) / 1914 = 1350.
test.each([
  [{ qty: '4' }, 2552],
  [{ unitPrice: '500', discountPercent: '10' }, 1350],
  [{ description: 'Rice 5 kg' }, 1914.005],
])('a line corrected by %j comes to %d', (typed, lineTotal) => {
  const line = { plu: '2001', qty: 3, unitPrice: 638, discountPercent: 0, lineTotal: 1914 }
  // The third decimal would be lost if the total were worked out again, so it shows that a new
  // description leaves the total alone.
  const before = 'description' in typed ? { ...line, lineTotal: 1914.005 } : line
  expect(correctedLine(before, typed)).toMatchObject({ ...typed, lineTotal })
})

// A text already in the shown form keeps its capitals. Month 13 is no date, and "05/12/2026" can
// be read two ways, so both stay as they are.
test.each([
  ['05 JAN 2026', '05 JAN 2026'],
  ['20260105', '5 Jan 2026'],
  ['2026-01-05', '5 Jan 2026'],
  ['2026-01-05 23:30:00', '5 Jan 2026'],
  ['January 5, 2026', '5 Jan 2026'],
  ['20261305', '20261305'],
  ['05/12/2026', '05/12/2026'],
  ['soon', 'soon'],
  [undefined, ''],
])('the transaction date %s reads %s', (value, text) => {
  expect(formatDateToDisplay(value)).toBe(text)
})

// A code that isn't known gives the message alone, without the lines for code and entity.
test.each([
  [
    { code: '899', message: 'Who?' },
    'Code: 899\nEntity: Client\nWho?\nPlease re-register the smart invoice and try again',
  ],
  [{ code: '7', message: 'Odd' }, 'Odd'],
  [{}, 'No message available'],
])('the result of %j', (invoice, text) => {
  expect(resultText(invoice)).toBe(text)
})

/**
 * The total is 1.16 times the worth of 2 × 264 = 528, well inside the accepted range from half to
 * double.
 */
const line = { plu: '2028', qty: 2, unitPrice: 264, lineTotal: 612.48 }
// A tenfold total gives 6124.8 / 528 = 11.6 and is odd, but not once the invoice has succeeded. In
// dollars the worth is 2 × 10 × 27 = 540. A rate of 27 on a kwacha invoice is ignored, as 14256
// would make its total look far too small. A refund has both figures negative, so the ratio stays
// 1.16.
test.each<[invoice: Partial<BulkInvoiceRecord>, oddities: string[]]>([
  [{}, []],
  [{ currency: 'K', rate: 0, lines: [line, { ...line, lineTotal: 613 }] }, []],
  [{ currency: 'USD', rate: 27, lines: [{ ...line, unitPrice: 10 }] }, []],
  [{ currency: 'ZMW', rate: 27 }, []],
  [{ refund: true, lines: [{ ...line, qty: -2, lineTotal: -612.48 }] }, []],
  [{ lines: [{ ...line, lineTotal: 6124.8 }] }, ["The total doesn't fit the prices"]],
  [{ status: 'success', lines: [{ ...line, lineTotal: 6124.8 }] }, []],
  [
    { currency: 'USD', rate: 27, lines: [{ ...line, unitPrice: 10, lineTotal: 6124.8 }] },
    ["The total doesn't fit the prices"],
  ],
  [{ currency: 'USD', lines: [{ ...line, unitPrice: 10, lineTotal: 23.2 }] }, ['No exchange rate']],
  [{ lines: [line, line, { ...line, unitPrice: 0 }] }, ['A line without price']],
  [{ lines: [line, { ...line, unitPrice: 0, lineTotal: 0 }] }, []],
  [{ lines: undefined, line: 612.48 }, []],
  [{ customerName: '', postedDate: undefined, lines: [] }, ['No customer', 'No date', 'No total']],
  [{ lines: [line, { ...line, plu: '', qty: 0, lineTotal: 0 }] }, ['A line without item', 'A line without quantity']],
])('what looks odd on %j: %j', (invoice, oddities) => {
  const usual = {
    invoiceId: 1,
    auditNumber: 'T-3',
    customerName: 'Ana',
    postedDate: '20261130',
    rate: 1,
    status: 'pending',
    lines: [line],
  }
  // The spread also copies fields that are explicitly undefined, which is how a row takes away the
  // date or the lines.
  expect(odditiesOf({ ...usual, ...invoice })).toEqual(oddities)
})

test('the rows to check are those whose customer, currency or missing price no invoice shows', () => {
  const headers = [
    'invoice number for tally*',
    'Customer Name as per Tally*',
    'Transaction Currency *',
    'PLU*',
    'Price per unit ( Without VAT) *',
  ]
  // The first row of T-1 has no customer and the second names one, so the later "Ana" is compared
  // with "Kafue Motors". Numbers, names and currencies match regardless of case, and a price of 0
  // is not a missing one.
  const rows = [
    ['T-1', '', 'ZMW', '2028', 0],
    ['T-1', 'Kafue Motors', '', '2028', '10'],
    ['T-2', 'Ana', 'USD', '2028', 10],
    [],
    ['t-1 ', 'Ana', 'zmw', '2028', 10],
    ['T-2', 'ana', 'ZMW', '2001', ' '],
    ['', 'Ana', '', '', null],
  ]
  // Rows are numbered with the headers as row 1 and the empty row included, so the fifth entry is
  // row 6.
  expect(rowsToCheck({ headers, rows, rowCount: 6 })).toEqual([
    'Row 6 (t-1): the customer is "Ana", but "Kafue Motors" further up',
    'Row 7 (T-2): the currency is "ZMW", but "USD" further up, the price is missing',
  ])
})
