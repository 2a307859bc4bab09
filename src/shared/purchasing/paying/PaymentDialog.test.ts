import { expect, it, vi } from 'vitest'
import { openDialog } from '@/core/dialogs/dialogs'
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
    pay,
  })
  const form = await showDialog('Make Purchase Order Payment')
  await expect.poll(form.text).toContain('sent for approval')
  await form.type('Payment Amount', '500')
  await form.press('Make Payment')
  await (await showDialog('Paid before?')).press("Don't Send")
  expect(pay).not.toHaveBeenCalled()
})
