/*
 * Tables of spellings fix when two invoice numbers count as one, when two entries share a number,
 * and when a sentence names one. The symmetric checks run in both directions, so neither side has
 * to be the typed one.
 */
import { expect, test } from 'vitest'
import { isSameInvoice, namesInvoice, shareInvoice } from './sameInvoice'

// Missing letters are forgiven from four digits on, counting leading zeros: 0057 matches INV-0057,
// but 124 doesn't match INV124. Groups stay apart, so 12/5 isn't 125.
test.each([
  ['INV22124', '22124', true],
  ['INV-0022124', 'inv 22124', true],
  ['INV22124', 'CN22124', false],
  ['INV124', '124', false],
  ['INV-057', 'inv 57', true],
  ['INV-057', 'CN-057', false],
  ['INV-0057', '0057', true],
  ['INV-2026-057', 'inv 2026/57', true],
  ['INV-2026-057', '2026-057', true],
  ['INV-2026-057', 'INV-2027-057', false],
  ['12/5', '125', false],
  ['INV12345678901234567891', '12345678901234567892', false],
  ['INV22124/2', '22124', false],
  ['INV22124', '', false],
])('invoice %s is "%s": %s', (one, other, isSame) => {
  expect([isSameInvoice(one, other), isSameInvoice(other, one)]).toEqual([isSame, isSame])
})

test.each([
  ['INV-7121, INV-7130', 'inv 7130', true],
  ['7121 and 7130', 'INV7130; INV7140', true],
  ['INV-7121 & INV-7130', 'INV-7131', false],
  ['INV-7121,', '', false],
])('"%s" and "%s" name an invoice in common: %s', (one, other, isShared) => {
  expect([shareInvoice(one, other), shareInvoice(other, one)]).toEqual([isShared, isShared])
})

// Each word is tried alone and joined to the one before it, which is how "INV 882" is found.
test.each([
  ['CN-1187 broken tins INV-85989', 'INV85989', true],
  ['Credit on INV 882: 10 %', 'INV-882', true],
  ['Wrong price (85989)', 'INV85989', true],
  ['CN-85989 for tins', 'INV85989', false],
  ['Price of INV 8821', 'INV 882', false],
  ['Cash discount', 'CASH', false],
  ['Wrong price on INV 5102', 'INV 5101, INV 5102', true],
])('"%s" names invoice %s: %s', (text, invoice, isNamed) => {
  expect(namesInvoice(text, invoice)).toBe(isNamed)
})
