/*
 * Checks how much of a delivery can still go back to its supplier. The first tests take plain
 * values: lines less what was returned, and the texts that tie a return to its delivery. The later
 * ones receive and return goods through the demo store, or fake the service's replies, and then
 * read what is left. A return is tied to its delivery by its record where that names one, and
 * otherwise by its reference.
 */
import { expect, it, test } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { started } from '@/shared/capture/lines/lines'
import type { GrvLine, OtherGrvExpense } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { creditOn, credits, deliveryIn, isCredit, savedCredit } from './credits'
import { lessReturned, readReturnable, readReturnableOn, refuseExcess, stillToReturn } from './returns'

const demo = useDemo()
/**
 * Ten of MILK unless a test says otherwise, so the expected quantities below count down from 10.
 */
const line = (fields: Partial<GrvLine>) =>
  started({ PLU: 'MILK', Description: 'Milk', receivedQty: 10, unitCost: 5, selling: 8, ...fields }, 2)

// Returning 14 of the February batch uses up its 10 and takes 4 from January, leaving 6. Lines
// with nothing left drop out, which is why that result has one entry. A batch that wasn't
// delivered is taken from the first line of the item.
test('what went back comes off its own batch first, and off the others only when that one is used up', () => {
  const delivered = [line({ expire: '2026-01-01' }), line({ expire: '2026-02-01' }), line({ PLU: 'OIL' })]
  const left = (...returned: GrvLine[]) => lessReturned(delivered, returned).map(({ receivedQty }) => receivedQty)
  expect(left(line({ expire: '2026-02-01', receivedQty: 0.1 }))).toEqual([10, 9.9, 10])
  expect(left(line({ expire: '2026-02-01', receivedQty: 14 }), line({ PLU: 'OIL' }))).toEqual([6])
  expect(left(line({ expire: '2026-03-01', receivedQty: 3 }))).toEqual([7, 10, 10])
})

test("a saved return is known by the number of its delivery, with the supplier's own behind it", () => {
  const delivery = { grvNumber: 41, invoiceNumber: 'INV-9' }
  const saved = savedCredit('CN-55', creditOn('INV-9'), delivery)
  expect(saved).toBe('Credit on INV-9, GRV 41, CN-55')
  // Equal parts are kept once, so an untouched proposal doesn't stand behind itself, and saving
  // again changes nothing.
  expect(savedCredit(creditOn('INV-9'), creditOn('INV-9'), delivery)).toBe('Credit on INV-9, GRV 41')
  expect(savedCredit(saved, saved, delivery)).toBe(saved)
  // With a delivery at hand the number so far is ignored, so CN-56 replaces CN-55 instead of
  // following it.
  expect(savedCredit('CN-56', saved, delivery)).toBe('Credit on INV-9, GRV 41, CN-56')
})

// The mark at the start and the GRV number are enough to recognise it; the invoice between them
// may be missing.
test('a saved return stays one though its delivery had no invoice number', () => {
  const saved = savedCredit(creditOn(''), creditOn(''), { grvNumber: 41, invoiceNumber: '' })
  expect([isCredit(saved), deliveryIn(saved)]).toEqual([true, '41'])
})

// A named GRV settles it, and its digits must match as a whole, so 411 isn't 41. Without one the
// invoice decides, in any case of letters, and it must end there or at a comma: INV-91 isn't
// INV-9.
test.each([
  ['Credit on INV-9, GRV 41, CN-55', true],
  ['Credit on INV-9, GRV 42', false],
  ['Credit on INV-9, GRV 411', false],
  ['credit on inv-9 ', true],
  ['Credit on INV-9, CN-55', true],
  ['Credit on INV-91', false],
])('under the number "%s" goods went back of GRV 41: %s', (reference, expected) => {
  expect(credits(reference, { grvNumber: 41, invoiceNumber: 'INV-9' })).toBe(expected)
})

// References may arrive as numbers or null, which must give false instead of failing.
it.each([
  ['Credit on INV-9', true],
  ['INV-9', false],
  [4471, false],
  [null, false],
])('the invoice %j is a return: %s', (reference, expected) => {
  expect(isCredit(reference)).toBe(expected)
})

it('takes back no more than is left, whatever number stands on the returns before', async () => {
  const supplier = 'S001'
  const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplier)[0]!
  const captured = (receivedQty: number, otherExpenses: OtherGrvExpense[] = []) => ({
    items: [line({ PLU, Description, receivedQty })],
    supplierNumber: supplier,
    invoiceNumber: 'INV-9',
    otherExpenses,
  })
  const receive = async () =>
    (await dispatch('createGRV', captured(14, [{ expensesCategory: 'Fuel & Transport', price: 90, isVat: false }])))!
  // Both came with one invoice.
  const [number, other] = [await receive(), await receive()]
  // The old number names the delivery in the record, so even a return under "CN-55" can be traced
  // to it.
  const sendBack = (quantity: number, invoiceNumber: string) =>
    dispatch('createGRV', { ...captured(quantity), invoiceNumber, refund: true, isRefund: true, oldGrvNumber: number })

  const opened = await readReturnable(supplier, number)
  // `opened` is what the screen would hold: 14 left, so 20 are refused, and checking it again
  // passes while nothing else has gone back.
  expect(() => refuseExcess(captured(20).items, opened)).toThrow(`Only 14 of ${Description} can still go back`)
  await stillToReturn(supplier, opened)
  await sendBack(3, creditOn('INV-9'))
  await sendBack(2, 'CN-55')
  // The 5 sent back since then make `opened` out of date, so it has to be read anew before goods
  // can go.
  await expect(stillToReturn(supplier, opened)).rejects.toThrow('Goods went back to this supplier meanwhile')

  const left = await readReturnable(supplier, number)
  expect(left.lines).toMatchObject([{ receivedQty: 9, Description2: 'Returned before: 5 of 14' }])
  await stillToReturn(supplier, left)
  // The other delivery has the same invoice number but keeps its 14, because the records of the
  // returns name the first one.
  expect((await readReturnable(supplier, other)).lines).toMatchObject([{ receivedQty: 14 }])
  await sendBack(9, 'CN-56')
  // 3 + 2 + 9 make up the 14, so even a single one is too many now.
  const empty = await readReturnable(supplier, number)
  expect(() => refuseExcess(captured(1).items, empty)).toThrow('has gone back already')
})

