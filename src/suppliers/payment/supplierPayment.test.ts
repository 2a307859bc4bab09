/*
 * Checks what a typed supplier payment turns into when it is sent: which date it carries and
 * whether it needs approval. Both tests send the same entry and vary only the way of paying or the
 * right to back-date.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { needsApproval } from '@/store/finance/pettyCash'
import { blankPayment, paymentToSend, type PaymentWay } from './supplierPayment'

const entry = { ...blankPayment(), amount: 150, date: '2026-01-05 08:30:00' }
const send = (way: PaymentWay, canBackDate = false) => paymentToSend(entry, { code: 'S1', way, rate: 2, canBackDate })

afterEach(() => vi.useRealTimers())

test('only who may back-date chooses the date; for others it is the minute of sending', () => {
  // The clock stands at 14:07:41, and the expected 14:07:00 shows that the seconds are dropped.
  vi.setSystemTime(new Date(2026, 2, 9, 14, 7, 41))
  expect(send('standard', true).date).toBe('2026-01-05 08:30:00')
  expect(send('standard', false).date).toBe('2026-03-09 14:07:00')
})

// The fallback is sent with its petty cash flags off, just like a standard payment.
test.each([
  ['standard', false],
  ['fallback', false],
  ['pettyCash', true],
] as const)('a payment the %s way needs approval: %s', (way, expected) => {
  expect(needsApproval(send(way))).toBe(expected)
})
