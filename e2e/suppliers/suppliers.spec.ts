/*
 * Takes a supplier through its whole life in a browser: profile, boards, invoices, payments,
 * attachments, statement and the workbook of the list. A typical test signs in, opens a supplier
 * by its code, acts through the shared steps, and then checks both what the page says and which
 * requests the demo service received. Answers are bent with demo.behave before the step that asks
 * for them, often for a limited number of times, so that a second try meets the ordinary service.
 * Many checks build on a balance or a request from earlier in the same test, so the steps can't be
 * reordered freely.
 */
import { readFile } from 'node:fs/promises'
import { button, choose, dialog, field, press, refusal, refused, rows, told, type, typeOver } from '../steps.ts'
import { fillPayment, openSupplier, owed } from '../areaSteps/suppliers.ts'
import { expect, test, type Page } from '../test.ts'

const profile = (page: Page) => page.getByRole('region', { name: 'Account Profile' })

/**
 * The stage comes first because each one has boards of its own, and the board's button is then
 * looked up within the group so that a button of the same name elsewhere isn't pressed.
 */
async function showBoard(page: Page, stage: string, board: string) {
  await page.getByRole('tab', { name: stage }).click()
  await page.getByRole('group', { name: 'Board' }).getByRole('button', { name: board }).click()
}

test('a half-written supplier is still there after a phone has dropped its page', async ({ page, signIn }) => {
  // A locator is looked up anew at each use, so this one can be made before the page is open and
  // serve again at the end to show that no question is left.
  const question = dialog(page, 'Go on with these changes?')
  await signIn()
  await page.goto('/supplier-create')
  await field(page, 'Supplier / Company Name').fill('Chilanga Mills')
  await field(page, 'TPIN').fill('1009876543')
  await choose(page, 'Currency', 'Dollar')
  // The reload stands for the phone dropping the page: nothing has been saved, so the name, the
  // TPIN and the chosen currency can only come back from a kept draft.
  await page.reload()
  await expect(question).toContainText('New Supplier')
  await press(question, 'Go On')
  await expect(field(page, 'TPIN')).toHaveValue('1009876543')
  await expect(page.getByRole('combobox', { name: 'Currency' })).toHaveValue(/Dollar/)
  await page.getByRole('link', { name: 'Dashboard' }).click()
  // Leaving on purpose gives the draft up. The next visit therefore starts afresh and asks
  // nothing, unlike the one after the reload.
  await press(dialog(page, 'Leave without saving?'), 'Leave')
  await page.goto('/supplier-create')
  await expect(field(page, 'TPIN')).toHaveValue('')
  await expect(question).toHaveCount(0)
})

test("a supplier's foreign number stays foreign after a phone has dropped the profile", async ({
  page,
  signIn,
  demo,
}) => {
  const question = dialog(page, 'Go on with these changes?')
  const edit = profile(page).getByRole('button', { name: 'Edit Profile' })
  await signIn()
  await openSupplier(page, 'S012')
  await edit.click()
  // The number is typed the local way and the country chosen beside it. Both have to survive the
  // reload: 0772 123 456 with ZW is saved as +263772123456, without the spaces and the leading
  // zero. Were the country lost, the same digits would be saved as a home number.
  await page.getByLabel('Country of the number').selectOption('ZW')
  await field(page, 'Contact Number').fill('0772 123 456')
  await page.reload()
  // The reload closes the form, and the draft is offered after it has been opened again.
  await edit.click()
  await press(question, 'Go On')
  await press(page, 'Save Profile')
  await told(page, 'Supplier Updated Successfully')
  expect((await demo.received('/supplier/', 'PUT'))[0]!.body).toMatchObject({ Cell: '+263772123456' })
})

