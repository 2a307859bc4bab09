import type { Doubt } from '@/core/dialogs/doubts'
import { roundAmount } from '@/core/values/format'
import { readMovements, type SafeAccountRecord } from '@/store/finance/safes'
import type { SpendingRow } from '../spending/accountTotals'
import { bookedBefore } from '../spending/bookedBefore'
import { readExpenses, wholeDay } from '../spending/requests'
import type { Journal, JournalLine } from './journal'

/** One side of an account that holds money, or the expenses. */
type Listing = 'expenses' | { account: string; chartID: SafeAccountRecord['id']; debit: boolean }

/**
 * Where a journal stands that somebody has entered before: what it puts on expense accounts among the expenses, and any other
 * among the movements of an account that holds money. No list has the rest.
 */
export function listingOf(
  lines: readonly JournalLine[],
  accounts: readonly SafeAccountRecord[] = [],
): Listing | undefined {
  if (lines.some(({ debit, chartType }) => debit && chartType === 'Expense')) return 'expenses'
  for (const { account, debit } of lines) {
    const safe = accounts.find(({ ChartName }) => ChartName === account)
    if (safe) return { account: safe.ChartName, chartID: safe.id, debit }
  }
  return undefined
}

export async function readListed(listing: Listing, date: string): Promise<SpendingRow[]> {
  const day = wholeDay(date)
  if (listing === 'expenses') return readExpenses(day)
  const movements = await readMovements({ ...listing, closed: true }, day)
  return movements.map((movement) => ({ ...movement, ledgerID: movement.id, acc_name: listing.account }))
}

/** `rate` is that of the journal's currency. */
export const processedBefore = (
  listed: readonly SpendingRow[] | undefined,
  { reason, lines }: Journal,
  rate: number,
): Doubt | undefined =>
  bookedBefore(
    listed,
    lines.map(({ account, value }) => ({ account, amount: roundAmount(value * rate), reason })),
  )
