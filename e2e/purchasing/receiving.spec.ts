/*
 * Drives the receiving of goods in a browser: new deliveries, vouchers that are saved and resumed,
 * and returns to the supplier. The tests scan and type through the shared helpers, then check both
 * the page and the bodies that were sent. A finished voucher goes out as CreateGRV, and one that
 * is only saved as currentgrv. Items, suppliers and most of the expected figures are taken from
 * the demo's own data when the module loads, and the tests only read them. Much of it is about
 * interruptions, such as lost answers, reloads, colleagues and refusals, after which no line may
 * be lost or received twice.
 */
import type { BrowserContext, Route } from '@playwright/test'
import type { StockItem } from '../../demo/catalogue/catalogue.data.ts'
import {
  answer,
  beginDelivery,
  capture,
  field,
  press,
  purchasesIn,
  receive,
  receivingOpenings,
  scanItem,
  startScanning,
} from '../areaSteps/receiving.ts'
import { stock } from '../areaSteps/stock.ts'
import { settled } from '../soundness.ts'
import {
  button,
  choose,
  clearNotices,
  dialog,
  figureIn,
  fromMenu,
  refused,
  rows,
  scan,
  told,
  type,
  typeInto,
  typeOver,
} from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

const bought = purchasesIn()
/**
 * Ten items fill one page of the list exactly. Several tests count on it, such as the one that
 * ends with 12 lines and the one that looks for all ten rows at once.
 */
const items = bought.listed('S004').slice(0, 10)
const [first, second] = items as [StockItem, StockItem]

/**
 * The shape that the tests read out of a sent voucher. It is only a cast, so nothing checks the
 * body against it. A line without an expiry date has null there.
 */
interface Sent {
  items: { PLU: string; qty: number; expire: string | null; InclCost: number; selling: number }[]
}
/**
 * What the supplier is owed for the lines: quantity times cost with VAT, added up. 20 at 250 and
 * 1,000 at 0.348 give 5,348.
 */
const totalOf = ({ items: lines }: Sent) => lines.reduce((sum, { qty, InclCost }) => sum + qty * InclCost, 0)

test('a delivery goes from the supplier to the paid voucher, and stock and balance follow', async ({
  page,
  signIn,
  demo,
}) => {
  // Triples the time limit, as the whole way from the supplier to the payment is walked in one
  // test.
  test.slow()
  await signIn()
  await page.goto('/stock-received-supplier')
  await expect(field(page, 'Supplier Name')).toBeFocused()
  // The line break presses Enter. From here to 'Create GRV' only keys are used, so the focus
  // checks are part of what is tested.
  await type(page, 'Copperbelt\n')
  await expect(rows(page)).toHaveCount(1)
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('button', { name: 'Create GRV' })).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(page.getByText('Supplier TPIN Status: VAT Registered')).toBeVisible()

  await startScanning(page)
  // The last of the ten on purpose: the notice about it has to outlast the nine other scans, and
  // goes only when this code is scanned again.
  const missed = items.at(-1)!.PLU
  const connection = `**/stock/*/${missed}`
  await page.route(connection, (route) => route.abort())
  await scan(page, missed)
  await told(page, `Scan again: ${missed}`)
  // Without this the second scan of the code would fail as well.
  await page.unroute(connection)
  for (const { PLU } of items) {
    await expect(page.getByText(`Scan again: ${missed}`)).toBeVisible()
    await receive(page, PLU, 2)
  }
  await expect(page.getByText('Scan again:')).toBeHidden()
  await scan(page, '990011223344')
  await told(page, 'Item Not Found! 990011223344')

  await press(page, 'New Item')
  // The code of an existing item is refused first, and the form must keep the rest of what was
  // typed while the code is corrected.
  await typeOver(field(page, 'Stock Code / Barcode'), first.PLU)
  await field(page, 'Name').fill('Mango Chutney')
  await typeOver(field(page, 'Cost Excl'), '100')
  await typeOver(field(page, 'Margin'), '25')
  // 100 before VAT are 116 with it, and 25 percent on top of that make 145.
  await expect(field(page, 'Selling Incl')).toHaveValue('145')
  await page.keyboard.press('Enter')
  await expect(page.getByText('belongs to another item already')).toBeVisible()
  await typeOver(field(page, 'Stock Code / Barcode'), '990011223344')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Item Created Successfully')).toBeVisible()
  // It is what was just missing, so that only its count is left to type.
  await expect(page.getByText('Not listed to supplier')).toBeVisible()
  await type(page, '0\n')
  await expect(page.getByText('Received Quantity must be a number greater than 0')).toBeVisible()
  await type(page, '6\n')

  // This item is listed with 2 already. The 5 that have an expiry date become a line of their own,
  // and the 1 without a date joins the 2. With the ten items and the new one that makes 12 lines.
  await scanItem(page, first.PLU)
  await type(page, '5\t')
  await page.getByLabel('Expiry Date (Optional)').fill('2040-03-01')
  await page.keyboard.press('Enter')
  await receive(page, first.PLU, 1)
  await expect(page.getByText('Showing 11 - 12 of 12')).toBeVisible()

  // An edit that gives way to another one loses no line.
  await rows(page).last().getByRole('button', { name: 'Edit' }).click()
  await rows(page).first().getByRole('button', { name: 'Edit' }).click()
  // A line that is added to moves to the end of the list. So the last page begins with the dated
  // 5, followed by the 3 without a date whose edit was opened first and must survive.
  await expect(field(page, 'Quantity Received')).toHaveValue('5')
  await type(page, '7\n')

  await press(page, 'Add Expense')
  await page.getByRole('combobox', { name: 'Expense Account' }).fill('Fuel')
  await page.getByRole('option', { name: 'Fuel & Transport' }).click()
  await choose(page.getByRole('dialog'), 'Supplier', 'Chisomo Milling')
  await typeOver(field(page, 'Expense Amount'), '150')
  await page.keyboard.press('Enter')
  await answer(page, 'Expense Added', 'OK')
  await expect(page.getByText('Expense Total (K 150)')).toBeVisible()

  // The invoice number is still empty, so the shortcut leads to its field instead of finalising.
  await field(page, 'PLU / Barcode').press('Control+Enter')
  await expect(field(page, 'Supplier Invoice No.')).toBeFocused()
  await type(page, 'INV-77')
  await page.keyboard.press('Control+Enter')
  // Starts to listen before the keys that open the print window. The promise is awaited only after
  // the questions, since the window may open while they are being answered.
  const printed = page.waitForEvent('popup')
  // The questions come in this order, each with its main button focused, so that Enter alone leads
  // through them.
  for (const question of ['Do you want to Print GRV?', 'Please Choose a Print Style', 'Pay for GRV?']) {
    await expect(page.getByRole('alertdialog', { name: question }).locator('[type=submit]')).toBeFocused()
    await page.keyboard.press('Enter')
  }
  await expect(await printed).toHaveURL(/printGrv/)
  const payment = page.getByRole('dialog', { name: 'Make GRV Payment' })
  await expect(payment).toContainText(/Total\s*K [\d,.]+\s*Still to be paid/)
  await payment.getByRole('button', { name: 'Make Payment' }).click()
  await expect(page).toHaveURL('/stock')

  const sent = (await demo.received('CreateGRV'))[0]!.body as Sent
  // Nobody touched the VAT switch of the expense, so isVat follows from the chosen supplier.
  const otherExpenses = [{ supplier: 'S001', price: 150, isVat: true }]
  expect(sent).toMatchObject({ supplier: 'S004', invoiceNumber: 'INV-77', otherExpenses })
  expect(sent.items).toHaveLength(12)
  // The two batches stay apart: 7 after the edit with a date, and 2 + 1 without one.
  expect(sent.items.filter(({ PLU }) => PLU === first.PLU)).toMatchObject([
    { qty: 7, expire: '2040-03-01' },
    { qty: 3, expire: null },
  ])
  expect(await demo.received('makeGRVPayment')).toHaveLength(1)
  await beginDelivery(page)
  await scanItem(page, first.PLU)
  // Stock has risen by both batches together, 7 + 3.
  await expect(page.getByText(`Current QTY : ${first.QTY + 10}`)).toBeVisible()
})

