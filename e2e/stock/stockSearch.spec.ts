/*
 * Drives the stock screens in a browser: the search, mass code changes, categories, cases and the
 * creation of an item that a branch lacks. A test signs in, opens its page, acts through the
 * shared step helpers and then checks the screen, often together with the requests that
 * demo.received reports. Slow, failing or lost answers are set up with demo.behave or page.route,
 * and that has to happen before the press or scan whose request they are meant for. The tests
 * share two sample items from the demo world and two helpers that open the search or a category.
 */
import type { Route } from '@playwright/test'
import type { StockItem } from '../../demo/catalogue/catalogue.data.ts'
import { settled } from '../soundness.ts'
import { World } from '../../demo/world/world.ts'
import { staysWhenAsked, stock } from '../areaSteps/stock.ts'
import { button, choose, dialog, press, refused, rows, scan, told, type, typeInto, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The cast only tells the compiler that the demo store has two rows. With fewer, second would be
 * undefined and the tests would fail where they read its fields.
 */
const [first, second] = new World().storeOf(undefined).stock.rows as [StockItem, StockItem]

/**
 * The wait for the hint at the end matters: callers scan or type straight afterwards, and keys
 * sent before the page is drawn would be lost.
 */
async function openSearch(page: Page, signIn: () => Promise<void>) {
  await signIn()
  await page.goto('/stock-search')
  await expect(page.getByText('Scan a code, or search')).toBeVisible()
}

test('codes are scanned one after the other, and the keyboard alone opens an item', async ({ page, signIn }) => {
  await openSearch(page, signIn)
  for (const { PLU, Description } of [first, second]) {
    await scan(page, PLU)
    // Exactly one row after each scan shows that the second result replaces the first rather than
    // being added to it.
    await expect(rows(page)).toHaveCount(1)
    await expect(rows(page)).toContainText(Description)
  }
  // Nothing is clicked before these keys, so the arrow has to reach the list from wherever the
  // scan left the focus.
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(`/stock-edit?plu=${second.PLU}`)
})

test('after a scan another item is found by its name, and the next by its own', async ({ page, signIn }) => {
  await openSearch(page, signIn)
  await scan(page, first.PLU)
  await expect(rows(page)).toContainText(first.Description)
  // The scan has just listed the first item, so the names are searched in reverse order. That way
  // each search has to change the rows, and an old list can't satisfy the check.
  for (const { Description } of [second, first]) {
    await page.getByLabel('Item Name').click()
    await type(page, `${Description}\n`)
    await expect(rows(page, Description).first()).toBeVisible()
  }
  // A search by name has to leave the code field empty, although the first search here was made by
  // code.
  await expect(page.getByLabel('Stock Code')).toHaveValue('')
  await page.getByLabel('Stock Code').click()
  await type(page, `${second.PLU}\n`)
  await expect(rows(page)).toHaveCount(1)
  await expect(rows(page)).toContainText(second.Description)
})

test('ten codes are scanned in a row while each look-up takes its time', async ({ page, signIn, demo }) => {
  const scanned = stock.filter(({ PLU }) => PLU.length === 13).slice(0, 10)
  // The last scanned code decides what the screen shows in the end, so its description is the one
  // awaited in both halves of the test.
  const last = scanned.at(-1)!
  const codes = scanned.map(({ PLU }) => PLU)
  await openSearch(page, signIn)
  await demo.behave({ path: 'StockSearch', delay: 300 })
  await scan(page, ...codes)
  await expect(rows(page)).toContainText(last.Description)
  const searches = (await demo.received('StockSearch')).map(({ body }) => (body as { PLU: string }).PLU)
  // Comparing whole arrays checks number and order together: a code that was dropped, joined to
  // its neighbour, sent twice or overtaken fails here. By now the last description is on screen,
  // so the requests have gone out.
  expect(searches).toEqual(codes)

  await page.goto('/CaseHierachy')
  await expect(page.getByRole('combobox', { name: 'Products' })).toBeFocused()
  await demo.behave({ path: /stock\/\w+\/search/, delay: 300 })
  await scan(page, ...codes)
  await expect(page.getByRole('combobox', { name: 'Products' })).toHaveValue(last.Description)
  // The same rule on another screen, where the code travels as the query's q instead of in a body.
  const lookups = (await demo.received('/search')).map(({ query }) => query.q)
  expect(lookups).toEqual(codes)
})

test('an item with a short code is listed, however many barcodes hold it', async ({ page, signIn }) => {
  const item = stock.findLast(({ PLU }) => PLU.length === 13)!
  await signIn()
  await page.goto(`/stock-edit?plu=${item.PLU}`)
  await press(page, 'Change Code')
  // The item gives up its 13-character code for "100", a string short enough to occur inside
  // longer codes as well.
  await typeOver(page.getByLabel('New Code'), '100')
  await press(page, 'Save')
  // Leaving the page before the save is confirmed could cut the request off, and the search below
  // would then look for a code that doesn't exist.
  await expect(page.getByRole('alertdialog')).toContainText('Saved')
  await page.goto('/stock-adjustment')
  await page.getByLabel('Stock Code').click()
  await type(page, '100\n')
  // Just the first row is checked, because other items may be listed below it for holding 100
  // somewhere in their codes.
  await expect(rows(page).first()).toContainText(item.Description)
  // A part of many codes, and nobody's own.
  await typeOver(page.getByLabel('Stock Code'), '6001')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(50)
})

test('two presses choose on a wide window, one on a smaller one', async ({ page, signIn }) => {
  await openSearch(page, signIn)
  await scan(page, first.PLU)
  await rows(page).click()
  // An address that should stay the same can't be waited for: the next check would pass at once,
  // before a late navigation. The pause gives a single press time to open the item if it wrongly
  // did so.
  await page.waitForTimeout(300)
  await expect(page).toHaveURL(/stock-search/)
  await rows(page).dblclick()
  await expect(page).toHaveURL(/stock-edit/)

  await page.setViewportSize({ width: 800, height: 800 })
  await page.goto('/stock-search')
  await typeOver(page.getByLabel('Stock Code'), first.PLU)
  await page.getByLabel('Stock Code').press('Enter')
  // On the narrow window a single click on the description is enough to leave for the edit page.
  await rows(page).getByText(first.Description).click()
  await expect(page).toHaveURL(/stock-edit/)
})

test('items are repriced one after the other from one list', async ({ page, signIn }) => {
  await openSearch(page, signIn)
  await page.getByLabel('Item Name').click()
  await type(page, 'lemonade 2l')
  await page.keyboard.press('Enter')
  await page.getByRole('columnheader', { name: 'Code' }).getByRole('button').click()
  // A function and not a value, since the rows are read anew at each check. The codes serve as the
  // list's fingerprint for the order comparisons below.
  const names = () => rows(page).locator('[data-column=PLU]').allInnerTexts()
  // Three rows or more are needed for the order to mean something, and the loop below edits the
  // rows at places 0 and 1.
  await expect.poll(async () => (await names()).length).toBeGreaterThan(2)
  await expect.poll(async () => (await names()).toSorted().toReversed()).toEqual(await names())
  const listed = await names()
  // Place 0 gets the price 70.5 and place 1 gets 71.5, so each row is recognised by its own price.
  // After Back the codes must stand as in listed: if the search or its order were lost on the way,
  // place 1 would point to another item.
  for (const place of [0, 1]) {
    await press(rows(page).nth(place), /^Edit/)
    await typeInto(page, 'Selling Incl (K)', `7${place}.5`)
    await press(page, 'SAVE')
    await told(page, 'Item Updated Successfully')
    await press(page, 'Back')
    await expect(rows(page).nth(place)).toContainText(`K 7${place}.5`)
    expect(await names()).toEqual(listed)
  }
})

test('every press of a heading flips the order, which the service keeps', async ({ page, signIn, demo }) => {
  await openSearch(page, signIn)
  const heading = (name: string) => page.getByRole('columnheader', { name }).getByRole('button')
  for (const name of ['Code', 'Code', 'QTY']) {
    // The wait is started before the click and awaited after it. Started later, it could miss a
    // quick answer. Awaiting it before the next press keeps the three requests in order.
    const answered = page.waitForResponse(/StockSearch/)
    await heading(name).click()
    await answered
  }
  const orders = (await demo.received('StockSearch')).map(({ body }) => (body as { OrderBy: string[] }).OrderBy[0])
  // A first press on a heading sorts downwards, a second press on the same one turns it upwards,
  // and a new heading starts downwards again. Three entries for three presses also mean that
  // opening the page sent no search of its own.
  expect(orders).toEqual(['PLU desc', 'PLU asc', 'QTY desc'])
})

test('a failed search says so above the rows of the last one, and a late answer never replaces a newer one', async ({
  page,
  signIn,
  demo,
}) => {
  await openSearch(page, signIn)
  await scan(page, first.PLU)
  await expect(rows(page)).toContainText(first.Description)

  // Limited to one request, so the second scan fails while the rows from the first scan are still
  // listed. They have to remain below the alert.
  await demo.behave({ path: 'StockSearch', status: 500, times: 1 })
  await scan(page, second.PLU)
  await expect(page.getByRole('alert').getByRole('button', { name: 'Retry' }).first()).toBeVisible()
  await expect(rows(page)).toContainText(first.Description)

  await page.reload()
  // After the reload the scans need a focused field to land in, so its focus is awaited first.
  await expect(page.locator('input:focus')).toBeVisible()
  // Just one answer is held back for 1200 ms. The first code takes that delay, and the second
  // code's answer can arrive before it.
  await demo.behave({ path: 'StockSearch', delay: 1200, times: 1 })
  await scan(page, first.PLU, second.PLU)
  // The pause of 1800 ms outlasts the delay of 1200 ms. Without it the checks could pass before
  // the late answer arrives and so would not notice if it replaced the newer row.
  await page.waitForTimeout(1800)
  await expect(rows(page)).toHaveCount(1)
  await expect(rows(page)).toContainText(second.Description)
})

test('no scan waits for the tax rates, and the cost that needs them is left out until they come', async ({
  page,
  signIn,
}) => {
  const rates = /zra_category\/\w+\/getAll/
  const held: Route[] = []
  // The handler keeps each route without answering it, so the rates stay pending until the test
  // lets them go. It has to be in place before sign-in, because the session itself asks for them.
  // The void drops the number that push returns.
  await page.route(rates, (route) => void held.push(route))
  await openSearch(page, signIn)
  await expect.poll(() => held.length, "the session's own request").toBe(1)
  await scan(page, first.PLU)
  await expect(rows(page)).toContainText(first.Description)
  // The row is already there, but its cost cell must not contain a digit. A cost worked out
  // without the rates would be wrong, and it would look like a real one.
  await expect(rows(page).locator('[data-column=inclusiveCost]')).not.toContainText(/\d/)
  await Promise.all(held.map((route) => route.continue()))
  await expect(rows(page).locator('[data-column=inclusiveCost]')).toContainText(/\d/)
})

test('labels are ticked in one search after the other', async ({ page, signIn, demo }) => {
  const codes: string[] = []
  await openSearch(page, signIn)
  for (const word of ['mango', 'rice']) {
    await page.getByLabel('Item Name').fill(word)
    await page.getByLabel('Item Name').press('Enter')
    // Waiting for a row with the new word keeps the codes of the previous search from being
    // collected a second time. The i flag is needed because the words are in lower case here and
    // may be written otherwise in the descriptions.
    await expect(rows(page).first()).toContainText(new RegExp(word, 'i'))
    codes.push(...(await rows(page).locator('[data-column=PLU]').allInnerTexts()))
    await page.getByRole('checkbox', { name: 'Select All' }).click()
  }
  await press(page, 'Export Selected')
  // One request has to carry the mango codes followed by the rice codes. If the second search
  // dropped the ticks of the first, or Select All replaced them, the body would be shorter than
  // codes.
  await expect.poll(() => demo.received('generateLabels')).toMatchObject([{ body: codes }])
})

test('many items get new codes at once, and a refused one tells why', async ({ page, signIn }) => {
  await openSearch(page, signIn)
  await page.getByLabel('Item Name').fill('mango')
  await page.getByLabel('Item Name').press('Enter')
  for (const index of [0, 1]) await rows(page).nth(index).getByRole('checkbox').check()
  await page.getByRole('button', { name: 'Mass Update Code' }).click()

  const codes = page.getByPlaceholder('Enter new code')
  await codes.nth(0).fill('MANGO 1/2')
  // This code belongs to another item already, so one of the two changes succeeds and the other is
  // refused. The first must not be undone or hidden by the second.
  await typeOver(codes.nth(1), first.PLU)
  await page.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('Success: 1')).toBeVisible()
  await page.getByRole('button', { name: 'Show details' }).click()
  await expect(page.getByText(`Stock code ${first.PLU} is in use already`)).toBeVisible()
  await page.getByRole('button', { name: 'Close', exact: true }).click()
  // Closing the results has to show the list with the new code and without the old selection.
  await expect(rows(page).filter({ hasText: 'MANGO 1/2' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Clear Selection' })).toBeHidden()
})

test('a packet that is scanned for two items changes no code', async ({ page, signIn, demo }) => {
  await openSearch(page, signIn)
  await typeInto(page, 'Item Name', 'mango')
  await press(page, 'Search Stock')
  await settled(page)
  for (const index of [0, 1]) await rows(page).nth(index).getByRole('checkbox').check()
  await press(page, 'Mass Update Code')

  const codes = page.getByPlaceholder('Enter new code')
  // The focus is set once, for the first field. The second scan has to find its way into the next
  // field by itself, or the two items would not end up with the same code.
  await codes.first().click()
  for (const code of ['7770000000010', '7770000000010']) await scan(page, code)
  await press(page, 'Submit')
  await refused(page, /^7770000000010 stands for two items: .+ and .+/)
  // The clash stops the whole batch: not even the first item's code is sent.
  expect(await demo.received('updatePLU')).toEqual([])

  // Changing one of the two codes removes the clash, and the same dialog then saves both.
  await typeOver(codes.nth(1), '7770000000011')
  await press(page, 'Submit')
  await expect(page.getByText('Success: 2')).toBeVisible()
})

test('a new code whose answer was lost is not called failed, and the list shows it', async ({ page, signIn, demo }) => {
  await openSearch(page, signIn)
  await page.getByLabel('Item Name').fill('mango')
  await page.getByLabel('Item Name').press('Enter')
  await rows(page).first().getByRole('checkbox').check()
  await press(page, 'Mass Update Code')
  await page.getByPlaceholder('Enter new code').fill('MANGO 3/4')
  // route.fetch lets the request go through, so the new code is booked. Aborting afterwards makes
  // the page see a broken connection instead of the answer.
  await page.route(/updatePLU/, async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  // Reading an item by its number fails as well, so the page has no means to find out whether the
  // change was made. That is what leads to "Not Confirmed" rather than success or failure.
  await demo.behave({ method: 'GET', path: /stock\/\w+\/\d+$/, status: 503 })
  await press(page, 'Submit')
  await expect(page.getByText('Not Confirmed: 1')).toBeVisible()
  await expect(page.getByText('Failed: 0')).toBeVisible()
  await page.getByRole('button', { name: 'Show details' }).click()
  await expect(dialog(page)).toContainText('may have been saved')
  await press(page, 'Close')
  await expect(rows(page, 'MANGO 3/4')).toBeVisible()
})

test('the dashboard opens the search on what was typed there, time and again', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock')
  for (const { PLU, Description } of [first, second]) {
    await typeOver(page.getByPlaceholder('Enter stock code...'), PLU)
    await page.keyboard.press('Enter')
    await expect(rows(page)).toContainText(Description)
    await page.getByRole('button', { name: 'Close', exact: true }).click()
    // The old rows have to be gone before the next round. The second round then shows that the
    // search opens again with a new code after being closed.
    await expect(rows(page)).toBeHidden()
  }

  await page.getByRole('button', { name: 'Description' }).click()
  await typeOver(page.getByPlaceholder('Enter item description...'), second.Description)
  await page.keyboard.press('Enter')
  await expect(rows(page).first()).toContainText(second.Description)
  await rows(page).first().getByRole('button', { name: 'Edit' }).click()
  await expect(page).toHaveURL(/stock-edit/)
})

async function openCategory(page: Page, signIn: () => Promise<void>, name: string) {
  await signIn()
  await page.goto('/stock-categories-search')
  await page.getByRole('combobox', { name: 'Main Category' }).click()
  // Playwright matches a string name as a part and ignores case, so the name passed in must fit
  // one option only. Two matches would make the click fail.
  await page.getByRole('option', { name }).click()
}

test('the items of a category are edited one after the other from one list', async ({ page, signIn }) => {
  await openCategory(page, signIn, 'Groceries')
  await press(page, 'View Stock')
  await press(page, 'Code')
  await typeOver(page.getByRole('searchbox', { name: 'PLU / Description / Barcode' }), 'oil')
  await expect(rows(page).first()).toContainText(/oil/i)
  // The first five codes stand for the list. They cover the two rows that are edited and enough of
  // their surroundings to notice a changed order or filter.
  const names = async () => (await rows(page).locator('[data-column=PLU]').allInnerTexts()).slice(0, 5)
  // The list must have come to rest before it is recorded, or listed could hold the order from
  // before the filter or the sorting.
  await settled(page)
  const listed = await names()
  for (const place of [0, 1]) {
    await press(rows(page).nth(place), /^Edit/)
    // The dot in the pattern stands for the question mark of the address, which would have a
    // meaning of its own in a regular expression.
    await expect(page).toHaveURL(new RegExp(`/stock-edit.plu=${listed[place]}`))
    await press(page, 'Back')
    await expect(page.getByRole('combobox', { name: 'Main Category' })).toHaveValue('Groceries')
    await expect.poll(names).toEqual(listed)
  }
  // Category, filter and order have to survive a full reload too, not just the way back from the
  // edit page.
  await page.reload()
  await expect.poll(names).toEqual(listed)
})

test('a category’s items are ticked by a press and moved into another one', async ({ page, signIn, demo }) => {
  await openCategory(page, signIn, 'Bakery')
  await page.getByRole('button', { name: 'View Stock' }).click()
  const moved = await rows(page).nth(2).getByRole('cell').nth(1).innerText()
  // Row 2 is ticked, and row 0 is ticked and unticked again, which leaves one item. The sorting
  // that follows may move that item to another place, so the tick must belong to the item and not
  // to the position. The request at the end proves it by its code.
  for (const index of [2, 0, 0]) await rows(page).nth(index).click()
  await press(page, 'Code')
  await settled(page)
  await page.getByRole('button', { name: 'Move Items (1)' }).click()

  const dialog = page.getByRole('dialog')
  // Saving without a target category must send nothing.
  await dialog.getByRole('button', { name: 'Save changes' }).click()
  expect(await demo.received('moveBetweenCategories')).toHaveLength(0)
  await dialog.getByRole('combobox', { name: 'Main Category' }).click()
  await page.getByRole('option', { name: 'Household' }).click()
  await dialog.getByRole('button', { name: 'Save changes' }).click()
  await expect(page.getByText('Item(s) moved successfully!')).toBeVisible()
  await expect(rows(page).filter({ hasText: moved })).toHaveCount(0)
  const [request] = await demo.received('moveBetweenCategories')
  expect(request!.body).toEqual({ mainCategory: 'Household', subCategory: '', sub2Category: '', plus: [moved] })
})

// Registers the test twice. In both runs the move is booked and its answer lost; in the second run
// the list can't be read afterwards either.
for (const isRead of [true, false])
  test(`items that may have moved do not move on with the next ones, whose list ${isRead ? 'is' : "can't be"} read again`, async ({
    page,
    signIn,
    demo,
  }) => {
    await openCategory(page, signIn, 'Bakery')
    await press(page, 'View Stock')
    await rows(page).first().click()
    await press(page, 'Move Items (1)')
    await choose(dialog(page), 'Main Category', 'Household')
    if (!isRead) await demo.behave({ path: 'StockSearch', status: 503 })
    await page.route(/moveBetweenCategories/, async (route) => {
      await route.fetch()
      await route.abort('connectionreset')
    })
    await press(page, 'Save changes')
    await refused(page, /may have been saved/)
    await press(page, 'Close')
    await rows(page).nth(1).click()
    // The count of 1 is the point: had the first item stayed selected, the button would say 2, and
    // an item that may have moved already would be sent again. The single request below shows that
    // pressing Close repeated nothing either.
    await expect(button(page, 'Move Items (1)')).toBeVisible()
    expect(await demo.received('moveBetweenCategories')).toHaveLength(1)
  })

test('the bin deletes the level it stands beside, and only "Yes" and "No" go on', async ({ page, signIn, demo }) => {
  await openCategory(page, signIn, 'Groceries')
  await page.getByRole('combobox', { name: 'Sub Category' }).click()
  await page.getByRole('option', { name: 'Breakfast' }).click()
  // Three ways out of the second question. The check at the start of a round finds no request
  // after Escape and after the close button, so those two cancel. "No" comes last because it does
  // delete, merely without archiving the products.
  for (const leave of [
    () => page.keyboard.press('Escape'),
    () => page.getByRole('button', { name: 'Close dialog' }).click(),
    () => page.getByRole('button', { name: 'No', exact: true }).click(),
  ]) {
    expect(await demo.received('deleteCategory')).toHaveLength(0)
    await page.getByRole('button', { name: 'Delete Groceries' }).click()
    await expect(page.getByRole('alertdialog')).toContainText('Groceries')
    await page.getByRole('button', { name: 'Yes , Delete it' }).click()
    await expect(page.getByRole('alertdialog', { name: 'Archive Products?' })).toBeVisible()
    await leave()
    await expect(page.getByRole('alertdialog')).toHaveCount(0)
  }
  await expect(page.getByText('Done')).toBeVisible()
  const [request] = await demo.received('deleteCategory')
  // Breakfast is selected, yet subCategory is empty: the bin beside Groceries deletes the main
  // level whatever is chosen below it. The flag is the text 'false' because it travels in the
  // query.
  expect(request!.query).toEqual({
    mainCategory: 'Groceries',
    subCategory: '',
    sub2Category: '',
    archiveStock: 'false',
  })
})

test('a new category becomes the chosen one, in the lists’ own spelling', async ({ page, signIn }) => {
  await openCategory(page, signIn, 'Bakery')
  await page.getByRole('button', { name: 'Add a Sub Category' }).click()
  await page.getByLabel('Sub Category Name').fill('wedding CAKES')
  await page.getByRole('combobox', { name: 'Commodity' }).click()
  await type(page, 'bread')
  await page.getByRole('option', { name: /Bread/ }).click()
  await page.getByRole('button', { name: 'Submit' }).click()
  // "wedding CAKES" has to come back as "Wedding Cakes", so the choice shows the spelling of the
  // list and not the text that was typed.
  await expect(page.getByRole('combobox', { name: 'Sub Category', exact: true })).toHaveValue('Wedding Cakes')
})

test('a commodity whose code was typed is the one that the choice shows', async ({ page, signIn, demo }) => {
  await openCategory(page, signIn, 'Groceries')
  await press(page, 'Edit Groceries')
  await page.getByLabel('Use ZRA Commodity Code').check()
  await typeOver(page.getByLabel('Commodity code', { exact: true }), '99887766')
  // Turning the option off brings the list back, and it has to show the typed code instead of the
  // commodity it held before.
  await page.getByLabel('Use ZRA Commodity Code').uncheck()
  await expect(page.getByRole('combobox', { name: /^Commodity Code/ })).toHaveValue('99887766')
  await press(page, 'Submit')
  // The closed dialog marks the end of the save. Reading the requests earlier could miss the one
  // just sent.
  await expect(dialog(page)).toHaveCount(0)
  expect((await demo.received('category', 'POST')).at(-1)!.body).toMatchObject({ zra_commodity: '99887766' })
})

test('a case is linked by scanning its single item', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-cases/')
  await expect(page.getByText('No case was chosen.')).toBeVisible()

  await page.goto(`/stock-cases/?plu=${first.PLU}`)
  await expect(page.getByRole('heading', { name: `LINK TO ${first.Description}` })).toBeVisible()
  await page.getByRole('button', { name: 'Add', exact: true }).click()
  await expect(page.getByText('please select an item to link to')).toBeVisible()
  await page.getByRole('combobox', { name: 'Item' }).click()
  await scan(page, second.PLU)
  await expect(page.getByRole('combobox', { name: 'Item' })).toHaveValue(second.Description)
  await staysWhenAsked(page)

  const units = page.getByLabel('Units in case?')
  // Nothing, 1.5 and 2.0005 are tried as units, and none of them may send a link. The check after
  // the loop covers all three at once.
  for (const refused of ['', '1.5', '2.0005']) {
    await typeOver(units, refused)
    await units.press('Enter')
  }
  expect(await demo.received('stock/cases', 'POST')).toHaveLength(0)
  await typeOver(units, '12')
  await units.press('Enter')
  await expect(page.getByText('Item Linked Successfully')).toBeVisible()
  await page.reload()
  await expect(page.getByRole('combobox', { name: 'Item' })).toHaveValue(second.Description)
  await expect(units).toHaveValue('12')

  await page.goto(`/stock-edit?plu=${second.PLU}`)
  // Stock held in cases counts as single items of the linked one. With 3 cases of 12 and 10
  // singles it would be 10 + 36 = 46. The formatting adds the thousands separator that the page
  // shows.
  const held = first.QTY * 12
  await expect(page.getByText(`Positive: ${(second.QTY + held).toLocaleString('en')} •`)).toBeVisible()
})

test('what a case, a recipe or a conversion holds is found by the name that both share', async ({ page, signIn }) => {
  const twin = stock.find(({ Description }) => / Twin 1$/.test(Description))!
  // Taking off the ending gives the name that the twin shares with its single item, so a search
  // for it can find both.
  const single = twin.Description.replace(' Twin 1', '')
  const choice = page.getByRole('combobox', { name: /^(Produced )?Item$/ })
  await signIn()
  for (const path of ['/stock-cases/', '/stock-recipes', '/stock-edit']) {
    await page.goto(`${path}?plu=${twin.PLU}`)
    if (path === '/stock-edit') await press(page, 'Convert')
    await choice.click()
    await type(page, single)
    const found = page.getByRole('option')
    await expect(found.filter({ hasText: single }).first()).toBeVisible()
    // The twin's own code must not be among the options, since an item can't be linked to, made
    // from or converted into itself.
    await expect(found.filter({ hasText: twin.PLU })).toHaveCount(0)
    await page.keyboard.press('Tab')
    await expect(choice).toHaveValue(single)
  }
})

test('an item that a branch lacks is created there with the branch’s category and its own price', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/stock')
  await expect(page.getByRole('heading', { name: 'Dashboard' })).toBeVisible()
  await page.goto('/create-missing-item?storeID=4102')
  const search = async (name: string) => {
    await page.getByLabel('Item Name').fill(name)
    await page.getByLabel('Item Name').press('Enter')
    // The filter by name waits for a row of this search, so a row left from the previous one isn't
    // opened by mistake.
    await rows(page).filter({ hasText: name }).first().getByRole('button', { name: 'Edit' }).click()
  }
  await search(first.Description)
  await expect(page.getByText('Item Already Exists')).toBeVisible()
  await search('Munkoyo')

  const dialog = page.getByRole('dialog')
  await dialog.getByRole('combobox', { name: 'Main Category' }).click()
  await page.getByRole('option', { name: 'Household' }).click()
  await expect(dialog.getByRole('combobox', { name: 'Sub Category' })).toHaveValue('')
  await typeOver(dialog.getByLabel('Inclusive Cost'), '11.60')
  await typeOver(dialog.getByLabel('Margin'), '50')
  // 11.60 with a margin of 50 gives 11.60 × 1.5 = 17.40, and the field shows it without the
  // closing zero.
  await expect(dialog.getByLabel('Selling Incl (K)')).toHaveValue('17.4')
  // Escape must not throw away what was typed: Submit is pressed in the same dialog right after
  // it.
  await page.keyboard.press('Escape')
  await dialog.getByRole('button', { name: 'Submit' }).click()
  await expect(page).toHaveURL('/stock')
  const [request] = await demo.received('franchise_stock/MULONGA/4102')
  // The cost goes out as 10, which is 11.60 / 1.16. GP is the share of the selling price: (17.40 -
  // 11.60) / 17.40 = 33.33 %, not the 50 typed as margin. The quantity is zero under all three
  // spellings, so the branch doesn't inherit the stock of the home store.
  expect(request!.body).toMatchObject({
    Department: 'Household',
    SubDep: '',
    InclCost: 10,
    SellingIncl: 17.4,
    GP: 33.33,
    QTY: 0,
    Qty: 0,
    qty: 0,
  })
})

test("an item that sells in dollars gets the branch's own number for them", async ({ page, signIn, demo }) => {
  await signIn()
  const lacking = new World().storeOf(undefined).stock.rows.find(({ Description }) => Description.includes('Munkoyo'))!
  await demo.behave({ path: /stock\/\w+\/\d+$/, reply: { ...lacking, SellingIncl: 4, currency: 2 } })
  // The pattern leaves out the home store's own currency list and fits those of other stores. It
  // holds for one request, so each Submit below needs its own reply.
  const theirs = { path: /currency\/(?!mulonga_cairo)\w+\/getAll/, times: 1 }
  // The branch has a currency with the number 2 as well, but it is R and not $. Copying the number
  // would turn 4 dollars into 4 of another currency, so nothing may be sent.
  await demo.behave({ ...theirs, reply: [{ id: 2, Symbol: 'R' }] })
  await page.goto('/create-missing-item?storeID=4102')
  await page.getByLabel('Item Name').fill('Munkoyo')
  await page.keyboard.press('Enter')
  await rows(page, 'Munkoyo').first().getByRole('button', { name: 'Edit' }).click()
  await expect(page.getByLabel('Selling Incl ($)')).toHaveValue('4')
  await page.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText("doesn't have among its currencies")).toBeVisible()
  expect(await demo.received('franchise_stock/MULONGA/4102')).toEqual([])

  // Now the branch knows the dollar as number 5, and the request has to carry 5 instead of the
  // item's own 2.
  await demo.behave({ ...theirs, reply: [{ id: 5, Symbol: '$' }] })
  await page.getByRole('button', { name: 'Submit' }).click()
  await expect.poll(() => demo.received('franchise_stock/MULONGA/4102')).toMatchObject([{ body: { currency: 5 } }])
})

