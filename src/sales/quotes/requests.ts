import { backOffice, post } from '@/core/requests/http'
import { settings } from '@/core/requests/settings'
import { storeDB } from '@/core/storage/currentSession'
import { encodeRecord } from '@/core/values/base64'

/** The link on which a customer pays a quote. The server signs it, so that nobody can alter it for another quote or store. */
export async function signedPaymentLink(quoteNumber: string | number): Promise<string> {
  const DB = await storeDB()
  const auth = encodeRecord({ quoteNumber, DB })
  const address = backOffice`debtor/${DB}/signPaymentLink`
  const reply = await post<{ signature?: unknown } | null>(
    address,
    { auth },
    { as: 'read', expect: 'record', orEmpty: true },
  )
  const signature = reply?.signature
  if (typeof signature !== 'string' || !signature) throw new Error('The server did not sign it.')
  const site = settings.paymentSiteAddress.trim().replace(/\/$/, '')
  return `${site}/payment-screen?${new URLSearchParams({ auth, signature })}`
}
