/*
 * Checks that a field with a list of choices stands for what it shows: text that nobody has chosen
 * holds up the form instead of being dropped or replaced by an older choice. A test types a part
 * of a name, submits or presses Enter, Tab or an arrow, and then compares the field, the marked
 * option and the chips. Where something is sent, the requests at the demo service show which
 * account, supplier or store went out. Some tests slow the search or dictate its answer, so that
 * keys arrive before the choices do.
 */
import { fillExpense } from '../areaSteps/cashBook.ts'
import { fillPayment, openSupplier } from '../areaSteps/suppliers.ts'
import { choose, dialog, expectMarked, press, rows, type } from '../steps.ts'
import { expect, test } from '../test.ts'

test('money leaves the account that the field names', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  await fillExpense(page, 'Soap')
  // Several fields on the page may bear this name; the last one in the document is meant. The
  // locator is resolved at each use, so it may be made before the field is needed.
  const account = page.getByRole('combobox', { name: 'Payment Method / Account' }).last()
  const supplier = page.getByRole('combobox', { name: 'Supplier' }).last()

  // Only the beginning of "Bank Account". Submitting must neither complete it silently nor send
  // without it, so the focus returns and the text stays.
  await account.fill('Bank Acc')
  await press(page, 'Submit')
  await expect(account).toBeFocused()
  await expect(account).toHaveValue('Bank Acc')
  await supplier.focus()
  // The text must remain visible while another field has the focus, since it is what the message
  // below refers to.
  await expect(account).toHaveCSS('opacity', '1')
  await expect(page.getByText('Please choose from the list.')).toBeVisible()
  // Enter marks the fitting option without taking it yet; the Tab after it takes the marked one
  // and writes its full name.
  await account.press('Enter')
  await expectMarked(account, 'Bank Account')
  await account.press('Tab')
  await expect(account).toHaveValue('Bank Account')

  // An optional field too: what nobody chose is not passed over.
  await supplier.fill('Nobody I know')
  await supplier.press('Tab')
  await press(page, 'Submit')
  await expect(supplier).toBeFocused()
  await expect(supplier).toHaveValue('Nobody I know')
  // Covers both attempts, the one with the unfinished account and the one with the unknown
  // supplier.
  expect(await demo.received('ExpensePayment')).toEqual([])
  // An empty optional field is a valid answer, unlike text that fits nothing, so the form can be
  // sent now.
  await supplier.fill('')

  await press(page, 'Submit')
  await expect.poll(() => demo.received('ExpensePayment')).toMatchObject([{ body: { PaidFrom: 'Bank Account' } }])
})

test('a supplier is paid from the safe that the field names', async ({ page, signIn, demo }) => {
  await signIn()
  await openSupplier(page, 'S013', 'payments')
  await press(page, 'Standard Payment')
  // A valid safe is chosen first. That is the trap: when the field later shows "Dollar Acc", the
  // payment must not leave from Main Safe, which it named before.
  await fillPayment(page, '150', 'Main Safe')
  const safe = page.getByRole('combobox', { name: 'Payment Method' })

  await safe.fill('Dollar Acc')
  await press(page, 'Submit')
  await expect(safe).toBeFocused()
  await expect(safe).toHaveValue('Dollar Acc')
  await page.getByLabel('Payment Reason').focus()
  await expect(page.getByText('Please choose from the list.')).toBeVisible()
  await expect(safe).toHaveCSS('opacity', '1')
  await safe.press('Enter')
  await expectMarked(safe, 'Dollar Account')
  await safe.press('Tab')
  await expect(safe).toHaveValue('Dollar Account')

  // Typed out in full it is chosen already.
  await safe.fill('Main Safe')
  // No key follows. The full name alone makes the choice, and the request has to carry it instead
  // of Main Safe, which was filled in just before.
  await safe.fill('Dollar Account')
  await press(page, 'Submit')
  await expect.poll(() => demo.received('SupplierPayment')).toMatchObject([{ body: { PaidFrom: 'Dollar Account' } }])
})

test('a letter chooses the name that begins with it, and words find it in any order', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/supplier-create')
  const currency = page.getByRole('combobox', { name: 'Currency' })
  await expect(currency).toHaveValue('Kwacha')
  await currency.focus()
  await page.keyboard.type('R')
  // The list must match in number and order. "Rand" begins with the letter and comes first, "US
  // Dollar" merely contains it, and "Kwacha" drops out. Tab then takes the first.
  await expect(page.getByRole('listbox', { name: 'Currency' }).getByRole('option')).toHaveText(['Rand', 'US Dollar'])
  await page.keyboard.press('Tab')
  await expect(currency).toHaveValue('Rand')

  await currency.fill('dollar us')
  await expect(page.getByRole('listbox', { name: 'Currency' }).getByRole('option')).toHaveText(['US Dollar'])
  await page.keyboard.press('Tab')
  await expect(currency).toHaveValue('US Dollar')
})

