import { stored } from '@/core/storage/stored'
import { getters } from '@/store/store'
import type { NumberedStockTake } from './chunkedCount'
import type { CountLine } from './countLines'
import type { CountPlan } from './countPlan'
import type { Recounted } from './recounts'

/** A stock take that was left for another screen, or whose page a phone has closed over lunch. */
export interface UnfinishedCount {
  plan: CountPlan
  session?: NumberedStockTake
  /** By item code. */
  counts: [plu: string, count: number][]
  /** The lines of the counted items, where the catalogue comes in pages. */
  lines?: CountLine[]
  /** Entries that their fields refuse, by item code. They stand there again, to be mended. */
  refused?: [plu: string, entry: string][]
  /** What is said about unlikely ones before they are booked, by item code. */
  slips?: [plu: string, words: string][]
  /** Items that were scanned and counted again. */
  recounted?: Recounted
  countedAt: string
  /** The counts went out, and not all of them came back refused. */
  mayBeBooked?: boolean
  /** The codes of those that can't be withdrawn any more. */
  held?: string[]
  /** Where it is being counted. Two tabs would lose each other's counts, or book them twice. */
  page?: string
}

/** Where the device holds the count that is under way in this store, until it is sent or discarded. */
export const unfinishedCount = () => stored.unfinished('stockTake', getters.getCurrentStore?.StoreDB)
