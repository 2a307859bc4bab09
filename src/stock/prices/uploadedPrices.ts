import { confirmed } from '@/core/dialogs/questions'
import { counted, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { shortList } from '@/core/values/shortList'
import { priceRow, type PriceRow } from './priceRows'
import type { UploadedPrice } from './requests'
import type { PriceChange } from './priceChanges'

/**
 * What a workbook types over the `listed` items: the figures that differ from what is stored. Whoever writes down new prices
 * leaves the costs out, and a cost of 0 is such an empty cell too.
 */
export function pricesIn(uploaded: UploadedPrice[], listed: readonly PriceRow[]) {
  const known = new Map(listed.map((row) => [row.PLU, row]))
  const given = new Map<string, PriceChange>()
  const unknown: string[] = []
  const unusable: string[] = []
  for (const { cost: costCell, price: priceCell, PLU, Description, Description2, TaxLabels } of uploaded) {
    const unlisted = priceRow({ PLU, Description, Description2, TaxLabels })
    const row = known.get(unlisted.PLU) ?? unlisted
    const [cost, price] = [toNumber(costCell) || row.InclCost, roundAmount(toNumber(priceCell, NaN))]
    if (!row.PLU) continue
    if (row === unlisted && !cost) unknown.push(row.PLU)
    else if (!(cost >= 0 && price >= 0)) unusable.push(row.PLU)
    else {
      // Where a list names an item twice, the last row counts.
      const change: PriceChange = { row, typed: {} }
      if (roundAmount(cost) !== roundAmount(row.InclCost)) change.typed.cost = { as: 'cost', value: cost }
      if (price !== roundAmount(row.SellingIncl)) change.typed.price = { as: 'selling', value: price }
      given.set(row.PLU, change)
    }
  }
  return { given: [...given.values()], unknown, unusable }
}

/**
 * Two people may fill a list each, or one list comes again with its slips put right. What was typed before, where the new
 * list has it as it is stored, would be lost the first time, and go out wrong the second.
 */
export async function keepsEarlier(earlier: readonly PriceRow[]): Promise<boolean> {
  if (!earlier.length) return true
  return confirmed({
    title: `Keep ${counted(earlier.length, 'earlier change')}?`,
    text: [
      'The new list has the present figures here:',
      ...shortList(earlier.map(({ PLU, Description }) => Description || PLU)),
    ].join('\n'),
    icon: 'question',
    confirm: 'Keep Them',
    cancel: 'Only the New List',
  })
}
