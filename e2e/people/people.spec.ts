/*
 * Drives the pages for employees, security groups and head-office users in a browser, and checks
 * both what a person sees there and what reached the demo service. Tests act through labels,
 * buttons and dialogs, then read rows, messages or the requests that the service recorded. An
 * answer is overridden with demo.behave ahead of the step that asks for it, since the override has
 * to be in place when the request goes out. Several tests change the service's data behind the
 * page's back or drop an answer on its way, to see that a page with old knowledge asks, refuses or
 * merges.
 */
import {
  choose,
  clearNotices,
  deletedMeanwhile,
  dialog,
  notices,
  press,
  refusal,
  refused,
  told,
  type,
} from '../steps.ts'
import { settled } from '../soundness.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The exact match matters: by default a label is found by a part of its text, so 'PIN' would also
 * find 'Confirm PIN' and the fill would fail on two fields. A fill replaces what the field held.
 */
const fill = (page: Page, name: string, text: string) => page.getByLabel(name, { exact: true }).fill(text)

/**
 * Waits for the text before it presses, so that in a row of answers the button of the preceding
 * dialog isn't pressed by mistake. Two questions may share a button, such as 'Yes, delete it!',
 * and the text is what tells them apart.
 */
async function answer(page: Page, text: string, button = 'OK') {
  await expect(dialog(page)).toContainText(text)
  await dialog(page).getByRole('button', { name: button, exact: true }).click()
}

/**
 * Fills in a complete form that differs between callers in name, group and PIN alone. The PIN goes
 * into both PIN fields, so a caller who changes it afterwards must fill both again. An empty name
 * is allowed, for a test that types the name by keyboard later.
 */
async function fillEmployee(page: Page, name: string, group: string, pin: string) {
  const texts = { 'Employee Name': name, Surname: 'Moono', PIN: pin, 'Confirm PIN': pin }
  for (const [label, text] of Object.entries({
    ...texts,
    Email: 'new@mulonga.example',
    'Cell Number': '+260 977 123 456',
  }))
    await fill(page, label, text)
  await choose(page, 'Security Group', group)
}

test('a half-written employee comes back without the PIN after a phone has dropped the page', async ({
  page,
  signIn,
}) => {
  const field = (name: string) => page.getByLabel(name, { exact: true })
  await signIn()
  await page.goto('/employee-create')
  await fillEmployee(page, 'Luyando', 'cashier', '864297')
  // The poll for the email proves that the draft has been stored. Without it, the next check for
  // the missing PIN would also pass on a storage that is still empty.
  await expect.poll(() => page.evaluate(() => JSON.stringify({ ...localStorage }))).toContain('new@mulonga.example')
  expect(await page.evaluate(() => JSON.stringify({ ...localStorage }))).not.toContain('864297')
  await page.reload()
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  await expect(field('Cell Number')).toHaveValue('+260 977 123 456')
  await expect(field('PIN')).toHaveValue('')
  // Leaving on purpose must discard the draft, unlike the reload above: on the second visit the
  // form is empty and no dialog offers to go on.
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await press(dialog(page, 'Leave without saving?'), 'Leave')
  await page.goto('/employee-create')
  await expect(field('Cell Number')).toHaveValue('')
  await expect(dialog(page)).toHaveCount(0)
})

test('a new group gets a right and an employee, who signs in', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/security-groups')
  await press(page, /^admin/)
  await answer(page, "Admin securities aren't editable.")
  await press(page, 'Create New Group')
  // Differs from the existing group Cashier in its capital letter alone, and has to be refused all
  // the same.
  await fill(page, 'Group Name', 'cashier')
  await page.keyboard.press('Enter')
  await expect(dialog(page)).toContainText('Creation failed: There is a group called cashier already')
  // The blanks at both ends must be gone when the group is named in the later questions, while the
  // ampersand has to come through unchanged.
  await fill(page, 'Group Name', ' Bakers & Cooks ')
  await page.keyboard.press('Enter')
  await answer(page, 'Security group created successfully')
  await press(page, /^Bakers & Cooks/)
  await press(page, /^Supervisor/)
  await fill(page, 'Search permissions...', 'office')
  await page.getByRole('checkbox', { name: 'Back Office' }).check()
  await press(page, 'Save Permissions')
  await answer(page, 'update the Supervisor permissions for Bakers & Cooks?', 'Save')
  await answer(page, 'Permissions for Bakers & Cooks updated successfully')
  await expect(page.getByRole('heading', { name: 'Security Groups' })).toBeFocused()
  // Takes the latest PUT that carries a body and passes over records without one. Five values are
  // expected although the search was narrowed to 'office': the whole category is sent, with 1 for
  // the ticked Back Office and 0 for the other four.
  const saved = (await demo.received('mulonga_cairo/update', 'PUT')).findLast(({ body }) => body)
  expect((saved!.body as { value: unknown }[]).map(({ value }) => value)).toEqual([1, 0, 0, 0, 0])

  // What the group may do is seen without unfolding or searching anything.
  await page.reload()
  await press(page, /^Bakers & Cooks/)
  await press(page, /^Supervisor/)
  await expect(page.getByRole('checkbox', { name: 'Back Office' })).toBeChecked()

  await page.goto('/employee-search')
  await press(page, 'Create Employee')
  await fillEmployee(page, 'Luyando 🙂', 'Bakers & Cooks', '8642')
  // The username follows the employee name and takes no typing of its own: after the keys ' M.' it
  // still equals the name, smiley included.
  const userName = page.getByLabel('Username', { exact: true })
  await userName.click()
  await type(page, ' M.')
  await expect(userName).toHaveValue('Luyando 🙂')
  await press(page, 'SAVE')
  await expect(page.getByText('contains non-UTF-8 characters')).toBeVisible()
  await clearNotices(page)
  await fill(page, 'Employee Name', 'Luyando ')
  // The refusal is used up by one POST, so the next SAVE gets the demo's ordinary answer. The form
  // must stay filled in after a refusal, because the test goes on with the same fields and changes
  // just the ones in question.
  await demo.behave({ method: 'POST', path: 'employee', status: 409, reply: { message: 'No more users' }, times: 1 })
  await press(page, 'SAVE')
  await expect(page.getByText('No more users')).toBeVisible()
  await clearNotices(page)
  // 1234 belongs to somebody at this store already, while 8642 is free. Notices are cleared
  // between the attempts, so that a message left from an earlier one can't satisfy the next check.
  await fill(page, 'PIN', '1234')
  await fill(page, 'Confirm PIN', '1234')
  await press(page, 'SAVE')
  await expect(page.getByText('has this PIN already')).toBeVisible()
  await clearNotices(page)
  await fill(page, 'PIN', '8642')
  await fill(page, 'Confirm PIN', '8642')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('row', { name: /Luyando Luyando Moono Bakers/ })).toBeVisible()
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toContain('8642')

  // No username is filled in here: the PIN has to be enough to find the new employee, and the
  // recorded login must carry the name Luyando.
  await page.goto('/userLogin')
  await fill(page, 'Password', '8642')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/\/stock$/)
  await expect.poll(() => demo.received('recordLogin')).toMatchObject([{ body: { username: 'Luyando' } }])
})

