import { expect, test } from './test.ts'

test('a screen behind the sign-in sends whoever is not signed in to the login', async ({ page }) => {
  // The message leaves after three seconds, which a busy machine needs to load the page.
  await Promise.all([page.goto('/stock-search'), expect(page.getByText('Please Login!')).toBeVisible()])
  await expect(page).toHaveURL('/')
})

test('fixed addresses win over those with parameters, and older ones lead on', async ({ page, signIn }) => {
  await signIn()
  const names = {
    '/franchise/stock/templates/new': 'FranchiseTemplateCreate',
    '/sap': 'SapInvoices',
    '/security/group/Manager': 'security-management',
    '/ticket': 'Create-Ticket',
    '/ticket/12': 'TicketDetail',
    '/createExpenseCategory': 'createExpenseCategory',
    '/CreateExpenseCategory': 'CreateExpenseCategory',
  }
  for (const [path, name] of Object.entries(names)) {
    await page.goto(path)
    await expect(page.getByRole('heading', { name, exact: true })).toBeVisible()
  }
})
