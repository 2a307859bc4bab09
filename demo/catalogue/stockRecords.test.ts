/*
 * Checks that returns to a supplier shrink the batch they came from and that a batch returned in
 * full disappears.
 */
import { expect, it } from 'vitest'
import { purchasesOf } from '../purchasing/purchases.data.ts'
import { World } from '../world/world.ts'
import { batchesOf } from './stockRecords.data.ts'

it('what goes back to its supplier leaves its batch', () => {
  const store = new World({ items: 200 }).storeOf(undefined)
  const bought = purchasesOf(store)
  // Reads a batch number backwards: 12-3 is voucher 12 and its third line, at index 2.
  const deliveryOf = (batchNumber: string) => {
    const [number, line] = batchNumber.split('-').map(Number)
    const delivery = bought.vouchers.find(number)!
    return { delivery, item: delivery.items[line! - 1]! }
  }
  // Picks a batch of which nothing is sold or returned yet, so the returns below alone decide what
  // remains.
  const whole = batchesOf(store).find(({ batchNumber, qtyOnHand }) => qtyOnHand === deliveryOf(batchNumber).item.qty)!
  const { delivery, item } = deliveryOf(whole.batchNumber)
  // The return copies the delivery except for its number, so it keeps the same supplier and counts
  // as processed, too.
  const { GrvNum: _, ...fields } = delivery
  const onHand = () => batchesOf(store).find(({ id }) => id === whole.id)?.qtyOnHand

  bought.voucher({ ...fields, items: [{ ...item, qty: 2 }], returns: delivery.GrvNum })
  expect(onHand()).toBe(item.qty - 2)
  bought.voucher({ ...fields, items: [{ ...item, qty: item.qty - 2 }], returns: delivery.GrvNum })
  expect(onHand()).toBeUndefined()
})
