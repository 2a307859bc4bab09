/*
 * Registers the routes that search, read, print, send and credit invoices. Credit notes are rows
 * of the same sales table, told apart by their credits field, so saleOf finds both kinds.
 * withLines, printData and sheet shape one sale for different readers. The two refund routes end
 * in credit, which writes the credit note and then moves its goods back into stock; the mobile
 * route first turns the sent items into quantities per line.
 */
import type { Demo } from '../../demo.ts'
import { refuse, type Body } from '../../serviceRoutes.ts'
import { accountsOf, totalOf, vatOf, type Sale, type SaleLine } from '../customerAccounts.data.ts'
import { cents, isWithin } from '../../world/figures.ts'
import type { StoreData } from '../../world/world.ts'
import { customerOf, nameOf } from '../customerRecords.ts'
import { moveStock, sheet } from './salesDocuments.ts'

/** Invoices, and the credits that take them back. */
export function invoiceServices({ backOffice, franchise, onlineSales, printing }: Demo): void {
  backOffice.post('other/:db/searchSales', ({ store, body }) => searchSales(store, body))
  backOffice.get('other/:db/sendSmartInvoice', ({ store, query }) => {
    const sale = saleOf(store, query.invoice)
    // A sale that carries a refusal answers with that text and stays unsent. Otherwise it is
    // marked as sent, and its number joins the store's tpin and InvNum with a dash.
    if (sale.fiscalRefusal) return Response.json({ response: sale.fiscalRefusal }, { status: 400 })
    Object.assign(sale, { sentToSmartInvoice: 1, smartInvoiceNumber: `${store.info.tpin}-${sale.InvNum}` })
    return { success: true, response: { Code: '000', Message: 'It is succeeded' } }
  })
  franchise.get('completedsale/:db/getInvNum', ({ store, query }) => withLines(store, saleOf(store, query.invoice)))
  onlineSales.get('invoice/:db/getInvNum', ({ store, query }) => withLines(store, saleOf(store, query.invoice)))
  franchise.get('invnumandi/:invoice/db/:db', ({ store, params }) => printData(store, saleOf(store, params.invoice)))
  for (const [system, flag] of [
    ['sap', 'isSapInvoice'],
    ['sage', 'isSapInvoice'],
    ['sage300', 'isSage300Invoice'],
  ] as const) {
    onlineSales.post(`invoice/:db/${system}/retry/:invoice`, ({ store, params }) => {
      saleOf(store, params.invoice)[flag] = 1
      return { success: true }
    })
  }

  onlineSales.post('invoice/:db/creditEntireAccountInvoice', ({ store, body }) =>
    credit(store, body.invoiceNumber, body),
  )
  // A refund may be sent again under the same localId. The second request gets the stored reply of
  // the first, so neither the credit note nor the stock movement happens twice.
  onlineSales.post('invoice/:db/mobile', ({ store, body }) => {
    if (!body.refund) throw refuse(400, 'Only refunds are taken here')
    const [sentBefore] = store.table<SentRefund>('refunds').where({ localId: body.localId })
    if (sentBefore) return sentBefore.reply
    const { items } = saleOf(store, body.invoice)
    // Holds the quantity to credit by line id. Entries for the same line add up: 1 and 2 sent
    // separately become 3.
    const quantities = new Map<number, number>()
    for (const { saleline, Plu, Qty } of body.items) {
      // The line id is tried first; failing that, the first line with the same Plu is taken. An
      // item that matches neither is left out of the quantities.
      const line = items.find(({ id }) => id === saleline) ?? items.find((one) => one.Plu === Plu)
      if (line) quantities.set(line.id, (quantities.get(line.id) ?? 0) + Number(Qty))
    }
    const reply = credit(store, body.invoice, body, quantities)
    // Stored after the credit has succeeded, so a refused refund can be tried again with the same
    // localId.
    store.table('refunds').add({ localId: body.localId, reply })
    return reply
  })
  onlineSales.post('invoice/:db/checkStockAvailability', ({ store, body }) => {
    const missing = body.items.flatMap(({ Plu, Description, Qty }: SaleLine) => {
      const item = store.stock.find(Plu)
      // A code with no stock item raises no message and so does not make the answer invalid.
      return item && item.QTY < Qty ? [`${Description}: ${item.QTY} in stock, ${Qty} needed`] : []
    })
    return { valid: missing.length === 0, errorMessage: missing.join('\n') }
  })
  printing.get('Quotes/:db/invoice/:invoice', ({ store, params, query }) => {
    const sale = saleOf(store, params.invoice)
    const title = `${sale.credits ? 'Credit note' : 'Tax invoice'} ${sale.InvNum}${query.reprint === 'true' ? ' (duplicate)' : ''}`
    return sheet(store, title, sale, sale.user, [
      ['Payment', sale.PaymentType],
      ['Fiscal invoice', sale.smartInvoiceNumber || 'none'],
      ...(sale.reference && !sale.credits ? [['Reference', sale.reference] as [string, string]] : []),
      ...(sale.exportCountry ? [['Exported to', sale.exportCountry] as [string, string]] : []),
      ['Currency', accountsOf(store).currencyOf(sale.customer).Name],
    ])
  })
}

interface SentRefund {
  localId: string
  reply: object
}

function saleOf(store: StoreData, number: unknown): Sale {
  const sale = accountsOf(store).sales.find(number)
  if (!sale) throw refuse(404, `There is no invoice ${number}`)
  return sale
}

