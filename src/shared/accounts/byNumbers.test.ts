/*
 * Checks that accounts are found by TPIN, contact or both, however the blanks, the leading 0 or
 * the country code are written. The search matches parts of the stored text, so a case passes only
 * when one of the tried writings occurs there literally.
 */
import { expect, it } from 'vitest'
import { findByNumbers } from './byNumbers'

const stored = [
  { tpin: '1002476615', contact: '+260977595081' },
  { tpin: '1002 333 444', contact: '0211 234567' },
  { tpin: 'N / A', contact: 'orders@kariba.example' },
  { tpin: '1001500000', contact: '+260 966 551 000' },
]

// For example, "096655" becomes 96655, which matches nothing, and then "966 55", which occurs in
// "+260 966 551 000".
it.each([
  ['0977 595 081', '+260977595081'],
  ['0977595081', '+260977595081'],
  ['260977595081', '+260977595081'],
  ['+260 977 595 081', '+260977595081'],
  ['0977-595', '+260977595081'],
  ['0211 234567', '0211 234567'],
  ['0211234567', '0211 234567'],
  ['+260211234567', '0211 234567'],
  ['0211 234 567', '0211 234567'],
  ['0966551000', '+260 966 551 000'],
  ['096655', '+260 966 551 000'],
  ['kariba', 'orders@kariba.example'],
  ['0955', undefined],
  ['zambezi', undefined],
])('finds the account of "%s"', async (contact, account) => {
  expect((await find({ contact })).map((one) => one.contact)).toEqual(account ? [account] : [])
})

it.each([
  ['1002 476 615', '1002476615'],
  ['1002476615', '1002476615'],
  ['476 6', '1002476615'],
  ['1002 333 444', '1002 333 444'],
  ['N / A', 'N / A'],
  ['1009 999 999', undefined],
])('finds the account under the TPIN "%s"', async (tpin, account) => {
  expect((await find({ tpin })).map((one) => one.tpin)).toEqual(account ? [account] : [])
})

// Neither number matches as typed, so both have to be rewritten in the same search.
it('finds an account by both numbers at once', async () => {
  expect(await find({ tpin: '1002 476 615', contact: '0977 595 081' })).toEqual([stored[0]])
})

/**
 * The number left out is '', which every text includes, so it doesn't narrow the search.
 */
const find = (typed: { tpin?: string; contact?: string }) =>
  findByNumbers({ tpin: '', contact: '', ...typed }, async ({ tpin, contact }) =>
    stored.filter((one) => one.tpin.includes(tpin) && one.contact.includes(contact)),
  )
