/*
 * Checks that a booking whose first answer was lost isn't repeated silently with another quantity.
 * Every row of the table names a service path and a function that books a given quantity; the
 * shared test breaks the first request, books again with a changed quantity and confirms the
 * question that appears. Transfers, adjustments, conversions and productions all go through the
 * same steps.
 */
import { expect, test } from 'vitest'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import { commit, dispatch } from '@/store/store'

const demo = useDemo()

test.each<[string, string, (quantity: number) => Promise<unknown>]>([
  ['a transfer', 'inititateTransfer', (quantity) => (compose(quantity), dispatch('transferStock', receiver))],
  [
    'a saved transfer',
    'saveTransferOnline',
    (quantity) => (compose(quantity), dispatch('saveStockTransfer', { ...receiver, description: '' })),
  ],
  [
    'an adjustment',
    'adjustment',
    (qty) => {
      const adjustment = { user: 'Chanda', pc: 'Till 1', plu: codes()[0]!, reason: 'Wet', adjustmentType: 0 } as const
      return dispatch('processAdjustment', { ...adjustment, qty })
    },
  ],
  [
    'a conversion',
    'newConvertion',
    (toQty) => {
      const [fromPlu, PLU] = codes()
      return dispatch('processConversion', { fromPlu, fromQty: 1, receivers: [{ PLU, toQty }], staysOpen: true })
    },
  ],
  [
    'a production',
    'Manufacture',
    (ProducedQTy) => {
      // Production needs an item whose settings mark it as made, so the first such row is picked.
      const { PLU } = demo.world.storeOf(undefined).stock.rows.find(({ StockSetting }) => StockSetting.Made)!
      return dispatch('produceStockItem', { PLU, User: 'Chanda', ProducedQTy })
    },
  ],
])('%s that may have been booked is corrected only after a question', async (_, path, book) => {
  // Only one request breaks, so the corrected booking can succeed.
  demo.controls.behave({ path, breaks: true, times: 1 })
  await expect(book(2)).rejects.toThrow('may have been saved')
  // Not awaited yet: the booking waits for the answer to the dialog, which the next line gives.
  const corrected = book(3)
  await confirmDialog('Send it again?')
  await corrected
  // The broken attempt counts as one request and the confirmed correction as the other.
  expect(demo.controls.requests(path)).toHaveLength(2)
})

const receiver = { storeID: 4102 }
const codes = () => demo.world.storeOf(undefined).stock.rows.map(({ PLU }) => PLU)

function compose(sendQty: number) {
  // Clearing first keeps the line of the first attempt out of the second, which should send 3 and
  // not both lines.
  commit('clearItemsToSend')
  commit('addToItemsToSend', { Plu: codes()[0]!, Description: 'Matches', cost: 1, sendPrice: 2, sendQty })
}
