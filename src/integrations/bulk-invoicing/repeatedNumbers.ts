import { addDays, min, subMonths } from 'date-fns'
import { ask } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { toDateText } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { counted } from '@/core/values/format'
import type { BulkInvoiceRecord } from '@/store/fiscal/bulkInvoices'
import { isAccepted, transactionDate } from './invoices'
import { readInvoicesBetween } from './requests'

/** The numbers that the revenue authority has already: of the days of this batch, and at least of the last month. */
export async function acceptedBefore(batch: BulkInvoiceRecord[]): Promise<Set<string>> {
  const days = batch.flatMap(({ postedDate }) => transactionDate(String(postedDate ?? '')) ?? [])
  const first = min([subMonths(new Date(), 1), ...days])
  const others = await quietly(readInvoicesBetween(toDateText(first), toDateText(addDays(new Date(), 1))))
  return acceptedIn(others ?? [])
}

export const acceptedIn = (invoices: BulkInvoiceRecord[]) => new Set(invoices.filter(isAccepted).map(numberOf))

/**
 * A workbook that was uploaded twice has its invoices in two batches. The revenue authority takes a number twice, and the
 * customer owes twice. Answers what is to be sent, after a question.
 */
export async function withoutRepeats(
  invoices: BulkInvoiceRecord[],
  accepted: ReadonlySet<string>,
): Promise<BulkInvoiceRecord[]> {
  const known = new Set(accepted)
  const repeated = invoices.filter((invoice) => known.has(numberOf(invoice)) || !known.add(numberOf(invoice)))
  if (!repeated.length) return invoices

  const numbers = repeated.slice(0, 10).map(({ auditNumber }) => auditNumber)
  const { by } = await ask({
    title: 'Send these numbers again?',
    text: `${counted(repeated.length, 'invoice')} would go out a second time: ${numbers.join(', ')}${repeated.length > 10 ? ', …' : ''}`,
    icon: 'warning',
    confirm: 'Leave Them Out',
    deny: 'Send Again',
    cancel: 'Cancel',
  })
  if (by === 'deny') return invoices
  return by === 'confirm' ? invoices.filter((invoice) => !repeated.includes(invoice)) : []
}

/** A credit note may bear the number of its invoice. */
const numberOf = ({ auditNumber, refund }: BulkInvoiceRecord) => `${isSet(refund)} ${auditNumber}`
