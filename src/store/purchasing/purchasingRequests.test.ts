import { beforeEach, expect, it, vi } from 'vitest'
import { purchasesOf } from '@demo/purchasing/purchases.data'
import { isClassified } from '@/core/failures/errorHandler'
import { useDemo } from '@/testing/demo'
import { chosenPeriod, employee, itSends, workstation } from '@/testing/requestTables'
import { dispatch } from '@/store/store'

const demo = useDemo()
const shop = () => demo.world.storeOf(undefined)
const openOrder = () =>
  purchasesOf(shop()).orders.rows.find(({ approved, processedDate }) => !approved && !processedDate)!.orderNum

const file = new File(['%PDF-1.4'], 'invoice.pdf', { type: 'application/pdf' })

/** How a failure reaches the person: shown by the action, left to its caller, or shown and then nothing comes back. */
type Form = 'shown' | 'passed on' | 'absorbed'

const requests: [name: string, form: Form, request: () => Promise<unknown>][] = [
  ['getAllSuppliers', 'shown', () => dispatch('getAllSuppliers', { SupplierName: '', Limit: 50 })],
  ['getSupplierByCode', 'shown', () => dispatch('getSupplierByCode', 'S001')],
  ['createSupplier', 'shown', () => dispatch('createSupplier', { SupplierName: 'Ndola Bakers', TPin: '1' })],
  ['updateSupplier', 'shown', () => dispatch('updateSupplier', { SuppCode: 'S001', SupplierName: 'Chisomo' })],
  ['changeSupplier', 'shown', () => dispatch('changeSupplier', { oldID: 'S001', newID: 'CH1' })],
  ['updateSupplierCode', 'shown', () => dispatch('updateSupplierCode', { oldID: 'S001', newID: 'CH1' })],
  ['DeleteSupplierz', 'passed on', () => dispatch('DeleteSupplierz', 'S016')],
  ['getTotalOwing', 'shown', () => dispatch('getTotalOwing')],
  ['getSupplierBalance', 'shown', () => dispatch('getSupplierBalance', 'S001')],
  ['getSupplierBalances', 'shown', () => dispatch('getSupplierBalances', ['S001', 'S002'])],
  ['getGRVsBySupplier', 'shown', () => dispatch('getGRVsBySupplier', 'S001')],
  ['getCreditNotesBySupplier', 'shown', () => dispatch('getCreditNotesBySupplier', 'S001')],
  ['getInvoicesBySupplier', 'shown', () => dispatch('getInvoicesBySupplier', 'S015')],
  ['getPaymentsBySupplier', 'shown', () => dispatch('getPaymentsBySupplier', 'S001')],
  ['getProductsSoldBySupplier', 'shown', () => dispatch('getProductsSoldBySupplier', 'S001')],
  ['getProductsBoughtBySupplier', 'shown', () => dispatch('getProductsBoughtBySupplier', 'S001')],
  ['getConsignmentDataBySupplier', 'shown', () => dispatch('getConsignmentDataBySupplier', 'S012')],
  ['getPurchaseOrdersBySupplier', 'shown', () => dispatch('getPurchaseOrdersBySupplier', 'S001')],
  ['getConsignmentInvoices', 'shown', () => dispatch('getConsignmentInvoices', 'S012')],
  ['getSupplierLedgerEntries', 'shown', () => dispatch('getSupplierLedgerEntries', 'S001')],
  [
    'voidOrphanLedgerEntry',
    'shown',
    () =>
      dispatch('voidOrphanLedgerEntry', {
        supplierCode: 'S001',
        ledgerId: purchasesOf(shop()).ledger.rows.find(({ document, supplier }) => !document && supplier === 'S001')!
          .ledgerId,
      }),
  ],
  [
    'creditExpense',
    'shown',
    () => dispatch('creditExpense', { orderNum: purchasesOf(shop()).otherInvoices.rows[0]!.orderNum }),
  ],
  ['getSupplierAttachmentUploadConfig', 'shown', () => dispatch('getSupplierAttachmentUploadConfig')],
  [
    'getSupplierPurchaseOrderAttachments',
    'shown',
    () => dispatch('getSupplierPurchaseOrderAttachments', { supplierId: 'S001', orderNum: 1 }),
  ],
  [
    'getSupplierPaymentAttachments',
    'shown',
    () => dispatch('getSupplierPaymentAttachments', { supplierId: 'S001', paymentId: 1 }),
  ],

  [
    'uploadSupplierProfileAttachment',
    'shown',
    () => dispatch('uploadSupplierProfileAttachment', { supplierId: 'S001', file }),
  ],
  [
    'uploadSupplierPurchaseOrderAttachment',
    'shown',
    () => dispatch('uploadSupplierPurchaseOrderAttachment', { supplierId: 'S001', orderNum: 1, file }),
  ],
  [
    'uploadSupplierPaymentAttachment',
    'shown',
    () => dispatch('uploadSupplierPaymentAttachment', { supplierId: 'S001', paymentId: 1, file }),
  ],

  ['getSupplierInfo', 'shown', () => dispatch('getSupplierInfo', 'S001')],
  ['checkGateEntrySetting', 'shown', () => dispatch('checkGateEntrySetting')],
  ['getGateEntryData', 'shown', () => dispatch('getGateEntryData', 300)],
  ['getAllZraImports', 'shown', () => dispatch('getAllZraImports')],
  ['getZraImportByCode', 'shown', () => dispatch('getZraImportByCode', '2231943')],
  [
    'getPurchaseOrders',
    'shown',
    () => dispatch('getPurchaseOrders', { dateColumn: 'created', limit: 50, processed: false, approved: false }),
  ],
  [
    'editPurchaseOrder',
    'shown',
    () =>
      dispatch('editPurchaseOrder', { orderNumber: openOrder(), expectedDeliveryDate: '2026-03-01', Reference: 'x' }),
  ],
  ['deletePurchaseOrder', 'shown', () => dispatch('deletePurchaseOrder', openOrder())],
  [
    'sendPurchaseOrder',
    'shown',
    () => dispatch('sendPurchaseOrder', { server: 'mail.example', port: 587, username: 'shop', password: 'x' }),
  ],
  ['getMeesages', 'shown', () => dispatch('getMeesages', { limit: 10 })],
  ['getLoginStats', 'shown', () => dispatch('getLoginStats', { limit: 10, user: '' })],
  ['getDeliveryNotes', 'shown', () => dispatch('getDeliveryNotes', { limit: 10, completed: false, name: '' })],

  ['getAllSafes', 'shown', () => dispatch('getAllSafes')],
  ['searchSafes', 'shown', () => dispatch('searchSafes', { safeName: 'safe', currency: null })],
  ['searchAssetCategories', 'shown', () => dispatch('searchAssetCategories')],
  ['getSafesByTpe', 'shown', () => dispatch('getSafesByTpe', { archive: false })],
  ['getSafeDetails', 'shown', () => dispatch('getSafeDetails', 1001)],
  [
    'getSafeTransactions',
    'shown',
    () => dispatch('getSafeTransactions', { closed: false, debit: true, chartID: 1001 }),
  ],
  ['getTransactionParties', 'passed on', () => dispatch('getTransactionParties', { chartID: 1001 })],
  ['getSafeCloseTotal', 'shown', () => dispatch('getSafeCloseTotal', 'Main Safe')],
  ['closeSafe', 'shown', () => dispatch('closeSafe', { chart_id: 1001, amount: 10 })],
  ['searchExpenseAccounts', 'shown', () => dispatch('searchExpenseAccounts', 'fuel')],
  ['searchExpenses', 'shown', () => dispatch('searchExpenses')],
  ['searchExpenseAccountss', 'shown', () => dispatch('searchExpenseAccountss')],
  ['searchJobCards', 'shown', () => dispatch('searchJobCards', 'till')],
  [
    'CreateOtherInvoice',
    'shown',
    () => dispatch('CreateOtherInvoice', { supplier: 'S015', description: 'Toner', total: 90 }),
  ],
  [
    'captureAssets',
    'shown',
    () => dispatch('captureAssets', { assetChart: 'Refrigeration', inclAmount: 900, paidFrom: 'Bank Account' }),
  ],

  ['searchCookingInstructions', 'shown', () => dispatch('searchCookingInstructions', 'grill')],
  ['getCookingLinkByItem', 'shown', () => dispatch('getCookingLinkByItem', '2001')],
  ['getCookingGroupsByLink', 'shown', () => dispatch('getCookingGroupsByLink', 1)],
  ['createCookingLink', 'shown', () => dispatch('createCookingLink', { linkName: 'Pizza', plu: '2001' })],
  [
    'createCookingGroup',
    'shown',
    () => dispatch('createCookingGroup', { GroupName: 'Crust', link: 1, LinkName: 'Pizza' }),
  ],
  ['getGroupMessages', 'shown', () => dispatch('getGroupMessages', 1)],
  [
    'createMessageInCookingGroup',
    'shown',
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
  ['deleteGroup', 'shown', () => dispatch('deleteGroup', 1)],
  ['deleteCookingMessage', 'shown', () => dispatch('deleteCookingMessage', 1)],

  ['getAllCurrencies', 'shown', () => dispatch('getAllCurrencies')],
  ['createCurrency', 'shown', () => dispatch('createCurrency', { Name: 'Pula', Symbol: 'P', Rate: 1.9, Base: false })],
  [
    'updateCurrency',
    'shown',
    () => dispatch('updateCurrency', { id: 2, Name: 'US Dollar', Symbol: '$', Rate: 27, Base: false }),
  ],
  ['getBaseCurrency', 'shown', () => dispatch('getBaseCurrency')],
  ['getAllPaymentMethods', 'shown', () => dispatch('getAllPaymentMethods')],
  ['createPaymentMethod', 'shown', () => dispatch('createPaymentMethod', { name: 'Cheque', currency: 'Kwacha' })],
  ['editPaymentMethod', 'shown', () => dispatch('editPaymentMethod', { id: 1, name: 'Mobile' })],
  [
    'deactivatePaymentMethod',
    'shown',
    () => dispatch('deactivatePaymentMethod', { id: 1, name: 'Mobile', active: false }),
  ],
  ['updatePaymentMethod', 'shown', () => dispatch('updatePaymentMethod', { id: 1, name: 'Mobile' })],
  ['getTrellanDetails', 'passed on', () => dispatch('getTrellanDetails')],
  ['fetchStoreDetails', 'shown', () => dispatch('fetchStoreDetails')],
  ['fetchpettycashinfo', 'shown', () => dispatch('fetchpettycashinfo', { Username: 102, StoreDB: 'mulonga_cairo' })],
  ['fetchAccountTypes', 'absorbed', () => dispatch('fetchAccountTypes', 1)],
  [
    'processPayment',
    'shown',
    () => dispatch('processPayment', { user: 'a', reason: 'b', cell: '1', amount: 5, branchID: 1, otp: '123456' }),
  ],
]

beforeEach(() => vi.spyOn(console, 'warn').mockImplementation(() => {}))

it.each(requests)('%s is answered, and its failure is %s', async (_name, form, request) => {
  await request()

  demo.controls.behave({ path: /./, status: 400, reply: { message: 'Closed for the night' } })
  const failure = await request().then(
    () => null,
    (error: unknown) => error,
  )
  expect(failure === null ? 'absorbed' : isClassified(failure) ? 'shown' : 'passed on').toBe(form)
})

const run = (action: string) => requests.find(([name]) => name === action)![2]()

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
