/*
 * Checks which counts are questioned as likely slips, given what the books hold.
 */
import { expect, test } from 'vitest'
import { countSlip } from './countSlips'

// Only a count above the books can be a slip, so 1 in place of 71 passes. Empty or negative books
// don't make a delivery of 240 one either.
test.each([
  ['typed twice', 71, 7070, true],
  ['a digit typed twice', 73, 711, true],
  ['kilograms without their point', 5.25, 5250, true],
  ['twice as much as expected', 71, 142, false],
  ['two cartons that nobody booked in', 2, 50, false],
  ['sold before it was booked in', -5, 240, false],
  ['never booked in', 0, 240, false],
  ['nearly empty', 71, 1, false],
])('%s: %d in the books, %d counted', (_, quantity, count, isSlip) => {
  const line = { PLU: '7', Description: 'Water', Description2: '', countedQty: '', books: { quantity } }
  expect(Boolean(countSlip(line, count))).toBe(isSlip)
})
