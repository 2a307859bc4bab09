import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import { mayBeBooked } from '@/core/requests/repeats'
import { periods } from '@/core/values/dates'
import { currencySymbol, formatCurrency, phrase, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { readParties, type MoneyMoveRequest, type TransactionPartiesEntry } from '@/store/finance/safes'
import { readAccounts } from '../payingAccounts'

type Party = TransactionPartiesEntry['receivedTo'][number]

/** Two people may each enter the cash that one of them took to the bank: then an account holds money that isn't there. */
export async function movedBefore({ from, to, amount }: MoneyMoveRequest): Promise<Doubt | undefined> {
  if (await mayBeBooked('Money move')) return undefined
  const receiver = (await readAccounts())?.find(({ ChartName }) => ChartName === to)
  const journals = receiver && (await quietly(readParties(receiver.id, periods.today())))
  const isIt = (party: Party) => party.chartName === to && roundAmount(toNumber(party.amount)) === Number(amount)
  const isSame = ({ sentFrom, receivedTo }: TransactionPartiesEntry) =>
    sentFrom.some(({ chartName }) => chartName === from) && receivedTo.some(isIt)
  return journals?.some(isSame) ? asRepeatedMove(amount, from, to) : undefined
}

export const asRepeatedMove = (amount: number | string, from: string, to: string): Doubt => ({
  title: 'Moved before?',
  text: phrase`${formatCurrency(amount, 2, currencySymbol.value)} went from ${from} to ${to} today already. This would be as much again.`,
  confirm: 'Move',
  cancel: "Don't Send",
})

/** One account is soon chosen twice, and the money that went to the bank would still be in the books of the safe. */
export const toItself = (account: string): Doubt => ({
  title: 'From and to the same account?',
  text: phrase`${account} is chosen on both sides, so its balance would stay as it is.`,
  confirm: 'Move',
  cancel: 'Cancel',
})
