/*
 * Changes one setting, or a price by a rule, on the items of a category or of the whole store, and
 * turns the price list into a workbook and back. A mass update picks its change by the type in the
 * request, collects the items in scope and runs that change on them one by one. Reading a workbook
 * changes no stock; it hands the rows back to the caller.
 */
import { roundAmount } from '../../src/core/values/format.ts'
import type { StockItem } from '../catalogue/catalogue.data.ts'
import { isBelow, withWords } from '../catalogue/stock.ts'
import type { Demo } from '../demo.ts'
import { refuse } from '../serviceRoutes.ts'
import { readWorkbook, workbook } from '../workbook.ts'
import type { StoreData } from '../world/world.ts'

interface Scope {
  mainCategory?: string
  subCategory?: string
  sub2Category?: string
}

interface Update {
  Printer: string
  cookingLink: number | ''
  taxCode: string
  priceUpdate: Record<'updateFrom' | 'priceToUpdate' | 'value', string> &
    Record<'isIncrease' | 'isPercentage', boolean | ''> & { rounding: number | '' }
  flagUpdate: Record<string, boolean | number>
}

/**
 * Export and import share this order. The import takes the cells by position in this list, so a
 * column moved here must move in both handlers.
 */
const priceColumns = ['PLU', 'Description', 'Unit', 'Cost Excl', 'Selling Incl']

/** The price list as a workbook, and one setting for a whole category. */
export function massUpdateServices({ franchise, franchiseSpring, stockTemplates }: Demo): void {
  stockTemplates.get('excel/exportMassPriceEditTemplate/:db', ({ store }) =>
    workbook(
      'price_list',
      priceColumns,
      withWords(store, '').map((item) => [
        item.PLU,
        item.Description,
        item.Description2,
        item.InclCost,
        item.SellingIncl,
      ]),
    ),
  )
  franchiseSpring.post('stockImport/:db/readMassPriceEditFile', async ({ store, body }) =>
    (await readWorkbook(body.file)).map((row) => {
      // A row without a PLU column shows that another workbook was uploaded.
      if (!('PLU' in row)) throw refuse(400, 'The workbook is not a price list')
      const [PLU, Description, Description2, cost, price] = priceColumns.map((column) => row[column])
      return { PLU, Description, Description2, cost, price, TaxLabels: store.stock.find(PLU)?.TaxLabels }
    }),
  )

  franchise.post('massupdates/:db', ({ store, body }) => {
    if (!body.allItems && !body.mainCategory) throw refuse(400, 'Choose a category, or all products')
    const change = changes[body.type]
    if (!change) throw refuse(400, 'Unknown kind of update')
    // For all products the scope is empty, so a category left in the body plays no part.
    const items = itemsIn(store, body.allItems ? {} : body)
    // The update is the same for each item and is checked before anything is assigned, so a blank
    // field is refused at the first item, with none changed.
    for (const item of items) change(item, body)
    return { success: true, updated: items.length }
  })
  franchise.get('scale-items/:db', ({ store, query }) =>
    itemsIn(store, query).filter(({ StockSetting }) => StockSetting.Scale),
  )
}

const itemsIn = (store: StoreData, { mainCategory, subCategory, sub2Category }: Scope) =>
  withWords(store, '').filter((item) =>
    isBelow(item, { Department: mainCategory, SubDep: subCategory, Subdep2: sub2Category }),
  )

/**
 * Keyed by the type that the request names; a new kind of update needs an entry here.
 */
const changes: Record<string, (item: StockItem, update: Update) => unknown> = {
  printer: (item, { Printer }) => (item.StockSetting.Printer = given(Printer, 'Choose a printer')),
  cookingLink: (item, { cookingLink }) => (item.StockSetting.CookingLink = given(cookingLink, 'Choose an instruction')),
  taxLabel: (item, { taxCode }) => (item.TaxLabels = given(taxCode, 'Choose a tax label')),
  priceChange(item, { priceUpdate }) {
    // The whole form is checked before the price is touched. An unticked box is false, not blank,
    // and passes.
    for (const field of Object.values(priceUpdate)) given(field, 'Fill in every field of the price change')
    const { isIncrease, isPercentage, rounding, updateFrom, priceToUpdate, value } = priceUpdate
    // The source and the target may be different fields, so a selling price can be derived from a
    // cost.
    const base = Number(item[updateFrom])
    // With a base of 200 and a value of 10, a percentage gives a step of 20 and a plain amount a
    // step of 10.
    const step = isPercentage ? (base * Number(value)) / 100 : Number(value)
    // A decrease larger than the base ends at 0, not below it.
    item[priceToUpdate] = Math.max(0, roundAmount(isIncrease ? base + step : base - step, Number(rounding)))
  },
  // Each flag listed here is overwritten, so one missing from the update becomes undefined and
  // doesn't keep its old value.
  itemFlags: (item, { flagUpdate: flags }) =>
    Object.assign(item.StockSetting, {
      Scale: flags.scaleItem,
      AskForPrice: flags.askForPrice,
      askForDesc: flags.askForDescription,
      getQtyFromPrice: flags.getQtyFromPrice,
      Empty: flags.emptyItem,
      NonStock: flags.serviceItem,
      WeighedBC: flags.weighedBC,
      BB: flags.bestBefore,
      hotKey: flags.hotKey,
    }),
}

/**
 * Refuses just the empty string, the mark of a field left blank; 0 and false are real choices and
 * pass.
 */
function given<Value>(value: Value | '', refusal: string): Value {
  if (value === '') throw refuse(400, refusal)
  return value
}