test('a supplier is created, verified, edited, renamed and deleted', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/supplier-create')
  await field(page, 'Supplier / Company Name').fill('Kamwala')
  await typeOver(field(page, 'TPIN'), '1007788990')
  // From here on the keyboard alone moves between the fields. Tab after Verify has to reach the
  // contact number and the next Tab the address, which the Cell and Adr1 of the saved supplier
  // confirm further down.
  await button(page, 'Verify').focus()
  await page.keyboard.press('Tab')
  await type(page, '0977123456')
  await page.keyboard.press('Tab')
  await type(page, 'Plot 7, Kamwala')
  await choose(page, 'Currency', 'Dollar')
  await page.getByLabel('Vat Registered').check()
  // The supplier found has the TPIN that was just typed but a longer name, so the question has to
  // name the existing account and its code before a second one is made.
  await demo.behave({
    path: 'creditor/mulonga_cairo/search',
    reply: [{ SuppCode: 'S090', SupplierName: 'Kamwala Mills', Tpin: '1007788990', Symbol: '$' }],
    times: 2,
  })
  await button(page, 'SAVE').click()
  await expect(dialog(page, 'Created before?')).toContainText('Kamwala Mills (S090) has an account already')
  await button(page, "Don't Create").click()
  // Just one POST is refused. The form keeps its entries, so pressing Enter in the TPIN field
  // sends them again and succeeds.
  await demo.behave({ method: 'POST', path: '/supplier/', status: 400, reply: { message: 'Not today' }, times: 1 })
  await button(page, 'SAVE').click()
  await expect(page.getByText('Failed to create supplier')).toBeVisible()
  await expect(page.getByText('Not today')).toBeVisible()
  await page.keyboard.press('Escape')
  await field(page, 'TPIN').press('Enter')
  await expect(page.getByRole('alertdialog')).toContainText('Supplier Created Successfully')
  // The refused POST is recorded as well, so the last one is the supplier that was really created.
  const created = (await demo.received('/supplier/', 'POST')).at(-1)!.body
  expect(created).toMatchObject({
    Cell: '0977123456',
    Adr1: 'Plot 7, Kamwala',
    Terms: 0,
    currency: { Symbol: '$' },
    Vat_Reg: true,
    franchiseSupplier: false,
  })
  await button(page, 'OK').click()
  await button(page, /^Select Kamwala/).click()

  const edit = profile(page).getByRole('button', { name: 'Edit Profile' })
  await edit.click()
  // Cancelling has to throw the entry away: the form opened next starts from the saved supplier,
  // not from what was typed before.
  await field(page, 'Bank').fill('Typed and cancelled')
  await button(page, 'Cancel').click()
  await edit.click()
  await expect(field(page, 'Bank')).toHaveValue('')

  await page.getByLabel('Use ZRA Registry').check()
  // Ticking the registry turns the name into a search. Picking a name there also brings its TPIN,
  // which is then overwritten by hand to have something to verify.
  await page.getByRole('combobox', { name: 'Supplier / Business Name' }).last().fill('kafue road')
  await page.getByRole('option', { name: 'KAFUE ROAD MOTORS' }).click()
  await expect(field(page, 'TPIN')).toHaveValue('1005566778')
  await field(page, 'TPIN').fill('1007788990')
  await expect(page.getByLabel('VAT Registered')).toBeChecked()
  // The registry's answer names the taxpayer but lists no taxes. Verifying must therefore take
  // over the name and also clear the VAT box that was ticked until now, or the supplier would stay
  // registered for VAT by mistake.
  const withoutTaxes = { tpin: '1007788990', taxPayerName: 'KAMWALA TRADING' }
  await demo.behave({ path: 'AndroidLogin/TPIN', reply: withoutTaxes, times: 1 })
  await button(page, 'Verify').click()
  await expect(field(page, 'Supplier / Business Name')).toHaveValue('KAMWALA TRADING')
  await expect(page.getByLabel('VAT Registered')).not.toBeChecked()
  await field(page, 'Bank').fill('Luangwa Trust Bank')
  // One save meets a conflict. The second press has to send the same entries without the user
  // typing them again.
  await demo.behave({ method: 'PUT', path: '/supplier/', status: 409, reply: { message: 'Being edited' }, times: 1 })
  await button(page, 'Save Profile').click()
  await refused(page, 'Being edited')
  await button(page, 'Save Profile').click()
  await told(page, 'Supplier Updated Successfully')
  // The loop covers the refused save and the accepted one. VAT and Vat_Reg have to say the same,
  // and the currency chosen at creation must come along although nobody touched it here.
  for (const { body } of await demo.received('/supplier/', 'PUT'))
    expect(body).toMatchObject({ VAT: false, Vat_Reg: false, currency: { Symbol: '$' }, Bank: 'Luangwa Trust Bank' })

  await button(page, /^Select KAMWALA/).click()
  await edit.click()
  await button(page, 'Change Code').click()
  // Saving without a code is stopped with a hint, and the dialog stays open for the two tries that
  // follow.
  await button(page, 'Save').click()
  await expect(page.getByText('Please enter a new code')).toBeVisible()
  // S001 belongs to another supplier, so it is refused by name. The free code after it contains a
  // slash, which has to come through the renaming unchanged.
  await field(page, 'New code').fill('S001')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alertdialog')).toContainText('The code S001 is taken')
  await field(page, 'New code').fill('KAM/1')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('region', { name: 'Identity' })).toContainText('KAM/1')
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await page.goto('/supplier-update')
  await button(page, /^Delete KAMWALA/).click()
  await button(page, 'Delete').click()
  await told(page, 'Supplier Deleted Successfully')
})

test('a profile that somebody else changed meanwhile is edited as it is now', async ({ page, signIn, demo }) => {
  await signIn()
  await openSupplier(page, 'S012')
  // This answer is put in place after the page has loaded, so the page still shows the older
  // profile. The edit has to read the supplier again: the save then carries account number 7700,
  // which the user never typed, and the VAT flag '1' as true. Saving from the older copy would
  // undo the other person's change.
  const changed = { SuppCode: 'S012', SupplierName: 'Mkushi Growers', AccNumber: '7700', currency: 1, VAT: '1' }
  await demo.behave({ path: /creditor\/\w+\/S012$/, reply: changed })
  await profile(page).getByRole('button', { name: 'Edit Profile' }).click()
  await field(page, 'Bank').fill('Luangwa Trust Bank')
  await button(page, 'Save Profile').click()
  await told(page, 'Supplier Updated Successfully')
  expect((await demo.received('/supplier/', 'PUT'))[0]!.body).toMatchObject({ AccNumber: '7700', VAT: true })
})

test('a supplier who is owed money is archived only after a question', async ({ page, signIn, demo }) => {
  await signIn()
  await openSupplier(page, 'S012')
  await profile(page).getByRole('button', { name: 'Edit Profile' }).click()
  await page.getByLabel('Archive Supplier').click()
  await press(page, 'Save Profile')
  await expect(dialog(page, 'Archive it with an open balance?')).toContainText(/ is still owed K [\d,.]+\./)
  // Nothing may be sent while the question is open. Checked after the answer, this couldn't tell a
  // question asked in time from one asked too late.
  expect(await demo.received('/supplier/', 'PUT')).toEqual([])
  await press(page, 'Archive')
  await told(page, 'Supplier Updated Successfully')
  expect(await demo.received('/supplier/', 'PUT')).toMatchObject([{ body: { archived: true } }])
})

