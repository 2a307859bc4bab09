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
