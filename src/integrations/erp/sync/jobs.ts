/*
 * Lists the sync jobs that each ERP system offers, as data for the screen and for runJob. A job's
 * start dispatches the store action of its system and returns the promise, from which runJob makes
 * a log entry. The systems differ in their jobs and in how their actions are told the mode.
 */
import { dispatch } from '@/store/store'
import type { ErpId } from '../erps'

export type SyncMode = 'full' | 'incremental'

export interface SyncJob {
  /** The job's name in the log. */
  kind: string
  title: string
  /** What it brings in step. */
  subject: string
  /**
   * Dispatches anew at each call. Its reply supplies the counts of the log entry, and a rejection
   * is logged as an error unless it needs no notice.
   */
  start: (mode: SyncMode) => Promise<unknown>
}

/**
 * Shared by the systems, which add their own start. A title given after the spread replaces this
 * one, while the kind stays the same in the log.
 */
const items = { kind: 'items', title: 'Items Sync', subject: 'item master data' }
const quantities = { kind: 'stock-qty', title: 'Stock Quantity Sync', subject: 'stock quantities' }
/**
 * The Sage actions take a flag where the SAP ones take the mode itself: 'full' gives fullSync
 * true, 'incremental' gives false.
 */
const sageOptions = (mode: SyncMode) => ({ fullSync: mode === 'full' })

export const syncJobs: Record<ErpId, SyncJob[]> = {
  sap: [
    { ...items, start: (mode) => dispatch('integrations/sapSync/syncItems', { mode }) },
    {
      kind: 'debtors',
      title: 'Debtors Sync',
      subject: 'debtor data',
      start: (mode) => dispatch('integrations/sapSync/syncDebtors', { mode }),
    },
    { ...quantities, start: (mode) => dispatch('integrations/sapSync/syncStockQty', { mode }) },
  ],
  sage: [
    { ...items, start: (mode) => dispatch('integrations/sageSync/syncItems', sageOptions(mode)) },
    { ...quantities, start: (mode) => dispatch('integrations/sageSync/syncStockQty', sageOptions(mode)) },
  ],
  sage300: [
    {
      ...items,
      title: 'Sage 300 Items Sync',
      start: (mode) => dispatch('integrations/sage300Sync/syncItems', sageOptions(mode)),
    },
    {
      ...quantities,
      title: 'Sage 300 Stock Quantity Sync',
      start: (mode) => dispatch('integrations/sage300Sync/syncStockQty', sageOptions(mode)),
    },
    {
      kind: 'customers',
      title: 'Sage 300 Customers Sync',
      subject: 'customer master data',
      start: (mode) => dispatch('integrations/sage300Sync/syncCustomers', sageOptions(mode)),
    },
  ],
}
