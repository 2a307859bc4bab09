import type { Locator } from '@playwright/test'
import { World } from '../../demo/world/world.ts'
import { press, rows, scan, typeOver } from '../steps.ts'
import { expect, type Page } from '../test.ts'

/** The first store's items as every test finds them. */
export const stock = new World().storeOf(undefined).stock.rows

/** Scans an item into a choice of items. */
export async function scanInto(field: Locator, { PLU, Description }: { PLU: string; Description: string }) {
  await field.click()
  await scan(field.page(), PLU)
  await expect(field).toHaveValue(Description)
}

/** What was typed would be lost, so whoever would leave is asked, and stays. */
export async function staysWhenAsked(page: Page) {
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await press(page, 'Stay')
}

/** Nothing would be lost, so nobody is asked. */
export async function leavesUnasked(page: Page) {
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL('/dashboard')
}

/** Looks the item up as its users would, and answers its row. */
export async function findInStock(page: Page, plu: string, path = '/stock-search') {
  await page.goto(path)
  await typeOver(page.getByLabel('Stock Code'), plu)
  await page.getByLabel('Stock Code').press('Enter')
  await expect(rows(page)).toHaveCount(1)
  return rows(page)
}

export async function expectOnHand(page: Page, plu: string, quantity: number) {
  await expect((await findInStock(page, plu)).locator('[data-column=QTY]')).toHaveText(String(quantity))
}
