/*
 * Drives the shop's screens in a browser with barcode scans and keystrokes, and checks that a
 * code, a count and a price end up where they belong. A test signs in, opens a screen, sends scans
 * and text in quick succession, then reads fields, rows, messages and the requests that the demo
 * service received. Through demo.behave it slows or refuses chosen requests, so that input arrives
 * while a look-up or a write still runs. The goods are picked once and shared by the tests. Within
 * a test the steps build on each other, so a later figure may depend on an earlier scan.
 */
import { field as priceField } from '../areaSteps/prices.ts'
import { purchasesIn, receivingOpenings } from '../areaSteps/receiving.ts'
import { stock } from '../areaSteps/stock.ts'
import { expectFinalized, finalize, scanAndCount, searchField, startCount } from '../areaSteps/stockTake.ts'
import { ending, matches } from '../areaSteps/transfers.ts'
import {
  button,
  dialog,
  field,
  fromMenu,
  press,
  rows,
  scan,
  scanFromAfar,
  scanWireless,
  told,
  type,
  typeOver,
} from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

const items = purchasesIn().listed('S004')
/**
 * The cast tells the type checker that three items are there, but checks nothing at run time. With
 * fewer than three purchases for S004, a test fails where it reads the missing item's PLU.
 */
const [first, second, third] = items as [(typeof items)[0], (typeof items)[0], (typeof items)[0]]
/**
 * The tests take goods from this list by position, up to index 6, so it must hold at least seven.
 * Another order of the stock changes which goods they scan.
 */
const barcodes = stock.filter(({ PLU, archived }) => PLU.length === 13 && !archived)

/**
 * A locator rather than a value: it is resolved anew at every look, so an expectation on it waits
 * until the row has come and bears its count.
 */
const quantityOf = (page: Page, plu: string) => rows(page, plu).locator('[data-column=receivedQty]')

/**
 * Returns once the description has the focus, so that a scan right afterwards meets a page that is
 * ready for it. Without an invoice number the field for it is left as it is; the tests that
 * finalize a delivery pass one.
 */
async function openDelivery(page: Page, invoice = '') {
  await page.goto('/stock-receive-items?isGRV=true&supplier=S004')
  await expect(page.getByRole('combobox', { name: 'Description' })).toBeFocused()
  if (invoice) await typeOver(page.getByLabel('Supplier Invoice No.'), invoice)
}

test('a code is never the count of the item before it', async ({ page, signIn }) => {
  await signIn()
  await openDelivery(page)
  await scan(page, first.PLU)
  await expect(field(page, 'Quantity Received')).toBeFocused()
  // Forgotten: the item waits for its count, and the next code is named.
  await scan(page, '2347')
  await expect(dialog(page, `${first.Description} has not been added yet`)).toContainText('2347 was not taken.')
  // The count of the item that was not taken.
  await type(page, '7\n')
  await expect(dialog(page)).toHaveCount(0)
  await expect(field(page, 'Quantity Received')).toBeFocused()
  // Empty means that neither the code 2347 nor the 7, which was typed at the question, was taken
  // as the count of the first item.
  await expect(field(page, 'Quantity Received')).toHaveValue('')

  await type(page, '12')
  // No Enter follows the 12. The next scan itself adds the waiting item with its count, and then
  // opens the second one.
  await scan(page, second.PLU)
  await expect(quantityOf(page, first.PLU)).toHaveText('12')
  await expect(page.getByText(second.Description)).toBeVisible()
  await field(page, 'Line Cost (K)').click()
  await type(page, '250')
  await field(page, 'Quantity Received').click()
  await type(page, '3')
  // The focus leaves the count before the scan. The waiting 3 must still go to the second item,
  // and no digit of the code may be appended to INV-7.
  await page.getByLabel('Supplier Invoice No.').click()
  await type(page, 'INV-7')
  await scan(page, third.PLU)
  await expect(quantityOf(page, second.PLU)).toHaveText('3')
  await expect(page.getByLabel('Supplier Invoice No.')).toHaveValue('INV-7')
  await expect(field(page, 'Quantity Received')).toBeFocused()

  // The code's first character has landed in the count by the time that the others come.
  await type(page, '28')
  await scanWireless(page, first.PLU)
  // Still 28: a digit of the code that had landed behind it must have been taken out again before
  // the item was added.
  await expect(quantityOf(page, third.PLU)).toHaveText('28')
  // The first item already has a row from its count of 12, and now it also waits for a new count,
  // so its description stands there twice.
  await expect(page.getByText(first.Description)).toHaveCount(2)
  await type(page, '5')
  await scanFromAfar(page, second.PLU)
  // The second delivery of the same item is added to its row instead of replacing the count: 12 +
  // 5 = 17.
  await expect(quantityOf(page, first.PLU)).toHaveText('17')
})

