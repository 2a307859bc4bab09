import type { DateRange } from '@/core/values/dates'
import { period } from '@/core/values/period'
import { defineModule } from '@/store/registry'

export type GlobalDateRange = DateRange

/** The report period that all lists and reports share. Actions merge it into a record of their own and never write it. */
export const timeModule = defineModule({
  lifetime: 'page',
  state: () => ({}),
  getters: {
    getGlobalDateRange: (): GlobalDateRange => period.range,
    getActiveTab: (): number => period.tab,
  },
  mutations: {
    setGlobalDateRange(_state: object, range: GlobalDateRange) {
      period.range = range
    },
    setActiveTab(_state: object, tab: number) {
      period.tab = tab
    },
  },
})
