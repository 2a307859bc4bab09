import type { Doubt } from '@/core/dialogs/doubts'
import { phrase } from '@/core/values/format'

/** A customer or a supplier, as far as it tells who they are. */
export interface AccountHolder {
  name: string
  tpin: string | undefined
  /** Of the account's currency. */
  symbol: string | undefined
}

/**
 * Whoever gets a second account is invoiced on one and pays on the other. An account keeps its currency, so one in another
 * currency is no slip. A TPIN that several have is that of a chain, or stands for none.
 */
export function createdBefore(
  entered: AccountHolder,
  found: (AccountHolder & { code: string | number | undefined })[],
): Doubt | undefined {
  const alike = found.filter(({ symbol }) => !symbol || !entered.symbol || symbol === entered.symbol)
  const withTpin = alike.filter(({ tpin }) => isNumber(tpin) && plain(tpin) === plain(entered.tpin))
  const isOnlyOne = new Set(withTpin.map(({ code }) => code)).size === 1
  const known = alike.find(({ name }) => isSameName(name, entered.name)) ?? (isOnlyOne ? withTpin[0] : undefined)
  if (!known) return undefined
  return asSecond(
    phrase`${known.name} (${known.code}) has an account already${withTpin.includes(known) ? ', under this TPIN' : ''}.\nA second one would keep its own invoices and payments.`,
  )
}

/** The question about whatever seems to be created a second time. */
export const asSecond = (text: string): Doubt => ({
  title: 'Created before?',
  text,
  confirm: 'Create Another',
  cancel: "Don't Create",
})

/** Names that people take for the same. */
export const isSameName = (one: string | undefined, other: string | undefined) =>
  plain(one) !== '' && plain(one) === plain(other)

const plain = (text = '') => text.replace(/\s+/g, ' ').trim().toLowerCase()
/** "N/A", "-" and "0" stand for none. */
const isNumber = (tpin = '') => /\d{5}/.test(tpin)
