/*
 * Opens the payment dialog on a purchase order and fills it in as a user would, with payments
 * noted beforehand or while paying. One test expects a question before a likely double payment,
 * the other expects none when the remainder is paid after a lost answer. The notes of sent
 * payments link the two: the dialog shows them and weighs a new amount against them.
 */
import { expect, it, vi } from 'vitest'
import { openDialog } from '@/core/dialogs/dialogs'
import { franchise, post } from '@/core/requests/http'
import { toDateTimeText } from '@/core/values/dates'
import { readPayingAccounts } from '@/shared/safes/payingAccounts'
import { noteSentPayment } from '@/store/finance/sentForApproval'
import { useDemo } from '@/testing/demo'
import { showDialog } from '@/testing/shownDialog'
import PaymentDialog from './PaymentDialog.vue'

const { controls } = useDemo()

it.each([
  { what: 'half of an order, in advance', paidAs: 'Purchase order 7007', isReceived: false },
  { what: 'an order whose delivery was paid', paidAs: 'GRV 41', isReceived: true },
])('asks before the same is paid twice on one day: $what', async ({ paidAs, isReceived }) => {
  // The noted payment shares supplier, day and amount with the one typed below. In the second case
  // its reason names a delivery and not the order, and the question must come all the same.
  const date = toDateTimeText(new Date())
  await noteSentPayment({ supplier: 'S001', Reason: paidAs, InvoiceNumber: '', Inclusive: 500, Date: date })
  controls.behave({ path: 'getSupplierBalances', reply: [{ id: 'S001', balance: 5000 }] })
  const pay = vi.fn()
  void openDialog(PaymentDialog, {
    title: 'Make Purchase Order Payment',
    subject: 'Purchase Order No. : 7007',
    document: { supplier: 'S001', order: 7007, date, total: 1000, isReceived },
    reason: 'Purchase order 7007',
    symbol: 'K',
    ways: { accounts: await readPayingAccounts(), route: 'direct' },
    proposesSafe: true,
    books: 'Payment of order 7007',
    pay,
  })
  const form = await showDialog('Make Purchase Order Payment')
  // The noted payment has to be on show before the form is filled in, or the test could press the
  // button before the dialog knows of it.
  await expect.poll(form.text).toContain('sent for approval')
  await form.type('Payment Amount', '500')
  await form.press('Make Payment')
  await (await showDialog('Paid before?')).press("Don't Send")
  // Declining the question must end the attempt before anything is sent.
  expect(pay).not.toHaveBeenCalled()
})

it('asks nothing about a lost answer where the rest is paid after it, and what was paid stands there', async () => {
  const date = toDateTimeText(new Date())
  controls.behave({ path: 'getSupplierBalances', reply: [{ id: 'S001', balance: 5000 }] })
  controls.behave({ path: 'probe', reply: {} })
  // Breaks the first request only. The second attempt gets the plain reply set above, so one
  // dialog goes through both outcomes.
  controls.behave({ path: 'probe', breaks: true, times: 1 })
  const books = 'Payment of order 7008'
  const paid = openDialog(PaymentDialog, {
    title: 'Make Purchase Order Payment',
    subject: 'Purchase Order No. : 7008',
    document: { supplier: 'S001', order: 7008, date, total: 1000, isReceived: false },
    reason: 'Purchase order 7008',
    symbol: 'K',
    ways: { accounts: await readPayingAccounts(), route: 'direct' },
    proposesSafe: true,
    books,
    async pay() {
      const sent = { supplier: 'S001', Reason: 'Purchase order 7008', InvoiceNumber: '', Inclusive: 600, Date: date }
      // Noted before the request, so the 600 is on record even though its answer is lost. That
      // leaves 1000 − 600 = 400, the amount typed next.
      await noteSentPayment(sent)
      await post(franchise`probe`, {}, { books })
    },
  })
  const form = await showDialog('Make Purchase Order Payment')
  await expect.poll(form.text).toContain('Still to be paid')
  await form.type('Payment Amount', '600')
  await form.press('Make Payment')
  // A broken connection doesn't tell whether the payment was booked, so the dialog stays open and
  // says so.
  await expect.poll(form.problem).toMatch(/may have been saved/)
  await form.type('Payment Amount', '400')
  await form.press('Make Payment')
  // Resolves without another dialog being answered: a question about the 400 would leave this
  // waiting.
  expect(await paid).toBe(true)
})
