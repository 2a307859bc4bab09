/*
 * Registers the routes that search, convert, credit and print sales, quotes and delivery notes.
 * Handlers that take a document number resolve it through saleOf or documentOf, so an unknown one
 * ends in a 404. A quote turns into an invoice or a delivery note, and a delivery note into an
 * invoice; the processed flag on the source keeps it from being converted twice. Here stock is
 * changed by moveStock alone, which invoiced and credit call once the accounts have written the
 * sale or the credit note.
 */
import type { Demo } from '../demo.ts'
import { printout, spreadsheet } from '../printout.ts'
import { refuse } from '../serviceRoutes.ts'
import { accountsOf, totalOf, vatOf, type OpenDocument, type Sale, type SaleLine } from '../shop/customerAccounts.ts'
import { cents, compared, isWithin } from '../shop/figures.ts'
import type { StoreData } from '../shop/world.ts'
import { customerOf, nameOf } from './customerRecords.ts'

/** Invoices, quotes, credits and delivery notes. Goods leave the stock with the invoice and come back with a credit. */
export function salesDocumentServices({ backOffice, franchise, franchiseLegacy, onlineSales, printing }: Demo): void {
  backOffice.post('other/:db/searchSales', ({ store, body }) => searchSales(store, body))
  backOffice.get('other/:db/sendSmartInvoice', ({ store, query }) => {
    const sale = saleOf(store, query.invoice)
    // The number is built from the store's tpin and the invoice number, so sending the same
    // invoice again gives the same result.
    Object.assign(sale, { sentToSmartInvoice: 1, smartInvoiceNumber: `${store.info.tpin}-${sale.InvNum}` })
    return { success: true, response: { Code: '000', Message: 'It is succeeded' } }
  })
  franchise.get('completedsale/:db/getInvNum', ({ store, query }) => withLines(store, saleOf(store, query.invoice)))
  onlineSales.get('invoice/:db/getInvNum', ({ store, query }) => withLines(store, saleOf(store, query.invoice)))
  // Two of the systems share isSapInvoice, so a retry for either one sets the same flag; sage300
  // has a flag of its own. These are the flags searchSales filters on.
  for (const [system, flag] of [['sap', 'isSapInvoice'], ['sage', 'isSapInvoice'], ['sage300', 'isSage300Invoice']] as const) {
    onlineSales.post(`invoice/:db/${system}/retry/:invoice`, ({ store, params }) => {
      saleOf(store, params.invoice)[flag] = 1
      return { success: true }
    })
  }

  onlineSales.post('invoice/:db/creditEntireAccountInvoice', ({ store, body }) => credit(store, body.invoiceNumber, body))
  onlineSales.post('invoice/:db/mobile', ({ store, body }) => {
    if (!body.refund) throw refuse(400, 'Only refunds are taken here')
    // Lines of the same Plu are added up, as the map holds one quantity for each: 2 and 1 of one
    // item become 3. Number() keeps a quantity sent as text from being joined on as a string.
    const quantities = new Map<string, number>()
    for (const { Plu, Qty } of body.items) quantities.set(Plu, (quantities.get(Plu) ?? 0) + Number(Qty))
    return credit(store, body.invoice, body, quantities)
  })
  onlineSales.post('invoice/:db/checkStockAvailability', ({ store, body }) => {
    // Only shortages leave a message, so an empty list means the sale can go ahead. With 3 in
    // stock and 5 asked for, the text ends in "3 in stock, 5 needed". A Plu that the stock doesn't
    // know is passed over.
    const missing = body.items.flatMap(({ Plu, Description, Qty }: SaleLine) => {
      const item = store.stock.find(Plu)
      return item && item.QTY < Qty ? [`${Description}: ${item.QTY} in stock, ${Qty} needed`] : []
    })
    return { valid: missing.length === 0, errorMessage: missing.join('\n') }
  })

  backOffice.post('debtor/:db/searchAllQuotes', ({ store, body }) => searchQuotes(store, body))
  // Quotes that were processed already count towards the total too, since only the user and the
  // period are compared.
  backOffice.get('debtor/:db/getQuotedTotal', ({ store, query }) =>
    cents(accountsOf(store).quotes.rows.filter(({ user, date }) => user === query.User && isWithin(query, date)).reduce((sum, { items }) => sum + totalOf(items), 0)))
  franchise.post('savetable/:db/search', ({ store, body }) => accountsOf(store).quotes.where({ customer: body.customerID }).map((quote) => ({
    saleNumber: quote.saleNumber, Name: quote.reference, date: quote.date, user: quote.user, total: totalOf(quote.items), customer: quote.customer,
    customerName: nameOf(customerOf(store, quote.customer)), processed: quote.processed,
  })))
  backOffice.post('debtor/:db/convertQuoteToInvoice', ({ store, body }) => {
    // The flag is the same one that the conversion to a delivery note sets, so a quote goes one
    // way or the other. A second attempt gets a 400 and writes no invoice.
    const quote = documentOf(store, 'quotes', body.saleNumber)
    if (quote.processed) throw refuse(400, `Quote ${quote.saleNumber} was processed already`)
    quote.processed = true
    return { response: { invoice: invoiced(store, quote, body) } }
  })
  onlineSales.delete('tables/:db/void/:saleNumber', ({ store, params }) => {
    // Looking the quote up first turns an unknown number into a 404 instead of a silent success.
    const { saleNumber } = documentOf(store, 'quotes', params.saleNumber)
    accountsOf(store).quotes.remove(saleNumber)
    return { success: true }
  })

  deliveryNoteServices()
  documents()

  function deliveryNoteServices() {
    // Only the text 'true' asks for processed notes; anything else, or nothing, lists the open
    // ones. The name is filtered after the mapping because the note itself holds just the
    // customer's number. A limit that is missing, 0 or not a number becomes undefined, which makes
    // slice keep all rows.
    backOffice.get('api/delivery/search', ({ store, query }) => accountsOf(store).deliveryNotes.rows
      .filter(({ date, processed }) => isWithin(query, date) && processed === (query.completed === 'true'))
      .map((note) => ({ ...listed(note), Name: nameOf(customerOf(store, note.customer)), description: note.reference, delivery: true }))
      .filter(({ Name }) => Name.toLowerCase().includes((query.name ?? '').toLowerCase()))
      .slice(0, Number(query.limit) || undefined))
    // Processed notes are left out, so what is listed for the customer can still be invoiced.
    backOffice.get('deliveryNotes/:db/getByDebtor', ({ store, query }) => accountsOf(store).deliveryNotes.where({ customer: query.debtorID })
      .filter(({ processed }) => !processed)
      .map(({ saleNumber, date, user, items }) => ({ currentsale: saleNumber, date, user, total: totalOf(items) })))
    backOffice.get('deliveryNotes/:db/getBySaleNumber', ({ store, query }) => {
      const note = documentOf(store, 'deliveryNotes', query.saleNumber)
      const customer = customerOf(store, note.customer)
      return { id: note.saleNumber, ...listed(note), CustID: customer.Id, customerName: nameOf(customer), contact: customer.CellNumber, PC: 'OFFICE-1', items: note.items }
    })
    backOffice.post('deliveryNotes/:db/convertFromQuote', ({ store, body }) => {
      const quote = documentOf(store, 'quotes', body.saleNumber)
      if (quote.processed) throw refuse(400, `Quote ${quote.saleNumber} was processed already`)
      quote.processed = true
      const { customer, reference, items } = quote
      // The note remembers the quote it came from. Deleting the note relies on that list to open
      // the quote again.
      accountsOf(store).write('deliveryNotes', { customer, reference, items, user: body.user, quotes: [quote.saleNumber] })
      return { success: true }
    })
    backOffice.post('deliveryNotes/:db/mergeDeliveryNotes', ({ store, body }) => {
      // All numbers are resolved before anything is written, so one unknown number stops the merge
      // with the old notes still in place.
      const notes: OpenDocument[] = body.saleNumbers.map((number: string) => documentOf(store, 'deliveryNotes', number))
      const items = notes.flatMap((note) => note.items).map((line, index) => ({ ...line, id: index + 1 }))
      // The merged note takes over the quotes of all its sources, so deleting it later opens each
      // of them again. The old notes are removed only after the new one is written.
      const merged = accountsOf(store).write('deliveryNotes', { customer: body.customerID, items, user: body.user, quotes: notes.flatMap(({ quotes = [] }) => quotes) })
      for (const { saleNumber } of notes) accountsOf(store).deliveryNotes.remove(saleNumber)
      return merged.saleNumber
    })
    backOffice.post('deliveryNotes/:db/convertToInvoice', ({ store, body }) => {
      const note = documentOf(store, 'deliveryNotes', body.saleNumber)
      if (note.processed) throw refuse(400, `Delivery note ${note.saleNumber} was invoiced already`)
      // Both checks come before the flag is set, so a refused request leaves the note open for
      // another try.
      if (body.invoicedItems.length === 0) throw refuse(400, 'Nothing is left to invoice')
      note.processed = true
      const { customer, reference, quotes } = note
      // What can't be delivered yet moves to a new note with the same customer, reference and
      // quotes. Both parts are priced from the original note: of 10 pieces, 6 may go on the
      // invoice and 4 on the new note.
      if (body.backOrderItems.length) accountsOf(store).write('deliveryNotes', { customer, reference, quotes, items: repriced(note, body.backOrderItems), user: body.user })
      return invoiced(store, { customer, items: repriced(note, body.invoicedItems) }, body)
    })
    backOffice.delete('deliveryNotes/:db/:saleNumber', ({ store, params }) => {
      const { saleNumber, quotes = [] } = documentOf(store, 'deliveryNotes', params.saleNumber)
      const accounts = accountsOf(store)
      accounts.deliveryNotes.remove(saleNumber)
      // The quotes behind the note become open again and can be converted once more. A note that
      // came from no quote has an empty list here.
      for (const number of quotes) accounts.quotes.change(number, { processed: false })
      return { success: true }
    })
  }

  function documents() {
    printing.get('Quotes/:db/invoice/:invoice', ({ store, params, query }) => {
      const sale = saleOf(store, params.invoice)
      // A sale whose credits field is set is a credit note and is titled as one; the duplicate
      // mark appears only when reprint is the text 'true'.
      const title = `${sale.credits ? 'Credit note' : 'Tax invoice'} ${sale.InvNum}${query.reprint === 'true' ? ' (duplicate)' : ''}`
      return sheet(store, title, sale, sale.user, [['Payment', sale.PaymentType], ['Fiscal invoice', sale.smartInvoiceNumber || 'none']])
    })
    printing.get('Quotes/:db/:saleNumber', ({ store, params }) => {
      const quote = documentOf(store, 'quotes', params.saleNumber)
      return sheet(store, `Quotation ${quote.saleNumber}`, quote, quote.user, [['Reference', quote.reference]])
    })
    printing.get('debtor/:db/deliveryNote/:saleNumber', ({ store, params }) => {
      // The number on this route is that of a quote, not of a delivery note: the slip is for
      // picking the goods, so it lists quantities and no prices. The delivery note itself is
      // printed by the next route.
      const quote = documentOf(store, 'quotes', params.saleNumber)
      return printout(store.info, `Picking slip ${quote.saleNumber}`, [['Customer', nameOf(customerOf(store, quote.customer))]], ['Code', 'Item', 'Quantity'], quote.items.map(({ Plu, Description, Qty }) => [Plu, Description, Qty]))
    })
    printing.get('debtor/:db/printDeliveryNote/:saleNumber', ({ store, params }) => {
      const note = documentOf(store, 'deliveryNotes', params.saleNumber)
      return sheet(store, `Delivery note ${note.saleNumber}`, note, note.user)
    })
    // Stands in for the quote editor, which is a page of its own: it shows what it was handed.
    franchiseLegacy.get('quote-editor', ({ query }) => {
      // quoteData is JSON in Base64. The store comes out of that data, not from the request's own
      // store, and is what the printout gets as its heading.
      const { user, store, quoteID, debtors = [] } = JSON.parse(atob(query.quoteData ?? ''))
      return printout(store, quoteID ? `Quote editor: quote ${quoteID}` : 'Quote editor: new quote', [['Employee', user], ['Store', store.StoreName], ['Customer', debtors.map(nameOf).join(', ') || 'none yet']])
    })
    franchiseLegacy.get('account/exportQuotes/:db', ({ store, query }) => {
      // Query values are text, and searchQuotes applies Boolean() to processed, which would take
      // 'false' for true. Comparing with 'true' first gives it a real boolean.
      const rows = searchQuotes(store, { ...query, processed: query.processed === 'true' })
      return spreadsheet('quotes', ['Quote', 'Reference', 'Customer', 'Created', 'User', 'Amount'], rows.map((row) => [row.saleNum, row.Name, row.customerName, row.created, row.User, row.Amount]))
    })
  }
}

