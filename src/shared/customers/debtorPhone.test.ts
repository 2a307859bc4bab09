/*
 * Covers which typed numbers count as valid, what is saved for them and when a message is shown.
 */
import { expect, test } from 'vitest'
import { isValidDebtorPhone, phoneProblem, savedPhone } from './debtorPhone'

// `isValid` is false throughout, so only the pattern decides: 57 and seven more digits, after 260,
// 0 or nothing.
test.each([
  ['+260 57 123 4567', true],
  ['0571234567', true],
  ['571234567', true],
  ['581234567', false],
  ['57123456', false],
  ['5712345678', false],
])('%s, which the list of numbers does not know, is accepted: %s', (phoneNumber, isAccepted) => {
  expect(isValidDebtorPhone({ isValid: false, phoneNumber })).toBe(isAccepted)
})

test.each([
  ['a stored number stays, valid or not', '12 ext 4', '12 ext 4'],
  ['a typed one is saved with its country', '0977 123456', '+260977123456'],
  ['an emptied field is no number', ' ', ''],
])('%s', (_case, number, saved) => {
  // A stored number passes untouched only while the country is still `ZM`.
  const phone = { number, country: 'ZM', stored: '12 ext 4' } as const
  expect([savedPhone(phone), phoneProblem(phone)]).toEqual([saved, ''])
})

test('a number that cannot be one is refused', () => {
  expect(phoneProblem({ number: '0977', country: 'ZM' })).toContain('valid number')
})
