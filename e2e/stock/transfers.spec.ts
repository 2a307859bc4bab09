/*
 * Drives the stock transfer pages in a browser: a list of goods is composed, saved, sent, edited,
 * rejected or accepted, and each outcome is checked on screen and in the requests that went out.
 * Each test signs in first, then works as the sending store 4101 (mulonga_cairo) or, through
 * enterStore, as a receiver such as 4102 (mulonga_kabwata). The demo fixture stands for the
 * services: behave must be set before the step that calls the path, and received is read once
 * something visible shows that the step is over. Documents 700, 701, 703 and 709 exist from the
 * start, and several tests rely on the first new transfer getting number 724.
 */
import type { BrowserContext } from '@playwright/test'
import { button, choose, clearNotices, dialog, press, refused, scan, told, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'
import { stock } from '../areaSteps/stock.ts'
import { ending, enter, enterStore, matches, rows, scanLine, steak } from '../areaSteps/transfers.ts'

/**
 * The name matches as a part of the button's label, and first() settles for the topmost row when
 * several contain the text, since Playwright refuses to click a locator that fits more than one
 * element.
 */
const act = (page: Page, row: string, name: string) => rows(page, row).first().getByRole('button', { name }).click()

/**
 * Starts on the transfer and ends there again, so callers can go on with its rows at once. The
 * words have to find at least one item, and the quantity goes to the first result.
 */
async function searchAndAdd(page: Page, words: string, quantity: string) {
  await press(page, 'Search')
  await enter(page, 'Item Description', words)
  // ArrowDown has to find a result to move to, so the list must be there before the key is
  // pressed. The quantity is then typed without naming a field, which also proves that the key has
  // put the focus into the first row.
  await expect(rows(page).first()).toBeVisible()
  await page.keyboard.press('ArrowDown')
  await type(page, quantity)
  await press(page, 'Add to Transfer')
  await expect(page.getByRole('heading', { name: 'Items to Send' })).toBeVisible()
}

/** What the scan says of both shelves, seen from the sending store. */
async function expectMatchesOnHand(page: Page, here: number, there: number) {
  // The page is opened anew for the sending store, so both figures are read after the transfer has
  // been dealt with and not taken from an earlier scan.
  await enterStore(page, 'mulonga_cairo', '/transfer-items?storeID=4102')
  await press(page, 'Scan Barcode')
  await enter(page, 'Barcode', matches)
  // The closing \D keeps a longer number from passing: 17 must not be found in 170. The space
  // before each figure may be of any width, hence the " +".
  await expect(page.getByRole('dialog')).toContainText(
    new RegExp(`Current QTY : +${here}\\s*Receiver QTY : +${there}\\D`),
  )
}

test('a transfer is composed in every way, saved, resumed and sent', async ({ page, signIn, demo }) => {
  // Triples the time limit, as this one test walks through composing, saving, resuming and
  // sending.
  test.slow()
  await signIn()
  await page.goto('/stock-transfer')
  await page.getByRole('button', { name: 'Outgoing Transfer' }).click()
  await expect(page.getByLabel('Search stores', { exact: true })).toBeFocused()
  await type(page, 'FRESH')
  await expect(page.getByText('2 stores — select where to send stock')).toBeVisible()
  // With two stores found, End goes to the last, and one more ArrowDown has to stay there instead
  // of wrapping round or leaving the list. Home then leads back to the first, which is Kabwata,
  // and Enter chooses it.
  for (const key of ['ArrowDown', 'End', 'ArrowDown']) await page.keyboard.press(key)
  await expect(page.getByRole('option', { name: 'Ndola' })).toBeFocused()
  for (const key of ['Home', 'Enter']) await page.keyboard.press(key)
  await expect(page.getByText('To Mulonga Fresh Kabwata')).toBeVisible()

  await press(page, 'Scan Barcode')
  await enter(page, 'Barcode', '999999')
  await told(page, 'Item Not Found!')
  await enter(page, 'Barcode', matches)
  await enter(page, 'Sending QTY', '0')
  // The browser shows this message in a bubble of its own that is not part of the page's text, so
  // it is read from the field's property. 0 is refused because the least quantity is 0.001, which
  // also means that fractions such as 2.5 are allowed.
  await expect(page.getByRole('textbox', { name: 'Sending QTY' })).toHaveJSProperty(
    'validationMessage',
    'At least 0.001',
  )
  await typeOver(page.getByRole('textbox', { name: 'Sending QTY' }), '2.5')
  await press(page, 'SAVE')
  await expect(rows(page, 'Matches')).toContainText('K 113.5 each X 2.5')

  await scanLine(page, steak, '3')
  // The first click already moves on to the next question. The second click of the pair must not
  // answer that one too, which is why Chips still has to be there to choose and the two checkboxes
  // of the step after it have to appear.
  await page.getByRole('button', { name: 'Medium' }).dblclick()
  await page.getByRole('button', { name: 'Chips' }).click()
  await expect(page.getByRole('checkbox')).toHaveCount(2)
  // Portions of what isn't chosen would be counted and never sent.
  await expect(button(page, 'More Boerewors')).toBeDisabled()
  await page.getByRole('checkbox', { name: 'Boerewors' }).check()
  await press(page, 'More Boerewors')
  // Here as well the second click must not skip a step: the Cooler box of the last step can still
  // be ticked afterwards.
  await button(page, 'Next').dblclick()
  await page.getByRole('checkbox', { name: 'Cooler box' }).check()
  await press(page, 'confirm')
  await expect(rows(page, 'T-Bone')).toContainText(/Chips\s+1 X K 15 Total:\s+K 15/)
  // Matches make up 2.5 X 113.5 = 283.75 of this, so the remaining 675 belongs to the T-Bone line
  // together with the options chosen for it.
  await expect(ending(page, 'Send Stock')).toContainText('K 958.75')
  // The receiver's stock is looked up as well.
  expect((await demo.received('matchOne')).at(-1)!.path).toMatch(/matchOne\/4101\/4102$/)

  await searchAndAdd(page, 'rice', '4')
  await press(page, 'Order below minimum')
  // A locator is looked up again at each use, so this one also serves when the dialog is opened a
  // second time below.
  const short = page.getByRole('dialog').locator('[data-row]')
  for (const row of [0, 1]) await short.nth(row).click()
  // Read before SAVE closes the dialog, to compare it with the price that the line gets on the
  // transfer.
  const price = await short.first().locator('[data-column=SellingIncl]').innerText()
  await press(page, 'SAVE')
  // Matches, T-Bone and rice were listed already, and the two picks make five.
  await expect(rows(page)).toHaveCount(5)
  await expect(rows(page, `${price} each`)).toHaveCount(1)
  // What was taken is not ticked any more, so that one more pick doesn't send the others twice.
  await press(page, 'Order below minimum')
  await expect(dialog(page)).not.toContainText('selected')
  // This pick is given up by Close. It must not reach the transfer, or the count of five further
  // down would be exceeded.
  await short.nth(2).click()
  await expect(dialog(page)).toContainText('1 selected')
  await press(page, 'Close')
  // Removes one of the five lines, so four are saved and resumed, and the sugar added later brings
  // them to five again.
  await rows(page).last().getByRole('checkbox').check()
  await press(page, 'Delete Selected (1)')
  await press(page, 'Yes')
  await act(page, 'Matches', 'Edit Quantity')
  // The expected figure is taken from the demo's own stock list instead of being written out, so
  // it follows when that list is changed. The item must be in there, or the lookup fails at once.
  const inStock = stock.find(({ PLU }) => PLU === matches)!.QTY
  await expect(dialog(page)).toContainText(`Current QTY : ${inStock}`)
  const quantity = page.getByRole('textbox', { name: 'Sending Qty' })
  // Only a field that has shown its present quantity can prove that clearing it is refused, so the
  // digits are awaited before the field is emptied.
  await expect(quantity).toHaveValue(/\d/)
  await quantity.fill('')
  await press(page, 'Update')
  await refused(page, 'Please enter a valid Quantity')
  await typeOver(quantity, '6')
  await press(page, 'Update')

  // With times: 1 only the first attempt to save is refused. The dialog has to stay open with its
  // description, because the next press of Save must go through without typing it again.
  await demo.behave({ path: 'saveTransferOnline', status: 409, reply: { message: 'Day end runs' }, times: 1 })
  await ending(page, 'Save Transfer').click()
  await enter(page, 'Description', 'For the braai')
  await refused(page, 'Error : Day end runs')
  await press(page, 'Save')
  await told(page, 'Saved Successfully')

  await page.getByRole('button', { name: 'Saved Transfers' }).click()
  await choose(page, 'Recipient', 'Kabwata')
  await press(page, 'Search')
  await act(page, 'For the braai', 'Resume Transfer')
  await expect(page.getByText('Document No. 724')).toBeVisible()
  // Opening the save dialog of the resumed transfer shows that the description came back with it.
  // Cancel leaves the stored version alone.
  await ending(page, 'Save Transfer').click()
  await expect(dialog(page).getByRole('textbox', { name: 'Description' })).toHaveValue('For the braai')
  await press(page, 'Cancel')
  await searchAndAdd(page, 'sugar', '1')
  await expect(rows(page)).toHaveCount(5)
  // The wait for the new window begins before the click and is awaited after it. Begun later, it
  // could miss a window that had opened already.
  const record = page.waitForEvent('popup')
  await ending(page, 'Send Stock').click()
  await expect(await record).toHaveURL(/mulonga_kabwata\/viewRecord\/724/)
  await told(page, 'Stock Sent Successfully')
  // toMatchObject compares the length of arrays, so this proves a single request with exactly five
  // lines. Matches go out with the edited 6 and not the 2.5 first keyed, and saleNum ties the
  // sending to the saved document 724.
  expect(await demo.received('inititateTransfer')).toMatchObject([
    { body: { storeID: '4102', saleNum: '724', items: [{ Plu: matches, sendQty: 6 }, { Plu: steak }, {}, {}, {}] } },
  ])

  await expect(page).toHaveURL(/stock-transfer$/)
  // After the reload nothing that the page held in memory can help: the way back has to find out
  // anew that 724 was sent, and must not offer to send it again.
  await page.reload()
  await expect(page.getByRole('button', { name: 'Saved Transfers' })).toBeVisible()
  await page.goBack()
  await expect(page.getByText('Transfer 724 has been sent already.')).toBeVisible()
  await expect(ending(page, 'Send Stock')).toBeDisabled()
})

test('whoever goes a step back in the options of an item sees what it has already', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await scanLine(page, steak, '3')
  await press(page, 'Rare')
  await press(page, 'Nshima')
  await page.getByRole('checkbox', { name: 'Boerewors' }).check()
  await press(page, 'More Boerewors')
  // Each press answers one question: Rare, Nshima, then Boerewors with one more portion, which
  // makes the X 2 that is expected after going back.
  await press(page, 'Next')
  await expect(page.getByText('Step 4 of 4')).toBeVisible()
  // Several Back buttons can be on the page, and the last one inside main is the one that goes
  // back a step within the options.
  await page.getByRole('main').getByRole('button', { name: 'Back' }).last().click()
  await expect(page.getByText('Step 3 of 4')).toBeVisible()
  // Ticked once more, they would be sent twice.
  await expect(page.getByText('Chosen already: Boerewors X 2, Nshima, Rare')).toBeVisible()
})

