import { reactive } from 'vue'
import { periods, type DateRange } from './dates'

/** The one report period that lists and reports share, and the tab it was chosen with. */
export const period = reactive({ range: periods.thisMonth(), tab: 2 })

export const periodTabs = [
  { label: 'This Year', tab: 1, range: periods.thisYear },
  { label: 'This Month', tab: 2, range: periods.thisMonth },
  { label: 'Last Month', tab: 6, range: periods.previousMonth },
  { label: 'Last 7 Days', tab: 3, range: () => periods.lastDays(7) },
  { label: 'Yesterday', tab: 7, range: periods.yesterday },
  { label: 'Today', tab: 4, range: periods.today },
] as const

export const customTab = 5

export function setPeriod(tab: number, range: DateRange): void {
  period.tab = tab
  period.range = range
}
