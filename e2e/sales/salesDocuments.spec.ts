/*
 * Drives the pages for invoices, refunds, delivery notes and quotes in a browser, and checks both
 * what the user sees and what the app sent. Each test signs in, and where it needs a certain
 * answer it tells the demo with `behave` before the step that fetches it. `demo.received` then
 * gives the requests for a path, so a test can prove what was sent, how often, or that nothing
 * was. Documents open in pages of their own, which `opened` reads and closes. Locators are looked
 * up anew at each use, so one constant serves across searches and reloads.
 */
import { loseAnswer } from '../areaSteps/cashBook.ts'
import { authorize, button, choose, dialog, figureIn, press, refusal, rows, scan, told, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The same value is given to `authorize` and typed into the password field when a whole invoice is
 * credited.
 */
const supervisor = '2345'

/** Takes the step, and answers the document that it opened. */
async function opened(page: Page, step: () => Promise<unknown>): Promise<string> {
  // The wait for the new page starts before the step runs. Awaiting the step first could miss a
  // document that opens at once, and the wait would then run into its timeout.
  const [document] = await Promise.all([page.context().waitForEvent('page'), step()])
  const text = await document.locator('body').innerText()
  await document.close()
  return text
}

/** Opens the invoice search and answers the newest invoice's number: that of the burgers with extra cheese. */
async function newestInvoice(page: Page, authorizedBy?: string): Promise<string> {
  // Leaves the page on the search, so the caller can go on with the rows. Pass `authorizedBy` only
  // for an employee who is asked for a supervisor there, because `authorize` is skipped without
  // it.
  await page.goto('/view-invoices')
  if (authorizedBy) await authorize(page, authorizedBy)
  // Takes the first run of five digits in the top row. Without a match `exec` answers null and the
  // test stops here with an error.
  return /\d{5}/.exec(await rows(page).first().innerText())![0]
}

test('an invoice is found, reprinted, e-mailed and credited under a supervisor', async ({ page, signIn, demo }) => {
  await signIn({ employee: '104' })
  const number = await newestInvoice(page, supervisor)
  await page.getByRole('textbox', { name: 'Invoice No.', exact: true }).fill(number)
  await page.keyboard.press('Enter')
  await expect(page.getByText('Invoices (1 Found)')).toBeVisible()

  // Only one search fails. The row found before has to stay in sight meanwhile, and the press on
  // "Retry" gets a normal answer, which takes the button away.
  await demo.behave({ path: 'searchSales', status: 503, times: 1 })
  await button(page, 'Search Invoices').click()
  await expect(rows(page)).toHaveCount(1)
  await button(page, 'Retry').click()
  await expect(button(page, 'Retry')).toBeHidden()

  await button(page, `View Invoice ${number}`).click()
  expect(await opened(page, () => button(page, 'Reprint Invoice (Duplicate)').click())).toContain('(duplicate)')
  await button(page, 'Email Invoice').click()
  await page.getByRole('textbox', { name: 'Email 1' }).fill('accounts@example.com')
  await button(page, 'Send Email').click()
  await expect(page.getByText('Email(s) Send Successfully')).toBeVisible()
  expect((await demo.received('sendEmailDocument'))[0]!.body).toMatchObject({ id: number, documentType: 'invoice' })
  // It waits for the next recipient. A second press sends it to nobody twice.
  await expect(page.getByRole('textbox', { name: 'Email 1' })).toHaveValue('')
  await button(page, 'Send Email').click()
  // Two windows lie on top of each other by now, each with its own "Close", so each is closed by
  // its title, the upper one first.
  await dialog(page, `Send Invoice #${number}`).getByText('Close').click()
  // The second press on "Send Email" met an empty address field, so the count must still be one.
  expect(await demo.received('sendEmailDocument')).toHaveLength(1)
  await dialog(page, `Invoice #${number}`).getByText('Close').click()

  await button(page, `Refund Invoice ${number}`).click()
  await button(page, 'Credit Entire Invoice').click()
  await page.getByLabel('Password', { exact: true }).fill(supervisor)
  // The password is typed but not yet confirmed: until "Authorize" is pressed no credit may go
  // out.
  expect(await demo.received('creditEntire')).toEqual([])
  expect(await opened(page, () => button(page, 'Authorize').click())).toContain('Credit note')
  // The list is still narrowed to the one invoice. With several rows this check would fail, as a
  // single text is compared with a single element.
  await expect(rows(page)).toContainText('Refunded by:')
})

test('half a line with its options is refunded, and the credit note opens', async ({ page, signIn, demo }) => {
  await signIn()
  const number = await newestInvoice(page)
  await button(page, `Refund Invoice ${number}`).click()
  await button(page, 'Refund Selected Items').click()

  const quantity = page.getByRole('textbox', { name: 'Refund quantity for Beef Burger' })
  await typeOver(quantity, '2')
  await expect(page.getByRole('checkbox', { name: 'Beef Burger' }), 'a typed quantity means its line').toBeChecked()
  // 5 is more than the 2 that were sold. Leaving the field puts 2 back, whereas the typing itself
  // isn't interrupted.
  await typeOver(quantity, '5')
  await quantity.blur()
  await expect(quantity).toHaveValue('2')
  // From 0, one step up gives 1, which is half of the line of 2.
  await typeOver(quantity, '0')
  await button(page, 'Increase quantity for Beef Burger').click()
  await expect(page.getByText('Extra Cheese 1 × K 6')).toBeVisible()
  // A quantity alone is not enough: the button stays disabled until a reason is chosen.
  await expect(button(page, 'Process Refund')).toBeDisabled()
  const reason = page.getByRole('combobox', { name: 'Refund Reason' })
  // Part of the reason's text and the line end are enough to choose "03 Damaged".
  await typeOver(reason, 'dam\n')
  await expect(reason).toHaveValue('03 Damaged')
  // This time the button is pressed while the text is still in the field. The refund must stop,
  // put the focus back there and keep the text as typed, so that the user sees what was refused.
  await typeOver(quantity, '1,000')
  await button(page, 'Process Refund').click()
  await expect(quantity).toBeFocused()
  await expect(quantity).toHaveValue('1,000')
  await typeOver(quantity, '1')
  // "Cancel" asks first, since something was entered. "Stay" has to keep the quantity and the
  // reason, because the refund below is made with them.
  await button(page, 'Cancel').click()
  await button(page, 'Stay').click()

  const creditNote = await opened(page, () => button(page, 'Process Refund').click())
  // One burger at 55 and half of the K 6 for cheese, which is 3, make 58. `[^]*` also matches line
  // breaks, so the heading and the line may stand far apart.
  expect(creditNote).toMatch(/Credit note[^]*Beef Burger\s+-1\s+55\s+-58/)
  // The same 58 is sent split up: 50 before VAT and 8 of VAT.
  expect((await demo.received('/mobile')).at(-1)!.body).toMatchObject({ total: 58, vat: 8, subTotal: 50 })
  await expect(page.getByText('Refund (Credit Note)').first()).toBeVisible()

  // What went back isn't offered again.
  await button(page, `Refund Invoice ${number}`).click()
  await expect(page.getByRole('alert')).toContainText(/credited before, by \d+/)
  await expect(page.getByText('Returned before: 1 of 2')).toBeVisible()
  // Of 2 sold 1 went back, so ticking everything fills in the 1 that is left, and it can't be
  // raised any further.
  await page.getByLabel('Select All').check()
  await expect(quantity).toHaveValue('1')
  await expect(button(page, 'Increase quantity for Beef Burger')).toBeDisabled()
})

test('after a refund whose answer was lost, other lines of the invoice are refunded unasked', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/invoice-refund/10003')
  const quantities = page.getByRole('textbox', { name: /^Refund quantity/ })
  await typeOver(quantities.first(), '1')
  await choose(page, 'Refund Reason', '03 Damaged')
  // The refund reaches the demo, but its answer doesn't reach the page. The two requests counted
  // at the end include this one.
  await loseAnswer(page, '**/mobile?*', () => press(page, 'Process Refund'))
  // The page finds out by itself that the first line was credited. Only after this does the test
  // go on, so the second refund starts from the corrected quantities.
  await expect(page.getByText(/credited before, by \d+/)).toBeVisible()

  await typeOver(quantities.last(), '1')
  await press(page, 'Process Refund')
  await told(page, 'Refund processed successfully')
  // A different line can't be a repeat of the lost refund, so the question whether it may have
  // been saved must not come up.
  await expect(page.getByText('may have been saved')).toBeHidden()
  expect(await demo.received('/mobile')).toHaveLength(2)
})

