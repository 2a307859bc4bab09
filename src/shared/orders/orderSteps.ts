/*
 * Decides what can be done with a purchase order from its store and its two flags, and words the
 * note for its e-mail. Screens and the check before an approval can ask `stepsOf` alike, so a rule
 * changed there changes what counts as still open.
 */
import { isSet } from '@/core/values/flags'
import { totalText } from '@/shared/currencies/totalText'
import { databaseOf, isOwnStore } from '@/shared/otherStore/otherStore'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'

export type OrderStep = 'print' | 'email' | 'edit' | 'approve' | 'receive' | 'pay' | 'delete'

/** What may be done with an order. All but printing goes by its number, which only its own store understands. */
export function stepsOf(order: PurchaseOrderRow): OrderStep[] {
  // Another store's order can be printed only when its row names the database to print from.
  if (!isOwnStore(order)) return databaseOf(order) ? ['print'] : []
  const [approved, processed] = [isSet(order.approved), isSet(order.processed)]
  const allowed: Record<OrderStep, boolean> = {
    print: true,
    email: true,
    edit: !approved && !processed,
    approve: !approved,
    receive: approved && !processed,
    pay: approved,
    delete: !processed,
  }
  // The steps come out in the order in which `allowed` lists them. An order that is approved but
  // not processed gives print, email, receive, pay, delete.
  return (Object.keys(allowed) as OrderStep[]).filter((step) => allowed[step])
}

/**
 * An empty `supplierCode` also falls through to `SuppCode`, which `??` would not do.
 */
export const supplierCodeOf = ({ supplierCode, SuppCode }: PurchaseOrderRow) => supplierCode || SuppCode || ''

/** The note that an order's e-mail starts with. */
export function orderNote(order: PurchaseOrderRow): string {
  return [
    `Purchase Order No. ${order.orderNum}`,
    `Supplier : ${order.supplier ?? ''}`,
    `Description/Reference : ${order.description ?? ''}`,
    `Created By : ${order.user ?? ''}`,
    `Created on : ${order.created ?? ''}`,
    `Expected Delivery Date : ${order.delivery ?? ''}`,
    `Purchase Total : ${totalText(order.Total, order.Symbol)}`,
  ].join('\n')
}
