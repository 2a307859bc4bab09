import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { extname } from 'node:path'
import { gzipSync } from 'node:zlib'
import { chromium, type Page, type Request } from '@playwright/test'
import { build, preview, type Rolldown } from 'vite'
import { hostPaths } from '../../demo/hosts.ts'
import { signedIn, type SignedIn } from '../../e2e/session.ts'
import { ensureChromium } from '../browser.ts'

export interface Figure {
  figure: string
  value: number
  limit: number
  unit: string
}

export type Stage = Awaited<ReturnType<typeof openStage>>
export type Visit = ReturnType<typeof watch>

export const outDir = '.cache/bench'

/** The production build, its server with the demo services, and a browser. */
export async function openStage() {
  const { output } = (await build({ build: { outDir }, logLevel: 'warn' })) as Rolldown.RolldownOutput
  const server = await preview({ build: { outDir }, preview: { port: Number(process.env.PORT) || 4199 } })
  const baseURL = server.resolvedUrls!.local[0]!
  const browser = await chromium.launch({ executablePath: ensureChromium(), args: ['--disable-gpu'] })

  return {
    chunks: new Map(output.filter((file) => file.type === 'chunk').map((chunk) => [chunk.fileName, chunk])),
    /** A browser that has loaded nothing yet, with a shop of its own; without `items`, the demo's usual one. */
    async open(session: SignedIn | 'signed out' = {}, items?: number): Promise<Visit> {
      const page = await browser.newPage({ baseURL, serviceWorkers: 'block' })
      page.setDefaultTimeout(90_000)
      await page.context().addCookies([{ name: 'demo-shop', value: randomUUID(), url: baseURL }])
      process.env.BACK_OFFICE_ITEMS = String(items ?? '')
      // The first request builds the shop.
      await page.request.get(`${hostPaths.root}control/received`)
      if (session !== 'signed out') await signedIn(page, session)
      return watch(page)
    },
    closePages: () => Promise.all(browser.contexts().map((context) => context.close())),
    close: () => Promise.all([browser.close(), server.close()]),
  }
}

/** What files of the build weigh on the wire. Every address without an extension is answered with the page. */
export function kilobytes(files: Iterable<string>, folder = outDir): number {
  const sizes = [...files].map(
    (file) => gzipSync(readFileSync(`${folder}/${extname(file) ? file : 'index.html'}`)).length,
  )
  return sizes.reduce((sum, size) => sum + size, 0) / 1024
}

/** Notes which files a page loads and what it asks the services. */
function watch(page: Page) {
  const files: string[] = []
  const calls: string[] = []
  const underWay = new Set<Request>()
  let lastActive = 0

  page.on('request', (request) => {
    const { protocol, pathname, search } = new URL(request.url())
    if (protocol !== 'http:') return
    if (!pathname.startsWith(hostPaths.root)) files.push(pathname.slice(1))
    else calls.push(`${request.method()} ${pathname}${search} ${request.postData() ?? ''}`)
    underWay.add(request)
  })
  const end = (request: Request) => {
    underWay.delete(request)
    lastActive = Date.now()
  }
  page.on('requestfinished', end).on('requestfailed', end)

  /** Until the page has nothing left to do and has asked for nothing in `quiet` milliseconds. */
  async function settled(quiet = 1000) {
    lastActive = Date.now()
    do await page.evaluate(() => new Promise((idle) => requestIdleCallback(idle, { timeout: 1000 })))
    while (underWay.size > 0 || Date.now() - lastActive < quiet)
  }

  async function goto(path: string) {
    await page.goto(path)
    await page.locator('h1').first().waitFor({ state: 'attached' })
    await settled()
  }

  return { page, files, calls, settled, goto }
}
