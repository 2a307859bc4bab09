/*
 * Drives the customer pages in a real browser through Playwright, against a demo service whose
 * answers a test can replace with `demo.behave` and whose received requests it can read with
 * `demo.received`. Each test signs in first, then works the page as a user would, and checks both
 * what the page shows and what was sent. Money is checked by difference: the outstanding amount is
 * read before a step and compared after it. The few helpers on top hold no state; they build
 * locators or read a figure at the moment they are called. Replies have to be set before the step
 * that asks for them, and popups or responses awaited from before the click that causes them.
 */
import { readFile } from 'node:fs/promises'
import type { Locator } from '@playwright/test'
import { toDateText } from '../../src/core/values/dates.ts'
import { balance, openCustomer, showBoard } from '../areaSteps/customers.ts'
import { settled } from '../soundness.ts'
import {
  button,
  choose,
  dialog,
  field,
  figureIn,
  notices,
  press,
  refused,
  rows,
  scan,
  told,
  type,
  typeOver,
} from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The label is matched as part of the tile's text, regardless of case. Reading a tile fails if two
 * of them contain the label, so a label has to be specific enough to single one out.
 */
const tile = (page: Page, label: string) =>
  page.getByRole('region', { name: 'Operations Hub' }).locator('.tile').filter({ hasText: label })
const editProfile = (page: Page) => button(page.getByRole('region', { name: 'Account Profile' }), 'Edit Profile')
/**
 * Reads the tile once and doesn't wait for a change. After a step that moves the balance use
 * `expectOwed`, or the old figure may be read.
 */
const owed = async (page: Page) => figureIn(await tile(page, 'Outstanding').innerText())
/**
 * The pattern must fit an element's whole text: "K 1,250.5" is taken, "K -50" or "Total K 20" is
 * not. Inside the brackets `$` is the dollar sign and not the end of the text.
 */
const amountOf = async (row: Locator) => figureIn(await row.getByText(/^[K$R] [\d,.]+$/).innerText())
/**
 * Polls, because the page fetches its figures again some time after a payment or credit. Two
 * decimals mean a difference below 0.005, which absorbs floating point remainders of the sums
 * passed in.
 */
const expectOwed = (page: Page, amount: number) => expect.poll(() => owed(page)).toBeCloseTo(amount, 2)

test('the down arrow chooses from what was typed, also before its search has answered', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/debtor-search')
  // Waits for the full first list, so that the arrow key has old rows it could wrongly choose
  // from.
  await expect(rows(page)).toHaveCount(50)
  await type(page, 'garden hotel')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/id=1008/)

  await page.goto('/debtor-search')
  await expect(rows(page)).toHaveCount(50)
  // Holds the answer back for 600 ms, so both keys are pressed while the old 50 rows may still be
  // showing. The choice has to wait for the search and land on 1023, not on a row of the earlier
  // list.
  await demo.behave({ path: 'debtor/mulonga_cairo/search', delay: 600 })
  await type(page, 'garden city\n')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/id=1023/)
})

test('a half-written customer is still there after a phone has dropped its page', async ({ page, signIn, demo }) => {
  // A locator looks for its element when it is used, so it can be made before the page is open and
  // serve again at the end to show that the question is gone.
  const question = dialog(page, 'Go on with these changes?')
  await signIn()
  await page.goto('/debtor-create')
  await field(page, 'First Name / Business Name').fill('Chilanga Caterers')
  await field(page, 'TPIN').fill('1009876543')
  await field(page, 'Contact').fill('0966 555 444')
  await choose(page, 'Currency', 'US Dollar')
  // The reload throws away what the page held in memory, as a phone does with a page in the
  // background. What was typed can come back only from somewhere that outlives the page.
  await page.reload()
  await expect(question).toContainText('New Customer')
  await press(question, 'Go On')
  await expect(field(page, 'TPIN')).toHaveValue('1009876543')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  // Staying must keep the form as it is: the address is added to it and the same customer saved
  // afterwards.
  await press(dialog(page, 'Leave without saving?'), 'Stay')
  await field(page, 'Address').fill('Plot 9')
  await press(page, 'SAVE')
  await told(page, 'Chilanga Caterers was created')
  // The path fits other requests too, so the saved customer is recognised by having an `Adress1`.
  // The leading 0 of the number gives way to the country code: 0966 555 444 is sent as
  // +260966555444.
  expect(
    (await demo.received('/debtor/', 'POST')).find(({ body }) => 'Adress1' in (body as object))!.body,
  ).toMatchObject({
    Name: 'Chilanga Caterers',
    CellNumber: '+260966555444',
    Currency: { Symbol: '$' },
  })
  // A saved customer leaves no draft behind. The empty TPIN is awaited first, since a count of 0
  // would also be met by a page that has not drawn anything yet.
  await page.goto('/debtor-create')
  await expect(field(page, 'TPIN')).toHaveValue('')
  await expect(question).toHaveCount(0)
})

