import { showWarning } from '@/core/messages/messages'
import { paysVat, RefusedTaxNumber } from '@/store/fiscal/tax'
import { dispatch } from '@/store/store'

export type TpinStatus = 'VAT Registered' | 'NOT VAT Registered' | 'INVALID TPIN' | 'NOT CHECKED'

/** How the revenue authority knows a supplier. Warns of a number that it refuses; never fails. */
export async function checkTpin(tpin: string): Promise<TpinStatus> {
  try {
    const { taxTypes } = (tpin && (await dispatch('checkZRADetails2', tpin))) || {}
    if (taxTypes) return paysVat({ taxTypes }) ? 'VAT Registered' : 'NOT VAT Registered'
    showWarning('Invalid TPIN')
  } catch (error) {
    // An authority that can't be reached has said nothing against the number.
    if (!(error instanceof RefusedTaxNumber)) return 'NOT CHECKED'
    showWarning(/Invalid TPIN/.test(error.message) ? 'Invalid TPIN' : error.message)
  }
  return 'INVALID TPIN'
}
