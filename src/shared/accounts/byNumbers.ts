import { asRegistered } from '@/shared/tax/tpin'

/** The numbers by which an account is found; each may be part of one, or empty. */
export interface AccountNumbers {
  tpin: string
  contact: string
}

/**
 * Most accounts hold their TPIN without blanks and their phone as "+260977123456", but letterheads print 1002 476 615 and
 * people say 0977 123 456. Where nobody is found by the numbers as they were typed, their digits are looked for.
 */
export async function findByNumbers<Row>(
  typed: AccountNumbers,
  search: (numbers: AccountNumbers) => Promise<Row[]>,
): Promise<Row[]> {
  const found = await search(typed)
  const usual = { tpin: asRegistered(typed.tpin), contact: nationalDigits(typed.contact) }
  const isSame = usual.tpin === typed.tpin && usual.contact === typed.contact
  return found.length || isSame ? found : search(usual)
}

const nationalDigits = (contact: string) =>
  (/^[\d\s()+-]+$/.test(contact) && contact.replace(/\D/g, '').replace(/^0/, '')) || contact
