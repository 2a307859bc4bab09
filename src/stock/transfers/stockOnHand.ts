import { toNumber } from '@/core/values/numbers'
import { itemsByCode } from '@/shared/itemFields/itemsByCode'
import type { NewTransferLine } from '@/store/stockWork/transferRecords'
import { commit, getters } from '@/store/store'
import type { Draft } from './draft'
import { leastQty } from './lines'

/**
 * 1200 typed for 12. The books may be a few pieces behind the shelf, and what is sent on before it was booked in stands at 0
 * or below. But nobody has counted out a quantity that was only proposed.
 */
export function exceedsStock({ sendQty, ideaQty, QTY }: NewTransferLine): boolean {
  const [quantity, inStock] = [toNumber(sendQty), toNumber(QTY, Infinity)]
  if (quantity <= inStock) return false
  return quantity === toNumber(ideaQty) || (quantity > 10 && inStock > 0)
}

let reading: Promise<void> = Promise.resolve()

/**
 * Stored lines come without what is in stock here, which changes daily. It is read while the user looks them over, and
 * only for a quantity that little stock would make a slip: a transfer can have a hundred lines.
 */
export function readStockOnHand({ source }: Draft): void {
  // The goods of a sent one have left the stock already.
  if (source !== 'sent') reading = addStockOnHand()
}

/** Over long before the goods are sent, unless the service is slow. */
export const stockOnHandRead = () => reading

async function addStockOnHand(): Promise<void> {
  const transfer = getters.getLoadedTransferNumber
  const items = await itemsByCode([...new Set(unread().map(({ Plu }) => Plu))])
  if (transfer !== getters.getLoadedTransferNumber) return
  // Meanwhile lines may have been changed or removed.
  for (const line of unread()) {
    const inStock = items.get(line.Plu)?.QTY
    if (inStock !== undefined) commit('updateItemToSend', { ...line, QTY: inStock })
  }
}

const unread = () =>
  getters.getItemsToSend.filter((line) => line.QTY === undefined && exceedsStock({ ...line, QTY: leastQty }))
