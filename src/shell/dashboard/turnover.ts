import { addDays } from 'date-fns'
import { periods, readDate, toDateText, type DateRange } from '@/core/values/dates'

export type TurnoverRange = '7' | '14' | '30' | '90' | 'month' | 'custom'

/** The days that the turnover is asked for. `chosen` are the first and the last day of a custom range. */
export function periodOf(range: TurnoverRange, chosen: DateRange): DateRange {
  if (range === 'month') return periods.thisMonth()
  if (range !== 'custom') return periods.lastDays(Number(range))
  return { from: chosen.from, to: toDateText(addDays(readDate(chosen.to)!, 1)) }
}