test('a dollar supplier is owed dollars, and neither a dead service nor a refusal loses a line', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  // Fails once only. Until 'Retry' has brought the supplier, whose currency the costs depend on,
  // the voucher can't be finalised.
  await demo.behave({ path: 'getSupplierInfo', status: 503, times: 1 })
  await page.goto('/stock-receive-items?isGRV=true&supplier=S013')
  await expect(page.getByRole('button', { name: 'Finalize GRV' })).toBeDisabled()
  await press(page, 'Retry')
  await startScanning(page)
  const { Rate } = bought.currencyOf(bought.supplier('S013'))
  const item = bought.listed('S013')[0]!
  await scanItem(page, item.PLU)
  await type(page, '4')
  await press(page, 'Show Prices')
  await expect(page.getByLabel('Price 1 (K)')).toBeVisible()
  // A line of 10 dollars for 4 pieces gives 2.5 for each.
  await typeOver(field(page, 'Line Cost ($)'), '10')
  await page.keyboard.press('Tab')
  await expect(field(page, 'Unit Cost ($)')).toHaveValue('2.5')
  await page.keyboard.press('Enter')
  await expect(page.getByText('= Total ($ 10)')).toBeVisible()
  await page.getByLabel('Show Price Columns').check()
  await expect(rows(page).getByRole('cell').nth(9)).toHaveText(/^K /)

  await field(page, 'Supplier Invoice No.').fill('US-1')
  // The service refuses the first attempt. Its reason is shown and the line stays, so that the
  // same voucher can be sent again.
  await demo.behave({ path: 'CreateGRV', status: 400, reply: { message: 'The period is closed' }, times: 1 })
  await press(page, 'Finalize GRV')
  await expect(page.getByText('The period is closed')).toBeVisible()
  await expect(rows(page)).toHaveCount(1)

  await field(page, 'PLU / Barcode').focus()
  // Scanned, but not added. 'Go On' leaves it out, and the sent voucher has a single line.
  await scanItem(page, second.PLU)
  await press(page, 'Finalize GRV')
  await answer(page, 'An item has not been added', 'Go On')
  await answer(page, 'Do you want to Print GRV?', 'No')
  // What was just received is known, though the voucher can't be read again.
  await demo.behave({ method: 'GET', path: /\/GRV\/\w+\/\d+$/, status: 503 })
  await answer(page, 'Pay for GRV?', 'Yes')
  // Reading the voucher fails by now, so the $ 10 can only come from what the page itself has just
  // sent.
  await expect(page.getByRole('dialog', { name: 'Make GRV Payment' })).toContainText(/Still to be paid\s*\$ 10/)
  await press(page, 'Close')
  await expect(page).toHaveURL('/stock')
  // The second request, since the refused one was recorded too. The selling price is sent in
  // dollars as well: the shop's kwacha price divided by the rate.
  const sent = (await demo.received('CreateGRV'))[1]!.body as Sent
  expect(sent.items).toMatchObject([{ InclCost: 2.5, selling: expect.closeTo(item.SellingIncl / Rate) }])

  await page.goto('/supplier-search')
  const balance = rows(page).filter({ hasText: 'S013' }).getByText('$')
  // The balance must grow by 4 times 2.5, which is 10 dollars. It is polled, because the list may
  // still be loading.
  await expect.poll(async () => figureIn(await balance.innerText())).toBeCloseTo(bought.balance('S013') + totalOf(sent))
})

/** A colleague has the same one open. */
async function openSavedVoucher(page: Page, context: BrowserContext): Promise<Page> {
  // A page of the same context shares the sign-in. Both must have loaded the voucher before either
  // changes it, or there would be nothing to reconcile.
  const colleague = await context.newPage()
  for (const one of [page, colleague]) {
    await one.goto(receivingOpenings()['resume-saved-grv'].path)
    await expect(rows(one).first()).toBeVisible()
  }
  return colleague
}

test('two people go on with a saved voucher, and nothing is received before each has seen the lines of both', async ({
  page,
  context,
  signIn,
  demo,
}) => {
  await signIn()
  const colleague = await openSavedVoucher(page, context)
  await startScanning(page)
  await receive(page, first.PLU, 4)
  await startScanning(colleague)
  await receive(colleague, second.PLU, 3)
  await press(colleague, 'Save GRV')
  // The colleague's save has to arrive before the other page finalises, as that is the change it
  // must discover.
  await expect.poll(() => demo.received('currentgrv', 'POST')).toHaveLength(1)

  // The first press sends no voucher. It brings in the colleague's line and says so, and only the
  // second press, with both lines in sight, receives the goods.
  await press(page, 'Finalize GRV')
  await told(page, 'Somebody else has gone on with this voucher meanwhile')
  await typeOver(page.getByRole('searchbox', { name: 'Search', exact: true }), second.PLU)
  await expect(rows(page, second.PLU)).toHaveCount(1)
  expect(await demo.received('CreateGRV')).toEqual([])
  await press(page, 'Finalize GRV')
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
  const lines = ((await demo.received('CreateGRV'))[0]!.body as { items: object[] }).items
  expect(lines).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ PLU: first.PLU, qty: 4 }),
      expect.objectContaining({ PLU: second.PLU, qty: 3 }),
    ]),
  )
})

test('a price that a colleague has set on a saved voucher is seen before its goods are received', async ({
  page,
  context,
  signIn,
  demo,
}) => {
  await signIn()
  const colleague = await openSavedVoucher(page, context)
  await rows(colleague).first().getByRole('button', { name: 'Edit' }).click()
  const price = field(colleague, 'Selling Price')
  // Changes the price by an odd amount, so that exactly one line of the sent voucher can have it.
  // toFixed cuts off the stray digits of the floating-point sum.
  const dearer = Number((Number(await price.inputValue()) + 0.37).toFixed(2))
  await typeOver(price, String(dearer))
  await colleague.keyboard.press('Enter')
  // The edit must be closed before the voucher is saved, otherwise the new price might not be part
  // of it.
  await expect(field(colleague, 'Selling Price')).toBeHidden()
  await press(colleague, 'Save GRV')
  await expect.poll(() => demo.received('currentgrv', 'POST')).toHaveLength(1)

  await press(page, 'Finalize GRV')
  await told(page, 'Somebody else has gone on with this voucher meanwhile')
  // The first press only showed the colleague's price. This one sends the voucher with it, though
  // this page had loaded the old price.
  await press(page, 'Finalize GRV')
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
  const { items: received } = (await demo.received('CreateGRV'))[0]!.body as Sent
  expect(received.filter(({ selling }) => selling === dearer)).toHaveLength(1)
})

test('a voucher is saved, resumed, reloaded and finalised, and part of it goes back', async ({
  page,
  signIn,
  demo,
}) => {
  test.slow()
  await signIn()
  await beginDelivery(page)
  await receive(page, first.PLU, 4)
  await receive(page, second.PLU, 3)
  await field(page, 'Supplier Invoice No.').fill('TYPO')
  // Waits for the response from before the press, or it could be missed. Its body is the number of
  // the voucher, by which the rest of the test opens it.
  const saved = page.waitForResponse(/currentgrv/)
  await press(page, 'Save GRV')
  const number = await (await saved).json()
  await answer(page, 'Do you want to Print GRV?', 'No')
  await expect(page).toHaveURL('/dashboard')

  const resumed = `/resume-saved-grv?isGRV=true&supplier=S004&savedGrv=${number}`
  await page.goto(resumed)
  await expect(rows(page)).toHaveCount(2)
  // Nothing was changed since the voucher was opened, so the reload raises no question and the
  // lines are there again.
  await page.reload()
  await rows(page, second.PLU).getByRole('button', { name: 'Edit' }).click()
  await typeOver(field(page, 'Exclusive Cost'), '100')
  await page.keyboard.press('Enter')
  await startScanning(page)
  // Adds to the 4 that were saved. The line of 5 then moves behind the other one, which is the
  // order in which the lines are expected below.
  await receive(page, first.PLU, 1)
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue('TYPO')
  await field(page, 'Supplier Invoice No.').fill('INV-9')
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  await answer(page, 'Pay for GRV?', 'No')
  // The saved number goes along in the query, so that the saved voucher itself is finished. The
  // cost of 100 before VAT is sent as 116.
  expect((await demo.received('CreateGRV'))[0]).toMatchObject({
    query: { grvNumber: String(number) },
    body: {
      invoiceNumber: 'INV-9',
      items: [
        { PLU: second.PLU, qty: 3, InclCost: expect.closeTo(116) },
        { PLU: first.PLU, qty: 5 },
      ],
    },
  })
  // The old address of the saved voucher must not open it a second time once it was received.
  await page.goto(resumed)
  await expect(page.getByText('has been finalised already')).toBeVisible()

  // The same number now names the delivery that part of the goods came with. Its lines are the
  // starting point of the return.
  await page.goto(`/stock-receive-items?isGRV=true&isRefund=true&supplier=S004&grvNumber=${number}`)
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue('Credit on INV-9')
  await press(page, 'Documents')
  await expect(page.getByRole('region', { name: `Documents - GRV #${number}` })).toBeVisible()
  await rows(page, second.PLU).getByRole('button', { name: 'Remove' }).click()
  // One line is left, so the button needs no row to be named. This line is edited to 2 of the 5,
  // and to a cost of 50, which is 58 with VAT.
  await rows(page).getByRole('button', { name: 'Edit' }).click()
  await expect(field(page, 'Quantity Received')).toBeFocused()
  await type(page, '2')
  await typeOver(field(page, 'Exclusive Cost'), '50')
  await page.keyboard.press('Enter')
  await expect(field(page, 'Quantity Received')).toBeHidden()
  // The supplier's own credit note has a number too.
  await typeOver(field(page, 'Supplier Invoice No.'), 'CN-55')
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  // Nobody pays for what went back.
  await settled(page)
  await expect(page).toHaveURL('/stock')
  await expect(dialog(page)).toBeHidden()
  const returned = (await demo.received('CreateGRV'))[1]!
  // toEqual allows no further parameter. The number of the delivery belongs in the body as
  // oldGrvNumber, since in the query it would name the voucher to be finished.
  expect(returned.query).toEqual({ isProcessed: 'true' })
  expect(returned.body).toMatchObject({
    refund: true,
    invoiceNumber: 'CN-55',
    oldGrvNumber: String(number),
    items: [{ PLU: first.PLU, qty: 2, InclCost: expect.closeTo(58) }],
  })

  // The next return offers only what is left.
  await page.goto(`/stock-receive-items?isGRV=true&isRefund=true&supplier=S004&grvNumber=${number}`)
  await expect(rows(page, first.PLU)).toContainText('Returned before: 2 of 5')
  await rows(page, first.PLU).getByRole('button', { name: 'Edit' }).click()
  // 2 of the 5 went back before, so 3 are proposed.
  await expect(field(page, 'Quantity Received')).toHaveValue('3')
  await page.keyboard.type('4', { delay: 40 })
  await page.keyboard.press('Enter')
  await press(page, 'Finalize GRV')
  // The other line was not touched in this return, so the page asks whether it is meant. Only
  // after that is the 4 refused, as one more than can still go back.
  await answer(page, 'Does all of this go back?', 'Send It Back')
  await told(page, `Only 3 of ${first.Description} can still go back`)
  expect(await demo.received('CreateGRV')).toHaveLength(2)
})

