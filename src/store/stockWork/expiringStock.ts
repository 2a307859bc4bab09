/*
 * Loads a store's expiring batches and the counts of them, and holds the item codes queued for a
 * special. Both fetches find the store's database first and write through mutations; the larger
 * one flattens groups of batches into rows and may bring fresh counts along. Overlapping batch
 * requests are numbered by a counter outside the state, so that only the latest one changes the
 * list, the counts or the loading flag.
 */
import { messageOf } from '@/core/failures/messageOf'
import { toNumber } from '@/core/values/numbers'
import { franchise, getRecord } from '@/core/requests/http'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import { isEmpty } from '@/core/values/shapes'
import type { ItemCode } from '@/store/catalogue/stockItem'
import type { Context } from '@/store/store'

/** How many batches are about to expire, and those most at risk. */
export interface ExpiryOverview {
  expired?: number
  expiringIn7Days?: number
  expiringIn30Days?: number
  depleted?: number
  topRiskBatches?: RiskBatch[]
}

/** Services spell the fields of these in several ways. */
export interface RiskBatch {
  plu?: ItemCode
  PLU?: ItemCode
  productName?: string
  description?: string
  Description?: string
  qtyOnHand?: number
  quantityOnHand?: number
  qty?: number
  expiryDate?: string
  daysToExpiry?: number
}

interface StockBatch {
  id: number | string
  batchNumber: string
  qtyOnHand: number
  expiryDate: string | null
  /** Negative once it has expired. */
  daysToExpiry?: number | null
  expiryState: string
  riskLevel: string
  supplier: string
  status: string
  sourceType: string
}

/**
 * One batch together with the code and name of the item it belongs to, which the service gives
 * once per group.
 */
export interface ExpiringBatchRow extends StockBatch {
  plu: ItemCode
  productName: string
}

export interface ExpiringBatchesReply {
  /** False while the services keep no batches for this store; the message says why. */
  schemaReady?: boolean
  schemaMessage?: string
  /**
   * Batches come grouped by item; a group may lack its list, which then yields no rows.
   */
  groups?: { plu: ItemCode; productName: string; batches?: StockBatch[] }[]
  overview?: ExpiryOverview
}

export interface BatchFilter {
  search?: string | null
  pageSize?: number
  [field: string]: unknown
}

interface State {
  /**
   * Null until the first counts arrive; the getters below allow for that.
   */
  overview: ExpiryOverview | null
  batches: ExpiringBatchRow[]
  loading: boolean
  /**
   * Replaced as a whole by each queueing, not added to.
   */
  pendingSpecialPlus: ItemCode[]
}

/**
 * Number of the newest batch request. It only grows, and a request that no longer matches it has
 * been overtaken.
 */
let latestRequest = 0

