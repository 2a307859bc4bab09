/*
 * Drives the screens for creating, editing, linking, converting and labelling stock items in a
 * browser, and compares what the form shows with what the demo service received. Nearly all tests
 * sign in, open a screen, type as a cashier would and then read the recorded requests, above all
 * createItem, which carries new items and changed ones alike. Failures, delays and colleagues'
 * changes are staged with demo.behave or page.route, and have to be in place before the request
 * they are meant for. The expected figures rest on a tax of 16% for label A and none for C3 and D.
 * In the requests for an item, InclCost is the cost before VAT in spite of its name.
 */
import { World } from '../../demo/world/world.ts'
import { leavesUnasked, staysWhenAsked, stock } from '../areaSteps/stock.ts'
import { inDesktopShell } from '../hosts.ts'
import { settled } from '../soundness.ts'
import { button, choose, dialog, press, refused, scan, told, type, typeInto, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The code of the item that most tests edit: Kitwe Ware Matches, in Household and Kitchen, with a
 * stored cost of 72.08 before VAT. Tests that compute expected figures without typing a cost
 * depend on that stored one.
 */
const matches = '6001000000377'
/**
 * These rows are built here in the test process, so reading them needs no request. The two items
 * below are picked by what they are, not by code, so the tests follow the catalogue when it
 * changes. With no such item the result would be undefined, and the first use of its PLU would
 * throw.
 */
const catalogue = new World({ items: 200 }).storeOf(undefined).stock.rows
const scones = catalogue.find(({ StockSetting }) => StockSetting.Made)!
const weighed = catalogue.find(({ StockSetting }) => StockSetting.Scale)!

/** Opens an item and waits for its form. */
async function openItem(page: Page, plu: string) {
  // The code is escaped because it is free text: an "&" or "#" in it would otherwise end the
  // parameter early.
  await page.goto(`/stock-edit?plu=${encodeURIComponent(plu)}`)
  // An empty name means that the item has not arrived yet. Typing before that would race with the
  // loaded values.
  await expect(page.getByRole('textbox', { name: 'Name' })).not.toHaveValue('')
}

// One long pass through the form for new items. Its middle part checks which figure leads: a typed
// margin moves the price when cost or tax change, while a typed price stays and moves the margin
// instead.
test('a scanned code becomes an item with category, price and supplier', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-create')
  await page.getByLabel('Stock Code / Barcode').waitFor()
  // The apostrophe in the scan is on purpose. The address and the PLU at the end are expected
  // without it, so the screen has to drop it.
  await scan(page, "6009900'000018")
  await page.getByLabel('Item Name').waitFor()
  await type(page, 'Baobab Juice 500ml')

  await choose(page, 'Main Category', 'Beverages')

  // The margin that was typed stays until the item is created: the price follows the cost and the tax.
  await typeInto(page, 'Margin (%)', '25')
  // Leaving the field must not recalculate the margin from a price that does not exist yet.
  await page.keyboard.press('Tab')
  await expect(page.getByLabel('Margin (%)')).toHaveValue('25')
  await typeInto(page, 'Exclusive Cost', '20')
  // 20 plus 25% is 25, and with 16% tax 29. With a cost of 12 it is 15, and 17.4 with tax.
  await expect(page.getByLabel('Selling Price (Incl)')).toHaveValue('29')
  await typeInto(page, 'Exclusive Cost', '12')
  await expect(page.getByLabel('Selling Price (Incl)')).toHaveValue('17.4')
  await page.getByLabel('Zero-rated by nature').click()
  // Without tax the price is the 15 that cost and margin make.
  await expect(page.getByLabel('Selling Price (Incl)')).toHaveValue('15')
  await page.getByLabel('Standard Rated').click()

  // One that was typed without VAT follows the tax.
  await typeInto(page, 'Selling Price (Excl)', '30')
  // The cost changes after a price was typed, so the price has to stand: 30 with 16% is 34.8. Were
  // the earlier margin of 25% still leading, 21 would give 30.45.
  await typeInto(page, 'Exclusive Cost', '21')
  await expect(page.getByLabel('Selling Price (Incl)')).toHaveValue('34.8')
  await page.getByLabel('Zero-rated by nature').click()
  await expect(page.getByLabel('Selling Price (Incl)')).toHaveValue('30')
  await page.getByLabel('Standard Rated').click()
  await expect(page.getByLabel('Selling Price (Incl)')).toHaveValue('34.8')

  await typeInto(page, 'Inclusive Cost', '116')
  // 147.96 without its decimal point. Against a cost of 116 it is far too high, so saving has to
  // stop and ask.
  await typeInto(page, 'Selling Price (Incl)', '14796')
  await press(page, 'SAVE ITEM')
  await expect(dialog(page, 'Is this price right?')).toContainText('Juice 500ml: K 14,796, at a cost of K 116')
  await press(page, 'Back')
  // The margin takes the lead again and replaces the mistyped price: 116 with tax is 100 without,
  // plus 27.55% is 127.55, and with tax 147.958, shown as 147.96.
  await typeInto(page, 'Margin (%)', '27.55')
  await expect(page.getByLabel('Selling Price (Incl)')).toHaveValue('147.96')
  await expect(page.getByLabel('Exclusive Cost')).toHaveValue('100')
  // A supplier alone makes no link. The note changes only when a cost for that supplier is typed,
  // and that cost of 95 is separate from the item's own cost of 100.
  await choose(page, 'Supplier', 'Chisomo Milling')
  await expect(page.getByText('Note: Supplier will only be linked to this item if you type its cost.')).toBeVisible()
  await typeInto(page, 'Cost (K)', '95')
  await expect(page.getByText('Note: Supplier will be linked to this item when you save.')).toBeVisible()

  // The closed section holds fields that are checked, too.
  await page.getByRole('button', { name: 'Advanced Settings' }).click()
  // The field is emptied and the section closed again before saving, so the form has to open the
  // section itself to bring the keyboard to the missing price.
  await page.getByLabel('Price 3').fill('')
  await page.getByRole('button', { name: 'Advanced Settings' }).click()
  await page.getByRole('button', { name: 'SAVE ITEM' }).click()
  await expect(page.getByLabel('Price 3')).toBeFocused()
  // Typed without choosing a field: the 140 reaches Price 3 only because the failed save put the
  // keyboard there.
  await type(page, '140')
  await page.keyboard.press('Enter')

  await expect(page).toHaveURL('/stock-edit?plu=6009900000018')
  const [created] = await demo.received('createItem')
  // InclCost is 100 although 116 was typed as the inclusive cost, since the service is sent the
  // cost before VAT. The price beside it, SellingIncl, does include the tax.
  expect(created!.body).toMatchObject({
    PLU: '6009900000018',
    Department: 'Beverages',
    TaxLabels: 'A',
    InclCost: 100,
    SellingIncl: 147.96,
    Price3: 140,
    QTY: 0,
    FastLine: 0,
  })
  // The list has to match in length too, so exactly one link was sent, with the supplier's own
  // cost.
  expect(await demo.received('item-suppliers')).toMatchObject([{ body: { supplierId: 'S001', cost: 95 } }])
})

// Focus alone must leave the list closed, since an open one would lie over the fields. ArrowDown
// shows that the list does have entries, so the count of 0 before it is not merely an empty list.
test('the suppliers of a new item don’t cover its prices while the keyboard passes by', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-create')
  await page.getByLabel('Stock Code / Barcode').waitFor()
  await scan(page, '6009900000025')
  await page.getByLabel('Selling Price (Excl)').focus()
  await page.keyboard.press('Tab')
  await expect(page.getByRole('combobox', { name: 'Supplier' })).toBeFocused()
  // A count of 0 is true at once. Waiting first gives a list that opens late the time to appear
  // and fail the test.
  await settled(page)
  await expect(page.getByRole('option')).toHaveCount(0)

  await page.keyboard.press('ArrowDown')
  await expect(page.getByRole('option', { name: 'Chisomo Milling' })).toBeVisible()
})

