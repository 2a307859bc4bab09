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
  const [names, records] = await Promise.all([dispatch('getAllSafes'), readAccounts()])
  return { names, records }
}

/** The accounts of this store. Undefined where they can't be had: a payment can do without. */
export const readAccounts = async () => quietly(readSafes(await storeDB(), 'All'))

/** The first that can pay an amount without a change of money, if any. */
export function proposedAccount({ names, records = [] }: PayingAccounts, amount: number, symbol: string) {
  const able = records.filter(
    (account) => account.symbol === symbol && canGive(account, Math.max(amount, 0.01), symbol),
  )
  return names.find((name) => able.some(({ ChartName }) => ChartName === name))
}

/**
 * Whether an account holds an amount in the currency of the symbol. Where the service doesn't say the balance, nothing speaks
 * against it; where a rate isn't known, only an empty account does.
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
  return ownRate && rate ? roundAmount(balance * ownRate - amount * rate) >= 0 : balance > 0
}
