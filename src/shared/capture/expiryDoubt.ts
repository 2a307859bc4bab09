import type { Doubt } from '@/core/dialogs/doubts'
import { displayDay, toDateText } from '@/core/values/dates'
import { phrase } from '@/core/values/format'
import { shortList } from '@/core/values/shortList'
import type { GrvLine } from '@/store/purchasing/stockReceive'

/** In January the old year is soon typed, and good stock would be taken off the shelf as expired. */
export function expiryDoubt(lines: readonly GrvLine[], confirm: string): Doubt | undefined {
  const today = toDateText(new Date())
  const expired = lines.filter(({ expire }) => expire && expire.slice(0, 10) < today)
  if (!expired.length) return undefined
  return {
    title: 'Receive what has expired?',
    text: shortList(
      expired.map(({ Description, expire }) => phrase`${Description} expired on ${displayDay(expire)}`),
    ).join('\n'),
    confirm,
    cancel: 'Back',
  }
}
