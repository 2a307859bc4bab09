/*
 * Checks what happens after a POST breaks off and nobody knows whether it was booked. The payloads
 * at the top are shared bases, which the cases spread and change in a field or two; the helpers do
 * the same for stock. The first table sends an entry, loses the answer, then sends a corrected
 * version, which must wait for the user's consent. The second sends an entry that differs in more,
 * which must go out without a question, while the first one is still remembered as doubtful.
 */
import { expect, it } from 'vitest'
import { sendTicket } from '@/core/failures/support/supportTicket'
import { useDemo } from '@/testing/demo'
import { confirmDialog } from '@/testing/dialogs'
import { franchiseTemplatesApi } from './franchise/franchiseTemplates'
import { commit, dispatch } from './store'

const { controls, world } = useDemo()

const payment = {
  debId: '1001',
  PayedAmount: 50,
  Des: 'Cash',
  PaidFrom: 'Main Safe',
  datPay: '2026-03-01',
  Cashier: false,
}
/**
 * Both versions credit the same invoice in full and differ only in the reason, so a second booking
 * would credit it twice.
 */
const credit = (refundReason: string) => ({
  creditEntireInvoice: true,
  data: { invoiceNumber: '10001', customerID: '1001', refundReason },
})
/**
 * Lacks the `otp`, which the cases add: the same cash-out with another code still counts as a
 * repeat.
 */
const cashOut = { user: 'Natasha', reason: 'Groceries', cell: '0977123456', amount: 80, branchID: 1 }
/**
 * The amount is added by the cases, as text. A changed `to` with the same 250 is asked about; a
 * changed `from` together with 75 is not.
 */
const move = { from: 'Main Safe', to: 'Bank', date: '2026-03-01 10:00:00', reason: 'Banked', transactionFee: 0 }
const branchMove = {
  fromChartId: 1001,
  fromStoreDB: 'mulonga_kabwata',
  toChartId: 1101,
  toStoreDB: 'mulonga_ndola',
  user: 'Chanda',
  reason: 'Float',
}
/**
 * With the same 900 and reason, a new invoice number is taken as a correction. With 4000 and
 * another reason too, it is taken as another asset.
 */
const asset = { invoiceNumber: 'INV-8', supID: 'S001', reason: 'Fridge' }
/**
 * Without entries, two journals differ only in their reason: 'Accrual' and 'Accruals' are taken as
 * the same one.
 */
const journal = { findeb: 'All', currency: 1, dateTime: '2026-03-01T10:00', date: '2026-03-01 10:00:00', enties: [] }
/**
 * Added to the journal in the second table, so that the next entry differs in its lines as well as
 * in its reason.
 */
const rent = { account: 'Rent', value: 500, chartType: 'Expense', debit: true, index: 0 } as const
const ticket = {
  type: 'error',
  platform: '',
  description: '',
  customerContact: '0977000111',
  allStores: false,
  contactName: '',
  contactPosition: '',
}

/**
 * Serves both expenses and supplier payments; the latter add `SupID` and `SupPayment`. Changing
 * only the invoice number leads to the question, changing the amount along with it doesn't.
 */
const expense = {
  PaidFrom: 'Petty Cash',
  Expense: 'Cleaning',
  InclAmount: '116',
  invoiceNumber: 'INV-7',
  date: '2026-03-01 10:00:00',
  Store: false,
  hasVat: false,
}
const officeUser = { roleId: 1, password: 'secret', group: 'MULONGA', franchise: true } as const
const application = {
  tpin: '1000000001',
  storeDB: 'mulonga_ndola',
  contact_number: '',
  store_address: '',
  storeName: '',
}
/**
 * The cases change both name and address, but `tpin` stays the same, and the user is still asked.
 */
const mainDebtor = { name: 'Mill', tpin: '1000000001', accid_ref: null, countryOfOrigin: 'ZM' }
const storeGroup = { franchise_group_name: 'North', main_group: false, price_control: false, invoice: false }

/**
 * A function, so the rows are read from the demo world when a case runs, not while the file loads.
 */
const stock = () => world.storeOf(undefined).stock.rows
const receiver = { storeID: 4102 }
function compose(sendQty: number) {
  // The items to send are kept in the store, which both attempts share. Without clearing, the line
  // from `compose(2)` could still be there when `compose(3)` adds its own, and the second transfer
  // would differ by more than its quantity.
  commit('clearItemsToSend')
  commit('addToItemsToSend', { Plu: stock()[0]!.PLU, Description: 'Matches', cost: 1, sendPrice: 2, sendQty })
}
/**
 * Fills the list before dispatching, since the payload names only the receiver and the items come
 * from the store.
 */
function transfer(quantity: number) {
  compose(quantity)
  return dispatch('transferStock', receiver)
}
function saveTransfer(quantity: number) {
  compose(quantity)
  return dispatch('saveStockTransfer', { ...receiver, description: '' })
}
/**
 * Everything but `qty` is fixed, so 2 and then 3 looks like a corrected count of the same
 * adjustment.
 */
