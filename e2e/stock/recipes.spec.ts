/*
 * Walks through the recipe and cooking-instruction pages in a browser and checks what they show
 * against what they send. Products come from the shared `stock` list, and `enterGrams` carries an
 * ingredient from item to unit to quantity, wherever such fields are on screen. `demo.behave`
 * prepares the answer to a request and so has to come before the step that causes it;
 * `demo.received` gives back the requests that were made. Rows are counted between steps because
 * the next click or keystroke relies on the list being up to date.
 */
import { choose, dialog, press, rows, scan, told, type, typeOver } from '../steps.ts'
import { leavesUnasked, scanInto, staysWhenAsked, stock } from '../areaSteps/stock.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * Products are found by what they are, not by their place in the list. The `!` merely quiets the
 * type checker: without a match the value is undefined and reading its PLU fails.
 */
const bread = stock.find(({ StockSetting }) => StockSetting.Made)!
const steak = stock.find(({ StockSetting }) => StockSetting.CookingLink)!
/**
 * The PLU must have 13 characters as well, which is also how the scanned items further down are
 * picked.
 */
const extra = stock.find(({ Description, PLU }) => /milk/i.test(Description) && PLU.length === 13)!

/**
 * Enters `extra` by weight and submits it with Enter. It searches the whole page for its fields,
 * so it works in a dialog as well as on the recipe page. It does not wait for the new row; callers
 * check the outcome themselves.
 */
async function enterGrams(page: Page, grams: string) {
  await scanInto(page.getByRole('combobox', { name: 'Item', exact: true }), extra)
  await choose(page, 'Unit Of Measure', 'MilliLitre(ml) / Gram (g)')
  await typeOver(page.getByRole('textbox', { name: 'Qty', exact: true }), grams)
  // The text depends on item, unit and quantity together, so seeing it means that the page has
  // taken in all three before Enter is pressed. For '250' it reads "Takes 0.25 ×" and the
  // description.
  await expect(page.getByText(`Takes ${Number(grams) / 1000} × ${extra.Description}`)).toBeVisible()
  await page.keyboard.press('Enter')
}

test('250 g join a recipe and leave it again', async ({ page, signIn, demo }) => {
  await signIn()
  // The failure is used up by the first load, so Retry gets the normal answer. Until then Add has
  // to be disabled, as the page does not know what the recipe holds.
  await demo.behave({ path: 'stock/recipe', status: 500, times: 1 })
  await page.goto(`/stock-recipes?plu=${bread.PLU}`)
  await expect(page.getByRole('button', { name: 'Add', exact: true })).toBeDisabled()
  await press(page, 'Retry')
  await expect(rows(page)).toHaveCount(3)
  await enterGrams(page, '250')
  await expect(rows(page).last().locator('[data-column=linkQty]')).toHaveText('0.25')
  // `toEqual` compares the whole list: one request, with these fields and no others. 250 g are
  // sent as 250 / 1000 = 0.25, beside the 20 that the recipe makes.
  expect((await demo.received('stock/recipe', 'POST')).map(({ body }) => body)).toEqual([
    { linkedProduct: extra.PLU, MainProductQty: 20, LinkedProductQty: 0.25 },
  ])
  await rows(page).last().getByRole('button', { name: 'Delete' }).click()
  await expect(rows(page)).toHaveCount(3)

  // By now somebody else has the recipe make 24.
  const flour = { linkTo: '1', linkToName: 'Flour', linkQty: 1, linkCost: 9, mainQty: 24 }
  // The next read of the recipe answers 24. The ingredient added after that has to be sent with
  // 24, not with the 20 of the first request.
  await demo.behave({ method: 'GET', path: `recipe/mulonga_cairo/${bread.PLU}`, reply: [flour], times: 1 })
  await enterGrams(page, '100')
  await expect(page.getByLabel('Recipe makes')).toHaveValue('24')
  expect((await demo.received('stock/recipe', 'POST')).at(-1)!.body).toMatchObject({ MainProductQty: 24 })

  // 20 differs from the recipe's 24 and so counts as a change that leaving would lose. Typing 24
  // again takes the change back, and leaving needs no question.
  await typeOver(page.getByLabel('Recipe makes'), '20')
  await staysWhenAsked(page)
  await typeOver(page.getByLabel('Recipe makes'), '24')
  await leavesUnasked(page)
})

