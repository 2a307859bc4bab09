/*
 * Runs the customer, invoice, quote, delivery note, head-office, stock transfer and template
 * actions against the demo and checks what they send and how they fail. The requests table maps a
 * name to a function that dispatches the action with a payload taken from the demo's rows at the
 * time of the call. The first group of tests runs such a function twice, the second time with the
 * demo answering 400; itSends gets at the same functions through run and is given the body or
 * query to expect. The beforeEach fills the list of items that the stock transfers send.
 */
import { beforeEach, expect, it, vi, type MockInstance } from 'vitest'
import { accountsOf } from '@demo/sales/customerAccounts.data'
import { tellInPlace } from '@/core/failures/errorHandler'
import { ErrorUxPresenter } from '@/core/failures/present'
import { asCurrent } from '@/testing/current'
import { useDemo } from '@/testing/demo'
import { chosenPeriod, employee, itSends, workstation } from '@/testing/requestTables'
import { commit, dispatch } from '@/store/store'

const demo = useDemo()
/**
 * A function and not a constant, so that the rows are read from the demo's world as it stands at
 * the time of the call.
 */
const accounts = () => accountsOf(demo.world.storeOf(undefined))
/**
 * Takes the first sale that has a customer and no credits, because an invoice that was credited
 * already is refused. Once a test has credited that sale, the next call moves on to another one.
 */
const invoice = () => accounts().sales.rows.find(({ customer, credits }) => customer && !credits)!.InvNum
/**
 * A quote can be converted once only, so the first one that isn't processed is looked up again on
 * each call.
 */
const quote = () => accounts().quotes.rows.find(({ processed }) => !processed)!.saleNumber
/**
 * Gives the whole row, as some payloads need the note's customer beside its number. With no
 * unprocessed note left this is undefined, and reading a field of it throws.
 */
const openNote = () => accounts().deliveryNotes.rows.find(({ processed }) => !processed)!
const note = () => openNote().saleNumber
const file = () => new File(['x'], 'contract.pdf', { type: 'application/pdf' })
/**
 * Returns all the items of the invoice, while the total is a fixed 1 and isn't worked out from
 * them. Both calls of invoice() find the same sale, since nothing changes the rows between them.
 */
const refund = () => ({
  invoice: invoice(),
  items: accounts().sales.find(invoice())!.items,
  refund: true as const,
  total: 1,
})
const filters = { Deleted: false, Processed: false, Rejected: true, OrderBy: [] }
const template = 'tpl-c0ffee11-2233-4455-6677-8899aabbccdd'
/**
 * Reads the first row of the runs table, so a run has to exist before the call; on an empty table
 * it throws.
 */
const firstRun = () => demo.world.storeOf(undefined).table<{ runId: string }>('templateRuns').rows[0]!.runId

