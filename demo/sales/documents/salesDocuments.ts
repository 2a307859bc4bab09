/*
 * Holds the steps that quotes, delivery notes and invoices share: finding a document, invoicing
 * it, moving stock and laying out the printed sheet. Invoicing writes the sale first, and the
 * lines of that sale then drive the stock.
 */
import { printout } from '../../printout.ts'
import { refuse } from '../../serviceRoutes.ts'
import { changeQuantity } from '../../catalogue/catalogue.data.ts'
import { accountsOf, totalOf, vatOf, type OpenDocument, type Sale, type SaleLine } from '../customerAccounts.data.ts'
import type { StoreData } from '../../world/world.ts'
import { customerOf, nameOf } from '../customerRecords.ts'

/**
 * Throws a 404 when the number is not found, so callers can use the result unchecked and should
 * ask for it before they change anything.
 */
export function documentOf(store: StoreData, kind: 'quotes' | 'deliveryNotes', number: unknown): OpenDocument {
  const document = accountsOf(store)[kind].find(number)
  if (!document) throw refuse(404, `There is no ${kind === 'quotes' ? 'quote' : 'delivery note'} ${number}`)
  return document
}

/** Goods leave the stock with the invoice and come back with a credit. */
export function invoiced(
  store: StoreData,
  document: Pick<OpenDocument, 'customer' | 'items'>,
  { user, reference, exportCountry }: { user: string; reference?: string; exportCountry?: string },
): string {
  const sale = accountsOf(store).invoice(document, { user, reference: reference ?? '', exportCountry })
  moveStock(store, sale.items)
  return sale.InvNum
}

/** Sold quantities leave the stock; those of a credit note are below 0 and come back. */
export function moveStock(store: StoreData, items: SaleLine[]): void {
  for (const { Plu, Qty } of items) {
    const item = store.stock.find(Plu)
    // One subtraction serves both ways: a Qty of 3 takes 3 out and -3 puts 3 back. Lines without a
    // stock item are passed over.
    if (item) changeQuantity(item, -Qty)
  }
}

export function sheet(
  store: StoreData,
  title: string,
  { customer, items, date }: Pick<Sale, 'customer' | 'items' | 'date'>,
  user: string,
  more: [string, string][] = [],
): Response {
  // A sale without a customer skips the lookup and prints as a cash sale.
  const name = customer ? nameOf(customerOf(store, customer)) : 'Cash sale'
  return printout(
    store.info,
    title,
    [['Customer', name], ['Date', date], ['By', user], ...more, ['VAT', vatOf(items)], ['Total', totalOf(items)]],
    ['Code', 'Item', 'Quantity', 'Price', 'Total'],
    items.map((line) => [line.Plu, line.Description, line.Qty, line.Unit, line.Line]),
  )
}
