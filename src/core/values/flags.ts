/** Services send flags as true, 1, "1" and "true", and their opposites as anything else. */
export function isSet(value: unknown): boolean {
  return (
    value === true ||
    value === 1 ||
    value === '1' ||
    (typeof value === 'string' && value.trim().toLowerCase() === 'true')
  )
}
