/*
 * Follows specials from the expiring-stock list through creation and filling to listing, archiving
 * and the PDF, and checks the questions asked about doubtful dates and prices. `create` fills in
 * the form and ends in the editor, where items are chosen through `itemChoice`, priced and added.
 * Within a test the service remembers what was saved, so later pages show the results of earlier
 * steps. Failures are prepared with `demo.behave`, or with `page.route` where a request should
 * arrive but its answer get lost; both must be in place before the press that they concern.
 */
import { readFile } from 'node:fs/promises'
import { inDesktopShell } from '../hosts.ts'
import { choose, clearNotices, dialog, press, refused, rows, scan, told, type, typeInto, typeOver } from '../steps.ts'
import { scanInto, stock } from '../areaSteps/stock.ts'
import { settled } from '../soundness.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * Items are taken by their place in the shared list, here and further down, so reordering that
 * list changes which products and prices the tests use.
 */
const [milk, bread] = [stock[30]!, stock[31]!]
const itemChoice = (page: Page) => page.getByRole('combobox', { name: 'Item', exact: true })

/**
 * Expects the empty creation form. The period from 2020 to 2099 spans the present, so the special
 * runs at once. The parameter `type` hides the imported typing helper inside this function.
 */
async function create(page: Page, name: string, type: string) {
  await page.getByLabel('Name', { exact: true }).fill(name)
  await choose(page, 'Type', type)
  await page.getByLabel('Start date').fill('2020-01-01')
  await page.getByLabel('End date').fill('2099-01-01')
  await page.getByLabel('Start time').fill('08:00')
  await page.getByLabel('End time').fill('20:00')
  await press(page, 'Create Special')
  // The form has a choice for the type and the editor a text box, so finding the text box means
  // that the editor is open and items can follow.
  await expect(page.getByRole('textbox', { name: 'Type' })).toHaveValue(type)
}

test('a special whose end was typed a year too early is asked about', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/create-special')
  await page.getByLabel('Name', { exact: true }).click()
  await type(page, 'New Year')
  await choose(page, 'Type', 'Multiple')
  // The end has the year of the start although the period crosses New Year, which puts it almost a
  // year before the start.
  const period = { 'Start date': '2098-12-30', 'End date': '2098-01-02', 'Start time': '08:00', 'End time': '20:00' }
  for (const [label, value] of Object.entries(period)) await page.getByLabel(label).fill(value)
  await press(page, 'Create Special')
  await press(dialog(page, 'The special ends before it starts'), 'Back')
  // In January both may get the old year.
  await page.getByLabel('Start date').fill('2026-01-02')
  // These dates are in the right order, so it takes a comparison with today to notice the mistake.
  await page.getByLabel('End date').fill('2026-01-09')
  await press(page, 'Create Special')
  await press(dialog(page, 'The special has ended already'), 'Back')
  // Going back from either question must not have created anything.
  expect(await demo.received('specials', 'POST')).toEqual([])
  await page.getByLabel('Start date').fill('2098-12-30')
  await page.getByLabel('End date').fill('2099-01-02')
  await press(page, 'Create Special')
  await expect(page).toHaveURL(/multiSpecial/)

  // The same for one that runs already.
  await page.getByLabel('End date').fill('2098-01-02')
  await press(page, 'Update')
  await press(dialog(page, 'The special ends before it starts'), 'Back')
  await expect(page.getByLabel('End date')).toHaveValue('2098-01-02')
  expect(await demo.received('specials', 'PUT')).toEqual([])
})

test('the dates and times of a special are typed one after the other, with Tab', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/create-special')
  // A date field is made of parts. Clicking near its left edge puts the cursor in the first of
  // them, the month, where a click in the middle could land in another.
  await page.getByLabel('Start date').click({ position: { x: 20, y: 18 } })
  // Dates are typed as month, day, year, so '12302098' is 30 December 2098. Times end in a or p:
  // '0630p' is 18:30. One Tab after each entry must reach the next field, and the last one the
  // button.
  for (const entry of ['12302098', '01022099', '0800a', '0630p']) {
    await type(page, entry)
    await page.keyboard.press('Tab')
  }
  await expect(page.getByRole('button', { name: 'Create Special' })).toBeFocused()
  const period = { 'Start date': '2098-12-30', 'End date': '2099-01-02', 'Start time': '08:00', 'End time': '18:30' }
  for (const [label, value] of Object.entries(period)) await expect(page.getByLabel(label)).toHaveValue(value)
})