test('a store without smart invoicing sees its own invoices', async ({ page, signIn, demo }) => {
  await signIn()
  await demo.behave({ path: 'checkSmartInvoicing', reply: false })
  await page.goto('/view-invoices')
  await expect(page.getByText('Invoices (10 Found)')).toBeVisible()
  // This looks at the first search that was sent, so the null has to be there from the start and
  // not only after a filter was changed.
  expect((await demo.received('searchSales'))[0]!.body).toMatchObject({ isSmartInvoice: null })
})

test('a supervisor allows a refund once, and again after a reload or "Back"', async ({ page, signIn }) => {
  await signIn({ employee: '104' })
  await newestInvoice(page, supervisor)
  await rows(page)
    .first()
    .getByRole('button', { name: /^Refund/ })
    .click()
  await button(page, 'Refund Selected Items').click()
  // The permission given for the invoice search doesn't cover the refund: the supervisor is asked
  // again here.
  await authorize(page, supervisor)
  await expect(page.getByRole('checkbox', { name: 'Beef Burger' })).toBeVisible()
  // One permission is enough for a visit, so no second question may follow it.
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  // The permission ends with the visit. Coming back with "Forward" and reloading each have to ask
  // anew, or whoever finds the browser later could refund on an old permission.
  await page.goBack()
  await expect(page.getByRole('heading', { name: 'View Invoices' })).toBeVisible()
  await page.goForward()
  await authorize(page, supervisor)
  await expect(page.getByRole('checkbox', { name: 'Beef Burger' })).toBeVisible()
  await page.reload()
  await authorize(page, supervisor)
  await expect(refusal(page, 'Refund')).toBeVisible()
})

