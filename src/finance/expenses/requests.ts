/*
 * Returns a booked expense by its ledger id, and names the acting user in the request.
 */
import { backOffice, post } from '@/core/requests/http'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import type { SpendingRow } from '../spending/accountTotals'

export async function returnExpense(id: SpendingRow['ledgerID']): Promise<void> {
  await post(backOffice`Payments/${await storeDB()}/returnExpense`, { user: await actingUser(), id })
}
