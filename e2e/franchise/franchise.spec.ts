/*
 * Drives the franchise pages in a browser: stores, funds, stock templates, store groups, quick
 * links, branch customers and reports. A test signs in, works through the pages with the shared
 * step helpers, and checks both what the user sees and, where the sent data matters, the requests
 * that `demo.received` lists. `demo.behave` sets a reply, a status or a broken line for a path,
 * and `page.route` steps in where a connection must be cut or a fetched reply altered. State
 * builds up within a test, so the order of its steps counts: a refusal is often set up only after
 * a form has loaded, and later steps look for names and addresses saved earlier.
 */
import type { Route } from '@playwright/test'
import { capture } from '../areaSteps/receiving.ts'
import {
  button,
  choose,
  clearNotices,
  dialog,
  notices,
  press,
  refused,
  row,
  rows,
  told,
  typeInto,
  typeOver,
} from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * Reads the chosen store from the page's own storage, so it tells what a reload would find and not
 * what the screen shows. Where nothing is stored, `JSON.parse(null)` gives null, and the
 * `toMatchObject` of the caller fails.
 */
const currentStore = (page: Page) => page.evaluate(() => JSON.parse(localStorage.getItem('preferences.currentStore')!))
/**
 * Looks only inside the main region, so a menu entry or a button elsewhere with the same label
 * isn't hit. The name matches as a part of the label and the click wants exactly one match, so it
 * must be unique on the page.
 */
const tile = (page: Page, name: string) => page.getByRole('main').getByRole('button', { name }).click()

test('a branch is checked, edited and given a store room, and only its login changes the store', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/franchise')
  await tile(page, 'Store Management')
  // The word isn't part of the branch's name, so the search has to cover more than names. The
  // count below waits until the list is narrowed down to the one store before its row is clicked.
  await page.getByRole('searchbox', { name: 'Search', exact: true }).fill('president')
  await expect(page.getByText('Showing 1 to 1 of 1 stores')).toBeVisible()
  await row(page, 'Ndola').click()

  await expect(page.getByText('1 critical')).toBeVisible()
  await press(page, 'Run Check-up')
  await page.getByRole('checkbox', { name: 'Warnings' }).uncheck()
  // A list of patterns also fixes the count: exactly one finding may be left once the warnings are
  // hidden.
  await expect(page.getByRole('dialog').getByRole('article')).toHaveText([/TILL_OFFLINE/])
  await press(page, 'Close')

  await tile(page, 'Edit Store Info')
  await page.getByLabel('Address').fill('12 Buteko Avenue')
  await page.getByLabel('Reference *').fill('Ndola Main')
  // Only the first save is refused. The form has to keep its changes after that, which the
  // question on leaving proves.
  await demo.behave({ path: 'saveBasicSettings', status: 409, reply: { message: 'Locked' }, times: 1 })
  await press(page, 'Save Changes')
  await expect(page.getByText('Failed to save store settings: Locked')).toBeVisible()
  await page.getByRole('link', { name: 'Home' }).click()
  await expect(dialog(page, 'Leave without saving?')).toBeVisible()
  await press(page, 'Stay')
  // This save is cut off in the browser and never reaches the service, but the page can't know
  // that, so it may only say that the changes may have been saved.
  await page.route(/saveBasicSettings/, (route) => route.abort('connectionreset'), { times: 1 })
  await press(page, 'Save Changes')
  await expect(page.getByText('may have been saved')).toBeVisible()
  await expect(page.getByLabel('Address')).toHaveValue('12 Buteko Avenue')
  // After an unknown outcome a second save isn't sent straight away: the page asks first, and only
  // Send Again lets it go.
  await press(page, 'Save Changes')
  await press(page, 'Send Again')
  await expect(page.getByRole('definition').filter({ hasText: '12 Buteko Avenue' })).toBeVisible()
  // Index 1 is the save that was sent again: the refused one is at 0, and the aborted one never
  // arrived. The body also has to carry what the test didn't type, such as the product and the two
  // flags, and the address under both of its names.
  expect((await demo.received('mulonga_ndola/saveBasicSettings'))[1]!.body).toMatchObject({
    address: '12 Buteko Avenue',
    storeAddress: '12 Buteko Avenue',
    storeReference: 'Ndola Main',
    product: 'Retail POS',
    archived: false,
    mainBranch: false,
  })

  // The new name also stands in what this tab keeps of all branches.
  const address = page.url()
  // Each `goto` loads the whole page anew, so the name that is looked for after coming back can't
  // just be left over in the memory of the edit form.
  await page.goto('/franchise/stores/4102')
  await expect(page.getByRole('heading', { name: 'Kabwata' })).toBeVisible()
  await page.goto(address)
  await expect(page.getByRole('definition').filter({ hasText: 'Ndola Main' })).toBeVisible()
  await tile(page, 'Create Store Room')
  await page.getByLabel('Store Name *').fill('Ndola Depot')
  // Enter in the text field submits the form. The refusal leaves the dialog open with the name in
  // it, so only the other fields are filled in afterwards.
  await page.keyboard.press('Enter')
  await refused(page, 'Store reference name is required')
  await page.getByLabel('Store Reference Name *').fill('Depot')
  await page.getByLabel('Email Address *').fill('depot@mulonga.example')
  await page.keyboard.press('Enter')
  await told(page, 'Store room created successfully')
  // Neither the phone number nor the location was typed into this dialog. The location is the
  // address saved earlier in this test, followed by the town: "12 Buteko Avenue" becomes "12
  // Buteko Avenue, Ndola".
  expect((await demo.received('addStoreWithSubscription/4100'))[0]!.body).toMatchObject({
    Cell: '0977 410 103',
    storeLocation: '12 Buteko Avenue, Ndola',
    storeRoom: true,
  })
  await tile(page, 'Create Store Room')
  // The name differs from the first store room only in a capital and the email is the same, while
  // the reference is new. That has to be enough for the question whether it was created before.
  await typeInto(page, 'Store Name *', 'Ndola depot')
  await typeInto(page, 'Store Reference Name *', 'Depot 2')
  await typeInto(page, 'Email Address *', 'depot@mulonga.example')
  // The tile behind the dialog has the same label, so the button is looked for inside the dialog.
  await button(dialog(page), 'Create Store Room').click()
  await expect(dialog(page, 'Created before?')).toContainText('Ndola Depot (Depot) exists already')
  await press(page, "Don't Create")
  await button(dialog(page), 'Cancel').click()
  // Still the one request of the first store room: declining the question has sent nothing.
  expect(await demo.received('addStoreWithSubscription/4100')).toHaveLength(1)
  // Money can go there at once.
  await page.goto('/franchise/funds')
  await choose(page, 'To Store', 'Depot')
  await page.goto(address)

  // Looking at Ndola, editing it and giving it a store room have all left the chosen store as it
  // was at sign-in.
  expect(await currentStore(page)).toMatchObject({ StoreDB: 'mulonga_cairo', StoreName: 'Mulonga Fresh Cairo Road' })
  await tile(page, 'Login to Store')
  await expect(page).toHaveURL(/userLogin/)
  // The login takes over the name that was saved above, not the old one. `CustomerID` belongs to
  // the branch, while `mainCustomerID` is the account under which the store room was added.
  expect(await currentStore(page)).toMatchObject({
    StoreDB: 'mulonga_ndola',
    StoreName: 'Ndola Main',
    CustomerID: 4103,
    mainCustomerID: 4100,
    Group: 'MULONGA',
  })
})

