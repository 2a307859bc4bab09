import { readFlag } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { withoutVat, withVat } from '@/store/catalogue/prices'
import type { SupplierListRow } from '@/store/purchasing/suppliers'

/** What was paid, with and without its VAT. One of the two was typed, and the other follows from it. */
export interface VatPair {
  inclusive: number | null
  exclusive: number | null
  typed: 'inclusive' | 'exclusive'
  /** The last total that was typed. */
  total?: number | null
  hasVat: boolean
  /** The user has said that the bill has none, whoever the supplier is. */
  isVatFree?: boolean
}

export const emptyVatPair = (): VatPair => ({ inclusive: null, exclusive: null, typed: 'inclusive', hasVat: true })

export function withTyped(pair: VatPair, typed: VatPair['typed'], amount: number | null, rate: number): VatPair {
  if (typed === 'inclusive')
    return { ...pair, typed, total: amount, inclusive: amount, exclusive: amount && withoutVat(amount, rate) }
  // Both stand on the bill, and may both be typed: 250.45 is 215.91 without VAT, but that would be 250.46 with it.
  const isOfTotal = pair.total && amount === withoutVat(pair.total, rate)
  return { ...pair, typed, exclusive: amount, inclusive: isOfTotal ? pair.total! : amount && withVat(amount, rate) }
}

/** A typed total that the amount without VAT has replaced, as on a bill of which only a part has VAT. */
export const replacedTotal = ({ total, inclusive }: VatPair) => (total && total !== inclusive ? total : undefined)

export const withVatSwitched = (pair: VatPair, hasVat: boolean): VatPair => ({ ...pair, hasVat, isVatFree: !hasVat })

/** VAT of a supplier who isn't registered can't be claimed. Without a supplier, or where nobody knows, the bill has VAT. */
export function withSupplier(pair: VatPair, supplier: SupplierListRow | null): VatPair {
  return pair.isVatFree ? pair : { ...pair, hasVat: readFlag(supplier?.VAT, true) }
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
