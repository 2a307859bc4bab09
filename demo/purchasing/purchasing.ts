/*
 * Registers the routes through which a demo store receives goods, sends them back, prints vouchers
 * and orders, and pays suppliers. A delivery passes through voucherFields and voucherLine, which
 * turn the request into typed values, then through receive, which stores the voucher and moves
 * stock line by line. A voucher can also be parked unprocessed and finalised later. Handlers reach
 * vouchers, payments and currencies through purchasesOf(store) and keep no state of their own.
 */
import type { Demo } from '../demo.ts'
import { pdf, printout } from '../printout.ts'
import { refuse, type Body } from '../serviceRoutes.ts'
import { changeQuantity } from '../catalogue/catalogue.data.ts'
import { cents, now } from '../world/figures.ts'
import { purchasesOf, taxRate, totalOf, totalOrdered, type Voucher, type VoucherLine } from './purchases.data.ts'
import type { StoreData } from '../world/world.ts'
import { attachmentServices } from './attachments.ts'
import { fiscalPurchaseServices, receiveFiscalInvoice } from './fiscalPurchases.ts'
import { orderOf, purchaseOrderServices } from './purchaseOrders.ts'
import { supplierServices } from './suppliers.ts'

/** Goods received, and around them suppliers, purchase orders and their documents. */
export function purchasingServices(demo: Demo): void {
  const { backOffice, franchise, onlinePrinting, printing } = demo
  supplierServices(demo)
  purchaseOrderServices(demo)
  fiscalPurchaseServices(demo)
  attachmentServices(demo)

  franchise.post('GRV/:db/CreateGRV', ({ store, query, body }) => receive(store, body, query.grvNumber))
  // Parks a voucher without touching stock or the purchase order. With a grvNumber the saved
  // voucher goes to finalise, still with processed false; without one a new voucher is made, and
  // isRefund can link it to the voucher whose goods go back.
  franchise.post('currentgrv/:db/create', ({ store, query, body }) => {
    const bought = purchasesOf(store)
    const returns = body.isRefund && !query.grvNumber && voucherOf(store, body.oldGrvNumber).GrvNum
    const fields = { ...voucherFields(store, body), processed: false, ...(returns && { returns }) }
    return (query.grvNumber ? bought.finalise(voucherOf(store, query.grvNumber), fields) : bought.voucher(fields))
      .GrvNum
  })
  // Gives at most five lines, in the order the vouchers come, as nothing sorts them here. Parked
  // vouchers and returns don't count, and an item that stands twice on a voucher yields two rows.
  franchise.get('GRV/:db/last-costs', ({ store, query }) =>
    purchasesOf(store)
      .vouchers.where({ supplier: query.supplier })
      .flatMap(({ GrvNum, date, processed, returns, items }) =>
        items
          .filter(({ PLU }) => processed && !returns && PLU === query.plu)
          .map(({ qty, InclCost }) => ({
            GRVNUM: GrvNum,
            LineTotal: cents(qty * InclCost),
            Qty: qty,
            CurrentDate: date,
          })),
      )
      .slice(0, 5),
  )
  // Without a supplier it is another store that wants to know what it could send, at its own cost and price.
  franchise.get('GRV/:db/below-min-by-supplier', ({ store, query }) => {
    const sender = demo.world.storeOf(query.senderDB)
    // An item is listed when it is below its minimum and the sender stocks it too, so the second
    // find in map is sure to succeed.
    return (query.supplier ? purchasesOf(store).listed(query.supplier) : store.stock.rows)
      .filter(({ PLU, QTY, StockSetting }) => QTY < Number(StockSetting.minLevel) && sender.stock.find(PLU))
      .map((item) => {
        const { InclCost, SellingIncl, currency } = sender.stock.find(item.PLU)!
        // Fills up to the maximum in whole units: a maximum of 20 with 3.5 left gives 16.5, so 17.
        const ideaQty = Math.ceil(Number(item.StockSetting.maxLevel) - item.QTY)
        return { ...item, InclCost, SellingIncl, currency, ideaQty }
      })
  })
  franchise.get('GRV/:db/:num', ({ store, params }) => {
    // returns fills in when the voucher has no oldGrvNumber of its own, and is itself left out of
    // the reply.
    const { InvNum: invoiceNumber, returns, oldGrvNumber = returns, ...voucher } = voucherOf(store, params.num)
    return { ...voucher, invoiceNumber, oldGrvNumber }
  })

  printing.get('creditor/:db/printGrv', ({ store, query }) => {
    const { GrvNum, supplier, InvNum, date, user, items, otherExpenses } = voucherOf(store, query.id)
    const facts: [string, string | number][] = [
      ['Supplier', purchasesOf(store).supplier(supplier).SupplierName],
      ['Invoice', InvNum],
      ['Received', date],
      ['Received by', user],
      ['Total', owed(store, supplier, totalOf(items))],
    ]
    // The total above is reckoned from the items alone; other expenses follow as rows with just a
    // text and a price. A missing category or description is dropped before joining, so no stray
    // comma is printed.
    return printout(store.info, `Goods received voucher ${GrvNum}`, facts, columns, [
      ...items.map(({ PLU, Description, qty, InclCost }) => [PLU, Description, qty, InclCost, cents(qty * InclCost)]),
      ...otherExpenses.map(({ expensesCategory, description, price }) => [
        '',
        ['Other expense', expensesCategory, description].filter(Boolean).join(', '),
        '',
        '',
        price,
      ]),
    ])
  })
  onlinePrinting.post('printing/:db/printGRV/:num', async ({ store, params, body }) => {
    const { GrvNum, InvNum, items } = voucherOf(store, params.num)
    const lines = [
      store.info.StoreName,
      `GRV ${GrvNum}`,
      `Invoice ${InvNum}`,
      ...items.map(({ Description, qty }) => `${qty} x ${Description}`),
    ]
    const data = body.posType === 'PDF' ? new Uint8Array(await pdf(lines).arrayBuffer()) : `${lines.join('\n')}\n`
    return { base64: Buffer.from(data).toString('base64') }
  })
  printing.get('creditor/:db/printPurchaseOrder', ({ store, query }) => {
    const { orderNum, supplier, description, created, delivery, user, items } = orderOf(store, query.id)
    const facts: [string, string | number][] = [
      ['Supplier', purchasesOf(store).supplier(supplier).SupplierName],
      ['Reference', description],
      ['Ordered', created],
      ['Delivery', delivery],
      ['Ordered by', user],
      ['Total', owed(store, supplier, totalOrdered(items))],
    ]
    return printout(
      store.info,
      `Purchase order ${orderNum}`,
      facts,
      columns,
      items.map(({ plu, description: name, qty, cost }) => [plu, name, qty, cost, cents(qty * cost)]),
    )
  })

  backOffice.post('Payments/:db/makeGRVPayment', ({ store, body }) => {
    const { grvNumber, PaidFrom, User = '', InclAmount } = body
    purchasesOf(store).payVoucher(voucherOf(store, grvNumber), { PaidFrom, User }, Number(InclAmount))
    return { success: true }
  })
  backOffice.post(
    'Payments/:db/SupplierPayment',
    ({ store, body: { SupID, InclAmount, invoiceNumber, PaidFrom, date, Reason, User } }) =>
      purchasesOf(store).pay({
        supplier: SupID,
        amount: Number(InclAmount),
        PaidFrom,
        Reason,
        InvoiceNumber: invoiceNumber,
        User,
        Date: date,
      }),
  )
  backOffice.post('Payments/:db/returnSupplierPayment', ({ store, body }) => {
    purchasesOf(store).returnPayment(body.id, body.user)
    return { success: true }
  })
}

