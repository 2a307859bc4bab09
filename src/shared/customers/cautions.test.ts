import { expect, it } from 'vitest'
import type { DebtorRecord } from '@/store/sales/debtors'
import { cautionsAbout } from './cautions'

it.each([
  ['a customer in good standing', { CreditLimiit: '2,000' }, 2000, []],
  ['one without a limit', { CreditLimiit: 0, blocked: '0' }, 9000, []],
  [
    'one above the limit',
    { CreditLimiit: '2,000' },
    5399,
    ['Peter Sakala owes K 5399, over the credit limit of K 2000.'],
  ],
  ['a blocked one', { blocked: 1 }, 0, ['Peter Sakala is blocked from sales.']],
])('what speaks against a sale to %s', (_, fields, balance, lines) => {
  const debtor = { Name: 'Peter', Surname: 'Sakala', Balance: balance, ...fields } as unknown as DebtorRecord
  expect(cautionsAbout(debtor, (amount) => `K ${amount}`)).toEqual(lines)
})