test('a special "until midnight" says that its last day is not part of it', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/create-special')
  // Ending at 23:59 includes nearly the whole end date, while 00:00 is the very start of that day
  // and leaves it out. The hint has to tell the two apart.
  await page.getByLabel('End time').fill('23:59')
  await expect(page.getByText('On the end date')).toBeVisible()
  await page.getByLabel('End time').fill('00:00')
  await expect(page.getByText('that day has normal prices')).toBeVisible()
})

test('a special made ahead is listed from the day on which it starts', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/create-special')
  await typeInto(page, 'Name', 'New Century')
  await choose(page, 'Type', 'Discount')
  const period = { 'Start date': '2099-12-30', 'End date': '2100-01-02', 'Start time': '08:00', 'End time': '20:00' }
  for (const [label, value] of Object.entries(period)) await page.getByLabel(label).fill(value)
  await press(page, 'Create Special')
  await expect(page).toHaveURL(/discountSpecial/)

  await page.goto('/specials')
  // One day before the start and then the start itself: the two searches pin the first listing to
  // the exact day.
  await page.getByLabel('Active On Date').fill('2099-12-29')
  await press(page, 'Search Specials')
  await expect(rows(page, 'New Century')).toBeHidden()
  await page.getByLabel('Active On Date').fill('2099-12-30')
  await press(page, 'Search Specials')
  await expect(rows(page, 'New Century')).toBeVisible()
})

test('a price that was typed as the percentage is asked about, and so is one far below cost or not below the normal price', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/create-special')
  await create(page, 'Slips', 'Discount')
  await scanInto(itemChoice(page), milk)
  // 1000 % off would take ten times the price away and leave a negative one.
  await typeInto(page, 'Discount Percentage', '1000')
  await page.keyboard.press('Enter')
  await press(dialog(page, 'The special price is below 0'), 'Back')
  // One 0 too many for 10 %.
  await typeInto(page, 'Discount Percentage', '100')
  await page.keyboard.press('Enter')
  await press(dialog(page, 'Sell for nothing?'), 'Back')
  // A tenth of the normal price is above zero but still 90 % off, so this is a different question
  // from the one before.
  await typeInto(page, 'New Price', String(milk.SellingIncl / 10))
  await page.keyboard.press('Enter')
  await press(dialog(page, 'Is this price right?'), 'Back')
  // Just 1 above the normal price is enough to be asked about.
  await typeInto(page, 'New Price', String(milk.SellingIncl + 1))
  await page.keyboard.press('Enter')
  await press(dialog(page, 'The special price is above the normal one'), 'Back')
  // Four questions were answered with Back, and none of those prices may have been sent.
  expect(await demo.received('addSpecialDetails')).toEqual([])
  await typeInto(page, 'Discount Percentage', '10')
  await page.keyboard.press('Enter')
  await expect(rows(page, milk.PLU)).toBeVisible()
  // The percentage was meant for the next item too, which costs what it did before.
  await scan(page, bread.PLU)
  await expect(itemChoice(page)).toHaveValue(bread.Description)
  // Scanning a third item tries to add bread first. Adding milk has used up the 10 %, so bread
  // stands at its normal price. After Back it is still not in the special, which the second dialog
  // points out.
  await scan(page, stock[32]!.PLU)
  await press(dialog(page, 'The special price is the normal one'), 'Back')
  await press(dialog(page, `${bread.Description} has not been added yet`), 'OK')
  // The one request is milk's.
  expect(await demo.received('addSpecialDetails')).toHaveLength(1)
})

