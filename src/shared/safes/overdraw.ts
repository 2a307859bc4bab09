import type { CurrencyRecord } from '@/core/storage/records'
import { currencySymbol, formatCurrency } from '@/core/values/format'
import type { SafeAccountRecord } from '@/store/finance/safes'
import type { Doubt } from '@/core/dialogs/doubts'
import { canGive, readAccounts } from './payingAccounts'

interface Taking {
  amount: number
  /** Of the currency of the amount: the base currency unless given. */
  symbol?: string
  act?: 'Move' | 'Pay'
  /** Those of the account's store, where it isn't the current one. */
  currencies?: readonly CurrencyRecord[]
}

/** One digit too many is soon typed, and no safe can give more than it holds. A bank account may, so it is only a doubt. */
export function overdraft(
  account: SafeAccountRecord | undefined,
  { amount, symbol = currencySymbol.value, act = 'Pay', currencies }: Taking,
): Doubt | undefined {
  if (!account || canGive(account, amount, symbol, currencies)) return undefined
  const [held, taken] = [formatCurrency(account.Balance, 2, account.symbol), formatCurrency(amount, 2, symbol)]
  return {
    title: `${act} more than there is?`,
    text: `${account.ChartName} holds ${held}, and ${taken} would leave it.`,
    confirm: act,
    cancel: 'Cancel',
  }
}

/** The same for an account of this store by its name. There is no doubt where the balances can't be had. */
export async function overdraftOf(name: string | null | undefined, taking: Taking): Promise<Doubt | undefined> {
  const accounts = name ? await readAccounts() : undefined
  return overdraft(
    accounts?.find(({ ChartName }) => ChartName === name),
    taking,
  )
}
