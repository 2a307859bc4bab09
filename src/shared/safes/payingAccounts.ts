import { quietly } from '@/core/failures/errorHandler'
import type { CurrencyRecord } from '@/core/storage/records'
import { dispatch } from '@/store/store'

/** What money can be paid from. An account's name doesn't tell its currency. */
export interface PayingAccounts {
  names: string[]
  /** Those in the currency of what is paid; undefined where that isn't known. */
  ofCurrency?: string[]
}

export async function readPayingAccounts(currency: CurrencyRecord | undefined): Promise<PayingAccounts> {
  const [names, ofCurrency] = await Promise.all([dispatch('getAllSafes'), currency && readAccountsIn(currency)])
  return { names, ofCurrency }
}

/** Undefined where they can't be had: a payment can do without. */
export const readAccountsIn = ({ Name }: CurrencyRecord) =>
  quietly(dispatch('searchSafes', { safeName: '', currency: Name }))

/** The first that can pay without a change of money, if any. */
export const proposedAccount = ({ names, ofCurrency }: PayingAccounts) =>
  names.find((name) => ofCurrency?.includes(name))
