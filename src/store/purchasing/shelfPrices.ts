import { quietly } from '@/core/failures/errorHandler'
import { toNumber } from '@/core/values/numbers'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { rateOf } from '@/store/finance/currencies'
import type { Context } from '@/store/store'
import { margins } from './batches'
import type { GrvLine, PriceLevels } from './stockReceive'

export const priceLevelKeys = ['Price1', 'Price2', 'Price3', 'Price4', 'Price5'] as const

export const levelsOf = (item: StockItemRecord): PriceLevels =>
  Object.fromEntries(priceLevelKeys.map((key) => [key, toNumber(item[key])]))

/**
 * Receiving goods sets their selling prices, too. Those that nobody typed stay as the items have them by now: an order or
 * a saved voucher can be older than the last price change, and capturing a delivery takes hours. Where an item can't be
 * read, its line keeps the prices that it shows.
 */
export async function atShelfPrices<Line extends GrvLine>(
  { dispatch }: Pick<Context<object>, 'dispatch'>,
  lines: Line[],
  currencyRate: number,
): Promise<Line[]> {
  const items = await Promise.all(lines.map(({ PLU }) => quietly(dispatch('getItemByPLU', PLU))))
  return lines.map((line, place) => {
    const item = items[place]
    return item ? atPricesOf(item, line, rateOf({ Rate: currencyRate })) : line
  })
}

function atPricesOf<Line extends GrvLine>(item: StockItemRecord, line: Line, rate: number): Line {
  const levels = untypedLevels(item, line)
  // The line of an import names no selling price.
  if (line.oldSelling === undefined) return { ...line, ...levels }
  const oldSelling = toNumber(item.SellingIncl) / rate
  const itemCurrency = item.currency
  if (toNumber(line.selling) !== toNumber(line.oldSelling)) return { ...line, ...levels, itemCurrency, oldSelling }
  const priced = { ...line, ...levels, itemCurrency, oldSelling, selling: oldSelling }
  return { ...priced, ...margins(priced, 5) }
}

/** Only a line that was captured by hand shows them. */
function untypedLevels(item: StockItemRecord, line: GrvLine): Partial<GrvLine> {
  const oldLevels = levelsOf(item)
  const keys = priceLevelKeys.filter((key) => key in line && line[key] === line.oldLevels?.[key])
  return { ...Object.fromEntries(keys.map((key) => [key, oldLevels[key]])), oldLevels }
}
