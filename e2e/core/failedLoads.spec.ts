/*
 * Makes every service request of a screen fail, then lets them through and presses "Retry" once.
 * One test is made for each address in `screens`, and its function waits for what the last load
 * brings.
 */
import { settled } from '../soundness.ts'
import { button, choose, field, press, rows } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

const listsRows = (page: Page) => expect(rows(page).first()).toBeVisible()

/** Screens that need several loads, each with what shows that the last of them has arrived. */
const screens: Record<string, (page: Page) => Promise<void>> = {
  '/view-invoices': (page) => expect(field(page, 'Smart Invoice No.')).toBeVisible(),
  '/stock-edit?plu=6001000000377': (page) => expect(page.getByText('On Special: No')).toBeVisible(),
  '/stock-cases/?plu=6001000000377': (page) => expect(button(page, 'Add')).toBeVisible(),
  '/stock-recipes?plu=6001000009998': listsRows,
  '/discountSpecial/1': listsRows,
  '/edit-main-debtor?id=2': listsRows,
  '/StockArchive': (page) => choose(page, 'Main Category', 'Household'),
}

for (const [path, hasArrived] of Object.entries(screens)) {
  test(`an outage is told once on ${path}, and one "Retry" ends it`, async ({ page, signIn }) => {
    // The route reads this at each request, so setting it to false ends the outage without
    // touching the route.
    let isDown = true
    await page.route('**/demo/**', (route) =>
      isDown ? route.fulfill({ status: 500, json: { message: 'The database is down' } }) : route.fallback(),
    )
    await signIn()
    await page.goto(path)
    await settled(page)
    // A list of one pattern demands exactly one such alert, however many loads have failed.
    await expect(page.getByRole('alert').filter({ hasText: 'Retry' })).toHaveText([/The database is down/])

    isDown = false
    await press(page, 'Retry')
    await hasArrived(page)
    // No "Retry" may be left, so the single press must have repeated all the loads that failed.
    await expect(button(page, 'Retry')).toHaveCount(0)
  })
}
