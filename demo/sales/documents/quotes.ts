/*
 * Registers the routes that search, print, export, delete and invoice quotes, and those for
 * payment links. searchQuotes feeds both the screen and the spreadsheet. The processed flag lets a
 * quote become an invoice once. For a payment link, signPaymentLink returns a signature of the
 * auth text, and payment-screen computes it again before it shows the quote.
 */
import { createHash } from 'node:crypto'
import type { Demo } from '../../demo.ts'
import { printout, spreadsheet } from '../../printout.ts'
import { refuse, type Body } from '../../serviceRoutes.ts'
import { accountsOf, totalOf } from '../customerAccounts.data.ts'
import { cents, compared, isWithin } from '../../world/figures.ts'
import type { StoreData } from '../../world/world.ts'
import { customerOf, nameOf } from '../customerRecords.ts'
import { documentOf, invoiced, sheet } from './salesDocuments.ts'

/** Quotes, and the invoices that they become. */
export function quoteServices({ backOffice, franchise, franchiseLegacy, onlineSales, printing, world }: Demo): void {
  backOffice.post('debtor/:db/searchAllQuotes', ({ store, body }) => searchQuotes(store, body))
  // Adds up one user's quotes in the period, whether processed or still open, and rounds the sum
  // once.
  backOffice.get('debtor/:db/getQuotedTotal', ({ store, query }) =>
    cents(
      accountsOf(store)
        .quotes.rows.filter(({ user, date }) => user === query.User && isWithin(query, date))
        .reduce((sum, { items }) => sum + totalOf(items), 0),
    ),
  )
  franchise.post('savetable/:db/search', ({ store, body }) =>
    accountsOf(store)
      .quotes.where({ customer: body.customerID })
      .map((quote) => ({
        saleNumber: quote.saleNumber,
        Name: quote.reference,
        date: quote.date,
        user: quote.user,
        total: totalOf(quote.items),
        customer: quote.customer,
        customerName: nameOf(customerOf(store, quote.customer)),
        processed: quote.processed,
      })),
  )
  backOffice.post('debtor/:db/convertQuoteToInvoice', ({ store, body }) => {
    const quote = documentOf(store, 'quotes', body.saleNumber)
    if (quote.processed) throw refuse(400, `Quote ${quote.saleNumber} was processed already`)
    // Delivery notes set and check this same flag, so a quote that became a note is refused here.
    // The caller's body supplies the user and reference of the invoice.
    quote.processed = true
    return { response: { invoice: invoiced(store, quote, body) } }
  })
  onlineSales.delete('tables/:db/void/:saleNumber', ({ store, params }) => {
    const { saleNumber } = documentOf(store, 'quotes', params.saleNumber)
    accountsOf(store).quotes.remove(saleNumber)
    return { success: true }
  })
  backOffice.post('debtor/:db/signPaymentLink', ({ store, body }) => {
    const { quoteNumber, DB } = JSON.parse(atob(body.auth))
    // auth is base64 text holding JSON with the quote's number and its store; the store must be
    // the one in the path.
    if (DB !== store.info.StoreDB) throw refuse(403, 'This link is for another store')
    // Called just for its refusal: no signature is given for a quote that does not exist.
    documentOf(store, 'quotes', quoteNumber)
    return { signature: signatureOf(body.auth) }
  })
  // Stands in for the payment site.
  franchiseLegacy.get('payment-screen', ({ query: { auth = '', signature } }) => {
    // Compared before auth is decoded, so a link whose text and signature differ ends here with a
    // 403. A missing auth counts as empty text.
    if (signature !== signatureOf(auth)) throw refuse(403, 'This link is not valid')
    const { quoteNumber, DB } = JSON.parse(atob(auth))
    // The path names no store, so the one written in the link is used.
    const store = world.storeOf(DB)
    const quote = documentOf(store, 'quotes', quoteNumber)
    return sheet(store, `Payment of quotation ${quote.saleNumber}`, quote, quote.user)
  })

  printing.get('Quotes/:db/:saleNumber', ({ store, params }) => {
    const quote = documentOf(store, 'quotes', params.saleNumber)
    return sheet(store, `Quotation ${quote.saleNumber}`, quote, quote.user, [['Reference', quote.reference]])
  })
  // The path says deliveryNote, yet the number is looked up among the quotes. The slip lists codes
  // and quantities without prices.
  printing.get('debtor/:db/deliveryNote/:saleNumber', ({ store, params }) => {
    const quote = documentOf(store, 'quotes', params.saleNumber)
    return printout(
      store.info,
      `Picking slip ${quote.saleNumber}`,
      [['Customer', nameOf(customerOf(store, quote.customer))]],
      ['Code', 'Item', 'Quantity'],
      quote.items.map(({ Plu, Description, Qty }) => [Plu, Description, Qty]),
    )
  })
  franchiseLegacy.get('account/exportQuotes/:db', ({ store, query }) => {
    // The query holds text, and 'false' as text would count as true in searchQuotes.
    const rows = searchQuotes(store, { ...query, processed: query.processed === 'true' })
    return spreadsheet(
      'quotes',
      ['Quote', 'Reference', 'Customer', 'Created', 'User', 'Amount'],
      rows.map((row) => [row.saleNum, row.Name, row.customerName, row.created, row.User, row.Amount]),
    )
  })
  // Stands in for the quote editor, which is a page of its own: it shows what it was handed.
  franchiseLegacy.get('quote-editor', ({ query }) => {
    // This store is the plain object from the link, not the demo's StoreData, so the heading shows
    // what the sender put in. Without a quoteID the page is titled as a new quote.
    const { user, store, quoteID, debtors = [] } = JSON.parse(atob(query.quoteData ?? ''))
    return printout(store, quoteID ? `Quote editor: quote ${quoteID}` : 'Quote editor: new quote', [
      ['Employee', user],
      ['Store', store.StoreName],
      ['Customer', debtors.map(nameOf).join(', ') || 'none yet'],
    ])
  })
}

