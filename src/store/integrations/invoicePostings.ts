/*
 * Builds one store module per ERP system that loads reports about posted invoices. Each action
 * names an address, a query and the expected shape, and hands them to `load`, which sends the
 * request and passes the reply to a mutation. Failures do not reject: the reason is returned and,
 * for the latest request of a report, kept in `error`. The modules are alike except for the getter
 * of their key and the `provider` they send.
 */
import { tellInPlace } from '@/core/failures/errorHandler'
import { get, onlineSales, type Address } from '@/core/requests/http'
import { isNothing, type Expectation } from '@/core/requests/replies'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

export interface InvoicePostSummary {
  totalAttempts: number
  successAttempts: number
  failedAttempts: number
  pendingAttempts: number
  duplicateAttempts: number
  uniqueInvoices: number
  avgAttemptsPerInvoice: number
  firstPostedAt: string
  lastUpdatedAt: string
}

/**
 * One step of the time series, whose length follows the `granularity` asked for.
 */
export interface InvoicePostBucket {
  bucketStart: string
  total: number
  success: number
  failed: number
  pending: number
  duplicate: number
}

export type InvoicePostStatus = 'SUCCESS' | 'FAILED' | 'PENDING' | 'DUPLICATE'

/** One attempt to post an invoice to the ERP system. */
export interface InvoicePostAttempt {
  invoiceNumber: string
  attemptNumber?: number
  attemptType?: string
  status: InvoicePostStatus
  /** The document that the system made of it, in the field of that system. */
  sapDocumentNumber?: string
  sageDocumentNumber?: string
  sage300DocumentNumber?: string
  firstPostedAt: string
  lastUpdatedAt: string
  /** What the system said, often as JSON. */
  messagePreview?: string
}

export interface InvoiceRetryStats {
  /** From 0 to 1. */
  retryRatio: number
  p95Attempts: number
  maxAttempts: number
  totalUniqueInvoices: number
}

interface State {
  /**
   * Null until the first answer, and again after an empty one.
   */
  summary: InvoicePostSummary | null
  timeSeries: InvoicePostBucket[]
  statusBreakdown: unknown
  recent: InvoicePostAttempt[]
  /**
   * Filled invoice by invoice; loading one leaves the attempts of the others in place.
   */
  attemptsByInvoice: Record<string, InvoicePostAttempt[]>
  retryStats: InvoiceRetryStats | null
  topErrors: unknown[]
  /**
   * Follows `fetchSummary` only; the other reports do not touch it.
   */
  loading: boolean
  /**
   * Shared by the reports: any new request clears it, even one for a different report than the one
   * that failed.
   */
  error: string | null
  /** The last request for each report: the reply to an earlier one, or to one about the last store, changes nothing. */
  requests: Record<string, symbol>
}

/** A store and, where dates are given, a period. */
interface Scope {
  db: string
  from?: string | null
  to?: string | null
}

/**
 * Names of getters, looked up whenever a request is made, so that a key fetched after the module
 * was built is used.
 */
type KeyGetter = 'integrations/sap/sapApiKey' | 'integrations/sage/sageApiKey' | 'integrations/sage300/sage300ApiKey'

/** How the posting of sales invoices to each ERP system goes. */
export const invoicePostingModules = {
  'sapInvoices-dashboard': postingMonitor('integrations/sap/sapApiKey'),
  'sageInvoices-dashboard': postingMonitor('integrations/sage/sageApiKey', 'sage'),
  'sage300Invoices-dashboard': postingMonitor('integrations/sage300/sage300ApiKey', 'sage300'),
}

