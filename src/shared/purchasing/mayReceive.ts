import { costDoubt } from '@/shared/capture/lines/costSlips'
import { expiryDoubt } from '@/shared/capture/lines/expiryDoubt'
import { sellingPriceDoubt } from '@/shared/capture/lines/sellingPrices'
import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import type { GrvCaptureRequest, SupplierReceivingInfo } from '@/store/purchasing/stockReceive'

/** Asks once about all that looks like a slip: what is received is owed, counted and priced at once. */
export async function mayReceive(
  { items }: Pick<GrvCaptureRequest, 'items'>,
  supplier: Pick<SupplierReceivingInfo, 'symbol' | 'currencyRate'>,
  before: Doubt | undefined,
): Promise<boolean> {
  const confirm = 'Receive All the Same'
  return isMeant(
    costDoubt(items, supplier.symbol, confirm),
    sellingPriceDoubt(items, supplier, confirm),
    expiryDoubt(items, confirm),
    before,
  )
}
