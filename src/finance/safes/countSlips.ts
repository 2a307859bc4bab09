/**
 * Whether a digit of a counted amount was lost or typed twice, or its decimal point was lost: 2624 or 266241 for 26,241.69.
 * What is really short is hardly ever that. The first digit isn't looked at, since 6,241 is also what stays after 20,000
 * went to the bank.
 */
export function isLikelyMiscount(counted: number, expected: number): boolean {
  if (isNear(counted, expected * 100) || isNear(counted * 100, expected)) return true
  const [short, long] = [counted, expected]
    .map((amount) => String(Math.trunc(amount)))
    .sort((one, other) => one.length - other.length) as [string, string]
  if (long.length !== short.length + 1) return false
  return [...long].some((_, place) => place > 0 && isNear(Number(long.slice(0, place) + long.slice(place + 1)), +short))
}

/** A drawer is seldom right to the last coin. */
const isNear = (one: number, other: number) => one !== 0 && Math.abs(one - other) <= Math.abs(other) / 50

/** Whether a count that is asked for in kwacha fits better as so many dollars or rand, of which each is worth `rate`. */
export const isLikelyOwnCurrency = (counted: number, expected: number, rate: number) =>
  Math.abs(counted * rate - expected) < Math.abs(counted - expected)
