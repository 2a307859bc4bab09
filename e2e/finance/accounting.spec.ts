/*
 * Drives the accounting screens and the Tally report page as a user would, then compares what the
 * demo services received. Most steps go through send, which fills fields of one card, presses its
 * button and waits for a text in that card. The tests read the recorded requests through
 * demo.received, since a success message alone doesn't show what was sent. Within a test the steps
 * build on each other: fields keep or lose their entries between sends, and that is often the very
 * thing checked.
 */
import type { Locator } from '@playwright/test'
import { choose, dialog, press, told, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * Without exact, a role name also matches as part of a longer one, so a card with a longer title
 * could be found too.
 */
const card = (page: Page, name: string) => page.getByRole('region', { name, exact: true })

/**
 * Fields that aren't listed keep what they hold. The tests rely on that to correct a single entry
 * after a refusal. The exact label keeps "Name" from also matching "Display Name".
 */
async function fill(form: Locator, entries: Record<string, string>) {
  for (const [label, text] of Object.entries(entries)) await form.getByLabel(label, { exact: true }).fill(text)
}

/**
 * The outcome may be a refusal as well as a success. The wait only shows that the text is visible,
 * not that it is new: after two sends with the same outcome it can be met by the earlier message,
 * so such tests poll the received requests.
 */
async function send(form: Locator, button: string, entries: Record<string, string>, outcome: string) {
  await fill(form, entries)
  await form.getByRole('button', { name: button, exact: true }).click()
  await expect(form.getByText(outcome)).toBeVisible()
}

// Follows two invoices through refusal, correction and sending, then updates both. INV-7 is used
// twice on purpose, to meet the service's answer to a number that exists.
test('an invoice is keyed in, sent and updated', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/store/accounting')
  await expect(page.getByText('API reachable')).toBeVisible()

  const invoice = card(page, 'Create Invoice')
  // The number typed here survives the refusal and goes out with the invoice further down.
  await send(invoice, 'Create Invoice', { 'Invoice Number': 'INV-7' }, 'Add at least one invoice line.')
  await send(
    invoice,
    'Add Line',
    { 'Item Name': 'Nails', Qty: '4', Price: '1x' },
    'Enter a valid item line before adding.',
  )
  // The price of one, of a dozen that was priced together.
  await fill(invoice, { Price: '12.345' })
  // The caret is still in Price after the fill, so Enter adds the line. Name and quantity were
  // kept from the refused attempt.
  await page.keyboard.press('Enter')
  // 4 x 12.345 = 49.38. A unit price rounded to 12.35 first would give 49.40, so the third decimal
  // has to be kept.
  await expect(invoice.getByRole('row', { name: /Nails/ })).toContainText('49.38')
  await typeOver(invoice.getByLabel('VAT Amount'), '6')
  // The last definition is the total: 49.38 for the line + 6 VAT = 55.38.
  await expect(invoice.getByRole('definition').last()).toHaveText('55.38')
  await send(invoice, 'Create Invoice', {}, 'Invoice submitted to QuickBooks successfully.')
  await expect(card(page, 'Latest Response')).toContainText('"total": 55.38')

  // The next customer's invoice starts without the last one's lines. Enter in a field doesn't send it.
  await expect(invoice.getByRole('row', { name: /Nails/ })).toHaveCount(0)
  // Qty isn't typed, and the total of 50 expected below shows that it counts as one. The awaited
  // "Delivery" is the text of the added line, as getByText doesn't look at what a text field
  // holds.
  await send(invoice, 'Add Line', { 'Invoice Number': 'INV-7', 'Item Name': 'Delivery', Price: '50' }, 'Delivery')
  await invoice.getByLabel('VAT Amount').press('Enter')
  // Still the first invoice alone: Enter in the VAT field has posted nothing.
  expect(await demo.received('invoices', 'POST')).toHaveLength(1)
  await send(invoice, 'Create Invoice', {}, 'Invoice INV-7 exists already')
  // The refused invoice keeps its line, so a new number is all that it needs.
  await typeOver(invoice.getByLabel('Invoice Number'), 'INV-8')
  await send(invoice, 'Create Invoice', {}, 'Invoice submitted to QuickBooks successfully.')
  // An array in toMatchObject must agree in length, so a leftover Nails line would fail here. The
  // VAT of 6 from the first invoice must be back at 0 as well.
  expect((await demo.received('invoices', 'POST')).at(-1)).toMatchObject({
    body: { invoiceNumber: 'INV-8', localId: 'INV-8', items: [{ name: 'Delivery' }], vat: 0, total: 50 },
  })

  const update = card(page, 'Update Invoice')
  const line = { 'Invoice ID (local)': 'INV-7', 'Item Ref Value': '4', 'Item Ref Name': 'Nails', Qty: '2' }
  // A quantity without a price gives no amount, so the update is held back with its entries in
  // place.
  await send(update, 'Update Invoice', line, 'Enter both the quantity and the unit price of the line.')
  await send(update, 'Update Invoice', { 'Unit Price': '12.345' }, 'Invoice update sent successfully.')
  // One element means one request, so the refused attempt never left the page. The amount is 2 x
  // 12.345 = 24.69.
  expect(await demo.received('invoices/update')).toMatchObject([
    { query: { storeDB: 'mulonga_cairo', invoiceId: 'INV-7' }, body: { Line: [{ Amount: 24.69 }] } },
  ])
  // A memo for another invoice leaves its lines alone.
  const memo = { 'Invoice ID (local)': 'INV-8', 'Customer Memo': 'Thank you' }
  await send(update, 'Update Invoice', memo, 'Invoice update sent successfully.')
  // Polled because the same success text was shown for the update before. toEqual allows no
  // further key, so a Line left over from INV-7 would fail.
  await expect
    .poll(async () => (await demo.received('invoices/update')).at(-1)?.body)
    .toEqual({ CustomerMemo: { value: 'Thank you' } })
})

