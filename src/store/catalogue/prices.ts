import { toNumber } from '@/core/values/numbers'
import { roundAmount } from '@/core/values/format'
import type { TaxLabelRecord } from '@/core/storage/records'

/** A figure as a form field holds it: an empty one counts as 0. */
type Amount = number | string | null | undefined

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

function profitShare(cost: number, selling: number, share: number, decimals: number): number {
  if (cost === 0) return 100
  if (selling === 0) return 0
  return roundAmount(((selling - cost) / Math.abs(share)) * 100, decimals)
}
