/*
 * Drives the price list and the mass update screen against a demo service, and checks both what
 * the screens show and what the requests carry. Tests set special answers with `demo.behave`
 * before the step that needs them, and read the requests back with `demo.received`. Expected
 * prices for typed costs and markups follow one sum: the cost plus its markup, plus 16 percent.
 * Edits gather as pending changes until "Update Prices" sends them, so a test that counts them
 * checks what the next request may hold.
 */
import { inDesktopShell, inPhone, linkToOtherStore } from '../hosts.ts'
import { expectPrice, field, find } from '../areaSteps/prices.ts'
import { choose, clearNotices, dialog, expectMarked, press, rows, scan, told, type, typeOver } from '../steps.ts'
import { leavesUnasked, staysWhenAsked, stock } from '../areaSteps/stock.ts'
import { expect, test } from '../test.ts'
import { cellsOf, uploadCells } from '../workbooks.ts'

/**
 * The sums in these tests add 16 percent to the net price, so they hold only for items with this
 * tax label.
 */
const taxed = stock.filter(({ TaxLabels, archived }) => TaxLabels === 'A' && !archived)

test('the last price goes out, although its item was still looked up when "Update Prices" was pressed', async ({
  page,
  signIn,
  demo,
}) => {
  const item = stock.filter(({ PLU }) => PLU.length === 13).at(-1)!
  // Two different prices tell the two updates apart in the requests.
  const [price, next] = [item.SellingIncl + 1, item.SellingIncl + 2]
  await signIn()
  await page.goto('/mass-price-edit')
  await expect(rows(page).first()).toBeVisible()
  // Set only after the first rows are there, so that the delay holds up the lookup of the scanned
  // item and not the opening of the screen. The price is then typed without waiting for the row.
  await demo.behave({ path: 'stock/mulonga_cairo/browse', delay: 2000 })
  await scan(page, item.PLU)
  await type(page, String(price))
  await press(page, 'Update Prices')
  await told(page, 'Prices Updated')
  // A search by name brings nothing to be sent, and stops nothing.
  await typeOver(field(page, 'Price'), String(next))
  await typeOver(page.getByPlaceholder('Search PLU or Description'), 'coffee')
  await page.keyboard.press('Enter')
  await press(page, 'Update Prices')
  // The toast of the first update may still be showing, so the second is awaited by its request.
  // The list has to match in length as well: a request caused by the search for "coffee" would
  // fail it.
  await expect
    .poll(() => demo.received('mass-price/mulonga_cairo/apply-chunk'))
    .toMatchObject([price, next].map((newPrice) => ({ body: { changes: [{ plu: item.PLU, newPrice }] } })))
})

