/*
 * Checks the limits for each kind of figure, with typed and known values on both sides of them.
 */
import { expect, test } from 'vitest'
import { isFarOff } from './farOff'

// Both limits must be passed: 5 is ten times 0.5, but the difference of 4.5 isn't above 10.
// Exactly `times` is enough, as 100 beside 50 shows.
test.each([
  ['price', 699, 65.5, true],
  ['price', 6.55, 65.5, true],
  ['price', 260, 65.5, false],
  ['price', 5, 0.5, false],
  ['cost', 0.5, 5, true],
  ['loss', 100, 50, true],
  ['loss', 99, 50, false],
  ['count', 7070, 71, true],
  ['count', 50, 2, false],
  ['cash', 2624, 26_241.69, true],
  ['cash', 266_241, 26_241.69, true],
  // After 20,000 went to the bank.
  ['cash', 6241, 26_241.69, false],
  ['rate', 2.64, 26.4, true],
  ['rate', 27.9, 26.4, false],
  ['payment', 900, 500, false],
  ['price', 0, 65.5, false],
  ['price', 65.5, 0, false],
  ['price', 65.5, -5, false],
] as const)('a %s of %d in place of %d', (kind, typed, known, isSlip) => {
  expect(isFarOff(kind, typed, known)).toBe(isSlip)
})