// An untouched date follows the clock, a typed one stays. The chosen hours, 16:00 and 08:00 UTC,
// fall on the expected calendar days in time zones from UTC-8 to UTC+7.
test('a payment is dated with the day on which it is typed, or as typed', async ({ page, signIn, demo }) => {
  const entries = { 'Total Amount': '250', 'Customer Ref Value': '58', 'Customer Name': 'Chainda Clinic' }
  const payment = card(page, 'Create Payment')
  // Set before the page opens, so that the form starts out on 31 December.
  await page.clock.setFixedTime('2026-12-31T16:00:00Z')
  await signIn()
  await page.goto('/store/accounting/payments')
  await expect(payment.getByLabel('Transaction Date')).toHaveValue('2026-12-31')
  await page.clock.setFixedTime('2027-01-01T08:00:00Z')
  // Moving the fixed clock raises no event in the page. This one stands for the user coming back
  // to the tab, upon which the date has to be renewed.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(payment.getByLabel('Transaction Date')).toHaveValue('2027-01-01')
  await send(payment, 'Create Payment', entries, 'Payment submitted successfully.')
  // From here on the date is the user's own. The clock moves on to 2 January, and the payment must
  // still go out with 30 December.
  await fill(payment, { 'Transaction Date': '2026-12-30' })
  await page.clock.setFixedTime('2027-01-02T08:00:00Z')
  await send(payment, 'Create Payment', entries, 'Payment submitted successfully.')
  const sent = await demo.received('payments/create')
  expect(sent.map(({ body }) => (body as { TxnDate: string }).TxnDate)).toEqual(['2027-01-01', '2026-12-30'])
})

// Three payments are booked out of five attempts: an empty form is refused, and a repeat goes out
// only when the question is answered with "Send Again".
test('a press too many books no second payment', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/store/accounting/payments')
  const payment = card(page, 'Create Payment')
  const entries = { 'Total Amount': '250', 'Customer Ref Value': '58', 'Customer Name': 'Chainda Clinic' }
  await send(payment, 'Create Payment', entries, 'Payment submitted successfully.')
  // Nothing is filled in here, so the refusal shows that the first payment emptied the amount.
  await send(payment, 'Create Payment', {}, 'Enter a valid payment amount.')
  // Nor does the same one typed in anew.
  await fill(payment, entries)
  await press(payment, 'Create Payment')
  await press(dialog(page, 'Send it again?'), "Don't Send")
  // After "Don't Send" the customer is still there. Another amount makes it another payment, which
  // goes out without a question.
  await send(payment, 'Create Payment', { 'Total Amount': '300' }, 'Payment submitted successfully.')
  await fill(payment, { ...entries, 'Total Amount': '300' })
  await press(payment, 'Create Payment')
  await press(dialog(page, 'Send it again?'), 'Send Again')
  // The declined 250 is missing from the list, while the confirmed 300 stands in it twice.
  await expect
    .poll(async () =>
      (await demo.received('payments/create')).map(({ body }) => (body as { TotalAmt: number }).TotalAmt),
    )
    .toEqual([250, 300, 300])
})

