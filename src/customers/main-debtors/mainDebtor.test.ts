/*
 * Runs totalOwed over short lists of accounts and compares both the text and the owing flag, with
 * kwacha as the base and the dollar as the one other currency that has a rate.
 */
import { expect, it } from 'vitest'
import type { CurrencyRecord } from '@/core/storage/records'
import type { DebtorRecord } from '@/store/sales/debtors'
import { totalOwed } from './mainDebtor'

const kwacha = { id: 1, Name: 'Kwacha', Symbol: 'K', Rate: 1, Base: true } as CurrencyRecord
/**
 * Ten dollars count as 250 even on an account that carries its own rate of 12, because the rate in
 * this list wins.
 */
const dollar = { id: 2, Name: 'US Dollar', Symbol: '$', Rate: 25, Base: false } as CurrencyRecord

it.each<[string, Partial<DebtorRecord>[], string, boolean]>([
  ['no accounts', [], 'K 0', false],
  ['debts, credits and missing balances', [{ Balance: 100 }, { Balance: -20 }, {}], 'K 80', true],
  ['balances that cancel out', [{ Balance: 0.1 }, { Balance: 0.2 }, { Balance: -0.3 }], 'K 0', false],
  ['another currency', [{ Balance: 100 }, { Balance: 10, Symbol: '$' }], 'K 350', true],
  ['an account that carries an old rate', [{ Balance: 10, Currency: { ...dollar, Rate: 12 } }], 'K 250', true],
  ['a currency without a rate', [{ Balance: 80 }, { Balance: 5, Symbol: '€' }], 'K 80 + € 5', true],
])('adds up %s', (_, accounts, text, isOwing) => {
  expect(totalOwed(accounts as DebtorRecord[], [kwacha, dollar], kwacha)).toEqual({ text, isOwing })
})