/** Every request of these areas, with a payload that the services accept. */
const requests: Record<string, () => Promise<unknown>> = {
  // The keys serve as test names and as the names that run looks up. For the template actions they
  // leave out the "templatesModule/" prefix, so a key isn't always the full name of the action.
  createDebtor: () => dispatch('createDebtor', { Name: 'Ndola Deli' }),
  getAllDebtors: () => dispatch('getAllDebtors', {}),
  getDebtorByID: () => dispatch('getDebtorByID', '1001'),
  getDebtorBalance: () => dispatch('getDebtorBalance', '1001'),
  getDebtorBalances: () => dispatch('getDebtorBalances', ['1001']),
  getTotalOwed: () => dispatch('getTotalOwed'),
  getInvoicesByDebtor: () => dispatch('getInvoicesByDebtor', '1001'),
  getCreditNotesByDebtor: () => dispatch('getCreditNotesByDebtor', '1001'),
  getPaymentsByDebtor: () => dispatch('getPaymentsByDebtor', '1001'),
  getProductsBoughtByDebtor: () => dispatch('getProductsBoughtByDebtor', '1001'),
  // The payload names no user. The action adds the acting one as User, which the expectations
  // further down check.
  makeDebtorPayment: () =>
    dispatch('makeDebtorPayment', {
      debId: '1001',
      PayedAmount: 5,
      Des: 'Cash',
      PaidFrom: 'Main Safe',
      datPay: '2026-03-01',
      Cashier: false,
    }),
  makeInvoicePayment: () => dispatch('makeInvoicePayment', { invoiceNumber: invoice(), paidFrom: 'Main Safe' }),
  // Takes back the first payment in the demo's rows, whichever customer made it.
  creditAccountPayment: () => dispatch('creditAccountPayment', accounts().payments.rows[0]!.id),
  getCustomerAttachmentUploadConfig: () => dispatch('getCustomerAttachmentUploadConfig'),
  getCustomerProfileAttachments: () => dispatch('getCustomerProfileAttachments', { customerId: '1001' }),
  uploadCustomerProfileAttachment: () =>
    dispatch('uploadCustomerProfileAttachment', { customerId: '1001', file: file() }),
  getCustomerPaymentAttachments: () => dispatch('getCustomerPaymentAttachments', { customerId: '1001', paymentId: 1 }),
  uploadCustomerPaymentAttachment: () =>
    dispatch('uploadCustomerPaymentAttachment', { customerId: '1001', paymentId: 1, file: file() }),

  getAllInvoices: () => dispatch('getAllInvoices', {}),
  getInvoiceLines: () => dispatch('getInvoiceLines', invoice()),
  retrySapInvoice: () => dispatch('retrySapInvoice', { invoiceNumber: invoice() }),
  retrySageInvoice: () => dispatch('retrySageInvoice', { invoiceNumber: invoice() }),
  retrySage300Invoice: () => dispatch('retrySage300Invoice', { invoiceNumber: invoice() }),
  getAllQuotes: () => dispatch('getAllQuotes', {}),
  getAllQuotes2: () => dispatch('getAllQuotes2', {}),
  getQuotedTotal: () => dispatch('getQuotedTotal'),
  getQuotesByDebtor: () => dispatch('getQuotesByDebtor', '1001'),
  exportQuoteToInvoice: () =>
    dispatch('exportQuoteToInvoice', { exportCountry: 'ZA', saleNumber: quote(), reference: null }),
  deleteQuote: () => dispatch('deleteQuote', quote()),
  creditEntireInvoice: () => dispatch('creditEntireInvoice', { invoiceNumber: invoice(), customerID: '1001' }),
  creditPartialInvoice: () => dispatch('creditPartialInvoice', refund()),
  // With creditEntireInvoice true the credit is described under data; a partial one goes under
  // invoiceData. Unlike creditEntireInvoice above, this action gets its user from the payload.
  processInvoiceCredit: () =>
    dispatch('processInvoiceCredit', {
      creditEntireInvoice: true,
      data: { invoiceNumber: invoice(), customerID: '1001', user: 'Chanda' },
    }),
  getSmartZephraGroup: () => dispatch('getSmartZephraGroup'),
  getBatchesByRange: () => dispatch('getBatchesByRange', { group: 'MULONGA', limit: 5 }),
  deleteBulkSingleInvoice: () => dispatch('deleteBulkSingleInvoice', 100),
  deleteBulkBatch: () => dispatch('deleteBulkBatch', 1),
  deleteDeliveryNote: () => dispatch('deleteDeliveryNote', note()),
  convertQuoteToDeliveryNote: () => dispatch('convertQuoteToDeliveryNote', quote()),
  getDeliveryNotesByDebtor: () => dispatch('getDeliveryNotesByDebtor', '1001'),
  getDeliveryNoteBySaleNumber: () => dispatch('getDeliveryNoteBySaleNumber', note()),
  checkStockAvailability: () => dispatch('checkStockAvailability', note()),
  // note() and openNote() pick the same first unprocessed row, so the number and the customer
  // belong together. A customer taken from elsewhere could belong to another note.
  mergeDeliveryNotes: () => dispatch('mergeDeliveryNotes', { saleNumbers: [note()], customerID: openNote().customer! }),
  // Invoices all the items of the note, so nothing is left for a back order and that list is
  // empty.
  convertDeliveryToInvoice: () =>
    dispatch('convertDeliveryToInvoice', {
      saleNumber: note(),
      reference: '',
      customerID: openNote().customer!,
      invoicedItems: accounts().deliveryNotes.find(note())!.items,
      backOrderItems: [],
    }),

  getAllMainDebtors: () => dispatch('getAllMainDebtors'),
  createMainDebtor: () =>
    dispatch('createMainDebtor', { name: 'Group', tpin: null, accid_ref: null, Adress: null, countryOfOrigin: 'ZM' }),
  // The update goes through asCurrent, while the creation above passes a plain object: an update
  // takes a record that is marked as the current one. The same holds for updateStoreGroup and for
  // the patch of a template.
  updateMainDebtor: () =>
    dispatch(
      'updateMainDebtor',
      asCurrent({
        id: 1,
        name: 'Group',
        tpin: null,
        accid_ref: null,
        Adress: null,
        countryOfOrigin: 'ZM',
      }),
    ),
  getMainDebtorByID: () => dispatch('getMainDebtorByID', 1),
  getDebtorsByMainDebtor: () => dispatch('getDebtorsByMainDebtor', 1),
  addStoreToMainDebtor: () => dispatch('addStoreToMainDebtor', { main: 1, child: '1030' }),
  removeStoreFromMainDebtor: () => dispatch('removeStoreFromMainDebtor', { mainID: 1, storeID: '1001' }),
  getChartsByType: () => dispatch('getChartsByType', { type: 'Expense', currency: 'Kwacha' }),
  getBranchTransferRecords: () => dispatch('getBranchTransferRecords', { database: 'mulonga_ndola' }),
  // The two lines balance: 10 debited to Rent and 10 credited to Main Safe. The same moment is
  // given twice, in dateTime with a "T" and without seconds, in date with a space and with
  // seconds.
  processManualLedgerEntry: () =>
    dispatch('processManualLedgerEntry', {
      findeb: 'All',
      reason: 'Correction',
      currency: 1,
      dateTime: '2026-03-01T10:00',
      date: '2026-03-01 10:00:00',
      enties: [
        { account: 'Rent', value: 10, chartType: 'Expense', debit: true, index: 0 },
        { account: 'Main Safe', value: 10, chartType: 'Asset', debit: false, index: 1 },
      ],
    }),

  getAllFranchiseSettings: () => dispatch('getAllFranchiseSettings'),
  // Names only the receiving store. The goods come from the list of items to send, which the
  // beforeEach fills with one item; saveStockTransfer works the same way.
  transferStock: () => dispatch('transferStock', { storeID: 4102 }),
  markTransferAsEdited: () => dispatch('markTransferAsEdited', 703),
  getItemsByDocumentNumber: () => dispatch('getItemsByDocumentNumber', 700),
  getIncomingTransfers: () => dispatch('getIncomingTransfers', { proccessed: false, Archived: false, OrderBy: [] }),
  getRejectedTransfers: () => dispatch('getRejectedTransfers', filters),
  getNotReceived: () => dispatch('getNotReceived'),
  getSavedTransfers: () => dispatch('getSavedTransfers', { id: '', Description: '' }),
  // Document 709 of sender 4102 is also the one that gets accepted and rejected further down.
  getTransferByDocument: () => dispatch('getTransferByDocument', { documentNumber: 709, senderID: 4102 }),
  getStockInBothStores: () => dispatch('getStockInBothStores', { storeID: 4102 }),
  getStockItemInBothStores: () => dispatch('getStockItemInBothStores', { storeID: 4102, Plu: '1' }),
  getCookingInstruction: () => dispatch('getCookingInstruction', '1'),
  getStoreGroups: () => dispatch('getStoreGroups'),
  getUngroupedStores: () => dispatch('getUngroupedStores'),
  getStoresByGroup: () => dispatch('getStoresByGroup', 'Copperbelt'),
  createFranchiseGroup: () =>
    dispatch('createFranchiseGroup', {
      franchise_group_name: 'North',
      send_at: 'Retail',
      main_group: false,
      price_control: false,
      invoice: false,
    }),
  updateStoreGroup: () =>
    dispatch(
      'updateStoreGroup',
      asCurrent({
        id: 1,
        franchise_group_name: 'Lusaka',
        send_at: 'Retail',
        main_group: false,
        price_control: false,
        invoice: false,
      }),
    ),
  addStoreToFranchiseGroup: () => dispatch('addStoreToFranchiseGroup', { store_id: 4103, group_id: 2 }),
  removeStoreFromFranchiseGroup: () => dispatch('removeStoreFromFranchiseGroup', 1),
  saveStockTransfer: () => dispatch('saveStockTransfer', { storeID: 4102, description: 'Friday' }),
  updateSentTransfer: async () => {
    // The transfer is put into editing before it is updated. In the failing round this preparation
    // is answered with 400 as well; the catch takes that error, so that the rejection under test
    // is the one of updateSentTransfer itself.
    await dispatch('setTransferEditing', 701).catch(tellInPlace)
    return dispatch('updateSentTransfer', { stockSentId: 701, storeID: 4102, saleNum: 701, items: [], total: 0 })
  },
  setTransferEditing: () => dispatch('setTransferEditing', 701),
  clearTransferEditing: () => dispatch('clearTransferEditing', 701),
  deleteTransfer: () => dispatch('deleteTransfer', 700),
  acceptTransferByDocumentNumber: () =>
    dispatch('acceptTransferByDocumentNumber', { documentNumber: 709, senderID: 4102 }),
  rejectTransferByDocumentNumber: () =>
    dispatch('rejectTransferByDocumentNumber', { documentNumber: 709, senderID: 4102, reason: 'Short date' }),
  fetchList: () => dispatch('templatesModule/fetchList'),
  fetchCategories: () => dispatch('templatesModule/fetchCategories'),
  fetchOne: () => dispatch('templatesModule/fetchOne', template),
  create: () => dispatch('templatesModule/create', { name: 'Dairy', categoryIds: [] }),
  update: () => dispatch('templatesModule/update', { id: template, patch: asCurrent({ name: 'Dairy' }) }),
  setStatus: () => dispatch('templatesModule/setStatus', { id: template, isActive: true }),
  setAutoSync: () => dispatch('templatesModule/setAutoSync', { id: template, autoSync: true }),
  remove: () => dispatch('templatesModule/remove', template),
  applyTemplate: () =>
    dispatch('templatesModule/applyTemplate', {
      templateId: template,
      payload: { dryRun: true, includePrices: false, includeTaxRates: false },
    }),
  fetchRuns: () => dispatch('templatesModule/fetchRuns', { templateId: template }),
  fetchRun: async () => {
    // Applied first, so that there is a run to read. firstRun() stands after the await because it
    // looks into the table at the moment it is called.
    await dispatch('templatesModule/applyTemplate', {
      templateId: template,
      payload: { dryRun: true, includePrices: false, includeTaxRates: false },
    })
    return dispatch('templatesModule/fetchRun', { templateId: template, runId: firstRun() })
  },
  fetchFranchiseGroups: () => dispatch('templatesModule/fetchFranchiseGroups'),
  fetchItemGroups: () => dispatch('templatesModule/fetchItemGroups'),
  saveItemGroup: () => dispatch('templatesModule/saveItemGroup', { name: 'Staples', itemIds: ['1'] }),
  deleteItemGroup: () => dispatch('templatesModule/deleteItemGroup', 1),
  fetchMainStoreItems: () => dispatch('templatesModule/fetchMainStoreItems', {}),
  fetchItemLinkStatus: () => dispatch('templatesModule/fetchItemLinkStatus', ['1']),
  fetchCaseLinks: () =>
    dispatch('templatesModule/fetchCaseLinks', { sourceStoreDb: 'mulonga_cairo', itemPlaus: ['1'] }),
  fetchBranchesForLinking: () => dispatch('templatesModule/fetchBranchesForLinking'),
  // Empty lists are a valid payload here: the request is sent and answered although there is
  // nothing to link.
  linkItemsToBranches: () => dispatch('templatesModule/linkItemsToBranches', { itemIds: [], storeIds: [] }),
}

