/*
 * These tests drive a browser whose service worker may run, and check what the client still does
 * without a network, after a new version and on a full device. The page talks either to the usual
 * demo server or to a site from `deploy`, which passes its files on. That site reads `isNew`,
 * `kept` and `failing` at the moment of a request, so a test changes its behaviour by setting a
 * field while the page is open. Where the worker must answer, `workerIsUp` has to come before the
 * network is cut.
 */
import type { Locator } from '@playwright/test'
import { expect, test, workerIsUp, type Page } from '../test.ts'
import { deploy } from './newVersion.ts'

test.use({ serviceWorkers: 'allow' })

const services = '/demo/main/'
const stores = `${services}Franchise_OnlineServer/`
/**
 * The one address in these tests whose reply is expected to be kept. Those built on `stores` must
 * fail as soon as the network does.
 */
const stockValue = `${services}Qorv-SoftBackOfficeApi/generalStockStats/mulonga_cairo/getStockValue`

/** What the page gets from a service: its status, or the failure. */
const ask = (page: Page, path: string, headers: Record<string, string> = {}) =>
  page.evaluate(
    ([address, sent]) =>
      fetch(address, { headers: sent }).then(
        ({ status }) => status,
        () => 'no network',
      ),
    [path, headers] as const,
  )

test('the client opens without a network, on any of its addresses', async ({ page, signIn, context }) => {
  await signIn()
  await page.goto('/stock')
  await workerIsUp(page)
  await context.setOffline(true)
  // This test hasn't opened "/currency" before, so the worker must answer it with the client
  // itself and not with a page kept for that address.
  await page.goto('/currency')
  await expect(page.getByRole('heading', { name: 'currency', level: 1 })).toBeVisible()
  await expect(page.getByText('You are offline.')).toBeVisible()
})

test('the strip that says so covers neither an announcement nor the bar, however far a screen is scrolled', async ({
  page,
  signIn,
  demo,
  context,
}) => {
  // The reply has to be set before the page opens, or the announcement would be missing from the
  // stack that is measured.
  await demo.behave({ path: 'announcements/visible', reply: [{ id: 7, title: 'Stock take', message: 'On Friday' }] })
  await signIn()
  await page.setViewportSize({ width: 390, height: 300 })
  await page.goto('/stock')
  const announcement = page.getByRole('region', { name: 'Announcements' })
  await expect(announcement).toBeVisible()
  await context.setOffline(true)
  // The top and bottom edge, counted from the top of the window and not of the page. So 0 still
  // means the window's upper edge after scrolling.
  const edges = async (part: Locator) => {
    const { y, height } = (await part.boundingBox())!
    return [y, y + height]
  }
  const strip = page.getByText('You are offline.')
  const bar = page.locator('[data-top-bar]')
  expect(await edges(strip)).toEqual([0, 28])
  expect((await edges(announcement))[0]).toBe(28)
  // Strip, announcement and bar follow each other without gap or overlap. Scrolled by 200, the bar
  // has moved up to 28, directly under the strip.
  expect((await edges(bar))[0]).toBe((await edges(announcement))[1])
  await page.evaluate(() => window.scrollTo(0, 200))
  expect(await edges(strip)).toEqual([0, 28])
  expect((await edges(bar))[0]).toBe(28)
})

test('a kept reply answers only while the network fails, and only who asked before', async ({
  page,
  demo,
  context,
}) => {
  await page.goto('/')
  await workerIsUp(page)
  expect(await ask(page, stockValue, { 'X-Api-Key': 'one' })).toBe(200)
  // Each of these is first answered with 200. A later "no network" therefore means that the reply
  // wasn't kept, not that the address is wrong.
  const neverKept = [
    'empsecurity/mulonga_cairo/getAll',
    'emailrecord/mulonga_cairo/getEmailSettings',
    'category/mulonga_cairo/getAll',
    'currency/mulonga_cairo/getBaseCurrency',
    'payment_options/mulonga_cairo/getAll',
    'stock/mulonga_cairo/browse?page=0&size=5',
  ].map((path) => stores + path)
  for (const path of neverKept) expect(await ask(page, path)).toBe(200)
  // One failure while the network is up. The page must see the 500 and not the kept reply, and the
  // 200 that comes offline afterwards shows that the 500 didn't replace it.
  await demo.behave({ path: 'getStockValue', status: 500, times: 1 })
  expect(await ask(page, stockValue, { 'X-Api-Key': 'one' })).toBe(500)

  await context.setOffline(true)
  expect(await ask(page, stockValue, { 'X-Api-Key': 'one' })).toBe(200)
  // The same address with another key: a kept reply belongs to the key that asked for it.
  expect(await ask(page, stockValue, { 'X-Api-Key': 'two' })).toBe('no network')
  for (const path of neverKept) expect(await ask(page, path)).toBe('no network')

  await page.evaluate(() => caches.delete('service-replies'))
  expect(await ask(page, stockValue, { 'X-Api-Key': 'one' })).toBe('no network')
})

