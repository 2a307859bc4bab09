/*
 * Describes five writes on the supplier screens as data and hands each to `booking`. In each entry
 * `fill` brings the page to the point just before the write, `button` gives what is pressed to
 * send it, and `isKept` and `lost.shows` say what the page must show. The entries that create
 * something look for the filled form and one new row, those that take something away look for what
 * has gone.
 */
import { confirm } from '../areaSteps/cashBook.ts'
import { choose, field, press, rows, typeOver } from '../steps.ts'
import { fillPayment, openSupplier } from '../areaSteps/suppliers.ts'
import { expect } from '../test.ts'
import { booking } from './booking.ts'

// `fill` leaves the payment filled in but not sent, because "Submit" belongs to `button`. The
// amount is expected as the text '150', as it was keyed, not as a number.
booking('a payment to a supplier', {
  write: /\/SupplierPayment/,
  sends: { SupID: 'S013', InclAmount: '150', PaidFrom: 'Dollar Account', hasVat: false, User: 'Chanda' },
  async fill(page) {
    await openSupplier(page, 'S013', 'payments')
    await press(page, 'Standard Payment')
    await fillPayment(page, '150', 'Dollar Account')
  },
  button: (page) => confirm(page, 'Submit'),
  isKept: (page) => expect(field(page, 'Payment Amount')).toHaveValue('150'),
  success: 'Payment Successful',
  colleagueWasFirst: null,
  lost: {
    // The form still holds the amount while the list already has the payment. The count of exactly
    // one would fail on a second row if the payment were booked twice.
    async shows(page) {
      await expect(field(page, 'Payment Amount')).toHaveValue('150')
      await expect(rows(page, 'On account')).toHaveCount(1)
    },
    again: 'found',
  },
})

booking("the credit of a supplier's payment", {
  write: /returnSupplierPayment/,
  sends: { id: expect.any(Number), user: 'Chanda' },
  async fill(page) {
    await openSupplier(page, 'S012', 'payments')
    // This click only raises the question. The write waits for "Yes, delete it!", which `button`
    // gives.
    await page.getByRole('button', { name: /^Delete Crates/ }).click()
  },
  button: (page) => confirm(page, 'Yes, delete it!'),
  isKept: (page) => expect(rows(page, 'Crates')).toHaveCount(1),
  success: 'Payment Credited Successfully',
  colleagueWasFirst: "The payment isn't in this list any more",
  lost: { shows: (page) => expect(rows(page, 'Crates')).toHaveCount(0), again: 'gone' },
})

booking("a supplier's other invoice", {
  write: /createOrder/,
  sends: { supplier: 'S012', total: '900', expenseType: 'Rent', hasVat: false, user: 'Chanda' },
  async fill(page) {
    await openSupplier(page, 'S012', 'invoices')
    await press(page, 'Create other invoice')
    await field(page, 'Description').fill('Cold room rent')
    await typeOver(field(page, 'Total'), '900')
    // The option is found by a pattern, so its name may hold more than the word, while the request
    // must carry plain 'Rent'.
    await choose(page, 'Expense Account / Category', /Rent/)
  },
  button: (page) => confirm(page, 'Save changes'),
  isKept: (page) => expect(field(page, 'Total')).toHaveValue('900'),
  success: 'Invoice Saved',
  colleagueWasFirst: null,
  lost: {
    async shows(page) {
      await expect(field(page, 'Total')).toHaveValue('900')
      await expect(rows(page, 'Cold room rent')).toHaveCount(1)
    },
    again: 'found',
  },
})

booking("a supplier's consignment invoice", {
  write: /recordConsignmentInvoice/,
  sends: { supplierID: 'S012', invoiceNumber: 'MG-C500', total: '1200', user: 'Chanda' },
  async fill(page) {
    await openSupplier(page, 'S012', 'consignmentInvoice')
    await press(page, 'Add Invoice')
    await field(page, 'Invoice Number').fill('MG-C500')
    await typeOver(field(page, 'Total'), '1200')
  },
  // Two steps lead to the write: "Save changes" raises a question, and its "Create" is the button
  // handed back. Each call presses "Save changes" anew, so the form must be within reach whenever
  // this is called.
  async button(page) {
    await press(page, 'Save changes')
    return confirm(page, 'Create')
  },
  isKept: (page) => expect(field(page, 'Total')).toHaveValue('1200'),
  success: 'Invoice created successfully!',
  colleagueWasFirst: null,
  lost: {
    async shows(page) {
      await expect(field(page, 'Total')).toHaveValue('1200')
      await expect(rows(page, 'MG-C500')).toHaveCount(1)
    },
    again: 'asks',
  },
})

booking('a void entry of a ledger', {
  write: /ledger-entries\/S001\/void/,
  sends: { user: 'Chanda' },
  async fill(page) {
    await openSupplier(page, 'S001', 'ledger')
    // The filter comes first because a click needs exactly one match. With more entries listed,
    // several buttons could begin with "Void Entry" and the click would fail.
    await page.getByRole('searchbox', { name: 'Filter ledger entries...' }).fill('orphan')
    await page.getByRole('button', { name: /^Void Entry/ }).click()
  },
  button: (page) => confirm(page, 'Yes, void it!'),
  isKept: (page) => expect(page.getByText('1 orphan')).toBeVisible(),
  success: 'Ledger entry voided successfully',
  colleagueWasFirst: "The orphan entry isn't in this list any more",
  lost: { shows: (page) => expect(page.getByText('1 orphan')).toBeHidden(), again: 'gone' },
})
