import { openDocument } from '@/core/navigation/documents'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { isRecord } from '@/core/values/shapes'
import {
  franchise,
  franchiseLegacy,
  getList,
  onlineSales,
  post,
  put,
  withQuery,
  type Address,
} from '@/core/requests/http'
import { noteChecked } from '@/core/requests/repeats'
import { showWarning } from '@/core/messages/messages'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import type { ChunkApplyResult } from './inChunks'
import type { ItemCode, StockItemRecord } from '@/store/catalogue/stockItem'
import type { Context } from '@/store/store'

export interface SavedStockTake {
  id: number | string
  Name: string
}

/** An item to be counted, and what was typed: an empty text or nothing while it isn't counted. */
export interface StockTakeLine extends Partial<StockItemRecord> {
  PLU: ItemCode
  Description: string
  countedQty: number | string | null
}

export interface CategoryChoice {
  main: string
  sub: string
  sub2: string
}

export interface StockTakeScope {
  department: string | null
  subDep: string | null
  subDep2: string | null
  mode: 'FULL' | 'FILTERED'
}

/** Who counts, and at which workstation. */
interface StockTakeBy {
  createdBy: string
  pc: string
  fromSap?: boolean
}

export interface StartedStockTake {
  stockTakeNumber: number | string
  totalItems?: number
  status?: string
}

/** What a count sheet lists: the chosen kind of stock take and its narrowing. */
export interface StockTakeTemplate {
  type: string
  departmentStockTake: CategoryChoice
  selectedList: number | string | null
  input: string
}

interface State {
  stockTakeList: SavedStockTake[]
  stockTakeItems: StockTakeLine[]
}

/**
 * Counting the stock: all lines at once, kept here while they are counted, or, for large stores, a numbered stock take that
 * the services hold while the counts arrive in chunks.
 */
