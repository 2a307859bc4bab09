import { expect, type Page } from '@playwright/test'
import { choose, press } from '../steps.ts'

export const statusTab = (page: Page, name: string) => page.getByRole('tab', { name })

/** Opens the bulk invoices with one of the demo's batches in the table. */
export async function loadBatch(page: Page, batch: number) {
  await page.goto('/Invoices')
  await page.getByRole('tab', { name: 'View & Manage Invoices' }).click()
  await choose(page, 'Select Batch', `Batch ${batch} - `)
  await press(page, 'Load Selected Batch')
  await expect(page.getByText(`Batch ${batch}`, { exact: true })).toBeVisible()
}
