/*
 * Drives the fields with lists of choices by keyboard, pointer and window size. Two tables of key
 * sequences run against three fields at two speeds, and all cases of one field share a page, so
 * each puts the field back to a known start. The other tests follow the keyboard through a
 * delivery and a question, measure where an open list stands beside its field, and check several
 * values in one field.
 */
import { openSupplier } from '../areaSteps/suppliers.ts'
import { field } from '../areaSteps/receiving.ts'
import { settled } from '../soundness.ts'
import { button, choose, dialog, press, rows, told, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/** What is chosen at first, the keys that follow, what the field reads then, and whether it still has the keyboard. */
type Case = [first: string, keys: string, reads: string, keyboard: 'stays' | 'goes on']

/**
 * The cases rest on the order Main Safe, Petty Cash, Dollar Safe, Rand Safe, with Cheques Received
 * last. The first arrow opens the list at what is chosen, so four times ArrowDown from Main Safe
 * gives Rand Safe, and ArrowUp at the top stays there. Typing marks the first match: "acc" marks
 * Bank Account, and one ArrowDown more gives Dollar Account. In an empty field ArrowDown marks the
 * first entry and ArrowUp the last, while Enter opens the list with nothing marked, so Tab then
 * takes nothing.
 */
const searched: Case[] = [
  ['Main Safe', 'ArrowDown Tab', 'Main Safe', 'goes on'],
  ['Main Safe', 'ArrowDown ArrowDown Tab', 'Petty Cash', 'goes on'],
  ['Main Safe', 'ArrowDown ArrowDown Shift+Tab', 'Petty Cash', 'goes on'],
  ['Main Safe', 'ArrowDown ArrowDown ArrowDown ArrowDown Enter', 'Rand Safe', 'stays'],
  ['Rand Safe', 'ArrowDown ArrowUp Enter', 'Dollar Safe', 'stays'],
  ['Main Safe', 'ArrowDown ArrowUp Enter', 'Main Safe', 'stays'],
  ['Main Safe', 'ArrowDown ArrowDown Escape Tab', 'Main Safe', 'goes on'],
  ['Main Safe', 'Enter Tab', 'Main Safe', 'goes on'],
  ['Main Safe', 'p e t Enter', 'Petty Cash', 'stays'],
  ['Main Safe', 'a c c ArrowDown Tab', 'Dollar Account', 'goes on'],
  ['Main Safe', 'a c c ArrowDown ArrowUp Enter', 'Bank Account', 'stays'],
  ['Main Safe', 'x y z Tab', 'xyz', 'goes on'],
  // A closed list chooses nothing, and Enter opens it.
  ['Main Safe', 'c h e Escape Tab', 'che', 'goes on'],
  ['Main Safe', 'c h e Escape Shift+Tab Tab Tab', 'che', 'goes on'],
  ['Main Safe', 'c h e Escape Enter Enter', 'Cheques Received', 'stays'],
  ['', 'ArrowDown Tab', 'Main Safe', 'goes on'],
  ['', 'ArrowUp Enter', 'Cheques Received', 'stays'],
  ['', 'Enter Tab', '', 'goes on'],
]
/**
 * The order here is Asset, Equity, Expense, Liability, Revenue. A letter goes to the next entry
 * that begins with it, so "e" on Equity gives Expense, and "e e" from Asset passes Equity to reach
 * Expense. "e x" must count as one beginning even at the slower speed, since "x" alone moves
 * nothing. Text that fits no entry is never kept in the field, unlike in a searched list.
 */
const fixed: Case[] = [
  ['Equity', 'ArrowDown Tab', 'Equity', 'goes on'],
  ['Equity', 'ArrowDown ArrowDown ArrowDown Tab', 'Liability', 'goes on'],
  ['Equity', 'ArrowDown ArrowUp Shift+Tab', 'Asset', 'goes on'],
  ['Equity', 'ArrowUp ArrowDown Enter', 'Expense', 'stays'],
  ['Equity', 'ArrowDown ArrowDown Escape Tab', 'Equity', 'goes on'],
  ['Equity', 'e Enter', 'Expense', 'stays'],
  ['Asset', 'e x Tab', 'Expense', 'goes on'],
  ['Asset', 'e e Tab', 'Expense', 'goes on'],
  ['Asset', 'ArrowDown r Enter', 'Revenue', 'stays'],
  ['Asset', 'Enter End Enter', 'Revenue', 'stays'],
  ['Asset', 'x Tab', 'Asset', 'goes on'],
]

/**
 * Both searched fields run the same table, so they must offer the same accounts in the same order.
 * `open` has to end with the field named by `label` on the screen.
 */
const kinds: { name: string; label: string; cases: Case[]; open: (page: Page) => Promise<unknown> }[] = [
  {
    name: 'a list that is searched',
    label: 'Payment Method',
    cases: searched,
    open: async (page) => {
      await openSupplier(page, 'S013', 'payments')
      await press(page, 'Standard Payment')
    },
  },
  {
    name: 'a list that a service searches',
    label: 'Payment Method / Account',
    cases: searched,
    open: async (page) => {
      await page.goto('/viewExpenseRecords')
      await press(page, 'Record Expense')
    },
  },
  {
    name: 'a fixed list',
    label: 'Chart Type',
    cases: fixed,
    open: (page) => page.goto('/create-manual-ledger-entry'),
  },
]

for (const { name, label, cases, open } of kinds)
  test(`Enter and Tab take what is marked in ${name}, at any speed`, async ({ page, signIn }) => {
    // The searched table has 68 keys, which at 500 ms each take 34 seconds in pauses alone, so the
    // usual time limit is tripled.
    test.slow()
    await signIn()
    await open(page)
    const choice = page.getByRole('combobox', { name: label })
    // At 60 ms a key may come before the list has caught up with the one before, at 500 ms it is
    // more likely to find it ready. The outcome has to be the same.
    for (const delay of [60, 500])
      for (const [first, keys, reads, keyboard] of cases) {
        if (first) await choose(page, label, first)
        else await choice.fill('')
        await expect(choice).toHaveValue(first)
        // Leaving the field and coming back clears what choosing left behind, so the keys start on
        // a closed list. `focus` is used for the return because a click would open it.
        await choice.press('Tab')
        await expect(choice).not.toBeFocused()
        await choice.focus()
        for (const key of keys.split(' ')) {
          await page.keyboard.press(key)
          await page.waitForTimeout(delay)
        }
        // All cases of a field run in one test, so a failure needs this text to say which keys at
        // which speed went wrong.
        const what = `${first || 'nothing'}, then ${keys}, ${delay} ms apart`
        await expect(choice, what).toHaveValue(reads)
        await expect(choice, what).toHaveAttribute('aria-expanded', 'false')
        // Enter takes the choice and stays, Tab and Shift+Tab move on. "Shift+Tab Tab Tab" goes
        // back, returns to the field and leaves it again, so it ends outside too.
        if (keyboard === 'stays') await expect(choice, what).toBeFocused()
        else await expect(choice, what).not.toBeFocused()
      }
  })

for (const key of ['Tab', 'Enter'])
  test(`${key} leads from an item that was found to its quantity`, async ({ page, signIn }) => {
    await signIn()
    await page.goto('/stock-receive-items?isGRV=true&supplier=S004')
    await page.getByRole('combobox', { name: 'Description' }).click()
    await type(page, 'rice')
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press(key)
    // No field is clicked before the 5 is typed, so it lands in the quantity only if the key
    // before took the item and moved the keyboard there.
    await type(page, '5')
    await expect(field(page, 'Quantity Received')).toHaveValue('5')
  })

test('Ctrl+Enter finalizes a delivery where the keyboard stands after each item', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock-receive-items?isGRV=true&supplier=S004')
  await typeOver(field(page, 'Supplier Invoice No.'), 'INV-10')
  const item = page.getByRole('combobox', { name: 'Description' })
  await item.click()
  await type(page, 'casa mongu rice 1kg\n')
  // The quantity is typed only once its field has the keyboard. Otherwise the 5 could end up
  // behind the item's name.
  await expect(field(page, 'Quantity Received')).toBeFocused()
  await type(page, '5\n')
  await expect(item).toBeFocused()
  await page.keyboard.press('Control+Enter')
  await expect(dialog(page, 'Do you want to Print GRV?')).toBeVisible()
})

