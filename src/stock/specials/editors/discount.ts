/*
 * Works out special prices, discounts and savings from amounts as they are typed.
 */
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'

/** An empty field counts as 0. */
type Amount = number | string | null | undefined

export function specialPrice(normalPrice: Amount, percentage: Amount): number {
  const normal = toNumber(normalPrice)
  return roundAmount(normal - (toNumber(percentage) / 100) * normal)
}

/** There is none of a normal price of 0. */
export function discountPercentage(normalPrice: Amount, newPrice: Amount): number | null {
  const normal = toNumber(normalPrice)
  // From 80 to 60 is 20 / 80, so 25. A new price above the normal one gives a negative percentage.
  return normal ? roundAmount(((normal - toNumber(newPrice)) / normal) * 100) : null
}

/**
 * Not rounded here, and negative where the special costs more.
 */
export function saving({ NormalPrice, SpePrice }: { NormalPrice: Amount; SpePrice: Amount }): number {
  return toNumber(NormalPrice) - toNumber(SpePrice)
}