/** Stock that is about to expire, and the items of it that were chosen for a special. */
export const expiringStockModule = defineModule({
  state: (): State => ({ overview: null, batches: [], loading: false, pendingSpecialPlus: [] }),

  getters: {
    getExpiryOverview: (state: State) => state.overview,
    getExpiringBatches: (state: State) => state.batches,
    getExpiringStockLoading: (state: State) => state.loading,
    getExpiredCount: ({ overview }: State) => toNumber(overview?.expired),
    getExpiring7Count: ({ overview }: State) => toNumber(overview?.expiringIn7Days),
    getExpiring30Count: ({ overview }: State) => toNumber(overview?.expiringIn30Days),
    getTopRiskBatches: ({ overview }: State) => overview?.topRiskBatches ?? [],
    getTotalExpiryAlertCount: ({ overview }: State) => alertCount(overview),
    hasExpiryAlerts: ({ overview }: State) => alertCount(overview) > 0,
    getPendingSpecialPlus: (state: State) => state.pendingSpecialPlus,
  },

  mutations: {
    setExpiryOverview(state: State, overview: ExpiryOverview | null) {
      state.overview = overview
    },
    // Takes anything: a value that isn't an array becomes an empty list, so readers can loop over
    // it without a check.
    setExpiringBatches(state: State, batches: unknown) {
      state.batches = listOf<ExpiringBatchRow>(batches)
    },
    setExpiringStockLoading(state: State, loading: unknown) {
      state.loading = Boolean(loading)
    },
    setPendingSpecialPlus(state: State, codes: unknown) {
      state.pendingSpecialPlus = listOf<ItemCode>(codes)
    },
    clearPendingSpecialPlus(state: State) {
      state.pendingSpecialPlus = []
    },
  },

  actions: {
    /** Asked in the background: a failure shows nothing, and the last counts stay. */
    async fetchExpiryOverview({ commit }: Context<State>): Promise<ExpiryOverview | null> {
      const database = await Storage.getCurrentStoreDB()
      // Without a selected store nothing is requested and the counts aren't touched.
      if (!database) return null
      try {
        const overview = await getRecord<ExpiryOverview>(franchise`admin/batches/${database}/expiry-overview`)
        commit('setExpiryOverview', overview)
        return overview
      } catch (error) {
        console.warn('The expiry overview could not be loaded:', messageOf(error))
        return null
      }
    },
    /** After a failure the batches and the counts stay as they were. */
    async fetchExpiringBatches({ commit }: Context<State>, filter: BatchFilter = {}): Promise<ExpiringBatchesReply> {
      // Taken before the first await, so that calls are numbered in the order they were made.
      const request = ++latestRequest
      commit('setExpiringStockLoading', true)
      // Runs after a failure too, which then goes on to the caller and skips the commits below. An
      // overtaken request leaves the flag alone, since the newer one is still loading or has
      // already cleared it.
      const reply = await loadBatches(filter).finally(() => {
        if (request === latestRequest) commit('setExpiringStockLoading', false)
      })
      // The caller still gets its own reply, but an overtaken one must not overwrite newer rows.
      if (request !== latestRequest) return reply
      // Counts that come with an unready schema are ignored, so the last known ones stay while the
      // list is emptied.
      if (reply.schemaReady === false) console.warn(reply.schemaMessage)
      else if (reply.overview) commit('setExpiryOverview', reply.overview)
      commit('setExpiringBatches', reply.schemaReady === false ? [] : batchRows(reply))
      return reply
    },

    async queuePlusForSpecial({ commit }: Context<State>, codes: ItemCode[]): Promise<void> {
      commit('setPendingSpecialPlus', codes)
    },
    async clearPlusForSpecial({ commit }: Context<State>): Promise<void> {
      commit('clearPendingSpecialPlus')
    },
  },
})

async function loadBatches(filter: BatchFilter): Promise<ExpiringBatchesReply> {
  const database = await Storage.getCurrentStoreDB()
  // The empty reply has no groups and no overview: the list becomes empty and the counts stay.
  if (!database) return {}
  return getRecord(franchise`admin/batches/${database}`, { query: batchQuery(filter) })
}

function alertCount(overview: ExpiryOverview | null): number {
  // Expired 2, within 7 days 3 and within 30 days 5 give 10.
  return toNumber(overview?.expired) + toNumber(overview?.expiringIn7Days) + toNumber(overview?.expiringIn30Days)
}

function batchQuery(filter: BatchFilter) {
  // Filters that were left blank aren't sent: an empty search and a null supplier leave only the
  // page size in the query.
  const given = Object.entries(filter).filter(([, value]) => !isEmpty(value))
  // Set after the spread so that it wins; a missing page size or 0 becomes 200.
  return { ...Object.fromEntries(given), pageSize: filter.pageSize || 200 }
}

function batchRows(reply: ExpiringBatchesReply): ExpiringBatchRow[] {
  // A group with three batches gives three rows. The item's code and name come last, so they
  // replace fields of the same name in a batch.
  return listOf<NonNullable<ExpiringBatchesReply['groups']>[number]>(reply.groups).flatMap(
    ({ plu, productName, batches }) => listOf<StockBatch>(batches).map((batch) => ({ ...batch, plu, productName })),
  )
}

/**
 * Checks only that the value is an array; the type of its entries is taken on trust from the
 * caller.
 */
const listOf = <Entry>(value: unknown): Entry[] => (Array.isArray(value) ? value : [])
