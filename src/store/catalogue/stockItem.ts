import type { Destination } from '@/core/navigation/destination'
import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { isValidString, toPascalCase } from '@/core/values/format'

/** An item's code, typed or scanned. Services send codes of digits as texts and as numbers. */
export type ItemCode = string | number

/** One product of one store, with the services' own field names. Items are read and saved whole. */
export interface StockItemRecord {
  PLU: ItemCode
  Description: string
  /** Unit of measure in words. */
  Description2: string
  /** The three category levels. */
  Department: string
  SubDep: string
  Subdep2: string
  TaxLabels: string
  /** Unit cost WITHOUT VAT, whatever its name says. On orders and deliveries, the same name stands for the cost with VAT. */
  InclCost: number
  /** Selling price with VAT, in the item's currency. */
  SellingIncl: number
  Price1: number
  Price2: number
  Price3: number
  Price4: number
  Price5: number
  /** Gross profit, in percent of the selling price. */
  GP?: number
  QTY: number
  Shelf?: number | string
  Bin?: number | string
  /** Cubic metres. */
  SIZE?: number | string
  /** Kilograms. */
  weight?: number
  /** 1 when the item is on the till's fast line. */
  FastLine: number | boolean
  archived: boolean
  Deleted?: boolean
  /** Id of the currency that `SellingIncl` is in. */
  currency?: number
  countryOfOrigin?: string
  consignement: boolean
  /** Code of the supplier who owns the goods until they are sold. */
  consignmentSupplier: string
  package_unit: string | null
  unit_of_measure: string | null
  CreatedDate?: string
  image?: string
  Image?: string
  StockSetting: StockSettingRecord
}

/** What the till, the kitchen and the scale do with an item. */
export interface StockSettingRecord {
  StockCode?: ItemCode
  AskForPrice: boolean
  getQtyFromPrice?: boolean
  askForDesc: boolean
  askForPriceDesc: boolean
  /** A service: it keeps no stock. */
  NonStock: boolean
  password_protected?: boolean
  /** Recommended retail price, for tax label B. */
  mtv?: number
  /** Days until the item is past its best, printed by the scale. */
  BB?: number
  /** Minutes. */
  prep_time?: number
  order_location?: number
  /** Preparation instruction: 0 is none, 10000 a custom one. */
  CookingLink?: number
  Scale: boolean
  WeighedBC: boolean
  /** The item is a case of single items. */
  OfCase?: boolean
  /** The item is a single one out of a case. Both spellings occur; where a record has both, they go back alike. */
  CaseItem?: boolean
  caseItem?: boolean
  /** Made from a recipe. */
  Made: boolean
  /** Kitchen printer: "0" none, 1 to 5, "1000" a digital order location. */
  Printer?: string | number
  minLevel?: number
  maxLevel?: number
  Empty?: boolean
  tourism?: boolean
  lpoVatPreprocessed?: boolean
  /** The scale's button, 1 to 226; 0 is none. */
  hotKey?: number
}

/** An item as the stock search lists it. */
export interface StockRow extends StockItemRecord {
  minLevel: number
  rateOfSale: number
  weeksOfStock: number
  /** Symbol of the currency of its selling price. */
  symbol: string
}

/** What the create screen starts with. */
export function newStockItem(): StockItemRecord {
  return {
    PLU: Date.now(),
    Description: '',
    Description2: '',
    Department: '',
    SubDep: '',
    Subdep2: '',
    TaxLabels: 'A',
    InclCost: 0,
    SellingIncl: 0,
    Price1: 0,
    Price2: 0,
    Price3: 0,
    Price4: 0,
    Price5: 0,
    QTY: 0,
    FastLine: 0,
    archived: false,
    countryOfOrigin: 'ZM',
    consignement: false,
    consignmentSupplier: '',
    package_unit: null,
    unit_of_measure: null,
    StockSetting: { ...plainSettings },
  }
}

/** A loaded item, complete enough to be edited: older ones lack settings, a country or a currency. */
export function forEditing(item: StockItemRecord, baseCurrencyId: number | undefined): StockItemRecord {
  return {
    ...item,
    Department: toPascalCase(item.Department ?? ''),
    SubDep: toPascalCase(item.SubDep ?? ''),
    Subdep2: toPascalCase(item.Subdep2 ?? ''),
    countryOfOrigin: isValidString(item.countryOfOrigin) ? item.countryOfOrigin : 'ZM',
    currency: item.currency ?? baseCurrencyId,
    StockSetting: item.StockSetting ?? settingsOf(item.PLU),
  }
}

