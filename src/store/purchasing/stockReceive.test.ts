/*
 * Runs the receiving of goods, purchase orders and e-invoices through the real store against a
 * demo shop. A test commits or dispatches as a screen would, then compares the store's getters,
 * the requests that were sent, and the shop's own records. `demo.controls.behave` bends the answer
 * to a matching request, so that failures and odd replies can be played through. A dispatch that
 * ends in a question stays unawaited until the test has answered the dialog, or both would wait
 * for each other.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { openQuestions } from '@/core/dialogs/questions'
import { toasts } from '@/core/messages/toasts'
import { hold, stopWaiting } from '@/core/navigation/waiting/holding'
import { useDemo } from '@/testing/demo'
import { confirmDialog, leaveDialog } from '@/testing/dialogs'
import { approveOneByOne } from './purchaseOrders'
import type { GrvCaptureRequest, GrvLine } from './stockReceive'
import { commit, dispatch, getters, store } from '@/store/store'

const demo = useDemo()
// All tests commit to the one imported store, and several of them expect an exact number of
// captured lines.
beforeEach(() => store.forgetStore())

const shop = () => demo.world.storeOf(undefined)
/**
 * It has to list at least three items: the test that edits an order takes its first, second and
 * third.
 */
const supplier = 'S001'

/** An item that the supplier delivers. */
function line(fields: Partial<GrvLine> = {}): GrvLine {
  // Looked up at each call, so the item comes from the shop as it stands then. Five pieces at 116
  // make the 580 by which the supplier's balance moves in the tests below.
  const { PLU, Description } = purchasesOf(shop()).listed(supplier)[0]!
  return { PLU, Description, receivedQty: 5, unitCost: 116, selling: 150, expire: null, ...fields }
}
/**
 * As `fields` comes last, a test can also take a default away: `supplierNumber: undefined` makes
 * the voucher fall back on the supplier selected in the store.
 */
const capture = (fields: Partial<GrvCaptureRequest> = {}): GrvCaptureRequest => ({
  items: [line()],
  invoiceNumber: 'INV-1',
  supplierNumber: supplier,
  ...fields,
})
const balance = () => dispatch('getSupplierBalance', supplier)

it('joins a batch that is listed already at what both are worth, and keeps other batches apart', () => {
  commit('addToReceivedItems', line({ expire: '2026-01-31', receivedQty: 2 }))
  commit('addToReceivedItems', line({ expire: '2026-02-28', receivedQty: 7 }))
  // 2 × 116 and 3 × 10 make 262 for 5 pieces, so each is worth 52.4. The joined line moves behind
  // the February batch.
  commit('addToReceivedItems', line({ expire: '2026-01-31', receivedQty: 3, unitCost: 10 }))
  expect(getters.getItemsToReceive).toMatchObject([
    { expire: '2026-02-28', receivedQty: 7 },
    { expire: '2026-01-31', receivedQty: 5, unitCost: 52.4, lineCost: 262 },
  ])

  // This line costs 116 and the listed one 52.4 by now, and it still goes: a batch isn't told by
  // its cost.
  commit('removeFromGRV', line({ expire: '2026-01-31' }))
  expect(getters.getItemsToReceive.map(({ expire }) => expire)).toEqual(['2026-02-28'])
})

it('asks before an item may be received twice, and not about another one of the same invoice', async () => {
  // A receipt apart is named by its invoice and its PLUs, not by quantities. So 6 pieces of the
  // first item count as the same delivery as 5, while the second item has a name of its own and
  // raises no question.
  const receive = (index: number, receivedQty: number) => {
    const { PLU } = purchasesOf(shop()).listed(supplier)[index]!
    return dispatch('createGRV', capture({ isApart: true, items: [line({ PLU, receivedQty })] }))
  }
  // Only the first request breaks. Nobody knows then whether the voucher was booked, which is what
  // makes sending it again doubtful.
  demo.controls.behave({ path: 'CreateGRV', breaks: true, times: 1 })
  await expect(receive(0, 5)).rejects.toThrow('may have been saved')
  await receive(1, 5)
  const corrected = receive(0, 6)
  await confirmDialog('Send it again?')
  expect(await corrected).toBeTypeOf('number')
})

// Either row carries the right order number and fails a later condition of `isOrderReceived`: the
// first one the store, the second one `processed`.
it.each([
  ['that another store has received under the same number', { processed: true, storeDB: 'mulonga_ndola' }],
  ['that is listed among the received ones, but still open', { processed: false, storeDB: 'mulonga_cairo' }],
])('receives an order %s', async (_, row) => {
  // The order has to be approved, as the service refuses to receive any other.
  const { orderNum } = purchasesOf(shop()).orders.rows.find((order) => order.approved && !order.processedDate)!
  demo.controls.behave({ path: 'purchaseOrder/', reply: [{ orderNum, ...row }] })
  expect(await dispatch('createGRV', capture({ purchaseOrder: orderNum }))).toBeTypeOf('number')
})