test('a count that was refused waits in its place, and the next one goes to the item that was scanned for it', async ({
  page,
  signIn,
  demo,
}) => {
  const [refused, next] = barcodes as [(typeof barcodes)[0], (typeof barcodes)[0]]
  const countOf = ({ Description }: typeof refused) =>
    page.getByLabel(`Counted Quantity of ${Description}`, { exact: true })
  await signIn()
  await page.goto('/stock-take')
  await press(page, 'Start Stock Take')
  for (const [item, count] of [
    [refused, '1,250'],
    [next, '24'],
  ] as const) {
    await scan(page, item.PLU)
    await expect(countOf(item)).toBeFocused()
    await type(page, count)
  }
  await expect(countOf(refused)).toHaveValue('1,250')
  await press(page, 'Finalize Stock Take')
  // The refused count stops the finalizing, and the focus goes back to its field rather than
  // staying with the item that was scanned last.
  await expect(countOf(refused)).toBeFocused()
  await scan(page, refused.PLU)
  await expect(countOf(refused)).toBeFocused()
  // Typed over the old text, not behind it: the request below has to carry 1250.
  await type(page, '1250')
  await finalize(page)
  await expectFinalized(page)
  // The order counts, as toMatchObject compares arrays place by place and by length. The refused
  // item comes second although it was scanned first, because its count was accepted later.
  const lines = [
    { plu: next.PLU, countedQty: 24 },
    { plu: refused.PLU, countedQty: 1250 },
  ]
  expect(await demo.received('apply-chunk')).toMatchObject([{ body: { lines } }])
})

test('counts find their items while the look-ups take a second, and an unknown code drops only its own', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openDelivery(page)
  // Matches a path that ends in stock, a word and a code of digits, which is the look-up of one
  // item. It is set after the page has opened.
  await demo.behave({ path: /stock\/\w+\/\d+$/, delay: 1000 })
  const counted = [first.PLU, '990011223344', second.PLU, third.PLU]
  for (const [place, code] of counted.entries()) {
    await scan(page, code)
    // Nothing is awaited between the scans, so the counts 1 to 4 are typed while look-ups are
    // still out. The unknown code stands at place 1, so the 2 is the count that belongs to it.
    await type(page, `${place + 1}\n`)
  }
  await told(page, 'Item Not Found! 990011223344')
  await told(page, '"2" was typed ahead, and is not taken.')
  await expect(rows(page)).toHaveCount(3)
  // The counts must keep to their codes: 1, 3 and 4. If the unknown code only left a gap, the
  // second item would get the 2 and the third one the 3.
  for (const [PLU, count] of [
    [first.PLU, '1'],
    [second.PLU, '3'],
    [third.PLU, '4'],
  ] as const)
    await expect(quantityOf(page, PLU)).toHaveText(count)
  await expect(page.getByRole('combobox', { name: 'Description' })).toHaveValue('')
})

test('a delivery that is finalized at once takes along what is still looked up, and waits where a code is unknown', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openDelivery(page, 'INV-8')
  await demo.behave({ path: /stock\/\w+\/\d+$/, delay: 700 })
  // Finalizes right behind the last count, without waiting for a row, so the press comes while the
  // look-ups are still out.
  const countThenFinalize = async (...items: [code: string, count: string][]) => {
    for (const [code, count] of items) {
      await scan(page, code)
      await type(page, `${count}\n`)
    }
    await press(page, 'Finalize GRV')
  }
  await countThenFinalize([first.PLU, '3'], ['990011223344', '2'])
  await told(page, 'Item Not Found! 990011223344')
  await told(page, '"2" was typed ahead, and is not taken. Nothing was sent.')
  // The known item keeps its row and count although the delivery was held back, so the second
  // round only has to add to it.
  await expect(quantityOf(page, first.PLU)).toHaveText('3')
  await countThenFinalize([second.PLU, '5'], [third.PLU, '7'])
  await expect(dialog(page, 'Do you want to Print GRV?')).toBeVisible()
  // Exactly one request may have arrived. That shows that the first round sent nothing, and that
  // the second one waited for both look-ups: 3 from before, then 5 and 7.
  expect(await demo.received('CreateGRV')).toMatchObject([{ body: { items: [{ qty: 3 }, { qty: 5 }, { qty: 7 }] } }])
})

