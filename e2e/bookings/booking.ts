import type { Locator } from '@playwright/test'
import type { SignedIn } from '../session.ts'
import { clearNotices, press } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/** A flow that books money or stock. */
interface Booking {
  session?: SignedIn
  /** The request that books, by a part of its address. */
  write: RegExp
  /** What decides it: who, which account or item, how much, at which rate. */
  sends?: Record<string, unknown>
  /** Opens the screen and types everything in. */
  fill: (page: Page) => Promise<void>
  /** Answers the button whose press books, after the presses that lead to it. Runs again after each failure. */
  button: (page: Page) => Locator | Promise<Locator>
  /** Checks that what was typed is still there. */
  isKept: (page: Page) => Promise<void>
  /** What the screen says once it is booked. */
  success: string | RegExp
}

const faults = [
  { reply: { status: 409, json: { message: 'The period is closed' } }, words: /The period is closed/ },
  { reply: { json: { success: false, message: 'The books are locked' } }, words: /The books are locked/ },
  { reply: null, words: /may have been saved/ },
]

/**
 * What every booking must stand: refused, answered `success` false, its connection broken, and each time pressed twice.
 * One request goes out, one true message is shown, and everything typed is still there. Then it goes through.
 */
export function booking(name: string, { session, write, sends, fill, button, isKept, success }: Booking) {
  test(`${name} is booked once, and survives every failure`, async ({ page, signIn }) => {
    await signIn(session)
    await fill(page)

    let sent = 0
    let body: unknown
    const ids = new Set<string>()
    let fault: (typeof faults)[number] | undefined
    let pressed = Promise.resolve()
    let isDoubtful = false
    await page.route(write, async (route) => {
      sent += 1
      body = route.request().postDataJSON()
      ids.add(/"local_?id":"([^"]*)/i.exec(route.request().postData() ?? '')?.[1] ?? '')
      await pressed
      if (!fault) await route.fallback()
      else if (fault.reply) await route.fulfill(fault.reply)
      else await route.abort('connectionreset')
    })

    for (fault of [...faults, undefined]) {
      sent = 0
      pressed = pressTwice(await button(page))
      await pressed
      // Without an id by which the service knows it again, a write that may have been saved goes out only after a question.
      if (isDoubtful && ids.has('')) await press(page, 'Send Again')
      isDoubtful = fault?.reply === null
      const message = page.getByText(fault?.words ?? success).filter({ visible: true })
      await expect(fault ? message : message.first()).toHaveCount(1)
      expect(sent, 'requests for two presses').toBe(1)
      expect(ids.size, 'ids by which the service may know it again').toBe(1)
      if (!fault) break
      await expect(page.getByText(success).filter({ visible: true })).toHaveCount(0)
      await clearNotices(page)
      await isKept(page)
    }
    if (sends) expect(body).toMatchObject(sends)
  })
}

/** The second press goes to the button itself, whatever has come to lie over it. */
async function pressTwice(button: Locator) {
  const element = await button.elementHandle()
  await element!.click()
  await element!.evaluate((pressed: HTMLElement) => pressed.click())
}
