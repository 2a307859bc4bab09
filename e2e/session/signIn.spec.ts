/*
 * Walks the way into the back office in a real browser: account, then store, then employee PIN,
 * and for some people a supervisor, a code or a support check before the stock screen opens. The
 * helpers build on each other in that order, and each leaves the page where the next one starts.
 * The demo service plays the other side: tests make it fail or stall, then ask it which requests
 * it received. Several tests also read what the browser keeps, to show that PINs, passwords and
 * hand-off records do not stay behind. The later tests cover switching stores, "Back", the
 * hand-off by the till app, the update gate and a new store room.
 */
import { settled } from '../soundness.ts'
import { button, press, refusal, rows, type } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * Used for the sign-in form and also inside the hand-off record, so both speak of the same
 * account.
 */
const account = { email: 'demo@mulonga.example', password: 'demo' }

async function signInAccount(page: Page) {
  await page.goto('/')
  await page.getByLabel('Username').fill(account.email)
  await page.getByLabel('Password', { exact: true }).fill(account.password)
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/select-store/)
}

/**
 * Goes through the account sign-in first, so it needs a browser in which no account is signed in.
 * It stops at the PIN, with no employee chosen.
 */
async function enterStore(page: Page, name = 'Kabwata') {
  await signInAccount(page)
  await page.getByRole('button', { name }).click()
  await expect(page).toHaveURL(/userLogin/)
}

/**
 * Waits for no outcome, because callers expect different ones: the stock screen, a refusal, a
 * supervisor's question or a code.
 */
async function typePin(page: Page, pin: string) {
  await page.getByLabel('Password', { exact: true }).fill(pin)
  await page.keyboard.press('Enter')
}

/** Everything that the browser keeps, also what lies in it as Base64. */
async function keptTexts(page: Page): Promise<string> {
  // Runs inside the page and returns keys as well as values of both storages, plus the history
  // state and the address, since a secret could lie in any of them.
  const texts = await page.evaluate(() =>
    [localStorage, sessionStorage]
      .flatMap((storage) => Object.entries(storage))
      .flat()
      .concat(JSON.stringify(history.state), location.href),
  )
  // Decoding happens out here because Buffer belongs to Node, not to the browser. A run of 16 or
  // more Base64 characters, which is at least 12 bytes, is decoded and added beside the raw text.
  // Ordinary long words decode to noise, which does no harm because the original stays in the
  // list.
  return texts
    .flatMap((text) => [
      text,
      ...(text.match(/[\w+/]{16,}=*/g) ?? []).map((word: string) => Buffer.from(word, 'base64').toString()),
    ])
    .join('\n')
}

test('the morning road, by keyboard alone, after a wrong password and a wrong PIN', async ({ page, demo }) => {
  await page.goto('/')
  await expect(page.getByLabel('Username')).toBeFocused()
  // No field is named: the keys go to whatever has the focus, so the test fails if a step does not
  // put the focus where the next one needs it.
  await type(page, account.email)
  await page.keyboard.press('Tab')
  await type(page, 'guess')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toHaveText('Wrong email or password')
  // The wrong password is marked: the right one is typed over it.
  await type(page, account.password)
  await page.keyboard.press('Enter')

  await expect(page.getByText('Showing 4 store(s)')).toBeVisible()
  // Typed without a click, so the search must have the focus; with one store left, Enter enters
  // it.
  await type(page, 'kabwata')
  await expect(page.getByText('Found 1 store(s) matching "kabwata"')).toBeVisible()
  await page.keyboard.press('Enter')

  await expect(page.getByRole('region', { name: 'Current Store Details' })).toContainText('Mulonga Fresh Kabwata')
  await expect(page.getByText('TPIN : 1002345678')).toBeVisible()
  await type(page, '9999')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toHaveText('Incorrect Password')
  // Typed straight after the refusal, without clearing. If 9999 were still there unmarked, the PIN
  // would become 99991234 and be refused.
  await type(page, '1234')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/stock$/)

  await expect
    .poll(() => demo.received('recordLogin'))
    .toMatchObject([
      { path: expect.stringContaining('mulonga_kabwata'), body: { username: 'Chanda', platform: 'ZoduzoDevaVureze' } },
    ])
  const kept = await keptTexts(page)
  // Proves that the session was really read; otherwise the search for secrets below could pass on
  // an empty text.
  expect(kept.includes('Chanda')).toBe(true)
  expect(kept.match(/"password"|_api_key|\b(1234|2345|3456|4567|5678)\b|"demo"/i)).toBeNull()
})