test('a branch that was archived meanwhile stays so when its address is saved', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/stores/4102/edit')
  await page.getByLabel('Address').fill('3 Burma Road')
  // Set only after the form has been opened, so the form was filled from a store that wasn't
  // archived. The save has to read the list again to learn of it; if it sent what the form had
  // loaded, it would bring the branch back. The list has the flag as 1, the saved body as true.
  const archived = { id: 4102, storeName: 'Kabwata', database: 'mulonga_kabwata', archived: 1 }
  await demo.behave({ path: 'getStoresByCustomer', reply: [archived] })
  await press(page, 'Save Changes')
  await told(page, 'Store settings updated successfully')
  expect((await demo.received('mulonga_kabwata/saveBasicSettings'))[0]!.body).toMatchObject({
    storeAddress: '3 Burma Road',
    archived: true,
  })
})

test("a branch's texts and a template come back after a phone has dropped their page", async ({ page, signIn }) => {
  // Signs in to the account with no store chosen, so drafts have to work without a current store
  // as well.
  await signIn({ isAccountOnly: true })
  for (const { path, label, text } of [
    { path: 'stores/4102/edit', label: 'Invoice Message', text: 'Closed on 1 January' },
    { path: 'stock/templates/new', label: 'Name', text: 'New year prices' },
    { path: 'stock/templates/tpl-92b7d3e1-0c44-4f0b-8a6d-3e2f1d0c9b8a/edit', label: 'Description', text: 'Bread only' },
  ]) {
    // A locator is looked up anew at each use, so it can be made before the page is open and
    // serves after the reload too.
    const field = page.getByLabel(label, { exact: true })
    await page.goto(`/franchise/${path}`)
    await field.fill(text)
    // The reload stands for a phone that drops the page: the text was typed but never saved, so it
    // can come back only from a draft.
    await page.reload()
    await press(dialog(page, 'Go on with these changes?'), 'Go On')
    await expect(field).toHaveValue(text)
    // Any link in the main region leads away from the form. A draft that was taken up again counts
    // as unsaved, so leaving has to ask.
    await page.getByRole('main').getByRole('link').first().click()
    await press(dialog(page, 'Leave without saving?'), 'Leave')
    // Waits until the form is really gone before the next address is opened. Leaving on purpose
    // also has to throw the draft away, so the second visit shows neither the text nor the offer
    // to go on.
    await expect(field).toHaveCount(0)
    await page.goto(`/franchise/${path}`)
    await expect(field).not.toHaveValue(text)
    await expect(dialog(page)).toHaveCount(0)
  }
})

test('entering another store asks once before a captured voucher is lost', async ({ page, signIn }) => {
  await signIn()
  await capture(page)
  // Goes through the menu and not by `page.goto`, which would reload the page and take the
  // captured voucher with it before the question could be asked.
  await press(page, 'Toggle Menu')
  await page.getByRole('searchbox', { name: 'Search screens' }).fill('Franchise Management')
  await page.getByRole('button', { name: 'Franchise Management' }).first().click()
  await tile(page, 'Store Management')
  await row(page, 'Ndola').click()
  await tile(page, 'Login to Store')
  await press(page, 'Keep It')
  // Keep It has to stop the login before anything is stored. The voucher is still there then, so
  // the second try asks again, and only Drop It changes the store.
  expect(await currentStore(page)).toMatchObject({ StoreDB: 'mulonga_cairo' })
  await tile(page, 'Login to Store')
  await press(page, 'Drop It')
  await expect(page).toHaveURL(/userLogin/)
  expect(await currentStore(page)).toMatchObject({ StoreDB: 'mulonga_ndola' })
})

test('a long list of branches is paged by number, and an empty one offers to load again', async ({
  page,
  signIn,
  demo,
}) => {
  // Ids run from 1 to 95 and names with them, while the databases count from 0, so no two branches
  // share a key.
  const branches = Array.from({ length: 95 }, (_, id) => ({
    id: id + 1,
    storeName: `Shop ${id + 1}`,
    database: `shop${id}`,
  }))
  await signIn()
  // Only the first read is empty. The full list is set once the empty page has been seen, so that
  // Refresh Stores is what brings it in.
  await demo.behave({ path: 'getStoresByCustomer', reply: [], times: 1 })
  await page.goto('/franchise/stores')
  await expect(page.getByText('No stores found')).toBeVisible()
  await demo.behave({ path: 'getStoresByCustomer', reply: branches })
  await press(page, 'Refresh Stores')
  // Only labels made of digits count, which keeps buttons such as Last page out of the comparison.
  const numbers = page.getByRole('main').getByRole('button', { name: /^\d+$/ })
  await expect(numbers).toHaveText(['1', '2', '3', '4', '5'])
  await press(page, '4')
  // Ten stores stand on a page, so page 4 begins at 3 * 10 + 1 = 31 and ends at 40.
  await expect(page.getByText('Showing 31 to 40 of 95 stores')).toBeVisible()
  await press(page, 'Last page')
  // 95 stores make ten pages, the last with five stores. The row of numbers there reaches back two
  // pages, to 8, and isn't filled up to five numbers as on the first page.
  await expect(numbers).toHaveText(['8', '9', '10'])
})

