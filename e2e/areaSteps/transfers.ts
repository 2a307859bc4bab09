import { World } from '../../demo/world/world.ts'
import { scan, type } from '../steps.ts'
import { expect, type Page } from '../test.ts'

const world = new World({ items: 1 })

export const matches = '6001000000377'
export const steak = '2028'

export const rows = (page: Page, text = '') => page.locator('main [data-row]').filter({ hasText: text })
/** These buttons carry the total after their name. */
export const ending = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) })

/** As with a scanner and a keypad: nothing is pointed at. */
export async function scanLine(page: Page, code: string, quantity: string) {
  await expect(page.getByRole('button', { name: 'Scan Barcode' })).toBeEnabled()
  await scan(page, code)
  await enter(page, 'Sending QTY', quantity)
  await expect(page.getByRole('dialog')).toHaveCount(0)
}

/** Types into the field that must have the focus by itself. */
export async function enter(page: Page, label: string, text: string) {
  await expect(page.getByRole('textbox', { name: label, exact: true })).toBeFocused()
  await type(page, text)
  await page.keyboard.press('Enter')
}

export async function enterStore(page: Page, database: string, path: string) {
  const store = JSON.stringify(world.storeOf(database).info)
  await page.evaluate((record) => localStorage.setItem('preferences.currentStore', record), store)
  await page.goto(path)
}
