/*
 * Runs the accounting requests against the demo and looks at what went out or came back. The first
 * test compares the key header of three calls, the second reads a saved category by a label that
 * is awkward in a path, and the last repeats a create whose outcome stayed open.
 */
import { expect, it } from 'vitest'
import { stored } from '@/core/storage/stored'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import type { AdapterPaymentRequest } from './bodies/documents'
import type { AdapterCustomerRequest, AdapterItemRequest } from './bodies/masters'
import { accountingAdapterApi } from './requests'

const demo = useDemo()

it("sends the key that is given, else the device's, which outlives a change of store, else none", async () => {
  await accountingAdapterApi.listTaxCategories()
  stored.accountingKey.set('device')
  await accountingAdapterApi.listTaxCategories({ apiKey: 'given' })
  await dispatch('clearStoreState')
  await accountingAdapterApi.listTaxCategories({ apiKey: '' })
  // The name is looked up in lower case, although the request sets it as `X-API-Key`.
  const keys = demo.controls.requests('tax/categories').map(({ headers }) => headers['x-api-key'])
  expect(keys).toEqual([undefined, 'given', 'device'])
})

it('finds a tax category whose label holds a slash', async () => {
  // The label becomes part of the path of the status request, where a bare slash would split "A/B"
  // into two segments.
  await accountingAdapterApi.saveTaxCategory({ payload: { taxLabel: 'A/B', taxName: 'Mixed', taxRate: 8 } })
  expect(await accountingAdapterApi.getTaxCategoryStatus({ taxLabel: 'A/B' })).toMatchObject({ id: 'A/B' })
})

const storeDB = 'mulonga_cairo'

it.each([
  [
    'payments/create',
    (TotalAmt: number) =>
      accountingAdapterApi.createPayment({
        storeDB,
        payload: { TotalAmt, CustomerRef: { value: '9', name: 'Ana' } } as AdapterPaymentRequest,
      }),
  ],
  [
    'customers/create',
    (phone: number) =>
      accountingAdapterApi.createCustomer({
        storeDB,
        payload: { DisplayName: 'Ana', PrimaryPhone: { FreeFormNumber: String(phone) } } as AdapterCustomerRequest,
      }),
  ],
  [
    'items/create',
    (UnitPrice: number) =>
      accountingAdapterApi.createItem({ storeDB, payload: { Name: 'Rice', UnitPrice } as AdapterItemRequest }),
  ],
])('asks before what %s may have booked already goes out corrected', async (path, send) => {
  // Breaks one request only, so the second send can get through once the question is answered.
  demo.controls.behave({ path, breaks: true, times: 1 })
  await expect(send(250)).rejects.toThrow('may have been saved')
  // Not awaited yet: the request waits for the answer to the dialog, so awaiting it here would
  // never reach `confirmDialog`.
  const corrected = send(260)
  await confirmDialog('Send it again?')
  await corrected
})
