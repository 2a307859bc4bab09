import { bulkInvoicing, getList, getRecord, post } from '@/core/requests/http'
import { givenNumber } from '@/core/requests/replies'
import { Storage } from '@/core/storage/storage'
import { toNumber } from '@/core/values/numbers'
import { period } from '@/core/values/period'
import { franchiseGroup } from '@/shared/branches/headOffice'
import type { BulkBatchStats, BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'

export interface BulkBatchRow {
  id: number
  /** The batch's own reference. */
  batch: string
  created: string
}

/** The group's batches of the shared period. */
export async function readBatches(): Promise<BulkBatchRow[]> {
  const { from, to } = period.range
  return getList(bulkInvoicing`zephra`, { query: { group: await franchiseGroup(), from, to } })
}

/** Of all batches that were uploaded in the period. */
export async function readInvoicesBetween(from: string, to: string): Promise<BulkInvoiceRecord[]> {
  const query = { group: await franchiseGroup(), from, to, limit: 100_000 }
  return (await getRecord<BulkBatchStats>(bulkInvoicing`zephra/stats`, { query })).invoiceList ?? []
}

export function readBatch(batch: number): Promise<BulkInvoiceRecord[]> {
  return getList(bulkInvoicing`zephra/${batch}`)
}

/** Answers the number of the new batch, where the service tells it. */
export async function uploadWorkbook(file: File): Promise<number | null> {
  const form = new FormData()
  form.append('file', file)
  const query = { user: (await Storage.getMobileUser())?.email, group: await franchiseGroup() }
  const reply = await post(bulkInvoicing`zephra/upload`, form, {
    query,
    books: `Invoices of the workbook ${file.name}`,
  })
  return toNumber(givenNumber(reply)) || null
}

/** Passes one invoice on to the revenue authority. `outcomeOf` reads the reply. Corrected, it is still the same invoice. */
export async function postInvoice(invoice: BulkInvoiceRecord, retry: boolean): Promise<unknown> {
  return post(bulkInvoicing`zephra/invoice`, invoice, {
    query: { retry, group: await franchiseGroup() },
    books: `Fiscal invoice ${invoice.invoiceId}`,
  })
}

/** True when the service says that the report went out. */
export async function mailReport(email: string, batch: number, invoices: BulkInvoiceRecord[]): Promise<boolean> {
  return (await post(bulkInvoicing`zephra/send`, { email, group: await franchiseGroup(), batch, invoices })) === 'SENT'
}
