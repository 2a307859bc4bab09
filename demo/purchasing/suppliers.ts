/*
 * Registers the routes for supplier records, their documents and their accounts, as JSON,
 * spreadsheets and printouts. Most handlers narrow a store's rows by supplier code and period
 * through ofSupplier and then shape them for the reply. Balances are asked of purchasesOf(store)
 * each time instead of being kept on the supplier. Because documents hold the supplier's code,
 * that code changes through changeCode alone, which rewrites them as well. Quantities sold are
 * estimated from a rate of sale, while quantities bought come from the vouchers.
 */
import { subDays } from 'date-fns'
import { toDateText, toDateTimeText } from '../../src/core/values/dates.ts'
import type { Demo } from '../demo.ts'
import { printout, spreadsheet } from '../printout.ts'
import { refuse, type Call, type Body } from '../serviceRoutes.ts'
import { currenciesOf } from '../finance/currencies.data.ts'
import { cents, compared, daysOf, isWithin, newestFirst, now, type Period } from '../world/figures.ts'
import { isOnConsignment, priceFrom, purchasesOf, totalOf, type Voucher } from './purchases.data.ts'
import { consignmentSupplier, type Supplier } from './suppliers.data.ts'
import type { StoreData } from '../world/world.ts'
import { orderRow, where } from './purchaseOrders.ts'
import { rateOfSale } from '../catalogue/stock.ts'