test('a letter chooses the account that begins with it, then one with such a word, among those that a service finds', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  const account = page.getByRole('combobox', { name: 'Payment Method / Account' }).last()
  await account.fill('R')
  // Three ranks for "R": a name that begins with it, then one with a word that begins with it
  // ("Received"), then those that hold it somewhere, as "Dollar" does.
  await expect(page.getByRole('listbox', { name: 'Payment Method / Account' }).getByRole('option')).toHaveText([
    'Rand Safe',
    'Cheques Received',
    'Dollar Safe',
    'Dollar Account',
  ])
  await account.press('Tab')
  await expect(account).toHaveValue('Rand Safe')
})

test('a filter that offers "All" says so again once it is emptied', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-search')
  const department = page.getByRole('combobox', { name: 'Main Department' })
  await choose(page, 'Main Department', 'Household')
  // Replaces a valid choice by text that fits nothing. The search must not run with Household,
  // which the field no longer shows, so the focus returns here.
  await department.fill('No such')
  await press(page, 'Search Stock')
  await expect(department).toBeFocused()
  await choose(page, 'Main Department', 'All')
  await expect(department).toHaveValue('All')
  // Emptying the field means no restriction, and on leaving it says so by showing "All" again.
  await department.fill('')
  await department.press('Tab')
  await expect(department).toHaveValue('All')
  await press(page, 'Search Stock')
  await expect(rows(page).first()).toBeVisible()
})

test('a template goes to no other stores than the one that the field names', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/stock/templates/tpl-4f1c0a52-6f8e-4a37-9d0e-1b5f6a7c8d90/apply')
  const stores = page.getByRole('combobox', { name: 'Select Stores (optional)' }).last()
  // Typed but not chosen. Although the field is optional, the template may not be applied as if no
  // store had been named.
  await stores.fill('Ndola')
  await press(page, 'Apply Template')
  await expect(stores).toBeFocused()
  expect(await demo.received('/apply')).toEqual([])
  await choose(page, 'Select Stores (optional)', 'Ndola')
  await press(page, 'Apply Template')
  // The request names one store and no further one, since the array has to match in length too.
  await expect.poll(() => demo.received('/apply')).toMatchObject([{ body: { storeIds: [4103] } }])
})

test('a store that was found by typing is taken back in the list, and its text goes with it', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/franchise/stock/templates/tpl-4f1c0a52-6f8e-4a37-9d0e-1b5f6a7c8d90/apply')
  const stores = page.getByRole('combobox', { name: 'Select Stores (optional)' })
  await stores.click()
  // The same steps twice: the first click adds the store as a chip, the second one takes it away.
  // After both, the typed text must be gone, or the next search would begin with "kab" already
  // there.
  for (const chosen of [1, 0]) {
    await type(page, 'kab')
    await page.getByRole('option', { name: 'Kabwata' }).click()
    await expect(page.locator('.v-chip')).toHaveCount(chosen)
    await expect(stores).toHaveValue('')
  }
})

test('a choice by mouse, too, is not dropped unasked', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/debtor-update?id=1004')
  await press(page.getByRole('region', { name: 'Account Profile' }), 'Edit Profile')
  await choose(dialog(page), 'Discount Type', 'Price 2')
  await page.keyboard.press('Escape')
  // Gives the window time to close. Checked at once, it might still be there on its way out, and
  // the test would pass wrongly.
  await page.waitForTimeout(500)
  await expect(dialog(page).getByRole('combobox', { name: 'Discount Type' })).toHaveValue('Price 2')
})

test('of several suppliers, too, only one that fits the text is taken', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-create')
  await press(page, 'Confirm Code')
  const supplier = page.getByRole('combobox', { name: 'Supplier' })
  await supplier.click()
  await expect(page.getByRole('option', { name: 'Chisomo Milling' })).toBeVisible()
  // The choices of the last search still stand there.
  await demo.behave({ path: /creditor\/\w+\/search/, delay: 1000 })
  await supplier.fill('Nobody')
  await supplier.press('Tab')
  // The text stays as typed and no chip appears: Tab must not take one of the old choices, which
  // do not fit "Nobody".
  await expect(supplier).toHaveValue('Nobody')
  await expect(page.locator('.v-chip')).toHaveCount(0)
  await supplier.fill('Chiso')
  // Pressed while the search still has a second to go. The key is remembered, and the supplier is
  // taken once the choices for "Chiso" are there.
  await supplier.press('Enter')
  await expect(page.locator('.v-chip')).toHaveText(['Chisomo Milling'])
})