/**
 * Finds a sale or ends the request with a 404, so callers can use the result without a check.
 * Credit notes are in the same list and are found as well.
 */
export function saleOf(store: StoreData, number: unknown): Sale {
  const sale = accountsOf(store).sales.find(number)
  if (!sale) throw refuse(404, `There is no invoice ${number}`)
  return sale
}

/**
 * Does for quotes and delivery notes what saleOf does for sales; kind picks both the list and the
 * wording of the 404.
 */
function documentOf(store: StoreData, kind: 'quotes' | 'deliveryNotes', number: unknown): OpenDocument {
  const document = accountsOf(store)[kind].find(number)
  if (!document) throw refuse(404, `There is no ${kind === 'quotes' ? 'quote' : 'delivery note'} ${number}`)
  return document
}

function searchSales(store: StoreData, { InvNum, smartInvoiceNumber, SaleTotal, PaymentType, limit, isSmartInvoice, isSapInvoice, isSage300Invoice, ...period }: Record<string, any>) { // eslint-disable-line @typescript-eslint/no-explicit-any -- a body
  const holds = (text: string, part: unknown) => !part || text.includes(String(part).trim())
  // A flag filters only when the body holds a real boolean. With false wanted, a sale flagged 1 is
  // dropped and one flagged 0 stays; left out, both stay.
  const fits = (flag: number, wanted: unknown) => typeof wanted !== 'boolean' || Boolean(flag) === wanted
  // Filters left empty let every sale through, and SaleTotal counts only as a number, so a total
  // sent as text is ignored. The cut to the limit, 100 if none is given, comes before the mapping,
  // so customers, currencies and credit notes are looked up just for the rows returned.
  return accountsOf(store).sales.rows
    .filter((sale) =>
      isWithin(period, sale.date) && holds(sale.InvNum, InvNum) && holds(sale.smartInvoiceNumber, smartInvoiceNumber) &&
      (!PaymentType || sale.PaymentType === PaymentType) && (!Number.isFinite(SaleTotal) || totalOf(sale.items) === SaleTotal) &&
      fits(sale.sentToSmartInvoice, isSmartInvoice) && fits(sale.isSapInvoice, isSapInvoice) && fits(sale.isSage300Invoice, isSage300Invoice))
    .slice(0, Number(limit) || 100)
    .map((sale) => {
      const { Symbol, Rate } = accountsOf(store).currencyOf(sale.customer)
      const FullName = sale.customer && nameOf(customerOf(store, sale.customer))
      // creditNoteNumbers is null on a credit note, an empty string on an invoice without credits,
      // and otherwise the numbers joined by commas.
      return {
        InvNum: sale.InvNum, smartInvoiceNumber: sale.smartInvoiceNumber, Total: totalOf(sale.items), vatTotal: vatOf(sale.items), PaymentType: sale.PaymentType,
        FullName, Name: FullName, TotalQty: sale.items.reduce((sum, { Qty }) => sum + Qty, 0), date: sale.date, user: sale.user, PC: sale.PC, Symbol, curRate: Rate,
        CustomerID: sale.customer, sentToSmartInvoice: sale.sentToSmartInvoice, isSapInvoice: sale.isSapInvoice, isSage300Invoice: Boolean(sale.isSage300Invoice),
        creditNoteNumbers: sale.credits ? null : accountsOf(store).creditNotesOf(sale).map((note) => note.InvNum).join(','),
      }
    })
}

