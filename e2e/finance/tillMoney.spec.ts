/*
 * Tests the money of the tills in a browser: floats, the finalizing of cash-ups, currencies and
 * payment methods. Cash-ups run from selection through finalizing to a group with a report, and
 * the tests follow the numbers along that way. For currencies and payment methods the stress is on
 * what happens when an answer is lost or another device changes the same record. demo sets replies
 * for a path, often for one request only, and records what was sent.
 */
import { confirm } from '../areaSteps/cashBook.ts'
import { settled } from '../soundness.ts'
import { button, choose, clearNotices, dialog, field, press, refused, rows, told, type, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

test('a float is corrected, and cash-ups are finalized once', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/Float-screen')
  await button(page, 'Last 7 Days').click()
  await settled(page)
  // The float comes as text with a thousands separator. Saved unchanged it must go out as the
  // number 1000, and not as 1, which reading up to the comma would give.
  const assigned = { id: 1, user: 'Joseph', PC: 'TILL-1', date: '2026-03-05 08:00:00', float: '1,000.00' }
  // Both replies hold for one request, so that the list and the edits further down are handled by
  // the demo itself again.
  await demo.behave({ path: /float\/\w+\/search/, reply: [assigned], times: 1 })
  await demo.behave({ path: 'float/', method: 'PUT', reply: { success: true }, times: 1 })
  await button(page, 'Search Float Assignments').click()
  await expect(rows(page, 'K 1,000')).toHaveCount(1)
  await rows(page, 'K 1,000').getByRole('button', { name: 'Edit Float' }).click()
  await confirm(page, 'Update').click()
  await expect.poll(async () => (await demo.received('float/', 'PUT'))[0]?.body).toMatchObject({ Float: 1000 })

  await rows(page).first().getByRole('button', { name: 'Edit Float' }).click()
  // A refused amount leaves the dialog open, so the next one is typed into the same field. Empty
  // and negative amounts have messages of their own.
  for (const [amount, problem] of [
    ['', 'Please enter a float amount'],
    ['-5', 'Please enter a valid positive number'],
  ] as const) {
    await typeOver(field(page, 'Float Amount'), amount)
    await confirm(page, 'Update').click()
    await refused(page, problem)
  }
  await typeOver(field(page, 'Float Amount'), '777.5')
  await confirm(page, 'Update').click()
  await expect(rows(page, 'K 777.5')).toContainText('Chanda')

  await page.goto('/storeCashups')
  await button(page, 'Last 7 Days').click()
  // count doesn't wait, so a second row has to be there before the rows are counted.
  await expect(rows(page).nth(1)).toBeVisible()
  const waiting = await rows(page).count()
  await page.getByRole('checkbox', { name: 'Select All' }).check()
  // One is left out, so waiting - 1 cash-ups are to be finalized.
  await rows(page).first().getByRole('checkbox').uncheck()
  // Finalize is pressed from the other tab, which means that the selection must outlive the change
  // of tabs.
  await page.getByRole('tab', { name: 'PROCESSED' }).click()
  const report = page.waitForEvent('download')
  await button(page, 'Finalize').click()
  // The group's number is known only from the name of the report; with it the new row is found.
  const [, group] = /^cashup-report-(\d+)\.pdf$/.exec((await report).suggestedFilename())!
  await expect(rows(page, `Group No. : #${group}`)).toBeVisible()
  await expect(button(page, 'Finalize')).toHaveCount(0)
  expect((await demo.received('performStoreCashup'))[0]!.body).toHaveProperty('cashupNumbers.length', waiting - 1)

  const short = {
    CashupNum: 7,
    Date: '2026-03-05 18:00:00',
    User: 'Joseph',
    PC: 'TILL-1',
    CombinedDeclared: '1,000.00',
    CombinedDiff: '-50.00',
  }
  // One reply gives its figures as text, the other as numbers, and the totals have to add up both
  // kinds.
  const over = { ...short, CashupNum: 8, CombinedDeclared: 300.05, CombinedDiff: 20 }
  // The pattern ends right after search, so that searchStoreCashups doesn't get this reply, too.
  await demo.behave({ path: /cashup\/\w+\/search(\?|$)/, reply: [short, over] })
  await page.getByRole('tab', { name: 'PENDING' }).click()
  // What was expected isn't sent but worked out as declared minus difference: 1,000 + 50 = 1,050
  // and 300.05 - 20 = 280.05. The totals follow: 1,330.05, 1,300.05 and -30.
  await expect(rows(page)).toHaveText([/K 1,050.*K 1,000.*K -50/, /K 280.05.*K 300.05.*K 20/])
  await expect(page.getByRole('row', { name: 'Total' })).toHaveText(/K 1,330.05.*K 1,300.05.*K -30/)
  await choose(page, 'User', 'Joseph')
  await button(page, 'Search').click()
  await expect.poll(async () => (await demo.received('/search')).at(-1)!.query).toMatchObject({ user: 'Joseph' })
  // Joseph's were finalized a moment ago, but by the manager.
  await page.getByRole('tab', { name: 'PROCESSED' }).click()
  await expect(page.getByText('Joseph finalized no cash-ups in this period.')).toBeVisible()
})