test('the next record takes nothing along that only the last one had', async ({ page, signIn, demo }) => {
  // Gives undefined while nothing has been posted, which lets a poll go on until the request
  // arrives.
  const lastSent = async (path: string) => (await demo.received(path, 'POST')).at(-1)?.body
  await signIn()
  await page.goto('/store/accounting/masters')
  const customer = card(page, 'Create Customer')
  const ana = { 'Display Name': 'Ana', Email: 'ana@customer.example', City: 'Lusaka' }
  await send(customer, 'Create Customer', ana, 'Customer submitted successfully.')
  await send(customer, 'Create Customer', { 'Display Name': 'Ruth' }, 'Customer submitted successfully.')
  // Ana's email and city must be absent, not just empty, since toEqual compares the whole body.
  await expect.poll(() => lastSent('customers/create')).toEqual({ DisplayName: 'Ruth' })

  await page.getByRole('tab', { name: 'Ledgers' }).click()
  const party = card(page, 'Sync Debtor / Supplier / Cashier Ledger')
  const first = { 'Name / Supplier Name': 'Ana', Phone: '0977', Balance: '550', 'Accounts Receivable': '1200' }
  await send(party, 'Sync Party Ledger', first, 'Party ledger sync submitted successfully.')
  await send(
    party,
    'Sync Party Ledger',
    { 'Name / Supplier Name': 'Ruth' },
    'Party ledger sync submitted successfully.',
  )
  // Phone is gone and Balance is back to the number 0, but the receivable account 1200 is carried
  // over from Ana's ledger, though it wasn't typed for Ruth.
  const account = { Name: 'Ruth', Balance: 0, AccountsReceivable: '1200' }
  await expect.poll(() => lastSent('ledgers/debtors')).toEqual(account)
})

test('a customer, an item, ledgers and a tax category are sent', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/store/accounting/masters')
  await send(
    card(page, 'Create Customer'),
    'Create Customer',
    { 'Display Name': 'Ana' },
    'Customer submitted successfully.',
  )
  await choose(page, 'Taxable', 'No')
  await send(card(page, 'Create Item'), 'Create Item', { Name: 'Nails' }, 'Item submitted successfully.')
  await expect(card(page, 'Latest Response')).toContainText('"Taxable": false')

  await page.getByRole('tab', { name: 'Ledgers' }).click()
  await choose(page, 'Ledger Type', 'Bank Ledger')
  // The slash would split an address path if it were put in unencoded. The status lookup further
  // down uses the same ID.
  const ledger = { 'Ledger ID': 'B/1', 'Ledger Name': 'Current account' }
  await send(
    card(page, 'Sync Cash / Bank / Expense Ledger'),
    'Sync Ledger',
    ledger,
    'Ledger sync submitted successfully.',
  )
  await choose(page, 'Ledger Type', 'Expense Ledger')
  const expense = card(page, 'Sync Cash / Bank / Expense Ledger')
  await fill(expense, { 'Ledger ID': '5001', 'Ledger Name': 'Rent' })
  await press(page, 'Sync Ledger')
  // Account Type still says "Bank" after the change of ledger type, so the page asks before it
  // sends the expense.
  await expect(dialog(page, 'An expense as a bank account?')).toContainText('The Account Type of Rent is "Bank"')
  await press(page, 'Correct It')
  await send(expense, 'Sync Ledger', { 'Account Type': 'Expense' }, 'Ledger sync submitted successfully.')
  // One request only: "Correct It" sent nothing and left ID and name in the form for the second
  // attempt.
  expect(await demo.received('ledgers/expenses')).toMatchObject([{ body: { accountType: 'Expense' } }])
  const party = card(page, 'Sync Debtor / Supplier / Cashier Ledger')
  // Typed before the party type changes. The cashier's body below must consist of the ledger
  // account alone, without this ID.
  await fill(party, { 'External ID': 'D1' })
  await choose(party, 'Party Type', 'Cashier')
  await send(party, 'Sync Party Ledger', { 'Ledger Account': '1010' }, 'Party ledger sync submitted successfully.')
  expect((await demo.received('ledgers/cashiers'))[0]?.body).toEqual({ ledgerAccount: '1010' })
  await fill(card(page, 'Ledger Status Lookup'), { 'Ledger ID': 'B/1' })
  await page.keyboard.press('Enter')
  await expect(card(page, 'Latest Response')).toContainText('SYNCED')

  await page.getByRole('tab', { name: 'Tax' }).click()
  const category = { 'Tax Label': 'TOUR', 'Tax Name': 'Tourism levy', 'Tax Rate (%)': '1.5' }
  await send(
    card(page, 'Create / Update Tax Category'),
    'Save Tax Category',
    category,
    'Tax category saved successfully.',
  )
  await expect(page.getByRole('row', { name: /Tourism levy/ })).toContainText('1.5')

  // A new rate leaves the codes of the accounting package as they are.
  await send(
    card(page, 'Create / Update Tax Category'),
    'Save Tax Category',
    { 'Tax Label': 'VAT16', 'Tax Name': 'VAT', 'Tax Rate (%)': '17' },
    'Tax category saved successfully.',
  )
  // Neither code was typed. They come from the stored VAT16 category and must be sent back with
  // the new rate, which goes out as a number.
  await expect
    .poll(async () => (await demo.received('tax/categories', 'POST')).at(-1)?.body)
    .toMatchObject({ taxRate: 17, qboTaxCodeId: '3', qboTaxRateId: '7' })

  // What was sent can be left, what is typed anew can't.
  await fill(card(page, 'Create / Update Tax Category'), { 'Tax Name': 'Levy' })
  await page.getByRole('tab', { name: 'Payments' }).click()
  // The question names the button that wasn't pressed. "Stay" keeps the tab and the entry, which
  // the reload below depends on.
  await expect(dialog(page, 'Leave without sending?')).toContainText('"Save Tax Category"')
  await press(page, 'Stay')

  // A phone drops the page of whatever lies in the background.
  await page.reload()
  await press(page, 'Go On')
  await expect(card(page, 'Create / Update Tax Category').getByLabel('Tax Name')).toHaveValue('Levy')
  // Has no times, so it holds for every later request to this path. It is set before the reload
  // because the categories are fetched as the page opens.
  await demo.behave({ path: 'tax/categories', status: 401, reply: { message: 'No key was sent' } })
  await page.reload()
  await press(page, 'Start Anew')
  await expect(page.getByText('No key was sent')).toBeVisible()
  // Checked after the error text is visible. A list that couldn't be read must not look like an
  // empty one.
  await expect(page.getByText('No tax categories yet.')).toHaveCount(0)
  // A 401 is still an answer, so the service counts as reachable. Only the aborted request below,
  // which gets no answer, changes that.
  await expect(page.getByText('API reachable')).toBeVisible()
  await page.route(/tax\/categories/, (route) => route.abort())
  await page.getByRole('button', { name: 'Refresh Status' }).click()
  await expect(page.getByText('Unable to reach the service')).toBeVisible()
})