test('the list of one van that two people key is asked about', async ({ page, signIn, demo }) => {
  const rice = '6001000000001'
  // Starts from a freshly opened page for each list and stops right after the press on Send Stock,
  // so the caller decides whether a success or a question is expected.
  const compose = async (codes: string[]) => {
    await page.goto('/transfer-items?storeID=4102')
    for (const code of codes) await scanLine(page, code, '2')
    await ending(page, 'Send Stock').click()
  }
  await signIn()
  // The second list repeats the Matches of the first but has rice as well, so it counts as another
  // load and is sent without a question.
  for (const codes of [[matches], [matches, rice]]) {
    await compose(codes)
    await told(page, 'Stock Sent Successfully')
    await clearNotices(page)
  }
  // The same two items and quantities as in the second list, keyed in the other order. The order
  // must not hide that the goods are the same, so this time the question comes.
  await compose([rice, matches])
  await expect(dialog(page, 'Sent before?')).toContainText('took goods for K 822 there already')
  await press(page, "Don't Send")
  await expect(rows(page)).toHaveCount(2)
  // Two lists were sent before, so a third request would mean that the refusal was ignored.
  expect(await demo.received('inititateTransfer')).toHaveLength(2)
})

test('a code that is searched beside an earlier description does not pass for a missing item', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/transfer-items-search?storeID=4102')
  await enter(page, 'Item Description', 'rice')
  await expect(rows(page).first()).toBeVisible()
  // The description rice stays in its field while the code of the matches is entered. The two
  // exclude each other, and the message has to name both conditions instead of claiming that the
  // item doesn't exist.
  await page.getByLabel('PLU / Stock Code').click()
  await enter(page, 'PLU / Stock Code', matches)
  await expect(page.getByText('No item that both stores hold has this code and this description.')).toBeVisible()
})

