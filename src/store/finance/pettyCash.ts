import { titled } from '@/core/failures/errorHandler'
import { toDateTimeText } from '@/core/values/dates'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { pettyCash, post, type Address } from '@/core/requests/http'
import { showInfo } from '@/core/messages/messages'
import { Storage } from '@/core/storage/storage'
import { rateOf } from './currencies'
import { noteSentForApproval, type RequestedPayment } from './sentForApproval'
import type { Context } from '@/store/store'
import { isSet } from '@/core/values/flags'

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
interface Payment {
  /** Names what is paid, whichever way: see `RequestOptions`. */
  books: string
  /** What tells an expense from others. */
  expense?: string
  /** How a payment to a supplier is listed once it is made. */
  toSupplier?: Pick<RequestedPayment, 'Reason' | 'User'> & Partial<RequestedPayment>
  url: Address
  body: object
  method?: string
  /** The description that approving managers see. */
  expenseType: string
  subType?: string
  autoApprove?: boolean
}

type Store = Pick<Context<unknown>, 'dispatch' | 'getters'>

/** Employees linked to petty cash need a manager's approval first. */
export const needsApproval = ({ linked, pettyCash: isPettyCash }: PaymentRoute) =>
  linked === true && isPettyCash === true

/** Pays, or asks for the approval that is needed. Returns true when the payment was made. */
export async function pay(store: Store, route: PaymentRoute, payment: Payment): Promise<boolean> {
  const isPaid = !needsApproval(route)
  await (isPaid ? post(payment.url, payment.body, { books: payment.books }) : requestApproval(store, route, payment))
  return isPaid
}

/** Like `pay`, and shows whether the payment was made or sent for approval. */
export async function payAndTell(store: Store, route: PaymentRoute, payment: Payment): Promise<void> {
  showInfo((await pay(store, route, payment)) ? 'Payment Successful' : 'Payment Request Sent for Approval')
}

async function requestApproval(store: Store, route: PaymentRoute, payment: Payment): Promise<void> {
  const { key, branchId } = await branchWithKey(store)
  const userId = await pettyCashUser(store)
  const amount = roundAmount(toNumber(route.InclAmount) * (await rateFor(store, route)), 2)
  const { toSupplier, expense } = payment
  const request = {
    userId,
    expenseType: payment.expenseType,
    subType: payment.subType,
    amount,
    reason: route.Reason,
    accountType: route.accountType,
    accountNumber: route.accountNumber,
    branchId,
    autoApprove: payment.autoApprove,
    expenseUrl: payment.url,
    expensepayload: JSON.stringify(payment.body),
    expenseMethod: payment.method || 'POST',
  }
  await post(pettyCash`api/expense-requests/create`, request, {
    headers: { 'X-API-KEY': key },
    books: payment.books,
  })
  await noteSentForApproval({
    expense,
    toSupplier: toSupplier && {
      InvoiceNumber: '',
      Date: toDateTimeText(new Date()),
      ...toSupplier,
      Inclusive: toNumber(route.InclAmount),
    },
  })
}

/** The branch's key is never stored, so after a reload it is asked for again. */
async function branchWithKey({ dispatch, getters }: Store) {
  if (!getters.getStoreDetailss?.business_api_key) await dispatch('fetchStoreDetails')
  const branch = getters.getStoreDetailss
  if (branch?.business_api_key) return { key: branch.business_api_key, branchId: branch.id }
  const missing = new Error(
    'This store is not set up for petty-cash approval, so nothing was sent. Pay directly, or ask support to complete the set-up.',
  )
  return titled(Promise.reject<never>(missing), 'Petty Cash')
}

/** The status held may be that of the employee who worked here before. */
async function pettyCashUser({ dispatch }: Store) {
  const [employee, store] = await Promise.all([Storage.getCurrentUser(), Storage.getCurrentStore()])
  const link = await dispatch('fetchpettycashinfo', { Username: employee?.id ?? '', StoreDB: store?.StoreDB ?? '' })
  if (isSet(link?.linked) && link.pettyUserId) return link.pettyUserId
  throw new Error('You are not linked to petty cash, so nothing was sent. Link your account first, or pay directly.')
}

async function rateFor({ dispatch }: Store, { supplierCurrency, rate }: PaymentRoute): Promise<number> {
  const currencies = supplierCurrency ? await dispatch('requireCurrencies') : null
  const named = currencies?.find(({ id }) => String(id) === String(supplierCurrency))
  return rateOf(named ?? { Rate: rate })
}
