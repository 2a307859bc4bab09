/*
 * Pins how amounts turn into text and texts into numbers, above all for input that is missing,
 * grouped with commas or no number. `currencySymbol` is state shared by the whole module, so the
 * cases that expect "K" rely on its default, and the one that changes it has to put it back.
 */
import { expect, it } from 'vitest'
import {
  currencySymbol,
  formatCompactMoney,
  formatCurrency,
  formatMoney,
  formatQTY,
  phrase,
  roundAmount,
} from './format'
import { toNumber } from './numbers'

it.each([
  [1234.5, 'K 1,234.5'],
  [1234, 'K 1,234'],
  [-1234.567, 'K -1,234.57'],
  [0.001, 'K 0'],
  ['12.5', 'K 12.5'],
  ['1,234.5', 'K 0'],
  [undefined, 'K 0'],
  [1234567.1, 'K 1,234,567.1'],
])('money: %s reads %s', (value, text) => {
  expect(formatMoney(value)).toBe(text)
})

// 999,999,999 is 999.999999 million, which rounds to 1000 and so moves on to the next size, "1B".
it.each([
  [999_999.99, 2, 'K 999,999.99'],
  [1_000_000, 2, 'K 1M'],
  [2_500_000, 0, 'K 3M'],
  [-2_500_000, 2, '-K 2.5M'],
  [995_000_000, 2, 'K 995M'],
  [999_999_999, 2, 'K 1B'],
  ['n/a', 2, 'K 0'],
])('short money: %s with %s decimals reads %s', (value, decimals, text) => {
  expect(formatCompactMoney(value, decimals)).toBe(text)
})

it('money follows the base currency, quantities have no symbol', () => {
  currencySymbol.value = '$'
  expect(formatMoney(2)).toBe('$ 2')
  currencySymbol.value = 'K'
  expect(formatQTY(null)).toBe(' 0')
  expect(formatQTY(1234.5678)).toBe(' 1,234.568')
})

// 1.005 is stored slightly below its decimal value and rounds down, while 0.125 is stored exactly,
// a true half that goes away from zero.
it.each([
  [1.005, 1],
  [1.115, 1.11],
  [0.125, 0.13],
  [-0.125, -0.13],
  ['1,234.567', 1234.57],
  ['1,234,567', NaN],
])('rounds the exact binary value: %s gives %s', (value, rounded) => {
  expect(roundAmount(value)).toBe(rounded)
})

it.each([
  ['1,250.50', '$ 1,250.5'],
  ['2,5', '$ 0'],
  [null, '$ 0'],
])('an amount with a symbol of its own: %s reads %s', (value, text) => {
  expect(formatCurrency(value, 2, '$')).toBe(text)
})

it('an amount whose currency has no symbol stands alone', () => {
  expect(formatCurrency(12.5, 2, null).trim()).toBe('12.5')
})

// `NaN` as the fallback tells a text that can't be read from a real 0.
it.each([
  ['1,250.50', 1250.5],
  ['-1,234,567', -1234567],
  ['2,5', NaN],
  ['12,50', NaN],
  [' 7 ', 7],
  [' ', NaN],
])('the text "%s" is the figure %s', (text, figure) => {
  expect(toNumber(text, NaN)).toBe(figure)
})

// The word "null" is dropped like a missing value, and the empty brackets it leaves go with their
// space; 0 stays.
it('writes nothing where a service sent nothing', () => {
  expect(phrase`Received from ${null}`).toBe('Received from')
  expect(phrase`${undefined} RECIPE`).toBe('RECIPE')
  expect(phrase`${'Standard'} (${'null'}): ${0}\n${NaN}`).toBe('Standard: 0')
})
