/*
 * These tests type amounts and dates that a field must refuse, and check that nothing is computed,
 * sent or silently replaced because of them. The usual path is to type the entry, press the button
 * that would use it, find the text unchanged and the focus back in its field, then mend it and
 * look at the request. `demo.received` shows what reached the services, so an empty list proves a
 * refusal and the body proves the figure that was taken. Some tests type the mended figure
 * straight over the refused one, which works because the returned focus selects the old text.
 */
import { capture, press as pressByKey } from '../areaSteps/receiving.ts'
import { findInStock } from '../areaSteps/stock.ts'
import { button, dialog, press, refused, rows, scan, told, type, typeInto, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The item that the tests for editing, adjusting and resuming a delivery share.
 */
const matches = '6001000000377'

/** Types what can't be taken, and presses the button that would use it. */
async function tryWith(page: Page, label: string | RegExp, entry: string, name: string) {
  const quantity = page.getByRole('textbox', { name: label }).first()
  await typeOver(quantity, entry)
  await press(page, name)
  await expect(quantity).toHaveValue(entry)
  await expect(quantity).toBeFocused()
  // The locator is looked up anew at each use and means the first match at that time. A caller
  // that reorders the rows has to find its field in another way.
  return quantity
}

test('a quantity that a delivery note can’t take is not invoiced as 1', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/DeliveryNotes')
  // The number of the note is the first run of four digits in the row's text. Without one the test
  // stops here.
  await page.goto(`/invoice-delivery-note?saleNumber=${/\d{4}/.exec(await rows(page).first().innerText())![0]}`)
  // "1,500" may mean 1500 or 1.5, and "2.1255" has four decimal places. Neither may open the
  // dialog that leads on to the invoice.
  for (const entry of ['1,500', '2.1255']) {
    await tryWith(page, /^Quantity of/, entry, 'Proceed To Invoice')
    await expect(dialog(page)).toHaveCount(0)
  }
  await press(page, 'View Back Order')
  // A refused quantity must not count as a shortfall either, so the back order lists nothing.
  await expect(dialog(page)).not.toContainText('Qty:')
  await page.keyboard.press('Escape')

  // The refusal goes with its row.
  await button(rows(page).first(), /^Delete/).click()
  await press(page, 'Yes, delete it!')
  await expect(rows(page)).toHaveCount(1)
  await press(page, 'Proceed To Invoice')
  await expect(dialog(page, 'Reference')).toBeVisible()
})

test('no row of a transfer search is left out for how its quantity is written', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/transfer-items-search?storeID=4102')
  await page.getByRole('textbox', { name: 'Item Description' }).fill('rice')
  await page.keyboard.press('Enter')
  // A good quantity in the second row, beside the bad one in the first. The button must not add
  // the good row and drop the other without a word.
  await typeOver(rows(page).nth(1).getByRole('textbox'), '2')
  const quantity = await tryWith(page, /^Send Qty of/, '1,200', 'Add to Transfer')
  await typeOver(quantity, '12')
  await press(page, 'Add to Transfer')
  await expect(rows(page)).toHaveCount(2)
})

test('an item below 0 can be renamed, and a level below 0 set', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto(`/stock-edit?plu=${matches}`)
  await typeOver(page.getByLabel('Inclusive Cost'), '-11.6')
  await press(page, 'SAVE')
  // A cost below 0 is questioned when it is typed. The later renaming saves without that question,
  // although the cost is still below 0.
  await press(dialog(page, 'Is this cost right?'), 'Save All the Same')
  await told(page, 'Item Updated Successfully')
  await page.reload()
  await expect(page.getByLabel('Inclusive Cost')).toHaveValue('-11.6')
  await page.getByRole('textbox', { name: 'Name' }).fill('Matches 10s')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  // Both saves were received, so the last one is looked at. The -11.6 on the screen is sent as
  // -10, which is -11.6 / 1.16.
  expect((await demo.received('createItem')).at(-1)!.body).toMatchObject({ Description: 'Matches 10s', InclCost: -10 })

  await (await findInStock(page, matches, '/stock-adjustment')).getByRole('button').click()
  await typeOver(page.getByLabel('Adjustment Qty'), '-3')
  await page.getByLabel('Reason').fill('Sold before it came')
  await press(page, 'Adjust Qty')
  // The same -3 is refused as an adjustment and taken as a new level. The list below must match in
  // length too, so it also shows that the refused press sent nothing.
  await refused(page, 'At least 0')
  await page.getByLabel('Set New Level').check()
  await press(page, 'Adjust Qty')
  await told(page, /quantity has been adjusted successfully/)
  expect(await demo.received('adjustment', 'POST')).toMatchObject([{ body: { qty: -3, adjustmentType: 2 } }])
  // The next one is scanned at once.
  await scan(page, '6001000000742')
  await expect(rows(page, 'Dish Washing')).toHaveCount(1)
})

