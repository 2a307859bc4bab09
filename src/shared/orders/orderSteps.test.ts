/*
 * Checks which steps an order offers, and how its e-mail names the total. Rows are measured
 * against the demo store that is made current before each case.
 */
import { beforeEach, expect, test } from 'vitest'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import { commit } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { orderNote, stepsOf } from './orderSteps'

const demo = useDemo()
beforeEach(() => commit('setCurrentStore', demo.world.storeOf(undefined).info))

// The steps are compared as one string, so their order counts too. Flags come as booleans, numbers
// and text, and '0' is not set. A blank `storeDB` means the own store, while another store's order
// can be printed only if it names its database.
test.each([
  [{ approved: false, processed: false }, 'print email edit approve delete'],
  [{ approved: 1, processed: '0', storeDB: 'mulonga_cairo' }, 'print email receive pay delete'],
  [{ approved: true, processed: true, storeName: 'Mulonga Fresh Cairo Road' }, 'print email pay'],
  [{ approved: 0, processed: 1, storeDB: ' ' }, 'print email approve'],
  [{ approved: true, storeDB: 'mulonga_ndola' }, 'print'],
  [{ approved: true, storeName: 'Mulonga Fresh Ndola' }, ''],
])('the order %o offers "%s"', (order, steps) => {
  expect(stepsOf(order as unknown as PurchaseOrderRow).join(' ')).toBe(steps)
})

// A total may be a number or text. Without a symbol it is shown in K.
test.each([
  [{ Total: 1250.5, Symbol: 'R' }, 'R 1,250.5'],
  [{ Total: '1250.50' }, 'K 1,250.5'],
])('an e-mail about the order %o names its total as %s', (order, total) => {
  expect(orderNote(order as unknown as PurchaseOrderRow)).toContain(`Purchase Total : ${total}`)
})
