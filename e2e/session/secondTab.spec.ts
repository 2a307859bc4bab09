/*
 * Opens two tabs in one browser context, so both share local storage, and checks what becomes of
 * the first tab once the second changes the store or the employee. The table of works supplies
 * screens filled up to the last press, and one loop turns each entry into a test: nothing may be
 * sent while the notice lies over the tab, and the save must go through once the old store and
 * employee are back. The remaining tests cover keys and history under the notice, the way to the
 * kept store, and head office, which is held only on its return to the main app.
 */
import type { Locator } from '@playwright/test'
import { confirm, openMove } from '../areaSteps/cashBook.ts'
import { findInStock, stock } from '../areaSteps/stock.ts'
import { settled } from '../soundness.ts'
import { button, choose, dialog, notices, press, type, typeInto, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/** Lies over the screen of the tab whose store or employee is no longer the kept one. */
const notice = (page: Page, title: string) => page.getByRole('alertdialog', { name: `Another tab has ${title}` })

/**
 * Needs a page that already shows the PIN field, such as the one moveTo ends on.
 */
async function signInEmployee(page: Page, pin = '1234') {
  await page.getByLabel('Password', { exact: true }).fill(pin)
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/stock$/)
}

/**
 * Starts on a screen that offers "Switch Store" and ends with the store chosen but nobody signed
 * in. Part of a store's name is enough, because Playwright matches a string name as a substring.
 */
async function moveTo(page: Page, store: string) {
  await press(page, 'Switch Store')
  await press(dialog(page), 'Yes, Log Out!')
  await page.getByRole('button', { name: store }).click()
  await expect(page).toHaveURL(/userLogin/)
}

/** Presses what lies under the notice, as work that is under way would go on there. */
const pressBeneath = (target: Locator) => target.evaluate((element: HTMLElement) => element.click())

/** What the tab itself sends to the services from now on. */
function requestsOf(page: Page): string[] {
  // The caller gets the live array: the listener goes on adding to it, so it must be read after
  // the action under test, not copied before.
  const sent: string[] = []
  page.on('request', (request) => request.resourceType() === 'xhr' && sent.push(request.url()))
  return sent
}

/**
 * The save is a locator and not an action because the test presses it twice, first beneath the
 * notice and then for real. What is in "sent" need only be part of the request that "write" finds.
 */
interface Work {
  name: string
  fill: (page: Page) => Promise<unknown>
  save: (page: Page) => Locator
  write: string
  sent: object
}

const works: Work[] = [
  {
    name: 'a new item',
    async fill(page) {
      await page.goto('/stock-create')
      await typeOver(page.getByLabel('Stock Code / Barcode'), '6009900000018')
      await page.keyboard.press('Enter')
      await page.getByLabel('Item Name').fill('Baobab Juice 500ml')
      await choose(page, 'Main Category', 'Beverages')
      // 116 is typed here, yet the request expected below carries an InclCost of 100, so the typed
      // figure is not what is sent.
      await typeInto(page, 'Inclusive Cost', '116')
      await typeInto(page, 'Margin (%)', '27.55')
    },
    save: (page) => button(page, 'SAVE ITEM'),
    write: 'createItem/mulonga_cairo',
    sent: { body: { Description: 'Baobab Juice 500ml', InclCost: 100 } },
  },
  {
    name: 'a move of money',
    fill: (page) => openMove(page),
    save: (page) => confirm(page, 'Submit'),
    write: 'moveMoneyBetweenAccounts',
    sent: { path: expect.stringContaining('mulonga_cairo') },
  },
  {
    name: "an employee's record",
    async fill(page) {
      await page.goto('/employee-update?id=106')
      await page.getByLabel('Surname').fill('Moono')
    },
    save: (page) => button(page, 'SAVE'),
    write: 'employee/mulonga_cairo/106',
    sent: {},
  },
  {
    name: 'an adjustment',
    async fill(page) {
      // The inner await yields the locator of the item found; its button leads to the adjustment
      // form.
      await (await findInStock(page, stock[0]!.PLU, '/stock-adjustment')).getByRole('button').click()
      await typeOver(page.getByLabel('Adjustment Qty'), '2')
      await page.getByLabel('Reason').fill('Mouldy')
    },
    save: (page) => button(page, 'Adjust Qty'),
    write: 'mulonga_cairo/adjustment',
    sent: { body: { user: 'Chanda' } },
  },
]