test('a recipe whose only ingredient is replaced goes on making what it made', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto(`/stock-recipes?plu=${bread.PLU}`)
  await expect(rows(page)).toHaveCount(3)
  // The first row is deleted each time. Waiting for the new count keeps the next click from
  // hitting a row that is about to go.
  for (const left of [2, 1, 0]) {
    await rows(page).first().getByRole('button', { name: 'Delete' }).click()
    await expect(rows(page)).toHaveCount(left)
  }
  await enterGrams(page, '250')
  await expect(rows(page)).toHaveCount(1)
  // No row is left from which the 20 could be read, yet the new ingredient must still be sent with
  // it.
  expect((await demo.received('stock/recipe', 'POST')).at(-1)!.body).toMatchObject({ MainProductQty: 20 })
})

test('ingredients are scanned one after the other, and each joins the recipe once', async ({ page, signIn, demo }) => {
  // Takes the last two products with 13-character codes. The cast tells TypeScript that both
  // exist, since `slice` promises no length.
  const [cream, salt] = stock.filter(({ PLU }) => PLU.length === 13).slice(-2) as [typeof extra, typeof extra]
  await signIn()
  await page.goto(`/stock-recipes?plu=${bread.PLU}`)
  await expect(rows(page)).toHaveCount(3)
  // This round sets the unit to grams. The scans below never choose a unit, so their 30 and 5
  // become 0.03 and 0.005 only if the unit outlasts an added ingredient. The row is then deleted
  // to start from three again.
  await enterGrams(page, '250')
  await expect(rows(page)).toHaveCount(4)
  await rows(page).last().getByRole('button', { name: 'Delete' }).click()
  await expect(rows(page)).toHaveCount(3)

  const quantity = page.getByRole('textbox', { name: 'Qty', exact: true })
  for (const [item, grams] of [
    [cream, '30'],
    [salt, '5'],
  ] as const) {
    await scan(page, item.PLU)
    await expect(page.getByRole('combobox', { name: 'Item', exact: true })).toHaveValue(item.Description)
    // The grams are typed into whatever has the focus, so the scan must have moved it to the
    // quantity first.
    await expect(quantity).toBeFocused()
    await type(page, grams)
  }
  // Scanning salt has already added cream with its 30 g, so Enter is needed for salt alone: 3 + 2
  // = 5 rows.
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(5)
  // Salt's 5 g are no quantity of the next item.
  await scan(page, cream.PLU)
  await expect(quantity).toHaveValue('')
  // Cream has no quantity this time and cannot be added by the next scan, so the page has to ask
  // instead of dropping it.
  await scan(page, salt.PLU)
  await expect(dialog(page, `${cream.Description} has not been added yet`)).toBeVisible()
  // Arrays must match in length too, so this also shows that the second cream was not sent.
  expect((await demo.received('stock/recipe', 'POST')).map(({ body }) => body)).toMatchObject([
    { linkedProduct: extra.PLU, LinkedProductQty: 0.25 },
    { linkedProduct: cream.PLU, LinkedProductQty: 0.03 },
    { linkedProduct: salt.PLU, LinkedProductQty: 0.005 },
  ])
})

test('a unit chosen for the next scanned ingredient changes none that was added', async ({ page, signIn, demo }) => {
  const [flour, salt] = stock.filter(({ PLU }) => PLU.length === 13).slice(-2) as [typeof extra, typeof extra]
  await signIn()
  await page.goto(`/stock-recipes?plu=${bread.PLU}`)
  await expect(rows(page)).toHaveCount(3)
  await scan(page, flour.PLU)
  await expect(page.getByRole('textbox', { name: 'Qty', exact: true })).toBeFocused()
  // The line break submits the quantity. No unit was chosen, so 4 is sent as it stands.
  await type(page, '4\n')
  await expect(rows(page)).toHaveCount(4)

  // Unit and yield change after flour has joined. The next scan must not send flour again with the
  // new values: flour keeps 4 with 20, while salt gets 5 / 1000 = 0.005 with 24.
  await choose(page, 'Unit Of Measure', 'MilliLitre(ml) / Gram (g)')
  await typeOver(page.getByLabel('Recipe makes'), '24')
  await scan(page, salt.PLU)
  await expect(page.getByRole('combobox', { name: 'Item', exact: true })).toHaveValue(salt.Description)
  await type(page, '5\n')
  await expect(rows(page)).toHaveCount(5)
  expect((await demo.received('stock/recipe', 'POST')).map(({ body }) => body)).toEqual([
    { linkedProduct: flour.PLU, MainProductQty: 20, LinkedProductQty: 4 },
    { linkedProduct: salt.PLU, MainProductQty: 24, LinkedProductQty: 0.005 },
  ])
})

