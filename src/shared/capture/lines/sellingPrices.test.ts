import { expect, test } from 'vitest'
import { commit } from '@/store/store'
import { started, withTyped } from './lines'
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
  const begun = started({ PLU: '1', Description: 'Gift', receivedQty: 10, unitCost: 0, selling: 0, ...stored }, 2)
  const received = withTyped(begun, 'unitCost', 40, { decimals: 2, taxLabels: [] })
  expect(sellingPriceDoubt([received], supplier, 'Receive')?.title).toBe(title)
})

test('a price that was worked out from a mistyped cost is asked about', () => {
  const rules = { decimals: 2, taxLabels: [] }
  const flour = started({ PLU: '1', Description: 'Flour', receivedQty: 10, unitCost: 125, selling: 161 }, 2)
  const priced = (cost: number) => withTyped(withTyped(flour, 'unitCost', cost, rules), 'markup', 30, rules)
  expect(sellingPriceDoubt([priced(12.5)], supplier, 'Receive')?.text).toBe('Flour: K 16.25 in place of K 161')
  expect(sellingPriceDoubt([priced(120)], supplier, 'Receive')).toBeUndefined()
})