test('prices are changed across pages and searches, and a refused row is retried @worker', async ({
  page,
  signIn,
  demo,
}) => {
  const [first, second] = [taxed[0]!, taxed[1]!]
  await signIn()
  await page.goto('/mass-price-edit')
  await press(page, 'Load More Items')
  await expect(page.getByText('400 visible items')).toBeVisible()
  // Nothing has been typed yet, so the press must end in a message and leave no pending change
  // behind.
  await press(page, 'Update Prices')
  await told(page, 'No Items updated')

  await find(page, first.PLU)
  // Cost 100 with a markup of 50 percent makes 150 before tax. The profit of 50 is 33.33 percent
  // of that, and 16 percent on top gives the price of 174.
  await typeOver(field(page, 'Cost'), '100')
  await typeOver(field(page, 'Markup'), '50')
  await expect(field(page, 'GP')).toHaveValue('33.33')
  await field(page, 'GP').click()
  // A GP of 100 percent on a cost above zero has no finite price. The row says so and keeps the
  // 174 it had.
  await type(page, '100')
  await expect(rows(page).getByRole('alert')).toHaveText('At most 99.99')
  await expect(field(page, 'Price')).toHaveValue('174')
  // 100 / (1 - 0.4) is 166.67, and with 16 percent 193.33, the price that is expected after the
  // failed update and in the stock at the end.
  await typeOver(field(page, 'GP'), '40')

  // An item that costs nothing is all profit, which is no reason to refuse its row.
  await find(page, second.PLU)
  // The limit of 99.99 is for a GP that is typed. Here it is worked out from cost 0 and price 55,
  // and 100 is the right result.
  await typeOver(field(page, 'Cost'), '0')
  await typeOver(field(page, 'Price'), '55')
  await expect(field(page, 'GP')).toHaveValue('100')
  await page.getByPlaceholder('Search PLU or Description').press('Enter')
  await expect(field(page, 'Price')).toBeFocused()
  await press(page, 'Estimate Scope')
  await expect(page.getByText('Estimated rows in scope: 1')).toBeVisible()

  // A change of mode with changes pending asks first. Declining has to leave both the mode and the
  // two changes as they were.
  await choose(page, 'Mode', 'Legacy')
  await press(page, 'Keep Editing')
  await expect(page.getByRole('combobox', { name: 'Mode' })).toHaveValue(/^Optimized/)
  await expect(page.getByText('2 pending changes')).toBeVisible()

  // One of two rows is refused, and only once: the retry no longer meets this reply, so the demo
  // service handles it as usual.
  const failed = [{ plu: first.PLU, reason: 'Locked by a till' }]
  await demo.behave({ path: 'apply-chunk', reply: { applied: 1, failed }, times: 1 })
  await press(page, 'Update Prices')
  await told(page, 'Applied 1/2. Some rows failed.')
  await expect(rows(page)).not.toContainText('Old:')
  // The search still shows the second item. The refused one is reached by the button that bears
  // its PLU, and its typed price must have survived the failure.
  await press(page, first.PLU)
  await expect(field(page, 'Price')).toHaveValue('193.33')
  await press(page, 'Retry Failed Rows')
  await told(page, 'Failed rows were applied successfully.')
  await expect(page.getByText('0 pending changes')).toBeVisible()
  await expectPrice(page, first.PLU, 193.33)
})

for (const mode of ['Optimized', 'Legacy'])
  test(`typed prices outlive their page (${mode})`, async ({ page, signIn }) => {
    // The item whose description sorts last, so that it doesn't stand on the first page of the
    // list and has to be brought back by its change alone.
    const last = taxed.toSorted((one, other) => other.Description.localeCompare(one.Description))[0]!
    await signIn()
    await page.goto('/mass-price-edit')
    await choose(page, 'Mode', mode)
    await expect(page.getByText(`${mode} mode:`)).toBeVisible()
    await expect(field(page, 'Price')).toBeVisible()
    await page.getByPlaceholder('Search PLU or Description').fill(last.PLU)
    await expect(rows(page)).toHaveCount(1)
    await typeOver(field(page, 'Cost'), '100')
    await typeOver(field(page, 'Markup'), '50')
    await page.reload()
    await press(dialog(page, 'Go on with these changes?'), 'Go On')
    await expect(rows(page).first()).toContainText(last.PLU)
    // After the reload the search is gone. The list holds its first 200 items and the changed one
    // from beyond them, which makes 201 and puts that one on top.
    await expect(page.getByText('201 visible items')).toBeVisible()
    await expect(field(page, 'Price')).toHaveValue('174')
    await press(page, 'Update Prices')
    await told(page, 'Prices Updated')
    // Sent changes must not be offered again: no question is answered after this reload, and the
    // count has to be 0.
    await page.reload()
    await expect(page.getByText('0 pending changes')).toBeVisible()
    await expectPrice(page, last.PLU, 174)
  })

for (const mode of ['Optimized', 'Legacy'])
  test(`a mistyped price is asked about, and taken back once it was sent (${mode}) @worker`, async ({
    page,
    signIn,
  }) => {
    const { PLU, InclCost, SellingIncl } = taxed[0]!
    await signIn()
    await page.goto('/mass-price-edit')
    await choose(page, 'Mode', mode)
    await expect(page.getByText(`${mode} mode:`)).toBeVisible()
    await expect(field(page, 'Price')).toBeVisible()
    await page.getByPlaceholder('Search PLU or Description').fill(PLU)
    await expect(rows(page)).toHaveCount(1)
    // A hundredfold cost lies far above the selling price, which brings up the question. "Back"
    // sends nothing, and typing the old cost again takes the change away before the prices are
    // tried.
    await typeOver(field(page, 'Cost'), String(InclCost * 100))
    await press(page, 'Update Prices')
    await expect(dialog(page, 'Is this cost right?')).toContainText(`and sells for K ${SellingIncl}`)
    await press(page, 'Back')
    await typeOver(field(page, 'Cost'), String(InclCost))
    // With a price of 25, the first round sends 250 and is asked about it. The second returns to
    // 25, which is as large a step downwards, but goes out without a question because it restores
    // what stood there before.
    for (const price of [SellingIncl * 10, SellingIncl]) {
      await typeOver(field(page, 'Price'), String(price))
      await press(page, 'Update Prices')
      if (price !== SellingIncl) {
        await expect(dialog(page, 'Is this price right?')).toContainText(`in place of K ${SellingIncl}`)
        await press(page, 'Update All the Same')
      }
      await told(page, 'Prices Updated')
      // A toast left from the first round would satisfy the wait of the second before its update
      // was done.
      await clearNotices(page)
    }
    await expectPrice(page, PLU, SellingIncl)
  })

