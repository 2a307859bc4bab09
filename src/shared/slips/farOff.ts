/**
 * A lost decimal point or a digit too many makes ten times of a figure, or a tenth, and the price of a carton is that of six
 * pieces or more. So much as `times` as high or as low looks mistyped, unless the difference is too small to matter.
 */
const limits = {
  /** Beside the last one. A sweet that goes from 0.5 to 5 is no slip. */
  price: { times: 7, smallest: 10 },
  cost: { times: 5, smallest: 0 },
  /** Below its cost. */
  loss: { times: 2, smallest: 0 },
  /** Above its cost, where there was no price yet: a cup of tea costs next to nothing. */
  firstPrice: { times: 50, smallest: 10 },
  /** Beside the books, which are often a few cartons behind the shelf. */
  count: { times: 8, smallest: 50 },
  /** Money that is counted, beside the books. */
  cash: { times: 8, smallest: 0 },
  /** A change of all prices of a category. */
  rate: { times: 2, smallest: 0 },
  /** Beside what is owed. Customers pay in advance, and round up. */
  payment: { times: 2, smallest: 0 },
}

/** Whether a typed figure is likely a slip. Beside 0 or less nothing can be told: that is what nobody has entered yet. */
export function isFarOff(kind: keyof typeof limits, typed: number, known: number): boolean {
  if (!(typed > 0 && known > 0)) return false
  const { times, smallest } = limits[kind]
  return Math.max(typed / known, known / typed) >= times && Math.abs(typed - known) > smallest
}