test('an employee is edited, deleted and brought back; a withdrawn right holds at once', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/employee-search')
  await expect(page.getByRole('row', { name: /Admin/ })).toContainText('Not editable')
  await expect(page.getByRole('button', { name: /^(Edit|Delete) Admin/ })).toHaveCount(0)
  await press(page, 'Edit Joseph')
  await fill(page, 'Surname', 'Bandawe')
  // Cancel must drop the typed surname, so the reopened form shows 'Banda' again, not 'Bandawe'.
  await press(page, 'Cancel')
  await press(page, 'Edit Joseph')
  await expect(page.getByLabel('Surname', { exact: true })).toHaveValue('Banda')
  await fill(page, 'Surname', 'Bandawe')
  await fill(page, 'New PIN', '1234')
  await fill(page, 'Confirm PIN', '1234')
  await page.keyboard.press('Enter')
  await told(page, 'Somebody at this store has this PIN already')
  // Changes one of the two PIN fields and leaves 1234 in the other, which has to be reported as a
  // mismatch before the pair is completed with 7391.
  await fill(page, 'New PIN', '7391')
  await page.keyboard.press('Enter')
  await told(page, 'Passwords do not match')
  await fill(page, 'Confirm PIN', '7391')
  await choose(page, 'Security Group', 'Storeman')
  await press(page, 'SAVE')
  // The new group applies to this store alone. Joseph also works at Kabwata, so the page has to
  // say that he keeps the group Cashier there.
  await told(page, /still in the group Cashier at Mulonga Fresh Kabwata/)
  await expect(page.getByRole('row', { name: /Joseph Bandawe/ })).toBeVisible()
  expect((await demo.received('employee', 'PUT')).at(-1)!.body).toMatchObject({ Surname: 'Bandawe', Password: '7391' })

  await press(page, 'Delete Joseph')
  // The override can be set with the dialog already open, because the DELETE goes out on
  // confirmation. It refuses once: the question comes back with 'Till is open' and the same
  // button, and the second press repeats the deletion with success.
  await demo.behave({ method: 'DELETE', path: 'employee', status: 409, reply: { message: 'Till is open' }, times: 1 })
  await expect(dialog(page)).toContainText(/can still sign in at Mulonga Fresh Kabwata, .* until deleted there too/)
  await answer(page, 'Joseph Bandawe at Mulonga Fresh Cairo Road', 'Yes, delete it!')
  await answer(page, 'Till is open', 'Yes, delete it!')
  // Joseph is the second archived user, so the count falls from 2 to 1 when he is brought back.
  await page.getByRole('tab', { name: /Archived Users\s+2/ }).click()
  await press(page, 'Unarchive Joseph')
  await answer(page, 'User successfully unarchived.')
  await expect(page.getByRole('tab', { name: /Archived Users\s+1/ })).toBeVisible()

  // Takes a right from the group Manager during a session that depends on it. Creating an employee
  // must then be refused with no new sign-in in between.
  await page.goto('/security')
  await press(page, /^Manager/)
  await press(page, /^HR \/ Staff/)
  await page.getByRole('checkbox', { name: 'Create Employees' }).uncheck()
  await press(page, 'Save Permissions')
  await answer(page, 'Save Changes?', 'Save')
  await answer(page, 'updated successfully')
  await page.goto('/employee-search')
  await press(page, 'Create Employee')
  await expect(refusal(page, 'CreateEmp')).toBeVisible()
})

