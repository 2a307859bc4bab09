/*
 * Books expenses and fixed assets through the dialogs of the finance screens and checks lists,
 * totals and the requests that the demo services received. An expense is either paid directly or,
 * with petty cash integrated, sent as a request for approval. Several tests cut the connection
 * after the service has taken the request, to see that nothing is booked twice and that an
 * unrelated entry isn't held up. Steps depend on their order, as dialogs stay open after a refusal
 * and keep what was typed.
 */
import { addDays, lightFormat } from 'date-fns'
import { confirm, fillAsset, fillExpense, loseAnswer } from '../areaSteps/cashBook.ts'
import { settled } from '../soundness.ts'
import {
  button,
  choose,
  clearNotices,
  dialog,
  field,
  press,
  refused,
  rows,
  told,
  typeInto,
  typeOver,
} from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/** What stands above the list covers the expenses below it, and no others. */
async function expectTotalsOfRows(page: Page) {
  // Adds up the counts in the totals, such as "3 transactions" and "1 transaction" to 4, and
  // compares them with the number of rows.
  const totals = page.getByRole('region', { name: 'Expenses by Category' })
  // List and totals may change at different moments, so both are read afresh until they agree.
  await expect(async () => {
    const counts = [...(await totals.innerText()).matchAll(/(\d+) transaction/g)].map(([, count]) => Number(count))
    // reduce has no start value and throws on an empty array. A page without any totals therefore
    // fails instead of passing as 0 = 0.
    expect(counts.reduce((sum, count) => sum + count)).toBe(await rows(page).count())
  }).toPass()
}