test('the transport of a delivery goes back with a part of its goods only when that is meant', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await beginDelivery(page)
  await receive(page, first.PLU, 4)
  await press(page, 'Add Expense')
  await choose(page.getByRole('dialog'), 'Expense Account / Category', 'Fuel & Transport')
  await typeOver(field(page, 'Expense Amount'), '150')
  await page.keyboard.press('Enter')
  await answer(page, 'Expense Added', 'OK')
  await field(page, 'Supplier Invoice No.').fill('INV-12')
  // The response has the number of the new voucher, which the return below needs in its address.
  const created = page.waitForResponse(/CreateGRV/)
  await press(page, 'Finalize GRV')
  const number = await (await created).json()
  await answer(page, 'Do you want to Print GRV?', 'No')
  await answer(page, 'Pay for GRV?', 'No')

  await page.goto(`/stock-receive-items?isGRV=true&isRefund=true&supplier=S004&grvNumber=${number}`)
  await rows(page, first.PLU).getByRole('button', { name: 'Edit' }).click()
  await type(page, '1\n')
  await press(page, 'Finalize GRV')
  // The line was counted, but the transport wasn't looked at, and it would go back in full with 1
  // of 4 pieces. So it is listed with its amount.
  await expect(dialog(page, 'Does all of this go back?')).toContainText('Fuel & Transport: K 150')
  await press(page, 'Cancel')
  await press(page, 'View GRV Expenses')
  await press(page, 'Delete Fuel & Transport')
  await answer(page, 'Are you sure?', 'Yes, delete it!')
  await answer(page, 'Deleted!', 'OK')
  await dialog(page, 'GRV Expenses').getByRole('button', { name: 'Close', exact: true }).click()
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  // With the expense deleted no question comes up any more, and the return is sent with an empty
  // list of expenses.
  expect((await demo.received('CreateGRV'))[1]!.body).toMatchObject({ items: [{ qty: 1 }], otherExpenses: [] })
})

test('of a long delivery one item goes back by scanning it, and the others are removed at once', async ({
  page,
  signIn,
  demo,
}) => {
  // The last delivery in the demo data that was received, has no returns yet and has more than
  // three items. The tests below choose theirs in the same way, so that nothing is taken off
  // beforehand.
  const returnable = bought.vouchers.rows.findLast((one) => one.processed && !one.returns && one.items.length > 3)!
  await signIn()
  await page.goto(
    `/stock-receive-items?isGRV=true&isRefund=true&supplier=${returnable.supplier}&grvNumber=${returnable.GrvNum}`,
  )
  await expect(rows(page)).toHaveCount(returnable.items.length)
  const [back] = returnable.items
  await scanItem(page, back!.PLU)
  const { QTY } = stock.find(({ PLU }) => PLU === back!.PLU)!
  await expect(page.getByText(`Current QTY : ${QTY.toLocaleString('en')}`, { exact: true })).toBeVisible()
  // In a return a scan replaces the quantity that is listed, whereas in a delivery it adds to it.
  await expect(page.getByText(`Goes back in place of the ${back!.qty.toLocaleString('en')} listed`)).toBeVisible()
  await type(page, '1\n')
  await expect(rows(page).first()).toContainText(back!.Description)
  await press(page, 'Finalize GRV')
  // The question names the lines that nobody touched. The scanned one is missing from it, because
  // its quantity was entered.
  await expect(dialog(page, 'Does all of this go back?')).toContainText(returnable.items[1]!.Description)
  await expect(dialog(page)).not.toContainText(back!.Description)
  await press(page, 'Cancel')
  await page.getByRole('checkbox', { name: 'Select All' }).check()
  // Unticks the line that goes back, so the button has to count one less than there are lines.
  await rows(page).first().getByRole('checkbox').uncheck()
  await press(page, `Remove Selected (${returnable.items.length - 1})`)
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  const { items } = (await demo.received('CreateGRV'))[0]!.body as { items: unknown[] }
  expect(items).toMatchObject([{ PLU: back!.PLU, qty: 1 }])
})

test('an item whose line was removed from a return, and is scanned again, goes back at the cost at which it came', async ({
  page,
  signIn,
  demo,
}) => {
  const { supplier, GrvNum, items } = bought.vouchers.rows.findLast(
    (one) => one.processed && !one.returns && one.items.length > 2,
  )!
  const { PLU, InclCost, expire } = items[0]!
  // The supplier's present costs, each 20 above those of the delivery. If the return took its cost
  // from here, the supplier would be charged more than was paid.
  const dearer = items.map((line) => ({ PLU: line.PLU, InclCost: line.InclCost + 20 }))
  await demo.behave({
    path: 'getSupplierInfo',
    reply: { SuppCode: supplier, supplierName: 'Dearer now', symbol: 'K', currencyRate: 1, items: dearer },
  })
  await signIn()
  await page.goto(`/stock-receive-items?isGRV=true&isRefund=true&supplier=${supplier}&grvNumber=${GrvNum}`)
  await page.getByRole('checkbox', { name: 'Select All' }).check()
  // Empties the return, so that the scan must find cost and expiry date in the delivery itself and
  // not in a line of the list.
  await press(page, `Remove Selected (${items.length})`)
  await scanItem(page, PLU)
  await type(page, '1\n')
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  const [sent] = await demo.received('CreateGRV')
  expect(sent!.body).toMatchObject({ items: [{ PLU, qty: 1, InclCost, expire }] })

  // So does one that is added to a return that was saved without it.
  const [, second, third] = items
  await page.goto(`/stock-receive-items?isGRV=true&isRefund=true&supplier=${supplier}&grvNumber=${GrvNum}`)
  await page.getByRole('checkbox', { name: 'Select All' }).check()
  // Only the second item is left and saved. The third is scanned after the return was resumed, and
  // must still get the cost of its delivery.
  await rows(page, second!.PLU).getByRole('checkbox').uncheck()
  await page.getByRole('button', { name: /^Remove Selected/ }).click()
  const saved = page.waitForResponse(/currentgrv/)
  await press(page, 'Save GRV')
  const number = await (await saved).json()
  await answer(page, 'Do you want to Print GRV?', 'No')
  await page.goto(`/resume-saved-grv?isGRV=true&supplier=${supplier}&savedGrv=${number}`)
  await startScanning(page)
  await receive(page, third!.PLU, 1)
  await press(page, 'Finalize GRV')
  await answer(page, 'Does all of this go back?', 'Send It Back')
  await answer(page, 'Do you want to Print GRV?', 'No')
  const { body } = (await demo.received('CreateGRV'))[1]!
  // The empty object matches any line. It stands for the second item, which was not touched, and
  // only the added one is checked.
  expect(body).toMatchObject({ items: [{}, { PLU: third!.PLU, qty: 1, InclCost: third!.InclCost }] })
})

test('what is entered in a return, or put in again, is not ticked to be removed', async ({ page, signIn }) => {
  const { supplier, GrvNum, items } = bought.vouchers.rows.findLast(
    (one) => one.processed && !one.returns && one.items.length > 3,
  )!
  // Finds the tick by the item's code and not by its place, as the lines may change places during
  // the test.
  const tickOf = (place: number) => rows(page).filter({ hasText: items[place]!.PLU }).getByRole('checkbox')
  await signIn()
  await page.goto(`/stock-receive-items?isGRV=true&isRefund=true&supplier=${supplier}&grvNumber=${GrvNum}`)
  await page.getByRole('checkbox', { name: 'Select All' }).check()
  await scanItem(page, items[0]!.PLU)
  await type(page, '1\n')
  await expect(tickOf(0)).not.toBeChecked()

  await rows(page).filter({ hasText: items[1]!.PLU }).getByRole('button', { name: 'Remove' }).click()
  // Of the ticked lines one has lost its tick by being entered and one was removed, so four items
  // would leave two.
  await expect(page.getByRole('button', { name: `Remove Selected (${items.length - 2})` })).toBeVisible()
  // The item had been ticked when it was removed. Put in again it must not take up the old tick,
  // or the next press would remove it once more.
  await scanItem(page, items[1]!.PLU)
  await type(page, '1\n')
  await expect(tickOf(1)).not.toBeChecked()
  await expect(tickOf(2)).toBeChecked()
})

