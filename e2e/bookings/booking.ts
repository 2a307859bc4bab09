import type { Locator, Request } from '@playwright/test'
import type { SignedIn } from '../session.ts'
import { answered } from '../soundness.ts'
import { clearNotices, dialog, press } from '../steps.ts'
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
  /**
   * How many reads stand between the last press and the write, where it must be more than one: say why. Whatever a booking
   * depends on is read with its screen, so that the user doesn't wait for it.
   */
  readsBefore?: number
  /** What the screen says once it is booked. */
  success: string | RegExp
  /** Words of other notices that come with it, or on the way there. */
  alsoTold?: string[]
  /**
   * What the client says instead of booking it again, when a colleague has done the same since the screen was opened. Null
   * where nobody can be first: for something new, and for a change that goes on top of theirs.
   */
  colleagueWasFirst: string | RegExp | null
  /** Booked, but the answer was lost: */
  lost: {
    /** checks that the screen behind shows it, as it would after a success, and that what was typed stays. */
    shows: (page: Page) => Promise<void>
    /**
     * The next press of the same button: "gone" when the screen doesn't offer it any more, "known" when the service knows
     * the repeat by its id, "found" when the user is shown what was booked, "asks" when nobody can know and the user is
     * asked to check, "told" when the client hears from the service that it is done, and says so as it would if a colleague
     * had done it.
     */
    again: 'gone' | 'known' | 'found' | 'asks' | 'told'
  }
}

const faults = [
  { reply: { status: 409, json: { message: 'The period is closed' } }, words: /The period is closed/ },
  { reply: { json: { success: false, message: 'The books are locked' } }, words: /The books are locked/ },
  { reply: null, words: /may have been saved/ },
]

/** A read that grows with the catalogue, or with the years, is larger than this in the demo shop already. */
const mostRead = 100_000
const sizeOf = async (read: Request) => (await (await read.response())?.body())?.length ?? 0

/**
 * Nobody waits for these: the rights and the employees are renewed at each guarded step, and which screens were used is
 * told twice a minute.
 */
const inBackground = /(empsecurity|users)\/\w+\/getAll$|usage\/record\/batch$/

/**
 * What every booking must stand: refused, answered `success` false, its connection broken, and each time pressed twice.
 * One request goes out, one true message is shown, and everything typed is still there. Then it goes through.
 */
export function booking(name: string, flow: Booking) {
  loseAnswer(name, flow)
  if (flow.colleagueWasFirst) letColleagueGoFirst(name, flow.colleagueWasFirst, flow)
  const { session, write, sends, fill, button, isKept, readsBefore = 1, success, alsoTold = [] } = flow
  test(`${name} is booked once, and survives every failure`, async ({ page, signIn, appeared }) => {
    await signIn(session)
    await fill(page)
    expectNotices(appeared, alsoTold)

    let sent = 0
    let body: unknown
    const ids = new Set<string>()
    const reads: Request[] = []
    page.on('request', (request) => {
      const url = request.url()
      if (sent === 0 && request.resourceType() === 'xhr' && !write.test(url) && !inBackground.test(url))
        reads.push(request)
    })
    let fault: (typeof faults)[number] | undefined
    let pressed = Promise.resolve()
    await page.route(write, async (route) => {
      sent += 1
      if (sends) body = route.request().postDataJSON()
      ids.add(idIn(route.request().postData()))
      await pressed
      if (!fault) await route.fallback()
      else if (fault.reply) await route.fulfill(fault.reply)
      else await route.abort('connectionreset')
    })

    for (fault of [...faults, undefined]) {
      sent = 0
      const last = await button(page)
      // What the screen still loads belongs to its opening.
      await last.waitFor()
      await answered(page, 200)
      reads.length = 0
      pressed = pressTwice(last)
      await pressed
      await goOnIfAsked(page, () => sent > 0)
      const message = page.getByText(fault?.words ?? success).filter({ visible: true })
      await expect(fault ? message : message.first()).toHaveCount(1)
      expect(sent, 'requests for two presses').toBe(1)
      if (fault === faults[0]) {
        const addresses = reads.map((request) => request.url()).join('\n')
        expect(reads.length, `reads that the user waits for:\n${addresses}`).toBeLessThanOrEqual(readsBefore)
        for (const request of reads) expect(await sizeOf(request), `bytes of ${request.url()}`).toBeLessThan(mostRead)
      }
      expect(ids.size, 'ids by which the service may know it again').toBe(1)
      await answered(page, 100)
      expectNotices(appeared, fault ? [fault.words] : [success, ...alsoTold])
      if (!fault) break
      await expect(page.getByText(success).filter({ visible: true })).toHaveCount(0)
      await clearNotices(page)
      await isKept(page)
    }
    if (sends) expect(body).toMatchObject(sends)
  })
}

