/*
 * Opens the built client by its file address and works in it while its services are on another
 * host. The services' address is put into the page before it loads; then come a sign-in, a saved
 * item and a transfer that is left by a reload. The build has to exist in `dist` beforehand.
 */
import { pathToFileURL } from 'node:url'
import { demoSettings } from '../../demo/hosts.ts'
import { findChromium } from '../../scripts/browser.ts'
import { inDesktopShell } from '../hosts.ts'
import { ending } from '../areaSteps/transfers.ts'
import { press, told, type, typeInto } from '../steps.ts'
import { expect, test } from '../test.ts'

// The shell's own browser lets a page load its parts from files; here that has to be allowed.
test.use({ launchOptions: { executablePath: findChromium(), args: ['--allow-file-access-from-files'] } })

test('the build, opened as a file, works with services on another host', async ({ page, context, demo, baseURL }) => {
  // The shop's name becomes part of the host, so that `localhost` turns into `<shop>.localhost`.
  const shop = (await context.cookies()).find(({ name }) => name === 'demo-shop')!.value
  await page.addInitScript(
    // Not a route: with one, the browser's questions whether a service allows the page would never reach it.
    (settings) => Object.defineProperty(window, 'backOfficeSettings', { value: settings, writable: false }),
    demoSettings(baseURL!.replace('localhost', `${shop}.localhost`)),
  )
  await inDesktopShell(page)
  const client = pathToFileURL('dist/index.html').href
  await page.goto(client)
  await page.getByLabel('Username').fill('demo@mulonga.example')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Cairo Road' }).click()
  await page.getByText('TPIN : 1002345678').waitFor()
  await type(page, '1234')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/#\/stock$/)

  // Only the part after `#` changes, so the page is not loaded again and the sign-in lives on.
  await page.goto(`${client}#/stock-edit?plu=6001000000377`)
  await typeInto(page, 'Name', 'Matches, long')
  await page.keyboard.press('Enter')
  await told(page, /saved|updated/i)
  expect(await demo.received('createItem')).toHaveLength(1)

  await page.goto(`${client}#/not-received-transfer`)
  await press(page, 'Edit Transfer 701')
  await expect(ending(page, 'Update Transfer')).toBeEnabled()
  // The reload leaves the transfer while it is open for editing. The client must still send the
  // request that ends the editing.
  await page.reload()
  await expect.poll(() => demo.received('setEditing/701/false', 'POST')).toHaveLength(1)
})
