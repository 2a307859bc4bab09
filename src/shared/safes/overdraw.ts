import { confirmed } from '@/core/dialogs/questions'
import { currencySymbol, formatMoney, roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { SafeAccountRecord } from '@/store/finance/safes'

/**
 * One digit too many is soon typed, and no safe can give more than it holds. A bank account may, so this asks. What an account
 * in another currency holds can't be set against an amount in the base currency.
 */
export async function mayTake(amount: number, account: SafeAccountRecord | undefined): Promise<boolean> {
  if (!account || account.symbol !== currencySymbol.value) return true
  const balance = toNumber(account.Balance)
  if (!(roundAmount(amount - balance) > 0)) return true
  return confirmed({
    title: 'Move more than there is?',
    text: `${account.ChartName} holds ${formatMoney(balance)}, and ${formatMoney(amount)} would leave it.`,
    icon: 'warning',
    confirm: 'Move',
    cancel: 'Cancel',
  })
}
