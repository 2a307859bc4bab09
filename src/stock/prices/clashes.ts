import type { Doubt } from '@/core/dialogs/doubts'
import { currencySymbol, formatCurrency, roundAmount } from '@/core/values/format'
import { shortList } from '@/core/values/shortList'
import { figuresOf } from '@/store/catalogue/priceFigures'
import type { PriceChange, SeenPrices } from './priceChanges'

/**
 * What a colleague has changed since the same was typed here, or since a price was made of its cost: nobody has agreed to
 * that yet. A new cost beside a typed price goes out as it is, and so does a new price beside a typed cost.
 */
export function clashOf({ row, typed, seen }: PriceChange & { seen: SeenPrices }): string | undefined {
  const { cost, selling } = figuresOf(row, typed, row)
  const price = (amount: number) => formatCurrency(amount, 2, row.symbol ?? currencySymbol.value)
  const money = (amount: number) => formatCurrency(amount, 2, currencySymbol.value)
  const isNew = (figure: 'InclCost' | 'SellingIncl') =>
    roundAmount(row[figure]) !== roundAmount(seen[figure] ?? row[figure])
  const words = []
  if (typed.cost && isNew('InclCost')) words.push(`your cost ${money(cost)}, theirs ${money(row.InclCost)}`)
  if (typed.price && isNew('SellingIncl')) words.push(`your price ${price(selling)}, theirs ${price(row.SellingIncl)}`)
  else if (typed.price && selling !== seen.selling)
    words.push(`${price(selling)} in place of ${price(seen.selling)}, at its present cost of ${money(cost)}`)
  return words.length ? `${row.Description || row.PLU}: ${words.join('; ')}` : undefined
}

export const doubtAboutClashes = (clashes: readonly string[], confirm: string): Doubt | undefined =>
  clashes.length
    ? {
        title: 'Changed by somebody else meanwhile',
        text: shortList(clashes).join('\n'),
        confirm,
        cancel: 'Back',
      }
    : undefined