// A reload stands for the phone that drops the page. The draft has to come back with its rules as
// well as its figures: which figure was typed, which was emptied, and that leaving still asks.
// Both forms are covered, first the new item and then the stored one.
test('an item that was half typed is still there after a phone has dropped its page', async ({
  page,
  signIn,
  demo,
}) => {
  // The same question serves both forms, so the dialog is also picked by the name of what it kept.
  // A draft offered for the wrong form would not be found.
  const keptIn = (name: string) => dialog(page, 'Go on with these changes?').filter({ hasText: name })
  await signIn()
  await page.goto('/stock-create')
  await page.getByLabel('Stock Code / Barcode').waitFor()
  await scan(page, '6009900000018')
  await page.getByLabel('Item Name').waitFor()
  await type(page, 'Baobab Juice')
  await choose(page, 'Main Category', 'Beverages')
  // 23.2 with tax is 20 without. With the margin of 25% that makes 25, and 29 with tax, which is
  // the price expected after the reload.
  await typeInto(page, 'Inclusive Cost', '23.2')
  await typeInto(page, 'Margin (%)', '25')
  await page.reload()
  await press(keptIn('New Item'), 'Go On')
  await expect(page.getByLabel('Selling Price (Incl)')).toHaveValue('29')
  await expect(page.getByLabel('Margin (%)')).toHaveValue('25')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  // The restored figures count as unsaved, or this link would lead away without a question.
  await press(dialog(page, 'Leave without saving?'), 'Stay')
  // The cost that was typed stays, as it does before the page is dropped.
  await page.getByLabel('Zero-rated by nature 0% (C3)').check()
  // The typed 23.2 included the tax. At 0% both costs are the same figure, where a recalculation
  // from the cost before VAT would show 20. The price stays at 29 as well, since 23.2 plus 25% is
  // 29.
  await expect(page.getByLabel('Exclusive Cost')).toHaveValue('23.2')
  await press(page, 'SAVE ITEM')
  await told(page, 'Item Created Successfully')
  expect((await demo.received('createItem'))[0]!.body).toMatchObject({
    PLU: '6009900000018',
    Description: 'Baobab Juice',
    Department: 'Beverages',
    InclCost: 23.2,
    SellingIncl: 29,
  })

  // The form for stored items is open by now, and its labels differ: "Selling Incl (K)" here is
  // "Selling Price (Incl)" on the form for new ones.
  await page.getByLabel('Standard Rated 16% (A)').check()
  await typeInto(page, 'Selling Incl (K)', '31')
  await page.getByLabel('Add Packaging / Unit Of Measure').check()
  await choose(page, 'Packaging', 'Bag')
  await page.getByLabel('Inclusive Cost').fill('')
  await page.reload()
  await press(keptIn('Item 6009900000018'), 'Go On')
  await expect(page.getByLabel('Selling Incl (K)')).toHaveValue('31')
  // An emptied cost is none of 0.
  await press(page, 'SAVE')
  // The keyboard goes to the cost because it came back from the draft empty. Had it come back as
  // 0, the save would not have stopped here.
  await expect(page.getByLabel('Inclusive Cost')).toBeFocused()
  await type(page, '24')
  await page.reload()
  await press(keptIn('Item 6009900000018'), 'Go On')
  await page.getByLabel('Exempt (D)').check()
  // 24 was typed with tax included, before this second reload. Exempt goods carry no tax, so the
  // cost before VAT becomes 24 too, which shows that the draft still knew which of the two costs
  // was typed.
  await expect(page.getByLabel('Cost Excl')).toHaveValue('24')
  await press(page, 'SAVE')
  // The packaging switch and "Bag" also survived the reloads, and packaging is refused without a
  // unit of measure.
  await told(page, 'Please set Item Unit of Measure')
  await choose(page, 'Unit Of Measure', 'Kilogram')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  await page.goto('/stock-create')
  await expect(page.getByLabel('Stock Code / Barcode')).toBeFocused()
  // Both items were saved, so neither draft may be offered again.
  await expect(dialog(page)).toHaveCount(0)
})

// The delay holds back the answer that the save waits for. It is set before signing in, so that
// the request is already slow whenever it is first made.
test('while a new item waits for the revenue authority nothing leads away, and then its screen opens', async ({
  page,
  signIn,
  demo,
}) => {
  await demo.behave({ path: 'AndroidLogin/TPIN', delay: 4000, times: 1 })
  await signIn()
  await page.goto('/stock-create')
  await typeOver(page.getByLabel('Stock Code / Barcode'), '6009900000018')
  await page.keyboard.press('Enter')
  await page.getByLabel('Item Name').fill('Baobab Juice 500ml')
  await choose(page, 'Main Category', 'Beverages')
  await press(page, 'SAVE ITEM')
  // Playwright's click waits until the link can be reached, so a timeout means that something
  // holds it back. The 700 ms lie well within the delay of 4000.
  await expect(page.getByRole('link', { name: 'Dashboard' }).click({ timeout: 700 })).rejects.toThrow('Timeout')
  // Checked right after the blocked click: the item has not been sent, so it really was the wait
  // that blocked the link and not the saving itself.
  expect(await demo.received('createItem')).toEqual([])
  await expect(page).toHaveURL('/stock-edit?plu=6009900000018')
})

// Enter submits the form from any of its fields, here before there is a price. The form has to ask
// first, and after "Back" nothing may have gone out.
test('Enter after the cost creates no item that the tills give away', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-create')
  await page.getByLabel('Stock Code / Barcode').waitFor()
  await scan(page, '6009900000104')
  await expect(page.getByLabel('Item Name')).toBeFocused()
  await type(page, 'Matches')
  await choose(page, 'Main Category', 'Groceries')
  await typeInto(page, 'Inclusive Cost', '27.5')
  await page.keyboard.press('Enter')
  await press(page, 'Back')
  expect(await demo.received('createItem')).toEqual([])
  await typeInto(page, 'Selling Price (Incl)', '36')
  await page.keyboard.press('Enter')
  await told(page, 'Item Created Successfully')
  expect(await demo.received('createItem')).toMatchObject([{ body: { SellingIncl: 36 } }])
})

// A margin is a share of the cost, so on no cost it would work out to a price of 0. Three items
// cover the cases: a price with a margin, a margin alone, and neither.
test('a margin of no cost gives no item away', async ({ page, signIn, demo }) => {
  // "Confirm Code" takes the code that the screen offers, so each call makes another item without
  // naming a code.
  const create = async (name: string) => {
    await page.goto('/stock-create')
    await press(page, 'Confirm Code')
    await typeInto(page, 'Item Name', name)
    await choose(page, 'Main Category', 'Groceries')
  }
  await signIn()
  await create('Baobab Juice')
  await typeInto(page, 'Selling Price (Incl)', '200')
  await typeInto(page, 'Margin (%)', '30')
  // 30% on a cost of nothing would be 0. The typed price stands instead.
  await expect(page.getByLabel('Selling Price (Incl)')).toHaveValue('200')
  await press(page, 'SAVE ITEM')
  await expect(page).toHaveURL(/stock-edit/)
  // The same rule on the form for stored items, where the margin is called "MarkUp". This save is
  // the second createItem in the list below.
  await typeInto(page, 'Selling Incl (K)', '102.5')
  await typeInto(page, 'MarkUp', '30')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')

  // Its cost will come from its case.
  await create('Baobab Juice 500ml')
  await typeInto(page, 'Margin (%)', '30')
  await press(page, 'SAVE ITEM')
  // With a margin but neither cost nor price there is nothing to work from, so the form asks. The
  // item goes out with a price of 0 only once that is confirmed.
  await press(dialog(page, 'Save it without a selling price?'), 'Save Without Price')
  await expect(page).toHaveURL(/stock-edit/)
  // The order is that of the saves: 200 for the new item, 102.5 for its change, and 0 for the one
  // saved without a price.
  expect((await demo.received('createItem')).map(({ body }) => (body as { SellingIncl: number }).SellingIncl)).toEqual([
    200, 102.5, 0,
  ])

  // Its first delivery asks for the price.
  await create('Baobab Juice 1l')
  // No margin was typed here, so the save goes through without a question.
  await press(page, 'SAVE ITEM')
  await expect(page).toHaveURL(/stock-edit/)
})

// Before an item is stored its price follows each change of cost, and after that only a newly
// typed markup moves it.
test('a corrected cost leaves no price that was worked out from the slip', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-create')
  await press(page, 'Confirm Code')
  await typeInto(page, 'Item Name', 'Maize seed')
  await choose(page, 'Main Category', 'Household')
  await typeInto(page, 'Margin (%)', '30')
  // The slip gives 1885 with margin and tax. The corrected 125 has to replace that: 162.5 before
  // tax and 188.5 with it.
  for (const cost of ['1250', '125']) await typeInto(page, 'Exclusive Cost', cost)
  await press(page, 'SAVE ITEM')
  await expect(page).toHaveURL(/stock-edit/)

  // Stored, the price stands. A markup that is typed while the cost is refused waits for it.
  await typeInto(page, 'Cost Excl', '130')
  await expect(page.getByLabel('Selling Incl (K)')).toHaveValue('188.5')
  // The cost is refused on saving, while 18.35 is taken. The markup typed meanwhile cannot be
  // worked out on a refused cost, so it has to be remembered and applied to the corrected one.
  await typeInto(page, 'Cost Excl', '18.345')
  await typeInto(page, 'MarkUp', '40')
  await press(page, 'SAVE')
  await expect(page.getByLabel('Cost Excl')).toBeFocused()
  await type(page, '18.35')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  // 18.35 plus 40% is 25.69, and with tax 29.8004, sent as 29.8. A price worked out before the
  // correction, or the old 188.5, would show up here.
  expect(await demo.received('createItem')).toMatchObject([
    { body: { InclCost: 125, SellingIncl: 188.5 } },
    { body: { InclCost: 18.35, SellingIncl: 29.8 } },
  ])
  await expect(page.getByLabel('MarkUp')).toHaveValue('40')
})

