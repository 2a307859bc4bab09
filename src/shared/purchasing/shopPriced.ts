import { toNumber } from '@/core/values/numbers'
import type { GrvLine } from '@/store/purchasing/stockReceive'

/** Of a price that was rounded to cents. */
const error = 0.005

/**
 * The lines of a saved voucher, with those marked whose selling price was the shop's own. The voucher doesn't name the
 * exchange rate of its day. But where a single rate leads from the shop's prices to those of most lines, it was that one.
 */
export function withShopPricedMarked(lines: GrvLine[]): GrvLine[] {
  const priced = lines.filter((line) => toNumber(line.selling) > error && toNumber(line.savedShelfPrice) > 0)
  const pricedAt = (rate: number) => priced.filter((line) => lowestRate(line) <= rate && rate <= highestRate(line))
  const shopPriced = priced
    .map((line) => pricedAt(lowestRate(line)))
    .reduce((most, some) => (some.length > most.length ? some : most), [])
  // Two prices that somebody typed can agree by chance.
  if (shopPriced.length < 3 || shopPriced.length <= priced.length / 2) return lines
  return lines.map((line) => (shopPriced.includes(line) ? { ...line, isShopPriced: true } : line))
}

const lowestRate = (line: GrvLine) => toNumber(line.savedShelfPrice) / (toNumber(line.selling) + error)
const highestRate = (line: GrvLine) => toNumber(line.savedShelfPrice) / (toNumber(line.selling) - error)
