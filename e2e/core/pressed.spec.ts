/*
 * These tests press, hold and type at awkward moments: while code or rows are still loading, while
 * the layout may shift, or when a warning has just come up. Delays and failures are set through
 * `demo.behave` or `page.route` before the press they concern, and raw mouse and keyboard calls
 * are used where a step that waits would hide the timing. What the user sees is then compared with
 * what the demo services or the simulated shells received. `beginItem` gives two of the tests an
 * unsaved item to leave.
 */
import { openMove } from '../areaSteps/cashBook.ts'
import { openCustomer } from '../areaSteps/customers.ts'
import { capture, press as pressByKey } from '../areaSteps/receiving.ts'
import { findInStock } from '../areaSteps/stock.ts'
import { inDesktopShell, inPhone } from '../hosts.ts'
import { settled } from '../soundness.ts'
import { button, dialog, field, press, refused, rows, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/** What is pressed is what happens: there, once, and after it could be seen. */

test('a "-" pressed once too often leaves its line ticked', async ({ page, signIn }) => {
  await signIn()
  await openCustomer(page, '1004')
  await button(rows(page).first(), /^Credit/).click()
  await press(page, 'Selected Items')
  const line = page.getByRole('dialog').locator('[data-row]').last()
  await line.getByRole('checkbox').click()
  const less = button(line, /^One less/)
  await typeOver(line.getByRole('textbox'), '1')
  await expect(less).toBeDisabled()
  // A locator's click would wait until the button is enabled, so the mouse goes to bare
  // coordinates: the middle of the button and one pixel past its right edge. With x 100 and width
  // 40 these are 120 and 141.
  const { x, y, width, height } = (await less.boundingBox())!
  for (const place of [x + width / 2, x + width + 1]) {
    await page.mouse.click(place, y + height / 2)
    await expect(line.getByRole('checkbox')).toBeChecked()
  }
})

test('no stock is removed by a choice that nobody could see yet', async ({ page, signIn }) => {
  await signIn()
  const item = await findInStock(page, '6001000000377', '/stock-adjustment')
  await settled(page)
  // The code of rare fields is slow to come.
  await page.route(/assets.*js$/, async (route) => {
    // Scripts asked for from now on come 1.5 seconds late. The route is set after the screen has
    // settled, so it slows just what the dialog still needs.
    await new Promise((resolve) => setTimeout(resolve, 1500))
    await route.continue()
  })
  await item.getByRole('button').click()
  await expect(dialog(page, 'Adjust Qty')).toBeVisible()
  // One millisecond leaves no time for retries: the three choices must be there together with the
  // dialog, and not appear under a press later.
  await expect(dialog(page).getByRole('radio')).toHaveCount(3, { timeout: 1 })
  await expect(page.getByLabel('Adjustment Qty')).toBeFocused()
})

test('a choice whose text is refused moves no switch away from under the press that leaves it', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/supplier-create')
  const currency = page.getByRole('combobox', { name: 'Currency' })
  await expect(currency).not.toHaveValue('')
  await typeOver(currency, 'dol')
  await page.keyboard.press('Escape')
  const isRegistered = page.getByRole('checkbox', { name: 'Vat Registered' })
  const before = await isRegistered.isChecked()
  const { x, y, width } = (await isRegistered.boundingBox())!
  // Near its upper edge.
  await page.mouse.click(x + width / 2, y + 3, { delay: 100 })
  await expect(isRegistered).toBeChecked({ checked: !before })
  await expect(page.getByText('Please choose from the list.')).toBeVisible()
})

test('a press takes no choice that came under it meanwhile', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/viewExpenseRecords')
  await press(page, 'Record Expense')
  const account = page.getByRole('combobox', { name: 'Payment Method' })
  await account.click()
  const choices = page.getByRole('option')
  await expect(choices).toHaveCount(8)
  // The late reply leaves the eight old choices standing long enough to put the mouse down on one
  // of them.
  await demo.behave({ path: 'afes', delay: 1000 })
  await type(page, 'acc')
  await choices.first().hover()
  await page.mouse.down()
  // The list must change while the button is held, so that the release meets another choice than
  // the press did. The typed "acc" has to survive that, and a whole press afterwards takes the
  // choice.
  await expect(choices).not.toHaveCount(8)
  await page.mouse.up()
  await settled(page)
  await expect(account).toHaveValue('acc')
  await choices.first().click()
  await expect(account).toHaveValue('Bank Account')
})

test('Tab leads from the last field of a window to the button that confirms it', async ({ page, signIn }) => {
  await signIn()
  await openMove(page)
  await dialog(page).locator('input, textarea').last().click()
  await page.keyboard.press('Tab')
  await expect(dialog(page).locator('[type=submit]')).toBeFocused()
  await page.keyboard.press('Tab')
  await expect(button(dialog(page), 'Close')).toBeFocused()
})

