/*
 * Runs one purchase order of two items through three saved deliveries against the demo service.
 * The steps build on each other: the first delivery is received with the order, the second without
 * it after a question, and the third is refused until the first has been credited.
 */
import { expect, test } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { dispatch } from '@/store/store'
import { creditOn } from '@/shared/purchasing/vouchers/credits'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import { asRestOfOrder } from './restOfOrder'

const demo = useDemo()

test('of an order that came on two trucks the second delivery is received too, and the same goods only once', async () => {
  const bought = purchasesOf(demo.world.storeOf(undefined))
  const supplier = 'S001'
  const [first, second] = bought.listed(supplier)
  const ordered = [first!, second!].map(({ PLU, Description }) => ({
    plu: PLU,
    description: Description,
    qty: 10,
    cost: 20,
    selling: 30,
  }))
  const { orderNum } = bought.order({
    supplier,
    description: 'Weekly',
    delivery: '2026-03-01',
    user: 'Chanda',
    items: ordered,
  })
  await dispatch('approvePurchaseOrder', orderNum)
  const delivery = async (invoiceNumber: string, item: typeof first) => {
    const line = { PLU: item!.PLU, Description: item!.Description, receivedQty: 10, unitCost: 20, selling: 30 }
    const request = { supplierNumber: supplier, invoiceNumber, purchaseOrder: orderNum, items: [line] }
    return { ...request, oldGrvNumber: await dispatch('saveGRV', request) }
  }
  // All three are saved while the order is still open, so each carries its order number and a
  // voucher number of its own.
  const [truck, secondTruck, sameGoods] = [
    await delivery('T-1', first),
    await delivery('T-2', second),
    await delivery('T-3', first),
  ]
  expect(await asRestOfOrder(truck)).toBe(truck)
  await dispatch('createGRV', truck)
  // The order now counts as received, and the voucher itself is looked up before any quantities
  // are compared.
  await expect(asRestOfOrder(truck)).rejects.toThrow('has been finalised already')

  // Not awaited yet, because the promise settles only once the question is answered on the next
  // line.
  const rest = asRestOfOrder(secondTruck)
  await confirmDialog('Received before?')
  const number = await dispatch('createGRV', (await rest)!)
  expect(number).toBe(secondTruck.oldGrvNumber)
  // Ten came with T-1 and ten more would make 20, above the 10 ordered, so it rejects without
  // asking.
  await expect(asRestOfOrder(sameGoods)).rejects.toThrow(
    `Purchase order ${orderNum} has been received already, with 10 × ${first!.Description}.`,
  )

  // Once they went back, since they had been captured wrongly, the other voucher takes their place.
  const credit = { invoiceNumber: creditOn('T-1'), purchaseOrder: undefined, isRefund: true, refund: true }
  await dispatch('createGRV', { ...truck, ...credit })
  // With the goods credited nothing counts as received, so the order number is dropped without a
  // question.
  expect(await asRestOfOrder(sameGoods)).toEqual({ ...sameGoods, purchaseOrder: undefined })
})
