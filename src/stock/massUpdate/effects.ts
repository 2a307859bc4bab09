import { quietly } from '@/core/failures/errorHandler'
import { isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { doubtAbout, isLikelySlip, pricesOf, type NewPrice } from '@/shared/itemFields/priceSlips'
import type { Doubt } from '@/core/dialogs/doubts'
import { requireRates } from '@/shared/tax/rates'
import { forEditing, type StockItemRecord, type StockSettingRecord } from '@/store/catalogue/stockItem'
import { dispatch } from '@/store/store'
import { flagLabels, type FlagUpdate, type PriceUpdate, type Scope } from './updates'

/*
 * The service changes the items of a whole category at once, and nothing brings back what they had. So what an update does
 * to them is worked out beforehand, and asked about where it harms.
 */

/** Undefined where they can't be had: an update can do without. */
async function readItems({ allItems, ...names }: Scope): Promise<StockItemRecord[] | undefined> {
  const { mainCategory, subCategory, sub2Category } = names
  const levels = { Department: mainCategory, SubDep: subCategory, Subdep2: sub2Category }
  const chosen = allItems ? { Department: null, SubDep: null, Subdep2: null } : levels
  const anyWord = { PLU: null, Description: null, TaxLabels: null, Made: null }
  return quietly(dispatch('getAllStock', { ...anyWord, ...chosen, archived: false, limit: 15000 }))
}

/**
 * "20 off" in place of "20 % off" leaves a bread at 0, and 15 % on a cost without VAT is less than the cost with it. So a
 * price that falls below its cost is asked about too.
 */
export async function unsoundPrices(update: PriceUpdate, scope: Scope): Promise<Doubt | undefined> {
  if (update.priceToUpdate === 'InclCost') return undefined
  const [items, hasRates] = await Promise.all([readItems(scope), quietly(requireRates().then(() => true))])
  if (!items || !hasRates) return undefined
  const prices = items.flatMap((item) => pricesOf(forEditing(updated(item, update), item.currency), item))
  const unsound = prices.filter((price) => isLikelySlip(price) || fallsBelowCost(price))
  return doubtAbout(
    unsound.toSorted((one, other) => shareOfCost(one) - shareOfCost(other)),
    'Update All the Same',
  )
}

function updated(item: StockItemRecord, update: PriceUpdate): StockItemRecord {
  const base = toNumber(item[update.updateFrom as 'SellingIncl'])
  const step = update.isPercentage ? (base * toNumber(update.value)) / 100 : toNumber(update.value)
  const price = roundAmount(update.isIncrease ? base + step : base - step, toNumber(update.rounding))
  return { ...item, [update.priceToUpdate]: Math.max(0, price) }
}

const fallsBelowCost = ({ price, oldPrice, cost }: NewPrice) => price < cost && (price < oldPrice || !oldPrice)
const shareOfCost = ({ price, oldPrice, cost }: NewPrice) => price / (cost || oldPrice)

const heldAs: Record<keyof FlagUpdate, keyof StockSettingRecord> = {
  scaleItem: 'Scale',
  askForDescription: 'askForDesc',
  askForPrice: 'AskForPrice',
  getQtyFromPrice: 'getQtyFromPrice',
  emptyItem: 'Empty',
  serviceItem: 'NonStock',
  weighedBC: 'WeighedBC',
  bestBefore: 'BB',
  hotKey: 'hotKey',
}

/** An update sets all settings, also those that nobody ticked: whoever lets a butchery ask for prices would empty its scales. */
export async function lostSettings(flags: FlagUpdate, scope: Scope): Promise<Doubt | undefined> {
  const items = await readItems(scope)
  const isKnown = items && (!items.length || items.some(({ StockSetting }) => StockSetting))
  const lost = (Object.keys(heldAs) as (keyof FlagUpdate)[]).flatMap((name) => {
    const [first, ...others] = (items ?? []).filter((item) => loses(item, name, flags))
    if (!first) return []
    return `${flagLabels[name]}: ${first.Description}${others.length ? ` and ${others.length} more` : ''}`
  })
  if (isKnown && !lost.length) return undefined
  const text = 'All settings become what stands here'
  return {
    title: 'Replace all settings?',
    text: isKnown
      ? `${text}. What these items have now is lost:\n${lost.join('\n')}`
      : `${text}, whatever the items have now.`,
    confirm: 'Update All the Same',
    cancel: 'Back',
    danger: true,
  }
}

/** Each item has a button of its own on the scale, so another one is a loss too. */
function loses({ StockSetting }: StockItemRecord, name: keyof FlagUpdate, flags: FlagUpdate): boolean {
  const held = StockSetting?.[heldAs[name]]
  if (!isSet(held) && toNumber(held) <= 0) return false
  return name === 'hotKey' ? toNumber(held) !== flags.hotKey : !flags[name]
}
