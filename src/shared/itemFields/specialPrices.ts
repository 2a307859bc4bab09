import { readEach } from '@/core/requests/readEach'
import { extractDatePart, toDateText } from '@/core/values/dates'
import { formatCurrency, phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { codeOf, readAllSpecials, type SpecialLine } from '@/store/stockWork/specials'
import { dispatch, getters } from '@/store/store'
import type { NewPrice } from './priceSlips'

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
    return inWords(
      { name: item.Description, price, symbol: getters.getCurrencyById(item.currency)?.Symbol },
      line,
      special,
    )
  })
  return shortList(dearer)
}

/** What the specials say of items whose shelf price changes, where they cost more than it now, or count in another currency. */
export async function outdatedLines(changed: ReadonlyMap<string, NewPrice>): Promise<string[]> {
  const outdated = (await readLines()).flatMap(({ line, special }) => {
    const shelf = changed.get(codeOf(line))
    return shelf && (shelf.isOtherCurrency || priceOfOne(line) > shelf.price) ? inWords(shelf, line, special) : []
  })
  return shortList(outdated)
}

/** Of the specials that run, and of those made ahead, as on a Monday for the weekend. */
async function readLines(): Promise<{ line: SpecialLine; special: string }[]> {
  const today = toDateText(new Date())
  const specials = (await readAllSpecials(false)).filter(({ EndDate }) => !EndDate || extractDatePart(EndDate) >= today)
  const lines = await readEach(specials, ({ id }) => dispatch('getItemsBySpecial', id))
  return specials.flatMap(({ Name }, index) => lines[index]!.map((line) => ({ line, special: Name })))
}

const priceOf = (line: SpecialLine) => toNumber('SpePrice' in line ? line.SpePrice : line.Price)
const countOf = (line: SpecialLine) => ('HowMany' in line && toNumber(line.HowMany)) || 1
const priceOfOne = (line: SpecialLine) => priceOf(line) / countOf(line)

function inWords(
  { name, price, symbol }: Pick<NewPrice, 'name' | 'price' | 'symbol'>,
  line: SpecialLine,
  special: string,
): string {
  const money = (amount: number) => formatCurrency(amount, 2, symbol ?? getters.getBaseCurrency.Symbol).trim()
  const count = countOf(line) === 1 ? '' : ` for ${countOf(line)}`
  return phrase`${name}: ${money(price)}, but ${money(priceOf(line))}${count} in the special "${special}"`
}
