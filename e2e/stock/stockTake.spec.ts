/*
 * Drives the stock take screen through a browser and checks what reaches the service and what
 * stock is on hand afterwards. Counts are typed or scanned, kept across reloads, sent as
 * apply-chunk requests, and closed by chunked/finalize; the negative list and the imported
 * workbook take routes of their own. Failures are staged by demo.behave, by going offline or by
 * intercepting a route, and demo.received gives back the requests for checking. The tests share
 * two stock items, and the order of steps matters: a fault has to be set before the press that
 * should meet it.
 */
import { readFile, utimes, writeFile } from 'node:fs/promises'
import { readSheet } from 'read-excel-file/node'
import writeExcelFile from 'write-excel-file/node'
import { inDesktopShell, linkToOtherStore } from '../hosts.ts'
import { settled } from '../soundness.ts'
import { button, choose, clearNotices, dialog, press, rows, scan, told, type, typeOver } from '../steps.ts'
import { expectOnHand, stock } from '../areaSteps/stock.ts'
import { expectFinalized, finalize, scanAndCount, searchField, startCount } from '../areaSteps/stockTake.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The last two items with 13-character codes, far enough down the list that the first page does
 * not show them. The cast promises two matches: with fewer in the stock data, second would be
 * undefined at run time without a type error.
 */
const [first, second] = stock.filter(({ PLU }) => PLU.length === 13).slice(-2) as [(typeof stock)[0], (typeof stock)[0]]

test('counts outlive pages, searches and a dead service; a refused one is corrected', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/stock-take')
  await press(page, 'Start Stock Take')
  // Nothing is counted yet, so finalizing has to end in a notice and leave the stock take open for
  // the steps below.
  await finalize(page)
  await told(page, 'No counted quantities entered.')

  // Remembered because the request checked at the end must carry this item as its first line.
  const firstListed = (await rows(page).first().locator('[data-column=PLU]').innerText()).trim()
  // Zero is a count, not a blank: it is one of the 3 counted below and is sent with countedQty 0.
  await typeOver(rows(page).first().getByRole('textbox'), '0')
  // The fault lasts for one request, so Load More Items fails and Retry gets through. The 400
  // items then show that the failed page was neither skipped nor loaded twice.
  await demo.behave({ path: 'browse', status: 503, times: 1 })
  await press(page, 'Load More Items')
  await press(page.locator('form'), 'Retry')
  await expect(page.getByText('400 items loaded')).toBeVisible()

  await searchField(page).click()
  // Only a part of this item's code: whatever was scanned, it isn't this one.
  await scan(page, first.PLU.slice(1))
  await told(page, `Item Not Found! ${first.PLU.slice(1)}`)
  await expect(rows(page)).toHaveCount(1)
  await settled(page)
  await expect(searchField(page)).toBeFocused()
  // The lookup of this scan fails once. The request to scan again must outlast the count of
  // another item, and goes away when this very code is scanned and counted.
  await demo.behave({ path: 'browse', status: 503, times: 1 })
  await scan(page, second.PLU)
  await told(page, `Scan again: ${second.PLU}`)
  // The screen takes a negative count and the service refuses it later, which supplies the failed
  // row that this test corrects.
  await scanAndCount(page, first, '-4')
  await expect(page.getByText(`Scan again: ${second.PLU}`)).toBeVisible()
  await scanAndCount(page, second, '12.5')
  await expect(page.getByText('Scan again:')).toBeHidden()
  await expect(page.getByText('3 counted')).toBeVisible()

  // The whole chunk is turned down once, with the service's own message. The second attempt sends
  // the same three counts: 0 and 12.5 are applied and -4 is not, hence 2/3.
  await demo.behave({ path: 'apply-chunk', status: 409, reply: { message: 'The till is busy' }, times: 1 })
  await finalize(page)
  await expect(page.getByText('The till is busy')).toBeVisible()
  await finalize(page)
  await expect(page.getByRole('alertdialog')).toContainText('Applied 2/3. 1 rows failed.')
  await press(page, 'OK')
  // A stock take with a failed row must stay open, otherwise the corrected count could no longer
  // be added to it.
  expect(await demo.received('chunked/finalize')).toEqual([])
  await page.getByRole('main').getByRole('link', { name: 'Dashboard' }).click()
  await press(page, 'Keep Counting')

  await press(page, first.PLU)
  const refused = page.getByLabel(`Counted Quantity of ${first.Description}`)
  await expect(refused).toHaveValue('-4')
  await typeOver(refused, '4')
  await press(page, 'Retry Failed Rows')
  await expectFinalized(page)
  await expectOnHand(page, first.PLU, 4)
  await expectOnHand(page, second.PLU, 12.5)
  // Index 0 is the chunk answered with 409, index 1 the one sent after it. The array has to match
  // in length, so the empty objects still demand exactly three lines.
  expect((await demo.received('apply-chunk'))[1]!.body).toMatchObject({
    lines: [{ plu: firstListed, countedQty: 0 }, {}, {}],
  })
})

