import { expect, test } from 'vitest'
import { backOrder, deliveredLines, invoiceTotal, withEnteredQty, withoutLine } from './conversion'

const delivered = deliveredLines([
  { id: 1, Plu: '100', Description: 'Rice', Qty: 5, Unit: 1.1, Discount: 0.5, Line: 5 },
  { id: 2, Plu: '200', Description: 'Beef', Qty: 0.3, Unit: 100, Discount: 0, Line: 30 },
])
const [rice, beef] = [delivered[0]!, delivered[1]!]

test.each([
  [3, 3, 3.3],
  [0, 1, 1.1],
  [-2, 1, 1.1],
  [null, 1, 1.1],
  [0.25, 0.25, 0.275],
  [7, 5, 5],
])('%j of 5 invoices %d for %d', (entered, Qty, Line) => {
  expect(withEnteredQty(rice, entered)).toMatchObject({ Qty, Line })
})

test('a blank quantity of weighed goods stays within what was delivered', () => {
  expect(withEnteredQty(beef, null).Qty).toBe(0.3)
})

test('a quantity that is taken back has its discount again', () => {
  expect(withEnteredQty(withEnteredQty(rice, 3, rice), 5, rice)).toEqual(rice)
})

test('what is not invoiced goes on back order at its own price', () => {
  expect(backOrder(delivered, [withEnteredQty(rice, 3), withEnteredQty(beef, 0.1)])).toMatchObject([
    { id: 1, Qty: 2, Line: 2.2 },
    { id: 2, Qty: 0.2, Line: 20 },
  ])
  expect(backOrder(delivered, [withEnteredQty(withEnteredQty(rice, 3), 5), beef])).toEqual([])
})

test('the invoice and the back order share the VAT of a line', () => {
  const [oil] = deliveredLines([
    { id: 3, Plu: '300', Description: 'Oil', Qty: 7, Unit: 79, Discount: 0, Line: 553, VAT: 76.28 },
  ])
  const invoiced = withEnteredQty(withEnteredQty(oil!, 5), 3, oil)
  expect(invoiced).toMatchObject({ Qty: 3, Line: 237, VAT: 32.69 })
  expect(backOrder([oil!], [invoiced])).toMatchObject([{ Qty: 4, Line: 316, VAT: 43.59 }])
})

test('a removed line goes on back order whole, with its discount, though it was lowered before', () => {
  const left = withoutLine([withEnteredQty(rice, 3), beef], rice)
  expect(left).toMatchObject([{ id: 2, index: 0 }])
  expect(invoiceTotal(left)).toBe(30)
  expect(backOrder(delivered, left)).toEqual([rice])
})
