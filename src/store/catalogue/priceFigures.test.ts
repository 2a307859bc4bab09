/*
 * Checks how the six linked figures of an item follow from its stored cost and price and from what
 * somebody types. Entries go one after another through `withTyped`, which gives back a new set of
 * typed facts, and `figuresOf` works out the figures from those. `stillTyped` then settles which
 * facts outlive a save or a second reading. Rate, exchange and formulas are handed to each step
 * anew, so a test can type at one rate and reckon at another.
 */
import { expect, test } from 'vitest'
import {
  figuresOf,
  stillTyped,
  withTyped,
  type PriceFigures,
  type PriceOptions,
  type StoredPrices,
  type TypedPrices,
} from './priceFigures'
import { grossProfit, markup, vatRate, withVat, withoutVat } from './prices'

const rate = 0.16
/**
 * Gives round figures: the cost with VAT is 116, the price without it 145 / 1.16 = 125, and the
 * profit of 29 is 20 % of 145 and 25 % of 116.
 */
const matches: StoredPrices = { InclCost: 100, SellingIncl: 145 }
/**
 * Without a stored price `withTyped` fixes no price for a percentage, so that price goes on
 * following the cost.
 */
const newItem: StoredPrices = { InclCost: 0, SellingIncl: 0 }

/** Somebody types "markup 30, cost 125"; "cost -" is an emptied or refused one. */
const typing = (stored: StoredPrices, entries: string, options: PriceOptions = { rate }) =>
  entries.split(', ').reduce<TypedPrices>((typed, entry) => {
    // The cast is unchecked: a misspelt field in an entry would get past the compiler.
    const [field, value] = entry.split(' ') as [keyof PriceFigures, string]
    return withTyped(stored, typed, field, value === '-' ? null : Number(value), options)
  }, {})

const afterTyping = (stored: StoredPrices, entries: string, options: PriceOptions = { rate }) =>
  figuresOf(stored, typing(stored, entries, options), options)

test('the figures of a stored item', () => {
  expect(figuresOf(matches, {}, { rate })).toEqual({
    cost: 100,
    costWithVat: 116,
    selling: 145,
    sellingWithoutVat: 125,
    grossProfit: 20,
    markup: 25,
  })
})

// A cost of 0 is looked at before a price of 0, so 0 and 0 give 100. In the last case the loss of
// 15 is divided by the absolute price, 10, which keeps the result negative: -150 rather than 150.
test.each<[cost: number, selling: number, grossProfit: number, markup: number]>([
  [0, 145, 100, 100],
  [0, 0, 100, 100],
  [5, 0, 0, 0],
  [5, -10, -150, -300],
])('cost %d, selling %d: gross profit %d, markup %d', (cost, selling, profit, added) => {
  expect([grossProfit(cost, selling), markup(cost, selling)]).toEqual([profit, added])
})

// The typed field keeps its entry unrounded while the others are rounded. A markup of 12.345 makes
// 112.34 without VAT, and 112.34 × 1.16 = 130.31. A gross profit of 100 would divide by zero, so
// the price is NaN, which the matcher accepts as equal to NaN.
test.each<[entry: string, expected: Partial<PriceFigures>]>([
  ['costWithVat 58', { cost: 50, markup: 150, grossProfit: 60, selling: 145 }],
  ['cost 50', { costWithVat: 58, markup: 150, grossProfit: 60 }],
  ['selling 174', { sellingWithoutVat: 150, grossProfit: 33.33, markup: 50 }],
  ['sellingWithoutVat 150', { selling: 174, grossProfit: 33.33, markup: 50 }],
  ['markup 12.345', { sellingWithoutVat: 112.34, selling: 130.31, markup: 12.345 }],
  ['grossProfit 33.333', { selling: 174, sellingWithoutVat: 150, grossProfit: 33.333, markup: 50 }],
  ['grossProfit 100', { selling: NaN, grossProfit: 100 }],
  ['cost 0', { cost: 0, costWithVat: 0, grossProfit: 100, markup: 100 }],
])('a typed figure moves the others: %s', (entry, expected) => {
  expect(afterTyping(matches, entry)).toMatchObject(expected)
})

