/*
 * Changes the settings of a store page by page: switches and logo, mail, invoicing, shortcut keys
 * and store groups. Most tests follow one pattern: sign in, plant one failure in the demo service,
 * save, see the refusal, save again and compare the second request. Two rules run through them:
 * nothing may be saved while something it depends on couldn't be read, and a refused save must
 * keep what was entered. An answer planted with a count is used up by that many requests, so it
 * must be set right before the step meant to meet it.
 */
import { choose, dialog, field, press, refused, told, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

/**
 * Makes a file of exactly the given size, filled with one letter, so that its encoded form is
 * predictable when the saved logo is checked.
 */
const logoOf = (bytes: number) => ({ name: 'logo.png', mimeType: 'image/png', buffer: Buffer.alloc(bytes, 'A') })

test('switches, logo and names outlive a refused save and a reload', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/SystemSettings')
  await page.getByLabel('Hide Next Sale').check()
  await page.getByLabel('Check Digit').uncheck()
  await page.getByLabel('Store Name').fill('Mulonga Fresh Ltd')
  await page.getByLabel('Internal Shop Reference').fill('Cairo Road Shop')
  await expect(page.getByLabel('Max Offline Hours')).toBeHidden()
  // The limit is 200,000 bytes and is itself allowed: one byte more is refused here, and the exact
  // size passes below.
  await page.locator('input[type=file]').setInputFiles(logoOf(200_001))
  await told(page, 'Image size must not exceed 200kbs')
  // Nine bytes are far under the limit, so only the type can be the reason for this refusal.
  await page.locator('input[type=file]').setInputFiles({ ...logoOf(9), name: 'logo.pdf', mimeType: 'application/pdf' })
  await told(page, 'Only PNG and JPEG files are allowed.')
  await expect(page.getByAltText('Shop logo')).toBeHidden()
  await page.locator('input[type=file]').setInputFiles(logoOf(200_000))
  await expect(page.getByAltText('Shop logo')).toBeAttached()

  await demo.behave({ path: 'addLogo', status: 400, reply: { message: 'The disk is full' }, times: 1 })
  await press(page, 'Save Settings')
  await expect(page.getByText('Could not Set Logo')).toBeVisible()
  // The logo is sent before the other settings. When it is refused the save stops there, so no
  // half of the form is stored.
  expect(await demo.received('saveBasicSettings')).toEqual([])
  // Enter in a field saves like the button does, and the logo that was refused is sent again with
  // the rest.
  await page.getByLabel('Store Name').press('Enter')
  await told(page, 'Settings saved successfully')
  await expect(page.getByText('Not saved yet')).toBeHidden()

  await page.reload()
  await expect(page.getByLabel('Hide Next Sale')).toBeChecked()
  await expect(page.getByLabel('Check Digit')).not.toBeChecked()
  // This switch was never touched; saving the others must not turn it off.
  await expect(page.getByLabel('VAT', { exact: true })).toBeChecked()
  await expect(page.getByLabel('Store Name')).toHaveValue('Mulonga Fresh Ltd')
  await expect(page.getByLabel('Internal Shop Reference')).toHaveValue('Cairo Road Shop')
  await expect(page.getByAltText('Shop logo')).toHaveAttribute('src', /base64,QUFB/)
})