// Takes one expense of K 116 through the warnings of the dialog, its payment and its return, then
// tries to return it a second time.
test('an expense is paid directly, found by its category and returned', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  // What is paid today stands in the list all the same.
  await button(page, 'Yesterday').click()
  await button(page, 'Record Expense').click()
  // The accounts have arrived, and their list doesn't cover the form.
  await page.waitForResponse(/searchSafes\?safeName=$/)
  await choose(page, 'Supplier', 'Manzi Pure Water')
  // The box follows the supplier: on for this one, off for the next.
  await expect(page.getByLabel('Expense has VAT')).toBeChecked()
  await expect(dialog(page)).toContainText(/Manzi Pure Water is still owed K [\d,.]+\. Pay that on the supplier's page/)
  await choose(page, 'Supplier', 'Zambezi Beverages')
  await expect(page.getByLabel('Expense has VAT')).not.toBeChecked()
  // The accounts arrived while the form was open, and that must not have unfolded a list over it.
  await expect(page.getByRole('listbox')).toHaveCount(0)
  await choose(page, 'Payment Method / Account', 'Dollar Safe')
  await expect(dialog(page)).toContainText('Dollar Safe is not an account in K, but the amount is.')
  await fillExpense(page, 'Floor polish')
  // fillExpense picks an account in K, so the warning about the currency has to go.
  await expect(dialog(page)).not.toContainText('is not an account in')
  await page.getByLabel('Expense has VAT').check()
  // 116 with 16% VAT included is 116 / 1.16 = 100 without it.
  await expect(field(page, 'Exclusive Amount')).toHaveValue('100')

  // 110 would go with 127.60 at the same rate, not with the 116 typed, so the dialog points out
  // the mismatch.
  await typeInto(page, 'Exclusive Amount', '110')
  await expect(dialog(page)).toContainText('K 116 was typed. Book what has no VAT separately.')
  await typeInto(page, 'Expense Amount', '116000')
  await confirm(page, 'Submit').click()
  await expect(dialog(page, 'Pay more than there is?')).toContainText(/Petty Cash holds K .*, and K 116,000 would/)
  await press(dialog(page), 'Cancel')
  // Typing the full amount again also works out the exclusive one anew. The 110 typed by hand is
  // replaced, as the 100 in the request shows.
  await typeInto(page, 'Expense Amount', '116')
  await field(page, 'Date').fill('2099-01-04T10:00')
  await confirm(page, 'Submit').click()
  await expect(dialog(page)).toContainText('4 Jan 2099 is still to come')
  await press(dialog(page), 'Cancel')
  // One minute past midnight is today and yet no longer to come, at practically any hour the test
  // runs.
  await field(page, 'Date').fill(`${lightFormat(new Date(), 'yyyy-MM-dd')}T00:01`)
  await confirm(page, 'Submit').click()
  await told(page, 'Payment Successful')
  // The typed amount travels as text, the calculated one as a number.
  expect((await demo.received('ExpensePayment'))[0]?.body).toMatchObject({ InclAmount: '116', ExclAmout: 100 })
  // Only a linked employee waits for the rest of the petty-cash service.
  expect(await demo.received('link-status')).toHaveLength(1)
  // Chanda pays directly, so neither petty-cash list may be asked for.
  expect([...(await demo.received('by-store')), ...(await demo.received('account-types'))]).toEqual([])

  await choose(page, 'Search By Category', 'Cleaning')
  await expect(rows(page).filter({ hasNotText: 'Cleaning' })).toHaveCount(0)
  await expectTotalsOfRows(page)
  await rows(page, 'Floor polish').getByRole('button', { name: 'Delete' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('Floor polish: K 116 are booked back.')
  await confirm(page, 'Yes, delete it!').click()
  await told(page, 'Expense Credited Successfully')
  // Deleting books the expense back: the service gets its id and the user, and a row with the
  // negative amount joins the original.
  expect(await demo.received('returnExpense')).toMatchObject([{ body: { id: expect.any(Number), user: 'Chanda' } }])
  await expect(rows(page, 'Returned: Floor polish')).toContainText('-116')
  // Whoever deletes it once more is shown its return, and the service decides.
  await rows(page, /Cleaning.*Floor polish.*K 116/)
    .first()
    .getByRole('button', { name: 'Delete' })
    .click()
  await expect(page.getByRole('alertdialog')).toContainText(
    /It may have been returned already: "Returned: Floor polish" of .* over K -116 \(Chanda\)/,
  )
  // The warning doesn't block. The request goes out, and it is the service that refuses the second
  // return.
  await confirm(page, 'Yes, delete it!').click()
  await refused(page, 'This entry has been returned already')
  await confirm(page, 'Cancel').click()

  await button(page, 'Last Month').click()
  await expect(rows(page, 'Floor polish')).toHaveCount(0)
  // Needs at least one expense in last month's list, as missing totals fail the comparison.
  await expectTotalsOfRows(page)

  // Holds for all later requests. The change of period is what makes the page fetch the list
  // again.
  await demo.behave({ path: 'getExpenseRecords', status: 503 })
  await button(page, 'Yesterday').click()
  await expect(button(page, 'Retry')).toBeVisible()
})

// The demo's answers are bent once each: first no petty-cash account, then a link that has lapsed.
// After the login the same dialog goes on to the request.
test('a lapsed link is renewed, and petty cash is asked for what was typed, also for a supplier in dollars', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ employee: '106' })
  await page.goto('/viewExpenseRecords')
  await expect(page.getByLabel('Petty Cash Integrated')).toBeChecked()
  await demo.behave({ path: 'by-store', reply: {}, times: 1 })
  await button(page, 'Record Expense').click()
  await told(page, 'This store has no petty-cash account')

  await demo.behave({ path: 'link-status', reply: { success: true, linked: false }, times: 1 })
  await button(page, 'Record Expense').click()
  await field(page, 'Username').fill('natasha')
  await page.getByLabel('Password', { exact: true }).fill('5678')
  await confirm(page, 'Login').click()
  // The space is typed on purpose: a code copied in two groups has to be accepted.
  await field(page, 'OTP Code').fill('123 456')
  await confirm(page, 'Verify').click()

  await fillExpense(page, 'Imported soap')
  await choose(page, 'Supplier', 'Brite Household Imports')
  await choose(page, 'Account Type', 'MTN Money')
  await confirm(page, 'Submit').click()
  await told(page, 'Payment Request Sent for Approval')
  const [request] = await demo.received('expense-requests/create')
  // The account chosen as "MTN Money" is sent under its code, and the amount as a number, unlike
  // in a direct payment.
  expect(request?.body).toMatchObject({
    userId: 5106,
    amount: 116,
    accountType: 'MTN_DEPOSIT',
    expenseType: 'Cleaning',
  })

  // The next request begins empty, with the first kind of account.
  await button(page, 'Record Expense').click()
  for (const label of ['Expense Amount', 'Exclusive Amount', 'Invoice No.', 'Account Number'])
    await expect(field(page, label)).toHaveValue('')
  await expect(page.getByRole('combobox', { name: 'Supplier' })).toHaveValue('')
  await expect(page.getByRole('dialog')).not.toContainText('MTN_DEPOSIT')
  await confirm(page, 'Close').click()

  // Without the integration the next expense is paid at once.
  await page.getByLabel('Petty Cash Integrated').uncheck()
  await button(page, 'Record Expense').click()
  await fillExpense(page, 'Local soap')
  await confirm(page, 'Submit').click()
  // A list of one pattern demands exactly one row. The soap that awaits approval must not be
  // listed as spent.
  await expect(rows(page, /(Imported|Local) soap/)).toHaveText([/Local soap/])
})

