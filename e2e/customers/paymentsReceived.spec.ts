/*
 * Drives the payment screens in a browser against a demo backend and checks both what the page
 * shows and which requests arrived. Tests arrange replies, failures or delays with demo.behave
 * before the step that triggers the request, act through the shared step helpers, then read
 * demo.received to prove what was sent or that nothing was. Most captures go through fillCapture,
 * whose description "October" comes back in the duplicate warnings. Customer 1001 is kept in rand
 * at a rate of 1.45 and customer 1002 in kwacha, so amounts for the first are checked across the
 * conversion.
 */
import type { Locator } from '@playwright/test'
import { addDays } from 'date-fns'
import { toDateText } from '../../src/core/values/dates.ts'
import { settled } from '../soundness.ts'
import { choose, clearNotices, deletedMeanwhile, dialog, notices, press, told, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The tests on petty cash, payment links and cash-outs sign in with this employee, for whom the
 * payment screen shows four tabs. A plain signIn gives Chanda, who gets the Capture Payment tab
 * alone.
 */
const natasha = { employee: '106' }
/**
 * Finds the text in the Customer region that starts with "R ", so it suits rand accounts and would
 * wait in vain on one shown as "K 0". Stripping R, blanks and commas turns "R 1,250.50" into
 * 1250.5.
 */
const balance = async (page: Page) =>
  Number((await page.getByRole('region', { name: 'Customer' }).getByText(/^R /).innerText()).replace(/[R ,]/g, ''))

/**
 * Fills in what a payment needs besides its customer and date, and doesn't send it. The
 * description is fixed because later assertions look for the words booked as "October".
 */
async function fillCapture(page: Page, amount: string) {
  await typeOver(page.getByLabel('Payment Amount'), amount)
  await choose(page, 'Payment Method / Account', 'Main Safe')
  await page.getByLabel('Payment Description').fill('October')
}

test('kwacha are captured from the profile of a rand account, back-dated and printed', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/debtor-update?id=1001')
  await expect(page.getByText('Petty Cash not linked')).toBeVisible()
  await press(page, 'Make Payment')
  await expect(page.getByText('This account is kept in Rand')).toBeVisible()
  await expect(page.getByRole('tab')).toHaveText(['Capture Payment'])
  await expect(page.getByLabel('Payment Amount')).toBeFocused()
  // Read before anything is sent, as the check after the payment is relative to it.
  const before = await balance(page)

  // With an amount of 0 and no account chosen, one press has to bring up both messages. That this
  // attempt sent nothing follows from the request list at the end, which holds a single payment.
  await typeOver(page.getByLabel('Payment Amount'), '0')
  await press(page, 'Process Payment')
  await expect(page.getByText('Payment amount is required and must be greater than 0')).toBeVisible()
  await expect(page.getByText('Payment method/account is required')).toBeVisible()

  await fillCapture(page, '145')
  await page.getByLabel('Payment Date').fill('2024-05-02')
  await press(page, 'Process Payment')
  // The wait is started before the press and awaited after it, since a popup that opens during the
  // click would otherwise be missed.
  const receipt = page.waitForEvent('popup')
  await press(page, 'Yes, print it')
  await expect((await receipt).getByText('Chilenje Guest House')).toBeVisible()
  await told(page, 'Payment Successful')
  // 145 kwacha at 1.45 are 100 rand, so the balance falls by 100 and not by 145. It is polled
  // because the new balance may show a moment after the notice, and compared loosely because cents
  // are floating-point numbers.
  await expect.poll(() => balance(page)).toBeCloseTo(before - 100)
  await expect(page.getByLabel('Payment Amount')).toHaveValue('')
  await expect(page.getByLabel('Payment Amount')).toBeFocused()
  // The earlier day was that payment's alone.
  await expect(page.getByLabel('Payment Date')).toHaveValue(new Date().toISOString().slice(0, 10))
  // The account is in rand, yet the safes are searched for in kwacha, the currency in which the
  // money is handed over.
  expect((await demo.received('searchSafes'))[0]).toMatchObject({ query: { currency: 'Kwacha' } })
  // toEqual on the whole list proves the number of requests as well as their content. The amount
  // travels as the typed text, in kwacha, and not as the converted 100.
  expect((await demo.received('makePayment')).map(({ body }) => body)).toEqual([
    {
      debId: '1001',
      PayedAmount: '145',
      Des: 'October',
      PaidFrom: 'Main Safe',
      datPay: '2024-05-02',
      Cashier: false,
      User: 'Chanda',
    },
  ])
})