test('what is keyed behind a name that several items share finds no other item', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock-receive-items?isGRV=true&supplier=S004')
  const item = page.getByRole('combobox', { name: 'Description' })
  await expect(item).toBeFocused()
  // 24 begins the code of another item. What finds nothing is misspelt, and typed over.
  for (const entry of ['casa mongo ryce', 'casa mongu rice 1kg', '7', 'brown sugar 2kg', '24', 'zambezi', '3']) {
    // The misspelt name finds nothing and is typed over by the right one, which leads to the
    // quantity, 7. "brown sugar 2kg" fits several items, so the keyboard stays there and the last
    // three entries pile up behind it.
    await type(page, `${entry}\n`)
    await settled(page)
  }
  // A list of one pattern also demands exactly one row, so neither "24" nor "zambezi" may have
  // added an item.
  await expect(rows(page)).toHaveText([/Rice 1kg/])
  await expect(item).toHaveValue('brown sugar 2kg24zambezi3')

  // Once it is seen, a second Enter offers it to be typed over.
  await page.keyboard.press('Enter')
  // The slow answer leaves time to type "24" after Enter while the search is still under way.
  await demo.behave({ path: /StockSearch/, delay: 700 })
  await type(page, 'brown sugar 2kg\n24')
  await told(page, '"24" was typed ahead, and is not taken.')
  await expect(page.getByRole('option')).not.toHaveCount(0)
  // No option is marked yet, so this Enter chooses none. The field keeps the name without the
  // "24", and it takes ArrowDown and another Enter to choose an item.
  await page.keyboard.press('Enter')
  await expect(item).toHaveValue('brown sugar 2kg')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  await expect(field(page, 'Quantity Received')).toBeFocused()
})