/** Suppliers: their records, what passed between them and the store, and their accounts. */
export function supplierServices({ backOffice, franchise, franchiseLegacy, printing, world }: Demo): void {
  /** Cairo Road keeps two suppliers' accounts for Kabwata too, so their lists hold that store's rows as well. */
  const storesOn = (store: StoreData, supplier: unknown) =>
    store.info.id === 1 && ['S007', 'S014'].includes(String(supplier))
      ? [store, world.storeOf('mulonga_kabwata')]
      : [store]

  backOffice.post('creditor/:db/search', ({ store, body }) => search(store, body ?? {}))
  backOffice.post('creditor/:db/getSupplierBalances', ({ store, body }) =>
    body.IDs.map((id: string) => ({ id, balance: purchasesOf(store).balance(id) })),
  )
  backOffice.get('creditor/:db/getSupplierBalance', ({ store, query }) => purchasesOf(store).balance(query.id ?? ''))
  backOffice.get('creditor/:db/getTotalOwing', ({ store }) => {
    const bought = purchasesOf(store)
    // Balances are in each supplier's own currency, so each is converted before it is added: 100
    // at Rate 1 and 10 at Rate 25 make 350.
    return cents(
      bought.suppliers.rows.reduce(
        (sum, supplier) => sum + bought.balance(supplier.SuppCode) * bought.currencyOf(supplier).Rate,
        0,
      ),
    )
  })
  backOffice.get('creditor/:db/getSupplierInfo', ({ store, query }) => receivingInfo(store, query.supplierID))
  backOffice.put('creditor/:db/updateID', ({ store, body }) => changeCode(store, body))

  // Parked returns are listed here and processed ones under grvreturns, so the two filters never
  // pick the same voucher. Spreading the call with another store makes vouchers read that store's
  // rows, and where(store) is added only when more than one store is listed.
  backOffice.post('creditor/:db/grvs', (call) =>
    storesOn(call.store, call.body.id).flatMap((store, _index, stores) =>
      vouchers({ ...call, store })
        .filter(({ returns, processed }) => !returns || !processed)
        .map((voucher) => ({ ...grvRow(store, voucher), ...(stores.length > 1 && where(store)) })),
    ),
  )
  backOffice.post('creditor/:db/grvreturns', (call) =>
    vouchers(call)
      .filter(({ returns, processed }) => returns && processed)
      .map((voucher) => grvRow(call.store, voucher)),
  )
  backOffice.post('creditor/:db/otherInvoices', ({ store, body }) =>
    ofSupplier(purchasesOf(store).otherInvoices.rows, body, 'created'),
  )
  backOffice.post('creditor/:db/payments', ({ store, body }) =>
    newestFirst(ofSupplier(purchasesOf(store).payments.rows, body, 'Date'), ({ Date }) => Date),
  )
  backOffice.get('purchaseOrder/:db/getBySupplier', ({ store, query }) =>
    storesOn(store, query.id).flatMap((owner) =>
      ofSupplier(purchasesOf(owner).orders.rows, query, 'created').map((order) => orderRow(owner, order)),
    ),
  )
  backOffice.post('creditor/:db/getProductsBought', (call) => productsBought(call))
  backOffice.post('creditor/:db/getProductsSold', ({ store, body }) => productsSold(store, body))
  backOffice.post('creditor/:db/getConsignmentStats', (call) => {
    if (!isOnConsignment(call.body.id)) return []
    // Rows follow what was received in the period, so an item that only sold is left out, and one
    // without a sold row counts 0.
    const sold = new Map(productsSold(call.store, call.body).map((row) => [row.PLU, row]))
    return productsBought(call).map(({ PLU, Description, qtyReceived, valueReceived }) => ({
      stockcode: PLU,
      description: Description,
      qtyReceived,
      valueReceived,
      qtySold: sold.get(PLU)?.qtySold ?? 0,
      valueSold: sold.get(PLU)?.soldValue ?? 0,
    }))
  })
  franchise.get('GRV/:db/getConsignmentInvoicesBySupplier', ({ store, query }) =>
    consignmentInvoices(store)
      .where({ supplierID: query.supplierID })
      .filter(({ date }) => isWithin(query, date)),
  )
  franchise.post('GRV/:db/recordConsignmentInvoice', ({ store, body }) =>
    consignmentInvoices(store).add({ ...body, date: now() }),
  )

  // The document itself isn't sent; a null one shows as orphan, unless the entry is of type
  // Balance.
  backOffice.get('creditor/:db/ledger-entries/:code', ({ store, params }) =>
    newestFirst(purchasesOf(store).ledger.where({ supplier: params.code }), ({ date }) => date).map(
      ({ document, supplier: _supplier, ...entry }) => ({
        ...entry,
        orphan: document === null && entry.type !== 'Balance',
      }),
    ),
  )
  backOffice.post('creditor/:db/ledger-entries/:code/void/:id', ({ store, params }) => {
    const { ledger } = purchasesOf(store)
    const entry = ledger.find(params.id)
    // An entry of another supplier gets the same answer as a missing one, so an id can't be voided
    // through the wrong account.
    if (!entry || entry.supplier !== params.code) throw refuse(404, `There is no ledger entry ${params.id}`)
    if (entry.document) throw refuse(400, 'Only entries without a record can be voided')
    ledger.remove(params.id)
    return { success: true }
  })

  printing.get('creditor/:db/exportSupplierList', ({ store, query }) =>
    spreadsheet(
      'suppliers',
      ['ID', 'Name', 'TPIN', 'Contact', 'Balance', 'Currency'],
      search(store, query).map(({ SuppCode, SupplierName, Tpin, Cell, Balance, Symbol }) => [
        SuppCode,
        SupplierName,
        Tpin,
        Cell,
        Balance,
        Symbol,
      ]),
    ),
  )
  franchiseLegacy.get('supplier/ExportStatement/:db', ({ store, query }) =>
    spreadsheet(`statement_${query.id}`, statementColumns, statement(store, query)),
  )
  franchiseLegacy.get('supplier/ExportConsignmentStats/:db', ({ store, query }) =>
    spreadsheet(
      `consignment_${query.id}`,
      ['Item', 'Description', 'Sold', 'Value'],
      productsSold(store, query).map(({ PLU, Description, qtySold, soldValue }) => [
        PLU,
        Description,
        qtySold,
        soldValue,
      ]),
    ),
  )
  franchiseLegacy.get('PDFReport/SupLedger/:code/:db', ({ store, params, query }) => {
    const supplier = purchasesOf(store).supplier(params.code)
    const { SuppCode, SupplierName } = supplier
    return printout(
      store.info,
      `Ledger of ${SupplierName}`,
      [['Account', SuppCode], ['Currency', purchasesOf(store).currencyOf(supplier).Name], ...daysOf(query)],
      statementColumns,
      statement(store, { ...query, id: SuppCode }),
    )
  })

  // The pattern also fits fixed paths such as getTotalOwing, which are registered before it.
  backOffice.get('creditor/:db/:code', ({ store, params }) => record(store, purchasesOf(store).supplier(params.code)))
  franchise.post('supplier/:db', ({ store, body }) => {
    // Each keeper numbers the supplier from its own list, so the same supplier may have different
    // codes in different stores. The reply shows the first one created, so there must be at least
    // one keeper.
    const [created] = world.keepersOf(store, body.franchiseSupplier).map((keeper) => create(keeper, body))
    return record(store, created!)
  })
  franchise.put('supplier/:db/:code', ({ store, params, body }) => {
    // Balance is worked out by record and must not be stored on the supplier. A new SuppCode is
    // ignored here because documents refer to the old one; changeCode is the way to change it.
    const { Balance: _balance, SuppCode: _code, user: _user, currency, ...fields } = body
    return record(
      store,
      Object.assign(purchasesOf(store).supplier(params.code), fields, { currency: currencyId(store, currency) }),
    )
  })
  franchise.delete('supplier/:db/:code', ({ store, params }) => {
    const bought = purchasesOf(store)
    const { SuppCode, SupplierName } = bought.supplier(params.code)
    // A credit blocks deletion as much as a debt does, since any balance other than 0 is refused.
    if (bought.balance(SuppCode) !== 0)
      throw refuse(400, `${SupplierName} can't be deleted while its account has a balance`)
    bought.suppliers.remove(SuppCode)
    return { success: true }
  })
}