test('prices and markups that are typed go out with a cost that has changed meanwhile, and a typed cost with the price', async ({
  page,
  signIn,
  demo,
}) => {
  const [delivered, repriced, dearer] = [taxed[0]!, taxed[1]!, taxed[2]!]
  // Each item is changed in a field that its test step doesn't type: the cost under a typed price,
  // the price under a typed cost, and the cost under a typed markup. A request built from the
  // figures first shown would carry the old value.
  const now = [
    { ...delivered, InclCost: 61.25 },
    { ...repriced, SellingIncl: 900 },
    { ...dearer, InclCost: 61.25 },
  ]
  for (const item of now) await demo.behave({ path: `stock/mulonga_cairo/${item.PLU}`, reply: item, delay: 1000 })
  await signIn()
  await page.goto('/mass-price-edit')
  await find(page, delivered.PLU)
  await typeOver(field(page, 'Price'), '777')
  await find(page, repriced.PLU)
  await typeOver(field(page, 'Cost'), '55')
  await find(page, dearer.PLU)
  await typeOver(field(page, 'Markup'), '20')
  await press(page, 'Update Prices')
  // The typed markup of 20 percent applies to the new cost: 61.25 × 1.2 is 73.50, and with 16
  // percent 85.26. The price therefore differs from the one that was seen while typing, and is
  // asked about.
  await expect(dialog(page, 'Changed by somebody else meanwhile')).toContainText(
    `${dearer.Description}: K 85.26 in place of`,
  )
  await press(page, 'Update All the Same')
  await told(page, 'Prices Updated')
  const [sent] = await demo.received('apply-chunk')
  expect(sent!.body).toMatchObject({
    changes: [
      { plu: delivered.PLU, newCost: 61.25, newPrice: 777 },
      { plu: repriced.PLU, newCost: 55, newPrice: 900 },
      { plu: dearer.PLU, newCost: 61.25, newPrice: 85.26 },
    ],
  })
})

test('the exported list comes back with new prices', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/mass-price-edit')
  // Waiting starts before the press, since a download that begins at once would otherwise be
  // missed.
  const download = page.waitForEvent('download')
  await press(page, 'Export List')
  const cells = await cellsOf(await download)
  // The header is skipped. `first` and `second` are the rows of `cells` themselves, so writing to
  // their fifth cell changes the sheet that is uploaded below.
  const [, first, second] = cells as [(typeof cells)[0], (typeof cells)[0], (typeof cells)[0]]
  const [old, slip] = [first[4], Number(second[4]) * 10]
  first[4] = 321.5
  second[4] = slip

  // The last search hides nothing of what was uploaded.
  await scan(page, taxed[0]!.PLU)
  await expect(page.getByText('1 visible items')).toBeVisible()
  await uploadCells(page, 'Upload List', cells)
  await expect(page.getByText('2 pending changes')).toBeVisible()
  // The sheet's header is no item, hence one less than its rows.
  await expect(page.getByText(`${cells.length - 1} visible items`)).toBeVisible()
  // A slip stands on top when the list is sorted by what changes.
  await page.getByRole('columnheader', { name: 'Change' }).click()
  // The second click turns the order round, so that the largest change comes first.
  await page.getByRole('columnheader', { name: 'Change' }).click()
  await expect(rows(page).first()).toContainText(String(second[0]))
  // A tenth of the slip is the old price again, so this change disappears: two pending become one,
  // and the request further down holds only the first item.
  await typeOver(field(page, 'Price'), String(slip / 10))
  await expect(page.getByText('1 pending changes')).toBeVisible()
  await expect(rows(page, String(first[0]))).toContainText(`Old: K ${old}`)
  await press(page, 'Update Prices')
  await told(page, 'Prices Updated')
  const [sent] = await demo.received('apply-chunk')
  expect(sent!.body).toMatchObject({ changes: [{ plu: first[0], newPrice: 321.5, oldPrice: old }] })
  await expectPrice(page, String(first[0]), 321.5)
})

