/*
 * Plays the phone and the desktop shell around the client and checks both directions between them.
 * `inPhone` and `inDesktopShell` return a handle: `tell` sends the client an event, and `calls`
 * lists what the client asked of the phone. Answers given when the shell is set up decide how its
 * calls end, so a test can let one fail. The tests cover the back key, saved files, links that
 * lead outside, updates and the room under the status bar.
 */
import type { Locator } from '@playwright/test'
import { inDesktopShell, inPhone } from '../hosts.ts'
import { expect, test } from '../test.ts'

test('on Android one press of the back key does one thing', async ({ page, signIn, demo }) => {
  const phone = await inPhone(page)
  await signIn()
  await page.goto('/#/stock')
  await expect(page.getByRole('heading', { name: 'Search Stock' })).toBeVisible()
  // A new hash adds an entry to the history without loading the page again. The second press of
  // the back key needs that entry to return to the stock screen.
  await page.evaluate(() => {
    location.hash = '#/updates'
  })
  await expect(page.getByRole('heading', { name: 'Download & Update' })).toBeVisible()

  // A dialog first, the screen before it next.
  await page.evaluate(
    () => void (window as unknown as { ask: (question: object) => void }).ask({ title: 'Delete it?' }),
  )
  await expect(page.getByRole('alertdialog')).toBeVisible()
  await phone.tell('App.backButton', { canGoBack: true })
  await expect(page.getByRole('alertdialog')).toBeHidden()
  // The press that closed the dialog must not have left the screen too.
  await expect(page).toHaveURL(/#\/updates$/)
  await phone.tell('App.backButton', { canGoBack: true })
  await expect(page).toHaveURL(/#\/stock$/)

  // So do the announcements, which lie over the screen on a phone.
  await page.setViewportSize({ width: 390, height: 780 })
  const announcements = page.getByRole('button', { name: 'Announcements' })
  await announcements.click()
  await expect(announcements).toHaveAttribute('aria-expanded', 'true')
  await phone.tell('App.backButton', { canGoBack: true })
  await expect(announcements).toHaveAttribute('aria-expanded', 'false')

  // The stock screen is left by a decision only.
  await phone.tell('App.backButton', { canGoBack: true })
  // "Cancel" keeps the stock screen, and the next press of the back key has to ask again.
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(page).toHaveURL(/#\/stock$/)
  await phone.tell('App.backButton', { canGoBack: true })
  await page.getByRole('button', { name: 'Yes, Logout' }).click()
  await expect(page).toHaveURL(/#\/userLogin/)
  // Exactly one logout: the question that was cancelled must not have sent any.
  expect(await demo.received('recordLogout')).toHaveLength(1)
  // With nothing to go back to, the client puts itself in the background.
  await phone.tell('App.backButton', { canGoBack: false })
  await expect.poll(() => phone.calls('App.minimizeApp')).toHaveLength(1)
  // After the logout an address typed by hand must not open the stock screen again.
  await page.evaluate(() => {
    location.hash = '#/stock'
  })
  await expect(page).toHaveURL(/#\/userLogin/)
})

test('an Android phone saves files to Downloads, and says so only when it did', async ({ page }) => {
  // The answer `prompt` means that the permission is not granted yet, so the client has to request
  // it before it writes.
  const phone = await inPhone(page, { answers: { 'Filesystem.checkPermissions': { publicStorage: 'prompt' } } })
  await page.goto('/')
  // `page.evaluate` passes a single argument on to the page, so both texts travel in one list.
  const openFile = (data: string, name: string) =>
    page.evaluate(
      ([data, name]) =>
        (window as unknown as { openFile: (data: string, name: string) => Promise<boolean> }).openFile(data!, name!),
      [data, name],
    )
  expect(await openFile('Plu,Qty', 'stock.csv')).toBe(true)
  await expect(page.getByText('stock.csv saved to Downloads')).toBeVisible()
  const names = (await phone.calls()).map(({ name }) => name)
  // Only the presence of these calls is checked, not their order, and others may stand between
  // them.
  expect(names).toEqual(
    expect.arrayContaining(['Filesystem.requestPermissions', 'Filesystem.writeFile', 'FileOpener.open']),
  )
  // Services send documents as Base64 texts, which the phone writes as the bytes they stand for.
  const document = btoa('%PDF'.repeat(30))
  await openFile(document, 'invoice.pdf')
  const written = (await phone.calls('Filesystem.writeFile')).map(({ values }) => values[0])
  // The CSV is written as text and names its encoding. The PDF is passed on as Base64 without one,
  // which makes the Filesystem plugin decode it: 160 characters become the 120 bytes of thirty
  // times `%PDF`. Naming `utf8` there would save the Base64 text itself.
  expect(written).toEqual([
    { path: 'Download/stock.csv', directory: 'EXTERNAL_STORAGE', data: 'Plu,Qty', encoding: 'utf8', recursive: true },
    { path: 'Download/invoice.pdf', directory: 'EXTERNAL_STORAGE', data: document, recursive: true },
  ])
})

test('a phone that refuses a file leaves no word of success', async ({ page }) => {
  // An answer that begins with `!` makes the call fail, with the rest as its message.
  await inPhone(page, { answers: { 'Filesystem.writeFile': '!No space left' } })
  await page.goto('/')
  await page.evaluate(() =>
    (window as unknown as { openFile: (data: string, name: string) => Promise<boolean> }).openFile('x', 'stock.csv'),
  )
  await expect(page.getByText('stock.csv could not be saved. No space left')).toBeVisible()
  // Checked after the failure is on the screen, since a text that has not come yet counts as
  // hidden too.
  await expect(page.getByText('saved to Downloads')).toBeHidden()
})

test('on a phone, links that leave the client open beside it', async ({ page }) => {
  const phone = await inPhone(page, { platform: 'ios' })
  await page.goto('/')
  await expect.poll(() => phone.calls('StatusBar.setOverlaysWebView')).toHaveLength(1)
  await expect.poll(() => phone.calls('LocalNotifications.createChannel')).toHaveLength(1)
  // Builds a link and clicks it inside the page, so the address takes the path of a real click
  // through the client.
  const follow = (href: string) =>
    page.evaluate((address) => {
      const link = Object.assign(document.createElement('a'), { href: address })
      document.body.append(link)
      link.click()
    }, href)
  await follow('https://example.com/help')
  await follow('mailto:support@example.com')
  // This address must neither run nor reach the phone: the list below has two entries for three
  // links, and the title must not have changed.
  await follow('javascript:document.title = "taken"')
  // Which of them the phone hears of first is left open.
  await expect
    .poll(async () =>
      (await phone.calls())
        .filter(({ name }) => /open/i.test(name))
        .map(({ name, values }) => `${name} ${values[0].url}`)
        .toSorted(),
    )
    .toEqual(['AppLauncher.openUrl mailto:support@example.com', 'Browser.open https://example.com/help'])
  expect(await page.title()).not.toBe('taken')
  // A link within the client is followed in place.
  await follow('#/franchise-login')
  await expect(page).toHaveURL(/#\/franchise-login$/)
})

test('the desktop app is updated from its own screen', async ({ page, signIn }) => {
  const info = { currentVersion: '2.1.25', latestVersion: '2.2.0', isNewer: true }
  // Gives an entry such as `updateAPI.onProgress: null` for each event that the shell can send.
  const events = Object.fromEntries(
    ['onAvailable', 'onNotAvailable', 'onProgress', 'onDownloaded', 'onError'].map((event) => [
      `updateAPI.${event}`,
      null,
    ]),
  )
  // The download succeeds and the installation is refused, so the test ends with the shell's own
  // reason on the screen.
  const answers = {
    'updateAPI.check': info,
    'updateAPI.getCachedUpdate': { ok: false },
    'updateAPI.getCurrentVersion': info,
    'updateAPI.download': { ok: true },
    'updateAPI.install': { ok: false, message: 'The installer is damaged.' },
  }
  const shell = await inDesktopShell(page, { ...answers, ...events })
  await signIn()
  await page.goto('/#/updates')
  const download = page.getByRole('button', { name: 'Download', exact: true })
  const install = page.getByRole('button', { name: 'Install when ready' })
  await expect(download).toBeDisabled()
  await page.getByRole('button', { name: 'Check for updates' }).click()
  await shell.tell('updateAPI.onAvailable', info)
  await download.click()
  // The share is shown as a whole number: 42.3456 becomes 42%. Progress alone must not free the
  // install button; that takes the event that the download is complete.
  await shell.tell('updateAPI.onProgress', { percent: 42.3456 })
  await expect(page.getByText('42%')).toBeVisible()
  await expect(install).toBeDisabled()
  await shell.tell('updateAPI.onDownloaded', { path: '/tmp/setup.exe', sha256Ok: true })
  await install.click()
  // `exact` is needed because "Install when ready" contains the word too.
  await page.getByRole('button', { name: 'Install', exact: true }).click()
  await expect(page.getByText('The installer is damaged.')).toBeVisible()
})

test('on a phone nothing lies under the status bar, an announcement included', async ({ page, signIn, demo }) => {
  await inPhone(page)
  // Armed before the sign-in, so that the announcement is there from the first screen on.
  await demo.behave({ path: 'announcements/visible', reply: [{ id: 7, title: 'Stock take', message: 'On Friday' }] })
  await signIn()
  await page.goto('/#/stock')
  // The box is measured from the top of the visible area, so the value changes as the page
  // scrolls.
  const top = async (part: Locator) => (await part.boundingBox())!.y
  const announcement = page.getByRole('region', { name: 'Announcements' })
  // What a Pixel keeps for its status bar.
  await expect.poll(() => top(announcement)).toBe(24)
  const bar = page.locator('[data-top-bar]')
  // The bar follows directly below the announcement: with an announcement 60 pixels high it would
  // start at 84.
  expect(await top(bar)).toBe(24 + (await announcement.boundingBox())!.height)
  // The low window gives the page something to scroll. Once the announcement has moved away, the
  // bar must stop at 24 and not slide under the status bar.
  await page.setViewportSize({ width: 390, height: 400 })
  await page.mouse.wheel(0, 300)
  await expect.poll(() => top(bar)).toBe(24)
})
