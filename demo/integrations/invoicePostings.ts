/*
 * Registers the dashboard's read services over the attempts to post invoices. Each handler starts
 * from the same list, narrowed by store, provider and period, and then counts, groups or cuts it.
 * The handlers read that list as newest first, so its last row is the earliest attempt and a
 * reversed list runs forward in time.
 */
import type { Demo } from '../demo.ts'
import type { Call } from '../serviceRoutes.ts'
import { attemptsOf, type ErpName } from './erpSystems.data.ts'
import { isWithin } from '../world/figures.ts'

/** Reports on the invoices that were posted to the ERP systems. */
export function invoicePostingServices({ onlineSales, world }: Demo): void {
  // Without a provider the list is that of 'sap'. The period is held against the first posting, so
  // an attempt that was updated later still counts where it began.
  const attempts = ({ query }: Call) =>
    attemptsOf(world.storeOf(query.db), (query.provider ?? 'sap') as ErpName).filter(({ firstPostedAt }) =>
      isWithin(query, firstPostedAt),
    )

  onlineSales.get('dashboard/invoices/summary', (call) => {
    const all = attempts(call)
    // Several attempts can carry one invoice number, so the set counts invoices: five attempts on
    // two of them give an average of 2.5.
    const uniqueInvoices = new Set(all.map(({ invoiceNumber }) => invoiceNumber)).size
    const { total, success, failed, pending, duplicate } = counted(all)
    // Without attempts the average is 0 instead of a division by zero, and both times are
    // undefined.
    return {
      totalAttempts: total,
      successAttempts: success,
      failedAttempts: failed,
      pendingAttempts: pending,
      duplicateAttempts: duplicate,
      uniqueInvoices,
      avgAttemptsPerInvoice: uniqueInvoices ? Number((total / uniqueInvoices).toFixed(2)) : 0,
      firstPostedAt: all.at(-1)?.firstPostedAt,
      lastUpdatedAt: all[0]?.lastUpdatedAt,
    }
  })
  // Groups keep the order in which their first row came, newest first, so reversing them gives a
  // forward timeline. A bucket without attempts has no row.
  onlineSales.get('dashboard/invoices/timeseries', (call) =>
    [...grouped(attempts(call), ({ firstPostedAt }) => bucketOf(firstPostedAt, call.query.granularity))]
      .map(([bucketStart, rows]) => ({ bucketStart, ...counted(rows) }))
      .reverse(),
  )
  onlineSales.get('dashboard/invoices/status-breakdown', (call) => counted(attempts(call)))
  // The status is filtered before the cut, so the limit counts matching rows only.
  onlineSales.get('dashboard/invoices/recent', (call) =>
    attempts(call)
      .filter(({ status }) => !call.query.status || status === call.query.status)
      .slice(0, Number(call.query.limit)),
  )
  // Works on the number of attempts per invoice, in ascending order, since both the percentile and
  // the maximum are read by position.
  onlineSales.get('dashboard/invoices/retry-ratio', (call) => {
    const counts = [...grouped(attempts(call), ({ invoiceNumber }) => invoiceNumber).values()]
      .map((rows) => rows.length)
      .sort((one, other) => one - other)
    // Counts of 1, 1, 2 and 4 give a ratio of 0.5; the percentile reads index 3, which is 4. The
    // index stays below the length, and an empty list falls back to 0.
    return {
      retryRatio: counts.length ? counts.filter((count) => count > 1).length / counts.length : 0,
      p95Attempts: counts[Math.floor(counts.length * 0.95)] ?? 0,
      maxAttempts: counts.at(-1) ?? 0,
      totalUniqueInvoices: counts.length,
    }
  })
  // Messages are grouped by their exact text. Equal counts keep the order of the list, as the sort
  // is stable.
  onlineSales.get('dashboard/invoices/top-errors', (call) =>
    [
      ...grouped(
        attempts(call).filter(({ status }) => status === 'FAILED'),
        ({ messagePreview }) => messagePreview,
      ),
    ]
      .map(([message, rows]) => ({ message, count: rows.length }))
      .sort((one, other) => other.count - one.count)
      .slice(0, Number(call.query.limit)),
  )
  // Reversed to tell the invoice's story from its first attempt. Provider and period still apply
  // here.
  onlineSales.get('dashboard/invoices/:invoice/attempts', (call) =>
    attempts(call)
      .filter(({ invoiceNumber }) => invoiceNumber === call.params.invoice)
      .reverse(),
  )
}

/**
 * A status other than these four counts in the total alone, so the parts can add up to less than
 * it.
 */
function counted(attempts: { status: string }[]) {
  const of = (status: string) => attempts.filter((attempt) => attempt.status === status).length
  return {
    total: attempts.length,
    success: of('SUCCESS'),
    failed: of('FAILED'),
    pending: of('PENDING'),
    duplicate: of('DUPLICATE'),
  }
}

/**
 * The key is worked out twice for each row, so `by` has to give the same answer both times.
 */
function grouped<Row>(rows: Row[], by: (row: Row) => string): Map<string, Row[]> {
  const groups = new Map<string, Row[]>()
  for (const row of rows) groups.set(by(row), [...(groups.get(by(row)) ?? []), row])
  return groups
}

/**
 * Hours keep the text up to the hour: "2025-11-19 14:32:10" becomes "2025-11-19 14:00:00". Any
 * granularity other than hour or week counts as a day.
 */
function bucketOf(time: string, granularity = 'day'): string {
  if (granularity === 'hour') return `${time.slice(0, 13)}:00:00`
  const day = new Date(`${time.slice(0, 10)}T00:00:00Z`)
  // Goes back to Monday: Sunday is 0 and goes back 6 days, Monday 0, Wednesday 2. UTC throughout
  // keeps the host's time zone from moving the day.
  if (granularity === 'week') day.setUTCDate(day.getUTCDate() - ((day.getUTCDay() + 6) % 7))
  return `${day.toISOString().slice(0, 10)}T00:00:00`
}