test('a refused quantity far up a long invoice stops the refund', async ({ page, signIn, demo }) => {
  await signIn()
  // 300 lines of 4 at K 2 make K 2,400, and they are long enough to push the first line far out of
  // sight.
  const items = Array.from({ length: 300 }, (_, index) => ({
    Plu: `L${index}`,
    Description: `Line ${index}`,
    Qty: 4,
    Unit: 2,
  }))
  await demo.behave({ path: 'getInvNum', reply: { InvNum: 'BIG', items } })
  await page.goto('/invoice-refund/BIG')
  await page.getByLabel('Select All').check()
  await choose(page, 'Refund Reason', '03 Damaged')
  const first = page.getByRole('textbox', { name: 'Refund quantity for Line 0' })
  await typeOver(first, '1.2.5')
  // Working on the last line moves the focus and the view away from the refused quantity, which is
  // what makes the return to it below worth checking.
  await button(page, 'Decrease quantity for Line 299').click()
  // 2,400 less one piece at 2 is 2,398. The first line still counts with its 4, so the total gives
  // no hint that its text is refused.
  await expect(page.getByText('Refund Total K 2,398')).toBeVisible()
  await press(page, 'Process Refund')
  await expect(first).toBeFocused()
  // The focus alone wouldn't help the user if the field stayed outside the window, so its place is
  // checked too.
  await expect(first).toBeInViewport()
  expect(await demo.received('/mobile')).toEqual([])
})

test('a ticked line never stays out of a refund unseen', async ({ page, signIn, demo }) => {
  await signIn()
  const items = ['Tea', 'Sugar'].map((name) => ({ Plu: name, Description: name, Qty: 4, Unit: 2 }))
  await demo.behave({ path: 'getInvNum', reply: { InvNum: 'TWO', items } })
  await page.goto('/invoice-refund/TWO')
  // Ticking everything and unticking it again leaves Tea without a quantity. When Tea is then
  // ticked alone, it is a chosen line with nothing to give back, which is the case under test.
  await page.getByLabel('Select All').check()
  await page.getByLabel('Select All').uncheck()
  const tea = page.getByRole('checkbox', { name: 'Tea' })
  await tea.check()
  // Sugar has a valid quantity, so the refund could go through without Tea. It has to stop and
  // name Tea instead of dropping it silently.
  await typeOver(page.getByRole('textbox', { name: 'Refund quantity for Sugar' }), '2')
  await choose(page, 'Refund Reason', '03 Damaged')
  await press(page, 'Process Refund')
  await expect(page.getByText('Enter how much of Tea comes back, or untick it.')).toBeVisible()
  expect(await demo.received('/mobile')).toEqual([])

  const quantity = page.getByRole('textbox', { name: 'Refund quantity for Tea' })
  await typeOver(quantity, '3')
  // 3 of Tea and 2 of Sugar at K 2 each: 6 and 4 make 10.
  await expect(page.getByText('Refund Total K 10')).toBeVisible()
  // Before a refund is sent, the sales are searched once more. This makes that check fail once,
  // and what was entered must survive it.
  await demo.behave({ path: 'searchSales', status: 503, times: 1 })
  await press(page, 'Process Refund')
  await expect(button(page, 'Retry')).toBeVisible()
  await expect(page.getByText('Refund Total K 10'), 'a check that fails takes back nothing').toBeVisible()
  await page.keyboard.press('Escape')
  // The link between tick and quantity works both ways: a quantity of 0 unticks the line.
  await typeOver(quantity, '0')
  await expect(tea).not.toBeChecked()
})

