/*
 * Answers requests about the stock of a store: searching, paging, saving and recoding items,
 * barcodes, pictures, figures and printed lists. Single items are mostly found through itemOf,
 * which also accepts a further barcode and refuses unknown codes. Lists start from the store's
 * rows, are narrowed by withWords and isBelow, put in order by ordered and, for searches,
 * completed by listed with figures that are worked out and not stored. Archived items stay out of
 * lists and totals unless a search asks for them.
 */
import { addDays } from 'date-fns'
import { toDateText } from '../../src/core/values/dates.ts'
import type { Demo } from '../demo.ts'
import { printout, spreadsheet } from '../printout.ts'
import { refuse } from '../serviceRoutes.ts'
import type { StockItem } from './catalogue.data.ts'
import { currenciesOf } from '../finance/currencies.data.ts'
import { cents, now } from '../world/figures.ts'
import { purchasesOf, totalOf } from '../purchasing/purchases.data.ts'
import { barcodesOf, casesOf, imagesOf, recipesOf, renameItem } from './stockRecords.data.ts'
import type { StoreData } from '../world/world.ts'

/** The catalogue of each store: search, items, codes, pictures and figures. */
export function stockServices({
  analyticsDocuments,
  backOffice,
  franchise,
  franchiseLegacy,
  franchiseSpring,
  onlineSales,
  printing,
  world,
}: Demo): void {
  backOffice.post('stockUtils/:db/StockSearch', ({ store, body }) => searchStock(store, body ?? {}))
  // Takes the first fifty matches in the order of the stock rows, without sorting.
  onlineSales.get('stock/:db/search', ({ store, query }) =>
    withWords(store, query.q ?? '')
      .slice(0, 50)
      .map((item) => listed(store, item)),
  )
  franchise.get('stock/:db/browse', ({ store, query }) => browse(store, query))
  franchise.get('stock/:db/getByDepartment', ({ store, query: { main, sub, sub2 } }) =>
    ordered(
      store.stock.rows.filter(
        (item) => !item.archived && isBelow(item, { Department: main, SubDep: sub, Subdep2: sub2 }),
      ),
      'Description',
    ),
  )

  // An item without a minimum has the level 0, so it counts only once its quantity is negative.
  backOffice.get(
    'generalStockStats/:db/countItemsBelowMin',
    ({ store }) => onSale(store).filter((item) => item.QTY < minLevel(item)).length,
  )
  backOffice.get('generalStockStats/:db/getStockValue', ({ store }) => stockValue(store))
  backOffice.get('generalStockStats/:db/countItemsRecently', ({ store }) => {
    // The dates are compared as text, which needs both sides in one form that sorts by time, year
    // first.
    const lastWeek = toDateText(addDays(new Date(), -7))
    // The answer is an amount of money, not a number of items: the totals of processed vouchers
    // that are not returns, each multiplied by its exchange rate, or by 1 where it has none.
    return cents(
      purchasesOf(store)
        .vouchers.rows.filter(({ processed, returns, date }) => processed && !returns && date >= lastWeek)
        .reduce((sum, { items, rate = 1 }) => sum + totalOf(items) * rate, 0),
    )
  })
  backOffice.get('generalStockStats/:db/validatePlu', ({ store, query }) => Boolean(findByCode(store, query.plu)))
  backOffice.get('stockUtils/:db/getRateOfSale', ({ store, query }) => rateOfSale(itemOf(store, query.plu)))
  backOffice.get('stockUtils/:db/getWeeksOfStock', ({ store, query }) => weeksOfStock(itemOf(store, query.plu)))
  onlineSales.get(
    'stock/:db/getAvailableQty',
    ({ store, query }) => breakdown(store, itemOf(store, query.plu)).availableStock,
  )
  onlineSales.get('stock/:db/getAvailableQtyBreakdown', ({ store, query }) =>
    breakdown(store, itemOf(store, query.plu)),
  )
  // Looks through every store of the world, not just the one asked. A store without the item
  // returns an empty list, which flatMap drops.
  franchise.get('stock/:db/getQtyInFranchise', ({ query }) =>
    [...world.stores.values()].flatMap((store) => {
      const item = store.stock.find(query.plu)
      if (!item) return []
      // A row names no currency, so it is the store's own.
      const price = cents(item.SellingIncl * (currenciesOf(store).find(item.currency)?.Rate ?? 1))
      return [{ storeName: store.info.StoreName, description: item.Description, qty: item.QTY, price }]
    }),
  )
  onlineSales.get('orders/:db/getOrderLocations', () =>
    ['Deli counter', 'Grill', 'Coffee bar'].map((reference, index) => ({ id: index + 1, reference })),
  )

  franchise.get('stock/maindb/getZraSupportedUnitsOfMeasure', () => unitsOfMeasure)
  franchise.get('stock/maindb/getZraSupportedPackaging', () => packagings)
  franchise.post('stock/:db/syncStockToZra', ({ store }) => ({ synced: onSale(store).length }))
  franchise.put('stock/:db/updatePLU', ({ store, body }) => changeCode(store, body.oldPLU, body.newPLU))
  // This pattern also fits paths such as stock/:db/browse, so it should stay below them wherever
  // the first match wins.
  franchise.get('stock/:db/:plu', ({ store, params }) => itemOf(store, params.plu))
  franchise.post('createItem/:db', ({ store, body }) => {
    saveItem(store, body)
    return { success: true }
  })

  franchise.post('franchise_stock/:group/:customer', ({ params, body }) => {
    const branch = world.branchOf(params.customer)
    // An unknown store has no group, which differs from the one in the path, so this single test
    // refuses both a missing store and one from another group.
    if (branch?.info.Group !== params.group)
      throw refuse(404, `There is no store ${params.customer} in ${params.group}`)
    saveItem(branch!, body)
    return { success: true }
  })

  franchise.get('item/average', ({ store, query }) => itemOf(store, query.stockCode).InclCost)
  franchise.post('item-suppliers/:db', ({ store, body }) => store.table('itemSuppliers').add(body))
  analyticsDocuments.get('stocks/export/excel/:kind/:db', ({ store, query }) => {
    const items = inOrder(store, query.direction).filter((item) => isBelow(item, { Department: query.department }))
    return spreadsheet(
      'stock',
      ['Code', 'Description', 'Category', 'Qty', 'Cost', 'Price'],
      items.map((item) => [item.PLU, item.Description, item.Department, item.QTY, item.InclCost, item.SellingIncl]),
    )
  })

  onlineSales.get('stock/:db/:plu/barcodes', ({ store, params }) => barcodesOf(store).where({ plu: params.plu }))
  onlineSales.post('stock/:db/:plu/barcodes', ({ store, params, body }) => {
    // The code may be neither an item's own code nor a further barcode of any item, because
    // findByCode could then lead to two items.
    if (findByCode(store, body.barcode)) throw refuse(409, `${body.barcode} is in use already`)
    return barcodesOf(store).add({
      plu: params.plu,
      barcode: body.barcode,
      is_primary: Boolean(body.is_primary),
      created_at: now(),
    })
  })
  onlineSales.delete('stock/:db/barcodes/:id', ({ store, params }) => barcodesOf(store).remove(params.id))

  franchiseSpring.get(
    'stockImage/:db/getImage',
    ({ store, query }) => imagesOf(store).find(query.PLU)?.imageBase64 ?? '',
  )
  franchiseSpring.post('stockImage/:db/addImage', ({ store, body: { plu, imageBase64 } }) => {
    // The old picture goes first, so an item has one at most. An empty picture in the request
    // therefore just deletes.
    imagesOf(store).remove(plu)
    if (imageBase64) imagesOf(store).add({ plu: String(plu), imageBase64 })
    return { success: true }
  })

  printing.get('Stock/:db/priceList', ({ store, query }) =>
    printout(
      store.info,
      'Price List',
      [['Printed at', query.PC]],
      ['Code', 'Description', 'Price'],
      inOrder(store, query.direction).map((item) => [item.PLU, item.Description, item.SellingIncl]),
    ),
  )
  franchiseLegacy.get('PDFReport/StockValue/:db', ({ store }) =>
    printout(
      store.info,
      'Stock Value',
      [['Total', stockValue(store)]],
      ['Code', 'Description', 'Qty', 'Cost', 'Value'],
      inOrder(store).map((item) => [item.PLU, item.Description, item.QTY, item.InclCost, item.QTY * item.InclCost]),
    ),
  )
  franchiseLegacy.get('PDFReport/AllCategories/:db', ({ store, query }) => {
    const items = inOrder(store, query.direction).filter(
      (item) => query.showAll === 'true' || item.archived === (query.archived === 'true'),
    )
    return printout(
      store.info,
      'Stock List',
      [],
      ['Category', 'Code', 'Description', 'Qty'],
      items.map((item) => [item.Department, item.PLU, item.Description, item.QTY]),
    )
  })
}

