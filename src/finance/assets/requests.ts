import { backOffice, getList, post } from '@/core/requests/http'
import { actingUser, storeDB, signature } from '@/core/storage/currentSession'
import type { DateRange } from '@/core/values/dates'
import { dispatch } from '@/store/store'
import type { SpendingRow } from '../spending/accountTotals'
import { recordsQuery } from '../spending/requests'
import { assetToSend, type AssetDraft } from './asset'

export interface AssetLedgerRow extends SpendingRow {
  transactionType: string
  /** Chart id of the account. */
  accid: number | string
  debit: boolean
}

export async function readAssetRecords(range?: DateRange): Promise<AssetLedgerRow[]> {
  return getList(backOffice`assets/${await storeDB()}/getAssetRecords`, { query: recordsQuery(range) })
}

export async function buyAsset(asset: AssetDraft, isBrief: boolean): Promise<void> {
  const { pc } = await signature()
  await dispatch('captureAssets', assetToSend(asset, { isBrief, pc }))
}

export async function returnAsset(id: AssetLedgerRow['ledgerID']): Promise<void> {
  await post(backOffice`assets/${await storeDB()}/returnByLedgerId`, { id, requestBy: await actingUser() })
}
