/*
 * Checks the reckoning of cost, price, VAT and percentages on whole sets of figures. Many cases
 * start from the one set `stored`, change a figure or the tax rate, and compare just the fields
 * they name. They share that set, so a function that changed it in place would spoil the cases
 * after it. The later tests turn to foreign currency, the VAT helpers and the prices of the mass
 * editor.
 */
import { describe, expect, test } from 'vitest'
import {
  atOtherRate,
  grossProfit,
  markup,
  massPriceAt,
  massPriceFigures,
  priceFigures,
  repriced,
  vatRate,
  withVat,
  withoutVat,
  type PriceFigures,
  type LastTyped,
} from './prices'

const rate = 0.16
const stored = priceFigures(100, 145, { rate })

test('the figures of a stored item', () => {
  expect(stored).toEqual({
    cost: 100,
    costWithVat: 116,
    selling: 145,
    sellingWithoutVat: 125,
    grossProfit: 20,
    markup: 25,
  })
})

// A price of 0 gives 0 for both figures, where the plain formula would divide by zero or give a
// markup of -100.
test.each<[cost: number, selling: number, grossProfit: number, markup: number]>([
  [0, 145, 100, 100],
  [0, 0, 100, 100],
  [5, 0, 0, 0],
  [5, -10, -150, -300],
])('cost %d, selling %d: gross profit %d, markup %d', (cost, selling, profit, added) => {
  expect([grossProfit(cost, selling), markup(cost, selling)]).toEqual([profit, added])
})

describe('a typed figure moves the others', () => {
  // Values may be text, as a form holds them: '58' has to count as the number, since 58 / 1.16 =
  // 50 is expected as the cost.
  test.each<[typed: keyof PriceFigures, value: number | string, expected: Partial<PriceFigures>]>([
    ['costWithVat', '58', { cost: 50, markup: 150, grossProfit: 60, selling: 145 }],
    ['cost', 50, { costWithVat: 58, markup: 150, grossProfit: 60 }],
    ['selling', 174, { sellingWithoutVat: 150, grossProfit: 33.33, markup: 50 }],
    ['sellingWithoutVat', 150, { selling: 174, grossProfit: 33.33, markup: 50 }],
    ['markup', 12.345, { sellingWithoutVat: 112.34, selling: 130.31, markup: 12.345 }],
    ['grossProfit', 33.333, { selling: 174, sellingWithoutVat: 150, grossProfit: 33.333, markup: 50 }],
    ['grossProfit', 100, { selling: NaN, grossProfit: 100 }],
    ['cost', '', { cost: 0, costWithVat: 0, grossProfit: 100, markup: 100 }],
  ])('%s %s', (typed, value, expected) => {
    expect(repriced(stored, typed, value, { rate })).toMatchObject(expected)
  })

  test('a markup on the cost with VAT', () => {
    // On the cost with VAT the price is 116 × 1.12345 = 130.32, a cent above the 130.31 that the
    // net cost gives.
    const figures = repriced(stored, 'markup', 12.345, { rate, markupOn: 'costWithVat' })
    expect(figures).toMatchObject({ selling: 130.32, sellingWithoutVat: 112.34 })
    // Worked out again from the rounded price, the markup is 14.32 / 116 = 12.34 and no longer the
    // typed 12.345.
    expect(markup(figures.costWithVat, figures.selling)).toBe(12.34)
  })
})

// The rate drops to 0, so the two amounts of each pair become equal, and the field typed last
// decides which one wins: 100 or 116 for the cost, 145 or 125 for the price.
test.each<[LastTyped['cost'], LastTyped['selling'], expected: Partial<PriceFigures>]>([
  ['cost', 'selling', { cost: 100, costWithVat: 100, selling: 145, sellingWithoutVat: 145, grossProfit: 31.03 }],
  ['costWithVat', 'selling', { cost: 116, costWithVat: 116, selling: 145, sellingWithoutVat: 145, grossProfit: 20 }],
  ['cost', 'sellingWithoutVat', { cost: 100, costWithVat: 100, selling: 125, sellingWithoutVat: 125, grossProfit: 20 }],
])('at another tax rate the %s and the %s that were typed stay', (cost, selling, expected) => {
  expect(atOtherRate(stored, { cost, selling }, { rate: 0 })).toMatchObject(expected)
})

test('an item that costs kwacha and sells for dollars', () => {
  const options = { rate, exchange: 25 }
  const figures = priceFigures(100, 5.8, options)
  expect(figures).toMatchObject({ costWithVat: 116, sellingWithoutVat: 5, grossProfit: 20, markup: 25 })
  expect(repriced(figures, 'markup', 50, options)).toMatchObject({ selling: 6.96, sellingWithoutVat: 6 })
  expect(repriced(figures, 'grossProfit', 20, options).selling).toBe(5.8)
  const listed = massPriceFigures(100, 5.8, options)
  expect(listed).toMatchObject({ GP: 20, markup: 25 })
  // The mass editor has to reach the item's price: 150 × 1.16 / 25 = 6.96.
  expect(massPriceAt('markup', 50, 100, options)).toBe(6.96)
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
  // Label 'D' is known, so its rate of 0 stands against the fallback of 0.16, which only the
  // unknown 'a' gets.
  expect([vatRate('A', labels), vatRate('D', labels, 0.16), vatRate('a', labels), vatRate('a', labels, 0.16)]).toEqual([
    0.16, 0, 0, 0.16,
  ])
})

// The last case differs by two cents: 1.03 / 0.4 × 1.16 = 2.99 in the editor, but 2.97 on the
// item, whose cost with VAT is first rounded to 1.19.
test.each<[cost: number, typed: 'markup' | 'GP', value: number, inEditor: number, onItem: number]>([
  [100, 'markup', 50, 174, 174],
  [100, 'GP', 40, 193.33, 193.33],
  [10.1, 'markup', 25, 14.64, 14.65],
  [10.1, 'GP', 40, 19.53, 19.53],
  [1.03, 'GP', 60, 2.99, 2.97],
])('cost %d with %s %d sells at %d in the mass editor, at %d on the item', (cost, typed, value, inEditor, onItem) => {
  // `massPriceAt` takes the name 'GP', while `repriced` knows the same figure as 'grossProfit'.
  const figure = typed === 'GP' ? 'grossProfit' : typed
  expect(massPriceAt(typed, value, cost, { rate })).toBe(inEditor)
  expect(repriced(priceFigures(cost, 0, { rate }), figure, value, { rate }).selling).toBe(onItem)
})