test('a search for expiring stock leaves nothing out of the next one, and keeps what is ticked', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/stock/expiring')
  await expect(rows(page).first()).toBeVisible()
  const codes = await rows(page).locator('[data-column=plu]').allInnerTexts()
  // A product can fill several rows, so the second code is looked for by being different and not
  // taken from the second row.
  const other = codes.find((code) => code !== codes[0])!
  const search = page.getByRole('textbox', { name: 'Search' })
  await search.fill(codes[0]!)
  await search.press('Enter')
  await expect(rows(page, other)).toHaveCount(0)
  await settled(page)
  await rows(page).first().getByRole('checkbox').click()
  await search.fill(other)
  // The other item must appear from typing alone, before Enter. If the first search had cut the
  // loaded list down to its own result, nothing would be found here.
  await expect(rows(page, other).first()).toBeVisible()
  await search.press('Enter')
  await expect(rows(page, codes[0]!)).toHaveCount(0)
  await settled(page)
  await rows(page).first().getByRole('checkbox').click()
  // With the item in hand, nobody types its code.
  await scan(page, codes[0]!)
  // The scan replaces the search for the other item instead of adding to it.
  await expect(rows(page, other)).toHaveCount(0)
  await expect(rows(page, codes[0]!).first()).toBeVisible()
  // One of the two ticked items is not listed at this point, but both still count, and they are
  // handed on in the order in which they were ticked.
  await press(page, 'Create Special with Selected (2)')
  await expect(page.getByText(`${codes[0]}, ${other}`)).toBeVisible()
})

test('the expired batches that are counted are listed by a press on their figure', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock/expiring')
  const days = rows(page).locator('[data-column=daysToExpiry]')
  // The list opens with batches that have days left. An expired one would have a minus sign, as in
  // -3d.
  await expect(days.first()).toHaveText(/^\d+d$/)
  const expired = page.getByRole('button', { name: /^Expired/ })
  const count = Number((await expired.innerText()).match(/\d+/)![0])
  await expired.click()
  // Given an array, `toHaveText` wants exactly that many rows, each matching its pattern. With a
  // figure of 4 there must be four rows, all with negative days.
  await expect(days).toHaveText(Array.from({ length: count }, () => /^-\d+d$/))
  // An expired item's code is noted now, since the next press takes the expired rows away.
  const code = await rows(page).first().locator('[data-column=plu]').innerText()
  await page.getByRole('button', { name: /^Within 7 days/ }).click()
  await expect(page.getByLabel('Expiring in next')).toHaveValue('7')
  await expect(days.first()).toHaveText(/^[0-7]d$/)
  // The pattern asks for a figure that starts with 1 to 9, so a note about zero batches would not
  // match.
  const unlisted = page.getByText(/^Expired, not listed here: [1-9]/)
  await expect(unlisted).toHaveCount(0)
  // Whoever holds an expired item mustn't read that it's still good.
  await scan(page, code)
  await expect(unlisted).toBeVisible()
  // Once the expired batches are listed, the note that they are missing has to go.
  await expired.click()
  await expect(rows(page, code).first()).toBeVisible()
  await expect(unlisted).toHaveCount(0)

  // A new packing bears a barcode of its own.
  await page.goto(`/stock-edit?plu=${code}`)
  // The first press opens the dialog, the second confirms the scanned code. The dialog must be
  // gone before the page is left.
  await press(page, 'Add Barcode')
  await scan(page, '5449000000996')
  await press(page, 'Add Barcode')
  await expect(dialog(page)).toHaveCount(0)
  await page.goto('/stock/expiring')
  // The list has to be there before the scan, so that the note below is about loaded batches.
  await expect(days.first()).toHaveText(/^\d+d$/)
  // The batches are listed under the product's own code, so the added barcode has to lead to the
  // same product.
  await scan(page, '5449000000996')
  await expect(unlisted).toBeVisible()
})