test('one press too many in the search sends no unfinished transfer', async ({ page, signIn, demo }) => {
  // On a screen this small, the button that adds items and the one that sends can take the same
  // place on successive pages.
  await page.setViewportSize({ width: 390, height: 700 })
  await signIn()
  await page.goto('/transfer-items-search?storeID=4102')
  await enter(page, 'Item Description', 'a')
  await expect(rows(page).nth(8)).toBeVisible()
  await expect(page.getByText('Only the first 50 are listed')).toBeVisible()
  for (let place = 0; place < 8; place++) await rows(page).nth(place).getByRole('textbox').fill('4')
  // The position is measured once and kept. A click through the locator would look for the button
  // by its name, while a hurried finger hits whatever lies at that spot by then.
  const add = (await page.getByRole('button', { name: 'Add to Transfer' }).boundingBox())!
  const pressThere = () => page.mouse.click(add.x + add.width / 2, add.y + add.height / 2)
  await pressThere()
  // The second press has to wait until Send Stock can be pressed, as a disabled button would take
  // it without effect and the test would prove nothing.
  await expect(ending(page, 'Send Stock')).toBeEnabled()
  await pressThere()
  // Whatever the second press hit, it may at most open a dialog. The empty list of requests shows
  // that nothing was sent behind it.
  await expect(dialog(page)).toBeVisible()
  expect(await demo.received('inititateTransfer')).toEqual([])
})

test('a sent transfer stays an edit on every side road, and its stock moves once', async ({ page, signIn, demo }) => {
  test.slow()
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await scanLine(page, matches, '10')
  await ending(page, 'Send Stock').click()
  await page.getByRole('button', { name: 'Transfers Not Received' }).click()
  await act(page, '724', 'Edit Transfer')
  await expect(rows(page, 'Matches')).toHaveCount(1)
  // The reload checks that the address alone leads back to the same edit, with the sent line
  // listed once and not doubled.
  await page.reload()
  await expect(rows(page, 'Matches')).toHaveCount(1)

  await press(page, 'Search')
  // source=sent has to travel along to the search page. It is what tells, after a reload there,
  // that the items belong to a sent transfer.
  await expect(page).toHaveURL(/transfer-items-search.*source=sent/)
  await page.reload()
  await enter(page, 'Item Description', 'T-Bone')
  // Nothing has a quantity yet, so the press must add nothing and stay on the search page, where
  // the quantity is then typed into the row of the T-Bone.
  await press(page, 'Add to Transfer')
  await expect(page.getByText('No Items Selected')).toBeVisible()
  await page.keyboard.press('Escape')
  await typeOver(rows(page, steak).getByRole('textbox'), '2')
  await press(page, 'Add to Transfer')
  await act(page, 'T-Bone', 'Cooking Instructions')
  await press(page, 'Rare')
  await expect(page.getByRole('heading', { name: 'Served with' })).toBeVisible()
  await press(page, /^Chips/)
  for (const name of ['Next', 'confirm']) await press(page, name)
  // An array given to toHaveText fixes the number and the order of the rows: the line that was
  // sent first, then the new one with the option chosen for it.
  await expect(rows(page)).toHaveText([/Matches/, /Rare/])
  // A second sending would move the stock twice, so an edit offers Update Transfer in place of
  // Send Stock.
  await expect(ending(page, 'Send Stock')).toHaveCount(0)
  await act(page, 'Matches', 'Edit Quantity')
  await enter(page, 'Sending Qty', '12')
  await ending(page, 'Update Transfer').click()
  await press(page, 'Update')
  await expect(page).toHaveURL(/not-received-transfer/)
  await expect(rows(page, '724')).toContainText('K 1,787')
  // The last part of each path tells whether the lock was taken (true) or given back (false).
  // Opening the edit takes it, each of the two reloads gives it back and takes it again, and the
  // update ends with giving it back, which makes three pairs.
  const locks = (await demo.received('setEditing')).map(({ path }) => path.split('/').at(-1))
  // Only the two reloads let go of it in between.
  expect(locks.join(' ')).toBe('true false true false true false')
  expect(await demo.received('inititateTransfer')).toHaveLength(1)

  await enterStore(page, 'mulonga_kabwata', '/incoming-stock-transfer')
  await expect(rows(page, '#724')).toContainText(/Mulonga Fresh Cairo Road\s*\d{4}-\d\d-\d\d \d\d:\d\d:\d\d/)
  // The first filter proves that the other sender's choice hides the document, the second that the
  // right one brings it back. A filter that did nothing would fail at the 0.
  for (const [sender, count] of Object.entries({ Ndola: 0, 'Cairo Road': 1 })) {
    await choose(page, 'Sender', sender)
    await press(page, 'Search')
    await expect(rows(page, '#724')).toHaveCount(count)
  }
  // Copied as the list writes it.
  await typeOver(page.getByRole('textbox', { name: 'Document No.' }), '#724')
  await press(page, 'Search')
  await expect(page.getByText('1 item', { exact: true })).toBeVisible()
  await rows(page, '#724').click()
  // 12 X 113.5 = 1,362, so the receiver sees the edited quantity and not the 10 that was sent
  // first. The other 425 of the 1,787 are the T-Bone line.
  await expect(rows(page, 'Matches').locator('[data-column=total]')).toHaveText('K 1,362')
  await expect(page.getByRole('main')).toContainText('K 1,787')
  for (const name of ['Accept Transfer', 'Yes, Add to Stock!']) await press(page, name)
  await told(page, 'Transfer 724 Accepted')
  await press(page, 'Yes')
  const voucher = page.waitForEvent('popup')
  await press(page, 'A4 Document')
  await expect(await voucher).toHaveURL(/mulonga_kabwata\/printGrv/)
  // The 12 of the edited transfer have moved once: 132 + 12 = 144 for the sender and 17 - 12 = 5
  // for the receiver before it. The test with the rejected transfer starts from the same two
  // figures.
  await expectMatchesOnHand(page, 132, 17)
})

test('a rejected transfer comes back, and is sent anew or deleted', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await scanLine(page, matches, '4')
  await ending(page, 'Send Stock').click()
  await told(page, 'Stock Sent Successfully')

  await enterStore(page, 'mulonga_kabwata', '/view-stock-transfer?documentNumber=724&senderID=4101')
  await press(page, 'Reject Transfer')
  // Typed without naming a field, so the dialog must have put the focus on the reason. Spaces
  // alone don't count as one.
  await type(page, '   ')
  await press(page, 'Reject Transfer')
  await refused(page, 'Please enter a valid Reason')
  // The correction is typed at once, though the button was pressed with the mouse.
  await type(page, 'Boxes are wet')
  await press(page, 'Reject Transfer')
  await told(page, 'Transfer 724 Rejected Successfully')

  await enterStore(page, 'mulonga_cairo', '/rejected-stock-transfer')
  await act(page, '703', 'Delete Transfer')
  await expect(dialog(page)).toContainText('Transfer 703')
  await press(page, 'Yes, delete it!')
  await told(page, 'Transfer Deleted successfully')
  // Deleting 703 leaves two rows, one of which is the transfer that was rejected a moment ago.
  await expect(rows(page)).toHaveCount(2)
  await act(page, 'Boxes are wet', 'Edit Transfer')
  await ending(page, 'Send Stock').click()
  await told(page, 'Stock Sent Successfully')
  // Sending a rejected transfer anew goes through editReject, once, with the name of the one who
  // does it at the end of the path.
  expect(await demo.received('editReject')).toMatchObject([{ path: expect.stringMatching(/\/Chanda$/) }])

  await enterStore(page, 'mulonga_kabwata', '/view-stock-transfer?documentNumber=724&senderID=4101')
  // Without times the failure lasts for the rest of the test. Accepting, printing the receipt and
  // booking the stock must all work in spite of it.
  await demo.behave({ path: 'mulonga_kabwata/Online', status: 500 })
  for (const name of ['Accept Transfer', 'Yes, Add to Stock!']) await press(page, name)
  await told(page, 'Transfer 724 Accepted')
  for (const name of ['Yes', 'Receipt (For POS Computers)']) await press(page, name)
  await expect(page).not.toHaveURL(/view-stock-transfer/)
  // Sent, rejected and sent anew, the 4 still move once: 144 - 4 = 140 and 5 + 4 = 9.
  await expectMatchesOnHand(page, 140, 9)
})

