import { addDays } from 'date-fns'
import { expect, it, onTestFinished, test, vi } from 'vitest'
import { orderRow } from '@demo/purchasing/purchaseOrders'
import { purchasesOf, type Order } from '@demo/purchasing/purchases.data'
import { toDateText, toDateTimeText } from '@/core/values/dates'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { readInvoicePayments, readOrderDebt, readVoucherDebt, stillOwed } from './debts'
import { creditOn, creditOnVoucher } from '../vouchers/credits'
import { everyVoucher } from '../requests'
import { readReturnable } from '../vouchers/returns'

const demo = useDemo()
const request = { PaidFrom: 'Bank Account', InclAmount: 50, linked: true, pettyCash: true }
const standard = {
  PaidFrom: 'Bank Account',
  InclAmount: 50,
  date: toDateTimeText(new Date()),
  Store: true,
  hasVat: false,
  SupPayment: true,
  Expense: null,
}

const unpaid = (supplier: string) =>
  purchasesOf(demo.world.storeOf(undefined))
    .vouchers.where({ supplier })
    .filter(({ processed, paid, returns }) => processed && !paid && !returns)

it.each([
  [', ', ''],
  [' ', ''],
  ['/', 'INV'],
])('names a payment that was made for several invoices together, parted by "%s"', async (between, leftOut) => {
  const supplier = 'S001'
  const [one, other] = unpaid(supplier)
  const invoiceNumber = `${one!.InvNum}${between}${other!.InvNum.replace(leftOut, '')}`
  await dispatch('makeSupplerPayment', { ...standard, SupID: supplier, invoiceNumber })
  for (const { GrvNum } of [one!, other!]) {
    const { paid, unclear } = await readVoucherDebt({ GrvNum, supplier })
    expect([paid, unclear]).toMatchObject([0, [{ InvoiceNumber: invoiceNumber, Inclusive: 50 }]])
  }
})

it.each([
  ['names the invoice in its words alone', (invoice: string) => `December, ${invoice}`, false],
  ['names no document', () => 'December', true],
])('shows a payment that %s, and takes nothing off for it', async (_, wordsOn, isForAny) => {
  const [one, other] = unpaid('S001')
  const reference = { invoiceNumber: 'EFT 8841', Reason: wordsOn(one!.InvNum) }
  await dispatch('makeSupplerPayment', { ...standard, SupID: 'S001', ...reference })
  const payment = { InvoiceNumber: 'EFT 8841', Inclusive: 50 }
  expect(await readVoucherDebt({ GrvNum: one!.GrvNum, supplier: 'S001' })).toMatchObject({
    paid: 0,
    unclear: [payment],
  })
  expect(await readVoucherDebt({ GrvNum: other!.GrvNum, supplier: 'S001' })).toMatchObject({
    paid: 0,
    unclear: isForAny ? [payment] : [],
  })
})

it('leaves out what was paid for an invoice that came without goods', async () => {
  const freight = { description: 'Freight FR-9', total: '50', expenseType: 'Fuel & Transport', supplier: 'S001' }
  await dispatch('CreateOtherInvoice', freight)
  await dispatch('makeSupplerPayment', { ...standard, SupID: 'S001', invoiceNumber: 'FR-9', Reason: 'Freight' })
  const [{ GrvNum } = {}] = unpaid('S001')
  expect(await readVoucherDebt({ GrvNum: GrvNum!, supplier: 'S001' })).toMatchObject({ paid: 0, unclear: [] })
})

it('shows a credit note without goods that was entered for the invoice', async () => {
  const [one, other] = unpaid('S001')
  const description = `CN-11 wrong price ${one!.InvNum}`
  for (const total of ['-245.5', '90'])
    await dispatch('CreateOtherInvoice', { supplier: 'S001', description, total, expenseType: 'Packaging' })
  const unclearFor = async ({ GrvNum }: typeof one & {}) =>
    (await readVoucherDebt({ GrvNum, supplier: 'S001' })).unclear
  expect(await unclearFor(one!)).toMatchObject([{ Reason: description, Inclusive: 245.5, isCredit: true }])
  expect(await unclearFor(other!)).toEqual([])
})

it('takes off a cheque that is dated for a day to come', async () => {
  const { vouchers } = purchasesOf(demo.world.storeOf(undefined))
  const supplier = 'S001'
  const { GrvNum, InvNum } = vouchers.where({ supplier }).find(({ processed, paid }) => processed && !paid)!
  await dispatch('makeSupplerPayment', {
    ...standard,
    date: `${toDateText(addDays(new Date(), 5))} 09:00:00`,
    SupID: supplier,
    invoiceNumber: InvNum,
  })
  expect(await readVoucherDebt({ GrvNum, supplier })).toMatchObject({ paid: 50 })
})

