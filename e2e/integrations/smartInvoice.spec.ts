/*
 * Browser tests of the smart invoice pages: receiving e-invoices and imports as goods, and a
 * store's acknowledgement and sign-up with a drawn signature. The receiving tests link invoice
 * lines to stock items, answer the questions on the way, and check the body of `CreateGRV` or that
 * none was sent. Replies set with `demo.behave` bring in dead services, refusals and odd costs,
 * mostly for one request so that the next attempt goes through.
 */
import { clearNotices, dialog, notices, press, refused, scan, told, type, typeOver } from '../steps.ts'
import { expect, test, type Page } from '../test.ts'

/**
 * The item that the tests link lines to; the cost checks further down depend on it.
 */
const plu = '6001000000377'
const submit = (page: Page) => page.getByRole('button', { name: 'Submit' })

/**
 * Draws one zigzag stroke. The positions count from the corner of the area, so it works wherever
 * the area lies; the first hover has to come before the button goes down, or the stroke would
 * start elsewhere.
 */
async function sign(page: Page) {
  const area = page.getByRole('img', { name: 'Signing area' })
  await area.hover({ position: { x: 30, y: 120 } })
  await page.mouse.down()
  for (const [x, y] of [
    [70, 40],
    [110, 150],
    [160, 70],
    [260, 110],
  ] as const)
    await area.hover({ position: { x, y } })
  await page.mouse.up()
}

