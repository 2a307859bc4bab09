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

/** Presses the button of this name; where a dialog has one too, the dialog's. */
export async function press(page: Page, name: string) {
  await page.getByRole('button', { name, exact: true }).last().click()
}

/** A toast says it. */
export async function told(page: Page, text: string | RegExp) {
  await expect(page.locator('.toast').filter({ hasText: text }).first()).toBeVisible()
}

/** The open dialog stays, and says why. */
export async function refused(page: Page, text: string | RegExp) {
  const dialog = page.getByRole('dialog').or(page.getByRole('alertdialog'))
  await expect(dialog.getByRole('alert').getByText(text)).toBeVisible()
}

/** Toasts, the banner and the modal: every way a failure is told outside the place where it happened. */
export const notices = (page: Page) =>
  page.locator('.toast, aside.banner').or(page.getByRole('alertdialog').filter({ hasText: 'Action Required' }))

export async function clearNotices(page: Page) {
  for (const button of await notices(page)
    .getByRole('button', { name: /Dismiss|Close/ })
    .last()
    .all())
    await button.click()
  await expect(notices(page)).toHaveCount(0)
}
