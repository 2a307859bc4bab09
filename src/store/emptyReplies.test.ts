import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { dispatch, getters } from './store'

const { controls } = useDemo()

it.each<[path: string, read: () => Promise<unknown>, meaning: unknown]>([
  ['grvs', () => dispatch('getGRVsBySupplier', 'S001'), []],
  ['purchaseOrder/', () => dispatch('getPurchaseOrdersBySupplier', 'S001'), []],
  ['getConsignmentInvoicesBySupplier', () => dispatch('getConsignmentInvoices', 'S001'), []],
  ['ledger-entries', () => dispatch('getSupplierLedgerEntries', 'S001'), []],
  ['creditor/', () => dispatch('getAllSuppliers', { SupplierName: 'nobody', Limit: 50 }), []],
  ['Franchise/getAll', () => dispatch('getStoreGroups'), []],
  ['Franchise/getUnGrouped', () => dispatch('getUngroupedStores'), []],
  ['Franchise/getByStoreGroup', () => dispatch('getStoresByGroup', 'Lusaka'), []],
  ['Online', () => dispatch('getOnlineSettings'), {}],
])('an empty reply of %s means that there is nothing', async (path, read, meaning) => {
  controls.behave({ path, reply: '' })
  expect(await read()).toEqual(meaning)
})

it('a trail of journals that is no list names none', async () => {
  controls.behave({ path: 'getTransactionParties', reply: { message: 'None' } })
  expect(await dispatch('getTransactionParties', { chartID: 1001 })).toEqual([])
})

it('a ticket needs no id to show its notes', async () => {
  controls.behave({ path: /ticket\/7090$/, reply: { notes: [{ Note: 'On its way' }] } })
  await dispatch('getTicketDetails', 7090)
  expect(getters.getCurrentNotes).toEqual([{ Note: 'On its way' }])
})
