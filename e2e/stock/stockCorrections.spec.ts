/*
 * Drives the stock pages for adjusting, producing, converting and archiving in a browser, and
 * checks both what the page shows and what is sent. The tests sign in and take their items and
 * expected figures from the shared `stock` list. Slow, refused or changed replies are set with
 * `demo.behave` ahead of the step that causes the request, and `times: 1` lets the next attempt
 * through. `demo.received` then tells whether a request went out and with which body, so a
 * question answered with "Back" can be shown to have sent nothing.
 */
import { settled } from '../soundness.ts'
import { button, choose, clearNotices, dialog, press, rows, scan, told, type, typeOver } from '../steps.ts'
import { expectOnHand, findInStock, scanInto, staysWhenAsked, stock } from '../areaSteps/stock.ts'
import { expect, test } from '../test.ts'

/**
 * Shorter codes are kept out because a scan of one also lists longer codes that contain it, and
 * these tests count on a scan meaning one item.
 */
const scannable = stock.filter(({ PLU }) => PLU.length === 13)
/**
 * The `!` only quiets the type checker: with fewer than three such items, `small` would be
 * undefined and fail later, at its first use.
 */
const [source, large, small] = [scannable[0]!, scannable[1]!, scannable[2]!]
const bread = scannable.find(({ StockSetting }) => StockSetting.Made)!

test('an item is adjusted and another produced', async ({ page, signIn, demo }) => {
  await signIn()
  const listed = await findInStock(page, source.PLU, '/stock-adjustment')
  // A till has sold some since the search.
  const sold = { ...source, QTY: source.QTY - 4 }
  // Set after the search and before the click, so that the single changed reply goes to the read
  // that opens the dialog. With 50 listed, the dialog has to say 46.
  await demo.behave({ method: 'GET', path: `stock/mulonga_cairo/${source.PLU}`, reply: sold, times: 1 })
  await listed.getByRole('button').click()
  await expect(dialog(page, 'Adjust Qty')).toContainText(`Current QTY : ${sold.QTY}`)
  // By default the number is taken off the stock. With 50 listed and 46 left, 1250 is far more
  // than there is, so the press leads to a question instead of a booking.
  await typeOver(page.getByLabel('Adjustment Qty'), String(source.QTY + 1200))
  await page.getByLabel('Reason').fill('Recount')
  await press(page, 'Adjust Qty')
  await press(dialog(page, 'Remove more than there is?'), 'Back')
  // Now the number is the level itself: 33 leaves 33 on hand, whatever was there before.
  await page.getByLabel('Set New Level').check()
  await typeOver(page.getByLabel('Adjustment Qty'), '33')
  await demo.behave({ path: 'adjustment', method: 'POST', status: 409, reply: { message: 'Day is closed' }, times: 1 })
  await press(page, 'Adjust Qty')
  await expect(page.getByRole('alertdialog')).toContainText('Day is closed')
  // Nothing is typed again, so this also shows that the refused dialog keeps its quantity and
  // reason.
  await press(page, 'Adjust Qty')
  await told(page, 'quantity has been adjusted successfully')
  await expect(rows(page).locator('[data-column=QTY]'), 'the next item of the shelf is listed still').toHaveText('33')
  await expectOnHand(page, source.PLU, 33)

  await (await findInStock(page, bread.PLU, '/stock-production')).getByRole('button', { name: 'Produce' }).click()
  await typeOver(page.getByLabel('Production Qty'), '5')
  await press(page.getByRole('alertdialog'), 'Produce')
  await told(page, `5 Of ${bread.Description} Produced`)
  await expect(rows(page).locator('[data-column=QTY]')).toHaveText(String(bread.QTY + 5))
  await expectOnHand(page, bread.PLU, bread.QTY + 5)
})

test('no press lands on the item before while the scanned one is looked up', async ({ page, signIn, demo }) => {
  await signIn()
  const adjust = (await findInStock(page, source.PLU, '/stock-adjustment')).getByRole('button', { name: 'Edit' })
  // The place is measured while the old row is still there, as `boundingBox` gives null for an
  // element that isn't visible.
  const { x, y } = (await adjust.boundingBox())!
  // A click of the bare mouse hits whatever is at that spot at once. A locator's click would wait
  // for the button to be ready and so hide the very gap that is tested.
  const pressThere = () => page.mouse.click(x + 5, y + 5)
  // Two delayed replies: one for the scan, one for the repeated search below.
  await demo.behave({ path: 'StockSearch', delay: 1000, times: 2 })
  await scan(page, large.PLU)
  await pressThere()
  await expect(rows(page)).toContainText(large.Description)
  await expect(dialog(page)).toHaveCount(0)

  // The row already shows the scanned item, so a press during this second read is meant for it and
  // must open its dialog.
  await press(page, 'Search Stock')
  await pressThere()
  await expect(dialog(page), 'the same search only reads it again').toContainText(large.Description)
})

