import { formatQTY } from '@/core/values/format'
import type { CountLine } from './countLines'

/**
 * What is said about a count that was likely typed twice, or without its decimal point. Shelves that were booked wrong for
 * long are what a count is for: only a stock figure that is missed by far, and by more than a few cartons, is a slip.
 */
export function countSlip({ Description, books }: CountLine, count: number): string | undefined {
  const isSlip = books.quantity > 0 && count >= books.quantity * 8 && count - books.quantity > 50
  return isSlip ? `${Description}: ${formatQTY(count)} counted in place of ${formatQTY(books.quantity)}` : undefined
}
