/*
 * Plays whole business cases through the store's actions against the demo: payments, credits,
 * quotes, delivery notes, statements, printed documents and head-office customers. A test usually
 * feeds the reply of one action into the next, then checks the balance, lists or stock that
 * result, or the requests that the demo recorded. Documents aren't really opened: window.open is
 * replaced and its addresses are examined. The shared period, the settings and the stored user
 * affect what is sent, so the beforeEach sets the period and a test that needs other values sets
 * them itself.
 */
import { beforeEach, expect, it, vi, type MockInstance } from 'vitest'
import { decodeRecord } from '@/core/values/base64'
import { period } from '@/core/values/period'
import { settings } from '@/core/requests/settings'
import { Storage } from '@/core/storage/storage'
import { toasts } from '@/core/messages/toasts'
import { confirmDialog, dialog, leaveDialog } from '@/testing/dialogs'
import { asCurrent } from '@/testing/current'
import { useDemo } from '@/testing/demo'
import { dispatch } from '@/store/store'

const demo = useDemo()
let opened: MockInstance<typeof window.open>

beforeEach(() => {
  // Nothing opens; the addresses are collected in the mock's calls, in the order in which the
  // actions asked for them.
  opened = vi.spyOn(window, 'open').mockReturnValue(null)
  // The lists of a customer cover only the shared period. This one is wide enough that no document
  // of the demo falls outside it.
  period.range = { from: '2000-01-01', to: '2100-01-01' }
})

/** A customer who owes something, and an invoice of theirs that wasn't credited. */
async function owing() {
  // Sorted by falling balance, so the first row is the customer who owes the most.
  const [customer] = await dispatch('getAllDebtors', { onlyWithBalances: true, orderBy: 'Balance desc' })
  const id = customer!.Id!
  const [invoice] = await dispatch('getInvoicesByDebtor', id)
  // The balance comes from the same action that the tests ask again later, not from the search
  // row, so before and after are comparable.
  return { id, invoice: invoice!, balance: await dispatch('getDebtorBalance', id) }
}

it('lowers the balance with a payment and raises it again when the payment is taken back', async () => {
  const { id, balance } = await owing()
  // The amount is a text here, as a form may hold it. The balance must still fall by the number
  // 100.
  const payment = await dispatch('makeDebtorPayment', {
    debId: id,
    PayedAmount: '100',
    Des: 'Cheque 17',
    PaidFrom: 'Main Safe',
    datPay: '2026-03-02',
    Cashier: false,
  })
  // Compared with a tolerance, as subtracting decimal amounts can leave a tiny rounding
  // difference.
  expect(await dispatch('getDebtorBalance', id)).toBeCloseTo(balance - 100)
  // The payload had no user; Chanda is the acting user, whom the action adds.
  expect(await dispatch('getPaymentsByDebtor', id)).toContainEqual(
    expect.objectContaining({ id: payment.id, description: 'Cheque 17', User: 'Chanda' }),
  )

  await dispatch('creditAccountPayment', payment.id)
  // One id asked gives a list of one entry, back at the opening balance.
  expect(await dispatch('getDebtorBalances', [id])).toEqual([{ id, balance }])
})

it('credits a whole invoice once: the note is listed, the debt falls and the goods are back in stock', async () => {
  const { id, invoice, balance } = await owing()
  const { items } = await dispatch('getInvoiceLines', invoice.TranactionID)
  // This is the demo's own row and not a copy, so its QTY changes when the credit is booked. The
  // quantity before has to be kept apart as a number.
  const stock = demo.world.storeOf(undefined).stock.find(items[0]!.Plu)!
  const before = stock.QTY

  const note = await dispatch('creditEntireInvoice', { invoiceNumber: invoice.TranactionID, customerID: id })
  expect(await dispatch('getCreditNotesByDebtor', id)).toContainEqual(
    expect.objectContaining({ TranactionID: note, Amount: invoice.amount }),
  )
  // The amount of an invoice row may be a number or a text, hence the conversion before
  // subtracting.
  expect(await dispatch('getDebtorBalance', id)).toBeCloseTo(balance - Number(invoice.amount))
  expect(stock.QTY).toBeGreaterThan(before)
  expect(await dispatch('getAllInvoices', { InvNum: invoice.TranactionID })).toMatchObject([
    { creditNoteNumbers: note },
  ])

  // Not awaited here: the promise goes to the assertion, which expects it to reject.
  const again = dispatch('creditEntireInvoice', { invoiceNumber: invoice.TranactionID, customerID: id })
  await expect(again).rejects.toThrow(`Invoice ${invoice.TranactionID} was credited already`)
})