let present: MockInstance<typeof ErrorUxPresenter.present>
beforeEach(() => {
  // Replaces the presenter, so that a call of it can be noticed and would resolve at once as
  // dismissed, without waiting for somebody to answer.
  present = vi.spyOn(ErrorUxPresenter, 'present').mockResolvedValue({ action: 'dismiss' })
  // Actions that open a document get an object back instead of null, so they go on as if a window
  // had opened.
  vi.spyOn(window, 'open').mockReturnValue({} as Window)
  commit('setMainCustomerID', 4100)
  // The list lives in the store that all the tests of this file share. Without clearing it, an
  // item from an earlier test would stay, and the transfers would send more than the single item
  // that is expected.
  commit('clearItemsToSend')
  // The item is added without an index, yet the expected body has one: it gets its index on the
  // way to the request.
  commit('addToItemsToSend', { Plu: '1', Description: 'Salt', cost: 1, sendPrice: 2, sendQty: 1 })
})

// Object.entries makes one test of each key; %s prints the name and the function arrives as the
// second argument.
it.each(Object.entries(requests))(
  '%s fails in words, and leaves it to its caller to tell them',
  async (_name, request) => {
    // The first round has to succeed. It shows that the payload is acceptable, so the rejection in
    // the second round comes from the forced reply and not from a bad payload.
    await request()
    // The pattern /./ matches any path of at least one character, so from here on whatever the
    // action asks for is answered with status 400 and this message.
    demo.controls.behave({ path: /./, status: 400, reply: { message: 'Closed for the night' } })
    // The function builds its payload anew, so an invoice, quote or note used up by the first
    // round is replaced by the next open one. The error must carry the service's own words.
    await expect(request()).rejects.toThrow('Closed for the night')
    // Telling the user is the caller's part. An action that also called the presenter would have
    // the same failure told twice.
    expect(present).not.toHaveBeenCalled()
  },
)