test('Enter and Tab take the supplier who was named, not another whose name holds that', async ({
  page,
  signIn,
  demo,
}) => {
  const suppliers = ['Chibanda', 'Banda Transport', 'Banda'].map((SupplierName, index) => ({
    SupplierName,
    SuppCode: `S9${index}`,
  }))
  // The reply is the same whatever is searched for, and has the exact name last. So the order that
  // the test expects must come from the page and not from the service.
  await demo.behave({ path: /creditor\/\w+\/search/, reply: suppliers })
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  const supplier = page.getByRole('combobox', { name: 'Supplier' }).last()
  await supplier.fill('banda')
  // The exact name comes first, then the one that begins with it, then the one that holds it
  // inside. Capitals make no difference.
  await expect(page.getByRole('option')).toHaveText([/^Banda$/, /^Banda Transport$/, /^Chibanda$/])
  await supplier.press('Enter')
  await expect(supplier).toHaveValue('Banda')

  await page.goto('/stock-create')
  await press(page, 'Confirm Code')
  // Who was named is known unseen.
  await demo.behave({ path: /creditor\/\w+\/search/, reply: suppliers, delay: 1000 })
  await supplier.fill('banda')
  // No option is awaited here: Enter comes a second before the answer. The exact name must win
  // then as well, not the first of the reply, Chibanda.
  await supplier.press('Enter')
  await expect(page.locator('.v-chip')).toHaveText(['Banda'])
})

test('the arrows lead to what was typed, also while its choices are on the way', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/RecievePayment?id=1012')
  const account = page.getByRole('combobox', { name: 'Payment Method / Account' }).last()
  await account.click()
  await expect(page.getByRole('option', { name: 'Main Safe' })).toBeVisible()
  await type(page, 'bank')
  // The list still shows the choices from before "bank" was typed. The arrow must wait for those
  // that fit, rather than mark the next one of the old list.
  await page.keyboard.press('ArrowDown')
  await expectMarked(account, 'Bank Account')
  await expect(page.getByText('Please choose from the list.')).toBeHidden()
  await page.keyboard.press('Enter')
  await expect(account).toHaveValue('Bank Account')
  // Somebody who looked through the list types on without losing a letter.
  await page.keyboard.press('ArrowDown')
  await expectMarked(account, 'Bank Account')
  // The field holds "Bank Account" and its option is marked. The new text must replace the name
  // from its first letter on, neither following it nor losing the "p".
  await type(page, 'petty')
  await expect(account).toHaveValue('petty')
  await page.keyboard.press('Tab')
  await expect(account).toHaveValue('Petty Cash')

  await page.goto('/stock-create')
  await press(page, 'Confirm Code')
  const supplier = page.getByRole('combobox', { name: 'Supplier' })
  await supplier.click()
  await expect(page.getByRole('option', { name: 'Chisomo Milling' })).toBeVisible()
  await demo.behave({ path: /creditor\/\w+\/search/, delay: 1000 })
  await type(page, 'Zam')
  // Both keys are pressed while the search is held back for a second, so both have to wait, in
  // this order, for the choices that fit "Zam".
  for (const key of ['ArrowDown', 'Enter']) await page.keyboard.press(key)
  await expect(page.locator('.v-chip')).toHaveText([/^Zam/])
})

test('nothing is said to be missing before typing pauses', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/discountSpecial/1')
  const item = page.getByRole('combobox', { name: 'Item', exact: true })
  await item.click()
  await expect(page.getByText('Type to search ...')).toBeVisible()
  await page.clock.install()
  // From here on the page's time stands still, so the typing takes no time for its timers, however
  // slow the machine is. The moment must lie ahead, as the clock can only be moved forwards.
  await page.clock.pauseAt(Date.now() + 1000)
  await page.keyboard.type('No such item')
  // Lets 150 ms pass for the page. That is too soon to say that nothing was found, so the field
  // must still report a search; the verdict comes after the clock runs on.
  await page.clock.runFor(150)
  await expect(page.getByText('Searching…')).toBeVisible()
  await page.clock.resume()
  await expect(page.getByText('Nothing found.')).toBeVisible()
})
