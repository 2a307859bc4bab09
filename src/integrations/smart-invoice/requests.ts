import { backOffice, post } from '@/core/requests/http'
import { actingUser, storeDB } from '@/core/storage/currentSession'

/** Files the store's signed acknowledgement; the signature is a PNG picture in Base64. */
export async function signDisclaimer(signature: string): Promise<void> {
  await post(backOffice`smartinvoice/disclaimer`, { dbname: await storeDB(), signature, signedBy: await actingUser() })
}