interface PeriodOf extends Period {
  id?: string
}

/**
 * The date column is passed by name because the tables call it date, Date or created. Without an
 * id no row matches, so the result is empty rather than everyone's rows.
 */
const ofSupplier = <Row extends { supplier: string }>(rows: Row[], { id, ...period }: PeriodOf, date: keyof Row) =>
  rows.filter((row) => row.supplier === id && isWithin(period, String(row[date])))

const vouchers = ({ store, body }: Call) => ofSupplier(purchasesOf(store).vouchers.rows, body, 'date')

function grvRow(store: StoreData, { GrvNum, InvNum, date, user, processed, items, supplier }: Voucher) {
  const bought = purchasesOf(store)
  // The total is in the supplier's currency, and rate goes along for converting it. The same
  // figure stands under three names, and a parked voucher has no processedDate.
  const total = totalOf(items)
  return {
    GrvNum,
    InvNum,
    Date: date,
    User: user,
    createdBy: user,
    processed: processed ? 1 : 0,
    processedDate: processed ? date : null,
    Supplier: supplier,
    Amount: total,
    Total: total,
    InclAmount: total,
    rate: bought.currencyOf(bought.supplier(supplier)).Rate,
  }
}

function search(
  store: StoreData,
  {
    SupplierName,
    Name,
    tpin = '',
    contact = '',
    archived = false,
    Limit,
    offset = 0,
    orderBy = 'SupplierName asc',
  }: Body,
) {
  // The field must be a name from listRow, such as Tpin, not TPin. Any direction but desc sorts
  // upwards.
  const [field, direction] = orderBy.split(' ')
  // Rows are built before sorting because Balance and Symbol exist only on them, and cut last so
  // that pages come from the whole sorted list: offset 20 with Limit 10 gives the 21st to 30th. A
  // missing or zero Limit gives all rows from the offset on.
  return purchasesOf(store)
    .suppliers.search(SupplierName ?? Name ?? '', ['SupplierName', 'SuppCode'])
    .filter(
      (supplier) =>
        supplier.archived === Boolean(archived) && supplier.TPin.includes(tpin) && supplier.Cell.includes(contact),
    )
    .map((supplier) => listRow(store, supplier))
    .sort(
      (one, other) => compared(one[field as 'Balance'], other[field as 'Balance']) * (direction === 'desc' ? -1 : 1),
    )
    .slice(offset, Number(Limit) ? offset + Number(Limit) : undefined)
}

function listRow(store: StoreData, supplier: Supplier) {
  const { Id, SuppCode, SupplierName, TPin, Cell, VAT, smart_inv, currency } = supplier
  const bought = purchasesOf(store)
  return {
    Id,
    id: Id,
    SuppCode,
    SupplierName,
    Name: SupplierName,
    Tpin: TPin,
    Cell,
    VAT,
    smartInv: smart_inv,
    currency,
    Balance: bought.balance(SuppCode),
    Symbol: bought.currencyOf(supplier).Symbol,
  }
}

const record = (store: StoreData, supplier: Supplier) => ({
  ...supplier,
  Balance: purchasesOf(store).balance(supplier.SuppCode),
})