/** What a site may keep is used up, but for so many characters. */
async function fillStorage(page: Page, room: number) {
  // The space to be left free is first taken by a placeholder, then the rest is filled and the
  // placeholder is removed. What comes free is its text and its four-letter key: a room of 600
  // leaves about 604 characters.
  await page.evaluate((left) => {
    localStorage.setItem('room', 'x'.repeat(left))
    // Tries each power of two once, from 4,194,304 down to 1, under a key that is the size itself.
    // With 3,000,000 characters free, the first try fails, 2,097,152 fits, 1,048,576 fails against
    // the 902,841 that remain, 524,288 fits, and so on until almost nothing is left.
    for (let size = 2 ** 22; size >= 1; size /= 2) {
      try {
        localStorage.setItem(`${size}`, 'x'.repeat(size))
      } catch {
        // Half of it may fit.
      }
    }
    // Must come last: removed any earlier, its space would be filled as well.
    localStorage.removeItem('room')
  }, room)
}

test('a browser without room says so, and lets in whom it still has room for', async ({ page }) => {
  await page.goto('/')
  await settled(page)
  // Done after the page has settled, so that what the page stores on opening does not compete with
  // the filler.
  await fillStorage(page, 0)
  await page.getByLabel('Username').fill(account.email)
  await page.getByLabel('Password', { exact: true }).fill(account.password)
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toContainText('This browser has no room left')

  // Takes the filler away along with everything else, so the account has to sign in again.
  await page.evaluate(() => localStorage.clear())
  await enterStore(page)
  await settled(page)
  // Removed before the filling, so the space of this entry goes to the filler too and does not add
  // to the 600 characters.
  await page.evaluate(() => localStorage.removeItem('preferences.allUsers'))
  await fillStorage(page, 600)
  await typePin(page, '1234')
  await expect(page).toHaveURL(/\/stock$/)
})

test('a cashier comes in only with a supervisor', async ({ page, demo }) => {
  await enterStore(page)
  await typePin(page, '4567')
  // A locator is looked up anew at each use, so this one still works after the reload below.
  const question = refusal(page, 'Boffice')
  // Fills the field inside the question, because the PIN field of the page beneath carries the
  // same label.
  const authorize = async (pin: string) => {
    await question.getByLabel('Password').fill(pin)
    await page.keyboard.press('Enter')
  }
  // Two different refusals: 9999 belongs to nobody, while 4567 is the cashier's own PIN, known but
  // without the right to authorize.
  await authorize('9999')
  await expect(question.getByRole('alert')).toHaveText('Incorrect password')
  await authorize('4567')
  await expect(question.getByRole('alert')).toHaveText('User Joseph not allowed to authorize Back Office')

  // Nobody is signed in while the question is open.
  await page.reload()
  await expect(page).toHaveURL(/userLogin/)
  await page.goto('/stock')
  await expect(page).toHaveURL(/userLogin/)

  await typePin(page, '4567')
  await question.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByText('Permission denied.')).toBeVisible()
  // Cancelling ended the attempt, so the cashier's PIN has to be given again before a supervisor
  // can answer.
  await typePin(page, '4567')
  await authorize('2345')
  await expect(page).toHaveURL(/\/stock$/)
  // The override must name both people and the right that was asked for. Other overrides may stand
  // beside it, but this body has to match exactly.
  await expect
    .poll(async () => (await demo.received('supervisorOverrides/mulonga_kabwata', 'POST')).map(({ body }) => body))
    .toContainEqual({ Supervisor: 'Bwalya', Cashier: 'Joseph', Reason: 'Boffice' })
})