test('every board shows data, wide and narrow, and one that fails stops no other', async ({ page, signIn, demo }) => {
  const stages = {
    Procurement: ['GRVs', 'Purchase Orders', 'Other Invoices', 'Consignment Invoices', 'GRV Returns'],
    Settlements: ['Payments', 'Ledger', 'Documents'],
    Insights: ['Consignment Stats', 'Products Sold', 'Products Bought'],
  }
  await signIn()
  // Without the currencies the profile can be neither edited nor mailed, but it offers to try
  // again instead of taking the whole page down.
  await demo.behave({ path: 'currency/', breaks: true })
  await page.goto('/supplier-update?id=S012')
  await expect(profile(page).getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(profile(page).getByRole('button', { name: 'Edit Profile' })).toHaveCount(0)
  await expect(button(page, 'Email')).toBeDisabled()

  await demo.behave({ path: 'currency/', reply: [{ id: 1, Name: 'Kwacha', Symbol: 'K', Rate: 1, Base: true }] })
  // Two failures are planned because two requests are expected: one on opening the board and one
  // on applying the period. The poll below waits until both are used up, so that Retry gets a real
  // answer.
  await demo.behave({ path: '/payments', status: 500, times: 2 })
  await openSupplier(page, 'S012', 'payments')
  await button(page, 'Custom').click()
  // The period is wide enough to hold the demo's entries on whatever day the test runs.
  await page.getByLabel('Start Date').fill('2020-01-01')
  await page.getByLabel('End Date').fill('2098-12-31')
  await button(page, 'Apply').click()
  await expect.poll(async () => (await demo.received('/payments')).length).toBe(2)
  await expect(page.getByText('Time frame: Jan 1, 2020 to Dec 31, 2098')).toBeVisible()
  // A list that failed to load must not look like an empty one, which would suggest that the
  // supplier was never paid.
  await expect(page.getByText('No payments found.')).toBeHidden()
  await expect(button(page, /^Finalized GRVs \d+/)).toBeVisible()
  await button(page, 'Retry').click()

  for (const width of [1366, 390]) {
    await page.setViewportSize({ width, height: 800 })
    for (const [stage, boards] of Object.entries(stages)) {
      for (const board of boards) {
        await showBoard(page, stage, board)
        // The message names the board and the width, since a bare failure inside three nested
        // loops wouldn't tell which round it was.
        await expect(rows(page).first(), `${board} at ${width}`).toBeVisible()
      }
    }
    // At 390 pixels a wide table may scroll inside its own box, but the document as a whole must
    // not grow wider than the window.
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBeLessThanOrEqual(width)
  }

  // This comes after the loop because the filter hides every row. It is still there after a visit
  // to another board and back.
  await page.getByRole('searchbox', { name: 'Filter products bought...' }).fill('no such thing')
  await showBoard(page, 'Settlements', 'Ledger')
  await showBoard(page, 'Insights', 'Products Bought')
  await expect(page.getByRole('searchbox', { name: 'Filter products bought...' })).toHaveValue('no such thing')
})

test('a supplier is owed as much on the page as in the list', async ({ page, signIn, demo }) => {
  // The list sends the balance as text with a thousands separator. It has to be read as 1840.5; a
  // parser that stops at the comma would give 1.
  await demo.behave({ path: 'getSupplierBalances', reply: [{ id: 'S012', balance: '1,840.5' }] })
  await signIn()
  await openSupplier(page, 'S012')
  await expect.poll(() => owed(page)).toBe(1840.5)
})

test('a dollar supplier is paid directly, credited, and paid through petty cash', async ({ page, signIn, demo }) => {
  await signIn()
  // The first answer is on its way all the time.
  await demo.behave({ path: 'account-types', delay: 60_000, times: 1 })
  await openSupplier(page, 'S013', 'payments')
  // Later balances are compared with this one: 150 lower after the payment and the same again once
  // it is credited.
  const before = await owed(page)
  // Chosen at another supplier, it would hide the payment.
  await button(page, 'Last Month').click()
  await button(page, 'Standard Payment').click()
  // An amount of 0 is stopped in the form, as the empty list of requests below shows.
  await fillPayment(page, '0', 'Dollar Account')
  await button(page, 'Submit').click()
  expect(await demo.received('/SupplierPayment')).toEqual([])
  await typeOver(field(page, 'Payment Amount'), '150')
  // This refusal comes as success: false in the body, with no error status set, so the page has to
  // look into the answer before it reports a payment.
  await demo.behave({ path: '/SupplierPayment', reply: { success: false, message: 'The safe is closed' }, times: 1 })
  await button(page, 'Submit').click()
  await refused(page, 'The safe is closed')
  // The supplier is read again only after a delay of 1.5 seconds. The balance in the reopened form
  // is therefore checked once, without polling: it must have dropped by 150 before the service
  // confirms it. The poll further down then waits for the page to settle on the same sum.
  await demo.behave({ path: /creditor\/\w+\/S013$/, delay: 1500, times: 1 })
  await button(page, 'Submit').click()
  await told(page, 'Payment Successful')
  // The old balance would invite a second payment.
  await button(page, 'Standard Payment').click()
  expect(await owed(page)).toBeCloseTo(before - 150)
  await button(page, 'Close').click()
  // The payment refused before is in the list too, hence the last one. The amount travels as text,
  // and the time is sent with its seconds at 00.
  expect((await demo.received('/SupplierPayment')).at(-1)!.body).toMatchObject({
    SupID: 'S013',
    InclAmount: '150',
    date: expect.stringMatching(/^\S+ \d\d:\d\d:00$/),
  })
  await expect.poll(() => owed(page)).toBeCloseTo(before - 150)
  await expect(rows(page).filter({ hasText: 'On account' })).toContainText('$ 150')

  await button(page, /^Delete On account/).click()
  await button(page, 'Yes, delete it!').click()
  await told(page, 'Payment Credited Successfully')
  // Crediting has to restore the balance as well as remove the row.
  await expect.poll(() => owed(page)).toBeCloseTo(before)
  await expect(rows(page).filter({ hasText: 'On account' })).toHaveCount(0)

  await button(page, 'Mintova').click()
  await field(page, 'Username').fill('chanda')
  await page.getByLabel('Password').fill('wrong')
  // Each wrong entry leaves the user at the same step with the other fields kept, so only the
  // password, and later only the OTP, is typed again.
  await page.keyboard.press('Enter')
  await refused(page, 'Invalid credentials')
  await page.getByLabel('Password').fill('1234')
  await page.keyboard.press('Enter')
  await field(page, 'OTP Code').fill('000000')
  await page.keyboard.press('Enter')
  await refused(page, 'Invalid OTP')
  await field(page, 'OTP Code').fill('123456')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Mintova Supplier Payment Form')).toBeVisible()
  // The 150 paid through the other form must not be carried over into this one.
  await expect(field(page, 'Payment Amount')).toHaveValue('')
  await fillPayment(page, '10', 'Dollar Account')
  await button(page, 'Submit').click()
  await told(page, 'Payment Request Sent for Approval')
  const request = (await demo.received('expense-requests/create'))[0]!.body as Record<string, string>
  expect(request.accountType).toBe('AIRTEL_DEPOSIT')
  // The request asks for kwacha while the payload inside it keeps the dollars. At 26.4, the rate
  // expected for this supplier's voucher in another test, $ 10 comes to K 264; a request for the
  // bare 10 would fail here.
  expect(Number(request.amount)).toBeGreaterThan(200)
  expect(JSON.parse(request.expensepayload!)).toMatchObject({ InclAmount: '10' })
  // These are the refused payment and the accepted one. The petty cash request must not add a
  // third, since it waits for approval and pays nothing yet.
  expect(await demo.received('/SupplierPayment')).toHaveLength(2)
})

test('petty cash needs its right, and says when it falls back to paying at once', async ({ page, signIn, demo }) => {
  // This employee lacks the right to create expense requests, so the button ends in a message
  // instead of the login.
  await signIn({ employee: '104' })
  await openSupplier(page, 'S012', 'payments')
  await button(page, 'Mintova').click()
  await told(page, 'You do not have permission to create expense requests.')

  // When the link can't be checked, the ordinary form opens in its place. It has to say that the
  // money goes out without approval, and it keeps the payment date fixed for this employee.
  await demo.behave({ path: 'link-status', breaks: true })
  await button(page, 'Mintova').click()
  await expect(page.getByRole('dialog')).toContainText('Standard Supplier Payment Form')
  await expect(page.getByRole('dialog')).toContainText('without approval')
  await expect(page.getByLabel('Payment Date')).not.toBeEditable()
  await button(page, 'Close').click()

  await button(page, /^Delete Crates/).click()
  await expect(refusal(page, 'ledgerReturn')).toBeVisible()
  // The refusal has to come before the request, not as the service's answer to it.
  expect(await demo.received('returnSupplierPayment')).toEqual([])
})

test('invoices are recorded and credited, an order approved, an orphan voided', async ({ page, signIn, demo }) => {
  await signIn()
  await openSupplier(page, 'S012', 'invoices')
  const before = await owed(page)
  // Chosen at another supplier, it would hide what is entered now.
  await button(page, 'Last Month').click()
  await button(page, 'Create other invoice').click()
  // This press meets an empty form and the next one a form without its category. The check on
  // createOrder covers both.
  await button(page, 'Save changes').click()
  await field(page, 'Description').fill('Cold room rent')
  await typeOver(field(page, 'Total'), '900')
  await button(page, 'Save changes').click()
  expect(await demo.received('createOrder')).toEqual([])
  await choose(page, 'Expense Account / Category', /Rent/)
  // The proposed date is read from the field so that it can be put back in the same format after
  // the question about a future day.
  const today = await field(page, 'Date').inputValue()
  await field(page, 'Date').fill('2099-01-04')
  await button(page, 'Save changes').click()
  await press(dialog(page, 'Book it for a day to come?'), 'Cancel')
  await field(page, 'Date').fill(today)
  await button(page, 'Save changes').click()
  await told(page, 'Invoice Saved')
  // The invoice raises what is owed by its total of 900.
  await expect.poll(() => owed(page)).toBeCloseTo(before + 900)
  await expect(rows(page, 'Cold room rent')).toHaveCount(1)
  await button(page, 'Create other invoice').click()
  // The wording differs from the first invoice but the total of 900 is the same, which is enough
  // for the question, and it quotes the earlier description so that the clerk can compare.
  await field(page, 'Description').fill('Rent of the cold room')
  await typeOver(field(page, 'Total'), '900')
  await choose(page, 'Expense Account / Category', /Rent/)
  await button(page, 'Save changes').click()
  await expect(dialog(page, 'Entered before?')).toContainText('"Cold room rent"')
  await button(page, "Don't Send").click()
  // Declining leaves the form open with its entries, so it has to be closed before a row can be
  // reached.
  await dialog(page).getByRole('button', { name: 'Close', exact: true }).click()
  await button(page, 'Delete Cold room rent').click()
  await button(page, 'Yes, delete it!').click()
  await told(page, 'Expense Credited Successfully')
  await expect(rows(page).filter({ hasText: 'Cold room rent' })).toHaveCount(0)

  // A credit note for a wrong price brings no goods back.
  await button(page, 'Create other invoice').click()
  await field(page, 'Description').fill('Credit note CN-90')
  await typeOver(field(page, 'Total'), '-250.40')
  await choose(page, 'Expense Account / Category', /Rent/)
  await expect(dialog(page)).toContainText('250.4 less is owed')
  await button(page, 'Save changes').click()
  // The 900 was credited in between, so only the credit note counts: before + 900 - 900 - 250.4.
  await expect.poll(() => owed(page)).toBeCloseTo(before - 250.4)

  await showBoard(page, 'Procurement', 'Consignment Invoices')
  await button(page, 'Add Invoice').click()
  await field(page, 'Invoice Number').fill('MG-C500')
  await typeOver(field(page, 'Total'), '1200')
  await typeOver(field(page, 'Vat Charged'), '165.52')
  // The first try is refused by the service. The second has to send the same total and VAT, which
  // is why two equal requests are expected below.
  await demo.behave({ path: 'recordConsignmentInvoice', status: 400, reply: { message: 'Entered before' }, times: 1 })
  await button(page, 'Save changes').click()
  await button(page, 'Create').click()
  await refused(page, 'Entered before')
  await button(page, 'Save changes').click()
  await button(page, 'Create').click()
  await expect(page.getByRole('alertdialog')).toContainText('Invoice created successfully!')
  await button(page, 'OK').click()
  await expect(rows(page).filter({ hasText: 'MG-C500' })).toContainText('1,200')
  const charged = { body: { total: '1200', vatCharged: '165.52', user: 'Chanda' } }
  expect(await demo.received('recordConsignmentInvoice')).toMatchObject([charged, charged])

  await showBoard(page, 'Procurement', 'Purchase Orders')
  // The row is found by its description and not by its status, so the same locator still matches
  // once NOT APPROVED has gone.
  const order = rows(page).filter({ hasText: 'Weekend produce' })
  await order.getByRole('checkbox').check()
  await button(page, 'Approve Selected').click()
  await button(page, 'Approve').click()
  await told(page, 'Selected purchase orders approved successfully')
  await expect(order).not.toContainText('NOT APPROVED')
  await button(page, 'Edit Weekend produce').click()
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Pay' })).toBeVisible()

  await openSupplier(page, 'S001', 'ledger')
  await expect(page.getByText('1 orphan')).toBeVisible()
  // The filter matches the words across several columns, here the orphan mark and the amount with
  // its currency and both decimals, although the Debit column shows K 1,250 without them.
  await page.getByRole('searchbox', { name: 'Filter ledger entries...' }).fill('orphan K 1,250.00')
  // The wait starts before the click, or a quick download could be missed.
  const exported = page.waitForEvent('download')
  await button(page, 'Export').click()
  const [headings, ...entries] = (await readFile(await (await exported).path(), 'utf8')).split('\r\n')
  expect(headings).toContain('Date,Type,Reason,Amount,Debit,Credit')
  // It isn't the latest one at every hour of the day.
  expect(entries.find((entry) => entry.includes('Payment 5512'))).toMatch(/,1250,1250,$/)
  await expect(rows(page).locator('[data-column=Debit]')).toHaveText('K 1,250')
  await button(page, /^Void Entry/).click()
  await expect(page.getByRole('alertdialog')).toContainText('This will void "Payment 5512, entered twice" for K 1,250.')
  await button(page, 'Yes, void it!').click()
  await told(page, 'Ledger entry voided successfully')
  await expect(page.getByText('1 orphan')).toBeHidden()
})

test('a bill on account has VAT if its supplier is registered for it', async ({ page, signIn, demo }) => {
  await signIn()
  await openSupplier(page, 'S012', 'invoices')
  await button(page, 'Create other invoice').click()
  // The box follows the supplier: it starts unticked for S012. For S015 nobody touches it, and yet
  // the order goes out with hasVat set to true.
  await expect(page.getByLabel('Expense has VAT')).not.toBeChecked()

  await openSupplier(page, 'S015', 'invoices')
  await button(page, 'Create other invoice').click()
  await field(page, 'Description').fill('Lamination sheets')
  await typeOver(field(page, 'Total'), '348')
  await choose(page, 'Expense Account / Category', /Packaging/)
  await button(page, 'Save changes').click()
  await told(page, 'Invoice Saved')
  expect((await demo.received('createOrder'))[0]).toMatchObject({ body: { total: '348', hasVat: true } })
})

test('a consignment invoice that was entered weeks ago, or has more VAT than money, is not taken unasked', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openSupplier(page, 'S012', 'consignmentInvoice')
  await button(page, 'Add Invoice').click()
  // The number is typed in small letters on purpose. It has to be recognised as the MG-C413
  // entered earlier, which the question then quotes.
  await field(page, 'Invoice Number').fill('mg-c413')
  await typeOver(field(page, 'Total'), '160')
  // Total and VAT are swapped here, 160 with a VAT of 1160, which is refused before the search for
  // an earlier invoice matters.
  await typeOver(field(page, 'Vat Charged'), '1160')
  await button(page, 'Save changes').click()
  await refused(page, 'The VAT is more than the total.')
  await typeOver(field(page, 'Total'), '1160')
  await typeOver(field(page, 'Vat Charged'), '160')
  await button(page, 'Save changes').click()
  await expect(page.getByRole('alertdialog', { name: 'Entered before?' })).toContainText('Invoice MG-C413 over K ')
  await button(page, 'Cancel').click()
  expect(await demo.received('recordConsignmentInvoice')).toEqual([])

  // A credit sets a mistyped one right.
  await typeOver(field(page, 'Invoice Number'), 'CN-9')
  // The VAT is still 160 from before, so the signs disagree. Only when it is -160 as well does the
  // form take the entry for a credit.
  await typeOver(field(page, 'Total'), '-1160')
  await button(page, 'Save changes').click()
  await refused(page, 'The total and its VAT are both above 0 or, in a credit, both below.')
  await typeOver(field(page, 'Vat Charged'), '-160')
  await button(page, 'Save changes').click()
  await expect(page.getByRole('alertdialog')).toContainText('K 1,160 less is owed to the supplier')
  await button(page, 'Create').click()
  await expect(page.getByText('Invoice created successfully!')).toBeVisible()
  // Exactly one request is expected, which shows that the refused and cancelled tries before it
  // never reached the service.
  expect(await demo.received('recordConsignmentInvoice')).toMatchObject([
    { body: { total: '-1160', vatCharged: '-160' } },
  ])
})

