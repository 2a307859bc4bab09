import type { Doubt } from '@/core/dialogs/doubts'
import { isFarOff } from '@/shared/slips/farOff'
import { formatMoney, phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { ChosenItem } from '@/shared/itemSearch/ItemChoice.vue'

/**
 * With the link, the single item gets its share of what the case costs. A cost that was typed for a single piece, or a wrong
 * number of units, shows in it.
 */
export function shareOfCaseDoubt(
  caseItem: Pick<ChosenItem, 'InclCost'>,
  { Description, InclCost, inclCost }: ChosenItem,
  units: number,
): Doubt | undefined {
  const cost = toNumber(caseItem.InclCost) / units
  const present = toNumber(InclCost ?? inclCost)
  if (!isFarOff('cost', cost, present)) return undefined
  return {
    title: 'Is this cost right?',
    text: phrase`With this link, ${Description} costs ${formatMoney(cost)} in place of ${formatMoney(present)}.`,
    confirm: 'Link All the Same',
    cancel: 'Back',
  }
}
