import { openDocument } from '@/core/navigation/documents'
import { actingUser, signature, storeDB } from '@/core/storage/currentSession'
import { messageOf } from '@/core/failures/messageOf'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { generateUUID } from '@/core/values/ids'
import {
  del,
  findRecord,
  franchise,
  get,
  getList,
  onlineSales,
  post,
  postForList,
  printing,
  put,
} from '@/core/requests/http'
import { givenNumber } from '@/core/requests/replies'
import { stillOpen } from '@/core/requests/stillOpen'
import type { DateRange } from '@/core/values/dates'
import { period } from '@/core/values/period'
import type { StoreRecord } from '@/core/storage/records'
import { defineModule } from '@/store/registry'
import { Storage } from '@/core/storage/storage'
import { withGroup } from '@/store/session/session'
import type { Context } from '@/store/store'
import type {
  IncomingTransferFilters,
  IncomingTransferLine,
  NewTransferLine,
  NotReceivedTransferRow,
  PreparationOptionSet,
  RejectedTransferRow,
  SavedTransferRow,
  SentTransferFilters,
  SharedItem,
  SharedItemRow,
  TransferInstruction,
  TransferLine,
  TransferListRow,
} from './transferRecords'

interface State {
  allStores: StoreRecord[]
  franchiseSetting: Record<string, unknown> | null
  itemsToSend: TransferLine[]
  /** The stored transfer whose lines were loaded; `null` while a new one is composed. */
  loadedDocumentNumber: string | number | null
  isSavingTransfer: boolean
  currentSendingItem: TransferLine | null
  remainingItemsToSend: NewTransferLine[]
  /** The next line's key. It only rises, so no line ever takes the key of one that is held or was removed. */
  nextIndex: number
}

let latestLoad = 0

/** A line for what is sold out stays on the list to be read, but no goods leave for it. */
export const isLeaving = ({ sendQty }: NewTransferLine) => toNumber(sendQty) !== 0

/** How much of the item its options are reckoned for. Where nothing is sent that is one, as the goods may turn up yet. */
export const optionedQty = ({ sendQty }: NewTransferLine) => toNumber(sendQty) || 1

