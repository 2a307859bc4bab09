/*
 * Drives the invoices page in a browser through upload, submission, correction, retry, reporting
 * and deletion of sales, and checks both what the page shows and what the demo service received.
 * Workbooks are built in memory from rows under the template's headers and handed to the file
 * input. `demo.received` reads the requests that arrived, `demo.behave` replaces a reply, and
 * `page.route` holds back or loses answers on the way. Batches 1 to 3 exist beforehand and an
 * upload becomes batch 4, so the numbers and counts expected here hang on the demo data. Steps
 * within a test build on each other and can't be reordered.
 */
import { utils, write } from '@e965/xlsx'
import { addDays, lightFormat } from 'date-fns'
import { readSheet } from 'read-excel-file/node'
import writeExcelFile from 'write-excel-file/node'
import { accountsOf } from '../../demo/sales/customerAccounts.data.ts'
import { nameOf } from '../../demo/sales/customerRecords.ts'
import { World } from '../../demo/world/world.ts'
import { loadBatch, statusTab } from '../areaSteps/bulkInvoices.ts'
import { settled } from '../soundness.ts'
import { choose, dialog, press, refused, rows, told, typeInto, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * Taken from the demo data rather than written out, so that the rows name a customer the store
 * has. Its counterpart is "A stranger", whose invoice is refused for its TPIN.
 */
const customer = nameOf(accountsOf(new World({ items: 200 }).storeOf(undefined)).customers.rows[0]!)
const workbookTemplate = 'public/files/QorvsoftSmartZephra.xlsx'
const tickAll = (page: Page) => page.getByRole('checkbox', { name: 'Select All' }).click()

/**
 * Turns each value into a text cell, so the number 528 arrives as "528". An empty cell can't be
 * made this way: null would be written as the word "null".
 */
async function upload(page: Page, rows: unknown[][]) {
  const buffer = await writeExcelFile(rows.map((row) => row.map((value) => ({ value: String(value) })))).toBuffer()
  await page.locator('input[type=file]').setInputFiles({ name: 'March.xlsx', mimeType: 'application/zip', buffer })
}

/**
 * Writes the binary format that came before xlsx. Unlike `upload` it keeps numbers as number
 * cells, and the file's extension is in capitals, so the page has to cope with both.
 */
async function uploadOlder(page: Page, rows: unknown[][]) {
  const workbook = utils.book_new(utils.aoa_to_sheet(rows))
  const buffer: Buffer = write(workbook, { type: 'buffer', bookType: 'biff8' })
  const mimeType = 'application/vnd.ms-excel'
  await page.locator('input[type=file]').setInputFiles({ name: 'March.XLS', mimeType, buffer })
}

test('a filled template is submitted, corrected, retried, printed and reported', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/Invoices')
  // Waiting starts before the press and is awaited later; begun after the press, it could miss the
  // download.
  const download = page.waitForEvent('download')
  await press(page, 'Download Template')
  expect((await download).suggestedFilename()).toBe('BulkInvoice.xlsx')
  const headers = (await readSheet(await (await download).path()))[0]!
  // The amounts fit together: 2 pieces at 10 USD and a rate of 26.4 make 528, 16 % on top gives
  // 612.48, and the difference is the tax of 84.48. Later expectations are worked out from these
  // figures.
  const sale = (number: string, name = customer) => [
    1,
    '20260305',
    name,
    number,
    'Lusaka',
    '2028',
    2,
    'USD',
    10,
    528,
    26.4,
    612.48,
    84.48,
  ]

  await upload(page, [headers])
  await expect(dialog(page, 'Invalid file')).toContainText('contains no data')
  await press(page, 'Okay')
  // Cell 6 lacks the space before its asterisk and is reported as missing. Cell 5 differs from the
  // template in case and spaces, yet the message goes straight to the quantity.
  await upload(page, [headers.with(6, 'Quantity*').with(5, ' plu* '), sale('T-1')])
  await expect(dialog(page, 'An Error Occurred')).toContainText('Missing required fields: Quantity *')
  await press(page, 'Close')
  await uploadOlder(page, [headers.with(7, 'Currency'), sale('T-1')])
  await expect(dialog(page, 'An Error Occurred')).toContainText('Missing required fields: Transaction Currency *')
  await press(page, 'Close')
  // The three files before this were turned down by the page itself, so the service has seen no
  // upload.
  expect(await demo.received('zephra/upload')).toEqual([])

  await upload(page, [headers, sale('T-1'), sale('T-2', 'A stranger'), sale('T-2', 'A stranger'), sale('T-3')])
  // One of them has two rows.
  await expect(page.getByText('Processed 3 invoices')).toBeVisible()
  // Two rows with the same number become one invoice, and their totals are added: 2 × 612.48 =
  // 1224.96, shown with four decimals. The text 20260305 is read as a date.
  await expect(page.getByRole('row', { name: /T-2/ })).toContainText(/USD.*5 Mar 2026.*1224\.9600/)
  await tickAll(page)
  await expect(page.getByText('3 Invoice(s) selected')).toBeVisible()
  await press(page, 'Submit Invoices')
  // A list of patterns has to match item by item and in number, so this also proves that T-1 was
  // accepted. The two listed here are the ones that then require attention.
  await expect(dialog(page, 'Failed Invoices').getByRole('listitem')).toHaveText([
    /T-2.*884.*Invalid customer TPIN/,
    /T-3.*ZRA VSCD is Offline, WIS/,
  ])
  await press(page, 'OK')
  await expect(page.getByRole('button', { name: 'Submit Invoices' })).toBeDisabled()

  await statusTab(page, 'Requires Attention (2)').click()
  await page.getByRole('button', { name: 'Edit T-2' }).click()
  await expect(dialog(page, 'Invoice ID: T-2')).toContainText('A stranger')
  await page.getByRole('textbox', { name: 'TPIN' }).fill('1000000001')
  await press(page, 'Close')
  // Closing with an unsaved change asks first, and staying must keep what was typed.
  await press(page, 'Stay')
  await expect(page.getByRole('textbox', { name: 'TPIN' })).toHaveValue('1000000001')
  await typeInto(page, 'TPIN', '100 000 0001')
  // By keyboard: two clicks on one place within 300 ms would count as one.
  const editLine = (index: number) =>
    page.getByRole('dialog').locator('[data-row]').nth(index).getByRole('button', { name: 'Edit line' }).press('Enter')
  // The 9 is discarded by cancelling, so the request further down must still carry a quantity of 2
  // for this line.
  await editLine(0)
  await typeOver(page.getByLabel('Qty of line 1'), '9')
  await page.getByRole('button', { name: /^Cancel/ }).click()
  await editLine(1)
  await page.getByLabel('Qty of line 2').press('Enter')
  await editLine(1)
  // A quantity that isn't a number can't be saved: the field stays open with the text as typed.
  // The 0 after it does close the line, or the next `editLine` would find no button to press.
  await typeOver(page.getByLabel('Qty of line 2'), '3x')
  await page.getByRole('button', { name: /^save/ }).click()
  await expect(page.getByLabel('Qty of line 2')).toHaveValue('3x')
  await typeOver(page.getByLabel('Qty of line 2'), '0')
  await page.keyboard.press('Enter')
  await editLine(1)
  await typeOver(page.getByLabel('Qty of line 2'), '2,5')
  await page.getByLabel('Plu of line 2').clear()
  await page.getByLabel('Unit price of line 2').clear()
  await press(page, 'Submit')
  await expect(dialog(page, 'Confirm Retry')).toContainText('retry invoice T-2?')
  await press(page, 'Yes, Retry')
  await refused(page, 'Code: 884')
  await typeInto(page, 'TPIN', '1004455667')
  await press(page, 'Submit')
  await press(page, 'Yes, Retry')
  await expect(dialog(page, 'Success')).toContainText('Invoice T-2 retried successfully')
  await press(page, 'OK')
  // One piece comes to 612.48 / 2 = 306.24, so 2.5 pieces make 765.6, and with the untouched first
  // line the invoice comes to 612.48 + 765.6 = 1378.08. The list of lines has to match in length
  // too, so a third line would fail.
  expect((await demo.received('zephra/invoice')).at(-1)).toMatchObject({
    query: { retry: 'true', group: 'MULONGA' },
    body: {
      tpin: '1004455667',
      lines: [{ qty: 2 }, { plu: '2028', qty: '2.5', unitPrice: expect.any(Number), lineTotal: 765.6 }],
      line: 1378.08,
    },
  })

  await expect(statusTab(page, 'Requires Attention (1)')).toBeVisible()
  await tickAll(page)
  await press(page, 'Retry Invoices')
  await press(page, 'Yes, Retry')
  await expect(dialog(page, 'Success!')).toContainText('Invoice process successfully')
  await press(page, 'OK')
  await expect(statusTab(page, 'Successfully Processed (3)')).toBeVisible()

  // A batch that is merely chosen has no say in what is printed and reported.
  await page.getByRole('tab', { name: 'View & Manage Invoices' }).click()
  // Batch 2 is picked in the list but not loaded. The requests for printing and reporting must
  // still name batch 4, the uploaded one.
  await choose(page, 'Select Batch', /Batch 2 - /)
  await press(page, 'Invoices')
  await expect.poll(() => demo.received('zephra/download')).toMatchObject([{ body: { batch: 4, processed: true } }])
  await press(page, 'Send Reports')
  await press(page, 'Send')
  await refused(page, 'Please enter a valid email address')
  await page.getByLabel('Email Address').fill('books@mulonga.example')
  // For one request the service answers with a bare text, which the page must take for a failure
  // despite the good status. The second Enter meets the usual reply.
  await demo.behave({ path: 'zephra/send', reply: 'sent', times: 1 })
  await page.keyboard.press('Enter')
  await refused(page, 'Failed to send reports')
  await page.keyboard.press('Enter')
  await expect(dialog(page, 'Success')).toContainText('Reports sent successfully to books@mulonga.example')
  expect((await demo.received('zephra/send')).at(-1)!.body).toMatchObject({ batch: 4, invoices: [{}, {}, {}] })
})