test('the client waits for a new employee, and leads nowhere later', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/employee-create')
  await fillEmployee(page, 'Luyando', 'Cashier', '8642')
  // Holds back one read of the employees for 3000 ms, so that the save is still under way when the
  // Dashboard link is tried.
  await demo.behave({ method: 'GET', path: /employee|users/, delay: 3000, times: 1 })
  await press(page, 'SAVE')
  // The click has to fail: its timeout of 1000 ms ends well within the delay of 3000 ms, during
  // which the link can't be reached. The address checked next shows that the attempt didn't take
  // effect afterwards either.
  await expect(page.getByRole('link', { name: 'Dashboard' }).click({ timeout: 1000 })).rejects.toThrow('Timeout')
  await expect(page).toHaveURL('/employee-search')
  await expect(page.getByRole('row', { name: /Luyando/ })).toBeVisible()
})

test('a name and a number are taken as people type them, and a second employee of that name is asked about', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/employee-create')
  // The name stays empty here, since it is typed key by key below with a blank at its end. The
  // existing Joseph must be recognised in spite of that blank and the small letter.
  await fillEmployee(page, '', 'Cashier', '8642')
  await page.getByLabel('Employee Name').click()
  // Phones add a blank after each word.
  await page.keyboard.type('joseph ')
  await expect(page.getByText('Joseph Banda goes by the name Joseph too')).toBeVisible()
  await fill(page, 'Surname', 'Banda')
  await fill(page, 'Cell Number', '+260 977 555 666')
  await press(page, 'SAVE')
  await answer(page, 'Joseph Banda is an employee already', "Don't Create")
  // Declining the question must send nothing. The form stays as it was, so pressing SAVE once more
  // brings the same question again.
  expect(await demo.received('employee/', 'POST')).toEqual([])
  await press(page, 'SAVE')
  await answer(page, 'Joseph Banda is an employee already', 'Create Another')
  await expect(page).toHaveURL('/employee-search')
  // An array given to toMatchObject has to agree in length, so this also shows that one POST was
  // sent. The blank after 'joseph' is gone, its small letter is kept, and '+260 977 555 666' has
  // become '+260977555666'.
  expect(await demo.received('employee/', 'POST')).toMatchObject([
    { body: { Name: 'joseph', Username: 'joseph', Cell: '+260977555666' } },
  ])
})

test('whoever is given to the entire franchise later needs a name, a PIN and a group that fit every store', async ({
  page,
  signIn,
  demo,
}) => {
  const everywhere = 'Create Across Entire Franchise'
  const namesake = page.getByText('Mwape Chileshe at Mulonga Fresh Kabwata goes by the name Mwape too')
  await signIn({ store: 'mulonga_ndola' })
  await page.goto('/employee-create')
  await fillEmployee(page, 'Mwape', 'Smokehouse', '7101')
  await page.getByLabel(everywhere).check()
  await expect(namesake).toBeVisible()
  // Unticked, the new employee belongs to Ndola alone, which has the group Smokehouse, and the
  // save goes through without a question. The checks against other stores return when the box is
  // ticked in the edit below.
  await page.getByLabel(everywhere).uncheck()
  await press(page, 'SAVE')

  await press(page, 'Edit Mwape')
  await page.getByLabel(everywhere).check()
  await expect(namesake).toBeVisible()
  await press(page, 'SAVE')
  // 7101 was free at Ndola but is taken at Kabwata, so it becomes a problem once the employee is
  // given to the entire franchise.
  await told(page, 'Somebody at Mulonga Fresh Kabwata has this PIN already')
  await fill(page, 'New PIN', '8642')
  await fill(page, 'Confirm PIN', '8642')
  await press(page, 'SAVE')
  await answer(page, 'have no security group "Smokehouse"', "Don't Create")
  // The missing group is asked about before anything is sent, so after "Don't Create" the list of
  // PUT requests must still be empty.
  expect(await demo.received('employee/', 'PUT')).toEqual([])
  await press(page, 'SAVE')
  await answer(page, 'have no security group "Smokehouse"', 'Create All the Same')
  await expect(page).toHaveURL('/employee-search')
  expect(await demo.received('employee/', 'PUT')).toMatchObject([{ body: { isFranchise: true, Password: '8642' } }])
})

/**
 * Maps the address of a form to the steps that change something there and press save. The loop
 * below makes a test of each entry, using the key both as the address to open and in the test's
 * title, so a new form needs just a new entry here. The steps mustn't wait for a success, because
 * the save is expected to be turned down.
 */
const openForms: Record<string, (page: Page) => Promise<unknown>> = {
  async '/SystemSettings'(page) {
    await page.getByLabel('Check Digit').uncheck()
    await press(page, 'Save Settings')
  },
  async '/employee-create'(page) {
    await fillEmployee(page, 'Luyando', 'Manager', '8642')
    await press(page, 'SAVE')
  },
  async '/employee-update?id=105'(page) {
    await fill(page, 'Surname', 'Bandawe')
    await press(page, 'SAVE')
  },
  async '/security'(page) {
    await press(page, /^Cashier/)
    await press(page, /^HR \/ Staff/)
    await page.getByRole('checkbox', { name: 'Create Employees' }).check()
    await press(page, 'Save Permissions')
    await answer(page, 'Save Changes?', 'Save')
  },
}
for (const [path, save] of Object.entries(openForms))
  test(`whoever is deleted while ${path} is open saves nothing there`, async ({ page, signIn, demo }) => {
    await signIn()
    await page.goto(path)
    // Waits until the form can be used, before the user is deleted. Most forms show a text box,
    // while '/security' opens with its groups, hence the two alternatives. The first match is
    // taken, as an expectation on several elements at once would fail.
    await expect(
      page
        .getByRole('textbox')
        .or(page.getByRole('button', { name: /^Cashier/ }))
        .first(),
    ).toBeVisible()
    await settled(page)
    // Carries the id that '/employee-update?id=105' edits. Chanda, whose deletion is reported
    // below, isn't in the list that is passed on.
    const joseph = {
      id: 105,
      Username: 'Joseph',
      Name: 'Joseph',
      Surname: 'Banda',
      Type: 'Cashier',
      Cell: '0977',
      Email: 'j@x.zm',
    }
    await deletedMeanwhile(page, demo, [joseph])
    await save(page)
    await expect(page.getByText('Chanda was deleted from the employees')).toBeVisible()
    // Reads are allowed, and so are records without a body. A request of another method with a
    // body would mean that the form had saved something after all.
    for (const address of ['saveBasicSettings', 'employee/', 'mulonga_cairo/update'])
      expect((await demo.received(address)).filter(({ method, body }) => method !== 'GET' && body)).toEqual([])
  })

