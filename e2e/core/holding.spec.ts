/*
 * Holds up requests or scripts and checks that people stay where they are until the wait ends or
 * they press "Stop Waiting". `demo.behave` delays an answer and `page.route` delays the client's
 * own scripts; the tests then try to leave through the history, keys, links or the phone's back
 * key. A write that was given up must read like one whose connection was lost, and what was typed
 * must still be there.
 */
import { fillMove, openMove } from '../areaSteps/cashBook.ts'
import { inDesktopShell, inPhone } from '../hosts.ts'
import { settled } from '../soundness.ts'
import { button, dialog, field, press, refused, rows, told, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The text is part of the search because other elements on a screen may have the role `status`
 * too.
 */
const strip = (page: Page) => page.getByRole('status').filter({ hasText: 'Still waiting for the service.' })

test('while a write runs, nothing leads away from it, and "Stop Waiting" ends it like a lost connection', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/safe-search')
  // Going to the dashboard and back leaves an entry ahead in the history, which `goForward` tries
  // to reach below.
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL('/dashboard')
  await page.goBack()
  await fillMove(page, 'Main Safe', 'Petty Cash', '250')
  // The delay is far longer than the steps that follow, so the write is still running when "Stop
  // Waiting" is pressed.
  await demo.behave({ path: 'moveMoneyBetweenAccounts', delay: 60_000, times: 1 })
  await press(page, 'Submit')

  await expect(strip(page)).toBeHidden()
  // The strip is still hidden here. The attempt to leave has to bring it up.
  await page.goForward()
  await expect(strip(page), 'long before it comes by itself').toBeVisible({ timeout: 5000 })
  await page.keyboard.press('Tab')
  // These keys must reach no field. The amount is checked further down and must still be 250.
  await type(page, '999')
  await expect(page).toHaveURL('/safe-search')
  // The click is meant to fail: while the write is held, the link cannot be clicked, and
  // Playwright gives up after a second. A click that got through would fail the test.
  await expect(page.getByRole('link', { name: 'Dashboard' }).click({ timeout: 1000 })).rejects.toThrow('Timeout')

  await button(page, 'Stop Waiting').click()
  await refused(page, 'may have been saved')
  await expect(strip(page)).toBeHidden()
  await expect(field(page, 'Transfer Amount')).toHaveValue('250')
  await expect(button(dialog(page), 'Submit')).toBeFocused()
  // The wait is over, but the dialog with its typed amount now holds the screen. Only after
  // "Close" does the same step forward lead to the dashboard.
  await page.goForward()
  await expect(page, 'a dialog in which something was typed stays').toHaveURL('/safe-search')
  await press(page, 'Close')
  await page.goForward()
  await expect(page).toHaveURL('/dashboard')
})

test('what is typed while a screen opens lands in its first field, whole', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/dashboard')
  await press(page, 'Toggle Menu')
  const createItem = page.getByRole('navigation', { name: 'Menu' }).getByRole('button', { name: 'Create Item' })
  await createItem.waitFor()
  // Set up once the menu is open, so that only scripts asked for from here on come half a second
  // late.
  await page.route('**/assets/*.js', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 500))
    await route.continue()
  })
  await createItem.click()
  // Nine keys at 100 ms each take about 900 ms, so typing begins before the delayed scripts are
  // there and may go on after the screen has opened. The whole number in the field proves that no
  // key was lost, doubled or put out of order.
  await page.keyboard.type('600712345', { delay: 100 })
  await expect(field(page, 'Stock Code / Barcode')).toHaveValue('600712345')
})

const links = { 'deepLinkAPI.onDeepLink': null, 'deepLinkAPI.onDeepLinkSession': null }
const linkTo = (StoreDB: string, timestamp: number, page = 'updates') => ({
  hasSession: true,
  sessionId: 'session-102',
  store: { StoreDB },
  page,
  timestamp,
})

test('whoever stops waiting twice for a logout, or for a dialog to arrive, is told so in those words', async ({
  page,
  signIn,
  demo,
}) => {
  const isTold = () => told(page, 'You stopped waiting, so nobody knows whether this was done.')
  async function stopWaiting() {
    await page.keyboard.press('Escape')
    await press(page, 'Stop Waiting')
  }
  await signIn()
  await page.goto('/Labelsetup')
  await settled(page)
  // This handler neither continues nor ends a request, so each script asked for hangs. The screen
  // has to settle first, or its own scripts would hang too.
  await page.route('**/assets/*.js', () => {})
  await press(page, 'Barcode Generator')
  await stopWaiting()
  await isTold()

  // Without this the scripts of the next screen would be held as well.
  await page.unrouteAll()
  await page.goto('/userLogin')
  // There is no `times` here, because the logout is waited for twice and both waits have to be
  // held.
  await demo.behave({ path: 'device-login/logout', delay: 60_000 })
  await press(page, 'Log Out')
  await press(page, 'Yes, Log Out!')
  await stopWaiting()
  await press(page, 'Stop Waiting')
  await isTold()
})