// The code is checked when it is confirmed and again when the item is saved, since somebody may
// take it in between. The three parts differ in what went wrong before: nothing, a refusal, or a
// lost answer.
test('a new item replaces none that somebody else gave the same code meanwhile', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-create')
  await typeOver(page.getByLabel('Stock Code / Barcode'), '777')
  await press(page, 'Confirm Code')
  await page.getByLabel('Item Name').fill('Baobab Juice')
  await choose(page, 'Main Category', 'Beverages')
  // A reply of true means that the code is taken. It has no limit of times, so it is the answer
  // again whenever a single reply set later is used up.
  await demo.behave({ path: 'validatePlu', reply: true })
  await press(page, 'SAVE ITEM')
  await press(dialog(page, 'The code is in use by now'), 'Stay')
  await expect(page.getByLabel('Item Name')).toHaveValue('Baobab Juice')
  expect(await demo.received('createItem')).toEqual([])

  // A refused one has no code of its own yet, so the code is checked again.
  await demo.behave({ path: 'validatePlu', reply: false, times: 1 })
  // The check passes once and then createItem is refused. Nothing was stored, so the next save has
  // to check the code again, and by then the lasting answer says that it is taken.
  await demo.behave({ path: 'createItem', status: 409, reply: { message: 'Stock take in progress' }, times: 1 })
  await press(page, 'SAVE ITEM')
  await expect(page.getByText('Stock take in progress').first()).toBeVisible()
  await press(page, 'SAVE ITEM')
  await press(dialog(page, 'The code is in use by now'), 'Stay')

  // It may be this very item, whose answer was lost.
  await demo.behave({ path: 'validatePlu', reply: false, times: 1 })
  // The request is cut off before the service sees it, but the page cannot know that and has to
  // treat the item as possibly saved.
  await page.route(/createItem/, (route) => route.abort('connectionreset'), { times: 1 })
  await press(page, 'SAVE ITEM')
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await press(page, 'SAVE ITEM')
  // validatePlu answers true again by now. After a lost answer the code may be taken by this very
  // item, so "Send Again" has to get through all the same.
  await press(page, 'Send Again')
  await expect(page).toHaveURL('/stock-edit?plu=777')
})

// The dialog opens over an item that is being edited, and the new category has to be in that
// item's list without a reload.
test('a main category is created beside the item that needs it', async ({ page, signIn }) => {
  await signIn()
  await openItem(page, matches)
  await page.getByRole('button', { name: 'Create a main category' }).click()
  await page.getByLabel('Category Name').fill('wild fruit')
  await page.getByRole('button', { name: 'Submit' }).click()
  await refused(page, 'Please select ZRA commodity/category')
  // Closing the dialog after a refusal keeps the name that was typed. The commodity is then the
  // only thing left to fill in.
  await page.getByRole('button', { name: 'Close', exact: true }).click()
  await page.getByRole('button', { name: 'Create a main category' }).click()
  await expect(page.getByLabel('Category Name')).toHaveValue('wild fruit')
  await choose(page, 'Commodity Code / Zra Department', 'Fresh fruits')
  await page.getByRole('button', { name: 'Submit' }).click()
  await told(page, 'Department wild fruit created successfully')
  await expect(page.getByLabel('Category Name')).toBeHidden()
  await choose(page, 'Main Category', 'Wild Fruit')
  // The new category has no sub categories, so the field for them is gone altogether and not just
  // empty.
  await expect(page.getByRole('combobox', { name: 'Sub Category' })).toHaveCount(0)
})

// Whether a commodity is required depends on the store's registration. While that is unknown,
// neither answer may be assumed, so submitting is blocked until a retry succeeds.
test('no category is saved without a commodity because the registration could not be read', async ({
  page,
  signIn,
  demo,
}) => {
  await demo.behave({ path: 'checkSmartInvoicing', status: 503 })
  await signIn()
  await page.goto('/stock-categories-search')
  await press(page, 'Add a Main Category')
  await expect(dialog(page)).toContainText('Whether this store uses Smart Invoicing is not known')
  await expect(button(page, 'Submit')).toBeDisabled()
  await demo.behave({ path: 'checkSmartInvoicing', reply: true })
  await press(page, 'Retry')
  await page.getByLabel('Category Name').fill('Wild fruit')
  await press(page, 'Submit')
  // Now the registration is known, and the missing commodity is named as the reason.
  await refused(page, 'Please select ZRA commodity/category')
  // Filtered by method, because reading the categories uses the same path.
  expect(await demo.received('category', 'POST')).toEqual([])
})

test('a code that is in use leads to its item, an empty one nowhere', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-create')
  await page.getByLabel('Stock Code / Barcode').fill('')
  await page.keyboard.press('Enter')
  // An empty code is not even sent for checking.
  expect(await demo.received('validatePlu')).toHaveLength(0)
  await typeOver(page.getByLabel('Stock Code / Barcode'), matches)
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(`/stock-edit?plu=${matches}`)
})

// The check is slowed down to leave time for typing. The last digit would turn a free code into
// that of an existing item, after the answer for the shorter one was already on its way.
test('a code stays as it is while it is being checked', async ({ page, signIn, demo }) => {
  await demo.behave({ path: 'validatePlu', delay: 800 })
  await signIn()
  await page.goto('/stock-create')
  await page.getByLabel('Stock Code / Barcode').fill(matches.slice(0, -1))
  await page.keyboard.press('Enter')
  // Without waiting for the check: this digit has to be ignored, or the new item would be saved
  // over the matches.
  await type(page, matches.slice(-1))
  await page.getByLabel('Item Name').fill('Not the matches')
  await choose(page, 'Main Category', 'Bakery')
  await page.getByRole('button', { name: 'SAVE ITEM' }).click()
  // The item has the twelve digits that were checked, not the thirteen that the keyboard sent.
  await expect(page).toHaveURL(`/stock-edit?plu=${matches.slice(0, -1)}`)
})

// Without the labels no tax rate is known, and prices and costs could not be converted. The form
// therefore offers no save until they have been loaded.
test('prices wait for tax labels that did not come with the store', async ({ page, signIn, demo }) => {
  await demo.behave({ path: 'zra_category', status: 503 })
  // Entering the store tells of the outage, too.
  await page.addLocatorHandler(page.getByRole('alertdialog', { name: 'An Error Occurred' }), (notice) =>
    notice.getByRole('button', { name: 'Close' }).first().click(),
  )
  await signIn()
  await page.goto(`/stock-edit?plu=${matches}`)
  await expect(page.getByText('The tax labels could not be loaded.')).toBeVisible()
  await expect(page.getByRole('button', { name: 'SAVE' })).toHaveCount(0)

  // The rate comes as a text here, and the figures below come out right only if it is read as a
  // number.
  await demo.behave({ path: 'zra_category', reply: [{ TaxLabel: 'A', TaxName: 'Standard', TaxRate: '0.16' }] })
  await page.getByRole('main').getByRole('button', { name: 'Retry' }).click()
  await typeInto(page, 'Inclusive Cost', '58')
  await typeInto(page, 'MarkUp', '33.33')
  await page.getByRole('button', { name: 'SAVE' }).click()
  await told(page, 'Item Updated Successfully')
  // 58 with tax is 50 without. Plus 33.33% that is 66.665, and with tax 77.3314, sent as 77.33.
  // The markup shown afterwards has to be the typed one.
  expect((await demo.received('createItem'))[0]!.body).toMatchObject({ InclCost: 50, SellingIncl: 77.33 })
  await expect(page.getByLabel('MarkUp')).toHaveValue('33.33')
})

// Two rules meet here. A figure typed with tax included keeps its amount when the label changes,
// but a stored item that nobody typed into keeps its cost before VAT.
test('another tax rate moves neither the cost nor the price that was typed, and what is shown is sent', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/stock-create')
  await press(page, 'Confirm Code')
  await typeInto(page, 'Item Name', 'Maize seed')
  await choose(page, 'Main Category', 'Household')
  await typeInto(page, 'Inclusive Cost', '200')
  await typeInto(page, 'Selling Price (Incl)', '250')
  await page.getByRole('radio', { name: /\(C3\)$/ }).check()
  await expect(page.getByLabel('Inclusive Cost')).toHaveValue('200')
  // Under C3 there is no tax, so the typed 200 is now also the cost before VAT. The price of 250
  // behaves in the same way.
  await expect(page.getByLabel('Exclusive Cost')).toHaveValue('200')
  await expect(page.getByLabel('Selling Price (Excl)')).toHaveValue('250')
  await press(page, 'SAVE ITEM')
  await expect(page).toHaveURL(/stock-edit/)

  // Nothing is typed into the stored item, so its cost before VAT stays.
  await page.getByRole('radio', { name: /\(A\)$/ }).check()
  await expect(page.getByLabel('Inclusive Cost')).toHaveValue('232')
  // The stored 200 before VAT becomes 232 with tax, while the price stays at 250. Without tax that
  // is 215.52, of which 15.52 is profit: 7.2%.
  await expect(page.getByLabel('Gross Profit %')).toHaveValue('7.2')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  expect(await demo.received('createItem')).toMatchObject([
    { body: { TaxLabels: 'C3', InclCost: 200, SellingIncl: 250 } },
    { body: { TaxLabels: 'A', InclCost: 200, SellingIncl: 250, GP: 7.2 } },
  ])
})

