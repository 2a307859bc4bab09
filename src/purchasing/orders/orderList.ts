/*
 * Describes the list of purchase orders as data: its columns, the key of each row and the sum of
 * the totals. The list can mix this store's orders with those of others, which the supplier's note
 * and the key tell apart.
 */
import type { ListColumn } from '@/core/kit/list/listColumns'
import { isSet } from '@/core/values/flags'
import { inItsCurrency, worthOf } from '@/shared/currencies/worth'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'

export const orderColumns: ListColumn<PurchaseOrderRow>[] = [
  {
    key: 'orderNum',
    label: 'Order No.',
    format: 'number',
    // Plain digits, so 1234 reads "1234" without a separator.
    text: ({ orderNum }) => String(orderNum),
    card: { label: 'Order #' },
  },
  { key: 'description', label: 'Reference', width: '150px' },
  {
    key: 'supplier',
    label: 'Supplier',
    isName: true,
    note: (order) => (isOwnStore(order) ? '' : `at ${order.storeName || order.storeDB}`),
  },
  { key: 'user', label: 'User' },
  { key: 'created', label: 'Created Date', format: 'date' },
  { key: 'Total', label: 'Total', ...inItsCurrency('Total', 'Symbol') },
  {
    key: 'approved',
    label: 'Approved',
    format: 'flag',
    isChip: true,
    tone: ({ approved }) => (isSet(approved) ? 'good' : 'warning'),
  },
  {
    key: 'processed',
    label: 'Processed',
    format: 'flag',
    isChip: true,
    tone: ({ processed }) => (isSet(processed) ? 'good' : 'muted'),
  },
]

/**
 * It isn't among `orderColumns`, so a list that shows it has to add it.
 */
export const deliveryColumn: ListColumn<PurchaseOrderRow> = { key: 'delivery', label: 'Delivery Date', format: 'day' }

/**
 * Two stores can use one order number: here order 12 has the key 12, and that of mulonga_ndola has
 * "mulonga_ndola#12".
 */
export const orderKey = (order: PurchaseOrderRow) =>
  isOwnStore(order) ? order.orderNum : `${order.storeDB || order.storeName}#${order.orderNum}`

/** What the orders are worth in the base currency. */
export const convertedTotal = (orders: readonly PurchaseOrderRow[]) =>
  orders.reduce((sum, { Total, Symbol }) => sum + worthOf(Total, Symbol), 0)
