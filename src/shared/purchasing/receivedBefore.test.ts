/*
 * Receives a delivery in the demo store, moves the clock on and checks whether entering the same
 * items again raises a doubt. Each row varies the earlier invoice text, the new one and the days
 * between them.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { receivedBefore } from './receivedBefore'

const demo = useDemo()

test.each([
  ['one of the two invoices of a delivery', 'INV 5101, INV 5102', 'INV 5102', 7, 'Received before?'],
  ['another invoice', 'INV 5101, INV 5102', 'INV 5103', 7, undefined],
  ['no invoice, on another day', 'CASH', 'cash', 7, undefined],
  ['no invoice, on the same day', 'CASH', 'cash', 0, 'Received before?'],
])('a delivery with %s', async (_case, before, invoiceNumber, days, asked) => {
  // Only the date is faked, so real timers behind the awaited calls keep running.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const supplierNumber = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplierNumber)[0]!
  const items = [{ PLU, Description, receivedQty: 2, unitCost: 100, selling: 150 }]
  await dispatch('createGRV', { supplierNumber, items, invoiceNumber: before })
  // Seven days put the second "CASH" delivery on another day; zero keeps it on the same one.
  vi.advanceTimersByTime(days * 24 * 60 * 60 * 1000)
  expect((await receivedBefore({ supplierNumber, items, invoiceNumber }))?.title).toBe(asked)
})