test('nothing is saved without every read, the VAT answer and the offline hours', async ({ page, signIn, demo }) => {
  await signIn()
  // Without a count the break lasts until another answer is planted for the same path, so the page
  // can't recover by itself.
  await demo.behave({ path: 'systemsetting/', breaks: true })
  await page.goto('/SystemSettings')
  await expect(page.getByText("so they can't be changed")).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save Settings' })).toBeHidden()

  // The switch arrives as the string "0", which JavaScript takes as true; it has to be read as
  // off.
  await demo.behave({ path: 'systemsetting/', reply: { priceMakesPrice: '0' } })
  // Two failures: one for the load after Retry, one for the save that asks again for the VAT
  // answer. The third request gets through, so the save can go on.
  await demo.behave({ path: 'TPIN/', status: 500, times: 2 })
  await press(page, 'Retry')
  await expect(page.getByText('Nothing can be saved until it is')).toBeVisible()
  await expect(page.getByLabel('Scale Price Makes Price')).not.toBeChecked()
  // The missing offline hours are noticed first, before anything is asked of the service.
  await press(page, 'Save Settings')
  await told(page, 'Please enter a valid Max Offline Hours (minimum 1)')
  await typeOver(page.getByLabel('Max Offline Hours'), '12')
  await press(page, 'Save Settings')
  await expect(page.getByText('so nothing was saved')).toBeVisible()
  expect(await demo.received('saveBasicSettings')).toEqual([])

  await demo.behave({ path: 'max-offline-hours', status: 400, reply: { message: 'Not today' }, times: 1 })
  await page.getByLabel('Max Offline Hours').press('Enter')
  await expect(page.getByText('Not today')).toBeVisible()
  // A refusal of the hours alone still leaves the page marked as unsaved, although its other parts
  // may have gone through.
  await expect(page.getByText('Not saved yet')).toBeVisible()
  await page.getByLabel('Max Offline Hours').press('Enter')
  await told(page, 'Settings saved successfully')
  await expect(page.getByText('Not saved yet')).toBeHidden()
  // The VAT answer that was missing at first has reached the saved settings.
  expect((await demo.received('saveBasicSettings'))[0]).toMatchObject({ body: { hasVat: true } })
  expect((await demo.received('max-offline-hours'))[1]).toMatchObject({ body: { hours: 12 } })
})

test('addresses that are typed one after the other are added whole, however slow the answers are', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/email-setup/4101?database=mulonga_cairo')
  // Each address takes over a second to type at 60 ms a key, for instance 26 × 60 = 1560 ms for
  // the second one. An answer after 500 ms therefore falls into the typing of the next address,
  // which would lose letters if the answer emptied the field.
  await demo.behave({ path: 'addEmailToStore', delay: 500 })
  // The only click. The focus has to stay in the field through all three additions.
  await field(page, 'Email address').click()
  const addresses = ['joseph@mulonga.example', 'mary.banda@mulonga.example', 'natasha@mulonga.example']
  for (const address of addresses) {
    await page.keyboard.type(address, { delay: 60 })
    await page.keyboard.press('Enter')
  }
  for (const address of addresses) await expect(page.getByText(address, { exact: true })).toBeVisible()
})

test('the mail server is saved, and report addresses come and go', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/SystemSettings')
  await press(page, 'Email Setup')
  await press(page, 'Email port Settings')
  await typeOver(page.getByLabel('Server', { exact: true }), 'smtp.office.example')
  await typeOver(page.getByLabel('Port', { exact: true }), '465')
  await typeOver(page.getByLabel('Username', { exact: true }), 'cairo')
  await demo.behave({ path: 'setEmailSettings', status: 400, reply: { message: 'No such server' }, times: 1 })
  await press(page, 'Submit')
  await refused(page, 'No such server')
  await press(page, 'Submit')
  await told(page, 'Email server saved')
  // The port was typed as text and must be sent as a number.
  expect((await demo.received('setEmailSettings'))[1]!.body).toMatchObject({
    server: 'smtp.office.example',
    port: 465,
    username: 'cairo',
  })

  await press(page, 'Email Setup')
  await press(page, 'daily Email setup')
  await expect(page.getByRole('cell', { name: 'owner@mulonga.example', exact: true })).toBeVisible()
  await page.getByLabel('Email address', { exact: true }).fill('audit@mulonga.example')
  await press(page, 'Add Email')
  await expect(page.getByRole('cell', { name: 'audit@mulonga.example', exact: true })).toBeVisible()
  await expect(page.getByLabel('Email address', { exact: true })).toHaveValue('')
  // Differs from the address just added only by a capital letter, and still counts as the same
  // one.
  await page.getByLabel('Email address', { exact: true }).fill('Audit@mulonga.example')
  await press(page, 'Add Email')
  await told(page, 'Email Audit@mulonga.example added already!')
  await page.getByRole('button', { name: /Delete.*owner@/ }).click()
  await press(page, 'Yes, delete it!')
  await told(page, 'The email has been successfully deleted.')
  await expect(page.getByText('owner@mulonga.example')).toBeHidden()

  // The database name comes from the address bar, so it must be matched against the account's
  // stores before any request uses it.
  await page.goto('/email-setup/4101?database=somebody_else')
  await expect(page.getByText('names no store of your account')).toBeVisible()
  expect(await demo.received('somebody_else')).toEqual([])
})

