/*
 * Drives the ways into the app in a browser against the demo service: a kept password, a typed
 * sign-in, a desktop link, the franchise areas, an account without stores, a ticket of another
 * store and a PIN reset. Each test first prepares the host or a session, then plants failures with
 * demo.behave just before the step that should meet them, so their order matters. It ends on the
 * address reached or on the request bodies that the demo service received. withSecureStorage
 * stands in for the host's credential store and has to be called before the first page is opened.
 */
import { settled } from '../soundness.ts'
import { expect, test, type Page } from '../test.ts'

/** A host with secure storage, as the phone wrapper and the desktop shell have one. */
async function withSecureStorage(page: Page, passwords: Record<string, string>) {
  // Init scripts run in each new document before the page's own scripts, so the store is there
  // when the app first looks. The passwords are copied into the browser: what a page sets or
  // clears is gone after the next full load, and the object in the test never changes.
  await page.addInitScript((kept) => {
    window.credentialStore = {
      get: async (name) => kept[name] ?? null,
      set: async (name, password) => {
        kept[name] = password
      },
      // With a name, one password goes; without one, or with an empty name, all of them go.
      clear: async (name) => (name ? void delete kept[name] : Object.keys(kept).forEach((key) => delete kept[key])),
    }
  }, passwords)
}

test('a device that holds the password goes straight to the PIN of its store', async ({ page, signIn }) => {
  await withSecureStorage(page, { 'demo@mulonga.example': 'demo' })
  await signIn({ store: 'mulonga_ndola' })
  await page.goto('/')
  await expect(page).toHaveURL(/userLogin/)
  await expect(page.getByText('STORE NAME : Mulonga Fresh Ndola')).toBeVisible()

  // After a logout, no store is entered unasked.
  await page.evaluate(() => localStorage.setItem('skipStoreAutoRedirect', '1'))
  // The password is still kept here, so only the flag and the query can hold the page at the list
  // of stores.
  await page.goto('/?fromFranchiseLogout=1')
  await expect(page).toHaveURL('/select-store')
})

test('another name that is typed over the known one goes without its id', async ({ page, demo }) => {
  await withSecureStorage(page, { 'last@mulonga.example': 'changed since' })
  await page.addInitScript(() => {
    localStorage.setItem('mobileUser', JSON.stringify({ email: 'last@mulonga.example', id: 99 }))
  })
  // Meant for the login that the page sends by itself with the outdated kept password. It is used
  // up by that one request, so the typed login gets the ordinary answer.
  await demo.behave({ path: 'mobileUser/login', status: 401, times: 1 })
  await page.goto('/')
  await expect(page.getByLabel('Username')).toHaveValue('last@mulonga.example')
  // The unasked login has to be over before anything is typed. Otherwise the typed one could take
  // the single 401, and the two requests below could change places.
  await settled(page)
  await page.getByLabel('Username').fill('demo@mulonga.example')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL('/select-store')
  const [byItself, typed] = (await demo.received('mobileUser/login')).map(({ body }) => body)
  // The id 99 belongs to the remembered address. Sent along with another address, it would name
  // the wrong account.
  expect(byItself).toMatchObject({ id: 99 })
  expect(typed).not.toHaveProperty('id')
})

test('a link of the desktop shell fills the sign-in screens in and goes through them', async ({ page }) => {
  await withSecureStorage(page, { 'demo@mulonga.example': 'demo', 'deep-link': 'demo' })
  await page.addInitScript(() => {
    // The script runs again at every full load, while sessionStorage outlasts it. Without this
    // mark the link would be planted anew after it was used, and the last check for null could
    // fail.
    if (sessionStorage.getItem('seen')) return
    sessionStorage.setItem('seen', 'yes')
    sessionStorage.setItem('deepLinkPrefill', 'true')
    sessionStorage.setItem(
      'deepLinkAuth',
      JSON.stringify({ mobileUser: { email: 'demo@mulonga.example' }, store: { customerId: 4102 }, user: 'Chanda' }),
    )
  })
  await page.goto('/')
  // The account's password serves as the employee's; where it doesn't, the PIN is typed.
  await expect(page).toHaveURL(/userLogin/)
  await expect(page.getByText('STORE NAME : Mulonga Fresh Kabwata')).toBeVisible()
  // The kept password "demo" was tried as the PIN and refused, which leaves the employee on the
  // same screen to type 1234.
  await expect(page.getByText('Incorrect Password')).toBeVisible()
  await page.getByLabel('Password', { exact: true }).fill('1234')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/stock$/)
  expect(await page.evaluate(() => sessionStorage.getItem('deepLinkAuth'))).toBeNull()
})

