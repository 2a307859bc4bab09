/*
 * Registers the routes that list, merge, convert, delete and print delivery notes. The processed
 * flag steers them: converting a quote marks the quote and writes a note, and invoicing marks the
 * note, with a further note for goods on back order. The quotes list on a note records where it
 * came from, so that deleting the note can open those quotes again.
 */
import type { Demo } from '../../demo.ts'
import { refuse } from '../../serviceRoutes.ts'
import { accountsOf, totalOf, type OpenDocument, type SaleLine } from '../customerAccounts.data.ts'
import { cents, isWithin } from '../../world/figures.ts'
import { customerOf, nameOf } from '../customerRecords.ts'
import { documentOf, invoiced, sheet } from './salesDocuments.ts'

/** Goods that customers have before their invoice. */
export function deliveryNoteServices({ backOffice, printing }: Demo): void {
  // Without completed=true the open notes are listed. The name filter runs after the mapping
  // because Name is built there, and the limit counts the rows that remain.
  backOffice.get('api/delivery/search', ({ store, query }) =>
    accountsOf(store)
      .deliveryNotes.rows.filter(
        ({ date, processed }) => isWithin(query, date) && processed === (query.completed === 'true'),
      )
      .map((note) => ({
        ...listed(note),
        Name: nameOf(customerOf(store, note.customer)),
        description: note.reference,
        delivery: true,
      }))
      .filter(({ Name }) => Name.toLowerCase().includes((query.name ?? '').toLowerCase()))
      .slice(0, Number(query.limit) || undefined),
  )
  backOffice.get('deliveryNotes/:db/getByDebtor', ({ store, query }) =>
    accountsOf(store)
      .deliveryNotes.where({ customer: query.debtorID })
      .filter(({ processed }) => !processed)
      .map(({ saleNumber, date, user, items }) => ({ currentsale: saleNumber, date, user, total: totalOf(items) })),
  )
  backOffice.get('deliveryNotes/:db/getBySaleNumber', ({ store, query }) => {
    const note = documentOf(store, 'deliveryNotes', query.saleNumber)
    const customer = customerOf(store, note.customer)
    return {
      id: note.saleNumber,
      ...listed(note),
      CustID: customer.Id,
      customerName: nameOf(customer),
      contact: customer.CellNumber,
      PC: 'OFFICE-1',
      items: note.items,
    }
  })
  backOffice.post('deliveryNotes/:db/convertFromQuote', ({ store, body }) => {
    const quote = documentOf(store, 'quotes', body.saleNumber)
    if (quote.processed) throw refuse(400, `Quote ${quote.saleNumber} was processed already`)
    // The flag is shared with the conversion to an invoice, so a quote can go one of the two ways,
    // once.
    quote.processed = true
    const { customer, reference, items } = quote
    accountsOf(store).write('deliveryNotes', {
      customer,
      reference,
      items,
      user: body.user,
      quotes: [quote.saleNumber],
    })
    return { success: true }
  })
  backOffice.post('deliveryNotes/:db/mergeDeliveryNotes', ({ store, body }) => {
    const notes: OpenDocument[] = body.saleNumbers.map((number: string) => documentOf(store, 'deliveryNotes', number))
    // Lines are numbered afresh because repriced finds them by id. Notes with ids 1, 2 and 1 would
    // otherwise clash; merged they are 1, 2 and 3.
    const items = notes.flatMap((note) => note.items).map((line, index) => ({ ...line, id: index + 1 }))
    const merged = accountsOf(store).write('deliveryNotes', {
      customer: body.customerID,
      items,
      user: body.user,
      quotes: notes.flatMap(({ quotes = [] }) => quotes),
    })
    for (const { saleNumber } of notes) accountsOf(store).deliveryNotes.remove(saleNumber)
    return merged.saleNumber
  })
  backOffice.post('deliveryNotes/:db/convertToInvoice', ({ store, body }) => {
    const note = documentOf(store, 'deliveryNotes', body.saleNumber)
    if (note.processed) throw refuse(400, `Delivery note ${note.saleNumber} was invoiced already`)
    if (body.invoicedItems.length === 0) throw refuse(400, 'Nothing is left to invoice')
    // Set after both refusals, so a refused request leaves the note open.
    note.processed = true
    const { customer, reference, quotes } = note
    // Of 10 pieces with 6 invoiced, the other 4 go to a new note, while the old one counts as
    // done. The new note keeps the quotes list, which a later deletion reads.
    if (body.backOrderItems.length)
      accountsOf(store).write('deliveryNotes', {
        customer,
        reference,
        quotes,
        items: repriced(note, body.backOrderItems),
        user: body.user,
      })
    return invoiced(store, { customer, items: repriced(note, body.invoicedItems) }, body)
  })
  backOffice.delete('deliveryNotes/:db/:saleNumber', ({ store, params, query }) => {
    const {
      saleNumber,
      customer,
      reference,
      items,
      quotes = [],
    } = documentOf(store, 'deliveryNotes', params.saleNumber)
    const accounts = accountsOf(store)
    accounts.deliveryNotes.remove(saleNumber)
    // Quotes that no longer exist are dropped here. If the rest add up to the note, they are
    // opened again: quotes of 300 and 200 match a note of 500. A back order of 200 from a quote of
    // 500 does not match, so a new quote of 200 is written instead.
    const origins = quotes.flatMap((number) => accounts.quotes.find(number) ?? [])
    // Some of what was quoted may be invoiced by now, and some of the note never quoted.
    if (cents(origins.reduce((sum, quote) => sum + totalOf(quote.items), 0)) === totalOf(items))
      for (const quote of origins) quote.processed = false
    else accounts.write('quotes', { customer, reference, items, user: query.user! })
    return { success: true }
  })
  printing.get('debtor/:db/printDeliveryNote/:saleNumber', ({ store, params }) => {
    const note = documentOf(store, 'deliveryNotes', params.saleNumber)
    return sheet(store, `Delivery note ${note.saleNumber}`, note, note.user)
  })
}

/** Changed quantities keep the price and the share of VAT of the note's line. */
function repriced(note: OpenDocument, lines: SaleLine[]): SaleLine[] {
  // Just id and Qty are read from the request; the rest comes from the note, so an id must exist
  // there. Taking 4 of 10 gives a part of 0.4: a Line of 116 with VAT of 16 becomes 46.4 with 6.4,
  // and Unit stays as it was.
  return lines.map(({ id, Qty }) => {
    const line = note.items.find((other) => other.id === id)!
    const part = Number(Qty) / line.Qty
    return {
      ...line,
      Qty: Number(Qty),
      Discount: cents(line.Discount * part),
      Line: cents(line.Line * part),
      VAT: cents(line.VAT * part),
    }
  })
}

function listed({ saleNumber, date, user, items, processed }: OpenDocument) {
  return { CurrentSale: saleNumber, Date: date, User: user, Total: totalOf(items), Symbol: 'K', processed }
}
