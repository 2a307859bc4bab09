import { toNumber } from '@/core/values/numbers'
import { roundAmount } from '@/core/values/format'
import { grossProfit, markup, withVat, withoutVat } from './prices'
import type { StockItemRecord } from './stockItem'

/** What stands: the cost and the price as the item is stored, both 0 for a new one. */
export type StoredPrices = Pick<StockItemRecord, 'InclCost' | 'SellingIncl'>

/** What somebody typed over them, as facts. All else is worked out by `figuresOf`, so it doesn't matter what came first. */
export interface TypedPrices {
  cost?: { as: 'cost' | 'costWithVat'; value: number }
  price?: {
    as: 'selling' | 'sellingWithoutVat' | Percentage
    value: number
    /** The price that a percentage has become, where the item had one already. It stays when the cost is corrected. */
    selling?: number
  }
  /** Fields that are emptied or refuse their entry. They move nothing, and their form waits for them. */
  missing?: PriceFigure[]
}

/** The linked figures of one item. */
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

export type PriceFigure = keyof PriceFigures
type Percentage = 'markup' | 'grossProfit'

export interface PriceOptions {
  /** A fraction: 0.16 is 16 %. */
  rate: number
  /**
   * What the currency that the item sells in is worth in the store's, in which its cost is counted; 1 unless given. Without
   * it an item that costs K 100 and sells for $ 10 would pass for a loss.
   */
  exchange?: number
  /**
   * Whose way of reckoning holds for percentages; an item's own page unless given. They round differently, so their prices can
   * differ by a cent. That is intended.
   */
  formulas?: 'item' | 'newItem' | 'list'
}

/** All prices of an item. A gross profit of 100 % has no selling price: that is then not a number. */
export function figuresOf(stored: StoredPrices, typed: TypedPrices, options: PriceOptions): PriceFigures {
  const { rate, exchange = 1, formulas } = options
  const costs = costsOf(stored, typed, rate)
  const made = madeOfCost(stored, typed, options)
  const selling = sellingOf(stored, typed, made, rate)

  // The list takes its percentages on the amounts without VAT.
  const [cost, worth] =
    formulas === 'list' ? [costs.cost, withoutVat(selling * exchange, rate)] : [costs.costWithVat, selling * exchange]
  const figures = {
    ...costs,
    selling,
    sellingWithoutVat: roundAmount(selling / (1 + rate)),
    grossProfit: grossProfit(cost, worth),
    // A new item has no prices yet, and nothing follows from that.
    markup: formulas === 'newItem' && !cost && !selling ? 0 : markup(cost, worth),
  }
  // What was typed stays in its field. Only a percentage gives way: to the cost, and in a new item to the rounded price.
  const { price } = typed
  const hasGivenWay = made !== undefined && (formulas === 'newItem' || !Object.is(made, selling))
  return price && !hasGivenWay ? { ...figures, [price.as]: price.value } : figures
}

function costsOf({ InclCost }: StoredPrices, { cost }: TypedPrices, rate: number) {
  if (cost?.as === 'costWithVat') return { cost: withoutVat(cost.value, rate), costWithVat: cost.value }
  const net = cost?.value ?? toNumber(InclCost)
  return { cost: net, costWithVat: withVat(net, rate) }
}

function sellingOf({ SellingIncl }: StoredPrices, { price }: TypedPrices, made: number | undefined, rate: number) {
  if (price?.as === 'selling') return price.value
  if (price?.as === 'sellingWithoutVat') return withVat(price.value, rate)
  return price?.selling ?? made ?? toNumber(SellingIncl)
}

/** The price that a typed percentage makes of the cost. One of no cost makes none, and waits. */
function madeOfCost(stored: StoredPrices, typed: TypedPrices, options: PriceOptions): number | undefined {
  const { price, missing } = typed
  if (!price || !isPercentage(price.as) || missing?.some(isCost)) return undefined
  const { rate, exchange = 1, formulas } = options
  const { cost, costWithVat } = costsOf(stored, typed, rate)
  if (!cost) return undefined
  const { as, value } = price
  if (formulas === 'list') {
    const selling = as === 'markup' ? cost + (cost * value) / 100 : cost / (1 - value / 100)
    return roundAmount((selling * (1 + rate)) / exchange)
  }
  if (as === 'grossProfit') return roundAmount(costWithVat / (1 - value / 100) / exchange)
  if (formulas === 'newItem') return roundAmount((costWithVat + costWithVat * (value / 100)) / exchange)
  return roundAmount(roundAmount((cost + cost * (value / 100)) / exchange) * (1 + rate))
}

const isCost = (field: PriceFigure) => field === 'cost' || field === 'costWithVat'
const isPercentage = (field: PriceFigure): field is Percentage => field === 'markup' || field === 'grossProfit'

/** What is typed once a field holds this value, or null while it is emptied or refuses its entry. */
export function withTyped(
  stored: StoredPrices,
  typed: TypedPrices,
  field: PriceFigure,
  value: number | null,
  options: PriceOptions,
): TypedPrices {
  const part = isCost(field) ? 'cost' : 'price'
  const missing = typed.missing?.filter((one) => one !== field) ?? []
  if (value === null)
    return { ...typed, ...(typed[part]?.as === field && { [part]: undefined }), missing: [...missing, field] }
  // A slip that is deleted at once changes nothing.
  if (typed.missing?.includes(field) && value === figuresOf(stored, typed, options)[field]) return { ...typed, missing }

  const others = { ...typed, [part]: undefined, missing: missing.filter((one) => isCost(one) !== isCost(field)) }
  const next: TypedPrices = { ...others, [part]: { as: field, value } }
  const selling = isPercentage(field) ? madeOfCost(stored, next, options) : undefined
  if (isPercentage(field) && (selling === undefined || !toNumber(stored.SellingIncl))) return next
  // What the item has anyway isn't typed. Its percentage is rounded, and would lead to another price.
  if (value === figuresOf(stored, others, options)[field]) return others
  return isPercentage(field) ? { ...next, price: { as: field, value, selling } } : next
}

/** What is still typed of an item that was saved or read again: nothing that a colleague's figure has taken the place of. */
export function stillTyped(
  record: StoredPrices,
  stored: StoredPrices,
  typed: TypedPrices,
  options: PriceOptions,
): TypedPrices {
  const { cost, selling } = figuresOf(stored, typed, options)
  const isSaved = selling === toNumber(stored.SellingIncl) && madeOfCost(stored, typed, options) !== undefined
  return {
    ...typed,
    cost: Object.is(cost, toNumber(record.InclCost, NaN)) ? typed.cost : undefined,
    price: Object.is(selling, toNumber(record.SellingIncl, NaN))
      ? typed.price && { ...typed.price, ...(isSaved && { selling }) }
      : undefined,
  }
}
