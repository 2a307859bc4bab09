import { toNumber } from '@/core/values/numbers'
import { roundAmount } from '@/core/values/format'
import type { TaxLabelRecord } from '@/core/storage/records'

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
  /** Money has 2 decimals; a unit cost on a delivery may need more. */
  decimals?: number
  /** What a typed markup is added to: the cost before VAT, so that VAT comes on top, or the cost with VAT. */
  markupOn?: 'cost' | 'costWithVat'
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

/** Figures of an item as it is stored. */
export function priceFigures(cost: Amount, selling: Amount, options: PriceOptions): PriceFigures {
  const { rate, decimals } = options
  const prices = {
    cost: toNumber(cost),
    costWithVat: withVat(cost, rate, decimals),
    selling: toNumber(selling),
    sellingWithoutVat: withoutVat(selling, rate, decimals),
  }
  return { ...prices, ...profits(prices, options) }
}

/** What the two prices leave, in percent. */
export function profits(
  { costWithVat, selling }: Pick<PriceFigures, 'costWithVat' | 'selling'>,
  { exchange = 1, decimals }: PriceOptions,
): Pick<PriceFigures, 'grossProfit' | 'markup'> {
  const worth = selling * exchange
  return { grossProfit: grossProfit(costWithVat, worth, decimals), markup: markup(costWithVat, worth, decimals) }
}

/**
 * What the other figures become when one is typed; the typed one stays as it is. A gross profit of 100 % has no selling
 * price: the price is then not a number.
 */
export function repriced(
  figures: PriceFigures,
  typed: keyof PriceFigures,
  value: Amount,
  options: PriceOptions,
): PriceFigures {
  const { rate, decimals } = options
  const next = { ...figures, [typed]: toNumber(value) }
  if (typed === 'cost') next.costWithVat = withVat(value, rate, decimals)
  else if (typed === 'costWithVat') next.cost = withoutVat(value, rate, decimals)
  else if (typed === 'selling') next.sellingWithoutVat = withoutVat(value, rate, decimals)
  else if (typed === 'sellingWithoutVat') next.selling = withVat(value, rate, decimals)
  else Object.assign(next, typed === 'markup' ? sellingAt(next, options) : sellingFor(next, options))

  const isShare = typed === 'grossProfit' || typed === 'markup'
  return { ...next, ...profits(next, options), ...(isShare && { [typed]: next[typed] }) }
}

/** Which of the two costs and of the two selling prices were typed last: those stay when the tax rate changes. */
export interface LastTyped {
  cost: 'cost' | 'costWithVat'
  selling: 'selling' | 'sellingWithoutVat'
  /** What the selling price was reckoned from. A cost that comes later makes the price of it where there is none yet. */
  share?: { key: 'markup' | 'grossProfit'; value: number | null }
}

/** The prices of an item in a form. The item itself doesn't tell which of them were typed. */
export interface PriceEntry {
  figures: PriceFigures
  typed: LastTyped
}

/** What another tax rate or currency moves: no price that was typed. */
export function atOtherRate(figures: PriceFigures, typed: LastTyped, options: PriceOptions): PriceFigures {
  const { rate, decimals } = options
  const next = { ...figures }
  if (typed.cost === 'cost') next.costWithVat = withVat(figures.cost, rate, decimals)
  else next.cost = withoutVat(figures.costWithVat, rate, decimals)
  if (typed.selling === 'selling') next.sellingWithoutVat = withoutVat(figures.selling, rate, decimals)
  else next.selling = withVat(figures.sellingWithoutVat, rate, decimals)
  // A new item has no prices yet, and nothing follows from that.
  return next.costWithVat || next.selling ? { ...next, ...profits(next, options) } : next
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

function sellingFor(
  { costWithVat, grossProfit: wanted }: PriceFigures,
  { rate, exchange = 1, decimals }: PriceOptions,
) {
  const selling = roundAmount(costWithVat / (1 - wanted / 100) / exchange, decimals)
  return { selling, sellingWithoutVat: roundAmount(selling / (1 + rate), decimals) }
}

function sellingAt(
  { cost, costWithVat, markup: wanted }: PriceFigures,
  { rate, exchange = 1, decimals, markupOn = 'cost' }: PriceOptions,
) {
  if (markupOn === 'costWithVat') {
    const selling = roundAmount((costWithVat + costWithVat * (wanted / 100)) / exchange, decimals)
    return { selling, sellingWithoutVat: withoutVat(selling, rate, decimals) }
  }
  const sellingWithoutVat = roundAmount((cost + cost * (wanted / 100)) / exchange, decimals)
  return { selling: roundAmount(sellingWithoutVat * (1 + rate), decimals), sellingWithoutVat }
}

function profitShare(cost: number, selling: number, share: number, decimals: number): number {
  if (cost === 0) return 100
  if (selling === 0) return 0
  return roundAmount(((selling - cost) / Math.abs(share)) * 100, decimals)
}
