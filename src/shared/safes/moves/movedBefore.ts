import { differenceInMinutes } from 'date-fns'
import type { Doubt } from '@/core/dialogs/doubts'
import { displayDate, periods, readDate } from '@/core/values/dates'
import { currencySymbol, formatCurrency, phrase, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { readMovements, type SafeTransactionRow } from '@/store/finance/safes'

/** What an account has taken in today. Its store is the current one unless another is named. */
export const readIncoming = (chartID: number | string, database?: string) =>
  readMovements({ chartID, debit: true, closed: true }, periods.today(), database)

/**
 * Two people may each enter the cash that one of them took to the bank: then an account holds money that isn't there. Round
 * sums go the same way several times a day, so of these only one that came in a few minutes ago counts.
 */
export function movedBefore(
  incoming: readonly SafeTransactionRow[] = [],
  { to, amount }: { to: string; amount: number },
): Doubt | undefined {
  const isRound = amount % 50 === 0
  const before = incoming.find(
    (entry) => roundAmount(toNumber(entry.amount)) === amount && (!isRound || isFresh(entry.date)),
  )
  if (!before) return undefined
  return {
    title: 'Moved before?',
    text: phrase`${formatCurrency(amount, 2, currencySymbol.value)} came into ${to} already: "${before.reason}", ${displayDate(before.date)} (${before.user}). This would be as much again.`,
    confirm: 'Move',
    cancel: "Don't Send",
  }
}

const isFresh = (date: string) => Math.abs(differenceInMinutes(readDate(date) ?? 0, new Date())) < 10

/** One account is soon chosen twice, and the money that went to the bank would still be in the books of the safe. */
export const toItself = (account: string): Doubt => ({
  title: 'From and to the same account?',
  text: phrase`${account} is chosen on both sides, so its balance would stay as it is.`,
  confirm: 'Move',
  cancel: 'Cancel',
})
