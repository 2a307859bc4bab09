import type { Doubt } from '@/core/dialogs/doubts'
import { isSameCode } from '@/core/values/codes'
import { displayDate, periods } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { phrase, roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { worth } from '@/shared/capture/lines/lines'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { GrvCaptureRequest } from '@/store/purchasing/stockReceive'
import type { SupplierGrvRow } from '@/store/purchasing/suppliers'
import { readVouchersSince } from '../requests'

/** What a supplier's delivery is compared with. It is read once the number of its invoice is typed, and only serves a question. */
export const recentVouchers = (supplier: string): Promise<SupplierGrvRow[]> =>
  readVouchersSince(supplier, periods.lastDays(60).from)

/**
 * Two people may each enter the invoice that came with the goods, or one of them the next morning: then they are owed and
 * counted twice. Its number alone says little, since some suppliers give the same one each time, and an invoice can come in
 * two deliveries. A saved voucher that goes on is the one that it is.
 */
export function receivedBefore(
  { invoiceNumber, items, oldGrvNumber }: GrvCaptureRequest,
  vouchers: readonly SupplierGrvRow[] = [],
): Doubt | undefined {
  const total = roundAmount(sumOf(items, (line) => worth(toNumber(line.receivedQty), toNumber(line.unitCost))))
  const same = vouchers.filter(
    (row) =>
      isOwnStore(row) &&
      isSameCode(row.InvNum ?? row.Reference, invoiceNumber) &&
      roundAmount(toNumber(row.Amount ?? row.Total ?? row.InclAmount)) === total &&
      String(row.GrvNum) !== String(oldGrvNumber),
  )
  const before = same.find(({ processed }) => isSet(processed)) ?? same[0]
  if (!before) return undefined
  const voucher = phrase`GRV ${before.GrvNum} (${displayDate(before.Date ?? before.created)})`
  const [title, what] = isSet(before.processed)
    ? ['Received before?', `came with ${voucher} already`]
    : ['Saved before?', `stands on ${voucher}, which was saved and waits to be finalized`]
  return {
    title,
    text: `Invoice ${invoiceNumber} ${what}, with the same total.\nIs this another delivery?`,
    confirm: 'Receive All the Same',
    cancel: "Don't Send",
  }
}
