import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'
import { periods, type DateRange } from '@/core/values/dates'
import { currencySymbol, formatCurrency, phrase, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { readParties, type MoneyMoveRequest, type TransactionPartiesEntry } from '@/store/finance/safes'
import { readAccounts } from './payingAccounts'

/** One side of a journal, in the base currency. */
interface Entry {
  account: string | null
  debit: boolean
  amount: number
}

/** Two people may each enter the cash that one of them took to the bank: then an account holds money that isn't there. */
export async function movedBefore({ from, to, amount }: MoneyMoveRequest): Promise<Doubt | undefined> {
  if (await mayBeBooked('Money move')) return undefined
  const entries = [
    { account: to, debit: true, amount: Number(amount) },
    { account: from, debit: false, amount: Number(amount) },
  ]
  return (await isInBooks(entries, periods.today())) ? asRepeatedMove(amount, from, to) : undefined
}

/**
 * Whether a journal of the period has the same entries. Only accounts that hold money are known by their ids, so a journal
 * without any isn't found.
 */
export async function isInBooks(entries: readonly Entry[], range: DateRange): Promise<boolean> {
  const known = (await readAccounts())?.find(({ ChartName }) => entries.some(({ account }) => account === ChartName))
  const journals = known && (await quietly(readParties(known.id, range)))
  return Boolean(journals?.some((journal) => entries.every((entry) => isAmong(journal, entry))))
}

/** What was sent may include a fee, so only what was received is compared. */
const isAmong = ({ sentFrom, receivedTo }: TransactionPartiesEntry, { account, debit, amount }: Entry) =>
  debit
    ? receivedTo.some((party) => party.chartName === account && roundAmount(toNumber(party.amount) - amount) === 0)
    : sentFrom.some(({ chartName }) => chartName === account)

export const asRepeatedMove = (amount: number | string, from: string, to: string): Doubt => ({
  title: 'Moved before?',
  text: phrase`${formatCurrency(amount, 2, currencySymbol.value)} went from ${from} to ${to} today already. This would be as much again.`,
  confirm: 'Move',
  cancel: "Don't Send",
})
