/*
 * Goes through the cash book in a browser: accounts and moves between them, the closing of a safe
 * against a count, and journals entered by hand. The tests compare the figures on the screen with
 * each other and with the requests that demo has recorded. Trouble is made in two ways:
 * demo.behave sets the reply, status, delay or break of a service, while page.route can let a
 * request reach the service and drop only its answer. In the second case the money is booked and
 * the page doesn't know, which is what the questions about repeated entries are tested with.
 */
import { readFile } from 'node:fs/promises'
import { lightFormat } from 'date-fns'
import { addJournalLine, confirm, fillMove, loseAnswer, openMove } from '../areaSteps/cashBook.ts'
import { settled } from '../soundness.ts'
import {
  button,
  choose,
  dialog,
  field,
  figureIn,
  fromMenu,
  press,
  refused,
  row,
  rows,
  told,
  type,
  typeInto,
  typeOver,
  deletedMeanwhile,
} from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * Takes two steps: View in the account's row, then the option. The name must fit a single row,
 * because a click on a locator that matches several fails.
 */
async function chooseOption(page: Page, account: string, option: string) {
  await rows(page, account).getByRole('button', { name: 'View' }).click()
  await confirm(page, option).click()
}

test('a new safe is filled, pays with a fee and is closed: balances and trail agree', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/safe-search')
  await button(page, 'Create Safe Account').click()
  await field(page, 'Safe Name').fill('Main Safe')
  await choose(page, 'Account Type', 'Cash Safe')
  await choose(page, 'Currency', 'Kwacha')
  await confirm(page, 'Submit').click()
  await refused(page, 'Failed to Create Safe: There is an account called Main Safe already')
  // The refused form stays open with its type and currency, so only the name is typed anew.
  await field(page, 'Safe Name').fill('Kiosk & Bar')
  await confirm(page, 'Submit').click()
  await told(page, 'Done')
  // The last request is the one that counts, as the refused name may have been sent as well.
  expect((await demo.received('chartOfAccounts', 'POST')).at(-1)!.body).toMatchObject({ user: 'Chanda' })
  await expect(rows(page, 'Kiosk & Bar')).toContainText('K 0')

  // A fee that was switched off again is not charged.
  await fillMove(page, 'Main Safe', 'Kiosk & Bar', '1000')
  await page.getByLabel('Include Transfer Fee').check()
  await typeOver(field(page, 'Fee Amount'), '99')
  await page.getByLabel('Include Transfer Fee').uncheck()
  await confirm(page, 'Submit').click()
  await told(page, 'Movement Successful')
  await expect(rows(page, 'Kiosk & Bar')).toContainText('K 1,000')

  await fillMove(page, 'Kiosk & Bar', 'Bank Account', '3000')
  await confirm(page, 'Submit').click()
  // The account holds the 1,000 moved in above, so 3,000 is asked about before anything is sent.
  // Cancel leads back to the form, where only the amount is corrected.
  await expect(dialog(page, 'Move more than there is?')).toContainText('Kiosk & Bar holds K 1,000, and K 3,000 would')
  await press(dialog(page), 'Cancel')
  await typeOver(field(page, 'Transfer Amount'), '300')
  await page.getByLabel('Include Transfer Fee').check()
  await typeOver(field(page, 'Fee Amount'), '12.5')
  await confirm(page, 'Submit').click()
  // The fee is paid by the account that the money leaves, on top of the amount: 1,000 - 300 - 12.5
  // = 687.5.
  await expect(rows(page, 'Kiosk & Bar')).toContainText('K 687.5')
  // Just two moves were sent: the cancelled 3,000 is missing, and the 99 that had been typed as a
  // fee went out as 0.
  expect((await demo.received('moveMoneyBetweenAccounts')).map(({ body }) => body)).toMatchObject([
    { amount: '1000', transactionFee: 0 },
    { amount: '300', transactionFee: 12.5, user: 'Chanda' },
  ])

  await chooseOption(page, 'Kiosk & Bar', 'Delete')
  await confirm(page, 'Yes, delete it!').click()
  await refused(page, 'still holds money')
  await confirm(page, 'Cancel').click()

  await chooseOption(page, 'Kiosk & Bar', 'View Details')
  // The fee counts as money out: 300 + 12.5 = 312.5.
  await expect(page.getByText('Whatever the period: K 1,000 in, K 312.5 out')).toBeVisible()
  await button(page, /^Money OUT \(K 312\.5\), /).click()
  await expect(rows(page, 'Fee: Change')).toBeVisible()
  await button(page, 'Safe Close / Finalize').click()
  await button(page, 'Close Safe / Finalize').click()
  // A slip shows before it is booked as money lost.
  await type(page, '68,00')
  // The comma is read as a decimal sign, so 68,00 is 68 and not 6,800: 687.5 - 68 = 619.5 are
  // missing.
  await expect(page.getByText('K 619.5 less than expected')).toBeVisible()
  await page.keyboard.press('Enter')
  await expect(dialog(page, 'Is this what was counted?')).toContainText('K 68 is K 619.5 less than expected')
  await press(dialog(page), 'Cancel')
  // With everything selected, the next keys replace the old count instead of being added to it.
  await field(page, 'Actual Balance').press('ControlOrMeta+A')
  await type(page, '680')
  // 687.5 - 680 = 7.5. So small a difference is booked on Enter without a question, and the
  // counted 680 becomes the balance.
  await expect(page.getByText('K 7.5 less than expected')).toBeVisible()
  await page.keyboard.press('Enter')
  await expect(page.getByText('Balance : K 680')).toBeVisible()
  await expect(rows(page)).toHaveCount(0)
  await expect(page.getByText('No transactions in this period that are not closed yet.').last()).toBeVisible()
  await expect(button(page, /^Money OUT \(K 0\), .*, not closed yet$/)).toBeVisible()
  // Closed entries come back with View All, the shortfall among them: 312.5 + 7.5 = 320 went out.
  await page.getByLabel('View All').check()
  await expect(button(page, /^Money OUT \(K 320\), .*\d$/)).toBeVisible()
  await expect(rows(page, 'Close of Kiosk & Bar')).toContainText(/Closed.*K 7.5/)

  // The same fee is now followed from the expense side, where its trail has to lead back to the
  // safe that paid it.
  await page.goto('/viewExpensecategories')
  await rows(page, 'Bank Charges').getByRole('button', { name: 'View' }).click()
  await rows(page, 'Fee: Change').getByRole('button', { name: 'View trail' }).click()
  await expect(page.getByText('Kiosk & Bar K 12.5')).toBeVisible()

  // Two entries of one journal. Their groupID is a number here and the text '7' in the reply about
  // the parties, and the page has to bring the two together. The journal may be named only once
  // when the trail of one entry is opened.
  const entry = { date: '2026-03-02 08:00:00', amount: 5, closed: '0', user: 'Chanda', groupID: 7 }
  await demo.behave({
    path: 'getSafeTransactions',
    reply: [
      { ...entry, reason: 'Soap' },
      { ...entry, reason: 'Tea' },
    ],
  })
  await demo.behave({ path: 'getTransactionParties', reply: [{ groupID: '7', sentFrom: [], receivedTo: [] }] })
  await button(page, 'Refresh').click()
  await rows(page, 'Tea').first().getByRole('button', { name: 'View trail' }).click()
  await expect(page.getByText('Journal #7')).toHaveCount(1)
})

