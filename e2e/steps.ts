import { expect, type Locator, type Page } from '@playwright/test'
import type { Behaviour } from '../demo/controls.ts'
import { permissions } from '../demo/session/people.data.ts'
import { settled } from './soundness.ts'

type Scope = Page | Locator

export const button = (within: Scope, name: string | RegExp) => within.getByRole('button', { name, exact: true })
export const field = (within: Scope, name: string) => within.getByRole('textbox', { name, exact: true })

/** The records that a list shows, as lines of a table or as cards. */
export const rows = (within: Scope, text: string | RegExp = '') =>
  within.locator('[data-row]:visible').filter({ hasText: text })

/** A line of any table. */
export const row = (within: Scope, text: string | RegExp) => within.getByRole('row').filter({ hasText: text })

/** The dialog or question of this title; without a title, the one on top. */
export const dialog = (page: Page, name?: string | RegExp) =>
  page.getByRole('dialog', { name }).or(page.getByRole('alertdialog', { name })).last()

/** The first figure in a text such as "K 1,250.00". */
export const figureIn = (text: string) => Number(/-?[\d,]+(\.\d+)?/.exec(text)![0].replaceAll(',', ''))

/** Types as a person does, one key after the other, wherever the keyboard is. Only a scanner is faster. */
export const type = (page: Page, text: string) => page.keyboard.type(text, { delay: 40 })

/**
 * Another window takes the keyboard for a moment, which its field doesn't lose by that. No window of a test does so: these are
 * the events that it sends.
 */
export async function lookElsewhere(page: Page) {
  await page.evaluate(async () => {
    const tell = (place: EventTarget, ...types: string[]) =>
      types.forEach((type) => place.dispatchEvent(new FocusEvent(type, { bubbles: /in|out/.test(type) })))
    tell(document.activeElement!, 'blur', 'focusout')
    tell(window, 'blur')
    await new Promise((resolve) => setTimeout(resolve, 100))
    tell(window, 'focus')
    tell(document.activeElement!, 'focus', 'focusin')
  })
}

/**
 * Enters a figure, a code or a choice as a person does, over what the field holds; an empty text empties it. `fill` needs
 * no focus and never meets what stands there: it is for names, notes and whatever else a flow only needs to have.
 */
export async function typeOver(field: Locator, text: string) {
  await field.click()
  if (text) await type(field.page(), text)
  else await field.page().keyboard.press('Backspace')
}

/** The same by the field's label, which is left then. */
export async function typeInto(page: Page, label: string, text: string) {
  await typeOver(page.getByLabel(label, { exact: true }), text)
  await page.keyboard.press('Tab')
}

/**
 * Picks an option of a choice as a person does: presses into the field, types how its name begins, and takes what comes up,
 * by Enter where it stands first. A plain select takes no text.
 */
export async function choose(within: Scope, label: string, option: string | RegExp) {
  const page = 'page' in within ? within.page() : within
  const input = within.getByRole('combobox', { name: label }).last()
  // The press goes to the field's box, since its input may lie under the chosen text.
  await input.locator('xpath=ancestor-or-self::*[contains(@class, "v-field__input")][1]').click()
  const options = page.locator(`[id="${await input.getAttribute('aria-controls')}"]`).getByRole('option')
  const choice = options.filter({ hasText: option }).first()
  if ((await input.getAttribute('inputmode')) === 'none') return choice.click()

  const name = typeof option === 'string' ? option : await choice.innerText()
  await type(page, name.slice(0, 4))
  await expect(choice).toBeVisible()
  if (await options.first().and(choice).isVisible()) await page.keyboard.press('Enter')
  else await choice.click()
}

/** What a choice takes by Enter and by Tab, as a screen reader hears it. */
export async function expectMarked(choice: Locator, option: string) {
  await expect(async () => {
    const id = await choice.getAttribute('aria-activedescendant')
    await expect(choice.page().locator(`[id="${id}"]`)).toHaveText(option, { timeout: 1000 })
  }).toPass()
}

/** Presses the button of this name; where a dialog has one too, the dialog's. */
export async function press(within: Scope, name: string | RegExp) {
  await button(within, name).last().click()
}

