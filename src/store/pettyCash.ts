import { shown } from '@/core/failures/errorHandler'
import { roundAmount } from '@/core/format'
import { pettyCash, post, type Address } from '@/core/http'
import { Storage } from '@/core/storage'
import { rateOf } from './currencies'
import type { Context } from './store'

/** What payment forms say about the way the money takes. */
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

/** A payment as the petty-cash service makes it itself once a manager has approved it. */
interface PaymentAfterApproval {
  expenseType: string
  subType?: string
  autoApprove?: boolean
  url: Address
  body: object
  method?: string
}

/** Does a manager have to approve this payment first? */
export const needsApproval = ({ linked, pettyCash: isPettyCash }: PaymentRoute) => linked === true && isPettyCash === true

/** Asks for the approval. Nothing is paid yet. */
export async function requestApproval(context: Pick<Context<unknown>, 'dispatch' | 'getters'>, route: PaymentRoute, payment: PaymentAfterApproval): Promise<unknown> {
  const { key, branchId } = await branchWithKey(context)
  const request = {
    userId: await pettyCashUser(context),
    expenseType: payment.expenseType,
    subType: payment.subType,
    amount: roundAmount(Number(route.InclAmount) * (await rateFor(route)), 2),
    reason: route.Reason,
    accountType: route.accountType,
    accountNumber: route.accountNumber,
    branchId,
    autoApprove: payment.autoApprove,
    expenseUrl: payment.url,
    expensepayload: JSON.stringify(payment.body),
    expenseMethod: payment.method || 'POST',
  }
  return shown(post(pettyCash`api/expense-requests/create`, request, { headers: { 'X-API-KEY': key } }))
}

/** The branch's key is never stored, so after a reload it is asked for again. */
async function branchWithKey({ dispatch, getters }: Pick<Context<unknown>, 'dispatch' | 'getters'>) {
  if (!getters.getStoreDetailss?.business_api_key) await dispatch('fetchStoreDetails')
  const branch = getters.getStoreDetailss
  if (branch?.business_api_key) return { key: branch.business_api_key, branchId: branch.id }
  const missing = new Error('This store is not set up for petty-cash approval, so nothing was sent. Pay directly, or ask support to complete the set-up.')
  return shown(Promise.reject<never>(missing), 'Petty Cash')
}

/** The status held may be that of the employee who worked here before. */
async function pettyCashUser({ dispatch }: Pick<Context<unknown>, 'dispatch'>) {
  const [employee, store] = await Promise.all([Storage.getCurrentUser(), Storage.getCurrentStore()])
  return (await dispatch('fetchpettycashinfo', { Username: employee?.id ?? '', StoreDB: store?.StoreDB ?? '' }))?.pettyUserId
}

async function rateFor({ supplierCurrency, rate }: PaymentRoute): Promise<number> {
  const currencies = supplierCurrency ? await Storage.getStoreCurrencies() : null
  const named = currencies?.find(({ id }) => String(id) === String(supplierCurrency))
  return rateOf(named ?? { Rate: rate })
}
