/*
 * Runs the repeated-payment check against the demo data, with orders, deliveries and payments
 * booked through the real store actions. The first test follows one order from prepayment to
 * delivery and then tries several amounts and ways of writing the number. The second books one
 * payment and asks about the same amount on the same day and a week later.
 */
import { expect, it } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { paidBefore } from './paidBefore'
import { blankPayment, paymentToSend } from './supplierPayment'

const demo = useDemo()

it('takes what was paid for an order off the invoice that came with its goods', async () => {
  const bought = purchasesOf(demo.world.storeOf(undefined))
  const supplier = 'S001'
  const { PLU, Description } = bought.listed(supplier)[0]!
  const items = [{ plu: PLU, description: Description, qty: 10, cost: 100, selling: 150 }]
  const head = { supplier, description: 'Weekly', user: 'Chanda', delivery: '2040-01-01', approved: true }
  const { orderNum } = bought.order({ ...head, items })
  // The goods will cost 10 × 100 = 1000, so paying 600 on the order leaves 400 for the invoice
  // that comes with them.
  await dispatch('makePurchaseOrderPayment', { orderNum, PaidFrom: 'Bank Account', InclAmount: 600 })
  const GrvNum = await dispatch('createGRV', {
    items: [{ PLU, Description, receivedQty: 10, unitCost: 100, selling: 150 }],
    supplierNumber: supplier,
    invoiceNumber: 'INV-70912',
    purchaseOrder: orderNum,
  })

  // The default number lacks the "INV-" that the delivery was booked with, so the lookup has to
  // match both spellings.
  const pay = (amount: number, invoiceNumber = '70912') =>
    paidBefore({ supplier, invoiceNumber, amount, date: '2040-01-01', money: (figure) => `K ${figure}` })
  // 400 is just what is left and differs from the 600 paid before, so neither reason to ask
  // applies.
  expect(await pay(400)).toBeUndefined()
  expect((await pay(1000))?.text).toContain('K 600 was paid for invoice 70912 already')
  // Whoever has no invoice at hand types the number of the order or of the delivery.
  expect(await pay(600, `PO ${orderNum}`)).toBeDefined()
  // The delivery's number leads to the same remainder: 400 fits, 1000 doesn't.
  expect(await pay(400, `GRV ${GrvNum}`)).toBeUndefined()
  expect(await pay(1000, `GRV ${GrvNum}`)).toBeDefined()
})

// No goods came with either number, so there is no remainder to compare with. Only a numbered
// invoice then counts as payable once, whatever the day; "on account" is asked about on the same
// day only.
it.each([
  { invoiceNumber: 'on account', asks: false },
  { invoiceNumber: 'CS-11', asks: true },
])('asks about the same amount for $invoiceNumber a week later: $asks', async ({ invoiceNumber, asks }) => {
  const supplier = 'S015'
  const entry = { ...blankPayment(), date: '2026-01-02 10:00:00', amount: 300, PaidFrom: 'Petty Cash', invoiceNumber }
  // Back-dating must be allowed here, or the payment would be booked at the current minute instead
  // of on 2 January.
  const circumstances = { code: supplier, way: 'standard', rate: 1, canBackDate: true } as const
  await dispatch('makeSupplerPayment', paymentToSend(entry, circumstances))

  const payOn = (date: string) =>
    paidBefore({ supplier, invoiceNumber, amount: 300, date, money: (figure) => `K ${figure}` })
  expect(await payOn('2026-01-02')).toBeDefined()
  expect((await payOn('2026-01-09')) !== undefined).toBe(asks)
})
