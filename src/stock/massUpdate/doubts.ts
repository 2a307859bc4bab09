import type { Doubt } from '@/core/dialogs/doubts'
import { formatMoney } from '@/core/values/format'
import { isFarOff } from '@/shared/slips/farOff'
import { toNumber } from '@/core/values/numbers'
import { usualVatRate, withVat } from '@/store/catalogue/prices'
import type { Change, Scope } from './updates'

export const sameAgain: Doubt = {
  title: 'Change these prices again?',
  text: 'These prices were changed here already. This would change them once more, on top of that.',
  confirm: 'Update Again',
  cancel: 'Back',
}

/** The switch for all products stays on from one tab to the next. */
export function tooManyItems({ allItems }: Scope): Doubt | undefined {
  if (!allItems) return undefined
  return {
    title: 'Update all products?',
    text: "Every item of the store changes. What each of them has now can't be brought back.",
    confirm: 'Update All',
    cancel: 'Back',
    danger: true,
  }
}

/**
 * The prices of many items hardly ever double or fall by half. "InclCost" is the cost without VAT, whatever its name says, so
 * 10 % on top of it don't even pay for the goods.
 */
export function priceDoubt(change: Change): Doubt | undefined {
  if (change.type !== 'priceChange' || !change.priceUpdate.isPercentage) return undefined
  const { isIncrease, value, updateFrom, priceToUpdate } = change.priceUpdate
  const becomes = isIncrease ? 100 + toNumber(value) : 100 - toNumber(value)
  const isOnCost = updateFrom === 'InclCost' && priceToUpdate !== 'InclCost'
  const cost = withVat(100, usualVatRate)
  const isLoss = isOnCost && becomes < cost
  if (becomes > 0 && !isLoss && !isFarOff(updateFrom === priceToUpdate ? 'rate' : 'price', becomes, 100))
    return undefined
  const example = `Where ${updateFrom} is ${formatMoney(100)}, ${priceToUpdate} becomes ${formatMoney(Math.max(0, becomes))}.`
  return {
    title: 'Is this percentage right?',
    text: isLoss ? `${example} With VAT, such an item costs ${formatMoney(cost)}.` : example,
    confirm: 'Update All the Same',
    cancel: 'Back',
  }
}