/** None of its actions fails: each answers why it did, which is also kept as `error`, and what was loaded before stays. */
function postingMonitor(keyGetter: KeyGetter, provider?: string) {
  // Kept in a constant because they serve twice: registered with the module, and passed to `load`,
  // which calls them directly on the state.
  const mutations = {
    SET_LOADING(state: State, loading: boolean) {
      state.loading = loading
    },
    SET_ERROR(state: State, error: string | null) {
      state.error = error
    },
    SET_SUMMARY(state: State, summary: InvoicePostSummary | null) {
      state.summary = summary
    },
    SET_BREAKDOWN(state: State, breakdown: unknown) {
      state.statusBreakdown = breakdown
    },
    SET_RETRY_STATS(state: State, stats: InvoiceRetryStats | null) {
      state.retryStats = stats
    },
    // `load` hands over null for an empty reply. Turning it into a list spares the readers of the
    // getter a check; the next two mutations do the same.
    SET_TIMESERIES(state: State, buckets?: InvoicePostBucket[] | null) {
      state.timeSeries = buckets ?? []
    },
    SET_RECENT(state: State, attempts?: InvoicePostAttempt[] | null) {
      state.recent = attempts ?? []
    },
    SET_TOP_ERRORS(state: State, errors?: unknown[] | null) {
      state.topErrors = errors ?? []
    },
    // Replaces the record with a copy that has the new rows, instead of changing the old one. An
    // invoice without rows gets an empty list.
    SET_ATTEMPTS_FOR(
      state: State,
      { invoiceNumber, rows }: { invoiceNumber: string; rows?: InvoicePostAttempt[] | null },
    ) {
      state.attemptsByInvoice = { ...state.attemptsByInvoice, [invoiceNumber]: rows ?? [] }
    },
  }

  // The common path of the reports. It answers undefined when the request went well, even if a
  // newer one has made its reply useless, and otherwise the reason as text. `take` is called only
  // for the latest request to the address, and not on failure, so earlier data stays.
  async function load<Reply>(
    { state, getters }: Context<State>,
    address: Address,
    { query, expect }: { query: object; expect: Expectation['expect'] },
    take: (state: State, reply: Reply | null) => void,
    otherwise: string,
  ): Promise<string | undefined> {
    // A new symbol equals no other, so it marks this very call. If A and then B ask for the same
    // address, the entry holds B's symbol; A's reply no longer matches and is dropped, whichever
    // arrives first.
    const mine = Symbol()
    const isLatest = () => state.requests[address] === mine
    const key = getters[keyGetter]
    state.requests[address] = mine
    state.error = null
    try {
      // Without a key the request still goes out, just without the header.
      const headers = key ? { 'X-Api-Key': key } : undefined
      // An empty reply is let through here and becomes null below, so that an empty log does not
      // count as a failure. Replies of another shape than `expect` end in the catch.
      const reply = await get<Reply>(address, { query: filled(query), headers, expect, orEmpty: true })
      if (isLatest()) take(state, isNothing(reply) ? null : reply)
      return undefined
    } catch (failure) {
      // The caller learns the reason even when a newer request has taken over; only the shared
      // `error` is left alone then.
      const reason = tellInPlace(failure, otherwise)
      if (isLatest()) state.error = reason
      return reason
    }
  }

  return defineModule({
    // Built anew on each call, so the three modules do not share lists or the `requests` record.
    state: (): State => ({
      summary: null,
      timeSeries: [],
      statusBreakdown: null,
      recent: [],
      attemptsByInvoice: {},
      retryStats: null,
      topErrors: [],
      loading: false,
      error: null,
      requests: {},
    }),
    getters: {
      summary: (state: State) => state.summary,
      timeSeries: (state: State) => state.timeSeries,
      statusBreakdown: (state: State) => state.statusBreakdown,
      recent: (state: State) => state.recent,
      retryStats: (state: State) => state.retryStats,
      topErrors: (state: State) => state.topErrors,
      loading: (state: State) => state.loading,
      error: (state: State) => state.error,
      // Gives a function, as a getter takes no argument of its own. An invoice that was not loaded
      // and one without attempts both yield an empty list.
      attemptsFor: (state: State) => (invoiceNumber: string) => state.attemptsByInvoice[invoiceNumber] ?? [],
    },
    mutations,

    actions: {
      async fetchSummary(context: Context<State>, { db, from, to }: Scope): Promise<string | undefined> {
        context.state.loading = true
        // Since `load` catches a failing request and returns the reason, the line that ends
        // `loading` is reached in that case too.
        const failure = await load(
          context,
          onlineSales`dashboard/invoices/summary`,
          { query: { db, provider, from, to }, expect: 'record' },
          mutations.SET_SUMMARY,
          'Failed to load summary',
        )
        context.state.loading = false
        return failure
      },
      // Steps are days unless the caller chooses otherwise. For SAP `provider` is undefined and
      // does not appear in the query.
      async fetchTimeSeries(
        context: Context<State>,
        { db, from, to, granularity = 'day' }: Scope & { granularity?: 'hour' | 'day' | 'week' },
      ): Promise<string | undefined> {
        return load(
          context,
          onlineSales`dashboard/invoices/timeseries`,
          { query: { db, granularity, provider, from, to }, expect: 'list' },
          mutations.SET_TIMESERIES,
          'Failed to load time series',
        )
      },
      // The reply may be a list or a record and is kept as it comes, so readers have to check its
      // shape themselves.
      async fetchStatusBreakdown(context: Context<State>, { db, from, to }: Scope): Promise<string | undefined> {
        return load(
          context,
          onlineSales`dashboard/invoices/status-breakdown`,
          { query: { db, provider, from, to }, expect: 'listOrRecord' },
          mutations.SET_BREAKDOWN,
          'Failed to load breakdown',
        )
      },
      // A `status` of '' means no filter and is removed by `filled`, as are empty dates.
      async fetchRecent(
        context: Context<State>,
        { db, from, to, status, limit = 50 }: Scope & { status?: InvoicePostStatus | ''; limit?: number },
      ): Promise<string | undefined> {
        // Keep the fields of the query in this order: it is the order in which they are sent, and
        // a test holds it fast.
        return load(
          context,
          onlineSales`dashboard/invoices/recent`,
          { query: { db, limit, provider, from, to, status }, expect: 'list' },
          mutations.SET_RECENT,
          'Failed to load recent attempts',
        )
      },
      // The invoice number is part of the address and so of the entry in `requests`. Attempts of
      // two invoices can therefore load side by side without one cancelling the other.
      async fetchAttempts(
        context: Context<State>,
        { db, invoiceNumber }: { db: string; invoiceNumber: string },
      ): Promise<string | undefined> {
        // `load` knows nothing of invoices, so the number is bound here and joined with the rows
        // when they arrive.
        const take = (state: State, rows: InvoicePostAttempt[] | null) =>
          mutations.SET_ATTEMPTS_FOR(state, { invoiceNumber, rows })
        return load(
          context,
          onlineSales`dashboard/invoices/${invoiceNumber}/attempts`,
          { query: { db, provider }, expect: 'list' },
          take,
          'Failed to load attempts',
        )
      },
      async fetchRetryStats(context: Context<State>, { db, from, to }: Scope): Promise<string | undefined> {
        return load(
          context,
          onlineSales`dashboard/invoices/retry-ratio`,
          { query: { db, provider, from, to }, expect: 'record' },
          mutations.SET_RETRY_STATS,
          'Failed to load retry stats',
        )
      },
      // Asks for ten errors unless told otherwise. The entries are stored as unknown, so nothing
      // here vouches for their fields.
      async fetchTopErrors(
        context: Context<State>,
        { db, from, to, limit = 10 }: Scope & { limit?: number },
      ): Promise<string | undefined> {
        return load(
          context,
          onlineSales`dashboard/invoices/top-errors`,
          { query: { db, limit, provider, from, to }, expect: 'list' },
          mutations.SET_TOP_ERRORS,
          'Failed to load top errors',
        )
      },
    },
  })
}

/** An empty date field is left out of the request. */
const filled = (query: object) => Object.fromEntries(Object.entries(query).filter(([, value]) => value !== ''))