function withLines(store: StoreData, sale: Sale) {
  const { Rate } = accountsOf(store).currencyOf(sale.customer)
  return {
    InvNum: sale.InvNum, CustomerName: sale.customer && nameOf(customerOf(store, sale.customer)), CustomerID: sale.customer, SaleDate: sale.date, date: sale.date,
    PaymentType: sale.PaymentType, total: totalOf(sale.items),
    // One reader works with prices before VAT (SaleTotal), the other with prices that hold it (Unit, Line).
    items: sale.items.map((line) => {
      // A line of 116 with 16 VAT has a SaleTotal of 100; for 4 pieces the unitPrice is 25. The
      // division isn't rounded, so 3 pieces give 33.333…
      const SaleTotal = cents(line.Line - line.VAT)
      return { ...line, saleline: line.id, SaleTotal, unitPrice: SaleTotal / line.Qty, curRate: Rate, instructions: [] }
    }),
  }
}

function credit(store: StoreData, invoice: unknown, { user, refundReason, reference }: { user: string; refundReason?: string; reference?: string }, quantities?: Map<string, number>) {
  const sale = saleOf(store, invoice)
  if (sale.credits) throw refuse(400, `${sale.InvNum} is a credit note itself`)
  // Without quantities no selection is passed on, as for a credit of the entire invoice. An empty
  // reference falls back to the refund reason. When the accounts return no note, the request is
  // refused before any stock moves.
  const note = accountsOf(store).credit(sale, { user, reference: reference || refundReason }, quantities)
  if (!note) throw refuse(400, `Invoice ${sale.InvNum} was credited already`)
  moveStock(store, note.items)
  return { response: { invoice: note.InvNum } }
}

