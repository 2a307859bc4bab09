/*
 * Holds the records that hang on a stock item by its code: recipes, cases, barcodes, pictures,
 * lines of specials and dated batches. Most are tables in the store, some of them given starting
 * rows made from the stock. Batches are worked out anew at each call from the purchase vouchers
 * and the quantities on hand, so there is nothing to save or to rename for them. Because the code
 * is the link between the records, a new code has to be carried through all the tables at once,
 * which `renameItem` does.
 */
import { addDays } from 'date-fns'
import { toDateText } from '../../src/core/values/dates.ts'
import type { StockItem } from './catalogue.data.ts'
import { cents } from '../world/figures.ts'
import { purchasesOf, type VoucherLine } from '../purchasing/purchases.data.ts'
import type { StoreData } from '../world/world.ts'

/** What a made item takes. One batch yields `mainQty` of it. */
export interface Recipe {
  main: string
  mainQty: number
  links: { linkTo: string; linkQty: number }[]
  lastModified: string
}

/**
 * One case (`parent`) holds `quantity` singles of one item (`child`).
 */
export interface CaseLink {
  parent: string
  child: string
  quantity: number
}

export interface Barcode {
  id: number
  plu: string
  barcode: string
  is_primary: boolean
  created_at: string
}

export interface ItemImage {
  plu: string
  imageBase64: string
}

/**
 * The item's code stands under `Plu` or `plu`, depending on the special, so code that looks for an
 * item has to try both.
 */
export interface SpecialLine {
  id: number
  specialID: string
  Plu?: string
  plu?: string
  [field: string]: unknown
}

/**
 * `id` and `batchNumber` both come from the voucher number and the line's place in it, so they
 * stay the same from call to call.
 */
export interface Batch {
  id: number
  plu: string
  batchNumber: string
  qtyOnHand: number
  expiryDate: string
  supplier: string
}

export const casesOf = (store: StoreData) => store.table<CaseLink>('cases', () => [], 'parent')
export const barcodesOf = (store: StoreData) => store.table<Barcode>('barcodes')
export const imagesOf = (store: StoreData) => store.table<ItemImage>('itemImages', () => [], 'plu')

/** What is on the first three specials: cheaper items, three for the price of less, and a pair that is sold together. */
export const specialLinesOf = (store: StoreData) =>
  store.table<SpecialLine>('specialLines', () => {
    // Places are positions in the stock list. Those beyond its end are left out, so a small stock
    // gives shorter specials, and `index` counts the items that remain.
    const lines = (specialID: string, places: number[], line: (item: StockItem, index: number) => object) =>
      places
        .filter((place) => store.stock.rows[place])
        .map((place, index) => {
          const item = store.stock.rows[place]!
          return { id: place, specialID, NormalPrice: item.SellingIncl, ...line(item, index) }
        })
    // For an item of 20.00, special 1 asks 18.00, special 2 asks 50.00 for three, and special 3
    // asks 17.00 for its part of the pair.
    return [
      ...lines('1', [3, 4, 5, 6, 7], ({ PLU, Description, SellingIncl }) => ({
        Plu: PLU,
        PluDescription: Description,
        SpePrice: cents(SellingIncl * 0.9),
      })),
      ...lines('2', [12, 13, 14], ({ PLU, Description, SellingIncl }) => ({
        Plu: PLU,
        PluDescription: Description,
        HowMany: 3,
        Price: cents(SellingIncl * 2.5),
      })),
      ...lines('3', [17, 18], ({ PLU, Description, SellingIncl }, index) => ({
        plu: PLU,
        description: Description,
        group: String(index + 1),
        special_ID: '3',
        Price: cents(SellingIncl * 0.85),
      })),
    ]
  })

