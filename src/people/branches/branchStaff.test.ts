/*
 * Checks when an employee's head-office account is recognised, and the reason given when it isn't.
 */
import { expect, it } from 'vitest'
import { officeAccountOf } from './branchStaff'

const accounts = [
  { id: 8, email: 'Mwape@example.com' },
  { id: 9, email: '' },
]

it('knows an account by its id and its e-mail address, in any letter case', () => {
  expect(officeAccountOf({ id: '8', Username: 'Mwape', Email: 'mwape@Example.com' }, accounts)).toBe(accounts[0])
})

// Employee 9 and account 9 both have an empty address: equal, but no proof of the same person.
it.each([
  ['8', 'gift@example.com', 'another e-mail address'],
  ['9', '', 'no e-mail address'],
  ['7', 'mwape@example.com', 'no head-office account'],
])('refuses employee %s with the address "%s"', (id, Email, reason) => {
  expect(() => officeAccountOf({ id, Username: 'Gift', Email }, accounts)).toThrow(reason)
})
