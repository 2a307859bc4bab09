import { tellInPlace } from '@/core/failures/errorHandler'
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

export interface BulkInvoiceRecord {
  /** The service's key of the invoice. */
  invoiceId: number | string
  id?: number | string
  invoiceNumber?: string
  /** The number that the customer knows it by. */
  auditNumber?: string
  storeName?: string
  customerName?: string
  supplierName?: string
  tpin?: string
  cell?: string
  currency?: string
  rate?: number
  refund?: boolean
  /** The invoice that a credit note refers to. */
  refundNumber?: string | null
  /** When it was uploaded. */
  created?: string
  /** The day of the sale, spelled as in the workbook. */
  postedDate?: string
  Description2?: string
  user?: string
  /** "pending", "success", "edit", "retry" or "failed", in any letter case. */
  status?: string
  /** The revenue authority's last result. */
  code?: string
  message?: string
  /** The total. */
  line?: number
  lines?: BulkInvoiceLine[]
  /** The client adds `error` and `response`, for the report of a batch. */
  error?: unknown
  response?: unknown
}

/** A figure that was corrected by hand travels as the text that was typed. */
export interface BulkInvoiceLine {
  department?: string
  plu?: string
  description?: string
  discountPercent?: number | string
  qty?: number | string
  unitPrice?: number | string
  lineTotal?: number
  /** "Failed" marks a line that was objected to. */
  status?: string
  invoiceId?: number | string
  error?: string | { message?: string }
}

export interface BulkBatchStats {
  total: number
  success: number
  pending: number
  fail: number
  invoiceList: BulkInvoiceRecord[]
}

/** Fiscal invoices that a franchise sends in batches. The service knows groups and batches, not stores. */
export const bulkInvoicesModule = defineModule({
  state: () => ({}),

  actions: {
    async getSmartZephraGroup(_: Context<object>): Promise<{ group: string }[]> {
      return getList(bulkInvoicing`zephra/groups`)
    },
    async getBatchesByRange(
      _: Context<object>,
      { group, limit }: { group: string; limit: number | string },
    ): Promise<BulkBatchStats> {
      const { from, to } = period.range
      return getRecord(bulkInvoicing`zephra/stats`, { query: { group, from, to, limit } })
    },
    async deleteBulkSingleInvoice(_: Context<object>, id: string | number): Promise<void> {
      await post(bulkInvoicing`zephra/delete`, undefined, { query: { id } })
    },
    async deleteBulkBatch(_: Context<object>, batch: string | number): Promise<void> {
      await post(bulkInvoicing`zephra/delete-batch/${batch}`)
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
        if (!(error instanceof Error && error.message)) return Promise.reject(error)
        const message = tellInPlace(error)
        void ask({ title: 'Download Failed', text: `Error :: ${message}`, icon: 'error', confirm: 'OK', cancel: false })
      }
    },
  },
})
