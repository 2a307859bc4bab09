import { differenceInCalendarDays } from 'date-fns'
import type { Doubt } from '@/core/dialogs/doubts'
import { displayDay, readDate, toDateText } from '@/core/values/dates'
import { phrase } from '@/core/values/format'
import { shortList } from '@/core/values/shortList'
import type { GrvLine } from '@/store/purchasing/stockReceive'

/** "Expires in 6 months": a mistyped year is seen at once. */
export function timeToExpiry(expire: string | null | undefined): string | undefined {
  const date = readDate(expire?.slice(0, 10))
  if (!date) return undefined
  const days = differenceInCalendarDays(date, new Date())
  const [unit, length] = units.find(([, , from]) => Math.abs(days) >= from)!
  const time = new Intl.RelativeTimeFormat('en', { numeric: 'auto' }).format(Math.round(days / length), unit)
  return `${days < 0 ? 'Expired' : 'Expires'} ${time}`
}

/** With the days that each is long, and from which it is used. */
const units = [
  ['year', 365.25, 730],
  ['month', 30.44, 60],
  ['day', 1, 0],
] as const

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