test('expiring batches become a special, which runs and is archived', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock/expiring')
  await rows(page).first().getByRole('checkbox').click()
  // The code is read while the row is on screen. The item found with it supplies the description
  // and price that are expected later.
  const plu = await rows(page).first().locator('[data-column=plu]').innerText()
  const item = stock.find(({ PLU }) => PLU === plu)!
  await press(page, 'Create Special with Selected (1)')
  const flagged = page.getByText('1 item(s) flagged from Expiring Stock')
  await expect(flagged).toBeVisible()
  // Pressed on the unfilled form to show that it is refused with a message.
  await press(page, 'Create Special')
  await expect(page.getByText('Please fill all the fields')).toBeVisible()
  await press(page, 'Close')
  // What was ticked outlives a page that the phone drops.
  await page.reload()
  await expect(flagged).toBeVisible()
  await create(page, 'Last Days', 'Discount')
  // The ticked items have to outlast a reload in the editor as well as one on the creation form.
  await page.reload()
  await expect(flagged).toBeVisible()

  await typeOver(page.getByLabel('Discount Percentage'), '50')
  // No item is chosen yet, so this has to put the cursor in the item field and send nothing.
  await press(page, 'Add Item')
  await expect(itemChoice(page)).toBeFocused()
  expect(await demo.received('addSpecialDetails')).toEqual([])
  await press(page, item.PLU)
  await expect(itemChoice(page)).toHaveValue(item.Description)
  // The 50 % was entered before the item and applies once the item is known. `Number` drops
  // trailing zeros as the field does: 51 / 2 gives "25.50" and then 25.5.
  await expect(page.getByLabel('New Price')).toHaveValue(String(Number((item.SellingIncl / 2).toFixed(2))))
  // Sixty per cent rounded up to a whole number: 45.9 would give 27.54 and then 28. A whole number
  // needs no decimals in the text that is compared below.
  const lastPrice = Math.ceil(item.SellingIncl * 0.6)
  await typeOver(page.getByLabel('New Price'), String(lastPrice))
  // The refusal is used up by the first attempt. The item has to stay flagged after it and lose
  // its flag when the second attempt succeeds.
  await demo.behave({ path: 'addSpecialDetails', status: 409, reply: { message: 'On another special' }, times: 1 })
  await press(page, 'Add Item')
  await expect(page.getByText('On another special')).toBeVisible()
  await clearNotices(page)
  await expect(flagged).toBeVisible()
  await page.getByLabel('New Price').press('Enter')
  await expect(rows(page).locator('[data-column=SpePrice]')).toHaveText(`K ${lastPrice}`)
  await expect(flagged).toHaveCount(0)
  await expect(itemChoice(page)).toBeFocused()
  // The percentage belonged to the item just added and must not carry over to the next.
  await expect(page.getByLabel('Discount Percentage')).toHaveValue('0')

  // A price that was typed before its item is the special price all the same.
  await typeOver(page.getByLabel('New Price'), '32')
  await scanInto(itemChoice(page), milk)
  await expect(page.getByLabel('New Price')).toHaveValue('32')
  // So is one that is typed while a slow service is still looking for the item that takes the last one's place.
  await demo.behave({ path: 'search', delay: 1500, times: 1 })
  await typeOver(itemChoice(page), bread.PLU)
  await itemChoice(page).press('Enter')
  // Milk is still the item when the new code is entered, and the answer takes 1.5 seconds. The 33
  // typed meanwhile belongs to bread and must not be replaced when bread arrives.
  await typeOver(page.getByLabel('New Price'), '33')
  await expect(itemChoice(page)).toHaveValue(bread.Description)
  await page.getByLabel('New Price').press('Enter')
  await expect.poll(async () => (await demo.received('addSpecialDetails')).at(-1)!.body).toMatchObject({ SpePrice: 33 })
  // Free of charge is a price too.
  await expect(itemChoice(page)).toHaveValue('')
  await typeOver(page.getByLabel('New Price'), '0')
  await scanInto(itemChoice(page), stock[32]!)
  await expect(page.getByLabel('New Price')).toHaveValue('0')
  // The percentage follows from the price: 0 is 100 % off, and must not be taken for a price left
  // blank.
  await expect(page.getByLabel('Discount Percentage')).toHaveValue('100')
  // A typed price stays, too, when its item turns out to be the wrong one.
  await typeOver(page.getByLabel('New Price'), '19.5')
  await typeOver(itemChoice(page), bread.PLU)
  await itemChoice(page).press('Enter')
  await expect(itemChoice(page)).toHaveValue(bread.Description)
  // Bread takes the place of the item chosen before it, while the 19.5 stays.
  await expect(page.getByLabel('New Price')).toHaveValue('19.5')

  await page.getByLabel('Name', { exact: true }).fill('Very Last Days')
  await press(page, 'Update')
  // Opening another page would cut the update short, so the unsaved note has to go first.
  await expect(page.getByText('Not saved yet')).toHaveCount(0)

  await page.goto('/active-specials')
  await rows(page).filter({ hasText: 'Very Last Days' }).click()
  await expect(page.getByRole('dialog')).toContainText('Chanda@Online')

  await page.goto('/specials')
  // Returns the downloaded PDF as text. Latin-1 turns each byte into one character, so nothing is
  // lost and names written in the file can be searched for.
  const printed = async () => {
    await press(page, 'PDF')
    // The wait starts before the click and is awaited after it; otherwise a quick download could
    // be missed.
    const download = page.waitForEvent('download')
    await page.getByText('Download', { exact: true }).click()
    return readFile(await (await download).path(), 'latin1')
  }
  expect(await printed()).toContain('Very Last Days')
  await page.getByRole('button', { name: /Archive.*Very Last Days/ }).click()
  // The refusal applies once and leaves the question open, so the same button can be pressed
  // again.
  await demo.behave({ method: 'DELETE', path: 'specials', status: 409, reply: { message: 'In use' }, times: 1 })
  await press(page, 'Yes, Delete it!')
  await refused(page, 'In use')
  // It is archived, but the answer is lost: the next press mustn't start it again.
  await page.route(/specials\/\w+\/\w+$/, async (route) => {
    // Requests other than DELETE pass through, so the page can still read the special.
    if (route.request().method() !== 'DELETE') return route.fallback()
    // The service receives the request and carries it out. Dropping the connection afterwards
    // leaves the page without knowing that.
    await route.fetch()
    await route.abort('connectionreset')
  })
  await press(page, 'Yes, Delete it!')
  await refused(page, /may have been saved/)
  // The route is still in place, so another DELETE would lose its answer too. The success message
  // therefore has to come without one.
  await press(page, 'Yes, Delete it!')
  await told(page, 'Special Deleted Successfully')
  await expect(page.getByText('Very Last Days')).toHaveCount(0)
  await page.getByLabel('Show Archived Specials').check()
  await press(page, 'Search Specials')
  await expect(page.getByRole('button', { name: /Activate.*Very Last Days/ })).toBeVisible()
  // With archived specials shown, the PDF has to contain them as well.
  expect(await printed()).toContain('Very Last Days')
})

