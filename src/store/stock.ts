import { markRaw } from 'vue'
import { inBackground, shown } from '@/core/failures/errorHandler'
import { actingUser, storeDB } from '@/core/currentSession'
import { backOffice, franchise, franchiseLegacy, franchiseSpring, get, onlineSales, post, printing, withQuery } from '@/core/http'
import { openUrl } from '@/core/links'
import { showSuccess } from '@/core/messages'
import { defineModule } from '@/core/registry'
import { Storage } from '@/core/storage'
import { persisted } from './persisted'
import { stockAdjustmentActions } from './stockAdjustments'
import { stockCodeActions } from './stockCodes'
import type { ItemCode, StockItemRecord, StockRow } from './stockItem'
import { stockLabelActions, type LabelPlace } from './stockLabels'
import { stockMassUpdateActions } from './stockMassUpdates'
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

/** Where a walk through the whole catalogue stands, and what it looks for. */
export interface StockBrowseRequest {
  /** `nextCursor` of the page before; nothing for the first one. */
  cursor?: string
  limit?: number
  search?: string
  department?: string | null
  subDep?: string | null
  subDep2?: string | null
}

export interface StockBrowsePage {
  items: StockBrowseItem[]
  hasMore: boolean
  nextCursor?: string
}

/** Services of different ages spell the fields of a page's items in two ways. */
export type StockBrowseItem = Partial<StockItemRecord> & {
  plu?: ItemCode
  description?: string
  description2?: string
  inclCost?: number
  sellingIncl?: number
  taxLabels?: string
}

/** The quantity of an item in one store of the group. */
export interface FranchiseQuantity {
  storeName: string
  description: string
  qty: number
  price: number
}

/** Where an order is prepared, for items that no kitchen printer prints. */
export interface OrderLocation {
  id: number
  reference: string
}

export interface ItemImageRecord {
  plu: ItemCode
  /** Without a data prefix; an empty text removes the picture. */
  imageBase64: string
  /** Stores that get the same picture; the current one when there are none. */
  storeDBs?: string[]
}

/** An entry of the revenue authority's lists of countries, packagings and units. */
export interface ZraCountry {
  code: string
  name: string
}
export interface ZraUnit {
  code: string
  description: string
}

export interface StockState {
  stockValue: number
  itemsBelowMin: number
  itemsReceivedRecently: number
  /** Rows of the last search. They are replaced, never edited in place. */
  stock: StockRow[]
  supportedCountries: ZraCountry[]
  /** Places of label fields saved since the page was loaded, by the field's type. */
  labelFieldOverrides: Record<string, LabelPlace>
}

/** Longer lists don't fit into the browser's storage: none is kept then, rather than that of an earlier search. */
const keptRows = 2000
const keepStock = persisted((rows: StockRow[]) => Storage.setStock(rows.length > keptRows ? [] : rows), Storage.getAllStock<StockRow>)

let latestSearch = 0

