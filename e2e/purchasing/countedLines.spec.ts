/*
 * Counts deliveries by scanning and typing, and checks that the quantities sent or shown are the
 * ones entered. The longer tests draw their steps from a numbered chooser and keep a map from PLU
 * to quantity, which is updated by the same rules the page should follow and compared with the
 * finalised request at the end. The shorter ones scan an item without counting it and go on to
 * another, at a delivery, at the gate and in a return. As typing goes to the focused field, a step
 * waits for the focus before it types.
 */
import { button, dialog, press, rows, scan, scanFromAfar, type, typeOver } from '../steps.ts'
import { chooser } from '../chance.ts'
import { expect, test } from '../test.ts'
import { answer, beginDelivery, field, purchasesIn, receivingOpenings } from '../areaSteps/receiving.ts'

const bought = purchasesIn()
/**
 * The order must be approved and not processed yet. If the demo data has none, the file fails
 * while loading, before a test runs.
 */
const { orderNum, supplier } = bought.orders.rows.find(({ approved, processedDate }) => approved && !processedDate)!
/** More than a page of them. */
const ordered = bought
  .listed(supplier)
  .slice(0, 12)
  .map(({ PLU, Description, InclCost }, place) => ({
    plu: PLU,
    description: Description,
    qty: place + 5,
    cost: InclCost,
  }))

/**
 * Whoever counts a delivery scans, types, looks for an item, leafs and corrects in whatever order it comes. Each run does so
 * in another one, always the same for its number, and keeps a paper beside it.
 */
for (const run of [1, 2, 3, 4])
  test(`what was counted goes out line by line, in whatever order: ${run}`, async ({ page, signIn, demo }) => {
    const oneOf = chooser(run)
    // An item that is never counted goes out with the quantity ordered, so the paper starts with
    // those: 5 for the first line, 6 for the second and so on.
    const paper = new Map(ordered.map(({ plu, qty }) => [plu, { qty, isCounted: false }]))
    const search = page.getByRole('searchbox', { name: 'Search', exact: true })
    const countOf = (description: string) =>
      page.getByRole('textbox', { name: `Quantity Received of ${description}`, exact: true })

    // Set before the page opens, so that it shows the same lines the paper was made from.
    await demo.behave({ path: `getItems/${orderNum}`, reply: ordered })
    await signIn()
    await page.goto(`/stock-receive-items?isGRV=true&isConvert=true&supplier=${supplier}&orderNumber=${orderNum}`)
    await typeOver(field(page, 'Supplier Invoice No.'), 'INV-8')
    for (let act = 0; act < 16; act += 1) {
      // The first four lines stand in both lists, so they come up more often and get counted
      // repeatedly; the full list brings in lines from the next page.
      const { plu, description } = oneOf(oneOf([ordered.slice(0, 4), ordered]))
      const line = paper.get(plu)!
      const count = oneOf([1, 2.5, 12, 40])
      if (oneOf([true, true, false])) {
        await scan(page, plu)
        await expect(countOf(description)).toBeFocused()
        await expect(rows(page), 'the line counted before is gone').toHaveCount(1)
        await type(page, String(count))
        // The first scan replaces the ordered quantity and a later one adds to the count. A line
        // ordered as 5 and scanned with 2.5 stands at 2.5, and after another scan with 12 at 14.5.
        line.qty = count + (line.isCounted ? line.qty : 0)
      } else {
        await typeOver(search, description)
        await typeOver(countOf(description), String(count))
        // Typing over the field sets the count, whatever was there before.
        line.qty = count
      }
      // Marked after the sum above, which has to know whether the line was counted earlier.
      line.isCounted = true
      // These are ways to leave the field. With the empty one the count stays open, and the next
      // act has to keep it.
      const key = oneOf(['', 'Tab', 'Enter', 'ArrowDown', 'a press on the line'])
      if (key.startsWith('a ')) await rows(page, plu).getByText(plu).click()
      else if (key) await page.keyboard.press(key)
      if (oneOf([true, false, false])) await typeOver(search, oneOf(['', description.slice(0, 3)]))
      const next = button(page, 'Next')
      // A disabled button would hold the click up until the test times out, as on the last page or
      // in a narrowed list.
      if (oneOf([true, false, false]) && (await next.isEnabled())) await next.click()
    }
    await press(page, 'Finalize GRV')
    await answer(page, 'Do you want to Print GRV?', 'No')
    const [sent] = await demo.received('CreateGRV')
    const { items } = sent!.body as { items: { PLU: string; qty: number }[] }
    // Compared as lists, so the order of the lines counts too, and so do lines nobody touched.
    expect(items.map(({ PLU, qty }) => [PLU, qty])).toEqual([...paper].map(([plu, { qty }]) => [plu, qty]))
  })

