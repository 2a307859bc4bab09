import { toNumber } from '@/core/values/numbers'
import { roundAmount } from '@/core/values/format'
import type { TaxLabelRecord } from '@/core/storage/records'
import type { StockItemRecord } from './stockItem'

/** A figure as a form field holds it: an empty one counts as 0. */
type Amount = number | string | null | undefined

/** The linked figures of one item. Percentages are taken on the amounts with VAT. */
export interface PriceFigures {
  /** Stored as `InclCost`, whatever that name says. */
  cost: number
  costWithVat: number
  sellingWithoutVat: number
  /** Stored as `SellingIncl`. */
  selling: number
  grossProfit: number
  markup: number
}

export interface PriceOptions {
  /** A fraction: 0.16 is 16 %. */
  rate: number
  /**
   * What the currency that the item sells in is worth in the store's, in which its cost is counted; 1 unless given. Without
   * it an item that costs K 100 and sells for $ 10 would pass for a loss.
   */
  exchange?: number
  /**
   * A form that creates an item adds a markup to the cost with VAT, and shows the one that the rounded price has. An item's own
   * page adds it to the cost before VAT, and leaves the percentage as it was typed.
   */
  isNew?: boolean
}

/** What stands: the cost and the price as the item is stored, both 0 for a new one. */
export type StoredPrices = Pick<StockItemRecord, 'InclCost' | 'SellingIncl'>

/** What somebody typed over them, as facts. `figuresOf` works out all else, so it doesn't matter what was typed first. */
export interface TypedPrices {
  cost?: { as: 'cost' | 'costWithVat'; value: number }
  price?: {
    as: 'selling' | 'sellingWithoutVat' | 'markup' | 'grossProfit'
    value: number
    /** The price that a percentage has become, where the item had one already: it stays when the cost is corrected. */
    selling?: number
  }
  /** Fields that are emptied or refuse their entry. They move nothing, and their form waits for them. */
  missing?: (keyof PriceFigures)[]
}

/** For an item whose tax label the store doesn't have. */
export const usualVatRate = 0.16

/** VAT rate of an item's label, which must match to the letter. */
export function vatRate(label: string | null | undefined, taxLabels: TaxLabelRecord[], otherwise = 0): number {
  const known = taxLabels.find(({ TaxLabel }) => TaxLabel === label)
  return known ? toNumber(known.TaxRate) : otherwise
}

export function withVat(amount: Amount, rate: number, decimals = 2): number {
  const net = toNumber(amount)
  return roundAmount(net + net * rate, decimals)
}

export function withoutVat(amount: Amount, rate: number, decimals = 2): number {
  return roundAmount(toNumber(amount) / (1 + rate), decimals)
}

/**
 * Profit in percent of the selling price, both with VAT or both without it. An item that costs nothing is all profit; one
 * that sells for nothing has none.
 */
export function grossProfit(cost: Amount, selling: Amount, decimals = 2): number {
  return profitShare(toNumber(cost), toNumber(selling), toNumber(selling), decimals)
}

/** Profit in percent of the cost, with the same two exceptions. */
export function markup(cost: Amount, selling: Amount, decimals = 2): number {
  return profitShare(toNumber(cost), toNumber(selling), toNumber(cost), decimals)
}

/** All prices of an item. A gross profit of 100 % has no selling price: that is then not a number. */
export function figuresOf(stored: StoredPrices, typed: TypedPrices, options: PriceOptions): PriceFigures {
  const { rate, exchange = 1, isNew } = options
  const { cost, costWithVat } = costsOf(stored, typed, rate)
  const { price } = typed
  const made = madeOf(stored, typed, options)
  let selling = price?.selling ?? made ?? toNumber(stored.SellingIncl)
  if (price?.as === 'selling') selling = price.value
  if (price?.as === 'sellingWithoutVat') selling = withVat(price.value, rate)
  const figures = {
    cost,
    costWithVat,
    selling,
    sellingWithoutVat: roundAmount(selling / (1 + rate)),
    grossProfit: grossProfit(costWithVat, selling * exchange),
    // A new item has no prices yet, and nothing follows from that.
    markup: isNew && !cost && !selling ? 0 : markup(costWithVat, selling * exchange),
  }
  const isAnotherNow = made !== undefined && (isNew || !Object.is(made, selling))
  return price && !isAnotherNow ? { ...figures, [price.as]: price.value } : figures
}