test("last night's tills are found on the 1st of a month", async ({ page, signIn }) => {
  await signIn()
  const today = new Date()
  // Eight in the morning on the 1st of next month; in December, month 12 rolls over into January.
  // What the demo holds from this month then lies in the month before.
  await page.clock.setFixedTime(new Date(today.getFullYear(), today.getMonth() + 1, 1, 8))
  await page.goto('/storeCashups')
  await expect(page.getByText('No cash-ups are waiting in this period.')).toBeVisible()
  const hint = page.getByRole('status').filter({ hasText: 'more waiting from the month before' })
  // The hint's number is compared with the rows that Show All brings, so it can't promise more or
  // fewer than there are.
  const waiting = Number(/\d+/.exec(await hint.innerText())![0])
  await button(page, 'Show All').click()
  await expect(rows(page)).toHaveCount(waiting)
  await expect(hint).toHaveCount(0)
})

test('a cash-up that a colleague has finalized meanwhile is selected no more', async ({
  page,
  signIn,
  demo,
  context,
}) => {
  await signIn()
  await page.goto('/storeCashups')
  await button(page, 'Last 7 Days').click()
  // These are places in the list, looked up anew at each use, and not fixed cash-ups.
  const [first, second] = [rows(page).nth(0), rows(page).nth(1)]
  // The number finds the same cash-up on the colleague's page, whatever its place there.
  const number = /#\d+/.exec(await second.innerText())![0]
  await first.getByRole('checkbox').check()
  await second.getByRole('checkbox').check()

  const colleague = await context.newPage()
  await colleague.goto('/storeCashups')
  await button(colleague, 'Last 7 Days').click()
  await rows(colleague, number).getByRole('checkbox').check()
  await button(colleague, 'Finalize').click()
  // The colleague has to be done before the first page tries, or it would be open who comes first.
  await told(colleague, /Finalized as Group/)

  await button(page, 'Finalize').click()
  // The first attempt only takes the finalized one out of the selection and says so. The remaining
  // one needs a second click, after its user has seen what changed.
  await told(page, /Finalized by somebody else meanwhile/)
  await expect(page.getByText('1 selected')).toBeVisible()
  await button(page, 'Finalize').click()
  await told(page, /Finalized as Group/)
  expect((await demo.received('performStoreCashup')).at(-1)!.body).toHaveProperty('cashupNumbers.length', 1)
})