test('a multi-buy and a combo are filled', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/create-special')
  await create(page, 'By the Case', 'Multiple')
  await scanInto(itemChoice(page), milk)
  // Three for the price of one.
  await typeOver(page.getByLabel('Qty to Trigger Special'), '3')
  // The price is for three together, which makes it a third of the normal price for each. The
  // question appears only if the quantity is taken into account.
  await typeOver(page.getByLabel('New Price'), String(milk.SellingIncl))
  await press(page, 'Add Item')
  await press(dialog(page, 'Is this price right?'), 'Back')
  await typeOver(page.getByLabel('Qty to Trigger Special'), '1.5')
  await typeOver(page.getByLabel('New Price'), '40')
  // The item is chosen and priced but not added, so leaving by a link has to warn about it.
  await page.getByRole('main').getByRole('link', { name: 'Dashboard' }).click()
  await expect(page.getByText('The item that was chosen last is not in the special yet.')).toBeVisible()
  await press(page, 'Stay')
  // 2000 is compared with the normal price of 1.5 units, as the price is for the whole quantity.
  await typeOver(page.getByLabel('New Price'), '2000')
  await press(page, 'Add Item')
  await press(dialog(page, 'The special price is above the normal one'), 'Back')
  await typeOver(page.getByLabel('New Price'), '40')
  await expect(page.getByText('for 1.5 together')).toBeVisible()
  await press(page, 'Add Item')
  await expect(rows(page).locator('[data-column=HowMany]')).toHaveText('1.5')
  await expect(rows(page).locator('[data-column=Price]')).toHaveText(/K 40.*for 1.5 together/)
  // The quantity goes back to 1, so that the next item does not inherit 1.5.
  await expect(page.getByLabel('Qty to Trigger Special')).toHaveValue('1')
  // Whoever scans on needs no button in between.
  for (const { PLU, Description } of [bread, stock[32]!]) {
    await scan(page, PLU)
    await expect(itemChoice(page)).toHaveValue(Description)
    // Typing goes to the focused field, hence the click. The next scan then adds bread by itself,
    // and the button is needed just for the last item: 1 + 2 = 3 rows.
    await page.getByLabel('New Price').click()
    await type(page, '48')
  }
  await press(page, 'Add Item')
  await expect(rows(page)).toHaveCount(3)

  await page.goto('/create-special')
  await create(page, 'Breakfast', 'Combos')
  for (const [item, group, title] of [
    [milk, '1', 'Group one'],
    [bread, '2', 'Group Two'],
  ] as const) {
    await scan(page, item.PLU)
    const groupChoice = page.getByRole('combobox', { name: 'Group' })
    // After a scan the focus goes to the group, and from there the keyboard alone has to reach the
    // finished row.
    await expect(groupChoice).toBeFocused()
    await type(page, group)
    await page.keyboard.press('Enter')
    // The list of groups must have closed before Tab, so that Tab moves on to the price.
    await expect(groupChoice).toHaveAttribute('aria-expanded', 'false')
    await page.keyboard.press('Tab')
    await type(page, '40')
    await page.keyboard.press('Enter')
    await expect(rows(page.getByRole('region', { name: title }))).toContainText(item.Description)
  }
  await scan(page, milk.PLU)
  // The pattern is anchored to match the option 2 alone.
  await choose(page, 'Group', /^2$/)
  await typeInto(page, 'New Price', '900')
  await press(page, 'Add Item')
  await press(dialog(page, 'The special price is above the normal one'), 'Back')
  // The last request is still bread's, so milk at 900 was not sent. The group goes out as a number
  // although it was typed as text.
  const line = { plu: bread.PLU, group: 2, NormalPrice: bread.SellingIncl, Price: 40 }
  expect((await demo.received('addSpecialDetails')).at(-1)!.body).toMatchObject(line)
  // The first row is milk, the single item in the first group, so removing it leaves that group
  // empty.
  await rows(page).first().getByRole('button', { name: 'Remove' }).click()
  await press(page, 'Yes, Delete it!')
  await told(page, 'Item removed Successfully')
  await expect(page.getByText('No items in Group One')).toBeVisible()
})

