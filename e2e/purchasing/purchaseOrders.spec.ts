/*
 * Drives the purchase order list and the editing page of an order in a browser with Playwright.
 * The tests sign in, act through the page by roles and labels, and read back through demo which
 * requests were sent and with what body. With demo.behave they also script replies, delays,
 * refusals and broken connections. Such a script must be set before the action whose request it is
 * to meet. Many tests set it anew while the page still shows older data, which is how a
 * colleague's change is played.
 */
import { answer } from '../areaSteps/receiving.ts'
import { button, choose, dialog, notices, press, row, told, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The second argument is whatever text marks the row. Callers pass a supplier at first, and later
 * an order's reference such as 'Festive drinks'.
 */
const viewMore = (page: Page, supplier: string) =>
  row(page, supplier).getByRole('button', { name: 'View More' }).click()

/**
 * Waits for a row of the demo data, so that callers start from a loaded list. Tests that script
 * the search reply open the page themselves, because this supplier's full name isn't in their
 * reply and the wait would fail.
 */
async function openOrders(page: Page) {
  await page.goto('/view-purchase-orders')
  await button(page, 'Last 7 Days').click()
  await expect(row(page, 'Zambezi Beverages')).toBeVisible()
}

// One order passes through all the stages, and each stage needs the one before. The edit step
// renames its reference to 'Festive drinks', by which the later steps find the row again.
test('an order is found, edited, e-mailed, approved, paid and received', async ({ page, signIn, demo }) => {
  await signIn()
  await openOrders(page)
  await page.getByRole('combobox', { name: 'Supplier' }).fill('Zambezi')
  await page.getByRole('option', { name: 'Zambezi Beverages' }).click()
  await button(page, 'Search').click()
  await expect(page.locator('[data-row]')).toHaveCount(1)
  await viewMore(page, 'Zambezi Beverages')
  await button(page, 'Edit Purchase Order Details').click()

  await test.step('edit', async () => {
    const lines = page.getByRole('region', { name: 'Un-edited' }).locator('[data-row]')
    // The first cell holds the item's code. It is kept for two later uses: it is typed into the
    // barcode field, and compared with the PLU that is sent.
    const listed = await lines.first().getByRole('cell').first().innerText()
    await lines.first().getByRole('button', { name: 'Edit' }).click()
    // The form counts as ready once its cost is filled in. Only then does saving it untouched
    // prove that an edit without a change is noticed.
    await expect(page.getByLabel('Exclusive Cost')).not.toHaveValue('')
    await button(page, 'Save changes').click()
    await expect(page.getByText('No change on item')).toBeVisible()
    await typeOver(page.getByLabel('Quantity Received'), '50')
    // Which item it is depends on the day, and a cost far from its own is asked about.
    const unitCost = page.getByLabel('Unit Cost (K)')
    // Stays within one kwacha of the item's own cost, so that no question about the cost comes up:
    // 87.6 gives 87.345. The third decimal shows later whether the cost is sent unrounded.
    const cost = Math.floor(Number(await unitCost.inputValue())) + 0.345
    // Formats as the list does, with at most two decimals and no zeros added. At a cost of 87.345,
    // 50 pieces give 'K 4,367.25' and 60 give 'K 5,240.7'.
    const worth = (quantity: number) => `K ${(quantity * cost).toLocaleString('en-US', { maximumFractionDigits: 2 })}`
    await typeOver(unitCost, String(cost))
    await page.keyboard.press('Enter')
    await expect(lines.first()).toContainText(worth(50))
    // Must be read before the click. A locator is looked up anew at each use, so after the removal
    // nth(1) would be the next line.
    const removed = await lines.nth(1).getByRole('cell').first().innerText()
    await lines.nth(1).getByRole('button', { name: 'Remove' }).click()

    await page.getByLabel('Scan Barcode').check()
    await typeOver(page.getByLabel('PLU / Barcode'), listed)
    await page.keyboard.press('Enter')
    // It is on the order already, so its line is corrected.
    await expect(page.getByLabel('Quantity Received')).toHaveValue('50')
    // An empty quantity is refused and the form stays open for the next figure. The 60 typed then
    // replaces the 50, since the line is worth 60 pieces afterwards and not 110.
    await page.getByLabel('Quantity Received').fill('')
    await page.keyboard.press('Enter')
    await expect(page.getByText('Received Quantity is invalid')).toBeVisible()
    await typeOver(page.getByLabel('Quantity Received'), '60')
    await page.keyboard.press('Enter')
    await expect(lines.first()).toContainText(worth(60))

    await button(page, 'Order below minimum').click()
    await page.getByRole('dialog').getByRole('checkbox', { name: /All/ }).first().check()
    await button(page, 'SAVE').click()
    // Waits until the dialog has closed, so that the next click meets the page and not the dialog.
    await expect(button(page, 'SAVE')).toBeHidden()
    // Leaving with unsaved changes raises a question, and 'Keep Editing' must lead back to the
    // same edits, which are saved further down.
    await button(page, 'Return Back to P.O list').click()
    await button(page, 'Keep Editing').click()

    // The order keeps its reference and its delivery date, unless they are typed over.
    const date = page.getByLabel('Expected Delivery Date')
    await expect(page.getByLabel('Purchase Order Reference')).toHaveValue('Weekly order')
    // Kept before the field is emptied, because it is typed in again below and must then be found
    // unchanged in the request.
    const deliveryDate = await date.inputValue()
    expect(deliveryDate).toMatch(/^\d{4}-\d\d-\d\d$/)
    await date.fill('')
    await page.getByLabel('Purchase Order Reference').fill('Festive drinks')
    // Without a date the shortcut doesn't finish the order but puts the focus on the missing
    // field.
    await page.keyboard.press('Control+Enter')
    await expect(date).toBeFocused()
    // A date long past is asked about. 'Back' leaves the page open, so that the date can be put
    // right.
    await date.fill('2004-01-05')
    await page.keyboard.press('Control+Enter')
    await press(dialog(page, 'Is the delivery date right?'), 'Back')
    await date.fill(deliveryDate)
    await page.keyboard.press('Control+Enter')
    await button(page, 'OK').click()
    // The list is as it was left.
    await expect(page.getByRole('combobox', { name: 'Supplier' })).toHaveValue('Zambezi Beverages')
    await expect(page.locator('[data-row]')).toHaveCount(1)

    // Takes the last update that was sent and splits its lines from its other fields. If none was
    // sent, at(-1) is undefined and the test fails here.
    const { items, ...head } = (await demo.received('/update/')).at(-1)!.body as {
      items: { PLU: string; qty: number }[]
    }
    // The order's reference travels under the name invoiceNumber.
    expect(head).toMatchObject({ invoiceNumber: 'Festive drinks', deliveryDate })
    expect(items[0]).toMatchObject({ PLU: listed, qty: 60, cost })
    expect(items.some(({ qty }) => qty === 1)).toBe(true)
    // The removed item may come back by way of the list of items below minimum, which adds lines
    // with a quantity of 1. So only a larger quantity would show that the removed line itself had
    // survived.
    expect(items.filter(({ PLU, qty }) => PLU === removed && qty > 1)).toEqual([])
  })

  await test.step('e-mail', async () => {
    await viewMore(page, 'Festive drinks')
    await button(page, 'Send Email').click()
    // The proposed note has the new reference, so it is built from the order as it was just saved.
    await expect(page.getByRole('textbox', { name: 'Additional Notes' })).toHaveValue(/Reference : Festive drinks/)
    await expect(page.getByLabel('Email 1')).toHaveValue(/^orders@/)
    await typeOver(page.getByLabel('Email 1'), 'orders@zambezi.example')
    await button(page, 'Add an address').click()
    // Sent with the second address still empty. This must not reach the service: the count at the
    // end of the step allows two requests only, the refused one and its repetition.
    await button(page, 'Submit').click()
    await page.getByLabel('Email 2').fill('owner@mulonga.example')
    // Refuses one request only. The dialog has to stay open with the reason and both addresses, so
    // that the next press sends the same mail again.
    await demo.behave({ path: 'sendEmailDocument', status: 400, reply: { message: 'No mail account' }, times: 1 })
    await button(page, 'Submit').click()
    await expect(dialog(page, /Send Purchase Order/)).toContainText('No mail account')
    await button(page, 'Submit').click()
    await expect(page.getByText('Email(s) Send Successfully')).toBeVisible()
    const mail = { emails: ['orders@zambezi.example', 'owner@mulonga.example'], documentType: 'purchaseOrder' }
    // An array in toMatchObject must match in length too, so this also proves that no third mail
    // was sent.
    expect(await demo.received('sendEmailDocument')).toMatchObject([{ body: mail }, { body: mail }])
  })

  // Holds the first approval open for 300 ms, long enough for the second click of the double click
  // to fall into it. Exactly one request may come of the two clicks.
  await demo.behave({ path: '/approve/', delay: 300 })
  await button(page, 'Approve Purchase Order').dblclick()
  await expect(row(page, 'Festive drinks')).toContainText('Yes')
  expect(await demo.received('/approve/')).toHaveLength(1)

  await viewMore(page, 'Festive drinks')
  await button(page, 'Pay').click()
  await choose(page, 'Payment Method', 'Bank Account')
  await button(page, 'Make Payment').click()
  await expect(page.getByText('Payment Successful')).toBeVisible()

  await viewMore(page, 'Festive drinks')
  await button(page, 'GRV').click()
  // The order is handed to the receiving page by its address: supplier code, order number, and the
  // flag that it is converted into a delivery.
  await expect(page).toHaveURL(/stock-receive-items\?isGRV=true&supplier=S007&orderNumber=\d+&isConvert=true/)
  await page.getByLabel('Supplier Invoice No.').fill('ZB-7781')
  await page.keyboard.press('Control+Enter')
  await dialog(page, /print/i).getByRole('button', { name: 'No' }).click()
  expect(await demo.received('CreateGRV')).toHaveLength(1)

  // It was paid before it came.
  await button(page, 'Yes').click()
  const payment = dialog(page, 'Make GRV Payment')
  // What was paid ahead is shown as a negative figure and brings the rest to nought, so the amount
  // is left empty instead of being proposed a second time.
  await expect(payment).toContainText(/Paid before\s*K -[\d,.]+\s*Still to be paid\s*K 0/)
  await expect(payment).toContainText('Nothing is left to be paid')
  await expect(payment.getByLabel('Payment Amount')).toHaveValue('')
})

test('a supervisor lets a storeman approve three orders, of which one is refused', async ({ page, signIn, demo }) => {
  await signIn({ employee: '104' })
  await openOrders(page)
  // Four orders are ticked, but the search for 'Month-end' leaves three selected. An order that is
  // filtered out of sight must not be approved along with the others.
  for (const supplier of ['Northern Hills', 'Chisomo', 'Western Grain', 'Copperbelt'])
    await row(page, supplier).getByRole('checkbox').check()
  await page.getByRole('searchbox', { name: 'Find in list' }).fill('Month-end')
  await expect(page.getByText('3 P.O(s) selected')).toBeVisible()
  // The second cell holds the order number. It aims the refusal at this one order, and names it in
  // the result.
  const refused = await row(page, 'Copperbelt').getByRole('cell').nth(1).innerText()
  await demo.behave({ path: `/approve/${refused.trim()}`, status: 400, reply: { message: 'Over the budget' } })

  await button(page, 'Mass Approve P.O').click()
  await page.getByLabel('Password', { exact: true }).fill('2345')
  // Typing the password alone approves nothing. The requests may go out only after 'Authorize'.
  expect(await demo.received('/approve/')).toEqual([])
  await button(page, 'Authorize').click()
  const result = dialog(page, 'Approval Complete')
  await expect(result).toContainText('2/3 P.O(s) have been approved successfully.')
  await expect(result).toContainText(`#${refused.trim()}: Over the budget`)
  // The refusal stands in the result dialog and must not be shown a second time as a notice.
  await expect(notices(page)).toHaveCount(0)
  await button(page, 'OK').click()
  await expect(page.getByText('P.O(s) selected')).toBeHidden()
  await expect(row(page, 'Northern Hills')).toContainText('Yes')
})

test('an order that the buyer has changed meanwhile is approved at its new total only', async ({
  page,
  signIn,
  demo,
}) => {
  // Scripts the search reply with the given total. Calling it again while the page is open plays
  // the buyer who changes the order behind the approver's back.
  const list = (Total: number) =>
    demo.behave({
      path: 'purchaseOrder/mulonga_cairo/search',
      reply: [{ orderNum: 1, supplier: 'Zambezi', Total, Symbol: 'K', approved: 0, processed: 0 }],
    })
  await signIn()
  await list(9800)
  await page.goto('/view-purchase-orders')
  await viewMore(page, 'Zambezi')
  // The page still holds 9,800 at this point. On approval it has to ask again, find 132,500, and
  // show the new total instead of sending the approval.
  await list(132_500)
  await button(page, 'Approve Purchase Order').click()
  await expect(dialog(page).getByRole('alert')).toContainText('changed meanwhile: its total is K 132,500 now.')
  await expect(dialog(page)).toContainText(/Total\s*K 132,500/)
  await button(page, 'Close').last().click()

  await row(page, 'Zambezi').getByRole('checkbox').check()
  // A lower total counts as a change as well. When several orders are approved at once, the order
  // is named in the result, and no request goes out for it.
  await list(500)
  await button(page, 'Mass Approve P.O').click()
  await expect(dialog(page, 'Approval Complete')).toContainText('#1: It has been changed meanwhile')
  expect(await demo.received('/approve/')).toEqual([])
})

test('orders are sorted, documented, deleted and started, and outlast a dead service', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openOrders(page)
  await page.getByRole('columnheader', { name: 'Order No.' }).getByRole('button').click()
  await expect(page.getByRole('columnheader', { name: 'Order No.' })).toHaveAttribute('aria-sort', 'descending')

  // A supplier that was typed and not chosen doesn't mean all suppliers.
  const supplier = page.getByRole('combobox', { name: 'Supplier' })
  // Counts the searches sent so far. An equal count before and after the two filter clicks proves
  // that neither started a search while the supplier's name was only typed.
  const asked = async () => (await demo.received('purchaseOrder/', 'POST')).length
  const before = await asked()
  await supplier.fill('Nobody')
  for (const filter of [page.getByLabel('Approved', { exact: true }), button(page, 'This Year')]) {
    await filter.click()
    await expect(supplier).toBeFocused()
  }
  expect(await asked()).toBe(before)
  await supplier.fill('')
  await page.getByLabel('Approved', { exact: true }).click()

  // Harvest Hill delivers in the days to come.
  await choose(page, 'Date', 'Delivery Date')
  await expect(page.getByRole('columnheader', { name: 'Delivery Date' })).toBeVisible()
  await expect(row(page, 'Harvest Hill')).toBeHidden()
  await choose(page, 'Date', 'Created Date')
  await expect(page.getByRole('columnheader', { name: 'Created Date' })).toBeVisible()

  await row(page, 'Harvest Hill').getByRole('button', { name: 'Documents' }).click()
  const documents = dialog(page, /Documents - PO #\d+/)
  await documents
    .locator('input[type=file]')
    .setInputFiles({ name: 'slip.txt', mimeType: 'text/plain', buffer: Buffer.from('Signed') })
  await page.keyboard.press('Escape')
  await button(page, 'Stay').click()
  await expect(documents).toContainText('slip.txt')
  await button(documents, 'Close').click()
  await button(page, 'Leave').click()
  await expect(documents).toBeHidden()

  // The money that was paid ahead is no part of the order.
  await viewMore(page, 'Harvest Hill')
  await button(page, 'Approve Purchase Order').click()
  await told(page, /approved/)
  await viewMore(page, 'Harvest Hill')
  await button(page, 'Pay').click()
  await choose(page, 'Payment Method', 'Main Safe')
  // Pays only a part, so that the warning before the deletion has a definite sum to name: K 100.
  await typeOver(page.getByLabel('Payment Amount'), '100')
  await button(page, 'Make Payment').click()
  await told(page, 'Payment Successful')
  await viewMore(page, 'Harvest Hill')
  await button(page, 'Delete').click()
  await expect(dialog(page, 'Are you sure?')).toContainText('K 100 was paid for it, and stays with the supplier.')
  // The refusal comes in the body of the reply, with no error status set. The question must stay
  // open with the reason, and the second press, which is no longer scripted, deletes the order.
  await demo.behave({ path: 'deletePurchaseOrder', reply: { success: false, message: 'In use' }, times: 1 })
  await button(page, 'Yes, delete it!').click()
  await expect(dialog(page, 'Are you sure?')).toContainText('In use')
  await button(page, 'Yes, delete it!').click()
  await expect(row(page, 'Harvest Hill')).toBeHidden()

  // Has no times, so from here on the searches of the list break. The rows that were loaded before
  // must stay visible beside 'Retry'.
  await demo.behave({ path: /purchaseOrder\/\w+\/search/, breaks: true })
  await button(page, 'Search').click()
  await expect(button(page, 'Retry')).toBeVisible()
  await expect(row(page, 'Zambezi Beverages')).toBeVisible()

  await button(page, 'Create a Purchase Order').click()
  await button(page, 'Submit').click()
  await expect(page.getByRole('dialog')).toContainText('Please select a supplier')
  await page.getByRole('dialog').getByRole('combobox', { name: 'Supplier' }).fill('Manzi')
  await page.getByRole('option', { name: 'Manzi Pure Water' }).click()
  await button(page, 'Submit').click()
  await expect(page).toHaveURL(/stock-receive-items\?isGRV=false&supplier=S008/)

  // An order that couldn't be read must not be finalised, as its lines are unknown to the page.
  await demo.behave({ path: 'getOrder', status: 500 })
  await page.goto('/editItemsReceived?isGRV=false&supplier=S007&orderNum=1')
  await expect(button(page, 'Retry')).toBeVisible()
  await expect(button(page, 'Finalize Purchase Order')).toBeDisabled()
})

// Compares three versions of the order. It was opened with rice 5 and oil 2; here oil becomes 3,
// while the colleague saves rice 80 and oil 7. Rice was changed on one side only, so 80 is taken
// without a question. Oil was changed on both, so a person has to choose.
test('an order keeps what two people have changed of it, and is closed once it was approved', async ({
  page,
  signIn,
  demo,
}) => {
  const lines = (rice: number, oil: number) => [
    { plu: 'RICE', description: 'Rice', qty: rice, cost: 10, selling: 15 },
    { plu: 'OIL', description: 'Oil', qty: oil, cost: 20, selling: 30 },
  ]
  // Sets what the service holds now. The page compares it with what it loaded, so calling this
  // again means that a colleague has saved.
  const order = (rice: number, oil: number) =>
    demo.behave({ path: 'getOrder/', reply: { orderNum: 1, purchaseList: lines(rice, oil) } })
  await signIn()
  await order(5, 2)
  await page.goto('/editItemsReceived?isGRV=false&supplier=S007&orderNum=1')
  await page.getByLabel('Purchase Order Reference').fill('Week 9')
  await page.getByLabel('Expected Delivery Date').fill('2040-01-05')
  await button(page, /^Edit.*Oil/).click()
  await typeOver(dialog(page).getByLabel('Quantity Received'), '3')
  await button(page, 'Save changes').click()

  await order(80, 7)
  await demo.behave({ path: '/update/1', reply: { success: true } })
  await button(page, 'Finalize Purchase Order').click()
  await expect(dialog(page, 'Changed by two people')).toContainText('Theirs: 7 at 20, sold for 30')
  await button(page, 'Back').click()
  expect(await demo.received('/update/1')).toEqual([])

  // Before it saves, the page looks up the state of the order. One reply that says approved is
  // enough to stop it, and the next attempt gets the usual answer again.
  await demo.behave({ path: 'getBySupplier', times: 1, reply: [{ orderNum: 1, approved: 1, processed: 0 }] })
  await button(page, 'Finalize Purchase Order').click()
  await expect(page.getByText('Purchase order 1 has been approved')).toBeVisible()
  expect(await demo.received('/update/1')).toEqual([])

  // A 404 when the order is read again is explained as a deletion by somebody else, and the edits
  // stay on the page.
  await demo.behave({ path: 'getOrder/', times: 1, status: 404 })
  await button(page, 'Finalize Purchase Order').click()
  await expect(page.getByText('Somebody else may have deleted it.')).toBeVisible()

  await button(page, 'Finalize Purchase Order').click()
  await page.getByLabel(/^Yours: 3/).check()
  await button(page, 'Save').click()
  await expect(page.getByText('Purchase order successfully created.')).toBeVisible()
  expect((await demo.received('/update/1'))[0]!.body).toMatchObject({
    invoiceNumber: 'Week 9',
    items: [{ qty: 80 }, { qty: 3 }],
  })
})

// Reloading plays the phone that drops the page. The edits must outlast it and be laid over the
// order as it is by then: the colleague's maize of 80 at 10 gives K 800, and the own oil of 3 at
// 20 still gives K 60.
test('a phone that drops the page of an order loses no change of it', async ({ page, signIn, demo }) => {
  const order = (maize: number, oil: number) => ({
    orderNum: 1,
    purchaseList: [
      { plu: 'MAIZE', description: 'Maize', qty: maize, cost: 10, selling: 15 },
      { plu: 'OIL', description: 'Oil', qty: oil, cost: 20, selling: 30 },
    ],
  })
  await signIn()
  await demo.behave({ path: 'getOrder/', reply: order(5, 2) })
  await page.goto('/editItemsReceived?isGRV=false&supplier=S007&orderNum=1')
  await page.getByLabel('Purchase Order Reference').fill('Week 9')
  await page.getByLabel('Expected Delivery Date').fill('2040-01-05')
  await row(page, 'Oil').getByRole('button', { name: 'Edit' }).click()
  await typeOver(page.getByLabel('Quantity Received'), '3')
  await button(page, 'Save changes').click()
  await expect(row(page, 'Oil')).toContainText('K 60')

  // Meanwhile a colleague orders more maize.
  await demo.behave({ path: 'getOrder/', reply: order(80, 2) })
  await page.reload()
  await answer(page, 'Go on with these changes?', 'Go On')
  await expect(row(page, 'Oil')).toContainText('K 60')
  await expect(row(page, 'Maize')).toContainText('K 800')
  await expect(page.getByLabel('Purchase Order Reference')).toHaveValue('Week 9')

  await demo.behave({ path: '/update/1', reply: { success: true } })
  await button(page, 'Finalize Purchase Order').click()
  await expect(page.getByText('Purchase order successfully created.')).toBeVisible()
  expect((await demo.received('/update/1'))[0]!.body).toMatchObject({
    invoiceNumber: 'Week 9',
    items: [{ qty: 80 }, { qty: 3 }],
  })
  await page.reload()
  // The scripted order still has 2 of oil, so K 40 shows that the page was read from the service.
  // With no dialog either, the kept edits are gone once they were saved.
  await expect(row(page, 'Oil')).toContainText('K 40')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a correction on the first page of an order stays in sight', async ({ page, signIn, demo }) => {
  // More items than the ten of one page. The full stop closes the number, so that no name is the
  // beginning of another: 'Goods 2' would also begin 'Goods 20'.
  const purchaseList = Array.from({ length: 25 }, (_, index) => ({
    plu: `P${index}`,
    description: `Goods ${index}.`,
    qty: 1,
    cost: 10,
    selling: 15,
  }))
  await signIn()
  await demo.behave({ path: 'getOrder/', reply: { orderNum: 1, purchaseList } })
  await page.goto('/editItemsReceived?isGRV=false&supplier=S007&orderNum=1')
  await row(page, 'Goods 3.').getByRole('button', { name: 'Edit' }).click()
  await typeOver(page.getByLabel('Quantity Received'), '7')
  await page.keyboard.press('Enter')
  await expect(row(page, 'Goods 3.')).toContainText('K 70')
  await row(page, 'Goods 4.').getByRole('button', { name: 'Remove' }).click()
  // Neither the correction nor the removal may turn the list to another page, or the corrected
  // line would be out of sight. Removing one of 25 leaves 24.
  await expect(page.getByText('Showing 1 - 10 of 24')).toBeVisible()
})

test('Enter takes the item of the size that was typed', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-receive-items?isGRV=false&supplier=S001')
  for (const text of ['mealie 5kg', 'chisomo breakfast mealie meal 5kg']) {
    await page.getByRole('combobox', { name: 'Description' }).click()
    await type(page, text)
    // Enter takes the first option, so the list must have caught up with the typed text before the
    // key is pressed.
    await expect(page.getByRole('option').first()).toContainText('Mealie Meal 5kg')
    await page.keyboard.press('Enter')
    await expect(page.getByText('Chisomo Breakfast Mealie Meal 5kg', { exact: true })).toBeVisible()
    await button(page, 'Close').click()
  }
})

