import { expect, onTestFinished, test, vi } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { receivedBefore } from './receivedBefore'
import { creditOn } from './credits'

const demo = useDemo()

test.each([
  ['one of the two invoices of a delivery', 'INV 5101, INV 5102', 'INV 5102', 7, 'Received before?'],
  ['another invoice', 'INV 5101, INV 5102', 'INV 5103', 7, undefined],
  ['no invoice, on another day', 'CASH', 'cash', 7, undefined],
  ['no invoice, on the same day', 'CASH', 'cash', 0, 'Received before?'],
])('a delivery with %s', async (_case, before, invoiceNumber, days, asked) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const supplierNumber = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplierNumber)[0]!
  const items = [{ PLU, Description, receivedQty: 2, unitCost: 100, selling: 150 }]
  await dispatch('createGRV', { supplierNumber, items, invoiceNumber: before })
  vi.advanceTimersByTime(days * 24 * 60 * 60 * 1000)
  expect((await receivedBefore({ supplierNumber, items, invoiceNumber }))?.title).toBe(asked)
})

test('an invoice that is received item by item is asked about only where an item has come already', async () => {
  const supplierNumber = 'S001'
  const listed = purchasesOf(demo.world.storeOf(undefined)).listed(supplierNumber)
  const receiptOf = ({ PLU, Description }: { PLU: string; Description: string }) => ({
    supplierNumber,
    invoiceNumber: 'INV 5101',
    items: [{ PLU, Description, receivedQty: 2, unitCost: 100, selling: 150 }],
    isApart: true,
  })
  const [first, second] = listed.map(receiptOf)
  await dispatch('createGRV', first!)
  expect(await receivedBefore(second!)).toBeUndefined()
  expect((await receivedBefore(first!))?.title).toBe('Received before?')
  // A capture that isn't apart is the whole invoice, whatever its items.
  expect((await receivedBefore({ ...second!, isApart: false }))?.title).toBe('Received before?')
})

test('a delivery that goes back whole is received anew unasked, and then not once more', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const supplierNumber = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplierNumber)[0]!
  const delivery = (receivedQty: number) => {
    vi.advanceTimersByTime(60_000)
    const items = [{ PLU, Description, receivedQty, unitCost: 100, selling: 150 }]
    return { supplierNumber, items, invoiceNumber: 'INV 5101' }
  }
  const oldGrvNumber = (await dispatch('createGRV', delivery(2)))!
  const goBack = () =>
    dispatch('createGRV', { ...delivery(1), invoiceNumber: creditOn('INV 5101'), isRefund: true, oldGrvNumber })
  await goBack()
  expect((await receivedBefore(delivery(1)))?.title).toBe('Received before?')
  await goBack()
  expect(await receivedBefore(delivery(2))).toBeUndefined()
  await dispatch('createGRV', delivery(2))
  expect((await receivedBefore(delivery(2)))?.title).toBe('Received before?')
})
