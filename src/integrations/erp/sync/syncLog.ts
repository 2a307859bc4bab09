import { reactive, shallowReactive } from 'vue'
import { stored } from '@/core/storage/stored'
import { toDateTimeText } from '@/core/values/dates'
import { sumOf, toNumber } from '@/core/values/numbers'
import { isRecord } from '@/core/values/shapes'
import { failedReply, needsNoNotice } from '@/core/failures/errorHandler'
import type { AdapterSyncResult } from '@/store/integrations/erpAdapter'
import { adapterFailure } from '../../adapters/adapterFailure'
import type { ErpId } from '../erps'
import type { SyncJob, SyncMode } from './jobs'

/** The style names belong to the form in which devices hold their logs; the screen goes by the status. */
const outcomes = {
  clean: { status: 'Success', badgeClass: 'bg-success', progressClass: 'bg-success' },
  partly: { status: 'Completed with errors', badgeClass: 'bg-warning text-dark', progressClass: 'bg-warning' },
  failed: { status: 'Error', badgeClass: 'bg-danger', progressClass: 'bg-danger' },
} as const

export type SyncLogEntry = (typeof outcomes)[keyof typeof outcomes] & {
  id: string
  title: string
  when: string
  /** Percent of the records that were saved. */
  progress: number
  errorMessage?: string | null
}

const keptEntries = 20

/** Jobs and logs outlast the screen: it may be left and opened again before a long job has ended. */
export const underWay = shallowReactive(new Set<string>())
export const logs = reactive<Record<ErpId, SyncLogEntry[]>>({ sap: [], sage: [], sage300: [] })

/** Runs a job and says how it went. It fails only where nothing was sent, which is told already. */
export async function runJob(
  system: ErpId,
  { kind, start }: Pick<SyncJob, 'kind' | 'start'>,
  mode: SyncMode,
): Promise<SyncLogEntry> {
  const { result, errorMessage } = await settled(start(mode))
  const { processed, saved } = countsOf(result)
  const failed = toNumber(result.failed ?? result.failedCount, errorMessage ? 1 : 0)
  const outcome = errorMessage ? 'failed' : failed ? 'partly' : 'clean'
  return {
    id: `${kind}-${Date.now()}`,
    title: `${kind} sync (${mode}) ${system === 'sap' ? '—' : '-'} saved ${saved}/${processed}, failed ${failed}`,
    ...outcomes[outcome],
    when: toDateTimeText(new Date()),
    progress: processed > 0 ? Math.round((saved * 100) / processed) : outcome === 'clean' ? 100 : 0,
    errorMessage,
  }
}

export function readLog(system: ErpId): SyncLogEntry[] {
  const log = stored.syncLog(system).read<SyncLogEntry[]>()
  return Array.isArray(log) ? log.filter(isRecord) : []
}

export function addToLog(system: ErpId, entry: SyncLogEntry): void {
  logs[system].unshift(entry)
  // Another tab may have added to what is stored.
  stored.syncLog(system).write([entry, ...readLog(system)].slice(0, keptEntries))
}

async function settled(job: Promise<unknown>): Promise<{ result: AdapterSyncResult; errorMessage: string | null }> {
  try {
    const reply = await job
    const result = isRecord(reply) ? reply : {}
    return { result, errorMessage: result.success === false ? String(result.message || 'Unknown error') : null }
  } catch (failure) {
    if (needsNoNotice(failure)) throw failure
    return { result: failedReply(failure), errorMessage: adapterFailure(failure, 'Unknown error') }
  }
}

/** Some adapters count only within the parts of a run. */
function countsOf({ details, ...result }: AdapterSyncResult) {
  const processed = toNumber(result.processed ?? result.totalCount)
  if (processed || !Array.isArray(details) || !details.length)
    return { processed, saved: toNumber(result.saved ?? result.successCount) }
  return {
    processed: sumOf(details, (part) => part.count || part.processed),
    saved: sumOf(details, (part) => part.saved || part.successCount),
  }
}