/** A supplier arrives with its whole currency, an edited one sometimes with the id. */
const currencyId = (store: StoreData, currency: { id: number } | number | undefined) =>
  currenciesOf(store).find(typeof currency === 'object' ? currency.id : currency)?.id ?? 1

function create(
  store: StoreData,
  { user: _user, currency, ...fields }: Partial<Supplier> & { user?: string },
): Supplier {
  if (!fields.SupplierName?.trim()) throw refuse(400, 'Supplier name is required')
  const { suppliers } = purchasesOf(store)
  // Counts on from the highest Id, not from the number of rows, so deleting a supplier in the
  // middle can't produce an Id still in use. With 16 as the highest the next is 17 and S017; an
  // empty list starts at 1.
  const Id = Math.max(0, ...suppliers.rows.map((supplier) => supplier.Id)) + 1
  const blank = {
    TPin: '',
    VAT: fields.Vat_Reg ? '1' : '0',
    Vat_Reg: false,
    smart_inv: false,
    archived: false,
    franchiseSupplier: false,
    Cell: '',
    Email: '',
    Adr1: '',
    Terms: 0,
    Bank: '',
    AccNumber: '',
    PaymentAccount: '',
    PaymentMethod: '',
  } as const
  // The order matters: the request overrides the blanks, but Id, code and currency come last and
  // override the request.
  return suppliers.add({
    ...blank,
    ...fields,
    Id,
    SuppCode: `S${String(Id).padStart(3, '0')}`,
    currency: currencyId(store, currency),
  })
}

function changeCode(store: StoreData, { newID, oldID }: { newID: string; oldID: string }) {
  const bought = purchasesOf(store)
  const supplier = bought.supplier(oldID)
  if (!newID?.trim()) throw refuse(400, 'Please enter the new code')
  if (bought.suppliers.find(newID)) throw refuse(400, `The code ${newID} is taken`)
  // All checks are done by now, so a refusal changes nothing. From here the code and the documents
  // that carry it must change together, or those documents would drop out of the supplier's
  // account.
  supplier.SuppCode = newID
  const documents = [bought.vouchers, bought.orders, bought.otherInvoices, bought.payments, bought.ledger].flatMap(
    ({ rows }): { supplier: string }[] => rows,
  )
  // The list is new but its rows are the stored ones, so assigning to them changes the tables.
  // Consignment invoices follow separately because they keep the code as supplierID.
  for (const document of documents) if (document.supplier === oldID) document.supplier = newID
  for (const invoice of consignmentInvoices(store).where({ supplierID: oldID })) invoice.supplierID = newID
  return { success: true }
}

/** What a capture needs to know: without a supplier, figures of the store's own currency. */
function receivingInfo(store: StoreData, code: string | undefined) {
  const bought = purchasesOf(store)
  // Has the same keys as the answer for a supplier, so a caller can read either. The rate of 1
  // leaves amounts as they are.
  if (!code)
    return {
      SuppCode: '',
      supplierName: '',
      symbol: currenciesOf(store).rows.find(({ Base }) => Base)?.Symbol,
      currencyRate: 1,
      balance: 0,
      tpin: '',
      items: [],
    }
  const supplier = bought.supplier(code)
  const currency = bought.currencyOf(supplier)
  return {
    SuppCode: supplier.SuppCode,
    supplierName: supplier.SupplierName,
    symbol: currency.Symbol,
    currencyRate: currency.Rate,
    balance: bought.balance(code),
    tpin: supplier.TPin,
    items: bought.listed(code).map((item) => ({ PLU: item.PLU, InclCost: priceFrom(item, currency).InclCost })),
  }
}

const statementColumns = ['Date', 'Entry', 'Paid', 'Owed', 'Balance']

/** What was owed before the period, then every entry of it with the balance behind it. */
function statement(store: StoreData, { id, from = '', to }: PeriodOf): (string | number)[][] {
  // The sort is stable, so entries with an equal date stay in reversed table order, and the
  // running balance depends on that order.
  const entries = purchasesOf(store)
    .ledger.where({ supplier: id })
    .reverse()
    .sort((one, other) => one.date.localeCompare(other.date))
  // Runs over the whole ledger, not just the period, so that each balance includes what came
  // earlier. A debit lowers what is owed: an entry of 500 and then a debit of 200 give 500 and
  // 300.
  let balance = 0
  const rows = entries.map(({ date, reason, amount, debit }) => {
    balance = cents(balance + (debit ? -amount : amount))
    return { date, row: [date, reason, debit ? amount : '', debit ? '' : amount, balance] }
  })
  // The last balance before the period is the opening one: if both entries of 500 and 200 lie
  // before it, 300 is brought forward. Dates are compared as text, and with an empty from none is
  // earlier, so the statement opens at 0.
  const before = rows.findLast(({ date }) => date < from)?.row.at(-1) ?? 0
  return [
    [from, 'Balance brought forward', '', '', before],
    ...rows.filter(({ date }) => isWithin({ from, to }, date)).map(({ row }) => row),
  ]
}