test("vouchers are paid, returned and resumed, but not another store's", async ({ page, signIn, demo }) => {
  await signIn()
  await openSupplier(page, 'S012')
  // The row is looked up by its invoice number at each use, so it can still be used after going
  // back to the page.
  const delivery = rows(page).filter({ hasText: 'MG-2210' })
  await delivery.getByRole('button', { name: /^Return/ }).click()
  await expect(page).toHaveURL(/stock-receive-items.*isRefund=true/)
  // "Back" waits until the lines of the voucher are there.
  await expect(rows(page).first()).toBeVisible()
  await page.goBack()
  await delivery.getByRole('button', { name: /^Pay/ }).click()
  await button(page, 'Yes').click()
  await choose(page, 'Payment Method', 'Bank Account')
  await button(page, 'Make Payment').click()
  await expect(page).toHaveURL(/stock-received-supplier/)

  // The supplier is paid in dollars and the voucher carries a rate of 20. The payment further down
  // is expected at 26.4 instead.
  const voucher = { InvNum: 'X', Date: '2026-01-05 09:00:00', Amount: 5, processed: 1 }
  // Dollars are paid at their present rate, not at that of the delivery.
  // The list is read for the board and for what waits outside its period.
  await demo.behave({ path: /creditor\/.*\/grvs/, times: 2, reply: [{ ...voucher, GrvNum: 8, rate: 20 }] })
  await demo.behave({ path: /GRV\/\w+\/8$/, reply: { invoiceNumber: 'X', items: [] } })
  await demo.behave({ path: 'makeGRVPayment', reply: '' })
  await openSupplier(page, 'S013')
  await button(page, /^Pay /).click()
  await button(page, 'Yes').click()
  await choose(page, 'Payment Method', 'Dollar Account')
  await button(page, 'Make Payment').click()
  await expect(page).toHaveURL(/stock-received-supplier/)
  expect((await demo.received('makeGRVPayment')).at(-1)!.body).toMatchObject({ grvNumber: 8, rate: 26.4 })

  // The same voucher now belongs to another store. It can be looked at but neither paid nor
  // returned from here.
  await demo.behave({
    path: /creditor\/.*\/grvs/,
    times: 1,
    reply: [{ ...voucher, GrvNum: 7, storeName: 'Kabwata', storeDB: 'mulonga_kabwata' }],
  })
  await openSupplier(page, 'S014')
  await expect(rows(page)).toContainText('Kabwata - #7')
  await expect(rows(page).getByRole('button', { name: /^(Pay|Return)/ })).toHaveCount(0)
  await button(page, /^Documents Kabwata/).click()
  // The documents have to be asked for under the other store's name. Asked for under the current
  // one, number 7 could be a different voucher.
  await expect.poll(() => demo.received('attachments/mulonga_kabwata/suppliers/S014/grvs/7')).toHaveLength(1)

  const row = { Reason: 'Rent', description: 'Rent', Date: voucher.Date, created: voucher.Date, Inclusive: 5, Total: 5 }
  const theirs = { storeName: 'Kabwata', storeDB: 'mulonga_kabwata' }
  // Each pair holds the end of the request's path and the name by which the board is opened, which
  // differ for the other invoices.
  for (const [list, board] of [
    ['payments', 'payments'],
    ['otherInvoices', 'invoices'],
  ] as const) {
    // Of two rows that are otherwise alike, only the second is marked as another store's. Both are
    // shown, but just one Delete button may remain.
    const reply = [
      { id: 1, orderNum: 1 },
      { id: 2, orderNum: 2, ...theirs },
    ].map((other) => ({ ...row, ...other }))
    await demo.behave({ path: `/${list}`, times: 1, reply })
    await openSupplier(page, 'S014', board)
    await expect(rows(page)).toHaveCount(2)
    await expect(button(page, /^Delete/)).toHaveCount(1)
  }

  await showBoard(page, 'Procurement', 'GRVs')
  await button(page, 'Last 7 Days').click()
  await button(page, /^Pending GRVs/).click()
  await button(page, /^Edit .*#\d+/).click()
  await expect(page).toHaveURL(/resume-saved-grv/)
})

test('on the 1st of a month, the open order and the saved delivery of the last one are found', async ({
  page,
  signIn,
}) => {
  await signIn()
  const today = new Date()
  // What the demo dates to the present month then lies in the previous one. In December the month
  // index becomes 12, which Date turns into January of the next year. The clock is set before the
  // supplier is opened, so that its default period already starts on the new day.
  await page.clock.setFixedTime(new Date(today.getFullYear(), today.getMonth() + 1, 1, 8))
  const hint = page.getByRole('status').filter({ hasText: '1 more waiting from the month before' })
  await openSupplier(page, 'S013')
  await hint.getByRole('button', { name: 'Show All' }).click()
  await expect(rows(page).getByRole('button', { name: /^Edit/ })).toHaveCount(1)
  await expect(hint).toHaveCount(0)

  await openSupplier(page, 'S012', 'purchase-orders')
  // An order from last month is outside today's period, so the board is empty. The hint has to
  // stand beside the empty list, or the open order would be forgotten.
  await button(page, 'Today').click()
  await expect(page.getByText('No purchase orders found.')).toBeVisible()
  await hint.getByRole('button', { name: 'Show All' }).click()
  await expect(rows(page).getByText('NOT APPROVED')).toBeVisible()
  // Once everything is shown nothing is waiting outside the period, so the hint has to go.
  await expect(hint).toHaveCount(0)
})

test('a payment leaves an account in its own currency, and no more than is owed, unless the user wants it so', async ({
  page,
  signIn,
  demo,
}) => {
  // Main Safe is last in the list, yet it is the one proposed, because the currency of the account
  // decides and not its position.
  await demo.behave({ path: 'getAllPaymentSafes', reply: ['Rand Safe', 'Dollar Safe', 'Main Safe'] })
  await signIn()
  await openSupplier(page, 'S012')
  await button(page, /^Pay /).first().click()
  await button(page, 'Yes').click()
  await expect(page.getByRole('combobox', { name: 'Payment Method' })).toHaveValue('Main Safe')
  await choose(page, 'Payment Method', 'Rand Safe')
  // The warning gives the amount in both currencies, and it disappears as soon as an account in
  // kwacha is chosen.
  await expect(dialog(page)).toContainText(
    /Rand Safe is not an account in K, but the amount is\. K [\d,.]+ = R [\d,.]+ at today's rate\./,
  )
  await choose(page, 'Payment Method', 'Main Safe')
  await expect(dialog(page)).not.toContainText('is not an account in')
  await button(page, 'Make Payment').click()
  await expect(page).toHaveURL(/stock-received-supplier/)
  expect(await demo.received('makeGRVPayment')).toMatchObject([{ body: { PaidFrom: 'Main Safe', User: 'Chanda' } }])

  await openSupplier(page, 'S013', 'payments')
  await button(page, 'Standard Payment').click()
  // This is more than the supplier is owed, so submitting asks first. The currency warning alone
  // doesn't stop the payment.
  await fillPayment(page, '39391.5', 'Rand Safe')
  await expect(dialog(page)).toContainText('Rand Safe is not an account in $, but')
  await button(page, 'Submit').click()
  await expect(dialog(page, 'Pay more than is owed?')).toContainText('$ 39,391.5 is')
  await button(page, 'Cancel').click()
  await typeOver(field(page, 'Payment Amount'), '100')
  await choose(page, 'Payment Method', 'Dollar Safe')
  await button(page, 'Submit').click()
  await told(page, 'Payment Successful')
  // Only the payment of 100 was sent; the larger one ended at the question.
  expect(await demo.received('/SupplierPayment')).toMatchObject([{ body: { PaidFrom: 'Dollar Safe' } }])
})

test('an account that can pay is proposed, and one question asked before another is overdrawn', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openSupplier(page, 'S013')
  await button(page, /^Pay /).first().click()
  await button(page, 'Yes').click()
  const payment = dialog(page, 'Make GRV Payment')
  const safe = payment.getByRole('combobox', { name: 'Payment Method' })
  // The dollar safe is empty.
  await expect(safe).toHaveValue('Dollar Account')
  // The sum is too high in two ways: it exceeds what is left to pay and what Petty Cash holds.
  // Both reasons have to stand in a single question, so that the user answers once.
  await typeOver(field(page, 'Payment Amount'), '99999')
  await choose(page, 'Payment Method', 'Petty Cash')
  await button(page, 'Make Payment').click()
  const question = dialog(page, 'Pay more than is owed?')
  await expect(question).toContainText(
    /more than is still to be paid\.\s*Petty Cash holds K [\d,.]+, and \$ 99,999 would leave it/,
  )
  await press(question, 'Cancel')
  expect(await demo.received('makeGRVPayment')).toEqual([])
})