test('a template is created, tried, applied and its stuck run cancelled', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/stock')
  await tile(page, 'Stock templates')
  await page.getByRole('link', { name: 'Create Template' }).click()
  await page.getByLabel('Name', { exact: true }).fill('Winter prices')
  await press(page, 'Save Template')
  await told(page, 'At least one category must be selected')
  // With the name emptied again, the group and the category are the only changes left, so the
  // question on leaving has to notice those too.
  await page.getByLabel('Name', { exact: true }).fill('')
  await choose(page, 'Franchise Group', 'Lusaka Shops')
  await choose(page, 'Categories', /./)
  // A click on the heading takes the focus out of the category list, which stays open for further
  // choices and would otherwise lie over the link.
  await page.getByRole('heading', { name: 'Create Stock Template' }).click()
  await page.getByRole('link', { name: 'Templates' }).click()
  await press(page, 'Stay')
  await page.getByLabel('Name', { exact: true }).fill('Winter prices')
  await press(page, 'Save Template')
  await expect(page.getByRole('definition').filter({ hasText: 'Winter prices' })).toBeVisible()

  await demo.behave({ path: 'auto-sync', status: 409, reply: { message: 'A run is under way' } })
  // A plain click and not `check()`, which would fail by itself when the control doesn't end up
  // checked. Here the refused change has to put the switch back, with the reason told once.
  await page.getByLabel('Off', { exact: true }).click()
  await expect(page.getByText('A run is under way')).toHaveCount(1)
  await expect(page.getByLabel('Off', { exact: true })).not.toBeChecked()

  // After the reload the template has to come from the service and not from what the form left in
  // memory.
  await page.reload()
  await page.getByRole('link', { name: 'Apply' }).click()
  await page.getByLabel('Dry Run').check()
  await press(page, 'Apply Template')
  await told(page, 'Dry run started, which changes no store')
  // A dry run must not be announced as if the template had been applied to stores.
  await expect(notices(page).filter({ hasText: 'Template applied' })).toHaveCount(0)
  await press(page, 'Check Status')
  // The template is for the group of the shops in Lusaka.
  await expect(row(page, 'SUCCESS')).toHaveText([/Cairo/, /Kabwata/])
  await expect(page.getByText('No store has been changed.')).toBeVisible()
  await page.getByLabel('Dry Run').uncheck()
  // A name that was typed and not chosen doesn't mean all stores.
  const stores = page.getByRole('combobox', { name: 'Select Stores' })
  // `fill` only types: no option is chosen. Apply Template has to stop, put the focus back and
  // leave the text, because an empty choice would mean every store of the group.
  await stores.fill('Kabw')
  await press(page, 'Apply Template')
  await expect(stores).toBeFocused()
  await expect(stores).toHaveValue('Kabw')
  await choose(page, 'Select Stores', 'Kabwata')
  await page.keyboard.press('Escape')
  await press(page, 'Apply Template')
  // The rows of the dry run have to go when the new run starts. Without this wait the next check
  // could pass on the old row for Kabwata.
  await expect(row(page, 'SUCCESS')).toHaveCount(0)
  await press(page, 'Check Status')
  await expect(row(page, 'SUCCESS')).toHaveText([/Kabwata/])
  await expect(page.getByText('No store has been changed.')).toHaveCount(0)
  // Two bodies for three presses: the one with the half-typed store sent nothing. The dry run
  // names no `storeIds`, which stands for the whole group, and the second run names only Kabwata.
  expect((await demo.received('/apply')).map(({ body }) => body)).toEqual([
    { dryRun: true, includePrices: false, includeTaxRates: false },
    { dryRun: false, includePrices: false, includeTaxRates: false, storeIds: [4102] },
  ])

  await page.goto('/franchise/stock/templates')
  await row(page, 'Groceries').getByRole('button', { name: 'Runs' }).click()
  await row(page, 'PARTIAL_SUCCESS').getByRole('button', { name: 'Results' }).click()
  await expect(row(page, 'The branch was offline')).toHaveCount(1)
  await press(page, 'Close')
  await row(page, 'RUNNING').getByRole('button', { name: 'Cancel' }).click()
  await expect(row(page, 'CANCELLED')).toBeVisible()

  // The runs have an address of their own, so going back returns to the list of templates, where
  // the row is found again.
  await page.goBack()
  await row(page, 'Groceries').getByRole('button', { name: 'Edit' }).click()
  await choose(page, 'Categories', 'Bakery')
  await page.keyboard.press('Escape')
  // What somebody else has saved while the form was open: other categories, and both switches on.
  const changedMeanwhile = {
    templateId: 'tpl-4f1c',
    name: 'Groceries',
    franchiseGroupId: 31,
    categoryIds: [1, 2],
    syncPrices: true,
    syncTaxRates: true,
  }
  // The pattern ends after the id, so it matches the template itself and not an address below it.
  // It is set after the form has loaded and holds for one read, so it answers the read that the
  // save makes first.
  await demo.behave({ method: 'GET', path: /tpl-4f1c[^/]*$/, reply: changedMeanwhile, times: 1 })
  await press(page, 'Save Changes')
  await told(page, 'Template updated')
  // Both sides are merged: 1 and 2 come from the template as it now stands, 31 from the form,
  // where Bakery was the only change. The switches weren't touched in the form, so the newer
  // values win. Ids go out as text although they were read as numbers.
  expect((await demo.received('tpl-4f1c', 'PUT'))[0]!.body).toMatchObject({
    categoryIds: ['1', '2', '31'],
    syncPrices: true,
    syncTaxRates: true,
  })

  // Strips the ending if the page is still the edit form, and leaves the address alone otherwise.
  // It is opened again after the deletion to show that the template is gone for a direct visit
  // too.
  const address = page.url().replace(/\/edit$/, '')
  await page.getByRole('link', { name: 'All Templates' }).click()
  await row(page, 'Groceries').getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('button', { name: 'Delete', exact: true }).click()
  await expect(row(page, 'Groceries')).toHaveCount(0)
  await page.goto(address)
  await expect(page.getByText('Template Not Found')).toBeVisible()
})

