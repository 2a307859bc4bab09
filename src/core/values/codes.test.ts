/*
 * Checks how a scanned or searched code picks its record, with plain strings as both record and
 * code.
 */
import { expect, test } from 'vitest'
import { ownCodeFirst, recordOfCode } from './codes'

const codeOf = (code: string) => code

test.each([
  ['the one whose own it is', '4171', ['6001000141711', '4171'], '4171'],
  ['whatever its letter case', 'ab-7 ', ['AB-7'], 'AB-7'],
  ['the only one, by its further barcode', '6009900000104', ['4171'], '4171'],
  ['none that only holds it', '8871', ['6001000388871'], undefined],
  ['none of several', '6009900000104', ['1', '2'], undefined],
])('a scanned code stands for %s', (_, code, found, meant) => {
  expect(recordOfCode(code, found, codeOf)).toBe(meant)
})

// Equal ranks keep their order because the sort is stable. A null code skips sorting; otherwise
// the empty code would match it and move ahead.
test('the record whose own code was searched for comes first, and the others keep their order', () => {
  expect(ownCodeFirst('4171', ['b4171', 'a4171', '4171'], codeOf)).toEqual(['4171', 'b4171', 'a4171'])
  expect(ownCodeFirst(null, ['b', ''], codeOf)).toEqual(['b', ''])
})