test('a markup on the cost with VAT', () => {
  // Here the markup goes on 116: 116 × 1.12345 = 130.32. In a new item the typed percentage gives
  // way to the one of the rounded price, 14.32 / 116 = 12.34.
  const figures = afterTyping(matches, 'markup 12.345', { rate, formulas: 'newItem' })
  expect(figures).toMatchObject({ selling: 130.32, sellingWithoutVat: 112.34, markup: 12.34 })
})

const free: StoredPrices = { InclCost: 0, SellingIncl: 150 }
/**
 * Its cost with VAT is 1.19, so its markup shows as 0.81 / 1.19 = 68.07. Reckoned back from that,
 * the price would be 1.73 × 1.16 = 2.01 instead of 2, which is why a figure equal to the standing
 * one doesn't count as typed.
 */
const sweet: StoredPrices = { InclCost: 1.03, SellingIncl: 2 }

// With a stored price, a markup of 50 fixes 150 × 1.16 = 174 at once; a later cost of 120 leaves
// that and lowers the markup to 34.8 / 139.2 = 25. Without one, a markup of 30 follows each cost,
// up to 125 × 1.3 × 1.16 = 188.5. A markup typed while the cost is refused has no fixed price
// either, so it follows 18 and then 18.35. Emptying a field brings back what was typed before in
// another one, through `over`.
test.each<[what: string, StoredPrices, entries: string, selling: number, markup: number]>([
  ['a typed price stays when the cost is corrected', newItem, 'selling 188.5, cost 1250, cost 125', 188.5, 30],
  ['so does that of a markup, where there was one', matches, 'markup 50, cost 120', 174, 25],
  ['a new item keeps the markup, and its price follows', newItem, 'markup 30, cost 1250, cost 125', 188.5, 30],
  ['whichever was typed first', newItem, 'cost 1250, markup 30, cost 125', 188.5, 30],
  ['a markup waits for a refused cost', matches, 'cost -, markup 30, cost 18, cost 18.35', 27.68, 30],
  ['and makes no price of goods that cost nothing', free, 'markup 30', 150, 30],
  ['so the price typed before it stays', free, 'selling 102.5, markup 30', 102.5, 30],
  ['also that of a new item', newItem, 'sellingWithoutVat 100, grossProfit 20, markup 30', 116, 30],
  ['until it costs something', newItem, 'selling 200, markup 30, cost 100', 150.8, 30],
  ['a price that was deleted does not come back', newItem, 'selling 200, markup 30, selling -, markup 40', 0, 40],
  ['a price that nobody typed stays as it is stored', matches, 'cost 120', 145, 4.17],
  ['an emptied price moves nothing', matches, 'selling -', 145, 25],
  ['a refused percentage leaves the price typed before', matches, 'markup 50, grossProfit 10, grossProfit -', 174, 50],
  ['so does a slip that is deleted', matches, 'selling 150, markup -, markup 29.31', 150, 29.31],
  ['a markup that is typed back leaves the stored price', sweet, 'markup 9, markup 68.07', 2, 68.07],
])('%s', (_, stored, entries, selling, added) => {
  expect(afterTyping(stored, entries)).toMatchObject({ selling, markup: added })
})

// Entries are typed at 16 % and reckoned at 0 %. The markup of 50 had already fixed 174, so at 0 %
// the price stays and the markup becomes 74 / 100 = 74.
test.each<[entry: string, expected: Partial<PriceFigures>]>([
  ['cost 100', { cost: 100, costWithVat: 100, selling: 145, sellingWithoutVat: 145, grossProfit: 31.03 }],
  ['costWithVat 232', { cost: 232, costWithVat: 232, selling: 145 }],
  ['sellingWithoutVat 150', { cost: 100, selling: 150, sellingWithoutVat: 150 }],
  ['markup 50', { selling: 174, sellingWithoutVat: 174, markup: 74 }],
])('at another tax rate what was typed stays: %s', (entry, expected) => {
  expect(figuresOf(matches, typing(matches, entry), { rate: 0 })).toMatchObject(expected)
})