test('a short code means its own item, and none that only holds it', async ({ page, signIn }) => {
  const holders = (code: string) => stock.filter(({ PLU }) => PLU.includes(code))
  // Picks a code that is also part of another item's code, where that other item comes first by
  // name. If rows were merely sorted by description, the wrong item would be on top and the check
  // of the first row would fail.
  const weighed = stock.find(({ PLU, Description }) => holders(PLU).some((one) => one.Description < Description))!
  await signIn()
  await page.goto('/stock-adjustment')
  await expect(page.getByText('Scan a code, or search')).toBeVisible()
  await scan(page, weighed.PLU)
  await expect(rows(page)).toHaveCount(holders(weighed.PLU).length)
  await expect(rows(page).first()).toContainText(weighed.Description)

  // Tries 1000 to 9999 for a code that is part of exactly one PLU without being that PLU. A lookup
  // that accepts a lone partial match would take that item, where the page should find nothing.
  const unknown = Array.from({ length: 9000 }, (_, index) => String(index + 1000)).find(
    (code) => holders(code).length === 1 && holders(code)[0]!.PLU !== code,
  )!
  await page.goto('/stock-conversion')
  await expect(page.getByText('Select a deducting item.')).toBeVisible()
  await scan(page, unknown)
  await told(page, `Nothing was found for ${unknown}.`)
  await expect(page.getByRole('combobox', { name: 'Item' }).first()).toHaveValue('')
})

test('a conversion books the costs that it previewed', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-conversion')
  await press(page, 'Convert')
  await told(page, 'Select Deducting Item')
  // The count isn't a valid number, so this shows that Reset also clears text that can't be read
  // as a quantity.
  await typeOver(page.getByRole('textbox', { name: 'Qty' }).first(), '3x')
  await press(page, 'Reset')
  await expect(page.getByRole('textbox', { name: 'Qty' }).first()).toHaveValue('')
  await press(page, '+ Add')
  for (const [place, item] of [source, large, small].entries()) {
    await scanInto(page.getByRole('combobox', { name: 'Item', exact: true }).nth(place), item)
    await page.getByRole('textbox', { name: 'Qty' }).nth(place).fill(['3', '2', '5'][place]!)
  }
  await staysWhenAsked(page)
  const previewed = await rows(page).last().locator('[data-column=appliedCost]').innerText()
  // The cost of 3 source items is spread over 2 large ones, and that of one large over 5 small. At
  // a cost of 20 this is 60, then 30, then 6. One decimal allows for a previewed figure that is
  // rounded.
  expect(Number(previewed.replace('K', ''))).toBeCloseTo((source.InclCost * 3) / 2 / 5, 1)

  // The refusal is in the body and no error status is set, so the page has to look at `success`.
  // It is set before the first Enter but has to be used up by the second.
  await demo.behave({ path: 'newConvertion', reply: { success: false, message: 'Item is locked' }, times: 1 })
  await page.getByRole('textbox', { name: 'Qty' }).last().press('Enter')
  await expect(button(page, 'Convert'), 'a count that is ended with Enter books nothing').toBeFocused()
  expect(await demo.received('newConvertion')).toHaveLength(0)
  // Convert has the focus now, so this Enter presses it.
  await page.keyboard.press('Enter')
  await expect(page.getByText('Item is locked')).toBeVisible()
  await press(page, 'Convert')
  await expect(page).toHaveURL('/stock')
  await expectOnHand(page, small.PLU, small.QTY + 5)
  // Compared as the same text that was previewed, so even a difference in rounding would fail.
  await expect(rows(page).locator('[data-column=InclCost]')).toHaveText(previewed)
})

