import { backOffice, get, getList, tickets } from '@/core/requests/http'
import { currentStore, storeDB } from '@/core/storage/currentSession'
import { isAnythingSet } from '@/core/values/flags'
import { readActiveSpecials } from '@/store/stockWork/specials'

/** Who acknowledged for the store that smart invoicing is its own duty. */
export interface SignedDisclaimer {
  id?: number | string
  signed_by?: string
  signed_on?: string
  /** A PNG picture as Base64. */
  signature?: string
}

/** A ticket without a status is open. */
export async function countOpenTickets(): Promise<number> {
  const { CustomerID } = await currentStore()
  const list = await getList<{ status?: string }>(tickets`ticket/store/${CustomerID}`)
  return list.filter(({ status }) => String(status).toLowerCase() !== 'closed').length
}

export async function countActiveSpecials(): Promise<number> {
  return (await readActiveSpecials()).length
}

export async function isDisclaimerSigned(): Promise<boolean> {
  return isAnythingSet(await get(backOffice`smartinvoice/disclaimer/signed`, { query: { DBName: await storeDB() } }))
}

export async function getSignedDisclaimers(): Promise<SignedDisclaimer[]> {
  return getList(backOffice`smartinvoice/disclaimer/all`, { query: { DBName: await storeDB() } })
}