test('a payment waits for its customer, and a supervisor books it on today', async ({ page, signIn, demo }) => {
  await signIn({ employee: '103' })
  await page.goto('/RecievePayment')
  // This employee can't choose the day: the date field is locked and its calendar hidden. The
  // payment therefore has to take its date from the clock, which the end of the test moves.
  await expect(page.getByLabel('Payment Date')).not.toBeEditable()
  await expect(page.getByLabel('Open the calendar')).toBeHidden()
  await fillCapture(page, '60')
  await press(page, 'Process Payment')
  await told(page, 'Choose the customer who is paying.')
  await clearNotices(page)

  // Set before the customer is picked, because picking starts the read. The first read fails and
  // Retry gets through; until then Process Payment stays disabled.
  await demo.behave({ path: 'debtor/mulonga_cairo/1002', status: 503, times: 1 })
  await demo.behave({ path: 'VerifyBalance', reply: 0 })
  await press(page, 'Choose Customer')
  await page.getByRole('button', { name: /Select.*Kafue Road Motors/ }).click()
  await expect(page.getByLabel('Payment Amount')).toBeFocused()
  await expect(page.getByRole('button', { name: 'Process Payment' })).toBeDisabled()
  await press(page, 'Retry')
  await expect(page.getByRole('region', { name: 'Customer' }).getByText('K 0', { exact: true })).toBeVisible()
  // The screen was left open over the end of a month, and the customer can't be read again just then.
  const today = new Date()
  // Month 12 rolls over into January of the next year, so this also holds in December. Noon keeps
  // the UTC date taken from toISOString on the same day as the local one for offsets of less than
  // twelve hours; midnight would slip back a day east of Greenwich.
  const nextMonth = new Date(today.getFullYear(), today.getMonth() + 1, 1, 12)
  await page.clock.setFixedTime(nextMonth)
  // Setting the clock fires no event in the page. This one makes it look at the date again, as
  // when someone returns to the tab.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await demo.behave({ path: 'debtor/mulonga_cairo/1002', status: 503, times: 1 })
  await press(page, 'Process Payment')
  await press(page, 'No, thanks')
  // The form was filled before the month turned, and its amount is still sent, now with the new
  // day. toMatchObject compares array lengths too, so a second payment would fail here.
  expect(await demo.received('makePayment')).toMatchObject([
    { body: { debId: '1002', PayedAmount: '60', datPay: nextMonth.toISOString().slice(0, 10) } },
  ])
})

test('an advance in another currency is converted at the rate that is shown', async ({ page, signIn, demo }) => {
  await signIn()
  // With nothing owed there is no amount that settles the account, so the hint names the rate
  // alone. The next test has 100 owed and gets the converted sum instead.
  await demo.behave({ path: 'VerifyBalance', reply: 0 })
  await page.goto('/RecievePayment?id=1001')
  await expect(page.getByText('Enter the amount received in kwacha. The rate is 1.45.')).toBeVisible()
})

test('one digit too many is asked about, an advance is not', async ({ page, signIn, demo }) => {
  await signIn()
  await demo.behave({ path: 'VerifyBalance', reply: 100 })
  await page.goto('/RecievePayment?id=1001')
  await expect(page.getByText('At a rate of 1.45, ZMW 145 settles it.')).toBeVisible()
  // 100 rand owed at 1.45 are 145 kwacha. 1,451 is that sum with one more digit and about ten
  // times the debt, so it is questioned; 200 is 55 too much and passes further down as an ordinary
  // advance.
  await fillCapture(page, '1451')
  await press(page, 'Process Payment')
  await expect(dialog(page, 'Pay more than is owed?')).toContainText('owes ZMW 145, and pays ZMW 1,451')
  await press(page, 'Cancel')
  // Cancel has to leave the server untouched. The later check for exactly one payment, of 200,
  // relies on this too.
  expect(await demo.received('makePayment')).toEqual([])
  await typeOver(page.getByLabel('Payment Amount'), '200')
  await press(page, 'Process Payment')
  await press(page, 'No, thanks')
  expect(await demo.received('makePayment')).toMatchObject([{ body: { PayedAmount: '200' } }])
})