test('what an uploaded list changes stands first, also a price that has changed since the export', async ({
  page,
  signIn,
}) => {
  const items = taxed.slice(0, 60)
  const [repriced, outdated] = [items[20]!, items[40]!]
  const changes = new Map([
    [repriced, 2],
    [outdated, -5],
  ])
  // The other 58 rows carry the price they already have. They are read, but make no pending
  // change, so 60 rows count as 2.
  const prices = items.map((item) => [item.PLU, item.InclCost, item.SellingIncl + (changes.get(item) ?? 0)])
  await signIn()
  await page.goto('/mass-price-edit')
  await uploadCells(page, 'Upload List', [['PLU', 'Cost Excl', 'Selling Incl'], ...prices])
  await expect(page.getByText('2 pending changes')).toBeVisible()
  // The item at -5 comes before the one at +2, although it stands later in the sheet. A falling
  // order that kept the sign would put them the other way round.
  await expect(rows(page).first()).toContainText(`Old: K ${outdated.SellingIncl}`)
  await expect(rows(page).nth(1)).toContainText(`Old: K ${repriced.SellingIncl}`)
})

test('an uploaded list types its costs too, says so, and is there again after its page was cut off', async ({
  page,
  signIn,
  demo,
}) => {
  const items = taxed.slice(0, 60)
  const [first, second, emptied] = items as [(typeof taxed)[0], (typeof taxed)[0], (typeof taxed)[0]]
  await signIn()
  await page.goto('/mass-price-edit')
  // Three kinds of cost are mixed: one is raised by 1, one is 0, and the others are unchanged.
  // Each price rises by 1, so all 60 rows are changes.
  await uploadCells(page, 'Upload List', [
    ['PLU', 'Cost Excl', 'Selling Incl'],
    ...items.map((item) => [
      item.PLU,
      item === emptied ? 0 : item === first ? item.InclCost + 1 : item.InclCost,
      item.SellingIncl + 1,
    ]),
  ])
  // The cost of 0 isn't counted as another cost. The request at the end shows that this item keeps
  // its old cost and takes only the new price.
  await told(page, '60 rows read, 1 with another cost.')
  await expect(page.getByText('60 pending changes')).toBeVisible()
  await expect(rows(page, first.PLU)).toContainText(`Old Cost: K ${first.InclCost}`)
  // These two prices are typed over uploaded ones, just before the reload. What is restored must
  // hold the later figure: the old price plus 2, not plus 1.
  for (const item of [first, second])
    await typeOver(page.getByLabel(`Price of ${item.Description}`, { exact: true }), String(item.SellingIncl + 2))
  await page.reload()
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  await expect(page.getByText('60 pending changes')).toBeVisible()
  await press(page, 'Update Prices')
  await told(page, 'Prices Updated')
  await expect(page.getByText('0 pending changes')).toBeVisible()
  const [sent] = await demo.received('apply-chunk')
  const { changes } = sent!.body as { changes: object[] }
  expect(changes).toHaveLength(60)
  // Looks for the row anywhere among the 60, so the order in which they are sent doesn't matter.
  // The uploaded cost and the price typed afterwards have to arrive together.
  expect(changes).toContainEqual(
    expect.objectContaining({ plu: first.PLU, newCost: first.InclCost + 1, newPrice: first.SellingIncl + 2 }),
  )
  expect(changes).toContainEqual(
    expect.objectContaining({ plu: emptied.PLU, newCost: emptied.InclCost, newPrice: emptied.SellingIncl + 1 }),
  )
})

