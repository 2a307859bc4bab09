/*
 * Searches the manual, follows its links into guarded pages and checks how its topics fold on a
 * narrow screen. The first test keeps one search term through several steps, so each of them
 * depends on the page not losing it.
 */
import { press, told } from '../steps.ts'
import { expect, test } from '../test.ts'

test('the manual is searched, and a link asks a supervisor where the right is missing', async ({ page, signIn }) => {
  await signIn({ employee: '104' })
  await page.goto('/help')
  const search = page.getByRole('searchbox', { name: 'Search help topics' })
  await search.fill('nothing of the kind')
  await expect(page.getByText('No topics found. Try a different search term.')).toBeVisible()
  // Capitals are used on purpose: a topic has to be found whatever the case of the term.
  await search.fill('PERMISSION')
  await page.getByRole('button', { name: /Supplier records/ }).click()
  await press(page, 'Back to topics')
  await expect(page.getByRole('heading', { name: 'Search Results for "PERMISSION"' })).toBeVisible()
  await press(page, 'Supplier & Employee')

  await page.getByRole('link', { name: 'Open Security' }).click()
  // Giving up the supervisor's prompt must refuse the page and leave the manual as it was, search
  // term included.
  await press(page, 'Cancel')
  await told(page, 'User not allowed to manage security')
  await expect(search).toHaveValue('PERMISSION')

  await page.getByRole('link', { name: 'Employee Security' }).click()
  // The same link succeeds once a PIN is given at the prompt.
  await page.locator('input[type=password]').fill('1234')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/security$/)
})

test('on a phone the topics fold away for the page that was chosen', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 390, height: 800 })
  await signIn()
  await page.goto('/help')
  await press(page, 'How do I move money between safes?')
  await expect(page.getByRole('heading', { name: 'Finance & Settings' })).toBeInViewport()
  // On a narrow screen the list would push the chosen page out of view, so it folds away until
  // Topics is pressed.
  await expect(page.getByRole('navigation', { name: 'Topics' })).toBeHidden()
  await press(page, 'Topics')
  await expect(page.getByRole('button', { name: 'Finance & Settings' })).toHaveAttribute('aria-current', 'page')
})
