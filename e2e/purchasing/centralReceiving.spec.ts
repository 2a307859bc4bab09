/*
 * Drives the central list of supplier vouchers in a browser against the demo backend, from paying,
 * resuming and returning them to failures while they load. A test signs in, opens the list through
 * a shared helper and acts on its rows; then it checks the page, or the requests the demo has
 * recorded. Replies, delays and errors are set through the demo before the step that sends the
 * request concerned, as they would otherwise come too late. The later tests watch the payment
 * amount closely: what is proposed, what typing does to it, and what is finally sent.
 */
import { purchasesIn } from '../areaSteps/receiving.ts'
import { choose, dialog, press, rows, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * Waiting for three rows proves that the list has loaded. Later steps count on that number, so a
 * change in the demo's vouchers of the last seven days shows here first.
 */
async function openVouchers(page: Page) {
  await page.goto('/central-grv-management')
  await page.getByRole('button', { name: 'Last 7 Days' }).click()
  await expect(rows(page)).toHaveCount(3)
}

/** While it still reads what is owed, and has no field yet. */
async function openPayment(page: Page) {
  await openVouchers(page)
  await rows(page, 'Brite').getByRole('button', { name: 'Pay' }).click()
  await page.getByRole('button', { name: 'Yes', exact: true }).click()
  const payment = page.getByRole('dialog', { name: 'Make GRV Payment' })
  // This holds only while the reply with earlier payments is outstanding, so a caller has to delay
  // that path before calling.
  await expect(payment.getByLabel('Loading')).toBeVisible()
  return payment
}

test("vouchers are paid, resumed and returned, and another store's only printed", async ({ page, signIn, demo }) => {
  const dollar = purchasesIn().currencyOf(purchasesIn().supplier('S013'))
  await signIn()
  // The rate of the day is put 5 above the voucher's own, so that the two can be told apart in the
  // payment sent below.
  await demo.behave({ path: /currency\/\w+\/getAll/, reply: [{ ...dollar, Rate: dollar.Rate + 5 }] })
  await openVouchers(page)
  const foreign = rows(page).filter({ hasText: 'Kabwata' })
  await expect(foreign.getByRole('button')).toHaveCount(2)
  // The wait for the popup starts before the click, as a window that opens at once would otherwise
  // be missed.
  const printout = page.waitForEvent('popup')
  await foreign.getByRole('button', { name: 'Print' }).click()
  await expect(await printout).toHaveURL(/creditor\/mulonga_kabwata\/printGrv/)

  // Blanks around the word and its small letters must not matter to the search. The tab goes on
  // showing 3, since its count isn't narrowed with the rows.
  await page.getByRole('searchbox', { name: 'Search', exact: true }).fill('  brite ')
  await expect(rows(page)).toHaveCount(1)
  await expect(page.getByRole('tab', { name: 'Pending' })).toContainText('3')
  await rows(page).getByRole('button', { name: 'Pay' }).click()
  await page.getByRole('button', { name: 'Yes', exact: true }).click()
  const payment = page.getByRole('dialog', { name: 'Make GRV Payment' })
  await expect(payment).toContainText('$')
  await choose(payment, 'Payment Method', 'Dollar Account')
  const timesRead = async () => (await demo.received('/grvs')).length
  // Counted before paying, so that a higher number afterwards proves the list was read again
  // because of the payment.
  const before = await timesRead()
  await payment.getByRole('button', { name: 'Make Payment' }).click()
  await expect(page.getByText('Payment Successful')).toBeVisible()
  await expect.poll(timesRead).toBeGreaterThan(before)

  // The voucher is paid at its own rate, whatever a dollar is worth today.
  const paid = { PaidFrom: 'Dollar Account', rate: dollar.Rate }
  // The list has one entry, so a second payment request would fail this as well. With today's rate
  // it would carry dollar.Rate + 5.
  expect(await demo.received('makeGRVPayment')).toMatchObject([{ body: paid }])

  // No row is picked here: the search from above still narrows the list to one.
  await rows(page).getByRole('button', { name: 'Process' }).click()
  await expect(page).toHaveURL(/resume-saved-grv/)
  await expect(page.getByLabel('Supplier Invoice No.')).toHaveValue(/INV\d+/)
  await page.goBack()

  await page.getByRole('tab', { name: 'Processed' }).click()
  await page.getByRole('button', { name: 'Return' }).first().click()
  await expect(page).toHaveURL(/stock-receive-items\?isGRV=true&isRefund=true&supplier=S\d+&grvNumber=\d+/)
  await expect(rows(page).first().getByRole('button', { name: 'Edit' })).toBeVisible()
})

test('a return and a resumed voucher go on as they were left, and neither takes the place of the other unasked', async ({
  page,
  signIn,
}) => {
  await signIn()
  await openVouchers(page)
  // Takes the first row that offers the button, which needn't be the first row of the list.
  const pressFirst = (name: string) => rows(page).getByRole('button', { name }).first().click()
  const invoice = page.getByLabel('Supplier Invoice No.')
  const question = page.getByRole('alertdialog', { name: 'Drop what was captured?' })
  await pressFirst('Process')
  await invoice.fill('INV-9')
  await page.goBack()
  await pressFirst('Process')
  await expect(invoice).toHaveValue('INV-9')
  await page.goBack()

  await page.getByRole('tab', { name: 'Processed' }).click()
  await pressFirst('Return')
  // The voucher resumed above still holds INV-9, so the return may open only after that is given
  // up.
  await question.getByRole('button', { name: 'Drop It' }).click()
  await expect(invoice).toHaveValue(/^Credit on/)
  // Read before the line is removed, because its row can't be asked afterwards.
  const removed = await rows(page).first().locator('[data-column=PLU]').innerText()
  await pressFirst('Remove')
  await page.goBack()
  await pressFirst('Return')
  // Without this wait the count of 0 below would also pass on a page that has not loaded its lines
  // yet.
  await expect(rows(page).first()).toBeVisible()
  await expect(rows(page, removed)).toHaveCount(0)
  await page.goBack()

  await page.getByRole('tab', { name: 'Pending' }).click()
  await pressFirst('Process')
  await question.getByRole('button', { name: 'Keep It' }).click()
  await expect(page).toHaveURL(/central-grv-management/)
})

test("the list says when a supplier's vouchers, or all, are missing", async ({ page, signIn, demo }) => {
  await signIn()
  await openVouchers(page)
  // One failure is enough: the refresh uses it up, and the retry then gets a proper reply. Set
  // before the list was opened, it would have been spent there.
  await demo.behave({ path: '/grvs', status: 500, times: 1 })
  await page.getByRole('button', { name: 'Refresh' }).click()
  const failure = page.getByRole('alert').filter({ hasText: 'Failed to fetch GRVs for supplier' })
  await expect(failure).toBeVisible()
  await expect(rows(page).first()).toBeVisible()
  await failure.getByRole('button', { name: 'Retry' }).click()
  await expect(failure).toBeHidden()

  await demo.behave({ path: /creditor\/\w+\/search/, breaks: true })
  await page.getByRole('button', { name: 'Refresh' }).click()
  await expect(page.getByRole('main').getByRole('button', { name: 'Retry' })).toBeVisible()
  // The rows read earlier stay in place when the suppliers themselves can't be fetched.
  await expect(rows(page)).toHaveCount(3)
})

test('a voucher is paid in part by typing over what is owed, and then its rest is proposed', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openVouchers(page)
  const payment = page.getByRole('dialog', { name: 'Make GRV Payment' })
  const amount = payment.getByLabel('Payment Amount')
  const open = async () => {
    await rows(page, 'Brite').getByRole('button', { name: 'Pay' }).click()
    await page.getByRole('button', { name: 'Yes', exact: true }).click()
    // The typing that follows goes to whatever has the focus, so the field must have it first.
    await expect(amount).toBeFocused()
  }
  await demo.behave({ path: /creditor\/.*\/payments/, delay: 500 })
  await open()
  // Read before typing, since the first key replaces the proposed amount. Nothing is cleared by
  // hand: with 100 owed, the field must end at 12.5 and not at 10012.5.
  const owed = Number(await amount.inputValue())
  await page.keyboard.type('12.5', { delay: 60 })
  await choose(payment, 'Payment Method', 'Dollar Account')
  await payment.getByRole('button', { name: 'Make Payment' }).click()
  await expect(page.getByText('Payment Successful')).toBeVisible()
  await open()
  await expect(payment).toContainText(/Paid before\s*\$ -12.5/)
  // Should a payment be taken for one that it isn't, the words show it.
  await expect(payment.getByRole('row', { name: /Today.*GRV \d+.*taken off.*\$ 12\.5/ })).toBeVisible()
  // Compared loosely because the subtraction may leave a tiny binary remainder; 100 owed would now
  // propose 87.5.
  expect(Number(await amount.inputValue())).toBeCloseTo(owed - 12.5)
})

