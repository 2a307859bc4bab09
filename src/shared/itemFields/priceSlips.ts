import { formatCurrency, roundAmount } from '@/core/values/format'
import { isFarOff } from '@/shared/slips/farOff'
import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import { isMeant, type Doubt } from '@/core/dialogs/doubts'
import { costDoubt } from '@/shared/capture/lines/costSlips'
import { followsCost, type TypedPrices } from '@/store/catalogue/priceFigures'
import { usualVatRate, vatRate, withVat } from '@/store/catalogue/prices'
import { isHiddenFromSales } from '@/store/catalogue/stockCategories'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import type { CurrencyRecord } from '@/core/storage/records'
import { rateOf } from '@/store/finance/currencies'
import { getters } from '@/store/store'

/** A selling price on its way to the tills. All of it holds VAT and is in one currency. */
export interface NewPrice {
  name: string
  price: number
  /** 0 where there was none. */
  oldPrice: number
  /** 0 while nobody knows it. */
  cost: number
  /** What it cost before, where that is known. */
  oldCost?: number
  symbol?: string
  /** A price level that kept its figure when the selling price got one in another currency. */
  isLeftBehind?: boolean
}

/**
 * Whether a new price looks mistyped: it is far from the one before, or gives the item away. So does one that is still missing
 * when the item gets its first cost. From then on it is meant: an ingredient has none.
 * A price that puts a slip right comes nearer to the cost: to the stored one, since a cost that was typed with the price may be
 * a slip as well.
 */
export function isLikelySlip({ price, oldPrice, cost, oldCost, isLeftBehind }: NewPrice): boolean {
  if (price === oldPrice) return !price && cost !== 0 && oldCost === 0
  if (isLeftBehind || price <= 0) return true
  if (price < cost && !(price > oldPrice && oldPrice > 0) && isFarOff('loss', price, cost)) return true
  if (!oldPrice) return price > cost && isFarOff('firstPrice', price, cost)
  const known = oldCost || cost
  const isPutRight = known > 0 && distance(price, known) < distance(oldPrice, known)
  return isFarOff('price', price, oldPrice) && !isPutRight
}

const distance = (price: number, cost: number) => Math.max(price / cost, cost / price)

/** A stored cost as a selling price is given: with VAT, and in the currency that the item sells in. */
export const costBesidePrice = (cost: number, taxLabel: string | undefined, currency: CurrencyRecord | undefined) =>
  withVat(cost, vatRate(taxLabel, getters.getTaxLabels, usualVatRate)) / rateOf(currency)

/** Asks once about all prices that look mistyped: the tills would take them at once. */
export const arePricesMeant = (prices: readonly NewPrice[], confirm?: string): Promise<boolean> =>
  isMeant(doubtAbout(prices.filter(isLikelySlip), confirm))

export function doubtAbout(slips: readonly NewPrice[], confirm?: string): Doubt | undefined {
  if (!slips.length) return undefined
  if (slips.every(({ price, oldPrice }) => !price && !oldPrice)) return doubtWithoutPrice(slips, confirm)
  const question = slips.length === 1 ? 'Is this price right?' : 'Are these prices right?'
  return {
    title: slips.every(({ price }) => price === 0) ? 'Sell for nothing?' : question,
    text: shortList(slips.map(inWords)).join('\n'),
    confirm: confirm ?? 'Save All the Same',
    cancel: 'Back',
  }
}

function doubtWithoutPrice(items: readonly NewPrice[], confirm = 'Save Without Price'): Doubt {
  const names = items.map(({ name }) => name)
  const isOne = names.length === 1
  return {
    title: `Save ${isOne ? 'it' : 'them'} without a selling price?`,
    text: isOne
      ? `Until it has a price, the tills sell ${names[0]} for nothing.`
      : ['Until they have a price, the tills sell these for nothing:', ...shortList(names)].join('\n'),
    confirm,
    cancel: 'Back',
  }
}