test('a connection that dies during a write is told once, and nothing opens over it', async ({ page, signIn }) => {
  // Lets the page work until the first request with this method, then kills the line for
  // everything that follows, as a real outage in the middle of a write would. Other methods pass
  // on to the next handler, so lists still load.
  const dieDuring = async (method: string) =>
    page.route(/\/templates/, async (route) => {
      if (route.request().method() !== method) return route.fallback()
      // This comes before the abort, because the page goes on as soon as its write fails and may
      // read again at once. Routes added later are asked first, so this one catches those reads.
      await page.route(/\/demo\//, (other) => other.abort('connectionreset'))
      await route.abort('connectionreset')
    })
  await signIn()
  await page.goto('/franchise/stock/templates')
  await row(page, 'Groceries').getByRole('button', { name: 'Delete' }).click()
  await dieDuring('DELETE')
  await press(page, 'Delete')
  await refused(page, 'may have been saved')
  // The failed write and whatever was read after it may bring one such message between them, not
  // one each.
  await expect(page.getByText('Unable to reach the service')).toHaveCount(1)
  await expect(page.getByRole('alertdialog')).toHaveCount(1)

  // Removes both kinds of handler, or the next page would find the line still dead and load
  // nothing.
  await page.unrouteAll()
  await page.goto('/franchise/stock/templates/new')
  await page.getByLabel('Name', { exact: true }).fill('Winter prices')
  await choose(page, 'Franchise Group', 'Lusaka Shops')
  await choose(page, 'Categories', /./)
  await page.getByRole('heading', { name: 'Create Stock Template' }).click()
  await dieDuring('POST')
  await press(page, 'Save Template')
  // Without a list of patterns the locator must match a single element, so this also proves that
  // there is no second notice. The button has to work again afterwards, so that the save can be
  // repeated.
  await expect(notices(page)).toHaveText(/may have been saved/)
  await expect(page.getByRole('button', { name: 'Save Template' })).toBeEnabled()
  await expect(page.getByText('Unable to reach the service')).toHaveCount(0)
})

test('items of two pages are linked with a case quantity', async ({ page, signIn, demo }) => {
  // The first box is the one in the header, which ticks the whole page, so items begin at index 1.
  // The locator is looked up anew after paging and then means the rows of the new page.
  const ticks = page.getByRole('row').getByRole('checkbox')
  await signIn()
  const empty = page.getByText('Empty', { exact: true })
  // Takes the real reply and only changes the mark of each branch to not linked, so ids and names
  // stay those that the service knows.
  const readEmpty = async (route: Route) => {
    const response = await route.fetch()
    const branches = (await response.json()) as object[]
    await route.fulfill({ response, json: branches.map((branch) => ({ ...branch, isLinked: false })) })
  }
  // Only the first read is altered. The read after linking shows the real marks, which is why no
  // branch at all is called empty at the end although only one was linked here.
  await page.route(/quick-link\/branches/, readEmpty, { times: 1 })
  await page.goto('/franchise/quick-link')
  await expect(empty).toHaveCount(4)
  // The service names no currency with a price, so it is no kwacha either.
  await expect(rows(page).getByRole('cell', { name: /^\d+\.\d\d$/ })).toHaveCount(50)
  await ticks.nth(1).check()
  await ticks.nth(2).check()
  await choose(page, 'Source Store for Case Items', '(Main)')
  // Zero and an empty field are both refused, and no request may go out for either. The focus
  // moves to the quantity, so the user sees what to correct.
  await typeOver(page.getByLabel('Case Qty'), '0')
  await page.getByRole('checkbox', { name: 'Mulonga Fresh Ndola' }).check()
  await press(page, 'Link to Branches')
  await expect(page.getByLabel('Case Qty')).toBeFocused()
  await page.getByLabel('Case Qty').fill('')
  await press(page, 'Link to Branches')
  await told(page, 'needs a quantity of at least 1')
  // Another store packs in its own way.
  await choose(page, 'Source Store for Case Items', 'Kabwata')
  await expect(page.getByLabel('Case Qty')).toHaveValue('12')
  await typeOver(page.getByLabel('Case Qty'), '6')
  // Drops one of the two items here and picks another on the next page, so that the selection has
  // one item on each.
  await ticks.nth(2).uncheck()
  await press(page, 'Next')
  // The same position on the next page must not be ticked: the selection belongs to the item, not
  // to the row.
  await expect(ticks.nth(1)).not.toBeChecked()
  await ticks.nth(1).check()
  await press(page, 'Save Group')
  await page.getByLabel('Group Name').fill(' Two pages ')
  // Escape must not close the dialog over a typed name, as Cancel is still there to be pressed.
  await page.keyboard.press('Escape')
  await press(page, 'Cancel')
  await page.getByRole('link', { name: 'Back to Stock' }).click()
  await press(page, 'Keep It')
  // The name isn't typed again, so it has to have outlived both the cancelled dialog and the
  // question on leaving. Enter then saves the group under it.
  await press(page, 'Save Group')
  await page.keyboard.press('Enter')
  await told(page, 'Item group saved')
  await press(page, 'Link to Branches')
  await told(page, 'Successfully linked 2 items to 1 branch(es)')
  await expect(empty).toHaveCount(0)

  // `others` has to be empty: the refused attempts with zero and with no quantity have sent
  // nothing.
  const [link, ...others] = await demo.received('quick-link/link')
  const { itemIds, storeIds, caseLinks } = link!.body as {
    itemIds: string[]
    storeIds: string[]
    caseLinks: Record<string, object>
  }
  expect([others, storeIds]).toEqual([[], ['mulonga_ndola']])
  // Every linked item has a case link, and the lists are compared in order too. The quantity is
  // the 6 typed last, not the 12 that came with the source store.
  expect(Object.keys(caseLinks)).toEqual(itemIds)
  expect(caseLinks[itemIds[0]!]).toMatchObject({ caseQty: 6 })

  await press(page, 'Saved Groups')
  await row(page, 'Two pages').getByRole('button', { name: 'Load' }).click()
  await expect(page.getByText('2 items selected')).toBeVisible()
  await ticks.first().check()
  // The group has one item on each page. Ticking all 50 of this page adds 49 new ones, so 50 and
  // the one on the other page make 51.
  await expect(page.getByText('51 items selected')).toBeVisible()
  await press(page, 'Saved Groups')
  await row(page, 'Two pages').getByRole('button', { name: 'Load' }).click()
  // Loading a group replaces the selection, so it asks once that has been changed. Keeping it
  // leaves the 51 items as they were.
  await press(page, 'Keep It')
  // The item of the other page stays.
  await ticks.first().uncheck()
  await expect(page.getByText('1 item selected')).toBeVisible()

  // A group that comes with a count but without its items can't be loaded. The page has to say so
  // instead of showing an empty selection.
  const listed = [{ groupId: 7, name: 'Counted', itemCount: 12 }]
  await demo.behave({ method: 'GET', path: 'quick-link/groups', reply: listed, times: 1 })
  await press(page, 'Saved Groups')
  await row(page, 'Counted').getByRole('button', { name: 'Load' }).click()
  await told(page, "doesn't say which items")
  await press(page, 'Close')

  // Picks an option that doesn't begin with "All", so each filter really narrows the list whatever
  // the categories are called.
  await choose(page, 'Category Main', /^(?!All)/)
  await choose(page, 'Category Sub', /^(?!All)/)
  await typeInto(page, 'Search', 'zzzz')
  await expect(page.getByText('No items found')).toBeVisible()
  await press(page, 'Reset Filters')
  await expect(page.getByText(/Page 1 of \d+/)).toBeVisible()
})

test('a store joins a group under the settings that the form shows', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/stock/store-groups?invoicer=mulonga_cairo')
  const copperbelt = page.getByRole('row', { name: 'Copperbelt' })
  await expect(copperbelt).toContainText('Price_1')
  // Somebody else changes the group after the list was read.
  const [list] = await demo.received('Franchise/getAll')
  // Takes the address that the page itself has used and changes only its end, so the write reaches
  // the same data. It goes past the page, which therefore still shows Price_1 in its list.
  await page.request.put(list!.path.replace(/getAll.*/, 'Group/2'), { data: { send_at: 'Price_3' } })
  await copperbelt.getByRole('button', { name: /^Edit/ }).click()
  const editor = page.getByRole('dialog')
  // The editor has to read the group again when it opens. Filled from the list, it would show
  // Price 1 and a save would undo the other change.
  await expect(editor.getByRole('combobox', { name: 'Price Used' })).toHaveValue('Price 3')
  await choose(editor, 'Price Used', 'Price 2')
  for (const [name, members] of [
    ['Mulonga Fresh Ndola', 1],
    ['Mulonga Head Office', 2],
  ] as const) {
    await choose(editor, 'Store', name)
    await press(page, 'Add')
    await expect(rows(editor)).toHaveCount(members)
    // Unticked after the first store has joined, so Ndola is added with invoices and Head Office
    // without. In the second round the box is off already and `uncheck` does nothing.
    await editor.getByLabel('Invoices').uncheck()
  }
  const accounts = await demo.received('OnlineSalesServer/debtor/', 'POST')
  // One account for two members, as only Ndola joined with invoices on. It gets Price 2, which the
  // form showed at that moment, and not the Price 3 that the group was read with.
  expect(accounts.map(({ body }) => body)).toMatchObject([{ Name: 'Mulonga Fresh Ndola', DiscountType: 'Price 2' }])

  await button(rows(editor, 'Mulonga Head Office'), /^Remove/).click()
  await expect(dialog(page)).toContainText('Mulonga Head Office will leave Copperbelt.')
  await button(dialog(page), 'Cancel').click()
  // Cancelling has to leave both members in place. Only the confirmed removal below takes one out.
  await expect(rows(editor)).toHaveCount(2)
  await button(rows(editor, 'Mulonga Head Office'), /^Remove/).click()
  await button(dialog(page), 'Remove').click()
  await expect(rows(editor)).toHaveCount(1)

  await editor.getByLabel('Invoices').check()
  await choose(editor, 'Price Used', 'Price 4')
  await expect(editor).toContainText('keep the price that it was opened with')
})