/** Stock on its way from one store of the franchise group to another. */
export const stockTransferModule = defineModule({
  state: (): State => ({
    allStores: [],
    franchiseSetting: null,
    itemsToSend: [],
    loadedDocumentNumber: null,
    isSavingTransfer: false,
    currentSendingItem: null,
    remainingItemsToSend: [],
    nextIndex: 0,
  }),

  getters: {
    /** The stores of the current store's franchise group. */
    getStores: (state: State) => state.allStores,
    getFranchiseSettings: (state: State) => state.franchiseSetting,
    getItemsToSend: (state: State) => state.itemsToSend,
    getLoadedTransferNumber: (state: State) => state.loadedDocumentNumber,
    isCurrentlySavingTransfer: (state: State) => state.isSavingTransfer,
    getCurrentSendingItem: (state: State) => state.currentSendingItem,
    getRemainingItemsToSend: (state: State) => state.remainingItemsToSend,
  },

  mutations: {
    /** Runs beside the root module's handler of this name, which keeps the list; without one, the kept list comes back. */
    setAllStores(state: State, stores?: StoreRecord[] | null) {
      if (stores) state.allStores = stores
      else void keptStores().then((kept) => (state.allStores = kept))
    },
    setFranchiseSettings(state: State, settings: Record<string, unknown>) {
      state.franchiseSetting = settings
    },
    setIsSavingTransfer(state: State, isSaving: boolean) {
      state.isSavingTransfer = isSaving
    },
    setRemainingItemsToSend(state: State, items?: NewTransferLine[] | null) {
      state.remainingItemsToSend = items ?? []
    },

    /** The item whose preparation options are chosen next. A line of the list keeps its key, so that its options find it again. */
    setCurrentSendingItem(state: State, item: NewTransferLine) {
      state.currentSendingItem = held(state, item.index) ? (item as TransferLine) : withNewIndex(state, item)
      void Storage.setSendingItem(state.currentSendingItem)
    },
    clearSendingItem(state: State) {
      state.currentSendingItem = null
      void Storage.setSendingItem(null)
    },

    /** Lines come to the end of the list. One that only brings its options takes over those that its earlier copy held. */
    addToItemsToSend(state: State, line: NewTransferLine) {
      const earlier = held(state, line.index)
      if (earlier && line.onlyInstruction) {
        const instructions =
          line.instructions && mergedInstructions([...line.instructions, ...(earlier.instructions ?? [])])
        state.itemsToSend = [
          ...state.itemsToSend.filter((other) => other !== earlier),
          { ...line, index: earlier.index, instructions },
        ]
      } else {
        append(state, line)
      }
    },
    /** Changes the quantity of a line that is held, with the stock as it was read for that, and what its options take of it. */
    updateItemToSend(state: State, line: TransferLine) {
      const earlier = held(state, line.index)
      if (!earlier) return append(state, line)
      const growth = optionedQty(line) / optionedQty(earlier)
      for (const option of earlier.instructions ?? [])
        if (option) option.Qty = roundAmount(toNumber(option.Qty) * growth, 6)
      earlier.sendQty = line.sendQty
      earlier.QTY = line.QTY
    },
    removeFromItemsToSend(state: State, index: number) {
      state.itemsToSend = state.itemsToSend.filter((line) => line.index !== index)
    },
    /** Empties the list. Lines that are still being loaded are ignored when they arrive. */
    clearItemsToSend(state: State) {
      latestLoad += 1
      state.itemsToSend = []
      state.loadedDocumentNumber = null
    },
    setLoadedTransfer(state: State, { documentNumber, lines }: LoadedTransfer) {
      state.itemsToSend = lines.map((line, index) => ({ ...line, index }))
      state.nextIndex = Math.max(state.nextIndex, lines.length)
      state.loadedDocumentNumber = documentNumber
    },
    /** The same transfer as others have changed it. What they have changed gets a key of its own. */
    setChangedTransfer(state: State, lines: NewTransferLine[]) {
      state.itemsToSend = lines.map((line) =>
        line.index === undefined ? withNewIndex(state, line) : (line as TransferLine),
      )
    },
  },

  actions: {
    async getAllStores({ commit }: Context<State>): Promise<StoreRecord[]> {
      const current = await Storage.getCurrentStore()
      if (!current) throw new Error('No store is selected. Open Back Office from a store session and try again.')
      const { Group: group } = await withGroup(current, commit).catch((error: unknown) => {
        console.warn('[stock-transfer/getAllStores] getByDb Group hydrate failed:', messageOf(error))
        return current
      })
      if (!group) throw new Error('Missing store group. Please select a store and try again.')
      const reply = await getList<StoreRecord>(franchise`stores/getByGroup`, { query: { group }, orEmpty: true })
      const stores = reply.sort(byName)
      commit('setAllStores', stores)
      return stores
    },
    async getAllFranchiseSettings({ commit }: Context<State>): Promise<void> {
      const db = await Storage.getCurrentStoreDB()
      if (db)
        commit(
          'setFranchiseSettings',
          await get(franchise`franchise_settings/${db}`, { expect: 'record', orEmpty: true }),
        )
    },

    /** Sends what was composed. Returns the number of the transfer's document, 0 where the service names none. */
    async transferStock(
      { state, commit }: Context<State>,
      { storeID, saleNum }: TransferTarget,
    ): Promise<string | number> {
      const items = state.itemsToSend.filter(isLeaving)
      const body = { storeID, saleNum, items, ...(await signature()) }
      const address = franchise`franchise_stocksent/${await storeDB()}/inititateTransfer`
      const reply = await post(address, body, { books: transferName(body) })
      commit('clearItemsToSend')
      return givenNumber(reply)
    },
    async saveStockTransfer(
      { state, commit }: Context<State>,
      { storeID, saleNum, description }: TransferTarget & { description: string },
    ): Promise<void> {
      const body = { saleNum, storeID, description, items: state.itemsToSend, ...(await signature()) }
      const address = franchise`Franchise_PendingTransfer/${await storeDB()}/saveTransferOnline`
      await post(address, body, { books: transferName(body) })
      commit('clearItemsToSend')
    },
    /** Changes a transfer that is under way, in both stores. Its edit lock must be held. */
    async updateSentTransfer(
      { commit }: Context<State>,
      { stockSentId, storeID, saleNum, items, total }: SentTransferChange,
    ): Promise<void> {
      const address = franchise`franchise_stocksent/${await storeDB()}/updateSentTransfer/${stockSentId}`
      await put(address, { storeID, saleNum, items, total })
      commit('clearItemsToSend')
    },
    /** Takes the edit lock of a sent transfer. Whoever stops waiting doesn't end the request: its answer says what to release. */
    async setTransferEditing(_: Context<State>, id: number | string): Promise<void> {
      const address = franchise`franchise_stocksent/${await storeDB()}/setEditing/${id}/true`
      await post(address, undefined, { as: 'note' })
    },
    async clearTransferEditing(_: Context<State>, id: number | string): Promise<void> {
      const address = franchise`franchise_stocksent/${await storeDB()}/setEditing/${id}/false`
      await post(address, undefined, { as: 'note' })
    },
    /** Opens a rejected transfer again. */
    async markTransferAsEdited(_: Context<State>, id: number | string): Promise<void> {
      const address = franchise`franchise/editReject/${await storeDB()}/${id}/${await actingUser()}`
      await get(address, { as: 'write' })
    },
    /** The lines of a stored transfer take the place of the list. The newest request wins. */
    async getItemsByDocumentNumber({ commit }: Context<State>, documentNumber: string | number): Promise<void> {
      const load = ++latestLoad
      const lines = await readTransferLines(documentNumber)
      if (load === latestLoad) commit('setLoadedTransfer', { documentNumber, lines })
    },
    async deleteTransfer(_: Context<State>, documentNumber: string | number): Promise<void> {
      await del(franchise`franchise_stocksent/${await storeDB()}/deleteTransferByDocumentNumber`, {
        query: { documentNumber },
      })
    },

    async getIncomingTransfers(_: Context<State>, filters: IncomingTransferFilters): Promise<TransferListRow[]> {
      return searchIncoming(filters)
    },
    async getRejectedTransfers(_: Context<State>, filters: SentTransferFilters): Promise<RejectedTransferRow[]> {
      const address = franchise`franchise_stocksent/${await storeDB()}/search`
      return postForList(address, filters, { orEmpty: true })
    },
    async getNotReceived(_: Context<State>): Promise<NotReceivedTransferRow[]> {
      return getList(franchise`pending/getBySenderDB/${await storeDB()}`, { orEmpty: true })
    },
    async getSavedTransfers(
      _: Context<State>,
      filter: { id?: number | string | null; Description?: string } & Partial<DateRange>,
    ): Promise<SavedTransferRow[]> {
      return getList(franchise`Franchise_PendingTransfer/${await storeDB()}/search`, {
        query: { ...period.range, ...filter },
        orEmpty: true,
      })
    },

    async getTransferByDocument(_: Context<State>, transfer: IncomingTransfer): Promise<IncomingTransferLine[]> {
      return readIncomingLines(transfer)
    },
    /**
     * Books the transfer into this store, if it still has the `lines` and the `total` that were shown. Returns the number of
     * the goods received voucher, 0 where the service names none. By its `localid` the service knows a request that is sent
     * again, since the answer to the first was lost.
     */
    async acceptTransferByDocumentNumber(
      _: Context<State>,
      { localid = generateUUID(), lines, total, ...transfer }: IncomingTransfer & ShownTransfer & { localid?: string },
    ): Promise<string | number> {
      await stillAsShown(transfer, { lines, total })
      const body = { ...transfer, ...(await signature()), localid }
      const address = franchise`franchise_stocksent/${await storeDB()}/acceptTransferByDocumentNumber`
      return givenNumber(await post(address, body, { books: answerTo(transfer) }))
    },
    /** The service finds the transfer by its number alone. */
    async rejectTransferByDocumentNumber(
      _: Context<State>,
      { reason, ...transfer }: IncomingTransfer & { reason: string },
    ): Promise<void> {
      await stillWaiting(transfer)
      const address = franchise`franchise_stockpending/${await storeDB()}/rejectTransferByDocumentNumber`
      const refusal = { reason, documentNumber: transfer.documentNumber }
      await post(address, refusal, { books: answerTo(transfer) })
    },
    /** `StoreDB` is the receiving store's database. */
    async printTransfer(_: Context<State>, { id, StoreDB }: { id: string | number; StoreDB: string }): Promise<void> {
      openDocument(printing`franchise_transfer/${StoreDB}/viewRecord/${id}`)
    },

    async getStockInBothStores(
      _: Context<State>,
      { storeID, Plu, Description }: { storeID: number | string; Plu?: string; Description?: string },
    ): Promise<SharedItemRow[]> {
      return postForList(franchise`franchise/search_stock/match/${await Storage.getCurrentStoreID()}/${storeID}`, {
        Plu,
        Description,
        limit: mostSharedItems,
      })
    },
    async getStockItemInBothStores(
      _: Context<State>,
      { storeID, Plu }: { storeID: number | string; Plu: string },
    ): Promise<SharedItem | null> {
      return findRecord(franchise`franchise/search_stock/matchOne/${await Storage.getCurrentStoreID()}/${storeID}`, {
        query: { Plu },
      })
    },
    async getCookingInstruction(_: Context<State>, plu: string): Promise<PreparationOptionSet> {
      return get(onlineSales`cookinginstruction/${await storeDB()}/${plu}`, { expect: 'record', orEmpty: true })
    },
  },
})

