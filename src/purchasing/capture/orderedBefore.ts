import { addDays } from 'date-fns'
import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'
import { displayDate, toDateText } from '@/core/values/dates'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { orderName, type PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import type { GrvCaptureRequest } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'

/** Two people may order what is short. Bread is ordered every day, so this asks about the same lines on the same day only. */
export async function orderedBefore(order: GrvCaptureRequest, supplier: string): Promise<Doubt | undefined> {
  if (await mayBeBooked(orderName(order.invoiceNumber, supplier))) return undefined
  const same = await quietly(findSame(order, supplier))
  if (!same) return undefined
  return {
    title: 'Ordered before?',
    text: phrase`Order ${same.orderNum} "${same.description}" has the same items (${displayDate(same.created)}, ${same.user}).\nIs this another one?`,
    confirm: 'Order All the Same',
    cancel: "Don't Send",
  }
}

async function findSame({ items }: GrvCaptureRequest, supplier: string): Promise<PurchaseOrderRow | undefined> {
  const [from, to] = [0, 1].map((days) => toDateText(addDays(new Date(), days)))
  const filter = { from, to, dateColumn: 'created', limit: 50, supplier, processed: false, approved: false } as const
  const orders = (await dispatch('getPurchaseOrders', filter)).filter(isOwnStore)
  const lines = await Promise.all(orders.map(({ orderNum }) => dispatch('getItemsInPurchaseOrder', orderNum)))
  const captured = inWords(items.map(({ PLU, receivedQty }) => [PLU, receivedQty]))
  return orders.find((_, index) => inWords(lines[index]!.map(({ plu, qty }) => [plu, qty])) === captured)
}

const inWords = (lines: [plu: string, quantity: unknown][]) =>
  lines
    .map(([plu, quantity]) => `${plu}: ${toNumber(quantity)}`)
    .toSorted()
    .join('\n')
