/*
 * Checks what belongs to the client as a whole: support tickets, prompts opened by events,
 * announcements and the content policy. The tests reach the page's globals through strings, which
 * run in the browser where those names exist. Replies are set with `demo.behave` or a route before
 * the page that needs them is opened, and `demo.received` gives back what the client sent.
 */
import { readFileSync } from 'node:fs'
import { settled } from '../soundness.ts'
import { expect, test, type Page } from '../test.ts'

/** A request of some screen fails at the server. */
const fail = (page: Page) =>
  page.evaluate(
    `void errorHandler.tomcatError({ response: { status: 500, data: { message: 'The till is still counting.' } } }, false, '', { suppressThrow: true })`,
  )

test('a failure becomes a support ticket, above whatever was loading', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/stock')
  // The screen's own loads have to end first, so that the failure made next is the one the ticket
  // is about.
  await settled(page)
  await fail(page)
  // The loading cover is raised after the failure. A click waits until its target really receives
  // the pointer, so the next line passes only if the message lies above the cover.
  await page.evaluate(`$utils.showLoading()`)
  await page.getByRole('button', { name: 'Create Ticket' }).click()

  const form = page.getByRole('dialog').filter({ hasText: 'Support ticket details' })
  await expect(form.getByLabel('Name')).toHaveCount(0)
  // Sent without a telephone number, the form must stay open. The number is filled in only
  // afterwards.
  await form.getByRole('button', { name: 'Submit' }).click()
  await expect(form, 'a telephone number is needed').toBeVisible()
  await form.getByLabel('Phone number').fill('0977 123 456')
  await form.getByLabel('Description').fill('I pressed save')
  await form.getByRole('button', { name: 'Submit' }).click()

  await expect(page.getByText('Ticket created successfully')).toBeVisible()
  const [ticket] = await demo.received('createSimplifiedTicket')
  // The title is "Server Error: " followed by the message of the failed reply. The description may
  // hold more than what was typed, hence `stringContaining`.
  expect(ticket!.body).toMatchObject({
    title: 'Server Error: The till is still counting.',
    customerContact: '0977 123 456',
    description: expect.stringContaining('I pressed save'),
  })
  const [picture] = await demo.received('attachment/uploadFile')
  // The length shows that the picture has content. An empty or broken one would be far shorter.
  expect((picture!.body as { attachment: string }).attachment.length).toBeGreaterThan(1000)
})

test('the support form and the reference prompt answer once for each opening', async ({ page }) => {
  await page.goto('/')
  // The listeners must stand before the first opening. Each answer is noted as its `phone` if it
  // has one, otherwise as it came: '' stays '', 'PO 17' has no `phone` and is kept whole, and null
  // stays null.
  await page.evaluate(`
    window.answers = []
    for (const name of ['support-contact-submitted', 'reference-input-submitted']) addEventListener(name, ({ detail }) => answers.push(detail?.phone ?? detail))
  `)
  const ask = (name: string) => page.evaluate((event) => window.dispatchEvent(new CustomEvent(event)), name)
  const answers = () => page.evaluate('answers')

  await ask('open-support-contact-modal')
  await expect(page.getByLabel('Position')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect.poll(answers).toEqual([''])

  await ask('open-reference-input-modal')
  await page.getByLabel('Reference').last().fill('PO 17')
  await page.keyboard.press('Enter')
  await ask('open-reference-input-modal')
  await page.getByRole('button', { name: 'Close' }).click()
  // The whole list is compared, so an answer given twice, or 'PO 17' repeated by the second
  // opening, would show as an extra entry. Closing without an entry answers null.
  await expect.poll(answers).toEqual(['', 'PO 17', null])
})

test('an announcement that must be acknowledged doesn’t come back', async ({ page, demo }) => {
  // This reply is fixed and goes on listing 70 after it was acknowledged, so leaving it out after
  // the reload is up to the client.
  await demo.behave({
    path: 'announcements/visible',
    reply: [
      { id: 70, title: 'New terms', display_type: 'modal', requires_acknowledgement: true },
      { id: 71, title: 'Closed on Monday', display_type: 'modal' },
    ],
  })
  await page.goto('/')
  await page.getByRole('button', { name: 'Acknowledge' }).click()
  await expect(page.getByRole('heading', { name: 'Closed on Monday' })).toBeVisible()
  await expect.poll(() => demo.received('announcements/70/acknowledge')).toHaveLength(1)
  await page.reload()
  // 71 was never acknowledged and may return. That it is shown at once means 70, which stood
  // before it, was passed over.
  await expect(page.getByRole('heading', { name: 'Closed on Monday' })).toBeVisible()
})

test('the client works under the security headers of the example server', async ({ page, signIn, demo }) => {
  // The policy is read from the example configuration itself, so a change there is tested here. If
  // the pattern finds nothing, the test stops on this line.
  const policy = /Content-Security-Policy "([^"]+)"/.exec(readFileSync('deploy/nginx.conf', 'utf8'))![1]!
  const refused: string[] = []
  // The browser reports what a policy refuses on the console. The listener is set before the page
  // opens, so nothing refused during loading is missed.
  page.on('console', (message) => message.text().includes('Content Security Policy') && refused.push(message.text()))
  await page.route('/stock-edit*', async (route) => {
    const response = await route.fetch()
    // Header names from `headers()` are in lower case, so the lower-case key replaces a policy
    // that the response already had instead of adding a second one.
    await route.fulfill({ response, headers: { ...response.headers(), 'content-security-policy': policy } })
  })
  await demo.behave({ path: 'getImage', reply: 'https://pictures.example/matches.png' })
  await page.route('https://pictures.example/*', (route) =>
    route.fulfill({ path: 'public/icon-192.png', headers: { 'Access-Control-Allow-Origin': '*' } }),
  )
  await page.route('http://localhost:9090/**', (route) =>
    route.fulfill({ body: 'Till 4', headers: { 'Access-Control-Allow-Origin': '*' } }),
  )
  await signIn()
  await page.goto('/stock-edit?plu=6001000000377')
  // The picture comes from another origin but ends as a data URL, so the client must have been
  // allowed to fetch and read it.
  await expect(page.getByAltText('Item Image')).toHaveAttribute('src', /^data:image/)
  await settled(page)
  expect(await page.evaluate('errorHandler.captureScreenDataUrl()'), 'the picture of a support ticket').toMatch(
    /^data:image\/png/,
  )
  expect(
    await page.evaluate(`fetch('http://localhost:9090/utils/getPcData').then((reply) => reply.text())`),
    'the service for this machine’s devices, where settings.js names no other',
  ).toBe('Till 4')
  // Checked last, so that it covers the loading, the picture, the screen capture and the device
  // service together.
  expect(refused).toEqual([])
})