test('a delivery is not left unasked while its last item is looked up, which then holds up no other screen', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openDelivery(page, 'INV-9')
  // The look-up must outlast these steps: the link is clicked while the finalizing still waits for
  // the item, and only then is there something to ask about.
  const finalizeAndLeave = async (code: string, answer: string) => {
    await scan(page, code)
    await type(page, '5\n')
    await press(page, 'Finalize GRV')
    await page.getByRole('link', { name: 'Dashboard' }).click()
    await press(dialog(page, 'Leave without the last item?'), answer)
  }
  // Long enough for the question to be answered, short enough for the delivery to be completed
  // after "Stay".
  await demo.behave({ path: first.PLU, delay: 1500 })
  await finalizeAndLeave(first.PLU, 'Stay')
  await expect(dialog(page, 'Do you want to Print GRV?')).toBeVisible()
  expect(await demo.received('CreateGRV')).toMatchObject([{ body: { items: [{ qty: 5 }] } }])

  await openDelivery(page)
  // A minute is far more than the rest of the test needs, so this look-up is still open while the
  // stock take is finalized.
  await demo.behave({ path: second.PLU, delay: 60_000 })
  await finalizeAndLeave(second.PLU, 'Leave')
  await fromMenu(page, 'Stock Take')
  await press(page, 'Start Stock Take')
  await scanAndCount(page, barcodes[0]!, '7')
  await press(page, 'Finalize Stock Take')
  // The limit of 10 seconds lies well below the look-up's 60. If the stock take waited for what
  // the abandoned delivery had begun, the button would come too late.
  await expect(button(page, 'Yes, finalize stock take!')).toBeVisible({ timeout: 10_000 })
})

test('whoever looks at the goods loses nothing after an unknown code, or after a search that found nothing', async ({
  page,
  signIn,
}) => {
  await signIn()
  // The same steps run with isGRV true and false, so both kinds of receiving have to behave alike.
  for (const isVoucher of [true, false]) {
    await page.goto(`/stock-receive-items?isGRV=${isVoucher}&supplier=S004`)
    const description = page.getByRole('combobox', { name: 'Description' })
    await expect(description).toBeFocused()
    await type(page, 'zzzz')
    await expect(page.getByText('Nothing found.')).toBeVisible()
    // The search still holds "zzzz" and its empty result. The code must replace that text, or the
    // look-up would be for a mixture of both.
    await scan(page, first.PLU)
    await expect(field(page, 'Quantity Received')).toBeFocused()
    await type(page, '24\n')
    await scan(page, '990011223344')
    await told(page, 'Item Not Found! 990011223344')
    // Somebody who looks at the goods types the count without having seen the message. The 12 must
    // be named as dropped, and must not remain in the search as the beginning of the next code.
    await type(page, '12\n')
    await told(page, '"12" was typed for 990011223344, and is not taken.')
    await expect(description).toHaveValue('')
    await expect(description).toBeFocused()
    await scan(page, second.PLU)
    await expect(field(page, 'Quantity Received')).toBeFocused()
    await type(page, '6\n')
    await expect(quantityOf(page, first.PLU)).toHaveText('24')
    await expect(quantityOf(page, second.PLU)).toHaveText('6')

    await scan(page, '990011223355')
    // The second unknown code joins the first in one message, so a person who looks up late still
    // learns of both.
    await told(page, 'Item Not Found! 990011223344, 990011223355')
    // The focused element that contains the description field, not the field itself. After an
    // unknown code the focus rests there, so a count typed blindly does not land in the search.
    const around = page.locator(':focus').filter({ has: description })
    await expect(around).toBeVisible()
    // The scanner misreads the label, so its digits are typed.
    await type(page, `${third.PLU}\n`)
    await expect(field(page, 'Quantity Received')).toBeFocused()
    await type(page, '8\n')
    await expect(quantityOf(page, third.PLU)).toHaveText('8')

    await scan(page, '990011223366')
    await expect(around).toBeVisible()
    // What is typed before the look-up has ended is dropped.
    await expect(async () => {
      if (await around.isVisible()) await page.keyboard.press('Tab')
      await expect(description).toBeFocused({ timeout: 500 })
    }).toPass()
  }
})