const columns = ['Code', 'Description', 'Quantity', 'Cost', 'Total']

function owed(store: StoreData, supplier: string, total: number): string {
  const bought = purchasesOf(store)
  return `${bought.currencyOf(bought.supplier(supplier)).Symbol} ${total.toLocaleString('en')}`
}

function voucherOf(store: StoreData, number: unknown): Voucher {
  const voucher = purchasesOf(store).vouchers.find(number)
  if (!voucher) throw refuse(404, `There is no GRV ${number}`)
  return voucher
}

/**
 * The goods go into stock at their new cost, and the supplier is owed them. A saved voucher that is finalised is named in
 * the address; a voucher named in the body only is the one whose goods go back.
 */
function receive(store: StoreData, body: Body, saved: string | undefined): number {
  const bought = purchasesOf(store)
  const order = body.purchaseOrder ? orderOf(store, body.purchaseOrder) : null
  if (order && !order.approved) throw refuse(400, `Order ${order.orderNum} must be approved before it is received`)
  if (order?.processedDate) throw refuse(400, `Order ${order.orderNum} was received already`)

  // Finalising goes by the link stored on the saved voucher, whatever oldGrvNumber the request
  // brings. For a new voucher the number in the body decides, and it must belong to an existing
  // voucher.
  const returns = saved
    ? voucherOf(store, saved).returns
    : body.oldGrvNumber && voucherOf(store, body.oldGrvNumber).GrvNum
  const fields = { ...voucherFields(store, body), processed: true, returns }
  // voucherLine turns a missing or unreadable quantity into 0, which is refused here. Returns
  // carry positive quantities too, since the sign is applied below. The check comes before the
  // voucher is written, so a refusal leaves stock and order as they were.
  if (!fields.items.every(({ qty }) => qty > 0)) throw refuse(400, 'Every item needs a quantity')
  const voucher = saved ? bought.finalise(voucherOf(store, saved), { ...fields, date: now() }) : bought.voucher(fields)

  // The item is sure to be found because voucherLine refused unknown codes. A return of 4 changes
  // the quantity by -4 and leaves cost and prices alone; a delivery may update those as well.
  for (const line of voucher.items)
    if (returns) changeQuantity(store.stock.find(line.PLU)!, -line.qty)
    else putIntoStock(store, voucher, line)
  // From here on the check above refuses the order, so its goods can't come in twice.
  if (order) order.processedDate = voucher.date
  if (voucher.isSmartInvoice) receiveFiscalInvoice(store, voucher)
  return voucher.GrvNum
}

