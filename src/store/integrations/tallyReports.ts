/*
 * Offers a fixed catalogue of Tally exports and downloads the one that is chosen. A caller takes a
 * definition from the tallyCatalog getter and dispatches it with its parameters; the action then
 * builds the address for a store and answers the file as a Blob. Progress and the error text go
 * into the module's state through mutations, and a failure reaches the caller as well.
 */
import { storeDB } from '@/core/storage/currentSession'
import { tellInPlace } from '@/core/failures/errorHandler'
import { isTrue } from '@/core/values/flags'
import { getFile, printing, type Address } from '@/core/requests/http'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

/** A spreadsheet that the print service makes for the Tally accounting package. */
export interface TallyReportDefinition {
  name: string
  /**
   * A function, because the store is known only when the download starts.
   */
  path: (database: string) => Address
  /** What the report is asked with, in this order. */
  query: Record<string, 'date' | 'boolean'>
  format: 'xlsx'
}

export interface TallyParameters {
  from: string
  to: string
  refund?: boolean | string
  /** Another store than the current one. */
  DB?: string
}

/**
 * The const assertion keeps 'date' as a literal type; widened to string, it would not fit the
 * query type of a definition.
 */
const period = { from: 'date', to: 'date' } as const

const catalogue: TallyReportDefinition[] = [
  {
    name: 'Sales and Sales Returns',
    path: (database) => printing`tally/${database}/sales`,
    query: { ...period, refund: 'boolean' },
    format: 'xlsx',
  },
  {
    name: 'Purchases and Purchase Returns',
    path: (database) => printing`tally/${database}/purchases`,
    query: { ...period, refund: 'boolean' },
    format: 'xlsx',
  },
  {
    name: 'Customer Receipts',
    path: (database) => printing`tally/${database}/customerReceipts`,
    query: period,
    format: 'xlsx',
  },
  {
    name: 'Contra Entries',
    path: (database) => printing`tally/${database}/contraEntries`,
    query: period,
    format: 'xlsx',
  },
  {
    name: 'Supplier Payments',
    path: (database) => printing`tally/${database}/supplierPayments`,
    query: period,
    format: 'xlsx',
  },
  { name: 'Expenses', path: (database) => printing`tally/${database}/expenses`, query: period, format: 'xlsx' },
]

interface State {
  loading: boolean
  error: string | null
}

/** Accounting exports for Tally. The screen shows how the download goes. */
export const tallyReportsModule = defineModule({
  state: (): State => ({ loading: false, error: null }),
  getters: {
    // Hands out the shared array itself, not a copy, so callers must not change it.
    tallyCatalog: () => catalogue,
    tallyLoading: (state: State) => state.loading,
    tallyError: (state: State) => state.error,
  },
  mutations: {
    SET_LOADING(state: State, loading: boolean) {
      state.loading = loading
    },
    SET_ERROR(state: State, error: string | null) {
      state.error = error
    },
  },

  actions: {
    async downloadTallyReport(
      { commit }: Context<State>,
      { def, params }: { def: TallyReportDefinition; params: TallyParameters },
    ): Promise<Blob> {
      commit('tallyReports/SET_LOADING', true)
      // Clears the message of an earlier failure, so that it doesn't stand beside the new
      // download.
      commit('tallyReports/SET_ERROR', null)
      try {
        // The test is for the key, not its value: { refund: undefined } becomes refund: false,
        // whereas parameters without the key are passed on as they are.
        const query = 'refund' in params ? { ...params, refund: isTrue(params.refund) } : params
        // An empty DB counts as none, and the current store is looked up only in that case.
        const address = def.path(params.DB || (await storeDB()))
        // Awaiting here keeps a failed download inside the try, so the catch can record it.
        return (await getFile(address, { query, headers: { Accept: 'application/octet-stream' } })).data
      } catch (failure) {
        commit('tallyReports/SET_ERROR', tellInPlace(failure, 'Failed to download report'))
        throw failure
      } finally {
        // Runs after success and failure alike, so the flag can't stay on once the download has
        // ended.
        commit('tallyReports/SET_LOADING', false)
      }
    },
  },
})