it('proposes what is left after prepayment, return and payment in part', async () => {
  const bought = purchasesOf(demo.world.storeOf(undefined))
  const supplier = 'S001'
  const { PLU, Description } = bought.listed(supplier)[0]!
  const order = bought.order({
    supplier,
    description: 'Weekly',
    user: 'Chanda',
    delivery: '2040-01-01',
    approved: true,
    items: [{ plu: PLU, description: Description, qty: 10, cost: 100, selling: 150 }],
  })
  const row = async () => (await dispatch('getPurchaseOrdersBySupplier', supplier)).find(isOrder)!
  const isOrder = ({ orderNum }: { orderNum: number }) => orderNum === order.orderNum
  await dispatch('makePurchaseOrderPayment', { orderNum: order.orderNum, PaidFrom: 'Bank Account', InclAmount: 300 })
  const beforeDelivery = await row()
  expect(stillOwed(await readOrderDebt(beforeDelivery, supplier))).toBe(700)

  const delivery = {
    items: [{ PLU, Description, receivedQty: 9, unitCost: 100, selling: 150 }],
    supplierNumber: supplier,
    invoiceNumber: 'INV-9',
  }
  const GrvNum = (await dispatch('createGRV', { ...delivery, purchaseOrder: order.orderNum }))!
  const back = { ...delivery, invoiceNumber: creditOn('INV-9'), refund: true, isRefund: true, oldGrvNumber: GrvNum }
  await dispatch('createGRV', { ...back, items: [{ ...delivery.items[0]!, receivedQty: 2 }] })
  const voucher = { GrvNum, supplier }
  const debt = await readVoucherDebt(voucher)
  expect(debt).toMatchObject({ total: 900, paid: 300, returned: 200 })
  expect(stillOwed(debt)).toBe(400)

  await dispatch('makeGRVPayment', { grvNumber: GrvNum, PaidFrom: 'Bank Account', InclAmount: 150 })
  expect(stillOwed(await readVoucherDebt(voucher))).toBe(250)
  // The order, of which one piece never came, offers the same rest, not its own total once more.
  const received = await readOrderDebt(await row(), supplier)
  expect(received).toMatchObject({ total: 900, paid: 450, returned: 200 })
  expect(stillOwed(received)).toBe(250)
  // So does a list that was read before the goods came.
  expect(await readOrderDebt(beforeDelivery, supplier)).toEqual(received)
  // More than the account owes is never proposed, whatever the payments say that they were for.
  expect(stillOwed({ total: 900, paid: 0, returned: 0, balance: 120 })).toBe(120)
  expect(stillOwed({ total: 900, paid: 950, returned: 0, balance: Infinity })).toBe(0)
})

it('takes nothing off a delivery for what went back before it came with the same invoice', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const supplier = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplier)[0]!
  const capture = async (receivedQty: number, oldGrvNumber?: number | string) => {
    vi.advanceTimersByTime(60_000)
    const items = [{ PLU, Description, receivedQty, unitCost: 100, selling: 150 }]
    const kind = oldGrvNumber
      ? { invoiceNumber: creditOn('INV-9'), refund: true, isRefund: true, oldGrvNumber }
      : { invoiceNumber: 'INV-9' }
    return (await dispatch('createGRV', { supplierNumber: supplier, items, ...kind }))!
  }
  const wrong = await capture(12)
  await capture(12, wrong)
  const right = await capture(10)
  await capture(1, right)

  expect(stillOwed(await readVoucherDebt({ GrvNum: wrong, supplier }))).toBe(0)
  expect(await readVoucherDebt({ GrvNum: right, supplier })).toMatchObject({ total: 1000, returned: 100 })
  expect((await readReturnable(supplier, right)).lines).toMatchObject([{ receivedQty: 9 }])
})

it('takes what went back off its own delivery, though another came with the same invoice', async () => {
  const supplier = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplier)[0]!
  const capture = async (receivedQty: number, kind = {}) => {
    const items = [{ PLU, Description, receivedQty, unitCost: 100, selling: 150 }]
    return (await dispatch('createGRV', { supplierNumber: supplier, invoiceNumber: 'CASH', items, ...kind }))!
  }
  const first = await capture(10)
  const second = await capture(15)
  const invoiceNumber = creditOnVoucher(first, 'CASH', await everyVoucher(supplier))
  await capture(5, { invoiceNumber, refund: true, isRefund: true, oldGrvNumber: first })

  expect(stillOwed(await readVoucherDebt({ GrvNum: first, supplier }))).toBe(500)
  expect(stillOwed(await readVoucherDebt({ GrvNum: second, supplier }))).toBe(1500)
  expect((await readReturnable(supplier, second)).lines).toMatchObject([{ receivedQty: 15 }])
})