test("an item that sells in the store's own currency gets the branch's number for it, too", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  // K has the number 7 at the branch. The number has to be looked up by symbol for the home
  // currency too, and not be left out or copied.
  await demo.behave({ path: /currency\/(?!mulonga_cairo)\w+\/getAll/, reply: [{ id: 7, Symbol: 'K' }] })
  await page.goto('/create-missing-item?storeID=4102')
  await page.getByLabel('Item Name').fill('Munkoyo')
  await page.keyboard.press('Enter')
  await rows(page, 'Munkoyo').first().getByRole('button', { name: 'Edit' }).click()
  await page.getByRole('button', { name: 'Submit' }).click()
  await expect.poll(() => demo.received('franchise_stock/MULONGA/4102')).toMatchObject([{ body: { currency: 7 } }])
})

test('a category whose deletion was booked, but not answered, is gone from the screen', async ({ page, signIn }) => {
  await openCategory(page, signIn, 'Bakery')
  // The deletion is carried out, but its answer is lost on the way back.
  await page.route(/deleteCategory/, async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  await page.getByRole('button', { name: 'Delete Bakery' }).click()
  await page.getByRole('button', { name: 'Yes , Delete it' }).click()
  await page.getByRole('button', { name: 'No', exact: true }).click()
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  // The message leaves the outcome open, so the screen has to follow the lists: Bakery can no
  // longer be deleted and the choice is empty.
  await expect(page.getByRole('button', { name: 'Delete Bakery' })).toHaveCount(0)
  await expect(page.getByRole('combobox', { name: 'Main Category' })).toHaveValue('')
})