it.each([
  ['was deleted meanwhile', false],
  ['came on two trucks, and was received with the first one', true],
])('receives counted goods without their order, which %s, once the user agrees', async (_, isSaved) => {
  const { orders, vouchers } = purchasesOf(shop())
  const order = orders.rows.find(({ approved, processedDate }) => approved && !processedDate)!
  const first = capture({ purchaseOrder: order.orderNum, supplierNumber: order.supplier })
  // Saved while the order is still open. Its `oldGrvNumber` lets it pass `stillToReceive`
  // unchecked, so that the refusal comes from the service and `withoutOrder` gets to ask.
  const delivery = isSaved ? { ...first, oldGrvNumber: await dispatch('saveGRV', first) } : first
  if (isSaved) await dispatch('createGRV', first)
  else orders.remove(order.orderNum)
  const received = () => vouchers.rows.filter(({ processed }) => processed).length
  // Counted after the first truck was received, so that the one voucher more at the end can only
  // be this delivery.
  const before = received()

  const refused = dispatch('createGRV', delivery)
  await leaveDialog('Receive without the order?')
  // Declining yields null instead of an error, and no second request is sent. The same delivery
  // can therefore be dispatched again below.
  expect(await refused).toBeNull()
  expect(received()).toBe(before)
  const agreed = dispatch('createGRV', delivery)
  await confirmDialog('Receive without the order?')
  expect(await agreed).toBeTypeOf('number')
  expect(received()).toBe(before + 1)
})

// Both attempts are named "Import 2231943", although the second has a line more. If PLUs were part
// of the name, as with other receipts apart, it would go out without a question.
it('asks before an import may be received twice, also when another of its lines was linked meanwhile', async () => {
  const receive = (linked: number) => {
    const items = purchasesOf(shop()).listed(supplier).slice(0, linked)
    const lines = items.map(({ PLU }) => line({ PLU }))
    return dispatch(
      'createGRV',
      capture({ isApart: true, isSmartInvoiceImport: true, invoiceNumber: '2231943', items: lines }),
    )
  }
  demo.controls.behave({ path: 'CreateGRV', breaks: true, times: 1 })
  await expect(receive(1)).rejects.toThrow('may have been saved')
  const again = receive(2)
  await confirmDialog('Send it again?')
  expect(await again).toBeTypeOf('number')
})

it('receives goods into stock, owes the supplier for them, and empties the capture', async () => {
  // This is the shop's own record, whose `QTY` changes with the delivery; the next line notes the
  // quantity from before.
  const item = shop().stock.find(line().PLU)!
  const [stock, owed] = [item.QTY, await balance()]
  commit('setSelectedSupplierCode', supplier)
  commit('setItemsToReceive', [line()])

  const items = [line({ Price1: 140, Price2: 130 })]
  // Without a supplier number the voucher takes the selected supplier, which therefore must be
  // committed first. The reset that follows clears it together with the lines.
  const number = await dispatch('createGRV', capture({ supplierNumber: undefined, items }))
  expect(number).toBeTypeOf('number')
  expect(demo.controls.requests('CreateGRV')).toMatchObject([{ body: { items: [{ price1: 140, price2: 130 }] } }])
  expect(item.QTY).toBeCloseTo(stock + 5)
  expect(await balance()).toBeCloseTo(owed + 580)
  expect([getters.getItemsToReceive, getters.getSelectedSupplierCode]).toEqual([[], null])

  await dispatch('makeGRVPayment', { grvNumber: number!, PaidFrom: 'Bank Account' })
  expect(await balance()).toBeCloseTo(owed)
})

it('sends the further prices that were typed, and else those of the item', async () => {
  // The typed 80 wins over the item's 140, and `Price5` is taken from `oldLevels` because the line
  // doesn't name it.
  const items = [line({ Price1: 80, oldLevels: { Price1: 140, Price2: 0, Price5: 99.5 } })]
  await dispatch('createGRV', capture({ items }))
  const sent = { items: [{ price1: 80, price2: 0, price5: 99.5 }] }
  expect(demo.controls.requests('CreateGRV')).toMatchObject([{ body: sent }])
})

it('leaves a capture alone that the voucher is no part of', async () => {
  commit('setItemsToReceive', [line()])
  await dispatch('createGRV', capture({ isApart: true }))
  expect(getters.getItemsToReceive).toHaveLength(1)
})

