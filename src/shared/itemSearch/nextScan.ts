import { showWarning } from '@/core/messages/messages'
import { takeScan, type Taker } from '@/core/scanner/scans'
import { phrase } from '@/core/values/format'

/**
 * Whoever scans the next item is done with the last: that one is added first, if it is complete. Else it stays, and the code
 * isn't taken. Answers whether it may be looked up.
 *
 *     if (await finishLast(code, () => entry.value.item, add.run)) …
 */
export async function finishLast(
  code: string,
  last: () => { Description?: string } | null | undefined,
  add: () => Promise<unknown>,
): Promise<boolean> {
  if (last()) await add()
  const left = last()
  if (left) showWarning(phrase`${code} was not taken: ${left.Description} has not been added yet.`)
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
