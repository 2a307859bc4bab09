import { nextTick, ref, type Ref } from 'vue'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { findScanned } from './scannedLine'

/**
 * Counts that are typed into a list whose items are scanned. The first one takes the place of what stood there. A line that is
 * scanned again after it brings more of the item, as from a second pallet; whoever presses into its count corrects it.
 */
export function useFurtherCounts<Line extends GrvLine>(keyOf: (line: Line) => string | number) {
  /** What stood in such a line, and what is typed now. */
  const further = ref<Record<string, { before: number; typed: number | null }>>({})
  const forget = (line: Line) => void delete further.value[keyOf(line)]

  return {
    forget,
    of: (line: Line) => further.value[keyOf(line)],
    /** Leads to the count of a scanned item, as `findScanned` does. */
    async find(lines: readonly Line[], search: Ref<string>, code: string, list: HTMLElement): Promise<boolean> {
      if (!(await findScanned(lines, search, code, list))) return false
      const line = lines.find(({ PLU }) => String(PLU) === search.value)
      // The next count takes the place of one that was refused.
      const isRefused = !(document.activeElement as HTMLInputElement).validity.valid
      if (line?.typed?.isCounted && line.receivedQty && !isRefused)
        further.value[keyOf(line)] = { before: toNumber(line.receivedQty), typed: null }
      await nextTick()
      return true
    },
    /** What the line holds with the count that is being typed. */
    total(line: Line, qty: number | null): number | null {
      const more = further.value[keyOf(line)]
      if (!more) return qty
      more.typed = qty
      return roundAmount(more.before + toNumber(qty), 3)
    },
    /** The count's field is left. */
    end(line: Line, { target }: FocusEvent) {
      if ((target as HTMLInputElement).validity.valid) forget(line)
    },
  }
}