test('a count that is typed ahead lands whole, from a keyboard on the screen too, and a press into the search cuts nothing off', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await startCount(page)
  // Holds back the search of the stock take for a second, so that the digits are typed before the
  // item's count field can have the focus.
  await demo.behave({ path: 'browse', delay: 1000 })
  // A session of the Chrome DevTools Protocol, which Playwright offers for Chromium only. It is
  // needed because the keyboard of Playwright has no call for a composition.
  const browser = await page.context().newCDPSession(page)
  /** Such a keyboard tells no keys, only the text that it writes, or a word that it may still complete. */
  const onScreen = {
    'digit by digit': async (text: string) => {
      // insertText raises an input event but no keydown or keyup, so code that listens for keys
      // alone would miss these digits.
      for (const digit of text) await page.keyboard.insertText(digit)
    },
    'as a word': async (text: string) => {
      // Composes ever longer beginnings and then commits the whole. For "125" the field is shown
      // "1", "12" and "125" as unfinished text, each in place of the one before, and then gets
      // "125" for good.
      for (const end of text.split('').keys()) {
        const word = text.slice(0, end + 1)
        await browser.send('Input.imeSetComposition', { text: word, selectionStart: end + 1, selectionEnd: end + 1 })
      }
      await browser.send('Input.insertText', { text })
    },
  }
  const [byDigits, byWord, pressed] = barcodes as [(typeof barcodes)[0], (typeof barcodes)[0], (typeof barcodes)[0]]
  const countOf = ({ Description }: typeof pressed) => page.getByLabel(`Counted Quantity of ${Description}`)
  for (const [item, typeText] of [
    [byDigits, onScreen['digit by digit']],
    [byWord, onScreen['as a word']],
  ] as const) {
    await scan(page, item.PLU)
    await typeText('125')
    await expect(countOf(item)).toHaveValue('125')
    // The search holds the code and nothing behind it: the digits went to the count and left no
    // copy here.
    await expect(searchField(page)).toHaveValue(item.PLU)
  }
  await scan(page, pressed.PLU)
  await type(page, '347')
  await searchField(page).click()
  // One Backspace empties the whole search. The count must still be 347 and not 34, though the
  // click and the key came right after the digits.
  await page.keyboard.press('Backspace')
  await expect(searchField(page)).toHaveValue('')
  await expect(countOf(pressed)).toHaveValue('347')
})

test('no question is confirmed by a scan, and no button is pressed', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-take')
  await press(page, 'Start Stock Take')
  const [counted, forgotten] = [barcodes[0]!, barcodes[1]!]
  await scan(page, counted.PLU)
  await type(page, '8\n')
  await press(page, 'Finalize Stock Take')
  // The question about finalizing is open. A scan types like a keyboard, so one of its keys could
  // confirm it; instead the code is named as not taken.
  await scan(page, forgotten.PLU)
  await told(page, `${forgotten.PLU} was not taken. Finish with this window`)
  await press(page, 'Cancel')
  // After "Cancel" the focus is back on the button, which makes the next scan the hard case: a key
  // of it that reached the button could start the finalizing again.
  await expect(page.getByRole('button', { name: 'Finalize Stock Take' })).toBeFocused()
  await scan(page, forgotten.PLU)
  await type(page, '9')
  await scan(page, counted.PLU)
  // The repeated scan accepts the 9 for the other item and leads back to this one, whose 8 is
  // neither cleared nor raised.
  await expect(page.getByLabel(`Counted Quantity of ${counted.Description}`)).toHaveValue('8')
  // Nothing was finalized up to here, neither by the scan at the open question nor by the one on
  // the focused button.
  expect(await demo.received('chunked/finalize')).toEqual([])
  await finalize(page)
  await expectFinalized(page)
  expect((await demo.received('apply-chunk'))[0]!.body).toMatchObject({
    lines: [
      { plu: counted.PLU, countedQty: 8 },
      { plu: forgotten.PLU, countedQty: 9 },
    ],
  })
})

