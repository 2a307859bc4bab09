/*
 * Walks through the customer schemes of a store from start to finish: lay-by, head-office
 * accounts, loyalty and the sign-up for the mobile service. Each test works against a demo server
 * whose next answers can be made to fail, be refused or differ. A fault set with a count of one
 * hits the next matching request, so it has to be set just before the step it is meant for, and
 * repeating the step then succeeds. What was sent is checked afterwards in the server's list of
 * received requests, which covers the whole test.
 */
import type { Locator } from '@playwright/test'
import { dialog, press, refused, row, scan, told, type, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

test('a lay-by customer is linked to an account and shows an overdue sale', async ({ page, signIn, demo }) => {
  await signIn()
  await demo.behave({ path: 'layby/mulonga_cairo/customers', status: 503, times: 1 })
  await page.goto('/Layby')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  // A list that failed to load must not pass for an empty one.
  await expect(page.getByText('No layby customers found')).toHaveCount(0)
  await press(page, 'Retry')

  await page.getByRole('button', { name: /Link.*Ruth Chileshe/ }).click()
  await page.getByLabel('Search Debtors').fill(' ruth ')
  await page.keyboard.press('Enter')
  await page.getByRole('radio', { name: 'Ruth Chileshe' }).check()
  // A second search replaces the results, but the debtor ticked before has to stay selected
  // although it is no longer among them.
  await page.getByLabel('Search Debtors').fill('lodge')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('radio', { name: 'Zambezi Sun Lodge' })).toBeVisible()
  await expect(page.getByText('Ruth Chileshe (Id: 1039)')).toBeVisible()
  await demo.behave({ path: 'debtor-link', status: 409, reply: { message: 'The account is blocked' }, times: 1 })
  await press(page, 'Link Selected Debtor')
  await refused(page, 'The account is blocked')
  // The refusal was for one request only. The same button works again without a new choice, so the
  // selection has to outlast the error.
  await press(page, 'Link Selected Debtor')
  await told(page, 'Debtor linked to layby customer')

  await page.getByRole('button', { name: /View.*Ruth Chileshe/ }).click()
  await expect(page.getByRole('heading', { name: 'Layby Customer: Ruth Chileshe' })).toBeVisible()
  await expect(row(page, 'Paid')).toHaveCount(1)
  await page.getByRole('tab', { name: 'Payments' }).click()
  await expect(row(page, '1039')).toHaveCount(7)
  await page.getByRole('tab', { name: 'Overdue' }).click()
  await expect(row(page, '2 months')).toHaveCount(1)
  // Reads the amount from the only overdue row instead of fixing it here, so the total has to
  // agree with whatever the demo data hold.
  const owed = await row(page, '2 months').locator('[data-column=remainingAmount]').innerText()
  await expect(page.getByText('Total Overdue Amount:').locator('..')).toContainText(owed)
  const download = page.waitForEvent('download')
  await press(page, 'Export')
  expect((await download).suggestedFilename()).toMatch(/^layby_overdue_/)
})