it('refunds some of the items, in the store that the sale names or in the current one', async () => {
  const { invoice } = await owing()
  const { items } = await dispatch('getInvoiceLines', invoice.TranactionID)
  // One piece of the first item only, whatever quantity was sold.
  const sale = { invoice: invoice.TranactionID, items: [{ ...items[0]!, Qty: 1 }], refund: true as const, total: 1 }
  const note = await dispatch('creditPartialInvoice', sale)
  // A credit note can be read like an invoice, with its quantities below zero: 1 returned shows as
  // -1.
  expect((await dispatch('getInvoiceLines', note as string)).items).toMatchObject([{ Plu: items[0]!.Plu, Qty: -1 }])

  // Only the request matters in this call and the next, so a refusal by the service is swallowed.
  await dispatch('processInvoiceCredit', {
    creditEntireInvoice: false,
    invoiceData: { ...sale, storeDB: 'mulonga_ndola', user: 'Bwalya' },
  }).catch(() => null)
  await dispatch('creditPartialInvoice', { ...sale, storeDB: 'mulonga_ndola' }).catch(() => null)
  const sent = demo.controls.requests('/mobile')
  // The store is the last but one part of the path. The first sale names no store and goes to the
  // current one, and processInvoiceCredit stays there although its data name mulonga_ndola; only
  // creditPartialInvoice follows the store that the sale names.
  expect(sent.map(({ path }) => path.split('/').at(-2))).toEqual(['mulonga_cairo', 'mulonga_cairo', 'mulonga_ndola'])
  // processInvoiceCredit keeps the user of its payload, Bwalya, while creditPartialInvoice puts in
  // the acting one.
  expect(sent.map(({ body }) => (body as { user: string }).user)).toEqual(['Chanda', 'Bwalya', 'Chanda'])
})

it('sends no credit without a user', async () => {
  await Storage.setCurrentUser(null)
  const sale = { invoice: '10001', items: [], refund: true as const, total: 1 }
  await expect(dispatch('creditPartialInvoice', sale)).rejects.toMatchObject({ code: 'SALES_WRITE_USER_REQUIRED' })
  await expect(dispatch('creditEntireInvoice', { invoiceNumber: '10001', customerID: null })).rejects.toMatchObject({
    code: 'SALES_WRITE_USER_REQUIRED',
  })
  // The user is checked before anything is sent, so the demo must not have received a request.
  expect(demo.controls.requests('invoice/')).toEqual([])
})

it('turns a quote into an invoice once a reference was asked', async () => {
  // The user is named because the search otherwise asks for the quotes of the acting user.
  const [quote] = await dispatch('getAllQuotes', { User: 'Bwalya', processed: false })
  // The action waits for the dialog that the next line closes. Awaiting it here would block the
  // test for good.
  const left = dispatch('convertQuoteToInvoice', quote!.saleNum)
  await leaveDialog('Reference')
  expect(await left).toBe(false)
  expect(demo.controls.requests('convertQuoteToInvoice')).toEqual([])

  const conversion = dispatch('convertQuoteToInvoice', quote!.saleNum)
  // A reference left at null is sent as an empty text, as the body below shows.
  await confirmDialog('Reference', { reference: null })
  const invoice = await conversion
  expect(demo.controls.requests('convertQuoteToInvoice')[0]!.body).toEqual({
    user: 'Chanda',
    saleNumber: quote!.saleNum,
    reference: '',
  })
  expect(await dispatch('getInvoicesByDebtor', quote!.customerID)).toContainEqual(
    expect.objectContaining({ TranactionID: invoice }),
  )

  const again = dispatch('convertQuoteToInvoice', quote!.saleNum)
  await confirmDialog('Reference', {})
  // A refused conversion doesn't reject. It answers false, as when the dialog is left, and tells
  // the reason in a toast.
  expect(await again).toBe(false)
  expect(toasts.at(-1)).toMatchObject({
    title: 'Conversion Failed',
    message: `Quote ${quote!.saleNum} was processed already`,
  })
})

it('takes a conversion that names no invoice for booked, and says why nothing is printed', async () => {
  // The reply is a success but holds no invoice number, so there is nothing to print.
  demo.controls.behave({ path: 'convertQuoteToInvoice', reply: { response: {} } })
  await dispatch('exportQuoteToInvoice', { exportCountry: 'MW', saleNumber: 1, reference: null })
  // Polled, since the message may appear only after the action has resolved.
  await expect.poll(() => toasts.at(-1)?.message).toMatch('named no number')

  const conversion = dispatch('convertQuoteToInvoice', 1)
  await confirmDialog('Reference', {})
  // 0 stands for booked without a known number. It differs from false, which means that the dialog
  // was left or the service refused.
  expect(await conversion).toBe(0)
  expect(opened).not.toHaveBeenCalled()
})

