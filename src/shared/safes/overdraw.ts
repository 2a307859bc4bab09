import type { Doubt } from '@/core/dialogs/doubts'
import { quietly } from '@/core/failures/errorHandler'
import type { CurrencyRecord } from '@/core/storage/records'
import { currencySymbol, formatCurrency } from '@/core/values/format'
import { readCurrencies } from '@/store/finance/currencies'
import { readSafes, type SafeAccountRecord } from '@/store/finance/safes'
import { canGive, readAccounts } from './payingAccounts'

interface Taking {
  amount: number
  /** Of the currency of the amount: the base currency unless given. */
  symbol?: string
  act?: 'Move' | 'Pay'
}

/** One digit too many is soon typed, and no safe can give more than it holds. A bank account may, so it is only a doubt. */
export function overdraft(
  account: SafeAccountRecord | undefined,
  { amount, symbol = currencySymbol.value, act = 'Pay' }: Taking,
  currencies?: readonly CurrencyRecord[],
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

/** The same for an account by its name, as it stands now. There is no doubt where the balances can't be had. */
export async function overdraftOf(
  name: string | null | undefined,
  taking: Taking,
  /** That of the account's store, where it isn't the current one. */
  database?: string,
): Promise<Doubt | undefined> {
  if (!name) return undefined
  const [accounts, currencies] = database
    ? await Promise.all([quietly(readSafes(database, 'All')), quietly(readCurrencies(database))])
    : [await readAccounts()]
  const account = accounts?.find(({ ChartName }) => ChartName === name)
  return overdraft(account, taking, currencies ?? undefined)
}