function voucherFields(
  store: StoreData,
  { supplier, purchaseOrder, invoiceNumber, user, pc, items, otherExpenses, isSmartInvoice, oldGrvNumber }: Body,
) {
  // Serves parked and received vouchers alike. An empty, zero or unreadable order or voucher
  // number becomes undefined rather than 0 or NaN.
  return {
    supplier,
    purchaseOrder: Number(purchaseOrder) || undefined,
    InvNum: invoiceNumber ?? '',
    user,
    pc,
    items: (items as Body[]).map((line) => voucherLine(store, line)),
    otherExpenses: otherExpenses ?? [],
    isSmartInvoice: Boolean(isSmartInvoice),
    oldGrvNumber: Number(oldGrvNumber) || undefined,
  }
}

function voucherLine(
  store: StoreData,
  { PLU, Description, qty, expire, InclCost, selling, price1, price2, price3, price4, price5 }: Body,
): VoucherLine {
  // SellingIncl keeps the item's price from before putIntoStock changes it, whereas selling is the
  // new one from the request, with 0 for no change.
  const item = store.stock.find(PLU)
  if (!item) throw refuse(400, `There is no item with the code ${PLU}`)
  return {
    PLU,
    Description,
    qty: Number(qty) || 0,
    expire: expire ?? null,
    InclCost: Number(InclCost) || 0,
    selling: Number(selling) || 0,
    SellingIncl: item.SellingIncl,
    prices: [price1, price2, price3, price4, price5],
  }
}

function putIntoStock(
  store: StoreData,
  { supplier }: Voucher,
  { PLU, qty, InclCost, selling, prices = [] }: VoucherLine,
): void {
  const bought = purchasesOf(store)
  const { Rate } = bought.currencyOf(bought.supplier(supplier))
  const item = store.stock.find(PLU)!
  changeQuantity(item, qty)
  // The line is in the supplier's currency, the item in the store's and with the tax divided out:
  // 11.6 at a Rate of 2 and a tax rate of 0.16 gives 23.2 / 1.16 = 20. A cost of 0 keeps the old
  // one.
  if (InclCost) item.InclCost = Number(((InclCost * Rate) / (1 + taxRate(item.TaxLabels))).toFixed(5))
  if (selling) item.SellingIncl = cents(selling * Rate)
  // The first entry belongs to Price1, hence the 1 added to the index. Empty or zero entries leave
  // the item's price as it was.
  prices.forEach((price, index) => {
    if (price) item[`Price${index + 1}`] = price
  })
}