test('a list of new prices alone leaves the costs as they are', async ({ page, signIn, demo }) => {
  const [item, other] = [taxed[0]!, taxed[1]!]
  await signIn()
  await page.goto('/mass-price-edit')
  // One usable row, one without a price and one with an unknown PLU. The last two are reported by
  // their PLU and left out, while the first still goes through.
  await uploadCells(page, 'Upload List', [
    ['PLU', 'Selling Incl'],
    [item.PLU, item.SellingIncl + 1],
    [other.PLU, null],
    ['UNKNOWN', 12],
  ])
  const checked = dialog(page, 'Please check the list')
  await expect(checked).toContainText('not in the stock list: UNKNOWN')
  await expect(checked).toContainText(`price of 0 or more: ${other.PLU}`)
  await press(page, 'Close')
  await press(page, 'Update Prices')
  await told(page, 'Prices Updated')
  const [sent] = await demo.received('apply-chunk')
  // Without a cost column the item's present cost is sent along. The list of changes has to have
  // exactly this one entry.
  expect(sent!.body).toMatchObject({
    changes: [{ plu: item.PLU, newCost: item.InclCost, newPrice: item.SellingIncl + 1 }],
  })
})

test('two lists that colleagues have filled are updated together, and a corrected one takes back what was wrong', async ({
  page,
  signIn,
  demo,
}) => {
  const [bread, milk] = [taxed[0]!, taxed[1]!]
  // Both items are in each sheet, as each colleague fills in a copy of the whole list. A price
  // that only one of them changed therefore meets the old price in the other's copy.
  const listWith = (breadPrice: number, milkPrice: number) => [
    ['PLU', 'Cost Excl', 'Selling Incl'],
    [bread.PLU, bread.InclCost, breadPrice],
    [milk.PLU, milk.InclCost, milkPrice],
  ]
  await signIn()
  await page.goto('/mass-price-edit')
  await uploadCells(page, 'Upload List', listWith(bread.SellingIncl + 1, milk.SellingIncl))
  await expect(page.getByText('1 pending changes')).toBeVisible()
  // This copy has the old price for bread. Taken literally it would undo the first upload, so the
  // screen asks, and "Keep Them" leaves one change for each item.
  await uploadCells(page, 'Upload List', listWith(bread.SellingIncl, milk.SellingIncl + 1))
  await expect(dialog(page, 'Keep 1 earlier change?')).toContainText(bread.Description)
  await press(page, 'Keep Them')
  await expect(page.getByText('2 pending changes')).toBeVisible()

  await uploadCells(page, 'Upload List', listWith(bread.SellingIncl, milk.SellingIncl + 2))
  // The opposite answer: bread falls back to its old price and drops out, and milk goes from +1 to
  // +2. One change is left, and the request must not mention bread.
  await press(page, 'Only the New List')
  await expect(page.getByText('1 pending changes')).toBeVisible()
  await press(page, 'Update Prices')
  await told(page, 'Prices Updated')
  const [sent] = await demo.received('apply-chunk')
  expect(sent!.body).toMatchObject({ changes: [{ plu: milk.PLU, newPrice: milk.SellingIncl + 2 }] })
})

test('a scan leads to the price, also after a markup was typed', async ({ page, signIn }) => {
  const [first, second] = [taxed.at(-1)!, taxed.at(-2)!]
  await signIn()
  await page.goto('/mass-price-edit')
  await expect(field(page, 'Price')).toBeVisible()
  await scan(page, first.PLU)
  await expect(page.getByLabel(`Price of ${first.Description}`, { exact: true })).toBeFocused()
  await typeOver(field(page, 'Markup'), '30')
  // The focus is still in the markup field when these keys arrive. They have to be taken as a scan
  // and not as a markup, and the focus has to move to the price of the second item.
  await scan(page, second.PLU)
  await expect(page.getByLabel(`Price of ${second.Description}`, { exact: true })).toBeFocused()
  await type(page, '900\n')

  // What was typed on the way is there to be looked at, though the service lists it on a later page.
  await press(page, 'Clear Search')
  // One change is the markup of the first item, the other the price of 900 for the second.
  await expect(page.getByText('2 pending changes')).toBeVisible()
  await press(page, 'Change')
  await press(page, 'Change')
  for (const place of [0, 1]) await expect(rows(page).nth(place)).toContainText('Old:')
})

