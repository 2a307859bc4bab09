/*
 * Builds actions that open pages of the analytics platform and fetches daily turnover. The page
 * actions all end in `openFranchisePlatform`, with or without the current store's database, and
 * the `last…TurnOver` actions all end in `getDailyTurnover` with a range of their own. The
 * module's state stays empty, so a caller uses what the action returns.
 */
import { openDocument } from '@/core/navigation/documents'
import { storeDB } from '@/core/storage/currentSession'
import { periods, type DateRange } from '@/core/values/dates'
import { franchiseLegacy, getList } from '@/core/requests/http'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

/** One day of turnover. */
export interface TurnoverDay {
  day: string
  sales: number
  cost: number
  /** Pieces sold, where the service counts them. */
  qty?: number
}

/** Ways into the analytics platform, and the turnover of the last days. */
export const reportsModule = defineModule({
  state: () => ({}),

  actions: {
    openGrvReceived: storePage('GrvReports'),
    openBelowMin: storePage('ReOrderStock'),
    OpenAccount: storePage('accountsReports'),
    OpenCashup: page('CashUpDashboard'),
    OpenFranchise: page('FinanceDashboard'),
    openFinance: page('FinanceDashboard'),
    OpenHome: page('dashboard'),
    openStock: page('StockDashboard'),
    openVat: page('vatReports'),
    openSales: page('SalesDashboard'),
    openSupervisor: page('SupervisorDashboard'),

    async getDailyTurnover(_: Context<object>, range: DateRange): Promise<TurnoverDay[]> {
      return getList(franchiseLegacy`sales/getDailyTurnover/${await storeDB()}`, { query: range })
    },
    last7DaysTurnOver: turnoverOf(7),
    last10DaysTurnOver: turnoverOf(10),
    last14DaysTurnOver: turnoverOf(14),
    last30DaysTurnOver: turnoverOf(30),
    last90DaysTurnOver: turnoverOf(90),

    async exportSalesDump(_: Context<object>): Promise<void> {
      openDocument(franchiseLegacy`excel/exportSalesDump/${await storeDB()}`)
    },
  },
})

/** A page over all the account's stores. */
function page(name: string) {
  return ({ dispatch }: Context<object>): Promise<void> => dispatch('openFranchisePlatform', { name })
}

/** A page about the current store. */
function storePage(name: string) {
  // The database is looked up on each dispatch, so the page follows a change of store.
  return async ({ dispatch }: Context<object>): Promise<void> =>
    dispatch('openFranchisePlatform', { name, storeDB: await storeDB() })
}

/**
 * Has to remain a function declaration, like the two above: the module calls it before this point,
 * where a `const` couldn't be used yet.
 */
function turnoverOf(days: number) {
  // The range is computed on each dispatch; outside the inner function it would stay fixed while
  // the program runs.
  return ({ dispatch }: Context<object>): Promise<TurnoverDay[]> => dispatch('getDailyTurnover', periods.lastDays(days))
}