/**
 * The last step for quotes and delivery notes alike. User and reference come from the request
 * body, not from the document, and a missing reference becomes an empty string.
 */
function invoiced(store: StoreData, document: Pick<OpenDocument, 'customer' | 'items'>, { user, reference }: { user: string; reference?: string }): string {
  const sale = accountsOf(store).invoice(document, { user, reference: reference ?? '' })
  moveStock(store, sale.items)
  return sale.InvNum
}

/** Sold quantities leave the stock; those of a credit note are below 0 and come back. */
function moveStock(store: StoreData, items: SaleLine[]): void {
  for (const { Plu, Qty } of items) {
    const item = store.stock.find(Plu)
    // Rounding to 3 decimals removes floating-point remainders: 0.3 - 0.1 gives
    // 0.19999999999999998 and is stored as 0.2. A credited Qty of -2 raises 5 to 7. Items that the
    // stock doesn't know are skipped.
    if (item) item.QTY = Number((item.QTY - Qty).toFixed(3))
  }
}

/** Changed quantities keep the price and the share of VAT of the note's line. */
function repriced(note: OpenDocument, lines: SaleLine[]): SaleLine[] {
  // Only id and Qty are taken from the given lines; prices sent along are ignored. Each id must
  // belong to a line of the note, as the lookup has no fallback.
  return lines.map(({ id, Qty }) => {
    const line = note.items.find((other) => other.id === id)!
    // Taking 4 of 10 gives a part of 0.4: a Line of 116 becomes 46.40, its VAT of 16 becomes 6.40
    // and a Discount of 5 becomes 2.
    const part = Number(Qty) / line.Qty
    return { ...line, Qty: Number(Qty), Discount: cents(line.Discount * part), Line: cents(line.Line * part), VAT: cents(line.VAT * part) }
  })
}