test('a conversion that would make a shelf nearly worthless is asked about', async ({ page, signIn, demo }) => {
  const [cheap, dear] = ['6001000014800', '6001000017764']
  await signIn()
  await page.goto('/stock-conversion')
  await expect(page.getByText('Select a deducting item.')).toBeVisible()
  // Both are still being looked up as it is pressed.
  await demo.behave({ path: 'search', method: 'GET', delay: 700 })
  for (const [code, quantity] of [
    [cheap, '10'],
    [dear, '40'],
  ] as const) {
    await scan(page, code)
    await type(page, quantity)
  }
  await press(page, 'Convert')
  await expect(dialog(page, 'Is this cost right?')).toContainText(stock.find(({ PLU }) => PLU === dear)!.Description)
  await press(page, 'Back')
  expect(await demo.received('newConvertion')).toEqual([])
})

test('a conversion that uses up more than there is is asked about, once', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-conversion')
  await expect(page.getByText('Select a deducting item.')).toBeVisible()
  // The same count on both lines carries the cost over one to one, so the amount removed is what
  // stands out.
  const tooMany = source.QTY + 400
  for (const item of [source, large]) {
    await scan(page, item.PLU)
    await type(page, String(tooMany))
  }
  await press(page, 'Convert')
  const removed = `${source.QTY} in stock, and ${tooMany} would be removed`
  await expect(dialog(page, 'Remove more than there is?')).toContainText(removed)
  await press(page, 'Back')
  expect(await demo.received('newConvertion')).toEqual([])

  // After a gateway timeout the page can't know whether the conversion was booked, so it must say
  // so and not call it failed.
  await demo.behave({ path: 'newConvertion', status: 504, times: 1 })
  await press(page, 'Convert')
  await press(page, 'Convert All the Same')
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await clearNotices(page)
  await press(page, 'Convert')
  // The question about the amount was already answered with "Convert All the Same". This time only
  // the repeated sending is asked about.
  await press(page, 'Send Again')
  await expect(page).toHaveURL('/stock')
})

test('a conversion is scanned and counted item by item, and no count lands on the item before', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/stock-conversion')
  await expect(page.getByText('Select a deducting item.')).toBeVisible()
  // A locator is looked up anew at each use, so `nth(place)` also finds lines that are added by
  // later scans.
  const quantities = page.getByRole('textbox', { name: 'Qty' })
  for (const [place, item] of [source, large, small].entries()) {
    await scan(page, item.PLU)
    // Typing goes to whatever has the focus. Without this wait the digits could land in the line
    // before.
    await expect(quantities.nth(place)).toBeFocused()
    await type(page, ['1', '20', '5'][place]!)
    await page.keyboard.press('Enter')
  }
  await scan(page, '9999999999999')
  await told(page, 'Nothing was found for 9999999999999.')
  // This count belongs to no item. Had it gone into the last line, the 5 checked at the end would
  // have changed.
  await type(page, '2')
  await expect(quantities).toHaveCount(3)
  // An item that is already listed gets its own line back and no fourth one, and the new count
  // replaces the 20 instead of being added to its digits.
  await scan(page, large.PLU)
  await expect(quantities.nth(1)).toBeFocused()
  await type(page, '24')
  for (const [place, quantity] of ['1', '24', '5'].entries()) await expect(quantities.nth(place)).toHaveValue(quantity)
})

test('an item that is chosen anew in a conversion that is gone on with stays', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-conversion')
  await expect(page.getByText('Select a deducting item.')).toBeVisible()
  await scan(page, source.PLU)
  await type(page, '3')
  await expect(page.getByRole('textbox', { name: 'Qty' }).first()).toHaveValue('3')
  await page.reload()
  // Set after the reload, so that the one slow reply goes to the lookup that "Go On" starts. The
  // lookup of the newly chosen item isn't held up.
  await demo.behave({ path: 'search', method: 'GET', delay: 3000, times: 1 })
  // Waiting starts before the press, since a response that arrives earlier than the wait would be
  // missed.
  const currentFigures = page.waitForResponse((response) => response.url().includes(`q=${source.PLU}`))
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  const item = page.getByRole('combobox', { name: 'Item', exact: true }).first()
  await expect(item).toHaveValue(source.Description)
  await scanInto(item, large)
  await (await currentFigures).finished()
  // The field shows the new item already, so the check below would pass at once. The pause gives
  // the late reply time to overwrite it, if it were going to.
  await page.waitForTimeout(300)
  await expect(item).toHaveValue(large.Description)
  await expect(page.getByRole('textbox', { name: 'Qty' }).first()).toHaveValue('3')
})