test('a move that got no answer shows in the balances once its dialog is left, which keeps the entries', async ({
  page,
  signIn,
}) => {
  await signIn()
  await openMove(page)
  // Reads the figure from the row each time it is called, so that expect.poll can watch it change.
  // The dot in the pattern stops at the end of the line, which keeps later lines of the row out of
  // the figure.
  const balance = async () => figureIn(/K .*/.exec(await rows(page, 'Petty Cash').innerText())![0])
  const before = await balance()
  // The request reaches the service and is booked there; only the answer is dropped. Aborting
  // without the fetch would test a move that never happened.
  await page.route(/moveMoneyBetweenAccounts/, async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  await confirm(page, 'Submit').click()
  await refused(page, 'may have been saved')
  await confirm(page, 'Close').click()
  // The list is loaded again once the dialog is left, so the balance is polled for until the 250
  // are in it.
  await expect.poll(balance).toBe(before + 250)
  await button(page, 'Move Money Between Accounts').click()
  await expect(field(page, 'Transfer Amount')).toHaveValue('250')
})

// The question must come whether the form kept its state all along or was built anew in between.
for (const { stays, doing } of [
  { stays: true, doing: 'is left open' },
  { stays: false, doing: 'is opened anew' },
])
  test(`a move whose answer was lost in a break of the line is named once it is back, though its form ${doing} meanwhile`, async ({
    page,
    signIn,
    demo,
  }) => {
    await signIn()
    await openMove(page)
    const balance = async () => figureIn(/K .*/.exec(await rows(page, 'Petty Cash').innerText())![0])
    const before = await balance()
    // From the first move on the whole line is down, not just this one answer. The inner route is
    // set before the answer is dropped, so that whatever the page asks next to find out about the
    // move fails, too.
    await page.route(/moveMoneyBetweenAccounts/, async (route) => {
      await route.fetch()
      await page.route(/\/demo\//, (other) => other.abort('connectionreset'))
      await route.abort('connectionreset')
    })
    await confirm(page, 'Submit').click()
    await refused(page, 'may have been saved')
    if (!stays) {
      await confirm(page, 'Close').click()
      await button(page, 'Move Money Between Accounts').click()
      await settled(page)
    }
    // The service has booked the 250 already, but the page couldn't hear of it and must still show
    // the old balance. Taking the routes away brings the line back.
    expect(await balance()).toBe(before)
    await page.unrouteAll()

    // The same move is sent once more. The page can now see that the first one arrived, so it
    // asks, and the balance grows by 250 once and not twice.
    await confirm(page, 'Submit').click()
    await expect(dialog(page, 'Moved before?')).toContainText('K 250 came into Petty Cash already')
    await expect.poll(balance).toBe(before + 250)
    await press(dialog(page, 'Moved before?'), "Don't Send")
    // Nor is anybody asked about the next one.
    await typeOver(field(page, 'Transfer Amount'), '300')
    await confirm(page, 'Submit').click()
    // Another amount is another move and goes through unasked: 250 + 300 = 550.
    await expect.poll(balance).toBe(before + 550)
    // The two are the first move and the 300; the repeated one was held back by the question.
    expect(await demo.received('moveMoneyBetweenAccounts')).toHaveLength(2)
  })

test('the same move entered twice is asked about', async ({ page, signIn, demo }) => {
  await signIn()
  await openMove(page)
  await confirm(page, 'Submit').click()
  // The closed dialog shows that the first move is through. Only then can the second be recognized
  // as its double.
  await expect(dialog(page)).toHaveCount(0)
  await fillMove(page, 'Main Safe', 'Petty Cash', '250')
  await confirm(page, 'Submit').click()
  await expect(dialog(page, 'Moved before?')).toContainText(
    'K 250 came into Petty Cash already: "Change for the kiosk"',
  )
  await button(dialog(page, 'Moved before?'), "Don't Send").click()
  // Don't Send has to keep the second move from the service altogether.
  expect(await demo.received('moveMoneyBetweenAccounts')).toHaveLength(1)
})

test('a move from an account to itself is asked about', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/safe-search')
  await fillMove(page, 'Main Safe', 'Main Safe', '250')
  await confirm(page, 'Submit').click()
  // Cancel returns to the form with its entries, so that another target is all it takes to send
  // the move.
  await button(dialog(page, 'From and to the same account?'), 'Cancel').click()
  await choose(dialog(page), 'To Account', 'Petty Cash')
  await confirm(page, 'Submit').click()
  await expect(dialog(page)).toHaveCount(0)
  expect(await demo.received('moveMoneyBetweenAccounts')).toHaveLength(1)
})

test('a move between dollar accounts says that its amount is in kwacha, and how many dollars go', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/safe-search')
  // The 200 are kwacha even between two dollar accounts. At the rate of 26.4 that the currency
  // list shows, 200 / 26.4 is about 7.58 dollars.
  await fillMove(page, 'Dollar Account', 'Dollar Safe', '200')
  await expect(dialog(page)).toContainText('Dollar Account is not an account in K, but the amount is.')
  await expect(dialog(page)).toContainText(/= \$ 7\.\d+ at today's rate/)
})

test('a cheque account is not changed unasked; a dollar account shows dollars; a dead service says so', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/safe-search?kind=CHEQUE')
  await chooseOption(page, 'Cheques Received', 'Update')
  // The change can't be undone, so the form wants a Yes first. After saving, the screen stands on
  // the Cash Book tab, although its address had asked for cheques.
  await expect(page.getByText("It can't be made a cheque account again")).toBeVisible()
  await button(page, 'Yes').click()
  await confirm(page, 'Submit').click()
  await expect(page.getByRole('tab', { name: 'Cash Book', selected: true })).toBeVisible()
  await expect(rows(page, 'Main Safe')).toBeVisible()

  await page.getByRole('tab', { name: 'Bank Accounts' }).click()
  await expect(rows(page, 'Main Safe')).toHaveCount(0)
  // The menu leads to the screen that is open already. It must still go back to its first tab and
  // that tab's rows, and not stay with the bank accounts.
  await fromMenu(page, 'Cash and Accounts')
  await expect(page.getByRole('tab', { name: 'Cash Book', selected: true })).toBeVisible()
  await expect(rows(page, 'Main Safe')).toBeVisible()
  await expect(rows(page, 'Dollar Account')).toHaveCount(0)

  await page.getByRole('tab', { name: 'Bank Accounts' }).click()
  // The balance as the list shows it is kept, sign, separators and all, to be found again in the
  // details and in the closing dialog.
  const [dollars] = /\$ -?[\d,.]+/.exec(await rows(page, 'Dollar Account').innerText())!
  // Only the first request for the details fails, so that Retry gets the real account. Until then
  // the safe can't be closed, as there is no balance to count against.
  await demo.behave({ path: 'getSafeDetails', status: 503, times: 1 })
  // Movements come in the base currency, too.
  await demo.behave({ path: 'getSafeTransactions', reply: [{ reason: 'Deposit', amount: 264, closed: '0' }] })
  await chooseOption(page, 'Dollar Account', 'View Details')
  await expect(button(page, 'Retry')).toBeVisible()
  await expect(button(page, 'Safe Close / Finalize')).toHaveCount(0)
  await button(page, 'Retry').click()
  await expect(page.getByText(`Balance : ${dollars}`)).toBeVisible()
  await button(page, /^Money IN/).click()
  // 264 / 26.4 = 10: the booked amount comes first and its worth in dollars second.
  await expect(rows(page, 'Deposit')).toContainText(/K 264\s*\$ 10$/)
  await expect(page.getByRole('columnheader', { name: 'At today’s rate' })).toBeVisible()
  const exported = page.waitForEvent('download')
  await button(page, 'Export').first().click()
  // The file holds bare numbers, without currency signs. The pattern has no m flag, so its end is
  // the end of the file: neither a total nor a line break may follow the last entry.
  expect(await readFile(await (await exported).path(), 'utf8')).toMatch(
    /Amount,At today’s rate \(\$\)\r\nDeposit,.*,264,10$/,
  )

  // The service takes the count in the base currency.
  await button(page, 'Safe Close / Finalize').click()
  await button(page, 'Close Safe / Finalize').click()
  await expect(field(page, 'Actual Balance (K)')).toBeVisible()
  await expect(page.getByRole('dialog')).toContainText(/Expected Balance\s*K /)
  // The count is made in kwacha, so the alert ties it to the dollar balance that the list had
  // shown.
  await expect(page.getByRole('alert')).toContainText(`is worth ${dollars}`)
})

