/*
 * Checks how screens look and how they can be reached: titles and focus, colours and names in both
 * themes, and sizes on a phone and a tablet. Each test starts signed in, and `open` waits for the
 * main heading and a settled screen before anything is measured. Findings are gathered into lists
 * and compared with an empty one, so a failure names the elements at fault.
 */
import AxeBuilder from '@axe-core/playwright'
import { barriers, settled } from '../soundness.ts'
import { press, rows } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

const item = '/stock-edit?plu=6001000000377'
const screens = ['/stock', item, '/stock-search', '/stock-categories-search']

async function open(page: Page, path: string) {
  await page.goto(path)
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  await settled(page)
}

test.beforeEach(({ signIn }) => signIn())

test('a screen names the tab and takes the focus, and the bar can be skipped', async ({ page }) => {
  await open(page, item)
  const heading = page.getByRole('heading', { name: 'Edit Stock Item' })
  await expect(page).toHaveTitle(/^Edit Stock Item/)
  await expect(heading).toBeFocused()
  await expect(page.getByRole('main').getByRole('button', { name: /Support|Go back/ })).toHaveCount(1)

  // Pressing a key on the button gives it the focus first, so the heading has to receive it anew.
  await page.getByRole('button', { name: 'Skip to content' }).press('Enter')
  await expect(heading).toBeFocused()

  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveTitle(/^Dashboard/)
  await expect(page.getByRole('heading', { name: 'Dashboard', level: 1 })).toBeFocused()
})

test('the main action of a screen has the accent colour', async ({ page }) => {
  await open(page, '/Ticket')
  await expect(page.getByRole('button', { name: 'Send Ticket' })).toHaveCSS('background-color', 'rgb(15, 107, 92)')
})

for (const colorScheme of ['light', 'dark'] as const) {
  test(`texts can be read and controls have names in the ${colorScheme} theme`, async ({ page }) => {
    test.slow()
    // With reduced motion no colour is measured halfway through a transition.
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' })
    for (const path of screens) {
      await open(page, path)
      const { violations } = await new AxeBuilder({ page }).withTags(['wcag2a', 'wcag2aa']).analyze()
      expect(violations.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${path} ${id} ${html}`))).toEqual([])
    }
  })

  test(`a question that destroys can be read in the ${colorScheme} theme`, async ({ page }) => {
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' })
    await open(page, '/franchise/stock/templates')
    await page
      .getByRole('button', { name: /^Delete/ })
      .first()
      .click()
    // The button is focused but not pressed, so it is judged with its focus style and nothing is
    // deleted.
    await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).focus()
    await settled(page)
    expect(await barriers(page)).toEqual([])
  })
}

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true, isMobile: true })

  test('every button lies within the width of the screen and is large enough for a finger', async ({ page }) => {
    test.slow()
    for (const path of screens) {
      await open(page, path)
      const outOfReach = await page.locator('main button:visible').evaluateAll((buttons) =>
        buttons
          .filter((button) => {
            const { right, width, height } = button.getBoundingClientRect()
            // A button is reported if it ends beyond the 390 pixels of the window or if its
            // shorter side is below 43.5. One of 120 by 43 is reported, one of 120 by 44 is not.
            return right > 390 || Math.min(width, height) < 43.5
          })
          .map((button) => button.ariaLabel ?? button.textContent),
      )
      expect(outOfReach, path).toEqual([])
    }
  })
})

test.describe('on a tablet held upright', () => {
  test.use({ viewport: { width: 820, height: 1180 }, hasTouch: true })

  test('a list shows its amounts whole beside the buttons of its rows', async ({ page }) => {
    await open(page, '/viewExpenseRecords')
    await press(page, 'Last 7 Days')
    const expense = rows(page).first()
    const amount = (await expense.locator('[data-column=amount]').boundingBox())!
    const buttons = (await expense.locator('.row-actions').boundingBox())!
    // The right edge of the amount must lie left of the buttons: an amount at 500 that is 80 wide
    // ends at 580, so the buttons have to start after that.
    expect(amount.x + amount.width).toBeLessThan(buttons.x)
  })

  test('the name of an item stays in view beside the price that is typed', async ({ page }) => {
    await open(page, '/mass-price-edit')
    // Within this test `item` is a row of the list and hides the address of the same name above.
    const item = rows(page).first()
    for (const column of ['selling', 'cost']) {
      const field = item.locator(`[data-column=${column}] input`)
      // Focus scrolls the field into view, sideways if need be. The name must not be pushed out by
      // that; a ratio of 1 asks for all of it to be visible.
      await field.focus()
      await expect(field).toBeInViewport({ ratio: 1 })
      await expect(item.locator('td.name')).toBeInViewport({ ratio: 1 })
    }
  })
})
