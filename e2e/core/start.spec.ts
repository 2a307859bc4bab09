/*
 * Checks how the site starts in a browser: with scripts or settings that fail to arrive, blocked
 * storage, a newer version on the server or an older browser. Most tests put a fault in place by a
 * route or an init script before the page needs the resource, look at what the page tells the
 * user, then lift the fault and press Reload. Others watch requests and responses for the order
 * and the address of files, or compare the page with its deployment settings.
 */
import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { demoSettings } from '../../demo/hosts.ts'
import { settled } from '../soundness.ts'
import { press, rows, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'
import { deploy } from './newVersion.ts'

const scripts = '**/assets/*.js'
const dashboard = (page: Page) => page.getByRole('heading', { name: 'Dashboard', level: 1 })

// With 0 spared the first script request is aborted. With 1 the first passes (0 < 1) and the
// second fails (1 < 1 is false), as does each one after it.
for (const [which, spared] of [
  ['first script', 0],
  ['second script', 1],
] as const) {
  test(`without its ${which} the page says so, and starts after a reload`, async ({ page, signIn }) => {
    let count = 0
    await signIn()
    await page.route(scripts, (route) => (count++ < spared ? route.continue() : route.abort()))
    await page.goto('/stock')
    await expect(page.getByText('The back office could not be loaded')).toBeVisible()
    // The route outlives a reload, so it has to go first or the reloaded page would lose its
    // scripts again.
    await page.unroute(scripts)
    await page.getByRole('button', { name: 'Reload' }).click()
    await expect(dashboard(page)).toBeVisible()
    await expect(page.locator('#starting')).toHaveCount(0)
  })
}

test('a browser that blocks its storage is told so, not to check the connection', async ({ page, expectFault }) => {
  expectFault(/^Uncaught error/)
  // An init script runs before the page's own scripts, so even the first read of localStorage
  // throws.
  await page.addInitScript(() =>
    Object.defineProperty(window, 'localStorage', {
      get() {
        throw new DOMException('Access is denied for this document.', 'SecurityError')
      },
    }),
  )
  await page.goto('/')
  await expect(page.getByRole('alert')).toContainText('allow cookies and site data')
  await expect(page.getByRole('button', { name: 'Reload' })).toBeVisible()
})

test('whoever runs the site hears what is wrong with its settings', async ({ page, baseURL, expectFault }) => {
  expectFault(/^Uncaught error/)
  const withHost = (mainHost: string | null) =>
    `window.backOfficeSettings = ${JSON.stringify({ ...demoSettings(baseURL!), mainHost })}`
  const cases = [
    ["window.backOfficeSettings = {\n  mainHost: ''\n  secondHost: '',\n}", /can't be read\..*'secondHost' \(line 3\)/],
    ['', "can't be read."],
    [withHost(null), 'no address with https:// for mainHost.'],
    [withHost('pos.example.com'), 'no address with https:// for mainHost.'],
  ] as const
  // The route handler reads this variable at each request, so one route serves a different
  // settings file in each round.
  let body = ''
  await page.route('**/settings.js', (route) => route.fulfill({ body, contentType: 'text/javascript' }))
  for (const [settings, words] of cases) {
    body = settings
    await page.goto('/')
    await expect(page.getByRole('alert')).toContainText(words)
  }
  await page.unroute('**/settings.js')
  await page.getByRole('button', { name: 'Reload' }).click()
  await expect(page.getByLabel('Username')).toBeVisible()
})

test('a screen whose code does not arrive offers a reload', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock')
  await expect(dashboard(page)).toBeVisible()
  await settled(page)
  // Blocked only now, when the dashboard stands, so that just the code fetched for the next screen
  // is missing.
  await page.route(scripts, (route) => route.abort())
  await page.getByRole('button', { name: 'User Manual' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('This screen could not be loaded')
  await page.unroute(scripts)
  // The wait is set up before the click so that the event can't be missed. Without it the
  // dashboard of the old document could satisfy the next check.
  await Promise.all([page.waitForEvent('load'), page.getByRole('button', { name: 'Reload' }).click()])
  await expect(dashboard(page)).toBeVisible()
})

test('a login that was left open over a new version offers to load it', async ({ page, baseURL }) => {
  const site = await deploy(baseURL!)
  await page.goto(site.address)
  await settled(page)
  // Switched after the login has loaded, so the open page belongs to the old version while the
  // server already hands out the new one.
  site.isNew = true
  await page.getByLabel('Username').fill('demo@mulonga.example')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alertdialog')).toContainText('There may be a new version')
  await page.getByRole('button', { name: 'Reload' }).click()
  await expect(page.locator('script[type=module]')).toHaveAttribute('src', /new/)
  await expect(page.getByLabel('Username')).toBeVisible()
  site.close()
})

test('the styles that the start held back are in force, theme included', async ({ page }) => {
  await page.goto('/')
  await expect(page.locator('button[type=submit]')).toHaveCSS('background-color', 'rgb(15, 107, 92)')
  await expect(page.locator('button[type=submit]')).toHaveCSS('display', 'flex')
})

test('a nested address asks for its files at the root only', async ({ page, signIn }) => {
  const astray: string[] = []
  // Listens before the first navigation, because requests made earlier would go unrecorded.
  page.on('request', (request) => /\/franchise\/(assets|settings)/.test(request.url()) && astray.push(request.url()))
  await signIn()
  await page.goto('/franchise/hr')
  await expect(page.locator('h1')).toBeVisible()
  expect(astray).toEqual([])
})

test('the dashboard arrives while the password is typed', async ({ page, signIn }) => {
  await signIn()
  // Recognises the dashboard's code by a text inside it, since the test doesn't know the file
  // name. The wait starts before the navigation that triggers the response.
  const frame = page.waitForResponse(
    async (response) => /\.js$/.test(response.url()) && (await response.text()).includes('Key Metrics'),
  )
  await page.goto('/userLogin')
  await frame
  await expect(page.getByPlaceholder('Enter your password')).toBeVisible()
})

test('a browser of the age of Chrome 109 starts, and changes a line of an order twice', async ({ page, signIn }) => {
  await page.addInitScript(() => {
    // Chrome has these array methods from 110 on, so a call to one of them that isn't polyfilled
    // throws here as it would in 109.
    for (const name of ['toReversed', 'toSorted', 'with']) Reflect.deleteProperty(Array.prototype, name)
  })
  await signIn()
  await page.goto('/view-purchase-orders')
  await press(page, 'Last 7 Days')
  await press(page, 'View More Zambezi Beverages')
  await press(page, 'Edit Purchase Order Details')
  const line = rows(page.getByRole('region', { name: 'Un-edited' })).first()
  // The cost is 10, so 50 has to show K 500 and 60 has to show K 600. The second round edits a
  // line that was already changed.
  for (const quantity of ['50', '60']) {
    await line.getByRole('button', { name: 'Edit' }).click()
    await typeOver(page.getByLabel('Quantity Received'), quantity)
    await typeOver(page.getByLabel('Unit Cost (K)'), '10')
    await page.keyboard.press('Enter')
    await expect(line).toContainText(`K ${quantity}0`)
  }
})

test('whoever is signed in gets the code behind the sign-in while the first script is still on its way', async ({
  page,
  signIn,
}) => {
  await signIn()
  // Resolves only once a script containing the text has been answered. The index script is held
  // until then, so if it alone could ask for that code, both would wait and the test would time
  // out.
  const frame = page.waitForRequest(async (request) => {
    if (!request.url().endsWith('.js')) return false
    return ((await (await request.response())?.text()) ?? '').includes('Key Metrics')
  })
  await page.route('**/assets/index-*.js', async (route) => {
    await frame
    await route.continue()
  })
  await page.goto('/stock')
  await expect(dashboard(page)).toBeVisible()
})

test('the security headers let the script of the page run', async ({ request }) => {
  // The hash covers the exact characters between the tags, blanks and line breaks included, so a
  // change to the inline script needs a new hash in the nginx settings. The s flag lets the dot
  // match line breaks.
  const [, script] = /<script>(.*?)<\/script>/s.exec(await (await request.get('/')).text())!
  const hash = createHash('sha256').update(script!).digest('base64')
  expect(readFileSync('deploy/nginx.conf', 'utf8')).toContain(`'sha256-${hash}'`)
})