test('a customer is created, found, edited, mailed a statement and given a new code', async ({
  page,
  signIn,
  demo,
}) => {
  // Takes the last matching request, because the customer is saved several times here. It is a
  // function so that each call reads the requests afresh.
  const saved = async () =>
    (await demo.received('/debtor/', 'POST')).findLast(({ body }) => 'Adress1' in (body as object))!.body
  await signIn()
  await page.goto('/debtor-create')
  // With this ticked a name has to be picked from what the search finds. Typing "kariba" and
  // pressing SAVE therefore puts the focus back on the name instead of saving.
  await page.getByLabel('Use Zra Details').check()
  await field(page, 'TPIN').fill('1003344556')
  await field(page, 'Address').fill('4 Lake Road')
  await field(page, 'First Name / Business Name').fill('kariba')
  await button(page, 'SAVE').click()
  await expect(field(page, 'First Name / Business Name'), 'a name that is not chosen is not saved').toBeFocused()
  await page.keyboard.press('Enter')
  await page.getByText('KARIBA BEVERAGES LIMITED').click()
  await expect(field(page, 'TPIN')).toHaveValue('1003344556')
  // The second way to a name: verifying another TPIN replaces the name chosen before.
  await field(page, 'TPIN').fill('1005566778')
  await button(page, 'Verify TPIN').click()
  await expect(field(page, 'First Name / Business Name')).toHaveValue('KAFUE ROAD MOTORS LIMITED')
  await field(page, 'Address').fill('4 Lake Road')
  // Differs from the existing name only in its capital letter, and must still be taken for the
  // same customer. Declining leaves the form open with its values, so the test simply types
  // another name.
  await field(page, 'First Name / Business Name').fill('St. ignatius catering')
  await button(page, 'SAVE').click()
  await expect(dialog(page, 'Created before?')).toContainText('St. Ignatius Catering (1004) has an account already')
  await button(page, "Don't Create").click()
  await field(page, 'First Name / Business Name').fill('Luapula Fisheries')
  await choose(page, 'Currency', 'US Dollar')
  await choose(page, 'Discount Type', 'From Cost')
  await typeOver(field(page, 'Discount % (From Cost)'), '12.5')
  // Too short for a phone number, so it is stopped before the save. The next one, 057 123 4567,
  // passes and is sent as +260571234567.
  await field(page, 'Contact').fill('0977')
  await button(page, 'SAVE').click()
  await told(page, 'Please Enter a valid number !')
  await field(page, 'Contact').fill('057 123 4567')
  // The `$` limits this to a path that ends one segment after `debtor/`. It fails a single time,
  // so the same form can be sent again without being filled in anew.
  await demo.behave({ method: 'POST', path: /debtor\/\w+$/, status: 400, reply: { message: 'Not today' }, times: 1 })
  await button(page, 'SAVE').click()
  await expect(page.getByText('Not today')).toBeVisible()
  await page.keyboard.press('Escape')
  // Enter in a field submits the form just as SAVE does.
  await field(page, 'Address').press('Enter')

  await told(page, 'Luapula Fisheries was created')
  await expect(field(page, 'Customer Name')).toBeFocused()
  expect(await saved()).toMatchObject({ CellNumber: '+260571234567', Currency: { Symbol: '$' }, DiscountAmount: 12.5 })
  // The email was never filled in, so the property has to be absent altogether; an empty text
  // would not do.
  expect(await saved()).not.toHaveProperty('Email')
  await type(page, 'luapula')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(1)
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(balance(page)).toHaveText('$ 0')

  await editProfile(page).click()
  // Ticked and then cancelled. The later check for `Archive: false` shows that the tick did not
  // survive into the next edit.
  await page.getByLabel('Archive / Delete').check()
  await button(page, 'Cancel').click()
  await editProfile(page).click()
  await field(page, 'Email').fill('office@luapula.example')
  // Clearing the number has to reach the service as an empty text. If the field were left out of
  // the request, the check for `CellNumber: ''` would fail.
  await field(page, 'Contact').fill('')
  await choose(page, 'Country of Origin', /^ZAMBIA$/)
  // The first save is refused once with a conflict. The second press sends the same edits, so the
  // refusal must leave the form open and filled.
  await demo.behave({ method: 'POST', path: '/debtor/', status: 409, reply: { message: 'Being edited' }, times: 1 })
  await button(page, 'Save Profile').click()
  await refused(page, 'Being edited')
  await button(page, 'Save Profile').click()
  await button(page, /^View Customer Luapula/).click()
  expect(await saved()).toMatchObject({ Archive: false, CellNumber: '', Currency: { Symbol: '$' }, country: 'ZM' })

  // Starts listening before the click and is awaited after it. If it were started after the click,
  // the popup could open unnoticed and the test would wait until it times out.
  const statement = page.waitForEvent('popup')
  await button(page, 'Print').click()
  await expect((await statement).getByRole('heading', { name: 'Statement of Luapula Fisheries' })).toBeVisible()
  await button(page, 'Email').click()
  await expect(field(page, 'Email 1')).toHaveValue('office@luapula.example')
  await button(page, 'Submit').click()
  await told(page, 'Email(s) Send Successfully')
  expect((await demo.received('sendEmailDocument'))[0]!.body).toMatchObject({ documentType: 'debtorStatement' })

  await editProfile(page).click()
  await button(page, 'Change Code').click()
  // The slash makes this a hard case: put into a URL path without encoding, it would split the
  // code into two segments.
  await field(page, 'New Code').fill('LF/1')
  await button(page, 'Save').click()
  await button(page, 'OK').click()
  await expect(page.getByRole('region', { name: 'Identity' })).toContainText('LF/1')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a customer is found by the number as people say it, and so is their workbook', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/debtor-search')
  // The lookbehind takes the digits after +260 without the prefix itself. From "+260966555444"
  // comes "966555444", which is typed as "0966 555444": the local form with a leading 0 and a gap.
  const [number] = /(?<=\+260)\d+/.exec((await rows(page, '+260').first().textContent())!)!
  await field(page, 'Contact').fill(`0${number!.slice(0, 3)} ${number!.slice(3)}`)
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(1)
  const workbook = page.waitForEvent('popup')
  await button(page, 'Excel').click()
  await (await workbook).close()
  // Matching against an array also fixes its length, so exactly one export was asked for. It
  // carries the bare number, without the 0 and the gap that were typed.
  expect(await demo.received('exportCustomerList')).toMatchObject([{ query: { contact: number } }])
})