for (const run of [1, 2, 3])
  test(`a delivery without an order goes out line by line, in whatever order: ${run}`, async ({
    page,
    signIn,
    demo,
  }) => {
    const oneOf = chooser(run)
    // Sixteen acts on at most six items are bound to repeat some, which is what the adding and
    // correcting need.
    const brought = bought.listed('S004').slice(0, 6)
    // Nothing was ordered here, so an item is expected in the request only once it has been
    // scanned.
    const paper = new Map<string, number>()
    const quantity = field(page, 'Quantity Received')
    await signIn()
    await beginDelivery(page)
    for (let act = 0; act < 16; act += 1) {
      const { PLU, Description } = oneOf(brought)
      const count = oneOf([1, 2.5, 12, 40])
      // Just an item already on the paper has a row that can be edited.
      const isCorrected = paper.has(PLU) && oneOf([true, false])
      if (isCorrected) {
        // An item that is still open is added first.
        if (await quantity.isVisible()) await page.keyboard.press('Enter')
        await expect(quantity).toBeHidden()
        await rows(page, PLU)
          .getByRole('button', { name: `Edit ${Description}` })
          .click()
      } else await scan(page, PLU)
      await expect(quantity).toBeFocused()
      await type(page, String(count))
      // A scan adds and a correction replaces: 12 and then a scan with 2.5 make 14.5, and a
      // correction to 40 leaves 40.
      paper.set(PLU, count + (isCorrected ? 0 : (paper.get(PLU) ?? 0)))
      // The next scan takes a new line as well.
      if (isCorrected || oneOf([true, false])) await page.keyboard.press('Enter')
    }
    // The last act may have left its item open, and it has to be added before the delivery is
    // finalised.
    if (await quantity.isVisible()) await page.keyboard.press('Enter')
    await typeOver(field(page, 'Supplier Invoice No.'), 'INV-9')
    await press(page, 'Finalize GRV')
    await answer(page, 'Do you want to Print GRV?', 'No')
    const [sent] = await demo.received('CreateGRV')
    const { items } = sent!.body as { items: { PLU: string; qty: number }[] }
    // Compared as maps, so here the order of the lines plays no part.
    expect(new Map(items.map(({ PLU, qty }) => [PLU, qty]))).toEqual(paper)
  })

// Whoever only looks at an item by scanning it leaves the focus in its count, where the next code is typed.
for (const next of [scan, scanFromAfar])
  test(`a ${next.name} counts nothing of the item that was looked at before it`, async ({ page, signIn, demo }) => {
    const [looked, other] = ordered as [(typeof ordered)[0], (typeof ordered)[0]]
    await demo.behave({ path: `getItems/${orderNum}`, reply: ordered })
    await signIn()
    await page.goto(`/stock-receive-items?isGRV=true&isConvert=true&supplier=${supplier}&orderNumber=${orderNum}`)
    const countOf = ({ description }: typeof looked) =>
      page.getByRole('textbox', { name: `Quantity Received of ${description}`, exact: true })
    await expect(countOf(looked)).toBeVisible()
    await scan(page, looked.plu)
    await expect(countOf(looked)).toBeFocused()
    await next(page, other.plu)
    // The focus has to move on from the first item's count, so that the 3 lands with the item just
    // scanned.
    await expect(countOf(other)).toBeFocused()
    await type(page, '3')
    await next(page, looked.plu)
    await expect(countOf(looked)).toBeFocused()
    await type(page, '20')
    await page.keyboard.press('Tab')
    // Looking at the item earlier must leave no trace: the count is exactly 20, without the 5
    // ordered or digits of the other code. Tab leaves the field first, so that its settled value
    // is read.
    await expect(countOf(looked)).toHaveValue('20')
  })

test('a scan at the gate counts nothing of the item that was looked at before it', async ({ page, signIn }) => {
  const { path, store } = receivingOpenings()['view-gate-entry']
  // The closing & keeps a shorter number from matching the start of a longer one, as 1 would match
  // 12.
  const { items } = purchasesIn(store).orders.rows.find(({ gateEntry }) => path.includes(`gateEntryID=${gateEntry}&`))!
  const [looked, other] = items as [(typeof items)[0], (typeof items)[0]]
  const countOf = ({ description }: typeof looked) => field(page, `Recieved Quantity of ${description.toUpperCase()}`)
  // The gate entry belongs to one store, so the sign-in has to be for the same one.
  await signIn({ store })
  await page.goto(path)
  await expect(rows(page, looked.plu)).toHaveCount(1)
  await scan(page, looked.plu)
  await expect(countOf(looked)).toBeFocused()
  await scan(page, other.plu)
  await expect(countOf(other)).toBeFocused()
  await type(page, '3')
  await scan(page, looked.plu)
  await expect(countOf(looked)).toBeFocused()
  await type(page, '20')
  await page.keyboard.press('Tab')
  await expect(countOf(looked)).toHaveValue('20')
})

test('a return still names an item that was opened, and not counted, before the next one was scanned', async ({
  page,
  signIn,
}) => {
  // More than two items are asked for, so the delivery has at least one line besides the two
  // handled here. It must have no returns yet, as these could change what is proposed.
  const delivery = bought.vouchers.rows.findLast((one) => one.processed && !one.returns && one.items.length > 2)!
  const [looked, back] = delivery.items
  await signIn()
  await page.goto(
    `/stock-receive-items?isGRV=true&isRefund=true&supplier=${delivery.supplier}&grvNumber=${delivery.GrvNum}`,
  )
  await rows(page, looked!.PLU).getByRole('button', { name: 'Edit' }).click()
  // The field opens with the full delivered quantity, which goes back unless somebody counts it.
  await expect(field(page, 'Quantity Received')).toHaveValue(String(looked!.qty))
  await expect(field(page, 'Quantity Received')).toBeFocused()
  await scan(page, back!.PLU)
  await expect(page.getByText(`Goes back in place of the ${back!.qty.toLocaleString('en')} listed`)).toBeVisible()
  await type(page, '1\n')
  await expect(field(page, 'Quantity Received')).toBeHidden()
  await press(page, 'Finalize GRV')
  // The question names the item that was merely opened, since its whole quantity would go back
  // unconfirmed. The other one was counted as 1 and is left out.
  await expect(dialog(page, 'Does all of this go back?')).toContainText(looked!.Description)
  await expect(dialog(page)).not.toContainText(back!.Description)
})
