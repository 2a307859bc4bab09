/*
 * Checks how a delivered line is cut down to the quantity that is invoiced, and how the rest of it
 * becomes a back order. The lines pass through deliveredLines first, because the other functions
 * rely on the index and originalQty that it adds. The tests can share rice and beef, since the
 * functions return the line they got or a changed copy and leave their input alone.
 */
import { expect, test } from 'vitest'
import { backOrder, deliveredLines, invoiceTotal, withEnteredQty, withoutLine } from './conversion'

const delivered = deliveredLines([
  { id: 1, Plu: '100', Description: 'Rice', Qty: 5, Unit: 1.1, Discount: 0.5, Line: 5 },
  { id: 2, Plu: '200', Description: 'Beef', Qty: 0.3, Unit: 100, Discount: 0, Line: 30 },
])
const [rice, beef] = [delivered[0]!, delivered[1]!]

// For 0.25 of the 5, the discount share is 0.5 * 0.25 / 5 = 0.025, rounded to 0.03, so the line is
// 0.275 - 0.03 = 0.245. Zero, negative and null entries count as 1, and 7 is cut to 5.
test.each([
  [3, 3, 3],
  [0, 1, 1],
  [-2, 1, 1],
  [null, 1, 1],
  [0.25, 0.25, 0.245],
  [7, 5, 5],
])('%j of 5 invoices %d for %d', (entered, Qty, Line) => {
  expect(withEnteredQty(rice, entered)).toMatchObject({ Qty, Line })
})

test('a blank quantity of weighed goods stays within what was delivered', () => {
  expect(withEnteredQty(beef, null).Qty).toBe(0.3)
})

test('the invoice and the back order share the discount of a line', () => {
  const [curry, gift] = deliveredLines([
    { id: 4, Plu: '400', Description: 'Curry', Qty: 8, Unit: 61.5, Discount: 24, Line: 468 },
    { id: 5, Plu: '500', Description: 'Free with the curry', Qty: 2, Unit: 10, Discount: 20, Line: 0 },
  ])
  // Curry gets 24 * 3 / 8 = 9 of its discount, so its line is 184.5 - 9 = 175.5. The other 5 take
  // the remaining 15.
  const invoiced = [withEnteredQty(curry!, 3), withEnteredQty(gift!, 1)]
  expect(invoiced).toMatchObject([
    { Qty: 3, Discount: 9, Line: 175.5 },
    { Qty: 1, Discount: 10, Line: 0 },
  ])
  expect(backOrder([curry!, gift!], invoiced)).toMatchObject([
    { Qty: 5, Discount: 15, Line: 292.5 },
    { Qty: 1, Discount: 10, Line: 0 },
  ])
})

test('a quantity that is taken back has its whole discount again', () => {
  // The third argument matters here: the whole quantity gives back the delivered line itself
  // instead of scaling up the rounded discount of the lowered one.
  expect(withEnteredQty(withEnteredQty(rice, 3, rice), 5, rice)).toEqual(rice)
})

test('what is not invoiced goes on back order at the price of the note', () => {
  expect(backOrder(delivered, [withEnteredQty(rice, 3), withEnteredQty(beef, 0.1)])).toMatchObject([
    { id: 1, Qty: 2, Line: 2 },
    { id: 2, Qty: 0.2, Line: 20 },
  ])
  expect(backOrder(delivered, [withEnteredQty(withEnteredQty(rice, 3), 5), beef])).toEqual([])
})

test('the invoice and the back order share the VAT of a line', () => {
  const [oil] = deliveredLines([
    { id: 3, Plu: '300', Description: 'Oil', Qty: 7, Unit: 79, Discount: 0, Line: 553, VAT: 76.28 },
  ])
  // The VAT is shared by line amount: 76.28 * 237 / 553 = 32.69, and the 316 left on back order
  // takes 43.59, which adds up to 76.28 again.
  const invoiced = withEnteredQty(withEnteredQty(oil!, 5), 3, oil)
  expect(invoiced).toMatchObject({ Qty: 3, Line: 237, VAT: 32.69 })
  expect(backOrder([oil!], [invoiced])).toMatchObject([{ Qty: 4, Line: 316, VAT: 43.59 }])
})

test('a removed line goes on back order whole, with its discount, though it was lowered before', () => {
  // The line is found by its id, so the untouched rice removes the lowered copy too. Beef then
  // moves up to index 0.
  const left = withoutLine([withEnteredQty(rice, 3), beef], rice)
  expect(left).toMatchObject([{ id: 2, index: 0 }])
  expect(invoiceTotal(left)).toBe(30)
  expect(backOrder(delivered, left)).toEqual([rice])
})