/**
 * orderBy may be text such as 'Amount desc', an object with field and direction, or absent, which
 * means newest first. A direction other than 'desc' sorts upwards.
 */
function searchQuotes(store: StoreData, { Name = '', User, customerName = '', quoteNumber = '', limit, orderBy, processed, ...period }: Record<string, any>) { // eslint-disable-line @typescript-eslint/no-explicit-any -- a body
  const { field, direction } = typeof orderBy === 'string' ? { field: orderBy.split(' ')[0], direction: orderBy.split(' ')[1] } : (orderBy ?? { field: 'created', direction: 'desc' })
  const holds = (text: string, part: string) => text.toLowerCase().includes(part.toLowerCase())
  // Without processed in the request, only open quotes are found. The sort follows the mapping
  // because field names a column of the result, such as Amount or customerName, and the limit is
  // applied last so that it keeps the top rows.
  return accountsOf(store).quotes.rows
    .filter((quote) => isWithin(period, quote.date) && quote.processed === Boolean(processed) && (!User || quote.user === User))
    .map((quote) => ({
      saleNum: quote.saleNumber, Name: quote.reference, customerName: nameOf(customerOf(store, quote.customer)), customerID: quote.customer,
      created: quote.date, User: quote.user, Amount: totalOf(quote.items), Symbol: 'K', processed: quote.processed,
    }))
    .filter((row) => holds(row.Name, Name) && holds(row.customerName, customerName) && row.saleNum.includes(quoteNumber))
    .sort((one, other) => compared(one[field as 'created'], other[field as 'created']) * (direction === 'desc' ? -1 : 1))
    .slice(0, Number(limit) || undefined)
}

/**
 * The columns that the delivery note search and the single note have in common; callers spread
 * them and add their own.
 */
function listed({ saleNumber, date, user, items, processed }: OpenDocument) {
  return { CurrentSale: saleNumber, Date: date, User: user, Total: totalOf(items), Symbol: 'K', processed }
}

/**
 * Lays out invoices, credit notes, quotations and delivery notes the same way. Rows in more go
 * between the user and the totals, and a document without a customer is headed 'Cash sale'.
 */
function sheet(store: StoreData, title: string, { customer, items, date }: Pick<Sale, 'customer' | 'items' | 'date'>, user: string, more: [string, string][] = []): Response {
  const name = customer ? nameOf(customerOf(store, customer)) : 'Cash sale'
  return printout(store.info, title, [['Customer', name], ['Date', date], ['By', user], ...more, ['VAT', vatOf(items)], ['Total', totalOf(items)]],
    ['Code', 'Item', 'Quantity', 'Price', 'Total'], items.map((line) => [line.Plu, line.Description, line.Qty, line.Unit, line.Line]))
}
