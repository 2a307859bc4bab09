/*
 * Works out what a price update would do to the items in its scope, before anything is sent, and
 * returns the questions worth asking. Each item is copied with its new figure, and the copy is
 * compared with the item as it stands. Entries are undefined where there is nothing to ask. VAT
 * rates have to be loaded before the sums, which read the tax labels from the store.
 */
import { quietly } from '@/core/failures/errorHandler'
import { formatCurrency, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { outdatedSpecials } from '@/shared/itemFields/outdatedSpecials'
import {
  doubtAbout,
  doubtAboutCosts,
  isLikelySlip,
  newCostOf,
  pricesOf,
  type NewPrice,
} from '@/shared/itemFields/priceSlips'
import type { Doubt } from '@/core/dialogs/doubts'
import { requireRates } from '@/shared/tax/rates'
import { markup, usualVatRate, vatRate, withVat } from '@/store/catalogue/prices'
import { forEditing, type StockItemRecord } from '@/store/catalogue/stockItem'
import { getters } from '@/store/store'
import { readItems } from './requests'
import type { PriceUpdate, Scope } from './updates'

/** What an update of prices does that can hardly be meant. */
export async function doubtfulPrices(update: PriceUpdate, scope: Scope): Promise<(Doubt | undefined)[]> {
  // The rates themselves are read from the store later, so their promise only has to yield a mark
  // that loading worked.
  const [items, hasRates] = await Promise.all([readItems(scope), quietly(requireRates().then(() => true))])
  // Without items or rates nothing can be judged, so no question is raised. An empty scope passes,
  // as an empty array is truthy.
  if (!items || !hasRates) return []
  if (update.priceToUpdate === 'InclCost') {
    const costs = items.map((item) => newCostOf(updated(item, update), item))
    return [doubtAboutCosts(costs, 'Update All the Same'), markupWithoutVat(items, update)]
  }
  const prices = items.flatMap((item) => pricesOf(forEditing(updated(item, update), item.currency), item))
  const unsound = prices.filter((price) => isLikelySlip(price) || fallsBelowCost(price))
  // What is already asked about as unsound is kept out of the currency question.
  const others = prices.filter((price) => !unsound.includes(price))
  return [
    unsoundPrices(unsound),
    notConverted(others, update),
    unsound[0] ? undefined : markupWithoutVat(items, update),
    await outdatedSpecials(prices, 'Update All the Same'),
  ]
}

/**
 * "20 off" in place of "20 % off" leaves a bread at 0, and 15 % on a cost without VAT is less than the cost with it. So a
 * price that falls below its cost is asked about too.
 */
const unsoundPrices = (prices: NewPrice[]) =>
  doubtAbout(
    prices.toSorted((one, other) => shareOfCost(one) - shareOfCost(other)),
    'Update All the Same',
  )

/**
 * The service calculates with the bare figures: K 1.5 more is $ 1.5 more for an item that sells in dollars, and $ 1.4
 * rounded to whole kwacha is $ 1.
 */
function notConverted(prices: NewPrice[], update: PriceUpdate): Doubt | undefined {
  // A percentage of a price stays in that price's currency. An amount doesn't, nor does a price
  // worked out from a cost or the other way round.
  const isAmount = !update.isPercentage || mixesCostAndPrice(update)
  if (!isAmount && update.rounding !== 0) return undefined
  const { Symbol: ownSymbol } = getters.getBaseCurrency
  // Items without a symbol, in the store's own currency or with an unchanged price have nothing to
  // convert.
  const foreign = prices.filter(({ symbol, price, oldPrice }) => symbol && symbol !== ownSymbol && price !== oldPrice)
  const doubt = doubtAbout(foreign, 'Update All the Same')
  const what = isAmount ? "The amount isn't converted for" : 'Prices are rounded to whole amounts also for'
  return doubt && { ...doubt, text: `${what} what sells in another currency:\n${doubt.text}` }
}

/** "Cost + 20 %" is 3.4 % above what the item costs with VAT, which other screens call its "Inclusive Cost". */
function markupWithoutVat(items: StockItemRecord[], update: PriceUpdate): Doubt | undefined {
  if (!mixesCostAndPrice(update)) return undefined
  // The side that isn't the cost, whichever of the two is being changed.
  const level = (update.priceToUpdate === 'InclCost' ? update.updateFrom : update.priceToUpdate) as 'SellingIncl'
  const rate = ({ TaxLabels }: StockItemRecord) => vatRate(TaxLabels, getters.getTaxLabels, usualVatRate)
  const own = getters.getBaseCurrency
  // The example needs VAT, or both costs would be equal, a base above 0, and the store's own
  // currency, as its amounts are shown with that symbol. Ids are compared as text, since they may
  // come as text or number.
  const example = items.find(
    (item) =>
      rate(item) > 0 &&
      toNumber(item[update.updateFrom as 'SellingIncl']) > 0 &&
      String(item.currency ?? own.id) === String(own.id),
  )
  if (!example) return undefined
  const { Description, InclCost, [level]: price } = updated(example, update)
  const cost = withVat(InclCost, rate(example))
  const money = (amount: number) => formatCurrency(amount, 2, own.Symbol)
  return {
    title: 'Is this markup right?',
    text:
      `"InclCost" is the cost without VAT. With VAT, ${Description} costs ${money(cost)} and sells at ${money(price)}: ` +
      `a markup of ${markup(cost, price)} %.`,
    confirm: 'Update All the Same',
    cancel: 'Back',
  }
}

/**
 * True when exactly one side is the cost; cost to cost and price to price are both false.
 */
const mixesCostAndPrice = ({ updateFrom, priceToUpdate }: PriceUpdate) =>
  (updateFrom === 'InclCost') !== (priceToUpdate === 'InclCost')

function updated(item: StockItemRecord, update: PriceUpdate): StockItemRecord {
  // The casts only satisfy the compiler: the field read is the one named in updateFrom, and the
  // result goes to priceToUpdate.
  const base = toNumber(item[update.updateFrom as 'SellingIncl'])
  const step = update.isPercentage ? (base * toNumber(update.value)) / 100 : toNumber(update.value)
  const price = roundAmount(update.isIncrease ? base + step : base - step, toNumber(update.rounding))
  // 20 % off 50 takes 10 and leaves 40, while an amount of 60 off 50 would give -10 and is held at
  // 0.
  return { ...item, [update.priceToUpdate]: Math.max(0, price) }
}

/**
 * With a cost of 116, a fall from 120 to 110 counts, but a rise from 100 to 110 doesn't: that item
 * was below cost before. Without an old price, being below cost is enough.
 */
const fallsBelowCost = ({ price, oldPrice, cost }: NewPrice) => price < cost && (price < oldPrice || !oldPrice)
/**
 * Sorts the worst first: 58 against a cost of 116 is 0.5. The old price stands in where there is
 * no cost.
 */
const shareOfCost = ({ price, oldPrice, cost }: NewPrice) => price / (cost || oldPrice)
