/*
 * Checks that readPhoneNumber reads numbers typed in Zambia, takes the country from a leading "+",
 * and calls a short or empty entry invalid.
 */
import { expect, it } from 'vitest'
import { readPhoneNumber } from './phoneNumbers'

it.each([
  ['0977 123 456', true, '+260977123456', 'ZM'],
  ['+44 20 7946 0958', true, '+442079460958', 'GB'],
  ['12', false, '+26012', 'ZM'],
  ['', false, undefined, undefined],
])('"%s" typed in Zambia: valid %s, %s', (typed, isValid, formattedNumber, country) => {
  expect(readPhoneNumber(typed, 'ZM')).toMatchObject({ isValid, formattedNumber, country })
})