test('an item that is added again gets the new price, and prices are in the currency it sells in', async ({
  page,
  signIn,
  demo,
}) => {
  const [maize, rice] = [stock[3]!, stock[4]!]
  // Ends with the press on "Add Item" and does not wait, because a question may follow that the
  // caller has to answer.
  const addAt = async (price: string) => {
    await scanInto(itemChoice(page), maize)
    await typeInto(page, 'New Price', price)
    await press(page, 'Add Item')
  }
  // The list must take the currency from this answer and show rice in $, while maize stays in K.
  await demo.behave({ path: new RegExp(`stock/\\w+/${rice.PLU}$`), reply: { ...rice, currency: 2 } })
  await signIn()
  await page.goto('/discountSpecial/1')
  await expect(rows(page, rice.PLU).locator('[data-column=SpePrice]')).toContainText('$')
  const count = await rows(page).count()
  await addAt('30')
  // Backing out must leave the old line alone. The item and its price stay entered, so "Add Item"
  // can be pressed again straight away.
  await press(page, 'Back')
  expect(await demo.received('specials', 'DELETE')).toEqual([])
  await press(page, 'Add Item')
  await press(page, 'Replace')
  await expect(rows(page, maize.PLU).locator('[data-column=SpePrice]')).toHaveText('K 30')
  // An unchanged count shows that the new price took the place of the old line and did not join it
  // as a second one.
  await expect(rows(page)).toHaveCount(count)

  // A combo has an item in each group, and more of it may cost less.
  await page.goto('/comboSpecial/3')
  const groups = [page.getByRole('region', { name: 'Group one' }), page.getByRole('region', { name: 'Group Two' })]
  const twin = stock[17]!
  for (const [group, price, answer] of [
    ['2', '70', ''],
    ['1', '60', 'Replace'],
  ] as const) {
    // Group 2 does not have this item yet and takes it without a question. Group 1 has it already
    // and asks to replace it, although the same item was just added to the other group.
    await scanInto(itemChoice(page), twin)
    await choose(page, 'Group', new RegExp(`^${group}$`))
    await typeInto(page, 'New Price', price)
    await press(page, 'Add Item')
    if (answer) await press(page, answer)
    await expect(itemChoice(page)).toHaveValue('')
  }
  await expect(rows(groups[0]!, twin.PLU)).toContainText('K 60')
  // Replacing the line in group 1 must leave the 70 in group 2 alone.
  await expect(rows(groups[1]!, twin.PLU)).toContainText('K 70')
})