test('store groups ask for a store where none is chosen, and invoice their members from the main store', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ isAccountOnly: true })
  await page.goto('/franchise/stock/store-groups')
  await expect(page.getByText('No store is selected')).toBeVisible()
  // With no store chosen nothing has been looked up yet, so the page must not claim that there are
  // no groups.
  await expect(page.getByText('No store groups found')).toHaveCount(0)
  // Head office is only suggested here. It counts once Select Store has been pressed, and the new
  // member's account is then opened there.
  await expect(page.getByRole('combobox', { name: 'Store' })).toHaveValue('Mulonga Head Office')
  await press(page, 'Select Store')
  await expect(page.getByText('customers of Mulonga Head Office')).toBeVisible()
  await page.getByRole('row', { name: 'Copperbelt' }).getByRole('button', { name: /^Edit/ }).click()
  await expect(dialog(page)).toContainText('get an account at Mulonga Head Office')
  await choose(dialog(page), 'Store', 'Mulonga Fresh Ndola')
  await press(page, 'Add')
  await expect(rows(dialog(page), 'Ndola')).toHaveCount(1)
  expect(await demo.received('OnlineSalesServer/debtor/mulonga_head', 'POST')).toHaveLength(1)
  await press(page, 'Close')
  await expect(button(page, 'Select Store')).toHaveCount(0)

  // A branch that head office has only looked into invoices nobody.
  await page.goto('/franchise/stores/4103')
  // This login makes Ndola the current store, but it doesn't make it the one that invoices the
  // group members. The page names it and still waits for an explicit choice, with no button to
  // create a group until then.
  await tile(page, 'Login to Store')
  await expect(page).toHaveURL(/userLogin/)
  await page.goto('/franchise/stock/store-groups')
  await expect(page.getByText('Mulonga Fresh Ndola is selected')).toBeVisible()
  await expect(button(page, 'Create Franchise Group')).toHaveCount(0)
  await choose(page, 'Store', 'Mulonga Fresh Ndola')
  await press(page, 'Select Store')
  await expect(page.getByText('customers of Mulonga Fresh Ndola')).toBeVisible()
  // The choice can be changed afterwards, and the customers shown have to follow it while Ndola
  // remains the current store.
  await choose(page, 'Store', 'Mulonga Head Office')
  await press(page, 'Select Store')
  await expect(page.getByText('customers of Mulonga Head Office')).toBeVisible()

  // They follow the main store.
  await page.goto('/franchise/stock')
  await press(page, 'Change main store')
  await choose(dialog(page), 'Main store', 'Mulonga Fresh Kabwata')
  await press(page, 'Set as Main')
  // Waits for the dialog to close, which shows that the new main store was taken, before the next
  // page suggests it.
  await expect(dialog(page)).toHaveCount(0)
  await tile(page, 'Store groups')
  await expect(page.getByRole('combobox', { name: 'Store' })).toHaveValue('Mulonga Fresh Kabwata')
})