test('changed rights are asked about before others take their place', async ({ page, signIn }) => {
  const stay = () => answer(page, 'Leave without saving?', 'Stay')
  await signIn()
  await page.goto('/security')
  await press(page, /^Manager/)
  await press(page, /^HR \/ Staff/)
  await page.getByRole('checkbox', { name: 'Create Employees' }).uncheck()
  // Going back to the categories asks nothing, but opening Cashier or returning to the groups
  // does. After 'Stay' both times, the category must still show the box unticked, which proves
  // that the change outlived both attempts.
  await press(page, 'Back to Categories')
  await press(page, /^Cashier/)
  await stay()
  await press(page, 'Back to Security Groups')
  await stay()
  await press(page, /^HR \/ Staff/)
  await expect(page.getByRole('checkbox', { name: 'Create Employees' })).not.toBeChecked()

  await page.goto('/franchise/hr/securities')
  await press(page, /Cairo Road/)
  await press(page, 'Manager')
  await page.getByRole('row', { name: 'Delete Employees' }).getByRole('checkbox').uncheck()
  await press(page, 'Back to Groups')
  await stay()
  // This time the question is answered with 'Leave', so the list of stores has to appear, with
  // Ndola among its buttons.
  await press(page, 'Stores')
  await answer(page, 'Leave without saving?', 'Leave')
  await expect(page.getByRole('button', { name: /Ndola/ })).toBeVisible()
})

test("a group's ticked rights come back after a phone has dropped their page", async ({ page, signIn }) => {
  const goOn = () => press(dialog(page, 'Go on with these changes?'), 'Go On')
  await signIn()
  for (const { path, way, right } of [
    { path: '/security', way: [/^Manager/, /^HR \/ Staff/], right: 'Create Employees' },
    { path: '/franchise/hr/securities', way: [/Ndola/, 'Manager'], right: 'Delete Employees' },
  ]) {
    // Opens the page and presses its way in order: a group and then a category on the one page, a
    // store and then a group on the other. The reload closes them again, so the way is repeated
    // before the offer to go on can be answered.
    const open = async () => {
      await page.goto(path)
      for (const name of way) await press(page, name)
    }
    const box = page.getByRole('checkbox', { name: right })
    await open()
    await box.uncheck()
    await page.reload()
    await open()
    await goOn()
    await expect(box).not.toBeChecked()
    // The patterns cover both pages, whose save and confirm buttons are named differently. Success
    // is likewise looked for in a notice or in a dialog.
    await press(page, /^Save/)
    await press(dialog(page), /^(Save|Yes)$/)
    await expect(notices(page).or(dialog(page)).filter({ hasText: 'successfully' }).first()).toBeVisible()
    // Opens the rights once more to show that the save has used up the draft: the box is unticked
    // from the service's data, and no dialog offers to go on.
    await open()
    await expect(box).not.toBeChecked()
    await expect(dialog(page)).toHaveCount(0)
  }
})

test('a save leaves the rights and the float that somebody else has changed since', async ({ page, signIn, demo }) => {
  const rights = (create: number, remove: number) => [
    { field: 'CreateEmp', title: 'Create Employees', value: create },
    { field: 'DeleteEmp', title: 'Delete Employees', value: remove },
  ]
  // Gives the rights of the latest PUT with a body. It fails if there is none yet, so a save must
  // have finished before the call.
  const sent = async () =>
    (await demo.received('mulonga_cairo/update', 'PUT')).findLast(({ body }) => body)!.body as { value: unknown }[]
  await demo.behave({ path: 'getSecuritiesByType', reply: rights(1, 1) })
  await signIn()
  await page.goto('/security')
  await press(page, /^Manager/)
  await press(page, /^TillAdmin/)
  await page.getByRole('checkbox', { name: 'Create Employees' }).uncheck()
  // Stands for somebody else who withdraws 'Delete Employees' while this page is open. It opened
  // with 1 and 1, and the user has made that 0 and 1. The save must send 0 and 0: the user's own
  // change laid over the latest rights. Sending what the page shows would give the second right
  // back.
  await demo.behave({ path: 'getSecuritiesByType', reply: rights(1, 0) })
  // The float changes behind the page too. The save has to pass on the 750 read just then, not the
  // amount from when the group was opened.
  await demo.behave({ path: 'getAutoFloatByGroup', reply: 750 })
  await press(page, 'Save Permissions')
  await answer(page, 'Save Changes?', 'Save')
  await answer(page, 'updated successfully')
  expect((await sent()).map(({ value }) => value)).toEqual([0, 0])
  expect(await demo.received('updateAutoFloat')).toMatchObject([{ body: { floatAmount: 750 } }])

  await page.goto('/franchise/hr/securities')
  await press(page, /Cairo Road/)
  await press(page, 'Manager')
  // The same merge on the head-office page: it opens with 1 and 0, the tick makes that 1 and 1,
  // and meanwhile the service holds 0 and 0. The result is 0 and 1, and the box for 'Create
  // Employees' must then follow the service and show no tick.
  await page.getByRole('row', { name: 'Delete Employees' }).getByRole('checkbox').check()
  await demo.behave({ path: 'getSecuritiesByType', reply: rights(0, 0) })
  await press(page, 'Save Changes')
  await answer(page, 'Save changes to this security group?', 'Yes')
  await expect(page.getByText('Changes saved successfully')).toBeVisible()
  expect((await sent()).map(({ value }) => value)).toEqual([0, 1])
  await expect(page.getByRole('row', { name: 'Create Employees' }).getByRole('checkbox')).not.toBeChecked()
})

