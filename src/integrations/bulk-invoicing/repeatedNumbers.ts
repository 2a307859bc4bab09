import { addDays, subMonths } from 'date-fns'
import { ask } from '@/core/dialogs/questions'
import { displayDay, toDateText } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { counted } from '@/core/values/format'
import type { BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'
import { isAccepted, transactionDate } from './invoices'
import { readBatches, readInvoicesBetween } from './requests'

/** A workbook that was uploaded twice has its invoices in two batches. */
interface Repeat {
  invoice: BulkInvoiceRecord
  /** The one of the same number. */
  other: BulkInvoiceRecord
}

/** The revenue authority takes a number twice, and the customer owes twice. Answers what is to be sent, after a question. */
export async function withoutRepeats(invoices: BulkInvoiceRecord[]): Promise<BulkInvoiceRecord[]> {
  const chosen = new Map(invoices.map((invoice, place) => [invoice.invoiceId, place]))
  const isEarlier = ({ invoice, other }: Repeat) =>
    (chosen.get(other.invoiceId) ?? Infinity) < chosen.get(invoice.invoiceId)!
  const repeats = (await repeatsOf(invoices)).filter((repeat) => isAccepted(repeat.other) || isEarlier(repeat))
  if (!repeats.length) return invoices

  const repeated = new Set(repeats.map(({ invoice }) => invoice))
  const numbers = [...repeated].slice(0, 10).map(({ auditNumber }) => auditNumber)
  const { by } = await ask({
    title: 'Send these numbers again?',
    text: [
      `${counted(repeated.size, 'invoice')} would go out a second time: ${numbers.join(', ')}${repeated.size > 10 ? ', …' : ''}`,
      `${await batchesOf(repeats)} has them already, and stays as it is.`,
    ].join('\n'),
    icon: 'warning',
    confirm: 'Leave Them Out',
    deny: 'Send Again',
    cancel: 'Cancel',
  })
  if (by === 'deny') return invoices
  return by === 'confirm' ? invoices.filter((invoice) => !repeated.has(invoice)) : []
}

/** The rent of January is invoiced in December: an invoice may be uploaded some weeks before its day. */
async function repeatsOf(invoices: BulkInvoiceRecord[]): Promise<Repeat[]> {
  const days = invoices.map(({ postedDate }) => earliestDay(String(postedDate ?? '')).getTime())
  const since = subMonths(Math.min(...days, Date.now()), 1)
  const others = await readInvoicesBetween(dayText(since), dayText(addDays(new Date(), 1)))
  return invoices.flatMap((invoice) =>
    others
      .filter((other) => other.invoiceId !== invoice.invoiceId && numberOf(other) === numberOf(invoice))
      .map((other) => ({ invoice, other })),
  )
}

/** Where day and month could change places, the year is known all the same. */
export function earliestDay(posted: string): Date {
  const year = /^\d{1,2}[/.-]\d{1,2}[/.-](?:20)?(\d\d)\b/.exec(posted)?.[1]
  return year ? new Date(2000 + Number(year), 0, 1) : (transactionDate(posted) ?? new Date(0))
}

const dayText = (day: Date | number) => toDateText(new Date(day))

/** A credit note may bear the number of its invoice. */
const numberOf = ({ auditNumber, refund }: BulkInvoiceRecord) => `${isSet(refund)} ${auditNumber}`

/** An invoice doesn't name its batch, but was uploaded at the same moment. */
async function batchesOf(repeats: Repeat[]): Promise<string> {
  const uploads = [...new Set(repeats.map(({ other }) => other.created ?? ''))]
  const known = await readBatches({ from: uploads.sort()[0]!.slice(0, 10), to: dayText(addDays(new Date(), 1)) })
  const nameOf = (created: string) => {
    const batch = known.find((one) => one.created === created)
    return batch ? `Batch ${batch.id}` : `A batch of ${displayDay(created)}`
  }
  return uploads.map(nameOf).join(', ')
}
