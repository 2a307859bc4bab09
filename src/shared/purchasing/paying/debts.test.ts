/*
 * Checks how much of a purchase document is still owed, given the payments, returns, other
 * invoices and balance that the demo service lists for the supplier. `readDebt` gathers these and
 * decides which belong to the document, and `stillOwed` turns the result into the amount to
 * propose. The first tests use one fixed document and vary a single list, later ones run a whole
 * purchase through the store or spread one invoice number over several deliveries. Replies and
 * sent payments must be in place before `readDebt` is called.
 */
import { expect, it, onTestFinished, test, vi } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { toDateTimeText } from '@/core/values/dates'
import { noteSentPayment } from '@/store/finance/sentForApproval'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { creditOn } from '../vouchers/credits'
import { readDebt, stillOwed, type PaidDocument } from './debts'

const demo = useDemo()
const supplier = 'S001'
const document: PaidDocument = {
  supplier,
  total: 1000,
  date: '2026-12-10 09:00:25',
  invoice: '1',
  voucher: 41,
  order: 7,
  isReceived: true,
}

/** How the document stands after what the service lists for its supplier. */
function standing({ payments = [], returns = [], invoices = [], balance = 5000 }: Record<string, unknown>) {
  // Lists that a test doesn't name are empty, so nothing else can change its sum. The balance of
  // 5000 is well above the document's total and doesn't cap the result unless a test lowers it.
  for (const [path, reply] of Object.entries({
    '/payments': payments,
    '/grvreturns': returns,
    otherInvoices: invoices,
  }))
    demo.controls.behave({ path, reply })
  demo.controls.behave({ path: 'getSupplierBalances', reply: [{ id: supplier, balance }] })
  return readDebt(document)
}

// A payment belongs to the document if its reason names the voucher or the order, or if its
// invoice number matches and its date is near enough. Numbers must match whole and in the right
// place: "GRV 411" is not voucher 41, and the 7 of a cheque is not order 7. A reason that names
// another voucher outweighs the same invoice number.
test.each([
  ['GRV 41', '1', '2026-12-10 09:00:00', true],
  ['GRV 41', '', '2026-12-12 09:00:00', true],
  // A deposit, before the goods came.
  ['Purchase order 7', '', '2026-11-20 09:00:00', true],
  ['On account', ' 1 ', '2026-12-10', true],
  // The driver was paid before the goods were entered.
  ['On account', '1', '2026-12-10 08:10:00', true],
  // It was for the invoice 1 of the last book, or paid in advance.
  ['On account', '1', '2026-12-01 09:00:00', false],
  // That one came with the same invoice.
  ['GRV 42', '1', '2026-12-12 09:00:00', false],
  ['GRV 411', '', '2026-12-12 09:00:00', false],
  ['October order, cheque 7', 'EFT 8841', '2026-12-12 09:00:00', false],
  ['PO Box 7', '11', '2026-12-12 09:00:00', false],
  ['For invoice 1', '', '2026-12-12 09:00:00', false],
])(
  'a payment for "%s" with invoice number "%s" of %s is taken off: %s',
  async (Reason, InvoiceNumber, paidOn, isForIt) => {
    // The amount comes as text and must still be counted as a number: 1000 − 400 = 600.
    const payment = { Reason, InvoiceNumber, Date: paidOn, Inclusive: '400', User: 'Chanda' }
    const debt = await standing({ payments: [payment] })
    expect(debt).toMatchObject({ paid: isForIt ? 400 : 0, isIncomplete: false })
    expect(stillOwed(debt)).toBe(isForIt ? 600 : 1000)
    // What was paid since, or under the same number, stands below, for the user to judge.
    expect(debt.entries).toHaveLength(1)
  },
)

test('what went back is known by the invoice that it credits, and other credits stand below', async () => {
  const back = { GrvNum: 50, Date: '2026-12-11 10:00:00', Amount: 150 }
  const debt = await standing({
    returns: [
      { ...back, InvNum: 'Credit on 1' },
      { ...back, InvNum: 'CN-55' },
      // It went back before these goods came.
      { ...back, GrvNum: 40, InvNum: 'Credit on 1', Date: '2026-12-09 10:00:00' },
    ],
    invoices: [
      { description: 'Wrong price on 1', Total: -90, created: '2026-12-12' },
      { description: 'Transport', Total: 60, created: '2026-12-12' },
    ],
  })
  // Of three returns of 150 only the first counts. The second doesn't name the invoice, and the
  // third is dated before the document.
  expect(debt.returned).toBe(150)
  // The newest stands first. The negative invoice of −90 shows as a credit of 90, while the
  // transport charge and the early return are not listed.
  expect(debt.entries).toMatchObject([
    { words: 'Wrong price on 1', amount: 90, isCredit: true },
    { words: 'Credit on 1', isForIt: true },
    { words: 'CN-55', amount: 150, isCredit: true, isForIt: false },
  ])
})