test('the same payment entered twice is asked about, also where only its answer was lost', async ({
  page,
  signIn,
  demo,
}) => {
  // Stops at the press, since what comes next differs: the question about printing after a
  // booking, or a dialog about a possible duplicate.
  const pay = async (amount: string) => {
    await fillCapture(page, amount)
    await press(page, 'Process Payment')
  }
  await signIn()
  // A rand account lists its payments in rand.
  await page.goto('/RecievePayment?id=1001')
  // 103.37 kwacha at 1.45 are 71.2896… rand, which is no whole number of cents. Rounded to 71.29
  // and converted back they are 103.3705, so the duplicate is found only if the comparison allows
  // for rounding.
  await pay('103.37')
  await press(page, 'No, thanks')
  // A colleague calls it something else.
  await fillCapture(page, '103.37')
  // Customer, day and amount are the same and the description differs. The warning must come all
  // the same, and it quotes the description of the earlier booking.
  await page.getByLabel('Payment Description').fill('Bank transfer')
  await press(page, 'Process Payment')
  await expect(dialog(page, 'Paid before?')).toContainText('ZMW 103.37 was booked as "October" already')
  await press(page, "Don't Send")
  expect(await demo.received('makePayment')).toHaveLength(1)

  await pay('101')
  await press(page, 'No, thanks')
  // route.fetch lets the request reach the server and abort then cuts off the reply, so the
  // payment is booked while the page sees a failed connection. Aborting alone would leave nothing
  // to be a duplicate of. With times: 1 the later payments go through normally.
  await page.route(/makePayment/, async (route) => void (await route.fetch(), await route.abort()), { times: 1 })
  await pay('102')
  await expect(dialog(page, 'Payment Not Confirmed')).toBeVisible()
  await press(page, 'OK')
  // The form still holds the 102 after the failure, so sending again takes one press. It is the
  // booking the page never had confirmed that must be found now.
  await press(page, 'Process Payment')
  await expect(dialog(page, 'Paid before?')).toContainText('ZMW 102 was booked as "October" already')
  await press(page, "Don't Send")
  await press(page, 'Process Payment')
  // The warning can be overruled: Book sends the second 102 knowingly.
  await press(dialog(page, 'Paid before?'), 'Book')
  await press(page, 'No, thanks')
  // The four are 103.37, 101, the 102 whose answer was lost and the 102 booked on purpose. The
  // attempts that ended in Don't Send add nothing.
  expect(await demo.received('makePayment')).toHaveLength(4)

  // It is booked, so nothing is lost with what stands in the form.
  await pay('102')
  await press(dialog(page, 'Paid before?'), "Don't Send")
  // The form is filled in at this point, yet leaving it must raise no question about lost input; a
  // dialog would keep the URL from changing.
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await expect(page).toHaveURL('/dashboard')
})

test('a payment whose answer was lost with its page is asked about when it is gone on with the next morning', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/RecievePayment?id=1002')
  await fillCapture(page, '104.4')
  // As in the test above, the server books the payment and the page is left without an answer. The
  // page is then left as well, so the doubt has to outlive it.
  await page.route(/makePayment/, async (route) => void (await route.fetch(), await route.abort()), { times: 1 })
  await press(page, 'Process Payment')
  await expect(dialog(page, 'Payment Not Confirmed')).toBeVisible()

  // The day moves before the screen is opened again, so a search for duplicates limited to the new
  // day would miss yesterday's booking.
  await page.clock.setFixedTime(addDays(new Date(), 1))
  // The next customer is about to pay.
  await page.goto('/RecievePayment?id=1001')
  // The address asks for customer 1001 while the unfinished payment belongs to 1002. The question
  // names the customer of that payment, and Go On has to bring that one back; otherwise the amount
  // would be sent for the wrong account.
  await expect(dialog(page, 'Go on with these changes?')).toContainText('Customer Payment, Kafue Road Motors')
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  await expect(page.getByRole('region', { name: 'Customer' })).toContainText('Kafue Road Motors')
  await press(page, 'Process Payment')
  await expect(dialog(page, 'Paid before?')).toContainText('ZMW 104.4 was booked as "October" already')
  await press(page, "Don't Send")
  expect(await demo.received('makePayment')).toHaveLength(1)
})