it('hands a customer of any script to the quote editor, and no password', async () => {
  // The stored user holds a password on purpose, to show that it is taken out before the handoff.
  await Storage.setMobileUser({ email: 'demo@mulonga.example', password: 'demo' } as never)
  // Mixes scripts beyond Latin-1, an emoji and signs such as & that have a meaning in an address,
  // so a wrong step in encoding would damage the name.
  const Name = '李氏超市 & مطعم > Müller ~ Ελλάδα 🍞'
  await dispatch('createQuote', { customerID: '1016', debtors: [{ Id: '1016', Name }] })
  const address = new URL(opened.mock.calls[0]![0] as string)
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- as the editor reads it
  const handoff = decodeRecord<Record<string, any>>(address.searchParams.get('quoteData')!)
  expect(handoff).toMatchObject({
    user: 'Chanda',
    mobileUser: { email: 'demo@mulonga.example' },
    store: { StoreDB: 'mulonga_cairo' },
    customerID: '1016',
    debtors: [{ Name }],
  })
  // Without its first letter the word matches both "password" and "Password".
  expect(JSON.stringify(handoff)).not.toContain('assword')
  // The address is also requested from the demo, whose page must show the name intact.
  expect(await (await demo.app.request(address.href)).text()).toContain('李氏超市')
})

// Pairs of filters and the fields they must lead to. In the second pair the null Name is passed
// over and q gives the text 'x', the limit '20' becomes the number 20, and the text 'true' doesn't
// count as a flag, so isCash is false.
it.each([
  [
    { q: 'ab' },
    {
      name: 'ab',
      Name: 'ab',
      tpin: '',
      contact: '',
      isCash: false,
      Limit: 50,
      limit: 50,
      onlyWithBalances: false,
      archived: false,
      orderBy: 'Name asc',
    },
  ],
  [
    { Name: null, q: 'x', limit: '20', isCash: 'true' as never },
    { name: 'x', isCash: false, Limit: 20, limit: 20 },
  ],
  [
    { isCash: true, onlyWithBalances: true, archived: true },
    { isCash: true, onlyWithBalances: true, archived: true },
  ],
])('searches for %j', async (filters, sent) => {
  await dispatch('getAllDebtors', filters)
  // toMatchObject compares only the fields listed, so the shorter cases leave the defaults
  // unchecked.
  expect(demo.controls.requests('debtor/')[0]!.body).toMatchObject(sent)
})

it('keeps telephone numbers without their plus sign only where a store wants it', async () => {
  const debtor = { Name: 'Café Ñandú', CellNumber: '+260955000111' }
  const created = await dispatch('createDebtor', debtor)
  settings.stripCellPlusStoreDBs = ['mulonga_cairo']
  // The created record has an Id, so the same action updates it. The plus sign is put back by
  // hand, to have one to remove.
  await dispatch('createDebtor', asCurrent({ ...created, CellNumber: '+260955000111' }))
  // The settings are shared, so the list is emptied before the assertions, where a failure would
  // end the test early.
  settings.stripCellPlusStoreDBs = []
  expect(demo.controls.requests('debtor/').map(({ body }) => (body as typeof debtor).CellNumber)).toEqual([
    '+260955000111',
    '260955000111',
  ])
  expect((await dispatch('getDebtorByID', created.Id!)).Name).toBe('Café Ñandú')
})

it('prints and mails statements with their last day, and leaves the shared period as it was', async () => {
  period.range = { from: '2026-03-01 08:00', to: '2026-03-02 17:00' }
  await dispatch('sendEmailDocument', { emails: ['a@b.zm'], id: '1001', documentType: 'debtorStatement' })
  // Times are dropped and the end moves on a day: 2 March 17:00 becomes 3 March, so that the whole
  // of 2 March is covered.
  expect(demo.controls.requests('sendEmailDocument')).toMatchObject([
    { body: { from: '2026-03-01', to: '2026-03-03', id: '1001' } },
  ])
  await dispatch('printDebtorStatement', '1001')
  await dispatch('printMainDebtorStatement', 1)
  const [statement, main] = opened.mock.calls.map(([address]) => new URL(address as string).searchParams)
  expect(Object.fromEntries(statement!)).toEqual({ from: '2026-03-01', to: '2026-03-03', id: '1001', User: 'Chanda' })
  // The statement of a head-office customer takes the period as it stands, with its times, and
  // names no user.
  expect(Object.fromEntries(main!)).toEqual({ from: '2026-03-01 08:00', to: '2026-03-02 17:00', id: '1' })
  expect(period.range).toEqual({ from: '2026-03-01 08:00', to: '2026-03-02 17:00' })
})