test('a head-office customer is created, gains and loses a dollar account, and prints its statement', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/main-debtors')
  await press(page, 'Add Franchise Customer')
  await page.getByLabel('Debtor Name / Business Name').fill('Builders Union')
  // Limited to POST, so that reading the list under the same path doesn't use up the refusal.
  await demo.behave({ method: 'POST', path: 'mainDebtor', status: 409, reply: { message: 'Name in use' }, times: 1 })
  await press(page, 'Create Customer')
  await refused(page, 'Name in use')
  await press(page, 'Create Customer')
  await expect(row(page, 'Builders Union')).toHaveCount(1)
  await press(page, 'Add Franchise Customer')
  // Differs from the existing name only in its capitals, so the search for duplicates has to
  // ignore case.
  await typeOver(page.getByLabel('Debtor Name / Business Name'), 'builders union')
  await press(page, 'Create Customer')
  await expect(dialog(page, 'Created before?')).toContainText('Builders Union (7) has an account already')
  await press(page, "Don't Create")
  await press(page, 'Close')

  await demo.behave({ path: 'mainDebtor/mulonga_cairo/7', status: 503, times: 1 })
  await row(page, 'Builders Union').dblclick()
  await expect(page.getByText('No stores found')).toBeVisible()
  // Without the loaded record there must be no way to save, or empty fields could replace the
  // stored ones.
  await expect(page.getByRole('button', { name: 'Update', exact: true })).toHaveCount(0)
  await press(page, 'Retry')
  await page.getByLabel('Account Reference').fill('GRP-7')
  // Saving reads the record afresh before it writes. That read fails here, so no PUT may go out,
  // as the empty list below confirms.
  await demo.behave({ method: 'GET', path: 'mainDebtor/mulonga_cairo/7', status: 503, times: 1 })
  await press(page, 'Update')
  await expect(page.getByText('Could not update the franchise customer')).toBeVisible()
  await press(page, 'Dismiss')
  await page.getByLabel('Address').fill('Typed after the failure')
  expect(await demo.received('mainDebtor', 'PUT')).toEqual([])
  // Stands for a change made elsewhere while the form was open: the name now ends in Ltd, which
  // the form hasn't seen.
  const changedMeanwhile = { id: 7, name: 'Builders Union Ltd', accid_ref: null, countryOfOrigin: 'ZM' }
  await demo.behave({ method: 'GET', path: 'mainDebtor/mulonga_cairo/7', reply: changedMeanwhile, times: 1 })
  await press(page, 'Update')
  await told(page, 'Franchise customer updated')
  // The body is the fresh record with only the two edited fields laid over it, so the new name
  // survives. The address typed after the failed attempt is included, and that attempt has left no
  // PUT of its own.
  expect(await demo.received('mainDebtor', 'PUT')).toMatchObject([
    { body: { ...changedMeanwhile, accid_ref: 'GRP-7', Adress: 'Typed after the failure' } },
  ])

  await press(page, 'Select Store')
  await page.getByLabel('Customer Name').fill('Mwansa')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: /Select.*Mwansa & Sons/ }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // Drops everything but digits, points and minus signs, so that "$ 1,234.50" becomes 1234.5.
  const figure = async (place: Locator) => Number((await place.innerText()).replace(/[^\d.-]/g, ''))
  // The dialog shows the same amount while it fades.
  const dollars = await figure(page.getByRole('table', { name: 'Stores' }).getByText(/^\$ /))
  // The balance in kwacha is the dollar amount times 26.4, so 100 dollars would show as K 2,640.
  // The comparison allows a difference below 0.05 for rounding, and polls because the balance may
  // follow later.
  await expect.poll(() => figure(page.getByText(/^\s*BALANCE: K/))).toBeCloseTo(dollars * 26.4, 1)

  await press(page, 'Select Store')
  await expect(page.getByLabel('Customer Name')).toHaveValue('Mwansa')
  // Counts the requests of the whole test, not just those since the dialog was reopened.
  await expect.poll(async () => (await demo.received('getTotalOwed')).length).toBe(3)
  await press(page, 'Close')

  // The wait starts before the press, since a window that opens quickly would otherwise be missed.
  const statement = page.waitForEvent('popup')
  await press(page, 'Print Statement')
  await expect((await statement).getByRole('heading')).toHaveText('Statement of Builders Union Ltd')

  await page.getByRole('button', { name: /Delete.*Mwansa/ }).click()
  await press(page, 'Yes, delete it!')
  await told(page, 'Store Removed Successfully')
  await expect(page.getByText('No stores found')).toBeVisible()
})