test('what was entered while a recipe was loading stays, and joins it as the screen says', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  // The recipe is held back for nine seconds, which leaves time to choose an item before it
  // arrives.
  await demo.behave({ path: `recipe/mulonga_cairo/${bread.PLU}`, method: 'GET', delay: 9000, times: 1 })
  await page.goto(`/stock-recipes?plu=${bread.PLU}`)
  await scanInto(page.getByRole('combobox', { name: 'Item', exact: true }), extra)
  // Being disabled shows that the recipe is still loading once the item is in. Without this check
  // a quick answer would leave nothing to test.
  await expect(page.getByLabel('Recipe makes')).toBeDisabled()
  await expect(page.getByLabel('Recipe makes')).toHaveValue('20')
  // An item without a quantity is already something to lose, and it must still be chosen after
  // staying.
  await staysWhenAsked(page)
  await expect(page.getByRole('combobox', { name: 'Item', exact: true })).toHaveValue(extra.Description)
})

test('recipes gain an ingredient, lose it, and are deleted, several at a time', async ({ page, signIn, demo }) => {
  // Inside this test the name stands for a locator and hides the imported `dialog` function.
  const dialog = page.getByRole('dialog')
  // A click toggles a checkbox, so this counts on the first rows being unticked when it is called.
  async function tick(count: number) {
    for (let place = 0; place < count; place++) await rows(page).nth(place).getByRole('checkbox').click()
  }
  async function apply(recipes: number) {
    await press(page, `Apply to ${recipes} Recipes`)
    await press(page, 'Continue')
  }
  await signIn()
  await page.goto('/stock-recipes-list')
  await tick(2)
  await press(page, 'Add Ingredient to All')
  // Enter puts the ingredient on the dialog's own list; the recipes change when it is applied. 500
  // g are half a unit and therefore cost half of `InclCost`.
  await enterGrams(page, '500')
  await expect(dialog).toContainText(`Total cost: K ${(extra.InclCost / 2).toFixed(2)}`)
  const item = page.getByRole('combobox', { name: 'Item', exact: true })
  await expect(item).toBeFocused()
  await demo.behave({ path: 'bulk', status: 409, reply: { message: 'Recipes are locked' }, times: 1 })

  // Steak is chosen but not added, so applying has to ask about it. Going back and emptying the
  // field lets the next attempts go without that question.
  await scanInto(item, steak)
  await press(page, 'Apply to 2 Recipes')
  await expect(page.getByText(`${steak.Description}: go on without this ingredient?`)).toBeVisible()
  await press(page, 'Back')
  await item.fill('')

  // The first attempt meets the prepared 409. The second succeeds without entering the ingredient
  // again, so the dialog must keep its list after a refusal.
  await apply(2)
  await expect(dialog.getByText('Recipes are locked')).toBeVisible()
  await apply(2)
  await expect(dialog.getByText('4 ingredients, total cost K')).toHaveCount(2)
  const made = { madeQty: 20, ingredients: [{ MainProductQty: 20, LinkedProductQty: 0.5 }] }
  expect((await demo.received('bulk', 'PUT')).at(-1)!.body).toMatchObject({ mode: 'APPEND', recipes: [made, made] })
  await press(dialog, 'Close')

  // The first two of these three recipes took the ingredient above and the third did not. That is
  // why adding it again is questioned, and why removing it succeeds twice and fails once.
  await tick(3)
  await press(page, 'Add Ingredient to All')
  await enterGrams(page, '50')
  await press(page, 'Apply to 3 Recipes')
  await expect(page.getByText(`has 0.5 × ${extra.Description} already`)).toBeVisible()
  await press(page, 'Go back')
  await press(page, 'Cancel')
  await press(page, 'Remove Ingredient')
  await choose(page, 'Ingredient', extra.Description)
  await apply(3)
  await told(page, 'Remove Ingredient: 2 succeeded, 1 failed')
  await expect(rows(dialog)).toContainText(`Ingredient ${extra.PLU} was not linked`)
  await press(dialog, 'Close')
  await press(page, 'open details')
  await expect(rows(dialog)).toContainText('was not linked')
  await press(dialog, 'Close')

  await tick(1)
  // The name is read before the search empties the list. A ticked recipe stays chosen while it is
  // out of sight, so the confirmation has to name it.
  const name = await rows(page).first().getByRole('cell').nth(2).innerText()
  await page.getByRole('searchbox', { name: 'Search', exact: true }).fill('nothing like it')
  await press(page, 'Delete Recipes')
  await expect(page.getByRole('alertdialog')).toContainText(name)
  await press(page, 'Delete')
  await expect(dialog.getByText('3 ingredient lines removed')).toBeVisible()
})