test('neither a look elsewhere nor a phone that closes the page over lunch loses a count', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await startCount(page)
  await scanAndCount(page, first, '12.5')
  await scanAndCount(page, second, '7')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await press(page, 'Stock Take')
  // Discard asks first, and Keep Them must leave both counts in place for Continue Counting.
  await press(page, 'Discard')
  await press(page, 'Keep Them')
  await press(page, 'Continue Counting')
  // Typed twice, and noticed before it is booked, also after lunch.
  await scanAndCount(page, first, '4040')
  await page.reload()
  // Still 2 and not 3: the second count of the same item took the place of its 12.5.
  await expect(page.getByText(/Items counted: 2/)).toBeVisible()
  await press(page, 'Continue Counting')
  await expect(page.getByText('2 counted')).toBeVisible()
  await typeOver(searchField(page), second.Description)
  await typeOver(page.getByLabel(`Counted Quantity of ${second.Description}`), '8')
  await press(page, 'Finalize Stock Take')
  // A count far from the stock on hand is named before booking. The 8 of the other item is not, so
  // the warning depends on the size of the difference.
  await expect(dialog(page)).toContainText(`${first.Description}: 4,040 counted in place of ${first.QTY}`)
  await expect(dialog(page)).not.toContainText(second.Description)
  await press(page, 'Cancel')
  // Counting the item again with a plausible number has to clear the warning, while the stock take
  // itself goes on.
  await scanAndCount(page, first, '12.5')
  await press(page, 'Finalize Stock Take')
  await expect(dialog(page)).not.toContainText('in place of')
  await press(page, 'Yes, finalize stock take!')
  await expectFinalized(page)
  await expectOnHand(page, first.PLU, 12.5)
  await expectOnHand(page, second.PLU, 8)
  // Neither leaving, reloading nor cancelling the question may open a new stock take on the
  // service.
  expect(await demo.received('chunked/start'), 'it is the same stock take').toHaveLength(1)

  await page.goto('/stock-take')
  await expect(page.getByRole('button', { name: 'Start Stock Take' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Continue Counting' })).toHaveCount(0)
})

test('a count that was refused stands there again after a reload, and holds the stock take until it is corrected', async ({
  page,
  signIn,
}) => {
  await signIn()
  await startCount(page)
  const count = page.getByLabel(`Counted Quantity of ${first.Description}`)
  await scan(page, first.PLU)
  // The comma makes the number ambiguous, so the text is kept as typed and not turned into a
  // number. That is why the reload shows 0 counted and 1 to be corrected.
  await type(page, '1,250')
  await expect(count).toHaveValue('1,250')
  await page.reload()
  await expect(page.getByText(/Items counted: 0.*To be corrected: 1/)).toBeVisible()
  await press(page, 'Continue Counting')
  await expect(rows(page).first()).toBeVisible()
  // Moves the search to another item, so the refused field is out of view when finalizing. The
  // notice must bring it back with its text unchanged.
  await scanAndCount(page, second, '7')
  await press(page, 'Finalize Stock Take')
  await told(page, `Please correct the count of ${first.Description} first.`)
  await expect(count).toHaveValue('1,250')
  await typeOver(count, '125')
  // Neither a count nor refused.
  await scanAndCount(
    page,
    stock.find(({ PLU }) => PLU.length === 13)!,
    ' ',
  )
  // The item scanned last got a blank, which must not hold up the stock take as the refused text
  // did.
  await finalize(page)
  await expectFinalized(page)
  await expectOnHand(page, first.PLU, 125)
  await expectOnHand(page, second.PLU, 7)
})

test('the count from a second place does not take the place of the first one unasked', async ({ page, signIn }) => {
  const countOf = ({ Description }: { Description: string }) => page.getByLabel(`Counted Quantity of ${Description}`)
  await signIn()
  await startCount(page)
  await scanAndCount(page, second, '7')
  // Typing over a field without a new scan is a correction, not a second count. No replacement is
  // announced for it, and the question before booking does not list this item.
  await typeOver(countOf(second), '8')
  await scanAndCount(page, first, '60')
  await expect(page.getByText('Replaces the')).toHaveCount(0)
  // A new scan of a counted item starts another count. The hint has to show before anything is
  // typed and stay during typing, until Enter takes the 58.
  await scan(page, first.PLU)
  await expect(page.getByText('Replaces the 60 counted')).toBeVisible()
  await type(page, '58')
  await expect(page.getByText('Replaces the 60 counted')).toBeVisible()
  await page.keyboard.press('Enter')
  await expect(page.getByText('Replaces the')).toHaveCount(0)

  // The next morning.
  await page.reload()
  await press(page, 'Continue Counting')
  await press(page, 'Finalize Stock Take')
  // The earlier count has to survive the reload along with the latest, so that the person
  // finalizing can still see that 60 became 58.
  await expect(dialog(page)).toContainText(`${first.Description}: 60, then 58`)
  await expect(dialog(page)).not.toContainText(second.Description)
  await press(page, 'Cancel')
  await scan(page, first.PLU)
  await type(page, '118')
  // At its lower edge, where the button would move away with the words above it.
  const finalizeButton = button(page, 'Finalize Stock Take')
  // The 118 was not confirmed with Enter, so this click also has to take it. The position is
  // measured from the button's top left corner; a layout that shifts as the field loses focus
  // would let the click miss.
  await finalizeButton.click({ position: { x: 20, y: 33 } })
  await expect(dialog(page)).toContainText(`${first.Description}: 60, then 58, then 118`)
})

test('all that was counted is listed and exported once the search is cleared, also after a reload', async ({
  page,
  signIn,
}) => {
  async function expectBothExported() {
    await typeOver(searchField(page), '')
    // The two counted items come on top of a first page of 200, since they lie beyond it. A plain
    // 200 would mean that they are missing from the list and from the export.
    await expect(page.getByText('202 items loaded')).toBeVisible()
    // Starts waiting before the click and is awaited after it; a download that began earlier than
    // the wait would be missed.
    const download = page.waitForEvent('download')
    await page.getByRole('button', { name: 'Export', exact: true }).click()
    const file = await readFile(await (await download).path(), 'utf8')
    // Each line must begin with the code and end with the count. The m flag applies both anchors
    // per line, and the optional carriage return allows for either kind of line ending.
    for (const line of [`${first.PLU},.*,12.5`, `${second.PLU},.*,7`])
      expect(file).toMatch(new RegExp(`^${line}\r?$`, 'm'))
  }

  await signIn()
  await startCount(page)
  await scanAndCount(page, first, '12.5')
  await scanAndCount(page, second, '7')
  await expect(page.getByText('1 items loaded')).toBeVisible()
  await expectBothExported()
  await page.reload()
  await press(page, 'Continue Counting')
  await expectBothExported()
})

test('counts that could not be sent outlive the page too, and say whether they may be booked', async ({
  page,
  signIn,
  context,
  demo,
}) => {
  await signIn()
  await startCount(page)
  await finalize(page)
  await told(page, 'No counted quantities entered.')
  await scanAndCount(page, first, '12.5')
  // Offline, the request cannot have left the browser, so after the reload the counts are kept
  // without a warning that they may be booked.
  await context.setOffline(true)
  await finalize(page)
  await expect(page.getByText('Unable to reach the service')).toBeVisible()
  // Has to come before the reload, which needs the network to fetch the page again.
  await context.setOffline(false)
  await page.reload()
  await expect(page.getByText(/Items counted: 1/)).toBeVisible()
  await expect(page.getByText(/may have been booked/)).toHaveCount(0)
  await press(page, 'Continue Counting')

  // A connection that breaks leaves open whether the service booked the chunk, so the wording
  // changes to "may have been saved". Without times the fault stays until it is set anew below.
  await demo.behave({ path: 'apply-chunk', breaks: true })
  await finalize(page)
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  // Only a phone drops the page without asking.
  page.on('dialog', (question) => question.accept())
  await page.reload()
  await expect(page.getByText(/Items counted: 1.*may have been booked already/)).toBeVisible()
  // Replaces the lasting fault with normal behaviour; otherwise the next finalize would break as
  // well.
  await demo.behave({ path: 'apply-chunk' })
  await press(page, 'Continue Counting')
  await finalize(page)
  await expectFinalized(page)
  await expectOnHand(page, first.PLU, 12.5)
  await page.goto('/stock-take')
  await expect(page.getByRole('button', { name: 'Start Stock Take' })).toBeVisible()
})

test('a stock take that was closed without an answer is ended, and later counts are booked in another one', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await startCount(page)
  await scanAndCount(page, first, '7')
  await scanAndCount(page, second, '8')
  await page.route(
    /chunked\/finalize/,
    async (route) => {
      // Lets the service really close the stock take, and the abort then withholds its answer. The
      // page cannot tell this from a request that never arrived.
      await route.fetch()
      await route.abort('connectionreset')
    },
    { times: 1 },
  )
  await finalize(page)
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await clearNotices(page)
  // Once a listener is registered, Playwright leaves dialogs to it. Accepting lets the reload go
  // ahead although the page asks whether to leave.
  page.on('dialog', (question) => question.accept())
  await page.reload()
  await expect(page.getByText(/Items counted: 2.*Sent before, and perhaps booked: 2/)).toBeVisible()
  await press(page, 'Continue Counting')
  await expect(rows(page).first()).toBeVisible()

  // One of the two counts now differs from what was sent. The unchanged 7 must not be booked
  // again, and the 9 has to go into a new stock take, as the first one is closed.
  await scanAndCount(page, second, '9')
  await press(page, 'Finalize Stock Take')
  await expect(dialog(page)).toContainText('not booked twice: 1.')
  await expect(dialog(page)).toContainText(`Booked now: ${second.Description}.`)
  await press(page, 'Yes, finalize stock take!')
  await expectFinalized(page)
  // Number 2 shows that another stock take was opened, and the single line shows that the 7 was
  // left out of it.
  expect((await demo.received('apply-chunk')).at(-1)!.body).toMatchObject({
    stockTakeNumber: 2,
    lines: [{ plu: second.PLU, countedQty: 9 }],
  })
  await expectOnHand(page, first.PLU, 7)
  await expectOnHand(page, second.PLU, 9)
})

test('goods in a new packing are counted by its barcode', async ({ page, signIn }) => {
  await signIn()
  await page.goto(`/stock-edit?plu=${first.PLU}`)
  await press(page, 'Add Barcode')
  await typeOver(page.getByLabel('Barcode', { exact: true }), '6009876543210')
  await page.keyboard.press('Enter')
  await told(page, 'Barcode added successfully')
  await startCount(page)
  await scan(page, '6009876543210')
  await type(page, '6')
  // The added barcode leads to the same item, so the count lands in the field of its description.
  await expect(page.getByLabel(`Counted Quantity of ${first.Description}`)).toHaveValue('6')
})

test('an item with a short code is counted and priced among the many whose barcodes hold it', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto(`/stock-edit?plu=${second.PLU}`)
  await press(page, 'Change Code')
  await typeOver(page.getByLabel('New Code'), '100')
  await press(page, 'Save')
  await expect(page.getByRole('alertdialog')).toContainText('Saved')
  // A copy, because the shared item keeps its old code while the service now knows it as 100.
  const item = { ...second, PLU: '100' }

  await startCount(page)
  await scanAndCount(page, item, '7')
  await typeOver(searchField(page), '100')
  // Many longer barcodes contain 100. Enter must pick the item whose code is exactly that, and put
  // the cursor into its count field.
  await page.keyboard.press('Enter')
  await expect(page.getByLabel(`Counted Quantity of ${item.Description}`)).toBeFocused()
  // Ends the first session, so that the mode can be chosen for a new one and the same short code
  // tried there.
  await press(page, 'Reset Session')
  await press(page, 'Yes, proceed!')

  await choose(page, 'Processing Mode', 'Legacy (Can be slow)')
  await press(page, 'Start Stock Take')
  await expect(rows(page).first()).toBeVisible()
  await scanAndCount(page, item, '8')
  // All of them are listed again for the next word.
  await typeOver(searchField(page), '10')
  await expect(rows(page).nth(1)).toBeVisible()

  await page.goto('/mass-price-edit')
  await expect(rows(page).first()).toBeVisible()
  await scan(page, item.PLU)
  await expect(rows(page, item.Description.toUpperCase()).getByRole('textbox').last()).toBeFocused()
})

