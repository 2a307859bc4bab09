import { openCustomer } from '../areaSteps/customers.ts'
import { button, choose, dialog, rows } from '../steps.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

const openQuestion = (page: Page) => page.getByRole('alertdialog').or(dialog(page))

/** What a tile above the boards reads, and what it read before anything was booked. */
const tile = (page: Page, label: string) => page.locator('.tile').filter({ hasText: label })
let before = ''
let noteCount = 0

async function open(page: Page, board: 'invoices' | 'payments', label: string) {
  await openCustomer(page, '1004', board)
  await expect(tile(page, label)).toContainText(/\d/)
  before = await tile(page, label).innerText()
}

booking("an invoice's payment", {
  write: /accountInvoicePayment/,
  sends: { paidFrom: 'Main Safe', user: 'Chanda' },
  async fill(page) {
    await open(page, 'invoices', 'Payments')
    await button(rows(page).first(), /^Pay this invoice/).click()
    await choose(page, 'Account / Safe', 'Main Safe')
  },
  button: (page) => button(page, 'Continue'),
  isKept: (page) =>
    expect(openQuestion(page).getByRole('combobox', { name: 'Account / Safe' })).toHaveValue('Main Safe'),
  success: 'Payment Successful',
  colleagueWasFirst: /Invoice \S+ was paid meanwhile\./,
  lost: { shows: (page) => expect(tile(page, 'Payments')).not.toHaveText(before), again: 'told' },
})

booking("a credit of an invoice's lines", {
  write: /invoice\/\w+\/mobile/,
  sends: { customer: '1004', refund: true, refundReason: '03', total: expect.any(Number), user: 'Chanda' },
  async fill(page) {
    await open(page, 'invoices', 'Credits')
    await button(rows(page).first(), /^Credit/).click()
    await button(page, 'Selected Items').click()
    await dialog(page).locator('[data-row]').first().getByRole('checkbox').check()
    await button(page, 'Submit').click()
    await button(page, 'Confirm').click()
    await choose(page, 'Reason', 'Damaged')
  },
  button: (page) => button(dialog(page), 'Submit'),
  isKept: (page) => expect(openQuestion(page).getByRole('combobox', { name: 'Reason' })).toHaveValue('Damaged'),
  success: 'Invoice Credited Successfully',
  colleagueWasFirst: /Invoice \S+ has been credited already, by \d+/,
  lost: { shows: (page) => expect(tile(page, 'Credits')).not.toHaveText(before), again: 'told' },
})

booking('the credit of a whole account invoice', {
  write: /creditEntireAccountInvoice/,
  sends: { customerID: '1004', refundReason: '03', user: 'Chanda' },
  async fill(page) {
    await open(page, 'invoices', 'Credits')
    await button(rows(page).first(), /^Credit/).click()
    await button(page, 'Entire Invoice').click()
    await button(page, 'Confirm').click()
    await choose(page, 'Reason', 'Damaged')
  },
  button: (page) => button(page, 'Submit'),
  isKept: (page) => expect(openQuestion(page).getByRole('combobox', { name: 'Reason' })).toHaveValue('Damaged'),
  success: 'Invoice Credited Successfully',
  colleagueWasFirst: /Invoice \S+ has been credited already, by \d+/,
  lost: { shows: (page) => expect(tile(page, 'Credits')).not.toHaveText(before), again: 'told' },
})

booking("the reversal of a customer's payment", {
  write: /returnAccountPayment/,
  sends: { id: expect.any(Number), user: 'Chanda' },
  async fill(page) {
    await open(page, 'payments', 'Payments')
    await button(rows(page).first(), /^Delete/).click()
  },
  button: (page) => button(page, 'Yes, delete it!'),
  isKept: (page) => expect(button(page, 'Yes, delete it!')).toBeVisible(),
  success: 'Payment Credited Successfully',
  colleagueWasFirst: "The payment isn't in this list any more",
  lost: { shows: (page) => expect(tile(page, 'Payments')).not.toHaveText(before), again: 'told' },
})

booking('the delivery note of a quote', {
  write: /convertFromQuote/,
  sends: { saleNumber: expect.any(String), user: 'Chanda' },
  async fill(page) {
    await openCustomer(page, '1004', 'quotes')
    await button(rows(page, 'Wedding'), /^View More/).click()
    await button(page, 'Convert to Delivery Note').click()
  },
  button: (page) => button(page, 'Confirm'),
  isKept: (page) => expect(rows(page, 'Wedding')).not.toContainText('processed'),
  success: /^Done$/,
  alsoTold: ['Done'],
  colleagueWasFirst: /Quote \S+ has been processed or deleted already/,
  lost: { shows: (page) => expect(rows(page, 'Wedding')).toContainText('processed'), again: 'told' },
})

booking('delivery notes that are merged', {
  write: /mergeDeliveryNotes/,
  sends: { saleNumbers: [expect.anything(), expect.anything()], customerID: '1004', user: 'Chanda' },
  async fill(page) {
    await page.route(/checkStockAvailability/, (route) => route.fulfill({ json: { valid: true } }))
    await openCustomer(page, '1004', 'delivery')
    await rows(page).nth(0).getByRole('checkbox').check()
    await rows(page).nth(1).getByRole('checkbox').check()
    noteCount = await rows(page).count()
    await button(page, 'Merge Selected to Invoice').click()
  },
  button: (page) => button(page, 'Confirm!'),
  isKept: (page) => expect(rows(page)).toHaveCount(noteCount),
  success: /Stock not Available|Proceed To Invoice/,
  colleagueWasFirst: /Invoiced, merged or deleted already: delivery note/,
  lost: { shows: (page) => expect(rows(page)).toHaveCount(noteCount - 1), again: 'told' },
})

booking('a delivery note that is turned back into its quote', {
  write: /deliveryNotes\/\w+\/\d+/,
  async fill(page) {
    await openCustomer(page, '1004', 'delivery')
    noteCount = await rows(page).count()
    await button(rows(page).first(), /^Delete/).click()
  },
  button: (page) => button(page, 'Confirm'),
  isKept: (page) => expect(rows(page)).toHaveCount(noteCount),
  success: /credited successfully/,
  colleagueWasFirst: /Delivery note \S+ isn't in this list any more/,
  lost: { shows: (page) => expect(rows(page)).toHaveCount(noteCount - 1), again: 'told' },
})
