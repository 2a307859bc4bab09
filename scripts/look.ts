/**
 * Takes pictures of screens for looking at: `npm run look -- /stock '/stock-edit?plu=2001'`
 * Each is taken wide and narrow, light and dark, into `.cache/look`, signed in as the store's manager, in a shop of its
 * own. Uncaught errors, console errors and requests that the demo services can't answer are printed.
 *
 * Steps behind a path are done before its picture, so that dialogs and filled forms can be seen:
 *
 *     npm run look -- /stock-search type:milk key:Enter /currency 'click:Add Currency' 'fill:Name=Rand'
 *
 * `--only=wide-light,narrow-dark` takes only these, `--full` the whole page, `--as=105` signs another employee in,
 * `--out` nobody, `--fail=supplier` makes the addresses that hold this text answer 500.
 * The development server must be running (`npm start`); `ORIGIN` names another server.
 */
import { randomUUID } from 'node:crypto'
import { mkdirSync } from 'node:fs'
import { chromium, type Page } from '@playwright/test'
import { hostPaths } from '../demo/hosts.ts'
import { watchForFaults } from '../e2e/faults.ts'
import { signedIn } from '../e2e/session.ts'
import { findChromium } from './browser.ts'

const views = {
  'wide-light': { width: 1366, height: 800, colorScheme: 'light' },
  'wide-dark': { width: 1366, height: 800, colorScheme: 'dark' },
  'narrow-light': { width: 390, height: 800, colorScheme: 'light' },
  'narrow-dark': { width: 390, height: 800, colorScheme: 'dark' },
} as const

const actions: Record<string, (page: Page, value: string) => Promise<unknown>> = {
  click: async (page, name) => (await controlNamed(page, name)).click(),
  fill: async (page, entry) => {
    const [label = '', ...text] = entry.split('=')
    const top = await topLayer(page)
    await top
      .getByLabel(label)
      .and(top.locator('input, textarea'))
      .filter({ visible: true })
      .first()
      .fill(text.join('='))
  },
  type: (page, text) => page.keyboard.type(text),
  key: (page, key) => page.keyboard.press(key),
  wait: (page, milliseconds) => page.waitForTimeout(Number(milliseconds)),
}

const options = new Map<string, string | undefined>()
const screens: { path: string; steps: string[] }[] = []
for (const word of process.argv.slice(2)) {
  if (word.startsWith('--')) options.set(...(word.slice(2).split('=') as [string, string]))
  else if (word.startsWith('/')) screens.push({ path: word, steps: [] })
  else screens.at(-1)?.steps.push(word)
}

const origin = process.env.ORIGIN ?? 'http://localhost:5173'
const folder = '.cache/look'
mkdirSync(folder, { recursive: true })

const printed = new Set<string>()
const browser = await chromium.launch({ executablePath: findChromium() })
for (const [name, view] of Object.entries(views)) {
  if (options.get('only')?.split(',').includes(name) === false) continue
  const page = await openShop(view)
  for (const { path, steps } of screens) {
    await page.goto(path)
    await settled(page)
    for (const step of steps) await perform(page, step)
    const file = `${folder}/${[path, ...steps].join('_').replace(/\W+/g, '_').slice(0, 120)}-${name}.png`
    await page.screenshot({ path: file, fullPage: options.has('full') })
    console.log(file)
  }
  await page.context().close()
}
await browser.close()

async function openShop({ width, height, colorScheme }: (typeof views)[keyof typeof views]): Promise<Page> {
  const context = await browser.newContext({
    baseURL: origin,
    viewport: { width, height },
    hasTouch: width < 600,
    colorScheme,
    serviceWorkers: 'block',
  })
  await context.addCookies([{ name: 'demo-shop', value: randomUUID(), url: origin }])
  if (options.has('fail'))
    await context.request.post(`${hostPaths.root}control/behave`, { data: { path: options.get('fail'), status: 500 } })
  watchForFaults(context, printOnce)
  context.on('console', (message) => message.type() === 'error' && printOnce(`Console: ${message.text()}`))
  const page = await context.newPage()
  if (!options.has('out')) await signedIn(page, { employee: options.get('as') })
  return page
}

/** A step that fails is printed, and the picture is taken all the same: it shows why. */
async function perform(page: Page, step: string): Promise<void> {
  const [verb = '', ...value] = step.split(':')
  const action = actions[verb]
  if (!action) throw new Error(`"${step}" begins with none of ${Object.keys(actions).join(':, ')}:`)
  page.setDefaultTimeout(8000)
  await action(page, value.join(':')).catch((error: Error) => printOnce(`${step}: ${error.message.split('\n')[0]}`))
  page.setDefaultTimeout(60_000)
  await settled(page)
}

/** A button, tab or link of this name is preferred to a field with this label, and that to any other text. */
async function controlNamed(page: Page, name: string) {
  const top = await topLayer(page)
  const roles = ['button', 'tab', 'link', 'option'] as const
  const candidates = [true, false]
    .flatMap((exact) => [...roles.map((role) => top.getByRole(role, { name, exact })), top.getByLabel(name, { exact })])
    .map((found) => found.filter({ visible: true }).first())
  for (const candidate of candidates) if ((await candidate.count()) > 0) return candidate
  return page.getByText(name).filter({ visible: true }).last()
}

/** The dialog or list of choices that lies on top, else the page. */
async function topLayer(page: Page) {
  const overlays = page.locator('.v-overlay--active:not(.v-tooltip), .choices')
  return (await overlays.count()) > 0 ? overlays.last() : page.locator('body')
}

async function settled(page: Page): Promise<void> {
  await page.waitForLoadState('networkidle')
  await page.waitForTimeout(600)
}

function printOnce(line: string): void {
  if (!printed.has(line)) console.log(line)
  printed.add(line)
}