test('a second factor: refused, sent again and accepted', async ({ page, demo }) => {
  await enterStore(page)
  await typePin(page, '5678')
  await expect(page.getByText('We sent a code to n******@mulonga.example.')).toBeVisible()
  // Checked while the code is still awaited, the moment at which keeping the PIN for a resend
  // would be tempting.
  expect(await keptTexts(page)).not.toContain('5678')
  await type(page, '111111')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toHaveText('Invalid code')
  await page.getByRole('button', { name: 'Resend OTP' }).click()
  await expect(page.getByText(/Retry after \d+ seconds/)).toBeVisible()
  // The server must know of the sign-in first.
  await demo.behave({ path: 'recordLogin', status: 409, reply: { message: 'No record today' }, times: 1 })
  // The code is right, but the sign-in record is answered with 409 once, so the page must stay and
  // show that message.
  await type(page, '123456')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toHaveText('No record today')
  await expect(page).toHaveURL(/employee-otp/)
  // The code was accepted, and no service takes one twice.
  await demo.behave({ path: 'verify-otp', status: 401, reply: { message: 'Code already used' }, times: 1 })
  // The space is deliberate: a code written as "123 456" must count as 123456.
  await page.getByLabel('Enter OTP').fill('123 456')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/stock$/)
  // Two checks for three submits: 111111 was refused and 123456 accepted. The third submit only
  // repeats the sign-in record; had it sent the code again, the 401 set up above would have
  // stopped it.
  expect(await demo.received('verify-otp')).toHaveLength(2)

  // "Back" returns to the choice of a store, never to a code that was used.
  await page.goBack()
  await expect(page).toHaveURL(/select-store/)
  // Going forward again shows that the visit to the stores did not sign the employee out.
  await page.goForward()
  await expect(page).toHaveURL(/\/stock$/)
})

test('a code still counts when a phone has dropped its page, for the employee and the store that it is for', async ({
  page,
  demo,
}) => {
  await enterStore(page)
  // The reload drops whatever the page held in memory, so everything after it works from what the
  // browser keeps.
  const askForCode = async () => {
    await typePin(page, '5678')
    await expect(page).toHaveURL(/employee-otp/)
    await page.reload()
    await expect(page.getByText('We sent a code to n******@mulonga.example.')).toBeVisible()
  }
  const closeNotice = () => page.getByRole('alertdialog').getByRole('button', { name: 'Close' }).click()
  await askForCode()
  expect(await keptTexts(page)).not.toContain('5678')
  // A pending code opens no screen: the stock address leads back to the PIN, and "Back" returns to
  // the code.
  await page.goto('/stock')
  await expect(page).toHaveURL(/userLogin/)
  await page.goBack()
  await page.getByLabel('Enter OTP').fill('111111')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toHaveText('Invalid code')
  await page.getByLabel('Enter OTP').fill('123456')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/stock$/)
  // One PIN request in all, so neither the reload nor the wrong code made the page sign in again
  // behind the scenes.
  expect(await demo.received('posAuth/mulonga_kabwata/login')).toHaveLength(1)
  expect(await page.evaluate(() => localStorage.getItem('preferences.currentUser'))).toContain('Natasha')

  // Another one is sent only for the PIN, which no reload survives.
  await page.goto('/userLogin')
  await askForCode()
  // A resend needs the PIN, which went with the reload, so the page explains itself and returns to
  // the PIN.
  await page.getByRole('button', { name: 'Resend OTP' }).click()
  await closeNotice()
  await expect(page).toHaveURL(/userLogin/)

  // This code is asked for in Kabwata and then entered after a move to Ndola. The digits are
  // right, but they belong to the other store, so nobody gets in.
  await askForCode()
  await page.goto('/select-store')
  await page.getByRole('button', { name: 'Ndola' }).click()
  await expect(page).toHaveURL(/userLogin/)
  await page.goto('/employee-otp')
  await page.getByLabel('Enter OTP').fill('123456')
  await page.keyboard.press('Enter')
  await closeNotice()
  await expect(page).toHaveURL(/userLogin/)
})

