/*
 * Tests what surrounds each screen: the menu with its search and locks, the bar, the profile, the
 * messages, and the ways to log out or switch store. Two concerns run through it. Typed work is
 * given up only after a question, and a cancelled or refused step leaves the screen as it was. The
 * closed menu stays in the document and merely moves out of view, so the tests ask whether it is
 * in the viewport and not whether it exists. Scripts that alter the browser are added before the
 * screen is opened, as they take effect with the next load.
 */
import { settled } from '../soundness.ts'
import { dialog, field, fromMenu, press, rows, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

const openMenu = (page: Page) => page.getByRole('button', { name: 'Toggle Menu' }).click()
const menu = (page: Page) => page.getByRole('navigation', { name: 'Menu' })

test('a screen is found and opened with the keyboard alone', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock')
  await page.getByRole('button', { name: 'Toggle Menu' }).focus()
  await page.keyboard.press('Enter')
  // Nothing is clicked before typing: opening the menu has to put the focus into its search, or
  // these keys would go nowhere.
  await type(page, 'central')
  await expect(menu(page).getByRole('button', { name: 'Central GRV Management' })).toBeVisible()
  await expect(menu(page).getByRole('button', { name: 'Create Item' })).toHaveCount(0)
  // Past the heading of its section.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await expect(menu(page).getByRole('button', { name: 'Central GRV Management' })).toBeFocused()
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL('/central-grv-management')
  await expect(menu(page)).not.toBeInViewport()

  await openMenu(page)
  await type(page, 'switch')
  await expect(menu(page).getByRole('button', { name: 'Switch Store' })).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(menu(page)).not.toBeInViewport()
  // The focus returns to the button that opened the menu. Left inside the hidden menu, it would be
  // lost to whoever works with the keyboard.
  await expect(page.getByRole('button', { name: 'Toggle Menu' })).toBeFocused()

  // The only one that is found needs no way to it. A screen that was open before comes while the key is still down.
  for (const [text, address] of [
    ['dashboard', '/dashboard'],
    ['franchise / main', '/main-debtors'],
    ['dashboard', '/dashboard'],
  ] as const) {
    await openMenu(page)
    // The second text names the section and the screen, `franchise / main`, so the search has to
    // match the whole path and not just a screen's own name.
    await typeOver(page.getByRole('searchbox', { name: 'Search screens' }), text)
    await page.keyboard.press('Enter')
    await expect(page).toHaveURL(address)
    await expect(menu(page)).not.toBeInViewport()
    await expect(page.getByRole('heading', { level: 1 })).toBeFocused()
  }
  await openMenu(page)
  await typeOver(page.getByRole('searchbox', { name: 'Search screens' }), 'vat reports')
  // This entry opens a window of its own, so the menu stays where it is, and the next search is
  // typed without opening it again.
  await Promise.all([page.waitForEvent('popup'), page.keyboard.press('Enter')])
  await typeOver(page.getByRole('searchbox', { name: 'Search screens' }), 'nowhere')
  await expect(menu(page)).toContainText('No screen is called that.')
})

test("the menu's entry of the open screen begins it anew, and asks about what was typed", async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/view-purchase-orders')
  // The first load has to be over before the empty reply is set. Otherwise that load could use it
  // up, and the press on the range would bring the full list.
  await settled(page)
  await demo.behave({ path: 'purchaseOrder/mulonga_cairo/search', reply: [], times: 1 })
  await press(page, 'Last 7 Days')
  await expect(rows(page, 'Chisomo')).toHaveCount(0)
  // The address does not change here, so only a true new start of the screen brings back the full
  // list in place of the empty one.
  await fromMenu(page, 'Purchase Orders')
  await expect(rows(page, 'Chisomo')).not.toHaveCount(0)

  await fromMenu(page, 'Create Customer')
  await typeOver(field(page, 'First Name / Business Name'), 'Lusaka Lodge')
  // A new start would clear the form, so the entry of the open screen has to ask just as any other
  // would. Staying keeps the name, leaving gives an empty form.
  await fromMenu(page, 'Create Customer')
  await press(dialog(page), 'Stay')
  await expect(field(page, 'First Name / Business Name')).toHaveValue('Lusaka Lodge')
  await fromMenu(page, 'Create Customer')
  await press(dialog(page), 'Leave')
  await expect(field(page, 'First Name / Business Name')).toHaveValue('')
})

