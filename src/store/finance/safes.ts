import { openDocument } from '@/core/navigation/documents'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { backOffice, franchiseLegacy, get, getList, getNumber, getRecord, post, withQuery } from '@/core/requests/http'
import type { BookingName } from '@/core/requests/repeats'
import type { DateRange } from '@/core/values/dates'
import { toNumber } from '@/core/values/numbers'
import { period } from '@/core/values/period'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

export type SafeType = 'CASH' | 'BANK' | 'CHEQUE'

/** A safe, bank or cheque account. */
export interface SafeAccountRecord {
  /** Id in the chart of accounts. */
  id: number | string
  ChartName: string
  Balance: number | string
  symbol: string
  Currency: string
  /** The account that cash goes to unless another one is named. */
  PrimaryCash: boolean
  PrimaryBank: boolean
}

export interface SafeDetailsRecord {
  chartName: string
  /** The balance the system expects. */
  balance: number
  moneyIN: number
  moneyOUT: number
  symbol: string
}

export interface SafeTransactionRow {
  id: number | string
  reason: string
  date: string
  user: string
  amount: number
  /** "1" once it was taken into a close. */
  closed: string
  /** The journal that the entry belongs to. */
  groupID: number | string
}

/** One side of an account. */
interface WantedMovements {
  chartID: number | string
  debit?: boolean
  /** Also those that were taken into a close. */
  closed: boolean
}

/** An account of the chart that fixed assets are booked on. */
export interface AssetAccount {
  chartName: string
  [field: string]: unknown
}

interface TransactionParty {
  chartName: string
  amount: number
}

/** Between which accounts the money of one journal went. */
export interface TransactionPartiesEntry {
  groupID: number | string
  sentFrom: TransactionParty[]
  receivedTo: TransactionParty[]
}

export interface MoneyMoveRequest {
  /** Names of the accounts. */
  from: string
  to: string
  /** "yyyy-MM-dd HH:mm:ss" */
  date: string
  amount: number | string
  reason: string
  transactionFee: number
}

export interface BranchMoneyMove {
  fromChartId: number | string
  toChartId: number | string
  fromStoreDB: string
  toStoreDB: string
  user: string
  amount: number | string
  reason: string
}

export const moveName = ({ from, to, amount, reason }: MoneyMoveRequest): BookingName => [
  'Money move',
  from,
  to,
  amount,
  reason,
]
export const branchMoveName = ({ fromChartId, toChartId, toStoreDB, amount, reason }: BranchMoneyMove): BookingName => [
  'Money move between branches',
  fromChartId,
  `${toStoreDB} ${toChartId}`,
  amount,
  reason,
]

interface State {
  currentSafeType: SafeType
  safes: SafeAccountRecord[]
}

let newestList = 0