test('support staff prove themselves before the store opens, under their own name', async ({ page, demo }) => {
  await enterStore(page)
  // This PIN opens a list of support staff instead of the stock screen.
  await typePin(page, '0000')
  await page.getByRole('combobox', { name: 'Select Staff' }).fill('Muso')
  await page.getByRole('option', { name: 'Musonda' }).click()
  await page.getByRole('button', { name: 'Login', exact: true }).click()
  await expect(page).toHaveURL(/SupportOtp/)
  // As with an employee's code, the stock stays shut until the check is done, and the code page
  // can be opened again by its address.
  await page.goto('/stock')
  await expect(page).toHaveURL(/userLogin/)
  await page.goto('/SupportOtp')
  // No Enter follows: the fifth digit submits by itself. Typing key by key shows that it does so
  // only once the code is complete.
  await page.getByLabel('Enter OTP').pressSequentially('54321')
  await expect(page.getByRole('alert')).toHaveText('Invalid code')
  // The device has lost the roster that names the support entry. The code is good for one try.
  await page.evaluate(() => localStorage.removeItem('preferences.allUsers'))
  await page.getByLabel('Enter OTP').fill('12345')
  await expect(page).toHaveURL(/\/stock$/)
  // One request for the wrong code and one for the right one. A second submit of the same digits
  // would use up the single try.
  expect(await demo.received('support/verifyOTP')).toHaveLength(2)
  await expect
    .poll(async () => (await demo.received('recordLogin')).map(({ body }) => (body as { username: string }).username))
    .toEqual(['Musonda (Support)'])
})

test('an employee who follows an abandoned support sign-in works under their own name', async ({ page }) => {
  await enterStore(page)
  // Plants the two entries that a support sign-in leaves behind when nobody finishes it; if they
  // survived, the employee's work could be booked under the support name.
  await page.evaluate(() => {
    localStorage.setItem('Supportlogged in user', 'Musonda (Support)')
    localStorage.setItem('otpVerificationInProgress', 'true')
  })
  await typePin(page, '1234')
  await expect(page).toHaveURL(/\/stock$/)
  // The second entry is read only if the first is gone, so null means that both were removed.
  expect(
    await page.evaluate(
      () => localStorage.getItem('Supportlogged in user') ?? localStorage.getItem('otpVerificationInProgress'),
    ),
  ).toBeNull()
})

test('a dead service says so on each step, and keeps nobody out who can go on', async ({ page, demo }) => {
  // The route breaks a single request and then steps aside, so the same press can succeed on the
  // next try.
  const breakOnce = (address: string) => page.route(address, (route) => route.abort(), { times: 1 })
  await breakOnce('**/mobileUser/login')
  await page.goto('/')
  await page.getByLabel('Username').fill(account.email)
  await page.getByLabel('Password', { exact: true }).fill(account.password)
  await page.keyboard.press('Enter')
  await expect(page.getByText('Unable to reach the service.')).toBeVisible()
  // The password must still be in its field, because the retry below only presses the button.
  await expect(page.getByLabel('Password', { exact: true })).toHaveValue(account.password)
  await page.getByRole('button', { name: 'Login', exact: true }).click()
  await expect(page).toHaveURL(/select-store/)

  // Neither the branch's details nor the store's lists are needed for the way in.
  await demo.behave({ path: 'api/branches/by-store', status: 404 })
  // An answer after 60 seconds outlasts the wait of the address check below, so the test fails if
  // entering the store waits for these lists.
  await demo.behave({ path: /payment_options|getTrellanDetails/, delay: 60_000 })
  await page.getByRole('button', { name: 'Kabwata' }).click()
  await expect(page).toHaveURL(/userLogin/)

  await breakOnce('**/posAuth/*/login')
  await typePin(page, '1234')
  await expect(page.getByRole('alert')).toContainText('Unable to reach the service.')
  // A failing service lets the employee in here, whereas the 409 in the test of the second factor
  // held the sign-in back.
  await demo.behave({ path: 'recordLogin', status: 500 })
  await typePin(page, '1234')
  await expect(page).toHaveURL(/\/stock$/)
})