test('at another tax rate a new item keeps its markup', () => {
  // No price was fixed, so it is made again at the new rate: 100 × 1.3 = 130.
  expect(figuresOf(newItem, typing(newItem, 'cost 100, markup 30'), { rate: 0 }).selling).toBe(130)
})

// `record` holds the cost and price that must come out, `stored` what the item has now, and the
// last column the rate after the change. In the tax case 232 and 300 were typed at 16 %, which is
// 200 and 348; at 0 % they would be read as 232 and 300, so `stillTyped` replaces them with the
// record's figures.
test.each<[what: string, typed: string, record: StoredPrices, stored: StoredPrices, rate: number]>([
  [
    'price that was chosen',
    'cost 120, selling 150',
    { InclCost: 120, SellingIncl: 160 },
    { InclCost: 100, SellingIncl: 160 },
    rate,
  ],
  ['cost', 'markup 50', { InclCost: 90, SellingIncl: 174 }, { InclCost: 90, SellingIncl: 145 }, rate],
  ['tax label', 'costWithVat 232, sellingWithoutVat 300', { InclCost: 200, SellingIncl: 348 }, matches, 0],
])("a colleague's %s moves no other figure", (_, entries, record, stored, newRate) => {
  const options = { rate: newRate }
  const left = stillTyped(record, stored, typing(matches, entries), options)
  expect(figuresOf(stored, left, options)).toMatchObject({ cost: record.InclCost, selling: record.SellingIncl })
})

test('a markup that waits for its cost makes the price once a delivery brings it', () => {
  // The price is still 0 after the delivery. `stillTyped` must not take that for a typed price
  // while a percentage waits, or the markup would be lost; so 100 × 1.3 × 1.16 = 150.8 comes out.
  const delivered = { InclCost: 100, SellingIncl: 0 }
  const left = stillTyped(delivered, delivered, typing(newItem, 'markup 30'), { rate })
  expect(figuresOf(delivered, left, { rate })).toMatchObject({ selling: 150.8, markup: 30 })
})

test('a price that the service leaves out counts as 0, and stops no save', () => {
  const unpriced = { InclCost: 100, SellingIncl: null as unknown as number }
  // The price comes to 0 on both sides of the comparison, so `stillTyped` finds no difference and
  // adds no typed price.
  expect(figuresOf(unpriced, stillTyped(unpriced, unpriced, {}, { rate }), { rate })).toMatchObject({ selling: 0 })
})

test('once a new item is saved, its price stays', () => {
  const saved = { InclCost: 100, SellingIncl: 150.8 }
  const left = stillTyped(saved, saved, typing(newItem, 'cost 100, markup 30'), { rate })
  expect(figuresOf(saved, left, { rate }).markup).toBe(30)
  // Saving has fixed the price in the percentage's fact. Were it still following the cost, 110
  // would make it 110 × 1.3 × 1.16 = 165.88.
  expect(figuresOf(saved, withTyped(saved, left, 'cost', 110, { rate }), { rate }).selling).toBe(150.8)
})

test('once a price that was typed without VAT is saved, another tax label leaves it', () => {
  const saved = { InclCost: 100, SellingIncl: 174 }
  // The fact is dropped here because the stored price now says the same. Had it stayed, 150
  // without VAT would sell at 150 once the rate is 0.
  const left = stillTyped(saved, saved, typing(matches, 'sellingWithoutVat 150'), { rate })
  expect(figuresOf(saved, left, { rate })).toMatchObject({ selling: 174, sellingWithoutVat: 150 })
  expect(figuresOf(saved, left, { rate: 0 })).toMatchObject({ selling: 174, sellingWithoutVat: 174 })
})

