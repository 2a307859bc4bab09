import { isSameCode, plainCode } from '@/core/values/codes'

/** Two ways of writing one number of a supplier's: whoever types INV-22124 off the paper often leaves out its letters. */
export function isSameInvoice(one: unknown, other: unknown): boolean {
  if (isSameCode(one, other)) return true
  const [first, second] = [one, other].map(partsOf)
  const isSameNumber = first !== undefined && first.number === second?.number
  return isSameNumber && (!first.letters || !second.letters || first.letters === second.letters)
}

/** Short numbers are given again too soon to say anything without their letters. */
function partsOf(invoice: unknown) {
  const [, letters, number] = /^([A-Z]*)[\s./#-]*0*(\d{4,})$/.exec(plainCode(invoice)) ?? []
  return number === undefined ? undefined : { letters, number }
}
