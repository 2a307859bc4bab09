/*
 * Sends the client links from a companion app and checks which screen opens and who is signed in
 * afterwards. A link either waits at the start, as the answer of `getPendingDeepLink`, or arrives
 * as an event through `shell.tell` while someone works. Links with a session can change user and
 * store, while plain ones open a screen within the session that is already there.
 */
import { inDesktopShell, linkToOtherStore } from '../hosts.ts'
import { refusal } from '../steps.ts'
import { expect, test } from '../test.ts'

const store = { StoreDB: 'mulonga_cairo', StoreName: 'Mulonga Fresh Cairo Road' }
const events = {
  'deepLinkAPI.onDeepLinkAuth': null,
  'deepLinkAPI.onDeepLinkSession': null,
  'deepLinkAPI.onDeepLinkError': null,
  'deepLinkAPI.onDeepLink': null,
}

test('a companion app opens the client signed in, on the screen it names', async ({ page }) => {
  // No sign-in comes before this: the session in the link has to be enough.
  await inDesktopShell(page, {
    ...events,
    'deepLinkAPI.getPendingDeepLink': {
      hasSession: true,
      sessionId: 'session-102',
      store,
      page: 'updates',
      timestamp: 1,
    },
  })
  await page.goto('/')
  await expect(page.getByRole('heading', { name: 'Download & Update' })).toBeVisible()
  await expect(page.getByText('Please Login!')).toBeHidden()
})

test('a shell that never answers whether a link waits keeps nobody from their work', async ({ page, signIn }) => {
  await inDesktopShell(page, events)
  // This promise never settles. A client that waited for it without a limit would never show the
  // screen, and the long timeout below leaves room for such a limit to pass.
  await page.addInitScript(() => (window.deepLinkAPI!.getPendingDeepLink = () => new Promise(() => {})))
  await signIn()
  await page.goto('/#/updates')
  await expect(page.getByRole('heading', { name: 'Download & Update' })).toBeVisible({ timeout: 20_000 })
})

test('a link that the server refuses leaves whoever works here at their work', async ({ page, signIn }) => {
  const shell = await inDesktopShell(page, events)
  await signIn()
  await page.goto('/#/updates')
  await expect(page.getByRole('heading', { name: 'Download & Update' })).toBeVisible()
  // Kept as text, so that any change to the stored user shows once the link has been refused.
  const before = await page.evaluate(() => localStorage.getItem('preferences.currentUser'))
  await shell.tell('deepLinkAPI.onDeepLinkSession', {
    hasSession: true,
    sessionId: 'forged',
    store,
    page: 'GRV',
    timestamp: 2,
  })
  await expect(page.getByText('Failed to process session deep link')).toBeVisible()
  await expect(page).toHaveURL(/#\/updates$/)
  expect(await page.evaluate(() => localStorage.getItem('preferences.currentUser'))).toBe(before)

  // The refused link must not block those that follow, nor the session that was there before it.
  await shell.tell('deepLinkAPI.onDeepLink', { page: 'debtors' })
  await expect(page).toHaveURL(/#\/debtor-search$/)
})

test('a link into another store leaves nothing of the last one on the open dashboard', async ({ page, signIn }) => {
  const shell = await inDesktopShell(page, events)
  await signIn()
  await page.goto('/#/stock')
  const stockValue = page.getByRole('button', { name: /^Stock Value/ })
  await expect(stockValue).toContainText(/K [\d.]+/)

  // The wait begins before the link is sent, as the request could otherwise be over before anyone
  // listens. It is awaited afterwards and proves that the value was asked for in the new store.
  const asked = page.waitForRequest(/mulonga_kabwata\/getStockValue/)
  await shell.tell('deepLinkAPI.onDeepLinkSession', linkToOtherStore)
  await asked
  await expect(stockValue).toContainText(/K [\d.]+/)
})

test("a link from outside asks for the screen's right, as its address does", async ({ page, signIn, demo }) => {
  const shell = await inDesktopShell(page, events)
  const announcement = { id: 7, title: 'New roles', link: '/employee-create', link_type: 'route' }
  await demo.behave({ path: 'announcements/visible', reply: [announcement] })
  // This employee has neither of the two rights that are asked for below.
  await signIn({ employee: '105' })
  await page.goto('/#/updates')
  // Expects the question that names the missing right, cancels it and checks that this leads to
  // the stock screen, not to the one that was refused.
  const refuse = async (right: string) => {
    const question = refusal(page, right)
    await question.getByRole('button', { name: 'Cancel' }).click()
    await expect(page).toHaveURL(/#\/stock$/)
  }
  await shell.tell('deepLinkAPI.onDeepLink', { page: 'employee' })
  await refuse('editEmp')
  // The announcement carries a route of its own, which has to pass the same check as a link from
  // the shell.
  await page.getByRole('button', { name: 'Learn More' }).click()
  await refuse('CreateEmp')
})