test('an emptied price stays, and a price of 0 is asked about', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/mass-price-edit')
  const old = await field(page, 'Price').inputValue()
  await field(page, 'Price').click()
  // Empties the field and leaves it. An empty price is no price: the old one returns and nothing
  // becomes pending, whereas the 0 typed further down is a change.
  for (const key of ['Delete', 'Tab']) await page.keyboard.press(key)
  await expect(field(page, 'Price')).toHaveValue(old)
  await expect(page.getByText('0 pending changes')).toBeVisible()
  await typeOver(field(page, 'Price'), '0')
  await press(page, 'Update Prices')
  await expect(dialog(page, 'Sell for nothing?')).toBeVisible()
  // Going back sends nothing and keeps the change, so the same question can be answered the other
  // way below.
  await press(page, 'Back')
  expect(await demo.received('apply-chunk')).toEqual([])
  await expect(page.getByText('1 pending changes')).toBeVisible()
  await press(page, 'Update Prices')
  await press(page, 'Update All the Same')
  await told(page, 'Prices Updated')
})

test('a markup that is typed while the cost is refused waits for it, also after a reload', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/mass-price-edit')
  await find(page, taxed[0]!.PLU)
  // Three decimals are refused as a cost. The markup that follows has no valid cost to work on and
  // must be remembered until there is one.
  await typeOver(field(page, 'Cost'), '18.345')
  await typeOver(field(page, 'Markup'), '30')
  await page.reload()
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  await expect(field(page, 'Cost')).toHaveValue('18.345')
  await press(page, 'Update Prices')
  // The update is held up, and the focus goes to the refused cost, so that typing can go on there
  // at once.
  await expect(field(page, 'Cost')).toBeFocused()
  await type(page, '18.35')
  // 18.35 × 1.3 is 23.855, and with 16 percent 27.67. The markup isn't typed again, so it must
  // have come through the reload together with the refused cost.
  await expect(field(page, 'Price')).toHaveValue('27.67')
  await expect(field(page, 'Markup')).toHaveValue('30')
})

test('a list that takes the place of typed prices asks first', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/mass-price-edit')
  await choose(page, 'Mode', 'Legacy')
  await typeOver(field(page, 'Price'), '777')
  // A change that a search hides goes out all the same, so it is counted.
  const search = page.getByPlaceholder('Search PLU or Description')
  await search.fill('no such item')
  await expect(page.getByText('0 visible items')).toBeVisible()
  await expect(page.getByText('1 pending changes')).toBeVisible()
  await search.fill('')
  const list = [
    ['PLU', 'Cost Excl', 'Selling Incl'],
    [taxed[0]!.PLU, 2, 5],
  ]
  await uploadCells(page, 'Upload List', list)
  await press(page, 'Keep Editing')
  await expect(field(page, 'Price')).toHaveValue('777')
  // The question comes before the file is sent to be read, so declining leaves no request at all.
  expect(await demo.received('readMassPriceEditFile')).toEqual([])
  await uploadCells(page, 'Upload List', list)
  // The screen and the question both have a button of this name, and `press` takes the last one,
  // which is the question's.
  await press(page, 'Upload List')
  await expect(field(page, 'Price')).toHaveValue('5')
})

