/*
 * Checks what store actions make of replies that carry nothing, a refusal or an unexpected shape.
 * Each test sets the demo's reply for a path with `controls.behave`, dispatches the action, and
 * then looks at its result or at the getters. Lists that may be empty, bookings without a number,
 * refusals and records that must have content are kept apart, because the same `{}` means
 * something different to each of them.
 */
import { expect, it } from 'vitest'
import { useDemo } from '@/testing/demo'
import { dispatch, getters } from './store'

const { controls } = useDemo()

// The path picks the request whose reply is replaced, and the last column is what the caller must
// get. It follows the kind of answer: `[]` for lists, `null` for a single match, `false` for a
// yes-or-no check, `{}` for settings or a link.
it.each<[path: string | RegExp, read: () => Promise<unknown>, meaning: unknown]>([
  ['grvs', () => dispatch('getGRVsBySupplier', 'S001'), []],
  ['purchaseOrder/', () => dispatch('getPurchaseOrdersBySupplier', 'S001'), []],
  ['getConsignmentInvoicesBySupplier', () => dispatch('getConsignmentInvoices', 'S001'), []],
  ['ledger-entries', () => dispatch('getSupplierLedgerEntries', 'S001'), []],
  ['creditor/', () => dispatch('getAllSuppliers', { SupplierName: 'nobody', Limit: 50 }), []],
  ['purchaseOrder/', () => dispatch('getPurchaseOrders', { limit: 50 } as never), []],
  ['debtor/', () => dispatch('getAllDebtors', { q: 'nobody' }), []],
  ['/invoices', () => dispatch('getInvoicesByDebtor', '1002'), []],
  ['savetable/', () => dispatch('getQuotesByDebtor', '1002'), []],
  ['deliveryNotes/', () => dispatch('getDeliveryNotesByDebtor', '1002'), []],
  ['mainDebtor/', () => dispatch('getAllMainDebtors'), []],
  ['franchise_stocksent', () => dispatch('getRejectedTransfers', {} as never), []],
  ['franchise_stockpending', () => dispatch('getIncomingTransfers', {} as never), []],
  ['matchOne', () => dispatch('getStockItemInBothStores', { storeID: 12, Plu: '7' }), null],
  ['validatePlu', () => dispatch('validateItemCode', '7'), false],
  ['getCaseLinkByItem', () => dispatch('getCaseHeirachyByItem', '7'), []],
  [/stock\/cases\/\w+\/7$/, () => dispatch('getCaseLink', '7'), {}],
  ['getBySenderDB', () => dispatch('getNotReceived'), []],
  ['Franchise_PendingTransfer', () => dispatch('getSavedTransfers', {}), []],
  ['getByGroup', () => dispatch('getAllStores'), []],
  ['getSafeTransactions', () => dispatch('getSafeTransactions', { chartID: 1001, closed: false }), []],
  ['/logins', () => dispatch('getLoginStats', { limit: 10, user: '' }), []],
  ['Franchise/getAll', () => dispatch('getStoreGroups'), []],
  ['Franchise/getUnGrouped', () => dispatch('getUngroupedStores'), []],
  ['Franchise/getByStoreGroup', () => dispatch('getStoresByGroup', 'Lusaka'), []],
  ['Online', () => dispatch('getOnlineSettings'), {}],
])('an empty reply of %s means that there is nothing', async (path, read, meaning) => {
  // One row runs through all three forms, so an action that handles an empty text but passes `{}`
  // on as if it were a list fails here.
  for (const reply of ['', 'null', {}]) {
    controls.behave({ path, reply })
    expect(await read()).toEqual(meaning)
  }
})

// A missing number must not turn a completed booking into an error, since the user might then book
// it a second time. Cash-up 4265 has to be among those still waiting in the demo, because
// `finalizeCashups` compares its numbers with the pending ones before it posts.
it.each<[path: string, book: () => Promise<unknown>]>([
  ['performStoreCashup', () => dispatch('finalizeCashups', [4265])],
  ['mergeDeliveryNotes', () => dispatch('mergeDeliveryNotes', { saleNumbers: [], customerID: '1001' })],
  ['convertToInvoice', () => dispatch('convertDeliveryToInvoice', {} as never)],
  ['inititateTransfer', () => dispatch('transferStock', { storeID: 12 })],
  [
    'acceptTransferByDocumentNumber',
    () => dispatch('acceptTransferByDocumentNumber', { documentNumber: 709, senderID: 4102 }),
  ],
])('%s is booked also when the service names no number for it', async (path, book) => {
  // 'Saved' stands for a text that holds no number: it must give 0, neither NaN nor the text
  // itself.
  for (const reply of ['', {}, 'Saved']) {
    controls.behave({ path, reply })
    expect(await book()).toBe(0)
  }
})

it('an empty reply leaves the currencies and payment methods that the store had', async () => {
  // A function rather than a value, so that each call reads the getters anew.
  const held = () => [getters.getStoreCurrencies.length, getters.getPaymentMethods.length]
  await dispatch('getAllCurrencies')
  await dispatch('getAllPaymentMethods')
  const before = held()
  controls.behave({ path: 'getAll', reply: '' })
  await dispatch('getAllCurrencies')
  await dispatch('getAllPaymentMethods')
  // A timer runs after the promise callbacks already queued, so a late commit that empties a list
  // would still be caught below.
  await new Promise((resolve) => setTimeout(resolve))
  expect(held()).toEqual(before)
  // Without this, two lists that were empty from the start would pass the comparison as 0 equals
  // 0.
  expect(Math.min(...before)).toBeGreaterThan(0)
})

// For `validateItemCode` an empty reply means `false`, but a refusal must reject: the service has
// not answered the question, and the caller must not take that for a no.
it.each<[path: string, read: () => Promise<unknown>]>([
  ['checkGateEntrySetting', () => dispatch('checkGateEntrySetting')],
  ['checkSmartInvoicing', () => dispatch('renewSmartInvoicingStatus')],
  ['validatePlu', () => dispatch('validateItemCode', '7')],
  ['getLabelPrintData', () => dispatch('getLabelPrintData', { plu: '7', copies: 1, printer: 'Shelf' })],
])('a refused %s says neither yes nor no', async (path, read) => {
  controls.behave({ path, reply: { success: false, message: 'Not now' } })
  await expect(read()).rejects.toThrow('Not now')
})

it('a trail of journals that is no list names none', async () => {
  controls.behave({ path: 'getTransactionParties', reply: { message: 'None' } })
  // The object is dropped as a whole; its message doesn't become an entry.
  expect(await dispatch('getTransactionParties', { chartID: 1001 })).toEqual([])
})

it('a ticket needs no id to show its notes', async () => {
  // The reply has notes only, so the action can't depend on an id in the record it reads.
  controls.behave({ path: /ticket\/7090$/, reply: { notes: [{ Note: 'On its way' }] } })
  await dispatch('getTicketDetails', 7090)
  expect(getters.getCurrentNotes).toEqual([{ Note: 'On its way' }])
})

// Here `{}` must reject, unlike in the lists above: a made-up 0 or an empty set of lines would
// look like a real answer.
it.each<[path: string, read: () => Promise<unknown>]>([
  ['getSafeDetails', () => dispatch('getSafeDetails', 1001)],
  ['getInvNum', () => dispatch('getInvoiceLines', '10001')],
])('an empty record of %s is neither a balance of 0 nor an invoice without lines', async (path, read) => {
  controls.behave({ path, reply: {} })
  await expect(read()).rejects.toThrow('could not be read')
})
