import { quietly } from '@/core/failures/errorHandler'
import { toNumber } from '@/core/values/numbers'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { rateOf } from '@/store/finance/currencies'
import type { Context } from '@/store/store'
import { margins } from './batches'
import type { GrvLine } from './stockReceive'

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
  const hasOwnPrice = ({ oldSelling }: GrvLine) => oldSelling !== undefined
  const items = await Promise.all(
    lines.map((line) => (hasOwnPrice(line) ? quietly(dispatch('getItemByPLU', line.PLU)) : null)),
  )
  return lines.map((line, place) => {
    const item = items[place]
    return item ? atPricesOf(item, line, rateOf({ Rate: currencyRate })) : line
  })
}

function atPricesOf<Line extends GrvLine>(item: StockItemRecord, line: Line, rate: number): Line {
  const oldSelling = toNumber(item.SellingIncl) / rate
  const levels = untypedLevels(item, line)
  const itemCurrency = item.currency
  if (toNumber(line.selling) !== toNumber(line.oldSelling)) return { ...line, ...levels, itemCurrency, oldSelling }
  const priced = { ...line, ...levels, itemCurrency, oldSelling, selling: oldSelling }
  return { ...priced, ...margins(priced, 5) }
}

function untypedLevels(item: StockItemRecord, { oldLevels, ...line }: GrvLine): Partial<GrvLine> {
  if (!oldLevels) return {}
  const keys = (Object.keys(oldLevels) as (keyof typeof oldLevels)[]).filter((key) => line[key] === oldLevels[key])
  const levels = Object.fromEntries(keys.map((key) => [key, toNumber(item[key])]))
  return { ...levels, oldLevels: { ...oldLevels, ...levels } }
}