test('a store without a customer number has report addresses too', async ({ page, signIn }) => {
  await signIn()
  await page.addInitScript(() => {
    const store = JSON.parse(localStorage.getItem('preferences.currentStore')!)
    // Empties the customer number in the store that the session keeps, before the app reads it.
    // The entry has to exist by then, so signIn comes first.
    localStorage.setItem('preferences.currentStore', JSON.stringify({ ...store, CustomerID: '' }))
  })
  await page.goto('/SystemSettings')
  await press(page, 'Email Setup')
  await press(page, 'daily Email setup')
  await expect(page.getByRole('cell', { name: 'owner@mulonga.example', exact: true })).toBeVisible()
})

test('Smart Invoice is set up on the second try, under the same id', async ({ page, signIn, demo }) => {
  await signIn()
  // The service answers that invoicing isn't set up yet, which makes the setup button appear.
  await demo.behave({ path: 'checkSmartInvoicing', reply: false })
  await page.goto('/SystemSettings')
  await press(page, 'Smart Invoice Setup')
  await page.getByLabel('Branch Code:').fill('000')
  await page.getByLabel('Device Serial No:').fill('SN-17')
  await demo.behave({
    path: 'zra_monitoringinfo',
    method: 'POST',
    status: 400,
    reply: { message: 'Unknown device' },
    times: 1,
  })
  await press(page, 'Submit')
  await refused(page, 'Unknown device')
  await press(page, 'Submit')
  await expect(page.getByRole('button', { name: 'Smart Invoice Setup' })).toBeHidden()
  const [first, second] = await demo.received('zra_monitoringinfo', 'POST')
  expect(first!.body).toEqual({
    createdUser: 'QorvSoft',
    localid: expect.any(String),
    bhfId: '000',
    dvcSrlNo: 'SN-17',
    tpin: '1002345678',
  })
  // The local id is made once and kept over the refusal. A new one for each try could register the
  // same device twice.
  expect(second!.body).toEqual(first!.body)
})

test('keys are assigned by pressing them, and saved under the id that was loaded', async ({ page, signIn, demo }) => {
  await signIn()
  // The first read of the keys fails. Saving then would overwrite keys that nobody has seen, so
  // the button stays away until Retry succeeds.
  await demo.behave({ path: '/keys', status: 500, times: 1 })
  await page.goto('/Shortcuts')
  await expect(page.getByText("so they can't be changed")).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save Shortcuts' })).toBeHidden()
  await press(page, 'Retry')

  await press(page, 'Reset to Defaults')
  await expect(page.getByText('Current shortcuts: 26/32')).toBeVisible()
  // Both refused keys belong to other functions, and a refusal leaves the field as it was.
  await page.getByLabel('Open Drawer').press('F7')
  await told(page, 'Shortcut "F7" is already assigned to "layBuyPay"')
  await page.getByLabel('Open Drawer').press('F5')
  await told(page, 'Shortcut "F5" is already assigned to "Trellan Payment"')
  // Enter is taken as the key to assign here; it does not submit the page.
  await page.getByLabel('Open Drawer').press('Enter')
  await told(page, 'Shortcut "Open Drawer" set to "ENTER"')
  // A plain letter is not accepted as a shortcut, so the default HOME is still there after the
  // reload.
  await page.getByLabel('Log Out', { exact: true }).press('a')
  expect(await demo.received('keys/update')).toEqual([])

  await demo.behave({ path: 'keys/update', status: 500, times: 1 })
  await press(page, 'Save Shortcuts')
  await told(page, 'Failed to save shortcuts. Please try again.')
  await press(page, 'Save Shortcuts')
  await told(page, 'Shortcuts saved successfully!')
  // The id is the one that came with the loaded keys, so the update meets that record instead of
  // making another.
  expect((await demo.received('keys/update'))[1]!.body).toMatchObject({ id: '1', PC: '' })
  await page.reload()
  await expect(page.getByLabel('Open Drawer')).toHaveValue('ENTER')
  await expect(page.getByLabel('Log Out', { exact: true })).toHaveValue('HOME')
})

test('a key that starts two functions is not saved', async ({ page, signIn, demo }) => {
  await signIn()
  // The clash comes from the service, not from a key press, so the check made while assigning
  // can't catch it.
  const doubled = [{ id: 1, Cash: 'F2', OpenDrwer: 'F2', Card: '' }]
  await demo.behave({ path: '/keys', method: 'GET', reply: doubled })
  await page.goto('/Shortcuts')
  // Changes a third function only. Saving still has to look at all keys and name both owners of
  // F2.
  await page.getByLabel('Card Payment').press('F3')
  await press(page, 'Save Shortcuts')
  await told(page, '"F2": Cash Payment, Open Drawer')
  expect(await demo.received('keys/update')).toEqual([])
})

