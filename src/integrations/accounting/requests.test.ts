import { expect, it } from 'vitest'
import { stored } from '@/core/storage/stored'
import { dispatch } from '@/store/store'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import type { AdapterPaymentRequest } from './bodies/documents'
import { accountingAdapterApi } from './requests'

const demo = useDemo()

it("sends the key that is given, else the device's, which outlives a change of store, else none", async () => {
  await accountingAdapterApi.listTaxCategories()
  stored.accountingKey.set('device')
  await accountingAdapterApi.listTaxCategories({ apiKey: 'given' })
  await dispatch('clearStoreState')
  await accountingAdapterApi.listTaxCategories({ apiKey: '' })
  const keys = demo.controls.requests('tax/categories').map(({ headers }) => headers['x-api-key'])
  expect(keys).toEqual([undefined, 'given', 'device'])
})

it('finds a tax category whose label holds a slash', async () => {
  await accountingAdapterApi.saveTaxCategory({ payload: { taxLabel: 'A/B', taxName: 'Mixed', taxRate: 8 } })
  expect(await accountingAdapterApi.getTaxCategoryStatus({ taxLabel: 'A/B' })).toMatchObject({ id: 'A/B' })
})

it('asks before a payment that may have been booked already goes out corrected', async () => {
  const pay = (TotalAmt: number) =>
    accountingAdapterApi.createPayment({
      storeDB: 'mulonga_cairo',
      payload: { TotalAmt, CustomerRef: { value: '9', name: 'Ana' } } as AdapterPaymentRequest,
    })
  demo.controls.behave({ path: 'payments/create', breaks: true, times: 1 })
  await expect(pay(250)).rejects.toThrow('may have been saved')
  const corrected = pay(260)
  await confirmDialog('Send it again?')
  await corrected
})