test('an order shows no profit of an item that sells in dollars', async ({ page, signIn, demo }) => {
  await signIn()
  const purchaseList = [
    { plu: 'SOAP', description: 'Soap', qty: 1, cost: 27, selling: 1.25 },
    { plu: 'R1', description: 'Basmati', qty: 1, cost: 10, selling: 15 },
  ]
  await demo.behave({ path: 'getOrder/', reply: { orderNum: 1, purchaseList } })
  // The currency comes with the stock look-up and not with the order's line. The selling price of
  // 1.25 is therefore in another currency than the cost of 27, and a profit worked out of the two
  // would mean nothing.
  await demo.behave({ path: '/SOAP', reply: { PLU: 'SOAP', Description: 'Soap', SellingIncl: 1.25, currency: 2 } })
  await page.goto('/editItemsReceived?isGRV=false&supplier=S007&orderNum=1')
  await expect(row(page, 'Basmati')).toContainText('K 15')
  await expect(row(page, 'Soap')).not.toContainText('1.25')
  await row(page, 'Soap').getByRole('button', { name: 'Edit' }).click()
  await expect(page.getByText('Sells in $')).toBeVisible()
  await expect(page.getByLabel('Selling Price')).toHaveCount(0)
})

test('a cost that is mistyped on an order is asked about, also when the order exists already', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  const purchaseList = [{ plu: 'P1', description: 'Goods', qty: 24, cost: 10, selling: 15 }]
  await demo.behave({ path: 'getOrder/', reply: { orderNum: 1, purchaseList } })
  await demo.behave({ path: '/update/1', reply: { success: true } })
  await page.goto('/editItemsReceived?isGRV=false&supplier=S007&orderNum=1')
  await row(page, 'Goods').getByRole('button', { name: 'Edit' }).click()
  // 240 is the worth of the whole line, 24 pieces at 10, typed as the cost of one piece.
  await typeOver(page.getByLabel('Unit Cost (K)'), '240')
  await page.keyboard.press('Enter')
  await page.getByLabel('Purchase Order Reference').fill('Week 9')
  await page.getByLabel('Expected Delivery Date').fill('2040-01-05')
  await press(page, 'Finalize Purchase Order')
  await expect(dialog(page, 'Is this cost right?')).toContainText('Goods: each costs K 240 in place of K 10')
  // Nothing may be sent while the question is still open.
  expect(await demo.received('/update/1')).toEqual([])
  await press(page, 'Order All the Same')
  await expect.poll(() => demo.received('/update/1')).toHaveLength(1)
})

