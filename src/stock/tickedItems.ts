import type { Ref } from 'vue'
import type { Load } from '@/core/kit/load'
import type { ItemCode } from '@/store/catalogue/stockItem'
import { getters } from '@/store/store'

/** Lists the same items in another order. What is ticked stays so, as far as it is listed again. */
export async function sortAnew<Code extends ItemCode>(items: Pick<Load<unknown>, 'run'>, ticked: Ref<Code[]>) {
  const codes = ticked.value
  await items.run()
  const listed = new Set(getters.getStock.map(({ PLU }) => String(PLU)))
  ticked.value = codes.filter((code) => listed.has(String(code)))
}