test('dollars are compared with what a safe holds in kwacha', async ({ page, signIn, demo }) => {
  // The safe holds K 28,055. At a rate of 26.4, $ 1,500 is K 39,600 and too much, while $ 1,000 is
  // K 26,400 and fits. Comparing the bare numbers would let both through, as 1,500 is less than
  // 28,055.
  const mainSafe = { id: 1, ChartName: 'Main Safe', Balance: 28055, symbol: 'K', Currency: 'Kwacha' }
  await demo.behave({ path: 'getSafeByType', reply: [mainSafe] })
  // With 5000 owed, neither amount is an overpayment, so the question can only be about the safe.
  await demo.behave({ path: 'getSupplierBalances', reply: [{ id: 'S013', balance: 5000 }] })
  await signIn()
  await openSupplier(page, 'S013', 'payments')
  await button(page, 'Standard Payment').click()
  await fillPayment(page, '1500', 'Main Safe')
  await button(page, 'Submit').click()
  await expect(dialog(page, 'Pay more than there is?')).toContainText(
    'Main Safe holds K 28,055, and $ 1,500 would leave it.',
  )
  await press(dialog(page), 'Cancel')
  await typeOver(field(page, 'Payment Amount'), '1000')
  await button(page, 'Submit').click()
  await told(page, 'Payment Successful')
})

