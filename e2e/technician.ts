/*
 * Gets a page past the password prompt of the system settings and returns only once the advanced
 * heading shows, so that callers can press on at once.
 */
import { expect, type Page } from '@playwright/test'
import { press } from './steps.ts'

export async function enterCode(page: Page, code: string) {
  await page.getByPlaceholder('Enter password').fill(code)
  await page.keyboard.press('Enter')
}

/** Opens the advanced settings with the demo's code. */
export async function enterAsTechnician(page: Page) {
  await page.goto('/SystemSettings')
  await press(page, 'Advanced Settings')
  await enterCode(page, '24680')
  await expect(page.getByRole('heading', { name: 'Advanced system settings' })).toBeVisible()
}