/** Goes to a screen by the menu, as people do, who may stand on it already. */
export async function fromMenu(page: Page, name: string) {
  await press(page, 'Toggle Menu')
  await typeOver(page.getByRole('searchbox', { name: 'Search screens' }), name)
  await press(page.getByRole('navigation', { name: 'Menu' }), name)
}

/** The question for a supervisor, which names the right as the security screen does. */
export const refusal = (page: Page, right: string) =>
  dialog(page, `User not Allowed to ${Object.assign({}, ...Object.values(permissions))[right]}`)

/** Answers the question for a supervisor that comes up where the employee lacks a right. */
export async function authorize(page: Page, pin: string) {
  await typeOver(dialog(page, /^User not Allowed to/).getByLabel('Password'), pin)
  await press(page, 'Authorize')
}

/** A toast says it. */
export async function told(page: Page, text: string | RegExp) {
  await expect(page.locator('.toast').filter({ hasText: text }).first()).toBeVisible()
}

/** The open dialog stays, and says why. */
export async function refused(page: Page, text: string | RegExp) {
  await expect(dialog(page).getByRole('alert').getByText(text)).toBeVisible()
}

/** Toasts, the banner and the modal: every way a failure is told outside the place where it happened. */
export const notices = (page: Page) =>
  page.locator('.toast, aside.banner').or(page.getByRole('alertdialog').filter({ hasText: 'Action Required' }))

export async function clearNotices(page: Page) {
  const close = notices(page).getByRole('button', { name: /Dismiss|Close/ })
  // One may fade by itself while it is being closed, and leave another.
  await expect(async () => {
    if ((await close.count()) > 0) await close.last().click({ timeout: 1000 })
    await expect(notices(page)).toHaveCount(0, { timeout: 1000 })
  }).toPass()
}

/**
 * Scans codes as a scanner does, wherever the focus is: quicker than anybody types, each with Enter, one after the other. The
 * keys tell when they were pressed, so that a busy machine doesn't make a slow typist of the scanner.
 */
export async function scan(page: Page, ...codes: string[]) {
  await sendKeys(page, {}, codes.map((code) => `${code}\r`).join(''))
}

/** A wireless scanner sends what it has: its first character, and a moment later the others. */
export async function scanWireless(page: Page, code: string) {
  await sendKeys(page, { pause: 60 }, code.slice(0, 1), `${code.slice(1)}\r`)
}

/** At the edge of its reach it sends a code in two halves, with a pause between them. */
export async function scanFromAfar(page: Page, code: string) {
  await sendKeys(page, { pause: 250 }, code.slice(0, 6), `${code.slice(6)}\r`)
}

async function sendKeys(page: Page, { pause = 0 }, ...parts: string[]) {
  const browser = await page.context().newCDPSession(page)
  // Nobody takes up the scanner in the moment of the last key.
  await page.waitForTimeout(150)
  let next = Date.now()
  for (const part of parts) {
    const sent = [...part].flatMap((text) => {
      const key = text === '\r' ? { key: 'Enter', code: 'Enter', windowsVirtualKeyCode: 13 } : { key: text }
      const timestamp = next++ / 1000
      return [
        browser.send('Input.dispatchKeyEvent', { type: 'keyDown', text, timestamp, ...key }),
        browser.send('Input.dispatchKeyEvent', { type: 'keyUp', timestamp, ...key }),
      ]
    })
    await Promise.all(sent)
    if (part !== parts.at(-1)) next += pause
    await page.waitForTimeout(Math.max(0, next - Date.now()))
  }
  await browser.detach()
}

/** A colleague has deleted the signed-in employee. The client hears of it at the next guarded step, here in another tab. */
export async function deletedMeanwhile(
  page: Page,
  demo: { behave: (behaviour: Behaviour) => Promise<void> },
  others: object[] = [],
) {
  await demo.behave({ path: /users\/\w+\/getAll/, reply: [{ id: 102, Username: 'Chanda', archived: 1 }, ...others] })
  const tab = await page.context().newPage()
  await tab.goto('/stock')
  await settled(tab)
  await tab.close()
}
