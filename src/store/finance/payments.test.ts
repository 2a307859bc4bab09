/*
 * Runs the payment actions against the demo backend and checks both sides of each: the balances in
 * the demo's books and the requests that reached it. A form goes straight to payment unless
 * `forApproval` is spread over it, which turns it into a request to the petty-cash service. Each
 * test starts with a store that has forgotten its state and with only employees 102 and 106 linked
 * to petty cash. Tests that need a failing or odd reply set it with `behave` before they dispatch.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { booksOf } from '@demo/finance/books'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { Storage } from '@/core/storage/storage'
import { toasts } from '@/core/messages/toasts'
import { useDemo } from '@/testing/demo'
import type { ExpenseForm } from './expenses'
import { commit, dispatch, getters, store } from '@/store/store'
import type { SupplierPaymentForm } from '@/store/purchasing/suppliers'

const demo = useDemo()
beforeEach(() => {
  store.forgetStore()
  // `shop` is declared further down, which works because this callback runs only after the whole
  // module has loaded.
  shop().table('pettyCashLinks', () => [{ id: '102' }, { id: '106' }])
})

const shop = () => demo.world.storeOf(undefined)
/**
 * Looks the account up by name on each call, so calls before and after a payment can be compared.
 */
const safe = (name: string) => booksOf(shop()).totals(booksOf(shop()).named(name).id).balance
const requests = () => demo.controls.requests('expense-requests/create')

const payment: SupplierPaymentForm = {
  SupID: 'S001',
  InclAmount: 50,
  invoiceNumber: 'INV-1',
  PaidFrom: 'Main Safe',
  date: '2026-03-05 14:07:00',
  Store: true,
  hasVat: false,
  SupPayment: true,
  Expense: null,
  Reason: 'Part payment',
}
const expense: ExpenseForm = {
  InclAmount: 116,
  ExclAmout: 100,
  hasVat: true,
  invoiceNumber: '77',
  PaidFrom: 'Petty Cash',
  date: '2026-03-05 14:07:00',
  Store: false,
  Expense: 'Cleaning',
  Reason: 'Mops',
}
/**
 * `needsApproval` wants both `linked` and `pettyCash` to be true; either one alone would still pay
 * directly.
 */
const forApproval = { linked: true, pettyCash: true, accountType: 'CASH', accountNumber: '' }

it('pays a supplier out of a safe, and puts both back when the payment is returned', async () => {
  const before = [await dispatch('getSupplierBalance', 'S001'), safe('Main Safe')]
  await dispatch('makeSupplerPayment', payment)
  expect([await dispatch('getSupplierBalance', 'S001'), safe('Main Safe')]).toEqual(
    [before[0]! - 50, before[1]! - 50].map((amount) => expect.closeTo(amount)),
  )
  // Counts on the payment just made being the first row; crediting another one would not bring
  // both balances back.
  await dispatch('creditSupplierPayment', purchasesOf(shop()).payments.rows[0]!.id)
  expect([await dispatch('getSupplierBalance', 'S001'), safe('Main Safe')]).toEqual(
    before.map((amount) => expect.closeTo(amount)),
  )
})

it("takes another store's invoice back in that store", async () => {
  // The reply is stubbed, so only the address and the body count here: `storeDB` must end up in
  // the path and `orderNum` as `id`.
  demo.controls.behave({ path: 'returnExpense', reply: '' })
  await dispatch('creditExpense', { orderNum: 7, storeDB: 'mulonga_ndola' })
  expect(demo.controls.requests('Payments/mulonga_ndola/returnExpense')).toMatchObject([{ body: { id: 7 } }])
})

it('books an expense from the safe that pays, never as a supplier payment', async () => {
  const before = safe('Petty Cash')
  // The cast lets in a field that `ExpenseForm` lacks. `captureExpense` picks its fields by name
  // and sets `SupPayment` to false itself, so the stray true must not get through.
  await dispatch('captureExpense', { ...expense, SupPayment: true } as ExpenseForm)
  // The amount with VAT leaves the safe: 116, not the 100 of `ExclAmout`.
  expect(safe('Petty Cash')).toBeCloseTo(before - 116)
  expect(demo.controls.requests('ExpensePayment')[0]!.body).toMatchObject({
    SupPayment: false,
    User: 'Chanda',
    InclAmount: 116,
    ExclAmout: 100,
  })
})