/**
 * Callers choose the status: 404 by default, or 400 where the code is one detail of a larger
 * request.
 */
export function itemOf(store: StoreData, plu: unknown, refusal: 400 | 404 = 404): StockItem {
  const item = findByCode(store, plu)
  if (!item) throw refuse(refusal, `There is no item with the code ${plu}`)
  return item
}

/** An item answers to its own code and to its further barcodes. */
function findByCode(store: StoreData, code: unknown): StockItem | undefined {
  // The item's own code wins over a barcode. A barcode gives only the code of its item, so a
  // second lookup follows; the text conversion lets a numeric code match too.
  return (
    store.stock.find(code) ??
    store.stock.find(barcodesOf(store).rows.find(({ barcode }) => barcode === String(code))?.plu)
  )
}

/**
 * The quantity is split off so that it can be treated apart from the other fields.
 */
function saveItem(store: StoreData, { QTY, ...fields }: StockItem): void {
  const PLU = String(fields.PLU ?? '').trim()
  if (!PLU) throw refuse(400, 'Item code is required')
  const known = store.stock.find(PLU)
  // A new item takes the quantity sent, or 0 if that is no number. A known item at 7 stays at 7
  // even when 10 is sent, unless it is marked NonStock, which sets it to 0. Settings are replaced
  // as a whole, not merged.
  if (!known) store.stock.add({ ...fields, PLU, QTY: Number(QTY) || 0, CreatedDate: now() })
  // Stock moves through deliveries, sales and adjustments: saving an item doesn't bring back what was sold meanwhile.
  else Object.assign(known, fields, { PLU }, fields.StockSetting?.NonStock && { QTY: 0 })
}

