/*
 * Asks the payment gateway for the logo of the current session's store.
 */
import { get, paymentGateway } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'

export async function fetchLogo(): Promise<unknown> {
  return get(paymentGateway`settings/${await storeDB()}/getLogo`)
}
