import { plainCode } from '@/core/values/codes'
import { phrase } from '@/core/values/format'

/** The number under which goods go back: "Credit on INV-9", unless somebody has typed the supplier's own in its place. */

const mark = 'Credit on'
export const creditOn = (invoiceNumber: unknown) => phrase`${mark} ${invoiceNumber}`
export const isCredit = (reference: unknown) => String(reference ?? '').startsWith(mark)

/** A delivery, by the numbers that name it. */
export interface NamedDelivery {
  grvNumber: number | string
  invoiceNumber?: string
}

/**
 * The record of a return that was saved names only itself. So its number names the delivery, and behind it stands the
 * supplier's own: "Credit on INV-9, GRV 41, CN-5". Where the delivery couldn't be read, `begun` is the number so far.
 */
export function savedCredit(typed: string, begun: string, delivery?: NamedDelivery): string {
  const name = delivery ? `${creditOn(delivery.invoiceNumber)}, GRV ${delivery.grvNumber}` : begun
  const parts = `${name}, ${typed}`.split(', ')
  return [...new Set(parts)].join(', ')
}

/** The delivery that the number of a saved return names. */
export const deliveryIn = (reference: unknown) => /^Credit on\b.*?, GRV (\d+)(,|$)/.exec(String(reference ?? ''))?.[1]

/** Whether goods went back of a delivery under this number. The invoice counts only where no delivery is named. */
export function credits(reference: string, { grvNumber, invoiceNumber }: Partial<NamedDelivery>): boolean {
  const named = deliveryIn(reference)
  if (named) return named === String(grvNumber)
  // The supplier's own number may stand behind it: "Credit on INV-9, CN-5".
  return `${plainCode(reference)},`.startsWith(`${plainCode(creditOn(invoiceNumber))},`)
}

/**
 * Whether they may have, which only the record of the return tells: somebody typed the supplier's own number in place of the
 * proposed one, or right behind it. "Credit on INV-9CN-5" begins as "Credit on INV-90" does.
 */
export function mayCredit(reference: string, delivery: NamedDelivery): boolean {
  if (deliveryIn(reference)) return credits(reference, delivery)
  return !isCredit(reference) || plainCode(reference).startsWith(plainCode(creditOn(delivery.invoiceNumber)))
}