test('"Select All" and "Deselect All" leave the rights that the search hides', async ({ page, signIn, demo }) => {
  const right = (field: string, title: string, value: number) => ({ field, title, value })
  // The search 'refund' finds the first two rights, and 'Select All' turns them to 1. The search
  // 'receive' finds the last, and 'Deselect All' turns it to 0. 'System Settings' matches neither
  // and keeps its 0, which gives 1, 1, 0, 0.
  const reply = [
    right('Refund', 'Refund a Sale', 0),
    right('debRefund', 'Refund to an Account', 0),
    right('systemSettings', 'System Settings', 0),
    right('GRV', 'Receive Stock', 1),
  ]
  await demo.behave({ path: 'getSecuritiesByType', reply })
  await signIn()
  await page.goto('/security')
  await press(page, /^Cashier/)
  await press(page, /^Stock/)
  const search = page.getByRole('searchbox', { name: 'Search permissions...' })
  await search.click()
  await type(page, 'refund')
  await press(page, 'Select All')
  await search.fill('receive')
  await press(page, 'Deselect All')
  await press(page, 'Save Permissions')
  await answer(page, 'Save Changes?', 'Save')
  await answer(page, 'updated successfully')
  const [saved] = (await demo.received('mulonga_cairo/update', 'PUT')).filter(({ body }) => body)
  expect((saved!.body as { value: number }[]).map(({ value }) => value)).toEqual([1, 1, 0, 0])

  await page.goto('/FranchiseEmployeeType?group=1')
  // The same rule holds in the dialog that adds permissions: the 4 in the question counts what the
  // search for 'report' has left to select.
  await press(page, 'Add Permissions')
  await page.getByRole('dialog').getByRole('searchbox').fill('report')
  await press(page, 'Select All')
  await press(page, 'Add selected')
  await answer(page, 'You are about to add 4 permissions.', 'Cancel')
})

test('a float is sent only when it was read or typed, and "0" is refused', async ({ page, signIn, demo }) => {
  // Opens the till rights of a group, lets the caller change or check something, and saves. The
  // group's name goes into a regular expression as it stands, so it must not contain characters
  // with a meaning there. Afterwards the page has to offer the groups again, for the next call.
  async function saveTillRights(group: string, change: () => Promise<unknown>) {
    await press(page, new RegExp(`^${group}`))
    await press(page, /^TillAdmin/)
    await change()
    await press(page, 'Save Permissions')
    await answer(page, 'Save Changes?', 'Save')
    await answer(page, 'updated successfully')
  }
  await signIn()
  await page.goto('/security')
  await saveTillRights('Cashier', async () => {
    await page.getByRole('checkbox', { name: 'Receive Float Automatically' }).check()
    await expect(page.getByLabel('Float amount')).toHaveValue('500')
    // A typed 0 is an amount like any other. It has to be sent as floatAmount 0 and not be taken
    // for a missing value.
    await fill(page, 'Float amount', '0')
  })
  await demo.behave({ path: 'getAutoFloatByGroup', status: 503 })
  // The value is the text '0', which counts as true in JavaScript. A plain truth test would tick
  // the box and grant the right, so the box must be unticked and the save must send the number 0.
  await demo.behave({ path: 'getSecuritiesByType', reply: [{ field: 'floatSetup', title: 'Floats', value: '0' }] })
  await saveTillRights('Storeman', async () => {
    await expect(page.getByText('The float amount could not be read.')).toBeVisible()
    await expect(page.getByRole('checkbox', { name: 'Floats' })).not.toBeChecked()
  })
  // One request is expected for two saves. The float of Storeman couldn't be read and nobody typed
  // one, so sending any amount would overwrite a value that the page doesn't know.
  expect(await demo.received('updateAutoFloat')).toMatchObject([{ body: { Group: 'Cashier', floatAmount: 0 } }])
  expect((await demo.received('mulonga_cairo/update', 'PUT')).findLast(({ body }) => body)!.body).toMatchObject([
    { value: 0 },
  ])
})

