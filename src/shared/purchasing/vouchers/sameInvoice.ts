import { isSameCode, plainCode } from '@/core/values/codes'

/**
 * Two ways of writing one number of a supplier's: whoever types INV-22124 off the paper often leaves out its letters. Short
 * numbers are given again too soon to say anything without theirs.
 */
export function isSameInvoice(one: unknown, other: unknown): boolean {
  if (isSameCode(one, other)) return true
  const [first, second] = [one, other].map(partsOf)
  if (!first || !second || first.number !== second.number) return false
  return first.letters === second.letters || (first.isLong && second.isLong && (!first.letters || !second.letters))
}

/** Whether two entries name an invoice in common: one transfer often pays several, as in "INV-7121, INV-7130". */
export const shareInvoice = (one: unknown, other: unknown) =>
  invoicesIn(one).some((first) => invoicesIn(other).some((second) => isSameInvoice(first, second)))

/** Whether a sentence names an invoice: "Wrong price on INV 7121". Its letters and digits may stand apart. */
export function namesInvoice(text: unknown, invoice: unknown): boolean {
  const words = String(text ?? '').split(/[\s,;:()]+/)
  const named = words.flatMap((word, index) => [word, `${words[index - 1]} ${word}`])
  return isNumbered(invoice) && named.some((entry) => shareInvoice(entry, invoice))
}

/** Whoever delivers without an invoice gets a word in place of its number, such as "CASH", and the same one each time. */
export const isNumbered = (entry: unknown) => /\d/.test(String(entry ?? ''))

export const invoicesIn = (entry: unknown) =>
  String(entry ?? '')
    .split(/[,;&+]|\band\b/i)
    .filter((invoice) => invoice.trim())

/** The letters, and the digits without the signs and zeros that are written or left out: "INV-2026/057" is INV and 2026 57. */
function partsOf(invoice: unknown) {
  const [, letters, digits] = /^([A-Z]*)[\s./#-]*(\d[\d\s./#-]*)$/.exec(plainCode(invoice)) ?? []
  if (digits === undefined) return undefined
  const groups = digits.match(/\d+/g)!
  return {
    letters,
    number: groups.map((group) => group.replace(/^0+/, '')).join(' '),
    isLong: groups.join('').length >= 4,
  }
}