it('counts what was paid for goods that went back when they are received anew with the same invoice', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const supplier = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplier)[0]!
  const capture = async (receivedQty: number, kind = {}) => {
    vi.advanceTimersByTime(60_000)
    const items = [{ PLU, Description, receivedQty, unitCost: 100, selling: 150 }]
    return (await dispatch('createGRV', { supplierNumber: supplier, invoiceNumber: 'INV-9', items, ...kind }))!
  }
  const pay = (grvNumber: number | string, InclAmount: number) =>
    dispatch('makeGRVPayment', { grvNumber, PaidFrom: 'Bank Account', InclAmount })
  const owed = async (GrvNum: number | string) => stillOwed(await readVoucherDebt({ GrvNum, supplier }))

  const wrong = await capture(10)
  await pay(wrong, 1000)
  await capture(10, { invoiceNumber: creditOn('INV-9'), refund: true, isRefund: true, oldGrvNumber: wrong })
  const right = await capture(12)
  expect(await owed(right)).toBe(200)
  await pay(right, 200)
  expect(await owed(right)).toBe(0)

  // What came on the second truck is owed besides.
  const rest = await capture(3)
  expect(await owed(rest)).toBe(300)
  expect(await owed(right)).toBe(0)
})

it('takes what was paid for an invoice off its deliveries in their order, once', async () => {
  const supplier = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplier)[0]!
  const capture = async (receivedQty: number) => {
    const items = [{ PLU, Description, receivedQty, unitCost: 100, selling: 150 }]
    return (await dispatch('createGRV', { supplierNumber: supplier, invoiceNumber: 'INV-9', items }))!
  }
  const pay = (InclAmount: number) =>
    dispatch('makeSupplerPayment', { ...standard, InclAmount, SupID: supplier, invoiceNumber: 'INV-9' })
  const owed = async (...vouchers: (number | string)[]) =>
    Promise.all(vouchers.map(async (GrvNum) => stillOwed(await readVoucherDebt({ GrvNum, supplier }))))

  const first = await capture(6)
  await pay(600)
  const second = await capture(4)
  expect(await owed(first, second)).toEqual([0, 400])
  expect(await readVoucherDebt({ GrvNum: second, supplier })).toMatchObject({ paid: 0 })
  await pay(150)
  expect(await owed(first, second)).toEqual([0, 250])
})

it('takes what was paid for an invoice off the orders that came with it in their order, once', async () => {
  const bought = purchasesOf(demo.world.storeOf(undefined))
  const supplier = 'S001'
  const { PLU, Description } = bought.listed(supplier)[0]!
  const receive = async (receivedQty: number) => {
    const items = [{ plu: PLU, description: Description, qty: receivedQty, cost: 100, selling: 150 }]
    const order = { supplier, description: '', user: 'Chanda', delivery: '2040-01-01', approved: true, items }
    const { orderNum } = bought.order(order)
    const line = { PLU, Description, receivedQty, unitCost: 100, selling: 150 }
    const voucher = { supplierNumber: supplier, invoiceNumber: 'INV-9', purchaseOrder: orderNum, items: [line] }
    await dispatch('createGRV', voucher)
    return orderNum
  }
  const orders = [await receive(6), await receive(4)]
  const payment = { ...standard, InclAmount: 600, SupID: supplier, invoiceNumber: 'INV-9' }
  await dispatch('makeSupplerPayment', payment)
  const listed = await dispatch('getPurchaseOrdersBySupplier', supplier)
  const rows = orders.map((number) => listed.find(({ orderNum }) => orderNum === number)!)
  const debts = await Promise.all(rows.map((row) => readOrderDebt(row, supplier)))
  expect(debts.map(stillOwed)).toEqual([0, 400])
})

