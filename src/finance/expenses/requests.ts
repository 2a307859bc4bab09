import { backOffice, post } from '@/core/requests/http'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import type { SpendingRow } from '../spending/accountTotals'
import { readExpenses } from '../spending/requests'
import { stillReturnable } from '../spending/returns'

export async function returnExpense(id: SpendingRow['ledgerID']): Promise<void> {
  await stillReturnable(readExpenses, id, `Expense ${id}`)
  await post(backOffice`Payments/${await storeDB()}/returnExpense`, { user: await actingUser(), id })
}
