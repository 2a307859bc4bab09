/*
 * Checks when a journal raises a doubt because it takes more out of an account than is there.
 */
import { expect, test } from 'vitest'
import type { SafeAccountRecord } from '@/store/finance/safes'
import type { JournalLine } from './journal'
import { overdrawnBy } from './overdrawn'

const line = (account: string, value: number, debit: boolean): JournalLine => ({
  account,
  value,
  chartType: 'Asset',
  debit,
})

// Taking exactly 100 of 100 is allowed. Lines of 60 and 41 would each fit, but together they take
// 101, so they must be summed per account. Money put back raises no doubt.
test.each([
  ['takes what there is', [line('Bank', 100, true), line('Tin', 100, false)], undefined],
  [
    'takes more than there is, in two lines',
    [line('Bank', 101, true), line('Tin', 60, false), line('Tin', 41, false)],
    'Tin holds K 100, and K 101 would leave it.',
  ],
  ['puts some back', [line('Tin', 5000, true), line('Bank', 5000, false)], undefined],
])('a journal that %s', (_, lines, text) => {
  const accounts = [
    { ChartName: 'Tin', Balance: 100, symbol: 'K' },
    { ChartName: 'Bank', Balance: 5000, symbol: 'K' },
  ] as SafeAccountRecord[]
  expect(overdrawnBy(lines, accounts, 'K')?.text).toBe(text)
})
