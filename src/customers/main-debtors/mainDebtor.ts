import type { CurrencyRecord } from '@/core/storage/records'
import { formatCurrency } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { DebtorRecord } from '@/store/sales/debtors'
import type { MainDebtorRecord } from '@/store/sales/mainDebtors'
import { currencyOfDebtor } from '@/shared/customers/debtorRecord'

export type MainDebtorDetails = Pick<MainDebtorRecord, 'name' | 'tpin' | 'accid_ref' | 'countryOfOrigin' | 'Adress'>

export const blankDetails = (): MainDebtorDetails => ({
  name: null,
  tpin: null,
  accid_ref: null,
  countryOfOrigin: 'ZM',
  Adress: null,
})

/**
 * What the linked accounts owe together, in the store's currency at today's rates. A balance in a currency without a
 * rate can't be converted, and stands beside the sum: "K 80 + € 5".
 */
export function totalOwed(accounts: DebtorRecord[], currencies: CurrencyRecord[], base: CurrencyRecord) {
  const sums = new Map([[base.Symbol, 0]])
  for (const account of accounts) {
    const own = currencyOfDebtor(account, currencies, base)
    const rate = toNumber((currencies.find(({ id }) => id === own.id) ?? own).Rate)
    const symbol = rate ? base.Symbol : own.Symbol
    sums.set(symbol, (sums.get(symbol) ?? 0) + toNumber(account.Balance) * (rate || 1))
  }
  return {
    text: [...sums].map(([symbol, sum]) => formatCurrency(sum, 2, symbol)).join(' + '),
    isOwing: [...sums.values()].some((sum) => sum >= 0.005),
  }
}
