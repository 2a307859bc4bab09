/*
 * Checks that a contact is found as typed or, failing that, by its digits without the leading 0.
 */
import { expect, it } from 'vitest'
import { findByContact } from './byContact'

const stored = ['+260977595081', '0211 234567', 'orders@kariba.example']

it.each([
  ['0977 595 081', '+260977595081'],
  ['0977595081', '+260977595081'],
  ['260977595081', '+260977595081'],
  ['+260 977 595 081', '+260977595081'],
  ['0977-595', '+260977595081'],
  ['0211 234567', '0211 234567'],
  ['kariba', 'orders@kariba.example'],
  ['0955', undefined],
  ['zambezi', undefined],
])('finds the account of "%s"', async (typed, account) => {
  // Matches parts, as "0977-595" needs: it finds nothing itself, then 977595 does.
  const search = async (contact: string) => stored.filter((one) => one.includes(contact))
  expect(await findByContact(typed, search)).toEqual(account ? [account] : [])
})