/** The bakery makes its goods from flour, sugar and oil. */
export const recipesOf = (store: StoreData) =>
  store.table<Recipe>(
    'recipes',
    () => {
      // The first item whose description holds the name is taken, and a name that the stock lacks
      // is dropped from the recipes.
      const ingredients = ['Cake Flour', 'White Sugar', 'Sunflower Oil']
        .map((name) => store.stock.rows.find(({ Description }) => Description.includes(name)))
        .filter((item) => item !== undefined)
      // With all three ingredients found, a batch of 20 takes 1.2, 0.6 and 0.4 of them. The dates
      // of change go back three days per recipe, to 117 days, and start again from today at the
      // 41st.
      return store.stock.rows
        .filter(({ StockSetting }) => StockSetting.Made)
        .map(({ PLU }, index) => ({
          main: PLU,
          mainQty: 20,
          links: ingredients.map((item, place) => ({
            linkTo: item.PLU,
            linkQty: Number((1.2 / (place + 1)).toFixed(3)),
          })),
          lastModified: daysFromNow(-3 * (index % 40)),
        }))
    },
    'main',
  )

/**
 * Deliveries that carry a date, as far as they are still there: some of them went back to the supplier, what came first is
 * sold first, and what is past its date for days is thrown away.
 */
export function batchesOf(store: StoreData): Batch[] {
  const bought = purchasesOf(store)
  const thrownAway = daysFromNow(-3)
  // Starts as the stock on hand and is used up by the deliveries below.
  const left = new Map(store.stock.rows.map(({ PLU, QTY }) => [PLU, QTY]))
  const booked = bought.vouchers.rows.filter(({ processed }) => processed)
  // What later vouchers returned from this delivery, matched by code and expiry date.
  const wentBack = (voucher: number, line: VoucherLine) =>
    booked
      .filter(({ returns }) => returns === voucher)
      .flatMap(({ items }) => items)
      .filter(({ PLU, expire }) => PLU === line.PLU && expire === line.expire)
      .reduce((sum, { qty }) => sum + qty, 0)
  // Newest first, because older goods are sold first and what is left belongs to the latest
  // deliveries. With 10 on hand, a last delivery of 8 keeps 8 and the one before it, of 6, keeps
  // 2.
  const deliveries = booked
    .filter(({ returns }) => !returns)
    .toSorted((one, other) => other.date.localeCompare(one.date))
  return deliveries.flatMap(({ GrvNum, supplier, items }) =>
    items.flatMap((line, index) => {
      const { PLU, qty, expire } = line
      const qtyOnHand = Math.min(qty - wentBack(GrvNum, line), left.get(PLU) ?? 0)
      // Taken off before the check below, since goods without a date or long past it also account
      // for part of the stock on hand.
      left.set(PLU, (left.get(PLU) ?? 0) - qtyOnHand)
      // A batch that expired exactly three days ago still shows; one day older and it is gone.
      if (!expire || expire < thrownAway || qtyOnHand <= 0) return []
      // The third line of voucher 12 gets the id 1202 and the batch number 12-3. The place is the
      // one in the voucher, counted before lines are dropped.
      return [
        {
          id: GrvNum * 100 + index,
          plu: PLU,
          batchNumber: `${GrvNum}-${index + 1}`,
          qtyOnHand,
          expiryDate: expire,
          supplier: bought.supplier(supplier).SupplierName,
        },
      ]
    }),
  )
}

const daysFromNow = (days: number) => toDateText(addDays(new Date(), Math.round(days)))

/** Everything that names the item by its code follows it to the new one. */
export function renameItem(store: StoreData, item: StockItem, code: string): void {
  const old = item.PLU
  // Changes the rows in place, and only in fields that hold exactly the old code.
  const follow = <Row extends object>(rows: Row[], ...fields: (keyof Row)[]) => {
    for (const row of rows) for (const field of fields) if (row[field] === old) Object.assign(row, { [field]: code })
  }
  follow(recipesOf(store).rows, 'main')
  follow(
    recipesOf(store).rows.flatMap(({ links }) => links),
    'linkTo',
  )
  follow(casesOf(store).rows, 'parent', 'child')
  follow(barcodesOf(store).rows, 'plu')
  follow(imagesOf(store).rows, 'plu')
  follow(specialLinesOf(store).rows, 'plu', 'Plu')
  const { vouchers, orders } = purchasesOf(store)
  follow(
    vouchers.rows.flatMap(({ items }) => items),
    'PLU',
  )
  follow(
    orders.rows.flatMap(({ items }) => items),
    'plu',
  )
  // The item holds its code twice, and the two must stay equal.
  item.PLU = code
  item.StockSetting.StockCode = code
}
