import type { Tone } from '@/core/kit/list/tones'
import { toNumber } from '@/core/values/numbers'
import type { ExpiringBatchRow } from '@/store/stockWork/expiringStock'

type Batch = Pick<ExpiringBatchRow, 'plu' | 'productName' | 'daysToExpiry'>

/** A window lists what is still good and runs out within it. Without one every batch is listed, the expired ones too. */
export function isListed(batch: Batch, withinDays: number | null, search: string): boolean {
  const days = daysOf(batch)
  if (withinDays && !(days >= 0 && days <= withinDays)) return false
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
  if (days <= 7) return 'warning'
  return days <= 30 ? 'info' : 'muted'
}

const daysOf = ({ daysToExpiry }: Batch) => toNumber(daysToExpiry, NaN)