/** What is typed once a field holds this value, or null while it is emptied or refuses its entry. */
export function withTyped(
  stored: StoredPrices,
  typed: TypedPrices,
  field: keyof PriceFigures,
  value: number | null,
  options: PriceOptions,
): TypedPrices {
  const part = partOf(field)
  const missing = typed.missing?.filter((one) => one !== field) ?? []
  if (value === null)
    return { ...typed, ...(typed[part]?.as === field && { [part]: undefined }), missing: [...missing, field] }
  // A slip that is deleted at once changes nothing.
  if (typed.missing?.includes(field) && value === figuresOf(stored, typed, options)[field]) return { ...typed, missing }

  const others = { ...typed, [part]: undefined, missing: missing.filter((one) => partOf(one) !== part) }
  const next: TypedPrices = { ...others, [part]: { as: field, value } }
  const made = part === 'price' ? madeOf(stored, next, options) : undefined
  const isPercentage = field === 'markup' || field === 'grossProfit'
  if (isPercentage && (made === undefined || !toNumber(stored.SellingIncl))) return next
  // What the item has anyway isn't typed. Its percentage is rounded, and would lead to another price.
  if (value === figuresOf(stored, others, options)[field]) return others
  return isPercentage ? { ...next, price: { as: field, value, selling: made } } : next
}

/** What is still typed of an item that was saved or read again: nothing that a colleague's figure has taken the place of. */
export function stillTyped(
  record: StoredPrices,
  stored: StoredPrices,
  typed: TypedPrices,
  options: PriceOptions,
): TypedPrices {
  const { cost, selling } = figuresOf(stored, typed, options)
  const isSaved = selling === toNumber(stored.SellingIncl) && madeOf(stored, typed, options) !== undefined
  return {
    ...typed,
    cost: Object.is(cost, toNumber(record.InclCost, NaN)) ? typed.cost : undefined,
    price: Object.is(selling, toNumber(record.SellingIncl, NaN))
      ? typed.price && { ...typed.price, ...(isSaved && { selling }) }
      : undefined,
  }
}

/** The linked figures of the mass price editor, which takes its percentages on the amounts without VAT. */
export interface MassPriceFigures {
  /** Without VAT. */
  cost: number
  costIncl: number
  GP: number
  markup: number
  /** With VAT. */
  price: number
}

export type MassPriceField = Exclude<keyof MassPriceFigures, 'costIncl'>

export function massPriceFigures(cost: number, price: number, { rate, exchange = 1 }: PriceOptions): MassPriceFigures {
  const selling = withoutVat(price * exchange, rate)
  return { cost, price, costIncl: withVat(cost, rate), GP: grossProfit(cost, selling), markup: markup(cost, selling) }
}

/**
 * The price at a typed percentage. The mass price editor rounds only the price, where an item's own form rounds each step, so
 * the two can differ by a cent. That is intended.
 */
export function massPriceAt(
  typed: 'GP' | 'markup',
  value: number,
  cost: number,
  { rate, exchange = 1 }: PriceOptions,
): number {
  const selling = typed === 'markup' ? cost + (cost * value) / 100 : cost / (1 - value / 100)
  return roundAmount((selling * (1 + rate)) / exchange)
}

const partOf = (field: keyof PriceFigures) => (field === 'cost' || field === 'costWithVat' ? 'cost' : 'price')

function costsOf({ InclCost }: StoredPrices, { cost }: TypedPrices, rate: number) {
  if (cost?.as === 'costWithVat') return { cost: withoutVat(cost.value, rate), costWithVat: cost.value }
  const net = cost?.value ?? toNumber(InclCost)
  return { cost: net, costWithVat: withVat(net, rate) }
}

/** What a typed percentage makes of the cost. One of no cost makes no price, and waits. */
function madeOf(stored: StoredPrices, typed: TypedPrices, options: PriceOptions): number | undefined {
  const { rate, exchange = 1, isNew } = options
  const { cost, costWithVat } = costsOf(stored, typed, rate)
  const { as, value } = typed.price ?? { value: 0 }
  if (!cost || typed.missing?.some((field) => partOf(field) === 'cost')) return undefined
  if (as === 'grossProfit') return roundAmount(costWithVat / (1 - value / 100) / exchange)
  if (as !== 'markup') return undefined
  if (isNew) return roundAmount((costWithVat + costWithVat * (value / 100)) / exchange)
  return roundAmount(roundAmount((cost + cost * (value / 100)) / exchange) * (1 + rate))
}

function profitShare(cost: number, selling: number, share: number, decimals: number): number {
  if (cost === 0) return 100
  if (selling === 0) return 0
  return roundAmount(((selling - cost) / Math.abs(share)) * 100, decimals)
}
