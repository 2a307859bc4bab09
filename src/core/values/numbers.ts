import { isEmpty } from './shapes'

/** Amounts arrive as numbers and as texts; what can't be read counts as `otherwise`. */
export function toNumber(value: unknown, otherwise = 0): number {
  if (isEmpty(value)) return otherwise
  const number = typeof value === 'string' ? Number(value.replaceAll(',', '').trim()) : Number(value)
  return Number.isFinite(number) ? number : otherwise
}

/** An amount that can't be read adds nothing. */
export function sumOf<Row>(rows: readonly Row[], amountOf: (row: Row) => unknown): number {
  return rows.reduce((sum, row) => sum + toNumber(amountOf(row)), 0)
}