/** The services take the first count and refuse the second. Answers the fields of the counts. */
async function sendWithOneRefused(page: Page) {
  await page.goto('/stock-take')
  await press(page, 'Start Stock Take')
  // Finds the field by its place in the list at the time of use, so it still works after a reload
  // as long as the rows keep their order.
  const count = (place: number) => rows(page).nth(place).getByRole('textbox')
  await typeOver(count(0), '777')
  await typeOver(count(1), '-1')
  await finalize(page)
  await press(page, 'OK')
  return count
}

test('a count that was sent is corrected, and never just cleared', async ({ page, signIn, demo }) => {
  await signIn()
  const count = await sendWithOneRefused(page)

  // The 777 is already applied on the service. Clearing the field would not take it back there, so
  // the page demands a number in its place.
  await count(0).fill('')
  await typeOver(count(1), '1')
  await press(page, 'Retry Failed Rows')
  await expect(count(0)).toBeFocused()
  expect(await count(0).evaluate((field: HTMLInputElement) => field.validationMessage)).toContain('Already sent')
  expect(await demo.received('chunked/finalize')).toEqual([])
  await typeOver(count(0), '7')
  await press(page, 'Retry Failed Rows')
  await expectFinalized(page)
  // The corrected row comes first and the replacement for the sent 777 second; both travel in the
  // last chunk.
  expect((await demo.received('apply-chunk')).at(-1)!.body).toMatchObject({
    lines: [{ countedQty: 1 }, { countedQty: 7 }],
  })
})