// Until it is saved, a price typed without VAT would follow the tax. Saving stores 174, the 150
// with its tax, and from then on that is the amount that stays.
test('a price that was typed without VAT is one like any other once it is saved', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, matches)
  await typeInto(page, 'Selling Excl', '150')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  await page.getByRole('radio', { name: /\(D\)$/ }).check()
  // At label D there is no tax, so the stored 174 is also the price without VAT. Still treated as
  // typed without VAT, it would be back at 150.
  await expect(page.getByLabel('Selling Excl')).toHaveValue('174')
  await press(page, 'SAVE')
  await expect
    .poll(() => demo.received('createItem'))
    .toMatchObject([{ body: { SellingIncl: 174 } }, { body: { SellingIncl: 174 } }])
})

// The switch shows and hides the fields but clears nothing: turned off, the item still goes out
// with the packaging and unit chosen before.
test('the packaging of an item is turned on and off by hand alone', async ({ page, signIn, demo }) => {
  const option = page.getByLabel('Add Packaging / Unit Of Measure')
  await signIn()
  await openItem(page, matches)
  await option.check()
  await choose(page, 'Packaging', 'Bag')
  // Replaces the chosen entry by typing over it and leaving with Tab, so the list has to take the
  // typed name as a choice. CT in the request is Carton, not the Bag from before.
  await page.keyboard.press('Control+A')
  await type(page, 'Carton')
  await page.keyboard.press('Tab')
  await choose(page, 'Unit Of Measure', 'Kilogram')
  await option.uncheck()
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  expect(await demo.received('createItem')).toMatchObject([{ body: { package_unit: 'CT', unit_of_measure: 'KG' } }])
  // The save must not turn the switch on again by itself. Only the reload does, because the loaded
  // item has packaging.
  await expect(option).not.toBeChecked()
  await page.reload()
  await expect(option).toBeChecked()
})

// With no VAT number the form leaves out the cost before VAT. The emptied inclusive cost then has
// to be the field that gets the keyboard, as the other one is not there.
test('an emptied cost is asked for, also where it is the only one that the form shows', async ({
  page,
  signIn,
  demo,
}) => {
  await demo.behave({ path: /settings\/.*Online/, reply: { vatNumber: 'N/A' } })
  await signIn()
  await openItem(page, matches)
  await settled(page)
  await expect(page.getByLabel('Cost Excl')).toHaveCount(0)
  await page.getByLabel('Inclusive Cost').fill('')
  await press(page, 'SAVE')
  await expect(page.getByLabel('Inclusive Cost')).toBeFocused()
  await type(page, '58')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  // 58 is still divided by 1.16 before it is sent, although the form no longer shows the result.
  expect(await demo.received('createItem')).toMatchObject([{ body: { InclCost: 50 } }])
})

// Typing into the main category and restoring it leaves the same category, so the sub category has
// to survive. A real change empties it, as the last step shows.
test('a slip in the main category that is taken back costs no sub category', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, matches)
  const subCategory = page.getByRole('combobox', { name: 'Sub Category' })
  await expect(subCategory).toHaveValue('Kitchen')
  await page.getByRole('combobox', { name: 'Main Category' }).press('End')
  await type(page, 'x')
  await page.keyboard.press('Backspace')
  await page.keyboard.press('Tab')
  await expect(subCategory).toHaveValue('Kitchen')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  expect((await demo.received('createItem'))[0]!.body).toMatchObject({ Department: 'Household', SubDep: 'Kitchen' })
  await choose(page, 'Main Category', 'Bakery')
  await expect(subCategory).toHaveValue('')
})

test('an item whose currency comes as a text is priced in that currency', async ({ page, signIn, demo }) => {
  // The answer of the demo service is passed on with one field altered, so everything else in the
  // item stays real. It has to be in place before the item is opened.
  await page.route(new RegExp(`/stock/\\w+/${matches}$`), async (route) => {
    const item = await (await route.fetch()).json()
    await route.fulfill({ json: { ...item, currency: '2' } })
  })
  await signIn()
  await openItem(page, matches)
  // The "$" in the label already shows that the text '2' was recognised as a currency.
  await typeInto(page, 'Selling Incl ($)', '10')
  await expect(page.getByText('Price in Kwacha : 264')).toBeVisible()
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  // The currency goes out as a number again. The price is sent in dollars as typed, and the 264
  // Kwacha are for display only.
  expect((await demo.received('createItem'))[0]!.body).toMatchObject({ currency: 2, SellingIncl: 10 })
})

// Opening and cancelling the conversion makes the form read the item again. The stored price must
// not slip back into the emptied field and be saved unnoticed.
test('an emptied price is still missing after the item was read again', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, matches)
  const selling = page.getByLabel('Selling Incl (K)')
  await selling.fill('')
  await press(page, 'Convert')
  await press(page, 'Cancel')
  // Waits for that reading to end. Checked earlier, the field would still be empty whatever the
  // answer does to it.
  await settled(page)
  await expect(selling).toHaveValue('')
  await press(page, 'SAVE')
  await expect(selling).toBeFocused()
  expect(await demo.received('createItem')).toEqual([])
})

// Emptying one figure must not let the form work out a price from nothing. Enter and Tab are
// pressed as well, since each of them ends the typing and could set off a calculation.
test('an emptied figure makes no price', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, matches)
  for (const [name, next] of [
    ['Selling Excl', '100'],
    ['MarkUp', '50'],
  ] as const) {
    const figure = page.getByLabel(name)
    await figure.click()
    for (const key of ['Delete', 'Enter', 'Tab']) await page.keyboard.press(key)
    await press(page, 'SAVE')
    await expect(figure).toBeFocused()
    expect(await demo.received('createItem')).toEqual([])
    // Goes into the emptied field, which has the keyboard after the refused save, and mends the
    // form for the next round. After the second round it is complete and can be saved.
    await type(page, next)
  }
  await page.keyboard.press('Enter')
  await told(page, 'Item Updated Successfully')
})

// Checks the whole way of one price change: what is typed, what the form shows, what is sent, and
// what a reload brings back.
test('a corrected price goes out with every other field as it was loaded', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, matches)
  // A scanned code is no price, and its Enter saves nothing.
  await page.getByLabel('Selling Incl (K)').click()
  await scan(page, '1234567')
  await told(page, '1234567 was not taken.')
  await page.getByLabel('MarkUp').click()
  await typeInto(page, 'Selling Incl (K)', '120.5')
  // 120.5 divided by 1.16 is 103.879, shown as 103.88.
  await expect(page.getByLabel('Selling Excl')).toHaveValue('103.88')
  await expect(page.getByText('Not saved yet')).toBeVisible()
  // What is typed while it is sent changes no price, and the field has the keyboard again afterwards.
  await demo.behave({ path: 'createItem', delay: 700, times: 1 })
  await page.getByLabel('Selling Incl (K)').press('Enter')
  // The save is slowed to 700 ms, so these keys arrive while it is under way. The request and the
  // price after the reload both have to be 120.5.
  await type(page, '99')
  await told(page, 'Item Updated Successfully')
  await expect(page.getByText('Not saved yet')).toBeHidden()
  await expect(page.getByLabel('Selling Incl (K)')).toBeFocused()

  const [saved] = await demo.received('createItem')
  const body = saved!.body as Record<string, unknown>
  // The price before tax is 103.88 and the cost 72.08, which leaves 31.80 or 30.61%. The settings
  // are compared because the form shows only some of them, and the others have to travel back
  // unchanged.
  expect(body).toMatchObject({
    SellingIncl: 120.5,
    InclCost: 72.08,
    GP: 30.61,
    StockSetting: { CaseItem: false, caseItem: false, hotKey: 0 },
  })
  expect(body).not.toHaveProperty('CreatedDate')
  await page.reload()
  await expect(page.getByLabel('Selling Incl (K)')).toHaveValue('120.5')
  await press(page, 'Advanced')
  await choose(page, 'Currency', 'US Dollar')
  // Choosing another currency keeps the number and changes its meaning: 120.5 dollars are 3181.2
  // Kwacha.
  await expect(page.getByLabel('Selling Incl ($)')).toHaveValue('120.5')
  await expect(page.getByText('Price in Kwacha : 3181.2')).toBeVisible()
  // The cost stays in Kwacha, so the profit is worked out on the converted price: 2742.41 without
  // tax against 72.08.
  await expect(page.getByLabel('Gross Profit %')).toHaveValue('97.37')
})

test('a price without its decimal point is asked about, in each field that takes one', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openItem(page, matches)
  // The old figures are read from the form and not written down here, so the test holds whatever
  // prices the catalogue has.
  const old = await page.getByLabel('Selling Incl (K)').inputValue()
  await press(page, 'Advanced')
  const level = await page.getByLabel('Price 1').inputValue()
  await typeInto(page, 'Selling Incl (K)', '12050')
  await typeInto(page, 'Price 1', '11550')
  await page.keyboard.press('Enter')
  // Both slips are listed in one question. Otherwise confirming the first price could let the
  // second one pass unseen.
  await expect(dialog(page, 'Are these prices right?')).toContainText(`K 12,050 in place of K ${old}`)
  await expect(dialog(page, 'Are these prices right?')).toContainText(`Price 1: K 11,550 in place of K ${level}`)
  await press(page, 'Back')
  expect(await demo.received('createItem')).toEqual([])
  await typeInto(page, 'Selling Incl (K)', '120.5')
  await typeInto(page, 'Price 1', '115.5')
  await page.keyboard.press('Enter')
  await told(page, 'Item Updated Successfully')
})