test('a long list stops when nobody waits for it any more, goes on from there, and all of it reaches one store', async ({
  page,
  signIn,
  demo,
}) => {
  const shell = await inDesktopShell(page, { 'deepLinkAPI.onDeepLinkSession': null })
  await signIn()
  await page.goto('/#/mass-price-edit')
  // 1200 rows go out in chunks of 500, 500 and 200. The tests below count on this division.
  const prices = stock.slice(0, 1200).map(({ PLU }) => [PLU, 2, 777])
  await uploadCells(page, 'Upload List', [['PLU', 'Cost Excl', 'Selling Incl'], ...prices])
  await expect(page.getByText('1200 pending changes')).toBeVisible()

  const progress = page.getByRole('region', { name: 'Chunk Progress' })
  const sent = async () => (await demo.received('apply-chunk')).length
  // One answer takes a minute and another 300 ms, each once. So one chunk is done, one hangs, and
  // the third has not been sent when the waiting is stopped.
  await demo.behave({ path: 'apply-chunk', delay: 60_000, times: 1 })
  await demo.behave({ path: 'apply-chunk', delay: 300, times: 1 })
  await press(page, 'Update Prices')
  await press(page, 'Update All the Same')
  await expect(progress).toContainText('Chunk Progress 1 / 3')
  await expect.poll(sent).toBe(2)
  await page.keyboard.press('Escape')
  await press(page, 'Stop Waiting')
  // The three sums add up to 1200. The hanging chunk is listed apart, because its request has left
  // and nobody knows whether it was carried out.
  await expect(progress).toContainText(/Rows Applied: 500 \/ 1200\s*May Have Been Applied: 500\s*Not Applied: 200/)
  await expect(page.getByText('may have been saved')).toBeVisible()

  // Slow answers leave time for the link to the other store to arrive while the rest is still
  // being sent.
  await demo.behave({ path: 'apply-chunk', delay: 1000 })
  await press(page, 'Continue')
  await expect.poll(sent).toBe(3)
  // The link comes in the middle of the update. The remaining chunks must still go to the store in
  // which the prices were typed, and the screen changes only after that.
  await shell.tell('deepLinkAPI.onDeepLinkSession', linkToOtherStore)
  await told(page, 'Prices Updated')
  await expect(page).toHaveURL(/#\/stock$/)
  const stores = (await demo.received('apply-chunk')).map(({ path }) => /mulonga_\w+/.exec(path)?.[0])
  // Four requests for three chunks: the first, the one that hung, the same one again after
  // "Continue", and the last.
  expect(stores).toEqual(Array(4).fill('mulonga_cairo'))
})

test('a dead service is said, rows hold still, and a foreign price keeps its currency', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await demo.behave({ path: '/browse', status: 503, times: 1 })
  await page.goto('/mass-price-edit')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(page.getByText('No stock items found')).toHaveCount(0)

  const items = [
    { PLU: 'B', Description: 'Whisky', InclCost: 5, SellingIncl: 10, currency: 2 },
    { PLU: 'C', Description: 'Soap', InclCost: 5, SellingIncl: 12 },
  ]
  // Soap comes first in the reply, so Whisky reaches the top only by sorting on the price, 10
  // before 12.
  await demo.behave({ path: '/browse', reply: { items: items.toReversed(), hasMore: false } })
  await press(page, 'Retry')
  await press(page, 'Selling incl')
  await expect(rows(page).first()).toContainText('Sells in $')
  // 30 is more than Soap's 12, yet the row has to stay first: an edit must not move the row away
  // under the keyboard.
  await typeOver(field(page, 'Price'), '30')
  await expect(rows(page).first()).toContainText(/WHISKY.*Old: \$ 10\s*Diff: \$ 20/s)
})

