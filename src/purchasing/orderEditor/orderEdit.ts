import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { lineOfOrder, totalOfLines } from '@/shared/capture/lines'
import { together } from '@/store/purchasing/batches'
import type { PurchaseOrderLine } from '@/store/purchasing/purchaseOrders'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import type { PurchaseOrderRecord } from './requests'

/** An order being edited. Each step answers a new one; rows and totals are derived from it. */
export interface OrderEdit {
  /** The order's lines as they were loaded, less those deleted. */
  saved: PurchaseOrderLine[]
  /** Lines added or changed since, oldest first. Each takes the place of the saved line of its item. */
  pending: GrvLine[]
}

export function startEdit({ purchaseList }: Pick<PurchaseOrderRecord, 'purchaseList'>): OrderEdit {
  const byItem = new Map<string, PurchaseOrderLine>()
  for (const line of purchaseList ?? []) {
    if (!line?.plu) continue
    const plu = String(line.plu)
    // An order is saved with one line for each item.
    const earlier = byItem.get(plu)
    byItem.set(plu, { ...(earlier ? { ...earlier, ...together(earlier, line) } : line), plu })
  }
  return { saved: [...byItem.values()], pending: [] }
}

/** Whether both hold the same lines. The stock on hand may differ. */
export function isSameOrder(one: OrderEdit, other: OrderEdit): boolean {
  const ordered = ({ saved }: OrderEdit) => saved.map(({ plu, qty, cost, selling }) => [plu, qty, cost, selling])
  return JSON.stringify(ordered(one)) === JSON.stringify(ordered(other))
}

/** The order as it is stored by now, with the lines on top that were added, changed and deleted here. */
export function withStoredLines({ saved, pending }: OrderEdit, before: OrderEdit, stored: OrderEdit): OrderEdit {
  const has = (lines: PurchaseOrderLine[], plu: string) => lines.some((line) => line.plu === plu)
  const isDeleted = ({ plu }: PurchaseOrderLine) => has(before.saved, plu) && !has(saved, plu)
  return { saved: stored.saved.filter((line) => !isDeleted(line)), pending }
}

/** Added lines, newest first, then the order's own. A saved line without a quantity has no row, and is saved as it is. */
export function rowsOf({ saved, pending }: OrderEdit): GrvLine[] {
  const own = saved.filter(hasRow).map((line) => pending.find(({ PLU }) => PLU === line.plu) ?? lineOfOrder(line, 2))
  return [...pending.filter((line) => !own.includes(line)).reverse(), ...own]
}

export const isListed = (edit: OrderEdit, { PLU }: GrvLine) => rowsOf(edit).some((row) => row.PLU === PLU)

/** An item that has a row already keeps it as it is. */
export function withAdded(edit: OrderEdit, lines: GrvLine[]): OrderEdit {
  return { ...edit, pending: [...edit.pending, ...lines.filter((line) => !isListed(edit, line))] }
}

export function withChanged(edit: OrderEdit, changed: GrvLine): OrderEdit {
  const place = edit.pending.findIndex(({ PLU }) => PLU === changed.PLU)
  return { ...edit, pending: place < 0 ? [...edit.pending, changed] : edit.pending.with(place, changed) }
}

export function withRemoved({ saved, pending }: OrderEdit, { PLU }: GrvLine): OrderEdit {
  return { saved: saved.filter(({ plu }) => plu !== PLU), pending: pending.filter((line) => line.PLU !== PLU) }
}

/** Every line counts once, by its line cost. */
export function totalsOf({ saved, pending }: OrderEdit) {
  const untouched = saved.filter(({ plu }) => !pending.some(({ PLU }) => PLU === plu))
  const unedited = roundAmount(untouched.reduce((sum, line) => sum + costOf(line), 0))
  const edited = roundAmount(totalOfLines(pending))
  return { unedited, edited, total: roundAmount(unedited + edited) }
}

const hasRow = ({ qty }: PurchaseOrderLine) => toNumber(qty) > 0
const costOf = ({ qty, cost }: PurchaseOrderLine) => toNumber(qty) * toNumber(cost)
