import { backOffice, getList, post } from '@/core/requests/http'
import { stillListed } from '@/core/requests/stillOpen'
import { actingUser, storeDB, signature } from '@/core/storage/currentSession'
import { dispatch } from '@/store/store'
import type { SpendingRow } from '../spending/accountTotals'
import { ofDay, recordsQuery } from '../spending/requests'
import { assetToSend, type AssetDraft } from './asset'

export interface AssetLedgerRow extends SpendingRow {
  transactionType: string
  /** Chart id of the account. */
  accid: number | string
  debit: boolean
}

/** Of the shared period, or of one day ("yyyy-MM-dd"). */
export async function readAssetRecords(day?: string): Promise<AssetLedgerRow[]> {
  const query = { ...recordsQuery(), ...ofDay(day) }
  return getList(backOffice`assets/${await storeDB()}/getAssetRecords`, { query })
}

export async function buyAsset(asset: AssetDraft, isBrief: boolean): Promise<void> {
  const { pc } = await signature()
  await dispatch('captureAssets', assetToSend(asset, { isBrief, pc }))
}

/** No service marks an entry as returned: it may only be gone from their list. */
export async function returnAsset(id: AssetLedgerRow['ledgerID']): Promise<void> {
  await stillListed(readAssetRecords(), ({ ledgerID }) => ledgerID === id, `Entry ${id}`)
  await post(backOffice`assets/${await storeDB()}/returnByLedgerId`, { id, requestBy: await actingUser() })
}
