/*
 * Feeds small records to the check and pins down which characters pass, where a refused one is
 * reported, and how empty, blank and nested values count.
 */
import { expect, it } from 'vitest'
import { refuseUnsendableText, validateUtf8Payload } from './textCheck'

it('refuses what the services can’t store, and says where it is', () => {
  const { isValid, errors } = validateUtf8Payload({ SupplierName: 'Fresh 🍞' })
  expect(isValid).toBe(false)
  // The index counts UTF-16 units: 'Fresh ' fills 0 to 5, and the one emoji takes two units, 6 and
  // 7.
  expect(errors[0]?.invalidChars.map(({ type, index }) => [type, index])).toEqual([
    ['utf-16-surrogate', 6],
    ['utf-16-surrogate', 7],
  ])
})

it.each([
  ['\t\r\n', true],
  ['a\t\r\nb', true],
  ['a\f', false],
  ['a\u001b', false],
  ['\ufffd', true],
  ['\ufffe', false],
  ['\ufdd0', false],
])('the text %j passes: %s', (text, passes) => {
  expect(validateUtf8Payload({ text }).isValid).toBe(passes)
})

it('looks at the texts of the record itself; empty fields count neither way', () => {
  // The '\f' inside `nested` goes unseen, since the object itself isn't a text and counts as
  // valid.
  const report = validateUtf8Payload({ name: '', code: null, notes: '   ', quantity: 5, nested: { bad: '\f' } })
  expect(report).toMatchObject({ isValid: true, validFields: ['notes', 'quantity', 'nested'], invalidFields: [] })
})

it('stops a record before it is sent', () => {
  expect(() => refuseUnsendableText({ name: '🍞' }, 'Invalid supplier data - contains non-UTF-8 characters')).toThrow(
    'Invalid supplier data',
  )
})
