import { quietly } from '@/core/failures/errorHandler'
import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { amountsIn } from '@/shared/workspace/boards'
import type { DebtorRecord } from '@/store/sales/debtors'
import { getters } from '@/store/store'
import { currencyOfDebtor, customerName, readDebtorAndBalance } from './debtorRecord'

interface Account {
  debtor: { value: DebtorRecord | null }
  balance: number
  money: (amount: number) => string
}

/** What speaks against a sale on account, as lines for the question that it asks anyway. A limit of 0 was never set. */
export function cautionsAbout({ debtor: { value: debtor }, balance, money }: Account): string[] {
  if (!debtor) return []
  const name = customerName(debtor) || 'The customer'
  const limit = toNumber(debtor.CreditLimiit)
  const lines: string[] = []
  if (isSet(debtor.blocked)) lines.push(`${name} is blocked from sales.`)
  if (limit > 0 && balance > limit)
    lines.push(`${name} owes ${money(balance)}, over the credit limit of ${money(limit)}.`)
  return lines
}

/** The same, where no more than the customer's code is known. A record that can't be read stops no sale. */
export async function readCautions(id: string): Promise<string[]> {
  const debtor = (await quietly(readDebtorAndBalance(id))) ?? null
  const currency = () => currencyOfDebtor(debtor ?? {}, getters.getStoreCurrencies, getters.getBaseCurrency)
  const { money } = amountsIn(() => currency().Symbol)
  return cautionsAbout({ debtor: { value: debtor }, balance: toNumber(debtor?.Balance), money })
}