test('a refused lock and dead services change nothing, in a store that counts in rand', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await demo.behave({ path: 'getBaseCurrency', reply: { id: 9, Name: 'Rand', Symbol: 'R', Rate: 1, Base: true } })
  // The refusal has no times, so both ways into the edit meet it: the address opened directly and
  // the button in the list.
  await demo.behave({ path: 'setEditing/701/true', status: 409 })
  await page.goto('/transfer-items?storeID=4102&documentNumber=701&source=sent&stockSentId=701')
  await told(page, 'Cannot edit this transfer right now. Please try again.')
  await expect(page).toHaveURL(/not-received-transfer/)
  await act(page, '701', 'Edit Transfer')
  // The second reading of the list shows that the second refusal has been dealt with. Only then
  // does it mean something that no release was sent, and there must be none, as a lock that was
  // refused may belong to somebody else.
  await expect.poll(() => demo.received('getBySenderDB')).toHaveLength(2)
  expect(await demo.received('701/false')).toEqual([])

  // Only the first reading fails. Until the lines are there Save Transfer stays disabled, because
  // saving would store a list that lacks them, and Retry has to be enough to go on.
  await demo.behave({ path: 'getItemsByDocumentNumberFromSender', status: 503, times: 1 })
  await page.goto('/transfer-items?storeID=4102&documentNumber=700&dontRefresh=true')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(ending(page, 'Save Transfer')).toBeDisabled()
  await press(page, 'Retry')
  // The total has to be in the store's own currency and above zero, which shows that the lines
  // have really come in.
  await expect(ending(page, 'Save Transfer')).toContainText(/R [1-9]/)
  await page.getByRole('checkbox', { name: /All/ }).check()
  for (const name of ['Delete Selected (4)', 'Yes']) await press(page, name)
  // With its four lines gone the transfer is empty, and an empty one cannot be saved.
  await expect(ending(page, 'Save Transfer')).toBeDisabled()

  await demo.behave({ path: 'getByGroup', status: 503 })
  await page.goto('/select-receiving-store')
  // The stores come from an earlier visit to the page, and one of them can still be chosen and
  // used while the service is down.
  await expect(page.getByText('Showing previously loaded stores.')).toBeVisible()
  await expect(page.getByRole('option')).toHaveCount(3)
  await type(page, 'ndola')
  await page.keyboard.press('Enter')
  await expect(page.getByText('To Mulonga Fresh Ndola')).toBeVisible()

  await demo.behave({ path: 'transferLine', status: 503 })
  await page.goto('/view-stock-transfer?documentNumber=709&senderID=4102')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  // Whoever can't see the lines must not add them to the stock, so accepting waits for a reading
  // that succeeds.
  await expect(page.getByRole('button', { name: 'Accept Transfer' })).toBeDisabled()
})

test('a line that was never loaded is set to 0, and leaves the sent transfer', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/not-received-transfer')
  await act(page, '701', 'Edit Transfer')
  await expect(rows(page)).toHaveCount(4)
  await rows(page).first().getByRole('button', { name: 'Edit Quantity' }).click()
  await typeOver(page.getByRole('textbox', { name: 'Sending Qty' }), '0')
  await press(page, 'Update')
  // The line stays on the list and says what will become of it, so that the 0 can still be
  // corrected before the update.
  await expect(rows(page, 'Not sent: quantity 0')).toHaveCount(1)
  await expect(rows(page).first()).toContainText('each X 0')
  await ending(page, 'Update Transfer').click()
  await press(page, 'Update')
  await told(page, 'Sent Transfer Updated Successfully')
  const [update] = await demo.received('updateSentTransfer')
  // Four lines were listed and the one with 0 is left out of the request, which removes it from
  // the sent transfer.
  expect((update!.body as { items: unknown[] }).items).toHaveLength(3)
})

test('whoever takes everything off a sent transfer is told that it still stands', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/not-received-transfer')
  await act(page, '701', 'Edit Transfer')
  await expect(rows(page)).toHaveCount(4)
  await page.getByRole('checkbox', { name: 'Select All' }).click()
  await press(page, 'Delete Selected (4)')
  await press(page, 'Yes')
  // An empty update would not take the transfer back, so the page says that 701 stands and sends
  // nothing. This text is awaited first, so that the check for the absent message after it isn't
  // made too early.
  await expect(page.getByRole('main')).toContainText('Transfer 701 stays as it was')
  await expect(page.getByText('The selected items have been removed.')).toBeHidden()
  await expect(ending(page, 'Update Transfer')).toBeDisabled()
  expect(await demo.received('updateSentTransfer')).toEqual([])
})

test('nobody accepts other items than those on the screen', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/view-stock-transfer?documentNumber=709&senderID=4102')
  await expect(rows(page)).toHaveCount(3)
  await press(page, 'Accept Transfer')
  // Set only after the question has been opened, so what the sender has stored now differs from
  // what the receiver has on the screen.
  await demo.behave({
    path: 'transferLine',
    reply: [{ Plu: matches, Description: 'Matches', Selling: 113.5, Qty: 400 }],
  })
  // Their total is the same. Pressed once more, the question is still about the items that were seen.
  for (const timesRead of [3, 5]) {
    await press(page, 'Yes, Add to Stock!')
    await expect.poll(() => demo.received('transferLine')).toHaveLength(timesRead)
    await refused(page, 'The sender has changed this transfer.')
  }
  expect(await demo.received('acceptTransfer')).toEqual([])
  // Leaving the question shows the lines as they are now. Once they have been seen, a new question
  // about them can be confirmed.
  await press(page, 'Cancel')
  await expect(rows(page, 'Matches')).toContainText('each X 400')
  await press(page, 'Accept Transfer')
  await press(page, 'Yes, Add to Stock!')
  await told(page, 'Transfer 709 Accepted')
})

