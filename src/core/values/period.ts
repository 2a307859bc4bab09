import { computed, reactive, ref, shallowRef } from 'vue'
import { periods, toDateText, type DateRange } from './dates'

/** A preset is kept as what works out its days, so that "Today" is another day after midnight. */
type ChosenPeriod = DateRange | (() => DateRange)

const chosen = shallowRef<ChosenPeriod>(periods.thisMonth)
const today = ref('')

/** The one report period that lists and reports share, and the tab it was chosen with. */
export const period = reactive({
  tab: 2,
  get range(): DateRange {
    // The first request of a new day also moves on what the screen shows of the period.
    const now = toDateText(new Date())
    if (today.value !== now) today.value = now
    return typeof chosen.value === 'function' ? chosen.value() : chosen.value
  },
  set range(range: DateRange) {
    chosen.value = range
  },
})

/** The period that the user typed in; null while a preset holds. */
export const typedRange = computed(() => (typeof chosen.value === 'function' ? null : chosen.value))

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
