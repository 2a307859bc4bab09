/*
 * Makes the demo service fail in several ways and checks what people then read and that what they
 * typed is kept. `spoil` arms one fault for the next matching request, and the test then sends the
 * form. Both tests that write walk through the shared `faults` list and send once more at the end,
 * when no fault is left, to see the write succeed. The later tests put an outage or an unreadable
 * answer behind screens that only read at that moment.
 */
import type { Behaviour } from '../../demo/controls.ts'
import { choose, clearNotices, notices, press } from '../steps.ts'
import { settled } from '../soundness.ts'
import { expect, test, type Page } from '../test.ts'

const matches = '6001000000377'
/**
 * A page of HTML where the client expects data, as a network's sign-in page would give it. It says
 * nothing about what became of a write, so the words for it must admit that the write may have
 * been saved.
 */
const portal = '<!DOCTYPE html><html><head><title>Hotel Wi-Fi</title></head><body>Please sign in</body></html>'

/** What can become of a request, and what people must then read about a write. */
const faults: [Omit<Behaviour, 'path'> | 'broken', RegExp][] = [
  [{ reply: { success: false, message: 'The period is closed' } }, /The period is closed/],
  [{ reply: portal }, /A web page came back.*may have been saved/],
  [{ status: 500, reply: { message: 'The database is full' } }, /The database is full/],
  ['broken', /No answer came from the service.*may have been saved/],
]

/** Makes the next request to the address fail. */
async function spoil(
  page: Page,
  behave: (behaviour: Behaviour) => Promise<void>,
  path: string,
  fault: (typeof faults)[number][0],
) {
  // The abort happens in the browser, so the demo service never receives this request. Thanks to
  // `times: 1` the route is used up by one request, and the next one goes through.
  if (fault === 'broken') await page.route(new RegExp(path), (route) => route.abort('connectionreset'), { times: 1 })
  else await behave({ path, times: 1, ...fault })
}

async function openItem(page: Page) {
  await page.goto(`/stock-edit?plu=${matches}`)
  // The name stays empty until the item has been read. Waiting for a value lets the tests type
  // into a filled form.
  await expect(page.getByRole('textbox', { name: 'Name' })).not.toHaveValue('')
}

test('a sign-in that is answered with nonsense, or not at all, says so once and can be repeated', async ({
  page,
  demo,
}) => {
  // The browser counts a request's time itself, so the minute is shortened where the client sets it.
  await page.addInitScript(() => {
    // The browser's own setter is kept and called with the request as `this`. Only a limit of
    // exactly 60 000 ms becomes 4000, so the answer that is delayed by 20 000 ms below times out
    // within the 10 000 ms that the check allows.
    const { set } = Object.getOwnPropertyDescriptor(XMLHttpRequest.prototype, 'timeout')!
    // Only `set` is given, so the property keeps the getter it had.
    Object.defineProperty(XMLHttpRequest.prototype, 'timeout', {
      set(limit: number) {
        set!.call(this, limit === 60_000 ? 4000 : limit)
      },
    })
  })
  await page.goto('/')
  const password = page.getByLabel('Password', { exact: true })
  await page.getByLabel('Username').fill('demo@mulonga.example')
  await password.fill('demo')

  for (const [fault, words] of [
    [{ reply: { success: false, message: 'The account is locked' } }, /The account is locked/],
    [{ reply: portal }, /A web page came back/],
    [{ reply: { rows: 3 } }, /no list of stores/],
    [{ delay: 20_000 }, /Connection timed out/],
    ['broken', /Unable to reach the service/],
  ] as const) {
    await spoil(page, demo.behave, 'mobileUser/login', fault)
    await password.press('Enter')
    await expect(page.getByText(words)).toHaveCount(1, { timeout: 10_000 })
    // These words belong to writes. A failed sign-in has saved nothing that people would have to
    // look for.
    await expect(page.getByText('may have been saved')).toHaveCount(0)
    await expect(password).toHaveValue('demo')
    // Left standing, a notice could be counted in the next round or hide that a new one is
    // missing.
    await clearNotices(page)
  }
  // Each fault was armed for one request and is spent, so the same password now signs in.
  await password.press('Enter')
  await expect(page).toHaveURL(/select-store/)
})

