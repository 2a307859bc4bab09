/*
 * Approves purchase orders, singly or as a batch, after reading again how they stand, since an
 * approval carries the order's number and not the total that the user saw. The permission comes
 * first, then any question, then the fresh reading, and only then is something sent. A single
 * order that can't go on is refused by an error. In a batch, the orders that changed become
 * failures with a reason beside those of the service, and the others still go through.
 */
import { addDays } from 'date-fns'
import { ask, confirmed } from '@/core/dialogs/questions'
import { showInfo, showWarning } from '@/core/messages/messages'
import type { Load } from '@/core/kit/load'
import { stillOpen } from '@/core/requests/stillOpen'
import { periods, readDate, toDateText, type DateRange } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { totalText } from '@/shared/currencies/totalText'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { approveOneByOne, type ApprovalResult, type PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import { dispatch } from '@/store/store'
import { stepsOf, supplierCodeOf, type OrderStep } from './orderSteps'

type Orders = Load<PurchaseOrderRow[]>

/**
 * An order of another store never qualifies, even when it isn't approved: approving goes by
 * number, and numbers repeat between stores.
 */
export const awaitsApproval = (order: PurchaseOrderRow) => !isSet(order.approved) && isOwnStore(order)

/** The service tells how an order stands only in lists, so that of its supplier and day is asked. */
export async function stillOffered(step: OrderStep, shown: PurchaseOrderRow): Promise<void> {
  const { orderNum } = shown
  const ordersOfThatDay = dispatch('getPurchaseOrders', {
    ...dayOf(shown),
    dateColumn: 'created',
    supplier: supplierCodeOf(shown),
    processed: isSet(shown.processed),
    approved: isSet(shown.approved),
    limit: 500,
  })
  // The callback answers a text when the step is no longer possible, and a falsy value when it is.
  // The store is compared along with the number, since another store may use the same one.
  await stillOpen(ordersOfThatDay, (rows) => {
    const row = rows.find((order) => isOwnStore(order) && order.orderNum === orderNum)
    if (row && stepsOf(row).includes(step)) {
      // Only approving depends on the total. Any other step goes on though the total has changed.
      const change = step === 'approve' && changedTotal(shown, row)
      return change && `Purchase order ${orderNum} ${change}`
    }
    // Received is looked at before approved, because an order can be both and being received is
    // the later state.
    const happened = !row ? 'received or deleted' : isSet(row.processed) ? 'received' : 'approved'
    return `Purchase order ${orderNum} has been ${happened} meanwhile.`
  })
}

/**
 * An order created on 9 March is looked for from 9 to 10 March. One whose date can't be read is
 * looked for over all time.
 */
function dayOf({ created }: PurchaseOrderRow): DateRange {
  const day = readDate(created)
  return day ? { from: toDateText(day), to: toDateText(addDays(day, 1)) } : periods.ever()
}

/** Whoever approves a total agrees to that total, and not to what the buyer has made of it since. */
const changedTotal = (shown: PurchaseOrderRow, { Total, Symbol }: PurchaseOrderRow) =>
  shown.Total !== Total && `has been changed meanwhile: its total is ${totalText(Total, Symbol)} now.`

/** Answers whether the order was approved; a refusal of the service is thrown. */
export async function approveOrder(order: PurchaseOrderRow): Promise<boolean> {
  if (!(await mayApprove())) return false
  // Has to be awaited before the approval is sent: an order that changed since it was shown stops
  // here.
  await stillOffered('approve', order)
  await dispatch('approvePurchaseOrder', order.orderNum)
  return true
}

/** Approves the orders one after the other and tells how that went. Null when nothing was sent. */
export async function approveOrders(ticked: PurchaseOrderRow[], list: Orders): Promise<ApprovalResult | null> {
  const orders = ticked.filter(isOwnStore)
  // The length is tested first, so an empty choice doesn't set off the check of the permission.
  if (orders.length === 0 || !(await mayApprove())) return null
  const result = await approveThoseOpen(orders, list)
  await report(result)
  return result
}

/** As `approveOrders`, but leaves out what is approved already, and asks before it starts. */
export async function confirmAndApproveOrders(
  ticked: PurchaseOrderRow[],
  list: Orders,
): Promise<ApprovalResult | null> {
  const orders = ticked.filter(awaitsApproval)
  if (orders.length === 0) {
    showWarning('Only approved items are selected or selection is empty.')
    return null
  }
  // Comes before the question, so nobody confirms an approval that they may not give.
  if (!(await mayApprove())) return null
  const title = `Approve ${orders.length} Purchase Order(s)?`
  if (!(await confirmed({ title, confirm: 'Approve', cancel: 'Cancel', closeButton: true }))) return null

  const result = await approveThoseOpen(orders, list)
  // The dialog lists a reason for each failure. Without failures a short message is enough.
  if (result.failures.length > 0) await report(result)
  else showInfo('Selected purchase orders approved successfully')
  return result
}

const mayApprove = () => dispatch('validateSecurityPermission', 'approvePurchaseOrder')

/** What somebody else has dealt with since counts as failed, with that reason. */
async function approveThoseOpen(orders: PurchaseOrderRow[], list: Orders): Promise<ApprovalResult> {
  const stored = await list.readAgain()
  // Answers a reason, or something falsy for an order that may be sent. The approval is compared
  // with that of the ticked row and not with "not approved", since `approveOrders` lets approved
  // rows through.
  const reasonAgainst = (ticked: PurchaseOrderRow) => {
    const now = stored.find((order) => order.orderNum === ticked.orderNum && isOwnStore(order))
    if (!now || isSet(now.approved) !== isSet(ticked.approved))
      return 'It has been approved, received or deleted meanwhile.'
    const change = changedTotal(ticked, now)
    return change && `It ${change}`
  }
  // An empty array adds nothing to the result, so `left` holds only orders with a reason.
  const left = orders.flatMap((order) => {
    const reason = reasonAgainst(order)
    return reason ? { orderNum: order.orderNum, reason } : []
  })
  // Of the orders 11, 12 and 13, where the total of 12 has changed, `left` holds 12 and only 11
  // and 13 are sent.
  const open = orders
    .map(({ orderNum }) => orderNum)
    .filter((number) => !left.some(({ orderNum }) => orderNum === number))
  const { success, failures } = await approveOneByOne(open)
  return { success, failures: [...failures, ...left] }
}

/**
 * The orders held back count in the total too: two approved and one left out read "2/3", followed
 * by a line with the number and reason of the one that failed.
 */
async function report({ success, failures }: ApprovalResult): Promise<void> {
  const count = `${success.length}/${success.length + failures.length} P.O(s) have been approved successfully.`
  await ask({
    title: 'Approval Complete',
    text: [count, ...failures.map(({ orderNum, reason }) => `#${orderNum}: ${reason}`)].join('\n'),
    icon: failures.length > 0 ? 'warning' : 'success',
    confirm: 'OK',
    cancel: false,
  })
}