test("from an order of a supplier's page one comes to the orders of all, whatever was looked for there", async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/view-purchase-orders?supplier=S007')
  const supplier = page.getByRole('combobox', { name: 'Supplier' })
  await expect(supplier).toHaveValue('Zambezi Beverages')
  // The detour over the supplier's page matters: the list was last opened for another supplier,
  // and the way back must neither bring that one up nor take the supplier of the order.
  await page.goto('/supplier-update?id=S012')
  await expect(page.getByText('Mkushi Growers').first()).toBeVisible()
  await page.goto('/editItemsReceived?isGRV=false&supplier=S012&orderNum=1916')
  await button(page, 'Return Back to P.O list').click()
  await expect(supplier).toHaveValue('')
})

test('an order of which nothing is left is deleted, and not saved', async ({ page, signIn, demo }) => {
  await signIn()
  const purchaseList = [{ plu: 'P1', description: 'Goods', qty: 1, cost: 10, selling: 15 }]
  await demo.behave({ path: 'getOrder/', reply: { orderNum: 1, purchaseList } })
  await page.goto('/editItemsReceived?isGRV=false&supplier=S007&orderNum=1')
  await row(page, 'Goods').getByRole('button', { name: 'Remove' }).click()
  await page.getByLabel('Purchase Order Reference').fill('Week 9')
  // Reference and date are filled in, so that only the missing lines can be what stops the order.
  await page.getByLabel('Expected Delivery Date').fill('2040-01-05')
  await page.getByRole('button', { name: 'Finalize Purchase Order' }).click()
  await told(page, 'Nothing is left on this order.')
  expect(await demo.received('/update/1')).toEqual([])
})