test('no more is proposed than the store owes the supplier in all', async () => {
  // The document alone would leave 1000, but the supplier's whole balance is the ceiling. A
  // negative balance gives 0, not a negative proposal.
  expect(stillOwed(await standing({ balance: 120 }))).toBe(120)
  expect(stillOwed(await standing({ balance: -40 }))).toBe(0)
})

test.each(['/payments', '/grvreturns', 'getSupplierBalances'])(
  'a delivery can be paid though %s fails, which is said',
  async (path) => {
    // One list fails while the delivery's own total is known, so the debt is still returned,
    // marked as incomplete.
    demo.controls.behave({ path, status: 500 })
    const debt = await readDebt(document)
    expect(debt).toMatchObject({ total: 1000, isIncomplete: true })
  },
)

it('counts a payment that waits for approval once, also when it is approved', async () => {
  const sent = { Reason: 'Purchase order 7', InvoiceNumber: '', Inclusive: 400, Date: '2026-12-01 09:00:00' }
  await noteSentPayment({ ...sent, supplier })
  // The same payment to another supplier must not be added to this one's.
  await noteSentPayment({ ...sent, supplier: 'S002' })
  const before = { ...sent, Date: '2026-11-20 09:00:00' }
  // The listed 400 is older than the one sent on December 1, so it can't be its approval. Both
  // count: 400 + 400 = 800.
  expect(await standing({ payments: [before] })).toMatchObject({ paid: 800 })
  const approved = { ...sent, Date: '2026-12-03 14:00:00' }
  // The payment of December 3 is the waiting one, now approved, and takes its place. Counting both
  // would give 1200.
  expect(await standing({ payments: [before, approved] })).toMatchObject({ paid: 800 })
})

it('proposes what is left after a deposit, a return and a payment in part', async () => {
  // Only the date is faked. Other timers keep running, so waiting code isn't held up.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const bought = purchasesOf(demo.world.storeOf(undefined))
  const { PLU, Description } = bought.listed(supplier)[0]!
  const items = [{ plu: PLU, description: Description, qty: 10, cost: 100, selling: 150 }]
  const head = { supplier, description: 'Weekly', user: 'Chanda', delivery: '2040-01-01', approved: true }
  const { orderNum } = bought.order({ ...head, items })
  const from = { PaidFrom: 'Bank Account' }
  await dispatch('makePurchaseOrderPayment', { ...from, orderNum, InclAmount: 300 })

  // Puts forty days between deposit and delivery, so the deposit has to be found by its order and
  // not by its date.
  vi.advanceTimersByTime(40 * 24 * 60 * 60_000)
  const delivery = {
    items: [{ PLU, Description, receivedQty: 9, unitCost: 100, selling: 150 }],
    supplierNumber: supplier,
    invoiceNumber: 'INV-9',
  }
  const date = toDateTimeText(new Date())
  const GrvNum = (await dispatch('createGRV', { ...delivery, purchaseOrder: orderNum }))!
  // The original voucher's number goes along with the return, which ties it to the delivery
  // whatever its invoice number says.
  const back = { ...delivery, invoiceNumber: creditOn('INV-9'), refund: true, isRefund: true, oldGrvNumber: GrvNum }
  const sendBack = (invoiceNumber: string) =>
    dispatch('createGRV', { ...back, invoiceNumber, items: [{ ...delivery.items[0]!, receivedQty: 1 }] })
  await sendBack(creditOn('INV-9'))
  // This number doesn't name the invoice, yet the return counts: two returns of one piece at 100
  // make 200.
  await sendBack('CN-55')
  await dispatch('makeGRVPayment', { ...from, grvNumber: GrvNum, InclAmount: 150 })
  const debt = await readDebt({
    ...{ supplier, date, total: 900, isReceived: true },
    ...{ voucher: GrvNum, order: orderNum, invoice: 'INV-9' },
  })
  expect(debt).toMatchObject({ paid: 450, returned: 200 })
  // Nine pieces at 100 make 900. Less 300 + 150 paid and 200 returned, 250 is left.
  expect(stillOwed(debt)).toBe(250)
})