test('what looks odd stands first, opens at a press, and goes out only after a question', async ({
  page,
  signIn,
  demo,
}) => {
  // The width matters for the measurement below, which checks that the longest total doesn't run
  // into the buttons of its row.
  await page.setViewportSize({ width: 1280, height: 800 })
  await signIn()
  await page.goto('/Invoices')
  const [headers] = await readSheet(workbookTemplate)
  // The defaults make a sound row: 2 × 264 = 528 at a rate of 1, and 612.48 with tax. A total of
  // 6124.8 is ten times too high, and USD at a rate of 1 counts as having no exchange rate.
  const sale = (number: string, { name = customer, currency = 'ZMW', total = 612.48 } = {}) => [
    1,
    '20260305',
    name,
    number,
    'Lusaka',
    '2028',
    2,
    currency,
    264,
    528,
    1,
    total,
    84.48,
  ]
  await upload(page, [
    headers!,
    ...Array.from({ length: 10 }, (_, index) => sale(`T-${index + 1}`)),
    sale('T-11', { total: 6124.8 }),
    sale('T-12', { currency: 'USD' }),
    sale('T-1', { name: 'Ana' }),
  ])
  // Rows are counted as in the workbook, headers included: T-1 to T-12 fill rows 2 to 13, so the
  // second T-1 stands in row 14. It joins the first one, which leaves 12 invoices.
  await expect(dialog(page, 'Please check these rows')).toContainText(
    `Row 14 (T-1): the customer is "Ana", but "${customer}" further up`,
  )
  await press(page, 'Close')

  await expect(rows(page).nth(0)).toContainText("T-11pendingThe total doesn't fit the prices")
  await expect(rows(page).nth(1)).toContainText('T-12pendingNo exchange rate')
  const total = (await rows(page).nth(0).getByText('6124.8000').boundingBox())!
  const buttons = (await rows(page).nth(0).getByRole('cell').last().boundingBox())!
  expect(total.x + total.width).toBeLessThan(buttons.x)

  await rows(page).nth(0).getByText("The total doesn't fit").click()
  await expect(dialog(page, 'Invoice ID: T-11')).toContainText(/The total doesn't fit the prices.*6124\.8000/)
  await press(page, 'Close')
  // Pressing the remark opens the invoice and must not tick its row as well.
  await expect(page.getByText('Invoice(s) selected')).toBeHidden()
  await tickAll(page)
  await press(page, 'Submit Invoices')
  await expect(dialog(page, 'Are these invoices right?')).toContainText(/T-11: The total.*\nT-12: No exchange rate/)
  await press(page, 'Back')
  // Going back sends nothing and keeps the ticks.
  expect(await demo.received('zephra/invoice')).toEqual([])
  await expect(page.getByText('12 Invoice(s) selected')).toBeVisible()
})

// The second day is reckoned from today when the tests are loaded, as a fixed one would slip into
// the past. Both are written in the workbook's form, such as 20260305.
for (const [when, day] of [
  ['in the past', '20260305'],
  ['of next week', lightFormat(addDays(new Date(), 7), 'yyyyMMdd')],
] as const)
  test(`a workbook of sales ${when} that was uploaded twice goes out once`, async ({ page, signIn, demo }) => {
    await signIn()
    await page.goto('/Invoices')
    const [headers] = await readSheet(workbookTemplate)
    const uploadSales = (...numbers: string[]) =>
      upload(page, [
        headers!,
        ...numbers.map((number) => [1, day, customer, number, 'Lusaka', '2028', 2, 'ZMW', 10, 20, 1, 23.2, 3.2]),
      ])
    await uploadSales('T-1', 'T-2')
    await expect(page.getByText('Processed 2 invoices')).toBeVisible()
    await settled(page)
    await tickAll(page)
    await press(page, 'Submit Invoices')
    await told(page, '2 invoices processed successfully')

    await uploadSales('T-1', 'T-2', 'T-4')
    // The second upload makes a batch of its own next to batch 4, so T-1 and T-2 are in two
    // batches and only the question at submission keeps them from going out again.
    await expect(dialog(page, 'Confirm')).toContainText('Batch 4 stays as it is')
    await press(page, 'Yes, Upload')
    await expect(page.getByText('Processed 3 invoices')).toBeVisible()
    await settled(page)
    await tickAll(page)
    await press(page, 'Submit Invoices')
    await expect(dialog(page, 'Send these numbers again?')).toContainText(
      '2 invoices would go out a second time: T-1, T-2',
    )
    await press(page, 'Leave Them Out')
    await told(page, '1 invoice processed successfully')
    // The list must match in length, so a second request for T-1 or T-2 would fail here.
    expect((await demo.received('zephra/invoice')).map(({ body }) => body)).toMatchObject([
      { auditNumber: 'T-1' },
      { auditNumber: 'T-2' },
      { auditNumber: 'T-4' },
    ])
  })

test('only the loaded, unsent batch is deleted', async ({ page, signIn, demo }) => {
  await signIn()
  await loadBatch(page, 1)
  // The tab that has them comes to the front.
  await page
    .getByRole('button', { name: /^Delete \d+/ })
    .first()
    .click()
  await press(page, 'Confirm')
  await expect(statusTab(page, 'Ready to Submit (11)')).toBeVisible()

  // Batch 3 is merely picked while batch 1 is loaded. The question has to name batch 1, the one
  // that will be deleted.
  await choose(page, 'Select Batch', /Batch 3 - /)
  await press(page, 'Delete Batch')
  await expect(dialog(page, 'Are you sure ?')).toContainText('(Batch No. : 1)')
  // Refuses the first attempt only. The dialog must stay open after it, since Confirm is pressed
  // again without reopening.
  await demo.behave({ path: 'delete-batch', status: 409, reply: { message: 'The batch is locked' }, times: 1 })
  await press(page, 'Confirm')
  await refused(page, 'The batch is locked')
  await press(page, 'Confirm')
  await told(page, 'Batch deleted successfully')
  await expect(statusTab(page, 'Ready to Submit (0)')).toBeVisible()
  await page.getByRole('combobox', { name: 'Select Batch' }).last().fill('Batch')
  await expect(page.getByRole('option', { name: /^Batch/ })).toHaveText([/Batch 2/, /Batch 3/])
})

test('a batch whose deletion was not answered leaves the table, and its workbook goes up again only after a question', async ({
  page,
  signIn,
  demo,
}) => {
  // The request reaches the service and is carried out, but the page sees a broken connection. The
  // route stays in place for the rest of the test, as it has no limit on its uses.
  const loseAnswer = (address: RegExp) =>
    page.route(address, async (route) => {
      await route.fetch()
      await route.abort('connectionreset')
    })
  await signIn()
  await loadBatch(page, 1)
  await statusTab(page, 'Ready to Submit (12)').click()
  await loseAnswer(/delete-batch/)
  await press(page, 'Delete Batch')
  await press(page, 'Confirm')
  await refused(page, 'may have been saved')
  await press(page, 'Cancel')
  // The batch may be gone, so its 12 invoices must not stay on offer, and no failed reading may be
  // reported either.
  await expect(statusTab(page, 'Ready to Submit (0)')).toBeVisible()
  await expect(page.getByText('Error fetching invoices')).toBeHidden()

  await page.getByRole('tab', { name: 'Upload New Invoices' }).click()
  const [headers] = await readSheet(workbookTemplate)
  await loseAnswer(/zephra\/upload/)
  const uploadSale = (number: string) => upload(page, [headers!, [1, '20260305', customer, number]])
  await uploadSale('T-1')
  await expect(page.getByText('Look for the batch before you try again')).toBeVisible()
  // The client waits until what it shows has been read again.
  await settled(page)
  await uploadSale('T-2')
  await press(page, "Don't Send")
  // Just the upload of T-1 arrived; declining the question kept T-2 from being sent.
  expect(await demo.received('zephra/upload')).toHaveLength(1)
})

test('beside the invoices of a period, the chosen batch is shown before it is deleted', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  const period = { total: 1, success: 0, fail: 0, pending: 1, invoiceList: [{ invoiceId: 1, status: 'pending' }] }
  // Gives the period a single pending invoice, so that its count of 1 can be told from the 12 of
  // batch 1 below.
  await demo.behave({ path: 'zephra/stats', reply: period })
  await page.goto('/Invoices')
  await page.getByRole('tab', { name: 'View & Manage Invoices' }).click()
  await press(page, 'This Year')
  await statusTab(page, 'Ready to Submit (1)').click()
  await press(page, 'Delete Batch')
  await told(page, 'Please select a batch')

  await choose(page, 'Select Batch', /Batch 2 - /)
  await press(page, 'Delete Batch')
  await told(page, 'A batch with submitted invoices can not be deleted.')
  await press(page, 'This Year')
  await choose(page, 'Select Batch', /Batch 1 - /)
  await press(page, 'Delete Batch')
  await expect(dialog(page, 'Are you sure ?')).toContainText('(Batch No. : 1)')
  // The table has moved from the period to the batch while the question is open, so the user sees
  // the 12 invoices that would go.
  await expect(statusTab(page, 'Ready to Submit (12)')).toBeVisible()
})

