/*
 * Pins that spaces around an address are trimmed before matching, that the domain needs a dot, and
 * that commas and semicolons fail.
 */
import { expect, test } from 'vitest'
import { isEmailAddress } from './emailAddress'

test.each([
  ['chef@garden.co.zm', true],
  [' chef@garden.zm ', true],
  ['chef@garden', false],
  // Pasted out of a list of addresses.
  ['chef@garden.zm,', false],
  ['chef@garden.zm;boss@garden.zm', false],
])('"%s" as an email address: %s', (text, isOne) => expect(isEmailAddress(text)).toBe(isOne))
