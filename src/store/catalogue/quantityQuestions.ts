import { reactive } from 'vue'
import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import type { QuestionField } from '@/core/dialogs/questionFields'
import { ask, type Question } from '@/core/dialogs/questions'
import { orFailureNotice } from '@/core/failures/errorHandler'
import { shownLoads } from '@/core/navigation/waiting/holding'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { StockItemRecord } from './stockItem'

/** The questions that change an item's quantity on hand. They load when the first one is asked. */

type Item = Pick<StockItemRecord, 'Description' | 'QTY'>
type ReadAgain = () => Promise<Item>

/** As the services number them. */
const adjustmentTypes = { add: 0, remove: 1, setLevel: 2 } as const

export interface Adjustment {
  adjustmentType: (typeof adjustmentTypes)[keyof typeof adjustmentTypes]
  /** How many to add or remove, or the new quantity on hand. */
  qty: number
  reason: string
}

export async function askAdjustment(listed: Item, read: ReadAgain, work: (adjustment: Adjustment) => Promise<void>) {
  const shown = await asOfNow(listed, read)
  return askAbout(shown, {
    title: 'Adjust Qty',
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
    async work(adjustment) {
      const { adjustmentType, qty } = adjustment
      if (adjustmentType === adjustmentTypes.remove && !(await isMeant(removesTooMuch(shown.item, qty)))) return false
      await work(adjustment)
    },
  })
}

/** The books are often a few pieces behind the shelf, but not by a carton. */
export function removesTooMuch({ Description, QTY }: Item, qty: number, confirm = 'Remove'): Doubt | undefined {
  if (qty <= 10 || qty <= toNumber(QTY)) return undefined
  return {
    title: 'Remove more than there is?',
    text: phrase`${Description}: ${QTY} in stock, and ${qty} would be removed.`,
    confirm,
    cancel: 'Back',
  }
}

export async function askProduction(listed: Item, read: ReadAgain, work: (quantity: number) => Promise<void>) {
  return askAbout(await asOfNow(listed, read), {
    title: 'Production',
    fields: [
      {
        name: 'quantity',
        label: 'Production Qty',
        kind: 'number',
        step: 0.001,
        // Below 0 it takes a mistyped production back, with all that it used up.
        min: -Infinity,
        required: 'Production Qty is required',
      },
    ],
    confirm: 'Produce',
    work: ({ quantity }) => work(quantity),
  })
}

/**
 * Tills sell on while an item stands in a list, and whoever has counted it removes the difference to what is shown. After a
 * lost answer it is read again, since only its quantity tells whether the change was booked.
 */
async function asOfNow(listed: Item, read: ReadAgain) {
  const item = reactive({ ...listed })
  async function readAgain() {
    item.QTY = (await orFailureNotice(read(), 'Could not read the quantity again'))?.QTY ?? item.QTY
  }
  await readAgain()
  return { item, readAgain }
}

async function askAbout<const Fields extends readonly QuestionField[]>(
  { item, readAgain }: Awaited<ReturnType<typeof asOfNow>>,
  question: Question<Fields, void>,
) {
  shownLoads.add(readAgain)
  try {
    return await ask({
      ...question,
      get text() {
        return phrase`Description : ${item.Description}\nCurrent QTY : ${item.QTY}`
      },
    })
  } finally {
    shownLoads.delete(readAgain)
  }
}
