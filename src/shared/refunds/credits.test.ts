import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import type { InvoiceLine } from '@/store/sales/invoices'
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
  await credit(2)
  expect(await credit(1, refundReasons[2])).toBe(512)
  await credit(1, refundReasons[2])
  const [lost, other, repeat, next] = demo.controls
    .requests('mobile')
    .map(({ body }) => (body as { localId: string }).localId)
  expect(repeat).toBe(lost)
  expect(new Set([lost, other, next]).size).toBe(3)
})
