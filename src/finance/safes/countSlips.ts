/** Whether a count that is asked for in kwacha fits better as so many dollars or rand, of which each is worth `rate`. */
export const isLikelyOwnCurrency = (counted: number, expected: number, rate: number) =>
  Math.abs(counted * rate - expected) < Math.abs(counted - expected)