test('an item whose adding got no answer is added once, with no question that leads elsewhere', async ({
  page,
  signIn,
}) => {
  // Lets one adding request reach the service and then cuts the connection, so the item is stored
  // while the page sees a failure. `times: 1` leaves later requests alone.
  const loseAnswer = () =>
    page.route(
      /addSpecialDetails/,
      async (route) => {
        await route.fetch()
        await route.abort('connectionreset')
      },
      { times: 1 },
    )
  const item = stock[17]!
  const prices = rows(page, item.PLU).locator('[data-column=SpePrice]')
  await signIn()
  await page.goto('/discountSpecial/1')
  await scanInto(itemChoice(page), item)
  await typeInto(page, 'New Price', '60')
  await loseAnswer()
  await press(page, 'Add Item')
  await clearNotices(page)
  // The item is already stored at 60, just what is being asked for. The second press has to finish
  // without offering a replacement.
  await press(page, 'Add Item')
  await expect(itemChoice(page)).toHaveValue('')
  // A single expected text needs exactly one matching row, so a duplicate would fail here.
  await expect(prices).toHaveText('K 60')

  // Corrected in between, it is in the special at the old price.
  await scanInto(itemChoice(page), item)
  await typeInto(page, 'New Price', '61')
  await press(page, 'Add Item')
  // Set after the question has opened, so that it is the replacement whose answer gets lost.
  await loseAnswer()
  await press(page, 'Replace')
  await clearNotices(page)
  await typeInto(page, 'New Price', '62')
  await press(page, 'Add Item')
  // The special holds 61 by now and 62 is wanted, so this time the question is right.
  await press(page, 'Replace')
  await expect(prices).toHaveText('K 62')
})

test('a special that was archived while its editor stayed open does not run again', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/discountSpecial/1')
  const name = page.getByLabel('Name', { exact: true })
  const now = {
    id: '1',
    Name: await name.inputValue(),
    Type: 'Discount',
    StartDate: '2026-01-01 08:00',
    EndDate: '2026-01-02 09:30',
  }
  await name.fill('Last Days')
  // From now on reading the special says that it is archived, which the open editor has not been
  // told.
  await demo.behave({ method: 'GET', path: /specials\/\w+\/1$/, reply: { ...now, Archive: 1 } })
  await press(page, 'Update')
  await expect.poll(() => demo.received('specials', 'PUT')).toHaveLength(1)
  // The update has to join the new name to the record as just read. Sending the editor's older
  // state would lose the `Archive: 1` and let the special run again.
  expect((await demo.received('specials', 'PUT'))[0]!.body).toMatchObject({ ...now, Name: 'Last Days', Archive: 1 })
})

test('an old special that is taken up again says that it is archived', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/specials')
  await page.getByRole('button', { name: /Archive.*Month-End Savers/ }).click()
  await press(page, 'Yes, Delete it!')
  await told(page, 'Special Deleted Successfully')
  await page.goto('/discountSpecial/1')
  const archived = page.getByText('This special is archived')
  // The editor has to say so itself, as it can be opened directly by its address.
  await expect(archived).toBeVisible()
  await page.goto('/specials')
  // Archived specials are not listed until this box is ticked and the search is repeated, so the
  // button to activate one is out of reach before.
  await page.getByLabel('Show Archived Specials').check()
  await press(page, 'Search Specials')
  await page.getByRole('button', { name: /Activate.*Month-End Savers/ }).click()
  await press(page, 'Yes, Activate it!')
  await told(page, 'Special Activated Successfully')
  // Its dates are changed here, with or without "Activate".
  await page.goto('/discountSpecial/1')
  // The name shows that the special has loaded. Without this wait the note would also be absent
  // from a page that is still empty.
  await expect(page.getByLabel('Name')).toHaveValue('Month-End Savers')
  await expect(archived).toHaveCount(0)
})

