/*
 * Pins the arithmetic of credited lines: shares of price and VAT, rounding, conversion for dollar
 * accounts, and the limits of a quantity. Plain objects stand for invoice lines, with just the
 * fields that a case needs.
 */
import { expect, test } from 'vitest'
import type { InvoiceLine } from '@/store/sales/invoices'
import { creditableQty, creditToSend, type CreditLine } from './creditLines'

/**
 * Neither symbol nor code says dollars, so amounts come back unconverted.
 */
const kwacha = { Name: 'Kwacha', Symbol: 'K', Rate: 1 }
const line = (qty: number, invoiced: object): CreditLine => ({
  key: 0,
  qty,
  returned: 0,
  invoiced: invoiced as InvoiceLine,
})

// 300 / 3 is 100 before VAT, and 42 * 1 / 3 is 14, which makes 114. `SaleTotal` stays the text of
// the whole line.
test('one of three takes a third of the price and of the VAT, also when they come as text', () => {
  expect(creditToSend([line(1, { Qty: '3', SaleTotal: '300', VAT: '42', Line: 342, saleline: 8 })], kwacha)).toEqual({
    items: [{ Qty: 1, originalQty: 3, unitPrice: 100, SaleTotal: '300', Line: 100, VAT: 14, saleline: 8 }],
    paidAmount: 100,
    subTotal: 100,
    total: 114,
    vat: 14,
  })
})

// 10 / 3 rounds to 3.33, twice that is 6.66. The total adds the unrounded thirds.
test('each line is rounded before the subtotal adds it; the total is not', () => {
  const third = line(1, { Qty: 3, SaleTotal: 10, VAT: 0 })
  const { subTotal, total } = creditToSend([third, third], kwacha)
  expect(subTotal).toBe(6.66)
  expect(total).toBeCloseTo(20 / 3, 8)
})

// Without `curRate` the account's 25 applies: 2 becomes 50 and 0.5 becomes 12.5. A `curRate` of 20
// wins over it and gives 40 and 10.
test.each([
  ['dollars by their symbol', { Symbol: '$' }, undefined, [50, 12.5], [50, 12.5]],
  ['dollars by `code`', { Symbol: 'US$', code: 'usd' }, undefined, [50, 12.5], [50, 12.5]],
  ['dollars by `Code`', { Symbol: 'US$', Code: 'USD' }, undefined, [50, 12.5], [50, 12.5]],
  ['dollars, line and sums at the rate of the sale', { Symbol: '$' }, 20, [40, 10], [40, 10]],
  ['no other currency', { Symbol: 'R' }, 20, [2, 0.5], [2, 0.5]],
])('conversion: %s', (_case, currency, curRate, [price, lineVat], [subTotal, vat]) => {
  const whole = line(1, { Qty: 1, SaleTotal: 2, Line: 2, VAT: 0.5, curRate })
  expect(creditToSend([whole], { Name: '', Rate: 25, ...currency })).toMatchObject({
    items: [{ unitPrice: price, SaleTotal: price, Line: price, VAT: lineVat }],
    paidAmount: subTotal,
    subTotal,
    vat,
    total: subTotal! + vat!,
  })
})

test('dollars without a rate are not credited as so many kwacha', () => {
  expect(() => creditToSend([line(1, { Qty: 1, SaleTotal: 2 })], { Name: '$', Symbol: '$' })).toThrow(
    'no exchange rate',
  )
})

// 9 is cut to the 3 left, and 0 or null counts as one, or as 0.4 where no more is left. `2.4 - 2`
// falls just short of 0.4 in floating point, so it shows the rounding to three decimals.
test.each([
  [3, 0.4, 0.4],
  [3, 9, 3],
  [3, 0, 1],
  [3, null, 1],
  [0.4, 0, 0.4],
  [2.4, 2.4 - 2, 0.4],
])('of %s invoiced, %s wanted credits %s', (Qty, wanted, credited) => {
  expect(creditableQty(line(Qty, { Qty }), wanted)).toBe(credited)
})
