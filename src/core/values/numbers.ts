import { isEmpty } from './shapes.ts'

/** Amounts arrive as numbers and as texts, "1,250.50" among them; what can't be read counts as `otherwise`. */
export function toNumber(value: unknown, otherwise = 0): number {
  const given = typeof value === 'string' ? withoutGroups(value.trim()) : value
  if (isEmpty(given)) return otherwise
  const number = Number(given)
  return Number.isFinite(number) ? number : otherwise
}

/** Only commas between groups of three digits part thousands: "2,5" isn't 25. */
function withoutGroups(text: string): string {
  return /^[-+]?[1-9]\d{0,2}(,\d{3})+(\.\d*)?$/.test(text) ? text.replaceAll(',', '') : text
}

/** An amount for a service that takes it as text, and would book "null" as it comes. */
export function amountText(amount: number | null): string {
  if (amount === null) throw new Error('Please enter the amount.')
  return String(amount)
}

/** An amount that can't be read adds nothing. */
export function sumOf<Row>(rows: readonly Row[], amountOf: (row: Row) => unknown): number {
  return rows.reduce((sum, row) => sum + toNumber(amountOf(row)), 0)
}