test('a new item that the device has kept waits for its cost as before', () => {
  const options: PriceOptions = { rate, formulas: 'newItem' }
  const kept = stillTyped(newItem, newItem, typing(newItem, 'markup 30', options), options)
  // The waiting markup comes through `stillTyped` unchanged and makes its price when the cost
  // arrives: 116 × 1.3 = 150.8.
  expect(figuresOf(newItem, withTyped(newItem, kept, 'cost', 100, options), options).selling).toBe(150.8)
  // An earlier release kept only the item.
  const item = { InclCost: 100, SellingIncl: 174 }
  // Nothing is typed here, so the item's differences from the empty stored prices turn into typed
  // facts: a cost of 100 and a price of 174.
  expect(figuresOf(newItem, stillTyped(item, newItem, {}, options), options)).toMatchObject({ cost: 100, selling: 174 })
})

test('an item that costs kwacha and sells for dollars', () => {
  const options = { rate, exchange: 25 }
  // A price of 5.8 is worth 5.8 × 25 = 145 in the currency of the cost, hence the same percentages
  // as in `matches`.
  const whisky = { InclCost: 100, SellingIncl: 5.8 }
  const percentages = { grossProfit: 20, markup: 25 }
  expect(figuresOf(whisky, {}, options)).toMatchObject({ costWithVat: 116, sellingWithoutVat: 5, ...percentages })
  // The made price is turned back into the selling currency: 150 / 25 = 6, and 6 × 1.16 = 6.96.
  expect(afterTyping(whisky, 'markup 50', options)).toMatchObject({ selling: 6.96, sellingWithoutVat: 6 })
  expect(afterTyping(whisky, 'grossProfit 20', options).selling).toBe(5.8)
  const listed: PriceOptions = { ...options, formulas: 'list' }
  expect(figuresOf(whisky, {}, listed)).toMatchObject(percentages)
  expect(afterTyping(whisky, 'markup 50', listed).selling).toBe(6.96)
})

test('unit costs of a delivery keep more decimals', () => {
  // Two decimals would give 8.62, and 8.62 × 1.16 is 9.9992, so the way back would miss 10.
  expect(withoutVat(10, rate, 5)).toBe(8.62069)
  expect(withVat(8.62069, rate, 5)).toBe(10)
})

test("a label is found to the letter; what an unknown one counts as is the screen's choice", () => {
  const labels = [
    { TaxLabel: 'A', TaxName: 'Standard', TaxRate: 0.16 },
    { TaxLabel: 'D', TaxName: 'Exempt', TaxRate: 0 },
  ]
  // The fallback is for unknown labels only: the rate 0 of a known label must not be replaced by
  // 0.16.
  expect([vatRate('A', labels), vatRate('D', labels, 0.16), vatRate('a', labels), vatRate('a', labels, 0.16)]).toEqual([
    0.16, 0, 0, 0.16,
  ])
})

// The item rounds on the way and the list only at the end. For 10.1 with a markup of 25 the item
// rounds 12.625 to 12.63 and gets 14.65, while the list takes 12.625 × 1.16 and gets 14.64. For
// 1.03 with a gross profit of 60 the item divides the rounded 1.19 by 0.4, the list 1.03.
test.each<[cost: number, typed: 'markup' | 'grossProfit', value: number, inList: number, onItem: number]>([
  [100, 'markup', 50, 174, 174],
  [100, 'grossProfit', 40, 193.33, 193.33],
  [10.1, 'markup', 25, 14.64, 14.65],
  [10.1, 'grossProfit', 40, 19.53, 19.53],
  [1.03, 'grossProfit', 60, 2.99, 2.97],
])('cost %d with %s %d sells at %d in the mass editor, at %d on the item', (cost, field, value, inList, onItem) => {
  // The stored price is 0, so no entry can equal a standing figure and be dropped; each one makes
  // a price.
  const priced = (formulas: PriceOptions['formulas']) =>
    afterTyping({ InclCost: cost, SellingIncl: 0 }, `${field} ${value}`, { rate, formulas }).selling
  expect([priced('list'), priced('item')]).toEqual([inList, onItem])
})