const adjust = (qty: number) =>
  dispatch('processAdjustment', {
    user: 'Chanda',
    pc: 'Till 1',
    plu: stock()[0]!.PLU,
    reason: 'Wet',
    adjustmentType: 0,
    qty,
  })
/**
 * Always takes 1 of the first stock row and turns it into `toQty` of the second, so only the yield
 * differs between the attempts.
 */
function convert(toQty: number) {
  const [from, to] = stock()
  const receivers = [{ PLU: to!.PLU, toQty }]
  return dispatch('processConversion', { fromPlu: from!.PLU, fromQty: 1, receivers, staysOpen: true })
}
function produce(ProducedQTy: number) {
  // Looks for an item marked as made, because a plain one has no recipe to produce from.
  const { PLU } = stock().find(({ StockSetting }) => StockSetting.Made)!
  return dispatch('produceStockItem', { PLU, User: 'Chanda', ProducedQTy })
}

// `path` is the part of the address by which the demo finds the requests. The two functions are
// called inside the test, after the demo's behaviour is set, and must differ only as a user's
// correction would.
it.each<[path: string, first: () => Promise<unknown>, corrected: () => Promise<unknown>]>([
  [
    'makePayment',
    () => dispatch('makeDebtorPayment', payment),
    () => dispatch('makeDebtorPayment', { ...payment, PayedAmount: 60 }),
  ],
  [
    'accountInvoicePayment',
    () => dispatch('makeInvoicePayment', { invoiceNumber: '10001', paidFrom: 'Main Safe' }),
    () => dispatch('makeInvoicePayment', { invoiceNumber: '10001', paidFrom: 'Bank Account' }),
  ],
  [
    'creditEntireAccountInvoice',
    () => dispatch('processInvoiceCredit', credit('03')),
    () => dispatch('processInvoiceCredit', credit('04')),
  ],
  [
    'debtor/',
    () => dispatch('createDebtor', { Name: 'Mill', vat: '1000000001', Adress1: 'Plot 1' }),
    () => dispatch('createDebtor', { Name: 'Mill', vat: '1000000001', Adress1: 'Plot 2' }),
  ],
  [
    'mainDebtor',
    () => dispatch('createMainDebtor', { ...mainDebtor, Adress: 'Plot 1' }),
    () => dispatch('createMainDebtor', { ...mainDebtor, name: 'Mill Ltd', Adress: 'Plot 2' }),
  ],
  [
    'createSimplifiedTicket',
    () => sendTicket({ ...ticket, title: 'The drawer' }, {}),
    () => sendTicket({ ...ticket, title: 'The drawer sticks' }, {}),
  ],
  [
    'payment/incoming',
    () => dispatch('processPayment', { ...cashOut, otp: '123456' }),
    () => dispatch('processPayment', { ...cashOut, otp: '654321' }),
  ],
  [
    'moveMoneyBetweenAccounts',
    () => dispatch('moveMoneyBetweenAccounts', { ...move, amount: '250' }),
    () => dispatch('moveMoneyBetweenAccounts', { ...move, amount: '250', to: 'Petty Cash' }),
  ],
  [
    'move-money-to-branch',
    () => dispatch('moveMoneyBetweenFranchises', { ...branchMove, amount: 250 }),
    () => dispatch('moveMoneyBetweenFranchises', { ...branchMove, amount: 260 }),
  ],
  [
    'create-record',
    () => dispatch('captureAssets', { ...asset, inclAmount: 900 }),
    () => dispatch('captureAssets', { ...asset, inclAmount: 900, invoiceNumber: 'INV-9' }),
  ],
  [
    'SupplierPayment',
    () => dispatch('makeSupplerPayment', { ...expense, SupID: 'S001', SupPayment: true, Reason: 'Flour' }),
    () =>
      dispatch('makeSupplerPayment', {
        ...expense,
        SupID: 'S001',
        SupPayment: true,
        Reason: 'Flour',
        invoiceNumber: 'INV-9',
      }),
  ],
  [
    'ExpensePayment',
    () => dispatch('captureExpense', expense),
    () => dispatch('captureExpense', { ...expense, invoiceNumber: 'INV-9' }),
  ],
  [
    'employee/',
    () => dispatch('createEmployee', { Username: 'Luyndo', Password: '8642' }),
    () => dispatch('createEmployee', { Username: 'Luyando', Password: '8642' }),
  ],
  [
    'api/franchise',
    () => dispatch('createFranchiseEmployee', { ...officeUser, email: 'clark@mulonga.example' }),
    () => dispatch('createFranchiseEmployee', { ...officeUser, email: 'clerk@mulonga.example' }),
  ],
  [
    'manualEntry',
    () => dispatch('processManualLedgerEntry', { ...journal, reason: 'Accrual' }),
    () => dispatch('processManualLedgerEntry', { ...journal, reason: 'Accruals' }),
  ],
  [
    'currency/',
    () => dispatch('createCurrency', { Name: 'Pla', Symbol: 'P', Rate: 1.95, Base: false }),
    () => dispatch('createCurrency', { Name: 'Pula', Symbol: 'P', Rate: 1.95, Base: false }),
  ],
  [
    'sendTrellanSignUp',
    () => dispatch('sendTrellanSignUpDetails', { ...application, email: 'ndola@mulonga.example' }),
    () => dispatch('sendTrellanSignUpDetails', { ...application, email: 'office@mulonga.example' }),
  ],
  [
    '/templates',
    () => franchiseTemplatesApi.createTemplate(4100, { name: 'Winter', description: 'Pies' }),
    () => franchiseTemplatesApi.createTemplate(4100, { name: 'Winter', description: 'Pies and soups' }),
  ],
  [
    'quick-link/groups',
    () => franchiseTemplatesApi.saveItemGroup(4100, { name: 'Winter', itemIds: ['1'] }),
    () => franchiseTemplatesApi.saveItemGroup(4100, { name: 'Winter', itemIds: ['1', '2'] }),
  ],
  [
    'Franchise/Group',
    () => dispatch('createFranchiseGroup', { ...storeGroup, send_at: 'Cost' }),
    () => dispatch('createFranchiseGroup', { ...storeGroup, send_at: 'Retail' }),
  ],
  ['inititateTransfer', () => transfer(2), () => transfer(3)],
  ['saveTransferOnline', () => saveTransfer(2), () => saveTransfer(3)],
  ['adjustment', () => adjust(2), () => adjust(3)],
  ['newConvertion', () => convert(2), () => convert(3)],
  ['Manufacture', () => produce(2), () => produce(3)],
])('%s may have booked already: the user is asked before it goes out corrected', async (path, first, corrected) => {
  // The lasting answer, for the corrected request. It is limited to POST, so reads on the same
  // path go on as usual.
  controls.behave({ path, method: 'POST', reply: {} })
  // Takes precedence over the line above for one request only: the first POST breaks, the second
  // gets `{}`.
  controls.behave({ path, method: 'POST', breaks: true, times: 1 })
  // The message speaks of a possible booking, not of a plain failure, because a broken connection
  // doesn't tell whether the service had finished.
  await expect(first()).rejects.toThrow('may have been saved')
  // Not awaited yet: the promise can't settle until the question is answered, so awaiting it here
  // would hang the test.
  const repeat = corrected()
  await confirmDialog('Send it again?')
  await repeat
  // The broken attempt counts too, so 2 means that the corrected entry went out exactly once.
  expect(controls.requests(path, 'POST')).toHaveLength(2)
})

