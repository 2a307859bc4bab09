/*
 * Checks when a payment about to be booked raises the question whether it was paid before: for the
 * same amount on the same day, or for the same or a rounded amount under the same invoice number.
 */
import { expect, test } from 'vitest'
import { paidBefore } from './paidBefore'

test.each([
  { what: 'the same amount on the same day', date: '2026-12-10 08:00:00', invoice: 'INV-1', amount: 400, asks: true },
  { what: 'the same amount under the same number', date: '2026-12-01', invoice: 'inv-9', amount: 400, asks: true },
  { what: 'another amount', date: '2026-12-10', invoice: 'INV-9', amount: 300, asks: false },
  { what: 'another day, without a number', date: '2026-12-01', invoice: '', amount: 400, asks: false },
])('asks about $what: $asks', ({ what, asks, ...paid }) => {
  // A row without an invoice leaves the typed one empty too, so only amount and day can match.
  const payment = { amount: 400, day: '2026-12-10', invoice: paid.invoice && 'INV-9', money: 'K 400' }
  expect(paidBefore([{ ...paid, words: what }], payment) !== undefined).toBe(asks)
})

test('the payment of the same day is named before an older one with the same number', () => {
  const paid = { amount: 400, invoice: 'CASH', words: 'Bread' }
  // The older payment stands first, yet John's is named: the whole list is searched by day before
  // invoice numbers count.
  const payments = [
    { ...paid, date: '2026-11-10', user: 'Mary' },
    { ...paid, date: '2026-12-10', user: 'John' },
  ]
  const doubt = paidBefore(payments, { amount: 400, day: '2026-12-10', invoice: 'CASH', money: 'K 400' })
  expect(doubt?.text).toContain('John')
})

test.each([
  [109, 108.85, 'INV-9', true],
  [108.85, 109, 'inv-9', true],
  [108, 108.85, 'INV-9', true],
  [110, 108.85, 'INV-9', false],
  [108.5, 108.85, 'INV-9', false],
  [109, 108.85, 'INV-8', false],
])('%d was paid yesterday, and %d is typed for invoice INV-9: under %s this asks %s', (paid, amount, invoice, asks) => {
  const payments = [{ amount: paid, invoice, words: 'At the door', date: '2026-12-09' }]
  const doubt = paidBefore(payments, { amount, day: '2026-12-10', invoice: 'INV-9', money: (figure) => `K ${figure}` })
  expect(doubt?.text.startsWith(`K ${paid} was booked as "At the door" already`) ?? false).toBe(asks)
})