test('a return that was saved goes on as one: with what came, and no more of it', async ({ page, signIn, demo }) => {
  const delivery = bought.vouchers.rows.findLast((one) => one.processed && !one.returns && one.items.length > 2)!
  const [back, other] = delivery.items
  // An item that the supplier does bring, but not with this delivery. It can be listed, yet it
  // must be refused as a return.
  const never = bought.listed(delivery.supplier).find(({ PLU }) => !delivery.items.some((line) => line.PLU === PLU))!
  await signIn()
  await page.goto(
    `/stock-receive-items?isGRV=true&isRefund=true&supplier=${delivery.supplier}&grvNumber=${delivery.GrvNum}`,
  )
  await rows(page, other!.PLU).getByRole('button', { name: 'Remove' }).click()
  const saved = page.waitForResponse(/currentgrv/)
  await press(page, 'Save GRV')
  // The voucher number is made a string, as it is searched for in the list and compared with the
  // query.
  const number = String(await (await saved).json())
  await answer(page, 'Do you want to Print GRV?', 'No')

  await page.goto('/central-grv-management')
  await rows(page, number).getByRole('button', { name: 'Process' }).click()
  await expect(page.getByText(`Return, saved as GRV ${number}`)).toBeVisible()
  await startScanning(page)
  // Listed without an objection. The refusal comes when the return is finalised, after the
  // question about the untouched lines.
  await receive(page, never.PLU, 20)
  await press(page, 'Finalize GRV')
  await answer(page, 'Does all of this go back?', 'Send It Back')
  await told(page, `${never.Description} has gone back already, or never came with GRV ${delivery.GrvNum}.`)
  await rows(page, never.PLU).getByRole('button', { name: 'Remove' }).click()
  await scanItem(page, back!.PLU)
  // One more than came with the delivery.
  await type(page, `${back!.qty + 1}\n`)
  await press(page, 'Finalize GRV')
  await answer(page, 'Does all of this go back?', 'Send It Back')
  await told(page, `of ${back!.Description} can still go back with GRV ${delivery.GrvNum}.`)
  // Neither of the two refused attempts may have reached the service.
  expect(await demo.received('CreateGRV')).toEqual([])

  await rows(page, back!.PLU).getByRole('button', { name: 'Edit' }).click()
  await typeOver(field(page, 'Quantity Received'), '1')
  await page.keyboard.press('Enter')
  const savedAgain = page.waitForResponse(/currentgrv/)
  await press(page, 'Save GRV')
  await savedAgain
  await answer(page, 'Do you want to Print GRV?', 'No')
  await page.goto(`/resume-saved-grv?isGRV=true&supplier=${delivery.supplier}&savedGrv=${number}`)
  await press(page, 'Finalize GRV')
  // That a line was entered is saved along with the return. After resuming, only the untouched
  // line is asked about, and the one corrected to 1 isn't.
  await expect(dialog(page, 'Does all of this go back?')).toContainText(delivery.items[2]!.Description)
  await expect(dialog(page)).not.toContainText(back!.Description)
  await press(page, 'Send It Back')
  await answer(page, 'Do you want to Print GRV?', 'No')
  const corrected = expect.arrayContaining([expect.objectContaining({ PLU: back!.PLU, qty: 1 })])
  const asReturn = { query: { grvNumber: number }, body: { refund: true, items: corrected } }
  // The second save counts, the first being the one that began the return. Here body takes the
  // place of the one in asReturn, so the lines are checked only in the final request.
  expect((await demo.received('currentgrv'))[1]).toMatchObject({
    ...asReturn,
    body: { isRefund: 'true', refund: true },
  })
  expect(await demo.received('CreateGRV')).toMatchObject([asReturn])
})

test('the next pallet of an item comes on top of what was saved, and a price that was typed for it holds', async ({
  page,
  signIn,
  demo,
}) => {
  // Two different prices, so that the result shows which one won: 3 more was typed for the
  // delivery, and 1 more is what the shop asks by the time it is resumed.
  const [dearer, today] = [first.SellingIncl + 3, first.SellingIncl + 1]
  await signIn()
  await beginDelivery(page)
  await receive(page, second.PLU, 4)
  await scanItem(page, first.PLU)
  await type(page, '5')
  // Only this item gets a price by hand. The other keeps the shop's price, and will follow it when
  // it rises.
  await typeOver(field(page, 'Selling Price'), String(dearer))
  await page.keyboard.press('Enter')
  const saved = page.waitForResponse(/currentgrv/)
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-31')
  await press(page, 'Save GRV')
  const number = await (await saved).json()
  await answer(page, 'Do you want to Print GRV?', 'No')

  // The shop has raised both prices meanwhile.
  await demo.behave({ path: `/${first.PLU}`, reply: { ...first, SellingIncl: today } })
  await demo.behave({ path: `/${second.PLU}`, reply: { ...second, SellingIncl: second.SellingIncl + 1 } })
  await page.goto(`/resume-saved-grv?isGRV=true&supplier=S004&savedGrv=${number}`)
  await expect(rows(page, first.PLU)).toContainText(`K ${today} in the shop`)
  await scanItem(page, first.PLU)
  await expect(page.getByText('Adds to the 5 listed')).toBeVisible()
  // Adds to the saved 5, which makes 7. The scan must not bring in today's price for the one that
  // was typed.
  await type(page, '2\n')
  await expect(rows(page, first.PLU).locator('[data-column=receivedQty]')).toHaveText('7')
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  // The untouched price has followed the shop, and the typed one holds.
  expect((await demo.received('CreateGRV'))[0]!.body).toMatchObject({
    items: [
      { PLU: second.PLU, qty: 4, selling: second.SellingIncl + 1 },
      { PLU: first.PLU, qty: 7, selling: dearer },
    ],
  })
})

test('the next pallet with another expiry date is a batch of its own, also in a saved delivery and when it goes back', async ({
  page,
  signIn,
  demo,
}) => {
  // The tab after the quantity moves on to the expiry date. Without a date the line would be taken
  // with the first Enter.
  const received = async (quantity: string, expiry: string) => {
    await scanItem(page, '6001000334489')
    await type(page, `${quantity}\t`)
    await page.getByLabel('Expiry Date (Optional)').fill(expiry)
    await page.keyboard.press('Enter')
  }
  await signIn()
  await beginDelivery(page, 'S009')
  await received('12', '2040-01-20')
  await typeOver(field(page, 'Supplier Invoice No.'), 'milk 2')
  const saving = page.waitForResponse(/currentgrv/)
  await press(page, 'Save GRV')
  const number = String(await (await saving).json())
  await answer(page, 'Do you want to Print GRV?', 'No')

  await page.goto(`/resume-saved-grv?isGRV=true&supplier=S009&savedGrv=${number}`)
  await expect(rows(page)).toHaveCount(1)
  // The same item with another date, so a second line appears instead of one line of 18.
  await received('6', '2040-01-31')
  await expect(rows(page)).toHaveCount(2)
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  const { items: batches } = (await demo.received('CreateGRV'))[0]!.body as Sent
  expect(batches).toMatchObject([
    { qty: 12, expire: '2040-01-20' },
    { qty: 6, expire: '2040-01-31' },
  ])

  await page.goto(`/stock-receive-items?isGRV=true&isRefund=true&supplier=S009&grvNumber=${number}`)
  await expect(rows(page)).toHaveCount(2)
  // The date picks the batch. In a return the 4 replace the 12 of that batch, and the 6 of the
  // other one are left alone.
  await received('4', '2040-01-20')
  await expect(rows(page).locator('[data-column=receivedQty]')).toHaveText(['4', '6'])
})

test('when two batches of an item go back, each is counted once with the scanner, and then comes more of the last', async ({
  page,
  signIn,
}) => {
  // A locator looks for its rows at each use, so it can be made before the page is open and serves
  // for all three checks.
  const counts = rows(page).locator('[data-column=receivedQty]')
  await signIn()
  await beginDelivery(page, 'S009')
  for (const [quantity, expiry] of [
    ['12', '2040-01-20'],
    ['6', '2040-01-31'],
  ] as const) {
    await scanItem(page, '6001000334489')
    await type(page, `${quantity}\t`)
    await page.getByLabel('Expiry Date (Optional)').fill(expiry)
    await page.keyboard.press('Enter')
  }
  await typeOver(field(page, 'Supplier Invoice No.'), 'milk 3')
  const receiving = page.waitForResponse(/CreateGRV/)
  await press(page, 'Finalize GRV')
  const number = String(await (await receiving).json())
  await answer(page, 'Do you want to Print GRV?', 'No')

  await page.goto(`/stock-receive-items?isGRV=true&isRefund=true&supplier=S009&grvNumber=${number}`)
  await expect(counts).toHaveText(['12', '6'])
  // No date is given here. The first two counts replace the listed 12 and 6, one batch each.
  await receive(page, '6001000334489', 2)
  await receive(page, '6001000334489', 1)
  await expect(counts).toHaveText(['1', '2'])
  // Both batches are counted by now, so nothing is left to replace and the scan adds to the last
  // line: 2 + 3 = 5.
  await receive(page, '6001000334489', 3)
  await expect(counts).toHaveText(['1', '5'])
})

test('a delivery leaves the price of an item that sells in dollars alone', async ({ page, signIn, demo }) => {
  await signIn()
  // The price of 1.25 is in dollars while the cost is in kwacha. Compared as bare numbers they
  // would look like a loss, so no such warning may appear.
  const dollars = { ...first, currency: 2, SellingIncl: 1.25 }
  await demo.behave({ path: `/${first.PLU}`, reply: dollars })
  await beginDelivery(page)
  await scanItem(page, first.PLU)
  await expect(page.getByText('Sells in $: a delivery leaves its price as it is.')).toBeVisible()
  await expect(field(page, 'Selling Price')).toHaveCount(0)
  await expect(page.getByText('Selling at Loss!')).toHaveCount(0)
  await type(page, '24\n')
  await typeOver(field(page, 'Supplier Invoice No.'), 'SOAP')
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  const [{ body }] = (await demo.received('CreateGRV')) as unknown as [{ body: Sent }]
  // The price goes out as it came from the look-up, neither converted nor left out.
  expect(body.items).toMatchObject([{ qty: 24, selling: 1.25 }])
})

/** By way of other screens, which keep what is captured. */
async function receiveFrom(page: Page, supplier: string) {
  // Ends with the press on 'Create GRV'. The question that follows when something is captured
  // differs from test to test, so its answer is left to the caller.
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await page.getByRole('button', { name: 'Receive', exact: true }).click()
  await rows(page, supplier).dblclick()
  await press(page, 'Create GRV')
}

