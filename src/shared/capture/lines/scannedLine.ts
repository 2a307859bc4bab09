import { nextTick, type Ref } from 'vue'
import { enterNextAmount } from '@/core/kit/form/focus'
import { isSameCode } from '@/core/values/codes'
import { answered, tellNotFound } from '@/shared/itemSearch/notFound'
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
  const item = isListed(code) ? null : await answered(code, dispatch('getItemByPLU', code))
  const plu = item?.PLU ?? code
  if (!isListed(plu)) {
    if (item) tellNotFound(item.Description || code, { before: 'Not in this list:' })
    else tellNotFound(code)
    return false
  }
  // A line stays listed while it has the keyboard, so the one before would stand beside the one sought.
  if (list.contains(document.activeElement)) (document.activeElement as HTMLElement).blur()
  search.value = String(plu)
  await nextTick()
  // So does one whose entry was refused, and it may stand above the one sought.
  const codes = [...list.querySelectorAll<HTMLElement>('[data-row] [data-column="PLU"]')]
  const own = codes.find(({ textContent }) => isSameCode(textContent, plu))?.closest<HTMLElement>('[data-row]')
  enterNextAmount(own ?? list)
  return true
}