/** Where the store keeps its money: safes, bank and cheque accounts, and the moves between them. */
export const safeModule = defineModule({
  state: (): State => ({ currentSafeType: 'CASH', safes: [] }),

  getters: {
    getSafes: (state: State) => state.safes,
    getCurrentSafeType: (state: State) => state.currentSafeType,
  },

  mutations: {
    setSafes(state: State, safes: SafeAccountRecord[]) {
      state.safes = safes
    },
    setSafeType(state: State, type: SafeType) {
      state.currentSafeType = type
    },
  },

  actions: {
    /** Called without a type, reloads the type that was listed last. */
    async getSafesByTpe(
      { commit, state }: Context<State>,
      { type, archive }: { type?: SafeType; archive: boolean },
    ): Promise<void> {
      if (type) commit('setSafeType', type)
      const request = (newestList += 1)
      const listed = state.currentSafeType
      const safes = await readSafes(await storeDB(), listed, archive)
      // The user may switch tabs before a list arrives: only the newest reply is used.
      if (request === newestList) commit('setSafes', safes)
    },
    /** Names of the accounts that can pay. */
    async getAllSafes(_: Context<State>): Promise<string[]> {
      return getList(backOffice`chartOfAccounts/${await storeDB()}/getAllPaymentSafes`)
    },
    /** Without a currency, accounts in every currency are searched. */
    async searchSafes(_: Context<State>, filter: { safeName: string; currency?: string | null }): Promise<string[]> {
      return getList(backOffice`chartOfAccounts/${await storeDB()}/searchSafes`, { query: filter })
    },
    async searchAssetCategories(_: Context<State>): Promise<AssetAccount[]> {
      return getList(backOffice`chartOfAccounts/${await storeDB()}/getAccountsByType/asset`, {
        query: { archived: false },
      })
    },

    async getSafeDetails(_: Context<State>, chartID: number | string): Promise<SafeDetailsRecord> {
      const address = backOffice`safeFunctions/${await storeDB()}/getSafeDetails`
      const safe = await getRecord<SafeDetailsRecord>(address, { query: { chartID }, having: 'chartName' })
      const { balance, moneyIN, moneyOUT } = safe
      return { ...safe, balance: toNumber(balance), moneyIN: toNumber(moneyIN), moneyOUT: toNumber(moneyOUT) }
    },
    async getSafeTransactions(_: Context<State>, wanted: WantedMovements): Promise<SafeTransactionRow[]> {
      return readMovements(wanted, period.range)
    },
    /** Anything but a list says that no journal is known. */
    async getTransactionParties(
      _: Context<State>,
      { chartID }: { chartID: number | string },
    ): Promise<TransactionPartiesEntry[]> {
      const address = backOffice`safeFunctions/${await storeDB()}/getTransactionParties`
      const journals = await get(address, { query: { chartID, ...period.range } })
      return Array.isArray(journals) ? journals : []
    },

    // After a move the screen tells its success first, and then starts anew with the new balances.
    async moveMoneyBetweenAccounts(_: Context<State>, move: MoneyMoveRequest): Promise<void> {
      const body = { ...move, user: await movingUser() }
      await post(backOffice`safeFunctions/${await storeDB()}/moveMoneyBetweenAccounts`, body, { books: moveName(move) })
    },
    async moveMoneyBetweenFranchise(_: Context<State>, move: MoneyMoveRequest): Promise<void> {
      const DB = await storeDB()
      await post(
        backOffice`chartOfAccounts/${DB}/move-money-to-branch`,
        { ...move, user: await movingUser() },
        { query: { DB }, books: moveName(move) },
      )
    },
    async moveMoneyBetweenFranchises(_: Context<State>, move: BranchMoneyMove): Promise<void> {
      const address = backOffice`chartOfAccounts/${move.fromStoreDB}/move-money-to-branch`
      await post(address, move, { books: branchMoveName(move) })
    },

    /** What earlier closes were off by. Nothing is answered for an account that was never closed. */
    async getSafeCloseTotal(_: Context<State>, safeName: string): Promise<number> {
      return getNumber(franchiseLegacy`SafeClose/getTotal/${await storeDB()}`, { query: { safeName }, orEmpty: true })
    },
    async closeSafe(_: Context<State>, close: { chart_id: number | string; amount: number | string }): Promise<void> {
      await post(backOffice`safeFunctions/${await storeDB()}/closeSafe`, { ...close, user: await actingUser() })
    },
    async safeCloseReport(_: Context<State>, safeName?: string): Promise<void> {
      openDocument(withQuery(franchiseLegacy`SafeClose/exportReport/${await storeDB()}`, { ...period.range, safeName }))
    },
  },
})

/** The accounts of any store of the group. */
export function readSafes(database: string, type: SafeType | 'All', archive = false): Promise<SafeAccountRecord[]> {
  return getList(backOffice`chartOfAccounts/${database}/getSafeByType`, { query: { type, archive }, orEmpty: true })
}

export async function readMovements(
  { closed, debit, chartID }: WantedMovements,
  range: DateRange,
  /** That of the account's store, where it isn't the current one. */
  database?: string,
): Promise<SafeTransactionRow[]> {
  const query = { ...range, closed, debit: debit ? 1 : 0, chartID }
  return getList(backOffice`safeFunctions/${database ?? (await storeDB())}/getSafeTransactions`, {
    query,
    orEmpty: true,
  })
}

export const moveNeedsEmployee = 'A move of money is recorded under an employee, and none is logged in to this store.'

/** Head office enters a store without an employee, and no money may move in nobody's name. */
async function movingUser(): Promise<string> {
  const user = await actingUser()
  if (!user) throw new Error(`${moveNeedsEmployee} Nothing was sent.`)
  return user
}