test('a workbook of the first customers or suppliers does not pass for one of all', async ({ page, signIn }) => {
  await signIn()
  for (const path of ['/debtor-search', '/supplier-search']) {
    await page.goto(path)
    // The limit cuts the list to three rows, and the export made from it has to say that it is cut
    // as well.
    await field(page, 'Limit').fill('3')
    await page.keyboard.press('Enter')
    await expect(rows(page)).toHaveCount(3)
    await button(page, 'Excel').click()
    await told(page, 'Only the first 3 are in the file')
  }
})

test('customers and suppliers are found by a TPIN in the groups of a letterhead', async ({ page, signIn }) => {
  await signIn()
  for (const path of ['/debtor-search', '/supplier-search']) {
    await page.goto(path)
    const tpin = (await page
      .getByRole('cell', { name: /^\d{10}$/ })
      .first()
      .textContent())!.trim()
    // Sets gaps after the fourth and seventh digit, so "1003344556" is typed as "1003 344 556".
    // The row found has to show it without gaps.
    await field(page, 'TPIN').fill(tpin.replace(/^(\d{4})(\d{3})/, '$1 $2 '))
    await page.keyboard.press('Enter')
    await expect(rows(page)).toHaveCount(1)
    await expect(rows(page)).toContainText(tpin)
  }
})

test('a profile that somebody else changed meanwhile is edited as it is now', async ({ page, signIn, demo }) => {
  await signIn()
  await openCustomer(page, '1004')
  // Set after the customer was opened, so the page still holds the older values when Edit Profile
  // is clicked. The form has to read the customer again at that moment.
  const changed = { Id: '1004', Name: 'St. Ignatius Catering', vat: '1', Adress1: 'Moved', blocked: true, Currency: 1 }
  await demo.behave({ method: 'GET', path: /debtor\/\w+\/1004$/, reply: changed })
  await editProfile(page).click()
  await field(page, 'LPO No.').fill('77')
  await button(page, 'Save Profile').click()
  await expect(field(page, 'Customer Name')).toBeVisible()
  const [saved] = await demo.received('OnlineSalesServer/debtor', 'POST')
  // The moved address and the block came from the fresh reading, and just the LPO number from this
  // user. Saving from the older copy would undo the other person's change.
  expect(saved!.body).toMatchObject({ Adress1: 'Moved', blocked: true, lpo: '77' })
  await press(page, 'Back')
  await expect(editProfile(page)).toBeVisible()
})

test('a customer who owes money, or has some to their credit, is archived only after a question', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  // A negative balance is credit: the page shows K -50, while the question turns it into words and
  // drops the sign.
  await demo.behave({ path: 'VerifyBalance', reply: -50, times: 1 })
  await openCustomer(page, '1004')
  await expect(page.getByText('K -50').first()).toBeVisible()
  await editProfile(page).click()
  await page.getByLabel('Archive / Delete').click()
  await press(page, 'Save Profile')
  await expect(dialog(page, 'Archive it with an open balance?')).toContainText('still has K 50 to their credit.')
  await press(page, 'Cancel')
  // The tick outlasts the cancelled question, so this click takes it off again before the profile
  // itself is cancelled.
  await page.getByLabel('Archive / Delete').click()
  await press(page, 'Cancel')

  await demo.behave({ path: 'VerifyBalance', reply: 347.9 })
  await openCustomer(page, '1004')
  await editProfile(page).click()
  await page.getByLabel('Archive / Delete').click()
  await press(page, 'Save Profile')
  await expect(dialog(page, 'Archive it with an open balance?')).toContainText('still owes K 347.9.')
  await press(page, 'Cancel')
  // Covers both rounds so far: neither cancelled question may have sent a save. The tick is still
  // set, so the next Save Profile asks again and Archive confirms it.
  expect(await demo.received('OnlineSalesServer/debtor', 'POST')).toEqual([])
  await press(page, 'Save Profile')
  await press(page, 'Archive')
  await told(page, 'Customer profile saved')
  expect(await demo.received('OnlineSalesServer/debtor', 'POST')).toMatchObject([{ body: { Archive: true } }])

  // The customer is archived by now and the balance still reads 347.9, yet this save goes through
  // without the question. It belongs to the step into the archive, not to later edits.
  await page.goto('/debtor-update?id=1004')
  await editProfile(page).click()
  await page.getByLabel('LPO No.').fill('77')
  await press(page, 'Save Profile')
  await told(page, 'Customer profile saved')
})

test('a code that changed without an answer leads on to the customer', async ({ page, signIn }) => {
  await signIn()
  await openCustomer(page, '1004')
  await editProfile(page).click()
  await button(page, 'Change Code').click()
  await typeOver(field(page, 'New Code'), '2004')
  // The first request is cut off before it reaches the service, so the code is unchanged. The page
  // can't know that and may only say that it may have been saved.
  await page.route(/updateID/, (route) => route.abort('connectionreset'), { times: 1 })
  await button(page, 'Save').click()
  await refused(page, /may have been saved/)
  // Now the service does receive the request and change the code, but its answer is thrown away.
  // With no `times` this holds for Send Again too, so the page has to learn of its success in some
  // way other than the reply to `updateID`.
  await page.route(/updateID/, async (route) => {
    await route.fetch()
    await route.abort('connectionreset')
  })
  await button(page, 'Save').click()
  await button(page, 'Send Again').click()
  await expect(page.getByText('Debtor Code 2004 Saved')).toBeVisible()
  await button(page, 'OK').click()
  await expect(page.getByRole('region', { name: 'Identity' })).toContainText('2004')
})

