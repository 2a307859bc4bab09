/*
 * Turns a payment into an expense request for the petty-cash service. The branch key, the linked
 * user and the converted amount are gathered first, one after another, and a failure in any of
 * them ends the call before anything is posted. Only after a successful post is the expense noted
 * as sent for approval.
 */
import { titled } from '@/core/failures/errorHandler'
import { pettyCash, post } from '@/core/requests/http'
import { Storage } from '@/core/storage/storage'
import { isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { rateOf } from './currencies'
import type { Payment, PaymentRoute, Store } from './pettyCash'
import { noteSentForApproval } from './sentForApproval'

/** Sends a payment to the petty-cash service, which makes it once a manager has approved it. */
export async function requestApproval(store: Store, route: PaymentRoute, payment: Payment): Promise<void> {
  const { key, branchId } = await branchWithKey(store)
  const userId = await pettyCashUser(store)
  // The amount goes out in base units: 100 in a currency with a rate of 27.1 is sent as 2710.
  const amount = roundAmount(toNumber(route.InclAmount) * (await rateFor(store, route)), 2)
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
  // A rejected post never gets here, so an expense isn't marked as sent when it wasn't.
  if (payment.expense) await noteSentForApproval({ expense: payment.expense })
}

/** The branch's key is never stored, so after a reload it is asked for again. */
async function branchWithKey({ dispatch, getters }: Store) {
  if (!getters.getStoreDetailss?.business_api_key) await dispatch('fetchStoreDetails')
  // Read again after the fetch, which fills the store rather than returning the details.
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
  // Both are needed: a link without a user id could not say who makes the request.
  if (isSet(link?.linked) && link.pettyUserId) return link.pettyUserId
  throw new Error('You are not linked to petty cash, so nothing was sent. Link your account first, or pay directly.')
}

async function rateFor({ dispatch }: Store, { supplierCurrency, rate }: PaymentRoute): Promise<number> {
  // Without a supplier currency the route's own rate applies, and no currencies are read.
  const currencies = supplierCurrency ? await dispatch('requireCurrencies') : null
  // Compared as texts, so 2 and '2' are the same currency.
  const named = currencies?.find(({ id }) => String(id) === String(supplierCurrency))
  // A currency missing from the list falls back to the route's rate, and a rate such as 0 or 'x'
  // counts as 1, leaving the amount unchanged.
  return rateOf(named ?? { Rate: rate })
}