test('a delivery that was left is gone on with, and gives way to another one only when asked', async ({
  page,
  signIn,
}) => {
  await signIn()
  // Leaves a delivery of supplier S004 unfinished, with invoice INV-77 and one line of 2 pieces.
  // Many tests below start from it.
  await capture(page)
  await receiveFrom(page, 'S004')
  await answer(page, 'Go on with what was captured?', 'Go On')
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue('INV-77')

  await startScanning(page)
  await scanItem(page, second.PLU)
  // With a quantity typed the item is more than a glance at its price, so leaving the page asks
  // first.
  await type(page, '3')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await answer(page, 'Leave without adding the item?', 'Stay')
  await press(page, 'Close')
  // An item that was only scanned is no loss.
  await scanItem(page, second.PLU)

  await receiveFrom(page, 'S001')
  // 'Keep It' stays on the list of suppliers, which is why the same button can be pressed again
  // right after it.
  await answer(page, 'Drop what was captured?', 'Keep It')
  await press(page, 'Create GRV')
  await answer(page, 'Drop what was captured?', 'Drop It')
  await expect(page.getByText('No items yet.')).toBeVisible()
  await field(page, 'Supplier Invoice No.').fill('INV-1')

  // "Back" leads to the first delivery, and so would drop the second.
  for (let step = 0; step < 3; step += 1) await page.goBack()
  await answer(page, 'Drop what was captured?', 'Keep It')
  // Syncing the data would drop the captured delivery as well, so it has to ask too.
  await page.getByRole('button', { name: 'More Actions' }).click()
  await page.getByText('Sync Data').click()
  await answer(page, 'Drop what was captured?', 'Keep It')
  // What is captured now belongs to this same supplier. So the question is whether to go on with
  // it, and no longer whether to drop it.
  await receiveFrom(page, 'S001')
  await answer(page, 'Go on with what was captured?', 'Start Anew')
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue('')
})

test('a second driver is served at once, and the first delivery waits until then', async ({ page, signIn, demo }) => {
  await signIn()
  await capture(page)
  await receiveFrom(page, 'S001')
  // A plain refusal: nothing was saved, so the delivery stays captured and can be saved again
  // without a further question.
  await demo.behave({ path: 'currentgrv', status: 409, reply: { message: 'The period is closed' }, times: 1 })
  await answer(page, 'Drop what was captured?', 'Save GRV')
  await told(page, 'The period is closed')
  // Breaks the connection once. The page can't tell whether the voucher was saved, so from now on
  // it says so and asks before it sends again.
  await page.route(/currentgrv/, (route) => route.abort('connectionreset'), { times: 1 })
  await press(page, 'Create GRV')
  await answer(page, 'Drop what was captured?', 'Save GRV')
  await expect(page.getByText(/may have been saved/).first()).toBeVisible()
  await press(page, 'Create GRV')
  await expect(page.getByRole('alertdialog', { name: 'Drop what was captured?' })).toContainText(
    'may have been saved already',
  )
  await answer(page, 'Drop what was captured?', 'Save GRV')
  await answer(page, 'Send it again?', 'Send Again')
  await told(page, /What was captured waits as GRV \d+/)
  // The first delivery is saved, and the second driver's one starts empty, without the invoice
  // number of the first.
  await expect(page.getByText('No items yet.')).toBeVisible()
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue('')

  await page.goto('/central-grv-management')
  // The saved delivery is found by its invoice number and finished with the one line it had, for
  // its own supplier.
  await rows(page, 'INV-77').getByRole('button', { name: 'Process' }).click()
  await expect(rows(page)).toHaveCount(1)
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  expect(await demo.received('CreateGRV')).toMatchObject([{ body: { supplier: 'S004', items: [{ qty: 2 }] } }])
})

test('whoever takes over a device is told whose delivery is not finished yet', async ({ page, signIn }) => {
  await signIn()
  await capture(page)
  await fromMenu(page, 'Sign Out')
  await press(page, 'User Logout')
  await press(page, 'Yes, Log Out!')
  // Another password signs in another employee on the same device, while the captured delivery
  // stays there.
  await page.getByLabel('Password', { exact: true }).fill('2345')
  await page.keyboard.press('Enter')
  await receiveFrom(page, 'S004')
  await expect(dialog(page, 'Go on with what was captured?')).toContainText('what Chanda entered is neither saved')
})

test('a delivery waits for whoever leaves its store and comes back', async ({ page, signIn }) => {
  await signIn()
  await capture(page)
  // Leaves for one store and comes back to the first. The delivery is looked for only after the
  // second round.
  for (const store of ['Kabwata', 'Cairo']) {
    await fromMenu(page, 'Sign Out')
    await press(page, 'Switch Store')
    await press(page, 'Yes, Log Out!')
    await page.getByRole('button', { name: store }).click()
    await page.getByLabel('Password', { exact: true }).fill('1234')
    await page.keyboard.press('Enter')
    await expect(page).toHaveURL(/\/stock$/)
  }
  await receiveFrom(page, 'S004')
  await answer(page, 'Go on with what was captured?', 'Go On')
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue('INV-77')
  await expect(rows(page)).toHaveCount(1)
})

test('a phone that drops the page of a delivery loses no line of it', async ({ page, signIn, demo, context }) => {
  await signIn()
  await capture(page)
  await page.reload()
  await answer(page, 'Go on with what was captured?', 'Go On')
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue('INV-77')

  // What lies open in one tab isn't offered in another.
  const other = await context.newPage()
  // Both tabs share their storage. The delivery is still open in the first, and if it were offered
  // here too, it could be received twice.
  await other.goto('/stock-receive-items?isGRV=true&supplier=S004')
  await expect(other.getByText('No items yet.')).toBeVisible()
  await other.close()

  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  // Still one line of 2 pieces, so restoring the delivery after the reload hasn't doubled it.
  expect((await demo.received('CreateGRV'))[0]!.body).toMatchObject({ items: [{ qty: 2 }] })
  // Once the delivery was received, nothing of it may be offered again, and the page starts empty.
  await page.goto('/stock-receive-items?isGRV=true&supplier=S004')
  await expect(page.getByRole('combobox', { name: 'Description' })).toBeFocused()
  await expect(field(page, 'Supplier Invoice No.')).toHaveValue('')
})

test('a phone that drops the page loses nothing that was typed for the item in the panel', async ({
  page,
  signIn,
  demo,
}) => {
  // Only a phone drops the page without asking.
  page.on('dialog', (question) => question.accept())
  const quantity = field(page, 'Quantity Received')
  await signIn()
  await beginDelivery(page)
  await scanItem(page, first.PLU)
  await type(page, '36')
  // Meanwhile the item gets another price.
  const SellingIncl = Math.round(first.SellingIncl) + 1
  // Set before the reload, so that the item is looked up anew with it. The typed quantity of 36
  // must come back, while the price, which nobody typed, follows the shop.
  await demo.behave({ path: `/${first.PLU}`, reply: { ...first, SellingIncl } })
  await page.reload()
  await answer(page, 'Go on with what was captured?', 'Go On')
  await expect(quantity).toHaveValue('36')
  await expect(field(page, 'Selling Price')).toHaveValue(String(SellingIncl))
  await page.keyboard.press('Enter')
  await expect(rows(page, first.Description)).toContainText('36')

  await rows(page, first.Description).getByRole('button', { name: 'Edit' }).click()
  // An edit of the listed 36 is open when the page is dropped. It must come back as an edit, so
  // that the 30 replace the 36 and no second line or sum of 66 appears.
  await typeOver(quantity, '30')
  await page.reload()
  await answer(page, 'Go on with what was captured?', 'Go On')
  await expect(page.getByText('Replaces the 36 listed')).toBeVisible()
  await expect(quantity).toHaveValue('30')
  await page.keyboard.press('Enter')
  await expect(quantity).toHaveCount(0)
  await expect(rows(page)).toHaveCount(1)
  await expect(rows(page)).toContainText('30')

  await scanItem(page, second.PLU)
  await type(page, '5')
  await page.reload()
  // 'Start Anew' must drop the item in the panel along with the lines. The second reload proves
  // that neither was kept in store.
  await answer(page, 'Go on with what was captured?', 'Start Anew')
  await expect(page.getByText('No items yet.')).toBeVisible()
  await expect(quantity).toHaveCount(0)
  await page.reload()
  await expect(page.getByText('No items yet.')).toBeVisible()
})

test('a delivery whose page was dropped while it was sent may have been saved', async ({ page, signIn, demo }) => {
  await signIn()
  await capture(page)
  // Holds the answer back for a minute, so that the reload falls between the sending and the
  // reply.
  await demo.behave({ path: 'CreateGRV', delay: 60_000 })
  await press(page, 'Finalize GRV')
  // The request must have arrived before the reload, otherwise the delivery would simply be
  // unsent.
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
  await page.reload()
  await expect(dialog(page, 'Go on with what was captured?')).toContainText('may have been saved already')
  await answer(page, 'Go on with what was captured?', 'Start Anew')
  await expect(page.getByText('No items yet.')).toBeVisible()
  await page.reload()
  await expect(page.getByText('No items yet.')).toBeVisible()
})

