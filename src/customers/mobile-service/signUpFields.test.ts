/*
 * Checks the message that problemWith gives for blank, short and sufficient entries.
 */
import { expect, it } from 'vitest'
import { fields, problemWith } from './signUpFields'

/**
 * Taken by position, so reordering the fields would pair these names with the wrong rules.
 */
const [username, password, branch] = fields

it.each([
  [username, '   ', 'Username is required'],
  [username, 'abc', 'Username must be at least 4 characters'],
  [username, ' abc', ''],
  [password, '12345', 'Password must be at least 6 characters'],
  [branch, '', 'Dealer/Branch Identifier is required'],
  [branch, 'B1', 'Dealer/Branch ID must be at least 3 characters'],
])('judges entry %#', (field, value, problem) => {
  expect(problemWith(field, value)).toBe(problem)
})
