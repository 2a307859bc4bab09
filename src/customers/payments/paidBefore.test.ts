/*
 * Checks two searches through a customer's payments: paidBefore, which asks about an amount that
 * may have been entered twice, and paidSince, which looks for an invoice number in the words of
 * later payments. The two tables set the reply of the payments address themselves. The test
 * between them books a payment through the store instead, because its match depends on the safe
 * that the money went into.
 */
import { expect, test } from 'vitest'
import { currentDate } from '@/store/session/root'
import { dispatch, getters } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { paidBefore, paidSince } from './paidBefore'

const { controls } = useDemo()
const payment = { customer: '1001', amount: 500, money: 'K 500', day: '2026-12-10' }

// The new payment is dated 10 December. A single match is asked about although it is two days off,
// but 8 and 9 December make two matches with none on the day itself, so no question follows.
test.each([
  ['once, two days earlier', ['2026-12-08'], true],
  ['on each of the last days', ['2026-12-08', '2026-12-09'], false],
  ['on each of the last days, and on this one', ['2026-12-09', '2026-12-10'], true],
])('the same amount that was paid %s', async (_, days, isAskedAbout) => {
  const reply = days.map((day) => ({ amount: 500, description: 'Bread', User: 'Chanda', Date: `${day} 09:00:00` }))
  controls.behave({ path: 'debtor/mulonga_cairo/Payments', reply })
  expect(Boolean(await paidBefore(payment))).toBe(isAskedAbout)
})

test('the same kwacha on a dollar account, after a new rate', async () => {
  // The getter below finds the dollar only once the currencies are loaded.
  await dispatch('requireCurrencies')
  const dollar = getters.getCurrencyBySymbol('$')!
  // PaidFrom matters here: the safe is later found by this name, and its movements are searched
  // for the sum.
  const paid = { debId: '1007', PayedAmount: '2685', Des: 'October', PaidFrom: 'Bank Account', datPay: currentDate() }
  await dispatch('makeDebtorPayment', { ...paid, Cashier: false })
  // Only the amount in dollars depends on the rate; what was received stays the same in kwacha.
  const before = (received: number, rate: number) =>
    paidBefore({ customer: '1007', amount: received / rate, received, money: `K ${received}`, day: currentDate() })
  expect((await before(2685, Number(dollar.Rate)))?.text).toContain('K 2685 was booked as "October" already')
  expect((await before(2685, Number(dollar.Rate) + 0.5))?.text).toContain('K 2685 was booked as "October" already')
  // Being close to the booked 2685 isn't enough, as a movement in the safe must equal the sum
  // received.
  expect(await before(2700, Number(dollar.Rate) + 0.5)).toBeUndefined()
})

// Numbers are compared whole: "10868/69" gives 10868 and 69, and 110869 is a single number, so
// neither of them names 10869.
test.each([
  ['several invoices', { description: '10870, 10869' }, true],
  ['a part of the invoice', { description: 'Part of INV10869' }, true],
  ["another store's invoice of that number", { description: 'Invoice 10869', storeDB: 'mulonga_kabwata' }, false],
  ['several invoices, of which one is written whole', { description: '10868/69' }, false],
  ['an invoice whose number is longer', { description: 'Invoice 110869' }, false],
  ['nothing that it names', { description: null }, false],
])('an invoice is named by the payment for %s', async (_, words, isNamed) => {
  const reply = [{ amount: 2497, User: 'Bwalya', Date: `${currentDate()} 09:00:00`, ...words }]
  controls.behave({ path: 'debtor/mulonga_cairo/Payments', reply })
  // The invoice is for 206 and the payment for 2497, which shows that the amount plays no part in
  // the match.
  const invoice = { TranactionID: '10869', date: '2026-12-01 10:00:00', user: '', pc: '', amount: 206 }
  const { named, unclear } = await paidSince(invoice, { id: '1008', money: (amount) => `K ${amount}` })
  expect(Boolean(named)).toBe(isNamed)
  // Its words may mean the invoice all the same.
  expect(unclear).toHaveLength(isNamed || 'storeDB' in words ? 0 : 1)
  if (isNamed) expect(named).toContain(`K 2497 was booked as "${words.description}" already`)
})
