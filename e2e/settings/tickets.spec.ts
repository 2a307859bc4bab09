/*
 * Drives the ticket screens in a real browser, from raising a ticket to opening one of another
 * store, against a demo server that each test can steer. `demo.behave` has to be set before the
 * step that sends the request, and `times: 1` spends it on a single call. What the page then sent
 * is read back with `demo.received`, which lists refused calls too, so its indexes count attempts
 * and not successes. The finders at the top look elements up anew on each use, so they go on
 * working after a reload or on another ticket.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { choose, clearNotices, dialog, fromMenu, notices, press, refused, told, type, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

const noteWith = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text })
const description = (page: Page) => page.getByRole('textbox', { name: 'Description' })

test('a ticket is raised, gets a file and a note, and is changed', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/ViewOpenTicket')
  await page.getByRole('link', { name: 'Create Ticket' }).click()
  await choose(page, 'Ticket Type', 'Call Out Request')
  await page.getByRole('textbox', { name: 'Title' }).fill('The drawer sticks')
  await description(page).fill('Till 1, since Monday')
  const phone = page.getByLabel('Contact Phone Number')
  await typeOver(phone, '12')
  // A number as short as 12 is stopped in the form: the focus goes back to the field and no
  // request leaves. The indexes used below rely on that, as a sent request would move them all up
  // by one.
  await press(page, 'Send Ticket')
  await expect(phone).toBeFocused()
  await typeOver(phone, '0977000111')
  await page.getByRole('link', { name: 'Dashboard' }).click()
  await press(page, 'Stay')
  // Only the first send is refused. The second press has to succeed with the same form, so a
  // refusal may not empty it. In the list of received calls the refused one is 0 and the one that
  // made the ticket is 1.
  await demo.behave({ path: 'createSimplifiedTicket', reply: { success: false, message: 'Desk closed' }, times: 1 })
  await press(page, 'Send Ticket')
  await expect(notices(page)).toContainText('Desk closed')
  await clearNotices(page)
  await press(page, 'Send Ticket')
  await told(page, 'Ticket Created Successfully')
  await expect(page.getByRole('heading', { name: 'The drawer sticks' })).toBeVisible()
  // Once the ticket is made, the last part of the address is its id. It stays text here; the
  // update further down has to send it both as this text and as a number.
  const id = page.url().split('/').at(-1)!
  // Contact name and position were never typed, so the form has to take them from whoever is
  // signed in. The type goes out as `calloutRequest`, not as the label that was chosen.
  expect((await demo.received('createSimplifiedTicket'))[1]).toMatchObject({
    headers: { db: btoa('mulonga_cairo') },
    body: {
      type: 'calloutRequest',
      description: 'Till 1, since Monday',
      contactName: 'Chanda',
      contactPosition: 'Manager',
    },
  })

  // The same finder now meets the field for a note. Without a recipient the note is held back but
  // its text stays, as the second press sends it without typing it again. Only a note that was
  // added empties the field.
  await description(page).fill('It opens with the key')
  await press(page, 'Add Note')
  await told(page, 'Who are you applying to?')
  await choose(page, 'User Replying To', 'Peter')
  await press(page, 'Add Note')
  await expect(noteWith(page, 'It opens with the key')).toContainText('Customer')
  await expect(description(page)).toHaveValue('')

  await page.getByRole('tab', { name: 'Attachment' }).click()
  await expect(page.getByText('No attachments available')).toBeVisible()
  // The name has two dots on purpose. The row shows `drawer.front`, so only the last ending may be
  // cut off; cutting at the first dot would leave `drawer`.
  const photo = { name: 'drawer.front.txt', mimeType: 'text/plain', buffer: Buffer.from('stuck') }
  await page.locator('input[type=file]').setInputFiles(photo)
  const file = page.getByRole('row', { name: /drawer\.front text\/plain Chanda \(Staff\)/ })
  // The wait for the new page starts before the double click. Started after it, the page could
  // already have opened and the wait would run into its timeout.
  const [opened] = await Promise.all([page.context().waitForEvent('page'), file.getByText('text/plain').dblclick()])
  await expect(opened.getByText('stuck')).toBeVisible()
  await file.getByRole('button', { name: 'Delete' }).click()
  await press(page, 'Cancel')
  await expect(file).toBeVisible()
  await file.getByRole('button', { name: 'Delete' }).click()
  await press(page, 'Yes, delete it!')
  await expect(page.getByText('No attachments available')).toBeVisible()

  // When the details fail to load there is only a way to retry. The button to update has to be
  // gone, or a form without the ticket's data could be saved over the ticket.
  await demo.behave({ path: 'getDetails', status: 503, times: 1 })
  await page.goto(`/Ticket?ticketID=${id}`)
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(page.getByRole('button', { name: 'Update Ticket' })).toBeHidden()
  await press(page, 'Retry')
  await page.getByRole('textbox', { name: 'Title' }).fill('Both drawers stick')
  await page.getByLabel('Contact Phone Number').fill('0977000111')
  // The support desk has sorted it in meanwhile.
  const sorted = { title: 'The drawer sticks', description: 'Till 1, since Monday', type: 'hardware', allStores: 1 }
  // This reply is for the read that the update makes just before it saves. The typed title wins,
  // while the type that the desk changed meanwhile is kept: `hardware` goes out, not the
  // `calloutRequest` of the start. The 1 in `allStores` has to leave as `true`.
  await demo.behave({ path: 'getDetails', reply: sorted, times: 1 })
  await press(page, 'Update Ticket')
  await expect(page.getByRole('heading', { name: 'Both drawers stick' })).toBeVisible()
  expect((await demo.received('createSimplifiedTicket'))[2]!.body).toMatchObject({
    id,
    ticketID: Number(id),
    description: 'Till 1, since Monday',
    type: 'hardware',
    allStores: true,
  })
})

test('a ticket is still there after a phone has dropped its page', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/ViewOpenTicket')
  await page.getByRole('link', { name: 'Create Ticket' }).click()
  await page.getByRole('textbox', { name: 'Title' }).fill('The drawer sticks')
  await description(page).fill('Till 1, since Monday')
  // The reload stands for a phone that throws the page away: everything in memory is lost, and
  // only what was stored as a draft can come back.
  await page.reload()
  await expect(dialog(page, 'Go on with these changes?')).toContainText('New Ticket')
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  await expect(description(page)).toHaveValue('Till 1, since Monday')
  await typeOver(page.getByLabel('Contact Phone Number'), '0977000111')
  await press(page, 'Send Ticket')
  await told(page, 'Ticket Created Successfully')
  expect((await demo.received('createSimplifiedTicket'))[0]!.body).toMatchObject({ title: 'The drawer sticks' })
  // Sending has to remove the draft as well. The empty field is awaited first, so that the missing
  // question is checked on a form that is there and not on a page still loading.
  await page.goto('/Ticket')
  await expect(description(page)).toHaveValue('')
  await expect(dialog(page)).toHaveCount(0)
})

test('the desk is answered, and an answer is dropped only when that is agreed, never sent to another ticket', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/ticket/7090')
  await expect(noteWith(page, 'We will call')).toBeVisible()
  // Nothing found would also be true of an empty page, so this check counts only because a note
  // was awaited just before.
  await expect(page.getByText(/two other shops|old firmware/)).toHaveCount(0)
  await expect(page.getByRole('button', { name: 'Edit', exact: true })).toHaveCount(1)

  // Whoever writes first and then says whom it is for loses nothing.
  await description(page).fill('And: ')
  await noteWith(page, 'We will call').getByRole('button', { name: 'Reply' }).click()
  await expect(description(page)).toBeFocused()
  await expect(description(page)).toHaveValue('And: ')
  await description(page).clear()
  // The text is typed key by key into the field that has the focus, so the markup arrives as plain
  // characters, just as a person would enter it.
  await type(page, 'Thanks <img src=x onerror="document.title=1"><script>document.title=2</script><b>a lot</b>')
  await type(page, ' from Chanda <chanda@mulonga.example>')
  await press(page, 'Add Note')
  // Set only now, as the note is sent by the confirmation and not by the button before it. The
  // question stays open after the refusal, so the same button sends again, and that second attempt
  // is index 1 below.
  await demo.behave({ path: 'ticket/notes', status: 400, reply: { message: 'The ticket is locked' }, times: 1 })
  await press(page, 'Yes, I am aware')
  await refused(page, 'The ticket is locked')
  await press(page, 'Yes, I am aware')
  await expect(page.getByText('Note Added successfully')).toBeVisible()
  await press(page, 'OK')
  // The image and the script are dropped, the script with its content, while the bold text stays.
  // The mail address in angle brackets looks like a tag but has to survive as escaped text.
  expect(await noteWith(page, 'a lot').locator('.formatted').innerHTML()).toBe(
    'Thanks <b>a lot</b> from Chanda &lt;chanda@mulonga.example&gt;',
  )
  expect((await demo.received('ticket/notes'))[1]!.body).toMatchObject({ replyTo: 70905, ticketid: 7090 })

  await press(page, 'Edit')
  await description(page).fill('We changed the price at 15:00.')
  await press(page, 'Save note')
  await press(page, 'Yes, I am aware')
  await press(page, 'OK')
  await expect(noteWith(page, 'at 15:00')).toContainText('Chanda Mwale')
  // Asking for PUT alone leaves out the two POSTs of the answer, so index 0 is the edit. It
  // carries 0 in `replyTo`: the note answered before may not cling to it.
  expect((await demo.received('ticket/notes', 'PUT'))[0]!.body).toMatchObject({ replyTo: 0 })

  await press(page, 'Reply')
  await description(page).fill('Meant for the scale')
  await press(page, 'Edit')
  await press(page, 'Stay')
  await expect(description(page)).toHaveValue('Meant for the scale')
  // Moves to another ticket without loading a document, which `page.goto` would do. `pushState`
  // alone fires no event, so `popstate` is sent by hand for the router to notice the new address.
  await page.evaluate(() => {
    history.pushState(null, '', '/ticket/7080')
    dispatchEvent(new PopStateEvent('popstate'))
  })
  await press(page, 'Leave')
  await expect(noteWith(page, 'The portal was down')).toBeVisible()
  await expect(description(page)).toHaveValue('')
})

test('an answer is still there, and still an answer, after a phone has dropped its page', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await page.goto('/ticket/7090')
  await noteWith(page, 'We will call').getByRole('button', { name: 'Reply' }).click()
  await type(page, 'The photo shows the label')
  await page.reload()
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  // The draft has to remember the answered note along with the text. Otherwise the words would
  // come back as a plain note, and `replyTo` below would not be 70905.
  await expect(page.getByRole('heading', { name: /^Reply to/ })).toBeVisible()
  await expect(description(page)).toHaveValue('The photo shows the label')
  await press(page, 'Add Note')
  await press(page, 'Yes, I am aware')
  await press(page, 'OK')
  expect((await demo.received('ticket/notes', 'POST'))[0]!.body).toMatchObject({ replyTo: 70905, ticketid: 7090 })
  await page.reload()
  await expect(noteWith(page, 'The photo shows')).toBeVisible()
  await expect(dialog(page)).toHaveCount(0)
})

test('both tabs are sorted and exported, and never show the tickets of the other', async ({ page, signIn, demo }) => {
  const ticket = (id: number, title: string, dueDate: string) => ({ id, title, dueDate, status: 'OPEN' })
  const open = [ticket(1, 'b', '2020-03-01 08:00:00'), ticket(2, 'C', ''), ticket(3, 'A', '2020-02-01 08:00:00')]
  await demo.behave({ path: 'searchByStore', reply: open, times: 1 })
  await signIn()
  await page.goto('/ViewOpenTicket')
  const rows = page.locator('[data-row]')
  // A list of patterns checks the number of rows and their order too. The reply comes as 1, 2, 3
  // and is shown as 3, 1, 2, which fits the titles A, b, C with case ignored; by character code, C
  // would come before b.
  await expect(rows).toContainText([/#3.*No Store Specified/, /#1/, /#2/])
  await page.getByRole('button', { name: 'Due Date' }).click()
  await expect(rows).toContainText(['#2', '#3', '#1'])
  // The export follows the order on the screen: the ticket without a due date comes first and
  // leaves its last column empty, then the one of February.
  expect(await exported(page, /^tickets_open/)).toMatch(/Due Date\s+C,,OPEN,,,\s+A,,OPEN,,,2020-02-01 08:00:00/)
  expect(Object.keys((await demo.received('searchByStore'))[0]!.query)).toEqual([
    'from',
    'to',
    'closed',
    'limit',
    'allStores',
  ])

  // The closed tickets fail to load at first. The rows have to be gone then, or the open tickets
  // would stand under the wrong tab.
  await demo.behave({ path: 'searchByStore', status: 503, times: 1 })
  await page.getByRole('tab', { name: 'Closed Tickets' }).click()
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(rows).toHaveCount(0)
  await demo.behave({ path: 'searchByStore', reply: [{ id: 9, title: 'Solved', status: 'CLOSED' }], times: 1 })
  await press(page, 'Retry')
  await expect(rows).toContainText([/Solved.*All/])
  expect(await exported(page, /^tickets_closed/)).toContain('Solved,,CLOSED')

  await demo.behave({ path: 'searchByStore', reply: open.slice(0, 1), times: 1 })
  await fromMenu(page, 'View Tickets')
  await expect(page.getByRole('tab', { name: 'Open Tickets', selected: true })).toBeVisible()
  await expect(rows).toContainText([/#1/])
})

test("the head office opens another store's ticket through the sign-in there", async ({ page, signIn, demo }) => {
  const tickets = [
    { id: 7091, title: 'Scale labels', status: 'OPEN', storeDB: 'mulonga_kabwata' },
    { id: 5, title: 'Of a store that was sold', status: 'OPEN', storeDB: 'elsewhere' },
  ]
  await demo.behave({ path: 'searchByStore', reply: tickets })
  await signIn()
  await page.goto('/Support')
  await page
    .getByRole('row', { name: /was sold/ })
    .getByRole('button', { name: 'View' })
    .click()
  // The store `elsewhere` is not one that can be entered, so the press ends in a message and the
  // list stays usable for the next ticket.
  await told(page, "Ticket #5 can't be opened here")
  await page
    .getByRole('row', { name: /Scale labels/ })
    .getByRole('button', { name: 'View' })
    .click()
  await page.getByLabel('Password', { exact: true }).fill('1234')
  await press(page, 'Access Store')
  await expect(page.getByRole('heading', { name: 'Tickets #7091' })).toBeVisible()
  await expect(page.getByText('Store : Mulonga Fresh Kabwata')).toBeVisible()
})

/**
 * Presses the export button, checks the suggested file name and gives back the content. The wait
 * for the download starts before the press so that a quick one is not missed, and `path()` waits
 * until the file is complete.
 */
async function exported(page: Page, name: RegExp): Promise<string> {
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, 'Export')])
  expect(download.suggestedFilename()).toMatch(name)
  return readFile(await download.path(), 'utf8')
}

test('without a store, the head office chooses one and is back at its tickets', async ({ page, signIn }) => {
  await signIn({ isAccountOnly: true })
  await page.goto('/Support')
  await press(page, 'Go to Store Selection')
  await choose(page, 'Select Store', 'Kabwata')
  await press(page, 'Select Store')
  await expect(page.getByRole('tab', { name: 'Open Tickets' })).toBeVisible()
})