// The cost is typed a hundred times too high, as it is when the decimal point is left out.
// InclCost is the cost before VAT, so it belongs in "Cost Excl".
test('a mistyped cost is asked about', async ({ page, signIn, demo }) => {
  const { PLU, Description, InclCost } = stock[3]!
  await signIn()
  await openItem(page, PLU)
  await typeInto(page, 'Cost Excl', (InclCost * 100).toFixed(2))
  await page.keyboard.press('Enter')
  await expect(dialog(page, 'Is this cost right?')).toContainText(`${Description}: each costs`)
  await press(page, 'Back')
  expect(await demo.received('createItem')).toEqual([])
})

// The save reads the item again and lays only the fields touched here over it: the name and the
// two stock levels. Everything else, such as quantity, cost, price and shelf, has to come from the
// newer state.
test('an item that stayed open while others sold and changed it is saved as it is now', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openItem(page, matches)
  await page.getByRole('textbox', { name: 'Name' }).fill('Matches, medium')
  await press(page, 'Advanced')
  await typeOver(page.getByLabel('Minimum Stock QTY'), '5')
  await typeOver(page.getByLabel('Ideal Stock QTY'), '50')
  const stored = stock.find(({ PLU }) => PLU === matches)!
  const settings = { ...stored.StockSetting, AskForPrice: true }
  const now = { ...stored, QTY: 12, InclCost: 80, SellingIncl: 150, Shelf: 9, StockSetting: settings }
  // Set only after the form has loaded, so the form still shows the old item while the service
  // already has the new one.
  await demo.behave({ path: new RegExp(`stock/\\w+/${matches}$`), reply: now })
  await demo.behave({ path: 'getAvailableQty', reply: 12 })

  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  await expect(page.getByLabel('Selling Incl (K)')).toHaveValue('150')
  for (const figure of ['Current QTY', 'Available quantity'])
    await expect(page.locator('dl > div').filter({ hasText: figure })).toHaveText(`${figure}12`)
  // The profit belongs to the newer figures too: 150 is 129.31 without tax, and 80 of that is
  // cost, which leaves 38.13%.
  expect((await demo.received('createItem'))[0]!.body).toMatchObject({
    Description: 'Matches, medium',
    QTY: 12,
    InclCost: 80,
    SellingIncl: 150,
    GP: 38.13,
    Shelf: 9,
    StockSetting: { AskForPrice: true, minLevel: 5, maxLevel: 50 },
  })

  // Under a new code it is another item: a save would bring the old one back, with its stock.
  await demo.behave({ path: new RegExp(`stock/\\w+/${matches}$`), status: 404 })
  await press(page, 'SAVE')
  await expect(page.getByText('The store has no such item.')).toBeVisible()
  // Still the one save from before. The second was stopped when the item could not be found.
  expect(await demo.received('createItem')).toHaveLength(1)
})

// Both people changed the price, but only one changed the cost. The question is therefore about
// the price alone, and the typed cost is kept whatever the answer is.
test("a colleague's price that is chosen over the typed one is shown and sent, and the typed cost stays", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openItem(page, matches)
  await typeInto(page, 'Inclusive Cost', '92.8')
  await typeInto(page, 'MarkUp', '50')
  // 92.8 is 80 before tax, plus 50% is 120, and with tax 139.2. This price came from the markup,
  // so choosing the other price has to overrule the markup too.
  await expect(page.getByLabel('Selling Incl (K)')).toHaveValue('139.2')
  const now = { ...stock.find(({ PLU }) => PLU === matches)!, SellingIncl: 130 }
  await demo.behave({ path: new RegExp(`stock/\\w+/${matches}$`), reply: now })
  await press(page, 'SAVE')
  await dialog(page, 'Changed by two people').getByLabel('Theirs: 130').check()
  await press(dialog(page, 'Changed by two people'), 'Save')
  await told(page, 'Item Updated Successfully')
  expect(await demo.received('createItem')).toMatchObject([{ body: { InclCost: 80, SellingIncl: 130, GP: 28.62 } }])
  await expect(page.getByLabel('Selling Incl (K)')).toHaveValue('130')
  // 130 is 112.07 without tax, which is 40.09% above the cost of 80. A markup left at 50 would not
  // fit the price shown, and might move it again.
  await expect(page.getByLabel('MarkUp')).toHaveValue('40.09')
})

// First the item itself fails and the form offers no save. Then the item loads while the cards
// around it fail, and each of them has to report that for itself and recover by its own retry.
test('no card that fails stops another, and nothing is saved over an item that has not loaded', async ({
  page,
  signIn,
  demo,
}) => {
  await demo.behave({ path: /stock\/\w+\/6001000000377$/, status: 400, times: 1 })
  await signIn()
  await page.goto(`/stock-edit?plu=${matches}`)

  await expect(page.getByText(`The item ${matches} could not be loaded.`)).toBeVisible()
  await expect(page.getByRole('button', { name: 'SAVE' })).toHaveCount(0)

  // The failures below count for one request each. Requests still running from the first load
  // could use them up too early.
  await settled(page)
  for (const path of ['getRateOfSale', 'getAvailableQtyBreakdown', 'itemOnSpecial', 'barcodes', 'getImage'])
    await demo.behave({ path, status: 400, times: 1 })
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByText('Failed to check special status.')).toBeVisible()
  await expect(page.getByText('limited')).toBeVisible()
  // A list that could not be read must not be shown as an empty one.
  await expect(page.getByText('No additional barcodes')).toHaveCount(0)
  const retry = page.getByRole('button', { name: 'Retry' })
  // Retries until no button is left. One can vanish between the count and the click, when its card
  // recovers, so a failed click is ignored and the buttons are counted again.
  while (await retry.count())
    await retry
      .first()
      .click({ timeout: 1000 })
      .catch(() => undefined)
  await page.getByRole('button', { name: /^Rate Of Sale/ }).click()

  await expect(page.getByRole('textbox', { name: 'Name' })).toHaveValue('Kitwe Ware Matches medium')
  await expect(page.getByText('On Special: No')).toBeVisible()
  await expect(page.getByText('No additional barcodes linked to this item.')).toBeVisible()
  await expect(page.getByText('Rate Of Sale', { exact: true }).locator('..')).toContainText('18.14')
})

// The label depends on the store's registration, and here that answer comes late and then fails.
// The item has to go out with the C3 it already had, not with a label chosen on a guess.
test('an item keeps its tax label while nobody knows whether the store is registered for VAT', async ({
  page,
  signIn,
  demo,
}) => {
  await demo.behave({ path: 'AndroidLogin/TPIN', delay: 1500, status: 503, times: 1 })
  await signIn()
  await openItem(page, '6001000000001')
  await page.getByRole('button', { name: 'SAVE' }).click()
  await expect(page.getByText('The item keeps its tax label.')).toBeVisible()
  // Waits for the request itself, as the save can only go on once the slow answer has failed.
  await expect.poll(() => demo.received('createItem')).toHaveLength(1)
  expect((await demo.received('createItem'))[0]!.body).toMatchObject({ TaxLabels: 'C3' })
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByLabel('Cost Excl')).toBeVisible()

  await page.getByRole('radio', { name: /\(B\)$/ }).check()
  await page.getByRole('button', { name: 'SAVE' }).click()
  await expect(page.getByRole('alertdialog', { name: 'Invalid Recommended Retail' })).toBeVisible()
  // The registration is known after the retry, so label B is now checked and refused. The count
  // still stands at the first save.
  expect(await demo.received('createItem')).toHaveLength(1)
})

// The item had label C3, and a store without VAT sends A for it. A cost stored before VAT would
// then be shown 16% higher, unless it is converted together with the label.
test('in a store without VAT an item keeps its cost when it gets the label of all others', async ({
  page,
  signIn,
  demo,
}) => {
  await demo.behave({ path: 'AndroidLogin/TPIN', reply: { tpin: '1002345678', taxTypes: 'Turnover Tax' } })
  await signIn()
  await openItem(page, '6001000000001')
  // Read before saving, so that the comparison afterwards is with what the user saw and not with a
  // figure written down here.
  const cost = await page.getByLabel('Inclusive Cost').inputValue()
  await typeInto(page, 'Description 2 / Uom', '5 kg')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  expect((await demo.received('createItem'))[0]!.body).toMatchObject({ TaxLabels: 'A' })
  await expect(page.getByLabel('Inclusive Cost')).toHaveValue(cost)

  await typeInto(page, 'Inclusive Cost', '250')
  await press(page, 'SAVE')
  await expect.poll(() => demo.received('createItem')).toHaveLength(2)
  await openItem(page, '6001000000001')
  // Opened anew, so the 250 comes from the service. It comes back unchanged although the label now
  // carries a tax.
  await expect(page.getByLabel('Inclusive Cost')).toHaveValue('250')
})

