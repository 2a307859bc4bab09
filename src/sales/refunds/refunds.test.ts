/*
 * Follows a refund from the sold lines to the request that is sent. Raw lines first become rows,
 * with instructions folded into the item before them; the rows then become rounded amounts. The
 * last test runs both steps against the demo service, between reading an invoice and sending its
 * refund.
 */
import { describe, expect, test } from 'vitest'
import { refundReasons } from '@/shared/refunds/refundSale'
import { useDemo } from '@/testing/demo'
import { refundAmounts, round2 } from './refundAmounts'
import { groupRefundLines, type SoldLine } from './refundLines'
import { readInvoice, sendRefund } from './requests'

/**
 * The blanks around the code are trimmed away, and the two VAT fields differ on purpose: `vat` is
 * read before `VAT`, so rows made from this item carry 2.76.
 */
const burger = { Plu: ' 100 ', Description: 'Burger', Qty: 2, Unit: 10, Discount: 2, vat: 2.76, VAT: 99 }
/**
 * Only `Qty` is replaced after grouping. `originalQty` keeps what was sold, and every share is
 * measured against it.
 */
const ticked = (item: SoldLine, Qty: number) => ({ ...groupRefundLines([item])[0]!, Qty, active: true })

describe('the rows of a refund', () => {
  test.each([
    ['the same number', { CookingNum: 7, CookingMsg: 'Cheese' }, { CookingNum: '7', CookingMsg: 'More cheese' }, 1],
    ['the same text and price', { CookingMsg: 'no ice' }, { cookingMsg: 'No Ice', Unit: 0 }, 1],
    ['the same text at another price', { CookingMsg: 'no ice' }, { CookingMsg: 'No Ice', Unit: 5 }, 2],
  ])('a nested instruction and a line behind it with %s', (_, nested, following, count) => {
    // Where a number is given it alone is the key, so 7 and '7' match in spite of their texts.
    // Without one the key is the lower-case text with the price: `m:no ice|0` for both in the
    // second case, but `m:no ice|5` for the line in the third.
    const lines = groupRefundLines([{ ...burger, instructions: [nested] }, following])
    expect(lines).toHaveLength(1)
    expect(lines[0]!.instructions).toHaveLength(count)
  })

  test('an instruction line without a unit price shares out its line price', () => {
    // The price is 9 / 2 = 4.5, since the line has neither a unit price nor a code of its own.
    const [line] = groupRefundLines([burger, { Description: 'Bacon', Qty: 2, Line: 9 }])
    expect(line).toMatchObject({ Plu: '100', uniqueKey: '100-s-0', originalVAT: 2.76 })
    expect(line!.instructions).toMatchObject([{ CookingMsg: 'Bacon', Price: 4.5, count: 2, originalCount: 2 }])
  })

  test.each([
    [
      { CookingMsg: 'Extra Cheese', Unit: 5 },
      { Description: 'Extra Cheese', Qty: 1, Unit: 5, uniqueKey: 'orphan-inst-0' },
    ],
    [{ Unit: 5 }, { Description: 'Instruction' }],
    [{ Description: 'Platter', saleline: 4, instructions: [{ Message: 'Mild' }] }, { uniqueKey: 'nop-4-0' }],
  ])('a first line without a code: %j', (item, row) => {
    // With no item before it, an instruction gets a row of its own. The platter has no code
    // either, but its nested instruction makes it an item, with `nop` in its key in place of the
    // code.
    expect(groupRefundLines([item])).toMatchObject([row])
  })
})

describe('the amounts of a refund', () => {
  test('discount, VAT and instructions go with the share that is refunded', () => {
    // Half a burger out of two is a quarter of the line: discount 2 gives 0.5, VAT 2.76 gives 0.69
    // and the cheese 3 × 0.25 = 0.75. The line is 10 × 0.5 + 0.75 - 0.5 = 5.25.
    const line = ticked({ ...burger, instructions: [{ CookingMsg: 'Cheese', Price: 3, count: 1 }] }, 0.5)
    expect(refundAmounts([line])).toMatchObject({
      items: [{ Qty: 0.5, Discount: 0.5, Line: 5.25, VAT: 0.69, instructions: [{ count: 0.25, originalCount: 1 }] }],
      subTotal: 4.56,
      vat: 0.69,
      total: 5.25,
      paidAmount: 5.25,
    })
  })

  test('no more than was sold goes out, and nothing of an unticked or negative line', () => {
    // 5 is cut to the 2 that were sold, so the line is 2 × 10 - 2 = 18. The -1 is raised to 0,
    // which drops its row like the unticked one.
    const lines = [ticked(burger, 5), ticked(burger, -1), { ...ticked(burger, 1), active: false }]
    expect(refundAmounts(lines)).toMatchObject({ items: [{ Qty: 2, Line: 18 }], total: 18 })
  })

  test.each([
    [1.005, 1.01],
    [2.675, 2.68],
    [-1.005, -1],
  ])('%d is rounded to %d', (amount, rounded) => expect(round2(amount)).toBe(rounded))
})

describe('the service', () => {
  const demo = useDemo()

  test('a wrapped invoice under other names is read, and its refund names reason and database', async () => {
    // The fields sit under `response` because the reply has no `items` at its top. A customer of 0
    // counts as absent, which is why the refund carries null.
    const response = { invNum: '77', customerID: 0, Date: '2026-01-05', Payment: 'Card', Total: '18', items: [burger] }
    demo.controls.behave({ path: 'getInvNum', reply: { response } })
    demo.controls.behave({ path: 'mobile', reply: { success: true } })
    const invoice = await readInvoice('77')
    expect(invoice.total).toBe(18)

    const lines = [ticked(invoice.items[0]!, 1)]
    const reason = refundReasons[2]!
    expect(await sendRefund(invoice, lines, reason, [])).toBeNull()
    // One burger of two takes half of the discount with it: 10 - 1 = 9.
    expect(demo.controls.requests('mobile')[0]!.body).toMatchObject({
      PC: 'mulonga_cairo',
      invoice: '77',
      customer: null,
      date: '2026-01-05',
      paymentType: 'Card',
      refundReason: '03',
      refundReasonCode: 'Damaged',
      total: 9,
      user: 'Chanda',
    })

    await sendRefund({ ...invoice, CustomerID: '1004' }, lines, reason, [])
    expect(demo.controls.requests('mobile')[1]!.body).toMatchObject({ customer: '1004' })
  })
})