test('a count that was sent before the phone dropped the page is never just cleared either', async ({
  page,
  signIn,
}) => {
  await signIn()
  const count = await sendWithOneRefused(page)
  page.on('dialog', (question) => question.accept())
  await page.reload()
  await press(page, 'Continue Counting')

  // That this count was sent must be stored with it: after the reload, clearing it has to be
  // refused just as before.
  await expect(count(0)).toHaveValue('777')
  await count(0).fill('')
  await typeOver(count(1), '1')
  await press(page, 'Finalize Stock Take')
  await expect(count(0)).toBeFocused()
  expect(await count(0).evaluate((field: HTMLInputElement) => field.validationMessage)).toContain('Already sent')
  await typeOver(count(0), '7')
  await finalize(page)
  await expectFinalized(page)
})

test('a counted item that gets another code meanwhile does not keep the stock take open', async ({
  page,
  signIn,
  context,
}) => {
  await signIn()
  await startCount(page)
  await scanAndCount(page, first, '7')
  await scanAndCount(page, second, '8')

  // Another page of the same context shares its sign-in, and stands for someone editing the item
  // while the count is open.
  const colleague = await context.newPage()
  await colleague.goto(`/stock-edit?plu=${first.PLU}`)
  await press(colleague, 'Change Code')
  await typeOver(colleague.getByLabel('New Code'), '6009876543210')
  await press(colleague, 'Save')
  await expect(colleague.getByRole('alertdialog')).toContainText('Saved')

  await finalize(page)
  // The first count was taken under a code that no longer exists, so its row fails, and trying
  // again could not help. Leave Out drops that row and lets the other be booked.
  await expect(page.getByRole('alertdialog')).toContainText('Applied 1/2. 1 rows failed.')
  await press(page, 'OK')
  await press(page, 'Leave Out')
  await finalize(page)
  await expectFinalized(page)
  await expectOnHand(page, second.PLU, 8)
})

