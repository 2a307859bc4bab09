/*
 * Sends a table of store actions through the real `dispatch` to the demo service, each one twice:
 * first answered as usual, then with every request refused. The second run shows whether the
 * action passes the failure on to its caller or swallows it. The same table then serves `itSends`,
 * which is given the body or query expected of some of the actions. Action names tie the two
 * halves together, so a key there must be spelled like its row.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { asCurrent } from '@/testing/current'
import { useDemo } from '@/testing/demo'
import { chosenPeriod, employee, itSends, workstation } from '@/testing/requestTables'
import { dispatch } from '@/store/store'

/**
 * One demo serves the whole file: the rows look up records in its world, the refusal is set
 * through its controls, and `itSends` receives it as well.
 */
const demo = useDemo()
/**
 * A function, not a constant, so that the demo's world is looked up at the moment a row needs it.
 */
const shop = () => demo.world.storeOf(undefined)
/**
 * Searched anew on every call, so an order that an earlier request approved, processed or removed
 * isn't picked again. If none is open, reading `orderNum` throws before there is a promise. That
 * breaks the test in either run and can't pass for the expected failure of the action.
 */
const openOrder = () =>
  purchasesOf(shop()).orders.rows.find(({ approved, processedDate }) => !approved && !processedDate)!.orderNum

/**
 * Eight bytes with a PDF's name and type. The upload rows can share it because a `File` can't be
 * changed and may be appended to several forms.
 */
const file = new File(['%PDF-1.4'], 'invoice.pdf', { type: 'application/pdf' })

/** How a failure reaches the person: shown by the action, left to its caller, or shown and then nothing comes back. */
type Form = 'fails' | 'ends without a result'

/**
 * The name is both the test's title and the key that `run` searches by; since the first match
 * wins, a second row of the same name would be out of its reach. The requests are functions, so
 * nothing is sent while the file loads, and records that are looked up in the demo are looked up
 * again for each run. A payload has to be one that the demo accepts, as the first run must
 * succeed. Only `fetchAccountTypes` is expected to end quietly when the service refuses.
 */