test('in a transfer a scan opens the next item, whatever was pressed last, and waits for a write', async ({
  page,
  signIn,
  demo,
}) => {
  const [one, other] = [barcodes[3]!, barcodes[4]!]
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await expect(ending(page, 'Send Stock')).toBeEnabled()
  // The transfer is still empty. The press serves to leave the focus on the button before the
  // first scan, and it counts among the three requests at the end.
  await ending(page, 'Send Stock').click()
  await scan(page, one.PLU)
  await expect(dialog(page, 'Scan Barcode')).toContainText(one.Description)
  await type(page, '3')
  await scan(page, other.PLU)
  await expect(dialog(page, 'Scan Barcode')).toContainText(other.Description)
  // A forgotten count: the question about it leads back to it.
  await scan(page, one.PLU)
  await expect(dialog(page, `${other.Description} has not been added yet`)).toBeVisible()
  // Nobody answers as quickly as a scanner types.
  await page.waitForTimeout(100)
  await page.keyboard.press('Enter')
  await expect(field(page, 'Sending QTY')).toBeFocused()
  await type(page, '4\n')
  // The Enter answered the question, and the code behind it was not kept: no window for the first
  // item opens after the 4 is added.
  await expect(dialog(page)).toHaveCount(0)
  await expect(rows(page, 'each X 3')).toContainText(one.PLU)
  await expect(rows(page, 'each X 4')).toContainText(other.PLU)

  // The count of an item that nobody knows is the code of another one.
  await scan(page, '990011223344')
  await told(page, 'Item Not Found! 990011223344')
  await type(page, '2028\n')
  await told(page, '"2028" was typed for 990011223344, and is not taken.')
  await scan(page, barcodes[5]!.PLU)
  await expect(dialog(page, 'Scan Barcode')).toContainText(barcodes[5]!.Description)
  await type(page, '6\n')
  await expect(rows(page, 'each X 6')).toContainText(barcodes[5]!.PLU)

  // One refusal, a second late: the scan below comes while the write is under way. As the transfer
  // stays open after a refusal, that scan opens its item once the answer is there.
  await demo.behave({ path: 'inititateTransfer', status: 409, delay: 1000, times: 1 })
  await ending(page, 'Send Stock').click()
  await scan(page, one.PLU)
  await expect(dialog(page, 'Scan Barcode')).toContainText(one.Description)
  await type(page, '5\n')
  // This write succeeds, so the screen changes while the scan waits. The code must not act on the
  // next screen, and is reported instead.
  await demo.behave({ path: 'inititateTransfer', delay: 1000, times: 1 })
  await ending(page, 'Send Stock').click()
  await scan(page, one.PLU)
  await expect(page).toHaveURL('/stock-transfer')
  await told(page, `${one.PLU} was scanned for the last screen`)
  expect(await demo.received('inititateTransfer'), 'an empty one, a refused one, and this').toHaveLength(3)
})

test('in a transfer the quantity may be typed at once, however quick the look-up is', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/transfer-items?storeID=4102')
  await expect(ending(page, 'Send Stock')).toBeEnabled()
  // The delays are spread over the time that the typing takes, about 300 ms for five keys of 60
  // ms. So the window opens before, between or near the end of the digits, and none may get lost
  // in the change.
  for (const [place, delay] of [0, 60, 90, 120, 150, 250].entries()) {
    const { PLU } = barcodes[place]!
    // A different figure for each item, from 12.5 to 62.5, with a decimal point, so a lost or
    // displaced character shows in the row.
    const quantity = `${place + 1}2.5`
    await demo.behave({ path: 'stock', delay })
    await scan(page, PLU)
    await page.keyboard.type(`${quantity}\n`, { delay: 60 })
    await expect(rows(page, PLU)).toContainText(`each X ${quantity}`)
    await expect(dialog(page)).toHaveCount(0)
  }
})