test("last month's money never passes for today's, when the line breaks as the period changes", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/view-safe?chartID=1001')
  await button(page, 'Last Month').click()
  await expect(button(page, /^Money IN \(K /)).toBeVisible()
  // The store's name is part of the path of its services, so this one setting breaks them
  // together.
  await demo.behave({ path: 'mulonga_cairo', breaks: true })
  await button(page, 'Today').click()
  // The button stays but bears no amount: last month's figure under the heading of today would be
  // a wrong one.
  await expect(button(page, 'Money IN')).toBeVisible()
  // A new setting for the same path ends the break, so the amount can come back.
  await demo.behave({ path: 'mulonga_cairo', delay: 1 })
  await button(page, 'Today').click()
  await expect(button(page, /^Money IN \(K /)).toBeVisible()
})

test("the safes' total never passes for that of the bank accounts, when the line breaks", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/safe-search')
  const total = page.getByRole('main').getByText('TOTAL:')
  await expect(total).toHaveText(/TOTAL: K [\d,]+/)
  await demo.behave({ path: 'getSafeByType', breaks: true })
  await page.getByRole('tab', { name: 'Bank Accounts' }).click()
  await expect(button(page, 'Retry')).toBeVisible()
  // The tab has changed, but its accounts didn't come. A dash has to take the place of the total,
  // or the sum of the safes would stand above the bank accounts.
  await expect(total).toHaveText('TOTAL: –')
  await demo.behave({ path: 'getSafeByType', delay: 1 })
  await button(page, 'Retry').click()
  await expect(rows(page, 'Dollar Account')).toBeVisible()
  await expect(total).toHaveText(/TOTAL: K [\d,]+/)
})

