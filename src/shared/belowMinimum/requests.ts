import { franchise, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { periods } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import { readOrdersOf } from '@/store/purchasing/suppliers'
import { dispatch } from '@/store/store'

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

/** The numbers of the supplier's orders that are still to come, by the codes of their items. After three months none is expected. */
export async function readOrdered(supplier: string): Promise<Map<string, PurchaseOrderRow['orderNum'][]>> {
  const orders = await readOrdersOf(supplier, periods.lastDays(90))
  const open = orders.filter((order) => isOwnStore(order) && !isSet(order.processed))
  const lists = await Promise.all(open.map(({ orderNum }) => dispatch('getItemsInPurchaseOrder', orderNum)))
  const ordered = new Map<string, PurchaseOrderRow['orderNum'][]>()
  open.forEach(({ orderNum }, place) => {
    for (const { plu } of lists[place]!) ordered.set(String(plu), [...(ordered.get(String(plu)) ?? []), orderNum])
  })
  return ordered
}