// The code holds the characters that have a meaning in an address, and also "%20", which must not
// turn into a space. The reload proves that the address alone is enough to find the item again.
test('codes may hold any character', async ({ page, signIn, demo }) => {
  const code = '50% OFF/2#1?a&b+c%20d'
  await signIn()
  await page.goto('/stock-create')
  await typeOver(page.getByLabel('Stock Code / Barcode'), code)
  await page.keyboard.press('Enter')
  await page.getByLabel('Item Name').fill('Odd one')
  await choose(page, 'Main Category', 'Bakery')
  await page.getByRole('button', { name: 'SAVE ITEM' }).click()
  await expect(page.getByText('Current QTY', { exact: true })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('textbox', { name: 'Name' })).toHaveValue('Odd one')
  await expect(page.getByText(code, { exact: true })).toBeVisible()
  // The expected path has the reserved characters still escaped, because decodeURI leaves those
  // alone: 50% OFF%2F2%231%3Fa%26b%2Bc%20d. The slash has to stay escaped, or the code would split
  // into two parts of the path.
  expect((await demo.received('barcodes')).at(-1)!.path).toContain(`/${decodeURI(encodeURIComponent(code))}/barcodes`)
})

test('barcodes and the picture of an item', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, matches)
  await page.getByRole('button', { name: 'Add Barcode' }).click()
  // Its own code: the service refuses, and the dialog stays.
  await typeOver(page.getByLabel('Barcode', { exact: true }), matches)
  await page.keyboard.press('Enter')
  await refused(page, 'Failed to add barcode.')
  await typeOver(page.getByLabel('Barcode', { exact: true }), '6009876543210')
  await page.keyboard.press('Enter')
  await told(page, 'Barcode added successfully')
  await expect(page.getByRole('cell', { name: '6009876543210', exact: true })).toBeVisible()
  await press(page, 'Add Barcode')
  await expect(page.getByLabel('Barcode', { exact: true })).toHaveValue('')
  await press(page, 'Cancel')
  // Found by that barcode, the item can still be read anew and saved once the barcode is gone.
  await openItem(page, '6009876543210')
  await page.getByRole('button', { name: 'Remove 6009876543210' }).click()
  await expect(page.getByRole('cell', { name: '6009876543210', exact: true })).toHaveCount(0)
  // The item was opened by the barcode that has just been removed. From here on it has to be read
  // and saved by its own code, which the picture's request below confirms.
  await press(page, 'Change Code')
  await press(page, 'Cancel')

  const chooser = page.locator('input[type=file]')
  // One byte above the limit of 200,000, so the check is tested right at its edge.
  await chooser.setInputFiles({ name: 'large.png', mimeType: 'image/png', buffer: Buffer.alloc(200_001) })
  await told(page, 'Image size must not exceed 200kbs')
  await chooser.setInputFiles({ name: 'matches.jpg', mimeType: 'image/jpeg', buffer: Buffer.from('picture') })
  await expect(page.getByRole('img', { name: 'Item Image' })).toBeVisible()
  // Choosing a picture only shows it. It is sent together with the item when that is saved.
  expect(await demo.received('addImage')).toHaveLength(0)
  await page.getByLabel('Apply this image across all franchise stores').check()
  await page.getByRole('button', { name: 'SAVE' }).click()
  await told(page, 'Item Updated Successfully')
  const sent = await demo.received('addImage')
  // One request for each store that gets the picture, so there are several once the franchise box
  // is ticked.
  expect(sent.length).toBeGreaterThan(1)
  // Compared exactly: the picture goes out as bare base64, without the prefix of a data address.
  expect(sent[0]!.body).toEqual({ plu: matches, imageBase64: Buffer.from('picture').toString('base64') })

  await page.getByRole('button', { name: 'Remove Image' }).click()
  await page.getByRole('button', { name: 'Yes, remove it' }).click()
  await told(page, 'Item Image Removed')
  await expect(page.getByRole('button', { name: 'Add Image' }).first()).toBeVisible()
})

// The service stores the barcode but its answer is lost. The list has to be read again to show it,
// and a second Enter has to ask before sending.
test('a barcode whose answer was lost is in the list, and not added again unasked', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, matches)
  await press(page, 'Add Barcode')
  await typeOver(page.getByLabel('Barcode', { exact: true }), '6009876543210')
  await page.route(/\/barcodes$/, async (route) => {
    // Only adding is disturbed. Reading the list uses the same path and has to get through, or the
    // barcode could not appear.
    if (route.request().method() !== 'POST') return route.fallback()
    await route.fetch()
    await route.abort('connectionreset')
  })
  await page.keyboard.press('Enter')
  await refused(page, /may have been saved/)
  // The open dialog hides the page behind it from assistive technology, and role queries skip
  // hidden elements unless told otherwise.
  await expect(page.getByRole('cell', { name: '6009876543210', exact: true, includeHidden: true })).toBeVisible()
  await page.keyboard.press('Enter')
  await press(page, "Don't Send")
  expect(await demo.received('barcodes', 'POST')).toHaveLength(1)
})

// A chosen picture counts as an unsaved change, even though no field of the form was touched.
test('a new picture is not left unasked, and goes out although somebody would leave during the save', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openItem(page, matches)
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'matches.png', mimeType: 'image/png', buffer: Buffer.from('picture') })
  await expect(page.getByText('Not saved yet')).toBeVisible()
  await staysWhenAsked(page)

  await demo.behave({ path: 'createItem', delay: 1500, times: 1 })
  await press(page, 'SAVE')
  // The save takes 1500 ms, so the link is still blocked when the 700 are over. The picture
  // follows the item, and leaving in between would lose it.
  await expect(page.getByRole('link', { name: 'Dashboard' }).click({ timeout: 700 })).rejects.toThrow('Timeout')
  await told(page, 'Item Updated Successfully')
  expect(await demo.received('addImage')).toMatchObject([{ body: { plu: matches } }])
  await leavesUnasked(page)
})

// The switches lead to another screen. With nothing typed that happens at once, and otherwise the
// user is asked.
test('a switch that opens the recipe or the case asks only where something else would be lost, and is off for who stays', async ({
  page,
  signIn,
  demo,
}) => {
  const recipe = page.getByLabel('Create a Recipe')
  await signIn()
  await openItem(page, matches)
  await press(page, 'Advanced')
  await recipe.click()
  await expect(page).toHaveURL(`/stock-recipes?plu=${matches}`)

  await page.goBack()
  await page.getByRole('textbox', { name: 'Name' }).fill('Matches, medium')
  await press(page, 'Advanced')
  for (const linked of [recipe, page.getByLabel('This item is a case')]) {
    await linked.click()
    await press(page, 'Stay')
    // Whoever stays has made no recipe and linked no case. A switch left on would be saved as a
    // setting with nothing behind it.
    await expect(linked).not.toBeChecked()
  }
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  expect((await demo.received('createItem'))[0]!.body).toMatchObject({ StockSetting: { Made: false, OfCase: false } })
})

// The recipe or link still exists after its switch was turned off, so there is nothing to set up
// anew. Turning it on again must not open the other screen, least of all while something is
// unsaved.
test('a recipe or a case that was turned off is turned on again without leaving the item', async ({
  page,
  signIn,
  demo,
}) => {
  const save = async () => {
    // Seeing the mark first matters: its absence after the save would also be true of a form that
    // had not noticed the change.
    await expect(page.getByText('Not saved yet')).toBeVisible()
    await press(page, 'SAVE')
    await expect(page.getByText('Not saved yet')).toBeHidden()
  }
  await signIn()
  // Links the matches as a case to the weighed item, so that each of the three switches below has
  // an item for which it is on.
  await page.goto(`/stock-cases/?plu=${matches}`)
  await page.getByRole('combobox', { name: 'Item' }).click()
  await scan(page, weighed.PLU)
  await press(page, 'Add')
  await told(page, 'Item Linked Successfully')

  for (const [plu, label] of [
    [scones.PLU, 'Create a Recipe'],
    [matches, 'This item is a case'],
    [weighed.PLU, 'This item is from a case'],
  ] as const) {
    const linked = page.getByLabel(label)
    await openItem(page, plu)
    await press(page, 'Advanced')
    await linked.click()
    await save()
    await expect(linked).not.toBeChecked()

    // An unsaved change, so that a switch that did try to leave would bring up the question and
    // fail the test.
    await typeOver(page.getByLabel('Shelf'), '12')
    await linked.click()
    await expect(linked).toBeChecked()
    await save()
  }
  // Builds the six expected bodies in the order of the saves: for each setting first off, then on.
  expect(await demo.received('createItem')).toMatchObject(
    ['Made', 'OfCase', 'CaseItem'].flatMap((flag) =>
      [false, true].map((isOn) => ({ body: { StockSetting: { [flag]: isOn } } })),
    ),
  )
})