// `Number` makes 0 of null and NaN of undefined, and neither is greater than 0. One such line
// holds back the whole voucher, also the good line beside it.
it.each([0, null, undefined, NaN, -1])('sends no voucher with a received quantity of %j', async (receivedQty) => {
  const created = dispatch('createGRV', capture({ items: [line(), line({ receivedQty })] }))
  await vi.waitFor(() => expect(openQuestions[0]?.question.title).toBe('Invalid Quantity'))
  openQuestions[0]!.answer({ by: 'confirm', confirmed: true, values: {} })
  expect(await created).toBeNull()
  expect(demo.controls.requests('CreateGRV')).toEqual([])
})

// A number in quotes stays a string, and a reply that names none gives 0. That still counts as
// booked: `createGRV` empties the capture unless the result is null, so a test for truthiness
// there would leave received goods listed.
it.each([
  ['"4400"', '4400'],
  [{ success: true, message: 'Created', data: 4400 }, 4400],
  [{}, 0],
  ['', 0],
  ['Saved', 0],
])('takes a voucher that is answered with %j for booked', async (reply, number) => {
  commit('setItemsToReceive', [line()])
  demo.controls.behave({ path: 'CreateGRV', reply })
  expect(await dispatch('createGRV', capture())).toBe(number)
  expect(getters.getItemsToReceive).toEqual([])
})

// The refusal is thrown on, since there is no order to go without, and the reset is never reached.
it('keeps what was captured when the voucher is refused', async () => {
  commit('setItemsToReceive', [line()])
  demo.controls.behave({ path: 'CreateGRV', status: 500 })
  await expect(dispatch('createGRV', capture())).rejects.toThrow()
  expect(getters.getItemsToReceive).toHaveLength(1)
})

// Saving accepts a quantity of 0 and owes nothing yet. It also empties the capture, so the
// expenses found afterwards were put there by `getGrvByNumber`.
it('continues a saved voucher, and names the voucher of a return in the body only', async () => {
  const owed = await balance()
  const saved = await dispatch(
    'saveGRV',
    capture({
      items: [line({ receivedQty: 0 })],
      otherExpenses: [{ expensesCategory: 'Fuel & Transport', price: 90, isVat: false }],
    }),
  )
  expect(await balance()).toBe(owed)
  expect((await dispatch('getGrvByNumber', saved)).invoiceNumber).toBe('INV-1')
  expect(getters.getOtherExpenses).toEqual([{ expensesCategory: 'Fuel & Transport', price: 90, isVat: false }])

  // `refund` alone doesn't make a return. Without `isRefund` the saved number goes into the
  // address, and that same voucher is booked.
  expect(await dispatch('createGRV', capture({ oldGrvNumber: saved, refund: true }))).toBe(saved)
  expect(await balance()).toBeCloseTo(owed + 580)

  // With `isRefund` the address names no voucher, so the service makes a new one, which takes the
  // 580 off again.
  const back = await dispatch('createGRV', capture({ oldGrvNumber: saved, isRefund: 'true', refund: true }))
  expect(demo.controls.requests('CreateGRV').at(-1)).toMatchObject({
    query: { isProcessed: 'true' },
    body: { oldGrvNumber: saved },
  })
  expect(back).not.toBe(saved)
  expect(await balance()).toBeCloseTo(owed)
})

it('takes an empty answer neither for a saved voucher without lines nor for a supplier without a currency', async () => {
  demo.controls.behave({ path: /GRV|getSupplierInfo/, reply: {} })
  await expect(dispatch('readGrv', 4)).rejects.toThrow('could not be read')
  await expect(dispatch('getSupplierInfo', supplier)).rejects.toThrow('could not be read')
})

it('receives a purchase order only once it is approved', async () => {
  commit('setSelectedSupplierCode', supplier)
  await dispatch('createPurchaseOrder', capture({ deliveryDate: '2026-03-01' }))
  const { orderNum } = purchasesOf(shop()).orders.rows[0]!
  // The order exists and hasn't been received, so `withoutOrder` passes the refusal on without
  // asking.
  await expect(dispatch('createGRV', capture({ purchaseOrder: orderNum }))).rejects.toThrow('must be approved')
  await dispatch('approvePurchaseOrder', orderNum)
  expect(await dispatch('createGRV', capture({ purchaseOrder: orderNum }))).toBeTypeOf('number')
})