test('"Outstanding" follows a payment on a phone, both credits and a reversal', async ({ page, signIn, demo }) => {
  await signIn()
  await openCustomer(page, '1004')
  const start = await owed(page)
  const credits = async () => figureIn(await tile(page, 'Credits').innerText())
  const before = await credits()
  // These locators stand for positions and not for invoices, so they rely on the order of rows
  // staying as it is. The amounts are read now, before payments and credits can change what the
  // rows show.
  const [first, second, third] = [rows(page).nth(0), rows(page).nth(1), rows(page).nth(2)]
  const [whole, paid] = [await amountOf(second), await amountOf(third)]

  // At this width the payment is made in the phone layout; the rest of the test goes on at desktop
  // width.
  await page.setViewportSize({ width: 390, height: 800 })
  await button(third, /^Pay this invoice/).click()
  await choose(page, 'Account / Safe', 'Main Safe')
  await button(page, 'Continue').click()
  const receipt = page.waitForEvent('popup')
  await button(page, 'Yes').click()
  await expect((await receipt).getByText('Main Safe')).toBeVisible()
  await expectOwed(page, start - paid)
  await page.setViewportSize({ width: 1280, height: 800 })

  await button(second, /^Credit/).click()
  await button(page, 'Entire Invoice').click()
  await button(page, 'Confirm').click()
  await button(page, 'Submit').click()
  await expect(page.getByText('Please select a reason!')).toBeVisible()
  await choose(page, 'Reason', 'Damaged')
  const note = page.waitForEvent('popup')
  await button(page, 'Submit').click()
  await expect((await note).getByRole('heading', { name: /Credit note/ })).toBeVisible()
  await expectOwed(page, start - paid - whole)
  // Measured from before the payment: a payment must leave the credits alone, and only the
  // credited invoice may raise them.
  await expect.poll(credits).toBeCloseTo(before + whole, 2)
  const request = (await demo.received('creditEntireAccountInvoice'))[0]!.body
  // The chosen reason is sent twice, as '03' in `refundReason` and as its words in
  // `refundReasonCode`.
  expect(request).toMatchObject({ customerID: '1004', refundReason: '03', refundReasonCode: 'Damaged', pc: 'Online' })
  expect(request).not.toHaveProperty('PC')

  // The first and the last line hold the same product.
  const lines = page.getByRole('dialog').locator('[data-row]')
  // Fails once, so that Retry has something to mend. Until lines are there, nothing can be
  // submitted.
  await demo.behave({ path: 'getInvNum', status: 500, reply: { message: 'No lines today' }, times: 1 })
  await button(first, /^Credit/).click()
  await button(page, 'Selected Items').click()
  await expect(button(page, 'Retry')).toBeVisible()
  await expect(button(page, 'Submit')).toBeDisabled()
  const loaded = page.waitForResponse(/getInvNum/)
  await button(page, 'Retry').click()
  await expect(lines.first()).toBeVisible()
  // Retry had the focus and disappears once the lines are in. A browser then drops the focus to
  // the page body, which would put keyboard and scanner outside the dialog.
  await expect(page.getByRole('dialog').locator(':focus'), 'the keyboard outlasts "Retry"').toHaveCount(1)
  const { items } = await (await loaded).json()
  const search = dialog(page).getByRole('searchbox')
  await search.click()
  await scan(page, items[1].Plu)
  await expect(lines, 'what comes back is scanned').toContainText([items[1].Description])
  await search.fill('')
  // Scanning found the line but did not tick it, so there is still nothing to credit.
  await button(page, 'Submit').click()
  await refused(page, 'Please select at least one item')
  // The invoice holds 2 of this product, so typing 2 leaves the value as it was. The line must be
  // ticked all the same, which a check for a changed value would miss.
  await typeOver(lines.nth(2).getByRole('textbox'), '2')
  await expect(lines.nth(2).getByRole('checkbox'), 'also where all of it comes back').toBeChecked()
  await lines.nth(1).getByRole('checkbox').check()
  await typeOver(lines.nth(1).getByRole('textbox'), '0.4')
  // More than was sold: on leaving the field 9 is brought down to 2. "One less" then makes it 1,
  // the quantity expected in the request below.
  await typeOver(lines.nth(2).getByRole('textbox'), '9')
  await page.keyboard.press('Tab')
  await expect(lines.nth(2).getByRole('checkbox'), 'a typed quantity means its line').toBeChecked()
  await expect(lines.nth(2).getByRole('textbox')).toHaveValue('2')
  await button(lines.nth(2), /^One less/).click()
  // Unreadable, empty and zero quantities each take the tick off the first line. That is why it
  // does not appear among the items sent.
  for (const none of ['1.2.5', '', '0']) {
    await typeOver(lines.nth(0).getByRole('textbox'), none)
    await page.keyboard.press('Tab')
    await expect(lines.nth(0).getByRole('checkbox'), `"${none}" of a line is none of it`).not.toBeChecked()
  }
  // Read while the dialog is still open, from the text after "To credit". It is what the balance
  // has to fall by.
  const part = figureIn((await page.getByRole('dialog').innerText()).split('To credit')[1]!)
  await button(page, 'Submit').click()
  // Turns back at the first question, and further down at the reason as well. Neither may lose a
  // quantity that was typed.
  await button(dialog(page, 'Are you sure?'), 'Cancel').click()
  await button(page, 'Submit').click()
  await button(page, 'Confirm').click()
  await expect(dialog(page)).toContainText('Provide a Reason')
  await page.keyboard.press('Escape')
  await expect(lines.nth(1).getByRole('textbox'), 'whoever goes back finds the lines as they were').toHaveValue('0.4')
  await button(page, 'Submit').click()
  await button(page, 'Confirm').click()
  await choose(page, 'Reason', 'Wasted')
  await press(page, 'Submit')
  // One decimal here, a tolerance of 0.05, since `part` is a figure as displayed in the dialog.
  await expect.poll(() => owed(page)).toBeCloseTo(start - paid - whole - part, 1)
  // The list has to match in length too, so the line set to none must be missing from it.
  expect((await demo.received('/mobile'))[0]!.body).toMatchObject({
    items: [
      { saleline: 2, Qty: 0.4, originalQty: 1.5 },
      { saleline: 3, Qty: 1, originalQty: 2 },
    ],
  })

  // Of the same invoice only the rest can be credited.
  await settled(page)
  await button(first, /^Credit/).click()
  await expect(page.getByRole('dialog').getByRole('alert')).toContainText('credited before')
  // 1.5 were sold and 0.4 came back, so 1.1 is the most that can still be credited.
  await expect(lines.nth(1).getByRole('textbox')).toHaveValue('1.1')
  await expect(lines.nth(1).locator('[data-column=returned]')).toHaveText('0.4')
  await button(page, 'Close').click()

  // A new starting point after the credits. Deleting the payment must add back exactly what it had
  // taken off.
  const credited = await owed(page)
  await showBoard(page, 'Collections', 'Payments')
  await button(rows(page).first(), /^Delete/).click()
  await button(page, 'Yes, delete it!').click()
  await expectOwed(page, credited + paid)
  expect(figureIn(await balance(page).innerText())).toBe(await owed(page))
})