test('an answer that comes after the logout is not kept', async ({ page, demo, context }) => {
  await page.goto('/')
  await workerIsUp(page)
  await demo.behave({ path: 'getStockValue', delay: 3000, times: 1 })
  const late = ask(page, stockValue)
  // The request must have reached the service before the cache is deleted, which takes the place
  // of the logout here. Otherwise the deletion could come before the question, and the test would
  // prove nothing.
  await expect.poll(() => demo.received('getStockValue')).toHaveLength(1)
  await page.evaluate(() => caches.delete('service-replies'))
  expect(await late).toBe(200)
  await context.setOffline(true)
  expect(await ask(page, stockValue)).toBe('no network')
})

test('a workbook template comes as a file, also to a browser that asks for it as for a page', async ({ page }) => {
  await page.goto('/')
  await workerIsUp(page)
  const download = page.waitForEvent('download')
  // Playwright rejects a `goto` that turns into a download, so that rejection is swallowed. The
  // wait for the download begins before it, as the event could be missed afterwards.
  await page.goto('/files/RecipeTemplate.xlsx').catch(() => undefined)
  expect((await download).suggestedFilename()).toBe('RecipeTemplate.xlsx')
})

test('a new version comes with the next load, and is offered to a tab that was open before', async ({
  page,
  context,
  baseURL,
  signIn,
}) => {
  const site = await deploy(baseURL!)
  // The address of the page's script tells its version, since the new site writes "/assets/new/"
  // into its HTML.
  const script = (tab: Page) => tab.locator('script[type=module]').getAttribute('src')
  await signIn()
  // The first visit: no worker is there yet.
  await page.goto(`${site.address}/stock`)
  await workerIsUp(page)
  const offer = page.getByRole('button', { name: 'New version: load it now' })
  await page.getByRole('button', { name: 'Toggle Menu' }).click()
  await expect(offer).toBeHidden()

  // From here the old script names give 404 and the worker's text names another version. The first
  // tab isn't reloaded and has to notice this by itself.
  site.isNew = true
  const other = await context.newPage()
  await other.goto(`${site.address}/stock`)
  expect(await script(other)).toContain('/new/')
  await expect(offer).toBeVisible({ timeout: 90_000 })
  await offer.click()
  await expect(offer).toBeHidden()
  expect(await script(page)).toContain('/new/')
  site.close()
})

test('of a new version only what has changed is fetched', async ({ page, baseURL, request }) => {
  const site = await deploy(baseURL!)
  // One script of the start page is held back as the later addition, the others are kept from the
  // start.
  const [added, ...same] = (await (await request.get('/')).text()).match(/\/assets\/[\w-]+\.js/g)!
  site.kept = same
  await page.goto(site.address)
  await workerIsUp(page)
  site.asked = []
  // The longer list also changes the version in the worker's script, for example from "old-2" to
  // "old-3", so the browser finds a new worker.
  site.kept = [...same, added!]
  await page.evaluate(async () => void (await (await navigator.serviceWorker.ready).update()))
  await expect.poll(() => page.evaluate(async (file) => Boolean(await caches.match(file)), added!)).toBe(true)
  expect(site.asked.filter((file) => site.kept.includes(file))).toEqual([added])
  site.close()
})

test('the files for a start without a network leave room for the screen that is opened meanwhile', async ({
  page,
  context,
  baseURL,
  signIn,
}) => {
  const underWay = new Set<string>()
  // Nothing under "/slow/" is ever answered, so a request that has begun stays open and the set
  // needs no removal.
  context.on('request', (request) => request.url().includes('/slow/') && underWay.add(request.url()))
  const site = await deploy(baseURL!)
  site.kept = Array.from({ length: 12 }, (_, index) => `/slow/${index}`)
  await signIn()
  await page.goto(`${site.address}/stock`)
  // The worker must already be fetching when the screen is opened, or there would be no
  // competition for connections.
  await expect.poll(() => site.asked).toContain('/slow/0')
  await page.getByRole('button', { name: 'User Manual' }).click()
  await expect(page.getByRole('heading', { name: 'User Manual', level: 1 })).toBeVisible()
  // Without HTTP/2 a browser asks a server for six files at a time.
  expect(underWay.size).toBeLessThan(6)
  site.close()
})

test('a device that has no room left still starts', async ({ page, baseURL, context, signIn }) => {
  await signIn()
  const browser = await context.newCDPSession(page)
  // The quota goes through the DevTools protocol, which ties this test to Chromium. It is set
  // before the screen opens, so the start itself meets the lack of room.
  await browser.send('Storage.overrideQuotaForOrigin', { origin: baseURL!, quotaSize: 1000 })
  await page.goto('/stock')
  await expect(page.getByRole('heading', { name: 'Dashboard', level: 1 })).toBeVisible()
})

test('a picture of another site that failed once is asked for again', async ({ page, baseURL }) => {
  const site = await deploy(baseURL!)
  site.failing = '/icon-192.png'
  await page.goto('/')
  await workerIsUp(page)
  const isShown = () =>
    page.evaluate(async (src) => {
      // A new image for each try, so the second can't simply repeat the first one's result.
      // `decode` rejects if the picture couldn't be loaded.
      const picture = Object.assign(new Image(), { src })
      return picture.decode().then(
        () => true,
        () => false,
      )
    }, `${site.address}/icon-192.png`)
  expect(await isShown()).toBe(false)
  site.failing = ''
  expect(await isShown()).toBe(true)
  site.close()
})
