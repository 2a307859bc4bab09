import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { dispatch } from '@/store/store'
import type { JournalLine } from './journal'
import { overdrawnBy } from './overdrawn'

const demo = useDemo()

const line = (account: string, value: number, debit: boolean): JournalLine => ({
  account,
  value,
  chartType: 'Asset',
  debit,
})

test.each([
  ['takes what there is', 100, [line('Bank', 100, true), line('Tin', 100, false)], undefined],
  [
    'takes more than there is, in two lines',
    100,
    [line('Bank', 101, true), line('Tin', 60, false), line('Tin', 41, false)],
    'Tin holds K 100, and K 101 would leave it.',
  ],
  ['puts some back that is missing', -100, [line('Tin', 50, true), line('Bank', 50, false)], undefined],
])('a journal that %s', async (_, Balance, lines, text) => {
  await dispatch('requireCurrencies')
  const reply = [
    { id: 1, ChartName: 'Tin', Balance, symbol: 'K' },
    { id: 2, ChartName: 'Bank', Balance: 5000, symbol: 'K' },
  ]
  demo.controls.behave({ path: 'getSafeByType', reply })
  expect((await overdrawnBy(lines, 'K'))?.text).toBe(text)
})
