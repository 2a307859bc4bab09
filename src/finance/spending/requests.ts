import { backOffice, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { period, rangeOf } from '@/core/values/period'
import type { SpendingRow } from './accountTotals'

export const mostRecords = 1500

/** Lists of records are asked for by the shared period. */
export const recordsQuery = () => ({ reason: '', ...period.range, limit: mostRecords })

/** Of the shared period, or of one day ("yyyy-MM-dd"). An empty `id` asks for those of every expense account. */
export async function readExpenses(day?: string): Promise<SpendingRow[]> {
  return getList(backOffice`expenseAccounts/${await storeDB()}/getExpenseRecords`, {
    query: { id: '', ...recordsQuery(), ...ofDay(day) },
  })
}

export const ofDay = (day?: string) => day && rangeOf({ hasTimes: false, from: day, to: day })
