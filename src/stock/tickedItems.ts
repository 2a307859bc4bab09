import { computed, ref, type Ref } from 'vue'
import type { Load } from '@/core/kit/load'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { getters } from '@/store/store'

/**
 * The ticks of the items that are listed. They end with the list that they were made in, also while the next one is on its
 * way, and with an item that is gone. A list that ends at its limit holds others in another order, so there it can't tell.
 * `list` tells the list from every other, such as the category whose items it holds.
 */
export function useTickedItems<Code extends ItemCode>(list: () => string, limit: number): Ref<Code[]> {
  const made = ref({ list: '', codes: [] }) as Ref<{ list: string; codes: Code[] }>
  const listed = computed(() => new Set(getters.getStock.map(({ PLU }) => String(PLU))))
  return computed({
    get() {
      if (made.value.list !== list()) return []
      const { codes } = made.value
      return listed.value.size < limit ? codes.filter((code) => listed.value.has(String(code))) : codes
    },
    set: (codes) => (made.value = { list: list(), codes }),
  })
}

/**
 * Lists the same items in another order, in which they stay ticked. A load empties the ticks as it begins, so they are put
 * back at once: the next press of a heading may come before the answer, and so may another tick.
 */
export async function sortAnew<Code extends ItemCode>(items: Pick<Load<unknown>, 'run'>, ticked: Ref<Code[]>) {
  const codes = ticked.value
  const sorting = items.run()
  ticked.value = codes
  await sorting
}
