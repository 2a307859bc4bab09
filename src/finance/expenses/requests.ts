import { backOffice, post } from '@/core/requests/http'
import { stillListed } from '@/core/requests/stillOpen'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import type { SpendingRow } from '../spending/accountTotals'
import { readExpenses } from '../spending/requests'

/** No service marks an expense as returned: it may only be gone from their list. */
export async function returnExpense(id: SpendingRow['ledgerID']): Promise<void> {
  await stillListed(readExpenses(), ({ ledgerID }) => ledgerID === id, `Expense ${id}`)
  await post(backOffice`Payments/${await storeDB()}/returnExpense`, { user: await actingUser(), id })
}