function inWords({ name, price, oldPrice, cost, symbol }: NewPrice): string {
  const money = (amount: number) => formatCurrency(amount, 2, symbol ?? getters.getBaseCurrency.Symbol).trim()
  const before = oldPrice ? ` in place of ${money(oldPrice)}` : ''
  const costing = cost && (!oldPrice || price < cost) ? `, at a cost of ${money(cost)}` : ''
  return `${name}: ${money(price)}${before}${costing}`
}

/**
 * Asks about the prices of an item before it is saved, also about the missing one of an item that has a margin, which waits
 * for a cost: Enter in that field is enough to save it, and the tills would give it away.
 */
export async function maySellAtItsPrice(
  item: StockItemRecord,
  { stored, typed = {} }: { stored?: StockItemRecord; typed?: TypedPrices } = {},
): Promise<boolean> {
  const slips = pricesOf(item, stored).filter((one) => isLikelySlip(one) || (!one.price && followsCost(typed)))
  // Beside a new item's price, a cost that is too high shows as a price that is too low.
  const costs = stored || toNumber(item.InclCost) < 0 ? [newCostOf(item, stored)] : []
  return isMeant(doubtAbout(slips), doubtAboutCosts(costs))
}

type SoldItem = Pick<StockItemRecord, 'InclCost' | 'SellingIncl'> & Partial<StockItemRecord>

/** An ingredient has no price, and a till that asks for the price needs none. */
const needsPrice = (item: SoldItem) =>
  !isSet(item.StockSetting?.AskForPrice) && !isHiddenFromSales(item, getters.getCategories)

/** Whether nobody has priced the item yet, so that it goes on sale for nothing with its first delivery. */
export const isUnpriced = (item: SoldItem) =>
  needsPrice(item) && !toNumber(item.InclCost) && !toNumber(item.SellingIncl)

/** What the stock is worth, and the next price, follow the cost. All of it is with VAT and in the store's currency. */
function newCostOf(item: StockItemRecord, stored?: StockItemRecord) {
  const currency = getters.getCurrencyById(item.currency)
  const costWithVat = (one?: StockItemRecord) => costBesidePrice(toNumber(one?.InclCost), item.TaxLabels, undefined)
  const selling = toNumber(item.SellingIncl) * rateOf(currency)
  return { Description: item.Description, unitCost: costWithVat(item), oldUnitCost: costWithVat(stored), selling }
}

export const doubtAboutCosts = (costs: ReturnType<typeof newCostOf>[], confirm = 'Save All the Same') =>
  costDoubt(costs, getters.getBaseCurrency.Symbol, confirm)

const sellingPrices = ['SellingIncl', 'Price1', 'Price2', 'Price3', 'Price4', 'Price5'] as const

/** A price level of 0 is one that the item doesn't have. */
export function pricesOf(item: StockItemRecord, stored?: StockItemRecord): NewPrice[] {
  const currencyOf = (one = item) => getters.getCurrencyById(one.currency) ?? getters.getBaseCurrency
  const currency = currencyOf()
  /** Whoever changes the currency may forget the price. */
  const exchange = rateOf(currencyOf(stored)) / rateOf(currency)
  const costOf = (one?: StockItemRecord) => costBesidePrice(toNumber(one?.InclCost), item.TaxLabels, currency)
  const [cost, oldCost] = [costOf(item), costOf(stored)]
  const isOtherCurrency = currencyOf(stored).id !== currency.id
  const isAsStored = (level: (typeof sellingPrices)[number]) => toNumber(item[level]) === toNumber(stored?.[level])
  const hasNewPrice = isOtherCurrency && !isAsStored('SellingIncl')
  return sellingPrices
    .filter((level) => toNumber(item[level]) || (level === 'SellingIncl' && needsPrice(item)))
    .map((level) => ({
      name: level === 'SellingIncl' ? item.Description : `${item.Description}, ${level.replace('Price', 'Price ')}`,
      price: toNumber(item[level]),
      oldPrice: isOtherCurrency ? roundAmount(toNumber(stored?.[level]) * exchange) : toNumber(stored?.[level]),
      cost,
      oldCost,
      symbol: currency.Symbol,
      isLeftBehind: hasNewPrice && isAsStored(level),
    }))
}