/**
 * Criteria that were not sent let all sales through. SaleTotal must be a number and equal the
 * total exactly; sent as text, it is ignored. Without a usable limit, 100 rows are returned at
 * most, and the cut comes before the costlier work of building each row.
 */
function searchSales(
  store: StoreData,
  {
    InvNum,
    smartInvoiceNumber,
    SaleTotal,
    PaymentType,
    limit,
    isSmartInvoice,
    isSapInvoice,
    isSage300Invoice,
    ...period
  }: Body,
) {
  // The payments partner's sales are asked for up to and including a day.
  const days = PaymentType === 'Trellan' && period.to ? { ...period, to: `${period.to} 24:00` } : period
  const holds = (text: string, part: unknown) => !part || text.includes(String(part).trim())
  // Just true or false narrows the list: false asks for sales without the flag, and a missing
  // value takes both.
  const fits = (flag: number, wanted: unknown) => typeof wanted !== 'boolean' || Boolean(flag) === wanted
  return accountsOf(store)
    .sales.rows.filter(
      (sale) =>
        isWithin(days, sale.date) &&
        holds(sale.InvNum, InvNum) &&
        holds(sale.smartInvoiceNumber, smartInvoiceNumber) &&
        (!PaymentType || sale.PaymentType === PaymentType) &&
        (!Number.isFinite(SaleTotal) || totalOf(sale.items) === SaleTotal) &&
        fits(sale.sentToSmartInvoice, isSmartInvoice) &&
        fits(sale.isSapInvoice, isSapInvoice) &&
        fits(sale.isSage300Invoice, isSage300Invoice),
    )
    .slice(0, Number(limit) || 100)
    .map((sale) => {
      const { Symbol, Rate } = accountsOf(store).currencyOf(sale.customer)
      // A cash sale has no customer, so the lookup is skipped and the name stays empty.
      const FullName = sale.customer && nameOf(customerOf(store, sale.customer))
      return {
        InvNum: sale.InvNum,
        smartInvoiceNumber: sale.smartInvoiceNumber,
        Total: totalOf(sale.items),
        vatTotal: vatOf(sale.items),
        PaymentType: sale.PaymentType,
        FullName,
        Name: FullName,
        TotalQty: sale.items.reduce((sum, { Qty }) => sum + Qty, 0),
        date: sale.date,
        user: sale.user,
        PC: sale.PC,
        Symbol,
        curRate: Rate,
        CustomerID: sale.customer,
        sentToSmartInvoice: sale.sentToSmartInvoice,
        isSapInvoice: sale.isSapInvoice,
        isSage300Invoice: Boolean(sale.isSage300Invoice),
        creditNoteNumbers: sale.credits
          ? null
          : accountsOf(store)
              .creditNotesOf(sale)
              .map((note) => note.InvNum)
              .join(','),
      }
    })
}

function withLines(store: StoreData, sale: Sale) {
  const { Rate } = accountsOf(store).currencyOf(sale.customer)
  return {
    InvNum: sale.InvNum,
    CustomerName: sale.customer && nameOf(customerOf(store, sale.customer)),
    CustomerID: sale.customer,
    SaleDate: sale.date,
    date: sale.date,
    PaymentType: sale.PaymentType,
    total: totalOf(sale.items),
    // One reader works with prices before VAT (SaleTotal), the other with prices that hold it (Unit, Line).
    items: sale.items.map((line) => {
      // A Line of 116 with VAT of 16 gives a SaleTotal of 100, and with a Qty of 4 a unitPrice of
      // 25. The unit price is not rounded.
      const SaleTotal = cents(line.Line - line.VAT)
      return { instructions: [], ...line, saleline: line.id, SaleTotal, unitPrice: SaleTotal / line.Qty, curRate: Rate }
    }),
  }
}

/** Every line repeats the head of the invoice. */
function printData(store: StoreData, { InvNum, user, PaymentType, reference, customer, date, items }: Sale) {
  const { Name, Symbol } = accountsOf(store).currencyOf(customer)
  // Cutting at each character that is not a digit turns 14:07 into hour 14 and minute 7. Months
  // count from 1, and seconds are left unread.
  const [year, month, day, hour, minute] = date.split(/\D/).map(Number)
  const head = {
    InvNum,
    User: user,
    PaymentType,
    Reference: reference,
    Currency: { Symbol },
    date: { date: { year, month, day }, time: { hour, minute } },
  }
  // The head is spread before the line, so a line's field wins where both have the same name.
  // ExclUnit takes VAT out of the price just for lines that bear it: 116 / 1.16 = 100.
  return {
    complted: items.map(({ Discount, ...line }) => ({
      ...head,
      ...line,
      ExclUnit: line.VAT ? cents(line.Unit / 1.16) : line.Unit,
      discount: Discount,
    })),
    otherPrint: reference,
    Currency: { Name },
  }
}

/**
 * Without quantities the accounts decide what to credit, as for an entire invoice; with them, the
 * amounts per line id are passed on. An empty reference gives way to refundReason. No note coming
 * back means nothing was left to credit, and the stock is then not touched.
 */
function credit(
  store: StoreData,
  invoice: unknown,
  { user, refundReason, reference }: { user: string; refundReason?: string; reference?: string },
  quantities?: Map<number, number>,
) {
  const sale = saleOf(store, invoice)
  if (sale.credits) throw refuse(400, `${sale.InvNum} is a credit note itself`)
  const note = accountsOf(store).credit(sale, { user, reference: reference || refundReason }, quantities)
  if (!note) throw refuse(400, `Invoice ${sale.InvNum} was credited already`)
  moveStock(store, note.items)
  return { response: { invoice: note.InvNum } }
}