test.each([
  ['by its number', (grvNumber: number) => dispatch('makeGRVPayment', { ...request, grvNumber })],
  [
    "by the supplier's invoice",
    (_number: number, SupID: string, invoiceNumber: string) =>
      dispatch('makeSupplerPayment', { ...standard, ...request, SupID, invoiceNumber }),
  ],
])('takes a payment that waits for approval off what a voucher owes, once: %s', async (_how, ask) => {
  const store = demo.world.storeOf(undefined)
  store.table('pettyCashLinks', () => [{ id: '102' }])
  const { GrvNum, supplier, InvNum } = purchasesOf(store).vouchers.rows.find(
    ({ paid, processed, returns }) => processed && !paid && !returns,
  )!
  const debt = async () => readVoucherDebt({ GrvNum, supplier })
  const before = stillOwed(await debt())
  await ask(GrvNum, supplier, InvNum)
  expect(await debt()).toMatchObject({ requested: 50 })
  expect(stillOwed(await debt())).toBeCloseTo(before - 50)

  await dispatch('makeGRVPayment', { grvNumber: GrvNum, PaidFrom: 'Bank Account', InclAmount: 50 })
  expect(await debt()).toMatchObject({ requested: 0 })
  expect(stillOwed(await debt())).toBeCloseTo(before - 50)
})

it('proposes nothing for an old order whose delivery was paid', async () => {
  const store = demo.world.storeOf(undefined)
  const { orders, vouchers } = purchasesOf(store)
  const isPaid = ({ supplier, processedDate }: Order) =>
    vouchers.where({ supplier }).some(({ date, paid }) => date === processedDate && paid > 0)
  const order = orders.rows.find(isPaid)!
  expect(stillOwed(await readOrderDebt(orderRow(store, order), order.supplier))).toBe(0)
})

it("knows what the supplier charged on the voucher's invoice besides the goods", async () => {
  const supplier = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplier)[0]!
  const transport = { expensesCategory: 'Fuel & Transport', price: 60, isVat: false }
  const GrvNum = (await dispatch('createGRV', {
    items: [{ PLU, Description, receivedQty: 10, unitCost: 100, selling: 150 }],
    supplierNumber: supplier,
    invoiceNumber: 'INV-70913',
    otherExpenses: [
      { ...transport, supplier },
      { ...transport, supplier: null, price: 15 },
      { ...transport, supplier: 'S002' },
    ],
  }))!
  expect(await readVoucherDebt({ GrvNum, supplier })).toMatchObject({ total: 1000, expenses: 75 })

  await dispatch('makeGRVPayment', { grvNumber: GrvNum, PaidFrom: 'Bank Account', InclAmount: 1000 })
  expect(await readInvoicePayments(supplier, '70913')).toMatchObject({ left: 75 })
})

it.each([
  ['Transport', 60, 1000],
  // It names the delivery.
  ['GRV 1', 60, 940],
  ['First part', 50, 950],
])('takes "%s" of %i for an invoice with transport off the goods, which leaves %i', async (words, InclAmount, left) => {
  const supplier = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplier)[0]!
  const GrvNum = (await dispatch('createGRV', {
    items: [{ PLU, Description, receivedQty: 10, unitCost: 100, selling: 150 }],
    supplierNumber: supplier,
    invoiceNumber: 'INV-70915',
  }))!
  const transport = { description: 'Transport INV 70915', total: '60', expenseType: 'Fuel & Transport' }
  await dispatch('CreateOtherInvoice', { ...transport, supplier })
  const Reason = words.replace('GRV 1', `GRV ${GrvNum}`)
  const payment = { ...standard, SupID: supplier, invoiceNumber: 'INV-70915', Reason, InclAmount }
  await dispatch('makeSupplerPayment', payment)
  expect(stillOwed(await readVoucherDebt({ GrvNum, supplier }))).toBe(left)
})

it('owes no transport that went back with the goods', async () => {
  const supplier = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplier)[0]!
  const delivery = {
    items: [{ PLU, Description, receivedQty: 10, unitCost: 100, selling: 150 }],
    supplierNumber: supplier,
    otherExpenses: [{ expensesCategory: 'Fuel & Transport', price: 60, isVat: false, supplier }],
  }
  const GrvNum = (await dispatch('createGRV', { ...delivery, invoiceNumber: 'INV-70914' }))!
  const credit = { invoiceNumber: creditOn('INV-70914'), refund: true, isRefund: true, oldGrvNumber: GrvNum }
  const [line] = delivery.items
  await dispatch('createGRV', { ...delivery, ...credit, items: [{ ...line!, receivedQty: 4 }], otherExpenses: [] })
  expect(await readVoucherDebt({ GrvNum, supplier })).toMatchObject({ returned: 400, expenses: 60 })
  await dispatch('createGRV', { ...delivery, ...credit, items: [{ ...line!, receivedQty: 6 }] })
  expect(await readVoucherDebt({ GrvNum, supplier })).toMatchObject({ returned: 1000, expenses: 0 })
  expect(await readInvoicePayments(supplier, '70914')).toMatchObject({ left: 0 })
})