test('one stock take is counted in one tab at a time', async ({ page, signIn, context }) => {
  await signIn()
  await startCount(page)
  await scanAndCount(page, first, '7')

  // Within this test, second is the other tab and hides the item of that name.
  const second = await context.newPage()
  await second.goto('/stock-take')
  for (const button of ['Continue Counting', 'Discard']) {
    await press(second, button)
    await told(second, 'Another tab is counting. Go on there, or leave the stock take there first.')
  }
  await scanAndCount(
    page,
    stock.find(({ PLU }) => PLU.length === 13)!,
    '8',
  )
  // Leaving the page in the first tab frees the stock take. The other tab must then show 2
  // counted, including the one made there after this tab had been opened.
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL(/dashboard/)
  await press(second, 'Continue Counting')
  await expect(second.getByText('2 counted')).toBeVisible()
})

test('the last count is booked, although its item was still looked up when the take was finalized', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await startCount(page)
  // Holds lookups back for two seconds, so the count is typed and Finalize pressed before the item
  // is known.
  await demo.behave({ path: 'stock/mulonga_cairo/browse', delay: 2000 })
  await scan(page, first.PLU)
  await type(page, '1,250')
  await press(page, 'Finalize Stock Take')
  // The press must wait for the late lookup and then refuse the text, without asking whether to
  // finalize.
  await expect(page.getByText('Type 1250 or 1.25, without the comma')).toBeVisible()
  await expect(page.getByRole('alertdialog')).toBeHidden()
  await typeOver(page.getByLabel(`Counted Quantity of ${first.Description}`), '9')

  await scan(page, second.PLU)
  await type(page, '8')
  await finalize(page)
  await expectFinalized(page)
  const [chunk] = await demo.received('apply-chunk')
  const lines = [
    { plu: first.PLU, countedQty: 9 },
    { plu: second.PLU, countedQty: 8 },
  ]
  // The first chunk has to hold both counts in the order they were made, also the 8 that was
  // finalized during its own lookup.
  expect(chunk).toMatchObject({ body: { lines } })
})