test('a lock only hints: a supervisor opens it, a refusal leaves everything as it was', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ employee: '104' })
  await page.goto('/stock')
  await openMenu(page)
  const createItem = menu(page).getByRole('button', { name: 'Create Item' })
  await expect(createItem.getByRole('img', { name: 'Locked' })).toBeVisible()
  await createItem.click()
  const question = page.getByRole('alertdialog')
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect(menu(page)).toBeInViewport()
  await expect(page).toHaveURL('/stock')

  await createItem.click()
  // A wrong password keeps the question open, so the right one can be entered in the same place.
  await question.getByLabel('Password').fill('9999')
  await page.keyboard.press('Enter')
  await expect(question.getByText('Incorrect password')).toBeVisible()
  await question.getByLabel('Password').fill('2345')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL('/stock-create')
  await expect(menu(page)).not.toBeInViewport()
  // Polled, as the record may reach the server after the screen has changed. The list has to hold
  // exactly one entry: neither the cancelled question nor the wrong password may leave a record.
  await expect
    .poll(async () => (await demo.received('supervisorOverrides/mulonga_cairo', 'POST')).map(({ body }) => body))
    .toEqual([{ Supervisor: 'Bwalya', Cashier: 'Mutinta', Reason: 'addStock' }])
})

for (const [way, address] of [
  ['User Logout', /\/userLogin/],
  ['Switch Store', /\/select-store/],
] as const) {
  test(`${way} works while the server is dead`, async ({ page, signIn, demo }) => {
    await signIn()
    // The server takes a minute to answer while the new address is expected within 3.5 seconds, so
    // logging out may not wait for the reply. The request itself still has to be sent, as the poll
    // below checks.
    await demo.behave({ path: 'recordLogout', delay: 60_000 })
    await page.goto('/stock')
    await openMenu(page)
    await menu(page).getByRole('button', { name: 'Sign Out' }).click()
    await menu(page).getByRole('button', { name: way }).click()
    await page.getByRole('button', { name: 'Yes, Log Out!' }).click()
    await expect(page).toHaveURL(address, { timeout: 3500 })
    await expect.poll(() => demo.received('recordLogout')).toMatchObject([{ body: { username: 'Chanda' } }])
    // Staying at the same address after a reload shows that the session has ended in the browser's
    // storage too, and not just on the screen.
    await page.reload()
    await expect(page).toHaveURL(address)
  })
}

test('the profile asks for what is missing and the bar is content once it is there', async ({ page, signIn, demo }) => {
  // The cell number is a single blank, which has to count as missing. `nickname` is a field the
  // profile does not show, there to see whether a save keeps what it does not know.
  await demo.behave({
    path: 'users/mulonga_cairo/getAll',
    reply: [
      {
        id: '102',
        Username: 'Chanda',
        Name: 'Chanda',
        Surname: 'Mwale',
        Type: 'Manager',
        Email: 'chanda@mulonga.example',
        Cell: ' ',
        password: '1234',
        nickname: 'CM',
      },
    ],
    // At the sign-in, for the profile, and before each of its saves.
    times: 4,
  })
  await signIn()
  // Runs at each load before the page's own scripts and empties a stored number that begins with
  // 0966, so the bar finds none. The number saved later begins with 0977 and is left alone. It is
  // added after the sign-in because it needs a stored employee: without one, reading `Cell` from
  // null would throw.
  await page.addInitScript(() => {
    const employee = JSON.parse(localStorage.getItem('preferences.currentUser')!)
    if (employee.Cell?.startsWith('0966'))
      localStorage.setItem('preferences.currentUser', JSON.stringify({ ...employee, Cell: '' }))
  })
  await page.goto('/stock')
  await page.getByTitle('please add your cell number and email address').click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByText('Please add your cell number so that')).toBeVisible()
  await dialog.getByLabel('Cell').fill('0977 😀')
  await dialog.getByRole('button', { name: 'SAVE' }).click()
  await expect(page.getByText('non-UTF-8 characters')).toBeVisible()
  await dialog.getByLabel('Cell').fill('0977 123 456')
  // Two-factor sign-in without a chosen method is refused as a whole, so the number is not saved
  // either until the box is cleared again.
  await dialog.getByLabel('Back office two factor').check()
  await dialog.getByRole('button', { name: 'SAVE' }).click()
  await expect(page.getByText('Please choose a 2FA method')).toBeVisible()
  await dialog.getByLabel('Back office two factor').uncheck()
  await dialog.getByRole('button', { name: 'SAVE' }).click()
  await expect(page.getByText('Profile updated')).toBeVisible()
  await expect(page.getByTitle('Edit Profile', { exact: true })).toBeVisible()
  // If no request was sent, the default gives a null body, and the test fails at the comparison
  // instead of while taking the list apart.
  const [{ body } = { body: null }] = await demo.received('employee/mulonga_cairo/102', 'PUT')
  expect(body).toMatchObject({
    Cell: '0977 123 456',
    Type: 'Manager',
    Username: 'Chanda',
    nickname: 'CM',
    Password: '1234',
  })
})

