/*
 * Checks that a quote's own currency decides whether it counts towards the credit limit.
 */
import { expect, test } from 'vitest'
import type { DebtorQuoteRow } from '@/store/sales/quotes'
import { useDemo } from '@/testing/demo'
import { cautionsFor } from './quoteSteps'

const { controls } = useDemo()

// 14,900 owed and 200 quoted make 15,100, which is 100 over the limit.
test.each([
  ['in dollars', '$', ['With this, Mwansa & Sons Hardware owes $ 15,100, over the credit limit of $ 15,000.']],
  ['in kwacha', 'K', []],
])('a quote %s is held against the limit of a dollar account', async (_, Symbol, lines) => {
  controls.behave({ path: 'VerifyBalance', reply: 14_900 })
  // The currency comes from this reply, as the quote below carries none.
  controls.behave({ path: 'searchAllQuotes', method: 'POST', reply: [{ saleNum: '5010', Amount: 200, Symbol }] })
  const quote = { saleNumber: '5010', customer: '1007', user: 'Chanda', total: 200 } as DebtorQuoteRow
  expect(await cautionsFor(quote)).toEqual(lines)
})
