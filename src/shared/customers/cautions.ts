import { quietly } from '@/core/failures/errorHandler'
import { isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { amountsIn } from '@/shared/workspace/boards'
import { rateOf } from '@/store/finance/currencies'
import type { DebtorRecord } from '@/store/sales/debtors'
import { getters } from '@/store/store'
import { currencyOfDebtor, customerName, readDebtorAndBalance } from './debtorRecord'

/** What speaks against a sale on account, as lines for the question that it asks anyway. A limit of 0 was never set. */
export function cautionsAbout(debtor: DebtorRecord, sale: number, money: (amount: number) => string): string[] {
  const name = customerName(debtor) || 'The customer'
  const [owed, limit] = [roundAmount(toNumber(debtor.Balance) + sale), toNumber(debtor.CreditLimiit)]
  const lines: string[] = []
  if (isSet(debtor.blocked)) lines.push(`${name} is blocked from sales.`)
  if (limit > 0 && owed > limit)
    lines.push(`${sale ? 'With this, ' : ''}${name} owes ${money(owed)}, over the credit limit of ${money(limit)}.`)
  return lines
}

/**
 * Read when the sale is made: a colleague may have blocked the customer while the account stood open. A record that can't be
 * read stops no sale. A document that names no currency is in the store's.
 */
export async function readCautions(id: string, total: number, symbol?: string): Promise<string[]> {
  const debtor = await quietly(readDebtorAndBalance(id))
  if (!debtor) return []
  const currency = currencyOfDebtor(debtor, getters.getStoreCurrencies, getters.getBaseCurrency)
  const named = symbol || getters.getBaseCurrency.Symbol
  const factor = named === currency.Symbol ? 1 : rateOf(getters.getCurrencyBySymbol(named)) / rateOf(currency)
  return cautionsAbout(debtor, toNumber(total) * factor, amountsIn(() => currency.Symbol).money)
}
