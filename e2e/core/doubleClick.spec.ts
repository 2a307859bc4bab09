/*
 * Checks how the client takes quick clicks at one place. On what writes, opens a dialog or takes a
 * choice, the second click must do nothing, while removing lines, paging and switching count every
 * one. All go through `clickAgain`, which sets the time between clicks itself, so a slow machine
 * doesn't turn a double click into two separate ones.
 */
import type { Locator } from '@playwright/test'
import { beginDelivery, purchasesIn, receive } from '../areaSteps/receiving.ts'
import { settled } from '../soundness.ts'
import { button, dialog, rows } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

test('a double click on what writes is one press, whatever the first click brought under the pointer', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/PaymentMethods')
  const method = rows(page).first()
  await doubleClick(page, method.getByRole('button', { name: 'Deactivate' }))
  await expect(method).toContainText('Inactive')
  expect(await demo.received('deactivate')).toHaveLength(1)

  // It stays where it is, and would be turned back.
  await page.goto('/franchise/stock/templates')
  const isActive = rows(page)
    .first()
    .getByRole('checkbox', { name: /^Active/ })
  const wasActive = await isActive.isChecked()
  await doubleClick(page, isActive)
  // Taken twice, the click would bring back `wasActive`, so the opposite state proves that one was
  // left out.
  await expect(isActive).toBeChecked({ checked: !wasActive })
})

test('a double click leaves the dialog open that its first click opened', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/view-invoices')
  await page.getByRole('radio', { name: 'Not Smart Invoiced' }).check()
  await button(page, 'Search Invoices').click()
  await doubleClick(page, button(page, 'Retry All Failed'))
  await expect(dialog(page, 'Bulk Retry Progress')).toBeVisible()
})

test('a double click on a choice opens none that lies below its list', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await button(page, 'Record Expense').click()
  const account = dialog(page).getByRole('combobox', { name: 'Payment Method' })
  await account.click()
  await doubleClick(page, page.getByRole('option', { name: 'Petty Cash' }))
  await expect(account).toHaveValue('Petty Cash')
  await expect(account).toBeFocused()
  // The first click closes the list, and the second falls on whatever lies under it. An open list
  // here would mean another field had taken it.
  await expect(page.getByRole('listbox')).toHaveCount(0)
})

test('five quick clicks take five lines', async ({ page, signIn }) => {
  await signIn()
  await beginDelivery(page)
  for (const { PLU } of purchasesIn().listed('S004').slice(0, 6)) await receive(page, PLU, 1)
  await expect(rows(page)).toHaveCount(6)
  // Each removal moves the next line up under the pointer. Six lines less five clicks leave one,
  // so clicks 350 ms apart must all count.
  await clickAgain(page, button(rows(page).first(), /^Remove/), 350, 5)
  await expect(rows(page)).toHaveCount(1)
})

test('a pager and a switch count both clicks', async ({ page, signIn }) => {
  await signIn({ store: 'mulonga_kabwata' })
  await page.goto('/sage300/logs')
  await expect(page.getByText('Page 1 of 3')).toBeVisible()
  await doubleClick(page, button(page, 'Next'))
  await expect(page.getByText('Page 3 of 3')).toBeVisible()

  await page.goto('/DeliveryNotes')
  const completed = page.getByRole('checkbox', { name: 'Completed' })
  // The box and its text are tried in turn. Two clicks switch it on and off again, so it ends
  // unchecked, while a dropped click would leave it checked.
  for (const target of [completed, page.getByText('Completed', { exact: true })]) {
    await doubleClick(page, target)
    await expect(completed).not.toBeChecked()
  }
})

/** Clicks at one place, so many milliseconds apart by the browser's clock. The services answer in between. */
async function clickAgain(page: Page, target: Locator, pause: number, times: number) {
  await target.hover()
  const session = await page.context().newCDPSession(page)
  // The place is measured once, before the first click. Later clicks don't follow the target but
  // hit what has come to lie there.
  const { x, y, width, height } = (await target.boundingBox())!
  const place = { x: x + width / 2, y: y + height / 2, button: 'left' } as const
  const start = Date.now() / 1000
  for (let clickCount = 1; clickCount <= times; clickCount += 1) {
    // Browser time is given in seconds. With a pause of 250 the second click is stamped 0.25 s
    // after the first, however long the wait in between really took. `clickCount` rises too, as it
    // does for a real double click.
    const click = { ...place, clickCount, timestamp: start + ((clickCount - 1) * pause) / 1000 }
    await session.send('Input.dispatchMouseEvent', { ...click, type: 'mousePressed' })
    await session.send('Input.dispatchMouseEvent', { ...click, type: 'mouseReleased' })
    await settled(page)
  }
}

const doubleClick = (page: Page, target: Locator) => clickAgain(page, target, 250, 2)