test('a quantity ticks its line of a refund, also after a slip, and neither a scan nor what is no quantity does', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  const items = ['Tea', 'Sugar'].map((name) => ({ Plu: name, Description: name, Qty: 4, Unit: 2 }))
  await demo.behave({ path: 'getInvNum', reply: { InvNum: 'TWO', items } })
  await page.goto('/invoice-refund/TWO')
  const [quantity, tea] = [page.getByLabel('Refund quantity for Tea'), page.getByRole('checkbox', { name: 'Tea' })]
  // The field has the focus when the scan comes, so the digits of the barcode could land in it as
  // a quantity. They must be turned away with a notice and leave the line unticked.
  await quantity.click()
  await scan(page, '6001000000377')
  await told(page, '6001000000377 was not taken.')
  await expect(tea).not.toBeChecked()
  // Neither a text that is no number nor an empty field may tick the line, even once the field is
  // left.
  for (const none of ['1.2.5', '']) {
    await typeOver(quantity, none)
    await page.keyboard.press('Tab')
    await expect(tea, `"${none}"`).not.toBeChecked()
  }
  // "4t" is no quantity, but after one Backspace it reads "4". The line has to be ticked then, so
  // the slip must not leave it marked as refused for good.
  await typeOver(page.getByLabel('Refund quantity for Sugar'), '4t')
  for (const key of ['Backspace', 'Tab']) await page.keyboard.press(key)
  await expect(page.getByRole('checkbox', { name: 'Sugar' })).toBeChecked()
})

test("on a phone whose keyboard is up, a refund's foot hides no quantity that is typed", async ({
  page,
  signIn,
  demo,
}) => {
  const items = ['Tea', 'Rice', 'Salt', 'Soap', 'Milk'].map((name) => ({
    Plu: name,
    Description: name,
    Qty: 4,
    Unit: 2,
  }))
  await signIn()
  await demo.behave({ path: 'getInvNum', reply: { InvNum: 'FIVE', items } })
  // The low window stands in for a phone on which the keyboard takes up part of the screen.
  await page.setViewportSize({ width: 390, height: 420 })
  await page.goto('/invoice-refund/FIVE')
  for (const { Description } of items) {
    const quantity = page.getByRole('textbox', { name: `Refund quantity for ${Description}` })
    await quantity.focus()
    // Both boxes are measured after the focus, as focusing may scroll the page. Each line is tried
    // because each ends up at a different height.
    const [field, foot] = [await quantity.boundingBox(), await page.locator('form footer').boundingBox()]
    // The lower edge of the field may touch the upper edge of the foot but not lie beneath it.
    expect(field!.y + field!.height, Description).toBeLessThanOrEqual(foot!.y)
  }
})

test('an invoice in dollars stays in dollars on its way to the refund', async ({ page, signIn, demo }) => {
  await signIn()
  // The currency is set only in the answer of the search. The window of the invoice and the refund
  // page must both keep it, and no line may show a price in kwacha.
  await demo.behave({ path: 'searchSales', reply: [{ InvNum: '10003', Total: '12.5', TotalQty: 1, Symbol: '$' }] })
  await page.goto('/view-invoices')
  await expect(rows(page)).toContainText('$ 12.5')
  await button(page, 'View Invoice 10003').click()
  await expect(dialog(page)).toContainText('$ 12.5')
  await button(page, 'Refund Invoice').click()
  await expect(page.getByRole('region', { name: 'Invoice Summary' })).toContainText('$ ')
  await expect(page.getByText('× K')).toHaveCount(0)
})

test('of three invoices sent again the refused one says why', async ({ page, signIn, demo }) => {
  await signIn()
  const number = await newestInvoice(page)
  // Only the first retry is refused; its message has to appear together with the invoice's number.
  await demo.behave({ path: 'sap/retry', reply: { success: false, message: 'Period locked' }, times: 1 })
  await button(page, `Retry SAP ${number}`).click()
  await expect(page.getByText(`Failed to retry Invoice #${number}: Period locked`)).toBeVisible()

  await page.getByRole('radio', { name: 'Not Smart Invoiced' }).check()
  await page.getByRole('textbox', { name: 'Results Limit' }).fill('3')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(3)
  await page.getByRole('checkbox', { name: 'Select All' }).check()
  await button(page, 'Retry Selected (3)').click()
  await expect(page.getByText('2 succeeded, 1 failed')).toBeVisible()
  // "Completed" counts each invoice that was tried, so the 2 that succeeded and the 1 that failed
  // give 3 of 3.
  await expect(dialog(page)).toContainText('3 / 3 completed')
  await expect(dialog(page)).toContainText('884: Invalid customer TPIN')
  await button(page, 'Show actual response').click()
  await expect(dialog(page)).toContainText('ZRA failure Code: 884')
  // After the bulk retry nothing stays selected, so a further press can't send the same invoices
  // again.
  await expect(button(page, /Retry Selected/)).toHaveCount(0)
})