export const stockTakeModule = defineModule({
  state: (): State => ({ stockTakeList: [], stockTakeItems: [] }),

  getters: {
    getStockTakeList: (state: State) => state.stockTakeList,
    getStockTakeItems: (state: State) => state.stockTakeItems,
  },

  mutations: {
    setStockTakeList(state: State, list: SavedStockTake[]) {
      state.stockTakeList = list
    },
    /** New lines start uncounted. */
    setStockTakeItems: (state: State, lines?: Omit<StockTakeLine, 'countedQty'>[] | null) => {
      state.stockTakeItems = (lines ?? []).map((line) => ({ ...line, countedQty: '' }) as StockTakeLine)
    },
    /** By item code; a line that isn't named is not counted. */
    setStockTakeCounts(state: State, counts: ReadonlyMap<string, number>) {
      for (const line of state.stockTakeItems) line.countedQty = counts.get(String(line.PLU)) ?? ''
    },
  },

  actions: {
    async getStockTakeList({ commit }: Context<State>): Promise<void> {
      commit('setStockTakeList', await getList(franchise`savedstocktakes/${await storeDB()}/getAll`))
    },
    async getStockTakeItemsList({ commit }: Context<State>, id: number | string): Promise<StockTakeLine[]> {
      const lines = await getList<StockTakeLine>(franchise`stocktakesavedlist/${await storeDB()}/getPluByID/${id}`)
      commit('setStockTakeItems', lines)
      return lines
    },
    /** Without a main category, every item. */
    async getStockByDepartment(_: Context<State>, categories: CategoryChoice): Promise<StockTakeLine[]> {
      return getList(franchise`stock/${await storeDB()}/getByDepartment`, { query: categories })
    },

    /** Posts the counted lines and opens the report. Lines that weren't counted keep their stock. */
    async finalizeStockTake({ state, commit }: Context<State>): Promise<void> {
      const items = countsOf(state.stockTakeItems)
      const database = await storeDB()
      const count = { user: await actingUser(), PC: await Storage.getPCName(), items }
      const reply = await post(onlineSales`stocktake/${database}`, count, { books: 'Stock take' })
      // The count is booked from here on: whatever the reply looks like, its lines must not be posted again.
      commit('setStockTakeItems', [])
      const id = stockTakeId(reply)
      if (id) openDocument(franchiseLegacy`PDFReport/StockTake/${id}/${database}`)
      else showWarning('The stock take was saved, but its report could not be opened.')
    },

    async startStockTakeChunked(
      _: Context<State>,
      start: StockTakeBy & { scope?: StockTakeScope },
    ): Promise<StartedStockTake> {
      const { scope = {}, createdBy, pc } = start
      return post(
        franchise`stocktake/${await storeDB()}/chunked/start`,
        { scope, createdBy, pc },
        { ...fromSap(start), expect: 'record' },
      )
    },
    async applyStockTakeChunked(_: Context<State>, chunk: StockTakeBy & StockTakeChunk): Promise<ChunkApplyResult> {
      const { stockTakeNumber, chunkId, createdBy, pc, lines = [] } = chunk
      return put(
        franchise`stocktake/${await storeDB()}/chunked/apply-chunk`,
        { stockTakeNumber, chunkId, createdBy, pc, lines },
        { ...fromSap(chunk), ...(await repeatable(`Counts ${chunkId}`)), expect: 'record' },
      )
    },
    async finalizeStockTakeChunked(
      _: Context<State>,
      end: StockTakeBy & Pick<StartedStockTake, 'stockTakeNumber'>,
    ): Promise<void> {
      const { stockTakeNumber, createdBy, pc } = end
      await post(
        franchise`stocktake/${await storeDB()}/chunked/finalize`,
        { stockTakeNumber, createdBy, pc },
        { ...fromSap(end), ...(await repeatable(`End of stock take ${stockTakeNumber}`)) },
      )
    },

    async exportStockTakeTemplate(_: Context<State>, template: StockTakeTemplate): Promise<void> {
      openCountSheet(franchiseLegacy`excel/exportStockTakeTemplate/${await storeDB()}`, template)
    },
    async printStockTakeTemplate(_: Context<State>, template: StockTakeTemplate): Promise<void> {
      openCountSheet(franchiseLegacy`PDFReport/printStockTakeTemplate/${await storeDB()}`, template)
    },
    async exportStockList(
      _: Context<State>,
      list: { showAll: boolean; archived: boolean; direction: string },
    ): Promise<void> {
      openDocument(withQuery(franchiseLegacy`PDFReport/AllCategories/${await storeDB()}`, list))
    },
  },
})

interface StockTakeChunk {
  stockTakeNumber: number | string
  chunkId: string
  lines?: { plu: ItemCode; countedQty: number }[]
}

/** A cleared count is no count of 0, and one that can't be read must not become any number. */
function countsOf(lines: StockTakeLine[]): { plu: ItemCode; counted: number }[] {
  return lines
    .filter(({ countedQty }) => String(countedQty ?? '').trim() !== '')
    .map(({ PLU, Description, countedQty }) => {
      const counted = Number(countedQty)
      if (Number.isFinite(counted)) return { plu: PLU, counted }
      throw new Error(`The count "${countedQty}" of ${Description} (${PLU}) is not a number. Nothing was posted.`)
    })
}

/** Its numbers name it, so that sending it once more books nothing, and after a lost answer nobody needs to be asked. */
async function repeatable(books: string): Promise<{ books: string }> {
  await noteChecked(books)
  return { books }
}

const fromSap = (stockTake: StockTakeBy) => ({ query: { fromSap: stockTake.fromSap === true } })

/** The chosen categories go as fields of their own, in the notation that web forms use for nested ones. */
function openCountSheet(address: Address, { departmentStockTake, ...template }: StockTakeTemplate): void {
  const categories = Object.entries(departmentStockTake).map(([level, name]) => [`departmentStockTake[${level}]`, name])
  openDocument(withQuery(address, { ...template, ...Object.fromEntries(categories) }))
}

/** The number that the counts were booked under. The service answers with JSON or with something that only resembles it. */
function stockTakeId(reply: unknown): string | undefined {
  if (isRecord(reply)) return reply.id ? String(reply.id) : undefined
  return /\bid['"]?\s*:\s*['"]?([\w-]+)/.exec(String(reply))?.[1]
}
