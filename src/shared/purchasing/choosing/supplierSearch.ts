import { dispatch } from '@/store/store'
import type { SupplierListRow } from '@/store/purchasing/suppliers'

/** Suppliers by part of their name, for choices filled by typing. */
export function findSuppliers(SupplierName: string, Limit = 150): Promise<SupplierListRow[]> {
  return dispatch('getAllSuppliers', { SupplierName, tpin: '', contact: '', Limit })
}
