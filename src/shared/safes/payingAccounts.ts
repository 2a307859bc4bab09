import { quietly } from '@/core/failures/errorHandler'
import { storeDB } from '@/core/storage/currentSession'
import type { CurrencyRecord } from '@/core/storage/records'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { readSafes, type SafeAccountRecord } from '@/store/finance/safes'
import { dispatch, getters } from '@/store/store'

/** What money can be paid from. */
export interface PayingAccounts {
  names: string[]
  /** An account's name tells neither its currency nor what it holds. Undefined where that isn't known. */
  records?: SafeAccountRecord[]
}

export async function readPayingAccounts(): Promise<PayingAccounts> {
  // A payment can do without their balances.
  const [names, records] = await Promise.all([dispatch('getAllSafes'), quietly(readAccounts())])
  return { names, records }
}

/** The accounts of this store, and with them the rates by which they are reckoned. */
export async function readAccounts(): Promise<SafeAccountRecord[]> {
  const [accounts] = await Promise.all([readSafes(await storeDB(), 'All'), quietly(dispatch('requireCurrencies'))])
  return accounts
}

/**
 * The first that holds money in the currency of an amount, unless that is too little. The user chooses then: the next one
 * that holds enough may be the petty cash, and whoever pays a pile of invoices wouldn't notice.
 */
export function proposedAccount({ names, records = [] }: PayingAccounts, amount: number, symbol: string) {
  const first = names
    .map((name) => records.find(({ ChartName }) => ChartName === name))
    .find((account) => account?.symbol === symbol && canGive(account, 0.01, symbol))
  return first && canGive(first, amount, symbol) ? first.ChartName : undefined
}

/**
 * Whether an account holds an amount in the currency of the symbol. Where its balance or a rate isn't
 * known, nothing speaks against it.
 */
export function canGive(
  { Balance, symbol: own }: SafeAccountRecord,
  amount: number,
  symbol: string,
  currencies: readonly CurrencyRecord[] = getters.getStoreCurrencies,
): boolean {
  const balance = toNumber(Balance, NaN)
  if (Number.isNaN(balance)) return true
  if (own === symbol) return roundAmount(balance - amount) >= 0
  const [ownRate, rate] = [own, symbol].map((one) => toNumber(currencies.find(({ Symbol }) => Symbol === one)?.Rate))
  return !ownRate || !rate || roundAmount(balance * ownRate - amount * rate) >= 0
}