it('asks for approval instead of paying when the employee is linked to petty cash', async () => {
  const before = safe('Main Safe')
  // Managers see the amount converted by the rate, 50 × 2.5 = 125, while the payload below keeps
  // the 50 of the document.
  await dispatch('makeSupplerPayment', { ...payment, ...forApproval, rate: 2.5 })
  expect(requests()[0]).toMatchObject({
    headers: { 'x-api-key': 'business-1' },
    body: {
      expenseType: 'Supplier Payment',
      subType: '',
      amount: 125,
      branchId: 1,
      accountType: 'CASH',
      expenseMethod: 'POST',
      expenseUrl: 'http://localhost/demo/main/Qorv-SoftBackOfficeApi/Payments/mulonga_cairo/SupplierPayment',
    },
  })
  const request = requests()[0]!.body as Record<string, string>
  // The body of the later payment travels as JSON text inside the request, so it has to be parsed
  // before it can be compared.
  expect(JSON.parse(request.expensepayload!)).toMatchObject({
    SupID: 'S001',
    InclAmount: 50,
    ExclAmout: 50,
    User: 'Chanda',
  })
  expect(request).not.toHaveProperty('autoApprove')
  // The branch's key belongs in the header alone and must not be repeated in the body.
  expect(JSON.stringify(request)).not.toContain('business-1')
  // An exact match will do, since nothing may be booked before approval.
  expect(safe('Main Safe')).toBe(before)
})

// Each row holds a function instead of a promise: the table is built while the module loads,
// before any test has set up its store. The amounts are those a manager sees: 100 × 1.5 = 150, 100
// × 26.4 = 2640 by the stored currency, 10.005 rounded up to 10.01, and "1,250.50" × 2 = 2501. The
// expense names no rate, so its "80" only turns into a number.
it.each([
  [
    'a voucher by the rate given',
    () =>
      dispatch('makeGRVPayment', {
        grvNumber: 4201,
        PaidFrom: 'Main Safe',
        InclAmount: 100,
        rate: 1.5,
        ...forApproval,
      }),
    150,
  ],
  [
    'a voucher by the currency named',
    () =>
      dispatch('makeGRVPayment', {
        grvNumber: 4201,
        PaidFrom: 'Main Safe',
        InclAmount: 100,
        supplierCurrency: 2,
        ...forApproval,
      }),
    2640,
  ],
  [
    "an order in the store's own currency",
    () =>
      dispatch('makePurchaseOrderPayment', {
        orderNum: 1801,
        PaidFrom: 'Main Safe',
        InclAmount: 10.005,
        rate: 1,
        ...forApproval,
      }),
    10.01,
  ],
  [
    'an order whose total came as text',
    () =>
      dispatch('makePurchaseOrderPayment', {
        orderNum: 1801,
        PaidFrom: 'Main Safe',
        InclAmount: '1,250.50',
        rate: 2,
        ...forApproval,
      }),
    2501,
  ],
  [
    'an expense as it was typed',
    () => dispatch('captureExpense', { ...expense, SupID: 'S012', InclAmount: '80', ...forApproval }),
    80,
  ],
])('asks approval for %s', async (_what, pay, amount) => {
  // Has to be stored before `pay` runs: the row with `supplierCurrency: 2` gives no rate and finds
  // 26.4 through this id.
  await Storage.setStoreCurrencies([{ id: 2, Name: 'US Dollar', Symbol: '$', Rate: 26.4, Base: false }])
  await pay()
  expect(requests()[0]!.body).toMatchObject({ amount, autoApprove: false })
})

it('has a voucher paid once it is approved as it would have been at once, in its currency', async () => {
  const voucher = { grvNumber: 4201, PaidFrom: 'Petty Cash', InclAmount: 100, rate: 26.4 }
  await dispatch('makeGRVPayment', { ...voucher, ...forApproval })
  const { expensepayload } = requests()[0]!.body as Record<string, string>
  // `toEqual` also rules out extra fields: the approval flags must stay out of the payload, and
  // the amount stays 100 beside its rate instead of being converted.
  expect(JSON.parse(expensepayload!)).toEqual({ ...voucher, User: 'Chanda' })
})

it("sends nothing for approval without the branch's key, and says so", async () => {
  // A branch that has an account but no `business_api_key`.
  demo.controls.behave({ path: 'by-store', reply: { id: 1, hasAccount: true } })
  await expect(dispatch('makeSupplerPayment', { ...payment, ...forApproval })).rejects.toThrow(
    'not set up for petty-cash approval',
  )
  expect(requests()).toEqual([])
})

