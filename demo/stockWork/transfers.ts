/*
 * Moves goods between the stores of a group, from draft to receipt. Both sides work on the same
 * record, and small lookup functions settle which store may act on it: the sender finds what it
 * sent, the receiver what is on its way to it. Stock follows the state: it leaves the sender on
 * sending, returns on rejection and reaches the receiver on acceptance, together with a purchase
 * voucher. While a sender edits a sent transfer, a lock on the record holds off acceptance.
 */
import type { Demo } from '../demo.ts'
import { printout } from '../printout.ts'
import { refuse, type Body } from '../serviceRoutes.ts'
import { isWithin, now } from '../world/figures.ts'
import { purchasesOf, type Voucher } from '../purchasing/purchases.data.ts'
import type { StoreData } from '../world/world.ts'
import { chargedForOptions, moveStock, totalOf, transfersOf, type Transfer } from './transfers.data.ts'
import { storeGroupServices } from '../franchise/storeGroups.ts'
import { templateServices } from '../franchise/templates.ts'

/** Stock on its way between the stores of the group. */
export function transfersServices(demo: Demo): void {
  const { franchise, printing, world } = demo
  storeGroupServices(demo)
  templateServices(demo)

  franchise.post('franchise_stocksent/:db/inititateTransfer', ({ store, body }) => {
    if (!body.items?.length) throw refuse(400, 'A transfer needs at least one item')
    // Storing comes before the stock movement, because it refuses a transfer that was sent
    // already; its goods would otherwise leave the store twice.
    const transfer = kept(store, body, 'sent')
    moveStock(store, transfer.items, -1)
    return transfer.id
  })
  // A draft moves no stock.
  franchise.post('Franchise_PendingTransfer/:db/saveTransferOnline', ({ store, body }) => kept(store, body, 'saved').id)
  // Query values are text, so the store's number is turned into text before the two are compared.
  franchise.get('Franchise_PendingTransfer/:db/search', ({ store, query }) =>
    sentBy(store, 'saved')
      .filter(
        ({ to, description, date }) =>
          (!query.id || String(to) === query.id) && holds(description, query.Description) && isWithin(query, date),
      )
      .map(({ id, to, description, user, date, items }) => ({
        id,
        SaleNum: id,
        StoreName: to,
        Description: description,
        User: user,
        createDate: date,
        total: totalOf(items),
      })),
  )
  franchise.get('pending/getBySenderDB/:db', ({ store }) =>
    sentBy(store, 'sent').map(({ id, to, date, items, user }) => ({
      id,
      DocumentNumber: id,
      storeID: to,
      DateTime: date,
      Total: totalOf(items),
      User: user,
    })),
  )
  // The status column carries the receiver's reason, which is empty for transfers that weren't
  // rejected.
  franchise.post('franchise_stocksent/:db/search', ({ store, body }) =>
    sentBy(store, body.Rejected ? 'rejected' : 'sent')
      .filter(({ id, to }) => holds(id, body.Sale) && (!body.ToStore || String(to) === String(body.ToStore)))
      .map(({ id, to, date, items, user, reason }) => ({
        id,
        Sale: id,
        ToStore: to,
        DateTime: serverDateTime(date),
        Total: totalOf(items),
        User: user,
        Status: reason,
      })),
  )
  franchise.get(
    'franchise_transfer/:db/getItemsByDocumentNumberFromSender',
    ({ store, query }) => transferOf(store, query.documentNumber).items,
  )

  franchise.post('franchise_stocksent/:db/setEditing/:id/:isEditing', ({ store, params }) => {
    const transfer = transferOf(store, params.id)
    // The path gives text, so anything but "true" releases the lock. Releasing skips both checks
    // below and works in any state.
    const takes = params.isEditing === 'true'
    if (takes && transfer.state !== 'sent')
      throw refuse(409, `Transfer ${transfer.id} was received or refused meanwhile`)
    // A second request for the lock is refused until the first one is released.
    if (takes && transfer.isLocked) throw refuse(409, `Somebody else is changing transfer ${transfer.id}`)
    transfer.isLocked = takes
    return { success: true }
  })
  franchise.put('franchise_stocksent/:db/updateSentTransfer/:id', ({ store, params, body }) => {
    const transfer = transferOf(store, params.id)
    // Saving needs the lock taken beforehand through setEditing. It stays on after the save until
    // it is released there.
    if (transfer.state !== 'sent' || !transfer.isLocked)
      throw refuse(409, `Transfer ${transfer.id} can't be changed any more`)
    // The old lines go back and the new ones go out, so the stock changes by the difference: from
    // 5 to 8 units is +5, then -8. This must come before the lines are replaced, as the old
    // quantities are known from them alone.
    moveStock(store, transfer.items, 1)
    moveStock(store, body.items, -1)
    transfer.items = body.items
    return { success: true }
  })
  // Just a check before editing. The record changes when the transfer is saved or sent again under
  // its number.
  franchise.get('franchise/editReject/:db/:id/:user', ({ store, params }) => {
    if (transferOf(store, params.id).state !== 'rejected') throw refuse(409, `Transfer ${params.id} isn't rejected`)
    return { success: true }
  })
  franchise.delete('franchise_stocksent/:db/deleteTransferByDocumentNumber', ({ store, query }) => {
    const { id, state } = transferOf(store, query.documentNumber)
    // What may be deleted, a draft or a rejected transfer, has no goods on the way, so no stock
    // needs to move here.
    if (state === 'sent' || state === 'accepted') throw refuse(409, `Transfer ${id} is on its way or received already`)
    transfersOf(world).remove(id)
    return { success: true }
  })

  // The receiver's side of the list: a transfer shows up here while it is sent, and leaves when it
  // is accepted or rejected. Filtering makes a new array, so the sort doesn't reorder the shared
  // table.
  franchise.post('franchise_stockpending/:db/search', ({ store, body }) =>
    transfersOf(world)
      .rows.filter(
        ({ id, from, to, state }) =>
          to === store.info.CustomerID &&
          state === 'sent' &&
          holds(id, body.DocumentNumber) &&
          (!body.from || String(from) === String(body.from)),
      )
      .sort(newestFirst)
      .map(({ id, from, date, items, user }) => ({
        DocumentNumber: id,
        DateTime: serverDateTime(date),
        Total: totalOf(items),
        User: user,
        from,
      })),
  )
  franchise.get('franchise_transfer/:db/transferLine/:documentNumber', ({ store, params }) =>
    incoming(store, params.documentNumber).items.map(({ Plu, Description, Description2, sendPrice, sendQty }) => ({
      Plu,
      Description,
      Description2,
      Selling: sendPrice,
      Qty: sendQty,
    })),
  )
  franchise.post('franchise_stocksent/:db/acceptTransferByDocumentNumber', ({ store, body }) => {
    const transfer = incoming(store, body.documentNumber)
    // Accepting during an edit would book lines that the sender is about to replace.
    if (transfer.isLocked) throw refuse(409, 'The sender is changing this transfer. Please try again in a moment.')
    transfer.state = 'accepted'
    const sender = storeOf(transfer.from)
    // An item new to the receiver is copied from the sender with a quantity of 0, so that the
    // movement below brings it to what was sent. Without the copy the movement would pass the code
    // over, and the voucher would find no selling price for it.
    for (const { Plu } of transfer.items)
      if (!store.stock.find(Plu)) store.stock.add({ ...sender.stock.find(Plu)!, QTY: 0 })
    moveStock(store, transfer.items, 1)
    // Comes last, because the voucher reads the receiver's own items. The caller gets its number.
    return receivedVoucher(store, sender, transfer, body).GrvNum
  })
  franchise.post('franchise_stockpending/:db/rejectTransferByDocumentNumber', ({ store, body }) => {
    const transfer = incoming(store, body.documentNumber)
    // Once the state has changed, a second rejection is refused by the lookup, so the goods go
    // back to the sender just once.
    Object.assign(transfer, { state: 'rejected', reason: body.reason })
    moveStock(storeOf(transfer.from), transfer.items, 1)
    return { success: true }
  })
  printing.get('franchise_transfer/:db/viewRecord/:id', ({ store, params }) => {
    // The transfer is looked up by its number alone, and the store in the path is printed as the
    // one it goes to.
    const { from, user, date, items } = transfersOf(world).find(params.id) ?? notFound(params.id)
    return printout(
      store.info,
      `Stock transfer ${params.id}`,
      [
        ['From', storeOf(from).info.StoreName],
        ['To', store.info.StoreName],
        ['Sent by', user],
        ['Date', date],
        ['Total', totalOf(items)],
      ],
      ['Code', 'Item', 'Quantity', 'Price'],
      items.map((line) => [line.Plu, line.Description, line.sendQty, line.sendPrice]),
    )
  })

  // Offers just what both stores have, leaving out items the sender archived. Without a limit the
  // slice keeps the full list.
  franchise.post('franchise/search_stock/match/:from/:to', ({ params, body }) => {
    const receiver = storeOf(params.to)
    return storeOf(params.from)
      .stock.search(body.Description ?? '', ['Description'])
      .filter(({ PLU, archived }) => !archived && PLU.includes(body.Plu ?? '') && receiver.stock.find(PLU))
      .slice(0, body.limit)
      .map((item) => ({
        Plu: item.PLU,
        Description: item.Description,
        Description2: item.Description2,
        fromQty: item.QTY,
        fromPrice: item.SellingIncl,
        currency: item.currency,
        cost: item.InclCost,
      }))
  })
  franchise.get('franchise/search_stock/matchOne/:from/:to', ({ params, query }) => {
    const item = storeOf(params.from).stock.find(query.Plu)
    const other = storeOf(params.to).stock.find(query.Plu)
    // No match is an ordinary answer here, not an error.
    if (!item || !other) return undefined
    const { PLU, Description, Description2, SellingIncl, currency, InclCost, QTY } = item
    // Prices and quantity are those of the sending store; othersQty is what the receiver has.
    return { PLU, Description, Description2, SellingIncl, currency, InclCost, QTY, othersQty: other.QTY }
  })

  /** A saved or rejected transfer goes on under its number. */
  function kept(
    store: StoreData,
    { storeID, saleNum, items, description = '', user, pc }: Body,
    state: 'saved' | 'sent',
  ): Transfer {
    // An unknown receiver is refused here, before any record is added or changed.
    const fields = {
      to: storeOf(storeID).info.CustomerID,
      items,
      description,
      user,
      pc,
      state,
      reason: '',
      date: now(),
    }
    // Without a number a new record is made. The sender is set at this point alone, so saving
    // again can't change whose transfer it is.
    if (!saleNum) return transfersOf(world).add({ ...fields, from: store.info.CustomerID, isLocked: false })
    const transfer = transferOf(store, saleNum)
    // Goods that are on their way or received were already taken from stock, so their record can't
    // start over.
    if (transfer.state === 'sent' || transfer.state === 'accepted')
      throw refuse(409, `Transfer ${transfer.id} was sent already`)
    // The number stays, while the state, the date and the lines are renewed and an earlier reason
    // for rejection is cleared.
    return Object.assign(transfer, fields)
  }

  function transferOf(store: StoreData, id: unknown): Transfer {
    const transfer = transfersOf(world).find(id)
    // Another store's transfer is answered like one that doesn't exist, with a 404.
    return transfer?.from === store.info.CustomerID ? transfer : notFound(id)
  }

  // The receiver's counterpart of transferOf. It also demands the sent state, so a transfer can't
  // be accepted or rejected a second time.
  function incoming(store: StoreData, id: unknown): Transfer {
    const transfer = transfersOf(world).find(id)
    if (transfer?.to !== store.info.CustomerID) return notFound(id)
    if (transfer.state !== 'sent') throw refuse(409, `Transfer ${transfer.id} was ${transfer.state} already`)
    return transfer
  }

  // The filter returns a new array, so sorting it leaves the order of the shared table alone.
  function sentBy(store: StoreData, state: Transfer['state']): Transfer[] {
    return transfersOf(world)
      .rows.filter((transfer) => transfer.from === store.info.CustomerID && transfer.state === state)
      .sort(newestFirst)
  }

  // Takes numbers as well as text from a path or a body, and ends the request with a 404 where no
  // store matches.
  function storeOf(customer: unknown): StoreData {
    const store = world.branchOf(customer)
    if (!store) throw refuse(404, `There is no store ${customer}`)
    return store
  }
}