it('finds a document behind every address that it opens', async () => {
  const { invoice } = await owing()
  const [quote] = await dispatch('getAllQuotes', { User: 'Bwalya', processed: false })
  // Converted first, so that the customer has a delivery note to print.
  await dispatch('convertQuoteToDeliveryNote', quote!.saleNum)
  const [note] = await dispatch('getDeliveryNotesByDebtor', quote!.customerID)
  await dispatch('printInvoice', { invoice: invoice.TranactionID, reprint: true })
  await dispatch('printQuote', quote!.saleNum)
  await dispatch('printPickingSlip', quote!.saleNum)
  await dispatch('printDeliveryNote', note!.currentsale)
  await dispatch('printAccountPayment', 1)
  await dispatch('excelDebtorStatement', '1001')
  // The order is given as an object here and goes through sortText before it enters the address.
  await dispatch('exportCustomerList', {
    Name: '',
    onlyWithBalances: true,
    orderBy: { field: 'Balance', direction: 'desc' },
  })
  await dispatch('exportQuotesList', { processed: false, orderBy: { field: 'created', direction: 'desc' } })
  await dispatch('exportMainDebtorInvoices', 1)
  await dispatch('exportMainDebtorCredits', 1)
  await dispatch('exportMainDebtorPayments', 1)
  await dispatch('printTransfer', { id: 701, StoreDB: 'mulonga_kabwata' })
  // The address is kept beside its status, so a failing test shows which document wasn't found.
  const replies = await Promise.all(
    opened.mock.calls.map(async ([address]) => [address, (await demo.app.request(address as string)).status]),
  )
  // Twelve actions were dispatched above. Without this count, one that opened nothing would go
  // unnoticed.
  expect(replies).toHaveLength(12)
  expect(replies.filter(([, status]) => status !== 200)).toEqual([])
})

it('fetches fiscal invoices in one document, and says so when it fails', async () => {
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:document')
  const selection = { processed: true, batch: null, group: 'MULONGA', auditNumbers: ['Mulonga Fresh Cairo Road>10001'] }
  expect(await dispatch('printPDFInvs', selection)).toBe(true)
  demo.controls.behave({ path: 'zephra/download', status: 409, reply: { message: 'No invoice was accepted' } })
  // A failed download doesn't reject. The action resolves to undefined while its dialog is still
  // open, and the lines below read and close that dialog.
  expect(await dispatch('printPDFInvs', selection)).toBeUndefined()
  expect((await dialog('Download Failed')).question.text).toBe('Error :: No invoice was accepted')
  await leaveDialog('Download Failed')
})

it('merges delivery notes, invoices a part and keeps the rest for later', async () => {
  // Starts one request per customer without waiting; they are awaited together below, and the
  // first customer with any notes is used.
  const notes = (await dispatch('getAllDebtors', { Limit: 100 })).map(({ Id }) =>
    dispatch('getDeliveryNotesByDebtor', Id!).then((rows) => ({ Id: Id!, rows })),
  )
  const { Id, rows } = (await Promise.all(notes)).find((found) => found.rows.length > 0)!
  const saleNumber = await dispatch('mergeDeliveryNotes', {
    saleNumbers: rows.map(({ currentsale }) => currentsale),
    customerID: Id,
  })
  const note = await dispatch('getDeliveryNoteBySaleNumber', saleNumber)
  // Emptied directly in the demo's stock, so that the check finds the first item short and names
  // it.
  demo.world.storeOf(undefined).stock.find(note.items[0]!.Plu)!.QTY = 0
  expect(await dispatch('checkStockAvailability', saleNumber)).toMatchObject({
    valid: false,
    errorMessage: expect.stringContaining(note.items[0]!.Description),
  })
  // Applies to one request only. A reply without a verdict must reject, rather than count as
  // enough stock.
  demo.controls.behave({ path: 'checkStockAvailability', reply: {}, times: 1 })
  await expect(dispatch('checkStockAvailability', saleNumber)).rejects.toThrow('could not be read')

  const [first, ...others] = note.items
  // With three items, two are invoiced and the first, which has no stock, stays behind on one
  // note. With a single item, that one is invoiced and no note is left.
  const invoice = await dispatch('convertDeliveryToInvoice', {
    saleNumber,
    reference: '',
    customerID: Id,
    invoicedItems: others.length ? others : [first!],
    backOrderItems: others.length ? [first!] : [],
  })
  expect((await dispatch('getInvoiceLines', invoice)).items).toHaveLength(others.length || 1)
  expect(await dispatch('getDeliveryNotesByDebtor', Id)).toHaveLength(others.length ? 1 : 0)
})