test('a store whose answer was lost stands in its group, and is not added twice', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/stock/store-groups?invoicer=mulonga_cairo')
  await page.getByRole('button', { name: /^Edit/ }).first().click()
  const editor = page.getByRole('dialog')
  await choose(editor, 'Store', 'Mulonga Fresh')
  // The text "Mulonga Fresh" fits several stores, so the name of the one that was picked is read
  // back from the field for the checks below.
  const name = await editor.getByRole('combobox', { name: 'Store' }).last().inputValue()
  const isJoining = /Franchise\/Store$/
  // The request is carried out first and its answer thrown away. The store has therefore joined
  // the group while the page sees a failure, unlike with a plain abort, where nothing would have
  // happened.
  await page.route(isJoining, (route) => route.fetch().then(() => route.abort('connectionreset')), { times: 1 })
  await press(page, 'Add')
  await refused(page, 'may have been saved')
  await expect(notices(page)).toHaveCount(0)
  // The row can only come from reading the group again after the failure. The chosen store is
  // cleared along with it, so a second press finds nothing to add and sends no second request.
  await expect(editor.getByRole('row', { name })).toBeVisible()
  await press(page, 'Add')
  await told(page, 'Select a Store to add')
  expect(await demo.received('Franchise/Store', 'POST')).toHaveLength(1)
})

test("a branch customer's half-typed number comes back whole after a dropped page, and no stray key closes it", async ({
  page,
  signIn,
  demo,
}) => {
  // Opens the same customer twice: the reload closes the form, and the draft is offered only when
  // that customer is edited again.
  const edit = async () => {
    await tile(page, 'Kabwata')
    await row(page, 'Chilenje').getByRole('button', { name: 'Edit' }).click()
  }
  await signIn()
  await page.goto('/franchise/customers')
  await edit()
  await page.getByLabel('Country of the number').selectOption('ZW')
  await page.getByLabel('Phone').fill('0772 123 456')
  await page.reload()
  await edit()
  await press(page, 'Go On')
  // Escape must not close the form, as Save is pressed right after it.
  await page.keyboard.press('Escape')
  await press(page, 'Save')
  await told(page, 'Customer saved')
  // The draft has to hold the country as well as the digits. With Zimbabwe chosen, 0772 123 456
  // loses its spaces and its leading 0 and gets +263 in front.
  expect((await demo.received('debtor/mulonga_kabwata', 'POST')).at(-1)!.body).toMatchObject({
    CellNumber: '+263772123456',
  })
})

test('a customer is corrected and moved to another branch', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/customers')
  await tile(page, 'Kabwata')
  await expect(row(page, 'Bread of Life Bakery')).toContainText(/[$R]-?\d+\.\d\d/)
  // The wait begins before the press, as a window that opens at once would otherwise be missed. It
  // is awaited only afterwards.
  const report = page.waitForEvent('popup')
  await press(page, 'Debtors Report')
  const handedOver = new URL((await report).url()).searchParams.get('auth')!
  // The report gets its access as base64 text around JSON. The database in it has to be that of
  // the branch being looked at, not of the store that is signed in.
  expect(JSON.parse(Buffer.from(handedOver, 'base64').toString())).toMatchObject({ storeDB: 'mulonga_kabwata' })
  await page.getByLabel('Search customers...').fill('Chilenje')
  await page.keyboard.press('Enter')
  await told(page, 'Found 1 customer')
  // The branch changes the customer after the list was read.
  const [search] = await demo.received('debtor/franchise')
  // Turns the address of the search into that of the branch's own customers, so the write below
  // reaches the same data without the page hearing of it.
  const inBranch = search!.path.replace(/franchise\/.*/, 'mulonga_kabwata')
  await page.request.post(inBranch, { data: { Id: '1001', note: 'Pays on Fridays' } })
  await row(page, 'Chilenje').getByRole('button', { name: 'Edit' }).click()
  await page.getByLabel('Phone').fill('0966 123 456')
  await page.getByLabel('VAT').fill('1002 476 615')
  // Refuses one save only. The second press has to send the same entries without their being typed
  // again.
  await demo.behave({
    method: 'POST',
    path: 'debtor/mulonga_kabwata',
    status: 409,
    reply: { message: 'In use at a till' },
    times: 1,
  })
  await press(page, 'Save')
  await refused(page, 'In use at a till')
  await press(page, 'Save')
  await told(page, 'Customer saved')
  // As the branch keeps its numbers, which are searched by them.
  const numbers = { CellNumber: '+260966123456', vat: '1002476615' }
  // The note was added after the list was read, so it can be in the saved body only if the
  // customer is read again before the save. Without that the edit would wipe it out.
  const saved = { Id: '1001', note: 'Pays on Fridays', ...numbers }
  expect((await demo.received(inBranch, 'POST')).at(-1)!.body).toMatchObject(saved)
  await row(page, numbers.CellNumber).getByRole('button', { name: 'Transfer' }).click()
  await page.getByRole('combobox', { name: 'Destination Store' }).last().fill('Mulonga')
  // The branch that the customer is in now, Kabwata, isn't offered as its own destination.
  await expect(page.getByRole('option')).toHaveText([/Cairo Road/, /Ndola/, /Head Office/])
  await page.getByRole('option', { name: 'Head Office' }).click()
  await expect(dialog(page)).toContainText('Chilenje Guest House (1001) has an account already')
  // An account there in another currency is no second one.
  await choose(dialog(page), 'Destination Store', 'Ndola')
  await expect(dialog(page)).not.toContainText('has an account already')
  await page.getByRole('dialog').getByRole('button', { name: 'Transfer' }).click()
  await expect(row(page, 'Bread of Life Bakery')).toBeVisible()
  await press(page, 'Back to Stores')
  await tile(page, 'Ndola')
  await expect(row(page, numbers.CellNumber)).toBeVisible()
})

