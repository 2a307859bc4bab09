import { roundAmount } from '@/core/values/format'
import type { Instruction, RefundLine } from './refundLines'

/**
 * Rounds as the tills round a refund: halves go up, also those that a float holds a hair too low, so 1.005 gives 1.01.
 * Everything else is rounded by `roundAmount`, which gives 1.
 */
export const round2 = (amount: number) => Math.round((amount + Number.EPSILON) * 100) / 100

/** What a line's discount, VAT and instructions are for. */
const soldQty = ({ originalQty }: RefundLine) => (originalQty > 0 ? originalQty : 1)
/** The most that can be refunded of a line: what was sold, less what went back. */
export const refundableQty = (line: RefundLine) => roundAmount(soldQty(line) - line.returnedQty, 3)
/** What is refunded of a line, whatever stands in its field. */
export const refundQty = (line: RefundLine) => Math.min(Math.max(line.Qty, 0), refundableQty(line))
export const activeRefundLines = (lines: RefundLine[]) => lines.filter((line) => line.active && refundQty(line) > 0)

const shareOf = (whole: number, line: RefundLine) => (whole * refundQty(line)) / soldQty(line)
export const discountShare = (line: RefundLine) => shareOf(line.originalDiscount, line)

export function scaleInstructions(line: RefundLine): Instruction[] {
  return line.instructions.map((instruction) => ({ ...instruction, count: shareOf(instruction.originalCount, line) }))
}

/** With VAT, and not rounded. */
export function lineRefundTotal(line: RefundLine): number {
  const instructionShare = sum(scaleInstructions(line).map(({ Price, count }) => Price * count))
  return line.Unit * refundQty(line) + instructionShare - discountShare(line)
}

export const refundTotal = (lines: RefundLine[]) => sum(activeRefundLines(lines).map(lineRefundTotal))

/** The ticked lines as they are sent, and the sums of their rounded amounts. */
export function refundAmounts(lines: RefundLine[]) {
  const items = activeRefundLines(lines).map(refundItem)
  const total = round2(sum(items.map(({ Line }) => Line)))
  return {
    items,
    subTotal: round2(sum(items.map(({ Line, VAT }) => round2(Line - VAT)))),
    vat: round2(sum(items.map(({ VAT }) => VAT))),
    total,
    paidAmount: total,
  }
}

function refundItem(line: RefundLine) {
  const discount = round2(discountShare(line))
  const vat = round2(shareOf(line.originalVAT, line))
  return {
    ...line,
    Qty: refundQty(line),
    Discount: discount,
    discount,
    instructions: scaleInstructions(line),
    Line: round2(lineRefundTotal(line)),
    VAT: vat,
    vat,
  }
}

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0)