test('a payment that was entered twice is still known the next morning', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/RecievePayment?id=1002')
  await fillCapture(page, '104.4')
  await press(page, 'Process Payment')
  await press(page, 'No, thanks')
  await fillCapture(page, '104.4')
  await press(page, 'Process Payment')
  // The form is left with the declined duplicate still in it. That is what gets sent again the
  // next morning, without being filled in anew.
  await press(dialog(page, 'Paid before?'), "Don't Send")

  await page.clock.setFixedTime(addDays(new Date(), 1))
  // No visibilitychange is dispatched here, unlike in the overnight tests: the user simply touches
  // the form again and sends it.
  await page.getByLabel('Payment Description').click()
  await press(page, 'Process Payment')
  await press(dialog(page, 'Paid before?'), "Don't Send")
  // Three presses of Process Payment, one request: both warnings were answered with Don't Send.
  expect(await demo.received('makePayment')).toHaveLength(1)
})

test('whoever has begun to capture a payment goes on with it when the payment partner answers', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn(natasha)
  // Holds the answer of the partner back for three seconds, so that the customer is chosen while
  // the link is still unknown.
  await demo.behave({ path: 'link-status', delay: 3000 })
  await page.goto('/RecievePayment')
  await page.getByRole('button', { name: 'Choose Customer' }).press('Enter')
  await page.getByRole('button', { name: /Select.*Kafue Road Motors/ }).press('Enter')
  // The four tabs appear once the partner has answered. Waiting for them first matters: before
  // that, Capture Payment is the selected tab anyway and the next check would prove nothing.
  await expect(page.getByRole('tab')).toHaveCount(4)
  await expect(page.getByRole('tab', { name: 'Capture Payment' })).toHaveAttribute('aria-selected', 'true')
})

test('a payment link is offered only when there is one, and its payer needs no sign-in', async ({
  page,
  signIn,
  demo,
  context,
  browser,
}) => {
  // Reading the clipboard back further down needs this permission in the browser context.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await signIn(natasha)
  await page.goto('/RecievePayment?id=1002')
  // With a link known from the start, the screen opens on Receive Payment. The test above shows
  // the exception, where a capture was already under way.
  await expect(page.getByRole('tab', { name: 'Receive Payment' })).toHaveAttribute('aria-selected', 'true')
  await page.getByRole('tab', { name: 'Payment Link' }).click()
  // Labels match on a part of their text by default, so without exact this could also find other
  // fields whose label contains "Amount".
  await typeOver(page.getByLabel('Amount', { exact: true }), '0')
  await page.getByLabel('Service Description').fill('Hamper')
  await page.getByLabel('Reason for Payment').fill('Order 12')
  await press(page, 'Generate Payment Link')
  await expect(page.getByText('Amount must be greater than 0')).toBeVisible()

  await typeOver(page.getByLabel('Amount', { exact: true }), '99.5')
  // The refusal comes as a reply with success: false, not as an error status. The page must show
  // its message and offer no link to copy. It applies once, so the next press succeeds with the
  // same input.
  await demo.behave({ path: 'CreateTransaction', reply: { success: false, message: 'Merchant is paused' }, times: 1 })
  await press(page, 'Generate Payment Link')
  await expect(notices(page)).toContainText('Merchant is paused')
  await expect(page.getByRole('button', { name: 'Copy Link' })).toHaveCount(0)
  await clearNotices(page)

  await press(page, 'Generate Payment Link')
  await press(page, 'Copy Link')
  await expect(page.getByText('Link Copied')).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^https:\/\/pay\./)

  // The last request is taken because the refused attempt came before it.
  const sent = (await demo.received('CreateTransaction')).at(-1)!.body as { Sucess_Url: string; Cancel_Url: string }
  expect(sent).toMatchObject({ API_KEY: 'partner-1', amount: 99.5, user: 'Natasha', branchID: 1 })
  // browser.newPage opens a context of its own, which shares no cookies or storage with the
  // signed-in page. Both return addresses therefore have to load for someone who never signed in.
  const payer = await browser.newPage()
  await payer.goto(sent.Sucess_Url)
  await expect(payer.getByRole('heading')).toHaveText('Thank you')
  await payer.goto(sent.Cancel_Url)
  await expect(payer.getByRole('heading')).toHaveText('Payment cancelled')
  await payer.close()
})