test('the list of invoices says that it leaves out those that are not Smart Invoiced', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/view-invoices')
  const note = page.getByText('Smart Invoiced only')
  await expect(note).toBeVisible()
  await page.getByRole('radio', { name: 'All Invoices' }).check()
  // The note belongs to the filter and must go as soon as all invoices are chosen, without a new
  // search being started here.
  await expect(note).toHaveCount(0)
})

test('an invoice that was taken after all is no longer chosen to be sent again', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/view-invoices')
  await page.getByRole('radio', { name: 'Not Smart Invoiced' }).check()
  await page.keyboard.press('Enter')
  const taken = button(rows(page).first(), /^Retry \d+$/)
  await rows(page).first().getByRole('checkbox').check()
  await expect(button(page, 'Retry Selected (1)')).toBeVisible()
  // `fetch` lets the request through, so the invoice is really taken, and `abort` then hides the
  // answer from the page. The route has no limit, so it also applies to the bulk retry below.
  await page.route(/sendSmartInvoice/, async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  await taken.click()
  await expect(page.getByText('Not Confirmed')).toBeVisible()
  // The ticked invoice was retried by its own button. If it stayed selected, the bulk retry would
  // send it a second time.
  await expect(button(page, /^Retry Selected/)).toHaveCount(0)

  await rows(page).first().getByRole('checkbox').check()
  await press(page, 'Retry Selected (1)')
  // A lost answer is counted apart, since it proves neither a success nor a failure.
  await told(page, '0 succeeded, 0 failed, 1 without an answer')
  await expect(dialog(page)).toContainText('Not Confirmed: 1')
})

test('whoever closes the window of a bulk retry waits for its end', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/view-invoices')
  await page.getByRole('radio', { name: 'Not Smart Invoiced' }).check()
  await demo.behave({ path: 'sendSmartInvoice', delay: 4000 })
  await button(page, 'Retry All Failed').click()
  await button(page, 'Close').click()
  // The click is meant to fail. Its limit of 1 second is shorter than the delay of 4 seconds, so
  // it runs out while the retry is still at work and the page is blocked.
  await expect(page.getByRole('link', { name: 'Dashboard' }).click({ timeout: 1000 })).rejects.toThrow('Timeout')
  await told(page, /succeeded|retried/)
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL('/dashboard')
})

test('an invoice that Sage 300 lacks is posted again, also after a lost answer', async ({
  page,
  signIn,
  demo,
  appeared,
}) => {
  await signIn({ store: 'mulonga_kabwata' })
  await demo.behave({ path: 'searchSales', reply: [{ InvNum: 10003, Total: 50, isSage300Invoice: false }], times: 5 })
  await page.goto('/view-invoices')
  await expect(rows(page)).toHaveCount(1)
  // Unlike a lost answer, this request is cut off before it reaches the demo. That is why only one
  // is counted at the end.
  await page.route(/sage300.retry/, (route) => route.abort('connectionreset'), { times: 1 })
  await button(page, 'Retry S3 10003').click()
  await expect(page.getByText('Not Confirmed')).toBeVisible()
  // Empties the array in place, because the fixture goes on filling this same array. From here on
  // it holds only the notices that come after.
  appeared.length = 0
  await button(page, 'Retry S3 10003').click()
  // After an unconfirmed try the button asks before it posts again. Declining sends nothing and
  // shows no notice.
  await press(page, "Don't Send")
  await button(page, 'Retry S3 10003').click()
  expect(appeared, 'whoever sends nothing needs no notice').toEqual([])
  await press(page, 'Send Again')
  await told(page, 'Invoice #10003 Sage 300 retry successful')
  await expect(button(page, 'Retry S3 10003')).toBeHidden()
  // An array has to match in length as well, so this also proves that just one post arrived.
  expect(await demo.received('sage300/retry')).toMatchObject([{ body: { reason: 'Manual retry from View Invoices' } }])
})

test('a card offers to send a failed invoice again, also in a store that is not registered', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.setViewportSize({ width: 390, height: 844 })
  await demo.behave({ path: 'checkSmartInvoicing', reply: false })
  await demo.behave({ path: 'searchSales', reply: [{ InvNum: 10003, Total: 50, sentToSmartInvoice: 0 }] })
  await page.goto('/view-invoices')
  await button(page, 'Retry 10003').click()
  await told(page, 'Invoice #10003 retried successfully')
})

