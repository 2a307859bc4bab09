/*
 * Checks what happens to the text in a field when someone types into it again: a figure is
 * replaced, an entry that was interrupted goes on, and focus moves to the expected field. The
 * tests mostly press real keys without clearing a field first, because clearing would hide the
 * behaviour under test. Results are read from the field itself or, by way of the demo server, from
 * the requests it received. Some tests delay an answer of that server so that typing overlaps with
 * it.
 */
import type { Locator } from '@playwright/test'
import { field as priceField } from '../areaSteps/prices.ts'
import { capture } from '../areaSteps/receiving.ts'
import { inDesktopShell } from '../hosts.ts'
import { button, dialog, field, lookElsewhere, press, refused, rows, scan, type, typeInto, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

test('a figure is typed over, also after a press into its field', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/Float-screen')
  await press(page, 'Last 7 Days')
  await press(page, 'Search Float Assignments')
  const amount = field(page, 'Float Amount')
  // Returns the figures of all PUT requests since the test began, so later checks have to list the
  // earlier ones too.
  const floats = async () => (await demo.received('float/', 'PUT')).map(({ body }) => (body as { Float: number }).Float)

  await rows(page).first().getByRole('button', { name: 'Edit Float' }).click()
  await expect(amount).toBeFocused()
  await type(page, '800\n')
  await expect.poll(floats).toEqual([800])

  // The first dialog has to be gone before the next opens, or the amount field could be found in
  // the old one.
  await expect(dialog(page)).toHaveCount(0)
  await rows(page).first().getByRole('button', { name: 'Edit Float' }).click()
  await amount.click()
  // Enter must not send this badly grouped figure: the list at the end holds nothing between 800
  // and 9005. The 700 typed next is replaced by 900 before it is sent.
  await type(page, '12,34,5\n')
  await type(page, '700')
  await amount.click()
  await type(page, '900')
  // Only a second press places the cursor.
  await amount.click()
  await amount.click()
  // The cursor goes behind 900, so the 5 is added and gives 9005 instead of replacing the figure.
  await page.keyboard.press('End')
  await type(page, '5\n')
  await expect.poll(floats).toEqual([800, 9005])
})

test('a figure that was corrected in its middle is typed over when it is pressed again', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-edit?plu=6001000000377')
  const price = field(page, 'Selling Incl (K)')
  await price.click()
  await page.waitForTimeout(600)
  // This press finds the field already focused, so it places the cursor inside the figure instead
  // of selecting it. Tab then leaves the field in that state.
  await price.click()
  await page.keyboard.press('Tab')
  // The mouse hasn't moved since.
  await page.waitForTimeout(600)
  // Raw button events act where the pointer was left, over the price. A click on the locator would
  // move the mouse first.
  await page.mouse.down()
  await page.mouse.up()
  await page.keyboard.type('7')
  await expect(price).toHaveValue('7')
})

test('a figure that was typed over itself is typed over like any other', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-edit?plu=6001000000377')
  const price = field(page, 'Selling Incl (K)')
  // The list starts with the figure that stands in the field, read once before the loop, and holds
  // 7 twice, so typing an unchanged value is tried both on the loaded figure and on a typed one.
  for (const typed of [await price.inputValue(), '120', '7', '7', '8']) {
    await typeOver(price, typed)
    await expect(price).toHaveValue(typed)
  }
  // A slip that is taken back leaves the same figure too.
  await page.keyboard.press('0')
  await page.keyboard.press('Backspace')
  // The field is back at 8 after the slip. If it no longer counted as ready to be typed over, 95
  // could end up beside the 8.
  await typeOver(price, '95')
  await expect(price).toHaveValue('95')
})