test('a link into another store keeps the counts for the store that they belong to', async ({ page, signIn }) => {
  const shell = await inDesktopShell(page, { 'deepLinkAPI.onDeepLinkSession': null })
  await signIn()
  await page.goto('/#/stock-take')
  await press(page, 'Start Stock Take')
  await typeOver(rows(page).first().getByRole('textbox'), '7')
  // Waits until the count is taken before the link changes the store under the page.
  await expect(page.getByText('1 counted')).toBeVisible()
  await shell.tell('deepLinkAPI.onDeepLinkSession', linkToOtherStore)
  await expect(page.getByRole('main')).toContainText('Mulonga Fresh Kabwata')
  await page.goto('/#/stock-take')
  // The other store has no stock take of its own, so it offers a start and not the counts made
  // next door.
  await expect(page.getByRole('button', { name: 'Start Stock Take' })).toBeVisible()
  await shell.tell('deepLinkAPI.onDeepLinkSession', {
    ...linkToOtherStore,
    store: { StoreDB: 'mulonga_cairo' },
  })
  await expect(page.getByRole('main')).toContainText('Mulonga Fresh Cairo Road')
  await page.goto('/#/stock-take')
  await expect(page.getByText(/Items counted: 1/)).toBeVisible()
})

test('negative stock is counted all at once on a phone', async ({ page, signIn, demo }) => {
  const negative = stock.filter(({ QTY }) => QTY < 0)
  const item = negative.find(({ PLU }) => PLU.length === 13)!
  await page.setViewportSize({ width: 390, height: 800 })
  await signIn()
  await page.goto('/stock-take')
  await choose(page, 'Stock Take Type', 'Custom Stock Take')
  await press(page, 'Start Stock Take')
  await told(page, 'Please select a Stock Take List first.')

  await choose(page, 'Stock Take Type', 'Negative stock')
  // While the list could not be loaded, finalizing stays disabled; the next request is answered,
  // so Retry fills the list.
  await demo.behave({ path: 'getByDepartment', status: 500, times: 1 })
  await press(page, 'Start Stock Take')
  await expect(page.getByRole('button', { name: 'Finalize Stock Take' })).toBeDisabled()
  await press(page, 'Retry')
  await expect(rows(page)).toHaveCount(negative.length)
  await finalize(page)
  await told(page, 'No counted quantities entered.')
  expect(await demo.received('stocktake/', 'POST')).toEqual([])
  // Typed and emptied again before it was sent, so it is no count: the request below holds one
  // item, not two.
  for (const count of ['3', '']) await typeOver(rows(page).first().getByRole('textbox'), count)
  await searchField(page).click()
  await scanAndCount(page, item, '6')
  // It is booked, and the item's stock no longer negative, but nobody hears of it.
  const address = /stocktake\/\w+$/
  // Stays in force until unroute, unlike the interception used once above. The service books the
  // count, and the page sees a broken connection.
  await page.route(address, async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  await finalize(page)
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await clearNotices(page)
  // The stock is now 6 and would no longer match the list, yet the row has to stay so that its
  // count can be sent again.
  await expect(rows(page, item.PLU)).toHaveCount(1)
  await page.unroute(address)
  await finalize(page)
  await press(page, 'Send Again')
  await expectFinalized(page)
  const counted = { items: [{ plu: item.PLU, counted: 6 }] }
  // Both requests carry the same 6, and the stock ends at 6 and not 12: a count sets the quantity,
  // so repeating it does no harm.
  expect((await demo.received('stocktake/', 'POST')).map(({ body }) => body)).toMatchObject([counted, counted])
  await expectOnHand(page, item.PLU, 6)
})

test('the count template comes back filled in, during a count or in place of one', async ({
  page,
  signIn,
  context,
}) => {
  await signIn()
  await page.goto('/stock-take')
  await choose(page, 'Stock Take Type', 'Department')
  await expect(page.getByRole('button', { name: 'Start Stock Take' })).toBeHidden()
  await choose(page, 'Main Category', first.Department)
  await press(page, 'Start Stock Take')
  // Catches the address of the export, which is then fetched once more with the cookies of the
  // context to read the workbook itself.
  const asked = context.waitForEvent('request', (request) => request.url().includes('exportStockTakeTemplate'))
  await press(page, 'Export Template')
  const template = await readSheet(await (await context.request.get((await asked).url())).body())
  // Gives back the exported rows with a count for one item and leaves the others as they were.
  // Codes are written as text, as a 13-digit code must come back digit for digit.
  const filledIn = async (count: number) => ({
    name: 'count.xlsx',
    mimeType: 'application/octet-stream',
    buffer: await writeExcelFile(
      template.map(([code, name, counted]) => [`${code}`, `${name}`, code === first.PLU ? count : (counted as string)]),
    ).toBuffer(),
  })

  await page.locator('input[type=file]').setInputFiles(await filledIn(21))
  await press(page, 'Finalize Imported Stock Take')
  await expect(page).toHaveURL('/stock')
  await expectOnHand(page, first.PLU, 21)

  // What was counted on the screen waits for its own end.
  await startCount(page)
  await scanAndCount(page, second, '7')
  await page.locator('input[type=file]').setInputFiles(await filledIn(20))
  await press(page, 'Finalize Imported Stock Take')
  // Booking the workbook must not end the count on the screen: the 7 is still there to finalize,
  // and both quantities hold afterwards.
  await told(page, 'count.xlsx is booked')
  await finalize(page)
  await expectFinalized(page)
  await expectOnHand(page, first.PLU, 20)
  await expectOnHand(page, second.PLU, 7)

  await page.goto('/stock-take')
  await choose(page, 'Stock Take Type', 'Import Stock Take')
  await press(page, 'Finalize Imported Stock Take')
  await told(page, 'Please choose a workbook first.')
  await page.locator('input[type=file]').setInputFiles(await filledIn(22))
  await press(page, 'Finalize Imported Stock Take')
  await told(page, 'Stock Take finalized successfully')
  await expectOnHand(page, first.PLU, 22)
})

test('a refused workbook is corrected, chosen again and booked', async ({ page, signIn }, testInfo) => {
  const path = testInfo.outputPath('count.xlsx')
  async function save(code: string, minute: number) {
    const cells = [
      ['Code', 'Description', 'Counted'],
      [code, '', 23],
    ]
    await writeFile(path, await writeExcelFile(cells.map((row) => row.map((value) => ({ value })))).toBuffer())
    // Sets the modification time to 60 or 120 seconds after the epoch, so two saves differ in it
    // however quickly they follow each other.
    await utimes(path, minute * 60, minute * 60)
  }
  await signIn()
  await page.goto('/stock-take')
  await choose(page, 'Stock Take Type', 'Import Stock Take')
  await save('9999', 1)
  await page.locator('input[type=file]').setInputFiles(path)
  await press(page, 'Finalize Imported Stock Take')
  await told(page, 'There is no item with the code 9999')

  // Overwrites the file behind the browser's back. The earlier choice no longer matches it, so the
  // page must ask for it to be chosen again instead of sending it.
  await save(first.PLU, 2)
  await press(page, 'Finalize Imported Stock Take')
  await told(page, 'count.xlsx has changed since it was chosen. Please choose it again.')
  await page.locator('input[type=file]').setInputFiles(path)
  await press(page, 'Finalize Imported Stock Take')
  await told(page, 'Stock Take finalized successfully')
  await expectOnHand(page, first.PLU, 23)
})