test('funds are moved and their record found; device logins are exported', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/franchise/funds')
  const sides = [
    ['From Store', 'Kabwata'],
    ['From Chart ID', 'Main Safe'],
    ['To Store', 'Ndola'],
    ['To Chart ID', 'Bank Account'],
  ] as const
  // The order matters: each list of accounts depends on the store chosen just before it.
  for (const [label, option] of sides) await choose(page, label, option)
  await page.getByRole('combobox', { name: 'To Chart ID' }).click()
  await page.getByRole('option', { name: /Dollar Safe.* US Dollar . Balance: / }).click()
  await expect(page.getByText('booked in K, also where')).toBeVisible()
  // Another store has accounts of its own.
  for (const store of ['Kabwata', 'Ndola']) await choose(page, 'To Store', store)
  // Going to Kabwata and back to Ndola has to clear the chosen account, and the remark on its
  // currency with it. It must then be chosen again, even though the store is the same as before.
  await expect(page.getByText('booked in K, also where')).toHaveCount(0)
  await choose(page, 'To Chart ID', 'Bank Account')
  // No money moves in the name of somebody who was deleted.
  await page.getByRole('combobox', { name: 'User' }).fill('Zulu')
  await expect(page.getByText('No data available')).toBeVisible()
  await choose(page, 'User', 'Chanda')
  // More than the safe holds, so the page asks before it sends anything, and cancelling leaves the
  // form filled in for the smaller amount.
  await typeOver(page.getByLabel('Amount'), '12505000')
  await press(page, 'Transfer')
  await press(dialog(page, 'Move more than there is?'), 'Cancel')
  await typeOver(page.getByLabel('Amount'), '1250.50')
  // Chosen before the transfer, so that the list of records has a store to be read again for once
  // the money has moved.
  await choose(page, 'Select Store', 'Ndola')

  // The money has moved, but nobody hears of it: the balances tell.
  const balance = page.getByText(/ID: 1101 .* Balance: /).last()
  // Read before the transfer, because the balance is the only sign that the money has moved when
  // the answer is lost.
  const before = await balance.innerText()
  const isMove = /move-money-to-branch/
  await page.route(isMove, (route) => route.fetch().then(() => route.abort('connectionreset')), { times: 1 })
  await press(page, 'Transfer')
  await expect(page.getByText('may have been saved')).toHaveCount(1)
  await expect(balance).not.toHaveText(before)
  await clearNotices(page)
  // Another reason doesn't make it another transfer.
  await page.getByLabel('Reason').fill('Weekend float')
  await press(page, 'Transfer')
  // The amount and the accounts are those of the lost transfer and only the reason is new, so the
  // page has to ask. Choosing Move books it a second time on purpose.
  await press(dialog(page, 'Moved before?'), 'Move')
  await told(page, 'Move successfull!')
  await expect(page.getByLabel('Reason')).toHaveValue('')
  // The records of the store that was chosen for them are read anew.
  await expect(row(page, 'Weekend float')).toContainText('K 1,250.5')
  // The form was emptied by the success, so everything is entered again. 1250.5 has to count as
  // the same amount as the 1250.50 typed before.
  for (const [label, option] of sides) await choose(page, label, option)
  await choose(page, 'User', 'Chanda')
  await typeOver(page.getByLabel('Amount'), '1250.5')
  // Whoever enters it too has words of their own.
  await page.getByLabel('Reason').fill('Float for Saturday')
  await press(page, 'Transfer')
  await expect(dialog(page, 'Moved before?')).toContainText('K 1,250.5 came into Bank Account already: "Weekend float"')
  await press(dialog(page), "Don't Send")
  // As much for another branch is another float.
  await choose(page, 'To Store', 'Cairo')
  await choose(page, 'To Chart ID', 'Bank Account')
  await press(page, 'Transfer')
  await told(page, 'Move successfull!')

  await page.goto('/franchise/reports/device-logins')
  await expect(row(page, 'browser-test-device')).toHaveCount(5)
  await choose(page, 'Status', 'LOGGED_IN')
  // Filling in nothing puts the focus into the field, so that Enter runs the search. An empty
  // device id must not limit the result.
  await page.getByLabel('Device ID').fill('')
  await page.keyboard.press('Enter')
  await expect(page.getByText('3 records')).toBeVisible()
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export' }).click()
  expect((await download).suggestedFilename()).toMatch(/^franchise_device_login_records_.*\.csv$/)
})

test('transfer records are those of the day on which they are asked for', async ({ page, signIn, demo }) => {
  // The clock of the page stands still at the given moment. It is set before signing in, so
  // everything the page works out on loading belongs to the last day of the year.
  await page.clock.setFixedTime('2026-12-31T16:00:00')
  await signIn()
  await page.goto('/franchise/funds')
  await choose(page, 'Select Store', 'Ndola')
  // The day changes with no reload in between. Dates fixed when the page was opened would still
  // ask for 31 December.
  await page.clock.setFixedTime('2027-01-01T08:00:00')
  await page.getByRole('main').getByRole('button', { name: 'Search' }).click()
  await expect(page.getByText('No transfer records found.')).toBeVisible()
  // Exactly one request is allowed, so choosing the store alone doesn't search. Both ends of the
  // range are the new day.
  expect(await demo.received('branch-records')).toMatchObject([{ query: { from: '2027-01-01', to: '2027-01-01' } }])
})

test("one branch's transfers never pass for another's, when the line breaks", async ({ page, signIn, demo }) => {
  const transfer = { id: 1, user: 'Chanda', from_branch: 'Cairo', to_branch: 'Kabwata', amount: 4750 }
  await demo.behave({ path: 'branch-records', reply: [transfer] })
  await signIn()
  await page.goto('/franchise/funds')
  const find = page.getByRole('main').getByRole('button', { name: 'Search' })
  await choose(page, 'Select Store', 'Cairo')
  await find.click()
  const total = page.locator('.tile', { hasText: 'Total Amount' })
  await expect(total).toContainText('K 4,750')
  // Breaks the line only after the figures of Cairo are on the screen, so there is something that
  // could wrongly stay.
  await demo.behave({ path: 'branch-records', breaks: true })
  await choose(page, 'Select Store', 'Ndola')
  await find.click()
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  // A dash and not the old K 4,750, which would now stand under Ndola's name.
  await expect(total).toContainText('–')
})

