import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import type { InvoiceLine } from '@/store/sales/invoices'
import { dispatch } from '@/store/store'
import { sendRefundSale } from './credits'
import { refundReasons } from './refundSale'

const demo = useDemo()

function credit(Qty: number, reason = refundReasons[0]!) {
  const items = [{ Plu: '100', Qty } as InvoiceLine]
  const customer = { customer: '1004', date: '2026-01-05', paymentType: 'Card', PC: 'Till 1', user: 'Chanda' }
  return sendRefundSale({ ...customer, invoice: 77, reason, items, subTotal: 1, vat: 0, total: 1, paidAmount: 1 })
}

test('lines keep the id of their credit until it is confirmed, whatever else is credited meanwhile', async () => {
  demo.controls.behave({ path: 'mobile', status: 502, reply: 'Bad Gateway', times: 1 })
  await expect(credit(1)).rejects.toThrow()
  demo.controls.behave({ path: 'mobile', reply: { response: { invoice: 512 } } })
  await afterQuestion(credit(2))
  expect(await credit(1, refundReasons[2])).toBe(512)
  await credit(1, refundReasons[2])
  const [lost, other, repeat, next] = demo.controls
    .requests('mobile')
    .map(({ body }) => (body as { localId: string }).localId)
  expect(repeat).toBe(lost)
  expect(new Set([lost, other, next]).size).toBe(3)
})

test('an invoice that may have been credited is credited in another way only after a question', async () => {
  const credits = [
    () => credit(1),
    () => credit(2),
    () => dispatch('creditEntireInvoice', { invoiceNumber: '77', customerID: null }),
  ]
  for (const [index, first] of credits.entries()) {
    demo.controls.behave({ path: 'invoice/', breaks: true, times: 1 })
    await expect(first()).rejects.toThrow('may have been saved')
    demo.controls.behave({ path: 'invoice/', reply: { response: { invoice: 512 } }, times: 1 })
    await afterQuestion(credits[(index + 1) % credits.length]!())
  }
})

async function afterQuestion<Reply>(sending: Promise<Reply>): Promise<Reply> {
  await confirmDialog('Send it again?')
  return sending
}
