import { press, rows, scan, type } from '../steps.ts'
import { expect, type Page } from '../test.ts'

export const searchField = (page: Page) => page.getByRole('searchbox', { name: 'Search Item' })

export async function startCount(page: Page) {
  await page.goto('/stock-take')
  await press(page, 'Start Stock Take')
  await expect(rows(page).first()).toBeVisible()
}

export async function scanAndCount(
  page: Page,
  { PLU, Description }: { PLU: string; Description: string },
  count: string,
) {
  await scan(page, PLU)
  await expect(page.getByLabel(`Counted Quantity of ${Description}`)).toBeFocused()
  await type(page, `${count}\n`)
  await expect(searchField(page)).toBeFocused()
}

export async function finalize(page: Page) {
  await press(page, 'Finalize Stock Take')
  await press(page, 'Yes, finalize stock take!')
}

export async function expectFinalized(page: Page) {
  await expect(page.getByRole('alertdialog')).toContainText('Stock Take finalized successfully')
  await press(page, 'OK')
  await expect(page).toHaveURL('/stock')
}
