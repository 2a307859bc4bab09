import type { CurrencyRecord } from '@/core/storage/records'
import type { SupplierRecord } from '@/store/purchasing/suppliers'

/** Nothing for a supplier whose currency the store doesn't have. */
export function currencyOf({ currency }: SupplierRecord, currencies: CurrencyRecord[]): CurrencyRecord | undefined {
  const id = typeof currency === 'object' ? currency?.id : currency
  return currencies.find((one) => String(one.id) === String(id))
}
