/*
 * Checks the request bodies that the accounting forms build, without sending any. The shared
 * fixtures are complete entries, or nearly so, and a case spreads its one change over them. Many
 * expectations use `toStrictEqual`, because it also fails on a member that is present but
 * undefined, and leaving out empty members is a rule of these bodies.
 */
import { expect, it } from 'vitest'
import { todayInUtc } from './common'
import {
  invoiceRequest,
  invoiceUpdate,
  lineOf,
  newInvoice,
  newLine,
  newPayment,
  newUpdate,
  paymentRequest,
} from './documents'
import { cashierRequest, debtorRequest, ledgerRequest, newLedger, newParty, supplierRequest } from './ledgers'
import {
  customerRequest,
  itemRequest,
  newCustomer,
  newItem,
  newTaxCategory,
  taxCategoryRequest,
  withStored,
} from './masters'

/**
 * 0.5 at 1.25 is 0.625, which the line rounds to 0.63. The padded name shows that `lineOf` trims
 * it.
 */
const line = (vat: string, price = 1.25) => lineOf({ name: ' Nails ', quantity: 0.5, price, vat })!
/**
 * One taxed line and one that is free and has no label, so the mix of labelled and unlabelled
 * lines is accepted too.
 */
const invoice = { ...newInvoice('db'), invoiceNumber: '7', items: [line('VAT16'), line('', 0)] }
/**
 * Names an item but has no quantity, price or memo, so it is no valid update until a case adds to
 * it.
 */
const update = { ...newUpdate('db'), invoiceId: '7', itemRefValue: '3', itemRefName: 'Nails' }
const payment = { ...newPayment('db'), totalAmt: 50, customerRefValue: '9', customerRefName: 'Ana' }

it('rounds each line of an invoice like all money, and fills in its id and day', () => {
  // The emptied date becomes today's, and the empty `localId` takes the invoice number. The total
  // is 0.63 - 2 + 0.5 = -0.87: a discount may exceed the lines.
  const request = invoiceRequest({ ...invoice, date: '', discount: 2, vatAmount: 0.5 })
  expect(request).toMatchObject({ localId: '7', date: todayInUtc(), customer: '', subTotal: 0.63, total: -0.87 })
  // The strict comparison proves that an empty `vat` is absent from the line, not sent as an empty
  // text.
  expect(request.items[1]).toStrictEqual({ name: 'Nails', quantity: 0.5, price: 0, total: 0 })
  // 249.75 + 37.05 is 286.8; less 10 and plus 44.29 that makes 321.09, without the floating-point
  // tail.
  const sold = [249.75, 37.05].map((total) => ({ name: 'Rice', quantity: 1, price: total, total }))
  expect(invoiceRequest({ ...invoice, items: sold, discount: 10, vatAmount: 44.29 }).total).toBe(321.09)
  // 3 at 12.345 is 37.035, rounded up to 37.04.
  expect(lineOf({ name: 'Nails', quantity: 3, price: 12.345, vat: '' })?.total).toBe(37.04)
  expect([0, -1, null].map((quantity) => lineOf({ name: 'Nails', quantity, price: 1, vat: '' }))).toEqual([
    null,
    null,
    null,
  ])
})

// `toThrow` with a text looks for it anywhere in the message, so the beginning of a long one is
// enough. The first case lacks both the store and the number, and so pins that the store is asked
// for first.
it.each([
  [() => invoiceRequest({ ...invoice, storeDB: '', invoiceNumber: '' }), 'Store DB is required.'],
  [() => invoiceRequest({ ...invoice, items: [] }), 'Add at least one invoice line.'],
  [
    () => invoiceRequest({ ...invoice, line: { ...newLine(), name: 'Screws' } }),
    'The line "Screws" is not on the invoice',
  ],
  [() => invoiceRequest({ ...invoice, items: [line('A'), line('B')] }), 'All lines must use the same tax label.'],
  [() => invoiceUpdate({ ...update, customerMemo: 'Thanks', qty: 2 }), 'Enter both the quantity and the unit price'],
  [() => invoiceUpdate({ ...newUpdate('db'), invoiceId: '7' }), 'Enter at least a memo or line details to update.'],
  [
    () => invoiceUpdate({ ...update, itemRefValue: '', customerMemo: 'Only 8' }),
    'A line needs both its Item Ref Value',
  ],
  [() => invoiceUpdate({ ...newUpdate('db'), invoiceId: '7', customerMemo: 'Only 8', qty: 8 }), 'A line needs both'],
  [() => paymentRequest({ ...payment, totalAmt: null }), 'Enter a valid payment amount.'],
  [() => paymentRequest({ ...payment, totalAmt: -1 }), 'Enter a valid payment amount.'],
  [() => paymentRequest({ ...payment, customerRefName: '' }), 'Customer reference value and name are required.'],
  [() => paymentRequest({ ...payment, paymentMethodName: 'Cash' }), '"Cash" needs its value too'],
  [() => supplierRequest(newParty()), 'Accounts Payable is required for suppliers.'],
])('refuses entries that make no request (%#)', (build, problem) => expect(build).toThrow(problem))