test('head office creates a role and a user, and archives and restores them', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/hr')
  await press(page, /^Franchise Roles/)
  await press(page, 'Create Role')
  await fill(page, 'Role name', 'Auditor')
  await page.keyboard.press('Enter')
  await press(page, 'Auditor')
  await expect(page.getByRole('heading', { name: 'Permissions for Role: Auditor' })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('heading', { name: 'Permissions for Role: Auditor' })).toBeVisible()
  await press(page, 'Add Permissions')
  await press(page, 'Add selected')
  await answer(page, 'No Permissions Selected')
  await press(page, 'Select All')
  await press(page, 'Add selected')
  // Fails the first attempt alone. The question then returns with the failure and the same button,
  // and the second press succeeds. 'Staff Report' must be listed once afterwards, so the repeat
  // may not double the permissions.
  await demo.behave({ path: 'assign-permission', status: 500, times: 1 })
  await answer(page, 'You are about to add 8 permissions.', 'Yes, add them!')
  await answer(page, 'Failed to add permissions.', 'Yes, add them!')
  await answer(page, 'Permissions added successfully.')
  await expect(page.getByRole('cell', { name: 'Staff Report' })).toHaveCount(1)

  await page.goto('/Create-Employee')
  await fill(page, 'Email', 'Accounts@mulonga.example')
  await fill(page, 'Password', 'secret')
  await press(page, '+ Create Role')
  await fill(page, 'Role name', 'auditor')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Role "auditor" created')).toBeVisible()
  await press(page, 'SAVE')
  // The address was typed with a capital A and the question shows it in small letters: accounts
  // are compared without regard to case.
  await answer(page, 'accounts@mulonga.example has a head-office account already', "Don't Create")
  await fill(page, 'Email', 'clerk@mulonga.example')
  await press(page, 'SAVE')
  await expect(page).toHaveURL(/StoreManagement/)

  await page.goto('/Edit-Employee')
  await press(page, 'Edit clerk@mulonga.example')
  await press(page, 'Cancel')
  await press(page, 'Edit clerk@mulonga.example')
  await fill(page, 'Email', 'books@mulonga.example')
  await press(page, 'SAVE')
  await press(page, 'Edit demo@mulonga.example')
  await choose(page, 'Security Group', 'Auditor')
  await press(page, 'SAVE')
  // The signed-in user is about to change the role of their own account, which could take rights
  // from them. 'Keep It' turns that down, and the deletion of the same account below gets a
  // warning as well.
  await answer(page, 'It will only have the rights of "Auditor".', 'Keep It')
  await press(page, 'Cancel')
  await press(page, 'Delete demo@mulonga.example')
  await answer(page, 'This is the account that you are signed in with.', 'Cancel')
  await press(page, 'Delete books@mulonga.example')
  // Compares the whole body, so an additional field with a value, such as a password, would fail
  // the test. It belongs to the change of address from clerk to books, the first PUT that the
  // service received.
  expect((await demo.received('api/franchise', 'PUT'))[0]!.body).toEqual({
    roleId: 4,
    email: 'books@mulonga.example',
    group: 'MULONGA',
    franchise: true,
  })
  // Has to be checked while the question is open: the warning about one's own account mustn't
  // appear for another user.
  await expect(dialog(page)).not.toContainText('signed in')
  await answer(page, 'Are you sure?', 'Yes, delete it!')
  await answer(page, 'The employee has been removed.')
  await page.getByRole('tab', { name: 'Archived Users' }).click()
  await press(page, 'Unarchive books@mulonga.example')
  await answer(page, 'User successfully unarchived.')
  await expect(page.getByRole('row', { name: /books@/ })).toHaveCount(0)

  await page.goto('/Franchise-employee-update?id=999')
  await expect(page.getByText('This user is not in the list of the head office.')).toBeVisible()
  await expect(page.getByRole('button', { name: 'SAVE' })).toHaveCount(0)
})

test('whose head-office role only sees reports makes nobody a director', async ({ page, demo }) => {
  // Signs in through the form, because the test needs the account with the narrow role and not the
  // usual one.
  await page.goto('/')
  await fill(page, 'Username', 'accounts@mulonga.example')
  await fill(page, 'Password', 'demo')
  await press(page, 'Login')
  await press(page, 'Franchise Management')
  await press(page, /^Edit Employee/)
  await press(page, 'Edit accounts@mulonga.example')
  await choose(page, 'Security Group', 'Director')
  await press(page, 'SAVE')
  await told(page, 'lacks the permission "Update Franchise User"')
  expect(await demo.received('api/franchise', 'PUT')).toEqual([])
})

test('head office hires and moves people, and never edits a stranger with the same id', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await demo.behave({ path: 'franchise/users', status: 503, times: 1 })
  await page.goto('/franchise/hr/employees')
  await press(page, 'Retry')
  await press(page, /Ndola/)
  // An id at a store can belong to a different person among the head-office users. So the edit of
  // Musonda leads to no form but to an explanation, with a way to the list of head-office users.
  await press(page, 'Edit Musonda')
  await expect(dialog(page)).toContainText('Who works at Mulonga Fresh Ndola is edited there')
  await answer(page, "It may be somebody else's", 'Open head-office users')
  await expect(page).toHaveURL(/Edit-Employee/)
  // Going back must return to the employees of Ndola, since the next steps hire somebody there
  // without choosing the store again.
  await page.goBack()

  await press(page, 'New Employee')
  await fillEmployee(page, 'Luyando', 'Smokehouse', '8642')
  await press(page, 'SAVE')
  await press(page, 'Transfer Luyando')
  // Confirms without having chosen a store. The dialog must stay open and ask for one, as the
  // choice below is made in it.
  await answer(page, 'Mulonga Fresh Ndola', 'Confirm Transfer')
  await expect(dialog(page)).toContainText('Please select a target store.')
  await choose(page, 'Transfer To:', 'Mulonga Fresh Kabwata')
  await press(page, 'Confirm Transfer')
  // Smokehouse was chosen for the new employee because Ndola has that group and Kabwata lacks it,
  // which makes the transfer ask once more.
  await answer(page, 'Mulonga Fresh Kabwata has no security group "Smokehouse"', 'Transfer All the Same')
  await expect(page.getByText('Employee transferred successfully')).toBeVisible()
  await expect(page.getByRole('row', { name: /Luyando/ })).toHaveCount(0)

  await press(page, 'Back to Stores')
  await fill(page, 'Search stores...', 'kabwata')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('row', { name: /Luyando/ })).toBeVisible()
  await press(page, 'Edit Mwape')
  // The fields come after the dialog, once the account is read.
  await expect(dialog(page).getByRole('combobox', { name: 'Security Group' })).toBeFocused()
  await choose(page, 'Security Group', 'Accountant')
  await press(page, 'Save Changes')
  await expect(page.getByText('Employee updated successfully')).toBeVisible()
  // 108 is also Musonda's id at Ndola. The email shows that the change went to the account of
  // Mwape, and roleId 2 is what choosing Accountant has sent.
  expect(await demo.received('api/franchise', 'PUT')).toMatchObject([
    { path: expect.stringContaining('/108'), body: { roleId: 2, email: 'mwape@mulonga.example' } },
  ])
  expect(await page.evaluate(() => JSON.stringify(sessionStorage))).not.toMatch(/password/i)
})

