import { toNumber } from '@/core/values/numbers'
import type { InvoicePostAttempt } from '@/store/integrations/invoicePostings'

/**
 * The invoices with a failed attempt that no later one made good, or is about to, in the order in which they are listed: what
 * waits in the queue would be posted a second time.
 */
export function unpostedInvoices(
  recent: InvoicePostAttempt[],
  historyOf: (invoiceNumber: string) => InvoicePostAttempt[],
): string[] {
  const unposted = recent.filter(
    (attempt) =>
      attempt.status === 'FAILED' &&
      ![...recent, ...historyOf(attempt.invoiceNumber)].some((other) => makesGood(other, attempt)),
  )
  return [...new Set(unposted.map(({ invoiceNumber }) => invoiceNumber))]
}

function makesGood(other: InvoicePostAttempt, failed: InvoicePostAttempt): boolean {
  const isSameInvoice = String(other.invoiceNumber) === String(failed.invoiceNumber)
  if (!isSameInvoice || !['SUCCESS', 'DUPLICATE', 'PENDING'].includes(other.status)) return false
  const [number, failedNumber] = [toNumber(other.attemptNumber), toNumber(failed.attemptNumber)]
  if (number && failedNumber) return number >= failedNumber
  // Where nothing tells which came first, the invoice counts as posted: a second posting is worse than a missing button.
  return !other.lastUpdatedAt || !failed.lastUpdatedAt || other.lastUpdatedAt >= failed.lastUpdatedAt
}
