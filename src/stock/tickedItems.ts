import type { Ref } from 'vue'
import type { Load } from '@/core/kit/load'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { getters } from '@/store/store'

/**
 * Lists the same items in another order. What is ticked stays so, unless it is gone; a list that ends at its limit holds
 * others in another order, and can't tell. A load empties the ticks as it begins, so they are put back at once: the next
 * press of a heading may come before the answer, and so may another tick.
 */
export async function sortAnew<Code extends ItemCode>(
  items: Pick<Load<unknown>, 'run'>,
  ticked: Ref<Code[]>,
  limit: number,
) {
  const codes = ticked.value
  const sorting = items.run()
  ticked.value = codes
  if (!(await sorting)) return
  const listed = new Set(getters.getStock.map(({ PLU }) => String(PLU)))
  if (listed.size < limit) ticked.value = ticked.value.filter((code) => listed.has(String(code)))
}