const plainSettings: StockSettingRecord = {
  AskForPrice: false,
  askForDesc: false,
  askForPriceDesc: false,
  NonStock: false,
  mtv: 0,
  BB: 0,
  Scale: false,
  WeighedBC: false,
  Made: false,
}

function settingsOf(StockCode: ItemCode): StockSettingRecord {
  return {
    ...plainSettings,
    StockCode,
    prep_time: 0,
    order_location: 0,
    CookingLink: 0,
    OfCase: false,
    caseItem: false,
    Printer: '0',
    minLevel: 0,
    maxLevel: 0,
    Empty: false,
    hotKey: 0,
  }
}

/** The code that a new item gets: codes hold no apostrophes. */
export const newItemCode = (typed: ItemCode) => String(typed).replaceAll("'", '').trim()

/** Why no item can have this code; nothing when one can. Browsers read "." and ".." in an address as steps through it. */
export function codeProblem(code: string): string | undefined {
  if (!code) return 'Please enter a stock code.'
  if (code === '.' || code === '..') return `"${code}" can't be a stock code.`
}

/**
 * An item as it is sent. A store that isn't registered for VAT sells everything under label A; while nobody knows whether
 * it is, the item keeps its label.
 */
export function readyToSave(item: StockItemRecord, isVatRegistered: boolean | undefined): StockItemRecord {
  const { image: _image, Image: _Image, CreatedDate: _created, ...rest } = item
  const { AskForPrice, askForDesc, NonStock, CaseItem, caseItem } = item.StockSetting
  return {
    ...rest,
    FastLine: isSet(item.FastLine) ? 1 : 0,
    InclCost: toNumber(item.InclCost),
    QTY: isSet(NonStock) ? 0 : toNumber(item.QTY),
    TaxLabels: isVatRegistered === false || item.TaxLabels === 'TOT' ? 'A' : item.TaxLabels,
    StockSetting: {
      ...item.StockSetting,
      StockCode: item.PLU,
      askForPriceDesc: isSet(AskForPrice) && isSet(askForDesc),
      ...(caseItem !== undefined && { caseItem: CaseItem ?? caseItem }),
    },
  }
}

export interface SavingProblem {
  title?: string
  text: string
}

const nameProblem = { text: 'Please enter the name of the item.' }

/** Why an item that is ready to be sent can't be saved; null when it can. */
export function savingProblem(
  item: StockItemRecord,
  { wasArchived = false, hasPackaging = false, isVatUnknown = false } = {},
): SavingProblem | null {
  const { mtv, minLevel, maxLevel } = item.StockSetting
  if (!item.Description?.trim()) return nameProblem
  if (wasArchived && isSet(item.archived)) return { text: 'Item is archived. Unarchive to save changes.' }
  // While nobody knows the registration, the form shows neither the label nor this price.
  if (!isVatUnknown && item.TaxLabels === 'B' && mtv !== undefined && toNumber(mtv) <= 0) {
    return {
      title: 'Invalid Recommended Retail',
      text: 'The recommended retail price cannot be 0 or less when Tax Label is B.',
    }
  }
  if (toNumber(minLevel) > 0 && toNumber(maxLevel) <= toNumber(minLevel)) {
    return { title: 'Invalid Ideal Stock QTY', text: 'Ideal Stock QTY must be greater than Minimum Stock QTY.' }
  }
  return hasPackaging ? packagingProblem(item) : null
}

/** A new item needs less than an edited one. */
export function creatingProblem(item: StockItemRecord, { hasPackaging = false } = {}): SavingProblem | null {
  if (!item.Description?.trim()) return nameProblem
  return hasPackaging ? packagingProblem(item) : null
}

/** Packaging and unit of measure must be given together or not at all. */
function packagingProblem({ package_unit, unit_of_measure }: StockItemRecord): SavingProblem | null {
  if (!package_unit) return { text: 'Please set Item Packaging' }
  return unit_of_measure ? null : { text: 'Please set Item Unit of Measure' }
}

/** The edit screen of an item. It decodes the code once more than the address does, for links that come encoded from elsewhere. */
export function itemRoute(plu: ItemCode): Destination {
  const code = String(plu)
  return { name: 'stock-edit', query: { plu: code.includes('%') ? encodeURIComponent(code) : code } }
}

/** The item code of an address, which may have been encoded twice. */
export function codeFromRoute(plu: unknown): string {
  const code = String(plu ?? '')
  try {
    return decodeURIComponent(code)
  } catch {
    return code
  }
}
