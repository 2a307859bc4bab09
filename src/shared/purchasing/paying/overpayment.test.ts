/*
 * Checks that the user is asked only when a payment exceeds the debt rounded up to a whole number,
 * with a negative debt counting as 0.
 */
import { expect, it } from 'vitest'
import { overpayment } from './overpayment'

it.each([
  { owed: 8082.34, amount: 8082.34, asks: false },
  // Cash, rounded up.
  { owed: 8082.34, amount: 8083, asks: false },
  { owed: 8082.34, amount: 8084, asks: true },
  { owed: 250, amount: 250.5, asks: true },
  { owed: -40, amount: 0.5, asks: true },
])('asks about $amount for $owed: $asks', ({ asks, ...payment }) => {
  expect(overpayment({ ...payment, money: String }) !== undefined).toBe(asks)
})
