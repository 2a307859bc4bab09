import { fillMove } from '../areaSteps/cashBook.ts'
import { button, dialog, field, press, refused } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

const strip = (page: Page) => page.getByRole('status').filter({ hasText: "The service hasn't answered yet." })

test('while a write runs, nothing leads away from it, and "Stop Waiting" ends it like a lost connection', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/safe-search')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL('/dashboard')
  await page.goBack()
  await fillMove(page, 'Main Safe', 'Petty Cash', '250')
  await demo.behave({ path: 'moveMoneyBetweenAccounts', delay: 60_000, times: 1 })
  await press(page, 'Submit')

  await expect(strip(page)).toBeHidden()
  await page.goForward()
  await expect(strip(page), 'long before it comes by itself').toBeVisible({ timeout: 5000 })
  await page.keyboard.press('Tab')
  await page.keyboard.type('999')
  await expect(page).toHaveURL('/safe-search')
  await expect(page.getByRole('link', { name: 'Dashboard' }).click({ timeout: 1000 })).rejects.toThrow('Timeout')

  await button(page, 'Stop Waiting').click()
  await refused(page, 'may have been saved')
  await expect(strip(page)).toBeHidden()
  await expect(field(page, 'Transfer Amount')).toHaveValue('250')
  await expect(button(dialog(page), 'Submit')).toBeFocused()
  await page.goForward()
  await expect(page, 'a dialog in which something was typed stays').toHaveURL('/safe-search')
  await press(page, 'Close')
  await page.goForward()
  await expect(page).toHaveURL('/dashboard')
})