/**
 * A delivery as the service lists it, under the shared invoice number. `more` comes last so that a
 * case can override `processed`.
 */
const came = (GrvNum: number, Amount: number, Date: string, more = {}) => ({
  GrvNum,
  Amount,
  Date,
  InvNum: 'INV-9',
  processed: 1,
  ...more,
})
/**
 * By default the reason names no document, so the invoice number alone has to lead to the right
 * delivery.
 */
const paid = (Inclusive: number, Date: string, Reason = 'On account') => ({
  Inclusive,
  Date,
  Reason,
  InvoiceNumber: 'INV-9',
})

/** GRV 41 came with goods for 577 on December 10. */
it.each([
  {
    what: 'the one before was paid',
    others: [came(40, 500, '2026-12-09')],
    payments: [paid(500, '2026-12-10')],
    left: 577,
  },
  {
    what: 'the next one was paid',
    others: [came(42, 500, '2026-12-12')],
    payments: [paid(500, '2026-12-12')],
    left: 577,
  },
  {
    what: 'all was paid with the first',
    others: [came(40, 500, '2026-12-09')],
    payments: [paid(1077, '2026-12-09')],
    left: 0,
  },
  {
    what: 'all was paid in part',
    others: [came(40, 500, '2026-12-09')],
    payments: [paid(800, '2026-12-11')],
    left: 277,
  },
  {
    what: 'each was paid in its own way',
    others: [came(40, 500, '2026-12-09')],
    payments: [paid(500, '2026-12-09', 'GRV 40'), paid(577, '2026-12-11')],
    left: 0,
  },
  {
    what: 'a part of this one was paid apart',
    others: [came(40, 500, '2026-12-09')],
    payments: [paid(500, '2026-12-10'), paid(300, '2026-12-11', 'GRV 41')],
    left: 277,
  },
  {
    what: 'the one before went back',
    others: [came(40, 500, '2026-12-09')],
    returns: [{ GrvNum: 43, InvNum: 'CN-5', Amount: 500, Date: '2026-12-09' }],
    payments: [paid(577, '2026-12-10')],
    left: 0,
  },
  {
    what: 'another is only saved',
    others: [came(40, 500, '2026-12-09', { processed: 0 })],
    payments: [paid(577, '2026-12-10')],
    left: 0,
  },
  {
    what: 'the number is always the same, and the others were paid in cash',
    others: [came(39, 108.85, '2026-12-08 10:00:00'), came(40, 108.85, '2026-12-09 10:00:00')],
    payments: [paid(109, '2026-12-08 09:30:00'), paid(109, '2026-12-09 09:30:00')],
    left: 577,
  },
  {
    what: 'the number is always the same, and this one was paid in cash too',
    others: [came(40, 108.85, '2026-12-09 10:00:00')],
    payments: [paid(109, '2026-12-09 09:30:00'), paid(577, '2026-12-10')],
    left: 0,
  },
])(
  'of an invoice in several deliveries, $left is left for one when $what',
  async ({ others, payments, left, returns = [] }) => {
    // Money under the shared number is spread over its deliveries. A payment of 800 first covers
    // the 500 of GRV 40, and the other 300 leaves 577 − 300 = 277. A payment that names its
    // voucher stays with that one.
    const replies = {
      '/payments': payments,
      '/grvreturns': returns,
      otherInvoices: [],
      '/grvs': [came(41, 577, '2026-12-10'), ...others],
    }
    for (const [path, reply] of Object.entries(replies)) demo.controls.behave({ path, reply })
    // The return's list entry doesn't say what went back. Its details name GRV 40, which then
    // takes no share, so the 577 goes to GRV 41 in full.
    demo.controls.behave({ path: /GRV\/\w+\/43$/, reply: { items: [], oldGrvNumber: 40 } })
    demo.controls.behave({ path: 'getSupplierBalances', reply: [{ id: supplier, balance: 5000 }] })
    // Without an order, only the voucher and the invoice number can tie a payment to this
    // delivery.
    const debt = await readDebt({ ...document, order: undefined, total: 577, invoice: 'INV-9' })
    expect(stillOwed(debt)).toBe(left)
    expect(debt.isIncomplete).toBe(false)
  },
)