test('a reload stays where it is, on every step', async ({ page }) => {
  await signInAccount(page)
  await page.reload()
  await expect(page.getByText('Showing 4 store(s)')).toBeVisible()
  // Head office needs the account only; no store has been entered yet.
  await page.goto('/franchise')
  await page.reload()
  await expect(page).toHaveURL(/\/franchise$/)
  await page.goto('/select-store')
  await page.getByRole('button', { name: 'Ndola' }).click()
  await expect(page).toHaveURL(/userLogin/)
  await page.reload()
  await expect(page.getByText('STORE NAME : Mulonga Fresh Ndola')).toBeVisible()
  await typePin(page, '1234')
  await expect(page).toHaveURL(/\/stock$/)
  await page.reload()
  await expect(page).toHaveURL(/\/stock$/)
})

test('switching the store keeps the account; logging out leaves nothing but the device', async ({ page, demo }) => {
  await enterStore(page)
  // Remembered before anything is left, to compare after the logout: the same device must remain,
  // not a new one.
  const device = await page.evaluate(() => localStorage.getItem('preferences.deviceID'))
  await page.getByRole('button', { name: 'Switch Store' }).click()
  await page.getByRole('button', { name: 'Yes, Log Out!' }).click()
  await expect(page.getByText('Showing 4 store(s)')).toBeVisible()
  await page.getByRole('button', { name: 'Ndola' }).click()
  await expect(page.getByText('STORE NAME : Mulonga Fresh Ndola')).toBeVisible()

  await page.getByRole('button', { name: 'Log Out' }).click()
  await page.getByRole('button', { name: 'Yes, Log Out!' }).click()
  await expect(page.getByLabel('Username')).toBeVisible()
  // Exactly one, although a store was switched before: switching does not log the device out,
  // logging out does.
  expect(await demo.received('device-login/logout', 'PUT')).toHaveLength(1)
  // Emptied entries may stay behind. Those holding null or an empty list, plain or as a quoted
  // string, count as nothing kept.
  const kept = await page.evaluate(() =>
    Object.entries(localStorage)
      .filter(([, text]) => !['null', '[]', '"[]"'].includes(text))
      .map(([key]) => key),
  )
  expect(kept).toEqual(['preferences.deviceID'])
  expect(await page.evaluate(() => localStorage.getItem('preferences.deviceID'))).toBe(device)
  await page.goto('/stock')
  // Matches an address that ends in "/" with or without a query, so /stock itself would not pass.
  await expect(page).toHaveURL(/\/(\?.*)?$/)
})

test('the browser\'s "back" opens no record of a store that was left, until that store is entered again', async ({
  page,
}) => {
  // Has to start at the choice of a store.
  const enter = async (store: string) => {
    await page.getByRole('button', { name: store }).click()
    await typePin(page, '1234')
    await expect(page).toHaveURL(/\/stock$/)
    await settled(page)
  }
  const switchStore = async () => {
    await press(page, 'Toggle Menu')
    for (const name of ['Sign Out', 'Switch Store', 'Yes, Log Out!']) await press(page, name)
  }
  await signInAccount(page)
  await enter('Cairo')
  // Puts a record of Cairo Road into the history, directly beneath the stock screen, where "Back"
  // would find it after the switch.
  await page.goto('/supplier-update?id=S012')
  await settled(page)
  await page.goto('/stock')
  await switchStore()
  await enter('Kabwata')
  await page.goBack()
  await expect(page).toHaveURL(/select-store/)
  // The entry for the record is passed over: this step ends at the stock screen of Kabwata, not at
  // the supplier of Cairo Road.
  await page.goBack()
  await expect(page).toHaveURL(/\/stock$/)
  // The address alone could be right over an empty screen, so the button has to be there too.
  await expect(button(page, 'Receive')).toBeVisible()

  await switchStore()
  await enter('Cairo')
  // The counterpart: with Cairo Road entered again, its record opens as usual and "Back" must
  // reach it.
  await page.goto('/supplier-update?id=S012')
  await settled(page)
  await page.goto('/stock')
  await page.goBack()
  await expect(page).toHaveURL(/supplier-update/)
})