test('7 of 10 on a delivery note are invoiced, and the back order is found', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/DeliveryNotes')
  const saleNumber = /\d{4}/.exec(await rows(page).first().innerText())![0]
  await page.goto(`/invoice-delivery-note?saleNumber=${saleNumber}`)
  const quantity = rows(page).first().getByRole('textbox')
  // The line has 10, so 12 is cut down to 10 with a message. 0 is refused too, since a line that
  // is to be left out has its own way.
  await typeOver(quantity, '12')
  await quantity.press('Enter')
  await expect(page.getByText('Cannot set to Qty greater than 10')).toBeVisible()
  await expect(quantity).toHaveValue('10')
  await typeOver(quantity, '0')
  await quantity.press('Enter')
  await expect(page.getByText('to leave it out: a line has at least 1.')).toBeVisible()
  await typeOver(quantity, '7')
  await button(page, 'View Back Order').click()
  // 10 less the 7 that are invoiced leaves 3 for the back order.
  await expect(dialog(page)).toContainText('- Qty: 3')
  await page.keyboard.press('Escape')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(dialog(page)).toContainText('What you changed on this delivery note will be lost.')
  await button(page, 'Stay').click()

  await button(page, 'Proceed To Invoice').click()
  await page.getByRole('textbox', { name: 'Reference', exact: true }).fill('LPO 88')
  expect(
    await opened(page, () => page.getByRole('textbox', { name: 'Reference', exact: true }).press('Enter')),
  ).toContain('Tax invoice')
  await expect(page).toHaveURL(/debtor-update\?id=/)
  const { body } = (await demo.received('convertToInvoice')).at(-1)!
  // The second line is invoiced in full with 4, so it has no entry in the back order: the arrays
  // must match in length.
  expect(body).toMatchObject({
    reference: 'LPO 88',
    invoicedItems: [{ Qty: 7 }, { Qty: 4 }],
    backOrderItems: [{ Qty: 3 }],
  })

  await page.goto('/DeliveryNotes')
  // The test counts on the back order getting the delivery note's number plus 2, so note 7001
  // would give 7003.
  const backOrder = String(Number(saleNumber) + 2)
  await rows(page).filter({ hasText: backOrder }).getByRole('button').click()
  await button(page, 'Delete').click()
  await button(page, 'Yes, delete it!').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(rows(page).filter({ hasText: backOrder })).toHaveCount(0)
})

test('what was lowered on a delivery note is still there after a phone has dropped its page', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/DeliveryNotes')
  const saleNumber = /\d{4}/.exec(await rows(page).first().innerText())![0]
  await page.goto(`/invoice-delivery-note?saleNumber=${saleNumber}`)
  const quantities = rows(page).getByRole('textbox')
  await typeOver(quantities.nth(0), '7')
  // The page is reloaded while this field still has the focus. A draft that is only saved on
  // leaving a field would lose the 3.
  await typeOver(quantities.nth(1), '3')
  await page.reload()
  await expect(dialog(page, 'Go on with these changes?')).toContainText(`Delivery Note ${saleNumber}`)
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  await expect(quantities.nth(0)).toHaveValue('7')
  await expect(quantities.nth(1), 'the field was never left').toHaveValue('3')
  await press(page, 'Proceed To Invoice')
  await press(dialog(page, 'Reference'), 'OK')
  await expect(page).toHaveURL(/debtor-update\?id=/)
  // What is sent must come from the restored quantities: 10 less 7 and 4 less 3 leave 3 and 1 for
  // the back order.
  expect((await demo.received('convertToInvoice')).at(-1)!.body).toMatchObject({
    invoicedItems: [{ Qty: 7 }, { Qty: 3 }],
    backOrderItems: [{ Qty: 3 }, { Qty: 1 }],
  })
})