test("the total of all orders never passes for one supplier's, when the line breaks", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openOrders(page)
  const total = page.getByText(/^\s*Total: K/)
  await expect(total).toBeVisible()
  await demo.behave({ path: 'purchaseOrder/mulonga_cairo/search', breaks: true })
  await choose(page, 'Supplier', 'Zambezi Beverages')
  await button(page, 'Search').click()
  await expect(button(page, 'Retry').first()).toBeVisible()
  // The filter already names one supplier, while the old total is that of all orders. After the
  // failed search it must vanish rather than stand beside that name.
  await expect(total).toHaveCount(0)
})

test("a linked employee's payment in dollars goes for approval, the next employee's doesn't", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ employee: '106' })
  await openOrders(page)
  await page.getByRole('searchbox', { name: 'Find in list' }).fill('Import order')
  const dollars = Number((await row(page, 'Import order').innerText()).match(/\$ ([\d,.]+)/)![1]!.replace(',', ''))
  const kwacha = Number((await page.getByText(/^\s*Total: K/).innerText()).replace(/[^\d.]/g, ''))
  // The list is narrowed to one order, so its total is that order's worth in kwacha. A ratio above
  // 20 shows that the dollars were converted, not simply added up.
  expect(kwacha / dollars).toBeGreaterThan(20)

  await viewMore(page, 'Import order')
  await button(page, 'Pay').click()
  await choose(page, 'Payment Method', 'Dollar Account')
  await button(page, 'Make Payment').click()
  await expect(page.getByText('Please enter a payment reason')).toBeVisible()
  await page.getByLabel('Payment Reason').fill('Deposit')
  await choose(page, 'Account Type', 'Bank Transfer')
  await button(page, 'Make Payment').click()
  await expect(page.getByText('Payment Request Sent for Approval')).toBeVisible()
  // The request carries kwacha although the payment is made from the dollar account.
  expect(await demo.received('expense-requests/create')).toMatchObject([{ body: { amount: kwacha } }])

  // Until it is approved, no list of the supplier's shows it.
  await viewMore(page, 'Import order')
  await button(page, 'Pay').click()
  await expect(dialog(page)).toContainText('Nothing is left to be paid')
  await expect(dialog(page).getByRole('row', { name: 'sent for approval' })).toContainText('taken off')
  // The sum waiting for approval is taken off already, so nothing is proposed that would pay the
  // order twice.
  await expect(page.getByLabel('Payment Amount')).toHaveValue('')
  await button(page, 'Close').last().click()
  await button(page, 'Close').last().click()

  // The change of employee goes by the menu. Loading an address with page.goto would clear what
  // the page keeps in memory, and with it any trace of the first employee's rights that this test
  // looks for.
  await page.getByRole('button', { name: 'Toggle Menu' }).click()
  for (const name of ['Sign Out', 'User Logout', 'Yes, Log Out!']) await page.getByRole('button', { name }).click()
  await page.getByLabel('Password', { exact: true }).fill('1234')
  await page.keyboard.press('Enter')
  await expect(page).not.toHaveURL(/userLogin/)
  await page.getByRole('button', { name: 'Toggle Menu' }).click()
  await page.getByRole('searchbox', { name: 'Search screens' }).fill('Purchase Orders')
  await page.getByRole('navigation', { name: 'Menu' }).getByRole('button', { name: 'Purchase Orders' }).click()
  await button(page, 'Last 7 Days').click()
  await viewMore(page, 'Chisomo')
  await button(page, 'Pay').click()
  await choose(page, 'Payment Method', 'Bank Account')
  await button(page, 'Make Payment').click()
  await expect(page.getByText('Payment Successful')).toBeVisible()
  expect(await demo.received('makePurchaseOrderPayment')).toMatchObject([{ body: { User: 'Chanda' } }])
})

