import { ref } from 'vue'
import { ask } from '@/core/dialogs/questions'
import { orFailureNotice } from '@/core/failures/errorHandler'
import { shownLoads } from '@/core/navigation/holding'
import { phrase } from '@/core/values/format'
import type { StockItemRecord } from './stockItem'

/** The questions that change an item's quantity on hand. They load when the first one is asked. */

type Item = Pick<StockItemRecord, 'Description' | 'QTY'>
type ReadAgain = () => Promise<Item>

/** As the services number them. */
export const adjustmentTypes = { add: 0, remove: 1, setLevel: 2 } as const

export interface Adjustment {
  adjustmentType: (typeof adjustmentTypes)[keyof typeof adjustmentTypes]
  /** How many to add or remove, or the new quantity on hand. */
  qty: number
  reason: string
}

export function askAdjustment(item: Item, read: ReadAgain, work: (adjustment: Adjustment) => Promise<void>) {
  const onHand = quantityOnHand(item, read)
  return ask({
    title: 'Adjust Qty',
    get text() {
      return onHand.text
    },
    fields: [
      {
        name: 'adjustmentType',
        label: 'Adjustment Type',
        kind: 'radio',
        initial: adjustmentTypes.remove,
        options: [
          { title: 'Remove Stock(Damaged)', value: adjustmentTypes.remove },
          { title: 'Add Stock Qty(Miscount)', value: adjustmentTypes.add },
          { title: 'Set New Level', value: adjustmentTypes.setLevel },
        ],
      },
      {
        name: 'qty',
        label: 'Adjustment Qty',
        kind: 'number',
        step: 0.001,
        min: -Infinity,
        required: 'Please enter a valid Adjustment Quantity',
      },
      { name: 'reason', label: 'Reason', asTyped: true, required: 'Please enter a valid Reason' },
    ],
    confirm: 'Adjust Qty',
    // Stock that was sold before it was booked in stands below 0, and may be set to such a level.
    validate: ({ qty, adjustmentType }) =>
      qty < 0 && adjustmentType !== adjustmentTypes.setLevel ? 'Adjustment Qty: At least 0' : '',
    work,
  }).finally(onHand.forget)
}

export function askProduction(item: Item, read: ReadAgain, work: (quantity: number) => Promise<void>) {
  const onHand = quantityOnHand(item, read)
  return ask({
    title: 'Production',
    get text() {
      return onHand.text
    },
    fields: [
      {
        name: 'quantity',
        label: 'Production Qty',
        kind: 'number',
        step: 0.001,
        required: 'Production Qty is required',
      },
    ],
    confirm: 'Produce',
    work: ({ quantity }) => work(quantity),
  }).finally(onHand.forget)
}

/** After a lost answer the item is read again, since only its quantity tells whether the change was booked. */
function quantityOnHand(item: Item, read: ReadAgain) {
  const onHand = ref(item.QTY)
  async function readAgain() {
    onHand.value = (await orFailureNotice(read(), 'Could not read the quantity again'))?.QTY ?? onHand.value
  }
  shownLoads.add(readAgain)
  return {
    get text() {
      return phrase`Description : ${item.Description}\nCurrent QTY : ${onHand.value}`
    },
    forget: () => void shownLoads.delete(readAgain),
  }
}