/** The real service signs with a key of its own; the demo only needs a text that changes with the link. */
const signatureOf = (auth: string) => createHash('sha256').update(auth).digest('base64url')

function searchQuotes(
  store: StoreData,
  { Name = '', User, customerName = '', quoteNumber = '', limit, orderBy, processed, ...period }: Body,
) {
  // The order comes as text such as 'Amount desc' or as an object with field and direction.
  // Without one, the newest quotes come first.
  const { field, direction } =
    typeof orderBy === 'string'
      ? { field: orderBy.split(' ')[0], direction: orderBy.split(' ')[1] }
      : (orderBy ?? { field: 'created', direction: 'desc' })
  const holds = (text: string, part: string) => text.toLowerCase().includes(part.toLowerCase())
  // Period, state and user are checked on the stored quote; the texts are checked after the
  // mapping, because customerName exists just there. Sorting also works on the mapped rows, so the
  // order must use their names, such as saleNum or Amount.
  return accountsOf(store)
    .quotes.rows.filter(
      (quote) =>
        isWithin(period, quote.date) && quote.processed === Boolean(processed) && (!User || quote.user === User),
    )
    .map((quote) => ({
      saleNum: quote.saleNumber,
      Name: quote.reference,
      customerName: nameOf(customerOf(store, quote.customer)),
      customerID: quote.customer,
      created: quote.date,
      User: quote.user,
      Amount: totalOf(quote.items),
      Symbol: 'K',
      processed: quote.processed,
    }))
    .filter(
      (row) => holds(row.Name, Name) && holds(row.customerName, customerName) && row.saleNum.includes(quoteNumber),
    )
    .sort(
      (one, other) => compared(one[field as 'created'], other[field as 'created']) * (direction === 'desc' ? -1 : 1),
    )
    .slice(0, Number(limit) || undefined)
}
