/*
 * Checks the small readers of board rows: a voucher's progress, its creator and the totals of
 * payments and returns. The inputs mix numbers, text, flags and gaps, as the rows may hold any of
 * these.
 */
import { expect, test } from 'vitest'
import { creatorOf, isFinalized, isPending, paymentsTotal, returnsTotal } from './rows'

// With null a voucher is neither finalized nor pending, so the two are not opposites.
test.each([
  [1, true, false],
  [true, true, false],
  [0, false, true],
  ['0', false, true],
  [false, false, true],
  [null, false, false],
])('a voucher with processed %j is finalized: %s, pending: %s', (processed, finalized, pending) => {
  expect([isFinalized({ processed }), isPending({ processed })]).toEqual([finalized, pending])
})

test('the creator is the first name that is not blank', () => {
  expect(creatorOf({ User: '  ', createdBy: ' Chanda ' })).toBe('Chanda')
  expect(creatorOf({})).toBe('-')
})

// The payments add up as 10.5 + 0 + 4 + 0 = 14.5: the 50 is ignored because an Inclusive of 0 is
// not missing, and text that is no number counts as nothing.
test('totals add amounts that came as text, and fall back only for a missing one', () => {
  const payments = [{ Inclusive: '10.50' }, { Inclusive: 0, amount: 50 }, { Amount: 4 }, { Inclusive: 'unknown' }]
  expect(paymentsTotal(payments)).toBe(14.5)
  expect(returnsTotal([{ Amount: '2' }, { amount: 3 }, {}])).toBe(5)
})