test('a line that came back on the invoice itself is never refunded', async ({ page, signIn, demo }) => {
  // Oil has a quantity of -1: it was returned on the invoice itself. Selecting it would take 30
  // off and make the refund 70 instead of 100.
  const items = [
    { Plu: '1', Description: 'Rice', Qty: 2, Unit: 50, SaleTotal: 100, Line: 100 },
    { Plu: '2', Description: 'Oil', Qty: -1, Unit: 30, SaleTotal: -30, Line: -30 },
  ]
  await signIn()
  await demo.behave({ path: 'getInvNum', reply: { InvNum: '10003', items } })
  await page.goto('/invoice-refund/10003')
  await page.getByLabel('Select All').check()
  await expect(page.getByRole('alert')).toContainText('left out')
  // An array in `toHaveText` asks for exactly as many items as it has, so a second one for Oil
  // would fail here.
  await expect(page.getByRole('listitem').filter({ hasText: 'Refund Total' })).toHaveText([/Rice.*100/])

  await openCustomer(page, '1004', 'invoices')
  await button(rows(page).first(), /^Credit/).click()
  await button(page, 'Selected Items').click()
  await page.getByRole('dialog').getByRole('checkbox').first().check()
  await expect(page.getByRole('dialog').getByRole('alert')).toContainText('left out')
  // Two ticks are the box that selects everything and the one for Rice; a tick for Oil would make
  // three.
  await expect(page.getByRole('dialog').getByRole('checkbox', { checked: true })).toHaveCount(2)
  await expect(page.getByRole('dialog')).toContainText(/To credit\s*K 100/)
})

