import { everyScreen } from './addresses.ts'
import { barriers, blemishes, settled } from './soundness.ts'
import { expect, test } from './test.ts'

/** Opens every screen of the route table, wide and light, then on a dark phone. `PICTURES=folder` keeps a picture of each. */
const views = { wide: { width: 1366, height: 768 }, narrow: { width: 390, height: 800 } }

for (const { name, path, enter, isSignedOut, ...session } of everyScreen) {
  test(`screen ${name} opens sound`, async ({ page, signIn }) => {
    expect(path, 'a record for the address, in addresses.ts').not.toContain('/:')
    await page.emulateMedia({ reducedMotion: 'reduce' })
    if (!isSignedOut) await signIn(session)
    // Some screens keep the theme they were opened in.
    await page.addInitScript(() => localStorage.removeItem('theme'))

    for (const [view, size] of Object.entries(views)) {
      await page.setViewportSize(size)
      await page.emulateMedia({ colorScheme: view === 'wide' ? 'light' : 'dark' })
      await (enter ? enter(page) : page.goto(path))
      await settled(page)
      expect(pathOf(page.url()), 'the screen itself, not one that it sends on to').toBe(pathOf(path))
      if (process.env.PICTURES) await page.screenshot({ path: `${process.env.PICTURES}/${fileName(name)}-${view}.png` })
      expect([...(await blemishes(page)), ...(await barriers(page))], `${path}, ${view}`).toEqual([])
    }
  })
}

function pathOf(address: string) {
  return new URL(address, 'http://localhost').pathname.replace(/\/$/, '')
}

/** Two routes may differ only in the case of their names, which some file systems don't tell apart. */
function fileName(name: string) {
  return name.replace(/[A-Z]/g, '_$&').replace(/[^\w-]/g, '')
}
