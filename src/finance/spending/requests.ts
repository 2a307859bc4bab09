import { backOffice, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { extractDatePart, type DateRange } from '@/core/values/dates'
import { period, rangeOf } from '@/core/values/period'
import type { SpendingRow } from './accountTotals'

export const mostRecords = 1500

/** Lists of records are asked for by the shared period, unless another one is given. */
export const recordsQuery = (range: DateRange = period.range) => ({ reason: '', ...range, limit: mostRecords })

export function wholeDay(date: string): DateRange {
  const day = extractDatePart(date)
  return rangeOf({ hasTimes: false, from: day, to: day })!
}

/** An empty `id` asks for those of every expense account. */
export async function readExpenses(range?: DateRange): Promise<SpendingRow[]> {
  return getList(backOffice`expenseAccounts/${await storeDB()}/getExpenseRecords`, {
    query: { id: '', ...recordsQuery(range) },
  })
}
