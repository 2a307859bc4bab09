import { franchise, getList } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import type { StoreRecord } from '@/core/storage/records'
import { periods } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { readOrdersOf } from '@/store/purchasing/suppliers'
import { readIncomingLines, searchIncoming } from '@/store/stockWork/stockTransfer'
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
  receiver?: Pick<StoreRecord, 'StoreDB'>
}

export async function readBelowMinimum({ supplier, receiver }: BelowMinimumSource): Promise<BelowMinimumRow[]> {
  const senderDB = await storeDB()
  return getList(franchise`GRV/${receiver?.StoreDB ?? senderDB}/below-min-by-supplier`, {
    query: { senderDB, supplier },
    orEmpty: true,
  })
}

/** In words, the documents with which items are still to come, by their codes. */
export type Coming = Map<string, string[]>

/** On the supplier's orders. After three months none is expected. */
export async function readOrdered(supplier: string): Promise<Coming> {
  const orders = await readOrdersOf(supplier, periods.lastDays(90))
  const open = orders.filter((order) => isOwnStore(order) && !isSet(order.processed))
  return byCode(open, async ({ orderNum }) => {
    const items = await dispatch('getItemsInPurchaseOrder', orderNum)
    return { document: `On order ${orderNum}`, codes: items.map(({ plu }) => plu) }
  })
}

/** With the transfers that the current store has yet to accept, or the store of the database given. */
export async function readIncoming(database?: string): Promise<Coming> {
  const waiting = { proccessed: false, Archived: false, OrderBy: ['DateTime desc'] }
  return byCode(await searchIncoming(waiting, database), async ({ DocumentNumber, from }) => {
    const lines = await readIncomingLines({ documentNumber: DocumentNumber, senderID: from }, database)
    return { document: `On the way ${DocumentNumber}`, codes: lines.map(({ Plu }) => Plu) }
  })
}

async function byCode<Row>(
  rows: Row[],
  read: (row: Row) => Promise<{ document: string; codes: unknown[] }>,
): Promise<Coming> {
  const coming: Coming = new Map()
  for (const { document, codes } of await Promise.all(rows.map(read)))
    for (const code of new Set(codes.map(String))) coming.set(code, [...(coming.get(code) ?? []), document])
  return coming
}
