import { describe, expect, test } from 'vitest'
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
const matches: StoredPrices = { InclCost: 100, SellingIncl: 145 }
const newItem: StoredPrices = { InclCost: 0, SellingIncl: 0 }

type Entry = [field: keyof PriceFigures, value: number | null]

/** What somebody types, one after the other. */
const typing = (stored: StoredPrices, entries: Entry[], options: PriceOptions = { rate }) =>
  entries.reduce((typed, [field, value]) => withTyped(stored, typed, field, value, options), {} as TypedPrices)

const afterTyping = (stored: StoredPrices, entries: Entry[], options: PriceOptions = { rate }) =>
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

test.each<[cost: number, selling: number, grossProfit: number, markup: number]>([
  [0, 145, 100, 100],
  [0, 0, 100, 100],
  [5, 0, 0, 0],
  [5, -10, -150, -300],
])('cost %d, selling %d: gross profit %d, markup %d', (cost, selling, profit, added) => {
  expect([grossProfit(cost, selling), markup(cost, selling)]).toEqual([profit, added])
})

describe('a typed figure moves the others', () => {
  test.each<[...Entry, expected: Partial<PriceFigures>]>([
    ['costWithVat', 58, { cost: 50, markup: 150, grossProfit: 60, selling: 145 }],
    ['cost', 50, { costWithVat: 58, markup: 150, grossProfit: 60 }],
    ['selling', 174, { sellingWithoutVat: 150, grossProfit: 33.33, markup: 50 }],
    ['sellingWithoutVat', 150, { selling: 174, grossProfit: 33.33, markup: 50 }],
    ['markup', 12.345, { sellingWithoutVat: 112.34, selling: 130.31, markup: 12.345 }],
    ['grossProfit', 33.333, { selling: 174, sellingWithoutVat: 150, grossProfit: 33.333, markup: 50 }],
    ['grossProfit', 100, { selling: NaN, grossProfit: 100 }],
    ['cost', 0, { cost: 0, costWithVat: 0, grossProfit: 100, markup: 100 }],
  ])('%s %s', (field, value, expected) => {
    expect(afterTyping(matches, [[field, value]])).toMatchObject(expected)
  })

  test('a markup on the cost with VAT', () => {
    const figures = afterTyping(matches, [['markup', 12.345]], { rate, formulas: 'newItem' })
    expect(figures).toMatchObject({ selling: 130.32, sellingWithoutVat: 112.34, markup: 12.34 })
  })
})

test.each<[what: string, StoredPrices, Entry[], selling: number, markup: number]>([
  [
    'a selling price stays',
    newItem,
    [
      ['selling', 188.5],
      ['cost', 1250],
      ['cost', 125],
    ],
    188.5,
    30,
  ],
  [
    'a markup of an item that has a price is a price, which stays',
    matches,
    [
      ['markup', 50],
      ['cost', 120],
    ],
    174,
    25,
  ],
  [
    'that of a new item stays, and the price follows',
    newItem,
    [
      ['markup', 30],
      ['cost', 1250],
      ['cost', 125],
    ],
    188.5,
    30,
  ],
  [
    'also typed after the cost',
    newItem,
    [
      ['cost', 1250],
      ['markup', 30],
      ['cost', 125],
    ],
    188.5,
    30,
  ],
  [
    'without a cost it waits',
    matches,
    [
      ['cost', null],
      ['markup', 30],
      ['cost', 18],
      ['cost', 18.35],
    ],
    27.68,
    30,
  ],
  ['goods that cost nothing keep their price', { InclCost: 0, SellingIncl: 150 }, [['markup', 30]], 150, 30],
  ['where nothing is typed, the price stays as it is stored', matches, [['cost', 120]], 145, 4.17],
  ['an emptied price moves nothing', matches, [['selling', null]], 145, 25],
  [
    'nor does a slip in a percentage',
    matches,
    [
      ['selling', 150],
      ['markup', null],
      ['markup', 29.31],
    ],
    150,
    29.31,
  ],
  [
    'typed back, a price is the stored one',
    { InclCost: 1.03, SellingIncl: 2 },
    [
      ['markup', 9],
      ['markup', 68.07],
    ],
    2,
    68.07,
  ],
])('when the cost is corrected: %s', (_, stored, entries, selling, added) => {
  expect(afterTyping(stored, entries)).toMatchObject({ selling, markup: added })
})