test('the list left open overnight asks for the specials of the new day', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/specials')
  // Collects the date of each search so far, in order, so the length tells how many were made.
  const dates = async () => (await demo.received('/search', 'GET')).map(({ query }) => query.date)
  await expect.poll(dates).toHaveLength(1)
  const tomorrow = new Date(Date.now() + 24 * 60 * 60 * 1000)
  // This moves the clock inside the page and not that of the test. The page stays open, so a date
  // worked out once on loading would be a day old now.
  await page.clock.setFixedTime(tomorrow)
  await press(page, 'Search Specials')
  await expect.poll(dates).toHaveLength(2)
  const [first, second] = await dates()
  // Dates written like 2026-03-01 are parsed as UTC, so neighbouring days are exactly 24 hours
  // apart even when the clocks change.
  expect(Date.parse(second!) - Date.parse(first!)).toBe(24 * 60 * 60 * 1000)

  // A date that was chosen by hand has to win over the current day.
  await page.getByLabel('Active On Date').fill('2026-03-01')
  await press(page, 'Search Specials')
  await expect.poll(async () => (await dates())[2]).toBe('2026-03-01')
})

test('with the services dead nothing looks empty, and nothing can be saved', async ({ page, signIn, demo }) => {
  await signIn()
  // There is no `times`, so these requests fail for the rest of the test, on each of the pages
  // below.
  await demo.behave({ path: /specials\/|admin\/batches/, status: 503 })
  for (const path of ['/stock/expiring', '/active-specials', '/specials', '/discountSpecial/1']) {
    await page.goto(path)
    await expect(page.getByRole('button', { name: 'Retry' }).first()).toBeVisible()
    // An empty list and a failed load must look different: "No specials" would be a false
    // statement here.
    await expect(page.getByText(/^No (batches|active|specials|items)/)).toHaveCount(0)
  }
  // The loop ends on the editor of a special, which is the page these two checks are about, so
  // that path has to stay last.
  await expect(page.getByRole('button', { name: 'Update', exact: true })).toBeDisabled()
  await expect(page.getByRole('button', { name: 'Add Item' })).toBeDisabled()
})

test('the desktop shell saves the PDF, in which names of other scripts are pictures', async ({
  page,
  signIn,
  demo,
}) => {
  // The answers of the shell are prepared before the page opens: a chosen file name and a
  // successful save.
  const shell = await inDesktopShell(page, {
    'fileAPI.showSaveDialog': { filePath: '/documents/specials.pdf' },
    'fileAPI.saveFile': { ok: true },
  })
  await signIn()
  // The first name fits Latin-1. The second is Greek, and the third has Chinese characters and an
  // ŋ, which Latin-1 lacks.
  const names = ['Café Crème', 'Ελληνική Ταβέρνα', '春节特价 Iŋanda']
  const period = { Type: 'Discount', StartDate: '2026-01-01 08:00', EndDate: '2026-02-01 08:00' }
  // An answer without a logo keeps the count of pictures below to those made for names.
  await demo.behave({ path: 'getLogo', reply: {} })
  await demo.behave({ path: /specials\/$/, reply: names.map((Name) => ({ Name, ...period })) })
  await page.goto('/#/specials')
  await press(page, 'PDF')
  await page.getByText('Download', { exact: true }).click()
  // Saving goes on after the click, so the call is polled for before its content is read.
  await expect.poll(() => shell.calls('fileAPI.saveFile')).toHaveLength(1)
  const [saved] = await shell.calls('fileAPI.saveFile')
  const pdf = Buffer.from(saved!.values[0].content).toString('latin1')
  // `Tj` is the PDF operator that shows text, so this name is written as real text and can be
  // searched for.
  expect(pdf).toContain('(Café Crème) Tj')
  // `Do` draws an object such as an image. Two of them are expected, one for each name that
  // Latin-1 cannot hold.
  expect(pdf.match(/\/I\d Do/g)).toHaveLength(2)
})
