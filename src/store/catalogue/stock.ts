import { markRaw } from 'vue'
import { openDocument } from '@/core/navigation/documents'
import { nullIfNotFound, quietly, titled } from '@/core/failures/errorHandler'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { isSameCode, ownCodeFirst } from '@/core/values/codes'
import {
  backOffice,
  findRecord,
  franchise,
  franchiseLegacy,
  franchiseSpring,
  get,
  getList,
  getNumber,
  getRecord,
  onlineSales,
  post,
  postForList,
  printing,
  withQuery,
} from '@/core/requests/http'
import { showSuccess } from '@/core/messages/messages'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import { persisted } from '@/store/persisted'
import type { ItemCode, StockItemRecord, StockRow } from './stockItem'
import type { Context } from '@/store/store'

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
  limit?: number | string | null
  /** One text: a field, a blank and "asc" or "desc". */
  OrderBy?: string[]
}

/** The cursor and filters for paging through the whole catalogue. */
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

/** Older and newer services spell the fields of a page's items in two ways. */
export type StockBrowseItem = Partial<StockItemRecord> & {
  plu?: ItemCode
  description?: string
  description2?: string
  inclCost?: number
  oldCost?: number
  sellingIncl?: number
  price1?: number
  oldPrice?: number
  taxLabels?: string
  /** What an open stock take holds for the item. */
  countedQty?: number | string | null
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

interface State {
  stockValue: number
  itemsBelowMin: number
  itemsReceivedRecently: number
  /** Rows of the last search. They are replaced, never edited in place. */
  stock: StockRow[]
  supportedCountries: ZraCountry[]
}

/**
 * Longer lists don't fit into the browser's storage. The stored list is then cleared, so that no earlier search comes
 * back.
 */
const keptRows = 2000
const keepStock = persisted(
  (rows: StockRow[]) => Storage.setStock(rows.length > keptRows ? [] : rows),
  Storage.getAllStock<StockRow>,
)

let latestSearch = 0

/** The current store's catalogue. */
export const stockModule = defineModule({
  state: (): State => ({
    stockValue: 0,
    itemsBelowMin: 0,
    itemsReceivedRecently: 0,
    stock: [],
    supportedCountries: [],
  }),

  getters: {
    getStockValue: (state: State) => state.stockValue,
    getItemsBelowMin: (state: State) => state.itemsBelowMin,
    getItemsReceivedRecently: (state: State) => state.itemsReceivedRecently,
    getStock: (state: State) => state.stock,
    getZraSupportedCountries: (state: State) => state.supportedCountries,
  },

  mutations: {
    setStockValue(state: State, value: number) {
      state.stockValue = value
    },
    setItemsBelowMin(state: State, count: number) {
      state.itemsBelowMin = count
    },
    setItemsReceivedRecently(state: State, count: number) {
      state.itemsReceivedRecently = count
    },
    setZraSupportedCountries(state: State, countries: ZraCountry[]) {
      state.supportedCountries = countries
    },
    /** Empties the list. The reply to a search that is still running is ignored. */
    clearStock(state: State) {
      latestSearch += 1
      keepStock([], () => (state.stock = []))
    },
    /** Called without a list, restores the stored rows of the last search, also after a page reload. */
    setAllStock: (state: State, stock?: StockRow[]) => keepStock(stock, (rows) => (state.stock = markRaw(rows ?? []))),
  },

  actions: {
    async countItemsBelowMin({ commit }: Context<State>): Promise<void> {
      commit(
        'setItemsBelowMin',
        await getNumber(backOffice`generalStockStats/${await storeDB()}/countItemsBelowMin`, { orEmpty: true }),
      )
    },
    async getStockValue({ commit }: Context<State>): Promise<void> {
      commit(
        'setStockValue',
        await getNumber(backOffice`generalStockStats/${await storeDB()}/getStockValue`, { orEmpty: true }),
      )
    },
    async countItemsRecentlyReceived({ commit }: Context<State>): Promise<void> {
      commit(
        'setItemsReceivedRecently',
        await getNumber(backOffice`generalStockStats/${await storeDB()}/countItemsRecently`, { orEmpty: true }),
      )
    },
    async openStockValueReport(_: Context<State>): Promise<void> {
      openDocument(franchiseLegacy`PDFReport/StockValue/${await storeDB()}`)
    },
    async printPriceList(_: Context<State>, order?: { direction?: string }): Promise<void> {
      const direction = order?.direction === 'desc' ? 'desc' : 'asc'
      openDocument(
        withQuery(printing`Stock/${await storeDB()}/priceList`, { PC: await Storage.getPCName(), direction }),
      )
    },
    async syncStockToZra(_: Context<State>): Promise<void> {
      await post(franchise`stock/${await storeDB()}/syncStockToZra`)
      showSuccess('Items Synced to Smart Invoicing Server')
    },

    async getAllStock({ commit, dispatch }: Context<State>, filter: StockSearchFilter): Promise<StockRow[]> {
      const search = ++latestSearch
      const find = async (wanted: StockSearchFilter) =>
        postForList<StockRow>(backOffice`stockUtils/${await storeDB()}/StockSearch`, wanted)
      const { PLU: code, Description: name, limit } = filter
      const isOwn = ({ PLU }: { PLU?: ItemCode }) => isSameCode(PLU, code)

      let stock = ownCodeFirst(code, await find(filter), ({ PLU }) => PLU)
      // A short code stands in more longer ones than are listed. The name leads to the item whose own it is.
      if (code && !name && stock[0] && stock.length >= Number(limit) && !isOwn(stock[0])) {
        const item = await quietly(dispatch('getItemByPLU', code))
        const named = item && isOwn(item) && (await quietly(find({ ...filter, Description: item.Description })))
        stock = [...(named || []).filter(isOwn), ...stock]
      }
      if (search === latestSearch) commit('setAllStock', stock)
      return stock
    },
    /** Page by page through the whole catalogue, however large it is. */
    async browseStockByCursor(_: Context<State>, request: StockBrowseRequest = {}): Promise<StockBrowsePage> {
      const { cursor, limit, search, department, subDep, subDep2 } = request
      const query = {
        cursor: cursor || '',
        limit: limit || 200,
        search: search || '',
        department: department || '',
        subDep: subDep || '',
        subDep2: subDep2 || '',
      }
      return getRecord(franchise`stock/${await storeDB()}/browse`, { query })
    },
    /** The quick search of item pickers: by code or name. Unlike the full one it may leave out the currency's symbol. */
    async miniSearchStock({ getters }: Context<State>, text: string): Promise<StockRow[]> {
      const address = onlineSales`stock/${await storeDB()}/search`
      const found = await getList<StockRow>(address, { query: { q: text }, orEmpty: true })
      const { getCurrencyById, getBaseCurrency } = getters
      return found.map((row) => ({
        ...row,
        symbol: row.symbol || (getCurrencyById(row.currency) ?? getBaseCurrency).Symbol,
      }))
    },
    /** Null for a code that no item has, which the service says with an empty reply or with 404. */
    async getItemByPLU(_: Context<State>, plu: ItemCode): Promise<StockItemRecord | null> {
      const item = findRecord<StockItemRecord>(franchise`stock/${await storeDB()}/${plu}`, { having: 'PLU' })
      return item.catch(nullIfNotFound)
    },
    /** For work that makes no sense without the item. */
    async requireItem({ dispatch }: Context<State>, plu: ItemCode): Promise<StockItemRecord> {
      const item = await dispatch('getItemByPLU', plu)
      if (!item) throw new Error('The store has no such item.')
      return item
    },
    /** Creates an item with a new code and replaces the one that has the code already. */
    async addStockItem(_: Context<State>, item: StockItemRecord): Promise<void> {
      await post(franchise`createItem/${await storeDB()}`, item, { query: { user: await actingUser() } })
    },

    async getqty(_: Context<State>, plu: ItemCode): Promise<number> {
      return getNumber(onlineSales`stock/${await storeDB()}/getAvailableQty`, { query: { plu } })
    },
    async getItemRateOfSale(_: Context<State>, plu: ItemCode): Promise<number> {
      return getNumber(backOffice`stockUtils/${await storeDB()}/getRateOfSale`, { query: { plu }, orEmpty: true })
    },
    async getWeeksOfStock(_: Context<State>, plu: ItemCode): Promise<number> {
      return getNumber(backOffice`stockUtils/${await storeDB()}/getWeeksOfStock`, { query: { plu }, orEmpty: true })
    },
    async getQtyInFranchise(_: Context<State>, plu: ItemCode): Promise<FranchiseQuantity[]> {
      return getList(franchise`stock/${await storeDB()}/getQtyInFranchise`, { query: { plu } })
    },
    async getOrderLocations(_: Context<State>): Promise<OrderLocation[]> {
      return getList(onlineSales`orders/${await storeDB()}/getOrderLocations`)
    },

    /** Base64 text with or without a data prefix, a web address, or nothing. */
    async getItemImage(_: Context<State>, plu: ItemCode): Promise<string | null> {
      return get(franchiseSpring`stockImage/${await storeDB()}/getImage`, { query: { PLU: plu } })
    },
    async setItemImage(_: Context<State>, { storeDBs, ...image }: ItemImageRecord): Promise<void> {
      const chosen = [...new Set(storeDBs)].filter(Boolean)
      const stores = chosen.length > 0 ? chosen : [await storeDB()]
      await titled(
        Promise.all(stores.map((store) => post(franchiseSpring`stockImage/${store}/addImage`, image))),
        'Could not Add Image',
      )
    },

    async getZraSupportedCountries({ commit }: Context<State>): Promise<void> {
      commit('setZraSupportedCountries', await getList(backOffice`currency/maindb/getZraSupportedCountries`))
    },
    async getZraSupportedUnitsOfMeasure(_: Context<State>): Promise<ZraUnit[]> {
      return getList(franchise`stock/maindb/getZraSupportedUnitsOfMeasure`)
    },
    async getZraSupportedPackaging(_: Context<State>): Promise<ZraUnit[]> {
      return getList(franchise`stock/maindb/getZraSupportedPackaging`)
    },
  },
})
