import type { Doubt } from '@/core/dialogs/doubts'
import type { CurrencyRecord } from '@/core/storage/records'
import { currencySymbol, formatCurrency } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { SafeAccountRecord } from '@/store/finance/safes'
import { canGive } from './payingAccounts'

interface Taking {
  amount: number
  /** Of the currency of the amount: the base currency unless given. */
  symbol?: string
  act?: 'Move' | 'Pay'
  /** Those of the account's store, where it isn't the current one. */
  currencies?: readonly CurrencyRecord[]
}

/**
 * One digit too many is soon typed, and no safe can give more than it holds. `accounts` were read with the form, and `name` is
 * that of the one that pays. Where it holds nothing, the question would come each time: it is new, or the shop keeps no books
 * of its bank.
 */
export function overdraft(
  accounts: readonly SafeAccountRecord[] | undefined,
  name: string | null | undefined,
  { amount, symbol = currencySymbol.value, act = 'Pay', currencies }: Taking,
): Doubt | undefined {
  const account = accounts?.find(({ ChartName }) => ChartName === name)
  if (!account || toNumber(account.Balance) <= 0 || canGive(account, amount, symbol, currencies)) return undefined
  const [held, taken] = [formatCurrency(account.Balance, 2, account.symbol), formatCurrency(amount, 2, symbol)]
  return {
    title: `${act} more than there is?`,
    text: `${account.ChartName} holds ${held}, and ${taken} would leave it.`,
    confirm: act,
    cancel: 'Cancel',
  }
}
