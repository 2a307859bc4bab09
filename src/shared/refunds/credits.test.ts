/*
 * Checks what happens when a credit is sent again after its answer was lost: which local id it
 * carries, and whether the user is asked first. `behave` sets how the demo service answers,
 * `credit` sends one line of invoice 77, and `sentIds` reads back the ids that went out.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import type { InvoiceLine } from '@/store/sales/invoices'
import { dispatch } from '@/store/store'
import { sendRefundSale } from './credits'
import { refundReasons } from './refundSale'
import { stillCreditable } from './returned'

const demo = useDemo()

/**
 * The amounts can stay at 1 because an id hangs on the store, the invoice, the lines and the
 * earlier notes, not on sums or the reason.
 */
function credit(Qty: number, reason = refundReasons[0]!, earlier: string[] = []) {
  const items = [{ Plu: '100', Qty } as InvoiceLine]
  const customer = { customer: '1004', date: '2026-01-05', paymentType: 'Card', PC: 'Till 1', user: 'Chanda' }
  const refund = { ...customer, invoice: 77, reason, items, subTotal: 1, vat: 0, total: 1, paidAmount: 1 }
  return sendRefundSale(refund, earlier)
}

const sentIds = () => demo.controls.requests('mobile').map(({ body }) => (body as { localId: string }).localId)

test('lines keep the id of their credit until it is confirmed, whatever else is credited meanwhile', async () => {
  demo.controls.behave({ path: 'mobile', status: 502, reply: 'Bad Gateway', times: 1 })
  await expect(credit(1)).rejects.toThrow()
  demo.controls.behave({ path: 'mobile', reply: { response: { invoice: 512 } } })
  await afterQuestion(credit(2))
  // Another reason, but the same lines: the id of the failed call is found again. This success
  // removes it, so the next call gets a new one.
  expect(await credit(1, refundReasons[2])).toBe(512)
  await credit(1, refundReasons[2])
  const [lost, other, repeat, next] = sentIds()
  expect(repeat).toBe(lost)
  expect(new Set([lost, other, next]).size).toBe(3)
})

test('the same lines are another credit once the note of the first, whose answer was lost, is known', async () => {
  demo.controls.behave({ path: 'mobile', breaks: true, times: 1 })
  await expect(credit(1)).rejects.toThrow('may have been saved')
  demo.controls.behave({ path: 'mobile', reply: { response: { invoice: 513 } } })
  // With 512 among the earlier notes the key differs, so the same line goes out under a second id.
  await afterQuestion(credit(1, refundReasons[0], ['512']))
  expect(new Set(sentIds()).size).toBe(2)
})

test('an invoice that may have been credited is credited in another way only after a question', async () => {
  // Functions rather than promises, since each way is sent twice, and only when the loop gets to
  // it.
  const credits = [
    () => credit(1),
    () => credit(2),
    () => dispatch('creditEntireInvoice', { invoiceNumber: '77', customerID: null }),
  ]
  for (const [index, first] of credits.entries()) {
    demo.controls.behave({ path: 'invoice/', breaks: true, times: 1 })
    await expect(first()).rejects.toThrow('may have been saved')
    demo.controls.behave({ path: 'invoice/', reply: { response: { invoice: 512 } }, times: 1 })
    // The remainder wraps round: quantity 1 is followed by 2, 2 by the whole invoice, and the
    // whole invoice by 1.
    await afterQuestion(credits[(index + 1) % credits.length]!())
  }
})

test('nobody is asked about a lost answer any more once its credit note is known', async () => {
  demo.controls.behave({ path: 'searchSales', reply: [{ InvNum: 77, creditNoteNumbers: '511, 512' }] })
  await stillCreditable(77, '2026-01-05', ['511', '512'])
  demo.controls.behave({ path: 'mobile', breaks: true, times: 1 })
  await expect(credit(1, refundReasons[0], ['511', '512'])).rejects.toThrow('may have been saved')
  // A third note now stands beside the two that were known when the answer was lost, which settles
  // the doubt.
  demo.controls.behave({ path: 'searchSales', reply: [{ InvNum: 77, creditNoteNumbers: '511, 512, 513' }] })
  await stillCreditable(77, '2026-01-05', ['511', '512', '513'])
  demo.controls.behave({ path: 'mobile', reply: { response: { invoice: 514 } } })
  // Awaited without `afterQuestion`: if a question still came, nobody would answer it.
  expect(await credit(2, refundReasons[0], ['511', '512', '513'])).toBe(514)
})

/**
 * Takes a credit that is already under way, because its question must be answered before the
 * promise can settle.
 */
async function afterQuestion<Reply>(sending: Promise<Reply>): Promise<Reply> {
  await confirmDialog('Send it again?')
  return sending
}