test('items that are scanned and counted one after the other join a transfer together', async ({ page, signIn }) => {
  // The sixth and the seventh of the goods; the names of the constants play no part in what is
  // found.
  const [lemonade, peas] = barcodes.slice(5) as [(typeof barcodes)[0], (typeof barcodes)[0]]
  const quantity = ({ Description }: typeof peas) => field(page, `Send Qty of ${Description}`)
  await signIn()
  await page.goto('/transfer-items-search?storeID=4102')
  await expect(field(page, 'Item Description')).toBeFocused()
  for (const [item, count] of [
    [lemonade, '5'],
    [peas, '6'],
  ] as const) {
    await scan(page, item.PLU)
    await expect(quantity(item)).toBeFocused()
    // Without Enter: the count stays in its line while the next item is scanned, and both are
    // added by the one press below.
    await type(page, count)
  }
  // The next one has no barcode to scan.
  await field(page, 'Item Description').click()
  await type(page, 'Kitwe Ware Matches\n')
  await expect(rows(page, matches)).toBeVisible()
  await scan(page, '9999999999999')
  await told(page, 'No item that both stores hold matches this search.')
  await scan(page, lemonade.PLU)
  await expect(quantity(lemonade)).toBeFocused()
  // Replaces the 5 from before: the transfer shows 7, not 57 and not 12, while the 6 of the other
  // item outlasts the searches in between.
  await type(page, '7')
  await press(page, 'Add to Transfer')
  await expect(rows(page, lemonade.Description)).toContainText('X 7')
  await expect(rows(page, peas.Description)).toContainText('X 6')
})

test('an item is known by each barcode that it bears', async ({ page, signIn }) => {
  const item = barcodes[3]!
  const other = '5449000000996'
  await signIn()
  await page.goto(`/stock-edit?plu=${item.PLU}`)
  await press(page, 'Add Barcode')
  // The window has a choice besides, so no scan ends it, however often one scans.
  await scan(page, other)
  await expect(field(dialog(page), 'Barcode')).toHaveValue(other)
  // A repeated scan leaves the window open. It is ended by the button, after which the new barcode
  // belongs to the item.
  await scan(page, other)
  await press(page, 'Add Barcode')
  await expect(dialog(page)).toHaveCount(0)

  for (const path of ['/stock-conversion', `/stock-recipes?plu=${barcodes[4]!.PLU}`]) {
    await page.goto(path)
    // Where a page has several fields of this name, the first one is meant.
    const choice = page.getByRole('combobox', { name: 'Item', exact: true }).first()
    await expect(choice).toBeVisible()
    await scan(page, other)
    await expect(choice).toHaveValue(item.Description)
  }
  await page.goto('/transfer-items?storeID=4102')
  await expect(ending(page, 'Send Stock')).toBeEnabled()
  await scan(page, other)
  await expect(dialog(page, 'Scan Barcode')).toContainText(item.Description)
  await type(page, '2\n')
  // The row bears the item's own PLU, not the barcode that was scanned.
  await expect(rows(page, 'each X 2')).toContainText(item.PLU)
  await press(page, 'Search')
  await expect(field(page, 'Item Description')).toBeFocused()
  await scan(page, other)
  await expect(field(page, `Send Qty of ${item.Description}`)).toBeFocused()
})

test('a price is no code, and the next scan leads to the next price', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto(`/stock-edit?plu=${matches}`)
  await page.getByLabel('Selling Incl (K)').click()
  await type(page, '117\n')
  await told(page, 'Item Updated Successfully')
  await scan(page, '42012345')
  await told(page, '42012345 was not taken.')
  await expect(page.getByLabel('Selling Incl (K)')).toHaveValue('117')
  // One request, from the Enter behind 117. The scan neither changed the price nor saved the item
  // again.
  expect(await demo.received('createItem')).toHaveLength(1)

  // The dashboard opens the item search on it.
  await page.goto('/dashboard')
  await expect(page.getByRole('heading', { name: 'Search Stock' })).toBeVisible()
  await scan(page, matches)
  await expect(rows(dialog(page, 'Search Stock'))).toContainText('Matches')

  await page.goto('/mass-price-edit')
  await expect(rows(page).first()).toBeVisible()
  for (const [place, { PLU }] of barcodes.slice(0, 3).entries()) {
    await scan(page, PLU)
    // The prices are 20, 21 and 22, so the one shown after scanning the first item again proves
    // that the right row was found.
    await type(page, `${20 + place}\n`)
  }
  await scan(page, barcodes[0]!.PLU)
  await expect(priceField(page, 'Price')).toHaveValue('20')
  await expect(priceField(page, 'Price')).toBeFocused()
  await press(page, 'Update Prices')
  await press(page, 'Update All the Same')
  await expect.poll(() => demo.received('apply-chunk')).toHaveLength(1)
})