// The field accepts only entries of its list, but the beginning of one is enough: "Remove" and
// "cust" are completed, while "Griled" fits nothing and is reported.
test('a preparation instruction is removed by its name, and a mistyped one is not "custom"', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openItem(page, matches)
  await press(page, 'Advanced')
  const instruction = page.getByRole('combobox', { name: 'Preparation Instruction' })
  await choose(page, 'Preparation Instruction', 'Grilled meat')
  await typeOver(instruction, 'Remove')
  await page.keyboard.press('Enter')
  await expect(instruction).toHaveValue('Remove / No Instruction')
  await typeOver(instruction, 'Griled')
  await page.keyboard.press('Tab')
  await expect(page.getByText('Please choose from the list.')).toBeVisible()
  await typeOver(instruction, 'cust')
  await page.keyboard.press('Enter')
  await expect(instruction).toHaveValue('custom')
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  // "custom" is stored as the number 10000. The misspelt entry before it must not have ended up as
  // that.
  expect(await demo.received('createItem')).toMatchObject([{ body: { StockSetting: { CookingLink: 10000 } } }])
})

test('a phone shows the size of the item that a case is linked to', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 390, height: 800 })
  await signIn()
  await page.goto(`/stock-cases/?plu=${matches}`)
  const single = page.getByRole('combobox', { name: 'Item' })
  await single.click()
  await scan(page, weighed.PLU)
  await expect(single).toHaveValue(weighed.Description)
  // The content of a text field is wider than the field when its end is cut off, so a difference
  // of 0 or less means that the whole description can be read.
  expect(await single.evaluate((input) => input.scrollWidth - input.clientWidth)).toBeLessThanOrEqual(0)
})

// Linking a case sets the bottle's cost to that of the case divided by its units. The three calls
// give the case no cost, the cost of a single bottle, and that of 24.
test('a case without a cost leaves that of its bottle, and one that is far off is asked about', async ({
  page,
  signIn,
  demo,
}) => {
  const bottle = stock.find(({ InclCost, PLU }) => InclCost > 10 && PLU !== matches)!
  const units = 24
  await signIn()
  const link = async (caseCost: number) => {
    // Only the case is answered from here, with the cost to be tried. The bottle keeps its own
    // from the demo service.
    await demo.behave({ path: new RegExp(`stock/\\w+/${matches}$`), reply: { PLU: matches, InclCost: caseCost } })
    await page.goto(`/stock-cases/?plu=${matches}`)
    await page.getByRole('combobox', { name: 'Item' }).click()
    await scan(page, bottle.PLU)
    await typeOver(page.getByLabel('Units in case?'), String(units))
    await press(page, 'Add')
  }
  await link(0)
  await told(page, 'Item Linked Successfully')
  expect(await demo.received('recalculateItemCost')).toEqual([])
  // Divided by 24 this would leave the bottle at a small part of its old cost, so the link is held
  // back until confirmed.
  await link(bottle.InclCost)
  await expect(dialog(page, 'Is this cost right?')).toContainText(bottle.Description)
  await press(page, 'Back')
  expect(await demo.received('stock/cases', 'POST')).toHaveLength(1)
  // Divided by 24 this gives the bottle's old cost again, so no question is asked and the cost is
  // recalculated for the first time.
  await link(bottle.InclCost * units)
  await told(page, 'Item Linked Successfully')
  expect(await demo.received('recalculateItemCost')).toHaveLength(1)
})

// Three changes of code follow one another: one that is answered, one whose answer is lost but
// which can be looked up, and one where the lookup fails as well. Saving under a code that is gone
// would create a second item, so the last save must send nothing.
test('"Change Code" says what it drops, and a change whose answer is lost leaves no second item', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openItem(page, matches)
  await page.getByRole('textbox', { name: 'Name' }).fill('Matches, medium')
  const change = async (code: string) => {
    await press(page, 'Change Code')
    await expect(dialog(page)).toContainText('What you typed on this screen will be lost.')
    await typeOver(page.getByLabel('New Code'), code)
    await press(page, 'Save')
  }
  await change('MATCHES-1')
  await press(page, 'OK')
  await expect(page).toHaveURL('/stock-edit?plu=MATCHES-1')
  // The stored name is back, as the dialog had warned. The typed one was not carried over to the
  // new code.
  await expect(page.getByRole('textbox', { name: 'Name' })).toHaveValue('Kitwe Ware Matches medium')

  await page.getByRole('textbox', { name: 'Name' }).fill('Matches, medium')
  // The service makes the change and only the answer is lost. The route has no limit of times, so
  // it also covers the third change.
  await page.route(/updatePLU/, async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  await change('MATCHES-2')
  await press(page, 'OK')
  await expect(page).toHaveURL('/stock-edit?plu=MATCHES-2')

  // Nobody can tell whether it has changed.
  await demo.behave({ method: 'GET', path: 'MATCHES-2', status: 503, times: 1 })
  await page.getByRole('textbox', { name: 'Name' }).fill('Matches, medium')
  await change('MATCHES-3')
  await refused(page, 'may have been saved')
  await press(page, 'Cancel')
  // The change did reach the service, so the old code leads to nothing once the item is read
  // again.
  await expect(page.getByText('The store has no such item.')).toBeVisible()
  await press(page, 'SAVE')
  await expect(page.getByText('Nothing was saved')).toBeVisible()
  expect(await demo.received('createItem')).toEqual([])
})

// A scale knows its items by code, so a new code has to be sent to it without waiting for another
// save. Both ways to change a code are tried: on the item itself, and for marked items in the
// search.
test('the scale gets what it weighs under a new code at once', async ({ page, signIn }) => {
  const shell = await inDesktopShell(page, { 'hardwareIPC.scaleSaveProduct': { ok: true } })
  // Collects the items of all calls so far, in their order. The second expectation therefore holds
  // both codes.
  const onScale = async () =>
    (await shell.calls('hardwareIPC.scaleSaveProduct')).flatMap(({ values }) => values[0].items as { PLU: string }[])
  await signIn()
  await page.goto(`/#/stock-edit?plu=${weighed.PLU}`)
  await press(page, 'Change Code')
  await typeOver(page.getByLabel('New Code'), 'SCALE-1')
  await press(page, 'Save')
  await press(page, 'OK')
  await expect.poll(onScale).toMatchObject([{ PLU: 'SCALE-1' }])

  await page.goto('/#/stock-search')
  await typeInto(page, 'Stock Code', 'SCALE-1')
  await page.keyboard.press('Enter')
  await page.getByRole('row', { name: 'SCALE-1' }).getByRole('checkbox').check()
  await press(page, 'Mass Update Code')
  await typeOver(page.getByPlaceholder('Enter new code'), 'SCALE-2')
  await press(page, 'Submit')
  await expect(page.getByText('Success: 1')).toBeVisible()
  await expect.poll(onScale).toMatchObject([{ PLU: 'SCALE-1' }, { PLU: 'SCALE-2' }])
})

