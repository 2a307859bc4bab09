import type { Doubt } from '@/core/dialogs/doubts'
import { isFarOff } from '@/shared/slips/farOff'
import { formatMoney, phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { ChosenItem } from '@/shared/itemSearch/ItemChoice.vue'

/**
 * With the link, the single item gets its share of what the case costs. A new case often has no cost yet, and one that was
 * typed for a single piece, or a wrong number of units, shows as well.
 */
export function shareOfCaseDoubt(
  caseItem: Pick<ChosenItem, 'InclCost'>,
  { Description, InclCost, inclCost }: ChosenItem,
  units: number,
): Doubt | undefined {
  const cost = toNumber(caseItem.InclCost) / units
  const present = toNumber(InclCost ?? inclCost, NaN)
  if (cost === present || (cost > 0 && !isFarOff('cost', cost, present))) return undefined
  const before = Number.isNaN(present) ? '' : ` in place of ${formatMoney(present)}`
  return {
    title: cost > 0 ? 'Is this cost right?' : 'Link it to a case without a cost?',
    text: phrase`With this link, ${Description} costs ${formatMoney(cost)}${before}.`,
    confirm: 'Link All the Same',
    cancel: 'Back',
  }
}
