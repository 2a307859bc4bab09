import { toNumber } from '@/core/values/numbers'
import { roundAmount } from '@/core/values/format'
import { grossProfit, markup, withVat, withoutVat } from './prices'
import type { StockItemRecord } from './stockItem'

/** What stands: the cost and the price as the item is stored, both 0 for a new one. */
export type StoredPrices = Pick<StockItemRecord, 'InclCost' | 'SellingIncl'>

/** What somebody typed over them, as facts. All else is worked out by `figuresOf`, so it doesn't matter what came first. */
export interface TypedPrices {
  /** With VAT or without it. */
  cost?: Fact
  /** A selling price, with VAT or without it, or a percentage. */
  price?: Fact
  /** Fields that are emptied or refuse their entry. They move nothing, and their form waits for them. */
  missing?: PriceFigure[]
}

interface Fact {
  as: PriceFigure
  value: number
  /** The price that a percentage has made, once it stands. */
  selling?: number
  /** What was typed before in another field. It holds again once this one is emptied or refused. */
  over?: Fact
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

/**
 * All prices of an item. It sells at the stored price, unless another one is typed. A typed percentage makes a price of the
 * cost. Where the item had a price before, the new one stands when the cost is corrected; else it follows the cost until the
 * item is saved. A gross profit of 100 % has no selling price: that is then not a number.
 */
export function figuresOf(stored: StoredPrices, typed: TypedPrices, options: PriceOptions): PriceFigures {
  const { rate, exchange = 1, formulas } = options
  const costs = costsOf(stored, typed, rate)
  const made = madeOfCost(stored, typed, options)
  const selling = sellingOf(stored, typed.price, made, rate)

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

function sellingOf(stored: StoredPrices, price: Fact | undefined, made: number | undefined, rate: number): number {
  if (!price) return toNumber(stored.SellingIncl)
  if (price.as === 'selling') return price.value
  if (price.as === 'sellingWithoutVat') return withVat(price.value, rate)
  return price.selling ?? made ?? sellingOf(stored, price.over, undefined, rate)
}

/** The price that a typed percentage makes of the cost. One of no cost makes none, and waits: the price before it stays. */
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
const isPercentage = (field: PriceFigure) => field === 'markup' || field === 'grossProfit'

/** What is typed once a field holds this value, or null while it is emptied or refuses its entry. */
export function withTyped(
  stored: StoredPrices,
  typed: TypedPrices,
  field: PriceFigure,
  value: number | null,
  options: PriceOptions,
): TypedPrices {
  const part = isCost(field) ? 'cost' : 'price'
  const over = besides(field, typed[part])
  const missing = (typed.missing ?? []).filter((one) => one !== field)
  const before: TypedPrices = { ...typed, [part]: over, missing }
  if (value === null) return { ...before, missing: [...missing, field] }

  const fact = { as: field, value, over }
  const next = { ...before, [part]: fact, missing: missing.filter((one) => isCost(one) !== isCost(field)) }
  const selling = madeOfCost(stored, next, options)
  if (isPercentage(field) && selling === undefined) return next
  // What the item has anyway isn't typed. Reckoned from its rounded markup, it would get another price.
  const standing = figuresOf(stored, before, options)
  const hasPrice = standing.selling && !followsCost(before)
  if (value === standing[field] && (part === 'cost' || hasPrice)) return before
  return isPercentage(field) && toNumber(stored.SellingIncl) ? { ...next, price: { ...fact, selling } } : next
}

/** What was typed in other fields. */
function besides(field: PriceFigure, fact: Fact | undefined): Fact | undefined {
  if (!fact) return undefined
  const over = besides(field, fact.over)
  return fact.as === field ? over : { ...fact, over }
}

/** Whether the price is a percentage of what the item costs until it is saved, also while nobody knows that. */
export const followsCost = ({ price }: TypedPrices) => price && isPercentage(price.as) && price.selling === undefined

/**
 * What is typed of an item once it was saved or read again as this `record`, whose cost and price hold: a colleague's figure
 * may have been chosen, and what a colleague has changed beside them moves neither. A saved price is the item's own, however
 * it was typed; only a percentage still stands in its field.
 */
export function stillTyped(
  record: StoredPrices,
  stored: StoredPrices,
  typed: TypedPrices,
  options: PriceOptions,
): TypedPrices {
  const { price } = typed
  const { cost, selling } = figuresOf(stored, typed, options)
  const [newCost, newSelling] = [toNumber(record.InclCost, cost), toNumber(record.SellingIncl, selling)]
  const isSaved = selling && selling === toNumber(stored.SellingIncl) && !typed.missing?.some(isCost)
  const saved = price && isPercentage(price.as) ? { ...price, selling, over: undefined } : undefined
  // The cost that a percentage has waited for may have come.
  const holds = Object.is(selling, newSelling) || (!newSelling && followsCost(typed))
  const left = isSaved ? saved : price
  return {
    ...typed,
    cost: Object.is(cost, newCost) ? typed.cost : { as: 'cost', value: newCost },
    price: holds ? left : { as: 'selling', value: newSelling },
  }
}

/**
 * The same in a list, whose item was read again and costs something else `now` than `before`: a price that a percentage has
 * made of the stored cost is made of the new one, since both go out together. Any other price stays.
 */
export function madeAnew(
  typed: TypedPrices,
  before: StoredPrices & PriceOptions,
  now: StoredPrices & PriceOptions,
): TypedPrices {
  const { cost, price } = typed
  if (cost || price?.selling === undefined || price.selling !== madeOfCost(before, { price }, before)) return typed
  return { ...typed, price: { ...price, selling: madeOfCost(now, { price }, now) } }
}