test('a delivery whose answer was lost is not called unsaved, and its notice covers no button', async ({
  page,
  signIn,
  demo,
}) => {
  await page.setViewportSize({ width: 390, height: 780 })
  await signIn()
  await capture(page)
  // Has no times, so each attempt to finalise breaks.
  await demo.behave({ path: 'CreateGRV', breaks: true })
  const finalize = page.getByRole('button', { name: 'Finalize GRV' })
  await finalize.click()
  await expect(page.locator('aside.banner')).toContainText('may have been saved')
  // Playwright clicks only what nothing else covers, so this press fails if the notice lies over
  // the button on the small screen.
  await finalize.click()
  await answer(page, 'Send it again?', "Don't Send")
  await page.getByRole('button', { name: 'Dismiss' }).click()

  await page.setViewportSize({ width: 1280, height: 800 })
  await receiveFrom(page, 'S004')
  await expect(page.getByRole('alertdialog', { name: 'Go on with what was captured?' })).toContainText(
    'what you entered may have been saved already',
  )
  await answer(page, 'Go on with what was captured?', 'Start Anew')
  // A new delivery for the same supplier. The doubt about the first must not stick to it, so the
  // next question calls it neither saved nor received.
  await field(page, 'Supplier Invoice No.').fill('INV-78')
  await receiveFrom(page, 'S004')
  await expect(page.getByRole('alertdialog', { name: 'Go on with what was captured?' })).toContainText(
    'neither saved nor',
  )
})

test('an order that is being written for a supplier is no delivery from them', async ({ page, signIn }) => {
  await signIn()
  // With false an order is captured in place of a delivery, for the same supplier S004.
  await capture(page, false)
  await expect(page.getByRole('heading', { name: /^Purchase Order Items \(K [\d,.]+\)$/ })).toBeVisible()
  await receiveFrom(page, 'S004')
  // Although the supplier is the same, the page must not offer to go on, for the lines of an order
  // would then be received as goods.
  const question = page.getByRole('alertdialog', { name: 'Drop what was captured?' })
  await expect(question).toContainText('New purchase order for supplier S004 (Copperbelt Food Distributors)')
  await question.getByRole('button', { name: 'Drop It' }).click()
  await expect(page.getByText('No items yet.')).toBeVisible()
})

test('the other expenses of a saved voucher count, keep their VAT flag when edited, and can be deleted', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto(receivingOpenings()['resume-saved-grv'].path)
  await expect(page.getByText(/Expense Total \(\S+ [1-9]\d*\)/)).toBeVisible()
  await press(page, 'View GRV Expenses')
  const list = page.getByRole('dialog', { name: 'GRV Expenses' })
  // The line above the voucher reads as supplier, separator and state. The part before the first
  // separator is the name that the expense has to show.
  const [carrier] = (await page.getByText(/ · Saved GRV/).innerText()).split(' · ')
  await expect(list.locator('[data-row]')).toContainText(carrier!)
  await list.getByRole('button', { name: 'Edit' }).click()
  await typeOver(field(page, 'Expense Amount'), '0')
  await press(page, 'Update Expense')
  await expect(page.getByText('Please enter a valid amount')).toBeVisible()
  // Nought is refused, but a negative amount is allowed, as for a credit. Editing the amount must
  // leave the missing VAT as it was, which the list shows as 'No'.
  await typeOver(field(page, 'Expense Amount'), '-20')
  await press(page, 'Update Expense')
  await answer(page, 'Expense Updated', 'OK')
  await expect(list.locator('[data-row]')).toContainText(/-20\s*No/)
  await list.getByRole('button', { name: 'Delete' }).click()
  await answer(page, 'Are you sure?', 'Yes, delete it!')
  await answer(page, 'Deleted!', 'OK')
  await expect(list).toContainText('No expenses added yet.')
})

test('a transport bill without VAT stays so when its carrier is chosen after the switch', async ({ page, signIn }) => {
  await signIn()
  await beginDelivery(page)
  await press(page, 'Add Expense')
  const form = dialog(page, 'Add Expense')
  await typeOver(field(page, 'Expense Amount'), '150')
  const hasVat = form.getByLabel('Expense has VAT')
  // Two clicks bring the switch back to where it was, but now it has been set by hand. The
  // supplier chosen afterwards has VAT and must not turn it on.
  await hasVat.click()
  await hasVat.click()
  await choose(form, 'Supplier', 'Chisomo Milling')
  await choose(form, 'Expense Account / Category', 'Fuel & Transport')
  await expect(hasVat).not.toBeChecked()

  // That says nothing of the next bill.
  await form.getByRole('button', { name: 'Add Expense' }).click()
  await answer(page, 'Expense Added', 'OK')
  await press(page, 'Add Expense')
  await expect(field(page, 'Expense Amount')).toHaveValue('')
  await expect(field(page, 'Description')).toHaveValue('')
  await choose(form, 'Supplier', 'Chisomo Milling')
  // In the next bill nobody has touched the switch, so it follows the same supplier and comes on.
  await expect(hasVat).toBeChecked()
})

test('a cost or a margin counts once it is finished, not with each key', async ({ page, signIn }) => {
  await signIn()
  await beginDelivery(page)
  await scanItem(page, items[0]!.PLU)
  const [quantity, cost, price] = [
    field(page, 'Quantity Received'),
    field(page, 'Unit Cost'),
    field(page, 'Selling Price'),
  ]
  // Leaves the field by Tab, because a cost or a margin is worked out only when its field is
  // finished.
  const typed = async (label: string, figure: string) => {
    await field(page, label).click()
    await type(page, figure)
    await page.keyboard.press('Tab')
  }

  // A line cost can't be split without a quantity. The page asks for the quantity and keeps the
  // 1100, so that 10 pieces then give 110 each.
  await typed('Line Cost', '1100')
  await expect(page.getByText('Received Quantity is invalid')).toBeVisible()
  await expect(quantity).toBeFocused()
  await expect(quantity).toHaveValue('')
  await type(page, '10')
  await expect(field(page, 'Line Cost')).toHaveValue('1100')
  await expect(cost).toHaveValue('110')
  await typed('Unit Cost', '90')
  // The cost of one piece was typed last, so it holds and the line follows: 11 times 90 is 990.
  await typeOver(quantity, '11')
  await expect(field(page, 'Line Cost')).toHaveValue('990')
  await typed('Line Cost', '1210')
  await expect(cost).toHaveValue('110')
  // Now the line's cost was typed last, so 1210 holds when the quantity changes, and one piece
  // costs 121 in place of 110.
  await typeOver(quantity, '10')
  await expect(field(page, 'Line Cost')).toHaveValue('1210')
  await expect(cost).toHaveValue('121')
  await typeOver(quantity, '11')

  await typeOver(price, '150')
  await typed('GP', '100')
  await expect(page.getByText('At most 99.99')).toBeVisible()
  await expect(price).toHaveValue('150')
  // GP is the share of the selling price. A cost of 110 and a GP of 45 give 110 / 0.55 = 200, and
  // at 100 there is no such price, which is why that was refused.
  await typed('GP', '45')
  await expect(price).toHaveValue('200')
  await field(page, 'Markup').click()
  // Markup is counted on the cost instead: 110 and 20 percent make 132. The line break lists the
  // item without leaving the field first.
  await type(page, '20\n')
  await expect(rows(page)).toContainText('K 132')

  await rows(page).getByRole('button', { name: 'Edit' }).click()
  await field(page, 'Markup').click()
  await type(page, '30')
  // Escape gives up the edit. The markup of 30 would have made 143, so the row must still show
  // 132.
  await page.keyboard.press('Escape')
  await expect(price).toBeHidden()
  await expect(rows(page)).toContainText('K 132')
})

test('a cost before VAT that is left by Tab is listed by Enter, not replaced by the average', async ({
  page,
  signIn,
}) => {
  await signIn()
  await beginDelivery(page)
  await scanItem(page, first.PLU)
  await type(page, '10')
  await typeOver(field(page, 'Exclusive Cost'), '100')
  // The button for the average cost is active here, so a Tab could come to rest on it, and Enter
  // would then replace the typed cost. The item must be listed instead: 10 times 116 is K 1,160.
  await expect(button(page, 'Apply Average Cost')).toBeEnabled()
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toContainText('K 1,160')
})

test('more of an item comes at the cost that was typed for it, and free pieces lower none of its worth', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await beginDelivery(page)
  await scan(page, first.PLU)
  await type(page, '3')
  // 70 for 3 pieces doesn't divide evenly. The unit cost shows as 23.33333, yet six pieces must
  // come to 140 and not to a sum of rounded parts.
  await typeInto(page, 'Line Cost (K)', '70')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toContainText('K 70')
  await scan(page, first.PLU)
  await expect(field(page, 'Unit Cost')).toHaveValue('23.33333')
  await type(page, '3')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toContainText('K 140')
  await scan(page, first.PLU)
  await type(page, '2')
  // Two free pieces. The worth stays at 140 and is spread over 8 pieces, so the cost of one falls
  // to 17.5.
  await typeInto(page, 'Unit Cost (K)', '0')
  await page.keyboard.press('Enter')
  await expect(page.getByText('GRV Lines (K 140)')).toBeVisible()
  await field(page, 'Supplier Invoice No.').fill('INV-8')
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  const sent = (await demo.received('CreateGRV'))[0]!.body as Sent
  expect(sent.items).toMatchObject([{ PLU: first.PLU, qty: 8, InclCost: 17.5 }])
})

