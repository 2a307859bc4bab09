/*
 * Pins down which payments count for a delivery or an order, judged by their words, invoice number
 * and day. The first table runs against one fixed delivery and order, the second against a
 * delivery with two invoices. The last test covers a word in place of an invoice number, where the
 * day decides.
 */
import { expect, it, test } from 'vitest'
import { isPaymentFor } from './paidFor'

test.each([
  ['GRV 41', 'INV-9', true],
  ['Payment of GRV No. : 41, rest', '', true],
  // It came with the same invoice.
  ['GRV 42', 'INV-9', false],
  ['GRV 411', '', false],
  ['Purchase order 41', '', false],
  ['Purchase order 7', '', true],
  ['PO Payment 7', '', true],
  ['Deposit on LPO No. 7', '', true],
  ['P/O 7', '', true],
  ['On account', ' inv-9 ', true],
  ['On account', '', false],
  ['Rent for 7 weeks', 'INV-90', false],
  // These numbers are no documents.
  ['Potatoes 50 bags', 'INV-9', true],
  ['Pork 7 kg', '', false],
  ['Standing order 2026', 'INV-9', true],
  ['GRV of 26 December', 'INV-9', true],
  // Before the invoice is there, the order or the delivery stands in its place.
  ['Deposit', 'PO 7', true],
  ['Deposit', 'PO 71', false],
  ['First part', 'grv-41', true],
  ['First part', 'GRV 42', false],
  ['First part', 'GRV 41, GRV 42', false],
])('a payment for "%s" of invoice "%s" counts: %s', (Reason, InvoiceNumber, counts) => {
  const documents = { voucher: { GrvNum: 41, InvNum: 'INV-9' }, order: '7' }
  // GRV 42 has to be listed, as only a known delivery overrules a matching invoice. The 26 in "GRV
  // of 26 December" is not listed, so INV-9 still decides.
  const vouchers = [{ GrvNum: 41 }, { GrvNum: 42 }]
  expect(isPaymentFor({ Reason, InvoiceNumber }, documents, vouchers)).toBe(counts)
  // Whatever the words, nothing may match by accident: 41 is not 4, and a missing order or an
  // empty invoice number equals no other missing one.
  expect(isPaymentFor({ Reason, InvoiceNumber: '' }, { voucher: { GrvNum: 4, InvNum: '' } }, vouchers)).toBe(false)
})

test.each([
  // Both came with this delivery.
  ['On account', 'INV 5102', true],
  ['GRV 41', 'INV 5101, INV 5102', true],
  // How much of it was for another delivery isn't known.
  ['GRV 41 and 42', 'INV 5102, INV 5103', false],
])('of a delivery with two invoices, "%s" for "%s" was paid: %s', (Reason, InvoiceNumber, counts) => {
  const voucher = { GrvNum: 41, InvNum: 'INV 5101, INV 5102' }
  // INV 5103 is not on this delivery, so the last row fails before its words are even looked at.
  expect(isPaymentFor({ Reason, InvoiceNumber }, { voucher }, [voucher, { GrvNum: 42 }])).toBe(counts)
})

it('takes what was paid for one delivery without an invoice off no later one', () => {
  const payment = { Reason: 'Tomatoes', InvoiceNumber: 'cash', Date: '2026-12-21 09:10:00' }
  const paysFor = (InvNum: string, Date: string) => isPaymentFor(payment, { voucher: { GrvNum: 41, InvNum, Date } }, [])
  // The payment is 25 seconds older than the delivery, but only the days are compared.
  expect(paysFor('CASH', '2026-12-21 09:10:25')).toBe(true)
  expect(paysFor('CASH', '2026-12-28 09:00:00')).toBe(false)
})
