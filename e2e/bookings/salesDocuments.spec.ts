/*
 * Describes what is done to sales documents after the sale: refunds, credits, sending again, and
 * invoices made from delivery notes and quotes. Where any document of a kind will do, fill takes
 * one from a list, and findNewest narrows the invoices to a single row, so that later steps can
 * use rows(page) without choosing. The retry keeps its button's name in notSent, which fill sets
 * and lost.shows reads.
 */
import { choose, rows } from '../steps.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

/** Leaves only the newest invoice of the kind in the list. */
async function findNewest(page: Page, kind: 'Smart Invoiced' | 'Not Smart Invoiced') {
  await page.goto('/view-invoices')
  // exact is needed, because "Smart Invoiced" is also a part of "Not Smart Invoiced" and would
  // match both choices.
  await page.getByRole('radio', { name: kind, exact: true }).check()
  await page.getByLabel('Results Limit').fill('1')
  await page.keyboard.press('Enter')
  // Waits for the limit to take effect. Until then, a caller could act on the longer list that was
  // there before.
  await expect(rows(page)).toHaveCount(1)
}

// The reason is chosen as "03 Damaged", and only its code '03' is sent.
booking('a refund of some lines', {
  write: /\/mobile/,
  sends: { invoice: '10003', refund: true, refundReason: '03', user: 'Chanda' },
  async fill(page) {
    await page.goto('/invoice-refund/10003')
    await page.getByLabel('Select All').check()
    await choose(page, 'Refund Reason', '03 Damaged')
  },
  button: (page) => page.getByRole('button', { name: 'Process Refund' }),
  isKept: (page) => expect(page.getByLabel('Select All')).toBeChecked(),
  success: 'Refund processed successfully',
  colleagueWasFirst: /Invoice \S+ has been credited already, by \d+/,
  lost: {
    shows: (page) => expect(page.getByText('All of this invoice has been refunded.')).toBeVisible(),
    again: 'gone',
  },
})

// The invoice is whichever is newest, so its number is only checked to be text. In the lost case
// the same single row has to show that it has become a credit note.
booking('the credit of a whole invoice', {
  write: /creditEntireAccountInvoice/,
  sends: { invoiceNumber: expect.any(String), user: 'Chanda' },
  async fill(page) {
    await findNewest(page, 'Smart Invoiced')
    await page.getByRole('button', { name: 'Refund Invoice' }).click()
  },
  button: (page) => page.getByRole('button', { name: 'Credit Entire Invoice' }),
  isKept: (page) => expect(page.getByText('This will Credit The Entire Invoice!')).toBeVisible(),
  success: 'Refund (Credit Note)',
  colleagueWasFirst: /Invoice \S+ has been credited already, by \d+/,
  lost: { shows: (page) => expect(rows(page)).toContainText('Refund (Credit Note)'), again: 'told' },
})

/**
 * Kept outside the booking, because the number is read in fill and needed again in lost.shows.
 */
let notSent = ''
booking('an invoice sent to the revenue authority again', {
  write: /sendSmartInvoice/,
  async fill(page) {
    await findNewest(page, 'Not Smart Invoiced')
    // parseInt reads the digits at the start of the row's text and stops at the first other
    // character. A row that starts with 10007 gives "Retry 10007".
    notSent = `Retry ${parseInt(await rows(page).innerText())}`
  },
  // Any number will do here, as the list holds one row. lost.shows needs the exact name, since
  // another invoice with a Retry button of its own may take the place of the one that was sent.
  button: (page) => page.getByRole('button', { name: /^Retry \d+$/ }),
  isKept: (page) => expect(rows(page)).toContainText('Not Smart Invoiced'),
  success: 'retried successfully',
  colleagueWasFirst: '1 invoice taken meanwhile, and not sent again',
  lost: { shows: (page) => expect(page.getByRole('button', { name: notSent })).toHaveCount(0), again: 'gone' },
})

booking('the invoice of a delivery note', {
  write: /convertToInvoice/,
  sends: { reference: 'LPO 88', backOrderItems: [], user: 'Chanda' },
  async fill(page) {
    // The list is opened only to learn a number. The text of its first row starts with it, and the
    // second goto opens the form for that note.
    await page.goto('/DeliveryNotes')
    await page.goto(`/invoice-delivery-note?saleNumber=${parseInt(await rows(page).first().innerText())}`)
    await page.getByRole('button', { name: 'Proceed To Invoice' }).click()
    await page.getByRole('textbox', { name: 'Reference' }).fill('LPO 88')
  },
  // Found by its type within the dialog, not by its name.
  button: (page) => page.locator('.v-dialog [type=submit]'),
  isKept: (page) => expect(page.getByRole('textbox', { name: 'Reference' })).toHaveValue('LPO 88'),
  success: 'was invoiced',
  colleagueWasFirst: /Invoiced, merged or deleted already: delivery note/,
  lost: {
    shows: (page) => expect(page.getByRole('textbox', { name: 'Reference' })).toHaveValue('LPO 88'),
    again: 'told',
  },
})

booking('the invoice of a quote', {
  write: /convertQuoteToInvoice/,
  sends: { saleNumber: expect.any(String), user: 'Chanda' },
  async fill(page) {
    await page.goto('/quotes')
    await page.getByLabel('Quote Reference').fill('Year-end party')
    await page.keyboard.press('Enter')
    // The reference must leave one quote. That is also why success is the text of an empty list:
    // once this quote is an invoice, the filter finds nothing.
    await expect(rows(page)).toHaveCount(1)
  },
  // Three buttons have to be clicked in this order, each of which brings up the next. The submit
  // button belongs to the dialog named Reference, and the label keeps other dialogs out.
  async button(page) {
    for (const name of ['View More', 'Convert to Invoice', 'Confirm']) await page.getByRole('button', { name }).click()
    return page.locator('.v-dialog[aria-label="Reference"] [type=submit]')
  },
  isKept: (page) => expect(rows(page)).toHaveCount(1),
  success: 'No pending quotes found',
  colleagueWasFirst: /Quote \S+ has been processed or deleted already/,
  lost: { shows: (page) => expect(page.getByText('No pending quotes found')).toBeVisible(), again: 'gone' },
})