// The item is half edited while a delivery and a conversion change its stock and cost on the
// service. The edit has to survive both, and the final save has to combine the typed name with the
// new figures.
test('stock is received and converted beside an edit that is not saved yet', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, matches)
  await page.getByRole('textbox', { name: 'Name' }).fill('Matches, medium')

  await page.getByRole('button', { name: 'Quick Receive' }).click()
  await page.getByRole('button', { name: 'Submit' }).click()
  await refused(page, 'Please enter Invoice Number')
  await page.getByLabel('Invoice Number').fill('INV-77')
  await choose(page, 'Supplier', 'Chisomo Milling')
  await typeInto(page, 'Quantity', '3')
  // The cost of 72.08 is 83.61 with tax, and three of them make 250.83. The single cost is rounded
  // first; otherwise it would be 250.84.
  await expect(page.getByLabel('Total Cost (K)')).toHaveValue('250.83')
  await typeInto(page, 'Total Cost (K)', '240')
  // Changing the quantity must not recalculate a total that was typed. 240 for 3 is then 80 each,
  // which is the cost in the request.
  await typeInto(page, 'Quantity', '2')
  await typeInto(page, 'Quantity', '3')
  await expect(page.getByLabel('Total Cost (K)')).toHaveValue('240')
  await page.getByRole('button', { name: 'Submit' }).click()
  await page.getByRole('alertdialog', { name: 'Quick GRV Created' }).getByRole('button', { name: 'OK' }).click()
  await page.getByRole('alertdialog', { name: 'Do you want to Print GRV?' }).getByRole('button', { name: 'No' }).click()
  expect((await demo.received('CreateGRV'))[0]!.body).toMatchObject({
    supplier: 'S001',
    invoiceNumber: 'INV-77',
    items: [{ PLU: matches, qty: 3, InclCost: 80 }],
  })
  // The next receipt begins without the invoice and the figures of this one.
  await press(page, 'Quick Receive')
  await expect(page.getByLabel('Invoice Number')).toHaveValue('')
  await expect(page.getByLabel('Quantity', { exact: true })).toHaveValue('1')
  await expect(page.getByLabel('Total Cost (K)')).not.toHaveValue('240')
  await press(page, 'Close')

  const quantity = page.getByText('Current QTY', { exact: true }).locator('..')
  // The figure on the screen follows the delivery of 3, and the conversion later takes 7.5 off it,
  // to 139.5.
  await expect(quantity).toContainText('147')
  await expect(page.getByRole('textbox', { name: 'Name' })).toHaveValue('Matches, medium')

  await page.getByRole('button', { name: 'Convert' }).click()
  await typeInto(page, 'Qty to Deduct', '7.5')
  await page.getByRole('button', { name: 'Convert' }).last().click()
  await refused(page, 'Select all Produced Items')
  await scan(page, '6001000000001')
  await expect(page.getByLabel('Qty Produced')).toBeFocused()
  // A slip for 2. The cost of what is deducted is spread over a tenth of the quantity, so each
  // piece would cost ten times as much, and the form asks.
  await typeInto(page, 'Qty Produced', '0.2')
  await page.getByRole('button', { name: 'Convert' }).last().click()
  await expect(dialog(page, 'Is this cost right?')).toContainText('each costs K')
  await press(page, 'Back')
  await typeInto(page, 'Qty Produced', '2')
  await page.getByLabel('Update Cost of Received Item').uncheck()
  await page.getByRole('button', { name: 'Convert' }).last().click()
  await told(page, 'Stock Converted Successfully')
  await told(page, 'Conversion processed successfully')
  expect(await demo.received('newConvertion')).toMatchObject([{ body: { updateReceiverCost: false } }])
  await expect(quantity).toContainText('139.5')
  await expect(page.getByRole('textbox', { name: 'Name' })).toHaveValue('Matches, medium')
  // This item has no recipe, so there is nothing that could be produced.
  await expect(page.getByRole('button', { name: 'Produce', exact: true })).toBeDisabled()
  // The next conversion begins with empty fields.
  await press(page, 'Convert')
  for (const name of ['Qty to Deduct', 'Qty Produced'])
    await expect(page.getByLabel(name, { exact: true })).toHaveValue('')
  await expect(page.getByRole('combobox', { name: 'Produced Item' })).toHaveValue('')
  await expect(page.getByLabel('Update Cost of Received Item')).toBeChecked()
  // Cancelling drops the figure as well. The next opening begins empty, just as it does after a
  // finished conversion.
  await typeInto(page, 'Qty to Deduct', '7.5555')
  await press(page, 'Cancel')
  await press(page, 'Convert')
  await expect(page.getByLabel('Qty to Deduct')).toHaveValue('')
  await press(page, 'Cancel')

  // The edit began before the delivery, and must not take its stock and cost back.
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  // The delivery cost 80 each with tax, which is 68.96552 without. Both this and the quantity were
  // changed after the form was opened, so they can only come from reading the item again.
  expect((await demo.received('createItem'))[0]!.body).toMatchObject({
    Description: 'Matches, medium',
    QTY: 139.5,
    InclCost: 68.96552,
  })
})

// A typed total is an amount in one currency. It stays while the supplier's currency is the same,
// even if the supplier is cleared and chosen again, and is dropped when the currency changes.
test('the total of a supplier’s invoice stays as it was typed while its currency does', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openItem(page, matches)
  await press(page, 'Quick Receive')
  const total = page.getByLabel('Total Cost (K)')
  await typeOver(total, '250')
  await choose(dialog(page), 'Supplier', 'Chisomo Milling')
  await expect(total).toHaveValue('250')
  await dialog(page).getByRole('combobox', { name: 'Supplier' }).fill('Ch')
  await choose(dialog(page), 'Supplier', 'Chisomo Milling')
  await expect(total).toHaveValue('250')

  // In dollars "240" would be another amount, and one that nobody read on the invoice would be booked unseen.
  await demo.behave({ path: /creditor\/\w+\/search/, delay: 1500 })
  await dialog(page).getByRole('combobox', { name: 'Supplier' }).fill('S013')
  await page.keyboard.press('Enter')
  // Typed while the slow search for the supplier is still running, so the field is still in
  // Kwacha. When the supplier turns out to be paid in dollars, the 240 has to go.
  await total.fill('240')
  const inDollars = page.getByLabel('Total Cost ($)')
  await expect(inDollars).toHaveValue('')
  await typeOver(page.getByLabel('Quantity', { exact: true }), '2')
  // A new quantity normally works out a total. Here it must not, since the user has to read the
  // amount in dollars from the invoice.
  await expect(inDollars).toHaveValue('')
  await page.getByLabel('Invoice Number').fill('INV-78')
  await press(page, 'Submit')
  await refused(page, 'Total cost must be greater than 0')
  // Whoever closes the dialog has given the delivery up.
  await press(page, 'Close')
  await page.reload()
  await press(page, 'Quick Receive')
  // The dialog opens again without offering the old figures, so nothing stands between the user
  // and this field.
  await typeOver(page.getByLabel('Invoice Number'), 'INV-79')
  await expect(page.getByLabel('Invoice Number')).toHaveValue('INV-79')
})

// The production succeeds but the reading after it fails, so the form still holds the old
// quantity. The next save has to fetch the stock first instead of sending that one.
test('after a production nothing is saved of the stock that was shown before it', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, scones.PLU)
  const quantity = page.getByText('Current QTY', { exact: true }).locator('..')
  await page.getByRole('button', { name: 'Produce', exact: true }).click()
  // Set once the production dialog is open, so that it meets the reading after the production and
  // not an earlier one.
  await demo.behave({ path: new RegExp(`stock/\\w+/${scones.PLU}$`), status: 500, times: 1 })
  await typeOver(page.getByLabel('Production Qty'), '20')
  await page.keyboard.press('Enter')
  await expect(page.getByText("The item's stock could not be read again.")).toBeVisible()
  await page.getByRole('textbox', { name: 'Name' }).fill('Scones, fresh')
  await page.keyboard.press('Enter')
  await told(page, 'Item Updated Successfully')
  await expect(quantity).toContainText(String(scones.QTY + 20))
  // The 20 that were produced are in the quantity that is sent, beside the newly typed name.
  expect(await demo.received('createItem')).toMatchObject([
    { body: { Description: 'Scones, fresh', QTY: scones.QTY + 20 } },
  ])
})

test('a cost far above the old one and the price is asked about before it is saved', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page, matches)
  // 97.79 without its decimal point. The dialog names the old cost as well, so that the user can
  // compare the two.
  await typeInto(page, 'Inclusive Cost', '9779')
  await press(page, 'SAVE')
  await expect(dialog(page, 'Is this cost right?')).toContainText('each costs K 9,779 in place of K')
  await press(page, 'Back')
  expect(await demo.received('createItem')).toEqual([])
})

// The printers belong to the workstation, so the test stands in for the shell: it offers two of
// them and records what is sent to print.
test('shelf labels are printed where the workstation has a printer', async ({ page, signIn, demo }) => {
  const shell = await inDesktopShell(page, {
    'hardwareIPC.getPrinters': ['Zebra', 'Office'],
    'hardwareIPC.getDefaultPosPrinter': 'Office',
    'hardwareIPC.printLabel': { success: true, summary: { successful: 2 } },
  })
  await signIn()
  await page.goto(`/#/stock-edit?plu=${matches}`)
  await page.getByRole('button', { name: 'Print Item Label' }).first().click()
  await choose(page, 'Select Printer', 'Zebra')
  await page.getByRole('button', { name: 'One label more' }).click()
  await page.getByRole('button', { name: 'Print 2 Labels' }).click()
  await expect.poll(() => shell.calls('hardwareIPC.printLabel')).toHaveLength(1)
  // Values in a query are texts, hence '2'. The number of copies goes to the service with the
  // request for the label's data.
  expect((await demo.received('getLabelPrintData'))[0]!.query).toEqual({ plu: matches, copies: '2' })

  // A price that was typed is saved first, so that it stands on the label.
  await typeInto(page, 'Selling Incl (K)', '120.5')
  await press(page, 'Print Item Label')
  await press(page, 'Save and Print')
  await told(page, 'Item Updated Successfully')
  await press(page, 'Print 1 Label')
  await expect.poll(() => shell.calls('hardwareIPC.printLabel')).toHaveLength(2)
  // Zebra was chosen for the first print. The second uses Office again, the default of the
  // workstation, because the choice is not carried over.
  expect((await shell.calls('hardwareIPC.printLabel')).map(({ values }) => values[0])).toEqual(['Zebra', 'Office'])
  // Exactly one save, with the price that then stands on the second label. The first print needed
  // none, as nothing had been typed.
  expect(await demo.received('createItem')).toMatchObject([{ body: { SellingIncl: 120.5 } }])
})

test('what is saved after all ends the notice that nothing was', async ({ page, signIn, context }) => {
  await signIn()
  await openItem(page, matches)
  await page.getByRole('textbox', { name: 'Name' }).fill('Matches, medium')
  // Cuts the browser off after the item has loaded, so that only the save fails. The typed name
  // has to stay in the form for the second attempt.
  await context.setOffline(true)
  await press(page, 'SAVE')
  await expect(page.getByText('Nothing was saved')).toBeVisible()
  await context.setOffline(false)
  await press(page, 'SAVE')
  await told(page, 'Item Updated Successfully')
  // Left standing, the notice would contradict the message that the item was updated.
  await expect(page.getByText('Nothing was saved')).toBeHidden()
})