test('an item whose save fails stays as typed, with one true message', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page)
  const name = page.getByRole('textbox', { name: 'Name' })
  await name.fill('Matches, medium')

  // Remembers whether the round before ended with an unknown outcome, because the client then asks
  // before it sends again. The closed period leaves it false and the web page makes it true, so
  // the third round has to press "Send Again". The full database makes it false once more, and the
  // lost connection leaves it true after the loop.
  let mayBeSaved = false
  for (const [fault, words] of faults) {
    await spoil(page, demo.behave, 'createItem', fault)
    await name.press('Enter')
    if (mayBeSaved) await press(page, 'Send Again')
    mayBeSaved = words.source.includes('may have been saved')
    // Given a list, `toHaveText` also checks the number, so a second notice fails the test.
    await expect(notices(page)).toHaveText([words])
    await expect(notices(page).getByRole('button', { name: 'Retry' })).toHaveCount(0)
    await clearNotices(page)
    await expect(name).toHaveValue('Matches, medium')
    await expect(page.getByText('Not saved yet')).toBeVisible()
  }
  await name.press('Enter')
  // The last fault was the lost connection, so the question is certain to come here.
  await press(page, 'Send Again')
  await expect(notices(page)).toHaveText([/Item Updated Successfully/])
})

test('a delivery that fails stays in its dialog, which tells why', async ({ page, signIn, demo }) => {
  await signIn()
  await openItem(page)
  await page.getByRole('button', { name: 'Quick Receive' }).click()
  await page.getByLabel('Invoice Number').fill('INV-77')
  await choose(page.getByRole('dialog'), 'Supplier', 'Chisomo Milling')

  let mayBeSaved = false
  for (const [fault, words] of faults) {
    await spoil(page, demo.behave, 'CreateGRV', fault)
    await page.getByRole('button', { name: 'Submit' }).click()
    if (mayBeSaved) await press(page, 'Send Again')
    mayBeSaved = words.source.includes('may have been saved')
    await expect(page.getByRole('dialog').getByText(words)).toBeVisible()
    // The dialog tells the reason itself. A notice as well would say it twice.
    await expect(notices(page)).toHaveCount(0)
    await expect(page.getByLabel('Invoice Number')).toHaveValue('INV-77')
  }
  await page.getByRole('button', { name: 'Submit' }).click()
  await press(page, 'Send Again')
  await expect(page.getByRole('alertdialog', { name: 'Quick GRV Created' })).toBeVisible()
})

test('an outage shows in the places of the item screen, with no notice over them', async ({ page, signIn, demo }) => {
  await signIn()
  // The lookahead spares what the form needs to open: a path such as
  // `/stock/<store>/6001000000377`, and paths with `zra_category/` or `currency/`. Every other
  // path gets a 503, for as long as the test runs. It is armed after the sign-in, which would fail
  // under it.
  await demo.behave({ path: new RegExp(`^(?!.*/stock/[^/]+/${matches}$|.*(zra_category|currency)/)`), status: 503 })
  await openItem(page)
  await expect(page.getByRole('button', { name: 'Retry' }).first()).toBeVisible()
  await settled(page)
  // A count of zero is met as soon as it is true, even before a late notice, hence the wait for
  // the screen to settle.
  await expect(notices(page)).toHaveCount(0)
})

test('an item that is answered with nonsense opens no form', async ({ page, signIn, demo }) => {
  await signIn()
  // Only the first answer is spoilt, so "Retry" reads the real item.
  await demo.behave({ path: new RegExp(`/stock/[^/]+/${matches}$`), reply: { rows: 3 }, times: 1 })
  await page.goto(`/stock-edit?plu=${matches}`)
  await expect(page.getByText('could not be read')).toHaveCount(1)
  await expect(page.getByRole('textbox', { name: 'Name' })).toHaveCount(0)
  await page.getByRole('button', { name: 'Retry' }).click()
  await expect(page.getByRole('textbox', { name: 'Name' })).not.toHaveValue('')
})

test('entering a store during an outage leaves the PIN field free', async ({ page, demo }) => {
  await page.goto('/')
  await page.getByLabel('Username').fill('demo@mulonga.example')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/select-store/)
  // The pattern matches any path that is not empty. It has to come after the sign-in, which needs
  // the service.
  await demo.behave({ path: /./, status: 503 })
  await page.getByRole('button', { name: 'Kabwata' }).click()
  await expect(page).toHaveURL(/userLogin/)
  // That no dialog comes cannot be waited for as an event, so the test gives it a second to
  // appear.
  await page.waitForTimeout(1000)
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  expect(await notices(page).count()).toBeLessThanOrEqual(1)
})

test('the dashboard raises no dialog during an outage', async ({ page, signIn, demo }) => {
  await signIn()
  await demo.behave({ path: /./, status: 503 })
  await page.goto('/stock')
  await expect(page.getByRole('button', { name: 'Retry' }).first()).toBeVisible()
  await page.waitForTimeout(1000)
  // Comparing the texts, not their number, makes a failure show which notices came up.
  expect(await notices(page).allInnerTexts()).toEqual([])
})
