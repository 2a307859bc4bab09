import { expect, test } from './test.ts'

test('a screen behind the sign-in sends whoever is not signed in to the login', async ({ page }) => {
  // The message leaves after three seconds, which a busy machine needs to load the page.
  await Promise.all([page.goto('/stock-search'), expect(page.getByText('Please Login!')).toBeVisible()])
  await expect(page).toHaveURL('/')
})