test('the other ticks stay when one invoice is deleted', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/Invoices')
  await page.getByRole('tab', { name: 'View & Manage Invoices' }).click()
  await press(page, 'This Year')
  await statusTab(page, 'Ready to Submit').click()
  const listed = page.locator('[data-row]')
  for (const index of [0, 1, 2]) await listed.nth(index).getByRole('checkbox').click()
  await expect(page.getByText('3 Invoice(s) selected')).toBeVisible()
  await listed
    .nth(0)
    .getByRole('button', { name: /^Delete/ })
    .click()
  await press(page, 'Confirm')
  // The third request for the figures is the reading that follows the deletion. Without this wait,
  // the ticks could be counted before the new list had a chance to drop them.
  await expect.poll(() => demo.received('zephra/stats')).toHaveLength(3)
  await expect(page.getByText('2 Invoice(s) selected')).toBeVisible()
})

test('a batch that is given up tells what was sent, what may have been, and what was not', async ({ page, signIn }) => {
  await signIn()
  await loadBatch(page, 1)
  await statusTab(page, 'Ready to Submit (12)').click()
  await tickAll(page)
  let sent = 0
  await page.route(/zephra\/invoice/, (route) => {
    // Some days the fiscal device would be offline for the first try of one of the two.
    const url = route.request().url().replace('retry=false', 'retry=true')
    // The first two requests go through. The others get neither an answer nor an error, so they
    // stay open until the user gives up.
    return (sent += 1) <= 2 ? route.fallback({ url }) : undefined
  })
  await press(page, 'Submit Invoices')
  await expect(page.getByText('Sending invoices: 2 of 12')).toBeVisible()
  await page.keyboard.press('Escape')
  await press(page, 'Stop Waiting')

  await told(page, '2 invoices processed successfully')
  const end = dialog(page, 'Unconfirmed Invoices')
  await expect(end).toContainText('may have been saved')
  // Of 12 invoices, 2 were answered and 6 were under way at once, which makes the 8 requests
  // counted below. The remaining 4 never left the page.
  await expect(end.getByRole('listitem')).toHaveCount(6)
  await expect(end).toContainText('Not sent, because you stopped waiting: 4 invoices.')
  expect(sent).toBe(8)
  await press(page, 'OK')
  await expect(statusTab(page, 'Ready to Submit (10)')).toBeVisible()

  // With the route gone, requests are answered again. The 10 that are left include the 6
  // unconfirmed ones, hence the question before they go out.
  await page.unroute(/zephra\/invoice/)
  await tickAll(page)
  await press(page, 'Submit Invoices')
  await press(page, 'Send Again')
  await expect(statusTab(page, 'Ready to Submit (0)')).toBeVisible()
})

