import type { CurrencyRecord } from '@/core/storage/records'
import { isAnythingSet } from '@/core/values/flags'
import { toNumber } from '@/core/values/numbers'
import { currencyOf } from '@/shared/purchasing/choosing/supplierCurrency'
import { filled } from '@/shared/workspace/facts'
import type { SupplierRecord } from '@/store/purchasing/suppliers'

export const chargesVat = ({ VAT }: Pick<SupplierRecord, 'VAT'>) => isAnythingSet(VAT)

export const forEditing = (supplier: SupplierRecord): SupplierRecord => ({
  ...supplier,
  VAT: chargesVat(supplier),
  Email: filled(supplier.Email),
})

/**
 * The record as the service takes it, with its currency as a whole record. One that the store doesn't list goes back as
 * it came: the base currency in its place would change what every amount of the account means.
 */
export function readyToSave<Supplier extends SupplierRecord>(
  supplier: Supplier,
  currencies: CurrencyRecord[],
  base: CurrencyRecord,
) {
  const VAT = chargesVat(supplier)
  const currency = currencyOf(supplier, currencies) ?? (supplier.currency || base)
  return { ...supplier, VAT, Vat_Reg: VAT, Terms: supplier.Terms ?? 0, currency }
}

/** Owing is red; having paid too much deserves a look as well. */
export function owedTone({ Balance }: Pick<SupplierRecord, 'Balance'>) {
  const owed = toNumber(Balance)
  if (owed === 0) return 'good'
  return owed > 0 ? 'bad' : 'alert'
}
