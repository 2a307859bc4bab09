/*
 * Describes the ways in which goods are received or sent back: new vouchers, new orders, gate
 * deliveries, approved orders, saved vouchers and returns, and the payment that can follow. Most
 * of them write to CreateGRV and differ in the fields that they send. capture enters a document
 * with one line, and receivingOpenings gives the addresses of documents that exist already. The
 * checks on the line and on the invoice number serve both as isKept and in the lost case, since
 * the form has to look the same in both.
 */
import { answer, capture, field, press, receivingOpenings } from '../areaSteps/receiving.ts'
import { openSupplier } from '../areaSteps/suppliers.ts'
import { rows } from '../steps.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

/**
 * Path and store come from the same opening and belong together: the session has to be in this
 * store when the path is opened.
 */
const gate = receivingOpenings()['view-gate-entry']
/**
 * Returns a finder that waits for its page, so that a booking can name its button in one word.
 */
const named = (name: string) => (page: Page) => page.getByRole('button', { name })

/**
 * capture enters a single line, so exactly one row means that nothing was dropped or doubled.
 */
const lineIsKept = (page: Page) => expect(rows(page)).toHaveCount(1)
const invoiceIsKept = (page: Page) => expect(field(page, 'Supplier Invoice No.')).toHaveValue('INV-77')

// fill is capture itself, which enters 2 of an item from S004. The cost is only checked to be a
// number, as it comes from the item's data.
booking('a voucher', {
  write: /CreateGRV/,
  sends: { supplier: 'S004', items: [{ qty: 2, InclCost: expect.any(Number) }], refund: false, user: 'Chanda' },
  fill: capture,
  button: named('Finalize GRV'),
  isKept: lineIsKept,
  success: 'Do you want to Print GRV?',
  colleagueWasFirst: null,
  lost: { shows: lineIsKept, again: 'found' },
})

// The pattern ends right after the id. \w+ doesn't match a slash, so addresses that go on with
// /update/ or /approve/ are left out.
booking('a new order', {
  write: /purchaseOrder\/\w+$/,
  sends: { supplier: 'S004', items: [{ qty: 2 }], deliveryDate: '2040-01-05', user: 'Chanda' },
  // false makes capture enter an order, where the voucher's case leaves the argument out.
  fill: (page) => capture(page, false),
  button: named('Finalize Purchase Order'),
  isKept: lineIsKept,
  success: 'Purchase order successfully created.',
  colleagueWasFirst: null,
  lost: { shows: lineIsKept, again: 'asks' },
})

// The order's number isn't known here, so any text will do, but it must be sent: it ties the
// delivery to its order.
booking('a delivery through the gate', {
  session: { store: gate.store },
  write: /CreateGRV/,
  sends: { invoiceNumber: 'INV-77', purchaseOrder: expect.any(String), user: 'Chanda' },
  async fill(page) {
    await page.goto(gate.path)
    await field(page, 'Supplier Invoice No.').fill('INV-77')
  },
  button: named('Update & Receive Stock'),
  isKept: invoiceIsKept,
  success: 'Do you want to Print GRV?',
  colleagueWasFirst: /Purchase order \d+ has been received already\./,
  lost: { shows: invoiceIsKept, again: 'found' },
})

booking('an approved order that is received', {
  write: /CreateGRV/,
  sends: { purchaseOrder: expect.any(String), refund: false, user: 'Chanda' },
  // Goes by way of the list of orders. The GRV button turns the order into a voucher, whose lines
  // are there already, so only the invoice number is typed.
  async fill(page) {
    await page.goto('/view-purchase-orders')
    await press(page, 'Last 7 Days')
    await rows(page, 'Import order').getByRole('button', { name: 'View More' }).click()
    await press(page, 'GRV')
    await field(page, 'Supplier Invoice No.').fill('INV-77')
  },
  button: named('Finalize GRV'),
  isKept: invoiceIsKept,
  success: 'Do you want to Print GRV?',
  colleagueWasFirst: /Purchase order \d+ has been received already\./,
  lost: { shows: invoiceIsKept, again: 'found' },
})

booking('a saved voucher that is finalised', {
  write: /CreateGRV/,
  sends: { oldGrvNumber: expect.any(String), refund: false, user: 'Chanda' },
  // goto resolves to a response, and the then() drops it, so that fill resolves to nothing.
  fill: (page) => page.goto(receivingOpenings()['resume-saved-grv'].path).then(() => undefined),
  button: named('Finalize GRV'),
  isKept: (page) => expect(rows(page).first()).toBeVisible(),
  success: 'Do you want to Print GRV?',
  colleagueWasFirst: /GRV \d+ has been finalised already\./,
  lost: { shows: (page) => expect(rows(page).first()).toBeVisible(), again: 'told' },
})

// The voucher is finalised within fill, so the write that this booking is about is the payment
// alone. The voucher's number is new on each run and can only be checked by its type.
booking('the payment of a new voucher', {
  write: /makeGRVPayment/,
  sends: { grvNumber: expect.any(Number), PaidFrom: 'Main Safe' },
  async fill(page) {
    await capture(page)
    await press(page, 'Finalize GRV')
    // The questions come one after the other: the one about payment is answered after the one
    // about printing, and its Yes leads to the payment form.
    await answer(page, 'Do you want to Print GRV?', 'No')
    await answer(page, 'Pay for GRV?', 'Yes')
  },
  button: named('Make Payment'),
  isKept: (page) => expect(page.getByText('GRV No. :')).toBeVisible(),
  success: 'Payment Successful',
  colleagueWasFirst: null,
  lost: { shows: (page) => expect(page.getByText('Nothing is left to be paid')).toBeVisible(), again: 'gone' },
})

// Has the lines of a new voucher and even the same question on success, but goes to another
// address, because the voucher is saved and not finalised.
booking('a voucher that is kept for later', {
  write: /currentgrv/,
  sends: { supplier: 'S004', items: [{ qty: 2 }], user: 'Chanda' },
  fill: capture,
  button: named('Save GRV'),
  isKept: lineIsKept,
  success: 'Do you want to Print GRV?',
  colleagueWasFirst: null,
  lost: { shows: lineIsKept, again: 'asks' },
})

// A return is written to the same address as a delivery, and refund: true tells them apart.
booking('goods that go back to their supplier', {
  write: /CreateGRV/,
  sends: { supplier: 'S012', refund: true, user: 'Chanda' },
  async fill(page) {
    await openSupplier(page, 'S012')
    await rows(page, 'MG-2210')
      .getByRole('button', { name: /^Return/ })
      .click()
    // The goods have to be in the form before Finalize GRV is pressed, which button does next.
    await expect(rows(page).first()).toBeVisible()
  },
  // Finalize GRV only asks here. Send It Back is the click that sends the request.
  async button(page) {
    await press(page, 'Finalize GRV')
    return page.getByRole('button', { name: 'Send It Back' })
  },
  isKept: (page) => expect(rows(page).first()).toBeVisible(),
  success: 'Do you want to Print GRV?',
  colleagueWasFirst: /has gone back already|went back to this supplier meanwhile/,
  lost: { shows: (page) => expect(rows(page).first()).toBeVisible(), again: 'told' },
})