test('a half-written expense outlives its page, and a look at another screen', async ({ page, signIn, demo }) => {
  // A locator is looked up at each use, so this one serves for the question on both screens.
  const question = dialog(page, 'Go on with what was typed?')
  await signIn()
  await page.goto('/finance-select')
  await button(page, /^Record Expense/).click()
  await fillExpense(page, 'Rat traps')
  await page.reload()
  await button(page, /^Record Expense/).click()
  await expect(question).toContainText('Expense: K 116, Cleaning, Petty Cash, Rat traps.')
  await press(question, 'Go On')
  await expect(field(page, 'Invoice No.')).toHaveValue('INV-7')
  // Closing the dialog doesn't discard the entry, which is offered again on the other screen.
  await confirm(page, 'Close').click()

  await button(page, /^Expense Records/).click()
  await button(page, 'Record Expense').click()
  await press(question, 'Go On')
  await expect(field(page, 'Exclusive Amount')).toHaveValue('100')
  await confirm(page, 'Submit').click()
  await told(page, 'Payment Successful')
  expect((await demo.received('ExpensePayment'))[0]?.body).toMatchObject({
    PaidFrom: 'Petty Cash',
    Expense: 'Cleaning',
    Reason: 'Rat traps',
    InclAmount: '116',
  })

  // Once paid, the entry must not come back, or it could be paid a second time.
  await page.reload()
  await button(page, 'Record Expense').click()
  await expect(field(page, 'Expense Amount')).toHaveValue('')
  await expect(question).toHaveCount(0)
})

// The service has the expense but the page never heard so. What was typed is kept overnight,
// together with the doubt whether it was booked.
test('an expense whose answer was lost is asked about when it is gone on with the next morning', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await button(page, 'Record Expense').click()
  await fillExpense(page, 'Night guard')
  await loseAnswer(page, '**/ExpensePayment', () => confirm(page, 'Submit').click())

  // Set before the reload, so that the page starts on the following day.
  await page.clock.setFixedTime(addDays(new Date(), 1))
  await page.reload()
  await button(page, 'Record Expense').click()
  await press(dialog(page, 'Go on with what was typed?'), 'Go On')
  await confirm(page, 'Submit').click()
  await press(dialog(page, 'Booked before?'), "Don't Send")
  // The one request is yesterday's. "Don't Send" has kept the second from leaving.
  expect(await demo.received('ExpensePayment')).toHaveLength(1)

  // Nothing is left to go on with.
  await confirm(page, 'Close').click()
  await page.reload()
  await button(page, 'Record Expense').click()
  // toBeHidden is met at once while a question has yet to appear, so the page has to settle first.
  await settled(page)
  await expect(field(page, 'Expense Amount')).toHaveValue('')
  await expect(dialog(page, 'Go on with what was typed?')).toBeHidden()
})

// The wages differ in nothing but the receipt number, so the list alone can't tell whether the
// second one was booked.
test('of two equal wages the one whose answer was lost is told from the first, and the third is booked unasked', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  // Leaves the dialog open and unsent, so that each caller decides whether the answer gets
  // through.
  const enterWage = async (receipt: string) => {
    await button(page, 'Record Expense').click()
    await fillExpense(page, 'Casual work')
    await typeOver(field(page, 'Invoice No.'), receipt)
  }
  await enterWage('R-1')
  await confirm(page, 'Submit').click()
  await told(page, 'Payment Successful')
  await enterWage('R-2')
  await loseAnswer(page, '**/ExpensePayment', () => confirm(page, 'Submit').click())
  await confirm(page, 'Submit').click()
  // R-1 and R-2 both stand in the list by now. The count lets the user see that the second one did
  // arrive.
  await expect(dialog(page, 'Booked before?')).toContainText('2 such entries stand there')
  await press(dialog(page, 'Booked before?'), "Don't Send")

  // Typed into the dialog that stayed open. The new receipt makes it another wage, so no question
  // may come.
  await typeOver(field(page, 'Invoice No.'), 'R-3')
  await confirm(page, 'Submit').click()
  await expect(rows(page, 'Casual work')).toHaveCount(3)
  // R-1, R-2 and R-3 once each. A repeat of R-2 would make it four.
  expect(await demo.received('ExpensePayment')).toHaveLength(3)
})