test('an amount counts from its first digit, typed ahead of its field, and one above the debt is asked about', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await demo.behave({ path: /creditor\/.*\/payments/, delay: 1500 })
  const payment = await openPayment(page)
  // Typed while the window is still loading. The digits have to wait for the field, and the Enter
  // behind them must not send anything, which the empty list of payments below confirms.
  await type(page, '99999\n')
  await expect(payment.getByLabel('Payment Amount')).toHaveValue('99999')
  await choose(payment, 'Payment Method', 'Dollar Account')
  await press(payment, 'Make Payment')
  const question = dialog(page, 'Pay more than is owed?')
  // The excess depends on the debt, so just its leading 9 is fixed: a debt of 500 would read $
  // 99,499.
  await expect(question).toContainText(/\$ 99,999 is \$ 9[\d,.]+ more than is still to be paid/)
  await press(question, 'Cancel')
  expect(await demo.received('makeGRVPayment')).toEqual([])
  await typeOver(payment.getByLabel('Payment Amount'), '99.99')
  await press(payment, 'Make Payment')
  // Polled, as the request may arrive after the press returns. A single entry shows that the
  // cancelled 99,999 was not sent along with it.
  await expect.poll(() => demo.received('makeGRVPayment')).toMatchObject([{ body: { InclAmount: 99.99 } }])
})

test('an amount keeps the digit that is typed just as its field comes', async ({ page, signIn, demo }) => {
  await signIn()
  await demo.behave({ path: /creditor\/.*\/payments/, delay: 1500 })
  const payment = await openPayment(page)
  await type(page, '12')
  // Time stands still, so the last digit is still held back as what may be a scanner's when the field comes.
  await page.clock.install()
  // The clock can't be paused in its own past, so the moment chosen lies a second ahead.
  await page.clock.pauseAt(Date.now() + 1000)
  await page.keyboard.press('5')
  // The 5 must join the 12 typed during loading: neither 12 nor 5 alone will do.
  await expect(payment.getByLabel('Payment Amount')).toHaveValue('125')
})
