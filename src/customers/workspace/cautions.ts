import { isSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { customerName } from '@/customers/debtors/debtorRecord'
import type { DebtorRecord } from '@/store/sales/debtors'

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