test('a delivery that is being captured is asked about before another store is entered', async ({ page }) => {
  await enterStore(page, 'Cairo')
  await typePin(page, '1234')
  await settled(page)
  await page.getByRole('button', { name: 'Receive', exact: true }).click()
  await rows(page, 'S004').dblclick()
  await press(page, 'Create GRV')
  await page.getByRole('textbox', { name: 'Supplier Invoice No.' }).fill('INV-77')
  // Three steps back, from the delivery to the supplier choice, the stock and the stores. None of
  // them may ask or drop anything; the question comes only at the stores.
  for (const address of [/stock-received-supplier/, /\/stock$/, /select-store/]) {
    await page.goBack()
    await expect(page).toHaveURL(address)
  }
  const question = page.getByRole('alertdialog', { name: 'Drop what was captured?' })
  // Both ways out are tried, another store and the login, and "Keep It" must leave the page where
  // it is each time.
  for (const way of [/Ndola/, 'Back to Login']) {
    await page.getByRole('button', { name: way }).click()
    await question.getByRole('button', { name: 'Keep It' }).click()
    await expect(page).toHaveURL(/select-store/)
  }
  // Asked again after two refusals, and "Drop It" now leads on to the store that was pressed.
  await page.getByRole('button', { name: 'Ndola' }).click()
  await question.getByRole('button', { name: 'Drop It' }).click()
  await expect(page.getByText('STORE NAME : Mulonga Fresh Ndola')).toBeVisible()
})

test.describe('the till app hands over', () => {
  // Builds the address that opens the client with a whole session in it: account, store, employee
  // and target screen, as Base64 of JSON. The defaults describe an employee who is accepted; tests
  // override only what they vary.
  const handOff = (password: string, user = { id: 102, password: '1234' }, name = 'currency') => {
    const store = { StoreDB: 'mulonga_ndola', StoreName: 'Mulonga Fresh Ndola', CustomerID: 4103, mainCustomerID: 4100 }
    const record = {
      device: 'till-7',
      mobileUser: { email: account.email, id: 71, password },
      isAndroid: true,
      store,
      user,
      page: { name },
    }
    return `/?auth=${Buffer.from(JSON.stringify(record)).toString('base64')}`
  }

  test('a user who is signed in everywhere', async ({ page }) => {
    await page.goto(handOff(account.password))
    await expect(page).toHaveURL(/\/currency$/)
    const kept = await keptTexts(page)
    expect(kept).toContain('Mulonga Fresh Ndola')
    // keptTexts also decodes Base64, so the PIN would be found even if the record were kept just
    // as it came in the address.
    expect(kept).not.toContain('1234')
    expect(kept).not.toContain('"demo"')
  })

  test('a storeman, to a screen that asks him for a right only when he comes by its address', async ({ page }) => {
    await page.goto(handOff(account.password, { id: 104, password: '3456' }, 'employee-search'))
    await expect(page).toHaveURL(/\/employee-search$/)
    await expect(page.getByRole('heading', { name: 'Employees' })).toBeVisible()
    // The reload is what counts as coming by the address: the hand-off opened the screen, but now
    // the right is asked for.
    await page.reload()
    await expect(refusal(page, 'editEmp')).toBeVisible()
  })

  test('a check that is left half-way, and keeps nothing of it', async ({ page, demo }) => {
    // The delay holds the account check open long enough to leave the page in the middle of it.
    await demo.behave({ path: 'mobileUser/login', delay: 5000 })
    await page.goto(handOff(account.password))
    // Leaving before the request has arrived would not test a check that is half-way.
    await expect.poll(() => demo.received('mobileUser/login')).toHaveLength(1)
    await page.goto('/select-store')
    expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toContain('auth=')
  })

  test('a refused record, and the running session stands', async ({ page, signIn }) => {
    await signIn()
    await page.goto('/currency')
    const before = await page.evaluate(() => localStorage.getItem('preferences.currentStore'))
    // The record names Ndola, the device till-7 and a wrong password, so anything taken over from
    // it before the check would show in the comparisons below.
    await page.goto(handOff('guess'))
    await expect(page.getByText('Deep link login failed. Please login again.')).toBeVisible()
    // The running session lands on the stock screen, not on /currency, where it was before and
    // where the record points.
    await expect(page).toHaveURL(/\/stock$/)
    expect(await keptTexts(page)).not.toContain('auth=')
    expect(await page.evaluate(() => localStorage.getItem('preferences.currentUser'))).toContain('Chanda')
    expect(await page.evaluate(() => localStorage.getItem('preferences.currentStore'))).toBe(before)
    expect(await page.evaluate(() => localStorage.getItem('preferences.deviceID'))).toBe('"browser-test-device"')
  })
})