// The emptied `txnDate` is left out here, whereas an invoice's empty date is filled in.
it('applies a whole payment to its invoice', () => {
  expect(paymentRequest({ ...payment, txnDate: '', linkedTxnId: '12' })).toStrictEqual({
    TotalAmt: 50,
    CustomerRef: { value: '9', name: 'Ana' },
    Line: [{ Amount: 50, LinkedTxn: [{ TxnId: '12', TxnType: 'Invoice' }] }],
  })
})

it('leaves out what is empty, but not a 0 or a "no"', () => {
  const customer = { ...newCustomer('db'), displayName: 'Ana' }
  // With every address field empty, `BillAddr` itself has to be absent, not an empty object.
  expect(customerRequest(customer)).toStrictEqual({ DisplayName: 'Ana' })
  expect(customerRequest({ ...customer, city: 'Ndola' }).BillAddr).toStrictEqual({ City: 'Ndola' })

  // An account's id without its name is enough for a reference; the name then goes out empty,
  // since only the outer members are filtered.
  const item = itemRequest({
    ...newItem('db'),
    name: 'Nails',
    taxable: false,
    incomeRefValue: '4',
  })
  expect(item).toMatchObject({ Taxable: false, UnitPrice: 0, IncomeAccountRef: { value: '4', name: '' } })
  expect(item).not.toHaveProperty('AssetAccountRef')

  // The emptied `accountType` is dropped, and an empty opening balance counts as 0. The form's
  // `type` appears in neither result.
  const ledger = { ...newLedger(), ledgerId: 'B/1', name: 'Current account', accountType: '' }
  expect([null, 250].map((openingBalance) => ledgerRequest({ ...ledger, openingBalance }))).toStrictEqual([
    { ledgerId: 'B/1', name: 'Current account', openingBalance: 0 },
    { ledgerId: 'B/1', name: 'Current account', openingBalance: 250 },
  ])
})

it('changes of a tax category only what was typed', () => {
  const stored = { taxLabel: 'VAT16', taxName: 'VAT 16%', taxRate: 16, qboTaxCodeId: '3', qboTaxRateId: '7' }
  const form = { ...newTaxCategory(), taxLabel: 'VAT16', taxName: 'VAT 16%' }
  // Runs both steps as a save does: the typed entries first, then what is stored laid under them.
  const saved = (typed: Partial<typeof form>, before?: typeof stored) =>
    withStored(taxCategoryRequest({ ...form, ...typed }), before)
  expect(saved({ qboTaxRateId: '9' }, stored)).toStrictEqual({ ...stored, qboTaxRateId: '9' })
  // A typed 0 is a rate of its own and replaces the stored 16, while an empty rate would keep it.
  expect(saved({ taxRate: 0 }, stored)).toStrictEqual({ ...stored, taxRate: 0 })
  expect(saved({})).toStrictEqual({ taxLabel: 'VAT16', taxName: 'VAT 16%', taxRate: 0 })
})

it('sends nothing that was typed for another kind of party', () => {
  // Holds entries of all three kinds at once, as after a change of `type` in the form. The `tpin`
  // goes to neither of the two bodies below, as only a supplier's has it.
  const party = { ...newParty(), externalId: 'D1', tpin: '100', accountsReceivable: '1200', ledgerAccount: '1010' }
  expect(cashierRequest(party)).toStrictEqual({ ledgerAccount: '1010' })
  expect(debtorRequest(party)).toStrictEqual({ Id: 'D1', Balance: 0, AccountsReceivable: '1200' })
})
