/*
 * Checks the order editor's pure functions, which take a list of lines and return a new one.
 * Stored lines and captured ones are mixed in that list, and the helpers below build one of each
 * kind. `order` is shared by several tests, which works because no function changes its input.
 */
import { expect, test } from 'vitest'
import { started, withTyped } from '@/shared/capture/lines/lines'
import type { PurchaseOrderLine } from '@/store/purchasing/purchaseOrders'
import {
  codeOf,
  lineInWords,
  rowsOf,
  storedLines,
  totalsOf,
  withAdded,
  withChanged,
  withRemoved,
  type OrderLine,
} from './orderEdit'

const saved = (plu: unknown, qty: unknown, cost: unknown) => ({ plu, qty, cost, selling: 30 }) as PurchaseOrderLine
const line = (PLU: string, receivedQty: number, unitCost: number) =>
  started({ PLU, Description: PLU, receivedQty, unitCost, selling: 30 }, 2)
const shown = (lines: OrderLine[]) => rowsOf(lines).map(({ PLU, receivedQty }) => `${receivedQty} ${PLU}`)

/**
 * The null is skipped on reading, and tea has the quantity 0.
 */
const order = storedLines({
  purchaseList: [saved('rice', '50', '10.00'), null, saved('oil', 1, 20), saved('tea', 0, 7)],
})

test('a line without a quantity has no row, but stays on the order', () => {
  expect(shown(order)).toEqual(['50 rice', '1 oil'])
  expect(order.map(codeOf)).toEqual(['rice', 'oil', 'tea'])
})

test('added lines come first, newest on top, and never replace what is ordered', () => {
  // Rice has a row, so its added line is dropped; tea has none, so the added line replaces the
  // stored one.
  const lines = withAdded(order, [line('salt', 1, 5), line('rice', 1, 9), line('tea', 2, 7)])
  expect(shown(lines)).toEqual(['2 tea', '1 salt', '50 rice', '1 oil'])
})

test('a changed line keeps its place and counts once, by its line cost', () => {
  expect(totalsOf(order)).toEqual({ unedited: 520, edited: 0, total: 520 })
  let lines = withAdded(order, [line('salt', 3, 5), line('soap', 1, 0.1)])
  for (const changed of [line('oil', 2, 20), line('oil', 2.5, 20), line('salt', 1, 0.2)])
    lines = withChanged(lines, changed)
  expect(shown(lines)).toEqual(['1 soap', '1 salt', '50 rice', '2.5 oil'])
  // Rice alone is unedited, 50 × 10. The rest is 2.5 × 20 + 1 × 0.2 + 1 × 0.1 = 50.3.
  expect(totalsOf(lines)).toEqual({ unedited: 500, edited: 50.3, total: 550.3 })
})

test('the total is rounded once, as in the list of orders, whichever lines were changed', () => {
  const two = storedLines({ purchaseList: [saved('rice', 12.5, 70.57), saved('oil', 12.5, 70.57)] })
  // "12.5", digit by digit.
  const changed = [12, 12.5].reduce(
    (line, qty) => withTyped(line, 'receivedQty', qty, { decimals: 2, taxLabels: [] }),
    rowsOf(two)[0]!,
  )
  expect(changed.lineCost).toBe(882.13)
  expect(totalsOf(two)).toEqual({ unedited: 1764.25, edited: 0, total: 1764.25 })
  // 12.5 × 70.57 is 882.125. Adding the two rounded parts would give 1764.26, a cent more than the
  // rounded sum.
  expect(totalsOf(withChanged(two, changed))).toEqual({ unedited: 882.13, edited: 882.13, total: 1764.25 })
})

test('a line deleted after a change is saved neither way', () => {
  const lines = withRemoved(withChanged(order, line('oil', 2, 20)), line('oil', 2, 20))
  expect(lines.map(codeOf)).toEqual(['rice', 'tea'])
})

test('two saved lines of one item lose nothing', () => {
  const lines = storedLines({ purchaseList: [saved(2001, 3, 10), saved('2001', 1, 14)] })
  // The number 2001 and the text "2001" are one item, and the cost is the average by quantity: (3
  // × 10 + 1 × 14) / 4 = 11.
  expect(lines).toMatchObject([{ plu: '2001', qty: 4, cost: 11 }])
})

test('a captured line reads as the stored one that it equals', () => {
  expect(lineInWords(line('rice', 50, 10))).toBe(lineInWords(saved('rice', '50', '10.00')))
})
