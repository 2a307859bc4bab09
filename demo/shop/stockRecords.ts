/*
 * Keeps what a store records about its items beyond the stock rows: recipes, cases, barcodes,
 * pictures, specials and batches. Each accessor fetches one table of the store; some start empty,
 * others are filled from the stock. The tables name an item by its code and hold no reference to
 * it, which is why renameItem has to walk through all of them when a code changes.
 */
import { addDays } from 'date-fns'
import type { StockItem } from './catalogue.ts'
import { cents } from './figures.ts'
import { localDay } from './sales.ts'
import type { StoreData } from './world.ts'

/** What a made item takes. One batch yields `mainQty` of it. */
export interface Recipe {
  main: string
  mainQty: number
  links: { linkTo: string; linkQty: number }[]
  lastModified: string
}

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

export interface SpecialLine {
  id: number
  specialID: string
  /**
   * Specials 1 and 2 spell it Plu and special 3 plu, so code that looks for an item must check
   * both.
   */
  Plu?: string
  plu?: string
  [field: string]: unknown
}

export interface Batch {
  id: number
  plu: string
  batchNumber: string
  /**
   * A starting batch holds a third of the item's stock, but at least 1.
   */
  qtyOnHand: number
  /**
   * The first starting batch ran out four days ago and each next one lies 1.3 days later, rounded
   * to -4, -3, -1, 0 and so on. The first three are therefore past their date.
   */
  expiryDate: string
  supplier: string
}

export const casesOf = (store: StoreData) => store.table<CaseLink>('cases', () => [], 'parent')
export const barcodesOf = (store: StoreData) => store.table<Barcode>('barcodes')
export const imagesOf = (store: StoreData) => store.table<ItemImage>('itemImages', () => [], 'plu')

/** What is on the first three specials: cheaper items, three for the price of less, and a pair that is sold together. */
export const specialLinesOf = (store: StoreData) =>
  store.table<SpecialLine>('specialLines', () => {
    // Places are positions in the stock list, and those beyond its end are dropped. The place also
    // serves as id, so no two specials may use the same one.
    const lines = (specialID: string, places: number[], line: (item: StockItem, index: number) => object) =>
      places.filter((place) => store.stock.rows[place]).map((place, index) => {
        const item = store.stock.rows[place]!
        return { id: place, specialID, NormalPrice: item.SellingIncl, ...line(item, index) }
      })
    // An item at 20.00 costs 18.00 in special 1, three of it cost 50.00 in special 2, and in
    // special 3 it costs 17.00.
    return [
      ...lines('1', [3, 4, 5, 6, 7], ({ PLU, Description, SellingIncl }) => ({ Plu: PLU, PluDescription: Description, SpePrice: cents(SellingIncl * 0.9) })),
      ...lines('2', [12, 13, 14], ({ PLU, Description, SellingIncl }) => ({ Plu: PLU, PluDescription: Description, HowMany: 3, Price: cents(SellingIncl * 2.5) })),
      ...lines('3', [17, 18], ({ PLU, Description, SellingIncl }, index) => ({ plu: PLU, description: Description, group: index + 1, special_ID: '3', Price: cents(SellingIncl * 0.85) })),
    ]
  })

/** The bakery makes its goods from flour, sugar and oil. */
export const recipesOf = (store: StoreData) =>
  store.table<Recipe>('recipes', () => {
    // An ingredient that the store does not stock is left out, and the next one moves up to its
    // place.
    const ingredients = ['Cake Flour', 'White Sugar', 'Sunflower Oil']
      .map((name) => store.stock.rows.find(({ Description }) => Description.includes(name)))
      .filter((item) => item !== undefined)
    // Quantities fall with the place of the ingredient: 1.2, 0.6 and 0.4 for a batch of 20.
    return store.stock.rows.filter(({ StockSetting }) => StockSetting.Made).map(({ PLU }, index) => ({
      main: PLU,
      mainQty: 20,
      links: ingredients.map((item, place) => ({ linkTo: item.PLU, linkQty: Number((1.2 / (place + 1)).toFixed(3)) })),
      lastModified: daysFromNow(-3 * (index % 40)),
    }))
  }, 'main')

/** Chilled and fresh goods came in batches, some of which are past their date. */
export const batchesOf = (store: StoreData) =>
  store.table<Batch>('batches', () =>
    store.stock.rows.filter(({ Department, QTY }) => perishable.test(Department) && QTY > 0).slice(0, 60).map((item, index) => ({
      id: index + 1,
      plu: item.PLU,
      batchNumber: `B${2600 + index}`,
      qtyOnHand: Math.max(1, Math.round(item.QTY / 3)),
      expiryDate: daysFromNow(-4 + index * 1.3),
      supplier: ['Kafue Dairies', 'Chisamba Farms', 'Lusaka Fresh Market'][index % 3]!,
    })))

const perishable = /dairy|bakery|butcher|fresh|fruit|chilled/i

const daysFromNow = (days: number) => localDay(addDays(new Date(), Math.round(days)))

/** Everything that names the item by its code follows it to the new one. */
export function renameItem(store: StoreData, item: StockItem, code: string): void {
  const old = item.PLU
  // Compares each named field on its own, so a case link can change on both sides. Rows without
  // the field are left alone.
  const follow = <Row extends object>(rows: Row[], ...fields: (keyof Row)[]) => {
    for (const row of rows) for (const field of fields) if (row[field] === old) Object.assign(row, { [field]: code })
  }
  follow(recipesOf(store).rows, 'main')
  // flatMap collects the link objects themselves, so changing them changes the recipes.
  follow(recipesOf(store).rows.flatMap(({ links }) => links), 'linkTo')
  follow(casesOf(store).rows, 'parent', 'child')
  follow(barcodesOf(store).rows, 'plu')
  follow(imagesOf(store).rows, 'plu')
  follow(specialLinesOf(store).rows, 'plu', 'Plu')
  follow(batchesOf(store).rows, 'plu')
  item.PLU = code
  // StockCode repeats the PLU, and the two are kept equal.
  item.StockSetting.StockCode = code
}