test('quotes become delivery notes and invoices; notes merge; short stock is told', async ({ page, signIn, demo }) => {
  const quote = (reference: string) => button(rows(page).filter({ hasText: reference }), /^View More/).click()
  await signIn()
  // Set without a limit, so the customer stays blocked for the whole test. A block warns at each
  // conversion but does not prevent it.
  const blocked = { Id: '1004', Name: 'St. Ignatius Catering', blocked: 1 }
  await demo.behave({ method: 'GET', path: 'debtor/mulonga_cairo/1004', reply: blocked })
  await openCustomer(page, '1004', 'quotes')
  const start = await owed(page)
  await expect(rows(page).filter({ hasText: 'Wedding' })).toContainText(/K \d/)

  await quote('Wedding')
  await button(page, 'Convert to Delivery Note').click()
  await expect(dialog(page, 'Are you sure ?')).toContainText('St. Ignatius Catering is blocked from sales.')
  await button(page, 'Confirm').click()
  await expect(rows(page).filter({ hasText: 'Wedding' })).toContainText('processed')
  await quote('Wedding')
  // Awaited first, so that the absence of the other buttons is checked on a window that has been
  // drawn.
  await expect(button(page, 'Print Quote')).toBeVisible()
  await expect(button(page, /Convert|Edit Quote|Delete/)).toHaveCount(0)
  await page.keyboard.press('Escape')

  await quote('Picnic')
  await button(page, 'Convert to Invoice (Export)').click()
  await choose(page, 'Export Country', /Malawi/i)
  await button(page, 'Close').last().click()
  // What was chosen for one quote is no choice for the next.
  await quote('Conference')
  await button(page, 'Convert to Invoice (Export)').click()
  await expect(dialog(page)).toContainText('St. Ignatius Catering is blocked from sales.')
  await button(page, 'Submit').click()
  await refused(page, 'Select a country')
  await choose(page, 'Export Country', /Malawi/i)
  await button(page, 'Submit').click()
  await expect.poll(() => owed(page)).toBeGreaterThan(start)
  expect((await demo.received('convertQuoteToInvoice'))[0]!.body).toMatchObject({ exportCountry: 'MW' })

  // Read again, so that the rise expected from the next invoice can't be met by the one just made.
  const exported = await owed(page)
  await quote('Picnic')
  await button(page, 'Convert to Invoice (Export)').click()
  await expect(page.getByRole('dialog')).toContainText('Export Country')
  await expect(page.getByRole('dialog')).not.toContainText(/Malawi/i)
  await button(page, 'Close').last().click()
  await quote('Picnic')
  await button(page, 'Convert to Invoice').click()
  await button(page, 'Confirm').click()
  await field(page, 'Reference').press('Enter')
  await expect.poll(() => owed(page)).toBeGreaterThan(exported)
  // Passes over popups with another address, so a document opened by a conversion is not mistaken
  // for the quote editor.
  const editor = page.waitForEvent('popup', (popup) => popup.url().includes('quoteData'))
  await button(page, 'Create Quote').click()
  await expect((await editor).getByText('St. Ignatius Catering')).toBeVisible()

  await showBoard(page, 'Sales Flow', 'Delivery Notes')
  const merge = button(page, 'Merge Selected to Invoice')
  await merge.click()
  await told(page, 'Please select at least one delivery note')
  await rows(page).nth(2).getByRole('checkbox').check()
  await merge.click()
  await button(page, 'Confirm!').click()
  await expect(page.getByRole('alertdialog').filter({ hasText: 'Stock not Available' })).toContainText(
    /in stock, [\d.]+ needed/,
  )
  await button(page, 'Cancel').click()
  // The merged note can be turned back into its quote.
  await button(rows(page).nth(2), /^Delete/).click()
  await button(page, 'Confirm').click()
  await told(page, /Delivery Note #\d+ credited successfully/)
  await expect(button(rows(page).first(), /^Delete/)).toBeEnabled()

  // From here the stock check always agrees, so the merge of the other two notes can go through.
  await demo.behave({ path: 'checkStockAvailability', reply: { valid: true } })
  await rows(page).nth(0).getByRole('checkbox').check()
  await rows(page).nth(1).getByRole('checkbox').check()
  // Both numbers are read before the filter hides the first note. A ticked note stays chosen while
  // it is hidden, so the question has to name both, and both must be sent.
  const hidden = await rows(page).nth(0).locator('[data-column=currentsale]').innerText()
  const found = await rows(page).nth(1).locator('[data-column=currentsale]').innerText()
  await typeOver(page.getByRole('searchbox', { name: 'Filter delivery notes...' }), found)
  await expect(rows(page)).toHaveCount(1)
  await button(page, 'Invoice').click()
  for (const note of [hidden, found]) await expect(page.getByRole('alertdialog')).toContainText(`#${note}: K `)
  await button(page, 'Confirm!').click()
  await expect(page).toHaveURL(/invoice-delivery-note\?saleNumber=\d+/)
  expect((await demo.received('mergeDeliveryNotes')).at(-1)!.body).toHaveProperty('saleNumbers.length', 2)
})

test('what the stock covers of a delivery note is invoiced, also to a blocked customer', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openCustomer(page, '1004')
  await editProfile(page).click()
  await page.getByLabel('Block / Hide from Sales').check()
  await button(page, 'Save Profile').click()
  await told(page, 'Customer profile saved')
  await openCustomer(page, '1004', 'delivery')

  const lack = { valid: false, errorMessage: 'French Loaf: 2 in stock, 7 needed' }
  // The shortage is reported for three checks and then no longer, so the check after the quantity
  // was lowered can succeed.
  await demo.behave({ path: 'checkStockAvailability', reply: lack, times: 3 })
  await rows(page).last().getByRole('checkbox').check()
  await button(page, 'Merge Selected to Invoice').click()
  await expect(dialog(page)).toContainText('St. Ignatius Catering is blocked from sales.')
  await button(page, 'Confirm!').click()
  await button(page, 'Lower Quantities').click()

  await expect(page.getByRole('alert').filter({ hasText: 'Stock not Available' })).toContainText('2 in stock, 7 needed')
  // Tried with the quantity unchanged, which is refused. Only after it is lowered to 2 does the
  // invoice go on to the reference.
  await button(page, 'Proceed To Invoice').click()
  await told(page, /Lower the quantities to/)
  await typeOver(rows(page).first().getByRole('textbox'), '2')
  await button(page, 'Proceed To Invoice').click()
  await field(page, 'Reference').press('Enter')
  await told(page, /was invoiced/)
  const [checked, invoiced] = [await demo.received('checkStockAvailability'), await demo.received('convertToInvoice')]
  // The last check has to ask for the lowered 2 and not for the full quantity. What the stock did
  // not cover goes along as one back order line.
  expect(checked.at(-1)!.body).toHaveProperty('items.0.Qty', 2)
  expect(invoiced[0]!.body).toHaveProperty('backOrderItems.length', 1)
})