/** The current store's catalogue. */
export const stockModule = defineModule({
  state: (): StockState => ({
    stockValue: 0,
    itemsBelowMin: 0,
    itemsReceivedRecently: 0,
    stock: [],
    supportedCountries: [],
    labelFieldOverrides: {},
  }),

  getters: {
    getStockValue: (state: StockState) => state.stockValue,
    getItemsBelowMin: (state: StockState) => state.itemsBelowMin,
    getItemsReceivedRecently: (state: StockState) => state.itemsReceivedRecently,
    getStock: (state: StockState) => state.stock,
    getZraSupportedCountries: (state: StockState) => state.supportedCountries,
    /** The layout is the store's: it is the same for every item. */
    getLabelFieldOverrides: (state: StockState) => (_plu?: ItemCode) => state.labelFieldOverrides,
  },

  mutations: {
    setStockValue: (state: StockState, value: number) => void (state.stockValue = value),
    setItemsBelowMin: (state: StockState, count: number) => void (state.itemsBelowMin = count),
    setItemsReceivedRecently: (state: StockState, count: number) => void (state.itemsReceivedRecently = count),
    setZraSupportedCountries: (state: StockState, countries: ZraCountry[]) => void (state.supportedCountries = countries),
    clearStock: (state: StockState) => keepStock([], () => (state.stock = [])),
    /** Without a list, the rows of the last search come back, also after the page was loaded anew. */
    setAllStock: (state: StockState, stock?: StockRow[]) => keepStock(stock, (rows) => (state.stock = markRaw(rows ?? []))),
    SET_LABEL_FIELD_OVERRIDE(state: StockState, { type, size, x, y }: LabelPlace & { type?: string }) {
      if (type) state.labelFieldOverrides[type] = { size, x, y }
    },
  },

  actions: {
    ...stockCodeActions,
    ...stockAdjustmentActions,
    ...stockMassUpdateActions,
    ...stockLabelActions,

    async countItemsBelowMin({ commit }: Context<StockState>): Promise<void> {
      commit('setItemsBelowMin', await shown(get(backOffice`generalStockStats/${await storeDB()}/countItemsBelowMin`), undefined, inBackground))
    },
    async getStockValue({ commit }: Context<StockState>): Promise<void> {
      commit('setStockValue', await shown(get(backOffice`generalStockStats/${await storeDB()}/getStockValue`), undefined, inBackground))
    },
    async countItemsRecentlyReceived({ commit }: Context<StockState>): Promise<void> {
      commit('setItemsReceivedRecently', await shown(get(backOffice`generalStockStats/${await storeDB()}/countItemsRecently`), undefined, inBackground))
    },
    async openStockValueReport(_: Context<StockState>): Promise<void> {
      openUrl(franchiseLegacy`PDFReport/StockValue/${await storeDB()}`)
    },
    async printPriceList(_: Context<StockState>, order?: { direction?: string }): Promise<void> {
      const direction = order?.direction === 'desc' ? 'desc' : 'asc'
      openUrl(withQuery(printing`Stock/${await storeDB()}/priceList`, { PC: await Storage.getPCName(), direction }))
    },
    async syncStockToZra(_: Context<StockState>): Promise<void> {
      await shown(post(franchise`stock/${await storeDB()}/syncStockToZra`))
      showSuccess('Items Synced to Smart Invoicing Server')
    },

    async getAllStock({ commit }: Context<StockState>, filter: StockSearchFilter): Promise<StockRow[]> {
      const search = ++latestSearch
      const stock = await shown(post<StockRow[]>(backOffice`stockUtils/${await storeDB()}/StockSearch`, filter))
      if (search === latestSearch) commit('setAllStock', stock)
      return stock
    },
    /** Page by page through the whole catalogue, however large it is. */
    async browseStockByCursor(_: Context<StockState>, request: StockBrowseRequest = {}): Promise<StockBrowsePage> {
      const { cursor, limit, search, department, subDep, subDep2 } = request
      const query = { cursor: cursor || '', limit: limit || 200, search: search || '', department: department || '', subDep: subDep || '', subDep2: subDep2 || '' }
      return shown(get(franchise`stock/${await storeDB()}/browse`, { query }))
    },
    /** The quick search of item pickers: by code or name. */
    async miniSearchStock(_: Context<StockState>, text: string): Promise<StockRow[]> {
      return shown(get(onlineSales`stock/${await storeDB()}/search`, { query: { q: text } }))
    },
    async getItemByPLU(_: Context<StockState>, plu: ItemCode): Promise<StockItemRecord> {
      return shown(get(franchise`stock/${await storeDB()}/${plu}`))
    },
    /** Creates an item with a new code and replaces the one that has the code already. */
    async addStockItem(_: Context<StockState>, item: StockItemRecord): Promise<void> {
      await shown(post(franchise`createItem/${await storeDB()}`, item, { query: { user: await actingUser() } }))
    },

    async getqty(_: Context<StockState>, plu: ItemCode): Promise<number> {
      return get(onlineSales`stock/${await storeDB()}/getAvailableQty`, { query: { plu } })
    },
    async getItemRateOfSale(_: Context<StockState>, plu: ItemCode): Promise<number> {
      return get(backOffice`stockUtils/${await storeDB()}/getRateOfSale`, { query: { plu } })
    },
    async getWeeksOfStock(_: Context<StockState>, plu: ItemCode): Promise<number> {
      return get(backOffice`stockUtils/${await storeDB()}/getWeeksOfStock`, { query: { plu } })
    },
    async getQtyInFranchise(_: Context<StockState>, plu: ItemCode): Promise<FranchiseQuantity[]> {
      return shown(get(franchise`stock/${await storeDB()}/getQtyInFranchise`, { query: { plu } }))
    },
    async getOrderLocations(_: Context<StockState>): Promise<OrderLocation[]> {
      return shown(get(onlineSales`orders/${await storeDB()}/getOrderLocations`))
    },

    /** Base64 text with or without a data prefix, a web address, or nothing. */
    async getItemImage(_: Context<StockState>, plu: ItemCode): Promise<string | null> {
      return get(franchiseSpring`stockImage/${await storeDB()}/getImage`, { query: { PLU: plu } })
    },
    async setItemImage(_: Context<StockState>, { storeDBs, ...image }: ItemImageRecord): Promise<void> {
      const chosen = [...new Set(storeDBs)].filter(Boolean)
      const stores = chosen.length > 0 ? chosen : [await storeDB()]
      await shown(Promise.all(stores.map((store) => post(franchiseSpring`stockImage/${store}/addImage`, image))), 'Could not Add Image')
    },

    async getZraSupportedCountries({ commit }: Context<StockState>): Promise<void> {
      commit('setZraSupportedCountries', await shown(get(backOffice`currency/maindb/getZraSupportedCountries`)))
    },
    async getZraSupportedUnitsOfMeasure(_: Context<StockState>): Promise<ZraUnit[]> {
      return shown(get(franchise`stock/maindb/getZraSupportedUnitsOfMeasure`))
    },
    async getZraSupportedPackaging(_: Context<StockState>): Promise<ZraUnit[]> {
      return shown(get(franchise`stock/maindb/getZraSupportedPackaging`))
    },
  },
})