test('a petty-cash link that has lapsed is renewed on the way to the payment', async ({ page, signIn, demo }) => {
  await signIn(natasha)
  await page.goto('/debtor-update?id=1002')
  await expect(page.getByText('Petty Cash linked')).toBeVisible()
  // The accepted code counts, however late the status follows it.
  await demo.behave({ path: 'link-status', reply: { success: true, linked: false }, times: 2 })
  // The profile showed the link as valid, but it is checked again on this press. That check finds
  // it lapsed, so the login and the code come before the payment screen.
  await press(page, 'Make Payment')
  await page.getByLabel('Username').fill('natasha')
  await page.getByLabel('Password').fill('5678')
  await press(page, 'Login')
  await page.getByLabel('OTP Code').fill('123456')
  await press(page, 'Verify')
  await expect(page).toHaveURL(/RecievePayment\?id=1002/)
  // Waits until the replies that deny the link are used up. Reloading earlier could receive one of
  // them, and the four tabs would not show.
  await expect.poll(async () => (await demo.received('link-status')).length).toBe(3)
  await page.reload()
  await expect(page.getByRole('tab')).toHaveCount(4)
})

test('a cash-out without an answer stays, though the connection is still down', async ({ page, signIn }) => {
  await signIn(natasha)
  await page.goto('/RecievePayment')
  await page.getByLabel('Customer Phone Number').fill('0977123456')
  await typeOver(page.getByLabel('Withdrawal Amount'), '80')
  // The customer misread the first code, so the next one is typed over it.
  await typeOver(page.getByLabel('Customer OTP'), '111111')
  await page.getByLabel('Reason for Transaction').fill('Groceries')
  await typeOver(page.getByLabel('Customer OTP'), '123456')
  // Both the cash-out and the check of the link are cut off. Here the request never gets to the
  // server, but the page can't tell that from a lost answer and so has to say that it may have
  // been saved.
  await page.route(/payment\/incoming|link-status/, (route) => route.abort('connectionreset'))
  await press(page, 'Process Transaction')
  await expect(notices(page)).toContainText('may have been saved')
  // The second code is still in the field, so the cash-out can be sent again, and the failed check
  // of the link must not take the tabs away.
  await expect(page.getByLabel('Customer OTP')).toHaveValue('123456')
  await expect(page.getByRole('tab')).toHaveCount(4)
})

test('whoever is deleted while the form is open books no payment', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/RecievePayment?id=1002')
  await fillCapture(page, '90')
  // The form is opened and filled first, so the employee is still known when the screen loads and
  // the deletion has to be noticed at the time of booking.
  await deletedMeanwhile(page, demo)
  await press(page, 'Process Payment')
  await expect(page.getByText('Chanda was deleted from the employees')).toBeVisible()
  expect(await demo.received('makePayment')).toEqual([])
})

test('nor does the proof of one that they approve', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/pointOfPayment')
  // The list has to be there before the deletion, as the approval starts from a row in it.
  await expect(page.getByRole('row').filter({ hasText: 'POP-' }).first()).toBeVisible()
  await deletedMeanwhile(page, demo)
  await page
    .getByRole('button', { name: /^Approve/ })
    .first()
    .click()
  await choose(page, 'Payment Method', 'Bank Account')
  await press(page, 'OK')
  await press(page, 'Yes')
  await expect(page.getByText('Chanda was deleted from the employees')).toBeVisible()
  expect(await demo.received('approvePOP')).toEqual([])
})