test('a safe is closed against what the tills have paid in by then', async ({ page, context, signIn, demo }) => {
  await signIn()
  await page.goto('/view-safe?chartID=1002')
  await expect(page.getByText(/^Balance :/)).toBeVisible()
  // This page keeps showing the balance from before the move that is made next on another page.
  const before = figureIn(await page.getByText(/^Balance :/).innerText())
  // A page of the same context shares its sign-in, so the till needs none of its own.
  const till = await context.newPage()
  await till.goto('/safe-search')
  await fillMove(till, 'Main Safe', 'Petty Cash', '5010')
  await confirm(till, 'Submit').click()
  await told(till, 'Movement Successful')

  await button(page, 'Safe Close / Finalize').click()
  // The rights come late, and the count is typed at once.
  await demo.behave({ path: 'mulonga_cairo', method: 'GET', delay: 600, times: 3 })
  await button(page, 'Close Safe / Finalize').click()
  // The letter of a shortcut is no typing and mustn't get into the count, although keys are caught
  // before the dialog is ready.
  await page.keyboard.press('Control+c')
  // Rounding to two places takes off what floating point adds, and Number drops zeros at the end:
  // 6244.50 becomes 6244.5. The text must equal the amount that is sent.
  const amount = String(Number((before + 5010).toFixed(2)))
  await type(page, amount)
  // The dialog expects the 5,010 from the till as well, though the page behind it was loaded
  // before they came.
  await expect(page.getByText('As expected')).toBeVisible()
  await page.keyboard.press('Enter')
  await told(page, 'Success')
  expect((await demo.received('closeSafe'))[0]!.body).toMatchObject({ amount })

  await button(page, 'Safe Close / Finalize').click()
  await button(page, 'Close Safe / Finalize').click()
  // A count that was booked is used up. Were it kept, the next close would begin with an old
  // figure.
  await expect(field(page, 'Actual Balance')).toHaveValue('')

  // The next count waits while last month is looked up.
  await type(page, '5010')
  await press(dialog(page), 'Close')
  // The look-up fails once, which puts Retry in place of the account. The begun count has to
  // outlive the failure, the new period and the closed dialog.
  await demo.behave({ path: 'getSafeDetails', status: 500, times: 1 })
  await button(page, 'Last Month').click()
  await button(page, 'Retry').click()
  await button(page, 'Safe Close / Finalize').click()
  await button(page, 'Close Safe / Finalize').click()
  await expect(field(page, 'Actual Balance')).toHaveValue('5010')
})

