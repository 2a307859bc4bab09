/*
 * Follows one item and its money through a working day: ordered, received, partly paid, repriced,
 * sent to a branch and counted. The figures for stock, debt and safe are read from the screens in
 * the morning, and later expectations are worked out from them, so the test needs no fixed opening
 * amounts. The steps share one page and build on each other, so their order matters.
 */
import * as prices from './areaSteps/prices.ts'
import { answer, capture, field, purchasesIn } from './areaSteps/receiving.ts'
import { figureIn, press, rows, told, typeOver } from './steps.ts'
import { expectOnHand, findInStock } from './areaSteps/stock.ts'
import { expectFinalized, finalize, scanAndCount, searchField } from './areaSteps/stockTake.ts'
import { fillPayment, openSupplier, owed } from './areaSteps/suppliers.ts'
import { expect, test, type Page } from './test.ts'
import { ending, enterStore, scanLine } from './areaSteps/transfers.ts'

const supplier = 'S004'
const item = purchasesIn().listed(supplier)[0]!
/**
 * Over the day the stock changes by 24 - 6 - 1 = 17.
 */
const [ordered, sentAway, missing] = [24, 6, 1]
const paid = 100
const newPrice = 87.5

async function onHand(page: Page) {
  return figureIn(await (await findInStock(page, item.PLU)).locator('[data-column=QTY]').innerText())
}

/**
 * Leaves the payments of the supplier open, which the part payment relies on.
 */
async function owedToSupplier(page: Page) {
  await openSupplier(page, supplier, 'payments')
  return owed(page)
}

async function inSafe(page: Page) {
  await page.goto('/safe-search')
  return figureIn(await rows(page, 'Main Safe').locator('[data-column=Balance]').innerText())
}

test('a day in the shop leaves stock, supplier and safe in agreement', async ({ page, signIn }) => {
  test.slow()
  await signIn()
  // The three reads run one after the other because each takes the same page to another screen.
  const morning = { safe: await inSafe(page), owed: await owedToSupplier(page), stock: await onHand(page) }
  const order = rows(page, 'INV-77')

  // The step returns the order total as the row shows it, taken from the last cell that starts
  // with "K ".
  const total = await test.step('order', async () => {
    await capture(page, false, ordered)
    await press(page, 'Finalize Purchase Order')
    await answer(page, 'Success!', 'OK')
    await order.getByRole('button', { name: 'View More' }).click()
    await press(page, 'Approve Purchase Order')
    await expect(order).toContainText('Yes')
    return figureIn(await order.getByRole('cell', { name: /^K / }).last().innerText())
  })
  // Makes sure that 100 is only a part of the debt, so that something is still owed at the end.
  expect(total).toBeGreaterThan(paid)

  await test.step('receive', async () => {
    await order.getByRole('button', { name: 'View More' }).click()
    await press(page, 'GRV')
    await field(page, 'Supplier Invoice No.').fill('CB-5120')
    await press(page, 'Finalize GRV')
    await answer(page, 'Do you want to Print GRV?', 'No')
    await answer(page, 'Pay for GRV?', 'No')
    await expectOnHand(page, item.PLU, morning.stock + ordered)
    expect(await owedToSupplier(page)).toBeCloseTo(morning.owed + total)
  })

  await test.step('pay a part', async () => {
    // Needs no navigation: the step before ended on this supplier's payments.
    await press(page, 'Standard Payment')
    await fillPayment(page, String(paid), 'Main Safe')
    await press(page, 'Submit')
    await told(page, 'Payment Successful')
  })

  await test.step('reprice', async () => {
    await page.goto('/mass-price-edit')
    await prices.find(page, item.PLU)
    await typeOver(prices.field(page, 'Price'), String(newPrice))
    await press(page, 'Update Prices')
    await told(page, 'Prices Updated')
  })

  await test.step('transfer', async () => {
    await page.goto('/transfer-items?storeID=4102')
    await scanLine(page, item.PLU, String(sentAway))
    await ending(page, 'Send Stock').click()
    await told(page, 'Stock Sent Successfully')

    await enterStore(page, 'mulonga_kabwata', '/stock')
    // Read after sending but before accepting, so the six are not yet in it and the branch must
    // show six more afterwards.
    const inBranch = await onHand(page)
    await page.goto('/incoming-stock-transfer')
    await rows(page, '#724').click()
    for (const name of ['Accept Transfer', 'Yes, Add to Stock!']) await press(page, name)
    await answer(page, 'Do you want to Print GRV?', 'No')
    await expectOnHand(page, item.PLU, inBranch + sentAway)
    // Back to the first store, or the count and the closing figures would be taken in the branch.
    await enterStore(page, 'mulonga_cairo', '/stock')
  })

  const expected = morning.stock + ordered - sentAway
  await test.step('count', async () => {
    // Checked before counting, so that a mistake in receiving or sending isn't covered up by the
    // counted figure.
    await expectOnHand(page, item.PLU, expected)
    await page.goto('/stock-take')
    await press(page, 'Start Stock Take')
    await searchField(page).click()
    // One less than expected is counted, and the stock has to follow the count: 17 above the
    // morning instead of 18.
    await scanAndCount(page, item, String(expected - missing))
    await finalize(page)
    await expectFinalized(page)
  })

  await expectOnHand(page, item.PLU, expected - missing)
  await prices.expectPrice(page, item.PLU, newPrice)
  // The payment of 100 must show on both sides: the debt has grown by the order less 100, and the
  // safe holds 100 less.
  expect(await owedToSupplier(page)).toBeCloseTo(morning.owed + total - paid)
  expect(await inSafe(page)).toBeCloseTo(morning.safe - paid)
})
