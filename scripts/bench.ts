/**
 * `npm run bench`: builds the client, serves the build with the demo services and 15,000 stock items, drives it in
 * Chromium and prints a table of what people feel: bytes loaded, time per keystroke, memory.
 */
import { gzipSync } from 'node:zlib'
import { chromium, type Page } from '@playwright/test'
import { build, preview } from 'vite'
import { signedIn } from '../e2e/session.ts'
import { choose } from '../e2e/steps.ts'
import { ensureChromium } from './browser.ts'

const furtherScreens = ['/stock', '/stock-search', '/stock-create', '/debtor-search', '/franchise']

process.env.BACK_OFFICE_ITEMS = '15000'
const output = { outDir: '.cache/bench' }
// This mode adds the page of shared blocks, whose list has 15,000 rows; it is a screen of its own and loads with nothing else.
await build({ mode: 'bench', build: output, logLevel: 'warn' })
const server = await preview({ mode: 'bench', build: output, preview: { port: 4199 } })
const browser = await chromium.launch({
  executablePath: ensureChromium(),
  args: ['--js-flags=--expose-gc', '--enable-precise-memory-info'],
})

const rows: { figure: string; measured: string; limit: string; holds: string }[] = []
function note(figure: string, value: number, limit: number, unit: string) {
  rows.push({
    figure,
    measured: `${Math.round(value)} ${unit}`,
    limit: `${limit} ${unit}`,
    holds: value <= limit ? 'yes' : 'NO',
  })
}

try {
  note('Sign-in page, all it loads (gzip)', await loadedBy(await open(), '/'), 225, 'KB')
  for (const path of furtherScreens) {
    const page = await open()
    await signedIn(page)
    await visit(page, '/currency')
    note(`Further screen ${path} (gzip)`, await loadedBy(page, path), 60, 'KB')
  }
  note('Search in 15,000 rows, slowest keystroke', await slowestKeystroke(await inKitSearch(), 'juice 149'), 50, 'ms')
  const editor = await inPriceEditor()
  note('Price editor with 15,000 items, slowest key of a price', await slowestKeystroke(editor, '1249.5'), 50, 'ms')
  await editor.getByPlaceholder('Search PLU or Description').click()
  note('Price editor with 15,000 items, slowest key of a search', await slowestKeystroke(editor, 'juice 1'), 50, 'ms')
  note('Memory gained over 50 changes of screen', await memoryGained(), 5, 'MB')
} finally {
  await browser.close()
  await server.close()
}
console.table(rows)
process.exit(rows.every(({ holds }) => holds === 'yes') ? 0 : 1)

async function open(): Promise<Page> {
  return browser.newPage({ baseURL: server.resolvedUrls!.local[0], serviceWorkers: 'block' })
}

/** Kilobytes of code, styles and pictures that a visit loads; the services' data is not counted. */
async function loadedBy(page: Page, path: string): Promise<number> {
  const sizes: Promise<number>[] = []
  page.on('response', (response) => {
    if (/\/demo\//.test(response.url()) || response.status() !== 200) return
    sizes.push(
      response.body().then(
        (body) => gzipSync(body).length,
        () => 0,
      ),
    )
  })
  await visit(page, path)
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0) / 1024
}

/** The first visit loads the page, later ones change the screen as a person does. */
async function visit(page: Page, path: string): Promise<void> {
  if (page.url() === 'about:blank') {
    await page.goto(path)
    await page.waitForLoadState('networkidle')
  } else {
    await changeScreen(page, path)
    // The page has been idle once and counts as idle ever since.
    await page.waitForTimeout(1500)
  }
}

async function changeScreen(page: Page, path: string): Promise<void> {
  await page.evaluate((to) => {
    history.pushState({ ...history.state, position: (history.state?.position ?? 0) + 1 }, '', to)
    window.dispatchEvent(new PopStateEvent('popstate', { state: history.state }))
  }, path)
}

async function inKitSearch(): Promise<Page> {
  const page = await open()
  await visit(page, '/kit')
  await page.getByLabel('Search').first().click()
  return page
}

/** The whole catalogue at once, sorted by the column that is typed in. */
async function inPriceEditor(): Promise<Page> {
  const page = await open()
  await signedIn(page)
  await visit(page, '/mass-price-edit')
  await choose(page, 'Mode', 'Legacy')
  await page.getByText(/1\d{4} visible items/).waitFor()
  await page.getByRole('button', { name: 'Selling incl' }).click()
  await page
    .getByRole('textbox', { name: /^Price of/ })
    .first()
    .click()
  // Until the list has finished preparing its search.
  await page.waitForTimeout(1500)
  return page
}

/** Milliseconds that the page works for one key. What else the machine does meanwhile doesn't count. */
async function slowestKeystroke(page: Page, keys: string): Promise<number> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const worked = async () =>
    (await session.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
  let slowest = 0
  for (const key of keys) {
    const before = await worked()
    await page.keyboard.press(key)
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))))
    slowest = Math.max(slowest, (await worked()) - before)
  }
  return slowest
}

async function memoryGained(): Promise<number> {
  const page = await open()
  await signedIn(page)
  const screens = ['/stock', '/stock-search', '/debtor-search', '/currency', '/stock-create']
  await visit(page, '/stock')
  const round = async (times: number) => {
    for (let index = 0; index < times; index += 1) {
      await changeScreen(page, screens[index % screens.length]!)
      await page.waitForTimeout(60)
    }
    await page.waitForLoadState('networkidle')
    return page.evaluate(() => {
      ;(window as unknown as { gc: () => void }).gc()
      return (performance as unknown as { memory: { usedJSHeapSize: number } }).memory.usedJSHeapSize / 1024 / 1024
    })
  }
  // The first rounds load the screens' code and fill caches: what they take is no leak.
  const before = await round(15)
  return Math.max(0, (await round(50)) - before)
}
