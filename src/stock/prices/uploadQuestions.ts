import { confirmed } from '@/core/dialogs/questions'
import { counted, formatMoney, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { isEmpty } from '@/core/values/shapes'
import { shortList } from '@/core/values/shortList'
import { catalogueRow } from '@/shared/catalogueGrid/cataloguePages'
import type { PriceRow } from './priceRows'
import type { UploadedPrice } from './requests'

/** Whoever writes down new prices leaves the costs out: they stay. */
export function withPresentCosts(uploaded: UploadedPrice[], listed: readonly PriceRow[]): UploadedPrice[] {
  const costs = new Map(listed.map(({ PLU, stored }) => [PLU, stored.cost]))
  return uploaded.map((item) => (isEmpty(item.cost) ? { ...item, cost: costs.get(catalogueRow(item).PLU) } : item))
}

/**
 * A workbook has the costs of the day on which it was exported. Whoever only sets prices there would put them back to
 * what they were before the last delivery, so costs that differ from the `listed` ones count only if that is wanted.
 */
export async function withMeantCosts(uploaded: UploadedPrice[], listed: readonly PriceRow[]): Promise<UploadedPrice[]> {
  const known = new Map(listed.map((row) => [row.PLU, row]))
  const present = new Map<UploadedPrice, number>()
  const others: { text: string; isLost: boolean }[] = []
  for (const item of uploaded) {
    const row = known.get(catalogueRow(item).PLU)
    const cost = toNumber(item.cost, NaN)
    if (!row || !(cost >= 0)) continue
    present.set(item, row.stored.cost)
    if (roundAmount(cost) === roundAmount(row.stored.cost)) continue
    const text = `${row.Description || row.PLU}: ${formatMoney(cost)} in place of ${formatMoney(row.stored.cost)}`
    others.push({ text, isLost: cost === 0 })
  }
  if (others.length && (await areMeant(others))) return uploaded
  return uploaded.map((item) => (present.has(item) ? { ...item, cost: present.get(item) } : item))
}

/** Costs that would be lost are named first. */
function areMeant(others: { text: string; isLost: boolean }[]): Promise<boolean> {
  const lines = others.toSorted((one, other) => Number(other.isLost) - Number(one.isLost)).map(({ text }) => text)
  return confirmed({
    title: others.length === 1 ? 'Change a cost too?' : `Change ${counted(others.length, 'cost')} too?`,
    text: ['The list has other costs than the shop has now:', ...shortList(lines)].join('\n'),
    icon: 'warning',
    confirm: "Take the List's Costs",
    cancel: 'Keep Present Costs',
  })
}

/**
 * Two people may fill a list each, or one list comes again with its slips put right. What `earlier` ones change and the new one
 * has as it is stored would be lost the first time, and go out wrong the second. Answers the codes of what stays.
 */
export async function stillMeant(earlier: readonly PriceRow[]): Promise<Set<string>> {
  if (!earlier.length) return new Set()
  const isOne = earlier.length === 1
  const areKept = await confirmed({
    title: isOne ? 'Keep a change of the earlier list?' : `Keep ${earlier.length} changes of the earlier list?`,
    text: [
      'The new list has the present figures here:',
      ...shortList(earlier.map(({ PLU, Description }) => Description || PLU)),
    ].join('\n'),
    icon: 'question',
    confirm: isOne ? 'Keep It' : 'Keep Them',
    cancel: 'Only the New List',
  })
  return new Set(areKept ? earlier.map(({ PLU }) => PLU) : [])
}
