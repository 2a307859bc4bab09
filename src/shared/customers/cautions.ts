import { quietly } from '@/core/failures/errorHandler'
import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { amountsIn } from '@/shared/workspace/boards'
import type { DebtorRecord } from '@/store/sales/debtors'
import { getters } from '@/store/store'
import { currencyOfDebtor, customerName, readDebtorAndBalance } from './debtorRecord'

/** What speaks against a sale on account, as lines for the question that it asks anyway. A limit of 0 was never set. */
export function cautionsAbout(debtor: DebtorRecord, money: (amount: number) => string): string[] {
  const name = customerName(debtor) || 'The customer'
  const [balance, limit] = [toNumber(debtor.Balance), toNumber(debtor.CreditLimiit)]
  const lines: string[] = []
  if (isSet(debtor.blocked)) lines.push(`${name} is blocked from sales.`)
  if (limit > 0 && balance > limit)
    lines.push(`${name} owes ${money(balance)}, over the credit limit of ${money(limit)}.`)
  return lines
}

/**
 * Read when the sale is made: a colleague may have blocked the customer while the account stood open. A record that can't be
 * read stops no sale.
 */
export async function readCautions(id: string): Promise<string[]> {
  const debtor = await quietly(readDebtorAndBalance(id))
  if (!debtor) return []
  const currency = currencyOfDebtor(debtor, getters.getStoreCurrencies, getters.getBaseCurrency)
  return cautionsAbout(debtor, amountsIn(() => currency.Symbol).money)
}
