/*
 * Pins down when `sellingPriceDoubt` asks about a selling price before goods are received. Each
 * test builds a line with the helpers from `./lines`, types figures into it through `withTyped`,
 * and compares the title or text of the doubt. `undefined` stands for a delivery that goes through
 * without a question.
 */
import { expect, test } from 'vitest'
import { newStockItem, type StockItemRecord } from '@/store/catalogue/stockItem'
import { commit } from '@/store/store'
import { lineOfItem, lineOfOrder, started, withTyped, type LineFigure } from './lines'
import { sellingPriceDoubt } from './sellingPrices'
import { besideShelf } from './shelfPrices'

const supplier = { symbol: 'K', currencyRate: 1, items: [{ PLU: 'listed', InclCost: 35 }] }
const tillAsks = { ...newStockItem().StockSetting, AskForPrice: true }

test.each<[string, Partial<StockItemRecord>, [LineFigure, number], string | undefined]>([
  ['that was created without any is counted', {}, ['receivedQty', 10], 'Save it without a selling price?'],
  ['that was created without any costs something', {}, ['unitCost', 40], 'Save it without a selling price?'],
  ['whose supplier lists a cost is counted', { PLU: 'listed' }, ['receivedQty', 9], 'Save it without a selling price?'],
  ['that was created without any gets one', {}, ['selling', 55], undefined],
  ['that is an ingredient has none', { InclCost: 35 }, ['unitCost', 40], undefined],
  ['that is never sold has none', { Department: 'Kitchen' }, ['unitCost', 40], undefined],
  ['whose price the till asks for has none', { StockSetting: tillAsks }, ['unitCost', 40], undefined],
  ['that has a price comes free', { InclCost: 35, SellingIncl: 50 }, ['unitCost', 0], undefined],
  ['sells in dollars', { InclCost: 35, SellingIncl: 0.1, currency: 2 }, ['unitCost', 40], undefined],
])('the price of an item %s', (_, stored, [figure, value], title) => {
  // The item with `currency: 2` needs both currencies: the dollar isn't the base, so `sellsIn`
  // names it and the line is dropped before its 0.1 is held against a cost of 40.
  commit('setStoreCurrencies', [
    { id: 1, Symbol: 'K', Rate: 1, Base: true, Name: 'Kwacha' },
    { id: 2, Symbol: '$', Rate: 26.4, Base: false, Name: 'US Dollar' },
  ])
  commit('setCategories', [{ id: 1, MainCatName: 'Kitchen', SubCatName: '', SubCatName2: '', Stock: true }])
  const rules = { decimals: 2, taxLabels: [] }
  // `stored` is spread last, so a row can turn code 1 into `listed`, which the supplier has at 35.
  const found = lineOfItem({ ...newStockItem(), PLU: '1', Description: 'Gift', ...stored }, supplier, rules)
  const received = withTyped(found, figure, value, rules)
  expect(sellingPriceDoubt([received], supplier, 'Receive')?.title).toBe(title)
})

test('an ordered item that nobody has priced yet is asked about when it comes', () => {
  const rules = { decimals: 2, taxLabels: [] }
  const today = lineOfItem({ ...newStockItem(), PLU: '1', Description: 'Gift' }, supplier, rules)
  // The order names no price, so what decides is `isUnpriced`, which `besideShelf` takes over from
  // today's line.
  const received = besideShelf(lineOfOrder({ plu: '1', description: 'Gift', qty: 5, cost: 40 }, 2), today, rules)
  expect(sellingPriceDoubt([received], supplier, 'Receive')?.text).toContain('sell Gift for nothing')
})

test('a price that was worked out from a mistyped cost is asked about', () => {
  const rules = { decimals: 2, taxLabels: [] }
  const flour = started({ PLU: '1', Description: 'Flour', receivedQty: 10, unitCost: 125, selling: 161 }, 2)
  // The cost is typed first because the markup builds on it: 12.5 and 30 % make 16.25, about a
  // tenth of 161, whereas 120 makes 156, near enough to raise no doubt.
  const priced = (cost: number) => withTyped(withTyped(flour, 'unitCost', cost, rules), 'markup', 30, rules)
  expect(sellingPriceDoubt([priced(12.5)], supplier, 'Receive')?.text).toBe('Flour: K 16.25 in place of K 161')
  expect(sellingPriceDoubt([priced(120)], supplier, 'Receive')).toBeUndefined()
})