/** A search for items that two stores hold answers no more than these. */
export const mostSharedItems = 50

interface LoadedTransfer {
  documentNumber: string | number | null
  lines: NewTransferLine[]
}

interface TransferTarget {
  /** `CustomerID` of the receiving store. */
  storeID: number | string
  /** Document number of a saved or rejected transfer that goes on its way. */
  saleNum?: number | string | null
}

interface SentTransferChange extends TransferTarget {
  stockSentId: number | string
  items: TransferLine[]
  total: number
}

/** Each sending store numbers its own transfers, so the receiving store needs both number and sender. */
interface IncomingTransfer {
  documentNumber: string | number
  senderID: string | number
}

/** What the receiver has checked. */
interface ShownTransfer {
  lines?: IncomingTransferLine[]
  /** With what the options of its items cost, which the lines don't tell. */
  total?: number
}

/** One transfer, whether it is sent or saved for later. */
export const transferName = ({ storeID, saleNum }: TransferTarget) => `Transfer ${saleNum ?? ''} to ${storeID}`

/** A rejection returns the stock to its sender, so it must not follow an acceptance whose answer was lost. */
const answerTo = ({ documentNumber, senderID }: IncomingTransfer) =>
  `Answer to transfer ${documentNumber} from ${senderID}`

/** The lines of a saved, sent or rejected transfer, without keys of this device and without the stock of that day. */
export async function readTransferLines(documentNumber: string | number): Promise<NewTransferLine[]> {
  const address = franchise`franchise_transfer/${await storeDB()}/getItemsByDocumentNumberFromSender`
  const lines = await getList<TransferLine>(address, { query: { documentNumber } })
  return lines.map(({ index: _index, QTY: _QTY, ...line }) => ({
    ...line,
    instructions: line.instructions?.map(withRoundedPrice),
  }))
}