test.each<[typed: Entry[], expected: Partial<PriceFigures>]>([
  [[], { cost: 100, costWithVat: 100, selling: 145, sellingWithoutVat: 145, grossProfit: 31.03 }],
  [[['costWithVat', 232]], { cost: 232, costWithVat: 232, selling: 145 }],
  [[['sellingWithoutVat', 150]], { cost: 100, selling: 150, sellingWithoutVat: 150 }],
  [[['markup', 50]], { selling: 174, sellingWithoutVat: 174, markup: 74 }],
])('with another tax label what was typed stays: %j', (entries, expected) => {
  expect(figuresOf(matches, typing(matches, entries), { rate: 0 })).toMatchObject(expected)
})

test('the price of a new item follows its markup with another tax label', () => {
  const typed = typing(newItem, [
    ['cost', 100],
    ['markup', 30],
  ])
  expect([rate, 0].map((one) => figuresOf(newItem, typed, { rate: one }).selling)).toEqual([150.8, 130])
})

test("a typed price ends when a colleague's takes its place, and a percentage is a price once it is saved", () => {
  const typed = typing(matches, [
    ['cost', 120],
    ['selling', 150],
  ])
  const options = { rate }
  expect(stillTyped({ InclCost: 120, SellingIncl: 150 }, matches, typed, options)).toMatchObject(typed)
  const theirs = { InclCost: 100, SellingIncl: 160 }
  expect(figuresOf(theirs, stillTyped({ ...theirs, InclCost: 120 }, theirs, typed, options), options)).toMatchObject({
    cost: 120,
    selling: 160,
  })
  const saved = { InclCost: 100, SellingIncl: 150.8 }
  const left = stillTyped(
    saved,
    saved,
    typing(newItem, [
      ['cost', 100],
      ['markup', 30],
    ]),
    options,
  )
  expect(figuresOf(saved, withTyped(saved, left, 'cost', 110, options), options)).toMatchObject({ selling: 150.8 })
})

test('an item that costs kwacha and sells for dollars', () => {
  const options = { rate, exchange: 25 }
  const whisky = { InclCost: 100, SellingIncl: 5.8 }
  expect(figuresOf(whisky, {}, options)).toMatchObject({
    costWithVat: 116,
    sellingWithoutVat: 5,
    grossProfit: 20,
    markup: 25,
  })
  expect(afterTyping(whisky, [['markup', 50]], options)).toMatchObject({ selling: 6.96, sellingWithoutVat: 6 })
  expect(afterTyping(whisky, [['grossProfit', 20]], options).selling).toBe(5.8)
  const listed: PriceOptions = { ...options, formulas: 'list' }
  expect(figuresOf(whisky, {}, listed)).toMatchObject({ grossProfit: 20, markup: 25 })
  expect(afterTyping(whisky, [['markup', 50]], listed).selling).toBe(6.96)
})

test('unit costs of a delivery keep more decimals', () => {
  expect(withoutVat(10, rate, 5)).toBe(8.62069)
  expect(withVat(8.62069, rate, 5)).toBe(10)
})

test("a label is found to the letter; what an unknown one counts as is the screen's choice", () => {
  const labels = [
    { TaxLabel: 'A', TaxName: 'Standard', TaxRate: 0.16 },
    { TaxLabel: 'D', TaxName: 'Exempt', TaxRate: 0 },
  ]
  expect([vatRate('A', labels), vatRate('D', labels, 0.16), vatRate('a', labels), vatRate('a', labels, 0.16)]).toEqual([
    0.16, 0, 0, 0.16,
  ])
})

test.each<[cost: number, typed: 'markup' | 'grossProfit', value: number, inList: number, onItem: number]>([
  [100, 'markup', 50, 174, 174],
  [100, 'grossProfit', 40, 193.33, 193.33],
  [10.1, 'markup', 25, 14.64, 14.65],
  [10.1, 'grossProfit', 40, 19.53, 19.53],
  [1.03, 'grossProfit', 60, 2.99, 2.97],
])('cost %d with %s %d sells at %d in the mass editor, at %d on the item', (cost, field, value, inList, onItem) => {
  const priced = (formulas: PriceOptions['formulas']) =>
    afterTyping({ InclCost: cost, SellingIncl: 0 }, [[field, value]], { rate, formulas }).selling
  expect([priced('list'), priced('item')]).toEqual([inList, onItem])
})