it('asks in the name of whoever is signed in, and sends nothing for an employee who is not linked', async () => {
  // `forgetStore` has run before the test, so the store and the user are put back from storage
  // first.
  commit('setCurrentStore', await Storage.getCurrentStore())
  commit('setCurrentUser', await Storage.getCurrentUser())
  await dispatch('makeSupplerPayment', { ...payment, ...forApproval })
  expect(getters.getPettyInfoDetailss?.pettyUserId).toBe(5102)

  // Employee 103 is not among the links set up before each test. The details of the previous
  // employee must go at once, or the next request would be made in that name.
  await dispatch('changeEmployee', { id: '103', Username: 'Bwalya' })
  expect(getters.getPettyInfoDetailss).toBeNull()
  await expect(dispatch('makeSupplerPayment', { ...payment, ...forApproval })).rejects.toThrow('not linked')
  // Still just the one request, from before the change of employee.
  expect(requests()).toMatchObject([{ body: { userId: 5102 } }])
})

it('takes a request for approval that the service turns down for no success', async () => {
  // The refusal comes as an ordinary reply with `success: false`, so the action has to look inside
  // it and reject with its message.
  demo.controls.behave({ path: 'expense-requests/create', reply: { success: false, message: 'Over the limit' } })
  await expect(dispatch('makeSupplerPayment', { ...payment, ...forApproval })).rejects.toThrow('Over the limit')
})

it('keeps the branch for the next page load without its keys, and not for another store', async () => {
  await dispatch('fetchStoreDetails')
  expect(getters.getStoreDetailss).toMatchObject({ id: 1, business_api_key: 'business-1' })
  // From here the getter can only answer from what was kept in the browser, which has the branch
  // but not its keys.
  store.forgetStore()
  expect(getters.getStoreDetailss).toMatchObject({ id: 1, hasAccount: true })
  expect(JSON.stringify({ ...localStorage })).not.toMatch(/business-1|partner-1/)

  commit('setCurrentStore', await Storage.getCurrentStore())
  await dispatch('fetchStoreDetails', 4102)
  // Details fetched for store 4102 must not show up as those of the current store.
  expect(getters.getStoreDetailss).toBeNull()
  // The service needn't name the store.
  demo.controls.behave({ path: 'by-store', reply: { id: 2, hasAccount: true } })
  await dispatch('fetchStoreDetails', 4102)
  expect(getters.getStoreDetailss).toBeNull()
  await dispatch('fetchStoreDetails')
  expect(getters.getStoreDetailss).toMatchObject({ id: 2 })
})

it('makes a payment link with the reference of the petty-cash service', async () => {
  const request = {
    API_KEY: 'k',
    amount: 20,
    Service_Description: 'Cake',
    reason: 'Order',
    user: 'Natasha',
    branchID: 1,
    Cancel_Url: '',
    Sucess_Url: '',
  }
  // The reference links both services: it comes back as `ID`, is part of the link's address and is
  // sent on as `Client_Refrence`.
  const link = await dispatch('step1', request)
  expect(link).toMatchObject({
    ID: link.reference_id,
    url: expect.stringContaining(link.reference_id!),
    _requestMeta: { method: 'POST', status: 200 },
  })
  expect(demo.controls.requests('CreateTransaction')[0]!.body).toMatchObject({
    ...request,
    Client_Refrence: link.reference_id,
  })

  // `times: 1` uses each bad reply up, so the next call isn't affected by it.
  demo.controls.behave({ path: 'CreateTransaction', reply: { success: false, message: 'Paused' }, times: 1 })
  await expect(dispatch('step1', request)).rejects.toThrow('Paused')
  demo.controls.behave({ path: 'CreateTransaction', reply: '<html>Sign in to the network</html>', times: 1 })
  await expect(dispatch('step1', request)).rejects.toThrow('A web page came back')

  demo.controls.behave({ path: 'step1', reply: { success: true } })
  // A reply without a reference is handed back as it is, and no transaction is created for it. The
  // count therefore stays at three: the first link and the two failures.
  expect(await dispatch('step1', request)).toEqual({ success: true })
  expect(demo.controls.requests('CreateTransaction')).toHaveLength(3)
  expect(getters.getTrellanLoading).toBe(false)
})

it('tells of a payment once the service has taken it', async () => {
  // Only a voucher that is processed, unpaid and without returns will do, as the first payment has
  // to succeed.
  const { GrvNum } = purchasesOf(shop()).vouchers.rows.find(
    ({ paid, processed, returns }) => processed && !paid && !returns,
  )!
  await dispatch('makeGRVPayment', { grvNumber: GrvNum, PaidFrom: 'Bank Account' })
  // Waits, because the message may appear a little after the action has finished.
  await vi.waitFor(() => expect(toasts.at(-1)?.message).toBe('Payment Successful'))
  // Taken before the second try, so that the success message of the first payment isn't counted
  // against it.
  const count = toasts.length
  await expect(dispatch('makeGRVPayment', { grvNumber: GrvNum, PaidFrom: 'Bank Account' })).rejects.toThrow(
    'paid already',
  )
  expect(toasts.slice(count).map(({ message }) => message)).not.toContain('Payment Successful')
})
