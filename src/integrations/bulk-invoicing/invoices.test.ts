import { expect, test } from 'vitest'
import type { BulkBatchStats } from '@/store/fiscal/bulkInvoices'
import { formatDateToDisplay, correctedLine, formatLineNumber, tabCounts, withOutcome } from './invoices'
import { resultText } from './messages'
import { outcomeOf, outcomeOfFailure } from './outcome'
import { earliestDay } from './repeatedNumbers'
import { oddTotals, unreadableRows } from './workbookRows'

const offline = 'ZRA VSCD is Offline'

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

test.each([
  [
    { Code: '921', Message: 'Closed' },
    { code: '921', message: 'Closed' },
  ],
  [{ code: '000' }, { status: 'error' }],
  [undefined, { code: 'SYSTEM_ERROR', status: 'unknown' }],
])('a failed request with the body %j is refused', (data, outcome) => {
  const failure = Object.assign(new Error('Failed'), data && { response: { status: 400, data } })
  expect(outcomeOfFailure(failure)).toMatchObject({ verdict: 'refused', ...outcome })
})

test('the tabs count the invoices, or take the figures of the period', () => {
  const invoices = ['SUCCESS', 'Pending', 'edit', 'error', undefined].map((status) => ({ invoiceId: 1, status }))
  const stats = { total: 1, success: 70, fail: 80, pending: 90, invoiceList: invoices }
  expect(tabCounts(invoices, null)).toEqual({ processed: 1, unprocessed: 3, pending: 1 })
  expect(tabCounts(invoices, stats)).toEqual({ processed: 70, unprocessed: 80, pending: 90 })
  expect(tabCounts(invoices, { ...stats, invoiceList: [] }).pending).toBe(1)
  expect(tabCounts(invoices, { invoiceList: invoices } as BulkBatchStats)).toEqual(tabCounts(invoices, null))
})

test('an invoice of a batch gets its total, and counts as failed without a status', () => {
  const lines = [{ lineTotal: 0.1 }, { lineTotal: 2.7 }, {}, { lineTotal: 0.2 }]
  expect(withOutcome({ invoiceId: 1, lines })).toMatchObject({
    line: 3,
    status: 'failed',
    error: 'Failed to submit.',
    response: null,
  })
  expect([12.5, 12, '2.5', undefined].map(formatLineNumber)).toEqual(['12.5000', '12', '2.5000', ''])
})

test.each([
  [{ qty: '4' }, 2552],
  [{ unitPrice: '500', discountPercent: '10' }, 1350],
  [{ description: 'Rice 5 kg' }, 1914.005],
])('a line corrected by %j comes to %d', (typed, lineTotal) => {
  const line = { plu: '2001', qty: 3, unitPrice: 638, discountPercent: 0, lineTotal: 1914 }
  const before = 'description' in typed ? { ...line, lineTotal: 1914.005 } : line
  expect(correctedLine(before, typed)).toMatchObject({ ...typed, lineTotal })
})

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

test.each([
  ['2026-03-05', new Date(2026, 2, 5)],
  ['12/05/2026', new Date(2026, 0, 1)],
  ['5.12.26 08:30', new Date(2026, 0, 1)],
  ['soon', new Date(0)],
])('an invoice posted on %s is looked for since %s', (posted, day) => expect(earliestDay(posted)).toEqual(day))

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

test.each<[date: unknown, plu: unknown, quantity: unknown, total: unknown, line: string | undefined]>([
  ['20261130', '2028', '1,250.5', 612.48, undefined],
  [new Date(2026, 10, 30), '2028', 2, '612.48', undefined],
  [20261130, '2028', 0, null, undefined],
  ['30/11/2026', '2028', 2, '', undefined],
  ['11/30/2026', '2028', 2, '', undefined],
  [null, null, null, 612.48, undefined],
  [
    '31/11/2026',
    '2028',
    'two',
    'K',
    'Row 3 (T-3): "31/11/2026" is no date, the quantity "two" is no number, the total amount "K" is no number',
  ],
  ['20261131', '2028', null, 612.48, 'Row 3 (T-3): "20261131" is no date, the quantity is missing'],
  [20261131, '2028', ' ', 612.48, 'Row 3 (T-3): "20261131" is no date, the quantity is missing'],
  [46356, ' ', 2, 612.48, 'Row 3 (T-3): the PLU is missing'],
])('a row of the day %s with %s, quantity %s and total %s: %s', (date, plu, quantity, total, line) => {
  const headers = [
    'trn date* ',
    'Customer Name as per Tally*',
    'Invoice Number For Tally*',
    'PLU*',
    'Quantity *',
    'Price per unit ( Without VAT) *',
    'Total Amount in ZMW (Inclusive) *',
  ]
  const rows = [[], [date, 'Ana', 'T-3', plu, quantity, 264, total]]
  expect(unreadableRows({ headers, rows, rowCount: 1 })).toEqual(line ? [line] : [])
})

