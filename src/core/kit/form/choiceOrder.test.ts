/*
 * Checks that beginningFirst, among names that share words, puts first the one that the typed text
 * most likely means.
 */
import { expect, it } from 'vitest'
import { beginningFirst } from './choiceOrder'

it.each([
  ['petty cash', 'Petty Cash'],
  ['kit', 'Kitchen Safe'],
  ['branch', 'Petty Cash Branch'],
])('puts what "%s" most likely means first', (text, first) => {
  const names = ['Subranch Bank', 'Petty Cash Branch', 'Petty Cash Kitwe', 'Petty Cash', 'Kitchen Safe']
  expect(beginningFirst(names, text, String)[0]).toBe(first)
})
