/*
 * Checks the question about an overdrawn account and the choice of the account to pay from. Both
 * rest on `canGive`, which takes its rates from the store's currencies unless it is given others,
 * so these are committed before each test.
 */
import { beforeEach, expect, it, test } from 'vitest'
import type { SafeAccountRecord } from '@/store/finance/safes'
import { commit } from '@/store/store'
import { overdraft } from './overdraw'
import { proposedAccount } from './payingAccounts'

const account = (ChartName: string, Balance: number | string | null, symbol: string) =>
  ({ ChartName, Balance, symbol }) as SafeAccountRecord

beforeEach(() => {
  commit('setStoreCurrencies', [
    { id: 1, Name: 'Kwacha', Symbol: 'K', Rate: 1, Base: true },
    { id: 2, Name: 'US Dollar', Symbol: '$', Rate: 20, Base: false },
  ])
})

// Across currencies both sides are multiplied by their rates: $ 50 is 50 * 20 = 1000 and just fits
// into K 1,000, while $ 51 is 1020 and doesn't.
test.each([
  ['K', '1,000.00', 'K', 1000, undefined],
  ['K', 1000, 'K', 1000.01, 'Safe holds K 1,000, and K 1,000.01 would leave it.'],
  ['K', 1000, '$', 50, undefined],
  ['K', 1000, '$', 51, 'Safe holds K 1,000, and $ 51 would leave it.'],
  ['$', 50, 'K', 1000, undefined],
  ['$', 50, 'K', 1001, 'Safe holds $ 50, and K 1,001 would leave it.'],
  // Nobody knows what a pound is worth.
  ['£', 1, 'K', 1000, undefined],
  // A new account, and one of which the shop keeps no books.
  ['K', 0, 'K', 1000, undefined],
  ['K', '-2,500.00', 'K', 1000, undefined],
  ['K', null, 'K', 1000, undefined],
])('an account in %s that holds %s, of which %s %d are taken: %s', (own, balance, symbol, amount, text) => {
  expect(overdraft([account('Safe', balance, own)], 'Safe', { amount, symbol })?.text).toBe(text)
})

it('proposes the first account with money in the currency of the debt, and no other where that is too little', () => {
  const records = [
    account('Tin', 0, '$'),
    account('Box', 5000, 'K'),
    account('Purse', 10, '$'),
    account('Bank', 900, '$'),
  ]
  const accounts = { names: ['Tin', 'Box', 'Purse', 'Bank'], records }
  // Tin is empty, so Purse is the first with dollars, even for a debt of 0. From 11 on it holds
  // too little, and Bank isn't proposed in its place.
  expect([0, 10, 11, 901].map((owed) => proposedAccount(accounts, owed, '$'))).toEqual([
    'Purse',
    'Purse',
    undefined,
    undefined,
  ])
  expect(proposedAccount({ names: ['Tin'] }, 1, '$')).toBeUndefined()
})
