/*
 * Drives the stock search page in a browser through scanning, choosing a row, sorting, failed and
 * late answers, mass code changes and the way in from the dashboard. The expected codes and
 * descriptions come from the first two stock rows of a World built in the test process, so the
 * checks hold only while the demo behind the page starts with the same stock. Apart from the
 * dashboard test, each test enters through openSearch and then acts by keyboard or by the rows
 * locator.
 */
import type { StockItem } from '../demo/shop/catalogue.ts'
import { World } from '../demo/shop/world.ts'
import { expect, test, type Page } from './test.ts'

const [first, second] = new World().storeOf(undefined).stock.rows as [StockItem, StockItem]

const rows = (page: Page) => page.locator('[data-row]')

async function openSearch(page: Page, signIn: () => Promise<void>) {
  await signIn()
  await page.goto('/stock-search')
  // The tests type without focusing a field first, so keys sent before the page is ready would be
  // lost.
  await expect(page.getByText('Scan a code, or search')).toBeVisible()
}

test('codes are scanned one after the other, and the keyboard alone opens an item', async ({ page, signIn }) => {
  await openSearch(page, signIn)
  for (const { PLU, Description } of [first, second]) {
    await page.keyboard.type(`${PLU}\n`)
    // A count of one after the second scan shows that its row replaced the first one instead of
    // joining it.
    await expect(rows(page)).toHaveCount(1)
    await expect(rows(page)).toContainText(Description)
  }
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(`/stock-edit?plu=${second.PLU}`)
})

test('two presses choose on a wide window, one on a smaller one', async ({ page, signIn }) => {
  await openSearch(page, signIn)
  await page.keyboard.type(`${first.PLU}\n`)
  await rows(page).click()
  // The URL is right already at this moment, so without the pause the check would pass before a
  // wrong navigation had time to happen.
  await page.waitForTimeout(300)
  await expect(page).toHaveURL('/stock-search')
  await rows(page).dblclick()
  await expect(page).toHaveURL(/stock-edit/)

  await page.setViewportSize({ width: 800, height: 800 })
  await page.goto('/stock-search')
  await page.getByLabel('Stock Code').fill(first.PLU)
  await page.getByLabel('Stock Code').press('Enter')
  await rows(page).getByText(first.Description).click()
  await expect(page).toHaveURL(/stock-edit/)
})

test('every press of a heading flips the order, which the service keeps', async ({ page, signIn, demo }) => {
  await openSearch(page, signIn)
  const heading = (name: string) => page.getByRole('columnheader', { name }).getByRole('button')
  for (const name of ['Code', 'Code', 'QTY']) {
    // The wait is set up before the click, or a quick answer could slip past it.
    const answered = page.waitForResponse(/StockSearch/)
    await heading(name).click()
    await answered
  }
  const orders = (await demo.received('StockSearch')).map(({ body }) => (body as { OrderBy: string[] }).OrderBy[0])
  expect(orders).toEqual(['PLU desc', 'PLU asc', 'QTY desc'])
})

test('a failed search says so above the rows of the last one, and a late answer never replaces a newer one', async ({ page, signIn, demo }) => {
  await openSearch(page, signIn)
  await page.keyboard.type(`${first.PLU}\n`)
  await expect(rows(page)).toContainText(first.Description)

  // Only the next search fails, and the row found before it has to stay on the page below the
  // message.
  await demo.behave({ path: 'StockSearch', status: 500, times: 1 })
  await page.keyboard.type(`${second.PLU}\n`)
  await expect(page.getByRole('alert').getByRole('button', { name: 'Retry' }).first()).toBeVisible()
  await expect(rows(page)).toContainText(first.Description)

  await page.reload()
  await demo.behave({ path: 'StockSearch', delay: 1200, times: 1 })
  await page.keyboard.type(`${first.PLU}\n${second.PLU}\n`)
  // The first answer is held back for 1200 ms, so 1800 ms is enough for it to arrive after the
  // second. Checked earlier, the row would be right even if the late answer replaced it
  // afterwards.
  await page.waitForTimeout(1800)
  await expect(rows(page)).toHaveCount(1)
  await expect(rows(page)).toContainText(second.Description)
})

test('many items get new codes at once, and a refused one tells why', async ({ page, signIn }) => {
  await openSearch(page, signIn)
  await page.getByLabel('Item Name').fill('mango')
  await page.getByLabel('Item Name').press('Enter')
  for (const index of [0, 1]) await rows(page).nth(index).getByRole('checkbox').check()
  await page.getByRole('button', { name: 'Mass Update Code' }).click()

  const codes = page.getByPlaceholder('Enter new code')
  await codes.nth(0).fill('MANGO 1/2')
  // This code belongs to another item, so one of the two changes succeeds and the other is
  // refused.
  await codes.nth(1).fill(first.PLU)
  await page.getByRole('button', { name: 'Submit' }).click()
  await expect(page.getByText('Success: 1')).toBeVisible()
  await page.getByRole('button', { name: 'Show details' }).click()
  await expect(page.getByText(`Stock code ${first.PLU} is in use already`)).toBeVisible()
  await page.getByRole('button', { name: 'Close', exact: true }).click()
  await expect(page.getByRole('cell', { name: 'MANGO 1/2', exact: true })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Clear Selection' })).toBeHidden()
})

test('the dashboard opens the search on what was typed there, time and again', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock')
  await page.getByPlaceholder('Enter stock code...').fill(first.PLU)
  await page.keyboard.press('Enter')
  await expect(rows(page)).toContainText(first.Description)
  await page.getByRole('button', { name: 'Close', exact: true }).click()

  await page.getByRole('button', { name: 'Description' }).click()
  await page.getByPlaceholder('Enter item description...').fill(second.Description)
  await page.keyboard.press('Enter')
  await expect(rows(page).first()).toContainText(second.Description)
  await rows(page).first().getByRole('button', { name: 'Edit' }).click()
  await expect(page).toHaveURL(/stock-edit/)
})