test('an invoice whose answer was lost is not sent twice, also after another correction', async ({ page, signIn }) => {
  await signIn()
  await loadBatch(page, 2)
  await page
    .getByRole('button', { name: /^Edit \d+/ })
    .first()
    .click()
  await page.getByRole('textbox', { name: 'TPIN' }).fill('1004455667')
  // Breaks the connection for one request. With `isBooked` the service gets the invoice first and
  // only the answer is lost; without it the service hears nothing. The page can't tell the two
  // apart.
  const loseAnswer = (isBooked: boolean) =>
    page.route(
      /zephra\/invoice/,
      async (route) => {
        if (isBooked) await route.fetch()
        await route.abort('connectionreset')
      },
      { times: 1 },
    )
  await loseAnswer(false)
  await press(page, 'Submit')
  await press(page, 'Yes, Retry')
  await refused(page, 'may have been saved')

  // Changes the invoice between two unanswered attempts. The question must still come, though what
  // would be sent now differs from the first attempt.
  await page.getByRole('textbox', { name: 'Cell' }).fill('0977000000')
  await loseAnswer(true)
  await press(page, 'Submit')
  await press(page, 'Yes, Retry')
  await expect(dialog(page, 'Send it again?')).toBeVisible()
  await press(page, 'Send Again')
  // The service is asked how the invoice stands, and knows it as accepted.
  await expect(dialog(page, 'Success')).toContainText('retried successfully')
})