// The first request fails and the second is slow, so the download ends when the user is already on
// the dashboard.
test('a Tally report is downloaded after a failure with the same entries, while the user goes on', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/reports/tally')
  await choose(page, 'Select Report', 'Sales and Sales Returns')
  const button = page.getByRole('button', { name: 'Download Report' })
  await page.getByLabel('From Date').fill('2025-01-01')
  await expect(button).toBeDisabled()
  await page.getByLabel('To Date').fill('2024-01-31')
  await button.click()
  await told(page, '"To Date" lies before "From Date".')
  // The reversed dates are caught in the page, before any request is made.
  expect(await demo.received('tally/')).toEqual([])
  await page.getByLabel('To Date').fill('2025-01-31')
  // The reports of a month are taken one after the other, so its days stay.
  await choose(page, 'Select Report', /^Purchase/)
  await choose(page, 'Select Report', 'Sales and Sales Returns')
  await page.getByLabel('Sales Returns', { exact: true }).check()

  // Only the first request fails. The second press uses the entries as they stand, nothing is
  // typed again.
  await demo.behave({ path: 'tally/', status: 500, reply: { message: 'The report is too large' }, times: 1 })
  await button.click()
  await expect(page.getByRole('alertdialog', { name: 'Download Failed' })).toContainText('The report is too large')
  await page.getByRole('button', { name: 'OK' }).click()

  // Three seconds leave time to open the dashboard before the file arrives.
  await demo.behave({ path: 'tally/', delay: 3000, times: 1 })
  // Not awaited yet: the listening has to begin before the click, or the event could be missed.
  const download = page.waitForEvent('download')
  await button.click()
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL('/dashboard')
  expect((await download).suggestedFilename()).toBe('Sales_and_Sales_Returns_2025-01-01_2025-01-31.xlsx')
  await told(page, 'Report downloaded successfully')
  // Index 1 is the repeat after the failed request at index 0. The ticked returns box arrives as
  // refund.
  expect((await demo.received('tally/'))[1]?.query).toEqual({ from: '2025-01-01', to: '2025-01-31', refund: 'true' })
})
