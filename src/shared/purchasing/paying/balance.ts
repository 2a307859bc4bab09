import { quietly } from '@/core/failures/errorHandler'
import { formatCurrency, phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { SupplierRecord } from '@/store/purchasing/suppliers'
import { dispatch } from '@/store/store'

/** What the store owes a supplier in all, in the supplier's currency. Infinite where the service doesn't say. */
export async function balanceOf(supplier: string): Promise<number> {
  const balances = await dispatch('getSupplierBalances', [supplier])
  return toNumber(balances.find(({ id }) => String(id) === supplier)?.balance, Infinity)
}

/** Named before a supplier is archived or deleted, since no list shows the debt any more. Empty where none is known. */
export async function debtLeftBehind(
  { SuppCode, SupplierName }: Pick<SupplierRecord, 'SuppCode' | 'SupplierName'>,
  symbol: string,
): Promise<string> {
  const owed = (await quietly(balanceOf(SuppCode))) ?? 0
  return owed > 0 && owed < Infinity ? phrase`${SupplierName} is still owed ${formatCurrency(owed, 2, symbol)}.` : ''
}