test("a companion app's link waits until a write has ended", async ({ page, signIn, demo }) => {
  const shell = await inDesktopShell(page, links)
  await signIn()
  await openMove(page, '/#')
  await demo.behave({ path: 'moveMoneyBetweenAccounts', delay: 3000, times: 1 })
  await press(page, 'Submit')
  // Both links arrive while the write is held. The screen that opens in the end is that of the
  // later one.
  await shell.tell('deepLinkAPI.onDeepLink', { page: 'debtors' })
  await shell.tell('deepLinkAPI.onDeepLinkSession', linkTo('mulonga_kabwata', 1))
  await expect.poll(() => demo.received('moveMoneyBetweenAccounts')).toHaveLength(1)
  // The write has reached the service, but nothing may have been asked about the link's session
  // yet.
  expect(await demo.received('session-102')).toEqual([])
  // Passes at once, as the write still runs. The next line then waits for the change of screen
  // that follows its end.
  await expect(page).toHaveURL(/safe-search$/)
  await expect(page).toHaveURL(/updates$/)
  await expect(page.getByText('Mulonga Fresh Kabwata').first()).toBeVisible()
})

test("a companion app's link into another store asks before typed prices are lost", async ({ page, signIn }) => {
  const shell = await inDesktopShell(page, links)
  await signIn()
  await page.goto('/#/mass-price-edit')
  const price = rows(page)
    .first()
    .getByLabel(/^Price of/)
  await typeOver(price, '7')
  await price.press('Enter')
  await shell.tell('deepLinkAPI.onDeepLinkSession', linkTo('mulonga_kabwata', 1))
  await press(dialog(page, 'Leave the price editor?'), 'Keep Editing')
  // After "Keep Editing" the link must be dropped altogether: no further question, no sign-in
  // under way, the same screen and the typed price.
  await settled(page)
  await expect(page.getByRole('dialog').or(page.getByRole('alertdialog'))).toHaveCount(0)
  await expect(page.getByText('Signing in...')).toBeHidden()
  await expect(page).toHaveURL(/mass-price-edit$/)
  await expect(price).toHaveValue('7')

  // The second link differs from the first in its timestamp alone.
  await shell.tell('deepLinkAPI.onDeepLinkSession', linkTo('mulonga_kabwata', 2))
  await press(dialog(page, 'Leave the price editor?'), 'Leave')
  await expect(page).toHaveURL(/updates$/)
  await expect(page.getByText('Mulonga Fresh Kabwata').first()).toBeVisible()
})

test("the phone's back key offers the way out of a slow write", async ({ page, signIn, demo }) => {
  const phone = await inPhone(page)
  await signIn()
  await openMove(page, '/#')
  await demo.behave({ path: 'moveMoneyBetweenAccounts', delay: 60_000, times: 1 })
  await press(page, 'Submit')
  // The back key is pressed only when the write has reached the service, so it surely meets a
  // running write.
  await expect.poll(() => demo.received('moveMoneyBetweenAccounts')).toHaveLength(1)
  await phone.tell('App.backButton', { canGoBack: true })
  await expect(strip(page)).toBeVisible({ timeout: 5000 })
  await button(page, 'Stop Waiting').click()
  await refused(page, 'may have been saved')
  await expect(page).toHaveURL(/safe-search$/)
})

test('whoever is kept by a loading cover that a script forgot gets out', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-search')
  // Passed as text because `$utils` is a global of the page. Nothing in the test hides this cover
  // again, so "Stop Waiting" is the only way out.
  await page.evaluate('$utils.showLoading("Reading the scale...")')
  await expect(page.getByText('Reading the scale...')).toBeVisible()
  await page.keyboard.press('Escape')
  await button(page, 'Stop Waiting').click()
  await expect(page.getByText('Reading the scale...')).toHaveCount(0)
  await press(page, 'Search Stock')
  await expect(rows(page).first()).toBeVisible()
})

test('whatever reads before it opens a screen lets nobody go elsewhere meanwhile', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/currency')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await settled(page)
  // The right to create an item is judged by groups that have to be read first.
  await page.evaluate(() => localStorage.removeItem('preferences.allSecurities'))
  // With the stored groups removed, the client has to read them before it can judge the right, and
  // that takes three seconds here.
  await demo.behave({ path: 'empsecurity', delay: 3000, times: 1 })
  await button(page.getByRole('main'), /^Create/).click()
  // Without the hold this would lead back to `/currency`. Instead the dashboard stays until the
  // groups are read, and then the screen that was asked for opens.
  await page.goBack()
  await expect(strip(page)).toBeVisible()
  await expect(page).toHaveURL('/dashboard')
  await expect(page).toHaveURL('/stock-create')
  await expect(strip(page)).toBeHidden()
})

test('whoever is kept at the second factor gets out, and comes in with the next press', async ({ page, demo }) => {
  await page.goto('/')
  await page.getByLabel('Username').fill('demo@mulonga.example')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await press(page, /Kabwata/)
  await page.getByLabel('Password', { exact: true }).fill('5678')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/employee-otp/)
  await demo.behave({ path: 'recordLogin', delay: 60_000, times: 1 })
  await type(page, '123456\n')
  // Makes sure that the sign-in is held at `recordLogin` before it is given up.
  await expect.poll(() => demo.received('recordLogin')).toHaveLength(1)
  await page.keyboard.press('Escape')
  await press(page, 'Stop Waiting')
  await expect(page.getByRole('alert')).toContainText('You stopped waiting')
  // The delay was for one request only, so the same code now gets through without a wait.
  await typeOver(page.getByLabel('Enter OTP'), '123456\n')
  await expect(page).toHaveURL(/\/stock$/)
})