/**
 * The name has to be a key of requests; with any other one the call throws, since undefined isn't
 * a function.
 */
const run = (action: string) => requests[action]!()
/**
 * The item as it leaves in a transfer. The index may be any number, because only its presence
 * matters here.
 */
const salt = { Plu: '1', Description: 'Salt', cost: 1, sendPrice: 2, sendQty: 1, index: expect.any(Number) }

// Keys are names from requests, and values are the body or query to expect. Query values are
// texts, so limit 5 is expected as '5' and document 700 as '700', while bodies keep their numbers.
// Fields that the payloads above lack, such as the period, the user, the workstation or localid,
// are those that the actions add. Calls such as invoice() and quote() run here while the file
// loads, but in the requests only when a test runs; the two agree as long as the demo has the same
// first open rows at both times.
itSends(demo, run, {
  getInvoicesByDebtor: { body: { ...chosenPeriod, id: '1001' } },
  getCreditNotesByDebtor: { body: { ...chosenPeriod, id: '1001' } },
  getPaymentsByDebtor: { body: { ...chosenPeriod, id: '1001' } },
  getProductsBoughtByDebtor: { body: { ...chosenPeriod, id: '1001' } },
  getQuotesByDebtor: { body: { Name: '', customerID: '1001' } },
  getAllInvoices: { body: chosenPeriod },
  getAllQuotes: { body: { ...chosenPeriod, User: employee } },
  getAllQuotes2: { body: { ...chosenPeriod, User: employee } },
  getQuotedTotal: { query: { ...chosenPeriod, User: employee } },
  getBatchesByRange: { query: { ...chosenPeriod, group: 'MULONGA', limit: '5' } },
  getSavedTransfers: { query: { ...chosenPeriod, id: '', Description: '' } },

  makeDebtorPayment: {
    body: {
      debId: '1001',
      PayedAmount: 5,
      Des: 'Cash',
      PaidFrom: 'Main Safe',
      datPay: '2026-03-01',
      Cashier: false,
      User: employee,
    },
  },
  makeInvoicePayment: { body: { invoiceNumber: invoice(), paidFrom: 'Main Safe', user: employee } },
  creditAccountPayment: { body: { id: accounts().payments.rows[0]!.id, user: employee } },
  exportQuoteToInvoice: { body: { saleNumber: quote(), exportCountry: 'ZA', reference: null, user: employee } },
  creditEntireInvoice: { body: { invoiceNumber: invoice(), customerID: '1001', user: employee, PC: 'Online' } },
  creditPartialInvoice: { body: { ...refund(), user: employee } },
  processInvoiceCredit: { body: { invoiceNumber: invoice(), customerID: '1001', user: employee } },
  deleteDeliveryNote: { query: { user: employee } },
  convertQuoteToDeliveryNote: { body: { saleNumber: quote(), user: employee } },
  mergeDeliveryNotes: { body: { saleNumbers: [note()], customerID: openNote().customer, user: employee } },
  convertDeliveryToInvoice: {
    body: {
      saleNumber: note(),
      reference: '',
      customerID: openNote().customer,
      invoicedItems: accounts().deliveryNotes.find(note())!.items,
      backOrderItems: [],
      user: employee,
    },
  },
  processManualLedgerEntry: {
    body: {
      findeb: 'All',
      reason: 'Correction',
      currency: 1,
      dateTime: '2026-03-01T10:00',
      date: '2026-03-01 10:00:00',
      enties: [
        { account: 'Rent', value: 10, chartType: 'Expense', debit: true, index: 0 },
        { account: 'Main Safe', value: 10, chartType: 'Asset', debit: false, index: 1 },
      ],
      user: employee,
    },
  },

  transferStock: { body: { storeID: 4102, items: [salt], user: employee, pc: workstation } },
  saveStockTransfer: { body: { storeID: 4102, description: 'Friday', items: [salt], user: employee, pc: workstation } },
  deleteTransfer: { query: { documentNumber: '700' } },
  acceptTransferByDocumentNumber: {
    body: { documentNumber: 709, senderID: 4102, user: employee, pc: workstation, localid: expect.any(String) },
  },
  rejectTransferByDocumentNumber: { body: { documentNumber: 709, reason: 'Short date' } },
})