test('a dollar account is closed at a rate that was changed on another device', async ({ page, signIn, demo }) => {
  const kwacha = { id: 1, Name: 'Kwacha', Symbol: 'K', Rate: 1, Base: true }
  // Keeps the account worth 100 dollars at any rate, because the balance is given in kwacha: 2,600
  // at 26, 3,000 at 30 and 3,100 at 31. Currencies and details are changed together, so that they
  // never contradict each other for longer than it takes to set both.
  async function setRate(Rate: number) {
    const dollars = { id: 2, Name: 'US Dollar', Symbol: '$', Rate, Base: false }
    await demo.behave({ path: /currency\/\w+\/getAll/, reply: [kwacha, dollars] })
    const account = { chartName: 'Dollar Account', balance: 100 * Rate, moneyIN: 100, moneyOUT: 0, symbol: '$' }
    await demo.behave({ path: 'getSafeDetails', reply: account })
  }
  await signIn()
  await setRate(26)
  await page.goto('/view-safe?chartID=1103')
  await expect(page.getByText('Balance : $ 100')).toBeVisible()
  // The page has loaded the rate of 26 and isn't told of the new one; opening the dialog has to
  // fetch it.
  await setRate(30)
  await button(page, 'Safe Close / Finalize').click()
  await button(page, 'Close Safe / Finalize').click()
  await expect(page.getByRole('alert')).toContainText('at a rate of 30. The expected balance is worth $ 100')
  // Dollars were typed where kwacha are asked for, and the line break sends them like Enter.
  // Against 3,000 that is 2,900 too little, so the page asks first.
  await type(page, '100\n')
  await expect(dialog(page, 'Is this what was counted?')).toContainText('K 100 is K 2,900 less than expected')
  await press(dialog(page), 'Cancel')
  await typeOver(field(page, 'Actual Balance (K)'), '3000')
  await expect(page.getByText('= $ 100. As expected')).toBeVisible()

  // The rate changes once more while the dialog is open and says that 3,000 is as expected. Enter
  // must compare with fresh figures, find 3,100 and send nothing, or 100 kwacha would be booked as
  // lost.
  await setRate(31)
  await page.keyboard.press('Enter')
  await refused(page, 'Money has moved, or the rate has changed: K 3,100 are expected now.')
  expect(await demo.received('closeSafe')).toEqual([])
})