test('a payment from the bank statement is named when its proof comes, and the other way round', async ({
  page,
  signIn,
}) => {
  // Locators are resolved anew at each use, so fromStatement and fromProof mean whichever rows
  // stand first and second at that moment. Names and amounts are therefore read into strings
  // before anything is booked.
  const proofs = page.getByRole('row').filter({ hasText: 'POP-' })
  const [fromStatement, fromProof] = [proofs.nth(0), proofs.nth(1)]
  const cell = (proof: Locator, column: number) => proof.getByRole('cell').nth(column).innerText()
  const open = async () => {
    // Waiting for the second row is enough to know that the first has loaded too.
    await page.goto('/pointOfPayment')
    await expect(fromProof).toBeVisible()
  }
  const approve = async (proof: Locator) => {
    await proof.getByRole('button', { name: /Approve/ }).click()
    await choose(page, 'Payment Method', 'Bank Account')
    await press(page, 'OK')
  }
  const enter = async (customer: string, amount: string, day: string) => {
    await page.goto('/RecievePayment')
    await press(page, 'Choose Customer')
    // Who owes enough for a proof changes with the day's sales, and may stand far down the list.
    await typeOver(dialog(page).getByLabel('Customer Name'), customer)
    await page.keyboard.press('Enter')
    await page.getByRole('button', { name: new RegExp(`Select.*${customer}`) }).click()
    // The table shows thousands with commas, so "1,450" is typed as "1450".
    await fillCapture(page, amount.replaceAll(',', ''))
    await page.getByLabel('Payment Date').fill(day)
    await press(page, 'Process Payment')
  }
  const today = toDateText(new Date())
  await signIn()
  await open()
  const [payer, amount] = [await cell(fromStatement, 1), await cell(fromStatement, 4)]
  const [otherPayer, otherAmount] = [await cell(fromProof, 1), await cell(fromProof, 4)]
  // First direction: the payment is booked by hand, then its proof arrives. The confirmation has
  // to name the booking; No and Cancel then close both dialogs without approving, so the row keeps
  // its place.
  await enter(payer, amount, today)
  await press(page, 'No, thanks')
  await open()
  await approve(fromStatement)
  await expect(dialog(page, 'Are you sure?')).toContainText('was booked as "October" already')
  await press(page, 'No')
  await press(page, 'Cancel')

  // Second direction: this proof has no payment yet, so nothing is said of one. Approving it books
  // the payment, and entering the same amount by hand afterwards is met with the number of the
  // proof as description.
  await approve(fromProof)
  await expect(dialog(page, 'Are you sure?')).not.toContainText('already')
  await press(page, 'Yes')
  await told(page, 'POP approved successfully')
  await enter(otherPayer, otherAmount, today)
  await expect(dialog(page, 'Paid before?')).toContainText('was booked as "Proof of payment POP-')
})

test('the proof of a payment to a rand account is compared with what its kwacha are worth', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/RecievePayment?id=1001')
  // 145 kwacha are booked on the rand account as 100 rand. Comparing the 145 of the proof with
  // that 100 directly would find no match.
  await fillCapture(page, '145')
  await press(page, 'Process Payment')
  await press(page, 'No, thanks')

  const proof = {
    id: 1,
    documentNumber: 'POP-1',
    customerName: 'Chilenje Guest House',
    type: 'Bank',
    status: 'Pending',
  }
  // The pending list is replaced by one proof with the customer, amount and day of the payment
  // just booked. Today's date is worked out when the test runs, so the two stay on the same day.
  await demo.behave({ path: 'getByStatus', reply: [{ ...proof, amount: 145, date: toDateText(new Date()) }] })
  await page.goto('/pointOfPayment')
  await page.getByRole('button', { name: /^Approve/ }).click()
  await choose(page, 'Payment Method', 'Bank Account')
  await press(page, 'OK')
  await expect(dialog(page, 'Are you sure?')).toContainText('ZMW 145 was booked as "October" already')
})

