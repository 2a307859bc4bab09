import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'

/** Waits until the screen has its data and stands still. */
export async function settled(page: Page) {
  await page.locator('h1').first().waitFor({ state: 'attached' })
  await page.waitForLoadState('networkidle')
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