test('one category is updated, and the filled recipe template uploads', async ({ page, signIn, demo }) => {
  const item = stock.find(({ Department, archived }) => Department === 'Groceries' && !archived)!
  const other = stock.find(({ Department, archived }) => Department !== 'Groceries' && !archived)!
  await signIn()
  await page.goto('/MassStockUpdate')
  await choose(page, 'Main Category', /^Groceries$/i)
  await choose(page, 'Select Printer', '2')
  await page.getByRole('tab', { name: 'Price Update' }).click()
  await choose(page, 'Price Change Direction', 'Increase')
  await choose(page, 'Change Type', 'Fixed Value')
  await choose(page, 'Rounding Method', 'Round to nearest 1')
  await choose(page, 'Price Field to Update', 'SellingIncl')
  // The list of the previous choice has to be closed first, since the next one offers an option of
  // the same name.
  await expect(page.getByRole('option')).toHaveCount(0)
  await choose(page, 'Base Price Field', 'SellingIncl')
  await typeOver(page.getByLabel('Change Value'), '5')
  await staysWhenAsked(page)
  await press(page, 'Update Prices')
  await told(page, 'Price update completed!')
  await clearNotices(page)
  await typeOver(page.getByLabel('Change Value'), '6')
  await press(page, 'Update Prices')
  // The same category was changed a moment ago. Another increase comes on top of the first, so it
  // is asked about even though its value is a different one.
  await press(dialog(page, 'Change these prices again?'), 'Update Again')
  await told(page, 'Price update completed!')

  await page.getByRole('tab', { name: 'Cooking Link' }).click()
  await choose(page, 'Select Cooking Link', /./)
  await press(page, 'Update Cooking Link')
  await told(page, 'Cooking link update completed!')

  await page.getByRole('tab', { name: 'Recipe Upload' }).click()
  const download = page.waitForEvent('download')
  await press(page, 'Download Template')
  const template = await cellsOf(await download)
  await expect(page.getByText('Template Download Started')).toHaveCount(0)
  // "made qty" is reported as missing although only its capitals differ: headers have to match
  // exactly.
  await uploadCells(page, 'Upload Recipe File', [['Main PLU', 'made qty']])
  await expect(page.getByText('Missing headers: Made QTY, Ingredient PLU, Ingredient Qty')).toBeVisible()
  await press(page, 'Close')
  await uploadCells(page, 'Upload Recipe File', template)
  await expect(page.getByText('There are no recipes on the first sheet of filled.xlsx')).toBeVisible()
  await press(page, 'Close')
  // After the header comes one complete recipe line, one with an unknown ingredient whose name
  // looks like markup, and one without a main PLU.
  await uploadCells(page, 'Upload Recipe File', [
    ...template,
    [item.PLU, 4, other.PLU, 2],
    [item.PLU, 4, '<b>X</b>', 1],
    [null, null, other.PLU, 1],
  ])
  await press(page, 'Yes, upload it!')
  // The refused lines are listed by ingredient. The tags have to appear as plain text, which they
  // wouldn't if the name were inserted as HTML.
  await expect(page.getByRole('dialog').getByRole('listitem')).toHaveText(['<b>X</b>', other.PLU])
  await press(page, 'OK')

  await page.getByRole('tab', { name: 'Printing' }).click()
  await press(page, 'Update Printer')
  // Index 3 is the fourth update, after two of prices and one of the cooking link. The printer and
  // the category were chosen at the start and must have outlasted the tabs in between.
  await expect
    .poll(async () => (await demo.received('massupdates'))[3]?.body)
    .toMatchObject({ Printer: '2', allItems: false })

  await leavesUnasked(page)
  await page.goto(`/stock-recipes?plu=${item.PLU}`)
  await expect(rows(page).filter({ hasText: other.Description })).toBeVisible()
  // Both increases add up: 12.40 becomes 17 after +5 and 23 after +6. Rounding once at the end
  // gives the same, as 5 and 6 are whole numbers.
  await expectPrice(page, item.PLU, Math.round(item.SellingIncl + 5 + 6))
  await expectPrice(page, other.PLU, other.SellingIncl)
})

test('a category that was only typed changes no items', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/MassStockUpdate')
  await choose(page, 'Main Category', /^Groceries$/i)
  await choose(page, 'Select Printer', '2')
  const category = page.getByRole('combobox', { name: 'Main Category' })
  // Leaves a text in the field that no option has been chosen for. Neither "Bak" nor the Groceries
  // chosen before may be sent.
  await category.fill('Bak')
  await press(page, 'Update Printer')
  await expect(category).toBeFocused()
  expect(await demo.received('massupdates')).toEqual([])
  await category.press('Enter')
  // Tab takes the option that is marked, so the test waits for the mark before pressing it.
  await expectMarked(category, 'Bakery')
  await category.press('Tab')
  await press(page, 'Update Printer')
  await expect.poll(() => demo.received('massupdates')).toMatchObject([{ body: { mainCategory: 'Bakery' } }])
})

test('a phone keeps the recipe template and offers to share it', async ({ page, signIn }) => {
  // The test answers for the device here: the screen gets a place for the written file and can go
  // on to share it.
  const phone = await inPhone(page, { answers: { 'Filesystem.getUri': { uri: 'file:///RecipeTemplate.xlsx' } } })
  await signIn()
  await page.goto('/#/MassStockUpdate?tab=recipes')
  await press(page, 'Download Template')
  await told(page, 'Template ready to share.')
  expect((await phone.calls('Filesystem.writeFile'))[0]!.values[0]).toMatchObject({
    path: 'RecipeTemplate.xlsx',
    data: expect.stringMatching(/^UEs/),
  })
  expect((await phone.calls('Share.share'))[0]!.values[0]).toMatchObject({ text: 'Download the recipe template.' })
})
