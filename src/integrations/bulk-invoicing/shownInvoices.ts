import { computed, onScopeDispose, reactive, shallowReactive, shallowRef } from 'vue'
import { nullIfNotFound } from '@/core/failures/errorHandler'
import { withFailurePrefix } from '@/core/failures/failurePrefix'
import { useLoad, type Load } from '@/core/kit/load'
import { franchiseGroup } from '@/shared/branches/headOffice'
import type { BulkBatchStats, BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'
import { dispatch } from '@/store/store'
import { withOutcome } from './invoices'
import type { Outcome } from './outcome'
import { acceptedBefore, acceptedIn } from './repeatedNumbers'
import { readBatch } from './requests'

type InvoiceId = BulkInvoiceRecord['invoiceId']
type Wanted = { batch: number } | { limit: number }

interface View {
  /** The batch that the invoices belong to; null while they are those of a period. */
  batch: number | null
  invoices: BulkInvoiceRecord[]
  stats: BulkBatchStats | null
  /** Numbers that were sent before. Those of other batches are read while the user looks this one over. */
  accepted: Promise<ReadonlySet<string>>
}

const nothing: View = { batch: null, invoices: [], stats: null, accepted: Promise.resolve(new Set<string>()) }
const statusLineTime = 5000

export type ShownInvoices = ReturnType<typeof useShownInvoices>

/**
 * What the screen shows: one batch, or the invoices of a period with their statistics. Both are one load, so that the
 * number of a batch never stands beside the invoices of another, however the answers overtake each other.
 */
export function useShownInvoices() {
  const load: Load<View, [Wanted]> = useLoad(read, nothing, { ofPeriod: true })
  const outcomes = shallowReactive(new Map<InvoiceId, Outcome>())
  const statusLine = shallowRef<{ message: string; success: boolean } | null>(null)
  let lastLimit = 0
  let timer = 0
  onScopeDispose(() => clearTimeout(timer))

  const invoices = computed(() => {
    const { batch, invoices } = load.value
    return batch === null ? invoices : invoices.map((invoice) => withOutcome(invoice, outcomes.get(invoice.invoiceId)))
  })

  async function read(wanted: Wanted): Promise<View> {
    if ('batch' in wanted) {
      const { batch } = wanted
      // The one in the table may have been deleted since, also by a press whose answer was lost.
      const reading = batch === load.value.batch ? readBatch(batch).catch(nullIfNotFound) : readBatch(batch)
      const invoices = await withFailurePrefix('Error fetching invoices', reading)
      if (!invoices) return nothing
      const accepted = batch === load.value.batch ? load.value.accepted : acceptedBefore(invoices)
      return { batch, invoices, stats: null, accepted }
    }
    const stats = await dispatch('getBatchesByRange', { group: await franchiseGroup(), limit: wanted.limit })
    const { invoiceList } = stats
    if (invoiceList?.length)
      return { batch: null, invoices: invoiceList, stats, accepted: Promise.resolve(acceptedIn(invoiceList)) }
    // A period without invoices leaves a loaded batch in the table.
    return { ...(load.value.batch === null ? nothing : load.value), stats }
  }

  async function showBatch(batch: number): Promise<boolean> {
    tell('Fetching invoices...')
    const isShown = await load.run({ batch })
    if (isShown) tell(`Successfully fetched ${load.value.invoices.length} invoices of Batch : ${batch}`, true)
    else statusLine.value = null
    return isShown
  }

  function showPeriod(limit: number): Promise<boolean> {
    lastLimit = limit
    return load.run({ limit })
  }

  async function reload(): Promise<void> {
    const { batch, stats } = load.value
    if (batch !== null) await showBatch(batch)
    else if (stats) await showPeriod(lastLimit)
  }

  /** As the service has them now: somebody else may have sent, corrected or deleted some. Fails without an answer. */
  async function renewed(): Promise<BulkInvoiceRecord[]> {
    await load.readAgain()
    return invoices.value
  }

  function dropBatch(): void {
    if (load.value.batch !== null) load.value = nothing
  }

  function setInvoices(change: (invoices: BulkInvoiceRecord[]) => BulkInvoiceRecord[]): void {
    load.value = { ...load.value, invoices: change(load.value.invoices) }
  }

  /** The mark stays if the reload fails, so that an accepted invoice isn't offered for sending again. */
  function mark(id: InvoiceId, status: string): void {
    setInvoices((all) => all.map((invoice) => (invoice.invoiceId === id ? { ...invoice, status } : invoice)))
  }

  function record(id: InvoiceId, outcome: Outcome): void {
    outcomes.set(id, outcome)
    mark(id, outcome.status)
  }

  function remove(id: InvoiceId): void {
    setInvoices((all) => all.filter(({ invoiceId }) => invoiceId !== id))
  }

  function tell(message: string, success = false): void {
    statusLine.value = { message, success }
    clearTimeout(timer)
    timer = window.setTimeout(() => (statusLine.value = null), statusLineTime)
  }

  const batch = computed(() => load.value.batch)
  const stats = computed(() => load.value.stats)
  return reactive({
    load,
    invoices,
    batch,
    stats,
    statusLine,
    showBatch,
    showPeriod,
    reload,
    renewed,
    dropBatch,
    mark,
    record,
    remove,
    tell,
  })
}