function changeCode(store: StoreData, oldPLU: unknown, newPLU: unknown) {
  const item = itemOf(store, oldPLU)
  const code = String(newPLU ?? '').trim()
  if (!code) throw refuse(400, 'New code is required')
  // The item itself is also found here, so changing a code to the same code, or to one of the
  // item's own barcodes, is refused as well.
  if (findByCode(store, code)) throw refuse(409, `Stock code ${code} is in use already`)
  renameItem(store, item, code)
  return { success: true }
}

interface Filter {
  PLU?: string
  Description?: string
  Department?: string
  SubDep?: string
  Subdep2?: string
  TaxLabels?: string
  Made?: boolean
  archived?: boolean
  onlyAvailable?: boolean
  limit?: number | string
  OrderBy?: string[]
}

function searchStock(
  store: StoreData,
  { PLU, Description, TaxLabels, Made, archived, onlyAvailable, limit, OrderBy, ...levels }: Filter,
) {
  const code = PLU?.trim().toLowerCase()
  // Collects the codes of items that have a barcode containing the searched text, once, before the
  // filter runs over the stock.
  const barcodes = code
    ? new Set(
        barcodesOf(store)
          .rows.filter(({ barcode }) => barcode.toLowerCase().includes(code))
          .map(({ plu }) => plu),
      )
    : null
  // Asking for archived items gives only those, not both kinds. Each condition that was left empty
  // lets every item through.
  const found = withWords(store, Description ?? '', Boolean(archived)).filter(
    (item) =>
      (!code || item.PLU.toLowerCase().includes(code) || barcodes?.has(item.PLU)) &&
      (!TaxLabels || item.TaxLabels === TaxLabels) &&
      (!Made || item.StockSetting.Made) &&
      (!onlyAvailable || item.QTY > 0) &&
      isBelow(item, levels),
  )
  // Only the first entry counts: 'QTY desc' sorts by quantity, highest first, and no entry sorts
  // by description.
  const [field, direction] = (OrderBy?.[0] ?? '').split(' ')
  // Sorting comes before cutting, so that the limit keeps the top of the whole result. The figures
  // are worked out last, for the listed items alone. A limit of 0 or one that is no number becomes
  // 50.
  return ordered(found, field || 'Description', direction === 'desc')
    .slice(0, Number(limit) || 50)
    .map((item) => listed(store, item))
}