test('on a phone the messages wait behind a tab, and a script is no link', async ({ page, signIn, demo }) => {
  await demo.behave({
    path: 'Franchise_OnlineServer/messages',
    reply: [
      { id: 1, message: 'Price list', url: 'javascript:alert(1)' },
      { id: 2, message: 'Holiday', url: 'tessora.example/days' },
    ],
  })
  const announced = { id: 7, title: 'Year-end stock take', message: 'All branches count on Friday after closing time.' }
  await demo.behave({ path: 'announcements/visible', reply: [announced] })
  await signIn()
  await page.setViewportSize({ width: 390, height: 800 })
  await page.goto('/stock')
  await expect(page.getByText('Price list')).not.toBeInViewport()
  await page.getByRole('button', { name: 'Announcements' }).click()
  await expect(page.getByText('Price list')).toBeInViewport()
  // What is announced above the bar moves it down.
  const end = await page.locator('[data-top-bar]').evaluate((bar) => bar.getBoundingClientRect().bottom)
  expect(end).toBeGreaterThan(80)
  const heading = page.getByRole('heading', { name: 'Announcements' })
  await expect.poll(async () => (await heading.boundingBox())!.y).toBeGreaterThan(end)
  // Two messages carry an address but only one button may appear. The `javascript:` address gets
  // none, while the one without a scheme still counts as a link.
  await expect(page.getByRole('button', { name: 'Visit Link' })).toHaveCount(1)
  const [asked] = await demo.received('Franchise_OnlineServer/messages')
  expect(asked!.query).toEqual({ read: 'false', database: 'mulonga_cairo', username: 'Chanda', group: 'MULONGA' })

  await openMenu(page)
  await menu(page).getByRole('searchbox').fill('currency')
  await menu(page).getByRole('button', { name: 'Currency Setup' }).click()
  await expect(page).toHaveURL('/currency')
  await expect(page.getByText('Price list')).not.toBeInViewport()
})

test('the menu makes room for the screen that it has opened', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/stock')
  await openMenu(page)
  await menu(page).getByRole('searchbox').fill('currency')
  await menu(page).getByRole('button', { name: 'Currency Setup' }).click()
  await expect(page.getByRole('heading', { name: 'Currency Management' })).toBeVisible()
  await expect(menu(page)).not.toBeInViewport()

  await openMenu(page)
  // A search left over from last time would hide most of the menu, so opening it again has to
  // start with an empty field.
  await expect(menu(page).getByRole('searchbox')).toHaveValue('')
  await expect(menu(page).getByRole('button', { name: 'Dashboard' }).first()).toBeVisible()
})

test('the menu stays open when its search is cleared or a logout is cancelled; the bar asks its own question', async ({
  page,
  signIn,
}) => {
  await signIn()
  await page.goto('/stock')
  await openMenu(page)
  await menu(page).getByRole('searchbox').fill('central')
  await menu(page)
    .getByRole('button', { name: /^Clear/ })
    .click()
  await menu(page).getByRole('button', { name: 'Sign Out' }).click()
  await menu(page).getByRole('button', { name: 'User Logout' }).click()
  await page.getByRole('button', { name: 'Cancel' }).click()
  // The menu is not opened again after the cancelled logout; this press works only if it stayed
  // open. `first()` is there because a name also matches as a part of longer ones, and Playwright
  // refuses to click when several match.
  await menu(page).getByRole('button', { name: 'Dashboard' }).first().click()

  await page.getByRole('button', { name: 'More Actions' }).click()
  await page.getByText('Logout', { exact: true }).click()
  await expect(page.getByText('Are you sure you want to logout?')).toBeVisible()
  await page.getByRole('button', { name: 'Yes' }).click()
  await page.getByLabel('Password', { exact: true }).fill('1234')
  await page.keyboard.press('Enter')
  // After the logout from the bar, signing in again leads back to the screen that was open, not to
  // a fixed start.
  await expect(page).toHaveURL(/\/stock$/)
})

test("head office follows the device's colours until someone chooses", async ({ page, signIn }) => {
  await signIn()
  await page.goto('/franchise')
  await expect(page.getByTitle('Switch to Dark Mode')).toBeVisible()
  await page.emulateMedia({ colorScheme: 'dark' })
  await page.getByTitle('Switch to Light Mode').click()
  // The device goes to light and back to dark so that it reports a change after the choice was
  // made. Had it simply stayed dark, a page that still followed it would pass unnoticed.
  await page.emulateMedia({ colorScheme: 'light' })
  await page.emulateMedia({ colorScheme: 'dark' })
  await expect(page.locator('html')).toHaveAttribute('data-theme', 'light')
})

