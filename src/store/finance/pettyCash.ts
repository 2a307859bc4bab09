import { showInfo } from '@/core/messages/messages'
import { post, type Address } from '@/core/requests/http'
import type { BookingName } from '@/core/requests/repeats'
import type { Context } from '@/store/store'

/** What a payment form knows that decides between a direct payment and a petty-cash request. */
export interface PaymentRoute {
  /** Amount with VAT, in the currency of the document. */
  InclAmount?: number | string
  /** Rate of that currency; a store currency named by its id wins over it. */
  rate?: number | string
  supplierCurrency?: number | string
  /** The employee is linked to the petty-cash service, and the payment is to go through it. */
  linked?: boolean
  pettyCash?: boolean
  Reason?: string
  accountType?: string
  accountNumber?: string
}

/** The request that makes a payment. The petty-cash service sends it itself once a manager has approved it. */
export interface Payment {
  /** Names what is paid, whichever way: see `RequestOptions`. */
  books: BookingName
  /** What tells an expense from others. */
  expense?: string
  url: Address
  body: object
  method?: string
  /** The description that approving managers see. */
  expenseType: string
  subType?: string
  autoApprove?: boolean
}

export type Store = Pick<Context<unknown>, 'dispatch' | 'getters'>

/** Employees linked to petty cash need a manager's approval first. */
export const needsApproval = ({ linked, pettyCash: isPettyCash }: PaymentRoute) =>
  linked === true && isPettyCash === true

/** Pays, or asks for the approval that is needed. Returns true when the payment was made. */
export async function pay(store: Store, route: PaymentRoute, payment: Payment): Promise<boolean> {
  if (needsApproval(route)) {
    const { requestApproval } = await import('./approvalRequest')
    await requestApproval(store, route, payment)
    return false
  }
  await post(payment.url, payment.body, { books: payment.books })
  return true
}

/** Like `pay`, and shows whether the payment was made or sent for approval. */
export async function payAndTell(store: Store, route: PaymentRoute, payment: Payment): Promise<void> {
  showInfo((await pay(store, route, payment)) ? 'Payment Successful' : 'Payment Request Sent for Approval')
}
