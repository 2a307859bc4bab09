import { afterEach, expect, test, vi } from 'vitest'
import { toasts } from '@/core/messages/toasts'
import { useDemo } from '@/testing/demo'
import { readScaleItems, sendNewPrices } from './scalePrices'

const demo = useDemo()
afterEach(() => void delete window.hardwareIPC)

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
  for (const item of [mince, steak]) await sendNewPrices((code) => code === String(item!.PLU))
  expect(lasting()).toEqual(['The scale may still sell at old prices: No scale answers on COM3'])
})

test('a workstation without a scale asks for nothing', async () => {
  await sendNewPrices(() => true)
  expect(demo.controls.requests('scale-items')).toEqual([])
})