/** Pages in the order of the codes: the cursor is the last code of the page before, so that nothing is skipped when items come and go. */
function browse(store: StoreData, { cursor, limit, search, department, subDep, subDep2 }: Record<string, string>) {
  const found = ordered(
    withWords(store, search ?? '').filter((item) =>
      isBelow(item, { Department: department, SubDep: subDep, Subdep2: subDep2 }),
    ),
    'PLU',
  )
  // With the codes 2000, 2001 and 2003, the cursor 2001 continues at 2003, even if 2001 has been
  // deleted since. The comparison uses the same sortKey as ordered; a different order here would
  // skip or repeat items. Past the last code the result is -1, which gives an empty page.
  const start = cursor ? found.findIndex(({ PLU }) => sortKey(PLU) > sortKey(cursor)) : 0
  const items = start < 0 ? [] : found.slice(start, start + (Number(limit) || 200))
  const last = items.at(-1)
  // The last item of the page is compared by identity with the last one found, which works because
  // sorting and cutting pass the same objects on.
  return { items, hasMore: last !== undefined && last !== found.at(-1), nextCursor: last?.PLU ?? '' }
}

/** Items that hold every word in their code or name. */
export function withWords(store: StoreData, text: string, archived = false): StockItem[] {
  // Splitting an empty text or one with outer spaces leaves empty words, which are dropped here.
  const words = text.toLowerCase().split(/\s+/).filter(Boolean)
  return store.stock.rows.filter((item) => {
    if (Boolean(item.archived) !== archived) return false
    if (words.length === 0) return true
    const searched = `${item.PLU} ${item.Description}`.toLowerCase()
    // The words may stand in any order and may be parts of words: 'sug 2kg' finds 'Chisomo White
    // Sugar 2kg'.
    return words.every((word) => searched.includes(word))
  })
}

export function isBelow(
  item: Pick<StockItem, 'Department' | 'SubDep' | 'Subdep2'>,
  { Department, SubDep, Subdep2 }: Pick<Filter, 'Department' | 'SubDep' | 'Subdep2'>,
): boolean {
  // A level that is missing or empty fits everything, so giving only a department takes in all
  // below it. Letter case is ignored. An empty name thus can't be used to ask for items without a
  // sub category.
  const fits = (wanted: string | undefined, name: string) => !wanted || wanted.toLowerCase() === name?.toLowerCase()
  return fits(Department, item.Department) && fits(SubDep, item.SubDep) && fits(Subdep2, item.Subdep2)
}

function listed(store: StoreData, item: StockItem) {
  // The figures go into a copy, so they never end up in the stored item.
  return {
    ...item,
    minLevel: minLevel(item),
    rateOfSale: rateOfSale(item),
    weeksOfStock: weeksOfStock(item),
    symbol: currenciesOf(store).find(item.currency)?.Symbol ?? 'K',
  }
}

const onSale = (store: StoreData) => store.stock.rows.filter(({ archived }) => !archived)
/**
 * Items may have been saved without settings, which counts as no minimum.
 */
const minLevel = (item: StockItem) => Number(item.StockSetting?.minLevel) || 0
const weeksOfStock = (item: StockItem) => Number((item.QTY / rateOfSale(item)).toFixed(1))
/**
 * Negative quantities lower the total.
 */
