/*
 * Checks the dashboard where its data is late, missing, old or changed, along with what can be
 * started from it. The demo server is given failing, delayed or fresh replies, and the tests then
 * look at which figures the tiles and the chart show. Replies without `times` stay in force for
 * the rest of a test or until another one is set for the path. Where something must not appear, a
 * test first waits for another sign that the page is done, as absence alone would pass too early.
 */
import { settled } from '../soundness.ts'
import { told } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

async function chooseRange(page: Page, range: string) {
  await page.getByRole('combobox', { name: 'Period' }).press('Enter')
  await page.getByRole('option', { name: range }).click()
}

test('the dashboard stands with the figures of last time while the services are dead', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/stock')
  // The name of a tile is matched at its start only, because figures follow the label and change.
  const tile = (label: string) => page.getByRole('button', { name: new RegExp(`^${label}`) })
  await expect(tile('Specials')).toContainText(/\d/)
  await expect(tile('Stock Value')).toContainText(/K [\d.]+M/)
  const stockValue = await tile('Stock Value').innerText()
  await expect(page.getByRole('img', { name: /^Sales, Cost: / })).toBeVisible()

  // Both services fail from here to the end of the test, so whatever is shown after the reload can
  // only come from what the browser kept.
  await demo.behave({ path: /generalStockStats|getDailyTurnover/, status: 503 })
  await page.reload()
  await expect(tile('Stock Value').getByLabel('Not up to date')).toBeVisible()
  await tile('Stock Value').click()
  await told(page, /Stock Value: ./)
  await page.goto('/stock')
  // The figure has to be the same as before the failure. As the whole text is compared, the mark
  // for old figures may not add visible words to the tile.
  expect((await tile('Stock Value').innerText()).trim()).toBe(stockValue.trim())
  await expect(page.getByRole('img', { name: /^Sales, Cost: / })).toBeVisible()

  // Another range has no figures of its own, and is given none.
  await chooseRange(page, 'Last 30 Days')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(page.getByRole('img', { name: /^Sales, Cost: / })).toHaveCount(0)
})

test('the chart shows the range chosen last, however late an older one answers', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock')
  await expect(page.getByRole('img', { name: /^Sales, Cost: / })).toBeVisible()
  // One slow reply, taken by the request for 90 days. By the time it arrives another range has
  // been chosen, and its day `too late` would give it away in the chart.
  await demo.behave({
    path: 'getDailyTurnover',
    delay: 1500,
    times: 1,
    reply: [{ day: 'too late', sales: 1, cost: 1 }],
  })
  await chooseRange(page, 'Last 90 Days')
  // The days of the former range would pass for these.
  await expect(page.getByRole('button', { name: 'Export' })).toBeDisabled()
  await chooseRange(page, 'Custom Range')
  await page.getByLabel('From').fill('2026-12-01')
  await expect(page.getByRole('button', { name: 'Apply' })).toBeDisabled()
  await page.getByLabel('To', { exact: true }).fill('2026-12-03')
  // The second cost comes as the text '4.5' and not as a number; the chart has to stand with it
  // all the same.
  await demo.behave({
    path: 'getDailyTurnover',
    reply: [
      { day: 'Dec 1', sales: 5, cost: 4 },
      { day: 'Dec 3', sales: 7, cost: '4.5' },
    ],
  })
  // The wrong way round, nothing is asked for.
  await page.getByLabel('From').fill('2026-12-04')
  await page.getByRole('button', { name: 'Apply' }).click()
  await expect(page.getByLabel('To', { exact: true })).toBeFocused()
  await page.getByLabel('From').fill('2026-12-01')
  await page.getByRole('button', { name: 'Apply' }).click()
  await expect(page.getByRole('img', { name: 'Sales, Cost: Dec 1 to Dec 3' })).toBeVisible()
  // The slow reply takes 1500 ms and was asked for before this wait began, so after 1600 ms it has
  // been answered. Without the wait the last check would pass before the old answer could do harm.
  await page.waitForTimeout(1600)
  await expect(page.getByRole('img', { name: 'Sales, Cost: Dec 1 to Dec 3' })).toBeVisible()
  // The end of a range is sent as the day after it: 3 December was chosen and 4 December goes out,
  // so that the last day is counted in full.
  expect((await demo.received('getDailyTurnover')).at(-1)!.query).toEqual({ from: '2026-12-01', to: '2026-12-04' })
})