test('a store registers for loyalty and adds a scanned card', async ({ page, signIn, demo }) => {
  await signIn({ store: 'mulonga_ndola' })
  await demo.behave({ path: 'mulonga_ndola/settings', status: 503, times: 1 })
  await page.goto('/LoyaltySetup')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  // While it is unknown whether settings exist, the page mustn't offer to create them.
  await expect(page.getByRole('button', { name: 'Create Settings' })).toHaveCount(0)
  await press(page, 'Retry')
  await expect(page.getByText('No loyalty settings exist')).toBeVisible()
  await typeOver(page.getByLabel('Minimum Value'), '0')
  await typeOver(page.getByLabel('Percentage value'), '5')
  await typeOver(page.getByLabel('Point Value'), '1')
  // This refusal is carried by the success field of the reply, so the page has to read the body
  // and can't go by a failed request alone.
  await demo.behave({ path: 'register/store', reply: { success: false, message: 'No subscription' }, times: 1 })
  await press(page, 'Create Settings')
  await expect(page.getByText('No subscription')).toBeVisible()
  await press(page, 'OK')
  await press(page, 'Create Settings')
  await expect(page.getByText('Loyalty settings saved successfully!')).toBeVisible()
  // The settings are saved, but reading them back fails once. The page still has to offer Update
  // instead of Create.
  await demo.behave({ path: 'mulonga_ndola/settings', status: 503, times: 1 })
  await press(page, 'OK')
  await expect(page.getByRole('button', { name: 'Update Settings' })).toBeVisible()
  await typeOver(page.getByLabel('Percentage value'), '7')
  await press(page, 'Retry')
  await expect(page.getByRole('button', { name: 'Retry' })).toHaveCount(0)
  // Retry loads the stored settings without wiping what was typed meanwhile. Cancel then drops the
  // 7 and shows the stored 5.
  await expect(page.getByLabel('Percentage value'), 'typed before "Retry"').toHaveValue('7')
  await press(page, 'Cancel')
  await expect(page.getByLabel('Percentage value')).toHaveValue('5')
  await expect(page.getByLabel('Minimum Value')).toHaveValue('0')
  await typeOver(page.getByLabel('Percentage value'), '50')
  // Half of K 100 is K 50. With a point value of 1 that makes 5,000 points, so each point is worth
  // K 0.01.
  await expect(page.getByText('A sale of K 100 earns 5,000 points, worth K 50.')).toBeVisible()
  await typeOver(page.getByLabel('Percentage value'), '2.5')
  await expect(page.getByText('Whole numbers only')).toBeVisible()
  await expect(page.getByText('A sale of K 100'), 'what it earns is said of no refused entry').toHaveCount(0)
  await typeOver(page.getByLabel('Percentage value'), '50')
  await press(page, 'Update Settings')
  await expect(page.getByText('Give back 50 % of each sale?')).toBeVisible()
  // Going back must send nothing: the check below finds a single PUT, the one with 8.
  await press(page, 'Back')
  await typeOver(page.getByLabel('Percentage value'), '8')
  // Differs from the form in the point value and the minimum. The update has to keep both from
  // this fresh answer and change only the percentage, to 8.
  const changedMeanwhile = { percentage: 5, point_value: 2, mininum_value: 50 }
  await demo.behave({ method: 'GET', path: 'mulonga_ndola/settings', reply: { data: changedMeanwhile }, times: 1 })
  await press(page, 'Update Settings')
  await press(page, 'OK')
  expect(await demo.received('mulonga_ndola/settings', 'PUT')).toMatchObject([
    { body: { ...changedMeanwhile, percentage: 8 } },
  ])

  await page.goto('/LoyaltyCustomers')
  await expect(row(page, 'Sibeso')).toHaveCount(1)
  // The scanned card narrows the list to its holder, so Sibeso disappears and Taonga's row
  // remains.
  await scan(page, '29000014')
  await expect(row(page, 'Sibeso')).toHaveCount(0)
  await row(page, 'Taonga').click()
  await expect(page.getByRole('dialog')).toContainText('Customer: Taonga Nyirenda')
  await press(page, 'Close')
  await press(page, 'Add Customer')
  await expect(page.getByLabel('Loyalty Card Barcode')).toBeFocused()
  await scan(page, '29990001')
  // Typed straight after the scan, so the scanned code has to move the focus on to the name.
  await type(page, 'Misozi')
  await page.getByRole('textbox', { name: 'Contact' }).fill('0977000111')
  await demo.behave({ path: 'register/customer', reply: { success: false, message: 'Card is blocked' }, times: 1 })
  await page.keyboard.press('Enter')
  await refused(page, 'Card is blocked')
  await press(page, 'Submit')
  await expect(row(page, '29990001')).toContainText('Misozi')
  // The refused attempt is in the list too, so the last request is the one that counts. toEqual
  // allows no further fields in the body.
  expect((await demo.received('register/customer')).at(-1)!.body).toEqual({
    barcode: '29990001',
    name: 'Misozi',
    surname: '',
    contact: '0977000111',
    email: '',
  })
})

test('a store signs up for the mobile service under its own details', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/DrovixMobileSetup')
  await press(page, 'Sign Up')
  // All the missing entries are reported at once and the focus goes to the first of them, which is
  // why the next text is typed without a click.
  await expect(page.getByText(/ is required/)).toHaveCount(3)
  await expect(page.getByLabel('Username')).toBeFocused()
  await type(page, 'admin')
  await page.getByLabel('Password').fill('secret1')
  await page.getByLabel('Dealer/Branch Identifier').fill('B-17')
  await page.keyboard.press('Enter')
  await expect(page.getByText('This username is taken')).toBeVisible()
  // Returns to the form with its entries kept: only the username is changed before the second
  // attempt.
  await press(page, 'Try Again')
  await page.getByLabel('Username').fill('cairo')
  await press(page, 'Sign Up')
  await press(page, 'Continue to Dashboard')
  await expect(page).toHaveURL(/\/dashboard/)
  // The tax number, telephone and email were never typed here, so the page has to take them from
  // the store's own details. The store itself is named in the db header, encoded as Base64.
  expect((await demo.received('auth/signUp')).at(-1)).toMatchObject({
    headers: { db: btoa('mulonga_cairo') },
    body: {
      username: 'cairo',
      localID: 'B-17',
      tpin: '1002345678',
      dealerUserPhone: '0977 410 101',
      email: expect.stringContaining('@'),
    },
  })
})
