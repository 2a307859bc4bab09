import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { lineOfOrder, worth } from '@/shared/capture/lines/lines'
import { together } from '@/store/purchasing/batches'
import type { PurchaseOrderLine } from '@/store/purchasing/purchaseOrders'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import type { PurchaseOrderRecord } from './requests'

/** A line of an order as it is stored, or as it was captured since. Rows and totals are derived from the lines. */
export type OrderLine = PurchaseOrderLine | GrvLine

export function storedLines({ purchaseList }: Pick<PurchaseOrderRecord, 'purchaseList'>): PurchaseOrderLine[] {
  const byItem = new Map<string, PurchaseOrderLine>()
  for (const line of purchaseList ?? []) {
    if (!line?.plu) continue
    const plu = String(line.plu)
    // An order is saved with one line for each item.
    const earlier = byItem.get(plu)
    byItem.set(plu, { ...(earlier ? { ...earlier, ...together(earlier, line) } : line), plu })
  }
  return [...byItem.values()]
}

export const isCaptured = (line: OrderLine): line is GrvLine => 'PLU' in line
export const codeOf = (line: OrderLine) => (isCaptured(line) ? line.PLU : line.plu)

const qtyAndCost = (line: OrderLine) =>
  isCaptured(line)
    ? ([toNumber(line.receivedQty), toNumber(line.unitCost)] as const)
    : ([toNumber(line.qty), toNumber(line.cost)] as const)

/** What is ordered, in words. The stock on hand may differ. */
export function lineInWords(line: OrderLine): string {
  const [qty, cost] = qtyAndCost(line)
  return `${qty} at ${cost}, sold for ${toNumber(line.selling)}`
}

/** Added lines, newest first, then the order's own. A stored line without a quantity has no row, and is saved as it is. */
export function rowsOf(lines: OrderLine[]): GrvLine[] {
  return lines.filter(hasRow).map((line) => (isCaptured(line) ? line : lineOfOrder(line, 2)))
}

export const isListed = (lines: OrderLine[], { PLU }: GrvLine) =>
  lines.some((line) => hasRow(line) && codeOf(line) === PLU)

/** An item that has a row already keeps it as it is. */
export function withAdded(lines: OrderLine[], added: GrvLine[]): OrderLine[] {
  const fresh = added.filter((line) => !isListed(lines, line)).reverse()
  return [...fresh, ...lines.filter((line) => !fresh.some(({ PLU }) => PLU === codeOf(line)))]
}

export const withChanged = (lines: OrderLine[], changed: GrvLine) =>
  lines.map((line) => (codeOf(line) === changed.PLU ? changed : line))

export const withRemoved = (lines: OrderLine[], { PLU }: GrvLine) => lines.filter((line) => codeOf(line) !== PLU)

/** Every line counts once. Only the sums are rounded, as in the list of orders. */
export function totalsOf(lines: OrderLine[]) {
  const sum = (some: OrderLine[]) => sumOf(some, (line) => worth(...qtyAndCost(line)))
  const unedited = sum(lines.filter((line) => !isCaptured(line)))
  const edited = sum(lines.filter(isCaptured))
  return { unedited: roundAmount(unedited), edited: roundAmount(edited), total: roundAmount(unedited + edited) }
}

const hasRow = (line: OrderLine) => isCaptured(line) || toNumber(line.qty) > 0
