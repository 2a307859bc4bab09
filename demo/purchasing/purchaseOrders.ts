/*
 * Takes purchase orders through capture, approval, payment and removal, and reports the count at
 * the gate. Edits, approval and removal look the order up through `open`, which refuses one that
 * was received; reading and paying use `orderOf`. The handlers change the stored order itself, so
 * nothing has to be saved afterwards. `linesOf` turns what clients send into order lines, and
 * `orderRow` turns an order into what they show.
 */
import type { Demo } from '../demo.ts'
import { refuse, type Body } from '../serviceRoutes.ts'
import { cents, isWithin } from '../world/figures.ts'
import { purchasesOf, taxRate, totalOrdered, type Order } from './purchases.data.ts'
import type { StoreData } from '../world/world.ts'

/** Purchase orders from capture to payment, and what was counted of them at the gate. */
export function purchaseOrderServices({ backOffice }: Demo): void {
  // A search without a body lists the orders that haven't been received.
  backOffice.post('purchaseOrder/:db/search', ({ store, body }) => search(store, body ?? {}))
  // In spite of its path this books an invoice for something other than stock, which is owed at
  // once. A total that isn't a number becomes 0, and a missing date becomes today's in UTC.
  backOffice.post(
    'purchaseOrder/:db/createOrder',
    ({ store, body: { supplier, description = '', expenseType = '', created, user, total, hasVat } }) =>
      purchasesOf(store).otherInvoice({
        supplier,
        description,
        expenseType,
        created: created || new Date().toISOString().slice(0, 10),
        user,
        Total: Number(total) || 0,
        hasVat,
      }),
  )
  // A received order can still be paid, hence `orderOf`. A missing or zero amount pays all that is
  // left.
  backOffice.post('purchaseOrder/:db/makePurchaseOrderPayment', ({ store, body }) => {
    const { PaidFrom, User, InclAmount } = body
    purchasesOf(store).payOrder(orderOf(store, body.orderNum), { PaidFrom, User }, Number(InclAmount))
    return { success: true }
  })
  backOffice.post('purchaseOrder/:db/update/:num', ({ store, params, body }) => {
    // Comes first, so a refused order keeps its lines.
    const order = open(store, params.num)
    // The lines are replaced as a whole. An empty reference or date keeps the former one.
    Object.assign(order, {
      items: linesOf(store, order.supplier, body.items),
      description: body.invoiceNumber || order.description,
      delivery: body.deliveryDate || order.delivery,
    })
    return { success: true }
  })
  // Answers with the bare number. The order starts out unapproved.
  backOffice.post(
    'purchaseOrder/:db',
    ({ store, body: { supplier, items, invoiceNumber, deliveryDate, user } }) =>
      purchasesOf(store).order({
        supplier,
        items: linesOf(store, supplier, items),
        description: invoiceNumber,
        delivery: deliveryDate,
        user,
      }).orderNum,
  )

  // Writes both fields as they come, where the update above keeps the former value for an empty
  // one.
  backOffice.put('purchaseOrder/:db/updatePurchaseOrder', ({ store, body }) => {
    Object.assign(open(store, body.orderNumber), { delivery: body.expectedDeliveryDate, description: body.Reference })
    return { success: true }
  })
  // `payOrder` refuses an order until this is set.
  backOffice.put('purchaseOrder/:db/approve/:num', ({ store, params }) => {
    open(store, params.num).approved = true
    return { success: true }
  })
  backOffice.put('purchaseOrder/:db/link-to-invoice/:reference/:invoice', () => ({ success: true }))
  // A received order can't be removed, as the voucher of its delivery may name it.
  backOffice.delete('purchaseOrder/:db/deletePurchaseOrder/:num', ({ store, params }) => {
    purchasesOf(store).orders.remove(open(store, params.num).orderNum)
    return { success: true }
  })
  // Stock figures are those of this moment, not of the order. An item that is no longer found
  // shows 0 in stock.
  backOffice.get('purchaseOrder/:db/getItems/:num', ({ store, params }) =>
    orderOf(store, params.num).items.map((line) => {
      const item = store.stock.find(line.plu)
      return { ...line, description2: item?.Description2 ?? '', currentQTY: item?.QTY ?? 0 }
    }),
  )
  // `orderRow` leaves the lines out, so they are added here, numbered from 1 by their position.
  backOffice.get('purchaseOrder/:db/getOrder/:num', ({ store, params }) => {
    const order = orderOf(store, params.num)
    return { ...orderRow(store, order), purchaseList: order.items.map((line, index) => ({ id: index + 1, ...line })) }
  })

  // Ndola has a guard who counts deliveries; the other stores receive without one.
  backOffice.get('gateentry/:db/checkGateEntrySetting', ({ store }) => store.info.StoreDB === 'mulonga_ndola')
  backOffice.get('gateentry/:db/getLines/:id', ({ store, params }) => gateLines(store, params.id))
}

