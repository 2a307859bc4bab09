/*
 * Checks that sendToScale leaves one lasting notice for an item the scale did not get, and takes
 * it away once a later sending succeeds.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { toasts } from '@/core/messages/toasts'
import { newStockItem } from '@/store/catalogue/stockItem'
import { useDemo } from '@/testing/demo'
import { sendToScale } from './scale'

useDemo()
afterEach(() => void delete window.hardwareIPC)

const lasting = () => toasts.filter(({ duration }) => duration === 0).map(({ message }) => message)

test('a price that the scale did not get is told, with the reason, until it gets it', async () => {
  const scaleSaveProduct = vi.fn().mockResolvedValue({ ok: false, error: 'No scale answers on COM3' })
  // Without this function on window, sendToScale gives only its general warning and leaves no
  // lasting notice to check.
  window.hardwareIPC = { scaleSaveProduct }
  const item = { ...newStockItem(), Description: 'Beef Mince' }
  await sendToScale(item)
  await sendToScale(item)
  // Two failures, but one notice: the second replaces the first.
  expect(lasting()).toEqual(['Cannot Send to Scale: Beef Mince. No scale answers on COM3'])
  scaleSaveProduct.mockResolvedValue({ ok: true })
  await sendToScale(item)
  expect(lasting()).toEqual([])
})