/** Values are in the store's currency. */
function productsBought(call: Call) {
  const bought = purchasesOf(call.store)
  const { Rate } = bought.currencyOf(bought.supplier(call.body.id))
  const products = new Map<
    string,
    { PLU: string; Description: string; qtyReceived: number; valueReceived: number; costs: number[] }
  >()
  // Parked vouchers and returns are left out, so returned goods aren't taken off the quantity
  // received.
  for (const { PLU, Description, qty, InclCost } of vouchers(call)
    .filter(({ processed, returns }) => processed && !returns)
    .flatMap(({ items }) => items)) {
    const product = products.get(PLU) ?? { PLU, Description, qtyReceived: 0, valueReceived: 0, costs: [] }
    product.qtyReceived += qty
    product.valueReceived = cents(product.valueReceived + qty * InclCost * Rate)
    // Newest vouchers come first.
    product.costs.unshift(InclCost)
    products.set(PLU, product)
  }
  // Costs were put in front one by one, so the first is now the oldest and the last the newest: 10
  // and later 12 give 20 percent. They are compared in the supplier's currency, so Rate plays no
  // part, and a single purchase gives 0.
  return [...products.values()].map(({ costs, ...product }) => ({
    ...product,
    percentageIncrease: cents((costs.at(-1)! / costs[0]! - 1) * 100),
  }))
}

function productsSold(store: StoreData, { id = '', from, to }: PeriodOf) {
  const start = new Date(from ?? Date.now())
  // A period that runs into the future is cut off at the present. One that starts after its end
  // counts as 0 weeks, so nothing is sold and the list is empty.
  const end = Math.min(new Date(to ?? Date.now()).getTime(), Date.now())
  const weeks = Math.max(0, end - start.getTime()) / (7 * 24 * 3_600_000)
  return purchasesOf(store)
    .listed(id)
    .slice(0, 60)
    .map((item) => {
      // An estimate, not a count of sales: a weekly rate of 3.3 over 14 days gives 6.6, so 7.
      // Items that round to 0 are filtered out below. Cost and value use the item's present
      // figures.
      const qtySold = Math.round(rateOfSale(item) * weeks)
      return {
        PLU: item.PLU,
        Description: item.Description,
        qtySold,
        cost: cents(qtySold * item.InclCost),
        soldValue: cents(qtySold * item.SellingIncl),
      }
    })
    .filter(({ qtySold }) => qtySold > 0)
}

interface ConsignmentInvoice {
  id: number
  supplierID: string
  date: string
  invoiceDate: string
  invoiceNumber: string
  descriptionOfGoodsServices: string
  total: number
  user: string
}

/**
 * The starting rows are six weekly invoices counted back from the store's opening moment. Week 0
 * is the newest, so ids fall from 6 to 1 and invoice numbers from 418 to 413. The remainder varies
 * the totals: week 2 adds 1466 and gives 5646.5.
 */
const consignmentInvoices = (store: StoreData) =>
  store.table<ConsignmentInvoice>('consignmentInvoices', () =>
    [0, 7, 14, 21, 28, 35].map((daysAgo, week) => {
      const invoiceDate = toDateText(subDays(store.opened, daysAgo))
      // Entry times run from 07:20 for the newest to 07:35 for the oldest.
      const morning = `${invoiceDate} 07:${20 + week * 3}:00`
      const opened = toDateTimeText(store.opened)
      return {
        id: 6 - week,
        supplierID: consignmentSupplier,
        // Nothing was entered later than now, not even before seven.
        date: morning < opened ? morning : opened,
        invoiceDate,
        invoiceNumber: `MG-C${418 - week}`,
        descriptionOfGoodsServices: 'Fruit and vegetables sold in the week',
        total: 4180.5 + ((week * 733) % 1500),
        user: 'Natasha',
      }
    }),
  )
