/*
 * Checks that a special's header survives the way through its form, that discounts are worked out
 * alike from percentage and price, and that the PDF's name follows UTC.
 */
import { expect, test } from 'vitest'
import { openQuestions } from '@/core/dialogs/questions'
import { discountPercentage, saving, specialPrice } from './editors/discount'
import { entryOf, filledHeader } from './specialHeader'
import { pdfName } from './specialsPdf'

const header = { Name: 'Easter', Type: 'Combos', StartDate: '2027-03-26 08:00', EndDate: '2027-03-29 20:30' } as const

test('a header comes out of its form as it went in', async () => {
  expect(await filledHeader(entryOf(header))).toEqual(header)
})

// The fields come from an entry made without a header, so a new one is tested too. `pop` also
// takes the question away before the next run.
test.each(Object.keys(entryOf()))('a header without %s is refused', async (field) => {
  expect(await filledHeader({ ...entryOf(header), [field]: '' })).toBeNull()
  expect(openQuestions.pop()?.question.text).toBe('Please fill all the fields')
})

// 0.25 less 50 % is 0.125, rounded up to 0.13.
test.each([
  [99.99, 10, 89.99],
  [0.25, 50, 0.13],
  [undefined, 10, 0],
  [80, null, 80],
  [80, 125, -20],
  [80, -10, 88],
])('%s less %s %% is %d', (normal, percentage, price) => {
  expect(specialPrice(normal, percentage)).toBe(price)
})

// (80 - 50) / 80 is 37.5 %; without a normal price there is nothing to divide by.
test.each([
  [80, 50, 37.5],
  [80, null, 100],
  [0, 5, null],
  [undefined, 5, null],
])('from %s down to %s is %s %%', (normal, price, percentage) => {
  expect(discountPercentage(normal, price)).toBe(percentage)
})

test('prices that arrive as texts have a difference too', () => {
  expect(saving({ NormalPrice: '1,044.00', SpePrice: '44' })).toBe(1000)
})

test('the PDF is named by the time in UTC', () => {
  expect(pdfName(new Date('2026-12-19T23:30:59+02:00'))).toBe('specials_2026-12-19-21-30-59')
})
