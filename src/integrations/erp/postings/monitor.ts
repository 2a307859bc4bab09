import { computed, onMounted, reactive } from 'vue'
import { useLoad } from '@/core/kit/load'
import { storeDB } from '@/core/storage/currentSession'
import { toNumber } from '@/core/values/numbers'
import { unpostedInvoices } from './unposted'
import type { InvoicePostStatus } from '@/store/integrations/invoicePostings'
import { dispatch, getters } from '@/store/store'
import type { ErpId } from '../erps'

export type Monitor = ReturnType<typeof useMonitor>

const registrations = {
  sap: 'isCurrentStoreSapRegistered',
  sage: 'isCurrentStoreSageRegistered',
  sage300: 'integrations/sage300/isSage300Integrated',
} as const

/** The newest attempts, which are also those that can be retried. */
const listedAttempts = 50

/** The log of the invoices posted to one system, under the filters of its screen. */
export function useMonitor(system: ErpId) {
  const module = `${system}Invoices-dashboard` as const
  const filter = reactive({
    from: '',
    to: '',
    granularity: 'day' as 'hour' | 'day' | 'week',
    status: '' as InvoicePostStatus | '',
  })
  const isRegistered = computed(() => getters[registrations[system]])
  const recent = computed(() => getters[`${module}/recent`])
  const attemptsFor = (invoiceNumber: string) => getters[`${module}/attemptsFor`](invoiceNumber)
  const unposted = computed(() => (system === 'sage300' ? unpostedInvoices(recent.value, attemptsFor) : []))

  const log = useLoad(readLog, undefined, { immediate: false })
  const reports = useLoad(refreshAll, undefined, { immediate: false })
  onMounted(() => isRegistered.value && reports.run())

  async function refreshAll() {
    const { from, to, granularity } = filter
    const scope = { db: await storeDB(), from, to }
    await allOf([
      dispatch(`${module}/fetchSummary`, scope),
      dispatch(`${module}/fetchRetryStats`, scope),
      dispatch(`${module}/fetchStatusBreakdown`, scope),
      dispatch(`${module}/fetchTopErrors`, { ...scope, limit: 10 }),
      dispatch(`${module}/fetchTimeSeries`, { ...scope, granularity }),
      log.run(scope).then(() => log.failure),
    ])
  }

  async function readLog(scope: { db: string; from: string; to: string }) {
    const { status } = filter
    await allOf([dispatch(`${module}/fetchRecent`, { ...scope, status, limit: listedAttempts })])
    // A status or a last day hides the later attempt with which an invoice went through: only its own history tells.
    if (status || scope.to) await loadAttempts(unposted.value)
  }

  async function loadAttempts(invoices: string[]) {
    const db = await storeDB()
    await allOf(invoices.map((invoiceNumber) => dispatch(`${module}/fetchAttempts`, { db, invoiceNumber })))
  }

  /** The module's actions never fail: they answer why they did. */
  async function allOf(requests: Promise<string | undefined>[]) {
    const failure = (await Promise.all(requests)).find(Boolean)
    if (failure) throw new Error(failure)
  }

  return reactive({
    system,
    filter,
    reports,
    isRegistered,
    summary: computed(() => getters[`${module}/summary`]),
    retryStats: computed(() => getters[`${module}/retryStats`]),
    timeSeries: computed(() => getters[`${module}/timeSeries`]),
    recent,
    /** Failed attempts of the period that the log doesn't reach back to. */
    failedBefore: computed(() => {
      const listed = recent.value.filter(({ status }) => status === 'FAILED').length
      const all = toNumber(getters[`${module}/summary`]?.failedAttempts)
      return log.isLoaded && recent.value.length >= listedAttempts ? Math.max(0, all - listed) : 0
    }),
    /** Nothing is offered for a retry on the word of a log that couldn't be brought up to date. */
    retryable: computed(() => (log.isLoaded && !log.failure ? unposted.value : [])),
    emptyText: computed(() => (reports.failure ? 'Not loaded.' : reports.isBusy ? 'Loading…' : 'No attempts found.')),
    attemptsFor,
    loadAttempts,
  })
}