test('after an expense whose answer was lost the next one is booked unasked', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await button(page, 'Record Expense').click()
  await fillExpense(page, 'Night guard')
  await loseAnswer(page, '**/ExpensePayment', () => confirm(page, 'Submit').click())
  // The form still holds the expense whose answer was lost. Category, amount and receipt are
  // changed to turn it into a different one.
  await choose(page, 'Expense Account / Category', 'Rent')
  await typeOver(field(page, 'Expense Amount'), '500')
  await typeOver(field(page, 'Invoice No.'), 'R-12')
  await confirm(page, 'Submit').click()
  await told(page, 'Payment Successful')
  // The first reached the service although its answer didn't come back, so both are on record, in
  // this order.
  expect((await demo.received('ExpensePayment')).map(({ body }) => (body as { Expense: string }).Expense)).toEqual([
    'Cleaning',
    'Rent',
  ])
})

test('an expense that needs approval still needs it when its answer and the next check are lost', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ employee: '106' })
  await page.goto('/viewExpenseRecords')
  await expect(page.getByLabel('Petty Cash Integrated')).toBeChecked()
  await button(page, 'Record Expense').click()
  await fillExpense(page, 'Soap')
  // The request is passed on to the service before its answer is dropped. Only then is the link
  // check cut off too, since blocking it from the start would also hit the checks made before
  // sending.
  await page.route(/expense-requests/, async (route) => {
    await route.fetch()
    await page.route(/link-status/, (check) => check.abort('connectionreset'))
    await route.abort('connectionreset')
  })
  await confirm(page, 'Submit').click()
  await refused(page, /may have been saved/)
  await confirm(page, 'Close').click()
  // The check works again from here, while answers to approval requests go on being dropped.
  await page.unroute(/link-status/)
  await clearNotices(page)

  await button(page, 'Record Expense').click()
  await expect(page.getByRole('dialog')).toContainText('paid once it is approved')
  await confirm(page, 'Submit').click()
  await button(page, "Don't Send").click()
  // At no point may the lost answers turn a request for approval into a direct payment.
  expect(await demo.received('ExpensePayment')).toEqual([])
})

// Two pages are open on the same category, to see that archiving on one doesn't undo what was
// changed on the other.
test('an expense category is created, renamed and archived', async ({ page, context, signIn, demo }) => {
  await signIn()
  await page.goto('/viewExpensecategories')
  await button(page, 'Create Expense Category').click()
  await field(page, 'Expense Name').fill('Rent')
  await confirm(page, 'Submit').click()
  await refused(page, 'Please fill in all required fields.')
  await choose(page, 'Currency', 'Kwacha')
  await page.getByLabel('is Cost of Sales').check()
  await confirm(page, 'Submit').click()
  // This refusal comes from the service. The dialog keeps currency and tick, so another name is
  // enough.
  await refused(page, 'Error saving expense: There is an account called Rent already')
  await field(page, 'Expense Name').fill('Spoilage')
  await confirm(page, 'Submit').click()

  await rows(page, 'Spoilage').getByRole('button', { name: 'Edit' }).click()
  await field(page, 'Expense Name').fill('Waste')
  await confirm(page, 'Submit').click()
  // A page of the same context shares its storage, so no second sign-in is needed.
  const colleague = await context.newPage()
  await colleague.goto('/viewExpensecategories')
  await rows(colleague, 'Waste').getByRole('button', { name: 'Edit' }).click()
  await choose(colleague, 'Currency', 'Dollar')
  await confirm(colleague, 'Submit').click()
  // The archiving must come after the colleague's change is saved. The first page hasn't been
  // reloaded and was opened before that change.
  await expect(rows(colleague, 'Waste')).toContainText('Dollar')
  await rows(page, 'Waste').getByRole('button', { name: 'Archive' }).click()
  await confirm(page, 'Yes, delete it!').click()
  await told(page, 'Your expense category has been archived.')
  await page.getByLabel('Archived', { exact: true }).check()
  await expect(rows(page)).toHaveText([/Waste/])
  // slice(1) skips the refused "Rent". A rename keeps the old name in safeName and puts the new
  // one in chartName. The last body carries the colleague's US Dollar, not the Kwacha chosen at
  // first.
  expect((await demo.received('createExpense')).slice(1).map(({ body }) => body)).toMatchObject([
    { safeName: 'Spoilage', department: null },
    { safeName: 'Spoilage', chartName: 'Waste' },
    { safeName: 'Waste', currency: 'US Dollar' },
    { safeName: 'Waste', currency: 'US Dollar', archive: true, archived: true },
  ])
})