test('at the gate a scan leads to the line of its item, and one that was not ordered nowhere', async ({
  page,
  signIn,
}) => {
  const { path, store } = receivingOpenings()['view-gate-entry']
  await signIn({ store })
  await page.goto(path)
  // Read as text before anything is scanned. A locator for the last row would point to another one
  // as soon as the list is narrowed.
  const last = (await rows(page).last().locator('[data-column=PLU]').innerText()).trim()
  await rows(page).first().getByRole('textbox').first().click()
  await type(page, '7')
  await scan(page, last)
  // The scan narrows the list to its item, so the 8 goes there and not behind the 7 in the first
  // row.
  await expect(rows(page)).toHaveCount(1)
  await type(page, '8')
  await scan(page, '990011223344')
  await told(page, 'Item Not Found! 990011223344')
  // The shop has it: nobody shall create it once more.
  await scan(page, first.PLU)
  await told(page, `Not in this list: ${first.Description}`)
  // Emptying the search brings back the whole list, which shows that both figures were kept while
  // their rows were hidden or narrowed.
  await page.getByRole('searchbox', { name: 'Search', exact: true }).fill('')
  await expect(rows(page).first().getByRole('textbox').first()).toHaveValue('7')
  await expect(rows(page).last().getByRole('textbox').first()).toHaveValue('8')
})

test('what a person types lands as it always did, and a scan in no field of that kind', async ({ page, signIn }) => {
  await signIn()
  await openDelivery(page)
  const reference = page.getByLabel('Supplier Invoice No.')
  await reference.click()
  // Bursts of a quick hand.
  for (const part of ['INV', '-', '7', '7x']) await page.keyboard.type(part)
  await page.keyboard.press('Backspace')
  await expect(reference).toHaveValue('INV-77')
  await page.keyboard.press('Home')
  await page.keyboard.type('No ')
  await page.keyboard.press('Control+z')
  // Loosely put on purpose: how much one undo takes back is not laid down, only that it takes back
  // something.
  await expect(reference).not.toHaveValue('No INV-77')
  await page.keyboard.press('Control+a')
  await page.keyboard.type('ab')
  await page.getByRole('searchbox', { name: 'Search', exact: true }).click()
  await page.keyboard.type('c')
  await expect(reference).toHaveValue('ab')

  await scan(page, first.PLU)
  await type(page, '2')
  await expect(field(page, 'Quantity Received')).toHaveValue('2')
  const expiry = page.getByLabel('Expiry Date (Optional)')
  await expiry.fill('2040-03-05')
  // A click near the left edge puts the caret into a part of the date, where digits of a code
  // could overwrite it. The row must still show the date as it was filled in.
  await expiry.click({ position: { x: 20, y: 10 } })
  await scan(page, second.PLU)
  await expect(rows(page, first.PLU)).toContainText('2040-03-05')
  await expect(page.getByText(second.Description)).toBeVisible()
})

test('the blank after a quickly typed word stays, where its field is drawn anew before the next one', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/supplier-create')
  const address = page.getByLabel('Address')
  await address.click()
  for (const part of ['12 ', 'Cairo ', 'Road']) {
    await page.keyboard.type(part)
    // The pause gives the field time to be drawn anew with a blank at its end. If the blank were
    // trimmed then, the result would be "12CairoRoad".
    await page.waitForTimeout(150)
  }
  await expect(address).toHaveValue('12 Cairo Road')
})

test('a figure that is typed at once over the same one keeps its last digit', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/create-manual-ledger-entry')
  const amount = page.getByLabel('Amount', { exact: true })
  const typeTwelve = async () => {
    await amount.click()
    await page.keyboard.type('12')
    await page.keyboard.press('Tab')
    await expect(amount).toHaveValue('12')
  }
  await typeTwelve()
  // The second round meets a 12 that is already there. The same keys must end in 12 again, neither
  // 1212 nor a 1 whose second digit got lost.
  await typeTwelve()
})
