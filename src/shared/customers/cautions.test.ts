/*
 * Covers the sentences that warn about a sale on account, first from a given record, then from one
 * read through the demo service with the sale converted to the debtor's currency.
 */
import { expect, it } from 'vitest'
import type { DebtorRecord } from '@/store/sales/debtors'
import { useDemo } from '@/testing/demo'
import { cautionsAbout, readCautions } from './cautions'

const { controls } = useDemo()

// The limit itself may be reached: 1999.9 and 0.1 make 2000 and raise nothing. With a sale of 0
// the debt is older, so "With this" is left out.
it.each([
  ['a customer in good standing', { CreditLimiit: '2,000' }, 1999.9, 0.1, []],
  ['one without a limit', { CreditLimiit: 0, blocked: '0' }, 9000, 100, []],
  [
    'one above the limit',
    { CreditLimiit: '2,000' },
    5399,
    0,
    ['Peter Sakala owes K 5399, over the credit limit of K 2000.'],
  ],
  [
    'one whom it takes above the limit',
    { CreditLimiit: 2000 },
    1500,
    600,
    ['With this, Peter Sakala owes K 2100, over the credit limit of K 2000.'],
  ],
  ['a blocked one', { blocked: 1 }, 0, 50, ['Peter Sakala is blocked from sales.']],
])('what speaks against a sale to %s', (_, fields, balance, sale, lines) => {
  const debtor = { Name: 'Peter', Surname: 'Sakala', Balance: balance, ...fields } as unknown as DebtorRecord
  expect(cautionsAbout(debtor, sale, (amount) => `K ${amount}`)).toEqual(lines)
})

// At 26.4 kwacha to the dollar, 5280 adds 200 to the 14,900 owed and passes the limit, while 2640
// adds 100 and lands exactly on 15,000.
it.each([
  [
    'in kwacha',
    5280,
    undefined,
    ['With this, Mwansa & Sons Hardware owes $ 15,100, over the credit limit of $ 15,000.'],
  ],
  ['in dollars', 200, '$', ['With this, Mwansa & Sons Hardware owes $ 15,100, over the credit limit of $ 15,000.']],
  ['that fits into the limit', 2640, 'K', []],
])('a sale %s is held against the limit of a dollar account', async (_, total, symbol, lines) => {
  controls.behave({ path: 'VerifyBalance', reply: 14_900 })
  expect(await readCautions('1007', total, symbol)).toEqual(lines)
})