test('nobody is sent to a branch where a colleague has their PIN, or from one that they have left', async ({
  page,
  signIn,
  demo,
}) => {
  // Hires straight through the service, so the checks of the page for names and PINs don't get in
  // the way. It uses the address worked out further down and may be called only once that has been
  // set.
  const hire = (database: string, Name: string, Password: string) =>
    page.request.post(employees.replace('mulonga_ndola', database), {
      data: { Name, Username: Name, Surname: 'Moono', Type: 'Cashier', Password },
    })
  await signIn()
  await page.goto('/franchise/hr/employees')
  await expect(page.getByRole('button', { name: /Ndola/ })).toBeVisible()
  const [list] = await demo.received('franchise/users')
  // Takes the service's address from a request that the page has made, and swaps its end for the
  // employees of Ndola. For another store, the helper above replaces the database name in it.
  const employees = list!.path.replace(/franchise\/users.*/, 'employee/mulonga_ndola')
  // Sets up a separate obstacle for each transfer. Luyando shares the PIN 8642 with Peter, who has
  // another name. Mary has a namesake at Kabwata with a different PIN. Musonda has a namesake
  // there too, but will have left Ndola by the time of the transfer. The reload lets the page see
  // these people, since they were hired without it.
  await hire('mulonga_ndola', 'Luyando', '8642')
  await hire('mulonga_ndola', 'Mary', '8643')
  await hire('mulonga_kabwata', 'Peter', '8642')
  await hire('mulonga_kabwata', 'Mary', '8644')
  await hire('mulonga_kabwata', 'Musonda', '8645')
  await page.reload()
  await press(page, /Ndola/)

  await press(page, 'Transfer Luyando')
  await choose(page, 'Transfer To:', 'Mulonga Fresh Kabwata')
  await press(page, 'Confirm Transfer')
  await refused(page, 'Luyando Moono needs another PIN first: Somebody at Mulonga Fresh Kabwata has this PIN already')
  await press(page, 'Cancel')

  await press(page, 'Transfer Mary')
  await choose(page, 'Transfer To:', 'Mulonga Fresh Kabwata')
  await press(page, 'Confirm Transfer')
  await answer(page, 'Mary Moono is an employee at Mulonga Fresh Kabwata already', "Don't Transfer")
  // Deletes Musonda at Ndola behind the open page, whose list still offers the transfer. The
  // namesake is therefore just mentioned, and the refusal comes on confirmation, when the page
  // finds that Musonda has gone.
  await page.request.delete(`${employees}/108`)
  await press(page, 'Cancel')
  await press(page, 'Transfer Musonda')
  await choose(page, 'Transfer To:', 'Mulonga Fresh Kabwata')
  await expect(dialog(page)).toContainText('Musonda Moono at Mulonga Fresh Kabwata goes by the name Musonda too')
  await press(page, 'Confirm Transfer')
  await refused(page, "isn't in this list any more")
  expect(await demo.received('users/transfer')).toEqual([])
})

test('head office sees who has left a branch meanwhile', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/hr/employees')
  await press(page, /Ndola/)
  await expect(page.getByRole('row', { name: /Musonda/ })).toContainText('Active')
  const [list] = await demo.received('franchise/users')
  // Removes Musonda directly at the service. The row must remain after the refresh and change from
  // Active to Archived, so head office can tell who has left.
  await page.request.delete(list!.path.replace(/franchise\/users.*/, 'employee/mulonga_ndola/108'))
  await press(page, 'Refresh Data')
  await expect(page.getByRole('row', { name: /Musonda/ })).toContainText('Archived')
})

