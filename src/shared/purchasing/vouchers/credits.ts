import { phrase } from '@/core/values/format'

/** Lists name a return by the invoice that it credits, unless somebody has typed the supplier's own number in its place. */

const mark = 'Credit on '
export const creditOn = (invoiceNumber: unknown) => phrase`${mark}${invoiceNumber}`
export const isCredit = (reference: unknown) => String(reference ?? '').startsWith(mark)

/** A return that waits to be finalised is known by its number alone, so the supplier's own stands behind that of the invoice. */
export const savedCredit = (typed: string, credit: string) => (isCredit(typed) ? typed : `${credit}, ${typed}`)
export const credits = (reference: string, invoiceNumber: string) =>
  `${reference}, `.toLowerCase().startsWith(`${creditOn(invoiceNumber)}, `.toLowerCase())
