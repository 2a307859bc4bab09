/*
 * Checks how rights guard whole screens, whether these are reached by a typed address, the menu, a
 * button or the browser's history. Each test signs an employee in first, opens a screen, and then
 * cancels the question for the right, answers it with a supervisor's PIN, or expects none. Several
 * tests also look at the requests the demo received, to prove that a refusal sent nothing or that
 * an agreement was recorded once. Waiting for the page to settle matters before checks that would
 * already hold too early.
 */
import { settled } from '../soundness.ts'
import { authorize, button, fromMenu, press, refusal, rows, told, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

const cashier = { employee: '105' }
/**
 * Answers the question for a right through authorize, whereas the PIN below signs its owner in.
 */
const supervisor = '2345'
const manager = '1234'

/**
 * For the sign-in screen. fill leaves the focus in the field, so Enter goes there.
 */
async function enterPin(page: Page, pin: string) {
  await page.getByLabel('Password', { exact: true }).fill(pin)
  await page.keyboard.press('Enter')
}

// Titles carry only the address, so an address may stand here once, while a right may repeat.
for (const [address, right] of [
  ['/security', 'editEmp'],
  ['/employee-security', 'editEmp'],
  ['/employee-search', 'editEmp'],
  ['/employee-update?id=106', 'editEmp'],
  ['/create-manual-ledger-entry', 'manualEntry'],
  ['/mass-price-edit', 'massPriceEditor'],
  ['/stock-edit?plu=6001000000377', 'editStock'],
  ['/stock-create', 'addStock'],
  ['/stock-cases/?plu=6001000000377', 'editStock'],
  ['/discountSpecial/1', 'Specail'],
  ['/stock-adjustment', 'Adjustment'],
  ['/currency', 'currency'],
  ['/view-safe?chartID=1002', 'financePanel'],
])
  test(`who types ${address} without the right comes to the dashboard`, async ({ page, signIn, demo }) => {
    await signIn(cashier)
    // The rows are inferred as lists of strings and not as pairs, hence the exclamation marks.
    await page.goto(address!)
    await refusal(page, right!).getByRole('button', { name: 'Cancel' }).click()
    await expect(page).toHaveURL('/stock')
    // The address alone would not show that the dashboard was really drawn.
    await expect(button(page, 'Receive')).toBeVisible()
    // Cancelling must not be recorded as an agreement.
    expect(await demo.received('supervisorOverrides', 'POST')).toEqual([])
  })

test('a cashier looks an item up on the dashboard, and edits or creates one only with the right', async ({
  page,
  signIn,
}) => {
  await signIn(cashier)
  await page.goto('/dashboard')
  await typeOver(page.getByPlaceholder('Enter stock code...'), '6001000000377')
  await page.keyboard.press('Enter')
  await button(rows(page, '6001000000377'), /^Edit/).click()
  await refusal(page, 'editStock').getByRole('button', { name: 'Cancel' }).click()
  // The address is /dashboard already, so without this wait the next check would pass before a
  // late change of screen.
  await settled(page)
  await expect(page).toHaveURL('/dashboard')

  await press(page, 'Search')
  await press(page, 'Create an item')
  await refusal(page, 'addStock').getByRole('button', { name: 'Cancel' }).click()
  await button(rows(page, '6001000000377'), /^Edit/).click()
  // Agrees to editStock only; the question for addStock was cancelled just before.
  await authorize(page, supervisor)
  await expect(page).toHaveURL('/stock-edit?plu=6001000000377')
})

test('a storeman sees the supplier of a delivery, and changes or deletes him only with the right', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ employee: '104' })
  await page.goto('/stock-received-supplier')
  await button(rows(page, 'S009'), /^Delete/).click()
  await refusal(page, 'EditCred').getByRole('button', { name: 'Cancel' }).click()
  // The screen itself opens without a question; only editing on it asks for the right.
  await page.goto('/supplier-update?id=S009')
  await page.getByRole('main').getByText('Edit Profile', { exact: true }).click()
  await refusal(page, 'EditCred').getByRole('button', { name: 'Cancel' }).click()
  // A count of 0 holds at once, so a dialog that opens late has to be given its time.
  await settled(page)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await demo.received('supplier/', 'DELETE')).toEqual([])
})