test("yesterday's cash-ups are found after today's finalizing, without figures that nobody sent", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/storeCashups')
  await button(page, 'Yesterday').click()
  await rows(page).first().getByRole('checkbox').check()
  // Pressed by keyboard, because what happens to the focus afterwards is checked next.
  await button(page, 'Finalize').press('Enter')
  await told(page, /Finalized as Group/)
  // The button is gone: the keyboard goes on from the top of the screen.
  await expect(page.getByRole('heading', { name: 'Store Cashups' })).toBeFocused()
  await page.getByRole('tab', { name: 'PROCESSED' }).click()
  // A group is listed by the time of its finalizing, which is today, though its cash-up is from
  // yesterday.
  const today = rows(page, 'Today at')
  await expect(today).toHaveCount(1)
  // The demo's reply carries no figures here, so the column is left out rather than filled with
  // zeros.
  await expect(page.getByText('Declared')).toHaveCount(0)
  // A service that sends figures may lack those of one.
  const listed = { user: 'Chanda', pc: 'OFFICE-1', date: '2026-03-05 18:00:00' }
  const known = { ...listed, group_id: 8, CombinedDeclared: 1000, CombinedDiff: -50 }
  await demo.behave({ path: 'searchStoreCashups', reply: [known, { ...listed, group_id: 9 }] })
  await button(page, 'Search').click()
  await expect(rows(page, '#8')).toContainText('K 1,050')
  // Group 9 lacks both figures, so the expected one can't be worked out either. All three show a
  // dash, as 0 would read like a real amount.
  for (const figure of ['Expected', 'CombinedDeclared', 'CombinedDiff'])
    await expect(rows(page, '#9').locator(`[data-column=${figure}]`)).toHaveText('–')
})

test('cash-ups are finalized although their report fails, which is told', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/storeCashups')
  await button(page, 'Last 7 Days').click()
  await rows(page).first().getByRole('checkbox').check()
  // Only the report fails, and only once. The cash-ups are booked by then, so both messages must
  // come: a mere failure would invite a second try.
  await demo.behave({ path: 'store-tender-cash-up', status: 503, times: 1 })
  await button(page, 'Finalize').click()
  await told(page, /Finalized as Group/)
  await expect(page.getByText('Report not downloaded')).toBeVisible()
})

