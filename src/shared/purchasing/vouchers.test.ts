/*
 * Reads a voucher from a faked reply and checks that joining rows of one item keeps the total
 * cost.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { readSavedVoucher } from './vouchers'

const demo = useDemo()

test('a saved voucher with two rows of one item keeps its worth', async () => {
  const row = { PLU: '1', Description: 'Rice', selling: 80 }
  const items = [
    { ...row, qty: 10, InclCost: 50 },
    { ...row, qty: 2, InclCost: 0 },
  ]
  demo.controls.behave({ path: /GRV\/\w+\/7$/, reply: { invoiceNumber: 'INV-1', items } })
  const { itemsToReceive } = await readSavedVoucher(7)
  // 10 × 50 + 2 × 0 = 500, and 500 / 12 gives the unit cost of 41.66667.
  expect(itemsToReceive).toMatchObject([{ receivedQty: 12, unitCost: 41.66667, lineCost: 500 }])
})
