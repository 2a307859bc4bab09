import { isFarOff } from '@/shared/slips/farOff'
import { formatQTY } from '@/core/values/format'
import type { CountLine } from './countLines'

/** What is said about a count that was likely typed twice, or without its decimal point. A shelf may well be nearly empty. */
export function countSlip({ Description, books }: CountLine, count: number): string | undefined {
  const isSlip = count > books.quantity && isFarOff('count', count, books.quantity)
  return isSlip ? `${Description}: ${formatQTY(count)} counted in place of ${formatQTY(books.quantity)}` : undefined
}
