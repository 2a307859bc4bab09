/*
 * Describes how a list of vouchers is laid out and how one of its rows is printed. The columns
 * take their money settings from the supplier's account and the heading of the invoice column from
 * the caller, so different boards can share them. Numbers are shown through the store label, which
 * is given the whole row.
 */
import { mdiPrinterOutline } from '@mdi/js'
import type { ListColumn } from '@/core/kit/list/listColumns'
import type { RowAction } from '@/core/kit/list/rowActions'
import { databaseOf, storeLabel, type StoreRow } from '@/shared/otherStore/otherStore'
import { offerToPrintVoucher } from '@/shared/purchasing/vouchers/voucherPrinting'
import type { SupplierAccount } from './account'
import { creatorOf } from './rows'

/** What the boards of vouchers and of their returns have in common. */
interface Voucher extends StoreRow {
  GrvNum: number
  InvNum: string
  Date: string
  Amount: number
  User?: string
}

const numberOf = (voucher: Voucher) => storeLabel(voucher, voucher.GrvNum)

export function voucherColumns({ moneyColumn }: SupplierAccount, reference: string): ListColumn<Voucher>[] {
  return [
    { key: 'GrvNum', label: 'GRV Number', text: numberOf, isName: true },
    { key: 'InvNum', label: reference, width: '200px', card: { label: 'Invoice Number' } },
    { key: 'Date', label: 'Date', format: 'date' },
    { key: 'Amount', label: 'Amount', ...moneyColumn },
    { key: 'createdBy', label: 'Created By', value: creatorOf },
  ]
}

export const printVoucher: RowAction<Voucher> = {
  label: 'Print',
  icon: mdiPrinterOutline,
  // Printing passes on the database found for the row, so a voucher without one has the action
  // disabled.
  disabled: (voucher) => !databaseOf(voucher),
  run: (voucher) => offerToPrintVoucher(voucher.GrvNum, { storeDB: databaseOf(voucher) }),
}
