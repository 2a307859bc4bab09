/*
 * Opens the invoice dialog on three successive days to see which date it proposes. The dialog is
 * opened with its input kept, so a typed date has to survive closing while an untouched one must
 * move on.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { openDialog } from '@/core/dialogs/dialogs'
import { useDemo } from '@/testing/demo'
import { showDialog } from '@/testing/shownDialog'
import OtherInvoiceForm from './OtherInvoiceForm.vue'

useDemo()
afterEach(() => vi.useRealTimers())

it('proposes the day on which it is opened again, unless another one was typed', async () => {
  const openOn = async (day: number) => {
    // Months count from 0, so 2 is March.
    vi.setSystemTime(new Date(2026, 2, day, 8))
    void openDialog(OtherInvoiceForm, { code: 'S012', symbol: 'K', chargesVat: false }, { keep: true })
    return showDialog('Create other invoice')
  }
  // Closing without typing leaves the 9th as a mere proposal, which the next opening replaces with
  // the 10th.
  await (await openOn(9)).press('Close')
  const form = await openOn(10)
  expect(form.field('Date').value).toBe('2026-03-10')
  await form.type('Date', '2026-03-02')
  await form.press('Close')
  expect((await openOn(11)).field('Date').value).toBe('2026-03-02')
})
