import { markRaw } from 'vue'
import { shown } from '@/core/failures/errorHandler'
import { actingUser, storeDB } from '@/core/currentSession'
import { backOffice, franchise, get, onlineSales, post } from '@/core/http'
import { defineModule } from '@/core/registry'
import { Storage } from '@/core/storage'
import type { ItemCode, StockItemRecord, StockRow } from './stockItem'
import type { Context } from './store'

/** What the stock search narrows down to; a field without a value stands for everything. */
export interface StockSearchFilter {
  PLU?: string | null
  Description?: string | null
  Department?: string | null
  SubDep?: string | null
  Subdep2?: string | null
  TaxLabels?: string | null
  /** Only items that have a recipe. */
  Made?: boolean | null
  archived?: boolean
  onlyAvailable?: boolean
  limit?: number | string
  /** One text: a field, a blank and "asc" or "desc". */
  OrderBy?: string[]
}

/** An entry of the fiscal service's country list. */
export interface CountryRecord {
  code: string
  name: string
}

export interface StockState {
  /** Rows of the last search. They are replaced, never edited in place. */
  stock: StockRow[]
  supportedCountries: CountryRecord[]
}

/** More rows than these don't fit the browser's storage, so writing them out would be time lost. */
const cachedRows = 2000
let latestSearch = 0

/** The current store's catalogue. */
export const stockModule = defineModule({
  state: (): StockState => ({ stock: [], supportedCountries: [] }),

  getters: {
    getStock: (state: StockState) => state.stock,
    getZraSupportedCountries: (state: StockState) => state.supportedCountries,
  },

  mutations: {
    clearStock(state: StockState) {
      state.stock = []
      cache([])
    },
    /** Without a list, the rows of the last search come back, also after the page was loaded anew. */
    setAllStock(state: StockState, stock?: StockRow[]) {
      if (!stock) return void Storage.getAllStock<StockRow>().then((kept) => (state.stock = markRaw(kept ?? [])))
      state.stock = markRaw(stock)
      cache(stock)
    },
    setZraSupportedCountries: (state: StockState, countries: CountryRecord[]) => void (state.supportedCountries = countries),
  },

  actions: {
    async getAllStock({ commit }: Context<StockState>, filter: StockSearchFilter): Promise<StockRow[]> {
      const search = ++latestSearch
      const stock = await shown(post<StockRow[]>(backOffice`stockUtils/${await storeDB()}/StockSearch`, filter))
      if (search === latestSearch) commit('setAllStock', stock)
      return stock
    },
    /** The quick search of item pickers: by code or name. */
    async miniSearchStock(_: Context<StockState>, text: string): Promise<StockRow[]> {
      return shown(get(onlineSales`stock/${await storeDB()}/search`, { query: { q: text } }))
    },
    async getItemByPLU(_: Context<StockState>, plu: ItemCode): Promise<StockItemRecord> {
      return shown(get(franchise`stock/${await storeDB()}/${plu}`))
    },
    /** Creates an item with a new code and replaces the one that has the code already. */
    async addStockItem(_: Context<StockState>, item: StockItemRecord): Promise<unknown> {
      return shown(post(franchise`createItem/${await storeDB()}`, item, { query: { user: await actingUser() } }))
    },
    async getZraSupportedCountries({ commit }: Context<StockState>): Promise<void> {
      commit('setZraSupportedCountries', await shown(get(backOffice`currency/maindb/getZraSupportedCountries`)))
    },
  },
})

function cache(stock: StockRow[]): void {
  // A list that doesn't fit leaves nothing behind, rather than the rows of an earlier search.
  void Storage.setStock(stock.length > cachedRows ? [] : stock).catch(() => Storage.setStock([]))
}
