/*
 * Decides whether a batch is listed, and how its remaining days are worded and coloured. All three
 * go by daysOf, where a missing number becomes NaN and so fails every comparison.
 */
import type { Tone } from '@/core/kit/list/tones'
import { toNumber } from '@/core/values/numbers'
import type { ExpiringBatchRow } from '@/store/stockWork/expiringStock'

type Batch = Pick<ExpiringBatchRow, 'plu' | 'productName' | 'daysToExpiry'>

/** A number of days lists what is still good and runs out within them. Without one every batch is listed. */
export type ExpiryWindow = number | 'expired' | null

export function isListed(batch: Batch, window: ExpiryWindow, search: string): boolean {
  const days = daysOf(batch)
  // Both tests are negated so that NaN drops out of either window. A window of 0 counts as none.
  if (window === 'expired' ? !(days < 0) : window && !(days >= 0 && days <= window)) return false
  return [batch.plu, batch.productName].some((text) =>
    String(text ?? '')
      .toLowerCase()
      .includes(search.toLowerCase()),
  )
}

export function daysText(batch: Batch): string {
  return Number.isNaN(daysOf(batch)) ? '—' : `${daysOf(batch)}d`
}

export function urgencyOf(batch: Batch): Tone {
  const days = daysOf(batch)
  if (days < 0) return 'bad'
  // Day 0 still counts as a warning, not as expired.
  if (days <= 7) return 'warning'
  return days <= 30 ? 'info' : 'muted'
}

const daysOf = ({ daysToExpiry }: Batch) => toNumber(daysToExpiry, NaN)
