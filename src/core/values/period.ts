import { computed, reactive, ref, shallowRef } from 'vue'
import { addDays } from 'date-fns'
import { lastDayOf, periods, readDate, toDateText, type DateRange } from './dates'

/** A preset is kept as what works out its days, so that "Today" is another day after midnight. */
type ChosenPeriod = DateRange | (() => DateRange)

const chosen = shallowRef<ChosenPeriod>(periods.thisMonth)
const daysOf = (range: ChosenPeriod) => (typeof range === 'function' ? range() : range)

const shownDay = ref('')

/** The words of the screen for "Today" move on with its rows, and not at midnight: whatever reads these calls it. */
export function renewPeriod(): void {
  shownDay.value = toDateText(new Date())
}

/** The one report period that lists and reports share, and the tab it was chosen with. */
export const period = reactive({
  tab: 2,
  get range(): DateRange {
    // What the screen has worked out from it is worked out anew with the day.
    void shownDay.value
    return daysOf(chosen.value)
  },
  set range(range: DateRange) {
    chosen.value = range
  },
})

/** Tells the days that lists cover from others. "Today" is another period after midnight. */
export function chosenPeriod(): string {
  const { from, to } = daysOf(chosen.value)
  return `${from} ${to}`
}

/** A period of one's own, as its fields hold it: the first and the last day, or two moments. */
export interface TypedPeriod {
  hasTimes: boolean
  from: string
  to: string
}

/** What the user typed in; empty while a preset holds. */
export const typedPeriod = computed((): TypedPeriod => {
  const range = typeof chosen.value === 'function' ? null : chosen.value
  const [from, last] = [readDate(range?.from), range && lastDayOf(range)]
  if (!range || !from || !last) return { hasTimes: false, from: '', to: '' }
  const hasTimes = range.from.includes(':')
  return hasTimes
    ? { hasTimes, from: range.from.replace(' ', 'T'), to: range.to.replace(' ', 'T') }
    : { hasTimes, from: toDateText(from), to: toDateText(last) }
})

/** Null for one that lacks an end, or ends before it begins. */
export function rangeOf({ hasTimes, from, to }: TypedPeriod): DateRange | null {
  const last = readDate(to)
  if (!from || !last || to < from) return null
  return hasTimes
    ? { from: from.replace('T', ' '), to: to.replace('T', ' ') }
    : { from, to: toDateText(addDays(last, 1)) }
}

export const periodTabs = [
  { label: 'This Year', tab: 1, range: periods.thisYear },
  { label: 'This Month', tab: 2, range: periods.thisMonth },
  { label: 'Last Month', tab: 6, range: periods.previousMonth },
  { label: 'Last 7 Days', tab: 3, range: () => periods.lastDays(7) },
  { label: 'Yesterday', tab: 7, range: periods.yesterday },
  { label: 'Today', tab: 4, range: periods.today },
] as const

export const customTab = 5

export function setPeriod(tab: number, range: ChosenPeriod): void {
  period.tab = tab
  chosen.value = range
}

/**
 * For a list that shows what was just created, today unless another day is named: a period without it would hide it. In the
 * first days of a month that is often a day of the last one.
 */
export function includeDay(text?: string): void {
  const day = readDate(text) ?? new Date()
  const holds = ({ from, to }: DateRange) => readDate(from)! <= day && day < readDate(to)!
  if (holds(period.range)) return
  const [, thisMonth, lastMonth, lastDays] = periodTabs
  const preset = [thisMonth, lastDays, lastMonth].find(({ range }) => holds(range()))
  if (preset) setPeriod(preset.tab, preset.range)
}