test('a price that is typed over itself stands when the cost is corrected', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-create')
  await page.getByLabel('Stock Code / Barcode').waitFor()
  await scan(page, '6009900000018')
  await typeInto(page, 'Inclusive Cost', '40')
  await typeInto(page, 'Margin (%)', '25')
  const price = page.getByLabel('Selling Price (Incl)')
  // A cost of 40 with a margin of 25 % gives 40 × 1.25 = 50, which the page has worked out by
  // itself.
  await expect(price).toHaveValue('50')
  // The value doesn't change, but from here on it counts as entered by hand. Otherwise the cost of
  // 44 would turn it into 44 × 1.25 = 55.
  await typeOver(price, '50')
  await typeInto(page, 'Inclusive Cost', '44')
  await expect(price).toHaveValue('50')
})

test('another window in the middle of an entry takes nothing from it', async ({ page, signIn }) => {
  // End puts the first part behind what the field holds. The rest is typed without another click,
  // so it lands correctly only if focus and cursor survive the visit to the other window.
  const typeInTwoParts = async (place: Locator, first: string, rest: string) => {
    await place.click()
    await page.keyboard.press('End')
    await type(page, first)
    await lookElsewhere(page)
    await type(page, rest)
  }
  await signIn()
  await page.goto('/supplier-update?id=S001&board=invoices')
  await press(page, 'Create other invoice')
  const total = field(page, 'Total')
  // The break comes right after the decimal point. Were the unfinished figure tidied up at that
  // moment, the point could be lost and 125050 would result.
  await typeInTwoParts(total, '1250.', '50')
  await expect(total).toHaveValue('1250.50')
  await press(page, 'Close')

  await page.goto('/debtor-update?id=1004')
  await press(page.getByRole('region', { name: 'Account Profile' }), 'Edit Profile')
  const address = field(page, 'Address')
  const stood = await address.inputValue()
  // The first part is a lone blank, which trimming on loss of focus would remove, joining the
  // words.
  await typeInTwoParts(address, ' ', 'Block 9')
  await typeInTwoParts(address, ' ', 'A')
  await expect(address).toHaveValue(`${stood} Block 9 A`)
})

test('who types a name while the first list arrives goes on behind its blank', async ({ page, signIn, demo }) => {
  await signIn()
  // Only the first list is late, by a second, so that it arrives while the name is half typed.
  await demo.behave({ path: 'customer/seach', delay: 1000, times: 1 })
  await page.goto('/LoyaltyCustomers')
  const search = field(page, 'Customer')
  await search.click()
  await type(page, 'ruth ')
  await expect(page.getByText(/Customers \(\d+ Found\)/)).toBeVisible()
  // Typed without a new click after the list has arrived. A field rebuilt or trimmed by that
  // arrival would lose the blank or the focus.
  await type(page, 'chileshe')
  await expect(search).toHaveValue('ruth chileshe')
})

test('with Tab through the prices of a row each figure is typed over', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/mass-price-edit')
  await priceField(page, 'Cost').click()
  await type(page, '100')
  await page.keyboard.press('Tab')
  await expect(priceField(page, 'GP')).toBeFocused()
  await page.keyboard.press('Tab')
  await type(page, '50')
  await page.keyboard.press('Tab')
  await expect(priceField(page, 'Price')).toBeFocused()
  // Nothing was typed here yet: the price follows from the figures entered before it. It has to be
  // replaced by the next entry, not extended by it.
  await expect(priceField(page, 'Price')).toHaveValue('174')
  await type(page, '180.5')
  await page.keyboard.press('Tab')
  await expect(priceField(page, 'Price')).toHaveValue('180.5')
})

test('another choice is typed over the last one', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  const account = page.getByRole('combobox', { name: 'Expense Account / Category' }).last()
  await account.click()
  await type(page, 'Rent')
  await page.getByRole('option', { name: 'Rent' }).click()
  await account.click()
  await type(page, 'clean')
  await expect(account).toHaveValue('clean')
  await page.getByRole('option', { name: 'Cleaning' }).click()
  // No click comes before this, so choosing an option with the mouse must give the focus back to
  // the box, with the chosen name ready to be replaced.
  await type(page, 're')
  await expect(account).toHaveValue('re')
})