test('a currency and a way to pay in it are added @worker', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/currency')
  await button(page, 'Add Currency').click()
  await field(page, 'Currency Symbol').fill('P')
  await typeOver(field(page, 'Currency Rate'), '1.95')
  await expect(page.getByText('P 1 = K 1.95')).toBeVisible()
  await confirm(page, 'Submit').click()
  await refused(page, 'Please name the currency')
  await field(page, 'Currency Name').fill('Pula')
  await confirm(page, 'Submit').click()
  await expect(rows(page, 'Pula')).toContainText('1.9500')
  // The answer takes half a second and the three keys come 50 ms apart, so all are typed before it
  // arrives. It mustn't put 1.95 back over the 200 or join the two.
  await demo.behave({ method: 'GET', path: 'currency', delay: 500, times: 1 })
  await button(page, /Edit currency.*Pula/).click()
  // Whoever corrects the rate each morning types it at once.
  await page.keyboard.type('200', { delay: 50 })
  await expect(field(page, 'Currency Rate')).toHaveValue('200')
  await confirm(page, 'Submit').click()
  // From 1.95 to 200 is about a hundredfold, as when a decimal point is forgotten, so it is asked
  // about. The step to 2 further down passes unasked.
  await expect(dialog(page, 'Change the rate by so much?')).toContainText('P 1 was K 1.95, and will be K 200.')
  await confirm(page, 'Cancel').click()
  await expect(field(page, 'Currency Rate')).toBeVisible()
  // Cancelling is the user's choice and mustn't be reported like a failed request.
  await expect(page.getByText('The request was canceled.')).toBeHidden()
  await typeOver(field(page, 'Currency Rate'), '2')
  await confirm(page, 'Submit').click()
  await told(page, 'Currency saved')
  await expect(rows(page, 'Pula')).toContainText('2.0000')

  // One that was stored without a rate can be renamed all the same.
  await demo.behave({
    path: /currency\/\w+\/getAll/,
    reply: [{ id: 2, Name: 'Rand', Symbol: 'R', Rate: null }],
    times: 1,
  })
  // The reload fetches the list again and so uses up the single reply with the missing rate.
  await page.reload()
  await button(page, /Edit currency.*Rand/).click()
  await field(page, 'Currency Name').fill('Old Rand')
  await confirm(page, 'Submit').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await page.goto('/PaymentMethods')
  await button(page, 'Add Payment Method').click()
  await field(page, 'Payment Method').fill(' CASH ')
  await confirm(page, 'Submit').click()
  // Spaces around a name don't make it a new one.
  await refused(page, 'Method Already Exists')
  await press(page, 'Close')
  // The dialog keeps what was typed, and the next name takes its place.
  await button(page, 'Add Payment Method').click()
  await expect(field(page, 'Payment Method')).toHaveValue(' CASH ')
  await type(page, 'Border notes')
  await expect(field(page, 'Payment Method')).toHaveValue('Border notes')
  await choose(page, 'Currency', 'Pula')
  await confirm(page, 'Submit').click()

  const method = rows(page, 'Pula')
  // The refusal comes once and is shown in the service's own words; the second click gets through.
  await demo.behave({ path: 'deactivate', status: 409, reply: { message: 'A till is using it' }, times: 1 })
  await method.getByRole('button', { name: 'Deactivate' }).click()
  await expect(page.getByText('A till is using it')).toBeVisible()
  await clearNotices(page)
  await method.getByRole('button', { name: 'Deactivate' }).click()
  await expect(method).toContainText('Inactive')
  await method.getByRole('button', { name: 'Rename' }).click()
  await field(page, 'Payment Option').fill('Border cash')
  await confirm(page, 'Submit').click()
  // Renaming must send the state along unchanged, or the method would be active again.
  await expect(method).toContainText(/Border cash.*Inactive/)
  await method.getByRole('button', { name: 'View Account' }).click()
  // The method has an account of its own, kept in the currency chosen for it and empty at first.
  await expect(page.getByText('Balance : P 0')).toBeVisible()
})

test("a currency can't take the symbol of another, which accounts in that are known by", async ({ page, signIn }) => {
  await signIn()
  await page.goto('/currency')
  await button(page, 'Add Currency').click()
  await field(page, 'Currency Name').fill('Zimbabwe Dollar')
  await field(page, 'Currency Symbol').fill('$')
  await typeOver(field(page, 'Currency Rate'), '0.98')
  await confirm(page, 'Submit').click()
  await refused(page, '$ stands for US Dollar already')
  // Whole symbols are compared: Z$ contains the dollar sign and is still free.
  await field(page, 'Currency Symbol').fill('Z$')
  await confirm(page, 'Submit').click()
  await expect(rows(page, 'Zimbabwe Dollar')).toContainText('Z$')

  // The same rule holds when an existing currency is edited, and the refused symbol must not show
  // up in the list.
  await button(page, /Edit currency.*Zimbabwe/).click()
  await field(page, 'Currency Symbol').fill('$')
  await confirm(page, 'Submit').click()
  await refused(page, '$ stands for US Dollar already')
  await expect(rows(page, 'Zimbabwe Dollar')).toContainText('Z$')
})