test('what recipes take is not read where all of it is replaced', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-recipes-list')
  for (const place of [0, 1]) await rows(page).nth(place).getByRole('checkbox').click()
  // With no `times` the failure lasts for the whole test: any attempt to read a recipe's present
  // ingredients would fail.
  await demo.behave({ path: 'stock/recipe/', method: 'GET', status: 500 })
  await press(page, 'Replace Ingredients')
  await typeOver(page.getByLabel('Made Qty'), '12')
  await enterGrams(page, '500')
  await press(page, 'Apply to 2 Recipes')
  await press(page, 'Continue')
  const made = { madeQty: 12, ingredients: [{ MainProductQty: 12, LinkedProductQty: 0.5 }] }
  // Nothing on screen is awaited after Continue, so the request is polled for. The yield is the
  // typed 12, not one read from the recipes.
  await expect
    .poll(() => demo.received('bulk', 'PUT'))
    .toMatchObject([{ body: { mode: 'REPLACE', recipes: [made, made] } }])
})

test('an item gets a priced option, which keeps its price until the product has one', async ({
  page,
  signIn,
  demo,
}) => {
  // A locator is looked up anew at each use, so this one serves every opening of the dialog.
  const price = page.getByLabel('Option Price (Optional)')
  await signIn()
  await page.goto(`/cooking-instructions?plu=${steak.PLU}`)
  await press(page, 'Add Instruction')
  await press(page, 'Replace Current Instructions')
  await page.getByRole('textbox', { name: 'Name' }).fill('Platter')
  await page.keyboard.press('Enter')
  await press(page, 'Add Group')
  await page.getByRole('textbox', { name: 'Name' }).fill('Drinks')
  await page.keyboard.press('Enter')

  await press(page, 'Add option to Drinks')
  await page.getByLabel('Option Name (Required)').fill('Milk')
  // The name is not typed again after this close, yet the option is saved as Milk: an unsaved
  // draft outlives its dialog.
  await press(page, 'Close')
  await press(page, 'Add option to Drinks')
  await page.getByLabel('Show Advanced').click()
  await typeOver(price, '12.5')
  await scanInto(page.getByRole('combobox', { name: 'Link to Item (Optional)' }), extra)
  await press(page, 'Save')
  await expect(page.getByRole('region', { name: 'Drinks' }).getByRole('listitem')).toHaveText(/Milk\s*K 12.5/)

  // This failure holds until a later answer for the same path is prepared. Asking for the
  // product's price must then leave 12.5 alone.
  await demo.behave({ path: extra.PLU, status: 500, reply: { message: 'No prices today' } })
  await press(page, 'Edit Milk')
  await page.getByLabel('Show Advanced').click()
  await page.getByLabel('Use Product Price').click()
  await expect(page.getByRole('dialog').getByText('No prices today')).toBeVisible()
  await expect(price).toHaveValue('12.5')

  // The bad price is out of sight when Save is pressed. Saving has to bring the field back, focus
  // it and keep the text as typed.
  await typeOver(price, '12.5x')
  await page.getByLabel('Hide Advanced').click()
  await press(page, 'Save')
  await expect(price).toBeFocused()
  await expect(price).toHaveValue('12.5x')
  await typeOver(price, '12.5')

  // The product costs 2 in currency 2, but the option is priced in K, so the field must show 52.8
  // and not 2.
  await demo.behave({ path: extra.PLU, reply: { ...extra, SellingIncl: 2, currency: 2 } })
  await page.getByLabel('Use Product Price').click()
  await expect(price).toHaveValue('52.8')
  await press(page, 'Save')
  await expect(page.getByRole('region', { name: 'Drinks' }).getByRole('listitem')).toHaveText(/Milk\s*K 52.8/)
})

test('the price of an option that was not saved joins no other option unseen', async ({ page, signIn }) => {
  const price = page.getByLabel('Option Price (Optional)')
  await signIn()
  await page.goto(`/cooking-instructions?plu=${steak.PLU}`)
  await press(page, 'View Options')
  await press(page, 'Add option to Extras')
  await expect(price).toBeHidden()
  await page.getByLabel('Option Name (Required)').fill('Chips')
  await page.getByLabel('Show Advanced').click()
  await typeOver(price, '18')
  await press(page, 'Close')

  await press(page, 'Add option to Extras')
  await page.getByLabel('Option Name (Required)').fill('No salt')
  // The 18 is left over from the closed draft. The section has to be open without a press on "Show
  // Advanced", or the price would go along with the new option unnoticed.
  await expect(price).toBeVisible()
  await expect(price).toHaveValue('18')
})