test('a list that was chosen from by typing offers everything when it is opened again', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  const safe = page.getByRole('combobox', { name: 'Payment Method / Account' }).last()
  await safe.click()
  await expect(page.getByRole('option', { name: 'Petty Cash' })).toBeVisible()
  await type(page, 'petty\n')
  await expect(safe).toHaveValue('Petty Cash')
  // Waits for the list to close, as options left over from the first opening would satisfy the
  // checks below.
  await expect(page.getByRole('option')).toHaveCount(0)
  await safe.click()
  await expect(page.getByRole('option', { name: 'Petty Cash' })).toBeVisible()
  // The box still reads Petty Cash. If that text were used as a search, this option would be
  // missing.
  await expect(page.getByRole('option', { name: 'Main Safe' })).toBeVisible()
})

test('who leaves a choice before its search has answered is not called back', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  const account = page.getByRole('combobox', { name: 'Expense Account / Category' }).last()
  await account.click()
  await expect(page.getByRole('listbox').getByRole('option').first()).toBeVisible()
  // Set after the first list has arrived, so only the searches that follow are slow. The pattern
  // leaves out the first letter and so fits both its cases.
  await demo.behave({ path: /xpense/, delay: 700 })
  await type(page, 'clean')
  // Leaves while the search is still under way. Its late answer has to fill in Cleaning without
  // pulling the focus back, or the supplier's name would land in the wrong box.
  await page.keyboard.press('Tab')
  await type(page, 'Chisomo Milling')
  await expect(account).toHaveValue('Cleaning')
  await expect(page.getByRole('combobox', { name: 'Supplier' }).last()).toHaveValue('Chisomo Milling')
})

test('with Tab out of a choice whose list is still open, the next words go to the next field', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/RecievePayment?id=1002')
  const safe = page.getByRole('combobox', { name: 'Payment Method / Account' })
  const description = field(page, 'Payment Description')
  // The second round starts with a choice already made, so it also covers replacing one choice by
  // another.
  for (const [typed, name] of [
    ['bank', 'Bank Account'],
    ['petty', 'Petty Cash'],
  ] as const) {
    await safe.click()
    await type(page, typed)
    await page.keyboard.press('Tab')
    await type(page, name)
    await expect(safe).toHaveValue(name)
    // Compares only the end of the description, so text that stood before the typed words doesn't
    // matter.
    await expect(description).toHaveValue(new RegExp(`${name}$`))
  }
})

test('after a choice from a list in a dialog Tab leads to the next field', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/Messages')
  await press(page, 'Create new message')
  const platform = dialog(page).getByRole('combobox', { name: 'Platforms to send to:' })
  await platform.focus()
  await page.keyboard.press('ArrowDown')
  await expect(page.getByRole('listbox').getByRole('option').first()).toBeVisible()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  // Enter closes the list and has to return the focus to the box, because Tab counts from there.
  // Focus lost to the page would lead Tab elsewhere.
  await expect(platform).toBeFocused()
  await page.keyboard.press('Tab')
  await expect(dialog(page).locator('textarea').first()).toBeFocused()
})

test('a refused PIN is typed over', async ({ page, signIn }) => {
  await signIn({ employee: '105' })
  await page.goto('/employee-update?id=104')
  await expect(page.getByLabel('Password')).toBeFocused()
  await type(page, '9999\n')
  await refused(page, 'Incorrect password')
  // Typed without a click or any clearing: if the refused digits weren't replaced, the field would
  // hold 99992345.
  await type(page, '2345\n')
  await expect(page.getByLabel('Username')).toHaveValue('Mutinta')
})

