/*
 * Sends messages to branches and employees and follows them through the panel, the lists and the
 * downloads, then checks the login statistics. The dialog holds a draft of text, recipients and
 * picture; tests close, reload or refuse it to see which parts survive. Requests are compared in
 * the order in which the demo service received them, so refused tries count too. The helpers from
 * steps.ts do the pressing and choosing, and failures are planted just before the press that
 * should meet them.
 */
import type { Page } from '@playwright/test'
import { inPhone } from '../hosts.ts'
import { choose, dialog, field, press, refused, rows, told, typeOver } from '../steps.ts'
import { expect, test } from '../test.ts'

/**
 * Clicks the button inside the recipient's chip. The name is matched as part of the chip's text,
 * so it has to fit one chip only.
 */
const removeRecipient = (page: Page, name: string) =>
  dialog(page).locator('.v-chip', { hasText: name }).getByRole('button').click()

test("a message with a picture reaches a branch's panel and is marked read", async ({ page, signIn, demo }) => {
  await signIn({ store: 'mulonga_kabwata' })
  // The query opens the messages of another store than the one signed in to, which must stay the
  // current one.
  await page.goto('/Messages?id=4103')
  await expect(page.getByRole('cell', { name: 'mulonga_ndola' }).first()).toBeVisible()
  await press(page, 'Create new message')
  // What stands in the field is sent, also without a press on "+".
  await choose(page, 'Select Stores to send messages to:', 'Mulonga Fresh Kabwata')
  await page.getByRole('textbox', { name: 'Message' }).fill('Count the cold room tonight')
  // An address that isn't a web link must never become clickable; the panel and the row below are
  // checked for that.
  await page.getByRole('textbox', { name: 'Url' }).fill('javascript:alert(1)')
  const chooser = page.locator('input[type=file]')
  await chooser.setInputFiles({ name: 'plan.png', mimeType: 'image/png', buffer: Buffer.from('plan') })
  // The refused GIF must not replace the picture chosen before it: the request further down still
  // carries "plan".
  await chooser.setInputFiles({ name: 'plan.gif', mimeType: 'image/gif', buffer: Buffer.from('other') })
  await told(page, 'Only PNG and JPEG files are allowed.')
  // Cancel keeps the draft. The store and the picture aren't chosen again after this, yet both are
  // sent.
  await press(page, 'Cancel')
  await press(page, 'Create new message')
  await demo.behave({ path: '/messages', method: 'POST', status: 400, reply: { message: 'Too large' }, times: 1 })
  await press(page, 'Send Message')
  await refused(page, 'Too large')
  await typeOver(page.getByRole('textbox', { name: 'Message' }), 'Count the cold room tonight')
  await press(page, 'Send Message')
  await expect(page.getByText('Message sent successfully!')).toBeVisible()
  // Index 1 is the second try, after the refusal as too large.
  expect((await demo.received('/messages', 'POST'))[1]).toMatchObject({
    query: { group: 'MULONGA' },
    body: { databases: ['mulonga_kabwata'], usernames: [], platform: '', image: btoa('plan') },
  })
  // Once it was sent, nothing is left to lose.
  await press(page, 'OK')
  await page.keyboard.press('Escape')
  await expect(dialog(page)).toHaveCount(0)

  // Looking at Ndola's messages has not made it the current store.
  await page.goto('/Shortcuts')
  const announcement = page.getByRole('article').filter({ hasText: 'Count the cold room tonight' })
  await expect(announcement.getByRole('button')).toHaveText(['View Image'])

  await page.goto('/Messages')
  const row = page.getByRole('row', { name: /Count the cold room/ })
  // The wait is set up together with the click, so a download that starts at once isn't missed.
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    row.getByRole('button', { name: 'Download' }).click(),
  ])
  expect(download.suggestedFilename()).toMatch(/^image_\d+\.png$/)
  await expect(row.getByRole('link')).toHaveCount(0)
  await expect(page.getByRole('link', { name: 'tessora.example/prices' })).toHaveAttribute('href', /^https:/)
  await row.getByRole('button', { name: /Mark as read/ }).click()
  await press(page, 'Yes, Mark as Read')
  await expect(row).toBeHidden()
  await page.getByRole('tab', { name: 'Read Messages', exact: true }).click()
  await expect(row).toBeVisible()
})