/** What the current store has yet to accept, or the store of the database given. */
export async function searchIncoming(filters: IncomingTransferFilters, database?: string): Promise<TransferListRow[]> {
  const address = franchise`franchise_stockpending/${database ?? (await storeDB())}/search`
  return postForList(address, filters, { orEmpty: true })
}

export async function readIncomingLines(
  { documentNumber, senderID }: IncomingTransfer,
  database?: string,
): Promise<IncomingTransferLine[]> {
  const address = franchise`franchise_transfer/${database ?? (await storeDB())}/transferLine/${documentNumber}`
  return getList(address, { query: { senderID } })
}

/** The transfer as the list of those that wait for an answer has it; nothing once it was accepted or rejected. */
export async function readWaitingTransfer({
  documentNumber,
  senderID,
}: IncomingTransfer): Promise<TransferListRow | undefined> {
  const waiting = await searchIncoming({
    DocumentNumber: String(documentNumber),
    from: senderID,
    proccessed: false,
    Archived: false,
    OrderBy: ['DateTime desc'],
  })
  return waiting.find(({ DocumentNumber }) => String(DocumentNumber) === String(documentNumber))
}

/** The sender can change a transfer until it is answered, also while the goods are being checked. */
async function stillAsShown(transfer: IncomingTransfer, { lines, total }: ShownTransfer): Promise<void> {
  const reading = lines && readIncomingLines(transfer)
  // The lines of an answered transfer can't be read any more. That it was answered is told instead.
  reading?.catch(() => undefined)
  const waiting = await stillWaiting(transfer)
  await stillOpen(Promise.resolve(reading), (linesNow) => {
    const isAsShown =
      (total === undefined || toNumber(waiting.Total) === total) && contentOf(linesNow) === contentOf(lines)
    return !isAsShown && 'The sender has changed this transfer. Please check its items again.'
  })
}

