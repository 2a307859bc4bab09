/*
 * Checks when posting an invoice to SAP again needs a question first, judged by its log of
 * attempts. retryPosting asks nothing itself: the question comes from within the action it
 * dispatches, and leaving the dialog ends in false.
 */
import { expect, it } from 'vitest'
import type { InvoiceSearchRow } from '@/store/sales/invoices'
import { useDemo } from '@/testing/demo'
import { leaveDialog } from '@/testing/dialogs'
import { retryPosting } from './retries'

const { controls } = useDemo()
const invoice = { InvNum: '77' } as InvoiceSearchRow
const attempt = (attemptNumber: number, status: string) => ({ invoiceNumber: '77', attemptNumber, status })

it('asks before an invoice that waits in the queue is posted a second time', async () => {
  // Attempt 2 is the latest and still pending, so the earlier failure doesn't count.
  controls.behave({ path: '77/attempts', reply: [attempt(2, 'PENDING'), attempt(1, 'FAILED')] })
  const retried = retryPosting('sap', invoice)
  await leaveDialog('Post it again?')
  expect(await retried).toBe(false)
  expect(controls.requests('sap/retry')).toEqual([])
})

// The latest attempt decides here too: it failed, so the older pending one is no obstacle. A log
// that can't be read doesn't hold up the posting either.
it.each([
  ['was never tried', { reply: [] }],
  ['failed after it had waited', { reply: [attempt(2, 'FAILED'), attempt(1, 'PENDING')] }],
  ['has no log', { status: 500 }],
])('posts an invoice that %s', async (_, log) => {
  controls.behave({ path: '77/attempts', ...log })
  controls.behave({ path: 'sap/retry', reply: { success: true } })
  expect(await retryPosting('sap', invoice)).toBe(true)
  expect(controls.requests('sap/retry')).toHaveLength(1)
})