test('Tab leads through the buttons of a question as they are read', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/view-invoices')
  await page
    .getByRole('button', { name: /^Refund/ })
    .first()
    .click()
  // The order of the names is the order expected of Tab, starting from wherever the keyboard
  // stands once the question is open.
  for (const name of ['Cancel', 'Refund Selected Items', 'Credit Entire Invoice']) {
    await page.keyboard.press('Tab')
    await expect(button(page, name)).toBeFocused()
  }
})

test('the list never covers its field, however much of the window a phone’s keyboard leaves', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  const supplier = page.getByRole('combobox', { name: 'Supplier' })
  const list = page.getByRole('listbox')
  for (const height of [800, 420, 260]) {
    await page.setViewportSize({ width: 390, height })
    await supplier.click()
    await expect(list.getByRole('option').first()).toBeInViewport()
    const [field, choices] = [(await supplier.boundingBox())!, (await list.locator('..').boundingBox())!]
    // The list must lie wholly below or wholly above. For a field from 100 to 156 it starts at 156
    // or later, or ends at 100 or earlier.
    const isBeside = choices.y >= field.y + field.height || choices.y + choices.height <= field.y
    expect(isBeside, `${height} px`).toBe(true)
    // The list is closed before the next height, so that each click opens it anew and its place is
    // worked out for that window.
    await page.keyboard.press('Escape')
  }
})

test('a list can be scrolled past what is chosen', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  await choose(page, 'Payment Method', 'Main Safe')
  await page.setViewportSize({ width: 390, height: 260 })
  await page.getByRole('combobox', { name: 'Payment Method' }).click()
  // The wheel acts on what lies under the pointer, so the pointer is first put on the list.
  await page.getByRole('option', { name: 'Main Safe' }).hover()
  await page.mouse.wheel(0, 1000)
  await expect(page.getByRole('option').last()).toBeInViewport()
  // The chosen option must stay out of sight. A list that kept bringing it back into view could
  // not be scrolled to its end.
  await expect(page.getByRole('option', { name: 'Main Safe' })).not.toBeInViewport()
})

test('the list stays below its field where a message above moves that', async ({ page, signIn }) => {
  await signIn()
  await page.setViewportSize({ width: 390, height: 1000 })
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  const choice = (name: string) => page.getByRole('combobox', { name })
  await choice('Payment Method').click()
  // No payment method fits "nobody". Escape closes the list and leaves the text, and leaving the
  // field afterwards brings the message that pushes the fields below it down.
  await type(page, 'nobody')
  await page.keyboard.press('Escape')
  await settled(page)
  const account = choice('Expense Account')
  const before = (await account.boundingBox())!.y
  await account.click()
  // Message and list move over some time, so both boxes are measured again until they fit. The
  // check that the field has moved keeps this from passing before the message is there.
  await expect(async () => {
    const [field, list] = [(await account.boundingBox())!, (await page.locator('.choices').boundingBox())!]
    expect(field.y).not.toBe(before)
    expect(list.y).toBeGreaterThan(field.y + field.height)
  }).toPass({ timeout: 5000 })
})

test('a value that is taken off goes alone, and the others are sent', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/stock/templates/tpl-4f1c0a52-6f8e-4a37-9d0e-1b5f6a7c8d90/apply')
  const label = 'Select Stores (optional)'
  for (const store of ['Cairo Road', 'Kabwata', 'Ndola']) await choose(page, label, store)
  await press(page, /^Remove .*Kabwata/)
  await expect(page.locator('.v-chip')).toHaveText([/Cairo Road/, /Ndola/])
  await press(page, 'Apply Template')
  // 4101 and 4103 are Cairo Road and Ndola. Arrays must match in length here, so a third store or
  // a second request would fail.
  await expect.poll(() => demo.received('/apply')).toMatchObject([{ body: { storeIds: [4101, 4103] } }])
})

test('the list makes way for a field that grows with what is chosen', async ({ page, signIn }) => {
  await signIn()
  await page.setViewportSize({ width: 390, height: 800 })
  await page.goto('/franchise/stock/templates/tpl-4f1c0a52-6f8e-4a37-9d0e-1b5f6a7c8d90/apply')
  const choice = page.locator('.choice').filter({ has: page.getByRole('combobox', { name: 'Select Stores' }) })
  const field = choice.locator('.v-field')
  await choice.getByRole('combobox').click()
  const before = (await field.boundingBox())!.height
  // The list stays open from one click to the next. Each store adds a chip to a narrow field,
  // which wraps and grows taller.
  for (const store of ['Kabwata', 'Ndola', 'Cairo']) await page.getByRole('option', { name: store }).click()
  await expect(async () => {
    const [grown, list] = [(await field.boundingBox())!, (await page.locator('.choices').boundingBox())!]
    expect(grown.height).toBeGreaterThan(before)
    expect(list.y).toBeGreaterThan(grown.y + grown.height)
  }).toPass({ timeout: 5000 })
})
