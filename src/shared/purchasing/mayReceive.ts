import { costDoubt } from '@/shared/capture/lines/costSlips'
import { expiryDoubt } from '@/shared/capture/lines/expiryDoubt'
import { sellingPriceDoubt, shelfPrices } from '@/shared/capture/lines/sellingPrices'
import { isMeant } from '@/core/dialogs/doubts'
import { outdatedSpecials } from '@/shared/itemFields/outdatedSpecials'
import type { GrvCaptureRequest, SupplierReceivingInfo } from '@/store/purchasing/stockReceive'

/** Asks once about all that looks like a slip: what is received is owed, counted and priced at once. */
export async function mayReceive(
  delivery: GrvCaptureRequest,
  supplier: Pick<SupplierReceivingInfo, 'symbol' | 'currencyRate'>,
): Promise<boolean> {
  const confirm = 'Receive All the Same'
  const [specials, before] = await Promise.all([
    outdatedSpecials(shelfPrices(delivery.items, supplier), confirm),
    import('./vouchers/receivedBefore').then(({ receivedBefore }) => receivedBefore(delivery)),
  ])
  return isMeant(
    costDoubt(delivery.items, supplier.symbol, confirm),
    sellingPriceDoubt(delivery.items, supplier, confirm),
    specials,
    expiryDoubt(delivery.items, confirm),
    before,
  )
}
