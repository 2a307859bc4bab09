/*
 * Makes batches of fiscal invoices from two sources: sales on account fill the batches that are
 * there from the start, and rows of an uploaded sheet become the invoices of a new one. Both end
 * in the same invoice shape, so whatever sends, counts or prints them needn't know the source. The
 * possible answers of the fiscal service are kept here too, since the first batches already carry
 * some of them.
 */
import { toDateText } from '../../src/core/values/dates.ts'
import { accountsOf } from '../sales/customerAccounts.data.ts'
import { nameOf } from '../sales/customerRecords.ts'
import { cents, now } from '../world/figures.ts'
import type { World } from '../world/world.ts'

export interface Batch {
  id: number
  batch: string
  created: string
  invoices: BulkInvoice[]
}

/**
 * The named fields are the ones checked by type. Others, such as `cell`, `rate` or `postedDate`,
 * pass through the index signature as unknown.
 */
export interface BulkInvoice {
  invoiceId: number
  auditNumber: string
  storeName: string
  customerName: string
  tpin: string
  status: string
  lines: { plu: string; lineTotal: number; [field: string]: unknown }[]
  [field: string]: unknown
}

/** What the revenue authority takes for a customer without a number of their own. */
const walkInTpin = '1000000000'

/**
 * Each answer is merged into an invoice, so its `status` becomes the invoice's own. The sending
 * route also compares these objects by identity, so it must use them and not copies.
 */
export const answers = {
  accepted: { status: 'success', code: '000', message: 'Invoice was successfully sent' },
  wrongTpin: { status: 'edit', code: '884', message: 'Invalid customer TPIN was provided' },
  offline: { status: 'retry', code: '894', message: 'The fiscal device could not be reached' },
  unregistered: { status: 'failed', code: '899', message: 'The device of this branch is not registered' },
}

/** Batches belong to the whole group, so they lie in the first store's tables. Batch 1 hasn't been submitted yet. */
export const batchesOf = (world: World) =>
  world.storeOf(undefined).table<Batch>('bulkInvoiceBatches', () => {
    const store = world.storeOf(undefined)
    const { sales, customers } = accountsOf(store)
    // The lookup below takes for granted that a sale has a customer, so sales without one have to
    // go here.
    const onAccount = sales.rows.filter(({ customer, credits }) => customer && !credits)
    // Keys are positions within batch 2, so invoice 203 has the wrong TPIN, 206 met an offline
    // device and 210 an unregistered one. The short `tpin` replaces the customer's because the
    // mishap is spread after it.
    const mishaps: Record<number, object> = {
      3: { ...answers.wrongTpin, tpin: '10044556' },
      6: answers.offline,
      10: answers.unregistered,
    }
    const created = `${toDateText(new Date())} 00:05:00`
    return [1, 2, 3].map((id) => {
      // Each batch takes the next twelve sales: batch 2 gets positions 12 to 23 and numbers them
      // 200 to 211. With too few sales, later batches run short or empty. Batch 1 is pending and
      // batch 3 wholly accepted.
      const invoices = onAccount.slice((id - 1) * 12, id * 12).map((sale, index): BulkInvoice => {
        const customer = customers.find(sale.customer)!
        return {
          invoiceId: id * 100 + index,
          auditNumber: sale.InvNum,
          storeName: store.info.town,
          customerName: nameOf(customer),
          tpin: customer.vat || walkInTpin,
          cell: customer.CellNumber,
          currency: 'ZMW',
          rate: 1,
          refund: false,
          refundNumber: null,
          created,
          postedDate: sale.date.slice(0, 10),
          user: sale.user,
          ...(id === 1 ? { status: 'pending' } : { ...answers.accepted, ...(id === 2 && mishaps[index]) }),
          lines: sale.items.map((line) => ({
            department: 'Groceries',
            plu: line.Plu,
            description: line.Description,
            qty: line.Qty,
            unitPrice: line.Unit,
            discountPercent: 0,
            lineTotal: line.Line,
          })),
        }
      })
      return { id, batch: `BATCH-${id}`, created, invoices }
    })
  })

/** Rows with one invoice number make one invoice. A customer whom the shop doesn't know has no TPIN. */
export function invoicesOfRows(
  world: World,
  batch: number,
  rows: Record<string, unknown>[],
  user: string,
): BulkInvoice[] {
  const store = world.storeOf(undefined)
  // A map keeps the order of insertion, so invoices come out in the order of their first rows,
  // even when the rows of one are scattered.
  const invoices = new Map<string, BulkInvoice>()
  for (const row of rows) {
    // Finds a column by the start of its heading, ignoring case and outer spaces, so "Invoice
    // Number " answers to 'invoice number'. The argument must be in lower case, and the first
    // matching column wins.
    const cell = (start: string) =>
      Object.entries(row).find(([name]) => name.trim().toLowerCase().startsWith(start))?.[1]
    const text = (start: string) => String(cell(start) ?? '')
    // Drops thousands separators, so "1,250.50" becomes 1250.5. A missing cell counts as 0, and
    // text that is no number as NaN.
    const figure = (start: string) => Number(text(start).replaceAll(',', ''))
    // The day is taken raw because a sheet may hold a real Date, which is formatted differently
    // from text below.
    const [auditNumber, customerName, day] = [text('invoice number'), text('customer name'), cell('trn date')]
    // The sheet names customers without an id, so the full name has to match exactly, case
    // included.
    const customer = accountsOf(store).customers.rows.find((known) => nameOf(known) === customerName)
    // Runs only for the first row of an invoice number, so later rows add lines but can't change
    // the head. Numbers follow the map's size before the insertion: batch 4 gets 4000, 4001 and so
    // on.
    const invoice = invoices.get(auditNumber) ?? {
      invoiceId: batch * 1000 + invoices.size,
      auditNumber,
      storeName: text('godown'),
      customerName,
      tpin: customer ? customer.vat || walkInTpin : '',
      cell: customer?.CellNumber ?? '',
      currency: text('transaction currency'),
      rate: figure('fx rate'),
      refund: false,
      created: now(),
      postedDate: day instanceof Date ? day.toISOString().slice(0, 10) : text('trn date'),
      user: user.split('@')[0],
      status: 'pending',
      lines: [],
    }
    invoice.lines.push({
      department: 'Groceries',
      plu: text('plu'),
      description: store.stock.find(text('plu'))?.Description ?? 'Unknown item',
      discountPercent: 0,
      qty: figure('quantity'),
      unitPrice: figure('price per unit'),
      lineTotal: cents(figure('total amount')),
    })
    invoices.set(auditNumber, invoice)
  }
  return [...invoices.values()]
}