const requests: [name: string, form: Form, request: () => Promise<unknown>][] = [
  ['getAllSuppliers', 'fails', () => dispatch('getAllSuppliers', { SupplierName: '', Limit: 50 })],
  ['getSupplierByCode', 'fails', () => dispatch('getSupplierByCode', 'S001')],
  ['createSupplier', 'fails', () => dispatch('createSupplier', { SupplierName: 'Ndola Bakers', TPin: '1' })],
  [
    'updateSupplier',
    'fails',
    () => dispatch('updateSupplier', asCurrent({ SuppCode: 'S001', SupplierName: 'Chisomo' })),
  ],
  ['changeSupplier', 'fails', () => dispatch('changeSupplier', { oldID: 'S001', newID: 'CH1' })],
  ['updateSupplierCode', 'fails', () => dispatch('updateSupplierCode', { oldID: 'S001', newID: 'CH1' })],
  ['DeleteSupplierz', 'fails', () => dispatch('DeleteSupplierz', 'S016')],
  ['getTotalOwing', 'fails', () => dispatch('getTotalOwing')],
  ['getSupplierBalance', 'fails', () => dispatch('getSupplierBalance', 'S001')],
  ['getSupplierBalances', 'fails', () => dispatch('getSupplierBalances', ['S001', 'S002'])],
  ['getGRVsBySupplier', 'fails', () => dispatch('getGRVsBySupplier', 'S001')],
  ['getCreditNotesBySupplier', 'fails', () => dispatch('getCreditNotesBySupplier', 'S001')],
  ['getInvoicesBySupplier', 'fails', () => dispatch('getInvoicesBySupplier', 'S015')],
  ['getPaymentsBySupplier', 'fails', () => dispatch('getPaymentsBySupplier', 'S001')],
  ['getProductsSoldBySupplier', 'fails', () => dispatch('getProductsSoldBySupplier', 'S001')],
  ['getProductsBoughtBySupplier', 'fails', () => dispatch('getProductsBoughtBySupplier', 'S001')],
  ['getConsignmentDataBySupplier', 'fails', () => dispatch('getConsignmentDataBySupplier', 'S012')],
  ['getPurchaseOrdersBySupplier', 'fails', () => dispatch('getPurchaseOrdersBySupplier', 'S001')],
  ['getConsignmentInvoices', 'fails', () => dispatch('getConsignmentInvoices', 'S012')],
  ['getSupplierLedgerEntries', 'fails', () => dispatch('getSupplierLedgerEntries', 'S001')],
  [
    'voidOrphanLedgerEntry',
    'fails',
    () =>
      dispatch('voidOrphanLedgerEntry', {
        supplierCode: 'S001',
        ledgerId: purchasesOf(shop()).ledger.rows.find(({ document, supplier }) => !document && supplier === 'S001')!
          .ledgerId,
      }),
  ],
  [
    'creditExpense',
    'fails',
    () => dispatch('creditExpense', { orderNum: purchasesOf(shop()).otherInvoices.rows[0]!.orderNum }),
  ],
  ['getSupplierAttachmentUploadConfig', 'fails', () => dispatch('getSupplierAttachmentUploadConfig')],
  [
    'getSupplierPurchaseOrderAttachments',
    'fails',
    () => dispatch('getSupplierPurchaseOrderAttachments', { supplierId: 'S001', orderNum: 1 }),
  ],
  [
    'getSupplierPaymentAttachments',
    'fails',
    () => dispatch('getSupplierPaymentAttachments', { supplierId: 'S001', paymentId: 1 }),
  ],

  [
    'uploadSupplierProfileAttachment',
    'fails',
    () => dispatch('uploadSupplierProfileAttachment', { supplierId: 'S001', file }),
  ],
  [
    'uploadSupplierPurchaseOrderAttachment',
    'fails',
    () => dispatch('uploadSupplierPurchaseOrderAttachment', { supplierId: 'S001', orderNum: 1, file }),
  ],
  [
    'uploadSupplierPaymentAttachment',
    'fails',
    () => dispatch('uploadSupplierPaymentAttachment', { supplierId: 'S001', paymentId: 1, file }),
  ],

  ['getSupplierInfo', 'fails', () => dispatch('getSupplierInfo', 'S001')],
  ['checkGateEntrySetting', 'fails', () => dispatch('checkGateEntrySetting')],
  ['getGateEntryData', 'fails', () => dispatch('getGateEntryData', 300)],
  ['getAllZraImports', 'fails', () => dispatch('getAllZraImports')],
  ['getZraImportByCode', 'fails', () => dispatch('getZraImportByCode', '2231943')],
  [
    'getPurchaseOrders',
    'fails',
    () => dispatch('getPurchaseOrders', { dateColumn: 'created', limit: 50, processed: false, approved: false }),
  ],
  [
    'editPurchaseOrder',
    'fails',
    () =>
      dispatch('editPurchaseOrder', { orderNumber: openOrder(), expectedDeliveryDate: '2026-03-01', Reference: 'x' }),
  ],
  ['deletePurchaseOrder', 'fails', () => dispatch('deletePurchaseOrder', openOrder())],
  [
    'sendPurchaseOrder',
    'fails',
    () =>
      dispatch('sendPurchaseOrder', asCurrent({ server: 'mail.example', port: 587, username: 'shop', password: 'x' })),
  ],
  ['getMeesages', 'fails', () => dispatch('getMeesages', { limit: 10 })],
  ['getLoginStats', 'fails', () => dispatch('getLoginStats', { limit: 10, user: '' })],
  ['getDeliveryNotes', 'fails', () => dispatch('getDeliveryNotes', { limit: 10, completed: false, name: '' })],

  ['getAllSafes', 'fails', () => dispatch('getAllSafes')],
  ['searchSafes', 'fails', () => dispatch('searchSafes', { safeName: 'safe', currency: null })],
  ['searchAssetCategories', 'fails', () => dispatch('searchAssetCategories')],
  ['getSafesByTpe', 'fails', () => dispatch('getSafesByTpe', { archive: false })],
  ['getSafeDetails', 'fails', () => dispatch('getSafeDetails', 1001)],
  [
    'getSafeTransactions',
    'fails',
    () => dispatch('getSafeTransactions', { closed: false, debit: true, chartID: 1001 }),
  ],
  ['getTransactionParties', 'fails', () => dispatch('getTransactionParties', { chartID: 1001 })],
  ['getSafeCloseTotal', 'fails', () => dispatch('getSafeCloseTotal', 'Main Safe')],
  ['closeSafe', 'fails', () => dispatch('closeSafe', { chart_id: 1001, amount: 10 })],
  ['searchExpenseAccounts', 'fails', () => dispatch('searchExpenseAccounts', 'fuel')],
  ['searchExpenses', 'fails', () => dispatch('searchExpenses')],
  ['searchExpenseAccountss', 'fails', () => dispatch('searchExpenseAccountss')],
  ['searchJobCards', 'fails', () => dispatch('searchJobCards', 'till')],
  [
    'CreateOtherInvoice',
    'fails',
    () => dispatch('CreateOtherInvoice', { supplier: 'S015', description: 'Toner', total: 90 }),
  ],
  [
    'captureAssets',
    'fails',
    () => dispatch('captureAssets', { assetChart: 'Refrigeration', inclAmount: 900, paidFrom: 'Bank Account' }),
  ],

  ['searchCookingInstructions', 'fails', () => dispatch('searchCookingInstructions', 'grill')],
  ['getCookingLinkByItem', 'fails', () => dispatch('getCookingLinkByItem', '2001')],
  ['getCookingGroupsByLink', 'fails', () => dispatch('getCookingGroupsByLink', 1)],
  ['createCookingLink', 'fails', () => dispatch('createCookingLink', { linkName: 'Pizza', plu: '2001' })],
  [
    'createCookingGroup',
    'fails',
    () => dispatch('createCookingGroup', { GroupName: 'Crust', link: 1, LinkName: 'Pizza' }),
  ],
  ['getGroupMessages', 'fails', () => dispatch('getGroupMessages', 1)],
  [
    'createMessageInCookingGroup',
    'fails',
    () =>
      dispatch('createMessageInCookingGroup', {
        groupID: 1,
        CookingMsg: 'Thin',
        StockCode: '',
        Qty: 1,
        Price: 0,
        Wait: false,
      }),
  ],
  ['deleteGroup', 'fails', () => dispatch('deleteGroup', 1)],
  ['deleteCookingMessage', 'fails', () => dispatch('deleteCookingMessage', 1)],

  ['getAllCurrencies', 'fails', () => dispatch('getAllCurrencies')],
  ['createCurrency', 'fails', () => dispatch('createCurrency', { Name: 'Pula', Symbol: 'P', Rate: 1.9, Base: false })],
  [
    'updateCurrency',
    'fails',
    () => dispatch('updateCurrency', asCurrent({ id: 2, Name: 'US Dollar', Symbol: '$', Rate: 27, Base: false })),
  ],
  ['getBaseCurrency', 'fails', () => dispatch('getBaseCurrency')],
  ['getAllPaymentMethods', 'fails', () => dispatch('getAllPaymentMethods')],
  ['createPaymentMethod', 'fails', () => dispatch('createPaymentMethod', { name: 'Cheque', currency: 'Kwacha' })],
  ['editPaymentMethod', 'fails', () => dispatch('editPaymentMethod', asCurrent({ id: 1, name: 'Mobile' }))],
  [
    'deactivatePaymentMethod',
    'fails',
    () => dispatch('deactivatePaymentMethod', asCurrent({ id: 1, name: 'Mobile', active: false })),
  ],
  ['updatePaymentMethod', 'fails', () => dispatch('updatePaymentMethod', asCurrent({ id: 1, name: 'Mobile' }))],
  ['getTrellanDetails', 'fails', () => dispatch('getTrellanDetails')],
  ['fetchStoreDetails', 'fails', () => dispatch('fetchStoreDetails')],
  ['fetchpettycashinfo', 'fails', () => dispatch('fetchpettycashinfo', { Username: 102, StoreDB: 'mulonga_cairo' })],
  ['fetchAccountTypes', 'ends without a result', () => dispatch('fetchAccountTypes', 1)],
  [
    'processPayment',
    'fails',
    () => dispatch('processPayment', { user: 'a', reason: 'b', cell: '1', amount: 5, branchID: 1, otp: '123456' }),
  ],
]

