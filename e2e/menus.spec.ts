/*
 * Clicks through the entries of two menus and expects every click to have an effect and to leave a
 * page without blemishes. A menu's entries are dealt out by index over one or more tests. A test
 * lists the labels once, then goes back to the home page and unfolds the menu anew before each
 * click.
 */
import { blemishes, settled } from './soundness.ts'
import { expect, test, type Page } from './test.ts'

const menus = [
  { name: "the store's menu", home: '/stock', parts: 6 },
  { name: "the head office's menu", home: '/franchise', parts: 1 },
]
/** These end the session; the sign-in's flows press them. */
const waysOut = /Logout|Switch Store/

for (const { name, home, parts } of menus) {
  for (let part = 0; part < parts; part += 1) {
    test(`every entry of ${name} leads somewhere sound (${part + 1} of ${parts})`, async ({ page, signIn }) => {
      test.slow()
      await page.emulateMedia({ reducedMotion: 'reduce' })
      await signIn()
      let windows = 0
      page.on('popup', () => (windows += 1))
      page.on('download', () => (windows += 1))

      await page.goto(home)
      const labels = await (await unfoldedEntries(page)).allInnerTexts()
      expect(labels.length).toBeGreaterThan(parts)

      for (const [index, label] of labels.entries()) {
        // With 6 parts, the test whose part is 2 takes the entries 2, 8, 14 and so on, so no entry
        // is clicked by two tests.
        if (index % parts !== part || waysOut.test(label)) continue
        await page.goto(home)
        const entry = (await unfoldedEntries(page)).nth(index)
        // The entry of the page that is already open may change nothing when clicked, so it passes
        // the poll below by itself.
        const isHome = Boolean(await entry.getAttribute('aria-current'))
        windows = 0
        await entry.click()

        const hasLeft = () => new URL(page.url()).pathname !== home
        const isAsking = () => page.locator('.v-dialog.v-overlay--active').first().isVisible()
        await expect.poll(async () => isHome || windows > 0 || hasLeft() || isAsking(), label).toBe(true)
        await settled(page)
        expect(await blemishes(page), label).toEqual([])
      }
    })
  }
}

/** Opens the menu and everything in it that unfolds, and answers the entries that lead somewhere. */
async function unfoldedEntries(page: Page) {
  await settled(page)
  await page.getByRole('button', { name: /Toggle Menu|Open menu/ }).click()
  const menu = page.getByRole('navigation', { name: 'Menu' })
  await menu.locator('button.entry').first().waitFor()
  await menu.evaluate(async (drawer) => {
    for (const folded of drawer.querySelectorAll<HTMLElement>('button[aria-expanded=false]')) folded.click()
    await new Promise(requestAnimationFrame)
  })
  return menu.locator('button.entry:not([aria-expanded])')
}