test('whoever unloads a transfer scans its goods to see what was sent of them', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/view-stock-transfer?documentNumber=709&senderID=4102')
  await expect(rows(page)).toHaveCount(3)
  // The code is read from the row itself, so the test doesn't depend on which items the transfer
  // holds. It needs a run of 13 digits in the last row.
  const [code] = (await rows(page).last().innerText()).match(/\d{13}/)!
  await scan(page, code)
  await expect(rows(page)).toHaveCount(1)
  await expect(rows(page, code)).toBeVisible()
  await scan(page, matches)
  await told(page, 'Not in this list: Kitwe Ware Matches')
  // The scan has narrowed the list to one row. The question about accepting concerns the whole
  // transfer, so all three rows have to be back when it is asked.
  await press(page, 'Accept Transfer')
  await expect(rows(page)).toHaveCount(3)
})

test('what sells in dollars is sent at its price in kwacha', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  // 7.5 in currency 2 has to become K 198, which is a rate of 26.4. Left unconverted, the line
  // would be sent at K 7.5.
  const item = { PLU: matches, Description: 'Matches', SellingIncl: 7.5, currency: 2 }
  await demo.behave({ path: 'Franchise_OnlineServer/stock/mulonga_cairo/', method: 'GET', reply: item })
  // Not every service names the currency of its prices.
  const { currency: _currency, ...listed } = { ...item, InclCost: 72, QTY: 68, othersQty: 7 }
  await demo.behave({ path: 'search_stock/matchOne', reply: listed })
  const found = { Plu: '6001000000001', Description: 'Rice', fromPrice: 7.5, fromQty: 20, cost: 72 }
  await demo.behave({ path: 'search_stock/match/', reply: [found] })
  await demo.behave({ path: 'below-min-by-supplier', reply: [{ ...item, PLU: '1', QTY: 1, InclCost: 72, ideaQty: 3 }] })
  await scanLine(page, matches, '2')
  await searchAndAdd(page, 'rice', '1')
  await press(page, 'Order below minimum')
  await expect(page.getByRole('dialog').locator('[data-row]').first()).toContainText('K 198')
  await page.getByRole('dialog').locator('[data-row]').first().click()
  await press(page, 'SAVE')
  // One line each from the scan, the search and the list of what is below minimum: whichever way
  // an item comes in, its price is converted, and converted once.
  await expect(rows(page, 'K 198 each')).toHaveCount(3)
})

test('a branch is sent what it is short of, and whoever sends more than the books hold is asked', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  const short = { PLU: matches, Description: 'Matches', QTY: 1, InclCost: 72, SellingIncl: 113.5, ideaQty: 24 }
  // Borrows the code of an item of which the demo's stock holds none, so the warning rests on the
  // sender's own stock and not on the QTY of 1 that this reply gives.
  const soldOut = { ...short, PLU: stock.find((item) => item.QTY === 0)!.PLU, Description: 'Sold out here too' }
  await demo.behave({ path: 'below-min-by-supplier', reply: [short, soldOut] })
  await press(page, 'Order below minimum')
  const offered = page.getByRole('dialog').locator('[data-row]')
  await offered.first().click()
  await offered.last().click()
  await press(page, 'SAVE')
  await expect(rows(page, 'Matches')).toContainText('X 24')
  await expect(rows(page, 'Matches')).not.toContainText('in stock here')
  // Either order of the two texts will do, and the s flag lets the dot run across line breaks
  // between the columns.
  await expect(rows(page, 'Sold out here too')).toContainText(/X 24.*0 in stock here|0 in stock here.*X 24/s)

  await ending(page, 'Send Stock').click()
  await expect(dialog(page, 'Send more than there is?')).toContainText(
    'Sold out here too: 0 in stock, and 24 would be sent.',
  )
  // This press answers the question. It warns and doesn't forbid, so both lines go out with the
  // full 24 that were suggested.
  await press(page, 'Send Stock')
  await told(page, 'Stock Sent Successfully')
  const [sent] = await demo.received('inititateTransfer')
  expect(sent!.body).toMatchObject({ items: [{ sendQty: 24 }, { sendQty: 24 }] })
})

test('what is on its way to a store that is short of it is not sent once more', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await press(page, 'Order below minimum')
  // Used again on later pages and in other stores: the locator finds the rows of whichever dialog
  // is open at that moment.
  const short = dialog(page).locator('[data-row]')
  const code = await short.first().locator('[data-column=PLU]').innerText()
  await short.first().click()
  await press(page, 'SAVE')
  await ending(page, 'Send Stock').click()
  await told(page, 'Stock Sent Successfully')

  // The next day it hasn't arrived yet.
  await page.goto('/transfer-items?storeID=4102')
  await press(page, 'Order below minimum')
  // An entry has to be visible before the missing code means anything, because a list that is
  // still loading would lack it too. The same wait stands before the two later checks.
  await expect(short.first()).toBeVisible()
  await expect(short.filter({ hasText: code })).toHaveCount(0)
  // The item is only hidden, not lost: with the box ticked it returns together with the number of
  // the transfer that brings it.
  await dialog(page).getByLabel('Also those on the way').check()
  await expect(short.filter({ hasText: code })).toContainText('On the way 724')

  // Nor does that store order it from its supplier meanwhile.
  await enterStore(page, 'mulonga_kabwata', '/stock-receive-items?isGRV=false&supplier=S001')
  await press(page, 'Order below minimum')
  await expect(short.first()).toBeVisible()
  await expect(short.filter({ hasText: code })).toHaveCount(0)
  await dialog(page).getByLabel('Also those on order or on the way').check()
  await expect(short.filter({ hasText: code })).toContainText('On the way 724')

  // Nor does a third store send it.
  await enterStore(page, 'mulonga_ndola', '/transfer-items?storeID=4102')
  await press(page, 'Order below minimum')
  await expect(short.first()).toBeVisible()
  await expect(short.filter({ hasText: code })).toHaveCount(0)
})

test('whoever loads the goods of a list is told what it holds of an item already', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  // 66 and 4 are counted separately, and the note has to give their sum of 70. Waiting for each
  // line keeps the second scan from starting before the first is listed.
  for (const quantity of ['66', '4']) {
    await scanLine(page, matches, quantity)
    await expect(rows(page, `X ${quantity}`)).toBeVisible()
  }
  await press(page, 'Scan Barcode')
  await enter(page, 'Barcode', matches)
  await expect(dialog(page)).toContainText('Adds to the 70 listed')
  await press(page, 'Close')
  await press(page, 'Search')
  // The search page has to give the same note as the scan dialog, though the goods are listed on
  // another page.
  await scan(page, matches)
  await expect(rows(page, 'Matches')).toContainText('Adds to the 70 listed')
})

test('a scan says what the other store has yet to create, and what nobody knows', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  // With this answer none of the three codes is found for both stores. The first two are known
  // here and are named as missing at the other store, while 999999 is known nowhere and gets a
  // message of its own.
  await demo.behave({ path: 'search_stock/matchOne', reply: '' })
  await press(page, 'Scan Barcode')
  await scan(page, matches, steak, '999999')
  await told(page, /Missing at Mulonga Fresh Kabwata: .*Matches.*, .*T-Bone.*\. "Search" leads to "Add Missing Item"/)
  await told(page, 'Item Not Found! 999999')
})