test('the lines of an e-invoice are linked, and it is received', async ({ page, signIn, demo }) => {
  await signIn()
  // Without a supplier in the address the page sends the user off to choose one.
  await page.goto('/smart-invoice-grv')
  await expect(page).toHaveURL(/stock-received-supplier/)
  await page.goto('/smart-invoice-grv?supplierID=S001')
  await typeOver(page.getByLabel('Invoice No.'), '0745')
  const card = page.getByRole('button', { name: /Invoice No. : #/ })
  await expect(card).toContainText('1 unregistered item(s)')
  // While a line has no item, the card leads to linking; once all are linked, the same click goes
  // on to receiving.
  await card.click()
  await press(page, 'Assign To Item')
  await typeOver(page.getByRole('textbox', { name: 'Stock Code' }), plu)
  await page.keyboard.press('Enter')
  await page.getByRole('dialog').locator('[data-row]').first().dblclick()
  await expect(card).not.toContainText('unregistered')
  expect((await demo.received('assignProductToCode'))[0]!.body).toMatchObject({
    supplier_code: 'CH-037',
    supplier_id: 'S001',
    created_user: 'Chanda',
  })

  // Gate entry is on for one look-up only: the first click is stopped, and the second one below
  // gets through.
  await demo.behave({ path: 'checkGateEntrySetting', reply: true, times: 1 })
  await card.click()
  await expect(page.getByText('receives goods through gate entry')).toBeVisible()
  await press(page, 'Close')
  await card.click()
  await expect(page).toHaveURL(/stock-receive-items.*smartInv=true/)
  await expect(page.locator('[data-row]')).toHaveCount(4)
  // The first count corrects what the invoice names, and the second pallet comes on top.
  for (const count of ['20', '3']) {
    await scan(page, plu)
    // The typed digits go to whatever has the focus, so the field must have it first.
    await expect(page.getByRole('textbox', { name: 'Quantity Received' })).toBeFocused()
    await type(page, `${count}\n`)
    // The next scan has to wait until the field is gone, or its digits could end up in the
    // quantity.
    await expect(page.getByRole('textbox', { name: 'Quantity Received' })).toBeHidden()
  }
  await page.getByRole('button', { name: /Finali[sz]e/ }).click()
  await expect(page.getByText('Do you want to Print GRV?')).toBeVisible()
  // The count of 20 replaces the quantity of the invoice and 3 is added to it, which makes 23.
  expect((await demo.received('CreateGRV'))[0]!.body).toMatchObject({
    isSmartInvoice: true,
    supplier: 'S001',
    items: expect.arrayContaining([expect.objectContaining({ PLU: plu, qty: 23 })]),
  })
})

test('an e-invoice whose line was linked to the wrong item asks about its cost', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/smart-invoice-grv?supplierID=S001')
  // Picks another invoice than the test above, by the end of its number.
  const card = page.getByRole('button', { name: /Invoice No. : #\d+0845/ })
  await card.click()
  await press(page, 'Assign To Item')
  await typeOver(page.getByRole('textbox', { name: 'Stock Code' }), '6001000203136')
  await page.keyboard.press('Enter')
  await page.getByRole('dialog').locator('[data-row]').first().dblclick()
  await expect(card).not.toContainText('unregistered')
  await card.click()
  await press(page, 'Finalize GRV')
  await expect(dialog(page, 'Is this cost right?')).toContainText(/Matches.*: each costs K [\d.]+ in place of K [\d.]+/)
  await press(page, 'Back')
  // Going back from the question must leave nothing received.
  expect(await demo.received('CreateGRV')).toEqual([])
})

test('a refund asks before it is received, and a dead service is no empty list', async ({ page, signIn, demo }) => {
  await signIn()
  await demo.behave({ path: 'getPendingZraInvoices', status: 503, times: 1 })
  await page.goto('/smart-invoice-grv?supplierID=S001')
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible()
  // A failed request must not look like a supplier without invoices.
  await expect(page.getByText('no pending e-invoices')).toBeHidden()
  await demo.behave({
    path: 'getPendingZraInvoices',
    reply: [{ invoiceNumber: 7, refund: true, lines: [{}], linesToAdd: [] }],
  })
  await press(page, 'Retry')
  await page.getByRole('button', { name: /#7 Refund/ }).click()
  await expect(page.getByText('Receive a refund as goods?')).toBeVisible()
  await press(page, 'Cancel')
  await expect(page).toHaveURL(/smart-invoice-grv/)
})

test('an import in dollars becomes one voucher, whatever happens to its payment', async ({ page, signIn, demo }) => {
  await signIn()
  await page.goto('/smart-invoice-imports?supplierID=S001')
  await page.getByRole('article', { name: 'Import 2231943' }).getByRole('button').click()
  await expect(page.getByText('priced in USD, but Chisomo Milling is paid in K')).toBeVisible()
  await press(page, 'Proceed to GRV')
  // With no line linked there is nothing to receive, so this is refused outright instead of asked
  // about.
  await refused(page, 'Not item has been selected')
  const plates = page.getByRole('group', { name: 'ENAMEL PLATES' })
  await expect(plates).toContainText('Total Cost : $ 390')
  await typeOver(plates.getByRole('combobox').last(), plu)
  await page.keyboard.press('Enter')
  await expect(page.getByText('1 of 2 linked')).toBeVisible()
  await press(page, 'Close')
  // Leaving would lose the link just made, so the page asks first, and Stay has to keep it.
  await press(dialog(page, 'Leave the import?'), 'Stay')
  await expect(page.getByText('1 of 2 linked')).toBeVisible()
  await press(page, 'Proceed to GRV')
  const question = dialog(page, 'Receive this import now?')
  // The question names the line that has no item yet; receiving goes on without it, as the single
  // item in the voucher below shows.
  await expect(question).toContainText('PLASTIC BASINS 20L')
  await press(question, 'Receive It')

  await press(page, 'Yes')
  // Waiting starts before the press, since the printout may open at once.
  const printout = page.waitForEvent('popup')
  await press(page, 'A4 Document')
  await expect(await printout).toHaveURL(/printGrv/)
  await press(page, 'Yes')
  // The voucher exists by now and only the payment fails. The user may pay again but must find no
  // way to create the voucher a second time.
  await demo.behave({ path: 'makeGRVPayment', status: 409, reply: { message: 'The safe is empty' }, times: 1 })
  await press(page, 'Make Payment')
  await expect(page.getByText('The safe is empty')).toBeVisible()
  await expect(page.getByText('Proceed to GRV')).toHaveCount(0)
  await press(page, 'Make Payment')
  await told(page, 'Payment Successful')
  await expect(page).toHaveURL(/\/stock$/)
  // An array of one also proves that there was a single voucher. The cost is the line's total over
  // its quantity, $ 390 / 300 = 1.3, still in dollars.
  expect(await demo.received('CreateGRV')).toMatchObject([
    {
      body: {
        supplier: 'S001',
        invoiceNumber: '2231943',
        isSmartInvoiceImport: true,
        items: [{ PLU: plu, qty: 300, InclCost: 1.3, itemSeq: 2 }],
      },
    },
  ])
})

test('an import whose lines all have an item is asked about only where a cost looks wrong', async ({
  page,
  signIn,
  demo,
}) => {
  await signIn()
  // Opens an import with a single line of 10 pieces and links it to `plu`; the amount is the total
  // of the line, so the cost of one piece is a tenth of it.
  const linkPlates = async (invcFcurAmt: number) => {
    const plates = { itemSeq: 1, itemNm: 'ENAMEL PLATES', qty: 10, invcFcurAmt, invcFcurCd: 'USD' }
    await demo.behave({ path: 'getZraImportByCode', reply: [plates], times: 1 })
    await page.goto('/smart-invoice-imports?supplierID=S013')
    await page.getByRole('article', { name: 'Import 2231943' }).getByRole('button').click()
    await typeOver(dialog(page).getByRole('combobox').last(), plu)
    await page.keyboard.press('Enter')
    await press(page, 'Proceed to GRV')
  }
  // 300 for 10 pieces is 30 each, which is questioned. The 13 below is 1.3 each, the same cost as
  // in the test above, and goes straight on to printing.
  await linkPlates(300)
  await press(dialog(page, 'Is this cost right?'), 'Back')
  expect(await demo.received('CreateGRV')).toEqual([])
  await linkPlates(13)
  await expect(dialog(page, 'Do you want to Print GRV?')).toBeVisible()
})

// Runs in both colour schemes, because the signature is drawn on the page and has to be accepted
// in either.
for (const colorScheme of ['light', 'dark'] as const) {
  test(`a store acknowledges its duty and signs up, ${colorScheme}`, async ({ page, signIn, demo }) => {
    await page.emulateMedia({ colorScheme })
    await signIn({ store: 'mulonga_head', employee: '108' })
    await page.goto('/Acknowledgement')
    await expect(page.getByText('Register for Smart Invoicing Now')).toBeVisible()
    await press(page, 'Cancel')
    await sign(page)
    // Undo takes back the only stroke, so Confirm has nothing to accept and Submit stays disabled.
    await press(page, 'Undo')
    await press(page, 'Confirm')
    await expect(submit(page)).toBeDisabled()
    await sign(page)
    await press(page, 'Confirm')
    // Clear comes after Confirm, and the signature already confirmed must still be the one that is
    // sent.
    await press(page, 'Clear')
    await submit(page).click()
    await press(page, 'Done')
    await expect(page.getByRole('button', { name: /Disclaimer/ })).toBeVisible()
    expect(await demo.received('smartinvoice/disclaimer', 'POST')).toMatchObject([
      { body: { dbname: 'mulonga_head', signedBy: 'Inonge', signature: expect.stringMatching(/^iVBOR/) } },
    ])

    await page.goto('/smart-invoicing-setup')
    await page.getByLabel('Full Names').fill('Inonge Sitali')
    await sign(page)
    await press(page, 'Confirm')
    // An error and a success without a file must end alike: one notice, and nothing submitted.
    for (const fault of [{ status: 500 }, { reply: {} }]) {
      await demo.behave({ path: 'export-pdf', times: 1, ...fault })
      await submit(page).click()
      await expect(notices(page)).toHaveCount(1)
      await clearNotices(page)
    }
    expect(await demo.received('submitDocs')).toEqual([])
    // The form carries the time of its printing, so that no two are the same file.
    let printed = 0
    // Every printing gets another number, so the second form differs from the first, and the page
    // must still ask before sending again.
    await page.route(/export-pdf/, (route) => route.fulfill({ body: `%PDF-1.4 number ${(printed += 1)}` }))
    // The connection breaks once without an answer, so the page can't tell whether the documents
    // arrived.
    await page.route(/submitDocs/, (route) => route.abort('connectionreset'), { times: 1 })
    await submit(page).click()
    await expect(notices(page)).toContainText('may have been saved')
    await clearNotices(page)
    await submit(page).click()
    await press(page, 'Send Again')
    await press(page, 'OK')
    await expect(page).toHaveURL(/ViewOpenTicket/)
    await expect(page.getByText('Smart Invoice sign-up')).toBeVisible()
    // An e-mail address left empty is sent as null and not as an empty text.
    expect((await demo.received('export-pdf')).at(-1)!.body).toMatchObject({
      info: { name: 'Inonge Sitali', email: null },
    })
    await page.goto('/smart-invoicing-setup')
    await expect(page.getByText('The details of this store were sent already.')).toBeVisible()
    // The broken attempt was stopped in the browser, so only the one sent again is listed. The
    // name of the store travels in Base64.
    expect(await demo.received('submitDocs')).toMatchObject([
      {
        body: { commitmentForm: { DB: btoa('mulonga_head'), file: expect.stringMatching(/^JVBER/) }, branchFiles: [] },
      },
    ])
  })
}
