/** Codes count as the same whatever their letter case. */
export const isSameCode = (one: unknown, other: unknown) => plainCode(one) === plainCode(other)

/**
 * The record that a scanned code stands for: the one whose own it is, else the only one found, which the service knows by a
 * further barcode. A short code is also a part of longer ones, and stands for none of those: 8871 isn't 6001000388871.
 */
export function recordOfCode<Row>(code: unknown, found: readonly Row[], codeOf: (row: Row) => unknown) {
  const own = found.find((row) => isSameCode(codeOf(row), code))
  if (own || found.length !== 1) return own
  return plainCode(codeOf(found[0]!)).includes(plainCode(code)) ? undefined : found[0]
}

/** The record whose own code was searched for stands before those that only hold it in theirs. */
export const ownCodeFirst = <Row>(code: unknown, found: Row[], codeOf: (row: Row) => unknown): Row[] =>
  plainCode(code) ? found.toSorted((one, other) => rank(codeOf(one), code) - rank(codeOf(other), code)) : found

const rank = (one: unknown, code: unknown) => (isSameCode(one, code) ? 0 : 1)
export const plainCode = (code: unknown) =>
  String(code ?? '')
    .trim()
    .toUpperCase()
