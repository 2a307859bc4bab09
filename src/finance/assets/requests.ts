/*
 * Reads the ledger rows of assets and returns a purchase by its ledger id.
 */
import { backOffice, getList, post } from '@/core/requests/http'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import type { DateRange } from '@/core/values/dates'
import type { SpendingRow } from '../spending/accountTotals'
import { recordsQuery } from '../spending/requests'

export interface AssetLedgerRow extends SpendingRow {
  transactionType: string
  /** Chart id of the account. */
  accid: number | string
  debit: boolean
}

/**
 * The range is passed on as it is, so a missing one is left to `recordsQuery`.
 */
export async function readAssetRecords(range?: DateRange): Promise<AssetLedgerRow[]> {
  return getList(backOffice`assets/${await storeDB()}/getAssetRecords`, { query: recordsQuery(range) })
}

/**
 * Takes the `ledgerID` of a row, not its chart id. The user goes out as `requestBy` here.
 */
export async function returnAsset(id: AssetLedgerRow['ledgerID']): Promise<void> {
  await post(backOffice`assets/${await storeDB()}/returnByLedgerId`, { id, requestBy: await actingUser() })
}
