import { nextTick, type Ref } from 'vue'
import { enterNextAmount } from '@/core/kit/form/focus'
import { tellNotFound } from '@/shared/itemSearch/notFound'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'

/** Leads to the quantity of a scanned item in a list whose search is `search`. An item may have several barcodes. */
export async function findScanned(
  lines: readonly Pick<GrvLine, 'PLU'>[],
  search: Ref<string>,
  code: string,
  list: HTMLElement,
): Promise<boolean> {
  const isListed = (plu: unknown) => lines.some(({ PLU }) => String(PLU) === String(plu))
  const item = isListed(code) ? null : await dispatch('getItemByPLU', code)
  const plu = item?.PLU ?? code
  if (!isListed(plu)) {
    if (item) tellNotFound(item.Description || code, { before: 'Not in this list:' })
    else tellNotFound(code)
    return false
  }
  search.value = String(plu)
  await nextTick()
  enterNextAmount(list)
  return true
}