test('goods counted at the gate wait for a cost that can be read', async ({ page, signIn, demo }) => {
  await signIn({ store: 'mulonga_ndola' })
  await page.goto('/view-gate-entry?gateEntryID=300&supplier=S001')
  await page.getByRole('textbox', { name: /Invoice/ }).fill('INV 7')
  const entry = await tryWith(page, /^Mark up/, '2x', 'Update & Receive Stock')
  // From here the field is found by its label, because sorting may put another item in the first
  // row.
  const markup = page.getByLabel((await entry.getAttribute('aria-label'))!)
  // Sorting both ways moves the rows while "2x" is still refused. The text has to go with its
  // item, and the next press must still find it.
  for (const order of ['ascending', 'descending']) {
    await page.getByRole('button', { name: 'Description' }).click()
    await expect(page.getByRole('columnheader', { name: 'Description' })).toHaveAttribute('aria-sort', order)
  }
  await expect(markup).toHaveValue('2x')
  await press(page, 'Update & Receive Stock')
  await expect(markup).toBeFocused()
  expect(await demo.received('CreateGRV')).toEqual([])
  await typeOver(markup, '25')
  await press(page, 'Update & Receive Stock')
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
})

test('a count that can’t be read stays until it is mended, whatever is searched or loaded', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/stock-take')
  await press(page, 'Start Stock Take')
  const first = rows(page).first().getByRole('textbox')
  // `first` means whatever row is on top, `count` the item that was counted. Searching and loading
  // change the rows, so the later checks need the second.
  const count = page.getByLabel((await first.getAttribute('aria-label'))!)
  await first.click()
  await page.keyboard.type('1,200', { delay: 40 })
  const search = page.getByRole('searchbox', { name: 'Search Item' })
  await search.click()
  await page.keyboard.type('juice', { delay: 40 })
  await expect(rows(page, /JUICE/).first()).toBeVisible()
  // The one row that doesn't match the search is the item with the unreadable count, which stays
  // in sight until it is mended.
  await expect(rows(page).filter({ hasNotText: /JUICE/ })).toHaveCount(1)
  await expect(count).toHaveValue('1,200')

  await page.getByLabel('Clear Search Item').click()
  // The sixth row without juice shows that the whole list is back, not just the row that was held
  // in sight.
  await expect(rows(page).filter({ hasNotText: /JUICE/ }).nth(5)).toBeVisible()
  await press(page, 'Load More Items')
  await expect(page.getByText('400 items loaded')).toBeVisible()
  await press(page, 'Finalize Stock Take')
  await expect(count).toBeFocused()
  await expect(count).toHaveValue('1,200')
  // Typed without clearing the field first. Had the focus not selected "1,200", the new figures
  // would be added to it and the request couldn't hold 1200.
  await page.keyboard.type('1200', { delay: 40 })
  await press(page, 'Finalize Stock Take')
  await press(page, 'Yes, finalize stock take!')
  await expect(dialog(page, 'Success')).toBeVisible()
  expect((await demo.received('apply-chunk'))[0]!.body).toMatchObject({ lines: [{ countedQty: 1200 }] })
})

test('a count that can’t be read outlasts the turn of a phone', async ({ page, signIn }) => {
  const [upright, lying] = [
    { width: 390, height: 844 },
    { width: 844, height: 390 },
  ]
  await page.setViewportSize(upright)
  await signIn()
  await page.goto('/stock-take')
  await press(page, 'Start Stock Take')
  const count = rows(page).first().getByRole('textbox')
  await typeOver(count, '1,200')
  // The window changes its shape while the field has the focus and holds an unreadable text. A
  // layout that built the field anew would lose both.
  await page.setViewportSize(lying)
  await expect(count).toBeFocused()
  await press(page, 'Finalize Stock Take')
  await expect(count).toBeFocused()
  await expect(count).toHaveValue('1,200')
  await type(page, '1200\t')
  await page.getByRole('searchbox', { name: 'Search Item' }).click()
  // The column headers of the wide layout are looked for after the field has been left. Until then
  // the test asks just for the field's focus and text.
  await expect(page.getByRole('columnheader').first()).toBeVisible()
  await expect(count).toHaveValue('1200')
})

