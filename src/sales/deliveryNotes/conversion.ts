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
 * The whole quantity gives the line as it was `delivered`, also when it was lowered in between.
 */
export function withEnteredQty(line: InvoicedLine, entered: number | null, delivered = line): InvoicedLine {
  const qty = Math.min(entered !== null && entered > 0 ? entered : 1, line.originalQty)
  if (qty === line.Qty) return line
  return { ...(qty === delivered.Qty ? delivered : partOf(delivered, qty)), index: line.index }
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
    return kept.Qty === line.Qty ? [] : [partOf(line, withoutNoise(line.Qty - kept.Qty))]
  })
}

/** Some of a delivered line, with its share of the line's discount, and of its VAT where the note names that. */
function partOf(delivered: InvoicedLine, Qty: number): InvoicedLine {
  const Discount = roundAmount((toNumber(delivered.Discount) * Qty) / delivered.Qty)
  const part = { ...delivered, Qty, Discount, Line: withoutNoise(Qty * toNumber(delivered.Unit) - Discount) }
  const [vat, price] = [toNumber(delivered.VAT), toNumber(delivered.Line)]
  return vat && price ? { ...part, VAT: roundAmount((vat * part.Line) / price) } : part
}

const withoutNoise = (figure: number) => roundAmount(figure, 6)

function numbered<Line>(lines: Line[]) {
  return lines.map((line, index) => ({ ...line, index }))
}