it('sends the saved lines of an order with the edited ones in their place', async () => {
  const [first, second, third] = purchasesOf(shop())
    .listed(supplier)
    .map(({ PLU }) => PLU)
  const order = purchasesOf(shop()).order({
    supplier,
    description: 'Weekly',
    delivery: '2026-03-01',
    user: 'Chanda',
    items: [first, second].map((plu) => ({ plu: plu!, description: '', qty: 1, cost: 10, selling: 15 })),
  })
  const edited = [line({ PLU: third!, receivedQty: 9 }), line({ PLU: first!, receivedQty: 4 })]
  commit('setItemsToReceive', [line()])
  await dispatch('updatePurchaseOrder', {
    ordernumber: order.orderNum,
    supplier,
    responseArray: await dispatch('getItemsInPurchaseOrder', order.orderNum),
    items: edited,
    invoiceNumber: 'Weekly',
    deliveryDate: '2026-03-02',
  })
  // The first item is changed where it stands, the second goes along unedited, and the third,
  // which is new, comes last, although it was edited first.
  expect(order.items.map(({ plu, qty }) => [plu, qty])).toEqual([
    [first, 4],
    [second, 1],
    [third, 9],
  ])
  expect(getters.getItemsToReceive, 'what is captured meanwhile').toHaveLength(1)
})

// The refusal in the middle doesn't keep the third order from being sent.
it('approves order after order and names those that failed', async () => {
  const [one, two, three] = purchasesOf(shop())
    .orders.rows.filter(({ approved }) => !approved)
    .map(({ orderNum }) => orderNum)
  demo.controls.behave({ path: `approve/${two}`, status: 400, reply: { message: 'Over budget' } })
  const result = await dispatch('approveMultiplePurchaseOrders', [one!, two!, three!])
  expect(result).toEqual({ success: [one, three], failures: [{ orderNum: two, reason: 'Over budget' }] })
  expect(toasts.map(({ message }) => message)).toContain(`Some approvals failed: #${two}`)
})

it('sends no further approval once the user has stopped waiting', async () => {
  const [one, two] = purchasesOf(shop())
    .orders.rows.filter(({ approved }) => !approved)
    .map(({ orderNum }) => orderNum)
  demo.controls.behave({ path: `approve/${one}`, delay: 300 })
  const result = hold(() => approveOneByOne([one!, two!]))
  // Waiting may only stop once the first approval is under way, and its delay keeps it there.
  // Stopped earlier, it would count as not sent rather than as doubtful.
  await expect.poll(() => demo.controls.requests('approve/')).toHaveLength(1)
  stopWaiting()
  expect((await result).failures).toEqual([
    { orderNum: one, reason: expect.stringContaining('may have been saved') },
    { orderNum: two, reason: expect.stringContaining('not sent') },
  ])
  expect(demo.controls.requests('approve/')).toHaveLength(1)
})

it("links the items of a supplier's e-invoice until it can be received", async () => {
  const [invoice] = await dispatch('getIncomingZraInvoices', supplier)
  const missing = invoice!.linesToAdd[0]!
  await expect(dispatch('getZRAItemsByInvoice', { invoiceNumber: invoice!.invoiceNumber, tpin: '1' })).rejects.toThrow(
    missing.plu,
  )
  // Linking this one line has to complete the invoice, so the demo invoice may have no other line
  // without an item.
  const [linked] = (await dispatch('assignedZraProduct', {
    supplier_code: missing.plu,
    plu: line().PLU,
    supplier_id: supplier,
  }))!
  expect(linked!.linesToAdd).toEqual([])

  const items = await dispatch('getZRAItemsByInvoice', { invoiceNumber: invoice!.invoiceNumber, tpin: '1' })
  const received = items.map(({ PLU, receivedQty }) => line({ PLU, receivedQty: Number(receivedQty) }))
  await dispatch('createGRV', capture({ items: received, invoiceNumber: invoice!.invoiceNumber, isSmartInvoice: true }))
  expect((await dispatch('getIncomingZraInvoices', supplier)).map(({ invoiceNumber }) => invoiceNumber)).not.toContain(
    invoice!.invoiceNumber,
  )
})

it('an edited line takes the place of its batch, and an emptied expiry date is none', () => {
  const listed = line({ expire: '2026-01-31', receivedQty: 2 })
  commit('setItemsToReceive', [listed, line({ expire: null, receivedQty: 0.1 })])
  commit('replaceReceivedItem', { listed, edited: { ...listed, receivedQty: 5 } })
  expect(getters.getItemsToReceive.map(({ receivedQty }) => receivedQty)).toEqual([5, 0.1])
  // `listed` still says 2 where the store holds 5 by now, and is found by its batch all the same.
  // With its date emptied the line joins the one without a date; plain addition of 0.1 and 0.2
  // would give 0.30000000000000004, which the exact match refuses.
  commit('replaceReceivedItem', { listed, edited: { ...listed, expire: '', receivedQty: 0.2 } })
  expect(getters.getItemsToReceive).toMatchObject([{ receivedQty: 0.3 }])
})