// One test per entry, so that a work which fails does not hide the others.
for (const { name, fill, save, write, sent } of works) {
  test(`${name} waits while a second tab is in another store`, async ({ page, context, signIn, demo }) => {
    await signIn()
    await fill(page)
    await settled(page)

    // Opening the client is enough to sign the employee out.
    const second = await context.newPage()
    await second.goto('/')
    await expect(second).toHaveURL(/userLogin/)
    await expect(notice(page, 'signed out Chanda')).toContainText('Chanda in Mulonga Fresh Cairo Road')
    await moveTo(second, 'Kabwata')
    await expect(notice(page, 'entered Mulonga Fresh Kabwata')).toBeVisible()

    // Recording starts only after the notice is up, so requests made while filling the form do not
    // count.
    const requests = requestsOf(page)
    await pressBeneath(save(page))
    // Without this wait the list could be compared before a wrongly started request had gone out,
    // and the test would pass for nothing.
    await settled(page)
    await expect(notices(page)).toHaveCount(0)
    expect(requests).toEqual([])

    await moveTo(second, 'Cairo Road')
    await signInEmployee(second)
    await expect(page.getByRole('alertdialog', { name: 'Another tab' })).toBeHidden()
    // A real click this time: Playwright waits until nothing covers the button, so it also shows
    // that the form beneath survived.
    await save(page).click()
    // An array in toMatchObject must match in length too. Exactly one write may have arrived, so
    // the press beneath the notice was neither sent nor queued for later. With an empty "sent",
    // this count is all that is checked.
    await expect.poll(() => demo.received(write)).toMatchObject([sent])
  })
}

test('the notice holds the screen against keys, scans and "Back", and leads to the kept store', async ({
  page,
  context,
  signIn,
}) => {
  await signIn()
  await page.goto('/stock')
  // The form is reached through the menu, so the history holds /stock beneath it for "Back" to aim
  // at.
  await press(page, 'Toggle Menu')
  await press(page, 'Create Item')
  await typeOver(page.getByLabel('Stock Code / Barcode'), '6009900000018')
  await page.keyboard.press('Enter')
  await page.getByLabel('Item Name').fill('Baobab Juice 500ml')
  const second = await context.newPage()
  await second.goto('/userLogin')
  await moveTo(second, 'Kabwata')
  const entered = notice(page, 'entered Mulonga Fresh Kabwata')
  await expect(entered).toBeVisible()

  // A scanner types like a keyboard. Had these digits reached the form, the item name checked
  // below would have changed.
  await type(page, '6001000000377')
  for (const key of ['Enter', 'Escape', 'Escape']) await page.keyboard.press(key)
  await page.goBack()
  await settled(page)
  await expect(entered).toBeVisible()
  await expect(page).toHaveURL('/stock-create')
  await expect(page.getByLabel('Item Name')).toHaveValue('Baobab Juice 500ml')

  // One Tab must land on the button of the notice, so that Enter follows it.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/userLogin/)
  await signInEmployee(page)
  await expect(page.getByText('Mulonga Fresh Kabwata').first()).toBeVisible()
  await expect(page.getByRole('alertdialog')).toBeHidden()
})

test('"Back" leads to no screen of the store that the tab was in before', async ({ page, context, signIn }) => {
  await signIn()
  await page.goto('/RecievePayment?id=1002')
  const second = await context.newPage()
  await second.goto('/userLogin')
  await moveTo(second, 'Kabwata')
  // Signing in here first is what lets the first tab go straight on, without a PIN of its own.
  await signInEmployee(second)
  await press(notice(page, 'entered Mulonga Fresh Kabwata'), 'Go to Mulonga Fresh Kabwata')
  await expect(page.getByRole('alertdialog')).toBeHidden()
  // toBeHidden also passes for a button that is not drawn yet, so the screen must come to rest
  // first.
  await settled(page)
  await expect(button(page, 'Back')).toBeHidden()
})

test('head office goes on while another tab moves from store to store', async ({ page, context, signIn }) => {
  await signIn()
  await page.goto('/franchise')
  const second = await context.newPage()
  await second.goto('/userLogin')
  await moveTo(second, 'Kabwata')

  const requests = requestsOf(page)
  await press(page, /^Store Management/)
  await expect(page.getByText('Mulonga Fresh Ndola').first()).toBeVisible()
  // The opposite of the check on the works: requests must go out, which shows that the screen is
  // not held.
  expect(requests).not.toEqual([])
  await press(page, 'Open menu')
  await press(page, /Back to Main App/)
  await press(notice(page, 'entered Mulonga Fresh Kabwata'), 'Go to Mulonga Fresh Kabwata')
  // The second tab chose Kabwata but signed nobody in, so the way there ends at the PIN.
  await expect(page).toHaveURL(/userLogin/)
  await expect(page.getByText('Mulonga Fresh Kabwata').first()).toBeVisible()
})
