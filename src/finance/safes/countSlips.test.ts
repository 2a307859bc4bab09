/*
 * Checks by worked counts when a count is taken for one in the safe's own currency.
 */
import { expect, test } from 'vitest'
import { isLikelyOwnCurrency } from './countSlips'

// 990 at 1.45 makes 1,435.5, which misses 1,450 by 14.5 instead of 460. At rate 1 both distances
// are equal, and a tie stays kwacha.
test.each([
  { counted: 990, expected: 1450, rate: 1.45, isOwn: true, what: '990 of 1,000 rand' },
  { counted: 1435.5, expected: 1450, rate: 1.45, isOwn: false, what: 'what they are worth' },
  { counted: 100, expected: 2640, rate: 26.4, isOwn: true, what: '100 dollars' },
  { counted: 100_000, expected: 1045, rate: 0.01045, isOwn: true, what: '100,000 shillings' },
  { counted: 990, expected: 1450, rate: 1, isOwn: false, what: 'kwacha' },
])('$counted where K $expected are expected are $what', ({ counted, expected, rate, isOwn }) => {
  expect(isLikelyOwnCurrency(counted, expected, rate)).toBe(isOwn)
})
