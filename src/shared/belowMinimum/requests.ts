import { franchise, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'

export interface BelowMinimumRow {
  PLU: string
  Description: string
  /** On hand. */
  QTY: number
  /** Without VAT. */
  InclCost: number
  SellingIncl: number
  /** Id of the currency that `SellingIncl` is in. */
  currency?: number
  /** What would fill the shelf. */
  ideaQty?: number
}

export interface BelowMinimumSource {
  /** Only the items of the supplier with this code. */
  supplier?: string
  /** The store that is short of them; the current one unless given. */
  receiverDB?: string
}

export async function readBelowMinimum({ supplier, receiverDB }: BelowMinimumSource): Promise<BelowMinimumRow[]> {
  const senderDB = await storeDB()
  return getList(franchise`GRV/${receiverDB ?? senderDB}/below-min-by-supplier`, {
    query: { senderDB, supplier },
    orEmpty: true,
  })
}
