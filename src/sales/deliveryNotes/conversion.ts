import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import type { DeliveryNoteLine } from '@/store/sales/deliveryNotes'

/** A line of a delivery note on its way into the invoice. */
export interface InvoicedLine extends DeliveryNoteLine {
  /** What was delivered. */
  originalQty: number
  index: number
}

export function deliveredLines(items: DeliveryNoteLine[]): InvoicedLine[] {
  return numbered(items.map((line) => ({ ...line, Qty: toNumber(line.Qty), originalQty: toNumber(line.Qty) })))
}

/**
 * What is no quantity counts as 1, and nothing is invoiced beyond what was delivered. Weighed goods keep their fractions.
 * Only the whole quantity has the discount of the line as it was `delivered`, also when it was lowered in between.
 */
export function withEnteredQty(line: InvoicedLine, entered: number | null, delivered = line): InvoicedLine {
  const qty = Math.min(entered !== null && entered > 0 ? entered : 1, line.originalQty)
  if (qty === line.Qty) return line
  return qty === delivered.Qty ? { ...delivered, index: line.index } : withQty(line, qty)
}

export function withoutLine(lines: InvoicedLine[], { id }: InvoicedLine): InvoicedLine[] {
  return numbered(lines.filter((line) => line.id !== id))
}

export const invoiceTotal = (lines: InvoicedLine[]) => withoutNoise(sumOf(lines, ({ Line }) => Line))

/** Whatever was delivered and is not invoiced. */
export function backOrder(delivered: InvoicedLine[], invoiced: InvoicedLine[]): InvoicedLine[] {
  return delivered.flatMap((line) => {
    const kept = invoiced.find(({ id }) => id === line.id)
    if (!kept) return [line]
    return kept.Qty === line.Qty ? [] : [withQty(kept, withoutNoise(line.Qty - kept.Qty))]
  })
}

const withQty = (line: InvoicedLine, Qty: number) => ({ ...line, Qty, Line: withoutNoise(Qty * toNumber(line.Unit)) })
const withoutNoise = (figure: number) => roundAmount(figure, 6)

function numbered<Line>(lines: Line[]) {
  return lines.map((line, index) => ({ ...line, index }))
}
