import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import type { NewPrice } from './priceSlips'

/**
 * A special keeps its own price when the shelf's changes. Below it, the special costs the customer more; and in another
 * currency, its K 34 become $ 34.
 */
export async function outdatedSpecials(
  prices: readonly NewPrice[],
  confirm = 'Save All the Same',
): Promise<Doubt | undefined> {
  const changed = new Map(
    prices.flatMap((price) =>
      price.PLU && (price.price < price.oldPrice || price.isOtherCurrency) ? [[price.PLU, price]] : [],
    ),
  )
  if (!changed.size) return undefined
  const outdated = await quietly(import('./specialPrices').then(({ outdatedLines }) => outdatedLines(changed)))
  if (!outdated?.length) return undefined
  return {
    title: outdated.length === 1 ? 'Is the special still right?' : 'Are the specials still right?',
    text: outdated.join('\n'),
    confirm,
    cancel: 'Back',
  }
}