test('a dollar account shows one balance everywhere, and is paid into dollar safes', async ({ page, signIn, demo }) => {
  await signIn()
  // The search list and the account get their balance from different calls. Both are given 77.5
  // here, and the page has to show it in dollars in all three places.
  await demo.behave({ method: 'POST', path: 'getDebtorBalances', reply: [{ id: '1007', balance: 77.5 }] })
  await demo.behave({ path: 'VerifyBalance', reply: 77.5 })
  await page.goto('/debtor-search')
  await field(page, 'Customer Name').fill('Mwansa')
  await page.keyboard.press('Enter')
  await expect(rows(page)).toHaveCount(1)
  await expect(rows(page)).toContainText('$ 77.5')
  await rows(page).dblclick()
  await expect(balance(page)).toHaveText('$ 77.5')
  await expect(tile(page, 'Outstanding')).toContainText('$ 77.5')

  // No safe the first time. The page must ask again on the next try and not remember the empty
  // list, hence two requests below.
  await demo.behave({ path: 'searchSafes', reply: [], times: 1 })
  await button(rows(page).first(), /^Pay this invoice/).click()
  await told(page, 'No payment accounts/safes available for this currency')
  await button(rows(page).first(), /^Pay this invoice/).click()
  await choose(page, 'Account / Safe', 'Dollar Safe')
  expect(await demo.received('searchSafes')).toMatchObject([{}, { query: { currency: 'US Dollar' } }])
  await button(page, 'Continue').click()
  // "No" declines the receipt and not the payment, so the next attempt finds the invoice paid
  // already.
  await button(page, 'No').click()
  await button(rows(page).first(), /^Pay this invoice/).click()
  await choose(page, 'Account / Safe', 'Dollar Safe')
  await button(page, 'Continue').click()
  await expect(page.getByText(/was paid already/)).toBeVisible()
  await button(page, 'Cancel').click()

  // The service takes a credit in kwacha.
  await button(rows(page).nth(1), /^Credit/).click()
  await button(page, 'Selected Items').click()
  await dialog(page).locator('[data-row]').first().getByRole('checkbox').check()
  // The label and its figure are separate elements, so the text is read from their parent.
  const dollars = figureIn(await dialog(page).getByText('To credit').locator('..').innerText())
  await button(page, 'Submit').click()
  await button(page, 'Confirm').click()
  await choose(page, 'Reason', 'Damaged')
  await press(page, 'Submit')
  await told(page, 'Invoice Credited Successfully')
  // The window shows dollars and the request carries kwacha at 26.4 to the dollar: $ 20 becomes
  // 528. Zero decimals allow a difference below 0.5, for rounding.
  expect(await demo.received('mulonga_cairo/mobile')).toMatchObject([
    { body: { total: expect.closeTo(dollars * 26.4, 0) } },
  ])
  await button(rows(page).nth(1), /^Pay this invoice/).click()
  await expect(dialog(page, 'Select Payment Source')).toContainText(/credited, by \d+: only what is left of it/)
  await button(page, 'Cancel').click()

  // A total in kwacha: the list converts it, 528 / 26.4 = $ 20, while the exported file keeps 528
  // and names K as its currency.
  await demo.behave({ path: 'getByDebtor', reply: [{ currentsale: '9', date: '', user: 'Chanda', total: 528 }] })
  await button(page, 'Refresh').click()
  await showBoard(page, 'Sales Flow', 'Delivery Notes')
  await expect(rows(page)).toContainText(['$ 20'])
  const exported = page.waitForEvent('download')
  await button(page, 'Export').click()
  expect(await readFile(await (await exported).path(), 'utf8')).toMatch(/Total,Currency\r\n9,.*,528,K$/)
  // Nobody says whether a dollar customer's quote is in dollars.
  await showBoard(page, 'Sales Flow', 'Quotes')
  // Waits for rows to be there, since an empty list would meet the next check without showing
  // anything.
  await expect(rows(page).first()).toContainText(/\d/)
  await expect(rows(page).filter({ hasText: /[K$] \d/ })).toHaveCount(0)
})

test('whoever pays an invoice sees what was paid for it, and what else was paid since', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openCustomer(page, '1004')
  await button(rows(page).first(), /^Pay this invoice/).click()
  await expect(dialog(page)).toContainText('Select Payment Source')
  await button(page, 'Cancel').click()

  // A colleague entered it from the bank statement.
  const entered = { amount: await amountOf(rows(page).first()), description: 'EFT 88', User: 'Natasha' }
  const today = toDateText(new Date())
  await demo.behave({ path: 'debtor/mulonga_cairo/Payments', reply: [{ ...entered, Date: `${today} 09:00:00` }] })
  await button(rows(page).first(), /^Pay this invoice/).click()
  await expect(dialog(page, 'Paid before?')).toContainText(/K [\d.,]+ was booked as "EFT 88" already/)
  await button(page, 'Cancel').click()

  // The first run of digits in the row serves as the invoice number. With it in the description,
  // even a payment of K 5 counts towards this invoice.
  const number = /\d+/.exec(await rows(page).first().innerText())![0]
  const part = { ...entered, amount: 5, description: `Invoice ${number}`, Date: '2026-01-05 09:00:00' }
  await demo.behave({ path: 'debtor/mulonga_cairo/Payments', reply: [part] })
  await button(rows(page).first(), /^Pay this invoice/).click()
  await expect(dialog(page, 'Paid before?')).toContainText('K 5 was paid for it already.')
  await button(page, 'Cancel').click()

  // The words of other payments say nothing for certain: whoever pays sees them.
  const unclear = { ...part, amount: 9000, description: `October, cheque ${number}` }
  await demo.behave({ path: 'debtor/mulonga_cairo/Payments', reply: [unclear] })
  await button(rows(page).first(), /^Pay this invoice/).click()
  // The `s` flag lets `.` cross line breaks, as the note and the payment may stand on separate
  // lines.
  await expect(dialog(page, 'Select Payment Source')).toContainText(/Also paid since then.*K 9,000, October, cheque/s)
  await button(page, 'Cancel').click()

  // Some of it was paid before, and the button would book all of it.
  await demo.behave({ path: 'debtor/mulonga_cairo/Payments', reply: [] })
  // The customer owes 1 less than the invoice amount, so paying it in full would leave 1 over on
  // the account.
  await demo.behave({ path: 'VerifyBalance', reply: entered.amount - 1 })
  await button(rows(page).first(), /^Pay this invoice/).click()
  await expect(dialog(page, 'Pay more than is owed?')).toContainText('What is paid above that stays on the account.')
  await button(page, 'Cancel').click()

  await demo.behave({ path: 'VerifyBalance', reply: -12.5 })
  await button(rows(page).first(), /^Pay this invoice/).click()
  // A balance of -12.5 is credit, and is told as owing K 0 and not as a negative debt.
  await expect(dialog(page, 'Pay more than is owed?')).toContainText('This customer owes K 0.')
  await choose(page, 'Account / Safe', 'Main Safe')
  await button(page, 'Cancel').click()

  // While the window is open.
  await demo.behave({ path: 'VerifyBalance', reply: entered.amount })
  await button(rows(page).first(), /^Pay this invoice/).click()
  await choose(page, 'Account / Safe', 'Main Safe')
  // Changed between opening the window and Continue. Payments have to be read again at that point
  // and compared with the first reading, and nothing may be booked when a new one turns up.
  await demo.behave({ path: 'debtor/mulonga_cairo/Payments', reply: [part] })
  await button(page, 'Continue').click()
  await expect(dialog(page, 'Select Payment Source')).toContainText(`Invoice ${number} was paid meanwhile.`)
  expect(await demo.received('accountInvoicePayment')).toEqual([])
  await button(page, 'Cancel').click()

  // What was paid couldn't be read as the window opened, so nothing is known to be new.
  await demo.behave({ path: 'debtor/mulonga_cairo/Payments', status: 503, times: 1 })
  await button(rows(page).first(), /^Pay this invoice/).click()
  await expect(dialog(page, 'Select Payment Source')).toContainText('What was paid for it could not be read.')
  await choose(page, 'Account / Safe', 'Main Safe')
  await button(page, 'Continue').click()
  // Without a first reading there is nothing to compare with, so a payment found on Continue can't
  // be called new and does not stop this one. Exactly one booking also confirms that none of the
  // earlier attempts sent any.
  await expect.poll(() => demo.received('accountInvoicePayment')).toHaveLength(1)
})

