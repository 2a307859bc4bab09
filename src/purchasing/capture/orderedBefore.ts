import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { displayDate, periods } from '@/core/values/dates'
import { phrase, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { totalOfLines } from '@/shared/capture/lines/lines'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'

/** What a new order is compared with. It is read when the order is begun, and only serves a question. */
export async function todaysOrders(supplier: string): Promise<PurchaseOrderRow[]> {
  const filter = { dateColumn: 'created', limit: 50, supplier, processed: false, approved: false } as const
  return (await quietly(dispatch('getPurchaseOrders', { ...periods.today(), ...filter }))) ?? []
}

/** Two people may order what is short. Bread is ordered every day, so this asks about the same total on the same day only. */
export function orderedBefore(lines: readonly GrvLine[], orders: readonly PurchaseOrderRow[]): Doubt | undefined {
  const total = roundAmount(totalOfLines(lines))
  const same = orders.find((order) => isOwnStore(order) && roundAmount(toNumber(order.Total)) === total)
  if (!same) return undefined
  return {
    title: 'Ordered before?',
    text: phrase`Order ${same.orderNum} "${same.description}" has the same total (${displayDate(same.created)}, ${same.user}).\nIs this another one?`,
    confirm: 'Order All the Same',
    cancel: "Don't Send",
  }
}