async function stillWaiting(transfer: IncomingTransfer): Promise<TransferListRow> {
  const words = `Transfer ${transfer.documentNumber} has been accepted or rejected already.`
  return (await stillOpen(readWaitingTransfer(transfer), (waiting) => !waiting && words))!
}

/** Whatever the order in which they arrive. */
const contentOf = (lines: IncomingTransferLine[] = []) =>
  JSON.stringify(lines.map(({ Plu, Selling, Qty }) => `${Plu} ${Selling} ${Qty}`).sort())

const held = (state: State, index: number | undefined) => state.itemsToSend.find((line) => line.index === index)

/** The line keeps its key where no other line has it. */
function append(state: State, line: NewTransferLine): void {
  const { index } = line
  if (index === undefined || held(state, index)) {
    state.itemsToSend.push(withNewIndex(state, line))
  } else {
    state.itemsToSend.push({ ...line, index })
    state.nextIndex = Math.max(state.nextIndex, index + 1)
  }
}

function withNewIndex(state: State, line: NewTransferLine): TransferLine {
  const index = state.nextIndex
  state.nextIndex += 1
  return { ...line, index }
}

/** An option travels at the price that the screen shows. */
export function withRoundedPrice<Option extends { Price: number }>(option: Option): Option {
  return { ...option, Price: roundAmount(toNumber(option?.Price)) }
}

/** One entry for each option, in the order of first appearance; portions add up. */
function mergedInstructions(instructions: TransferInstruction[]): TransferInstruction[] {
  const merged = new Map<number, TransferInstruction>()
  for (const option of instructions) {
    const first = merged.get(option.CookingNum)
    merged.set(option.CookingNum, first ? { ...first, count: toNumber(first.count) + toNumber(option.count) } : option)
  }
  return [...merged.values()]
}

const byName = (one: StoreRecord, other: StoreRecord) => (one.StoreName ?? '').localeCompare(other.StoreName ?? '')

async function keptStores(): Promise<StoreRecord[]> {
  const current = await Storage.getCurrentStore()
  return (await Storage.getAllStores()) ?? (current ? [current] : [])
}
