/*
 * Reads account names and transfers between branches, and posts manual journals. Nothing that is
 * read is kept in the state, which holds just the fixed list of account types; callers get the
 * results directly.
 */
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { backOffice, getList, post } from '@/core/requests/http'
import type { BookingName } from '@/core/requests/repeats'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

export type ChartType = 'Asset' | 'Equity' | 'Expense' | 'Liability' | 'Revenue'

/** Money that one branch sent to another. */
export interface BranchTransferRecord {
  id: number
  user: string
  from_branch: string
  fromChart: string
  to_branch: string
  toChart: string
  amount: number | string
  reason: string
  created: string
}

export interface LedgerEntryLine {
  account: string | null
  value: number
  chartType: ChartType | null
  debit: boolean
  index: number
}

export interface ManualLedgerEntry {
  findeb: string
  reason: string
  /** Id of the currency. */
  currency: number | string
  dateTime: string
  date: string
  enties: LedgerEntryLine[]
}

/**
 * The lines are part of the name as JSON text, so two journals with the same reason but different
 * amounts or accounts have different names. The order of the lines counts too.
 */
export const journalName = ({ reason, enties }: ManualLedgerEntry): BookingName => [
  'Manual journal',
  reason,
  JSON.stringify(enties),
]

interface State {
  chartTypes: ChartType[]
}

export const coaModule = defineModule({
  state: (): State => ({ chartTypes: ['Asset', 'Equity', 'Expense', 'Liability', 'Revenue'] }),

  getters: {
    getChartTypes: (state: State) => state.chartTypes,
  },

  actions: {
    /** The distinct names of the accounts of a type, sorted with upper case before lower case. */
    async getChartsByType(
      _: Context<State>,
      { type, currency }: { type: string; currency: string },
    ): Promise<string[]> {
      const names = await getList<string>(backOffice`chartOfAccounts/${await storeDB()}/getAccounts/${type}`, {
        query: { Currency: currency },
        orEmpty: true,
      })
      // An empty reply gives no names. For example, 'bank', 'Cash', 'Cash' becomes 'Cash', 'bank'.
      return [...new Set(names || [])].sort()
    },
    // The caller names the database, so the records need not be those of the current store.
    async getBranchTransferRecords(
      _: Context<State>,
      { from, to, limit, database }: { from?: string; to?: string; limit?: number | string; database: string },
    ): Promise<BranchTransferRecord[]> {
      // An empty text or a limit of 0 becomes `null`, the same as a filter that wasn't given.
      const query = { from: from || null, to: to || null, limit: limit || null }
      return (
        (await getList<BranchTransferRecord>(backOffice`chartOfAccounts/${database}/branch-records`, {
          query,
          orEmpty: true,
        })) || []
      )
    },
    async processManualLedgerEntry(_: Context<State>, entry: ManualLedgerEntry): Promise<void> {
      // The acting user comes last and so replaces any `user` in the entry; the caller's object
      // stays as it was.
      const body = { ...entry, user: await actingUser() }
      // Named after the entry rather than the body, so the user plays no part in the name.
      await post(backOffice`chartOfAccounts/${await storeDB()}/manualEntry`, body, {
        books: journalName(entry),
      })
    },
  },
})