test('the codes that nobody knows stay to be read, and lie over no button', async ({ page, signIn, demo }) => {
  await page.setViewportSize({ width: 390, height: 500 })
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await scanLine(page, matches, '2')
  await demo.behave({ path: 'search_stock/matchOne', reply: '' })
  await scan(page, steak, '999999')
  await told(page, /Missing at Mulonga Fresh Kabwata/)
  // A ratio of 1 asks for the whole message on the small screen, not just an edge of it.
  await expect(page.getByText(/Missing at Mulonga Fresh Kabwata/)).toBeInViewport({ ratio: 1 })
  await told(page, 'Item Not Found! 999999')
  await press(page, 'Close')
  // A trial click checks that the button can be hit and is covered by nothing, but doesn't press
  // it, so the transfer stays as it is.
  for (const name of [/^Save Transfer/, /^Send Stock/]) await button(page, name).click({ trial: true })

  await page.setViewportSize({ width: 1280, height: 800 })
  await press(page, 'Order below minimum')
  await dialog(page).locator('[data-row]').first().click()
  // The same check for the buttons of a dialog on a larger screen. The message is still to be read
  // afterwards, so it may neither be covered up for good nor vanish when a dialog opens.
  for (const name of ['Close', 'SAVE']) await button(dialog(page), name).click({ trial: true })
  await told(page, 'Item Not Found! 999999')
})

test('a scanned item gets its count, however long the page takes to draw', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  // Waits for the page to be ready before its drawing is slowed down, so only the scan and what
  // follows it are delayed.
  await expect(ending(page, 'Send Stock')).toBeEnabled()
  await page.evaluate(() => {
    // The original has to be kept in a variable first, or the replacement would call itself. Each
    // frame now comes at least 300 ms late, and the cast gives the timer's return value the type
    // that a frame request must have.
    const draw = globalThis.requestAnimationFrame
    globalThis.requestAnimationFrame = (step) => globalThis.setTimeout(() => draw(step), 300) as unknown as number
  })
  await scan(page, matches)
  await expect(page.getByRole('textbox', { name: 'Sending QTY' })).toBeVisible()
  // The promise hands its own resolve to the slowed function and so lasts one late frame. Work
  // that was put off to an earlier frame has run by then, and the 3 must still land in the
  // quantity field.
  await page.evaluate(() => new Promise(requestAnimationFrame))
  await type(page, '3\n')
  await expect(rows(page, 'Matches')).toContainText('each X 3')
})

test('the last item that was counted is not left off the transfer', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await press(page, 'Scan Barcode')
  await scan(page, matches)
  await type(page, '3')
  // The 3 has been typed but not saved. Closing has to ask instead of dropping it, and Stay has to
  // bring back the field with the 3 still in it.
  await press(page, 'Close')
  await expect(dialog(page)).toContainText('is not on the transfer yet')
  await press(page, 'Stay')
  const count = page.getByRole('textbox', { name: 'Sending QTY' })
  await expect(count).toHaveValue('3')
  await count.click()
  // Tab leaves the field and Enter presses what comes next. For whoever works by keyboard, that
  // has to save the line.
  for (const key of ['Tab', 'Enter']) await page.keyboard.press(key)
  await expect(rows(page, 'Matches')).toContainText('each X 3')
})

test('whoever closes a message goes on typing where the keyboard was', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await press(page, 'Scan Barcode')
  await scan(page, '999999')
  await told(page, 'Item Not Found! 999999')
  await button(page, 'Close message').click()
  // No field is named: closing the message with the mouse has to return the focus to the barcode
  // field, or these keys would go nowhere.
  await type(page, `${matches}\n`)
  await expect(page.getByRole('textbox', { name: 'Sending QTY' })).toBeFocused()
})

test('a transfer that may be accepted is not rejected unasked', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/view-stock-transfer?documentNumber=709&senderID=4102')
  await press(page, 'Accept Transfer')
  // The connection breaks without an answer, so the page can't tell whether the transfer was
  // accepted. It has to say so, and rejecting the same transfer afterwards needs a question first.
  await page.route(/acceptTransfer/, (route) => route.abort('connectionreset'))
  await press(page, 'Yes, Add to Stock!')
  await refused(page, 'This may have been saved all the same')
  await press(page, 'Cancel')
  await press(page, 'Reject Transfer')
  await page.getByRole('textbox', { name: 'Reason' }).fill('Short date')
  await press(page, 'Reject Transfer')
  await press(page, "Don't Send")
  // Had the rejection gone out, the goods could have been booked in by one call and turned down by
  // the other.
  expect(await demo.received('rejectTransfer')).toEqual([])
})

test('changes to a sent transfer are never dropped in silence', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/not-received-transfer')
  await act(page, '701', 'Edit Transfer')
  await scanLine(page, matches, '3')
  await press(page, 'Search')
  await page.getByRole('link', { name: 'Add Missing Item' }).click()
  await expect(page.getByRole('heading', { name: 'Add Missing Item' })).toBeVisible()
  await expect(page.getByText('Choose the item that Mulonga Fresh Kabwata lacks')).toBeVisible()
  // The titles are in the order of the way back: from the missing item to the search, then to the
  // transfer. The step after that would leave the edit, and there the question comes.
  for (const title of ['Select Item to Send', 'Items to Send']) {
    await page.goBack()
    await expect(page.getByRole('heading', { name: title })).toBeVisible()
  }
  await page.goBack()
  await press(page, 'Keep Editing')
  await expect(page).toHaveURL(/transfer-items/)
  await expect(rows(page).last()).toContainText('each X 3')
  // One lock, taken on opening, covers the side roads too. Nothing was given back in between, so
  // nobody else could get in.
  expect(await demo.received('setEditing')).toHaveLength(1)

  // A page that was about to be closed has given up its lock, and somebody else may have it.
  await page.evaluate(() => dispatchEvent(new PageTransitionEvent('pagehide')))
  await demo.behave({ path: 'setEditing/701/true', status: 409, reply: { message: 'Mutinta edits it' }, times: 1 })
  await ending(page, 'Update Transfer').click()
  await press(page, 'Update')
  await refused(page, 'Mutinta edits it')
  // The update has to take the lock again before it writes. As that is refused, the lines that the
  // other person is working on are not overwritten.
  expect(await demo.received('updateSentTransfer')).toEqual([])
  await press(page, 'Cancel')

  // The browser brings the page back instead.
  await demo.behave({ path: 'setEditing/701/true', status: 409, reply: { message: 'It was received meanwhile' } })
  await page.evaluate(() => dispatchEvent(new PageTransitionEvent('pageshow')))
  await expect(page.getByRole('alertdialog')).toContainText(/Your changes were not saved.*received meanwhile/s)
  await expect(page).toHaveURL(/not-received-transfer/)
})

