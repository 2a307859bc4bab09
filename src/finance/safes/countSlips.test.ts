import { expect, test } from 'vitest'
import { isLikelyMiscount, isLikelyOwnCurrency } from './countSlips'

test.each([
  { counted: 2624, what: 'a lost digit' },
  { counted: 2620, what: 'a lost digit in a count that is a little short' },
  { counted: 266241, what: 'a digit typed twice' },
  { counted: 2624169, what: 'a lost decimal point' },
])('$counted of 26,241.69 is $what', ({ counted }) => {
  expect(isLikelyMiscount(counted, 26_241.69)).toBe(true)
})

test.each([
  [26_240, 26_241.69],
  [25_000, 26_241.69],
  [990, 1000],
  [0, 26_241.69],
  [12_000, 26_241.69],
  [6241, 26_241.69],
  [5000, 0],
  [500, -500],
])('%d of %d is what a safe may hold', (counted, expected) => {
  expect(isLikelyMiscount(counted, expected)).toBe(false)
})

test.each([
  { counted: 990, expected: 1450, rate: 1.45, isOwn: true, what: '990 of 1,000 rand' },
  { counted: 1435.5, expected: 1450, rate: 1.45, isOwn: false, what: 'what they are worth' },
  { counted: 100, expected: 2640, rate: 26.4, isOwn: true, what: '100 dollars' },
  { counted: 100_000, expected: 1045, rate: 0.01045, isOwn: true, what: '100,000 shillings' },
  { counted: 990, expected: 1450, rate: 1, isOwn: false, what: 'kwacha' },
])('$counted where K $expected are expected are $what', ({ counted, expected, rate, isOwn }) => {
  expect(isLikelyOwnCurrency(counted, expected, rate)).toBe(isOwn)
})
