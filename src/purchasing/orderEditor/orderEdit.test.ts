import { expect, test } from 'vitest'
import { started } from '@/shared/capture/lines'
import type { PurchaseOrderLine } from '@/store/purchasing/purchaseOrders'
import {
  isSameOrder,
  rowsOf,
  startEdit,
  totalsOf,
  withAdded,
  withChanged,
  withRemoved,
  withStoredLines,
  type OrderEdit,
} from './orderEdit'

const saved = (plu: unknown, qty: unknown, cost: unknown) => ({ plu, qty, cost, selling: 30 }) as PurchaseOrderLine
const line = (PLU: string, receivedQty: number, unitCost: number) =>
  started({ PLU, Description: PLU, receivedQty, unitCost, selling: 30 }, 2)
const shown = (edit: OrderEdit) => rowsOf(edit).map(({ PLU, receivedQty }) => `${receivedQty} ${PLU}`)

const order = startEdit({ purchaseList: [saved('rice', '50', '10.00'), null, saved('oil', 1, 20), saved('tea', 0, 7)] })

test('a line without a quantity has no row, but stays on the order', () => {
  expect(shown(order)).toEqual(['50 rice', '1 oil'])
  expect(order.saved.map(({ plu }) => plu)).toEqual(['rice', 'oil', 'tea'])
})

test('added lines come first, newest on top, and never replace what is ordered', () => {
  const edit = withAdded(order, [line('salt', 1, 5), line('rice', 1, 9), line('tea', 2, 7)])
  expect(shown(edit)).toEqual(['2 tea', '1 salt', '50 rice', '1 oil'])
  expect(edit.pending.map(({ PLU }) => PLU)).toEqual(['salt', 'tea'])
})

test('a changed line keeps its place and counts once, by its line cost', () => {
  expect(totalsOf(order)).toEqual({ unedited: 520, edited: 0, total: 520 })
  let edit = withAdded(order, [line('salt', 3, 5), line('soap', 1, 0.1)])
  for (const changed of [line('oil', 2, 20), line('oil', 2.5, 20), line('salt', 1, 0.2)])
    edit = withChanged(edit, changed)
  expect(shown(edit)).toEqual(['1 soap', '1 salt', '50 rice', '2.5 oil'])
  expect(totalsOf(edit)).toEqual({ unedited: 500, edited: 50.3, total: 550.3 })
})

test('a line deleted after a change is saved neither way', () => {
  const edit = withRemoved(withChanged(order, line('oil', 2, 20)), line('oil', 2, 20))
  expect(edit.saved.map(({ plu }) => plu)).toEqual(['rice', 'tea'])
  expect(edit.pending).toEqual([])
})

test('two saved lines of one item lose nothing', () => {
  const edit = startEdit({ purchaseList: [saved(2001, 3, 10), saved('2001', 1, 14)] })
  expect(edit.saved).toMatchObject([{ plu: '2001', qty: 4, cost: 11 }])
})

test('an edit goes on with what somebody else has made of the order meanwhile', () => {
  const stored = startEdit({ purchaseList: [saved('rice', 80, 12), saved('oil', 1, 20), saved('soap', 5, 3)] })
  const edit = withAdded(withRemoved(order, line('oil', 1, 20)), [line('salt', 1, 5)])
  expect(shown(withStoredLines(edit, order, stored))).toEqual(['1 salt', '80 rice', '5 soap'])
  expect(isSameOrder(order, stored)).toBe(false)
  expect(isSameOrder(order, { saved: order.saved.map((one) => ({ ...one, currentQTY: 3 })), pending: [] })).toBe(true)
})