test('one proof is approved and one declined, and each tab keeps to its own list', async ({ page, signIn, demo }) => {
  const row = (text: string) => page.getByRole('row').filter({ hasText: text })
  await signIn()
  await page.goto('/pointOfPayment')
  // Registered before the click for the same reason as the receipt: the popup may open while the
  // click is still running.
  const file = page.waitForEvent('popup')
  await row('POP-2420')
    .getByRole('button', { name: /View Document/ })
    .click()
  await expect((await file).getByRole('heading')).toContainText('POP-2420')

  await row('POP-2420')
    .getByRole('button', { name: /Approve/ })
    .click()
  // An account in another currency makes the question name that currency, while Bank Account
  // further down gets the plain sentence. Answering No leads back to the choice of method, so a
  // different account can be picked without starting over.
  await choose(page, 'Payment Method', 'Dollar Account')
  await press(page, 'OK')
  await expect(dialog(page)).toContainText('approve it into Dollar Account, which is kept in $.')
  await press(page, 'No')
  await choose(page, 'Payment Method', 'Bank Account')
  await press(page, 'OK')
  await expect(dialog(page)).toContainText('approve it into Bank Account.')
  // The failure of the list is set up when the approval passes through, so it hits the reload that
  // follows and no earlier one. It is awaited before route.fallback hands the request on, which
  // puts it in place before the approval can be answered.
  await page.route(/approvePOP/, async (route) => {
    await page.route(/getByStatus/, (list) => list.fulfill({ status: 503 }), { times: 1 })
    await route.fallback()
  })
  await press(page, 'Yes')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  // The list couldn't be read again, yet the approved row has to go; left standing, it could be
  // approved twice.
  await expect(row('POP-2420')).toHaveCount(0)

  await row('POP-2419')
    .getByRole('button', { name: /Decline/ })
    .click()
  await page.getByRole('textbox', { name: 'Reason' }).fill('Not on the bank statement')
  await press(page, 'Send')
  // No returns to the reason with its text kept, as the next Send works without filling it in
  // again.
  await press(page, 'No')
  await press(page, 'Send')
  await press(page, 'Yes')
  // The reload after the decline succeeds, which also clears the Retry left by the failed one.
  await expect(page.getByRole('button', { name: 'Retry' })).toHaveCount(0)
  expect(await demo.received('declinePOP')).toMatchObject([
    { body: { id: 2, reason: 'Not on the bank statement', user: 'Chanda' } },
  ])

  await demo.behave({ path: 'getByStatus', status: 503, times: 1 })
  await page.getByRole('tab', { name: 'Processed Payments' }).click()
  // While the processed list can't be read, no pending proofs may stand under its tab.
  await expect(row('POP-')).toHaveCount(0)
  await press(page, 'Retry')
  await expect(row('POP-2420')).toContainText('Accepted')
  await expect(row('POP-2419')).toContainText('Declined')
  await expect(page.getByRole('tab', { name: 'Pending Payments' })).toContainText('3')

  // Counted just before the click. Pressing the tab that is already open has to fetch its list
  // once more, and exactly once.
  const asked = (await demo.received('getByStatus')).length
  await page.getByRole('tab', { name: 'Processed Payments' }).click()
  await expect.poll(async () => (await demo.received('getByStatus')).length).toBe(asked + 1)
})

test('a failed search for a safe is told above the safes found before', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/RecievePayment?id=1002')
  const safe = page.getByRole('combobox', { name: 'Payment Method / Account' }).last()
  await safe.click()
  // The first search must have succeeded before the failure is set up, or there would be no
  // earlier results to keep.
  await expect(page.getByRole('option').first()).toBeVisible()
  await demo.behave({ path: 'searchSafes', status: 400, reply: { message: 'No safes today' } })
  await type(page, 'bank')
  await expect(page.getByRole('alert').getByText('No safes today')).toBeVisible()
})

test('a store that the partner does not know takes payments without a notice', async ({ page, signIn, demo }) => {
  await signIn()
  await demo.behave({ path: 'branches/by-store', status: 404 })
  await page.goto('/debtor-update?id=1002')
  await press(page, 'Make Payment')
  // Waiting for the customer gives the screen time to load, so that the absence of a notice means
  // something.
  await expect(page.getByRole('region', { name: 'Customer', exact: true })).toContainText('1002')
  await expect(notices(page)).toHaveCount(0)
  expect(await demo.received('account-types')).toEqual([])
})