test('what an item cost last is what the next order offers, to the ngwee', async ({ page, signIn }) => {
  // Picks an item whose price lies above the 123.5 typed below, since the test expects no question
  // about that cost.
  const { PLU } = bought.listed('S004').find(({ SellingIncl }) => SellingIncl > 140 && SellingIncl < 170)!
  await signIn()
  await beginDelivery(page)
  await scanItem(page, PLU)
  await type(page, '2')
  await typeInto(page, 'Unit Cost (K)', '123.5')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toContainText('K 247')
  await field(page, 'Supplier Invoice No.').fill('INV-9')
  await press(page, 'Finalize GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  await answer(page, 'Pay for GRV?', 'No')
  await page.goto('/stock-receive-items?isGRV=false&supplier=S004')
  await startScanning(page)
  await scanItem(page, PLU)
  // The order must offer the cost with its half kwacha, as it was typed for the delivery, and not
  // a rounded one.
  await expect(field(page, 'Unit Cost')).toHaveValue('123.5')
})

test('an expiry date that is only half typed is not lost to the next scan', async ({ page, signIn }) => {
  await signIn()
  await beginDelivery(page)
  await scanItem(page, first.PLU)
  await type(page, '3')
  await page.keyboard.press('Tab')
  // Month and day without a year. If the next scan were taken now, the item would be listed
  // without its date, so the scan is refused and the focus stays in the date.
  await type(page, '0115')
  await scan(page, second.PLU)
  await told(page, `${second.PLU} was not taken. Complete the date, then scan it again.`)
  await expect(page.getByLabel('Expiry Date (Optional)')).toBeFocused()
  await expect(rows(page)).toHaveCount(0)
  // Back to the month.
  for (const key of ['ArrowLeft', 'ArrowLeft']) await page.keyboard.press(key)
  await type(page, '01152040')
  // The date is complete, so this scan is taken, and with it the item in the panel is listed.
  await scan(page, second.PLU)
  await expect(rows(page, first.PLU)).toContainText('2040')
})

test('a selling price without its decimal point is asked about before the delivery is received', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await capture(page)
  await scanItem(page, second.PLU)
  await type(page, '2')
  // Rounds the price and multiplies it by 100, as if the point had been left out: 18.4 becomes
  // 1800.
  await typeOver(field(page, 'Selling Price'), String(Math.round(second.SellingIncl) * 100))
  await page.keyboard.press('Enter')
  await expect(rows(page, second.PLU)).toBeVisible()
  await press(page, 'Finalize GRV')
  await expect(dialog(page, 'Is this price right?')).toContainText(`in place of K ${second.SellingIncl}`)
  // 'Back' must send nothing, and the next attempt asks again, as the price is still the same.
  await press(page, 'Back')
  expect(await demo.received('CreateGRV')).toEqual([])
  await press(page, 'Finalize GRV')
  await press(page, 'Receive All the Same')
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
})

test("a line's total that was typed as the cost of one piece is asked about, also when the delivery is only saved", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await capture(page)
  await scanItem(page, second.PLU)
  await type(page, '24')
  // Twenty times the selling price for one piece, as happens when the total of a line of 24 is
  // typed into the wrong field.
  await typeOver(field(page, 'Unit Cost'), String(Math.round(second.SellingIncl * 20)))
  await page.keyboard.press('Enter')
  await expect(rows(page, second.PLU)).toBeVisible()
  await press(page, 'Save GRV')
  // Saving asks as well, since a wrong cost in a saved voucher would otherwise be resumed and
  // received later.
  await answer(page, 'Is this cost right?', 'Back')
  await press(page, 'Finalize GRV')
  await expect(dialog(page, 'Is this cost right?')).toContainText(`and sells for K ${second.SellingIncl}`)
  await press(page, 'Back')
  expect(await demo.received('CreateGRV')).toEqual([])
  await press(page, 'Finalize GRV')
  await press(page, 'Receive All the Same')
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
})

test('a storeman may not sell below the average cost, however quick he is', async ({ page, signIn, demo }) => {
  await signIn({ employee: '104' })
  // Enter comes long before the costs have arrived. The page has to wait for them and then refuse,
  // instead of listing the item because no average is known yet.
  await demo.behave({ path: 'last-costs', delay: 1500 })
  await beginDelivery(page)
  await scanItem(page, items.find(({ QTY }) => QTY > 0)!.PLU)
  await type(page, '1')
  await typeOver(field(page, 'Selling Price'), '0.01')
  await page.keyboard.press('Enter')
  await expect(page.getByText('does not allow selling below average cost')).toBeVisible()
  await expect(page.getByText('Selling at Loss!')).toBeVisible()
  await expect(rows(page)).toHaveCount(0)
})

test('of an item that its supplier has never brought, a cost above the price is refused, and can be corrected', async ({
  page,
  signIn,
}) => {
  const known = bought.listed('S004').map(({ PLU }) => PLU)
  // In stock, counted as stock, and not among the supplier's items. So there is an average cost to
  // compare with, but no cost from this supplier.
  const item = stock.find(({ PLU, QTY, StockSetting }) => QTY > 0 && !StockSetting.NonStock && !known.includes(PLU))!
  await signIn({ employee: '104' })
  await beginDelivery(page)
  await scanItem(page, item.PLU)
  // The cost comes before the quantity. Two pieces make it 49,999.5 each, far above the price, and
  // the refusal must leave the fields open for the correction.
  await typeInto(page, 'Line Cost (K)', '99999')
  await typeOver(field(page, 'Quantity Received'), '2')
  await expect(page.getByText('Selling at Loss!')).toBeVisible()
  await page.keyboard.press('Enter')
  await expect(page.getByText('does not allow selling below average cost')).toBeVisible()
  await typeOver(field(page, 'Unit Cost (K)'), '0.5')
  await expect(page.getByText('Selling at Loss!')).toBeHidden()
  await page.keyboard.press('Enter')
  await expect(rows(page)).toContainText('K 0.5')
})

test('an item that was out of stock is listed with the first press, whatever its cost brings up', async ({
  page,
  signIn,
}) => {
  await signIn()
  await beginDelivery(page)
  await scanItem(page, stock.find(({ QTY, StockSetting }) => QTY === 0 && !StockSetting.NonStock)!.PLU)
  await type(page, '24')
  await field(page, 'Line Cost').click()
  await type(page, '300.50')
  // The press itself leaves the cost field, which works out the unit cost and may show new text.
  // The button must still take this first click.
  await page.getByRole('button', { name: 'Add to PO/GRV list' }).click()
  await expect(rows(page)).toContainText('K 300.5')
})

test('ten codes and quantities in a row lose no character, however slow the look-ups are', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ employee: '104' })
  await beginDelivery(page)
  // Slows the look-up of items and of last costs, while the loop scans and types on without
  // waiting for either.
  await demo.behave({ path: /stock\/\w+\/\d+$|last-costs/, delay: 300 })
  for (const [index, { PLU }] of items.entries()) {
    await scan(page, PLU)
    // Each item gets a quantity of its own, from 1.5 to 10.5, so a figure that lands on the wrong
    // item or loses a character shows up in the check by code.
    await type(page, `${index + 1}.5\n`)
  }
  await expect(rows(page)).toHaveCount(10)
  for (const [index, { PLU }] of items.entries())
    await expect(rows(page, PLU).getByRole('cell').nth(2)).toHaveText(`${index + 1}.5`)
})

test('neither an item that is still looked up nor an open edit is left out unasked', async ({ page, signIn, demo }) => {
  await signIn()
  await capture(page)
  await field(page, 'PLU / Barcode').focus()
  // The look-up takes two seconds. The quantity is typed and the edit of another line is pressed
  // within that time, and neither may push the new item out.
  await demo.behave({ path: `/${second.PLU}`, delay: 2000 })
  await scan(page, second.PLU)
  await type(page, '5\n')
  await rows(page, first.PLU).getByRole('button', { name: 'Edit' }).click()
  await told(page, 'The last item is still being looked up')
  await expect(rows(page, second.PLU).getByRole('cell').nth(2)).toHaveText('5')

  await rows(page, first.PLU).getByRole('button', { name: 'Edit' }).click()
  await typeOver(field(page, 'Quantity Received'), '7')
  // The 7 is typed but not confirmed. Opening another line would lose it, so the page asks, and
  // 'Back' leads to the open edit.
  await rows(page, second.PLU).getByRole('button', { name: 'Edit' }).click()
  await answer(page, 'An edit is still open', 'Back')
  await field(page, 'Quantity Received').press('Enter')
  // A line that was opened and not changed needs no question.
  await rows(page, second.PLU).getByRole('button', { name: 'Edit' }).click()
  await page.keyboard.press('Control+Enter')
  await expect(page.getByText('Do you want to Print GRV?')).toBeVisible()
  expect(await demo.received('CreateGRV')).toMatchObject([
    {
      body: {
        items: [
          { PLU: first.PLU, qty: 7 },
          { PLU: second.PLU, qty: 5 },
        ],
      },
    },
  ])
})

test('a delivery whose answer was lost is not received again by way of a correction', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await capture(page)
  // Lets the request reach the service and then drops the answer. The voucher is received, but the
  // page can't know it.
  const loseAnswer = async (route: Route) => {
    await route.fetch()
    await route.abort('connectionreset')
  }
  await page.route(/CreateGRV/, loseAnswer, { times: 1 })
  await press(page, 'Finalize GRV')
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await clearNotices(page)
  await rows(page).getByRole('button', { name: 'Edit' }).click()
  // A changed quantity makes a different body, but still the same delivery. Neither finalising nor
  // saving may send it without a question.
  await typeOver(field(page, 'Quantity Received'), '3')
  await page.keyboard.press('Enter')
  for (const again of ['Finalize GRV', 'Save GRV']) {
    await press(page, again)
    await answer(page, 'Send it again?', "Don't Send")
  }
  // The one request whose answer was lost, and nothing since, neither as a received nor as a saved
  // voucher.
  expect(await demo.received('CreateGRV')).toHaveLength(1)
  expect(await demo.received('currentgrv')).toEqual([])

  // A saved voucher says itself whether it has been received.
  await page.goto(receivingOpenings()['resume-saved-grv'].path)
  await page.route(/CreateGRV/, loseAnswer, { times: 1 })
  await press(page, 'Finalize GRV')
  await expect(page.getByText(/may have been saved/)).toBeVisible()
  await clearNotices(page)
  // No question is needed here. The voucher has a number, so the page can look up its state and
  // find that it was received.
  await press(page, 'Finalize GRV')
  await expect(page.getByText('has been finalised already')).toBeVisible()
  // One request for each of the two deliveries, so the last press has sent none.
  expect(await demo.received('CreateGRV')).toHaveLength(2)
})