test("yesterday's money never passes for today's on a laptop that is opened in the morning", async ({
  page,
  signIn,
  demo,
  context,
}) => {
  // Installed before the sign-in, so that the page lives on this clock and can be moved on by a
  // day.
  await page.clock.install()
  await signIn()
  await page.goto('/view-safe?chartID=1001')
  await button(page, 'Today').click()
  await settled(page)
  const moneyIn = button(page, /^Money IN \(K /)
  // The whole text of the button is kept, to tell the old figure from the new one.
  const yesterdays = (await moneyIn.textContent())!
  // The network isn't there yet: it is still yesterday's screen.
  await context.setOffline(true)
  await page.clock.fastForward('24:00:00')
  await expect(moneyIn).toHaveText(yesterdays)
  // It is there, but a service doesn't answer.
  await demo.behave({ path: 'mulonga_cairo', breaks: true })
  // Nobody clicks here: the return of the network alone has to make the page look again. As the
  // services fail, yesterday's amount goes and none takes its place.
  await context.setOffline(false)
  await expect(moneyIn).toBeHidden()
  await expect(button(page, 'Money IN')).toBeVisible()
  await demo.behave({ path: 'mulonga_cairo', delay: 1 })
  await button(page, 'Today').click()
  await expect(moneyIn).toBeVisible()
  await expect(moneyIn).not.toHaveText(yesterdays)
})

test('an account is edited as it is now, however old the list', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/safe-search')
  await expect(rows(page, 'Petty Cash')).toBeVisible()
  // The list's own request gives the address of the service, and everything from chartOfAccounts
  // on is replaced to get the one for updates.
  const [list] = await demo.received('getSafeByType')
  const renamed = list!.path.replace(/chartOfAccounts.*/, 'safeFunctions/mulonga_cairo/updateSafe?chartID=1002')
  // Sent past the page, as from another device, so the list still says Petty Cash while the
  // service has the new name. The form must show what the service has.
  await page.request.put(renamed, { data: { safeName: 'Kitchen Cash', type: 'Cash Safe', currency: 'Kwacha' } })
  await chooseOption(page, 'Petty Cash', 'Update')
  await expect(field(page, 'Safe Name')).toHaveValue('Kitchen Cash')
})

test('0.10 and 0.20 are posted against 0.30, and no line is lost unasked', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/create-manual-ledger-entry')
  await addJournalLine(page, 'Expense', 'Rent', '0.10')
  await addJournalLine(page, 'Expense', 'Electricity', '5')
  await addJournalLine(page, 'Expense', 'Cleaning', '0.20')
  await addJournalLine(page, 'Asset', 'Main Safe', '0.30', 'Credit')
  // 0.10 + 5 + 0.20 - 0.30 = 5. The entries can't be processed until both sides agree, so the
  // button isn't there.
  await expect(page.getByText('Balance : K 5')).toBeVisible()
  await expect(button(page, 'Process Entries')).toHaveCount(0)
  // Without the 5, 0.1 + 0.2 stands against 0.3. In floating point that sum is
  // 0.30000000000000004, and the button appears only if such a remainder counts as nothing.
  await rows(page, 'Electricity').getByRole('button', { name: 'Delete' }).click()
  await button(page, 'Process Entries').click()
  await told(page, 'Please specify the reason for the entry')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await button(page, 'Stay').click()
  // The lines must outlive a reload and be offered again.
  await page.reload()
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  await expect(page.getByText('Balance : K 0')).toBeVisible()
  // The page was left open overnight, with an entry that was begun and not added.
  const tomorrow = new Date(Date.now() + 86_400_000)
  await page.clock.setFixedTime(tomorrow)
  // The tab was never hidden, so the event that comes with a return to it is sent by hand. The
  // entry is then dated with the new day, as the posted dateTime shows.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await field(page, 'Reason').fill('Rounding')
  await typeOver(field(page, 'Amount'), '70')
  await button(page, 'Process Entries').click()
  // The 70 were typed but never added as a line. No goes back with them still in the field, while
  // an amount of 0 counts as nothing begun and is not asked about.
  await button(page, 'No').click()
  await expect(field(page, 'Amount')).toHaveValue('70')
  await typeOver(field(page, 'Amount'), '0')
  await button(page, 'Process Entries').click()
  await expect(page).toHaveURL('/finance-select')
  const [posted] = await demo.received('manualEntry')
  // The indexes run from 0 to 2 without a gap where the deleted line had been, and the time is
  // that of posting, not of the first entry.
  expect(posted?.body).toMatchObject({
    dateTime: lightFormat(tomorrow, "yyyy-MM-dd'T'HH:mm"),
    enties: [{ index: 0 }, { index: 1, value: 0.2 }, { index: 2, debit: false }],
  })
})

