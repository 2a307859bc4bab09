import { ask, confirmed } from '@/core/dialogs/questions'
import { showInfo, showWarning } from '@/core/messages/messages'
import { isSet } from '@/core/values/flags'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { approveOneByOne, type ApprovalResult, type PurchaseOrderRow } from '@/store/purchasing/purchaseOrders'
import { dispatch } from '@/store/store'

export const awaitsApproval = (order: PurchaseOrderRow) => !isSet(order.approved) && isOwnStore(order)

/** Answers whether the order was approved; a refusal of the service is thrown. */
export async function approveOrder({ orderNum }: PurchaseOrderRow): Promise<boolean> {
  if (!(await mayApprove())) return false
  await dispatch('approvePurchaseOrder', orderNum)
  return true
}

/** Approves the orders one after the other and tells how that went. Null when nothing was sent. */
export async function approveOrders(ticked: PurchaseOrderRow[]): Promise<ApprovalResult | null> {
  const orders = ticked.filter(isOwnStore)
  if (orders.length === 0 || !(await mayApprove())) return null
  const result = await approveOneByOne(numbersOf(orders))
  await report(result)
  return result
}

/** As `approveOrders`, but leaves out what is approved already, and asks before it starts. */
export async function confirmAndApproveOrders(ticked: PurchaseOrderRow[]): Promise<ApprovalResult | null> {
  const orders = ticked.filter(awaitsApproval)
  if (orders.length === 0) {
    showWarning('Only approved items are selected or selection is empty.')
    return null
  }
  if (!(await mayApprove())) return null
  const title = `Approve ${orders.length} Purchase Order(s)?`
  if (!(await confirmed({ title, confirm: 'Approve', cancel: 'Cancel', closeButton: true }))) return null

  const result = await approveOneByOne(numbersOf(orders))
  if (result.failures.length > 0) await report(result)
  else showInfo('Selected purchase orders approved successfully')
  return result
}

const mayApprove = () => dispatch('validateSecurityPermission', 'approvePurchaseOrder')
const numbersOf = (orders: PurchaseOrderRow[]) => orders.map(({ orderNum }) => orderNum)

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
