import { expect, it, test } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { started } from '@/shared/capture/lines/lines'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { creditOn, credits, isCredit } from './credits'
import { lessReturned, readReturnable, sentBackMeanwhile, stillReturnable } from './returns'

const demo = useDemo()
const line = (fields: Partial<GrvLine>) =>
  started({ PLU: 'MILK', Description: 'Milk', receivedQty: 10, unitCost: 5, selling: 8, ...fields }, 2)

test('what went back comes off its own batch first, and off the others only when that one is used up', () => {
  const delivered = [line({ expire: '2026-01-01' }), line({ expire: '2026-02-01' }), line({ PLU: 'OIL' })]
  const left = (...returned: GrvLine[]) => lessReturned(delivered, returned).map(({ receivedQty }) => receivedQty)
  expect(left(line({ expire: '2026-02-01', receivedQty: 0.1 }))).toEqual([10, 9.9, 10])
  expect(left(line({ expire: '2026-02-01', receivedQty: 14 }), line({ PLU: 'OIL' }))).toEqual([6])
  expect(left(line({ expire: '2026-03-01', receivedQty: 3 }))).toEqual([7, 10, 10])
})

test('names what somebody else sent back since the return was begun, also of one of several batches', () => {
  const offered = [line({ expire: '2026-01-01' }), line({ expire: '2026-02-01' }), line({ PLU: 'OIL' })]
  const left = lessReturned(offered, [line({ expire: '2026-02-01', receivedQty: 2.5 })])
  expect(sentBackMeanwhile([offered[0]!, offered[1]!, offered[2]!], offered, left)?.text).toBe(
    'Sent back since this return was begun:\n2.5 × Milk',
  )
  expect(sentBackMeanwhile([line({ PLU: 'OIL' })], offered, left)).toBeUndefined()
})

test('a return is known by the whole number of its invoice', () => {
  expect(credits('Credit on INV-9', 'INV-9')).toBe(true)
  expect(credits('credit on inv-9 / CN 55', 'INV-9')).toBe(true)
  expect(credits('Credit on INV-91', 'INV-9')).toBe(false)
})

it.each([
  ['Credit on INV-9', true],
  ['INV-9', false],
  [4471, false],
  [null, false],
])('the invoice %j is a return: %s', (reference, expected) => {
  expect(isCredit(reference)).toBe(expected)
})

it('takes back no more than came, also of what somebody else sends back meanwhile, and its extra costs once', async () => {
  const bought = purchasesOf(demo.world.storeOf(undefined))
  const supplier = 'S001'
  const { PLU, Description } = bought.listed(supplier)[0]!
  const costs = [{ expensesCategory: 'Fuel & Transport', price: 90, isVat: false }]
  const captured = (receivedQty: number) => ({
    items: [line({ PLU, Description, receivedQty })],
    supplierNumber: supplier,
    invoiceNumber: 'INV-9',
    otherExpenses: costs,
  })
  const number = (await dispatch('createGRV', captured(14)))!
  const back = (quantity: number) => ({
    ...captured(quantity),
    invoiceNumber: creditOn('INV-9'),
    refund: true,
    isRefund: true,
    oldGrvNumber: number,
  })

  await expect(stillReturnable(supplier, number, back(20))).rejects.toThrow(
    `Only 14 of ${Description} can still go back`,
  )
  await dispatch('saveGRV', back(2))
  await dispatch('createGRV', back(3))
  expect(await readReturnable(supplier, number)).toMatchObject({
    lines: [{ receivedQty: 9, Description2: 'Returned before: 5 of 14' }],
    otherExpenses: [],
  })
  await stillReturnable(supplier, number, back(9))
  for (const invoiceNumber of ['CN-55', 'Credit on INV-9, CN-55'])
    await expect(stillReturnable(supplier, number, { ...back(9), invoiceNumber })).rejects.toThrow('INV-9" and a space')
  await dispatch('createGRV', back(9))
  await expect(stillReturnable(supplier, number, back(1))).rejects.toThrow('has gone back already')
})