/**
 * Fills in a journal that balances, 150 on each side, and leaves the sending to the caller, as
 * each test interrupts it in its own way.
 */
async function enterWages(page: Page) {
  await page.goto('/create-manual-ledger-entry')
  await field(page, 'Reason').fill('Wages paid in cash')
  await addJournalLine(page, 'Expense', 'Wages', '150')
  await addJournalLine(page, 'Asset', 'Main Safe', '150', 'Credit')
}

test('a journal whose answer was lost is asked about when it is gone on with the next morning', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await enterWages(page)
  await loseAnswer(page, '**/manualEntry', () => button(page, 'Process Entries').click())

  // The date is another one when the journal is sent again. It must still be recognized as the one
  // that was booked the day before.
  await page.clock.setFixedTime(new Date(Date.now() + 86_400_000))
  await page.reload()
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  await button(page, 'Process Entries').click()
  await press(dialog(page, 'Booked before?'), "Don't Send")
  expect(await demo.received('manualEntry')).toHaveLength(1)
})

test('a journal that was booked is not offered again, though its page was dropped before the next screen came', async ({
  page,
  context,
  signIn,
}) => {
  await signIn()
  await enterWages(page)
  // The handler neither answers nor passes anything on, so scripts for the next screen hang. The
  // journal is booked while the page can't move on, and it is closed in that state.
  await page.route('**/assets/*.js', () => {})
  await button(page, 'Process Entries').click()
  await told(page, 'Entries processed successfully')
  await page.close()

  // The new page shares the context's storage, so it would find a draft that had been left behind.
  const next = await context.newPage()
  await next.goto('/create-manual-ledger-entry')
  // An absent dialog passes at once, even on a page that is still loading. The check means
  // something only after the page has come to rest.
  await settled(next)
  await expect(dialog(next, 'Go on with these changes?')).toBeHidden()
})

// The pairs put an asset on the credit side, on the debit side and on both, the last in dollars,
// so that recognizing a double depends on neither side nor currency.
for (const { debit, credit, currency = 'Kwacha' } of [
  { debit: ['Expense', 'Rent'], credit: ['Asset', 'Main Safe'] },
  { debit: ['Asset', 'Petty Cash'], credit: ['Expense', 'Cleaning'] },
  { debit: ['Asset', 'Dollar Safe'], credit: ['Asset', 'Dollar Account'], currency: 'US Dollar' },
])
  test(`the same journal entered twice is asked about: ${debit[1]} and ${credit[1]}`, async ({
    page,
    signIn,
    demo,
  }) => {
    await signIn()
    // The second has another reason, and is another journal.
    for (const reason of ['Float of till 1', 'Float of till 2', 'Float of till 1']) {
      // Waits until the journal before has been booked and its page left; going on earlier could
      // cut off its request.
      await expect(page).not.toHaveURL('/create-manual-ledger-entry')
      await page.goto('/create-manual-ledger-entry')
      await choose(page, 'Currency', currency)
      await addJournalLine(page, debit[0]!, debit[1]!, '38.5')
      await addJournalLine(page, credit[0]!, credit[1]!, '38.5', 'Credit')
      await field(page, 'Reason').fill(reason)
      await button(page, 'Process Entries').click()
    }
    // The third journal equals the first, not the one just before it, so a look at the latest
    // entry alone wouldn't find it.
    await expect(dialog(page, 'Booked before?')).toContainText('"Float of till 1"')
    expect(await demo.received('manualEntry')).toHaveLength(2)
  })

