import { expect, test, type Page } from '../test.ts'

test.use({ serviceWorkers: 'allow' })

const stores = '/demo/main/Franchise_OnlineServer/'

async function workerIsUp(page: Page) {
  await page.waitForFunction(() => navigator.serviceWorker.controller?.state === 'activated')
}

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
  await page.goto('/currency')
  await expect(page.getByRole('heading', { name: 'currency', level: 1 })).toBeVisible()
  const strip = page.getByText('You are offline.')
  await expect(strip).toBeVisible()
  await page.setViewportSize({ width: 390, height: 200 })
  await page.evaluate(() => window.scrollTo(0, 60))
  expect(await page.evaluate(() => window.scrollY)).toBeGreaterThan(0)
  const bar = (await page.locator('[data-top-bar]').boundingBox())!
  expect((await strip.boundingBox())!.y, 'below the bar').toBeGreaterThanOrEqual(bar.y + bar.height - 1)
})

test('a kept reply answers only while the network fails, and only who asked before', async ({
  page,
  demo,
  context,
}) => {
  await page.goto('/')
  await workerIsUp(page)
  const list = `${stores}category/mulonga_head/getAll`
  expect(await ask(page, list, { 'X-Api-Key': 'one' })).toBe(200)
  const secrets = [`${stores}empsecurity/mulonga_head/getAll`, `${stores}emailrecord/mulonga_head/getEmailSettings`]
  for (const secret of secrets) expect(await ask(page, secret)).toBe(200)
  await demo.behave({ path: 'category/mulonga_head', status: 500, times: 1 })
  expect(await ask(page, list, { 'X-Api-Key': 'one' })).toBe(500)

  await context.setOffline(true)
  expect(await ask(page, list, { 'X-Api-Key': 'one' })).toBe(200)
  expect(await ask(page, list, { 'X-Api-Key': 'two' })).toBe('no network')
  for (const secret of secrets) expect(await ask(page, secret)).toBe('no network')

  await page.evaluate(() => caches.delete('service-replies'))
  expect(await ask(page, list, { 'X-Api-Key': 'one' })).toBe('no network')
})