const stockValue = (store: StoreData) =>
  cents(onSale(store).reduce((total, item) => total + item.QTY * item.InclCost, 0))

/** Units sold in a week: the last digits of the code tell a quick seller from a slow one. */
export function rateOfSale(item: StockItem): number {
  // Code 2044 ends in 044, so 1 + 44 / 22 gives 3 a week, and a stock of 30 lasts 10 weeks. An
  // ending of 000 or one that is no number counts as 7. For an ending of plain digits the rate
  // stays above 1, so weeksOfStock has no zero to divide by.
  return cents(1 + (Number(item.PLU.slice(-3)) || 7) / 22)
}

function breakdown(store: StoreData, item: StockItem) {
  // How many times the recipe could be made from each ingredient alone. An ingredient that isn't
  // in stock records counts as 0.
  const batches = (recipesOf(store).find(item.PLU)?.links ?? []).map(
    ({ linkTo, linkQty }) => (store.stock.find(linkTo)?.QTY ?? 0) / linkQty,
  )
  // The scarcest ingredient decides: with batches of 5 and 3.5, three can be made, and a mainQty
  // of 12 gives 36. Without the test for an empty list, the minimum would be Infinity. A negative
  // ingredient gives 0, not a negative yield.
  const producibleFromRecipes = batches.length
    ? Math.max(0, Math.floor(Math.min(...batches))) * recipesOf(store).find(item.PLU)!.mainQty
    : 0
  // Four cases of 24 add 96; a case with negative stock adds nothing.
  const linkedFromCases = casesOf(store)
    .where({ child: item.PLU })
    .reduce((sum, { parent, quantity }) => sum + quantity * Math.max(0, store.stock.find(parent)?.QTY ?? 0), 0)
  const parts = {
    currentQty: item.QTY,
    producibleFromRecipes,
    linkedFromCases,
    gateEnteredQty: 0,
    stockOnLayby: 0,
    stockOnDeliveryNotes: 0,
  }
  // The item's own quantity may be negative and then reduces what the recipes and cases add.
  return { ...parts, availableStock: Number((item.QTY + producibleFromRecipes + linkedFromCases).toFixed(3)) }
}

/**
 * Sort fields that are worked out from an item and can't be read straight from it; ordered looks
 * here first.
 */
const figures: Record<string, (item: StockItem) => number> = { rateOfSale, weeksOfStock, minLevel }

function inOrder(store: StoreData, direction = 'asc'): StockItem[] {
  return ordered(onSale(store), 'Description', direction === 'desc')
}

function ordered(items: StockItem[], field: string, isFalling = false): StockItem[] {
  const value = figures[field] ?? ((item: StockItem) => item[field])
  // Each key is worked out once and not at every comparison. The new array also leaves the store's
  // rows in their own order. Equal keys keep that order, or the reverse of it when falling.
  const keyed = items
    .map((item) => ({ item, key: sortKey(value(item)) }))
    .sort((one, other) => (one.key < other.key ? -1 : one.key > other.key ? 1 : 0))
  if (isFalling) keyed.reverse()
  return keyed.map(({ item }) => item)
}

/**
 * Numbers sort by size and everything else as lower-case text, with a missing value as empty text.
 * Codes are text, so '10' comes before '9'.
 */
const sortKey = (value: unknown) => (typeof value === 'number' ? value : String(value ?? '').toLowerCase())

const unitsOfMeasure = [
  ['U', 'Each'],
  ['KG', 'Kilogram'],
  ['L', 'Litre'],
  ['PK', 'Pack'],
  ['DZN', 'Dozen'],
  ['M', 'Metre'],
].map(([code, description]) => ({ code, description }))
const packagings = [
  ['BG', 'Bag'],
  ['BX', 'Box'],
  ['BO', 'Bottle'],
  ['CT', 'Carton'],
  ['CA', 'Can'],
  ['NT', 'Net'],
  ['TR', 'Tray'],
].map(([code, description]) => ({ code, description }))