/** A colleague has the same one open. */
async function openSavedTransfer(page: Page, context: BrowserContext): Promise<Page> {
  // A page of the same context shares the cookies and local storage but has a session storage of
  // its own, so signIn must have run before this is called.
  const colleague = await context.newPage()
  for (const one of [page, colleague]) {
    await one.goto('/transfer-items?storeID=4102&documentNumber=700')
    // Both must have read the four lines before either changes any, or there would be no outdated
    // copy to test with.
    await expect(rows(one)).toHaveCount(4)
  }
  return colleague
}

test('no stock leaves by a saved transfer before each who goes on with it has seen the lines of both', async ({
  page,
  context,
  signIn,
  demo,
}) => {
  await signIn()
  const colleague = await openSavedTransfer(page, context)
  await scanLine(colleague, matches, '5')
  await ending(colleague, 'Save Transfer').click()
  await press(colleague, 'Save')
  await told(colleague, 'Saved Successfully')

  // Changes the first line on this page while it still holds the version from before the
  // colleague's save.
  await act(page, '', 'Edit Quantity')
  await enter(page, 'Sending Qty', '7')
  await ending(page, 'Send Stock').click()
  // The first press doesn't send. It brings in the colleague's line beside the own change, and
  // only a second press, made with both in sight, lets the goods go.
  await told(page, 'Somebody else has changed this transfer meanwhile.')
  await expect(rows(page, 'each X 5')).toHaveCount(1)
  expect(await demo.received('inititateTransfer')).toEqual([])
  await ending(page, 'Send Stock').click()
  await told(page, 'Stock Sent Successfully')
  const [sent] = await demo.received('inititateTransfer')
  // The four stored lines come first, with the own 7 on the first of them, and the colleague's 5
  // of Matches follow as the fifth.
  expect(sent!.body).toMatchObject({ items: [{ sendQty: 7 }, {}, {}, {}, { Plu: matches, sendQty: 5 }] })
})

test('a transfer that a colleague has dealt with is neither sent, saved, deleted nor gone on with', async ({
  page,
  context,
  signIn,
  demo,
}) => {
  await signIn()
  const colleague = await openSavedTransfer(page, context)
  await ending(colleague, 'Send Stock').click()
  await told(colleague, 'Stock Sent Successfully')
  const words = 'Transfer 700 has been sent already, by Chanda.'
  await ending(page, 'Send Stock').click()
  await expect(page.getByText(words)).toBeVisible()
  // The refusal of the save shows the same words, so the earlier notice has to go first, or it
  // could pass for the new one.
  await clearNotices(page)
  await ending(page, 'Save Transfer').click()
  await press(page, 'Save')
  await refused(page, words)
  // This one request is the colleague's. The outdated page must have added none.
  expect(await demo.received('inititateTransfer')).toHaveLength(1)
  expect(await demo.received('saveTransferOnline')).toEqual([])

  const another = await context.newPage()
  for (const one of [page, colleague, another]) {
    await one.goto('/rejected-stock-transfer')
    await expect(rows(one, '703')).toHaveCount(1)
  }
  // Both questions are opened before either is answered, so the second answer is about a transfer
  // that is gone by then.
  for (const one of [page, colleague]) await act(one, '703', 'Delete Transfer')
  await press(colleague, 'Yes, delete it!')
  await told(colleague, 'Transfer Deleted successfully')
  await press(page, 'Yes, delete it!')
  await refused(page, "Transfer 703 isn't in this list any more")
  expect(await demo.received('deleteTransfer')).toHaveLength(1)
  // The third page still shows the row from before the deletion. Edit Transfer has to check anew,
  // drop the row and send nothing.
  await act(another, '703', 'Edit Transfer')
  await told(another, "Transfer 703 isn't in this list any more")
  await expect(rows(another, '703')).toHaveCount(0)
  expect(await demo.received('editReject')).toEqual([])
})

test('whoever comes back to a stored transfer sees what others have made of it', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/not-received-transfer')
  await act(page, '701', 'Edit Transfer')
  await scanLine(page, matches, '3')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  // The 3 that were scanned are given up knowingly here, so they must not come back further down.
  await press(page, 'Leave')
  await expect(page).toHaveURL('/dashboard')
  const changed = { Plu: matches, Description: 'Matches', sendPrice: 2, sendQty: 77, cost: 1, instructions: [] }
  // Only set after the page has been left. Coming back has to read the lines again and show this
  // single one with 77, not the copy that was shown before.
  await demo.behave({ path: 'getItemsByDocumentNumber', reply: [changed] })
  await page.goBack()
  await expect(rows(page)).toHaveCount(1)
  await expect(rows(page)).toContainText('each X 77')
})

test('whoever stops waiting for an edit leaves no transfer locked, and a dead service keeps nobody in it', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/not-received-transfer')
  // The lock is still on its way when the user gives up, two seconds before its answer. It may be
  // granted nonetheless, so a release has to follow, and that is why the paths are polled.
  await demo.behave({ path: 'setEditing/701/true', delay: 2000, times: 1 })
  await act(page, '701', 'Edit Transfer')
  await page.keyboard.press('Escape')
  await press(page, 'Stop Waiting')
  await told(page, 'Cannot edit this transfer right now. Please try again.')
  const locks = async () => (await demo.received('setEditing')).map(({ path }) => path.split('/').at(-1)).join(' ')
  await expect.poll(locks).toBe('true false')

  // The empty function is a placeholder until the promise puts its resolve here, which it does at
  // once. From then on deliver() lets the held scripts through.
  let deliver = () => {}
  const isDelivered = new Promise<void>((resolve) => (deliver = resolve))
  // Holds back the page's scripts, so the user can give up while the code of the edit page is
  // still loading. fallback passes each request on to the handling it would have had otherwise.
  await page.route(/assets.*js$/, (route) => isDelivered.then(() => route.fallback()))
  const code = page.waitForRequest(/assets.*js$/)
  await act(page, '701', 'Edit Transfer')
  await code
  await page.keyboard.press('Escape')
  await press(page, 'Stop Waiting')
  deliver()
  // The lock taken for a page that nobody waits for any more has to be given back as well, which
  // adds a second pair.
  await expect.poll(locks).toBe('true false true false')

  await act(page, '701', 'Edit Transfer')
  await expect(ending(page, 'Update Transfer')).toBeEnabled()
  // Now the release itself hangs for a minute. Leaving must not depend on its answer: Stop Waiting
  // has to lead to the list straight away.
  await demo.behave({ path: 'setEditing/701/false', delay: 60_000 })
  await page.goBack()
  await expect.poll(locks).toBe('true false true false true false')
  await page.keyboard.press('Escape')
  await press(page, 'Stop Waiting')
  await expect(page.getByRole('heading', { name: 'Transfers Not Yet Received' })).toBeVisible()
})