test('an outdated device waits for its update and can ask for it', async ({ page, demo }) => {
  // Answers once only, so "Check again" at the end gets the usual reply and the gate can open.
  await demo.behave({
    path: 'check-device-version',
    reply: { current_version: '2.1.20', latest_version: '2.2.0', needs_update: true },
    times: 1,
  })
  await enterStore(page)
  const gate = page.getByRole('alertdialog', { name: "Tessora Core can't be used until it's updated" })
  await expect(gate).toContainText('You are on v2.1.20 — store latest is v2.2.0.')
  await gate.getByRole('button', { name: 'Request update' }).click()
  // The form opens over the gate. The gate is an alertdialog, which the role "dialog" does not
  // match, and last() takes the topmost of any others.
  const request = page.getByRole('dialog').last()
  // Sent empty on purpose: all three messages must appear at once, not one per try.
  await request.getByRole('button', { name: 'Send request' }).click()
  for (const text of ['Contact number is required', 'Your name is required', 'Your position is required'])
    await expect(page.getByText(text)).toBeVisible()
  await page.getByLabel('Contact number').fill('0977 123 456')
  await page.getByLabel('Your name').fill('Chanda Mwale')
  await page.getByLabel('Position / Role').fill('Manager')
  await page.keyboard.press('Enter')
  // Disabled after sending, so the same request cannot be sent twice from here.
  await expect(gate.getByRole('button', { name: 'Request sent' })).toBeDisabled()
  expect((await demo.received('createSimplifiedTicket'))[0]!.body).toMatchObject({
    type: 'calloutRequest',
    customerContact: '0977 123 456',
  })
  await gate.getByRole('button', { name: 'Check again' }).click()
  await expect(gate).toBeHidden()
})

test('a store room that was just created can be entered', async ({ page }) => {
  await signInAccount(page)
  await press(page, 'Franchise Management')
  await page.getByRole('button', { name: 'Store Management' }).click()
  await rows(page, 'Mulonga Fresh Ndola').click()
  await press(page, 'Create Store Room')
  await page.getByLabel('Store Name *').fill('Ndola Depot')
  await page.getByLabel('Store Reference Name *').fill('Depot')
  await page.getByLabel('Email Address *').fill('depot@mulonga.example')
  await page.keyboard.press('Enter')
  // Leaves head office for the choice of a store without a new account sign-in, so the list has to
  // include the new room by itself.
  await press(page, 'Main App')
  await press(page, 'Yes')
  await page.getByRole('button', { name: 'Depot' }).click()
  await expect(page.getByText('STORE NAME : Ndola Depot')).toBeVisible()
})
