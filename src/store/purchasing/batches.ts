import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { grossProfit, markup } from '@/store/catalogue/prices'
import type { GrvLine } from './stockReceive'

/** A document has one line for each batch of an item. */
export type Batch = Pick<GrvLine, 'PLU' | 'expire'>

/** Tells the lines of one document apart. An emptied date field and a missing date both mean "no expiry". */
export const batchKey = ({ PLU, expire }: Batch) => `${PLU}\n${expire || ''}`

export const withoutBatch = (lines: GrvLine[], batch: Batch) =>
  lines.filter((line) => batchKey(line) !== batchKey(batch))

/** The lines with another one, which comes last. A batch that is listed already joins it there. */
export function withLine(lines: GrvLine[], line: GrvLine): GrvLine[] {
  const listed = lines.find((other) => batchKey(other) === batchKey(line))
  return listed ? [...withoutBatch(lines, listed), joined(listed, line)] : [...lines, line]
}

/** The lines with one of them edited, in its place. Given the expiry date of another batch of its item, it joins that one. */
export function withEdited(lines: GrvLine[], listed: Batch, edited: GrvLine): GrvLine[] {
  const others = withoutBatch(lines, listed)
  if (others.some((line) => batchKey(line) === batchKey(edited))) return withLine(others, edited)
  return lines.map((line) => (batchKey(line) === batchKey(listed) ? edited : line))
}

/** One line in place of two, which is worth what both are worth: ten bought and two that came free are twelve. */
export function joined(earlier: GrvLine, later: GrvLine): GrvLine {
  const jointly = (costOf: (line: GrvLine) => unknown) =>
    together({ qty: earlier.receivedQty, cost: costOf(earlier) }, { qty: later.receivedQty, cost: costOf(later) })
  const { qty: receivedQty, cost: unitCost } = jointly((line) => line.unitCost)
  const { selling, oldSelling, typed } = toNumber(later.selling) ? later : earlier
  return {
    ...earlier,
    ...later,
    itemSeq: earlier.itemSeq ?? later.itemSeq,
    receivedQty,
    orderedQty: sumOf([earlier, later], (line) => line.orderedQty) || undefined,
    unitCost,
    // Unrounded like that of other lines, so that the total is what the service books.
    lineCost: roundAmount(worthOf(earlier) + worthOf(later), 5),
    // Without a label its exclusive cost is worked out anew.
    exclCost: undefined,
    taxLabel: undefined,
    selling,
    typed: { isCounted: earlier.typed?.isCounted || later.typed?.isCounted, price: typed?.price },
    oldUnitCost: jointly((line) => line.oldUnitCost).cost,
    oldSelling,
    ...margins({ unitCost, selling }, 5),
  }
}

/** Two portions of one item, at the cost that keeps their worth. */
export function together(one: { qty: unknown; cost: unknown }, other: { qty: unknown; cost: unknown }) {
  const worth = toNumber(one.qty) * toNumber(one.cost) + toNumber(other.qty) * toNumber(other.cost)
  const qty = roundAmount(toNumber(one.qty) + toNumber(other.qty), 5)
  return { qty, cost: qty ? sharedBy(qty, worth) : toNumber(one.cost) }
}

/**
 * What one piece costs, finer than the screen shows it: the service multiplies it back, and the supplier is owed what was
 * typed. Five decimals do, unless there are thousands of pieces.
 */
export function sharedBy(quantity: number, worth: number): number {
  const cost = roundAmount(worth / quantity, 5)
  return roundAmount(cost * quantity) === roundAmount(worth) ? cost : worth / quantity
}

export function margins({ unitCost, selling }: Pick<GrvLine, 'unitCost' | 'selling'>, decimals: number) {
  return { markup: markup(unitCost, selling, decimals), GP: grossProfit(unitCost, selling, decimals) }
}

const worthOf = ({ receivedQty, unitCost }: GrvLine) => toNumber(receivedQty) * toNumber(unitCost)
