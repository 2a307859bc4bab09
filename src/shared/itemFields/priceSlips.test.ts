/*
 * Checks which prices and costs of an item lead to a question before it is saved. The first tests
 * judge figures with isLikelySlip, directly or through pricesOf, which sets the edited item beside
 * its stored copy. The later ones call maySellAtItsPrice and pop the question it opened from the
 * shared openQuestions.
 */
import { expect, test } from 'vitest'
import { openQuestions } from '@/core/dialogs/questions'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { commit, dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { isLikelySlip, maySellAtItsPrice, pricesOf } from './priceSlips'

useDemo()

// A jump that comes nearer to the cost counts as a repair: from 6550 to 65.5 at a cost of 50, the
// distance falls from 131 to 1.31. The rise from 15 to 20 skips the check for a loss.
test.each([
  ['a lost decimal point', 6999, 65.5, 50, true],
  ['a lost point before one decimal', 699, 65.5, 50, true],
  ['a point too early', 6.99, 65.5, 50, true],
  ['far below its cost', 20, 65.5, 50, true],
  ['nothing', 0, 65.5, 0, true],
  ['a new item with a lost point', 6999, 0, 50, true],
  ['a new item far below its cost', 6.99, 0, 50, true],
  ['an ordinary rise', 79, 65.5, 50, false],
  ['a price that doubles twice', 260, 65.5, 50, false],
  ['a cheap item that costs much more', 5, 0.5, 0.4, false],
  ['a clearance below cost', 40, 65.5, 50, false],
  ['a step up that is still below cost', 20, 15, 50, false],
  ['a slip that is put right', 65.5, 6550, 50, false],
  ['a price of 1 until somebody knew it', 85, 1, 60, false],
  ['what it was', 5, 5, 50, false],
  ['a new cup of tea', 25, 0, 1, false],
  ['a new item without a cost', 6999, 0, 0, false],
])('%s: %d in place of %d, at a cost of %d', (_, price, oldPrice, cost, isAsked) => {
  expect(isLikelySlip({ name: 'Rice', price, oldPrice, cost })).toBe(isAsked)
})

// The distance is taken from the stored cost, not the typed one. Leaving VAT aside, 18.85 is about
// 6.6 times away from 125, where 161 was 1.3 times, so the new price is no repair.
test.each([
  ['lost its decimal point, and the price was worked out from it', 12.5, 18.85, ['Flour']],
  ['fell by half, and the price with it', 62, 80, []],
  ['fell a little', 120, 155, []],
])('an item whose cost %s', (_, InclCost, SellingIncl, asked) => {
  const stored = { PLU: '78', Description: 'Flour', InclCost: 125, SellingIncl: 161, TaxLabels: 'A', StockSetting: {} }
  const slips = pricesOf({ ...stored, InclCost, SellingIncl } as StockItemRecord, stored as StockItemRecord)
  expect(slips.filter(isLikelySlip).map(({ name }) => name)).toEqual(asked)
})

// Price 1 is left behind only when the selling price changed with the currency and Price 1 didn't,
// as 69 beside an untouched 90. With the selling price still at 100, nothing counts as left
// behind.
test.each([
  ['only its selling price was typed anew', 69, 90, ['Oats, Price 1']],
  ['both prices were typed anew', 69, 62, []],
  ['its prices had been typed in rand before', 100, 90, []],
])('an item sells in rand now, and %s', async (_, SellingIncl, Price1, asked) => {
  const rand = (await dispatch('requireCurrencies')).find(({ Symbol }) => Symbol === 'R')!
  const stored = {
    PLU: '77',
    Description: 'Oats',
    InclCost: 60,
    SellingIncl: 100,
    Price1: 90,
    TaxLabels: 'A',
    currency: 1,
    StockSetting: {},
  } as StockItemRecord
  const slips = pricesOf({ ...stored, SellingIncl, Price1, currency: rand.id }, stored).filter(isLikelySlip)
  expect(slips.map(({ name }) => name)).toEqual(asked)
})

test('a stored price with more decimals than the screen shows is what it was', () => {
  // Both sides hold 12.34567, and pricesOf rounds the old price only after a change of currency.
  // So they are equal, and the cost of 60 is never held against the price.
  const item = { PLU: '77', Description: 'Oats', InclCost: 60, SellingIncl: 75, Price1: 12.34567, StockSetting: {} }
  const prices = pricesOf(item as StockItemRecord, { ...item, Description: 'Rolled Oats' } as StockItemRecord)
  expect(prices.filter(isLikelySlip)).toEqual([])
})

test('a new item is asked about when its cost is below 0', () => {
  const item = { PLU: '77', Description: 'Oats', InclCost: -3, SellingIncl: 22, TaxLabels: 'A', StockSetting: {} }
  void maySellAtItsPrice(item as StockItemRecord)
  expect(openQuestions.pop()?.question.title).toBe('Is this cost right?')
})

// A missing price is asked about when the cost leaves 0, as from 0 to 12, or when a markup is
// typed. From 12 to 13 the stored cost wasn't 0, so no question comes.
test.each([
  ['gets its first cost', {}, { InclCost: 12 }, {}, 'Save it without a selling price?'],
  [
    'gets a margin, which waits for a cost',
    {},
    {},
    { price: { as: 'markup', value: 30 } },
    'Save it without a selling price?',
  ],
  ['gets both', {}, { InclCost: 12, SellingIncl: 15 }, {}, undefined],
  ['is renamed', {}, { Description: 'Yeast 10g' }, {}, undefined],
  ['costs more now', { InclCost: 12 }, { InclCost: 13 }, {}, undefined],
] as const)('a stored item without a price %s', async (_, stored, changes, typed, asked) => {
  const item = { PLU: '77', Description: 'Yeast', InclCost: 0, SellingIncl: 0, StockSetting: {}, ...stored }
  const isMeant = maySellAtItsPrice({ ...item, ...changes } as StockItemRecord, {
    stored: item as StockItemRecord,
    typed,
  })
  await Promise.resolve()
  expect(openQuestions.pop()?.question.title).toBe(asked)
  // Awaited only where no question is open: otherwise the promise would wait for an answer.
  if (!asked) expect(await isMeant).toBe(true)
})

test.each([
  ['goods that are sold', 'Groceries', 'Save it without a selling price?'],
  ['an ingredient of a hidden category', 'KITCHEN ', undefined],
  ['an ingredient below a hidden category', 'Kitchen', undefined],
])('a new item without a price: %s', async (_, Department, asked) => {
  // Kitchen is listed without a subcategory, so it covers an item with SubDep Baking. Below
  // Groceries only Tea is listed, so Baking there still needs a price.
  const kitchen = { id: 1, MainCatName: 'Kitchen', SubCatName: '', SubCatName2: '', Stock: true }
  const tea = { id: 2, MainCatName: 'Groceries', SubCatName: 'Tea', SubCatName2: '', Stock: true }
  commit('setCategories', [kitchen, tea])
  const item = { PLU: '77', Description: 'Yeast', Department, SubDep: 'Baking', InclCost: 12, StockSetting: {} }
  const isMeant = maySellAtItsPrice(item as StockItemRecord)
  await Promise.resolve()
  expect(openQuestions.pop()?.question.title).toBe(asked)
  if (!asked) expect(await isMeant).toBe(true)
})