test('a supervisor lets somebody in for one visit, and whoever has the right is asked nothing', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn(cashier)
  await page.goto('/employee-update?id=104')
  await authorize(page, supervisor)
  const username = page.getByLabel('Username')
  await expect(username).toHaveValue('Mutinta')
  await fromMenu(page, 'Dashboard')
  await expect(page).toHaveURL('/dashboard')
  // Going back within the same page load asks nothing, and the single recorded agreement below
  // confirms it.
  await page.goBack()
  await expect(username).toHaveValue('Mutinta')
  expect(await demo.received('supervisorOverrides', 'POST')).toHaveLength(1)
  // A reload ends the agreement, so the same address asks again. The reload on the dashboard
  // further down does the same to the screen behind "Back".
  await page.reload()
  await authorize(page, supervisor)
  await fromMenu(page, 'Dashboard')
  await expect(page).toHaveURL('/dashboard')
  await page.reload()
  await press(page, 'Back')
  await expect(refusal(page, 'editEmp')).toBeVisible()

  await page.goto('/userLogin')
  await enterPin(page, manager)
  await expect(page).toHaveURL('/stock')
  await page.goto('/employee-update?id=104')
  // No authorize comes before this: the form opens by the manager's own right, as the load just
  // before dropped any earlier agreement.
  await expect(username).toHaveValue('Mutinta')
})

test("the browser's buttons lead to the screens of an earlier employee only with the right", async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/stock')
  // Each address is awaited before the next menu choice, so that the history holds all the screens
  // in this order for the steps back below.
  await fromMenu(page, 'Mass Stock Update')
  await expect(page).toHaveURL('/MassStockUpdate')
  await fromMenu(page, 'Production')
  await expect(page).toHaveURL('/stock-production')
  await fromMenu(page, 'Stock Adjustments')
  await expect(page).toHaveURL('/stock-adjustment')
  await fromMenu(page, 'Mass Price Edit')
  await expect(page).toHaveURL('/mass-price-edit')
  await fromMenu(page, 'Sign Out')
  await press(page, 'User Logout')
  await press(page, 'Yes, Log Out!')
  await enterPin(page, '4567')
  await authorize(page, supervisor)
  await expect(page).toHaveURL('/stock')

  await page.goBack()
  await refusal(page, 'Adjustment').getByRole('button', { name: 'Cancel' }).click()
  await expect(page).toHaveURL('/stock')
  // Moving on and back shows that the cancelled screen gave its place in the history to /stock, so
  // it is not asked about again.
  await fromMenu(page, 'Dashboard')
  await page.goBack()
  await expect(page).toHaveURL('/stock')

  await page.goBack()
  await expect(refusal(page, 'MassProduction')).toBeVisible()
  await authorize(page, supervisor)
  await expect(page).toHaveURL('/stock-production')
  await settled(page)
  // The agreement for MassProduction is still in force here, yet the screen before it needs
  // massUpdate and asks anew.
  await page.goBack()
  await expect(refusal(page, 'massUpdate'), 'one right lets into no other screen').toBeVisible()
  await page.goBack()
  await expect(refusal(page, 'massUpdate'), '"back" closes the question').toBeHidden()
  await expect(button(page, 'Receive')).toBeVisible()
  await settled(page)
  await expect(page).toHaveURL('/stock')
})

test('a right that is withdrawn from somebody at work opens nothing any more, by "back" neither', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ employee: '104' })
  await page.goto('/dashboard')
  await press(page, 'Receive')
  await expect(page).toHaveURL('/stock-received-supplier')
  await fromMenu(page, 'Dashboard')
  await expect(page).toHaveURL('/dashboard')

  await demo.behave({ path: 'empsecurity', reply: [{ GroupName: 'Storeman', Boffice: 1 }] })
  // The step after the change still goes by what was read before it.
  await press(page, 'Receive')
  await expect(page).toHaveURL('/stock-received-supplier')
  // Lets the new groups arrive, so that the next press is judged by them.
  await settled(page)
  await fromMenu(page, 'Dashboard')
  await press(page, 'Receive')
  await refusal(page, 'GRV').getByRole('button', { name: 'Cancel' }).click()
  // Returns to the delivery screen that was opened while the right still held; it has to ask as
  // well.
  await page.goBack()
  await refusal(page, 'GRV').getByRole('button', { name: 'Cancel' }).click()
  await expect(page).toHaveURL('/stock')
})

test('while the groups can not be loaded, the dashboard opens and says so', async ({ page, signIn, demo }) => {
  await signIn()
  // Removes the stored groups at each load. With the server failing too, the client has no groups
  // from either side.
  await page.addInitScript(() => localStorage.removeItem('preferences.allSecurities'))
  await demo.behave({ path: 'empsecurity', status: 503 })
  await page.goto('/security')
  await told(page, 'No security group found')
  await expect(page).toHaveURL('/stock')
})
