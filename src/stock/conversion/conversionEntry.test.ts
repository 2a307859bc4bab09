/*
 * Checks the arithmetic and the entry rules of a stock conversion on plain objects. One source and
 * its produced lines run through the preview, and through the request that the rules judge.
 */
import { expect, test } from 'vitest'
import { brokenConversionRules } from '@/store/stockWork/stockAdjustments'
import { conversionOf, detailsOf, newLine, previewOf } from './conversionEntry'

const line = (PLU: string, InclCost: number, quantity: number) => ({
  item: { PLU, Description: PLU, InclCost, QTY: 1, SellingIncl: 0 },
  quantity,
})
const source = line('sack', 10, 3)
/**
 * The sack gives 10 × 3 = 30. 'none' is no receiver, so two lines get 15 each: 15 / 2 = 7.5 and 15
 * / 5 = 3.
 */
const produced = [line('large', 4, 2), line('small', 4, 5), line('none', 4, 0)]

test('each produced line gets an equal share of the value, and one without a quantity gets none', () => {
  expect(previewOf(source, produced, true)).toMatchObject({
    consumedValue: 30,
    valuePerReceiver: 15,
    projectedValue: 30,
    totalProduced: 7,
    sourceQtyAfter: -2,
    rows: [
      { appliedCost: 7.5, delta: 3.5, newQty: 3 },
      { appliedCost: 3, delta: -1, newQty: 6 },
    ],
  })
})

test('costs that are kept show no difference', () => {
  // Kept costs value the produce at 4 × 2 + 4 × 5 = 28, though 30 was used up.
  expect(previewOf(source, produced, false)).toMatchObject({
    projectedValue: 28,
    rows: [{ formulaCost: 7.5, appliedCost: 4, delta: 0 }, { delta: 0 }],
  })
  expect(conversionOf(source, produced, false).updateReceiverCost).toBe(false)
})

test('empty lines are neither the source nor duplicates of each other', () => {
  const rules = brokenConversionRules(conversionOf(newLine(), [newLine(), newLine()], true))
  // The whole list is compared, so a complaint about duplicates would fail here.
  expect(rules.map(({ issue }) => issue)).toEqual([
    'Select a deducting item.',
    'Qty to deduct must be greater than 0.',
    'Select a produced item for every line.',
    'Produced quantity must be greater than 0 on every line.',
  ])
})

test('items are read in either spelling', () => {
  // An empty inclCost gives way to InclCost, but a qty of 0 counts as given and wins over 9.
  expect(
    detailsOf([{ PLU: ' 7 ', inclCost: '', InclCost: '2.5', qty: 0, QTY: 9 }, { Description: 'No code' }]),
  ).toEqual([{ PLU: '7', Description: '7', InclCost: 2.5, QTY: 0, SellingIncl: 0 }])
})
