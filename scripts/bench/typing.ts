/*
 * Fills screens with hundreds or thousands of rows and measures how much work the page does for a
 * single key or scan. Each exported function opens a visit, brings its screen to full size and
 * returns figures in milliseconds with their limit. Typing is timed through `slowestKey`, while
 * `scan` waits for the focus to move and so times its own Enter presses. Both wrap the press
 * twice: `until` waits for the event it causes, and around that `stopwatch` compares a browser
 * counter before and after.
 */
import { expect, type Page } from '@playwright/test'
import { hostPaths } from '../../demo/hosts.ts'
import { startScanning } from '../../e2e/areaSteps/receiving.ts'
import { choose, field, press, type } from '../../e2e/steps.ts'
import { stock } from '../../e2e/areaSteps/stock.ts'
import type { Figure, Stage, Visit } from './stage.ts'

const items = 15_000
const patient = expect.configure({ timeout: 60_000 })

export async function list(stage: Stage): Promise<Figure[]> {
  const visit = await stage.open({}, items)
  const { page } = visit
  await visit.goto('/stock-search')
  await page.getByLabel('Results Limit').fill(String(items))
  // The wait starts before Enter is pressed, or a quick reply could pass unnoticed.
  const found = page.waitForResponse(/StockSearch/)
  await page.keyboard.press('Enter')
  // More than 13,500 rows must come back, else the figure would describe a shorter list than its
  // name says.
  expect((await (await found).json()).length).toBeGreaterThan(items * 0.9)
  await page.locator('[data-row]').first().waitFor()
  await field(page, 'Item Name').click()
  return [await slowestKey('Stock list of 15,000 items, a search', visit, 'juice 1')]
}

export async function stockTake(stage: Stage): Promise<Figure[]> {
  const visit = await stage.open({}, items)
  const { page } = visit
  await visit.goto('/stock-take')
  await choose(page, 'Mode', 'Legacy')
  await press(page, 'Start Stock Take')
  await page
    .getByText(/1\d,?\d{3} items/)
    .first()
    .waitFor()
  await page.locator('[data-row] input').first().click()
  const count = await slowestKey('Stock take of 15,000 items, a count', visit, '1249.5')
  await page.getByPlaceholder('Search PLU or Description').click()
  return [count, await slowestKey('Stock take of 15,000 items, a search', visit, 'juice 1')]
}

/** The whole catalogue at once, sorted by the column that is typed in. */
export async function priceEditor(stage: Stage): Promise<Figure[]> {
  const visit = await stage.open({}, items)
  const { page } = visit
  await visit.goto('/mass-price-edit')
  await choose(page, 'Mode', 'Legacy')
  await page.getByText(/1\d{4} visible items/).waitFor()
  await press(page, 'Selling incl')
  await page
    .getByRole('textbox', { name: /^Price of/ })
    .first()
    .click()
  const price = await slowestKey('Price editor of 15,000 items, a price', visit, '1249.5')
  await page.getByPlaceholder('Search PLU or Description').click()
  return [price, await slowestKey('Price editor of 15,000 items, a search', visit, 'juice 1')]
}

export async function refund(stage: Stage): Promise<Figure[]> {
  const visit = await stage.open()
  const { page } = visit
  const lines = Array.from({ length: 1500 }, (_, index) => ({
    Plu: `L${index}`,
    Description: 'Line',
    Qty: 2000,
    Unit: 2,
  }))
  await page.request.post(`${hostPaths.root}control/behave`, {
    data: { path: 'getInvNum', reply: { InvNum: 'BIG', items: lines } },
  })
  // The reply was set just before, so opening BIG loads the 1,500 lines.
  await visit.goto('/invoice-refund/BIG')
  await field(page, 'Refund quantity for Line').nth(5).click()
  return [await slowestKey('Refund of 1,500 lines, a quantity', visit, '1249.5')]
}

/** From a code's Enter until the item is shown, and from the quantity's Enter until its line is listed. */
export async function scan(stage: Stage): Promise<Figure[]> {
  const { page, goto, settled } = await stage.open()
  const lines = Array.from({ length: 500 }, (_, index) => ({
    PLU: `L${index}`,
    Description: 'Line',
    qty: 1,
    InclCost: 2,
  }))
  await page.request.post(`${hostPaths.root}control/behave`, {
    data: { pattern: 'GRV/\\w+/9999$', reply: { invoiceNumber: 'BIG', items: lines } },
  })
  await goto('/resume-saved-grv?isGRV=true&supplier=S004&savedGrv=9999')
  await startScanning(page)
  const workOf = await stopwatch(page)

  // Typing and settling stay outside the stopwatch, so only the work that Enter causes is counted.
  // The focus check then confirms that the form has moved on before the next entry.
  async function enter(text: string, nextField: string) {
    await type(page, text)
    await settled(300)
    const work = await workOf(() => until(page, 'focusin', () => page.keyboard.press('Enter')))
    await patient(field(page, nextField)).toBeFocused()
    return work
  }

  const shown = []
  const listed = []
  for (const { PLU } of stock.filter(({ PLU }) => PLU.length === 13).slice(0, 5)) {
    shown.push(await enter(PLU, 'Quantity Received'))
    listed.push(await enter('1', 'PLU / Barcode'))
  }
  // 500 saved lines and five scanned ones: the total shows that no scan was lost.
  await page.getByText('of 505').waitFor()
  return [
    { figure: 'Voucher of 500 lines, slowest scan until shown', value: Math.max(...shown), limit: 100, unit: 'ms' },
    { figure: 'Voucher of 500 lines, slowest line until listed', value: Math.max(...listed), limit: 100, unit: 'ms' },
  ]
}

async function slowestKey(what: string, { page, settled }: Visit, keys: string): Promise<Figure> {
  // A list prepares its search while nobody types.
  await settled(1500)
  const workOf = await stopwatch(page)
  const times = []
  // Each key gets its own reading, so "juice 1" gives seven, and the largest is reported.
  for (const key of keys) times.push(await workOf(() => until(page, 'input', () => page.keyboard.press(key))))
  return { figure: `${what}: slowest key`, value: Math.max(...times), limit: 50, unit: 'ms' }
}

/** A key lands a moment after it was pressed, once it is known that no scanner types. */
async function until(page: Page, event: 'input' | 'focusin', step: () => Promise<void>) {
  // The listener must be in place before the step. The braces matter: returning the promise would
  // make this call wait for an event that nothing has caused yet.
  await page.evaluate((type) => {
    const happened = new Promise((resolve) => addEventListener(type, resolve, { once: true }))
    Object.assign(window, { happened })
  }, event)
  await step()
  // The empty `then` drops the event, which would otherwise be sent back as the result.
  await page.evaluate('happened.then(() => {})')
}

/** Tells the milliseconds that the page works for a step, until it is drawn. What else the machine does doesn't count. */
async function stopwatch(page: Page) {
  const browser = await page.context().newCDPSession(page)
  await browser.send('Performance.enable', { timeDomain: 'threadTicks' })
  const worked = async () =>
    (await browser.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000

  return async (step: () => Promise<void>) => {
    const before = await worked()
    await step()
    // A frame callback runs before its frame is painted, so the timeout inside it lets the drawing
    // count too.
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))))
    return (await worked()) - before
  }
}