/** Lists can span the stores of a group, so each row says where it belongs. */
export const where = ({ info }: StoreData) => ({ storeName: info.StoreName, storeDB: info.StoreDB })

/**
 * Numbers arrive as text from a path or as whatever the body holds. Callers can count on an order,
 * since a missing one ends the request with 404.
 */
export function orderOf(store: StoreData, number: unknown): Order {
  const order = purchasesOf(store).orders.find(number)
  if (!order) throw refuse(404, `There is no purchase order ${number}`)
  return order
}

/**
 * The one gate before a change: a `processedDate` means that the goods are in, and the order then
 * has to match its voucher.
 */
function open(store: StoreData, number: unknown): Order {
  const order = orderOf(store, number)
  if (order.processedDate) throw refuse(400, `Order ${order.orderNum} was received already`)
  return order
}

/**
 * The code moves to `supplierCode` because clients expect the name under `supplier`. `paid` is
 * held back from the answer.
 */
export function orderRow(
  store: StoreData,
  { items, processedDate, supplier: supplierCode, paid: _paid, ...order }: Order,
) {
  // An order whose supplier is unknown is refused here with 404, and so is a search that contains
  // it.
  const bought = purchasesOf(store)
  const supplier = bought.supplier(supplierCode)
  return {
    ...order,
    supplier: supplier.SupplierName,
    supplierCode,
    Total: totalOrdered(items),
    Symbol: bought.currencyOf(supplier).Symbol,
    processed: processedDate !== null,
    processedDate,
    ...where(store),
  }
}

/**
 * Filters that are absent let everything pass, except `processed`: without it only orders not yet
 * received are found.
 */
function search(
  store: StoreData,
  { from, to, user, supplier, dateColumn = 'created', limit, processed, approved }: Body,
) {
  // `dateColumn` picks the date that the period is held against, and a date that is null is
  // compared as empty text. A limit of 0 or none means all. Rows are built after the cut, so no
  // work goes into those that aren't shown.
  return purchasesOf(store)
    .orders.rows.filter(
      (order) =>
        (!user || order.user === user) &&
        (!supplier || order.supplier === supplier) &&
        Boolean(order.processedDate) === Boolean(processed) &&
        (!approved || order.approved),
    )
    .filter((order) => isWithin({ from, to }, order[dateColumn as 'created'] ?? ''))
    .slice(0, Number(limit) || undefined)
    .map((order) => orderRow(store, order))
}

/** New orders name the cost with VAT `InclCost`, edited ones `cost` too. Only edited ones name a selling price. */
function linesOf(store: StoreData, supplier: string, items: Body[]) {
  // The supplier has to exist, because the shop's price is converted with its currency.
  const bought = purchasesOf(store)
  const { Rate } = bought.currencyOf(bought.supplier(supplier))
  // An edited line's `cost` wins over `InclCost`. Without a selling price the shop's own is used:
  // 52 at a rate of 26 gives 2. A quantity that isn't a number becomes 0.
  return items.map(({ PLU, Description, qty, cost, InclCost, selling }) => ({
    plu: PLU,
    description: Description,
    qty: Number(qty) || 0,
    cost: Number(cost ?? InclCost) || 0,
    selling: Number(selling) || cents((store.stock.find(PLU)?.SellingIncl ?? 0) / Rate),
  }))
}

/** The last line came short. */
function gateLines(store: StoreData, id: unknown) {
  // Orders without a gate record hold 0, so asking for 0 would find one of them; the check on the
  // number rules that out.
  const order = purchasesOf(store).orders.where({ gateEntry: Number(id) })[0]
  if (!order || !Number(id)) throw refuse(404, `There is no gate entry ${id}`)
  return order.items.map(({ plu, description, qty, cost, selling }, index, all) => {
    const item = store.stock.find(plu)
    const TaxLabels = item?.TaxLabels ?? 'A'
    // Entry 300 gives the line ids 30000, 30001 and so on, distinct up to a hundred lines. An
    // expected 10 arrives as 8, and an expected 2 as 1, never as nothing. The cost is stripped of
    // its VAT: 116 at a tax rate of 0.16 gives 100.
    return {
      gateEntryLineID: Number(id) * 100 + index,
      Plu: plu,
      Description: description,
      Description2: item?.Description2 ?? '',
      ExpectedQuantity: qty,
      ReceivedQuantity: index === all.length - 1 ? Math.max(1, qty - 2) : qty,
      cost: cents(cost / (1 + taxRate(TaxLabels))),
      TaxLabels,
      SellingIncl: selling,
      ExpiryDate: null,
    }
  })
}
