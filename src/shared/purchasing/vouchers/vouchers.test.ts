/*
 * Follows vouchers into capture and out of it: a saved one read into lines, what comes after
 * booking, and a return that is opened again. The demo service answers the requests, while the
 * captured document lives in the shared store, so the order of commits and openings decides the
 * outcome.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { router } from '@/core/navigation/router'
import { readScaleItems } from '@/shared/itemFields/scalePrices'
import { newCapture, type GrvLine } from '@/store/purchasing/stockReceive'
import { commit, getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { answerDialog, confirmDialog, leaveDialog } from '@/testing/dialogs'
import PaymentDialog from '../paying/PaymentDialog.vue'
import { printAndPay, readSavedVoucher, returnVoucher } from './vouchers'

const demo = useDemo()
// The code under test goes to these screens by name, and the router throws for a name that it
// doesn't know.
for (const name of ['stock', 'stock-receive-items'])
  router.addRoute({ name, path: `/${name}`, component: { template: '<p />' } })
afterEach(() => void delete window.hardwareIPC)

test('a saved voucher with two rows of one item keeps its worth', async () => {
  const row = { PLU: '1', Description: 'Rice', selling: 80 }
  const items = [
    { ...row, qty: 10, InclCost: 50 },
    { ...row, qty: 2, InclCost: 0 },
  ]
  demo.controls.behave({ path: /GRV\/\w+\/7$/, reply: { invoiceNumber: 'INV-1', items } })
  const { itemsToReceive } = await readSavedVoucher(7, 1)
  // The rows cost 10 × 50 + 2 × 0 = 500, which is 41.66667 for each of 12. The line keeps 500
  // itself, since 12 × 41.66667 would give 500.00004.
  expect(itemsToReceive).toMatchObject([{ receivedQty: 12, unitCost: 41.66667, lineCost: 500 }])
})

test('the scale gets the selling prices of what came in', async () => {
  const scaleSaveProduct = vi.fn().mockResolvedValue({ ok: true })
  window.hardwareIPC = { scaleSaveProduct }
  const [mince] = await readScaleItems()
  // The number 0 skips both the print question and the payment, so no dialog needs an answer. The
  // prices are sent without being awaited, hence the waiting below.
  await printAndPay(0, { invoiceNumber: 'INV-1', items: [{ PLU: mince!.PLU } as GrvLine] })
  await vi.waitFor(() => expect(scaleSaveProduct.mock.calls[0]?.[0].items).toEqual([mince]))
})

test.each([
  // The lines of an import are linked one by one, and the screen hands over none.
  { what: 'an import', sent: { invoiceNumber: 'IMP-1' } },
  // Its order was received with another delivery, which the deposit counts for.
  { what: 'the rest of an order', sent: { invoiceNumber: 'INV-1', purchaseOrder: 7 } },
])('what is paid for $what is what the service has booked', async ({ sent }) => {
  const items = [{ PLU: '1', Description: 'Rice', qty: 10, InclCost: 50 }]
  demo.controls.behave({ path: /GRV\/\w+\/41$/, reply: { invoiceNumber: sent.invoiceNumber, items } })
  const paid = printAndPay(41, { ...sent, supplierNumber: 'S001' })
  await leaveDialog('Do you want to Print GRV?')
  await confirmDialog('Pay for GRV?')
  const { document } = await answerDialog(PaymentDialog)
  // No lines were handed over, so the total of 500 comes from the booked row, 10 × 50.
  expect(document).toMatchObject({ total: 500, invoice: sent.invoiceNumber, order: undefined })
  await paid
})

test('a return goes on as it was left, but is read anew when all of its lines were removed', async () => {
  const [rice, soap] = [{ PLU: '1' } as GrvLine, { PLU: '2' } as GrvLine]
  // Must equal the name that documentAt gives a return on this voucher, or the capture would count
  // as another document.
  const key = 'Return on GRV 7'
  commit('beginCapture', newCapture({ key }, [rice, soap]))
  // Removing one of the two lines makes the capture a changed one. An unchanged one would be reset
  // on opening.
  commit('setItemsToReceive', [soap])
  await returnVoucher('S001', 7)
  expect(getters.getItemsToReceive).toEqual([soap])
  expect(getters.getCapturedDocument.key).toBe(key)

  // Two lines were begun with and none is left, so opening the same return resets it, while
  // opening GRV 8 leaves it alone.
  commit('setItemsToReceive', [])
  // Another document asks before it takes the place of this one.
  await returnVoucher('S001', 8)
  expect(getters.getCapturedDocument.key).toBe(key)
  await returnVoucher('S001', 7)
  expect(getters.getCapturedDocument.key).not.toBe(key)
})