test('a line without its price is refused, and an invoice without a day or a customer; one for nothing is not', () => {
  const headers = [
    'Invoice Number For Tally*',
    'Trn Date*',
    'Customer Name as per Tally*',
    'PLU*',
    'Quantity *',
    'Price per unit ( Without VAT) *',
  ]
  const rows = [
    ['T-3', '20261130', null, '2028', 2, null],
    ['t-3 ', null, 'Ana', '2031', 1, 0],
    ['T-4', null, 'Ana', '2028', 1, 264],
    ['T-5', '20261130', ' ', '2028', 1, 264],
  ]
  expect(unreadableRows({ headers, rows, rowCount: 4 })).toEqual([
    'Row 2 (T-3): the price per unit is missing',
    'Row 4 (T-4): the date is missing',
    'Row 5 (T-5): the customer is missing',
  ])
})

test('a line without its invoice is refused, be it a second line or the sum below all; an empty one is not', () => {
  const headers = [
    'Trn Date*',
    'Customer Name as per Tally*',
    'Invoice Number For Tally*',
    'PLU*',
    'Quantity *',
    'Price per unit ( Without VAT) *',
    'Total Amount in ZMW (Inclusive) *',
  ]
  const rows = [
    ['20261130', 'Ana', 'T-3', '2028', 2, 208.49, 483.7],
    ['20261130', 'Ana', ' ', '2031', 4, 128.25, 595.08],
    ['20261130', null, null, null, null, null, 0],
    [null, null, null, null, null, null, 1078.78],
    [null, null, 'TOTAL', null, null, null, 1078.78],
  ]
  expect(unreadableRows({ headers, rows, rowCount: 5 })).toEqual([
    'Row 3: the invoice number is missing',
    'Row 5: the invoice number is missing',
    'Row 6 (TOTAL): the customer is missing',
  ])
})

test('an invoice has one customer and one currency, and a foreign one its rate', () => {
  const headers = [
    'Invoice Number For Tally*',
    'Customer Name as per Tally*',
    'Transaction Currency *',
    'Fx Rate *',
    'VAT Amount In ZMW *',
  ]
  const rows = [
    ['T-3', 'Kafue Motors', 'ZMW', null, 48],
    ['T-4', 'Ana', 'USD', 27.05, 865.6],
    ['T-3 ', ' kafue motors', null, 1, 80],
    ['T-3', 'Ana', 'ZMW', 1, 80],
    ['T-4', 'Ana', 'ZMW', 1, 80],
    ['T-5', 'Ana', 'USD', null, 80],
    ['T-6', 'Ana', 'USD', '27,05', '865,6'],
    ['T-4', 'Ana', 'USD', '27.050', 80],
    ['T-4', 'Ana', 'USD', 2.705, 80],
  ]
  expect(unreadableRows({ headers, rows, rowCount: 9 })).toEqual([
    `Row 5 (T-3): the customer differs from row 2's, "Kafue Motors"`,
    `Row 6 (T-4): the currency differs from row 3's, "USD"`,
    'Row 7 (T-5): the exchange rate is missing',
    'Row 8 (T-6): the exchange rate "27,05" is no number, the VAT "865,6" is no number',
    `Row 10 (T-4): the exchange rate differs from row 3's, "27.05"`,
  ])
})

test('a total is odd that is not its amount and its VAT; a rounded, a missing and a credited one are not', () => {
  const headers = [
    'Invoice Number For Tally*',
    'Transaction Amount ZMW ( Exclusive) *',
    'VAT Amount In ZMW *',
    'Total Amount in ZMW (Inclusive) *',
  ]
  const rows = [
    ['T-1', 1000, 160, 1160],
    ['T-2', '1,000', 160, 11600],
    ['T-3', 99.6, 15.94, 116],
    ['T-4', 1000, 160, null],
    ['T-5', -1000, -160, -1160],
    ['T-6', 1000, 0, 1160],
  ]
  expect(oddTotals({ headers, rows, rowCount: 6 })).toEqual([
    "Row 3 (T-2): the total 11600 isn't the amount 1000 and the VAT 160",
    "Row 7 (T-6): the total 1160 isn't the amount 1000 and the VAT 0",
  ])
})