/** The goods come on a voucher, from the sending store as their supplier. */
function receivedVoucher(
  store: StoreData,
  { info }: StoreData,
  { id, items }: Transfer,
  { user, pc }: { user: string; pc: string },
): Voucher {
  const bought = purchasesOf(store)
  // The sender's CustomerID with a B in front is its supplier code, so 12 becomes B12.
  const supplier = `B${info.CustomerID}`
  // The supplier is added on the first transfer from that store and reused later. Fields that
  // aren't set here are copied from the first supplier in the table.
  if (!bought.suppliers.find(supplier))
    bought.suppliers.add({
      ...bought.suppliers.rows[0]!,
      Id: info.CustomerID,
      SuppCode: supplier,
      SupplierName: info.StoreName,
      TPin: info.tpin,
      smart_inv: false,
      Cell: info.cell,
      Adr1: info.address,
    })
  // The option charge of a line is spread over its units, so the voucher agrees with the
  // transfer's total: 4 at 20 with options worth 8 cost 22 each, and both ways come to 88. The
  // selling price is the receiver's own.
  return bought.voucher({
    supplier,
    InvNum: `Transfer ${id}`,
    user,
    pc,
    processed: true,
    otherExpenses: [],
    isSmartInvoice: false,
    items: items.map((line) => ({
      PLU: line.Plu,
      Description: line.Description,
      qty: line.sendQty,
      expire: null,
      InclCost: line.sendPrice + chargedForOptions(line) / line.sendQty,
      selling: 0,
      SellingIncl: store.stock.find(line.Plu)!.SellingIncl,
    })),
  })
}

/**
 * Dates are text with the year first, so comparing them as text puts them in order of time.
 */
const newestFirst = (one: Transfer, other: Transfer) => other.date.localeCompare(one.date)
/**
 * A missing or blank search text is part of any value, so an unused filter lets everything
 * through. Numbers match by their digits: 712 holds "71".
 */
const holds = (value: unknown, part: unknown) =>
  String(value)
    .toLowerCase()
    .includes(
      String(part ?? '')
        .trim()
        .toLowerCase(),
    )

/**
 * The return type never lets callers put this in place of a transfer, after ?? or in a return,
 * without a further check.
 */
function notFound(id: unknown): never {
  throw refuse(404, `There is no transfer ${id}`)
}

function serverDateTime(text: string) {
  // Splits at dashes, spaces and colons. The month stays as written, from 1 to 12, unlike the
  // months of a JavaScript Date, which start at 0.
  const [year, month, day, hour, minute, second] = text.split(/[- :]/).map(Number)
  return { date: { year, month, day }, time: { hour, minute, second } }
}