test('what a colleague has paid this morning is paid again only on purpose, another sum unasked', async ({
  page,
  signIn,
  demo,
  context,
}) => {
  await signIn()
  // The form is filled in but not submitted, so that two of them can stand open side by side.
  const pay = async (device: Page) => {
    await openSupplier(device, 'S002')
    await button(device, 'Standard Payment').click()
    await fillPayment(device, '1000', 'Bank Account')
  }
  await pay(page)
  // A second page in the same context shares the sign-in. Its payment is made after the first page
  // has opened its form, so the first page can learn of it only by asking the service again on
  // submitting.
  const colleague = await context.newPage()
  await pay(colleague)
  await button(colleague, 'Submit').click()
  await told(colleague, 'Payment Successful')

  await button(page, 'Submit').click()
  await expect(dialog(page, 'Paid before?')).toContainText('K 1,000 was booked as "INV-77, On account" already')
  await button(page, "Don't Send").click()
  // A different sum is a payment of its own and goes through without a question. Together with the
  // colleague's it makes the two requests expected below.
  await typeOver(field(page, 'Payment Amount'), '250')
  await button(page, 'Submit').click()
  await told(page, 'Payment Successful')
  expect(await demo.received('/SupplierPayment')).toHaveLength(2)
})

test('a part of an invoice that is entered a second time is asked about', async ({ page, signIn, demo }) => {
  await signIn()
  await openSupplier(page, 'S001')
  // The same payment is entered twice with the invoice number written as INV99363 and then as
  // 99363. The letters in front must not hide the repeat.
  for (const isRepeated of [false, true]) {
    await button(page, 'Standard Payment').click()
    await fillPayment(page, '1250.55', 'Bank Account')
    // The next clerk reads it off the paper.
    await typeOver(field(page, 'Invoice No.'), isRepeated ? '99363' : 'INV99363')
    // The question about a future day is tried in the first round only. Cancelling keeps the form,
    // and the day read from the field before is put back so that the payment is booked normally.
    if (!isRepeated) {
      const today = await field(page, 'Payment Date').inputValue()
      await field(page, 'Payment Date').fill('2099-01-04T10:00')
      await button(page, 'Submit').click()
      await expect(dialog(page, 'Book it for a day to come?')).toContainText('4 Jan 2099')
      await press(dialog(page), 'Cancel')
      await field(page, 'Payment Date').fill(today)
    }
    await button(page, 'Submit').click()
    if (isRepeated) await button(dialog(page, 'Paid before?'), "Don't Send").click()
    else await told(page, 'Payment Successful')
  }
  // The repeat was declined, so the service has seen one payment.
  expect(await demo.received('/SupplierPayment')).toHaveLength(1)
})

