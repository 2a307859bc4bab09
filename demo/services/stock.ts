/*
 * Answers item lookups, searches and saves against one store's stock table. The back-office search
 * goes through a chain: word match, further filters, sort, cut to the limit, and only then the
 * extra figures for the rows that remain. The online sales search uses the word match alone and
 * stops at 50 items. Both end in the same listing step, so their rows have the same shape. Saving
 * changes the stored record directly, and the next search reads it.
 */
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import type { StockItem } from '../shop/catalogue.ts'
import { currenciesOf } from '../shop/currencies.ts'
import { toDateTimeText } from '../../src/core/dates.ts'
import type { StoreData } from '../shop/world.ts'
import { stockCategoryServices } from './stockCategories.ts'

/** Stock items, categories, specials, counts, adjustments and labels. */
export function stockServices(demo: Demo): void {
  const { backOffice, franchise, onlineSales } = demo
  stockCategoryServices(demo)

  backOffice.post('stockUtils/:db/StockSearch', ({ store, body }) => searchStock(store, body ?? {}))
  onlineSales.get('stock/:db/search', ({ store, query }) => withWords(store, query.q ?? '').slice(0, 50).map((item) => listed(store, item)))

  franchise.get('stock/:db/:plu', ({ store, params }) => itemOf(store, params.plu))
  franchise.post('createItem/:db', ({ store, body }) => {
    saveItem(store, body)
    return { success: true }
  })
}

/**
 * QTY is split off so that it counts only when the item is new. For a known code the sent fields
 * are merged into the stored record, so fields left out of the request keep their values. PLU is
 * written back trimmed. An item marked NonStock gets quantity 0; otherwise the last argument is
 * falsy and Object.assign ignores it.
 */
function saveItem(store: StoreData, { QTY, ...fields }: StockItem): void {
  const PLU = String(fields.PLU ?? '').trim()
  if (!PLU) throw refuse(400, 'Item code is required')
  const known = store.stock.find(PLU)
  if (!known) store.stock.add({ ...fields, PLU, QTY: Number(QTY) || 0, CreatedDate: toDateTimeText(new Date()) })
  // Stock moves through deliveries, sales and adjustments: saving an item doesn't bring back what was sold meanwhile.
  else Object.assign(known, fields, { PLU }, fields.StockSetting?.NonStock && { QTY: 0 })
}

/**
 * Callers get a record or a 404 refusal, so they need no check for a missing item.
 */
export function itemOf(store: StoreData, plu: unknown): StockItem {
  const item = store.stock.find(plu)
  if (!item) throw refuse(404, `There is no item with the code ${plu}`)
  return item
}

/**
 * A filter left out doesn't narrow the search, except archived: without it only current items are
 * found.
 */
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

/**
 * The rest parameter gathers the three category levels, which isBelow compares.
 */
function searchStock(store: StoreData, { PLU, Description, TaxLabels, Made, archived, onlyAvailable, limit, OrderBy, ...levels }: Filter) {
  const code = PLU?.trim().toLowerCase()
  const found = withWords(store, Description ?? '', Boolean(archived)).filter((item) =>
    (!code || item.PLU.toLowerCase().includes(code)) &&
    (!TaxLabels || item.TaxLabels === TaxLabels) &&
    (!Made || item.StockSetting.Made) &&
    (!onlyAvailable || item.QTY > 0) &&
    isBelow(item, levels))
  // Only the first entry of OrderBy counts: "QTY desc" gives the field QTY and the direction desc.
  // An empty entry gives an empty field, which the default here doesn't replace, hence the second
  // fallback to Description below.
  const [field = 'Description', direction] = (OrderBy?.[0] ?? '').split(' ')
  // A field may be a computed figure or a plain property of the item. Sorting comes before the
  // cut, so a limit of 10 keeps the top 10 of all matches; a missing or zero limit means 50.
  return sorted(found, (item) => (field in figures ? figures[field as keyof typeof figures](item) : item[field || 'Description']), direction === 'desc')
    .slice(0, Number(limit) || 50)
    .map((item) => listed(store, item))
}

/** Items that hold every word in their code or name. */
export function withWords(store: StoreData, text: string, archived = false): StockItem[] {
  // Splitting empty text leaves one empty word; filtering it out makes an empty search match every
  // item with the wanted archived state.
  const words = text.toLowerCase().split(/\s+/).filter(Boolean)
  return store.stock.rows.filter((item) => {
    if (item.archived !== archived) return false
    if (words.length === 0) return true
    const searched = `${item.PLU} ${item.Description}`.toLowerCase()
    return words.every((word) => searched.includes(word))
  })
}

/**
 * A level that isn't asked for fits every item. Names are compared without regard to case.
 */
export function isBelow(item: StockItem, { Department, SubDep, Subdep2 }: Pick<Filter, 'Department' | 'SubDep' | 'Subdep2'>): boolean {
  const fits = (wanted: string | undefined, name: string) => !wanted || wanted.toLowerCase() === name?.toLowerCase()
  return fits(Department, item.Department) && fits(SubDep, item.SubDep) && fits(Subdep2, item.Subdep2)
}

/** What the stock search tells about an item beyond its record. */
const figures = {
  rateOfSale,
  // Thirty units at a rate of 3 a week last 10 weeks.
  weeksOfStock: (item: StockItem) => Number((item.QTY / rateOfSale(item)).toFixed(1)),
  minLevel: (item: StockItem) => Number(item.StockSetting.minLevel) || 0,
}

/**
 * Each name in figures becomes a column here and a field to sort by in searchStock, so a new
 * figure needs adding only there.
 */
function listed(store: StoreData, item: StockItem) {
  return {
    ...item,
    ...Object.fromEntries(Object.entries(figures).map(([name, figure]) => [name, figure(item)])),
    symbol: currenciesOf(store).find(item.currency)?.Symbol ?? 'K',
  }
}

/** Units sold in a week: the last digits of the code tell a quick seller from a slow one. */
export function rateOfSale(item: StockItem): number {
  // A code ending in 044 sells 1 + 44 / 22 = 3 a week. An ending that is 000 or not a number
  // counts as 7, which gives 1.32.
  return Number((1 + (Number(item.PLU.slice(-3)) || 7) / 22).toFixed(2))
}

function sorted<Row>(rows: Row[], value: (row: Row) => unknown, isFalling: boolean): Row[] {
  const keyed = rows.map((row) => [value(row), row] as const)
  // Two numbers compare by size, so 9 comes before 10; other pairs compare as text, with a missing
  // value as empty text.
  keyed.sort(([one], [other]) => (typeof one === 'number' && typeof other === 'number' ? one - other : compare(String(one ?? ''), String(other ?? ''))))
  const ordered = keyed.map(([, row]) => row)
  // Reversing also turns round the order of rows with equal values.
  return isFalling ? ordered.reverse() : ordered
}

const { compare } = new Intl.Collator('en', { sensitivity: 'base' })
