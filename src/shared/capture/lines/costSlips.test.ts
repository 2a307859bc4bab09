/*
 * Checks which typed costs are questioned, by the old cost and the selling price, and how the
 * question is worded. The second table needs the store's currencies, since its item sells in
 * another one than it is bought in.
 */
import { expect, test } from 'vitest'
import { commit } from '@/store/store'
import { costDoubt, isCostSlip } from './costSlips'

// The figures are the new cost, the old one and the selling price; 0 stands for none. 6.86 after
// 164.64 is far off too, but passes because it suits a price of 8.5.
test.each([
  ["the line's total", 164.64, 6.86, 8.5, true],
  ["a carton's price", 72, 8.57, 10.5, true],
  ['the price of a carton of six', 51.4, 8.57, 10.5, true],
  ["one piece's price as the line's total", 0.36, 8.57, 10.5, true],
  ['a carton of an ingredient', 240, 20, 0, true],
  ['a new item that sells at a fraction', 2.5, 0, 0.15, true],
  ['what it was', 6.86, 6.86, 1, false],
  ['an ordinary rise', 9.2, 8.57, 10.5, false],
  ['a rise above the selling price', 12, 8.57, 10.5, false],
  ['a rise of what always sells below its cost', 31, 30, 10, false],
  ['a dearer ingredient', 26, 20, 0, false],
  ['a slip that is put right', 6.86, 164.64, 8.5, false],
  ['a lost total that is put right', 8.57, 0.36, 10.5, false],
  ['free goods', 0, 8.57, 10.5, false],
  ['a new ingredient', 240, 0, 0, false],
])('%s: %d in place of %d, sold for %d', (_, unitCost, oldUnitCost, selling, isAsked) => {
  expect(isCostSlip({ unitCost, oldUnitCost, selling })).toBe(isAsked)
})

test.each([
  ['is no slip beside its price in dollars', 27, 0, undefined],
  ['is one without its point', 2.7, 27, 'Soap: each costs K 2.7 in place of K 27, and sells for K 33'],
])('the cost of an item that sells in another currency %s', (_, unitCost, oldUnitCost, text) => {
  commit('setStoreCurrencies', [
    { id: 1, Symbol: 'K', Rate: 1, Base: true, Name: 'Kwacha' },
    { id: 2, Symbol: '$', Rate: 26.4, Base: false, Name: 'US Dollar' },
  ])
  // 1.25 at a rate of 26.4 is K 33, so a cost of 27 is no loss.
  const soap = { Description: 'Soap', unitCost, oldUnitCost, selling: 1.25, itemCurrency: 2 }
  expect(costDoubt([soap], 'K', 'Receive')?.text).toBe(text)
})