test('a year of two digits is not taken for the year 27', async ({ page, signIn, demo }) => {
  await signIn()
  await capture(page, false)
  const delivery = page.getByLabel('Expected Delivery Date')
  // A date field holds this value when the year is typed as 27: a complete date, but in the first
  // century.
  await delivery.fill('0027-01-05')
  await pressByKey(page, 'Finalize Purchase Order')
  await expect(page.getByText('Please type the full year')).toBeVisible()
  await expect(delivery).toHaveValue('0027-01-05')
  // Other requests under the same path aren't counted, only those that end after one more part:
  // "purchaseOrder/S004" would count, "purchaseOrder/S004/lines" would not.
  const created = async () =>
    (await demo.received('purchaseOrder/', 'POST')).filter(({ path }) => /purchaseOrder\/\w+$/.test(path))
  expect(await created()).toEqual([])
  await delivery.fill('2040-01-05')
  await pressByKey(page, 'Finalize Purchase Order')
  await expect(page.getByText('Purchase order successfully created.')).toBeVisible()
  expect(await created()).toHaveLength(1)
})

test('a payment is not dated in the year 26, nor with half a date', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/store/accounting/payments')
  const date = page.getByLabel('Transaction Date')
  const create = () => press(page, 'Create Payment')
  await typeInto(page, 'Total Amount', '250')
  await typeInto(page, 'Customer Ref Value', '58')
  await typeInto(page, 'Customer Name', 'Chainda Clinic')

  // The month is what a press on the left end and the first figures concern.
  await date.click({ position: { x: 20, y: 12 } })
  // Typed into the parts of the field one after the other: month 03, day 05, year 26. The field
  // makes the year 0026 of it.
  await type(page, '030526')
  await create()
  await expect(page.getByText('Please type the full year')).toBeVisible()
  await expect(date).toHaveValue('0026-03-05')

  await date.click({ position: { x: 20, y: 12 } })
  // This empties the month and leaves day and year. A browser reports such a date as an empty
  // value, so the message must tell a half date from none.
  await page.keyboard.press('Backspace')
  await create()
  await expect(page.getByText('Please complete the date')).toBeVisible()
  expect(await demo.received('payments/create')).toEqual([])

  await date.click({ position: { x: 20, y: 12 } })
  // The same month and day with all four figures of the year. One request in the list shows that
  // the two refused tries sent nothing.
  await type(page, '03052026')
  await create()
  await expect.poll(() => demo.received('payments/create')).toMatchObject([{ body: { TxnDate: '2026-03-05' } }])
})

test('prices are not computed from an entry that its field refuses', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto(`/stock-edit?plu=${matches}`)
  const [cost, profit, selling] = ['Inclusive Cost', 'Gross Profit %', /^Selling Incl/].map((name) =>
    page.getByLabel(name),
  )
  const price = await selling!.inputValue()

  // A slip that is deleted at once changes nothing.
  await profit!.press('End')
  await type(page, 'x')
  await page.keyboard.press('Backspace')
  await page.keyboard.press('Tab')
  await expect(selling!).toHaveValue(price)

  await typeInto(page, 'Inclusive Cost', '12.345')
  await expect(page.getByText('At most 2 decimal places')).toBeVisible()
  await expect(selling!).toHaveValue(price)
  // The markup is good, but the cost it applies to has three decimal places. Saving has to lead
  // back to the cost instead of using an older one.
  await typeInto(page, 'MarkUp', '50')
  await press(page, 'SAVE')
  await expect(cost!).toBeFocused()
  await type(page, '11.6')
  await typeInto(page, 'MarkUp', '50')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  // 11.6 with a markup of 50 % makes 17.4, and the cost is sent as 11.6 / 1.16 = 10. The single
  // entry shows that the refused save wasn't sent.
  expect(await demo.received('createItem')).toMatchObject([{ body: { InclCost: 10, SellingIncl: 17.4 } }])
})

test('a markup that is typed beside a refused cost makes its price of the mended one', async ({
  page,
  signIn,
  demo,
}) => {
  const items = [{ PLU: matches, Description: 'Matches', qty: 10, InclCost: 11.6, selling: 15, SellingIncl: 15 }]
  await signIn()
  // The saved delivery is made up here and has to be in place before the page asks for it.
  await demo.behave({ path: /GRV\/\w+\/9999$/, reply: { invoiceNumber: 'INV-7', items } })
  await page.goto('/resume-saved-grv?isGRV=true&supplier=S004&savedGrv=9999')
  await press(rows(page, 'Matches'), /^Edit /)
  const selling = page.getByRole('textbox', { name: /^Selling Price/ })
  const price = await selling.inputValue()
  await typeInto(page, 'Exclusive Cost', '18.345')
  await typeInto(page, 'Markup (%)', '30')
  await page.keyboard.press('Tab')
  await expect(selling).toHaveValue(price)
  await typeInto(page, 'Exclusive Cost', '18.35')
  await page.keyboard.press('Tab')
  // The markup isn't typed again, it applies to the mended cost: 18.35 × 1.16 × 1.3 = 27.6718, so
  // 27.67. The refused 18.345 would have given 27.66, so the last figure shows which cost was
  // used.
  await expect(selling).toHaveValue('27.67')
})