test("another store's invoices are only printed, and never in bulk from here", async ({ page, signIn, demo }) => {
  await signIn()
  await openCustomer(page, '1008')
  await page.getByRole('searchbox', { name: 'Filter invoices...' }).fill('kabwata')
  const theirs = rows(page).first()
  await expect(theirs).toContainText('Kabwata - #')
  // `all()` takes the rows as they are and does not wait, so it comes after the check that the
  // filtered list is shown. The total has to be that of the filtered rows.
  const found = await Promise.all((await rows(page).all()).map(amountOf))
  const sum = found.reduce((total, amount) => total + amount, 0)
  expect(figureIn(await page.getByText(/^Total Amount/).innerText())).toBeCloseTo(sum, 2)
  await expect(button(theirs, /^(Pay|Credit)/)).toHaveCount(0)
  const printed = page.waitForEvent('popup')
  await button(theirs, /^Original Doc/).click()
  await expect(await printed).toHaveURL(/mulonga_kabwata\/invoice\/.*reprint=false/)

  await theirs.getByRole('checkbox').check()
  await button(page, 'Print Bulk invoices (1)').click()
  await told(page, 'None of the selected invoices')
  // With no invoice of this store among the chosen ones, the request must not be sent at all.
  expect(await demo.received('zephra/download')).toEqual([])
  await page.getByRole('searchbox', { name: 'Filter invoices...' }).fill('cairo')
  await rows(page).first().getByRole('checkbox').check()
  // Counts two, because the Kabwata invoice stays ticked while the filter hides it. It is then
  // left out and named in the message.
  await button(page, 'Print Bulk invoices (2)').click()
  await told(page, /Not printed: 1 of .*Kabwata/)
  await expect(button(page, 'Print Bulk invoices (1)')).toBeEnabled()
  const refresh = button(page.getByRole('region', { name: 'Operations Hub' }), 'Refresh')
  // An empty list for a single refresh. Ticks count only while their invoice is in the list, and
  // count again once it is back.
  await demo.behave({ path: 'mulonga_cairo/invoices', reply: [], times: 1 })
  await refresh.click()
  await expect(button(page, 'Print Bulk invoices (0)'), 'what another period holds is not printed').toBeDisabled()
  await refresh.click()
  await expect(button(page, 'Print Bulk invoices (1)')).toBeEnabled()
  // With the filter gone, ticking and unticking everything clears the tick left over from before
  // too.
  await page.getByRole('searchbox', { name: 'Filter invoices...' }).fill('')
  await page.getByRole('checkbox', { name: 'Select All' }).check()
  await page.getByRole('checkbox', { name: 'Select All' }).uncheck()
  await expect(button(page, 'Print Bulk invoices (0)')).toBeDisabled()
  // Exactly one number, from Cairo Road: the Kabwata invoice was ticked but may not be part of
  // what is sent.
  expect((await demo.received('zephra/download'))[0]!.body).toMatchObject({
    group: 'MULONGA',
    auditNumbers: [expect.stringMatching(/Cairo Road>\d+$/)],
  })

  await showBoard(page, 'Collections', 'Payments')
  const payment = rows(page).filter({ hasText: 'Kabwata' }).first()
  // A payment of the other store can be printed and its documents opened, but not deleted here.
  // The receipt comes from that store's own address.
  await expect(button(payment, /^Delete/)).toHaveCount(0)
  const receipt = page.waitForEvent('popup')
  await button(payment, /^Print/).click()
  await expect(await receipt).toHaveURL(/mulonga_kabwata\/openPayment/)
  await button(payment, /^Documents/).click()
  await expect(page.getByRole('region', { name: /Customer Payment \(#\d+\)/ })).toBeVisible()
})

test('what cannot be loaded says so in its place, and stops nothing else', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/debtor-update')
  await expect(field(page, 'Customer Name')).toBeVisible()

  // The customer fails once, so Retry can bring it back, while layby and balance go on failing.
  // All three are set before the page opens and asks for them.
  await demo.behave({ method: 'GET', path: /debtor\/\w+\/1001$/, status: 503, times: 1 })
  await demo.behave({ path: 'layby/', status: 503 })
  await demo.behave({ path: 'VerifyBalance', status: 503 })
  await page.goto('/debtor-update?id=1001')
  await expect(button(page, 'Retry')).toBeVisible()
  await expect(editProfile(page)).toHaveCount(0)
  // Without a customer there is no statement to mail, so the button is off until Retry has loaded
  // one.
  await expect(button(page, 'Email')).toBeDisabled()
  await button(page, 'Retry').click()
  await expect(page.getByText('The balance could not be checked')).toBeVisible()
  await expect(rows(page).first()).toContainText('R ')
  await showBoard(page, 'Insights', 'Layby Items')
  await expect(page.getByText('Failed to load layby items')).toBeVisible()
  // A 0 would claim that there are no laybys, when in fact they could not be read.
  await expect(tile(page, 'Open Layby')).not.toContainText('0')
  // Each failure is told where its content would be, so no notice may pop up on top of that.
  await expect(notices(page)).toHaveCount(0)
})