// The counterpart of the table above, with entries that share a path and some fields but differ in
// what identifies them. An expense with another account, amount and invoice number is a new one,
// though it has the same date and is paid from the same safe.
it.each<[path: string, first: () => Promise<unknown>, next: () => Promise<unknown>]>([
  [
    'ExpensePayment',
    () => dispatch('captureExpense', expense),
    () => dispatch('captureExpense', { ...expense, Expense: 'Fuel', InclAmount: '500', invoiceNumber: 'F-12' }),
  ],
  [
    'create-record',
    () => dispatch('captureAssets', { ...asset, inclAmount: 900 }),
    () => dispatch('captureAssets', { ...asset, inclAmount: 4000, reason: 'Shelves', invoiceNumber: 'INV-9' }),
  ],
  [
    'moveMoneyBetweenAccounts',
    () => dispatch('moveMoneyBetweenAccounts', { ...move, amount: '250' }),
    () => dispatch('moveMoneyBetweenAccounts', { ...move, from: 'Petty Cash', amount: '75' }),
  ],
  [
    'manualEntry',
    () => dispatch('processManualLedgerEntry', { ...journal, reason: 'Accrual' }),
    () => dispatch('processManualLedgerEntry', { ...journal, reason: 'Rent', enties: [rent] }),
  ],
  [
    'SupplierPayment',
    () => dispatch('makeSupplerPayment', { ...expense, SupID: 'S001', SupPayment: true }),
    () =>
      dispatch('makeSupplerPayment', {
        ...expense,
        SupID: 'S001',
        SupPayment: true,
        InclAmount: '500',
        invoiceNumber: 'F-12',
      }),
  ],
  [
    'employee/',
    () => dispatch('createEmployee', { Username: 'Luyando', Name: 'Luyando', Surname: 'Phiri', Password: '8642' }),
    () => dispatch('createEmployee', { Username: 'Mary', Name: 'Mary', Surname: 'Banda', Password: '9753' }),
  ],
])('%s may have booked one: the next one, which is another, goes out unasked', async (path, first, next) => {
  controls.behave({ path, method: 'POST', reply: {} })
  controls.behave({ path, method: 'POST', breaks: true, times: 1 })
  await expect(first()).rejects.toThrow('may have been saved')
  // Nobody confirms a dialog here, so a question would keep this from finishing and fail the test.
  await next()
  expect(controls.requests(path, 'POST')).toHaveLength(2)
  // Sends the very first entry again. That it is still asked about shows that the other entry's
  // success in between didn't settle the doubt about this one.
  const repeat = first()
  await confirmDialog('Send it again?')
  await repeat
})