test("a supplier's new telephone number and email address are typed over the last ones", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/supplier-update?id=S003')
  await press(page.getByRole('region', { name: 'Account Profile' }), 'Edit Profile')
  await field(page, 'Contact Number').click()
  await type(page, '0966 123456')
  await field(page, 'Email Address').click()
  await type(page, 'sales@nakambala.example')
  await press(page, 'Save Profile')
  const changed = { Cell: '0966 123456', Email: 'sales@nakambala.example' }
  // The array has to match in length, so exactly one PUT may arrive, while fields of the body that
  // aren't named here are ignored.
  await expect.poll(() => demo.received('supplier/', 'PUT')).toMatchObject([{ body: changed }])
})

test('email addresses are added one after the other', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/SystemSettings')
  await press(page, 'Email Setup')
  await press(page, 'daily Email setup')
  const added = async () =>
    (await demo.received('addEmailToStore')).map(({ body }) => (body as { email: string }).email)
  await field(page, 'Email address').click()
  await type(page, 'one@shop.example\n')
  await expect(rows(page, 'one@shop.example')).toBeVisible()
  // Follows the first address without a click, so after adding one the field has to keep the focus
  // and drop the old text. The third address takes the other way, with a click and the button.
  await type(page, 'two@shop.example\n')
  await expect(rows(page, 'two@shop.example')).toBeVisible()
  await field(page, 'Email address').click()
  await type(page, 'three@shop.example')
  await press(page, 'Add Email')
  await expect.poll(added).toEqual(['one@shop.example', 'two@shop.example', 'three@shop.example'])
})

test("a head-office user's new email address is typed over the last one", async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/Franchise-employee-update?id=72')
  // Waits for the stored address, because an answer that came after the typing could overwrite the
  // new one.
  await expect(page.getByLabel('Email')).toHaveValue(/@/)
  await typeOver(page.getByLabel('Email'), 'books@mulonga.example')
  await press(page, 'SAVE')
  await expect
    .poll(() => demo.received('api/franchise/72', 'PUT'))
    .toMatchObject([{ body: { email: 'books@mulonga.example' } }])
})

test('the name of a new item may be typed while its code is checked', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-create')
  await expect(page.getByLabel('Stock Code / Barcode')).toBeFocused()
  await demo.behave({ path: 'validatePlu', delay: 800 })
  // Enter after the code starts the slow check, and the name follows at once. The focus therefore
  // has to move on before the answer comes, and the answer must change neither field.
  await type(page, 'JUICE7\nBaobab Juice')
  await expect(page.getByLabel('Item Name')).toHaveValue('Baobab Juice')
  await expect(page.getByLabel('Stock Code / Barcode')).toHaveValue('JUICE7')
})

test('the count of labels and the quantity of a captured line are typed over', async ({ page, signIn }) => {
  // The shell has to be in place before the first page loads. Its addresses carry the route behind
  // a hash, which is why capture gets that prefix too.
  await inDesktopShell(page, { 'hardwareIPC.getPrinters': ['Zebra'] })
  await signIn()
  await page.goto('/#/stock-edit?plu=6001000000377')
  await press(page, 'Print Item Label')
  await expect(field(page, 'Number of Labels')).toBeFocused()
  await type(page, '24')
  await expect(button(page, 'Print 24 Labels')).toBeVisible()
  await press(page, 'Cancel')

  await capture(page, true, 7, '/#')
  await press(page, /^Edit /)
  const quantity = page.getByRole('textbox', { name: 'Quantity Received' })
  await expect(quantity).toHaveValue('7')
  await quantity.click()
  await type(page, '24\n')
  await expect(rows(page)).toContainText('24')
  // 724 would mean that the new digits were put behind the old 7. The check above alone wouldn't
  // notice, since 724 contains 24.
  await expect(rows(page)).not.toContainText('724')
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 800 }, hasTouch: true, isMobile: true })

  test('a figure keeps the sign that was pressed before it, and one typed over it keeps it too', async ({
    page,
    signIn,
  }) => {
    await signIn()
    await page.goto('/supplier-update?id=S001&board=invoices')
    await press(page, 'Create other invoice')
    const total = field(page, 'Total')
    const sign = page.getByLabel('Change the sign')
    await total.tap()
    // Pressed on an empty field, the sign has to wait for the figure: 45.5 becomes -45.5. Pressed
    // again it turns that positive and leaves the cursor at the end, so 5 makes 45.55.
    await sign.tap()
    await type(page, '45.5')
    await expect(total).toHaveValue('-45.5')
    await sign.tap()
    await type(page, '5')
    await expect(total).toHaveValue('45.55')
    await field(page, 'Description').tap()
    await total.tap()
    // After coming back to the field the figure is ready to be typed over. The sign turns 45.55
    // negative without ending that, so 60 replaces the digits and keeps the minus.
    await sign.tap()
    await type(page, '60')
    await expect(total).toHaveValue('-60')
  })
})

