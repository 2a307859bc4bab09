/*
 * Checks which replies lead to an account whose password is kept here, and that all others give
 * null.
 */
import { beforeEach, expect, it } from 'vitest'
import { credentials } from '@/core/storage/credentials'
import { findAccount } from './keptAccount'

beforeEach(() => credentials.keep('owner@shop.example', 'secret'))

const account = { email: 'owner@shop.example', id: 71 }
const looped: Record<string, unknown> = { note: 'nothing here' }
// The search has to remember the records it has visited, or this one would keep it going forever.
looped.self = looped

it.each([
  ['the record itself', account],
  ['records inside texts', { data: JSON.stringify({ payload: JSON.stringify({ Username: account.email, ID: 71 }) }) }],
  ['a list in a reply', { results: [{ email: 'other@shop.example' }, { auth: { mobileUser: account } }] }],
  ['a record behind one that refers to itself', { looped, session: { login: account } }],
])('finds the account of this device in %s', async (_, reply) => {
  expect(await findAccount(reply)).toMatchObject({ email: account.email, password: 'secret', id: 71 })
})

// The other address is found but has no kept password; the blank one is passed over before any
// password is looked up.
it.each([[null], [''], ['{broken'], [looped], [{ email: 'other@shop.example' }], [{ email: ' ' }]])(
  'signs nobody in by %o',
  async (reply) => {
    expect(await findAccount(reply)).toBeNull()
  },
)
