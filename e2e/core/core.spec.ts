/*
 * Checks two things that hold on whatever screen: the way to the login for a visitor, and the
 * keyboard passing through dialogs back to its field.
 */
import { expect, test } from '../test.ts'

test('a screen behind the sign-in sends whoever is not signed in to the login', async ({ page }) => {
  // The message leaves after three seconds, which a busy machine needs to load the page.
  await Promise.all([page.goto('/stock-search'), expect(page.getByText('Please Login!')).toBeVisible()])
  await expect(page).toHaveURL('/')
})

test('one dialog after the other is answered by keyboard, which then goes on where it was', async ({ page }) => {
  await page.goto('/')
  const field = page.getByRole('textbox').first()
  await field.focus()
  // `void` drops the promise. Otherwise `evaluate` would wait for answers that are only given by
  // the keys below.
  await page.evaluate(`void ask({ title: 'First?', work: async () => true }).then(() => ask({ title: 'Second?' }))`)
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alertdialog', { name: 'Second?' }).getByRole('button', { name: 'OK' })).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(field).toBeFocused()
})