test('a journal asks before it takes more out of a safe than there is', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/create-manual-ledger-entry')
  await addJournalLine(page, 'Asset', 'Bank Account', '1000000')
  await addJournalLine(page, 'Asset', 'Main Safe', '1000000', 'Credit')
  await field(page, 'Reason').fill('Takings to the bank')
  await button(page, 'Process Entries').click()
  // Only the credit side is checked against what is there: the million leaves Main Safe.
  await expect(dialog(page, 'Move more than there is?')).toContainText('K 1,000,000 would leave it')
  await button(page, 'Cancel').click()
  // Nor does anybody book who was deleted meanwhile.
  await deletedMeanwhile(page, demo)
  await button(page, 'Process Entries').click()
  // Move answers the question about the balance, but the employee has to be checked after that,
  // before anything is sent.
  await button(dialog(page, 'Move more than there is?'), 'Move').click()
  await expect(page.getByText('Chanda was deleted from the employees')).toBeVisible()
  expect(await demo.received('manualEntry')).toHaveLength(0)
})

test("a journal's line loses its account with the currency, which stands once there are lines", async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/create-manual-ledger-entry')
  // The name must match exactly, or fields that merely contain the word would match as well.
  const account = page.getByRole('combobox', { name: 'Account', exact: true })
  await choose(page, 'Chart Type', 'Asset')
  await choose(page, 'Account', 'Main Safe')
  await expect(account).toHaveValue('Main Safe')
  await choose(page, 'Currency', 'US Dollar')
  // Main Safe isn't kept in dollars, so the choice is emptied. Add Entry then has no account and
  // adds no line.
  await expect(account).toHaveValue('')
  await button(page, 'Add Entry').click()
  await expect(page.getByText('No entries added')).toBeVisible()
  await addJournalLine(page, 'Asset', 'Dollar Safe', '100')
  await expect(rows(page, 'Dollar Safe')).toContainText('$ 100')
  // The first line fixes the currency. The field explains this and opens no list, since a change
  // would give the amounts below another meaning.
  await page.getByRole('combobox', { name: 'Currency' }).click()
  await expect(page.getByText('The entries below are in this currency.')).toBeVisible()
  await expect(page.getByRole('listbox')).toHaveCount(0)

  await addJournalLine(page, 'Asset', 'Dollar Account', '100', 'Credit')
  await typeInto(page, 'Reason', 'Notes for the safe')
  await button(page, 'Process Entries').click()
  await expect(page).toHaveURL('/finance-select')
  await page.goto('/safe-search')
  // The 100 were entered in dollars and arrive as 100 dollars, not as kwacha to be converted.
  await expect(rows(page, 'Dollar Safe')).toContainText('$ 100')
})

test('every amount names the currency that is booked, whatever the account is kept in', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/safe-search')
  await fillMove(page, 'Dollar Account', 'Main Safe', '100')
  // The sign stands inside the field's frame, beside the input, so the frame is looked for by the
  // label it contains.
  const amount = page.getByRole('dialog').locator('.v-text-field').filter({ hasText: 'Transfer Amount' })
  await expect(amount.getByText('K', { exact: true })).toBeVisible()

  // The balance and the entries of an account come in the base currency, its totals in its own.
  const details = { chartName: 'Hosting', balance: 2640, moneyIN: 100, moneyOUT: 0, symbol: '$' }
  const entry = { date: '2026-03-02 08:00:00', reason: 'Server', amount: 264, closed: '0', user: 'Chanda' }
  await demo.behave({ path: 'getSafeDetails', reply: details })
  // The spread keeps the two entries alike but for reason and amount, which add up to 264 + 36 =
  // 300.
  await demo.behave({ path: 'getSafeTransactions', reply: [entry, { ...entry, reason: 'Domain', amount: 36 }] })
  await page.goto('/expense-category/details?chartID=5001')
  // The balance is in K and the money paid in dollars, side by side. Each figure must bear its own
  // sign, though the reply carries just the one symbol.
  await expect(page.getByText(/^Balance\s*K 2,640/)).toBeVisible()
  await expect(page.getByText(/^Money paid\s*\$ 100\s*Whatever the period/)).toBeVisible()
  await expect(rows(page, 'Server').first()).toContainText('K 264')
  await expect(row(page, 'Total').first()).toContainText('K 300')
})
