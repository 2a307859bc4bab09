import { messageOf } from '@/core/failures/messageOf'
import { franchise, get } from '@/core/requests/http'
import type { AdapterSyncResult, ErpAdapter } from './erpAdapter'
import type { Context } from '@/store/store'

/** What a run of Sage or Sage 300 is asked with; empty fields are not sent. */
export interface SageSyncRequest {
  /** Synchronise all records instead of only the changed ones. */
  fullSync: boolean
  fromDate?: string
  batchSize?: number
  dryRun: boolean
}

/** The ways in which screens ask for a run. */
export interface SageSyncOptions {
  mode?: string
  fullSync?: unknown
  fromDate?: string
  updatedSince?: string
  batchSize?: number
  pageSize?: number
  dryRun?: unknown
}

/** A store without the system is no failure: the answer says so. */
export interface NotIntegrated {
  success: false
  message: string
}

export interface SageSystem {
  name: string
  adapter: ErpAdapter
  key: 'integrations/sage/sageApiKey' | 'integrations/sage300/sage300ApiKey'
  /** The prefix of console messages about its runs, ending with a blank. */
  ranAs?: string
}

const resources = {
  items: { all: 'items', one: 'items' },
  'stock-qty': { all: 'stock quantities', one: 'stock quantity' },
  customers: { all: 'customers', one: 'customers' },
}

/** The action that has Sage or Sage 300 synchronise one kind of record. */
export function sageSync({ name, adapter, key: keyGetter, ranAs = '' }: SageSystem, resource: keyof typeof resources) {
  const { all, one } = resources[resource]
  return async (
    { getters }: Context<object>,
    options: SageSyncOptions = {},
  ): Promise<AdapterSyncResult | NotIntegrated> => {
    const key = getters[keyGetter]
    if (!key) {
      console.warn(`Cannot sync ${all}: ${name} not integrated`)
      return { success: false, message: `${name} not integrated` }
    }
    try {
      const result = await adapter.sync(resource, key, buildSageSyncRequest(options))
      console.info(`${ranAs}${one} sync completed:`, result)
      return result
    } catch (failure) {
      console.error(`Error syncing ${ranAs}${all}:`, messageOf(failure))
      throw failure
    }
  }
}

export function buildSageSyncRequest({
  mode,
  fullSync,
  fromDate,
  updatedSince,
  batchSize,
  pageSize,
  dryRun,
}: SageSyncOptions): SageSyncRequest {
  return {
    fullSync: fullSync === undefined ? mode?.toLowerCase() !== 'incremental' : Boolean(fullSync),
    fromDate: fromDate || updatedSince || undefined,
    batchSize: batchSize || pageSize || undefined,
    dryRun: dryRun === true,
  }
}

export interface SapSyncState {
  syncing: boolean
  /** The last run of each kind that went well. */
  lastSummaries: Record<SapSummary, AdapterSyncResult | null>
  /** Why the last failed run failed. */
  error: unknown
}

export type SapSummary = 'items' | 'debtors' | 'stockQty'

/** The action that has SAP synchronise one kind of record. A request given by the caller goes out as it is. */
export function sapSync(
  adapter: ErpAdapter,
  resource: 'items' | 'debtors' | 'stock-qty',
  summary: SapSummary,
  mode: 'full' | 'incremental',
) {
  return async (
    { state, getters }: Context<SapSyncState>,
    request: object = { mode, pageSize: 100_000 },
  ): Promise<AdapterSyncResult> => {
    state.syncing = true
    try {
      const key = getters['integrations/sap/sapApiKey']
      if (!key) throw new Error('SAP adapter not integrated for this store.')
      return (state.lastSummaries[summary] = await adapter.sync(resource, key, request))
    } catch (failure) {
      console.error(`SAP Adapter sync error (/sync/${resource}):`, messageOf(failure))
      state.error = failure
      throw failure
    } finally {
      state.syncing = false
      await reTickSapStockSettings()
    }
  }
}

/** SAP clears the marks of fuel items whether the run succeeded or not. */
async function reTickSapStockSettings(): Promise<void> {
  await get(franchise`sap/reTickFuelStockSettings`, { as: 'note' }).catch((failure) =>
    console.warn('[syncSapStock] re-tick call failed:', messageOf(failure)),
  )
}
