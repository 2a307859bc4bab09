import { withFailureNotice } from '@/core/failures/errorHandler'
import { openResponseFile } from '@/core/hosts/files'
import { bulkInvoicing, getList, getRecord, post, postForFile } from '@/core/requests/http'
import { period } from '@/core/values/period'
import { ask } from '@/core/dialogs/questions'
import { defineModule } from '@/store/registry'
import type { Context } from '@/store/store'

/** Fiscal invoices to print: a whole batch, or those named "store>number". */
export interface BulkInvoiceSelection {
  processed: boolean
  batch: string | number | null
  group: string | null
  auditNumbers: string[]
  customerName?: string
}

export interface BulkBatchStats {
  total: number
  success: number
  pending: number
  fail: number
  invoiceList: Record<string, unknown>[]
}

/** Fiscal invoices that a franchise sends in batches. The service knows groups and batches, not stores. */
export const bulkInvoicesModule = defineModule({
  state: () => ({}),

  actions: {
    async getSmartZephraGroup(_: Context<object>): Promise<{ group: string }[]> {
      return withFailureNotice(getList(bulkInvoicing`zephra/groups`))
    },
    async getBatchesByRange(
      _: Context<object>,
      { group, limit }: { group: string; limit: number | string },
    ): Promise<BulkBatchStats> {
      const { from, to } = period.range
      return withFailureNotice(getRecord(bulkInvoicing`zephra/stats`, { query: { group, from, to, limit } }))
    },
    async deleteBulkSingleInvoice(_: Context<object>, id: string | number): Promise<void> {
      await withFailureNotice(post(bulkInvoicing`zephra/delete`, undefined, { query: { id } }))
    },
    async deleteBulkBatch(_: Context<object>, batch: string | number): Promise<void> {
      await withFailureNotice(post(bulkInvoicing`zephra/delete-batch/${batch}`))
    },
    /** True once the document is handed over. */
    async printPDFInvs(_: Context<object>, selection: BulkInvoiceSelection): Promise<true | undefined> {
      try {
        const { data } = await postForFile(bulkInvoicing`zephra/download`, selection)
        await openResponseFile(
          { data: new Blob([data], { type: 'application/pdf' }), headers: { 'content-type': 'application/pdf' } },
          'Bulk_Invoices',
        )
        return true
      } catch (error) {
        const message = error instanceof Error && error.message
        if (!message) return withFailureNotice(Promise.reject(error))
        void ask({ title: 'Download Failed', text: `Error :: ${message}`, icon: 'error', confirm: 'OK', cancel: false })
      }
    },
  },
})