/** The worst of all failures: the service has booked it, and the connection breaks before anybody hears of it. */
function loseAnswer(name: string, flow: Booking) {
  const { session, write, fill, button, lost, alsoTold = [] } = flow
  test(`${name} whose answer is lost is shown, and not booked again`, async ({ page, signIn, appeared }) => {
    await signIn(session)
    await fill(page)
    expectNotices(appeared, alsoTold)
    const bodies: string[] = []
    await page.route(write, async (route) => {
      bodies.push(route.request().postData() ?? '')
      await route.fetch()
      await route.abort('connectionreset')
    })
    await (await button(page)).click()
    await expect(page.getByText(/may have been saved/).filter({ visible: true })).toHaveCount(1)
    await clearNotices(page)
    await lost.shows(page)
    expectNotices(appeared, [/may have been saved/])
    if (lost.again === 'gone') return

    await (await button(page)).click()
    if (lost.again === 'found')
      await press(dialog(page, /^(Booked|Entered|Moved|Paid|Received) before\?$/), "Don't Send")
    if (lost.again === 'asks') await press(dialog(page, 'Send it again?'), "Don't Send")
    if (lost.again === 'told') await toldOnce(page, flow.colleagueWasFirst!)
    if (lost.again === 'known') await expect.poll(() => bodies.length).toBe(2)
    expect(new Set(bodies.map(idIn)).size).toBe(1)
    expect(bodies).toHaveLength(lost.again === 'known' ? 2 : 1)
  })
}

/** Two people have the same document open. The second one hears of it, and books nothing. */
function letColleagueGoFirst(name: string, words: string | RegExp, flow: Booking) {
  const { session, write, fill, button } = flow
  test(`${name} that a colleague has dealt with is not booked again`, async ({ page, signIn, context }) => {
    await signIn(session)
    await fill(page)
    const colleague = await context.newPage()
    await fill(colleague)
    const booked = colleague.waitForResponse(write)
    await (await button(colleague)).click()
    expect((await booked).ok()).toBe(true)
    await colleague.close()

    let sent = 0
    await page.route(write, async (route) => {
      sent += 1
      await route.fallback()
    })
    // The words may come up on the way to the button.
    void Promise.resolve(button(page))
      .then((last) => last.click())
      .catch(() => undefined)
    await toldOnce(page, words)
    await answered(page, 300)
    expect(sent, 'requests that book').toBe(0)
  })
}

const toldOnce = (page: Page, words: string | RegExp) =>
  expect(page.getByText(words).filter({ visible: true })).toHaveCount(1)

/** Nothing else was told since the last look, and nothing twice. */
function expectNotices(appeared: string[], expected: (string | RegExp)[]) {
  const others = appeared.splice(0)
  for (const words of expected) {
    const place = others.findIndex((notice) => (words instanceof RegExp ? words.test(notice) : notice.includes(words)))
    if (place >= 0) others.splice(place, 1)
  }
  expect(others, 'notices that nobody expects here').toEqual([])
}

/** What may have been saved already goes out again only after a question, unless the service knows it by its id. */
async function goOnIfAsked(page: Page, isSent: () => boolean) {
  const question = dialog(page, 'Send it again?')
  await expect.poll(async () => isSent() || question.isVisible()).toBe(true)
  if (!isSent()) await press(page, 'Send Again')
}

const idIn = (body: string | null) => /"local_?id":"([^"]*)/i.exec(body ?? '')?.[1] ?? ''

/** The second press goes to the button itself, whatever has come to lie over it. */
async function pressTwice(button: Locator) {
  const element = await button.elementHandle()
  await element!.click()
  await element!.evaluate((pressed: HTMLElement) => pressed.click())
}