it('brings the quote back when its delivery note is deleted, with one request', async () => {
  const [quote] = await dispatch('getAllQuotes', { User: 'Bwalya', processed: false })
  await dispatch('convertQuoteToDeliveryNote', quote!.saleNum)
  const [note] = await dispatch('getDeliveryNotesByDebtor', quote!.customerID)
  await dispatch('deleteDeliveryNote', note!.currentsale)
  // The service brings the quote back by itself: one DELETE is all that is sent.
  expect(demo.controls.requests('deliveryNotes/', 'DELETE')).toHaveLength(1)
  expect(await dispatch('getAllQuotes', { User: 'Bwalya', processed: false })).toContainEqual(quote)
})

it('quotes only what is left of a delivery note once some of it was invoiced', async () => {
  const [quote] = await dispatch('getAllQuotes', { User: 'Bwalya', processed: false })
  const customer = quote!.customerID!
  await dispatch('convertQuoteToDeliveryNote', quote!.saleNum)
  // Adds up the totals of the customer's quotes that aren't processed, asked anew on each call.
  const quoted = async () =>
    (await dispatch('getQuotesByDebtor', customer))
      .filter(({ processed }) => !processed)
      .reduce((sum, { total }) => sum + total, 0)
  // Taken after the conversion, so the quote in question is no longer open and only the customer's
  // other quotes count.
  const others = await quoted()

  const [note] = await dispatch('getDeliveryNotesByDebtor', customer)
  const { items } = await dispatch('getDeliveryNoteBySaleNumber', note!.currentsale)
  // A quantity of 10 gives 5 to invoice and 5 to keep back. Number() is there because the quantity
  // may be a text.
  const half = { ...items[0]!, Qty: Number(items[0]!.Qty) / 2 }
  await dispatch('convertDeliveryToInvoice', {
    saleNumber: note!.currentsale,
    reference: '',
    customerID: customer,
    invoicedItems: [half, ...items.slice(1)],
    backOrderItems: [half],
  })
  const [left] = await dispatch('getDeliveryNotesByDebtor', customer)
  await dispatch('deleteDeliveryNote', left!.currentsale)
  // Only the note that was left comes back as a quote: with other quotes of 200 and 50 left on the
  // note, the sum is 250.
  expect(await quoted()).toBeCloseTo(others + Number(left!.total))
})

// The text '1' counts as posted; the number 0, the text 'true' and a missing field don't.
it.each([
  [{ isSapInvoice: '1' }, true],
  [{ isSapInvoice: 0 }, false],
  [{ isSapInvoice: 'true' }, false],
  [{}, false],
])('reads a row %j as posted: %j', async (row, posted) => {
  demo.controls.behave({ path: 'searchSales', reply: [row] })
  expect((await dispatch('getAllInvoices', {}))[0]!.isSapInvoice).toBe(posted)
})

it('joins accounts under a head-office customer, without the PIN of who did it', async () => {
  await dispatch('createMainDebtor', {
    name: 'Sun Hotels',
    tpin: null,
    accid_ref: null,
    Adress: null,
    countryOfOrigin: 'ZM',
  })
  expect(demo.controls.requests('mainDebtor/')[0]!.body).toMatchObject({ createdby: { Username: 'Chanda' } })
  // Searches everything that the demo received in this test, for the field name with its quotes
  // and in any case.
  expect(JSON.stringify(demo.controls.received)).not.toMatch(/"password"/i)

  // The id is looked up by name in the list of head-office customers, which also shows that the
  // new one was stored.
  const { id } = (await dispatch('getAllMainDebtors')).find(({ name }) => name === 'Sun Hotels')!
  await dispatch('addStoreToMainDebtor', { main: id, child: '1003' })
  expect(await dispatch('getDebtorsByMainDebtor', id)).toMatchObject([{ Id: '1003' }])
  await dispatch('removeStoreFromMainDebtor', { mainID: id, storeID: '1003' })
  // Its only account is gone again, so both the count and the balance are back at 0.
  expect(await dispatch('getMainDebtorByID', id)).toMatchObject({ storeCount: 0, balance: 0 })
})