test('Tab walks through the key fields, and is assigned only in one that was clicked', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/Shortcuts')
  await press(page, 'Clear All')
  // The field got its focus without a click, so Tab moves on and leaves it empty. Otherwise nobody
  // could walk through the page by keyboard.
  await page.getByLabel('Cash Payment').press('Tab')
  await expect(page.getByLabel('Card Payment')).toBeFocused()
  // Only the release is sent, as Windows browsers commonly report no press for this key. The page
  // has to listen for the release too.
  await page.keyboard.up('PrintScreen')
  await expect(page.getByLabel('Card Payment')).toHaveValue('PRINTSCREEN')
  await expect(page.getByLabel('Cash Payment')).toHaveValue('')

  // A click makes the field take the next Tab as its key. That holds for one Tab: the second moves
  // the focus on.
  await page.getByLabel('Load Table').click()
  await page.keyboard.press('Tab')
  await expect(page.getByLabel('Load Table')).toHaveValue('TAB')
  await expect(page.getByLabel('Load Table')).toBeFocused()
  await page.keyboard.press('Tab')
  await expect(page.getByLabel('Save Table')).toBeFocused()

  await page.getByLabel('Save Table').click()
  // Shift+Tab goes back even from a clicked field, so there is a way out that assigns nothing.
  await page.keyboard.press('Shift+Tab')
  await expect(page.getByLabel('Load Table')).toBeFocused()
  await expect(page.getByLabel('Save Table')).toHaveValue('')
})

test('a new store group takes a member under the settings that the form shows', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/stock/store-groups?invoicer=mulonga_cairo')
  await press(page, 'Create Franchise Group')
  await page.getByLabel('Group Name').fill('Northern')
  await choose(page, 'Price Used', 'Price 2')
  await page.getByLabel('Invoices External Groups').check()
  await press(page, 'Submit')
  await press(page, 'Create Franchise Group')
  // Group names are compared without case and outer spaces, so this one equals Northern. The
  // message quotes it trimmed.
  await page.getByLabel('Group Name').fill('northern ')
  await press(page, 'Submit')
  await refused(page, 'A group named "northern" exists already.')
  await press(page, 'Close')
  await page.getByRole('button', { name: /Edit.*Northern/ }).click()

  const editor = page.getByRole('dialog')
  // The new price is chosen but not yet saved. The member added next must get Price 3 from the
  // form, not the stored Price 2.
  await choose(editor, 'Price Used', 'Price 3')
  // No store is chosen yet, so nothing is added and no account is opened.
  await press(page, 'Add')
  await told(page, 'Select a Store to add')
  await choose(editor, 'Store', 'Mulonga Fresh Ndola')
  await press(page, 'Add')
  const member = editor.getByRole('row', { name: /Mulonga Fresh Ndola/ })
  // A member of a group that invoices gets an account, shown here where N/A would stand.
  await expect(member).not.toContainText('N/A')
  expect(await demo.received('OnlineSalesServer/debtor/', 'POST')).toMatchObject([
    { body: { DiscountType: 'Price 3' } },
  ])

  // Without invoicing the group shows no account for its member once the change has been saved and
  // the editor opened again.
  await editor.getByLabel('Invoices', { exact: true }).uncheck()
  await press(page, 'Update')
  await expect(editor).toBeHidden()
  await page.getByRole('button', { name: /Edit.*Northern/ }).click()
  await expect(member).toContainText('N/A')
  await member.getByRole('button', { name: /Remove/ }).click()
  await expect(dialog(page)).toContainText('Mulonga Fresh Ndola will leave Northern.')
  await press(dialog(page), 'Remove')
  await expect(member).toBeHidden()

  // Back in the group, the store goes on with the account that it had.
  await editor.getByLabel('Invoices', { exact: true }).check()
  await choose(editor, 'Store', 'Mulonga Fresh Ndola')
  await press(page, 'Add')
  await expect(member).not.toContainText('N/A')
  // The store was added twice, but its account was opened once: the second time the existing one
  // is used, so the count stays at one.
  expect(await demo.received('OnlineSalesServer/debtor/', 'POST')).toHaveLength(1)
})
