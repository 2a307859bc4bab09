/** Amounts arrive as numbers and as texts; what can't be read counts as `otherwise`. */
export function toNumber(value: unknown, otherwise = 0): number {
  if (value === null || value === undefined || value === '') return otherwise
  const number = typeof value === 'string' ? Number(value.replaceAll(',', '').trim()) : Number(value)
  return Number.isFinite(number) ? number : otherwise
}