test('a transfer whose change was cut off is taken up again on the same device', async ({ page, context, signIn }) => {
  await signIn()
  await page.goto('/not-received-transfer')
  await act(page, '701', 'Edit Transfer')
  await rows(page).first().getByRole('button', { name: 'Edit Quantity' }).click()
  await typeOver(page.getByRole('textbox', { name: 'Sending Qty' }), '99')
  await press(page, 'Update')
  await expect(rows(page, 'each X 99')).toHaveCount(1)
  // Like a phone that drops the page, it frees nothing.
  await page.goto('chrome://crash').catch(() => undefined)
  // The new page shares the local storage of the crashed one but not its session storage, much
  // like an app that is started again on the same phone.
  const next = await context.newPage()
  await next.goto('/not-received-transfer')
  await act(next, '701', 'Edit Transfer')
  await press(dialog(next, 'Go on changing this transfer?'), 'Go On')
  await told(next, 'before the page was cut off')
  await expect(rows(next, 'each X 99')).toHaveCount(1)
  await ending(next, 'Update Transfer').click()
  await press(next, 'Update')
  await told(next, 'Sent Transfer Updated Successfully')
  // After the update the edit opens without a question: the draft has served its purpose, and the
  // 99 now comes from the stored transfer.
  await act(next, '701', 'Edit Transfer')
  await expect(rows(next, 'each X 99')).toHaveCount(1)
})

test('what was typed or scanned on a side road is not dropped unasked', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await press(page, 'Search')
  await enter(page, 'Item Description', 'rice')
  await expect(rows(page).first()).toBeVisible()
  // Keeps the repeated search under way for a second, long enough to type a quantity while the
  // earlier results are still shown.
  await demo.behave({ path: 'search_stock/match/', delay: 1000, times: 1 })
  await press(page, 'Search')
  // Typed into the earlier results, it would be gone with them.
  await rows(page).first().getByRole('textbox').click()
  await type(page, '4')
  await expect(page.getByText('1 with a quantity')).toBeVisible()
  // A search that is started with a quantity in place must keep it, so the count of 1 has to hold
  // after this press too.
  await press(page, 'Search')
  await expect(page.getByText('1 with a quantity')).toBeVisible()
  await page.getByRole('link', { name: 'Add Missing Item' }).click()
  await press(page, 'Stay')
  await press(page, 'Add to Transfer')
  await expect(rows(page, 'each X 4')).toHaveCount(1)

  await scanLine(page, steak, '3')
  await expect(page.getByRole('button', { name: 'Medium' })).toBeVisible()
  await page.goBack()
  await expect(page.getByText('What was scanned or chosen last is not on the transfer yet.')).toBeVisible()
  // Going back is held up as long as the T-Bone has no answer at all. Staying must leave the
  // question open to be answered.
  await press(page, 'Stay')
  await press(page, 'Medium')
  await expect(page.getByRole('heading', { name: 'Served with' })).toBeVisible()
  await page.goBack()
  // After the first answer the line is on the transfer, so this time going back asked nothing and
  // the 3 can be edited.
  await act(page, 'each X 3', 'Edit Quantity')
  await typeOver(page.getByRole('textbox', { name: 'Sending Qty' }), '5')
  await press(page, 'Update')
  // Returns to the options of a line whose quantity has been changed to 5 meanwhile. Answering
  // there again must alter that line, not write back the 3 from the scan or add another.
  await page.goForward()
  await press(page, 'Medium')
  await expect(page.getByRole('heading', { name: 'Served with' })).toBeVisible()
  await page.goBack()
  await expect(rows(page, 'each X 5')).toHaveCount(1)
})

test('leaving the store in the middle of an edit frees the transfer', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/not-received-transfer')
  await act(page, '701', 'Edit Transfer')
  await expect(ending(page, 'Update Transfer')).toBeEnabled()
  await page.getByRole('button', { name: 'Toggle Menu' }).click()
  for (const name of ['Sign Out', 'Switch Store', 'Yes, Log Out!']) await page.getByRole('button', { name }).click()
  await expect(page.getByText('Showing 4 store(s)')).toBeVisible()
  // The release has to name the store that is being left, even though the page is already choosing
  // another. Exactly one is expected, and polling gives it time to arrive.
  await expect.poll(() => demo.received('mulonga_cairo/setEditing/701/false')).toHaveLength(1)
})

test('a phone that drops the page of a transfer loses no line of it', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await scanLine(page, matches, '4')
  await scanLine(page, '6001000110267', '2')
  await page.reload()
  await expect(dialog(page, 'Go on with this transfer?')).toContainText('Items listed: 2')
  // No stray key or tap gives it up.
  await page.keyboard.press('Escape')
  await page.mouse.click(5, 400)
  await press(page, 'Go On')
  await expect(rows(page)).toHaveCount(2)
  // The request arrives but its answer doesn't, so the reload below falls in the time when nobody
  // can tell whether the goods were sent.
  await demo.behave({ path: 'inititateTransfer', delay: 60_000, times: 1 })
  await ending(page, 'Send Stock').click()
  await expect.poll(() => demo.received('inititateTransfer')).toHaveLength(1)
  expect((await demo.received('inititateTransfer'))[0]!.body).toMatchObject({ items: [{ sendQty: 4 }, { sendQty: 2 }] })

  await page.reload()
  // The draft has to be offered with that warning, because going on with it could send the same
  // goods twice.
  await expect(dialog(page, 'Go on with this transfer?')).toContainText('may have been sent')
  await press(page, 'Start Anew')
  await expect(page.getByText('No items yet.')).toBeVisible()
  await page.reload()
  // Start Anew has to remove the stored draft too. The empty list is awaited first, so that the
  // missing dialog isn't just one that hasn't appeared yet.
  await expect(page.getByText('No items yet.')).toBeVisible()
  await expect(dialog(page)).toHaveCount(0)

  await press(page, 'Search')
  await enter(page, 'Item Description', 'rice')
  await typeOver(rows(page).first().getByRole('textbox'), '7')
  await typeOver(rows(page).nth(2).getByRole('textbox'), '5')
  // Leaves the last field, so the 5 has been taken in before the page is dropped.
  await page.keyboard.press('Tab')
  // An app that the phone has ended begins without the tab's storage.
  await page.evaluate(() => sessionStorage.clear())
  await page.reload()
  await press(page, 'Go On')
  await expect(page.getByText('2 with a quantity')).toBeVisible()
  await press(page, 'Add to Transfer')
  await expect(rows(page)).toHaveCount(2)
  await press(page, 'Search')
  // Once the quantities are on the transfer, nothing may be left to restore in the search. The
  // reload checks that again, as a leftover draft would offer the same goods once more.
  await expect(page.getByText('Search by code or description.')).toBeVisible()
  await page.reload()
  await expect(page.getByText('Search by code or description.')).toBeVisible()
})
