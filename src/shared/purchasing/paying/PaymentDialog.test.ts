import { expect, it, vi } from 'vitest'
import { openDialog } from '@/core/dialogs/dialogs'
import { toDateTimeText } from '@/core/values/dates'
import { readPayingAccounts } from '@/shared/safes/payingAccounts'
import { noteSentPayment } from '@/store/finance/sentForApproval'
import { useDemo } from '@/testing/demo'
import { showDialog } from '@/testing/shownDialog'
import PaymentDialog from './PaymentDialog.vue'

useDemo()

it('asks before half of an order is paid in advance a second time on the same day', async () => {
  const Date = toDateTimeText(new globalThis.Date())
  const reason = 'Purchase order 7007'
  await noteSentPayment({ supplier: 'S001', Reason: reason, InvoiceNumber: '', Inclusive: 500, Date })
  const pay = vi.fn()
  void openDialog(PaymentDialog, {
    title: 'Make Purchase Order Payment',
    subject: reason,
    document: { supplier: 'S001', order: 7007, date: Date, total: 1000, isReceived: false },
    reason,
    symbol: 'K',
    ways: { accounts: await readPayingAccounts(), route: 'direct' },
    proposesSafe: true,
    pay,
  })
  const form = await showDialog('Make Purchase Order Payment')
  await expect.poll(() => form.field('Payment Amount').value).toBe('500')
  await form.press('Make Payment')
  await (await showDialog('Paid before?')).press("Don't Send")
  expect(pay).not.toHaveBeenCalled()
})
