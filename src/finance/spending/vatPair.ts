import { toNumber } from '@/core/values/numbers'
import { withoutVat, withVat } from '@/store/catalogue/prices'

/** What was paid, with and without its VAT. One of the two was typed, and the other follows from it. */
export interface VatPair {
  inclusive: number | null
  exclusive: number | null
  typed: 'inclusive' | 'exclusive'
  hasVat: boolean
}

export const emptyVatPair = (): VatPair => ({ inclusive: null, exclusive: null, typed: 'inclusive', hasVat: true })

export function withTyped(pair: VatPair, typed: VatPair['typed'], amount: number | null, rate: number): VatPair {
  return typed === 'inclusive'
    ? { ...pair, typed, inclusive: amount, exclusive: amount && withoutVat(amount, rate) }
    : { ...pair, typed, exclusive: amount, inclusive: amount && withVat(amount, rate) }
}

/** The services get the typed amount as text and the other as a number; without VAT, one number twice. */
export function amountsToSend({
  inclusive,
  exclusive,
  typed,
  hasVat,
}: VatPair): Record<VatPair['typed'], number | string> {
  const amounts = { inclusive: toNumber(inclusive), exclusive: toNumber(hasVat ? exclusive : inclusive) }
  return hasVat ? { ...amounts, [typed]: String(amounts[typed]) } : amounts
}
