import { asRegistered } from '@/shared/tax/tpin'

/** The numbers by which an account is found; each may be part of one, or empty. */
export interface AccountNumbers {
  tpin: string
  contact: string
}

/**
 * Most accounts hold their TPIN without blanks and their phone as "+260977123456", but letterheads print 1002 476 615 and
 * people say 0977 123 456. Other accounts hold "0977 123456", and a phone shows who calls without blanks. Where nobody is
 * found by the numbers as they were typed, the other usual ways to write them are looked for.
 */
export async function findByNumbers<Row>(
  typed: AccountNumbers,
  search: (numbers: AccountNumbers) => Promise<Row[]>,
): Promise<Row[]> {
  let found = await search(typed)
  const tpin = asRegistered(typed.tpin)
  for (const contact of usualWritings(typed.contact)) {
    const isSame = tpin === typed.tpin && contact === typed.contact
    if (!found.length && !isSame) found = await search({ tpin, contact })
  }
  return found
}

function usualWritings(contact: string) {
  const digits = /^[\d\s()+-]+$/.test(contact) && contact.replace(/\D/g, '').replace(/^(260(?=\d{9}$)|0)/, '')
  if (!digits) return [contact]
  const grouped = digits.replace(/^(\d{3})(?=\d)/, '$1 ')
  return new Set([digits, grouped, grouped.replace(/ (\d{3})(?=\d)/, ' $1 ')])
}
