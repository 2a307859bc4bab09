import type { PaymentPath } from '@/shared/pettyCash/link'
import type { PayingAccounts } from '@/shared/safes/payingAccounts'
import type { PaymentRoute } from '@/store/finance/pettyCash'

/** What a voucher or an order can be paid from, and how. */
export interface PaymentWays {
  accounts: PayingAccounts
  route: PaymentPath
}

export interface PaymentEntries extends PaymentRoute {
  PaidFrom: string
}

/** Where the petty-cash service sends the money. */
export interface AccountType {
  value: string
  title: string
}

export const usualAccountTypes: AccountType[] = [
  { value: 'AIRTEL_DEPOSIT', title: 'Airtel Money' },
  { value: 'MTN_DEPOSIT', title: 'MTN Money' },
  { value: 'ZAMTEL_DEPOSIT', title: 'Zamtel Money' },
  { value: 'BANK_TRANSFER', title: 'Bank Transfer' },
  { value: 'CASH', title: 'Cash' },
]