test('expiring stock goes from the bell onto a new special', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock')
  await page.getByRole('button', { name: 'Expiring stock', exact: true }).click()
  await page.getByRole('button', { name: 'Add to Special' }).click()
  await expect(page).toHaveURL('/create-special?fromExpiring=1')
})

test('the notice of a duty comes up on the dashboard, or not at all', async ({ page, signIn, demo }) => {
  await signIn({ store: 'mulonga_head', employee: '108' })
  // Four seconds are enough to leave the dashboard before the answer comes. It then arrives on the
  // help screen, where the notice may not appear, and has to show up once the dashboard is open
  // again.
  await demo.behave({ path: 'smartinvoice/disclaimer/signed', reply: false, delay: 4000 })
  await page.goto('/stock')
  await page.getByRole('alertdialog', { name: 'Register' }).getByRole('button', { name: 'Cancel' }).click()
  const notice = page.getByRole('alertdialog', { name: 'Important Notice' })
  await page.getByRole('button', { name: 'User Manual' }).click()
  await expect(page).toHaveURL('/help')
  await settled(page)
  await expect(notice).toHaveCount(0)

  await page.getByRole('link', { name: 'Dashboard' }).click()
  await notice.getByRole('button', { name: 'Understood' }).click()
  await expect(page).toHaveURL(/cknowledgement/)
})

test('mail to support opens beside what was typed, without a question', async ({ page, signIn }) => {
  const asked: string[] = []
  // Playwright leaves a browser dialog to its listener, and the page hangs until it is answered.
  // So each one is noted and dismissed; a single entry means that opening the mail was taken for
  // leaving the page.
  page.on('dialog', (dialog) => {
    asked.push(dialog.type())
    void dialog.dismiss()
  })
  await signIn()
  await page.goto('/employee-update?id=106')
  await page.getByLabel('Surname').fill('Moono')
  await page.getByRole('button', { name: 'Contact Support' }).click()
  await page.getByRole('button', { name: 'Email' }).click()
  await settled(page)
  await expect(page.getByLabel('Surname')).toHaveValue('Moono')
  expect(asked).toEqual([])
})

test('a dashboard that stays open overnight shows the figures of the next day', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/dashboard')
  await settled(page)
  await demo.behave({ path: 'getDailyTurnover', reply: [{ day: 'next morning', sales: 70, cost: 1 }] })
  // Stands for someone coming back to the tab. On the same day this may not fetch the figures
  // again, which is why `next morning` must stay away until the clock has moved.
  const comeBack = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await comeBack()
  await settled(page)
  await expect(page.getByRole('img', { name: /next morning/ })).toHaveCount(0)

  const tomorrow = new Date(Date.now() + 86_400_000)
  // Only the date is fixed, 24 hours ahead; timers go on running, so the page can still load and
  // draw.
  await page.clock.setFixedTime(tomorrow)
  await comeBack()
  await expect(page.getByRole('img', { name: /next morning/ })).toBeVisible()
  await expect(page.getByTitle('Last updated')).toContainText(`${tomorrow.getDate()}, `)
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true, isMobile: true })

  test('a tap on a day of the chart shows what was sold', async ({ page, signIn, demo }) => {
    await signIn()
    // With a single day in the data, a tap in the middle of the chart, where Playwright aims, can
    // meet no other day.
    await demo.behave({ path: 'getDailyTurnover', reply: [{ day: '2026-12-26', sales: 61_298.75, cost: 47_000 }] })
    await page.goto('/dashboard')
    await page.getByRole('img', { name: /^Sales, Cost: / }).tap()
    await expect(page.getByText(/Sales\s*K 61,298.75/)).toBeVisible()
  })
})
