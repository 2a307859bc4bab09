import type { Locator } from '@playwright/test'
import { button, dialog, rows, told } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

test('a double click on what writes is one press, whatever the first click brought under the pointer', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/AssetRecords')
  await button(page, 'This Year').click()
  await doubleClick(page, rows(page).first().getByRole('button', { name: 'Return' }))
  await told(page, 'Successfully returned')
  expect(await demo.received('returnByLedgerId')).toMatchObject([{ body: { requestBy: 'Chanda' } }])

  await page.goto('/PaymentMethods')
  const method = rows(page).first()
  await doubleClick(page, method.getByRole('button', { name: 'Deactivate' }))
  await expect(method).toContainText('Inactive')
  expect(await demo.received('deactivate')).toHaveLength(1)
})

test('a double click leaves the dialog open that its first click opened', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/view-invoices')
  await page.getByRole('radio', { name: 'Not Smart Invoiced' }).check()
  await button(page, 'Search Invoices').click()
  await doubleClick(page, button(page, 'Retry All Failed'))
  await expect(dialog(page, 'Bulk Retry Progress')).toBeVisible()
})

test('a pager and a switch count both clicks', async ({ page, signIn }) => {
  await signIn({ store: 'mulonga_kabwata' })
  await page.goto('/sage300/logs')
  await expect(page.getByText('Page 1 of 3')).toBeVisible()
  await doubleClick(page, button(page, 'Next'))
  await expect(page.getByText('Page 3 of 3')).toBeVisible()

  await page.goto('/DeliveryNotes')
  const completed = page.getByRole('checkbox', { name: 'Completed' })
  for (const target of [completed, page.getByText('Completed', { exact: true })]) {
    await doubleClick(page, target)
    await expect(completed).not.toBeChecked()
  }
})

/** As a hand does it, slowly: the services answer between the two clicks. */
async function doubleClick(page: Page, target: Locator) {
  await target.hover()
  for (const clickCount of [1, 2]) {
    await page.mouse.down({ clickCount })
    await page.mouse.up({ clickCount })
    await page.waitForTimeout(250)
  }
}
