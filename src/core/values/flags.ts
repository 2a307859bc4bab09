/** Services send flags as true, 1, "1" and "true", and their opposites as anything else. */
export function isSet(value: unknown): boolean {
  return value === true || value === 1 || value === '1' || (typeof value === 'string' && value.trim().toLowerCase() === 'true')
}

/** Amounts arrive as numbers and as texts; what can't be read counts as `otherwise`. */
export function toNumber(value: unknown, otherwise = 0): number {
  if (value === null || value === undefined || value === '') return otherwise
  const number = typeof value === 'string' ? Number(value.replaceAll(',', '').trim()) : Number(value)
  return Number.isFinite(number) ? number : otherwise
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
