import type { Current } from '@/core/kit/record/record'
import { backOffice, post, put } from '@/core/requests/http'
import { actingUser, storeDB } from '@/core/storage/currentSession'
import type { SafeAccountRecord } from '@/store/finance/safes'

export interface SafeAccountRequest {
  safeName: string
  /** Empty while none is chosen. A cheque account can't be asked for. */
  type: 'Cash Safe' | 'Bank' | ''
  /** Name of the currency. */
  currency: string
  isDefault: boolean
}

export const emptySafe = (): SafeAccountRequest => ({ safeName: '', type: '', currency: '', isDefault: false })

export async function createSafe(safe: SafeAccountRequest): Promise<void> {
  const body = { ...safe, user: await actingUser() }
  await post(backOffice`chartOfAccounts/${await storeDB()}`, body, { books: `New account ${safe.safeName}` })
}

export async function updateSafe(chartID: SafeAccountRecord['id'], safe: Current<SafeAccountRequest>): Promise<void> {
  const body = { ...safe, user: await actingUser() }
  await put(backOffice`safeFunctions/${await storeDB()}/updateSafe`, body, { query: { chartID } })
}

/** The service takes the database a second time, as a parameter without a value. */
export async function archiveSafe(chartID: SafeAccountRecord['id']): Promise<void> {
  const database = await storeDB()
  await post(backOffice`safeFunctions/${database}/archiveSafeDetails?${database}&chartID=${chartID}`)
}