// Keeps warnings out of the test output. Being at the top level of the file, it runs before every
// test registered here, not just those of the table.
beforeEach(() => vi.spyOn(console, 'warn').mockImplementation(() => {}))

// Each row is spread over the arguments, and the two `%s` take its name and its form.
it.each(requests)('%s is answered, and its failure is %s', async (_name, form, request) => {
  // Not caught on purpose of the check: a rejection here ends the test at once. It shows that the
  // row works while the service answers, so a later failure comes from the refusal and not from a
  // bad payload.
  await request()

  // The pattern matches any path that isn't empty, so an action that sends several requests is
  // refused at the first of them. This has to follow the first run, and the next row needs a demo
  // that answers normally again.
  demo.controls.behave({ path: /./, status: 400, reply: { message: 'Closed for the night' } })
  // Turns both outcomes into a value: null when the action resolves, otherwise the error it
  // rejected with. The rejection is thereby handled, and the test goes on to compare.
  const failure = await request().then(
    () => null,
    (error: unknown) => error,
  )
  // Compares only whether the action rejected. `fetchAccountTypes` resolves in spite of the 400,
  // which leaves null and gives 'ends without a result'; `getAllSafes` rejects and gives 'fails'.
  // Neither the error's text nor a resolved value is looked at.
  expect(failure === null ? 'ends without a result' : 'fails').toBe(form)
})

