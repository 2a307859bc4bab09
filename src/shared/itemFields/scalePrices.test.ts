/*
 * Checks what reaches the scale and which warnings stay on the screen, with a mocked
 * scaleSaveProduct on window.hardwareIPC in place of the device. Both that object and the toasts
 * are shared by the tests, so they are cleared after each one.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { toasts } from '@/core/messages/toasts'
import { newStockItem } from '@/store/catalogue/stockItem'
import { useDemo } from '@/testing/demo'
import { readScaleItems, sendNewPrices, sendToScale } from './scalePrices'

const demo = useDemo()
afterEach(() => {
  // Left in place, it would give the test without a scale one after all.
  delete window.hardwareIPC
  toasts.length = 0
})

/**
 * A duration of 0 marks the notices that stay until they are removed.
 */
const lasting = () => toasts.filter(({ duration }) => duration === 0).map(({ message }) => message)

test('the scale gets the new prices of what it weighs, and what it missed is told until it is seen', async () => {
  const scaleSaveProduct = vi.fn().mockResolvedValue({ ok: true })
  window.hardwareIPC = { scaleSaveProduct }
  const [mince, steak] = await readScaleItems()
  const unweighed = demo.world.storeOf('mulonga_cairo').stock.rows.find(({ StockSetting }) => !StockSetting.Scale)!
  const changed = [mince, unweighed].map((item) => String(item!.PLU))
  await sendNewPrices((code) => changed.includes(code))
  expect(scaleSaveProduct.mock.calls.map(([{ items }]) => items)).toEqual([[mince]])
  await sendNewPrices((code) => code === String(unweighed.PLU))
  expect(scaleSaveProduct).toHaveBeenCalledOnce()

  scaleSaveProduct.mockResolvedValue({ ok: false, error: 'No scale answers on COM3' })
  // Both failures are kept under the same empty key, so the second warning replaces the first and
  // one is left.
  for (const item of [mince, steak]) await sendNewPrices((code) => code === String(item!.PLU))
  expect(lasting()).toEqual(['The scale may still sell at old prices: No scale answers on COM3'])
})

test('a workstation without a scale asks for nothing', async () => {
  await sendNewPrices(() => true)
  // The check for a scale comes before the items are read, so not even the list is requested.
  expect(demo.controls.requests('scale-items')).toEqual([])
})

test('a price that the scale did not get is told, with the reason, until it gets it', async () => {
  const scaleSaveProduct = vi.fn().mockResolvedValue({ ok: false, error: 'No scale answers on COM3' })
  window.hardwareIPC = { scaleSaveProduct }
  const item = { ...newStockItem(), Description: 'Beef Mince' }
  await sendToScale(item)
  // The notice is kept under the item's code, so a second failure replaces it instead of adding
  // another.
  await sendToScale(item)
  expect(lasting()).toEqual(['Cannot Send to Scale: Beef Mince. No scale answers on COM3'])
  scaleSaveProduct.mockResolvedValue({ ok: true })
  await sendToScale(item)
  expect(lasting()).toEqual([])
})
