/*
 * Offers what can be received without typing: e-invoices of suppliers and import declarations.
 * E-invoice lines carry the supplier's own codes, and a table of links leads from these to stock
 * items; an invoice opens only when each of its lines has a link. A received e-invoice is removed
 * from its table, whereas a declaration leaves the list once a voucher bears its number.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { cents } from '../world/figures.ts'
import { priceFrom, purchasesOf, type Voucher } from './purchases.data.ts'
import type { StoreData } from '../world/world.ts'

interface FiscalInvoice {
  invoiceNumber: string
  supplier: string
  refund: boolean
  /**
   * `plu` is the supplier's code and `item` the store's own. `cost` is with VAT, in the currency
   * of the supplier.
   */
  lines: { id: number; plu: string; name: string; vatCat: string; item: string; qty: number; cost: number }[]
}

/** What the revenue authority passes on: suppliers' e-invoices and the store's import declarations. */
export function fiscalPurchaseServices({ franchise }: Demo): void {
  // `linesToAdd` tells the client what has to be linked first. At the start that is the last line
  // of each invoice, which `links` leaves out.
  franchise.get('GRV/:db/getPendingZraInvoices', ({ store, query }) =>
    invoicesOf(store)
      .where({ supplier: query.supplierID })
      .map((invoice) => ({
        ...invoice,
        linesToAdd: invoice.lines.filter(({ plu }) => !links(store).find(`${invoice.supplier}/${plu}`)),
      })),
  )
  // The item has to exist before its link is stored, so a mistyped code can't lead nowhere.
  franchise.post('GRV/:db/assignProductToCode', ({ store, body }) => {
    if (!store.stock.find(body.plu)) throw refuse(400, `There is no item with the code ${body.plu}`)
    // The supplier is part of the key, since two suppliers may use the same code for different
    // goods.
    links(store).add({ code: `${body.supplier_id}/${body.supplier_code}`, plu: body.plu })
    return { success: true }
  })
  // Gives the lines in the shape of a delivery that is ready to be received, with the invoiced
  // quantity as the received one.
  franchise.get('GRV/:db/getZRAItemsByInvoice/:number', ({ store, params }) => {
    const invoice = invoicesOf(store).find(params.number)
    if (!invoice) throw refuse(404, `There is no e-invoice ${params.number}`)
    return invoice.lines.map(({ plu, qty, cost }, index) => {
      // Two steps: from the supplier's code to the link, then from the link to the stock item.
      const item = store.stock.find(links(store).find(`${invoice.supplier}/${plu}`)?.plu)
      // One such line refuses the whole invoice, so it can't be received with goods missing.
      if (!item) throw refuse(400, `The supplier's item ${plu} isn't linked to a stock item yet`)
      const { PLU, Description, Description2, QTY, SellingIncl, TaxLabels } = item
      return {
        PLU,
        Description,
        Description2,
        QTY,
        SellingIncl,
        selling: SellingIncl,
        taxLabel: TaxLabels,
        unitCost: cost,
        oldUnitCost: cost,
        receivedQty: qty,
        lineCost: cents(cost * qty),
        expire: null,
        itemSeq: index + 1,
      }
    })
  })

  // Nothing is marked on the declaration itself. A voucher with its number as `InvNum` takes it
  // off the list, even one that is only saved for later.
  franchise.get('GRV/:db/getAllZraImports', ({ store }) => {
    const received = purchasesOf(store).vouchers
    return imports
      .filter(({ taskCd }) => received.where({ InvNum: taskCd }).length === 0)
      .map(({ items: _items, ...declaration }) => declaration)
  })
  // Gives the goods of one declaration, which the list leaves out. It answers for received
  // declarations too.
  franchise.get('GRV/:db/getZraImportByCode', ({ query }) => {
    const declaration = imports.find(({ taskCd }) => taskCd === query.code)
    if (!declaration) throw refuse(404, `There is no import declaration ${query.code}`)
    return declaration.items
  })
}

/**
 * Takes the e-invoice out of the pending list; it can't be opened by number afterwards. The
 * voucher must carry the e-invoice's number unchanged.
 */
export function receiveFiscalInvoice(store: StoreData, { InvNum }: Voucher): void {
  invoicesOf(store).remove(InvNum)
}

/** Stock items by the supplier's own codes. */
const links = (store: StoreData) =>
  store.table<{ code: string; plu: string }>(
    'fiscalLinks',
    () =>
      invoicesOf(store).rows.flatMap(({ supplier, lines }) =>
        lines.slice(0, -1).map(({ plu, item }) => ({ code: `${supplier}/${plu}`, plu: item })),
      ),
    'code',
  )

/**
 * The invoices are derived from what each supplier with `smart_inv` lists, so their lines fit real
 * stock items.
 */
const invoicesOf = (store: StoreData) =>
  store.table<FiscalInvoice>(
    'fiscalInvoices',
    () => {
      const bought = purchasesOf(store)
      return bought.suppliers.rows
        .filter(({ smart_inv }) => smart_inv)
        .flatMap((supplier) => {
          // Only the first eight items are used, four to an invoice.
          const range = bought.listed(supplier.SuppCode)
          // An empty range gives no invoice, one to four items give one, and five or more give
          // two. For a supplier with Id 12 the numbers are 120745 and 120845. The third line of
          // the second invoice has a code ending in "-127" and a quantity of 18.
          return [0, 1]
            .filter((index) => range.length > index * 4)
            .map((index) => ({
              invoiceNumber: `${supplier.Id}0${index + 7}45`,
              supplier: supplier.SuppCode,
              refund: false,
              lines: range.slice(index * 4, index * 4 + 4).map((item, line) => ({
                id: line + 1,
                plu: `${supplier.SupplierName.slice(0, 2).toUpperCase()}-${index}${line}7`,
                name: item.Description.toUpperCase(),
                vatCat: item.TaxLabels,
                item: item.PLU,
                qty: 6 * (line + 1),
                cost: priceFrom(item, bought.currencyOf(supplier)).InclCost,
              })),
            }))
        })
    },
    'invoiceNumber',
  )

/**
 * One list serves all stores, while each store's own vouchers decide what it has received.
 * `taskCd` is text because it is compared with an invoice number.
 */
const imports = [
  {
    taskCd: '2231943',
    agntNm: 'Chirundu Clearing',
    dclDe: '02112025',
    items: [
      { itemSeq: 1, itemNm: 'PLASTIC BASINS 20L', qty: 120, invcFcurAmt: 264, invcFcurCd: 'USD' },
      { itemSeq: 2, itemNm: 'ENAMEL PLATES', qty: 300, invcFcurAmt: 390, invcFcurCd: 'USD' },
    ],
  },
  {
    taskCd: '2239107',
    agntNm: 'Kazungula Freight',
    dclDe: '18112025',
    items: [{ itemSeq: 1, itemNm: 'BABY WIPES 60S', qty: 240, invcFcurAmt: 5280, invcFcurCd: 'ZAR' }],
  },
]
