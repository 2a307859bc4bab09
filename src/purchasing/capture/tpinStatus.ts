import { failedStatus, failureText } from '@/core/failures/errorHandler'
import { showWarning } from '@/core/messages/messages'
import { dispatch } from '@/store/store'

export type TpinStatus = 'VAT Registered' | 'NOT VAT Registered' | 'INVALID TPIN' | 'NOT CHECKED'

/** How the revenue authority knows a supplier. Warns of a number that it refuses; never fails. */
export async function checkTpin(tpin: string): Promise<TpinStatus> {
  try {
    const { taxTypes } = (tpin && (await dispatch('checkZRADetails2', tpin))) || {}
    if (taxTypes) return /value added tax/i.test(taxTypes) ? 'VAT Registered' : 'NOT VAT Registered'
    showWarning('Invalid TPIN')
  } catch (error) {
    const status = failedStatus(error)
    const isRefusal = status === null ? /Invalid TPIN/.test(String(error)) : status < 500
    // An authority that can't be reached has said nothing against the number.
    if (!isRefusal) return 'NOT CHECKED'
    showWarning(status === null ? 'Invalid TPIN' : failureText(error))
  }
  return 'INVALID TPIN'
}
