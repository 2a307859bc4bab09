/*
 * Reads a saved purchase order in two separate steps: the record with its lines by its number, and
 * its head from the orders of its supplier.
 */
import { nullIfNotFound } from '@/core/failures/errorHandler'
import { backOffice, getRecord } from '@/core/requests/http'
import { storeDB } from '@/core/storage/currentSession'
import { extractDatePart, periods } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { PurchaseOrderLine } from '@/store/purchasing/purchaseOrders'
import { readOrdersOf } from '@/store/purchasing/suppliers'

export interface PurchaseOrderRecord {
  orderNum: number
  /**
   * The list, or a line in it, can be null; `storedLines` passes over both.
   */
  purchaseList?: (PurchaseOrderLine | null)[] | null
}

export async function readOrder(orderNum: string): Promise<PurchaseOrderRecord> {
  const address = backOffice`purchaseOrder/${await storeDB()}/getOrder/${orderNum}`
  const order = await getRecord<PurchaseOrderRecord>(address, { having: 'orderNum' }).catch(nullIfNotFound)
  if (!order) throw new Error(`Purchase order ${orderNum} doesn't exist any more. Somebody else may have deleted it.`)
  return order
}

/** The order comes without its head, which only the supplier's list of orders has. */
export async function readHead(orderNum: string, supplier: string) {
  // An order that isn't among those of the last 365 days has no row here, and its reference stays
  // blank.
  const orders = await readOrdersOf(supplier, periods.lastDays(365))
  // Rows of other stores are passed over, as they can bear the same number.
  const order = orders.find((row) => isOwnStore(row) && String(row.orderNum) === orderNum)
  // Received is asked first, so an order with both flags reads "received".
  return {
    reference: order?.description ?? '',
    deliveryDate: extractDatePart(order?.delivery ?? ''),
    /** From then on it can't be changed. */
    closedBy: isSet(order?.processed) ? 'received' : isSet(order?.approved) ? 'approved' : '',
  }
}
