import AxeBuilder from '@axe-core/playwright'
import type { BrowserContext, Page } from '@playwright/test'

declare global {
  interface Window {
    requestsUnderWay: { open: number; lastChange: number }
    noticeAppeared: (words: string) => void
  }
}

/** Lets every page count its requests to the services, for `settled`. Arriving code counts as a change, too. */
export async function countRequests(context: BrowserContext) {
  await context.addInitScript(() => {
    const requests = (window.requestsUnderWay = { open: 0, lastChange: 0 })
    const count = (change: number) =>
      Object.assign(requests, { open: requests.open + change, lastChange: performance.now() })
    const { send } = XMLHttpRequest.prototype
    XMLHttpRequest.prototype.send = function (body) {
      count(1)
      this.addEventListener('loadend', () => count(-1))
      send.call(this, body)
    }
    new PerformanceObserver(() => count(0)).observe({ type: 'resource' })
  })
}

/** Reports each toast, banner and modal as it appears: a wrong one that fades passes every later look at the page. */
export async function watchNotices(context: BrowserContext, report: (words: string) => void) {
  await context.exposeFunction('noticeAppeared', report)
  await context.addInitScript(() => {
    const known = new WeakMap<Element, string>()
    const look = () => {
      for (const notice of document.querySelectorAll('.toast .words, aside.banner, [role=alertdialog]')) {
        const words = notice.textContent
        if (known.get(notice) === words) continue
        known.set(notice, words)
        if (notice.role !== 'alertdialog' || words.includes('Action Required')) window.noticeAppeared(words)
      }
    }
    new MutationObserver(look).observe(document, { childList: true, characterData: true, subtree: true })
  })
}

/** Waits until no request has been under way for this many milliseconds. */
export async function answered(page: Page, quiet: number) {
  // The browser's own "network idle" holds once for good, also when a slow machine reached it before the screen asked.
  await page.waitForFunction((time) => {
    const { open, lastChange } = window.requestsUnderWay
    return open === 0 && performance.now() - lastChange > time
  }, quiet)
}

/** Waits until the screen has its data and stands still. */
export async function settled(page: Page) {
  await page.locator('h1').first().waitFor({ state: 'attached' })
  await answered(page, 300)
  await page.evaluate(async () => {
    await new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn)))
    const ending = document.getAnimations().filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity)
    await Promise.allSettled(ending.map(({ finished }) => finished))
  })
}

/** What no screen may show: holes in its text, a failed load, an overhang. */
export async function blemishes(page: Page): Promise<string[]> {
  const { text, overhang } = await page.evaluate(() => ({
    text: [document.body.innerText, ...[...document.querySelectorAll('input')].map(({ value }) => value)].join('\n'),
    overhang: document.documentElement.scrollWidth - innerWidth,
  }))
  const failedLoads = await page.getByRole('alert').filter({ hasText: 'Retry' }).allInnerTexts()
  return [
    ...(text.match(/.*(\bundefined\b|\bNaN\b|\[object |Invalid Date).*/g) ?? []).map((line) => `reads "${line}"`),
    ...(overhang > 0 ? [`${overhang} px wider than the window`] : []),
    ...failedLoads.map((words) => `a load failed: ${words}`),
  ]
}

/** What seriously hinders people who use a keyboard, a screen reader or weak eyes. */
export async function barriers(page: Page): Promise<string[]> {
  const { violations } = await new AxeBuilder({ page })
    .setLegacyMode()
    .options({ resultTypes: ['violations'], iframes: false })
    .analyze()
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.slice(0, 3).map(({ html }) => `${id}: ${html.slice(0, 200)}`))
}