for (const { way, no, yes, address } of [
  { way: 'Sync Data', no: 'Stay', yes: 'Leave', address: /employee-update/ },
  { way: 'Logout', no: 'No', yes: 'Yes', address: /userLogin/ },
  { way: 'Switch Store', no: 'Cancel', yes: 'Yes, Log Out!', address: /select-store/ },
])
  test(`"${way}" asks once before typed work is lost, and leaves everything as it was when it is cancelled`, async ({
    page,
    signIn,
  }) => {
    const ofBrowser: string[] = []
    // A question from the browser itself would be a second one on top of the page's own. It is
    // accepted so that the test does not hang, and the empty list at the end shows that none came.
    page.on('dialog', (dialog) => {
      ofBrowser.push(dialog.type())
      void dialog.accept()
    })
    await signIn()
    await page.goto('/employee-update?id=106')
    const surname = page.getByLabel('Surname')
    const saved = await surname.inputValue()
    await surname.fill('Moono')
    const choose = async (answer: string) => {
      if (way === 'Switch Store') {
        await openMenu(page)
        const section = menu(page).getByRole('button', { name: 'Sign Out' })
        // The section may still be unfolded from the first round, and another press would then
        // fold it and hide the entry.
        if ((await section.getAttribute('aria-expanded')) === 'false') await section.click()
        await menu(page).getByRole('button', { name: way }).click()
      } else {
        await page.getByRole('button', { name: 'More Actions' }).click()
        await page.getByText(way, { exact: true }).click()
      }
      const question = page.getByRole('alertdialog')
      await expect(question).toContainText('What you typed on this screen will be lost.')
      await question.getByRole('button', { name: answer, exact: true }).click()
      // Checked right after the answer: the question has to go, and no second one may take its
      // place.
      await expect(question).toHaveCount(0)
    }
    await choose(no)
    await settled(page)
    await expect(surname).toHaveValue('Moono')
    await expect(page.locator('.loader')).toHaveCount(0)
    // After a cancelled store switch the menu is still open. Escape closes it, so that the second
    // round can open it from the same state as the first.
    await page.keyboard.press('Escape')
    await choose(yes)
    await expect(page).toHaveURL(address)
    // Syncing stays on the same address, so the proof that it went through is the surname: the
    // saved one is back in place of what was typed.
    if (way === 'Sync Data') await expect(surname).toHaveValue(saved)
    expect(ofBrowser).toEqual([])
  })

test('the sales dump is offered where the browser refuses its window', async ({ page, signIn }) => {
  await signIn()
  // A browser that blocks a window returns null from `window.open`, and this does the same for
  // each call. The document then has to be offered by a button, whose press is a fresh action by
  // the user.
  await page.addInitScript(() => (window.open = () => null))
  await page.goto('/stock')
  await openMenu(page)
  await menu(page).getByRole('searchbox').fill('sales dump')
  await press(menu(page), 'Sales Dump Export')
  await menu(page).getByLabel('From:').fill('2026-12-01')
  await menu(page).getByLabel('To:').fill('2026-12-05')
  await press(menu(page), 'Generate Sales Dump')
  await expect(page.getByRole('alertdialog').getByRole('button', { name: 'Open Document' })).toBeVisible()
})

test('the browser is asked for leave to notify by the first press in the bar, and by no other', async ({
  page,
  signIn,
}) => {
  await page.addInitScript(() => {
    const asked: boolean[] = []
    // Notes with each request whether the browser counts it as part of a user's press, then
    // answers `default`, which is neither yes nor no. The permission thus stays undecided, and a
    // page that went by it alone would ask again at each press.
    const requestPermission = async () => (asked.push(navigator.userActivation.isActive), 'default')
    Object.assign(window, { asked, Notification: { permission: 'default', requestPermission } })
  })
  const asked = () => page.evaluate(() => (window as unknown as { asked: boolean[] }).asked)
  await signIn()
  await page.goto('/stock')
  await settled(page)
  expect(await asked()).toEqual([])
  await openMenu(page)
  await expect.poll(asked).toEqual([true])
  await page.keyboard.press('Escape')
  await openMenu(page)
  // Time for a second request to show up. The list still has to hold the one `true` from the first
  // press.
  await settled(page)
  expect(await asked()).toEqual([true])
})
