import { beforeEach, expect, test } from 'vitest'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import { commit } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { stepsOf } from './orderSteps'

const demo = useDemo()
beforeEach(() => commit('setCurrentStore', demo.world.storeOf(undefined).info))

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
