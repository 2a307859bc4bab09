import { backOffice, getList, post } from '@/core/requests/http'
import { stillListed } from '@/core/requests/stillOpen'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import { rangeOf } from '@/core/values/period'
import type { SpendingRow } from '../spending/accountTotals'
import { recordsQuery } from '../spending/requests'

/** Of the shared period. An empty `id` asks for those of every expense account. */
export async function readExpenses(): Promise<SpendingRow[]> {
  return getList(backOffice`expenseAccounts/${await storeDB()}/getExpenseRecords`, {
    query: { id: '', ...recordsQuery() },
  })
}

export async function readExpensesOf(day: string): Promise<SpendingRow[]> {
  return getList(backOffice`expenseAccounts/${await storeDB()}/getExpenseRecords`, {
    query: { id: '', ...recordsQuery(), ...rangeOf({ hasTimes: false, from: day, to: day }) },
  })
}

/** No service marks an expense as returned: it may only be gone from their list. */
export async function returnExpense(id: SpendingRow['ledgerID']): Promise<void> {
  await stillListed(readExpenses(), ({ ledgerID }) => ledgerID === id, `Expense ${id}`)
  await post(backOffice`Payments/${await storeDB()}/returnExpense`, { user: await actingUser(), id })
}