// Buys a motorbike from the finance menu and a trailer from the records, returns the first, then
// renames and archives the category created at the start.
test('assets are bought from both dialogs and returned; their categories are kept', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/finance-select')
  await button(page, /Create Fixed Asset/).click()
  await field(page, 'Asset Name').fill('Generators')
  await choose(page, 'Currency', 'Kwacha')
  await confirm(page, 'Create Asset').click()
  // The dialog stays open after creating and is emptied for the next asset, so it has to be closed
  // by hand.
  await expect(field(page, 'Asset Name')).toHaveValue('')
  await confirm(page, 'Close').click()

  await button(page, /Capture Fixed Asset/).click()
  await page.getByRole('combobox', { name: 'Fixed Asset Category' }).click()
  await expect(page.getByRole('option', { name: 'Delivery Vehicles' })).toBeVisible()
  // Checked once a real category is visible, as a list that is still empty would pass as well.
  await expect(page.getByRole('option', { name: 'Main Safe' })).toHaveCount(0)
  await page.keyboard.press('Escape')
  await fillAsset(page, 'Motorbike')
  await choose(page, 'Supplier', 'Manzi Pure Water')
  await expect(dialog(page)).toContainText(/is still owed K [\d,.]+\. Pay that on the supplier's page/)
  await typeOver(field(page, 'Asset Amount'), '11600000')
  await confirm(page, 'Process Payment').click()
  await press(dialog(page, 'Pay more than there is?'), 'Cancel')
  // The amount is typed with the box off and VAT switched on afterwards, so the tick itself has to
  // work out 11,600 / 1.16 = 10,000.
  await page.getByLabel('Asset has VAT').click()
  await typeOver(field(page, 'Asset Amount'), '11600')
  await page.getByLabel('Asset has VAT').click()
  await expect(field(page, 'Exclusive Amount')).toHaveValue('10000')
  await confirm(page, 'Process Payment').click()
  await told(page, 'Payment Successful')

  await button(page, /Fixed Asset Records/).click()
  await button(page, 'Yesterday').click()
  await button(page, 'Capture Fixed Asset').click()
  await fillAsset(page, 'Trailer')
  await page.getByLabel('Date', { exact: true }).fill(lightFormat(new Date(), "yyyy-MM-dd'T'HH:mm"))
  await field(page, 'Serial No.').fill('TR-1')
  await expect(field(page, 'Cost Price')).toHaveValue('10000')
  await confirm(page, 'Process Payment').click()
  await expect(dialog(page)).toHaveCount(0)
  // The same trailer with the same serial number again, which must bring up the question instead
  // of a second purchase.
  await button(page, 'Capture Fixed Asset').click()
  await fillAsset(page, 'Trailer')
  await page.getByLabel('Date', { exact: true }).fill(lightFormat(new Date(), "yyyy-MM-dd'T'HH:mm"))
  await field(page, 'Serial No.').fill('TR-1')
  await confirm(page, 'Process Payment').click()
  await expect(dialog(page, 'Booked before?')).toContainText('"Trailer (TR-1)"')
  await press(dialog(page, 'Booked before?'), "Don't Send")
  await confirm(page, 'Close').click()
  const totals = page.getByRole('region', { name: 'Assets by Category' })
  // Motorbike and trailer at K 11,600 each make K 23,200. The declined trailer isn't counted, and
  // both show although "Yesterday" was pressed before.
  await expect(totals).toContainText(/Delivery Vehicles\s*K 23,200\s*2 transactions/)
  await rows(page, 'Motorbike').getByRole('button', { name: 'Return' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('Motorbike: K 11,600 are booked back.')
  await confirm(page, 'Yes, return it!').click()
  // 23,200 - 11,600 leaves the trailer's K 11,600.
  await expect(totals).toContainText(/Delivery Vehicles\s*K 11,600/)

  await page.goto('/AssetCategories')
  await rows(page, 'Generators').getByRole('button', { name: 'Edit' }).click()
  await field(page, 'Asset Name').fill('Solar')
  await confirm(page, 'Edit Asset').click()
  await rows(page, 'Solar').getByRole('button', { name: 'Archive' }).click()
  await confirm(page, 'Yes, delete it!').click()
  await told(page, 'The asset has been deleted.')
  await expect(rows(page, 'Solar')).toHaveCount(0)
})
