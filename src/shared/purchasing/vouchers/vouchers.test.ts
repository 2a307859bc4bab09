import { afterEach, expect, test, vi } from 'vitest'
import { router } from '@/core/navigation/router'
import { readScaleItems } from '@/shared/itemFields/scalePrices'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { useDemo } from '@/testing/demo'
import { printAndPay, readSavedVoucher } from './vouchers'

const demo = useDemo()
router.addRoute({ name: 'stock', path: '/stock', component: { template: '<p />' } })
afterEach(() => void delete window.hardwareIPC)

test('a saved voucher with two rows of one item keeps its worth', async () => {
  const row = { PLU: '1', Description: 'Rice', selling: 80 }
  const items = [
    { ...row, qty: 10, InclCost: 50 },
    { ...row, qty: 2, InclCost: 0 },
  ]
  demo.controls.behave({ path: /GRV\/\w+\/7$/, reply: { invoiceNumber: 'INV-1', items } })
  const { itemsToReceive } = await readSavedVoucher(7)
  expect(itemsToReceive).toMatchObject([{ receivedQty: 12, unitCost: 41.66667, lineCost: 500 }])
})

test('the scale gets the selling prices of what came in', async () => {
  const scaleSaveProduct = vi.fn().mockResolvedValue({ ok: true })
  window.hardwareIPC = { scaleSaveProduct }
  const [mince] = await readScaleItems()
  await printAndPay(0, { invoiceNumber: 'INV-1', items: [{ PLU: mince!.PLU } as GrvLine] })
  await vi.waitFor(() => expect(scaleSaveProduct.mock.calls[0]?.[0].items).toEqual([mince]))
})
