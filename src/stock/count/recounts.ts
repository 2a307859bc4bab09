import { formatQTY } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { CountLine } from './countLines'

/** What an item was counted as before, by its code: "Palm oil 2 l: 60". */
export type Recounted = [plu: string, before: string][]

/**
 * An item may lie on the shelf and in the store room. Whoever scans it in the second place doesn't look whether it was counted
 * already, and that count takes the place of the first one.
 */
export function recounts(counts: ReadonlyMap<string, number>, earlier?: Recounted) {
  const replaced = new Map(earlier)
  /** What a count in the field that has the keyboard replaces; nothing where no scan has led there. */
  let before: string | undefined

  return {
    kept: (): Recounted => [...replaced],
    /** The field of a line gets the keyboard, and shows what was counted so far. */
    enter({ PLU, Description }: Pick<CountLine, 'PLU' | 'Description'>, counted: unknown, isScanned: boolean) {
      const count = toNumber(counted, NaN)
      if (Number.isNaN(count)) replaced.delete(PLU)
      const words = replaced.has(PLU) ? `${replaced.get(PLU)}, then` : `${Description}:`
      before = isScanned && count ? `${words} ${quantity(count)}` : undefined
    },
    /** A count is typed there. Without a scan it only corrects the last one. */
    record(code: string) {
      if (before) replaced.set(code, before)
    },
    /** What is said about them before they are booked. */
    doubts: () =>
      [...replaced].flatMap(([code, words]) =>
        counts.has(code) ? `${words}, then ${quantity(counts.get(code))}` : [],
      ),
  }
}

const quantity = (count: unknown) => formatQTY(toNumber(count)).trim()
