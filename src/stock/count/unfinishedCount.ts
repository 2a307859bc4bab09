import { stored } from '@/core/storage/stored'
import type { StartedStockTake } from '@/store/stockWork/stockTake'
import { getters } from '@/store/store'
import type { CountPlan } from './countPlan'

/** A stock take that its page was closed under, as phones do to whatever lies in the background over lunch. */
export interface UnfinishedCount {
  plan: CountPlan
  session?: StartedStockTake
  /** By item code. */
  counts: [plu: string, count: number][]
  countedAt: string
}

/** Where the device holds the count that is under way in this store, until it is sent or left. */
export const unfinishedCount = () => stored.stockTake(getters.getCurrentStore?.StoreDB)