test('Tab leads from a date to the next field, and back to its first part', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/create-manual-ledger-entry')
  const date = page.getByLabel('Date', { exact: true })
  const currency = page.getByRole('combobox', { name: 'Currency' })
  await expect(currency).toHaveValue('Kwacha')
  await field(page, 'Reason').click()
  await page.keyboard.press('Tab')
  await expect(date).toBeFocused()
  // Fills the month with 12 and the day with 24, and the year stays as it was. A single Tab then
  // has to leave the whole date, not step through its remaining parts.
  await type(page, '1224')
  await page.keyboard.press('Tab')
  await expect(currency).toBeFocused()
  await expect(date).toHaveValue(/-12-24T/)
  await page.keyboard.press('Shift+Tab')
  // Coming back lands on the month, so one step to the right reaches the day and 26 replaces 24.
  // The next Shift+Tab leaves the date at once instead of stopping at the month.
  await page.keyboard.press('ArrowRight')
  await type(page, '26')
  await expect(date).toHaveValue(/-12-26T/)
  await page.keyboard.press('Shift+Tab')
  await expect(field(page, 'Reason')).toBeFocused()
  await page.getByLabel('Open the calendar').click()
  await expect(date).toBeFocused()
})

test('what is typed over an amount lands at any speed, whatever comes right after it', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/supplier-update?id=S001&board=invoices')
  await press(page, 'Create other invoice')
  const total = field(page, 'Total')
  const description = field(page, 'Description')
  const { keyboard } = page
  const keys = async (...pressed: string[]) => {
    for (const key of pressed) await keyboard.press(key)
  }
  // Each entry names what is typed, what follows immediately and the amount expected. In the one
  // that copies, 7 is copied, 2 makes it 72 and pasting gives 727. In the one with ArrowLeft, 1
  // lands before the 7 and gives 17. The last uses insertText, which changes the field without any
  // key events.
  const entries: [typed: string, next: () => Promise<unknown>, amount: string][] = [
    ['7', () => keys('Tab'), '7'],
    ['24', () => keys('Tab'), '24'],
    ['-7', () => keys('Tab'), '-7'],
    ['1,5', () => keys('Tab'), '1.5'],
    ['.5', () => description.click(), '0.5'],
    ['7', () => description.click(), '7'],
    ['8', () => description.focus(), '8'],
    ['7', () => keys('Backspace', '8', 'Tab'), '8'],
    ['7', () => keys('ArrowLeft', '1', 'Tab'), '17'],
    ['7', () => keys('Control+a', 'Control+c', 'End', '2', 'Control+v', 'Tab'), '727'],
    ['', () => keyboard.insertText('36'), '36'],
  ]
  // Runs the whole list without a pause between keys and again with 60 ms, so code that acts a
  // moment after a press or a key is met both before and after it has run.
  for (const delay of [0, 60])
    for (const [typed, next, amount] of entries) {
      // Takes the focus away from the total, so that the next press counts as the first one and
      // the amount left by the previous entry has to be replaced.
      await description.click()
      await total.click()
      await keyboard.type(typed, { delay })
      await next()
      await expect(total, `${typed} with ${delay} ms between its keys`).toHaveValue(amount)
    }
})
