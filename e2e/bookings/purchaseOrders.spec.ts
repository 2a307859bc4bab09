/*
 * Describes what is done to orders and vouchers that exist already: editing, paying, approving and
 * deleting. openActions finds a row in a list and opens its actions, and press adds one more click
 * for the cases that need it. The two payments spread a common object and add only their request
 * and their way to the form. step makes finders for buttons, which serve both as button and within
 * the checks.
 */
import { purchasesIn } from '../areaSteps/receiving.ts'
import { choose } from '../steps.ts'
import { expect, type Page } from '../test.ts'
import { booking } from './booking.ts'

/**
 * The currency of supplier S013. Its Rate is what the voucher's payment has to send, so the
 * expected figure comes from the same data and isn't written out here.
 */
const dollar = purchasesIn().currencyOf(purchasesIn().supplier('S013'))

/**
 * row is a text that must occur in just one row of the last 7 days, because the click fails when
 * several rows offer the button.
 */
async function openActions(page: Page, path: string, row: string, button: string) {
  await page.goto(path)
  await page.getByRole('button', { name: 'Last 7 Days' }).click()
  await page.getByRole('row').filter({ hasText: row }).getByRole('button', { name: button }).click()
}

/**
 * Takes the names of two buttons, first the one in the row and then the one that appears after it.
 * The second is matched exactly, since "Pay" would otherwise also find a name such as "Make
 * Payment".
 */
async function press(page: Page, path: string, row: string, [first, second]: [string, string]) {
  await openActions(page, path, row, first)
  await page.getByRole('button', { name: second, exact: true }).click()
}

/**
 * What both payments have in common. as const keeps again as the literal 'gone' and not a plain
 * string, which would be too wide a type once the object is spread.
 */
const payment = {
  button: (page: Page) => page.getByRole('button', { name: 'Make Payment' }),
  isKept: (page: Page) => expect(page.getByRole('combobox', { name: 'Payment Method' })).toHaveValue('Dollar Account'),
  success: 'Payment Successful',
  colleagueWasFirst: 'This was paid meanwhile.',
  lost: { shows: (page: Page) => expect(page.getByText('Nothing is left to be paid')).toBeVisible(), again: 'gone' },
} as const

// The field labelled Purchase Order Reference goes out as invoiceNumber, so both hold "Festive
// drinks".
booking('an edited order', {
  // The order is read without its head, which only its supplier's list of orders has.
  readsBefore: 2,
  write: /purchaseOrder\/\w+\/update\//,
  sends: { supplier: 'S007', invoiceNumber: 'Festive drinks', deliveryDate: '2031-01-15', user: 'Chanda' },
  async fill(page) {
    await press(page, '/view-purchase-orders', 'Zambezi', ['View More', 'Edit Purchase Order Details'])
    await page.getByLabel('Purchase Order Reference').fill('Festive drinks')
    await page.getByLabel('Expected Delivery Date').fill('2031-01-15')
  },
  button: (page) => page.getByRole('button', { name: 'Finalize Purchase Order' }),
  isKept: (page) => expect(page.getByLabel('Purchase Order Reference')).toHaveValue('Festive drinks'),
  success: 'Purchase order successfully created.',
  colleagueWasFirst: null,
  lost: {
    shows: (page) => expect(page.getByLabel('Purchase Order Reference')).toHaveValue('Festive drinks'),
    again: 'asks',
  },
})

booking("an order's payment", {
  ...payment,
  write: /makePurchaseOrderPayment/,
  sends: { PaidFrom: 'Dollar Account', User: 'Chanda' },
  async fill(page) {
    await press(page, '/view-purchase-orders', 'Import order', ['View More', 'Pay'])
    await choose(page, 'Payment Method', 'Dollar Account')
  },
})

// The amount isn't compared. What matters here is that the payment carries the rate of the dollar
// and isn't linked.
booking("a pending voucher's payment", {
  ...payment,
  write: /makeGRVPayment/,
  sends: { PaidFrom: 'Dollar Account', rate: dollar.Rate, linked: false },
  async fill(page) {
    await press(page, '/central-grv-management', 'Brite', ['Pay', 'Yes'])
    await choose(page, 'Payment Method', 'Dollar Account')
    // On some days the account doesn't hold it twice.
    const pay = page.getByRole('alertdialog', { name: 'Pay more than there is?' }).getByRole('button', { name: 'Pay' })
    // The question comes up only on some days, so fill can't wait for it. Playwright runs this
    // handler when the button turns up in the way of a later action or check, and does nothing if
    // it never does.
    await page.addLocatorHandler(pay, () => pay.click())
  },
})

/**
 * Takes the name now and the page later. So step('Delete') can stand where a finder is expected,
 * and step('Delete')(page) gives the locator itself.
 */
const step = (name: string) => (page: Page) => page.getByRole('button', { name, exact: true })

booking("an order's approval", {
  write: /purchaseOrder\/\w+\/approve\//,
  // View More is enough here, as the button that it reveals is already the one that sends the
  // request.
  fill: (page) => openActions(page, '/view-purchase-orders', 'Zambezi', 'View More'),
  button: step('Approve Purchase Order'),
  isKept: (page) => expect(step('Approve Purchase Order')(page)).toBeVisible(),
  success: /Purchase order \d+ approved/,
  colleagueWasFirst: /Purchase order \d+ has been approved meanwhile\./,
  // What is approved can be received, and not edited any more.
  lost: { shows: (page) => expect(step('GRV')(page)).toBeVisible(), again: 'gone' },
})

booking("an order's deletion", {
  write: /deletePurchaseOrder/,
  // Delete only asks for confirmation. The request goes out with "Yes, delete it!", which is
  // therefore the button of this booking.
  async fill(page) {
    await openActions(page, '/view-purchase-orders', 'Zambezi', 'View More')
    await step('Delete')(page).click()
  },
  button: step('Yes, delete it!'),
  // While the question is still open, nothing has been lost and the user can answer again.
  isKept: (page) => expect(step('Yes, delete it!')(page)).toBeVisible(),
  success: 'Done',
  colleagueWasFirst: /Purchase order \d+ has been received or deleted meanwhile\./,
  lost: { shows: (page) => expect(step('Yes, delete it!')(page)).toBeVisible(), again: 'told' },
})