test('a slip is attached and previewed, and the statement printed and mailed', async ({ page, signIn, demo }) => {
  const dot = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg=='
  // The same bytes are offered first as a text file and then as an image, so only the name and the
  // type can decide whether they are refused.
  const buffer = Buffer.from(dot, 'base64')
  await signIn()
  await openSupplier(page, 'S012', 'payments')
  await button(page, /^Documents Crates/).click()
  await expect(page.getByText('No attachments found for this context.')).toBeVisible()
  await page.locator('input[type=file]').setInputFiles({ name: 'slip.txt', mimeType: 'text/plain', buffer })
  await expect(page.getByText('This file type is not allowed for upload.')).toBeVisible()
  await expect(button(page, 'Upload')).toBeDisabled()
  await page.locator('input[type=file]').setInputFiles({ name: 'slip.png', mimeType: 'image/png', buffer })
  await expect(page.getByAltText('Selected file preview')).toBeVisible()
  await field(page, 'Description (Optional)').fill('Bank slip')
  // The first upload is refused. The chosen file and its description have to stay for the tries
  // that follow.
  await demo.behave({ method: 'POST', path: '/upload', status: 400, reply: { message: 'Storage is full' }, times: 1 })
  await button(page, 'Upload').click()
  await expect(page.getByText('Storage is full')).toBeVisible()
  await page.keyboard.press('Escape')
  // Both a switch to other documents and a link out of the page would lose the slip, so each has
  // to ask. Stay leaves everything as it was, ready for the next way out.
  for (const leave of [button(page, 'Load Profile Documents'), page.getByRole('link', { name: 'Dashboard' })]) {
    await leave.click()
    await expect(dialog(page, 'Leave without uploading?')).toBeVisible()
    await button(page, 'Stay').click()
  }
  // The profile fails to load while the slip is still waiting. The error must not take the upload
  // form with it, or the description typed there would be lost.
  await demo.behave({ path: /\/creditor\/[^/]+\/S012$/, status: 500, times: 1 })
  await button(page, 'Last 7 Days').click()
  await expect(button(page, 'Retry')).toBeVisible()
  await expect(field(page, 'Description (Optional)')).toHaveValue('Bank slip')
  await button(page, 'Upload').click()
  await told(page, 'Attachment uploaded successfully.')
  await expect(rows(page)).toContainText('Bank slip')
  await button(page, 'Preview slip.png').click()
  // An image that failed to load has a natural width of 0, so this proves that the preview shows
  // the file and not just its frame.
  await expect(page.getByAltText('Attachment preview')).toHaveJSProperty('naturalWidth', 1)
  await button(page, 'Load Profile Documents').click()
  await expect(rows(page).first()).toContainText('.pdf')
  // The preview belongs to the documents shown before and must not stay beside another list.
  await expect(page.getByAltText('Attachment preview')).toHaveCount(0)

  // The statement opens in a window of its own, and waiting for it has to begin before the click.
  const printed = page.waitForEvent('popup')
  await button(page, 'Print').click()
  await expect((await printed).getByRole('heading')).toHaveText('Ledger of Mkushi Growers')

  await button(page, 'Email').click()
  await expect(field(page, 'Email 1')).toHaveValue('orders@mkushigrowers.example')
  await demo.behave({ path: 'sendEmailDocument', status: 400, reply: { message: 'Mailbox is full' }, times: 1 })
  await button(page, 'Submit').click()
  await refused(page, 'Mailbox is full')
  await button(page, 'Submit').click()
  await told(page, 'Email(s) Send Successfully')
  // The refused mail is recorded first, so the last one counts. It names the supplier by the
  // number 12 and not by the code S012.
  expect((await demo.received('sendEmailDocument')).at(-1)!.body).toMatchObject({
    id: 12,
    documentType: 'supplierStatement',
  })
})

test('the workbook of suppliers, which ignores the search, says that it ends at the limit', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/supplier-search')
  // The search leaves one row on the page, but the workbook is made from the whole list up to the
  // limit. The message therefore speaks of 3 suppliers and warns that there may be more.
  await typeOver(field(page, 'Limit'), '3')
  await typeOver(field(page, 'Supplier Name'), 'Zambezi')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(1)
  await button(page, 'Excel').click()
  await told(page, 'Only the first 3 are in the file')
})
