/*
 * Drives the purchasing and goods-receiving screens in a browser against a demo service, from
 * writing an order to booking its delivery and managing suppliers. A test signs in, opens a screen
 * by URL or from a list, and works it by scans, keys and presses. Canned replies are registered
 * through demo.behave before the step that asks for them, and demo.received gives back what the
 * screens sent, so the final checks are mostly on request bodies. Expected values are looked up in
 * the demo purchases or computed from them, not written out where they could drift from that data.
 */
import { priceFrom } from '../../demo/purchasing/purchases.data.ts'
import {
  answer,
  capture,
  field,
  press,
  purchasesIn,
  receive,
  receivingOpenings,
  scanItem,
  startScanning,
} from '../areaSteps/receiving.ts'
import { dialog, lookElsewhere, rows, scan, told, type, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

/**
 * Shared by the tests at module level and only read here. The tests at the gate work in another
 * store, so they call purchasesIn with that store instead.
 */
const bought = purchasesIn()

test('an order is raised with picks below minimum, and linked only once it exists', async ({ page, signIn, demo }) => {
  const currency = bought.currencyOf(bought.supplier('S013'))
  await signIn()
  await page.goto('/stock-received-supplier')
  await rows(page).filter({ hasText: 'S013' }).dblclick()
  await press(page, 'Create Purchase Order')
  await press(page, 'Order below minimum')
  // A locator is looked up anew at each use, so this one constant serves for every time the dialog
  // is opened again, also after the page has changed.
  const picker = page.getByRole('dialog', { name: 'Purchase from below Minimum' })
  await picker.locator('[data-row]').nth(0).click()
  await picker.locator('[data-row]').nth(1).click()
  // The row's text has to be read before SAVE, because an added item is no longer offered in the
  // picker. The PLU found in that text leads back to the demo item, whose prices the order is
  // checked against at the end.
  const picked = await picker.locator('[data-row]').nth(1).innerText()
  const second = bought.listed('S013').find(({ PLU }) => picked.includes(PLU))
  await press(page, 'SAVE')

  await rows(page).first().getByRole('button', { name: 'Edit' }).click()
  await type(page, '50')
  await typeOver(field(page, 'Unit Cost'), '3.5')
  await page.keyboard.press('Enter')
  await press(page, 'Order below minimum')
  // The search is left on a term that matches nothing, then the dialog is closed and opened again.
  // If the term survived, the picker would come up empty and look as if nothing were below
  // minimum.
  const search = picker.getByRole('searchbox')
  await search.fill('zzz')
  await expect(picker.locator('[data-row]')).toHaveCount(0)
  await press(page, 'Close')
  await press(page, 'Order below minimum')
  await expect(search).toHaveValue('')
  // Whoever ticks all of them orders nothing twice.
  await expect(picker).toContainText('Not shown, since added already: 2 items')
  await expect(picker.locator('[data-row]').filter({ hasText: second!.PLU })).toHaveCount(0)
  await press(page, 'Close')

  await page.getByRole('combobox', { name: 'Description' }).fill('Zambezi Pop')
  await page.getByRole('option', { name: 'Zambezi Pop' }).first().click()
  // The price of an item picked by its description is fixed on an order, so the keyboard goes
  // straight to the quantity. The bare typing that follows depends on that focus.
  await expect(field(page, 'Selling Price')).not.toBeEditable()
  await expect(field(page, 'Quantity Received')).toBeFocused()
  await type(page, '24\n')

  await field(page, 'Purchase Order Reference').fill('Week 12/A')
  await press(page, 'Finalize Purchase Order')
  await expect(page.getByText('Please Specify Delivery Date')).toBeVisible()
  await page.getByLabel('Expected Delivery Date').fill('2040-01-05')
  await typeOver(field(page, 'Link to Invoice'), '501')
  // The refusal holds for one request. The order is turned down at the first press and goes
  // through at the second with the form unchanged, which shows that a refused order keeps what was
  // entered.
  await demo.behave({ path: /purchaseOrder\/\w+$/, status: 400, reply: { message: 'Over the budget' }, times: 1 })
  await press(page, 'Finalize Purchase Order')
  await expect(page.getByText('Over the budget')).toBeVisible()
  // No link may be sent for an order that was refused, or the invoice would point at an order that
  // does not exist. After the second press there is exactly one.
  expect(await demo.received('link-to-invoice')).toEqual([])

  await press(page, 'Finalize Purchase Order')
  await answer(page, 'Success!', 'OK')
  await expect(page).toHaveURL('/view-purchase-orders')
  expect(await demo.received('link-to-invoice')).toHaveLength(1)
  // The lines stand in the order they were added: the first pick, edited to 50 at 3.5, the second
  // pick at its default quantity of 1, then the 24 of Zambezi Pop. The cost of the second pick is
  // compared loosely, to one decimal, after priceFrom has worked it out for the supplier's
  // currency.
  expect((await demo.received('purchaseOrder/', 'POST'))[1]!.body).toMatchObject({
    supplier: 'S013',
    items: [
      { qty: 50, InclCost: 3.5 },
      { qty: 1, InclCost: expect.closeTo(priceFrom(second!, currency).InclCost, 1), price1: second!.Price1 },
      { qty: 24 },
    ],
  })

  // The next day they aren't here yet.
  await page.goto('/stock-received-supplier')
  await rows(page).filter({ hasText: 'S013' }).dblclick()
  await press(page, 'Create Purchase Order')
  await press(page, 'Order below minimum')
  // Items that are already on order are hidden from the picker until the box is ticked, and then
  // say how many are on order. That keeps the next person from ordering them again unawares.
  const ordered = picker.locator('[data-row]').filter({ hasText: second!.PLU })
  await expect(picker).toContainText('Also those on order')
  await expect(ordered).toHaveCount(0)
  await picker.getByLabel('Also those on order').check()
  await expect(ordered).toContainText(/On order \d+/)
})

test('the same order that two people write on one day is asked about', async ({ page, signIn, demo }) => {
  // Stops right after the press and leaves the dialog to the caller, because the first call ends
  // in success and the second in a question. The two calls differ in their reference only, so it
  // is the same content that sets off the question.
  const order = async (quantity: number, reference: string) => {
    await capture(page, false, quantity)
    await typeOver(field(page, 'Purchase Order Reference'), reference)
    await press(page, 'Finalize Purchase Order')
  }
  await signIn()
  await order(7, 'Short')
  await answer(page, 'Success!', 'OK')
  await order(7, 'Monday')
  await expect(page.getByRole('alertdialog', { name: 'Ordered before?' })).toContainText(
    /Order \d+ "Short" has the same/,
  )
  await answer(page, 'Ordered before?', "Don't Send")
  // Searches are posted under the same path, so they are dropped before counting. The one order
  // left is the first; the second was held back by the answer.
  expect((await demo.received('purchaseOrder/', 'POST')).filter(({ path }) => !path.includes('search'))).toHaveLength(1)
})

test("a new order is in the list that opens, also after a look at last month's", async ({ page, signIn }) => {
  await signIn()
  await page.goto('/view-purchase-orders')
  // Last month's filter would hide an order written today. It is set before the order is created,
  // so that the check for the new row fails if the list comes back with that filter still on.
  await press(page, 'Last Month')
  await press(page, 'Create a Purchase Order')
  await type(page, 'Manzi\n')
  await expect(dialog(page).getByRole('combobox', { name: 'Supplier' })).toHaveValue('Manzi Pure Water')
  await page.keyboard.press('Enter')
  // The scan acts on whatever has the keyboard, so the test waits until the order form has taken
  // the focus from the supplier dialog.
  await expect(page.getByRole('combobox', { name: 'Description' })).toBeFocused()
  await scan(page, bought.listed('S008')[0]!.PLU)
  await type(page, '24\n')
  await typeOver(field(page, 'Purchase Order Reference'), 'As last month')
  // A year with its digits swapped, 2004 for 2040. The form asks about it instead of refusing it,
  // and Back returns to the same order, where only the date needs correcting.
  await page.getByLabel('Expected Delivery Date').fill('2004-01-05')
  await press(page, 'Finalize Purchase Order')
  await answer(page, 'Is the delivery date right?', 'Back')
  await page.getByLabel('Expected Delivery Date').fill('2040-01-05')
  await press(page, 'Finalize Purchase Order')
  await answer(page, 'Success!', 'OK')
  await expect(rows(page, 'As last month')).toHaveCount(1)

  // The open orders of the weeks before are one press away.
  await press(page, 'Today')
  await expect(rows(page, 'Import order')).toHaveCount(0)
  await press(page, 'Show All')
  await expect(rows(page, 'As last month')).toHaveCount(1)
  await expect(rows(page, 'Import order')).toHaveCount(1)
})

test('of an approved order only what came is received, at the approved costs', async ({ page, signIn, demo }) => {
  // An order can be received when it is approved and has no processed date. The tests below pick
  // theirs by the same condition.
  const order = bought.orders.rows.find(({ approved, processedDate }) => approved && !processedDate)!
  // Two extra lines with an ordered quantity of 0, NONE7 with 7 on hand and NONE0 with none. They
  // show that stock on hand is never taken for a received quantity.
  const unordered = [7, 0].map((currentQTY) => ({ ...order.items[0]!, plu: `NONE${currentQTY}`, qty: 0, currentQTY }))
  await signIn()
  await demo.behave({ path: `getItems/${order.orderNum}`, reply: [...order.items, ...unordered] })
  await page.goto(
    `/stock-receive-items?isGRV=true&isConvert=true&supplier=${order.supplier}&orderNumber=${order.orderNum}`,
  )
  await field(page, 'Supplier Invoice No.').fill('INV-3')
  await expect(page.getByRole('main').getByRole('button', { name: /^(Remove|New Item)/ })).toHaveCount(0)
  // The order needs at least three lines: one counted short, one counted as zero, and one left
  // untouched, which is received as ordered.
  const [short, missing, ...whole] = order.items
  await expect(rows(page).first()).toContainText(`of ${short!.qty} ordered`)
  await scan(page, short!.plu)
  await expect(rows(page)).toHaveCount(1)
  await type(page, '1')
  // The scan narrowed the list to the one scanned item. Clearing the search brings the other lines
  // back, so that the next one can be reached.
  await page.getByRole('searchbox', { name: 'Search', exact: true }).fill('')
  await page.getByRole('textbox', { name: `Quantity Received of ${missing!.description}` }).click()
  await type(page, '0')
  await expect(rows(page, missing!.plu)).toHaveClass(/tinted/)
  await expect(rows(page, whole[0]!.plu)).not.toHaveClass(/tinted/)
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  const body = (await demo.received('CreateGRV'))[0]!.body as { items: { selling: number }[] }
  // The order holds the price in whole cents, which are no price of the shop's.
  const { Rate } = bought.currencyOf(bought.supplier(order.supplier))
  const item = bought.listed(order.supplier).find(({ PLU }) => PLU === short!.plu)!
  // The selling price is sent in the supplier's currency. Multiplied by the rate it must give the
  // shop's own price to six decimals, which a price rounded to whole cents would miss.
  expect(body.items[0]!.selling * Rate).toBeCloseTo(item.SellingIncl, 6)
  // toMatchObject ignores extra properties but compares arrays by length too. So this also proves
  // that the line counted as 0 and both unordered lines were left out.
  expect(body).toMatchObject({
    purchaseOrder: String(order.orderNum),
    // What nobody ordered did not come, however much of it is on hand.
    items: [{ ...short!, qty: 1 }, ...whole].map(({ plu, qty, cost }) => ({ PLU: plu, qty, InclCost: cost })),
  })
})

test('what is counted after a scan lands at the scanned item, whatever line the keyboard was in', async ({
  page,
  signIn,
}) => {
  const { supplier, orderNum, items } = bought.orders.rows.find(
    ({ approved, processedDate, items: ordered }) => approved && !processedDate && ordered.length > 2,
  )!
  const [left, refused, last] = items
  // The name is matched exactly, since by default a name matches as a substring and one
  // description may be contained in another.
  const count = ({ description }: { description: string }) =>
    page.getByRole('textbox', { name: `Quantity Received of ${description}`, exact: true })
  await signIn()
  await page.goto(`/stock-receive-items?isGRV=true&isConvert=true&supplier=${supplier}&orderNumber=${orderNum}`)
  // Waits for the order's lines to arrive. A scan before that would find nothing to count.
  await expect(rows(page, left!.plu)).toHaveCount(1)
  await scan(page, left!.plu)
  await expect(count(left!)).toBeFocused()
  await type(page, '3')
  // To the buttons of its line.
  await page.keyboard.press('Tab')
  await scan(page, refused!.plu)
  await expect(count(refused!)).toBeFocused()
  // A count with a comma is not accepted, yet it stays in the field as typed, so that whoever
  // counted can see it and put it right after going on to other items.
  await type(page, '1,250')
  await scan(page, last!.plu)
  await expect(count(last!)).toBeFocused()
  await type(page, '2')
  await page.getByRole('searchbox', { name: 'Search', exact: true }).fill('')
  await expect(count(left!)).toHaveValue('3')
  await expect(count(refused!)).toHaveValue('1,250')
  await expect(count(last!)).toHaveValue('2')
  // Counted again, it is the first count still, and adds nothing to what was ordered.
  await scan(page, refused!.plu)
  await type(page, '4')
  await page.keyboard.press('Tab')
  await expect(count(refused!)).toHaveValue('4')
})

test('counts that are typed down the list of an order land one by one, by Tab as by Enter', async ({
  page,
  signIn,
  demo,
}) => {
  const { supplier, orderNum } = bought.orders.rows.find(({ approved, processedDate }) => approved && !processedDate)!
  // More than a page of them.
  const items = bought
    .listed(supplier)
    .slice(0, 12)
    .map(({ PLU, Description, InclCost }) => ({ plu: PLU, description: Description, qty: 5, cost: InclCost }))
  await demo.behave({ path: `getItems/${orderNum}`, reply: items })
  const count = ({ description }: { description: string }) =>
    page.getByRole('textbox', { name: `Quantity Received of ${description}`, exact: true })
  const [first, second, third, fourth] = items
  await signIn()
  await page.goto(`/stock-receive-items?isGRV=true&isConvert=true&supplier=${supplier}&orderNumber=${orderNum}`)
  await count(first!).click()
  // Both keys move to the count of the next line, skipping the buttons in between. Three counts
  // typed from the first line on therefore leave the keyboard in the fourth.
  for (const [typed, key] of [
    ['21', 'Tab'],
    ['11', 'Tab'],
    ['32', 'Enter'],
  ] as const) {
    await type(page, typed)
    await page.keyboard.press(key)
  }
  await expect(count(fourth!)).toBeFocused()
  await expect(count(first!)).toHaveValue('21')
  await expect(count(second!)).toHaveValue('11')
  await expect(count(third!)).toHaveValue('32')
  // The buttons are reached backwards, and from the last count.
  await page.keyboard.press('Shift+Tab')
  await expect(rows(page, third!.plu).getByRole('button', { name: 'Edit' })).toBeFocused()
  // The last row on the first page is items[9], and Tab goes on to items[10] beyond it. The same
  // steps are then repeated with the last row of all, items[11], where no count follows and Tab
  // reaches the Edit button instead.
  await rows(page).last().getByRole('textbox').click()
  await page.keyboard.press('Tab')
  await expect(count(items[10]!)).toBeFocused()
  await rows(page).last().getByRole('textbox').click()
  await page.keyboard.press('Tab')
  await expect(rows(page).last().getByRole('button', { name: 'Edit' })).toBeFocused()
})

test('an ordered item that stands on two pallets is counted at each of them', async ({ page, signIn, demo }) => {
  const { supplier, orderNum, items } = bought.orders.rows.find(
    ({ approved, processedDate, items: ordered }) => approved && !processedDate && ordered.length > 2,
  )!
  // The second item serves to end a count: scanning it moves the keyboard away and settles what
  // was typed for the first. It is scanned twice but counted once, so it must end at 1.
  const [spread, other] = items
  const count = page.getByRole('textbox', { name: `Quantity Received of ${spread!.description}`, exact: true })
  await signIn()
  await page.goto(`/stock-receive-items?isGRV=true&isConvert=true&supplier=${supplier}&orderNumber=${orderNum}`)
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-8')
  // All that was ordered stands on the first one, and some more on the second.
  await scan(page, spread!.plu)
  await type(page, String(spread!.qty))
  await scan(page, other!.plu)
  await type(page, '1')
  await scan(page, spread!.plu)
  await expect(rows(page, spread!.plu)).toContainText('Adds to the')
  await type(page, '1.5')
  await scan(page, other!.plu)
  // Only looked at.
  await scan(page, spread!.plu)
  // After a repeated scan the field is empty, ready for a further count. Leaving it empty adds
  // nothing and shows the total again: with 10 ordered and 1.5 added, 11.5.
  await expect(count).toHaveValue('')
  await page.keyboard.press('Tab')
  await expect(count).toHaveValue(String(spread!.qty + 1.5))
  // A further count that was refused is over once the line is edited.
  await scan(page, spread!.plu)
  await type(page, '1,250')
  await rows(page, spread!.plu).getByRole('button', { name: 'Edit' }).click()
  await typeOver(page.getByRole('textbox', { name: 'Quantity Received', exact: true }), '30')
  await page.keyboard.press('Enter')
  await expect(count).toHaveValue('30')
  // Whoever presses into the count corrects it.
  await typeOver(count, '1002')
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  expect((await demo.received('CreateGRV'))[0]!.body).toMatchObject({
    items: [
      { PLU: spread!.plu, qty: 1002 },
      { PLU: other!.plu, qty: 1 },
      ...items.slice(2).map(({ plu }) => ({ PLU: plu })),
    ],
  })
})

test('what an invoice costs more than its order is corrected while the goods are counted', async ({
  page,
  signIn,
  demo,
}) => {
  const order = bought.orders.rows.find(({ approved, processedDate }) => approved && !processedDate)!
  const { supplier, orderNum, items } = order
  const [dearer, scanned] = items
  // Rounded once, so that the cost typed and the cost expected in the request are the same number.
  // For a cost of 100, the product is 110.00000000000001 in floating point and becomes 110.
  const newCost = Number((dearer!.cost * 1.1).toFixed(2))
  await signIn()
  await page.goto(`/stock-receive-items?isGRV=true&isConvert=true&supplier=${supplier}&orderNumber=${orderNum}`)
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-6')
  await rows(page, dearer!.plu).getByRole('button', { name: 'Edit' }).click()
  await typeOver(field(page, 'Unit Cost'), String(newCost))
  // The next scan ends the edit, and is counted in the list.
  await scan(page, scanned!.plu)
  await expect(rows(page)).toHaveCount(1)
  await type(page, '1')
  await expect(field(page, 'Unit Cost')).toHaveCount(0)
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  expect((await demo.received('CreateGRV'))[0]!.body).toMatchObject({
    items: [
      { PLU: dearer!.plu, qty: dearer!.qty, InclCost: newCost },
      { PLU: scanned!.plu, qty: 1 },
      ...items.slice(2).map(({ plu, cost }) => ({ PLU: plu, InclCost: cost })),
    ],
  })
})

test('whoever may not see prices only counts what came of an order', async ({ page, signIn, demo }) => {
  const { supplier, orderNum } = bought.orders.rows.find(({ approved, processedDate }) => approved && !processedDate)!
  // The rights of the group are replaced so that goods may be received but prices not seen. Edit
  // is where a line's cost is changed, so it must be missing, while the counts stay usable.
  await demo.behave({
    path: /empsecurity\/\w+\/getAll$/,
    reply: [{ GroupName: 'manager', Boffice: 1, GRV: 1, viewGrvPricing: 0 }],
  })
  await signIn()
  await page.goto(`/stock-receive-items?isGRV=true&isConvert=true&supplier=${supplier}&orderNumber=${orderNum}`)
  // Waiting for a count first gives the next check its meaning: a page that is still loading has
  // no Edit buttons either.
  await expect(page.getByRole('textbox', { name: /^Quantity Received of/ }).first()).toBeVisible()
  await expect(rows(page).getByRole('button', { name: 'Edit' })).toHaveCount(0)
})

test('goods that came with an invoice before are received against their order only on purpose', async ({
  page,
  signIn,
  demo,
}) => {
  const { supplier, orderNum, items } = bought.orders.rows.find(
    ({ approved, processedDate }) => approved && !processedDate,
  )!
  // The sum of the order's lines becomes the amount of an earlier voucher. For 2 at 10 and 3 at 5
  // it is 35. With the same invoice number and the same amount, the delivery looks like one that
  // was booked already.
  const Amount = items.reduce((sum, { qty, cost }) => sum + qty * cost, 0)
  await demo.behave({ path: '/grvs', reply: [{ GrvNum: 7, InvNum: 'INV-4', processed: 1, Amount }] })
  await signIn()
  await page.goto(`/stock-receive-items?isGRV=true&isConvert=true&supplier=${supplier}&orderNumber=${orderNum}`)
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-4')
  await press(page, 'Finalize GRV')
  await answer(page, 'Received before?', "Don't Send")
  expect(await demo.received('CreateGRV')).toEqual([])
})

test('what did not come of an order is left out, also when its delivery was saved for later', async ({
  page,
  signIn,
  demo,
}) => {
  const { supplier, orderNum, items } = bought.orders.rows.find(
    ({ approved, processedDate }) => approved && !processedDate,
  )!
  const [missing, ...others] = items
  await signIn()
  await page.goto(`/stock-receive-items?isGRV=true&isConvert=true&supplier=${supplier}&orderNumber=${orderNum}`)
  await page.getByRole('textbox', { name: `Quantity Received of ${missing!.description}` }).click()
  await type(page, '0')
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-4')
  await press(page, 'Save GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')

  await page.goto('/central-grv-management')
  await rows(page, 'INV-4').getByRole('button', { name: 'Process' }).click()
  // The line counted as 0 is still listed when the saved delivery is opened, so it could yet be
  // corrected. It is dropped only from what is sent on finalising.
  await expect(rows(page, missing!.plu)).toHaveCount(1)
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  const [delivery] = await demo.received('CreateGRV')
  expect(delivery!.body).toMatchObject({
    purchaseOrder: orderNum,
    items: others.map(({ plu }) => ({ PLU: plu })),
  })
})

test('an order whose delivery was saved for later goes on with that delivery', async ({ page, signIn, demo }) => {
  await signIn()
  // Starts from the list each time, so the second visit sees the order as the service has it after
  // the delivery was saved, not as an open page remembered it.
  const openOrder = async () => {
    await page.goto('/view-purchase-orders')
    await press(page, 'Last 7 Days')
    await rows(page, 'Import order').getByRole('button', { name: 'View More' }).click()
  }
  await openOrder()
  await press(page, 'GRV')
  await page
    .getByRole('textbox', { name: /^Quantity Received of / })
    .first()
    .click()
  await type(page, '1')
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-5')
  await press(page, 'Save GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')

  // The list shows it as one that never came.
  await openOrder()
  // Deleting is tried only to read its warning, and is cancelled. The order has to survive,
  // because the next step receives it.
  await press(page, 'Delete')
  await expect(dialog(page, 'Are you sure?')).toContainText(
    /It came with GRV \d+, which was saved and waits to be finalized\./,
  )
  await answer(page, 'Are you sure?', 'No, cancel!')

  // The same button that began the delivery now resumes the saved one. The invoice number and the
  // count of 1 must come back, or the goods would be counted a second time and the saved delivery
  // would be left over.
  await press(page, 'GRV')
  await told(page, 'which was saved and goes on here')
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue('INV-5')
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  expect((await demo.received('CreateGRV'))[0]!.body).toMatchObject({
    purchaseOrder: expect.anything(),
    items: expect.arrayContaining([expect.objectContaining({ qty: 1 })]),
  })
})

test('a smart invoice brings its lines, and who may not see prices only counts', async ({ page, signIn, demo }) => {
  const [first, second, third] = bought.listed('S004')
  // Quantities and costs arrive as text. The three lines cover a paid one, a free one of the same
  // item, and another free one whose quantity has a thousands separator.
  const line = {
    PLU: first!.PLU,
    Description: first!.Description,
    receivedQty: '6',
    unitCost: '10.00',
    selling: 15,
    itemSeq: 4,
  }
  const free = { ...line, receivedQty: '2', unitCost: '0.00', itemSeq: 5 }
  const many = { ...free, PLU: third!.PLU, receivedQty: '1,250.00', itemSeq: 6 }
  await signIn()
  await demo.behave({ path: 'getZRAItemsByInvoice', reply: [line, free, many] })
  await demo.behave({ path: 'getPendingZraInvoices', reply: [{ invoiceNumber: 'ZRA-1', linesToAdd: [] }] })
  await demo.behave({
    path: /empsecurity\/\w+\/getAll$/,
    reply: [{ GroupName: 'manager', Boffice: 1, GRV: 1, viewGrvPricing: 0, canSellBelowAverage: 1 }],
  })
  await demo.behave({ path: 'CreateGRV', reply: 77 })
  await page.goto('/stock-receive-items?isGRV=true&supplier=S004&smartInv=true&invoiceNumber=ZRA-1')
  // Only the paid line adds to the total: 6 at 10 makes 60, and the free goods make 0.
  await expect(page.getByText('GRV Lines (K 60)')).toBeVisible()
  await startScanning(page)
  await scanItem(page, second!.PLU)
  await expect(field(page, 'Unit Cost')).toBeHidden()
  await type(page, '1\n')
  // Three invoice lines and one scanned item make three rows, because the two lines of the same
  // item are merged.
  await expect(rows(page)).toHaveCount(3)
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  // The merged line keeps the first sequence number, 4, and spreads the cost over all pieces: 6 +
  // 2 = 8, and 60 / 8 = 7.5. The text 1,250.00 is sent as 1250. The scanned item goes out with its
  // own selling price, though no price was typed for it.
  expect((await demo.received('CreateGRV'))[0]!.body).toMatchObject({
    invoiceNumber: 'ZRA-1',
    isSmartInvoice: true,
    items: [{ itemSeq: 4, qty: 8, InclCost: 7.5 }, { itemSeq: 6, qty: 1250 }, { selling: second!.SellingIncl }],
  })
})

test('what was counted at the gate is corrected and received', async ({ page, signIn, demo }) => {
  const { path, store } = receivingOpenings()['view-gate-entry']
  await signIn({ store })
  await page.goto(path)
  // Takes the field in the first line of the delivery, as the same labels recur in the other
  // lines.
  const cell = (label: string) => field(page, label).first()
  await typeOver(cell('Unit Cost'), '116')
  await typeOver(cell('Recieved Quantity'), '3')
  await expect(cell('Line Cost')).toHaveValue('348')
  // The profit is a share of the selling price, not of the cost: 116 / (1 - 0.25) = 154.67. The
  // price is worked out when the field is left, hence the Tab.
  await typeOver(cell('Gross Profit'), '25')
  await page.keyboard.press('Tab')
  await expect(cell('Selling Price')).toHaveValue('154.67')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await answer(page, 'Leave the delivery?', 'Stay')
  // A phone drops the page.
  await page.reload()
  await answer(page, 'Go on with these changes?', 'Go On')
  await expect(cell('Line Cost')).toHaveValue('348')
  // Whatever it costs, a price that stands stays.
  await typeOver(cell('Unit Cost'), '232')
  // The price was set earlier, so a new cost changes the mark up and not the price: (154.67 - 232)
  // / 232 is -33.33 percent.
  await expect(cell('Mark up')).toHaveValue('-33.33')
  await expect(cell('Selling Price')).toHaveValue('154.67')
  await typeOver(cell('Unit Cost'), '116')
  await press(page, 'Update & Receive Stock')
  await expect(page.getByText('Please Add Invoice No. !')).toBeVisible()
  // Typed without choosing a field: the message about the missing invoice number leaves the
  // keyboard in that field, and the request at the end confirms where the text went.
  await type(page, 'GATE-1')

  // An empty quantity is refused, while a 0 is taken as a line that did not come. The test needs
  // both, since treating them alike would either lose a line silently or block the delivery.
  await cell('Recieved Quantity').fill('')
  await press(page, 'Update & Receive Stock')
  await answer(page, 'Invalid Quantity', 'OK')
  // What never came is no reason to refuse the others.
  await typeOver(field(page, 'Recieved Quantity').last(), '0')
  await typeOver(cell('Recieved Quantity'), '3')
  await press(page, 'Update & Receive Stock')
  // The wait is set up before the answer that opens the print window. Started afterwards, it could
  // miss a popup that had opened already.
  const printed = page.waitForEvent('popup')
  await answer(page, 'Do you want to Print GRV?', 'Yes')
  await expect(await printed).toHaveURL(/printGrv/)
  await answer(page, 'Pay for GRV?', 'No')
  await expect(page).toHaveURL('/stock')
  const [sent, ...others] = (await demo.received('CreateGRV')).map(({ body }) => body as { items: object[] })
  expect(others).toEqual([])
  // The ampersand closes the number in the path, so entry 1 is not found in a path for entry 12.
  // The demo order found this way has one line more than the request, namely the last, which was
  // set to 0.
  const counted = purchasesIn(store).orders.rows.find(({ gateEntry }) => path.includes(`gateEntryID=${gateEntry}&`))!
  expect(sent!.items).toHaveLength(counted.items.length - 1)
  expect(sent).toMatchObject({ supplier: /supplier=(\w+)/.exec(path)![1], invoiceNumber: 'GATE-1' })
  expect(sent!.items[0]).toMatchObject({ qty: 3, InclCost: 116, selling: 154.67 })
})

test('goods from the gate that stand on two pallets are counted at each of them', async ({ page, signIn }) => {
  const { path, store } = receivingOpenings()['view-gate-entry']
  const { items } = purchasesIn(store).orders.rows.find(({ gateEntry }) => path.includes(`gateEntryID=${gateEntry}&`))!
  const [spread, other] = items
  // The screen shows descriptions from the gate in capitals, and its field names follow suit.
  const count = field(page, `Recieved Quantity of ${spread!.description.toUpperCase()}`)
  await signIn({ store })
  await page.goto(path)
  await expect(rows(page, spread!.plu)).toHaveCount(1)
  await scan(page, spread!.plu)
  await type(page, '12')
  await scan(page, other!.plu)
  await type(page, '1')
  await scan(page, spread!.plu)
  await expect(rows(page, spread!.plu)).toContainText('Adds to the 12 listed')
  // Another window has the delivery note.
  await lookElsewhere(page)
  await type(page, '5')
  await page.keyboard.press('Tab')
  await expect(count).toHaveValue('17')
  await typeOver(count, '16')
  await page.keyboard.press('Tab')
  await expect(count).toHaveValue('16')
})

test('goods from the gate leave the price of an item that sells in dollars alone', async ({ page, signIn, demo }) => {
  const { path, store } = receivingOpenings()['view-gate-entry']
  const soap = { Plu: 'G1', Description: 'Soap', ExpectedQuantity: 8, ReceivedQuantity: 8, cost: 20, SellingIncl: 1.25 }
  await signIn({ store })
  await demo.behave({ path: 'getLines', reply: [{ ...soap, gateEntryLineID: 1, TaxLabels: 'B' }] })
  // The delivery line carries no currency; it comes with the item's own record. Without this reply
  // the screen would have nothing to tell that the 1.25 is in dollars.
  await demo.behave({ path: '/G1', reply: { PLU: 'G1', Description: 'Soap', SellingIncl: 1.25, currency: 2 } })
  await page.goto(path)
  await expect(rows(page, 'SOAP')).toContainText('Sells in $')
  // Checked before the two absent fields, so that their absence is not merely that of lines which
  // have yet to load.
  await expect(field(page, 'Recieved Quantity')).toHaveValue('8')
  await expect(field(page, 'Selling Price')).toHaveCount(0)
  await expect(field(page, 'Gross Profit')).toHaveCount(0)
})

test('a profit that is being typed stays while a long delivery is scrolled through', async ({ page, signIn, demo }) => {
  const { path, store } = receivingOpenings()['view-gate-entry']
  await signIn({ store })
  const reply = Array.from({ length: 150 }, (_, index) => ({
    gateEntryLineID: index,
    Plu: `G${index}`,
    Description: `Goods ${index}`,
    ExpectedQuantity: 1,
    ReceivedQuantity: 1,
    cost: 100,
    TaxLabels: 'B',
    SellingIncl: 150,
  }))
  await demo.behave({ path: 'getLines', reply })
  await page.goto(path)
  // Puts all 150 lines on one page, so that the last can be reached by scrolling alone.
  await page.getByLabel('Rows').selectOption('200')
  await typeOver(field(page, 'Gross Profit (%) of GOODS 0'), '20')
  // The 20 is typed but not yet settled when its line is scrolled out of sight. Waiting for the
  // last line makes sure that the scrolling really happened before the way back, and the Tab then
  // has to find the unfinished entry still there. The price moves from 150 to 145 only if it does.
  await page.mouse.wheel(0, 20_000)
  await expect(rows(page, 'GOODS 149')).toBeInViewport()
  await page.mouse.wheel(0, -20_000)
  await page.keyboard.press('Tab')
  await expect(field(page, 'Selling Price (Incl) of GOODS 0')).toHaveValue('145')
})

test('goods from the gate are received, though the service names no voucher', async ({ page, signIn, demo }) => {
  const { path, store } = receivingOpenings()['view-gate-entry']
  await signIn({ store })
  // The reply is a success without a voucher number. The goods count as received all the same, so
  // the user is told and taken on to the stock page, not left on a form that invites sending them
  // twice.
  await demo.behave({ path: 'CreateGRV', reply: {} })
  await page.goto(path)
  await field(page, 'Supplier Invoice No.').fill('GATE-2')
  await press(page, 'Update & Receive Stock')
  await told(page, 'the service named no number')
  await expect(page).toHaveURL('/stock')
})

test('the older screen needs a supplier, and both of its buttons finalise', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/GRV')
  await expect(page.getByText('Please Select A Supplier')).toBeVisible()
  await expect(page).toHaveURL('/stock-received-supplier')

  await page.goto('/GRV?isGRV=true&supplier=S004')
  await startScanning(page)
  await receive(page, bought.listed('S004')[0]!.PLU, 2)
  await field(page, 'Supplier Invoice No.').fill('OLD-1')
  // Despite its label this button posts the delivery as final: it leads through the questions on
  // printing and payment, and CreateGRV is what the service gets.
  await press(page, 'save GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  await answer(page, 'Pay for GRV?', 'No')
  expect((await demo.received('CreateGRV'))[0]!.body).not.toHaveProperty('otherExpenses')
})

test('suppliers are sorted by the service, deleted, and opened', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/supplier-search')
  await expect(page.getByText('TOTAL OWING : K')).toBeVisible()
  await page.getByRole('columnheader', { name: 'ID' }).getByRole('button').click()
  await expect(rows(page).first()).toContainText('S015')
  await rows(page).first().getByRole('button', { name: 'Delete' }).click()
  await expect(dialog(page, 'Confirm Deletion')).toContainText(/ is still owed K [\d,.]+\./)
  // The service turns the deletion down because of the balance. The dialog stays open, which is
  // why it can be answered a second time below without pressing Delete in the row again.
  await answer(page, 'Confirm Deletion', 'Delete')
  await expect(page.getByText('while its account has a balance')).toBeVisible()
  await demo.behave({ path: 'S015', method: 'DELETE', reply: { success: true } })
  // The balances fail just as the deletion succeeds. Both have to be reported, as a failed check
  // afterwards must not make a finished deletion look undone.
  await demo.behave({ path: 'getSupplierBalances', breaks: true })
  await answer(page, 'Confirm Deletion', 'Delete')
  await expect(page.getByText('Supplier Deleted Successfully')).toBeVisible()
  await expect(page.getByText('The balances could not be checked')).toBeVisible()
  await rows(page).nth(1).dblclick()
  await expect(page).toHaveURL(/supplier-update\?id=S014/)
})