test('a conversion whose page was cut off while it was sent is not offered again', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-conversion')
  await expect(page.getByText('Select a deducting item.')).toBeVisible()
  for (const [place, item] of [source, large].entries()) {
    await scan(page, item.PLU)
    await type(page, '2')
    await expect(page.getByRole('textbox', { name: 'Qty' }).nth(place)).toHaveValue('2')
  }
  // A minute is long enough for the request to be still unanswered when the page is reloaded.
  await demo.behave({ path: 'newConvertion', delay: 60_000, times: 1 })
  await press(page, 'Convert')
  await press(page, 'Convert All the Same')
  // The reload must come after the request has arrived. Otherwise the conversion would be unsent,
  // which is a different case.
  await expect.poll(() => demo.received('newConvertion')).toHaveLength(1)
  await page.reload()
  await expect(page.getByText('Select a deducting item.')).toBeVisible()
  // An absent dialog passes a count of 0 right away, so the page has to come to rest before it
  // means anything.
  await settled(page)
  await expect(dialog(page)).toHaveCount(0)
})

test('an item stays ticked while another order moves it out of the listed ones', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/StockArchive')
  await choose(page, 'Main Category', 'Household')
  await press(page, 'View Stock')
  await expect(page.getByText('Only the first 250 items are listed.')).toBeVisible()
  const ticked = rows(page).first()
  // Read before the order changes, because `rows(page).first()` would then point to another item.
  const [code, name] = [
    await ticked.locator('[data-column=PLU]').innerText(),
    await ticked.locator('[data-column=Description]').innerText(),
  ]
  await ticked.click()
  // Orders the list by name. The next check makes sure that this really pushed the ticked item out
  // of the 250 listed.
  await press(page, 'Description')
  await expect(rows(page, code)).toHaveCount(0)
  await press(page, 'Archive Selected (1)')
  await expect(dialog(page, 'Archive Stock')).toContainText(name)
  await press(page, 'Yes, archive it!')
  await told(page, 'Items Archived Successfully')
  expect((await demo.received('massArchive'))[0]!.body).toEqual([code])
})

test('items of a category are archived', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/StockArchive')
  await choose(page, 'Main Category', 'Bakery')
  await demo.behave({ path: 'StockSearch', status: 503, times: 1 })
  await press(page, 'View Stock')
  await press(page.locator('.list'), 'Retry')
  await typeOver(page.getByRole('searchbox', { name: 'Search Stock' }), bread.PLU)
  await expect(rows(page)).toHaveCount(1)
  await page.getByRole('checkbox', { name: 'Select All' }).click()
  // What the search hides is not archived with it.
  await expect(page.getByRole('button', { name: 'Archive Selected (1)' })).toBeVisible()
  await page.getByRole('checkbox', { name: 'Select All' }).click()

  // Ticks the one row by itself, after Select All was taken back.
  await rows(page).click()
  // What isn't listed can't be archived.
  await page.getByRole('combobox', { name: 'Main Category' }).fill('')
  await page.keyboard.press('Tab')
  await expect(page.getByRole('button', { name: 'Archive Selected (1)' })).toBeHidden()
  await choose(page, 'Main Category', 'Butchery')
  await expect(page.getByText('Press "View Stock" to list its items.')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Archive Selected (1)' })).toBeHidden()
  // Coming back to the category brings its list and the tick back without another "View Stock".
  await choose(page, 'Main Category', 'Bakery')
  await press(page, 'Archive Selected (1)')
  await expect(dialog(page, 'Archive Stock')).toContainText(bread.Description)
  // Fails the read of the list that follows the archiving, not the archiving itself.
  await demo.behave({ path: 'StockSearch', status: 503, times: 1 })
  await press(page, 'Yes, archive it!')
  await told(page, 'Items Archived Successfully')
  // Until the list can be read again, nothing that was archived goes on with the next items.
  await expect(page.getByRole('button', { name: /^Archive Selected/ })).toBeHidden()
  await press(page.locator('.list'), 'Retry')
  await expect(rows(page, bread.PLU)).toHaveCount(0)
  // The exact body shows that the rest of the category was left out, though it had been listed.
  expect((await demo.received('massArchive'))[0]!.body).toEqual([bread.PLU])

  // A new price alone wouldn't sell it.
  await page.goto(`/stock-edit?plu=${bread.PLU}`)
  await expect(page.getByText('This item is archived')).toBeVisible()

  // Nor would a delivery, of which the till would refuse every piece.
  await page.goto('/stock-receive-items?isGRV=true&supplier=S004')
  await expect(page.getByRole('combobox', { name: 'Description' })).toBeFocused()
  await scan(page, bread.PLU)
  await expect(page.getByText('Archived: not sold')).toBeVisible()
})