test('a quote gets a signed payment link, is edited and converted', async ({ page, signIn, demo, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  const clipboard = () => page.evaluate(() => navigator.clipboard.readText())
  await signIn()
  // A processed quote of 5 is listed, yet the total must stay at K 0. The answer holds for one
  // search, so the next one finds the demo's own quotes.
  await demo.behave({ path: 'searchAllQuotes', reply: [{ saleNum: 1, processed: true, Amount: 5 }], times: 1 })
  await page.goto('/quotes')
  await expect(rows(page)).toHaveCount(1)
  await expect(page.getByText('TOTAL QUOTED: K 0')).toBeVisible()
  await press(page, 'Search Quotes')
  const quote = rows(page).filter({ hasText: 'Year-end party' })
  await expect(page.getByText(/quotes? found, by Chanda$/)).toBeVisible()
  await quote.getByRole('button').click()

  // An answer without a link: the window has to say so, and the clipboard must not be given a
  // half-made address.
  await demo.behave({ path: 'signPaymentLink', reply: {}, times: 1 })
  await button(page, 'Send Payment Link').click()
  await button(page, 'Send').click()
  await expect(dialog(page)).toContainText('The link was not copied')
  expect(await clipboard()).not.toContain('payment-screen')

  const refuse = (isRefused: boolean) =>
    page.evaluate((refused) => {
      // Puts a failing `write` in front of the browser's own one; deleting it brings the original
      // back. The flag is passed as an argument because the function runs in the page, where this
      // test's variables don't exist.
      if (refused) Object.assign(navigator.clipboard, { write: () => Promise.reject(new Error('Not allowed')) })
      else Reflect.deleteProperty(navigator.clipboard, 'write')
      // The older way of copying is switched off as well and stays off after `refuse(false)`, so
      // the later success can't come from it.
      document.execCommand = () => false
    }, isRefused)
  await refuse(true)
  await button(page, 'Send').click()
  await expect(dialog(page), 'the link, to be copied by hand').toContainText('/payment-screen?auth=')
  await refuse(false)
  await button(page, 'Send').click()
  await expect(page.getByText('Copied Link To Clipboard')).toBeVisible()
  // Opens the copied link itself, which proves that it is complete and leads to the payment of the
  // quote.
  expect(await (await context.request.get(await clipboard())).text()).toContain('Payment of quotation')

  expect(await opened(page, () => button(page, 'Edit Quote').click())).toContain('Quote editor: quote')
  await quote.getByRole('button').click()
  await button(page, 'Convert to Invoice').click()
  await button(page, 'Confirm').click()
  expect(
    await opened(page, () => page.getByRole('textbox', { name: 'Reference', exact: true }).press('Enter')),
  ).toContain('Tax invoice')
  await expect(quote).toHaveCount(0)

  await page.getByRole('tab', { name: 'Processed Quotes' }).click()
  await quote.getByRole('button').click()
  await expect(button(page, 'Email Quote')).toBeVisible()
  // A processed quote can still be e-mailed, but no longer edited, converted or deleted.
  await expect(button(page, /Edit Quote|Convert to Invoice|^Delete$/)).toHaveCount(0)
})

test('a document is found by its number, whoever wrote it and in whichever month', async ({ page, signIn }) => {
  await signIn({ employee: '104' })
  const invoice = await newestInvoice(page, supervisor)
  // The month is set to one that would leave the invoice out. A typed number has to win over it.
  await press(page, 'Last Month')
  await typeOver(page.getByRole('textbox', { name: 'Invoice No.', exact: true }), invoice)
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(1)
  await expect(rows(page)).toContainText(invoice)

  await page.goto('/quotes')
  await choose(page, 'User', 'Chanda')
  await typeOver(page.getByLabel('Quote Reference'), 'Year-end party')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(1)
  const quote = /\d{4}/.exec(await rows(page).innerText())![0]
  // Loading the page afresh drops the user and the reference, so that the quote can only be found
  // by its number.
  await page.goto('/quotes')
  await press(page, 'Last Month')
  await typeOver(page.getByLabel('Quote No.'), quote)
  await page.keyboard.press('Enter')
  await expect(rows(page)).toContainText('Year-end party')
  await expect(page.getByText('1 quote found by the number alone')).toBeVisible()
  await rows(page).getByRole('button').click()
  for (const name of ['Convert to Invoice', 'Confirm']) await press(page, name)
  expect(await opened(page, () => dialog(page, 'Reference').locator('[type=submit]').click())).toContain('Tax invoice')
  await expect(page.getByText('No pending quotes found')).toBeVisible()
})

test('a quote that a colleague invoices while its reference is typed is no longer listed as pending', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/quotes')
  await page.getByLabel('Quote Reference').fill('Year-end party')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(1)
  for (const name of ['View More', 'Convert to Invoice', 'Confirm']) await page.getByRole('button', { name }).click()
  // `fetch` converts the quote first, in place of the colleague. `continue` then sends the page's
  // own request, which comes second and is refused.
  await page.route(/convertQuoteToInvoice/, async (route) => {
    await route.fetch()
    await route.continue()
  })
  await dialog(page, 'Reference').locator('[type=submit]').click()
  await expect(dialog(page, 'Conversion Failed')).toContainText('was processed already')
  await press(page, 'Dismiss')
  // Dismissing the failure has to bring the list up to date, or the quote could be tried again.
  await expect(page.getByText('No pending quotes found')).toBeVisible()
})

test("the invoice of a blocked customer's quote isn't made without a word", async ({ page, signIn, demo }) => {
  await signIn()
  const customer = { Id: '1002', Name: 'Kafue Road Motors', Currency: 'US Dollar', CreditLimiit: 50, blocked: 1 }
  await demo.behave({ method: 'GET', path: 'debtor/mulonga_cairo/1002', reply: customer })
  await demo.behave({ path: 'VerifyBalance', reply: 62.5 })
  await page.goto('/quotes')
  await page.getByLabel('Quote Reference').fill('Year-end party')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(1)
  // Reads the quote's amount from its row, so the sum below follows whatever the demo's quote
  // comes to.
  const quote = /K [\d,.]+/.exec(await rows(page).innerText())![0]
  await rows(page).getByRole('button').click()
  await press(page, 'Convert to Invoice')
  await expect(dialog(page, 'Are you sure?')).toContainText('Kafue Road Motors is blocked from sales.')
  // The quote is in kwacha, and counts for what it is in dollars.
  const owed = Math.round((62.5 + figureIn(quote) / 26.4) * 100) / 100
  // With a quote of K 264, for example, 264 / 26.4 adds $ 10 to the 62.5, and the message has to
  // name $ 72.5. The balance alone is over 50 already, so only the exact figure shows that the
  // quote was counted.
  await expect(dialog(page, 'Are you sure?')).toContainText(`owes $ ${owed}, over the credit limit of $ 50.`)
})

