import type { Ref } from 'vue'
import type { Load } from '@/core/kit/load'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { getters } from '@/store/store'

/**
 * Lists the same items in another order. What is ticked stays so, as far as it is listed again. A load empties the ticks as
 * it begins, so they are put back at once: the next press of a heading may come before the answer, and so may another tick.
 */
export async function sortAnew<Code extends ItemCode>(items: Pick<Load<unknown>, 'run'>, ticked: Ref<Code[]>) {
  const codes = ticked.value
  const sorting = items.run()
  ticked.value = codes
  if (!(await sorting)) return
  const listed = new Set(getters.getStock.map(({ PLU }) => String(PLU)))
  ticked.value = ticked.value.filter((code) => listed.has(String(code)))
}