test('Enter pressed twice, or held, confirms no warning that the first one brought up', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await openMove(page)
  // The first request is cut off before it reaches the demo, which therefore counts none. The next
  // one goes through.
  await page.route(/moveMoneyBetweenAccounts/, (route) => route.abort('connectionreset'), { times: 1 })
  await field(page, 'Transfer Amount').click()
  await page.keyboard.press('Enter')
  await refused(page, 'may have been saved')
  // This Enter repeats the sending and brings up the warning. The two after it fall on the open
  // warning and must not answer it.
  await page.keyboard.press('Enter')
  await expect(dialog(page, 'Send it again?')).toBeVisible()
  await page.keyboard.press('Enter')
  await page.keyboard.press('Enter')
  // An expected zero would pass at once, so a request sent by mistake gets time to arrive first.
  await page.waitForTimeout(300)
  expect(await demo.received('moveMoneyBetweenAccounts')).toHaveLength(0)
  // The focus reaches "Don't Send" first. Sending again takes two deliberate Tabs before Enter.
  for (const name of ["Don't Send", 'Send Again']) {
    await page.keyboard.press('Tab')
    await expect(button(page, name)).toBeFocused()
  }
  await page.keyboard.press('Enter')
  await expect.poll(() => demo.received('moveMoneyBetweenAccounts')).toHaveLength(1)

  await page.goto('/AssetCategories')
  await button(rows(page).first(), /^Archive/).focus()
  // A key that goes down again without going up counts as a repeat: one press and nine repeats, as
  // from a held key. The question must still be open afterwards.
  for (let held = 0; held < 10; held += 1) await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')
  await expect(dialog(page, 'Are you sure?')).toBeVisible()
})

test('a new item is asked about before a menu entry leaves it that leads on to another screen', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/stock')
  await beginItem(page)
  await press(page, 'Toggle Menu')
  await press(page, 'Add-ons & Integrations')
  await press(page, 'Qorv-Accounting')
  await press(dialog(page, 'Leave without saving?'), 'Stay')
  await expect(field(page, 'Item Name')).toHaveValue('Rice')
  await press(page, 'Toggle Menu')
  // The entry is pressed directly this time, without opening its group again. The first question
  // was answered with "Stay", and it must be asked anew.
  await press(page, 'Qorv-Accounting')
  await press(dialog(page, 'Leave without saving?'), 'Leave')
  await expect(page.getByRole('heading', { name: 'Qorv-Accounting Dashboard' })).toBeVisible()
  await expect(dialog(page)).toHaveCount(0)
})

test('whoever stays after the phone’s back key stays in the app', async ({ page, signIn }) => {
  const phone = await inPhone(page)
  await signIn()
  await page.goto('/#/stock')
  await settled(page)
  await beginItem(page)
  await phone.tell('App.backButton', { canGoBack: true })
  await press(dialog(page, 'Leave without saving?'), 'Stay')
  await settled(page)
  // The list is read once, without waiting, so the screen has to settle first or a late call would
  // go unnoticed.
  expect(await phone.calls('App.minimizeApp')).toEqual([])
  await expect(field(page, 'Item Name')).toHaveValue('Rice')
})

test('a receipt printer that sleeps keeps nobody, and nothing comes up when it wakes', async ({ page, signIn }) => {
  const shell = await inDesktopShell(page, {
    'hardwareIPC.getPrinters': ['POS-80'],
    'hardwareIPC.getDefaultPosPrinter': 'POS-80',
    'hardwareIPC.printBase64': '…',
  })
  await signIn()
  await page.goto('/#/stock')
  await settled(page)
  await capture(page, true, 2, '/#')
  await pressByKey(page, 'Finalize GRV')
  await press(page, 'Yes')
  await press(page, /^Receipt/)
  await press(page, 'Print')
  // The job must have reached the printer before the user gives up waiting, otherwise there would
  // be nothing left to wake.
  await expect.poll(() => shell.calls('hardwareIPC.printBase64')).toHaveLength(1)
  await page.keyboard.press('Escape')
  await press(page, 'Stop Waiting')
  await press(dialog(page, 'Pay for GRV?'), 'No')
  await expect(page).toHaveURL(/#\/stock$/)
  await press(page, 'Stock Take')
  // The printer wakes when the user is already on another screen. The late end of the job must
  // neither lead away from there nor open a dialog.
  await shell.wake()
  await settled(page)
  await expect(page).toHaveURL(/stock-take$/)
  await expect(dialog(page)).toHaveCount(0)
})

/**
 * Leaves a new item open and unsaved. Callers look for the name "Rice" to see whether the entry
 * outlived a question.
 */
async function beginItem(page: Page) {
  await press(page, 'Create')
  await typeOver(field(page, 'Stock Code / Barcode'), '6009900000018')
  await page.keyboard.press('Enter')
  await field(page, 'Item Name').click()
  await type(page, 'Rice')
}

for (const { path, label, before } of [
  { path: '/stock-take', label: /^Counted Quantity of/, before: 'Start Stock Take' },
  // Rows are ordered by the figures that are typed.
  { path: '/mass-price-edit', label: /^Price of/, before: 'Selling incl' },
])
  test(`what is typed while more items load stays whole (${path})`, async ({ page, signIn, demo }) => {
    await signIn()
    await page.goto(path)
    await press(page, before)
    await expect(rows(page).nth(19)).toBeAttached()
    // Just the next load is slow, so the first figure is typed before the new items arrive and the
    // other two after.
    await demo.behave({ path: 'browse', delay: 1500, times: 1 })
    await press(page, 'Load More Items')
    // This finds the seventh row by its place, whichever item stands there. The name read next
    // belongs to the item, and finds it again after the rows have moved.
    const field = rows(page).nth(6).getByRole('textbox', { name: label })
    const name = await field.getAttribute('aria-label')
    await field.click()
    await page.keyboard.type('1', { delay: 40 })
    await expect(page.getByText(/400 (items loaded|visible items)/)).toBeVisible()
    // Another item must have taken the seventh place, or the test would not show that typing
    // follows the item. The figures "1" and "44" have to end as 144 in the first one.
    await expect(field).not.toHaveAccessibleName(name!)
    await page.keyboard.type('44', { delay: 40 })
    await expect(page.getByRole('textbox', { name: name!, exact: true })).toHaveValue('144')
    await expect(page.getByRole('textbox', { name: name!, exact: true })).toBeInViewport()
  })
