import { storeDB } from '@/core/storage/currentSession'
import { stored } from '@/core/storage/stored'
import { toDateText } from '@/core/values/dates'
import { currencySymbol } from '@/core/values/format'
import type { Doubt } from '@/core/dialogs/doubts'
import type { PriceUpdate, Scope } from './updates'

interface PastUpdate {
  database: string
  day: string
  price: string
  scope: Scope
  /** How the question names it. */
  words: string
}

/**
 * Prices that are raised by 10 % twice have risen by 21 %, also where the second time was meant to correct the first. So it
 * is asked before a price that was changed today changes again, unless another price is its base.
 */
export async function changedToday(
  { priceToUpdate, updateFrom }: PriceUpdate,
  scope: Scope,
): Promise<Doubt | undefined> {
  const earlier = (await readPast()).filter(
    ({ price, scope: other }) => price === priceToUpdate && overlap(scope, other),
  )
  if (!earlier.length || updateFrom !== priceToUpdate) return undefined
  return {
    title: 'Change these prices again?',
    text: `This comes on top of what was changed today:\n${earlier.map(({ words }) => words).join('\n')}`,
    confirm: 'Change Again',
    cancel: 'Back',
    danger: true,
  }
}

export async function rememberPriceUpdate(update: PriceUpdate, scope: Scope): Promise<void> {
  const { isIncrease, isPercentage, value, priceToUpdate: price } = update
  const amount = isPercentage ? `${value} %` : `${currencySymbol.value} ${value}`
  const items = scope.allItems ? 'all products' : levelsOf(scope).filter(Boolean).join(' / ')
  const words = `${price} ${isIncrease ? '+' : '−'} ${amount}, ${items}`
  stored.priceUpdates.write([...(await readPast()), { ...(await placeAndDay()), price, scope, words }])
}

async function readPast(): Promise<PastUpdate[]> {
  const { database, day } = await placeAndDay()
  const past = stored.priceUpdates.read<PastUpdate[]>() ?? []
  return past.filter((update) => update.database === database && update.day === day)
}

const placeAndDay = async () => ({ database: await storeDB(), day: toDateText(new Date()) })
const levelsOf = ({ mainCategory, subCategory, sub2Category }: Scope) => [mainCategory, subCategory, sub2Category]

/** A category holds the items of its sub categories. */
function overlap(one: Scope, other: Scope): boolean {
  if (one.allItems || other.allItems) return true
  return levelsOf(one).every((name, level) => !name || !levelsOf(other)[level] || name === levelsOf(other)[level])
}