test('a base currency whose answer was lost is the one that amounts are shown in', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/currency')
  await button(page, /Edit currency.*US Dollar/).click()
  await typeOver(field(page, 'Currency Rate'), '0')
  await confirm(page, 'Submit').click()
  await expect(dialog(page)).toContainText('At least')
  // A rate of 0 is refused for an ordinary currency, but no longer stands in the way once the
  // currency is to be the base.
  await page.getByLabel('Base Currency').check()
  // The pattern wants a number at the end, so it hits the saving of a single currency and lets
  // requests for the list pass. The change is stored; only its answer is lost.
  await page.route(/currency\/\w+\/\d+$/, async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  await confirm(page, 'Submit').click()
  await expect(dialog(page, 'Change the base currency?')).toContainText('kept in Kwacha')
  await confirm(page, 'Change It').click()
  await refused(page, /may have been saved/)
  await confirm(page, 'Close').click()
  await button(page, /Edit currency.*Rand/).click()
  // The preview is in dollars, so the page has taken up the new base although it never heard that
  // the change was saved.
  await expect(page.getByText('R 1 = $ 1.45')).toBeVisible()
})

test('an edit keeps what another device has changed meanwhile: a rate, the state of a payment method', async ({
  page,
  signIn,
  demo,
}) => {
  // Lets the list come from the service and changes the record with id 2 in it on the way. The
  // page has loaded its list before this is set, so only a fresh request can show the change.
  async function changeElsewhere(address: RegExp, changed: object) {
    await page.route(address, async (route) => {
      const listed: { id: number }[] = await (await route.fetch()).json()
      await route.fulfill({ json: listed.map((one) => (one.id === 2 ? { ...one, ...changed } : one)) })
    })
  }
  await signIn()
  await page.goto('/currency')
  await expect(rows(page, 'US Dollar')).toContainText('26.4000')
  await changeElsewhere(/currency\/\w+\/getAll/, { Rate: 27.1 })
  await button(page, /Edit currency.*US Dollar/).click()
  await field(page, 'Currency Name').fill('Dollar')
  await confirm(page, 'Submit').click()
  // Only the name was edited. The rate sent with it must be 27.1, as it is now, because 26.4 from
  // the old list would undo the other device's change.
  await expect.poll(() => demo.received('currency/', 'PUT')).toMatchObject([{ body: { Name: 'Dollar', Rate: 27.1 } }])

  await page.goto('/PaymentMethods')
  const transfer = rows(page, 'Bank Transfer')
  await expect(transfer).toContainText('Active')
  await changeElsewhere(/payment_options\/\w+\/getAll/, { active: false })
  await transfer.getByRole('button', { name: 'Rename' }).click()
  await field(page, 'Payment Option').fill('Wire')
  await confirm(page, 'Submit').click()
  // The same holds for the state: the row still said Active when Rename was pressed.
  await expect
    .poll(() => demo.received('api/payment_options', 'POST'))
    .toMatchObject([{ body: { name: 'Wire', active: false } }])
})

test('a payment method whose answer was lost is not created again in another currency', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/PaymentMethods')
  await expect(rows(page, 'Bank Transfer')).toBeVisible()
  // An empty answer says that the last list still holds.
  await demo.behave({ path: /payment_options\/\w+\/getAll/, reply: '', times: 1 })
  await rows(page, 'Bank Transfer').getByRole('button', { name: 'Rename' }).click()
  await field(page, 'Payment Option').fill('Wire')
  await confirm(page, 'Submit').click()
  await expect(rows(page, 'Wire')).toBeVisible()

  await button(page, 'Add Payment Method').click()
  await field(page, 'Payment Method').fill('Border notes')
  await choose(page, 'Currency', 'Kwacha')
  // The address must end after the store's name, so creating a method is hit while getAll gets
  // through.
  await page.route(/payment_options\/\w+$/, async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  await confirm(page, 'Submit').click()
  await refused(page, 'may have been saved')
  // With another currency the entry differs from the first one, but the name is taken by now. The
  // page must find that out before sending, which is why a single request is recorded.
  await choose(page, 'Currency', 'Rand')
  await confirm(page, 'Submit').click()
  await refused(page, 'Payment method already exists')
  expect(await demo.received('payment_options/mulonga_cairo', 'POST')).toHaveLength(1)
})
