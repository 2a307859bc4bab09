import { confirmed } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { storeDB } from '@/core/storage/currentSession'
import { currencySymbol, formatMoney, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { readSafes, type SafeAccountRecord } from '@/store/finance/safes'

/**
 * One digit too many is soon typed, and no safe can give more than it holds. A bank account may, so this asks. What an account
 * in another currency holds can't be set against an amount in the base currency.
 */
export async function mayTake(
  amount: number,
  account: SafeAccountRecord | undefined,
  act: 'Move' | 'Pay' = 'Move',
): Promise<boolean> {
  if (!account || account.symbol !== currencySymbol.value) return true
  const balance = toNumber(account.Balance)
  if (!(roundAmount(amount - balance) > 0)) return true
  return confirmed({
    title: `${act} more than there is?`,
    text: `${account.ChartName} holds ${formatMoney(balance)}, and ${formatMoney(amount)} would leave it.`,
    icon: 'warning',
    confirm: act,
    cancel: 'Cancel',
  })
}

/** The same for an account of this store by its name. Nothing is asked where the balances can't be had. */
export async function mayTakeFrom(name: string | null, amount: number, act?: 'Move' | 'Pay') {
  const accounts = await quietly(readSafes(await storeDB(), 'All'))
  return mayTake(
    amount,
    accounts?.find(({ ChartName }) => ChartName === name),
    act,
  )
}