test('whoever comes back from the quote editor sees what became of the quote', async ({ page, signIn, demo }) => {
  const quote = { saleNum: '1', Name: 'Lodge', customerID: '1002', Symbol: 'K', processed: false }
  await signIn()
  await demo.behave({ path: 'searchAllQuotes', reply: [{ ...quote, Amount: 500 }] })
  await page.goto('/quotes')
  await rows(page).getByRole('button').click()
  expect(await opened(page, () => press(page, 'Edit Quote'))).toContain('Quote editor')
  // The new amount must be in place before the focus event, since that event is what makes the
  // page search again.
  await demo.behave({ path: 'searchAllQuotes', reply: [{ ...quote, Amount: 620 }] })
  // Here no page ever loses the focus.
  await page.evaluate(() => window.dispatchEvent(new Event('focus')))
  await expect(rows(page)).toContainText('K 620')
})

test('a quote in dollars stays in dollars, and is no part of the kwacha', async ({ page, signIn, demo }) => {
  const quote = { saleNum: '1', Name: 'Lodge', customerName: 'Lodge', processed: false }
  // The second quote has no symbol and counts as kwacha. It is also the only one with a customer
  // number, which leads to the e-mail address.
  const reply = [
    { ...quote, Amount: '500', Symbol: '$' },
    { ...quote, saleNum: '2', Amount: 20, customerID: '1002' },
  ]
  await signIn()
  await demo.behave({
    method: 'GET',
    path: '/1002',
    reply: { Id: '1002', Name: 'Lodge', Email: 'buyer@lodge.example' },
  })
  await demo.behave({ path: 'searchAllQuotes', reply })
  await page.goto('/quotes')
  // Amounts of different currencies are listed side by side; a sum of 520 would mean nothing.
  await expect(page.getByText('TOTAL QUOTED: $ 500 + K 20')).toBeVisible()
  await expect(rows(page).first()).toContainText('$ 500')
  await rows(page).first().getByRole('button').click()
  await expect(dialog(page)).toContainText('$ 500')
  await press(page, 'Close')
  await rows(page).last().getByRole('button').click()
  await press(page, 'Email Quote')
  await expect(page.getByLabel('Additional Notes')).toHaveValue(/Purchase Total : K 20$/)
  await expect(page.getByRole('textbox', { name: 'Email 1' })).toHaveValue('buyer@lodge.example')
})

test('a delivery note reads the same in its list, its window and its e-mail', async ({ page, signIn, demo }) => {
  await signIn()
  // The total comes as text with a thousands comma. Read carelessly it would end at the comma and
  // give 1; it has to show as 1,250.5 in all three places.
  await demo.behave({ path: 'delivery/search', reply: [{ CurrentSale: 7001, Name: 'Lodge', Total: '1,250.50' }] })
  // The delivery note carries a name but no customer number. The search answers two names that
  // begin alike, and the e-mail has to go to the one that matches in full.
  const customers = ['Lodge', 'Lodge Annex'].map((Name, place) => ({
    Id: `${place}`,
    Name,
    Email: `${place}@lodge.example`,
  }))
  await demo.behave({ path: 'debtor/mulonga_cairo/search', reply: customers })
  await page.goto('/DeliveryNotes')
  await expect(rows(page)).toContainText('K 1,250.5')
  await rows(page).getByRole('button').click()
  await expect(dialog(page)).toContainText('K 1,250.5')
  await press(page, 'Send Email')
  await expect(page.getByLabel('Additional Notes')).toHaveValue(/Purchase Total : K 1,250.5$/)
  await expect(page.getByRole('textbox', { name: 'Email 1' })).toHaveValue('0@lodge.example')
})

test('on a phone, "Refund" leads straight to the lines of the invoice', async ({ page, signIn }) => {
  await signIn()
  await page.setViewportSize({ width: 390, height: 800 })
  await page.goto('/view-invoices')
  await page
    .getByRole('button', { name: /^Refund Invoice/ })
    .first()
    .click()
  // The heading has to appear after the one press, with no choice between the whole invoice and
  // single lines before it.
  await expect(page.getByRole('heading', { name: /^Refund Invoice #/ })).toBeVisible()
})
