import { goTo } from '@/core/navigation/router'
import { Storage } from '@/core/storage/storage'
import { isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { optionedQty, withRoundedPrice } from '@/store/stockWork/stockTransfer'
import type {
  NewTransferLine,
  PreparationGroup,
  PreparationOption,
  TransferLine,
} from '@/store/stockWork/transferRecords'
import { commit, dispatch, getters } from '@/store/store'
import type { Draft } from '../draft'

export async function hasOptionSet(plu: string): Promise<boolean> {
  return Boolean((await dispatch('getCookingInstruction', plu))?.name)
}

/** Opens the options of a line, or of a scanned item that is about to become one. */
export async function chooseOptions(draft: Draft, line: NewTransferLine): Promise<void> {
  commit('setCurrentSendingItem', line)
  await goTo({ name: 'select-cooking-instructions', query: { plu: line.Plu, ...draft } })
}

/** The item whose options are asked: the one handed over, which outlives a reload, else the first line with this code. */
export async function takeSendingItem(plu: string): Promise<TransferLine | null> {
  const isMeant = (line?: TransferLine | null): line is TransferLine => String(line?.Plu) === plu
  const lines = getters.getItemsToSend.filter(isMeant)
  const current = getters.getCurrentSendingItem
  // The item's line may have another quantity by now: the browser's "forward" leads here, too.
  if (isMeant(current)) return lines.find(({ index }) => index === current.index) ?? current

  const kept = await Storage.getSendingItem<TransferLine>()
  // Since the reload, the key that was kept may belong to the line of another item.
  const item = isMeant(kept)
    ? (lines.find(({ index }) => index === kept.index) ?? { ...kept, index: undefined })
    : lines[0]
  if (!item) return null
  commit('setCurrentSendingItem', item)
  return getters.getCurrentSendingItem
}

/** Copies of a group's options, plain ones first. The tills' own button that ends a group is no option. */
export function shownOptions({ messages }: PreparationGroup): PreparationOption[] {
  return (messages ?? [])
    .filter(({ CookingMsg }) => !String(CookingMsg).includes('***DONE***'))
    .map((option) => {
      const Wait = isSet(option.Wait)
      const count = toNumber(option.count, 1)
      return { ...option, Wait, count: Wait ? Math.max(1, count) : count }
    })
    .sort(
      (one, other) => Number(one.Wait) - Number(other.Wait) || String(one.CookingMsg).localeCompare(other.CookingMsg),
    )
}

/** Answered with ticks and the main button; any other group with one tap. */
export const isTicked = (group: PreparationGroup) =>
  isSet(group.confirm) || shownOptions(group).some(({ Wait }) => Wait)

/** Adds the options to the item's line, each in the quantity that the line needs. */
export function attachOptions(item: TransferLine, chosen: PreparationOption[]): void {
  const instructions = chosen.map((option) =>
    withRoundedPrice({ ...option, Qty: roundAmount((toNumber(option.Qty) || 1) * optionedQty(item), 6) }),
  )
  commit('addToItemsToSend', { ...item, instructions, onlyInstruction: true })
}