test('an order that a colleague has received meanwhile is not counted once more', async ({ page, signIn, demo }) => {
  const list = (processed: number) =>
    demo.behave({
      path: 'purchaseOrder/mulonga_cairo/search',
      reply: [
        { orderNum: 1, supplier: 'Zambezi', supplierCode: 'S007', Total: 98, Symbol: 'K', approved: 1, processed },
      ],
    })
  await signIn()
  await list(0)
  await page.goto('/view-purchase-orders')
  await viewMore(page, 'Zambezi')
  // The dialog was opened while the order was still open. The press on 'GRV' has to ask once more,
  // or the goods would be counted into stock twice.
  await list(1)
  await button(page, 'GRV').click()
  await expect(dialog(page).getByRole('alert')).toContainText('Purchase order 1 has been received meanwhile.')

  // It may have been paid with its delivery, so nothing is proposed for the order.
  await page.goto('/view-purchase-orders')
  await viewMore(page, 'Zambezi')
  await button(page, 'Pay').click()
  await expect(dialog(page, 'Make Purchase Order Payment')).toContainText('may have been paid with their delivery')
  await expect(page.getByLabel('Payment Amount')).toHaveValue('')
})

test("another store's order with the same number is its own, and only printed here", async ({ page, signIn, demo }) => {
  const order = { orderNum: 1, supplier: 'Zambezi', supplierCode: 'S007', Total: 98, Symbol: 'K' }
  // Both orders have the number 1 and differ only in their store, so the number alone can't tell
  // them apart. The one from the other store must not offer to be deleted here.
  await demo.behave({
    path: 'purchaseOrder/mulonga_cairo/search',
    reply: [order, { ...order, supplier: 'Nakambala', storeName: 'Ndola', storeDB: 'mulonga_ndola' }],
  })
  await signIn()
  await page.goto('/view-purchase-orders')
  await viewMore(page, 'Nakambala')
  await expect(dialog(page)).toContainText('This order belongs to Ndola')
  await expect(button(dialog(page), 'Delete')).toBeHidden()
})

test('a store with a gate receives only what was counted there', async ({ page, signIn }) => {
  await signIn({ store: 'mulonga_ndola' })
  await openOrders(page)
  await viewMore(page, 'Nakambala')
  await button(page, 'GRV').click()
  // Without a gate entry the order stays where it is. The next one has been counted at the gate,
  // so it leads to that entry instead of the receiving page.
  await expect(page.getByText(/Purchase Order\. \d+ Not Processed at Gate Entry/)).toBeVisible()
  await viewMore(page, 'Chisomo')
  await button(page, 'GRV').click()
  await expect(page).toHaveURL(/view-gate-entry\?gateEntryID=300&supplier=S001&orderNumber=\d+/)
})