test('money moves on the safes page only after an employee has logged in', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/FranchiseSelectStore')
  await press(page, 'Move Money Between Franchises')
  for (const [label, account] of [
    ['Sending Account', 'Main Safe'],
    ['Receiving Account', 'Petty Cash'],
  ] as const) {
    // Typing the first four letters narrows the list, and the full name then picks the account
    // from what is left.
    await page.getByRole('combobox', { name: label }).last().fill(account.slice(0, 4))
    await page.getByRole('option', { name: account }).click()
  }
  await typeOver(page.getByLabel('Amount'), '300')
  await page.getByLabel('Movement Reason').fill('Change for the tills')
  // The form is complete by now, so the login is all that holds the button back.
  await expect(page.getByRole('button', { name: 'Process' })).toBeDisabled()
  await press(page, 'Employee Login')
  await page.getByPlaceholder('Password').fill('1234')
  await page.keyboard.press('Enter')
  // Logging in must not empty the form. The transfer then goes out under the employee's name, and
  // the amount as the text that was typed.
  await expect(page.getByLabel('Movement Reason')).toHaveValue('Change for the tills')
  await press(page, 'Process')
  await told(page, 'Movement Successful')
  expect(await demo.received('move-money-to-branch')).toMatchObject([
    { body: { from: 'Main Safe', amount: '300', user: 'Chanda' } },
  ])

  // Here the form of a new safe stays open for the next one.
  await press(page, 'Create Safe Account')
  await page.getByLabel('Safe Name').fill('Kiosk')
  await choose(page, 'Type', 'Cash Safe')
  await choose(page, 'Currency', 'Kwacha')
  await press(page, 'Submit')
  // An empty field in a dialog that is still open shows that the safe was taken and that the next
  // one can be entered.
  await expect(page.getByLabel('Safe Name')).toHaveValue('')
  await page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true }).click()
  await expect(row(page, 'Kiosk')).toBeVisible()
})

test('head office without a store works across branches, and chooses one for its safes', async ({ page, signIn }) => {
  await signIn({ isAccountOnly: true })
  await page.goto('/franchise/stores/4102/edit')
  // Saves without a change and without a current store: the branch in the address has to be
  // enough.
  await press(page, 'Save Changes')
  await told(page, 'Store settings updated successfully')
  await page.goto('/franchise/stock/templates')
  await expect(row(page, 'Groceries')).toBeVisible()

  await page.goto('/franchise/funds')
  await choose(page, 'From Store', 'Kabwata')
  await choose(page, 'From Chart ID', 'Dollar Account')
  await choose(page, 'To Store', 'Ndola')
  await choose(page, 'To Chart ID', 'Main Safe')
  await choose(page, 'User', 'Chanda')
  await typeOver(page.getByLabel('Amount'), '100000')
  await press(page, 'Transfer')
  // The account is kept in dollars and the amount is entered in kwacha, so the question shows both
  // currencies.
  await expect(dialog(page, 'Move more than there is?')).toContainText(/Dollar Account holds \$ .* K 100,000 would/)
  await press(page, 'Cancel')

  await page.goto('/FranchiseSelectStore')
  // The first press comes with nothing chosen and has to ask for a store. Only the second, after
  // the choice, opens the safes and stores Kabwata as the current one.
  await press(page, 'Select Store')
  await told(page, 'Please Select a Store')
  await choose(page, 'Select Store', 'Kabwata')
  await press(page, 'Select Store')
  await expect(row(page, 'Main Safe')).toBeVisible()
  expect(await currentStore(page)).toMatchObject({ StoreDB: 'mulonga_kabwata' })
})

test('a dead service shows where the data would stand, and no form opens without its record', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  // Covers the reads behind all the addresses below and has no `times`, so retrying doesn't help
  // either.
  await demo.behave({
    path: /getStoresByCustomer|\/templates|quick-link\/items|debtor\/franchise|device-login\/records/,
    status: 503,
  })
  for (const path of [
    'stores',
    'stores/4102/edit',
    'stock/templates',
    'stock/templates/7/edit',
    'quick-link',
    'customers',
    'reports/device-logins',
  ]) {
    await page.goto(`/franchise/${path}`)
    // Waits for the failure to show before the next line looks for what must not be there, which
    // would pass too early on a page that is still loading. Only one button may offer to try
    // again.
    await expect(page.getByRole('button', { name: /Retry|Try Again/ })).toHaveCount(1)
    // "Nothing found" would be a false answer when nothing could be read, and a form with Save
    // Changes could overwrite a record that was never loaded.
    await expect(page.getByRole('main')).not.toContainText(/No \w+ (found|yet)|Save Changes/)
    await clearNotices(page)
  }
})

test('head office reads reports by the role of its account, before any store is chosen', async ({ page, demo }) => {
  // A buyer may see sales reports, not the reports dashboard.
  await page.goto('/')
  // Logs in through the form itself instead of `signIn`, because the rights of this one account
  // are what the test is about.
  await typeInto(page, 'Username', 'mwape@mulonga.example')
  await typeInto(page, 'Password', 'demo')
  await press(page, 'Login')
  await press(page, 'Franchise Management')
  await press(page, 'Open menu')
  await page.keyboard.press('Escape')
  // The closed menu stays in the page and is only moved out of sight, so the test asks for its
  // position and not for its absence.
  await expect(page.getByRole('navigation', { name: 'Menu' })).not.toBeInViewport()
  await press(page, 'Open menu')
  await press(page, /Device Login Records/)
  await told(page, 'lacks the permission "Reports Dashboard"')

  // The rights change without a new login. The same press now has to go through, so they are read
  // again and not kept from the first refusal.
  await demo.behave({ path: 'get-signed-in', reply: [{ name: 'Reports Dashboard' }] })
  await press(page, /Device Login Records/)
  await expect(page).toHaveURL(/device-logins/)

  // Nobody has to sign the account in again to choose a store.
  await press(page, /Main App/)
  // Leads from the franchise pages to the choice of a store with the account still signed in.
  await press(page, 'Yes')
  await told(page, 'Please Select a Store')
  await expect(page.getByText('Choose a store to continue')).toBeVisible()
})