test('refused retries are counted, and accepted invoices stay accepted when the service dies', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  await loadBatch(page, 2)
  await press(page, 'This Year')
  await expect(page.getByText('Total Failed Invoices')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Send Reports' })).toBeHidden()
  await press(page, 'Load Selected Batch')
  await page.getByTitle('Click to view error details').click()
  await expect(dialog(page, /^Invoice .* Message$/)).toContainText('Please re-register')
  await press(page, 'OK')

  // Enough refusals for one try of each of the three failed invoices; the next round meets the
  // usual replies.
  await demo.behave({
    path: 'zephra/invoice',
    status: 400,
    reply: { code: '921', message: 'The day is closed' },
    times: 3,
  })
  await tickAll(page)
  await press(page, 'Retry Invoices')
  await press(page, 'Yes, Retry')
  await expect(dialog(page, 'Failed Invoices').getByText('Message: The day is closed')).toHaveCount(3)
  await press(page, 'OK')

  // The service dies while the invoices go out.
  await page.route(/zephra\/invoice/, async (route) => {
    // Set before the invoice is passed on, so that reading batch 2 again is sure to fail, while
    // the invoices themselves are still answered.
    await demo.behave({ path: 'zephra/2', status: 503 })
    await route.fallback()
  })
  await tickAll(page)
  await press(page, 'Retry Invoices')
  await press(page, 'Yes, Retry')
  await expect(dialog(page, 'Completed')).toContainText(/2 invoices succeeded\s*1 invoices failed/)
  await press(page, 'OK')
  await expect(dialog(page, 'Failed Invoices')).toContainText('Code: 884')
  await press(page, 'OK')
  await expect(page.getByRole('alert').filter({ hasText: 'Error fetching invoices:' })).toBeVisible()
  // The list couldn't be read again, so the two accepted invoices have to be counted from their
  // own answers.
  await expect(statusTab(page, 'Successfully Processed (11)')).toBeVisible()
  await expect(page.getByText('Invoice(s) selected')).toBeHidden()
})