test('a message goes to whoever was chosen, and to everybody only when that is meant', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn({ store: 'mulonga_kabwata' })
  await page.goto('/Messages?id=4103')
  // Sets the list to a period that leaves today out, so that the message sent below would be
  // hidden if the period stayed as it is.
  await press(page, 'Yesterday')
  await press(page, 'Create new message')
  await press(page, 'Send Message')
  await refused(page, 'Write a message')
  await choose(page, 'Users', 'Bwalya')
  // Clear takes the chosen employee away along with the rest, so Bwalya has to be chosen again for
  // the message to be addressed.
  await press(page, 'Clear')
  await field(page, 'Message').fill('Your advance is paid')
  await choose(page, 'Users', 'Bwalya')
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'slip.png', mimeType: 'image/png', buffer: Buffer.from('slip') })
  await press(page, 'Send Message')
  await press(page, 'OK')
  // What was sent today stands in the list, whatever the period was.
  await expect(page.locator('td', { hasText: 'Your advance is paid' })).toBeVisible()

  // The dialog is still open after a sent message and starts empty: the earlier recipient and
  // picture must not go along, as the second request shows.
  await field(page, 'Message').fill('Closed on Monday')
  await choose(page, 'Select Stores to send messages to:', 'Mulonga Fresh Ndola')
  await press(dialog(page), 'Add store')
  // Adding a store and taking it out again leaves no recipient, which would mean everybody. That
  // has to be confirmed, and Back sends nothing.
  await removeRecipient(page, 'mulonga_ndola')
  await press(page, 'Send Message')
  await press(page, 'Back')
  const isSend = /\/messages\?/
  // The request reaches the service and only its answer is lost. The page can't know that, so it
  // says the message may have been sent and asks before sending again.
  await page.route(isSend, (route) => route.fetch().then(() => route.abort('connectionreset')), { times: 1 })
  await press(page, 'Send Message')
  await press(page, 'Send to Everybody')
  await refused(page, /may have been/)
  await press(page, 'Send Message')
  await press(page, 'Send Again')
  await press(page, 'OK')
  // Three requests: one to Bwalya, the one whose answer was lost, and its confirmed repetition.
  // The press that ended in Back is not among them.
  expect(await demo.received('/messages', 'POST')).toMatchObject([
    { body: { databases: [], usernames: ['Bwalya'], message: 'Your advance is paid', image: btoa('slip') } },
    { body: { databases: [], usernames: [], message: 'Closed on Monday', image: '' } },
    { body: { databases: [], usernames: [], message: 'Closed on Monday', image: '' } },
  ])
})

test('a half-written message keeps whom it is for when a phone drops its page', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/Messages')
  await press(page, 'Create new message')
  await choose(page, 'Users', 'Bwalya')
  await field(page, 'Message').fill('Your leave is approved')
  await page.reload()
  await press(page, 'Create new message')
  // After the reload the draft is offered, not restored silently; going on brings back the
  // employee as well as the text.
  await press(dialog(page, 'Go on with these changes?'), 'Go On')
  await press(page, 'Send Message')
  await press(page, 'OK')
  expect(await demo.received('/messages', 'POST')).toMatchObject([
    { body: { usernames: ['Bwalya'], message: 'Your leave is approved' } },
  ])
})

test('the messages of a store without a customer number are found by its database', async ({ page, signIn, demo }) => {
  await signIn()
  // This reply has a database name but no customer number, so the name is all that the messages
  // can be asked by.
  await demo.behave({ path: 'getStoreByID', reply: { StoreDB: 'mulonga_ndola', id: 17 } })
  await page.goto('/Messages?id=17')
  const ofNdola = { currentStore: 'mulonga_ndola', database: 'mulonga_ndola' }
  await expect
    .poll(() => demo.received('/messages'))
    .toContainEqual(expect.objectContaining({ query: expect.objectContaining(ofNdola) }))
})

test('a message is read or unread in whatever form the service says so', async ({ page, signIn, demo }) => {
  // The index gives ids 1 to 4, and each text names the type and value of its own flag. The string
  // "0" counts as true in JavaScript, so a plain truth test would file the first message as read.
  const messages = ['0', false, '1', true].map((read, id) => ({
    id: id + 1,
    message: `As ${typeof read} ${read}`,
    read,
  }))
  await demo.behave({ path: '/messages', reply: messages })
  await signIn()
  await page.goto('/Messages')
  await expect(rows(page)).toContainText(['As string 0', 'As boolean false'])
  await page.getByRole('tab', { name: 'Read Messages', exact: true }).click()
  await expect(rows(page)).toContainText(['As string 1', 'As boolean true'])
})

test('an iPhone keeps a picture in its Files app', async ({ page, signIn }) => {
  const phone = await inPhone(page, { platform: 'ios' })
  await signIn()
  await page.goto('/#/Messages')
  await press(page, 'Download')
  await expect(page.getByText('image_9.png saved to Files app')).toBeVisible()
  expect(await phone.calls('Filesystem.writeFile')).toMatchObject([{ values: [{ path: 'Documents/image_9.png' }] }])
})

test('logins are listed for one employee, and stay when the service dies', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/LoginStats')
  await expect(page.getByRole('cell', { name: 'Chanda' }).first()).toBeVisible()
  await choose(page, 'User', 'Bwalya')
  // An emptied limit is sent as an empty value, not turned back into 10.
  await page.getByLabel('Limit').fill('')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('cell', { name: 'Chanda' })).toHaveCount(0)
  expect(await demo.received('/logins')).toMatchObject([
    { query: { limit: '10', user: '' } },
    { query: { limit: '', user: 'Bwalya' } },
  ])

  // Rows that were loaded stay on screen beside Retry when a later search fails.
  await demo.behave({ path: '/logins', breaks: true })
  await press(page, 'Search')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  await expect(page.getByRole('cell', { name: 'Bwalya' }).first()).toBeVisible()
})
