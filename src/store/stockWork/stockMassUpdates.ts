import { actingUser, storeDB } from '@/core/storage/currentSession'
import { tellInPlace, isUnconfirmed } from '@/core/failures/errorHandler'
import { backOffice, franchise, post, put } from '@/core/requests/http'
import { showSuccess } from '@/core/messages/messages'
import { defineModule } from '@/store/registry'
import type { ChunkApplyResult } from './inChunks'
import { oneByOne } from '@/store/oneByOne'
import type { StockCodeChange } from '@/store/catalogue/stockCodes'
import type { ItemCode } from '@/store/catalogue/stockItem'
import type { Context } from '@/store/store'

/** How the change of one code ended. */
export interface StockCodeUpdateResult {
  oldPLU: ItemCode
  newPLU: string
  Description: string
  success: boolean
  error: string | null
  /** The service's own words on a refusal. */
  raw: unknown
  /** No answer came, so it may have been saved. */
  isUnconfirmed: boolean
  /** Details for a row that can be unfolded. */
  showRaw: boolean
}

export interface MassPriceChange {
  plu: ItemCode
  /** Without VAT. */
  newCost: number
  /** With VAT. */
  newPrice: number
  oldPrice: number
}

/** A row of the editor that sends all changes at once. */
export interface MassPriceRow {
  PLU: ItemCode
  Description: string
  Description2?: string
  oldPrice: number
  /** With VAT. */
  price: number
  oldCost: number
  /** Without VAT. */
  cost: number
  costIncl: number
  markup: number
  GP: number
  TaxLabels: string
  originalIndex: number
}

export interface MassPriceScope {
  department: string | null
  subDep: string | null
  subDep2: string | null
  mode: 'FULL' | 'FILTERED'
}

export interface MassPriceEstimate {
  totalItems?: number
  [figure: string]: unknown
}

/** Changes to many items at once. */
export const stockMassUpdatesModule = defineModule({
  state: () => ({}),

  actions: {
    /** Never fails as a whole: each code has a result of its own, in the given order. */
    async massUpdateStockCodes(
      { dispatch }: Context<object>,
      changes: StockCodeChange[],
    ): Promise<StockCodeUpdateResult[]> {
      const outcomes = await oneByOne(changes, (change) => dispatch('updateCodeApi', change))
      return outcomes.map(({ item: { oldPLU, newPLU, Description = '' }, success, failure }) => {
        const { message, response } = (failure ?? {}) as {
          message?: string
          response?: { data?: { message?: string } }
        }
        const reason = isUnconfirmed(failure) ? tellInPlace(failure) : response?.data?.message || message
        const error = success ? null : reason || 'Unknown error'
        const raw = response?.data ?? null
        const isLost = !success && isUnconfirmed(failure)
        return { oldPLU, newPLU, Description, success, isUnconfirmed: isLost, error, raw, showRaw: false }
      })
    },

    /** All changed rows in one request; the chunked pair below serves large stores. */
    async massUpdatePrices(_: Context<object>, prices: { items: MassPriceRow[] }): Promise<void> {
      const user = await actingUser()
      await put(franchise`createItem/${await storeDB()}/massUpdate`, { ...prices, user }, { query: { user } })
      showSuccess('Prices Updated')
    },
    async estimateMassPriceChunked(
      _: Context<object>,
      request: { scope?: MassPriceScope; search?: string; sampleLimit?: number } = {},
    ): Promise<MassPriceEstimate> {
      const { scope = {}, search = '', sampleLimit = 20 } = request
      return post(
        franchise`mass-price/${await storeDB()}/estimate`,
        { scope, search, sampleLimit },
        { as: 'read', expect: 'record' },
      )
    },
    async applyMassPriceChunked(
      _: Context<object>,
      chunk: { chunkId: string; createdBy: string; changes?: MassPriceChange[] },
    ): Promise<ChunkApplyResult> {
      const { chunkId, createdBy, changes = [] } = chunk
      return put(
        franchise`mass-price/${await storeDB()}/apply-chunk`,
        { chunkId, createdBy, changes },
        { expect: 'record' },
      )
    },

    async massArchiveStock(_: Context<object>, codes: ItemCode[]): Promise<void> {
      await put(backOffice`stockUtils/${await storeDB()}/massArchive`, codes)
    },
  },
})