test('a delivery takes no price from a cost that could mean two figures', async ({ page, signIn, demo }) => {
  await signIn()
  await capture(page)
  await press(page, /^Edit /)
  const selling = page.getByRole('textbox', { name: /^Selling Price/ })
  const price = await selling.inputValue()
  const cost = page.getByRole('textbox', { name: /^Unit Cost/ })
  await typeOver(cost, '1,250')
  await expect(page.getByText('Type 1250 or 1.25, without the comma')).toBeVisible()
  await expect(selling).toHaveValue(price)
  // Enter would normally take the row. With a refused cost it must leave the field open with its
  // text.
  await page.keyboard.press('Enter')
  await expect(cost).toHaveValue('1,250')
  await typeOver(cost, '25\n')
  await pressByKey(page, 'Finalize GRV')
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
  const { body } = (await demo.received('CreateGRV'))[0]!
  // The cost has changed to 25, but the selling price is still the one from before the refused
  // entry.
  expect(body).toMatchObject({ items: [{ InclCost: 25, selling: Number(price) }] })
})

test('a delivery waits for a refused markup or price, whatever else is typed', async ({ page, signIn, demo }) => {
  await signIn()
  await capture(page)
  await press(page, /^Edit /)
  const markup = page.getByRole('textbox', { name: /^Markup/ })
  const selling = page.getByRole('textbox', { name: /^Selling Price/ })
  const price = await selling.inputValue()
  await typeInto(page, 'Markup (%)', '30%')
  // A good cost beside the refused "30%". No price may be made of it, neither with an older markup
  // nor by reading the 30 out of the text.
  await typeInto(page, 'Unit Cost (K)', '20')
  await expect(selling).toHaveValue(price)
  await expect(markup).toHaveValue('30%')
  await page.keyboard.press('Enter')
  await expect(markup).toBeFocused()
  await type(page, '30')
  await page.keyboard.press('Tab')
  // The mended markup now applies to the cost typed meanwhile: 20 × 1.3 = 26.
  await expect(selling).toHaveValue('26')

  await typeInto(page, 'Selling Price (K)', 'K 27.5')
  // With the markup of 30 a cost of 21 would make 27.3. That must not overwrite the refused price,
  // which the user still has to mend.
  await typeInto(page, 'Unit Cost (K)', '21')
  await expect(selling).toHaveValue('K 27.5')
  await page.keyboard.press('Enter')
  await expect(selling).toBeFocused()
  await type(page, '27.5\n')
  // The field disappears once its row is taken, so the delivery is finalized with the mended price
  // and not while the row is still being edited.
  await expect(selling).toBeHidden()
  await pressByKey(page, 'Finalize GRV')
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
  expect((await demo.received('CreateGRV'))[0]!.body).toMatchObject({ items: [{ InclCost: 21, selling: 27.5 }] })
})

test('a blank is no amount: neither over a rate nor for what was counted in a safe', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/currency')
  await press(page, /Edit currency.*Dollar/)
  const rate = page.getByLabel('Currency Rate')
  await expect(rate).toBeFocused()
  // A space and Enter. The blank must not pass as a rate of 0.
  await type(page, ' \n')
  await expect(rate).toHaveValue('')
  await press(dialog(page), 'Close')

  await page.goto('/view-safe?chartID=1002')
  await press(page, 'Safe Close / Finalize')
  await press(page, 'Close Safe / Finalize')
  const counted = page.getByLabel('Actual Balance')
  await expect(counted).toBeFocused()
  // The second round puts a good figure in first and then a blank over it. Enter must not fall
  // back on the 5010 that stood there.
  for (const entry of [' ', '5010']) {
    await typeOver(counted, entry)
    await page.keyboard.press('Control+a')
    await type(page, ' \n')
    await expect(counted).toBeFocused()
  }
  // One look at the end covers both halves: neither a rate nor the closing of the safe was sent.
  expect([...(await demo.received('currency/', 'PUT')), ...(await demo.received('closeSafe'))]).toEqual([])
})