// "INV-9CN-5" and "INV-90" both begin with "INV-9", so the text alone can't tell these returns
// apart. The records must: 10 − 4 leaves 6 of the first delivery, and 10 − 1 leaves 9 of the
// other.
it.each(['Credit on INV-9, CN-5', 'Credit on INV-9 CN-5', 'Credit on INV-9CN-5', 'Credit on INV-9'])(
  'knows by its record what went back under "%s", and leaves out what went back of INV-90',
  async (invoiceNumber) => {
    const supplier = 'S001'
    const { PLU, Description } = purchasesOf(demo.world.storeOf(undefined)).listed(supplier)[0]!
    const captured = { items: [line({ PLU, Description })], supplierNumber: supplier }
    const receive = async (invoice: string) => (await dispatch('createGRV', { ...captured, invoiceNumber: invoice }))!
    const [number, other] = [await receive('INV-9'), await receive('INV-90')]
    const sendBack = (receivedQty: number, from: number | string, credit: string) => {
      const back = { refund: true, isRefund: true, oldGrvNumber: from, invoiceNumber: credit }
      return dispatch('createGRV', { ...captured, ...back, items: [line({ PLU, Description, receivedQty })] })
    }
    const opened = await readReturnable(supplier, number)
    await sendBack(4, number, invoiceNumber)
    await sendBack(1, other, creditOn('INV-90'))
    await expect(stillToReturn(supplier, opened)).rejects.toThrow('Goods went back to this supplier meanwhile')
    expect((await readReturnable(supplier, number)).lines).toMatchObject([{ receivedQty: 6 }])
    expect((await readReturnable(supplier, other)).lines).toMatchObject([{ receivedQty: 9 }])
  },
)

// Of 10 delivered, three returns of 3 count and 1 is left. These are 42, 46 and 47; 40 has a lower
// number than the delivery, 43 is for another invoice, and neither the number nor the record of 44
// leads to GRV 41.
it("knows a return by its number where the service doesn't name its delivery", async () => {
  const voucher = { items: [{ PLU: 'MILK', Description: 'Milk', qty: 10, InclCost: 5 }], otherExpenses: [] }
  const back = { ...voucher, items: [{ ...voucher.items[0]!, qty: 3 }] }
  const returns = {
    40: 'Credit on INV-9',
    42: 'Credit on INV-9',
    43: 'Credit on INV-91',
    44: 'CN-55',
    46: 'Credit on INV-9, GRV 41',
    47: 'Credit on INV-9, CN-5',
  }
  const rows = Object.entries(returns).map(([GrvNum, InvNum]) => ({ GrvNum: Number(GrvNum), InvNum, Amount: 20 }))
  demo.controls.behave({ path: '/grvreturns', reply: rows })
  for (const { GrvNum, InvNum } of rows)
    demo.controls.behave({ path: new RegExp(`GRV/\\w+/${GrvNum}$`), reply: { ...back, invoiceNumber: InvNum } })
  // It was saved as GRV 45, and finalised under a new number.
  demo.controls.behave({ path: /GRV\/\w+\/46$/, reply: { ...back, oldGrvNumber: 45 } })
  demo.controls.behave({ path: /GRV\/\w+\/41$/, reply: { ...voucher, invoiceNumber: 'INV-9' } })
  expect((await readReturnable('S001', 41)).lines).toMatchObject([{ receivedQty: 1 }])
})

// The saved return is GRV 43, so 44 came later and INV-9 leaves just 41. "CASH" fits both 40 and
// 42, and without a GRV number in the text neither is picked.
test.each([
  ['Credit on INV-9', 41],
  ['Credit on CASH', undefined],
  ['Credit on CASH, GRV 40', 40],
])('a return that was saved under "%s" is of GRV %s', async (credit, expected) => {
  const deliveries = { 40: 'CASH', 41: 'INV-9', 42: 'CASH', 44: 'INV-9' }
  const reply = Object.entries(deliveries).map(([GrvNum, InvNum]) => ({ GrvNum: Number(GrvNum), InvNum, processed: 1 }))
  demo.controls.behave({ path: '/grvs', reply })
  demo.controls.behave({ path: /GRV\/\w+\/4\d$/, reply: { invoiceNumber: 'INV-9', items: [], otherExpenses: [] } })
  const returnable = await readReturnableOn('S001', { savedGrv: '43', credit })
  // An unresolved delivery stays undefined, while a found number is compared as a number even if
  // it came as a text.
  expect(returnable && Number(returnable.grvNumber)).toBe(expected)
})
