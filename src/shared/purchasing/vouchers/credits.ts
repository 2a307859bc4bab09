import { phrase } from '@/core/values/format'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { SupplierGrvReturnRow, SupplierGrvRow } from '@/store/purchasing/suppliers'

/** How goods that went back are known: in the lists of the service a return is named by the invoice that it credits. */

const mark = 'Credit on '
export const creditOn = (invoiceNumber: unknown) => phrase`${mark}${invoiceNumber}`
export const isCredit = (reference: unknown) => String(reference ?? '').startsWith(mark)

/**
 * What stands in place of the invoice of a new return. Several deliveries can come with one invoice, or with one word in place
 * of its number. Then the voucher is named as well, or what went back would be taken off each of them.
 */
export function creditOnVoucher(grvNumber: number | string, invoiceNumber: string, vouchers: SupplierGrvRow[]): string {
  const credit = creditOn(invoiceNumber)
  const came = vouchers.filter((row) => isOwnStore(row) && credits(creditOn(row.InvNum), invoiceNumber))
  return came.length > 1 ? `${credit} (GRV ${grvNumber})` : credit
}

const voucherNamedIn = (reference: unknown) => /\(GRV (\d+)\)/i.exec(String(reference ?? ''))?.[1]

/** Further words may follow the number, such as that of the supplier's own credit note. */
export const credits = (reference: unknown, invoiceNumber: unknown) =>
  `${reference ?? ''} `.toLowerCase().startsWith(`${creditOn(invoiceNumber)} `.toLowerCase())

/**
 * Whether a return can be of this voucher. A delivery that was captured wrongly goes back whole and is received anew with the
 * same invoice, and nothing goes back before it came.
 */
export function isReturnOf(back: ReturnRow, { GrvNum, InvNum, Date }: ReturnedVoucher): boolean {
  if (!isOwnStore(back) || !credits(back.InvNum, InvNum) || isBefore(back.Date, Date)) return false
  const named = voucherNamedIn(back.InvNum)
  return !named || !GrvNum || named === String(GrvNum)
}

/** On one day, only times tell. One of the two may come without. */
function isBefore(one?: string, other?: string): boolean {
  const length = Math.min(one?.length ?? 0, other?.length ?? 0)
  return String(one).slice(0, length) < String(other).slice(0, length)
}

type ReturnRow = Pick<SupplierGrvReturnRow, 'InvNum' | 'Date' | 'storeName' | 'storeDB'>
/** Without its number, any voucher with this invoice. */
type ReturnedVoucher = Pick<ReturnRow, 'InvNum' | 'Date'> & { GrvNum?: number | string }
