/*
 * Checks which replies to a credit yield a number, whether nested, flat or bare, and which yield
 * null.
 */
import { expect, test } from 'vitest'
import { creditNoteNumber } from './refundSale'

test.each([
  [{ response: { invoice: 512 } }, 512],
  [{ invoice: 512 }, 512],
  [512, 512],
  ['512', '512'],
  [{ response: {}, success: true }, null],
  ['Refunded', null],
  ['', null],
  [null, null],
])('the reply %j names the credit note %j', (reply, number) => {
  expect(creditNoteNumber(reply)).toBe(number)
})
