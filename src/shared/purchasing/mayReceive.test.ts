/*
 * Puts a special into the demo store, then receives the same item at a lower price and reads the
 * question that this raises. The price comes in the supplier's currency and the special's in
 * kwacha, so they can be compared only after conversion.
 */
import { expect, test, vi } from 'vitest'
import { openQuestions } from '@/core/dialogs/questions'
import type { GrvCaptureRequest } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { mayReceive } from './mayReceive'

useDemo()

test('a delivery that lowers the shelf price below that of a special asks about it, also in dollars', async () => {
  const period = { StartDate: '2099-01-02 08:00', EndDate: '2099-01-04 20:00' }
  const { id } = await dispatch('createSpecial', { Name: 'Weekend', Type: 'Discount', ...period })
  const special = { Plu: '77', PluDescription: 'Soap', NormalPrice: 130, SpePrice: 115, SpecialId: id, specialID: id }
  await dispatch('addItemToSpecial', special)
  const line = {
    PLU: '77',
    Description: 'Soap',
    receivedQty: 1,
    unitCost: 4,
    oldUnitCost: 4,
    oldSelling: 5,
    selling: 4.2,
  }
  const delivery = { items: [line], supplier: 'S001', invoiceNumber: 'A-77' } as unknown as GrvCaptureRequest
  // Not awaited, because it waits for the user's answer. The new price is 4.2 × 26 = 109.2, below
  // the special's 115, while the old one was 5 × 26 = 130. The unchanged unit cost gives no second
  // reason to ask.
  void mayReceive(delivery, { symbol: '$', currencyRate: 26 }, undefined)
  await vi.waitFor(() => expect(openQuestions).toHaveLength(1))
  expect(openQuestions.pop()?.question.text).toBe('Soap: K 109.2, but K 115 in the special "Weekend"')
})
