import { ask } from '@/core/dialogs/questions'
import { takeScan, type Taker } from '@/core/scanner/scans'
import { isSameCode } from '@/core/values/codes'
import { phrase } from '@/core/values/format'
import type { ItemCode } from '@/store/catalogue/stockItem'

/**
 * Whoever scans the next item is done with the last: that one is added first, if it is complete. Else it stays, and the code
 * isn't taken: that is a question, since the count which somebody types for it would else go to the last item. Answers
 * whether the code may be looked up.
 *
 *     if (await finishLast(code, () => entry.value.item, add.run)) …
 */
export async function finishLast(
  code: string,
  last: () => { PLU?: ItemCode; Description?: string } | null | undefined,
  add: () => Promise<unknown>,
): Promise<boolean> {
  if (last()) await add()
  const left = last()
  // Scanners read a code twice at times.
  if (left && !isSameCode(left.PLU, code))
    await ask({
      title: phrase`${left.Description} has not been added yet`,
      text: phrase`${code} was not taken. Finish that item first, then scan this one again.`,
      icon: 'warning',
      confirm: 'OK',
      cancel: false,
    })
  return !left
}

/**
 * The same for a form that adds one chosen item after the other.
 *
 *     <form v-scans="afterLast(() => item, add.run)" @submit.prevent="add.run()"><ItemChoice v-model="item" />
 */
export const afterLast = (last: Parameters<typeof finishLast>[1], add: () => Promise<unknown>): Taker => ({
  isOpen: () => Boolean(last()),
  async take(code, form) {
    const isComplete = [...form.querySelectorAll('input')].every((field) => field.reportValidity())
    return (await finishLast(code, last, async () => isComplete && add())) && takeScan(code)
  },
})
