import { expect, type Locator, type Page } from '@playwright/test'

/** Types as a person does, one key after the other, and leaves the field. */
export async function typeInto(page: Page, label: string, text: string) {
  await page.getByLabel(label, { exact: true }).click()
  await page.keyboard.type(text, { delay: 15 })
  await page.keyboard.press('Tab')
}

/** Picks an option of a choice. The press goes to the field's box, since its input may lie under the chosen text. */
export async function choose(within: Page | Locator, label: string, option: string | RegExp) {
  const page = 'page' in within ? within.page() : within
  const input = within.getByRole('combobox', { name: label }).last()
  await input.locator('xpath=ancestor-or-self::*[contains(@class, "v-field__input")][1]').click()
  await page.getByRole('option', { name: option }).first().click()
}

/** A toast says it. */
export async function told(page: Page, text: string | RegExp) {
  await expect(page.locator('.toast').filter({ hasText: text }).first()).toBeVisible()
}

/** The open dialog stays, and says why. */
export async function refused(page: Page, text: string | RegExp) {
  await expect(page.getByRole('dialog').getByRole('alert').getByText(text)).toBeVisible()
}