/**
 * Picks the row by name and calls its third element, the request. A name that isn't in the table
 * throws here, because `find` gives undefined.
 */
const run = (action: string) => requests.find(([name]) => name === action)![2]()

// The rows pass neither period nor, mostly, employee, so `chosenPeriod` and `user: employee` stand
// for what the actions add themselves; `processPayment` keeps the 'a' it was given. Values in a
// query are expected as text, '10' for 10, while a body keeps its numbers. For
// `getSafeTransactions`, `debit: true` becomes '1' but `closed: false` becomes 'false'. The id for
// `creditExpense` is read while the file loads and the request reads its own later, so both must
// find the same first invoice.
itSends(demo, run, {
  getGRVsBySupplier: { body: { ...chosenPeriod, id: 'S001' } },
  getCreditNotesBySupplier: { body: { ...chosenPeriod, id: 'S001' } },
  getInvoicesBySupplier: { body: { ...chosenPeriod, id: 'S015' } },
  getPaymentsBySupplier: { body: { ...chosenPeriod, id: 'S001' } },
  getProductsSoldBySupplier: { body: { ...chosenPeriod, id: 'S001' } },
  getProductsBoughtBySupplier: { body: { ...chosenPeriod, id: 'S001' } },
  getConsignmentDataBySupplier: { body: { ...chosenPeriod, id: 'S012' } },
  getPurchaseOrdersBySupplier: { query: { ...chosenPeriod, id: 'S001' } },
  getConsignmentInvoices: { query: { ...chosenPeriod, supplierID: 'S012' } },
  getPurchaseOrders: { body: { ...chosenPeriod, dateColumn: 'created', limit: 50, processed: false, approved: false } },
  getMeesages: {
    query: { ...chosenPeriod, limit: '10', currentStore: '4101', database: 'mulonga_cairo', group: 'MULONGA' },
  },
  getLoginStats: { query: { ...chosenPeriod, limit: '10', user: '' } },
  getDeliveryNotes: { query: { ...chosenPeriod, limit: '10', completed: 'false', name: '', DB: 'mulonga_cairo' } },
  getSafeTransactions: { query: { ...chosenPeriod, closed: 'false', debit: '1', chartID: '1001' } },
  getTransactionParties: { query: { ...chosenPeriod, chartID: '1001' } },

  createSupplier: { body: { SupplierName: 'Ndola Bakers', TPin: '1', user: employee } },
  updateSupplier: { body: { SuppCode: 'S001', SupplierName: 'Chisomo', user: employee } },
  voidOrphanLedgerEntry: { body: { user: employee } },
  creditExpense: { body: { id: purchasesOf(shop()).otherInvoices.rows[0]!.orderNum, user: employee } },
  deletePurchaseOrder: { query: { user: employee } },
  closeSafe: { body: { chart_id: 1001, amount: 10, user: employee } },
  CreateOtherInvoice: { body: { supplier: 'S015', description: 'Toner', total: 90, hasVat: false, user: employee } },
  captureAssets: {
    body: {
      assetChart: 'Refrigeration',
      inclAmount: 900,
      paidFrom: 'Bank Account',
      type: 'Asset',
      user: employee,
      PC: workstation,
    },
  },
  createCurrency: { body: { Name: 'Pula', Symbol: 'P', Rate: 1.9, Base: false } },
  updateCurrency: { body: { id: 2, Name: 'US Dollar', Symbol: '$', Rate: 27, Base: false } },
  createPaymentMethod: { body: { name: 'Cheque', currency: 'Kwacha', user: employee } },
  processPayment: { body: { user: 'a', reason: 'b', cell: '1', amount: 5, branchID: 1, otp: '123456' } },
})