test("head office changes a branch's group, and the open store feels it at once", async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/franchise/hr/securities')
  await press(page, /Cairo Road/)
  await press(page, 'Create Group')
  await fill(page, 'Group Name', 'cashier ')
  await page.keyboard.press('Enter')
  await expect(dialog(page)).toContainText('A group named "cashier" already exists for this store')
  await fill(page, 'Group Name', 'Bakers')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('button', { name: 'Bakers', exact: true })).toHaveCount(1)

  await press(page, 'Manager')
  await page.getByRole('row', { name: 'Delete Employees' }).getByRole('checkbox').uncheck()
  await press(page, 'Save Changes')
  // Refuses one save. The question stays with the reason in it, and the second 'Yes' sends the
  // change again. The save button is then disabled, as nothing unsaved is left.
  await demo.behave({ method: 'PUT', path: 'update', status: 409, reply: { message: 'Group is locked' }, times: 1 })
  await answer(page, 'Save changes to this security group?', 'Yes')
  await answer(page, 'Group is locked', 'Yes')
  await expect(page.getByText('Changes saved successfully')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Save Changes' })).toBeDisabled()

  // Cairo Road is also the store that is open in this session, so the right taken from Manager at
  // head office must already be missing here.
  await page.goto('/employee-search')
  await press(page, 'Delete Joseph')
  await expect(refusal(page, 'deleteEmp')).toBeVisible()
})

/** The service books it, and the connection breaks before anybody hears of it. */
const loseAnswer = (page: Page, method: string, address: RegExp) =>
  page.route(address, async (route) => {
    // Other methods are handed on untouched, so reads of the same address still work and the page
    // can find out what was booked.
    if (route.request().method() !== method) return route.fallback()
    // The order matters: the fetch lets the service carry out the request, and the abort then
    // keeps its answer from the page. An abort alone would mean that nothing had been booked.
    await route.fetch()
    await route.abort('connectionreset')
  })

test('a person whose answer was lost is neither hired, moved nor deleted twice', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/employee-search')
  await press(page, 'Create Employee')
  await fillEmployee(page, 'Luyando', 'Cashier', '8642')
  // Covers the later transfer as well as the hiring, because a route stays in force when the page
  // goes to another address.
  await loseAnswer(page, 'POST', /employee\/|users\/transfer/)
  await press(page, 'SAVE')
  await expect(notices(page)).toContainText('may have been saved')
  await clearNotices(page)
  // Even with a changed number the form must remember that the first attempt may have succeeded,
  // and ask before sending. One POST in all is expected after declining.
  await fill(page, 'Cell Number', '0966 123456')
  await press(page, 'SAVE')
  await answer(page, 'Send it again?', "Don't Send")
  expect(await demo.received('employee/', 'POST')).toHaveLength(1)

  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await answer(page, 'Leave without saving?', 'Leave')
  // The row proves that the lost request was carried out. After the deletion and the transfer
  // below, the missing rows prove the same, though the page heard of no success.
  await expect(page.getByRole('row', { name: /Luyando/ })).toBeVisible()
  await loseAnswer(page, 'DELETE', /employee\//)
  await press(page, 'Delete Joseph')
  await press(page, 'Yes, delete it!')
  await refused(page, 'may have been saved')
  await press(page, 'Cancel')
  await expect(page.getByRole('row', { name: /Joseph/ })).toHaveCount(0)

  await page.goto('/franchise/hr/employees')
  await press(page, /Ndola/)
  await press(page, 'Transfer Musonda')
  await choose(page, 'Transfer To:', 'Mulonga Fresh Kabwata')
  await press(page, 'Confirm Transfer')
  await refused(page, 'may have been saved')
  await press(page, 'Cancel')
  await expect(page.getByRole('row', { name: /Musonda/ })).toHaveCount(0)
})

test('head office sees all rights of a group that is called like a category', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/franchise/hr/securities')
  await press(page, /Cairo Road/)
  // Cashier is the name of a group and of a category of rights. The group has to show rights from
  // several categories, with one row for each, and not be cut down to the category of its name.
  await press(page, 'Cashier')
  for (const right of ['Receive Payments', 'Create Customers', 'View Cash-Ups'])
    await expect(page.getByRole('row', { name: right })).toHaveCount(1)
})

test('a branch shows the group whose answer was lost', async ({ page, signIn }) => {
  await signIn()
  await page.goto('/franchise/hr/securities')
  await press(page, /Ndola/)
  await press(page, 'Create Group')
  await fill(page, 'Group Name', 'Bakers')
  // Drops the answer to the creation but not the creation itself. Once the message is closed, the
  // list must show Bakers, which the page can't know from the lost answer.
  await loseAnswer(page, 'POST', /\/create/)
  await page.keyboard.press('Enter')
  await refused(page, 'may have been saved')
  await press(page, 'Cancel')
  await expect(page.getByRole('button', { name: 'Bakers', exact: true })).toBeVisible()
})

test('an edit keeps the group and the PIN that another device gave meanwhile', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/employee-search')
  await expect(page.getByRole('row', { name: /Joseph/ })).toContainText('Cashier')
  // Set up after the table has shown Cashier, so the page starts from old data. Later reads pass
  // through to the service, and Joseph alone is given another group and PIN on the way back.
  await page.route(/users\/\w+\/getAll/, async (route) => {
    const roster: { Name: string }[] = await (await route.fetch()).json()
    const changed = { Type: 'Storeman', password: '7777' }
    await route.fulfill({ json: roster.map((one) => (one.Name === 'Joseph' ? { ...one, ...changed } : one)) })
  })
  await press(page, 'Edit Joseph')
  await fill(page, 'Surname', 'Bandawe')
  await press(page, 'SAVE')
  await expect(page).toHaveURL(/employee-search/)
  // The form was used to change the surname and nothing else. So the save must carry Storeman and
  // 7777 from the latest read, not the group and PIN that were known when the table was filled.
  expect(await demo.received('employee/', 'PUT')).toMatchObject([{ body: { Type: 'Storeman', Password: '7777' } }])
})
