import { tellInPlace } from '@/core/failures/errorHandler'
import { readDate } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { formatCurrency } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { SupplierGrvRow, SupplierListRow } from '@/store/purchasing/suppliers'
import { dispatch } from '@/store/store'

/** A voucher together with the supplier whose list it came from. */
export interface CentralGrvRow extends SupplierGrvRow {
  supplierCode: string
  supplierName: string
  supplierSymbol: string
  isProcessed: boolean
  rowKey: string
}

export interface CentralGrvs {
  suppliers: SupplierListRow[]
  /** Newest first. */
  rows: CentralGrvRow[]
  /** Suppliers whose vouchers are missing from `rows`. */
  failures: { supplier: SupplierListRow; reason: string }[]
}

export const mostSuppliers = 200

/** The service lists vouchers only supplier by supplier; one list that fails doesn't take the others with it. */
export async function loadCentralGrvs(): Promise<CentralGrvs> {
  const suppliers = await loadSuppliers()
  const failures: CentralGrvs['failures'] = []
  const lists = await Promise.all(
    suppliers.map(async (supplier) => {
      try {
        const vouchers = await dispatch('getGRVsBySupplier', supplier.SuppCode)
        return vouchers.map((voucher, place) => centralRow(voucher, supplier, place))
      } catch (error) {
        failures.push({ supplier, reason: tellInPlace(error) })
        return []
      }
    }),
  )
  return { suppliers, failures, rows: lists.flat().sort((one, other) => timeOf(other) - timeOf(one)) }
}

export const supplierLabel = ({ SupplierName, Name, SuppCode }: SupplierListRow) =>
  `${SupplierName || Name || SuppCode} (${SuppCode})`

export const dateOf = (row: SupplierGrvRow) => row.Date || row.created || row.CreatedDate

export const amountOf = ({ Amount, Total, InclAmount }: SupplierGrvRow) => toNumber(Amount ?? Total ?? InclAmount)

/** Each word of the search may stand anywhere in the voucher, an amount with its commas or without them. */
export function fitsSearch(row: CentralGrvRow, search: string): boolean {
  const { GrvNum, InvNum, Reference, Supplier, supplierName, supplierCode, User, user } = row
  const amount = amountOf(row)
  const figures = [formatCurrency(amount, 2, row.supplierSymbol ?? ''), amount.toFixed(2)]
  const text = [GrvNum, InvNum, Reference, Supplier, supplierName, supplierCode, User, user, ...figures]
    .filter(Boolean)
    .join('\n')
    .toLowerCase()
  return search
    .toLowerCase()
    .split(/\s+/)
    .every((word) => text.includes(word))
}

async function loadSuppliers(): Promise<SupplierListRow[]> {
  const filter = { Name: '', contact: '', Limit: mostSuppliers, offset: 0, orderBy: 'SupplierName asc' }
  return dispatch('getAllSuppliers', filter).catch((error: unknown) => {
    throw new Error(tellInPlace(error, 'Failed to load central GRV data.'))
  })
}

function centralRow(voucher: SupplierGrvRow, supplier: SupplierListRow, place: number): CentralGrvRow {
  return {
    ...voucher,
    supplierCode: supplier.SuppCode,
    supplierName: supplier.SupplierName || supplier.Name || voucher.Supplier,
    supplierSymbol: supplier.Symbol,
    isProcessed: isSet(voucher.processed),
    // Two stores can give one supplier's vouchers the same number.
    rowKey: [supplier.SuppCode, voucher.GrvNum || voucher.InvNum, place].join('-'),
  }
}

const timeOf = (row: SupplierGrvRow) => readDate(dateOf(row) || row.processedDate)?.getTime() ?? 0