test('a franchise manager lands on the areas of the account and opens a store room', async ({ page, demo }) => {
  await page.goto('/SelectStore')
  await page.getByLabel('Username').fill('demo@mulonga.example')
  await page.getByLabel('Password', { exact: true }).fill('demo')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/StoreManagement/)
  for (const area of ['Store-Management', 'Support', 'Reports-Platform', 'Franchise-HR'])
    await expect(page.getByRole('button', { name: `Manage ${area} operations here.` })).toBeVisible()

  // The page forgets the account's password, which would bring its list of stores anew.
  await page.reload()
  await page.getByRole('button', { name: 'Store-Management' }).click()
  await page.getByRole('button', { name: 'Create a Store/StoreRoom' }).click()
  // The arrow key opens the list of stores, so that its option can be clicked.
  await page.getByRole('combobox', { name: 'Select Store' }).press('ArrowDown')
  await page.getByRole('option', { name: 'Mulonga Fresh Ndola' }).click()
  await page.getByRole('button', { name: 'Next' }).click()
  // A wrong PIN comes first, to show that the step stays open for a second try instead of going on
  // to the form.
  await page.getByLabel('Password', { exact: true }).fill('9999')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Incorrect Password')).toBeVisible()
  await page.getByLabel('Password', { exact: true }).fill('1234')
  await page.keyboard.press('Enter')
  await page.getByLabel('Enter store name').fill('Ndola Cold Room')
  await page.getByLabel('Enter store reference name').fill('NCR')
  await page.getByLabel('Enter store EmailAddress').fill('cold@mulonga.example')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Store Created Successfully')).toBeVisible()
  // Only the name was typed among these four. The tax number, the address and the main customer
  // are filled in by the form itself.
  expect((await demo.received('addStoreWithSubscription/4100'))[0]!.body).toMatchObject({
    storeName: 'Ndola Cold Room',
    tpin: '1002345678',
    address: '9 President Avenue',
    mainCustomer: 4100,
  })
  // Its float can be sent at once.
  await page.getByRole('button', { name: 'Open menu' }).click()
  await page.getByRole('button', { name: 'Franchise Funds' }).click()
  await page.getByRole('combobox', { name: 'To Store' }).press('ArrowDown')
  await expect(page.getByRole('option', { name: 'Ndola Cold Room' })).toBeVisible()
  // The password was only checked.
  await page.goto('/stock')
  await expect(page).toHaveURL(/userLogin/)
})

test('an account without stores asks support for them, and hears when no answer came', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ isAccountOnly: true })
  // An empty list, written before the app starts, is what brings up the offer to ask support.
  await page.addInitScript(() => localStorage.setItem('preferences.allStores', '[]'))
  await page.goto('/select-store')
  const ask = async () => {
    await page.getByRole('button', { name: 'Create Support Ticket' }).click()
    for (const label of ['Phone number', 'Name', 'Position']) await page.getByLabel(label).fill('0977 123 456')
    await page.keyboard.press('Enter')
  }
  // An answer of 500 is a plain failure, so the page says that no ticket was created.
  await demo.behave({ path: 'createSimplifiedTicket', status: 500, times: 1 })
  await ask()
  await expect(page.getByRole('alertdialog', { name: 'Could not create ticket' })).toBeVisible()
  await page.keyboard.press('Enter')
  // A connection that breaks leaves open whether the ticket was saved. The page has to say so, and
  // the next try must be confirmed with Send Again, as it could make a second ticket. The route
  // serves one request only, so that last try gets through.
  await page.route(/createSimplifiedTicket/, (route) => route.abort('connectionreset'), { times: 1 })
  await ask()
  await expect(page.getByText('may have been saved')).toBeVisible()
  await ask()
  await page.getByRole('button', { name: 'Send Again' }).click()
  await expect(page.getByRole('alertdialog', { name: 'Ticket created' })).toBeVisible()
})

test('a ticket of another store opens behind the sign-in to that store', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/StoreTologin')
  // Written after the page has loaded, so the number must be read at the moment of signing in.
  await page.evaluate(() => localStorage.setItem('ticketID', '7090'))
  await demo.behave({ path: 'recordLogin', status: 500, times: 1 })
  await page.getByLabel('Password', { exact: true }).fill('1234')
  await page.getByRole('button', { name: 'Access Store' }).click()
  await expect(page.getByText('An error occurred. Please try again.')).toBeVisible()
  // The PIN isn't typed again: a failed login record leaves it in the field, and the ticket number
  // is kept for the second try.
  await page.getByRole('button', { name: 'Access Store' }).click()
  await expect(page).toHaveURL(/\/ticket\/7090$/)
})

test('a forgotten PIN is set anew by e-mail', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/userLogin')
  await page.getByRole('button', { name: 'Reset Password' }).click()
  const dialog = page.getByRole('alertdialog')
  await dialog.getByLabel('Email').fill('stranger@example.com')
  await page.keyboard.press('Enter')
  await expect(dialog.getByRole('alert')).toContainText('Wrong Email')
  await dialog.getByLabel('Email').fill('chanda@mulonga.example')
  await page.keyboard.press('Enter')
  await dialog.getByRole('button', { name: 'OK' }).click()
  // The last two digits are swapped, yet Enter leads on to the new password. The code is judged
  // only when both are sent together.
  await dialog.getByLabel('OTP').fill('123465')
  await page.keyboard.press('Enter')
  await demo.behave({ path: 'processResetPassword', status: 400, reply: { message: 'Wrong code' }, times: 1 })
  await expect(dialog.getByLabel('New password')).toBeFocused()
  // This PIN is refused before processResetPassword is called. Had it been sent, it would have
  // used up the "Wrong code" answer that the next PIN meets.
  await dialog.getByLabel('New password').fill('4567')
  await page.keyboard.press('Enter')
  await expect(dialog.getByRole('alert')).toContainText('Somebody at this store has this PIN already')
  // The trailing space here and the one inside the code below must both be dropped before sending,
  // as the request further down shows.
  await dialog.getByLabel('New password').fill('8642 ')
  await page.keyboard.press('Enter')
  await expect(dialog.getByRole('alert')).toContainText('Wrong code')
  await dialog.getByLabel('OTP').fill('123 456')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Your password has been reset successfully.')).toBeVisible()
  // Index 1 is the second request; the first one carried the swapped digits.
  expect((await demo.received('processResetPassword'))[1]!.body).toMatchObject({ otp: '123456', newPassword: '8642' })
  await dialog.getByRole('button', { name: 'OK' }).click()
  await expect(page.getByLabel('Password', { exact: true })).toBeFocused()
  // Typed without a click, so the keys land in the field only if the closed dialog gave the focus
  // back.
  await page.keyboard.type('8642', { delay: 60 })
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/stock$/)
})
