/*
 * Checks which items raise the question about a missing selling price, by retyping the cost of a
 * started line to 40.
 */
import { expect, test } from 'vitest'
import { commit } from '@/store/store'
import { retyped, started } from './lines'
import { sellingPriceDoubt } from './sellingPrices'

const supplier = { symbol: 'K', currencyRate: 1 }

test.each([
  ['was created without any', {}, 'Sell for nothing?'],
  ['is an ingredient, which has none', { unitCost: 35 }, undefined],
  ['sells in dollars', { unitCost: 35, selling: 0.1, itemCurrency: 2 }, undefined],
])('the price of an item that %s', (_, stored, title) => {
  commit('setStoreCurrencies', [
    { id: 1, Symbol: 'K', Rate: 1, Base: true, Name: 'Kwacha' },
    { id: 2, Symbol: '$', Rate: 26.4, Base: false, Name: 'US Dollar' },
  ])
  // `stored` overrides the zeros before it. A cost of 35 without a price marks the ingredient,
  // while zero for both is the item that gets asked about.
  const begun = started({ PLU: '1', Description: 'Gift', receivedQty: 10, unitCost: 0, selling: 0, ...stored }, 2)
  const received = retyped(begun, 'unitCost', 40, { decimals: 2, taxLabels: [] })
  expect(sellingPriceDoubt([received], supplier, 'Receive')?.title).toBe(title)
})
