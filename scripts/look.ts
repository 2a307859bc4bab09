/**
 * Takes pictures of screens for looking at: `npm run look -- /stock /stock-edit?plu=2001`
 * Each is taken wide and narrow, light and dark, into `.cache/look`, signed in as the store's manager.
 * `--only=wide-light` takes one of them, `--as=105` signs another employee in, `--out` nobody.
 * The development server must be running (`npm start`).
 */
import { mkdirSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { findChromium } from './browser.ts'
import { signedIn } from '../e2e/session.ts'

const views = {
  'wide-light': { width: 1366, height: 800, colorScheme: 'light' },
  'wide-dark': { width: 1366, height: 800, colorScheme: 'dark' },
  'narrow-light': { width: 390, height: 800, colorScheme: 'light' },
  'narrow-dark': { width: 390, height: 800, colorScheme: 'dark' },
} as const

const options = new Map(
  process.argv
    .slice(2)
    .filter((word) => word.startsWith('--'))
    .map((word) => word.slice(2).split('=') as [string, string]),
)
const paths = process.argv.slice(2).filter((word) => !word.startsWith('--'))
const origin = process.env.ORIGIN ?? 'http://localhost:5173'
const folder = '.cache/look'
mkdirSync(folder, { recursive: true })

const browser = await chromium.launch({ executablePath: findChromium() })
for (const [name, { width, height, colorScheme }] of Object.entries(views)) {
  if (options.has('only') && options.get('only') !== name) continue
  const page = await browser.newPage({
    baseURL: origin,
    viewport: { width, height },
    colorScheme,
    serviceWorkers: 'block',
  })
  page.on('pageerror', (error) => console.log('page error:', error.message))
  page.on('console', (message) => message.type() === 'error' && console.log('console:', message.text()))
  if (!options.has('out')) await signedIn(page, { employee: options.get('as') })
  for (const path of paths) {
    await page.goto(path)
    await page.waitForLoadState('networkidle')
    await page.waitForTimeout(400)
    const file = `${folder}/${path.replace(/\W+/g, '_')}-${name}.png`
    await page.screenshot({ path: file, fullPage: options.has('full') })
    console.log(file)
  }
  await page.close()
}
await browser.close()
