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
export function priceFigures(cost: Amount, selling: Amount, { rate, decimals }: PriceOptions): PriceFigures {
  const costWithVat = withVat(cost, rate, decimals)
  return {
    cost: toNumber(cost),
    costWithVat,
    selling: toNumber(selling),
    sellingWithoutVat: withoutVat(selling, rate, decimals),
    grossProfit: grossProfit(costWithVat, selling, decimals),
    markup: markup(costWithVat, selling, decimals),
  }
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

  if (typed !== 'grossProfit') next.grossProfit = grossProfit(next.costWithVat, next.selling, decimals)
  if (typed !== 'markup') next.markup = markup(next.costWithVat, next.selling, decimals)
  return next
}

/** What another tax rate moves: neither the cost that was typed last nor the selling price with VAT. */
export function atOtherRate(
  figures: PriceFigures,
  typedCost: 'cost' | 'costWithVat',
  { rate, decimals }: PriceOptions,
): PriceFigures {
  const next = { ...figures, sellingWithoutVat: withoutVat(figures.selling, rate, decimals) }
  if (typedCost === 'costWithVat') return { ...next, cost: withoutVat(figures.costWithVat, rate, decimals) }

  const costWithVat = withVat(figures.cost, rate, decimals)
  if (costWithVat === figures.costWithVat) return next
  return {
    ...next,
    costWithVat,
    grossProfit: grossProfit(costWithVat, figures.selling, decimals),
    markup: markup(costWithVat, figures.selling, decimals),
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

export function massPriceFigures(cost: number, price: number, rate: number): MassPriceFigures {
  const selling = withoutVat(price, rate)
  return { cost, price, costIncl: withVat(cost, rate), GP: grossProfit(cost, selling), markup: markup(cost, selling) }
}

/**
 * `repriced` as the mass price editor does it. It rounds only the final price, where an item's own form rounds each
 * step, so the two can differ by a cent. That is intended.
 */
export function massRepriced(
  { cost, price }: MassPriceFigures,
  typed: MassPriceField,
  value: number,
  rate: number,
): MassPriceFigures {
  if (typed === 'cost') return massPriceFigures(value, price, rate)
  if (typed === 'price') return massPriceFigures(cost, value, rate)
  const selling = typed === 'markup' ? cost + (cost * value) / 100 : cost / (1 - value / 100)
  return { ...massPriceFigures(cost, roundAmount(selling * (1 + rate)), rate), [typed]: value }
}

function sellingFor({ costWithVat, grossProfit: wanted }: PriceFigures, { rate, decimals }: PriceOptions) {
  const selling = roundAmount(costWithVat / (1 - wanted / 100), decimals)
  return { selling, sellingWithoutVat: roundAmount(selling / (1 + rate), decimals) }
}

function sellingAt(
  { cost, costWithVat, markup: wanted }: PriceFigures,
  { rate, decimals, markupOn = 'cost' }: PriceOptions,
) {
  if (markupOn === 'costWithVat') {
    const selling = roundAmount(costWithVat + costWithVat * (wanted / 100), decimals)
    return { selling, sellingWithoutVat: withoutVat(selling, rate, decimals) }
  }
  const sellingWithoutVat = roundAmount(cost + cost * (wanted / 100), decimals)
  return { selling: roundAmount(sellingWithoutVat * (1 + rate), decimals), sellingWithoutVat }
}

function profitShare(cost: number, selling: number, share: number, decimals: number): number {
  if (cost === 0) return 100
  if (selling === 0) return 0
  return roundAmount(((selling - cost) / Math.abs(share)) * 100, decimals)
}