test('a slow check of the link leads nobody away from another screen', async ({ page, signIn, demo }) => {
  await signIn(natasha)
  await page.goto('/debtor-update?id=1002')
  await expect(page.getByText('Petty Cash linked')).toBeVisible()
  await demo.behave({ path: 'link-status', delay: 3000, times: 1 })
  await press(page, 'Make Payment')
  // The answer takes three seconds and the click gives up after one, so it falls within the check.
  // It is expected to time out because the link can't be clicked during that time; the payment
  // screen then opens as asked.
  await expect(page.getByRole('link', { name: 'Dashboard' }).click({ timeout: 1000 })).rejects.toThrow('Timeout')
  await expect(page).toHaveURL(/RecievePayment\?id=1002/)
})

test('a typed payment is asked about once before it is lost, and no more when it is booked', async ({
  page,
  signIn,
}) => {
  const toDashboard = () => page.getByRole('link', { name: 'Dashboard' }).click()
  await signIn(natasha)
  await page.goto('/RecievePayment?id=1002')
  // Typed on one tab and left there. The cash-out further down doesn't enter the number again, so
  // it has to survive the change of tabs and the booking of the other payment.
  await page.getByLabel('Customer Phone Number').fill('0977123456')
  await page.getByRole('tab', { name: 'Capture Payment' }).click()
  await fillCapture(page, '60')
  await toDashboard()
  // The anchors demand that this sentence stands alone, with nothing added before or after it.
  await expect(dialog(page).getByText(/^What you typed on this screen will be lost\.$/)).toBeVisible()
  await press(page, 'Stay')
  await press(page, 'Process Payment')
  await press(page, 'No, thanks')
  await told(page, 'Payment Successful')

  await page.getByRole('tab', { name: 'Receive Payment' }).click()
  await typeOver(page.getByLabel('Withdrawal Amount'), '80')
  await page.getByLabel('Customer OTP').fill('123 456')
  await page.getByLabel('Reason for Transaction').fill('Groceries')
  await press(page, 'Process Transaction')
  await press(page, 'OK')
  // Both forms have been booked by now, so leaving must raise no question.
  await toDashboard()
  await expect(page).toHaveURL('/dashboard')
})

test('a payment screen that stood open overnight books on the new day', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/RecievePayment?id=1002')
  await fillCapture(page, '60')
  const shown = await page.getByLabel('Payment Date').inputValue()
  const nextDay = new Date(Date.now() + 86_400_000)
  await page.clock.setFixedTime(nextDay)
  // The press itself doesn't move the day that it books on.
  await page.getByLabel('Payment Amount').click()
  // The clock is a day ahead and the field was clicked, but the date stays as shown until the page
  // becomes visible again. What the user sees is thus not changed under their hands.
  await expect(page.getByLabel('Payment Date')).toHaveValue(shown)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  const day = nextDay.toISOString().slice(0, 10)
  await expect(page.getByLabel('Payment Date')).toHaveValue(day)
  // Amount, account and description were filled in the day before and are sent as they stand,
  // which shows that the change of day leaves the rest of the form alone.
  await press(page, 'Process Payment')
  await expect.poll(() => demo.received('makePayment')).toMatchObject([{ body: { datPay: day } }])
})

test.describe('two hours east of Greenwich', () => {
  test.use({ timezoneId: 'Africa/Lusaka' })

  test('an empty payment screen left open overnight shows the new day in the morning', async ({ page, signIn }) => {
    const lookAt = async (time: string) => {
      await page.clock.setFixedTime(time)
      await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    }
    // The three times are 18:00 on 31 December, 00:30 on 1 January and 08:00 on 1 January in
    // Lusaka. At the second the local day has changed but the UTC day hasn't; at the third it is
    // the other way round. A screen that notices the change by one calendar and shows the date by
    // the other would stay on 31 December.
    await page.clock.setFixedTime('2026-12-31T16:00:00Z')
    await signIn()
    await page.goto('/RecievePayment?id=1002')
    await expect(page.getByLabel('Payment Date')).toHaveValue('2026-12-31')
    // Lets the page come to rest before the clock moves, so that each look is handled on its own.
    await settled(page)
    await lookAt('2026-12-31T22:30:00Z')
    await settled(page)
    await lookAt('2027-01-01T06:00:00Z')
    await expect(page.getByLabel('Payment Date')).toHaveValue('2027-01-01')
  })
})
