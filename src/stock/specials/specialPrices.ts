import { formatCurrency, phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { codeOf, type SpecialLine } from '@/store/stockWork/specials'
import { getters } from '@/store/store'

/**
 * What costs more in a special than on the shelf by now. Its prices stay as they were typed, also where it is taken up again
 * a month later.
 */
export function dearerThanShelf(
  lines: readonly SpecialLine[],
  items: ReadonlyMap<string, StockItemRecord>,
  special: string,
): string[] {
  const dearer = lines.flatMap((line) => {
    const item = items.get(codeOf(line))
    const price = toNumber(item?.SellingIncl)
    if (!item || !price || priceOfOne(line) <= price) return []
    const symbol = getters.getCurrencyById(item.currency)?.Symbol ?? getters.getBaseCurrency.Symbol
    const money = (amount: number) => formatCurrency(amount, 2, symbol).trim()
    const count = countOf(line) === 1 ? '' : ` for ${countOf(line)}`
    return phrase`${item.Description}: ${money(price)}, but ${money(priceOf(line))}${count} in the special "${special}"`
  })
  return shortList(dearer)
}

const priceOf = (line: SpecialLine) => toNumber('SpePrice' in line ? line.SpePrice : line.Price)
const countOf = (line: SpecialLine) => ('HowMany' in line && toNumber(line.HowMany)) || 1
const priceOfOne = (line: SpecialLine) => priceOf(line) / countOf(line)