test('a new item on a dollar order says that its prices are kwacha, and what they are in dollars', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/stock-receive-items?isGRV=false&supplier=S013')
  await press(page, 'New Item')
  const { Rate } = bought.currencyOf(bought.supplier('S013'))
  // The form takes kwacha although the order is in dollars. Four times the rate must show as $ 4,
  // and a cost of 2.5 times the rate arrives on the line as 2.5 dollars.
  await typeOver(field(page, 'Selling Incl (K)'), String(Rate * 4))
  await expect(dialog(page).getByText('= $ 4', { exact: true })).toBeVisible()
  await typeOver(field(page, 'Inclusive cost (K)'), String(Rate * 2.5))
  await typeOver(field(page, 'Name'), 'Mango Chutney\n')
  await expect(field(page, 'Unit Cost')).toHaveValue('2.5')
})

test('a missing item is created with the code just scanned, and owed at the cost typed for it', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await beginDelivery(page)
  await scan(page, '990011223355')
  await scan(page, '990011223344')
  await told(page, 'Item Not Found! 990011223355, 990011223344')
  await press(page, 'New Item')
  // Of the two missing codes the last one scanned is offered. Once its item exists, the notice
  // keeps only the other.
  await expect(field(page, 'Stock Code / Barcode')).toHaveValue('990011223344')
  await typeOver(field(page, 'Name'), 'Mango Chutney')
  await typeOver(field(page, 'Inclusive cost'), '250')
  await typeOver(field(page, 'Selling Incl'), '400\n')
  await expect(field(page, 'Unit Cost')).toHaveValue('250')
  await told(page, /Item Not Found! 990011223355$/)
  // The quantity is typed but not confirmed. Beginning another new item must not lose it: the line
  // appears with 20 times 250, which is 5,000.
  await type(page, '20')

  // An invoice without VAT means what it says, to the last decimal.
  await press(page, 'New Item')
  await expect(field(page, 'Stock Code / Barcode')).not.toHaveValue('990011223344')
  await typeOver(field(page, 'Name'), 'Carrier Bag')
  await typeOver(field(page, 'Cost Excl'), '0.3')
  await typeOver(field(page, 'Selling Incl'), '0.5\n')
  await expect(rows(page, 'Mango Chutney')).toContainText('5,000')
  // 0.3 before VAT is 0.348 with it. Rounded to 0.35 the thousand bags would be owed at 350 in
  // place of 348.
  await expect(field(page, 'Unit Cost')).toHaveValue('0.348')
  await type(page, '1000\n')
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-78')
  await press(page, 'Finalize GRV')
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
  const sent = (await demo.received('CreateGRV'))[0]!.body as Sent
  expect(totalOf(sent)).toBeCloseTo(5348, 5)
})

test('whoever receives an item that was created without prices, or gives it a cost, is asked about it once', async ({
  page,
  signIn,
  demo,
}) => {
  const unpriced = 'Save it without a selling price?'
  // Makes an item with a code, a name and a category only. It ends on the editing page, where the
  // second item then gets its cost.
  const create = async (code: string, name: string) => {
    await page.goto('/stock-create')
    await page.getByLabel('Stock Code / Barcode').click()
    await type(page, code)
    await press(page, 'Confirm Code')
    await typeInto(page, 'Item Name', name)
    await choose(page, 'Main Category', 'Groceries')
    await press(page, 'SAVE ITEM')
    await expect(page).toHaveURL(/stock-edit/)
  }
  await signIn()
  await create('7777777', 'Baobab Juice')
  await create('7777778', 'Baobab Pulp')
  await typeInto(page, 'Inclusive Cost', '58')
  await press(page, 'SAVE')
  // The missing price of this item is accepted here once. So the delivery asks only about the
  // other one, and sends this one with a selling price of 0.
  await answer(page, unpriced, 'Save Without Price')
  await told(page, 'Item Updated Successfully')

  await beginDelivery(page)
  for (const code of ['7777777', '7777778']) await receive(page, code, 12)
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-77')
  await press(page, 'Finalize GRV')
  await expect(dialog(page, unpriced)).toContainText('the tills sell Baobab Juice for nothing')
  await answer(page, unpriced, 'Back')
  expect(await demo.received('CreateGRV')).toEqual([])

  await button(rows(page, 'Baobab Juice'), /^Edit /).click()
  await typeInto(page, 'Unit Cost (K)', '40')
  // 30 percent on a cost of 40 make 52. With that price the next attempt goes through without a
  // question.
  await typeInto(page, 'Markup (%)', '30')
  await page.keyboard.press('Enter')
  await press(page, 'Finalize GRV')
  await expect.poll(() => demo.received('CreateGRV')).toHaveLength(1)
  const { items: received } = (await demo.received('CreateGRV'))[0]!.body as Sent
  expect(received).toMatchObject([
    { InclCost: 40, selling: 52 },
    { InclCost: 58, selling: 0 },
  ])
})

test("an item whose creation got no answer isn't taken for another one", async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-receive-items?isGRV=true&supplier=S004')
  await press(page, 'New Item')
  await typeOver(field(page, 'Stock Code / Barcode'), '990011223344')
  await field(page, 'Name').fill('Mango Chutney')
  await page.route(
    /createItem/,
    async (route) => {
      // The item is created, but the answer is lost. Its code is taken from then on, by this very
      // item, so sending it again must end in success and not in the refusal for a code of another
      // item.
      await route.fetch()
      await route.abort('connectionreset')
    },
    { times: 1 },
  )
  await page.keyboard.press('Enter')
  await refused(page, 'may have been saved')
  await press(page, 'Create Item')
  await answer(page, 'Send it again?', 'Send Again')
  await told(page, 'Item Created Successfully')
})

test('in a voucher of 500 lines the list follows the scans to its last page', async ({ page, signIn, demo }) => {
  // The codes are made up and differ from those of the scanned items, so the five scans add new
  // lines instead of joining old ones.
  const lines = Array.from({ length: 500 }, (_, index) => ({
    PLU: `L${index}`,
    Description: 'Line',
    qty: 1,
    InclCost: 2,
  }))
  await signIn()
  await demo.behave({ path: /GRV\/\w+\/9999$/, reply: { invoiceNumber: 'BIG', items: lines } })
  await page.goto('/resume-saved-grv?isGRV=true&supplier=S004&savedGrv=9999')
  await startScanning(page)
  for (const { PLU } of items.slice(0, 5)) await receive(page, PLU, 1)
  // 505 lines at ten a page put the last five on a page of their own, and the list must have moved
  // there.
  await expect(page.getByText('Showing 501 - 505 of 505')).toBeVisible()
})

test('an invoice that was saved or received before is owed twice only on purpose', async ({ page, signIn, demo }) => {
  await signIn()
  await capture(page)
  await press(page, 'Save GRV')
  await answer(page, 'Do you want to Print GRV?', 'No')
  // Enters the same invoice number INV-77 a second time, while the first voucher is only saved.
  await capture(page)
  await press(page, 'Finalize GRV')
  await expect(dialog(page, 'Saved before?')).toContainText('Invoice INV-77 stands on GRV')
  await answer(page, 'Saved before?', "Don't Send")
  expect(await demo.received('CreateGRV')).toEqual([])
  await press(page, 'Finalize GRV')
  await answer(page, 'Saved before?', 'Receive All the Same')
  await answer(page, 'Do you want to Print GRV?', 'No')
  await answer(page, 'Pay for GRV?', 'No')

  await capture(page)
  await press(page, 'Finalize GRV')
  // By now the invoice has been received and not merely saved, so the question is another one.
  // Declining leaves the single voucher from before.
  await answer(page, 'Received before?', "Don't Send")
  expect(await demo.received('CreateGRV')).toHaveLength(1)
})

test('an invoice that a colleague has entered since the delivery was begun is owed twice only on purpose', async ({
  page,
  signIn,
  demo,
  context,
}) => {
  await signIn()
  await beginDelivery(page)
  await receive(page, first.PLU, 2)
  // Opened after the first page has begun its delivery. What that page knew of the supplier's
  // invoices is out of date, so it must look again when it finalises.
  const colleague = await context.newPage()
  await capture(colleague)
  await press(colleague, 'Finalize GRV')
  // The question about printing comes once the voucher is received, so from here on the invoice
  // exists.
  await expect(dialog(colleague, 'Do you want to Print GRV?')).toBeVisible()
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-77')
  await press(page, 'Finalize GRV')
  await answer(page, 'Received before?', "Don't Send")
  expect(await demo.received('CreateGRV')).toHaveLength(1)
})

test('on a phone whose keypad has no Enter, the button that lists an item is at hand beside its count', async ({
  page,
  signIn,
}) => {
  await page.setViewportSize({ width: 390, height: 780 })
  await signIn()
  await beginDelivery(page)
  await scanItem(page, first.PLU)
  await type(page, '2')
  // A ratio of 1 wants the whole button in view without scrolling. A press alone wouldn't prove
  // that, as Playwright scrolls to what it clicks.
  await expect(page.getByRole('button', { name: 'Add to PO/GRV list' })).toBeInViewport({ ratio: 1 })
  await press(page, 'Add to PO/GRV list')
  await expect(page.getByText('Showing 1 - 1 of 1')).toBeVisible()
})
