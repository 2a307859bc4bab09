/*
 * Runs each name through both checks, once as a new name and once as a rename.
 */
import { expect, it } from 'vitest'
import { problemWithNewName, problemWithRename } from './methodNames'

const methods = [{ name: 'Voucher' }, { name: 'Card' }]
const reserved = 'Method Already Exists. Please enter another name.'
const taken = 'Duplicate Payment Method: Payment method already exists. Please enter another name.'

// `card` is reserved and taken at once, so it shows which of the two each function tests first.
it.each([
  ['  cAsH ', reserved, reserved],
  ['TRELLAN', reserved, reserved],
  ['voucher', taken, taken],
  ['card', reserved, taken],
  [' Voucher', '', ''],
])('"%s" as a new name and as another name', (name, asNew, asOther) => {
  expect([problemWithNewName(name, methods), problemWithRename(name, methods)]).toEqual([asNew, asOther])
})
