import { confirmed } from '@/core/dialogs/questions'
import { quietly } from '@/core/failures/errorHandler'
import { isSameCode, plainCode } from '@/core/values/codes'
import { displayDate } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import { everyVoucher } from './requests'

/**
 * Two people may each enter the invoice that came with the goods, or one of them the next morning: then they are owed and
 * counted twice. An invoice can also come in two deliveries, so this asks. A saved voucher that goes on names itself.
 */
export async function confirmedNew(
  supplier: string,
  invoiceNumber: string,
  savedVoucher?: string | number | null,
): Promise<boolean> {
  if (!plainCode(invoiceNumber)) return true
  const vouchers = (await quietly(everyVoucher(supplier))) ?? []
  const before = vouchers.find(
    (row) =>
      isOwnStore(row) &&
      isSet(row.processed) &&
      isSameCode(row.InvNum ?? row.Reference, invoiceNumber) &&
      String(row.GrvNum) !== String(savedVoucher),
  )
  if (!before) return true
  return confirmed({
    title: 'Received before?',
    text: phrase`Invoice ${invoiceNumber} came with GRV ${before.GrvNum} (${displayDate(before.Date ?? before.created)}) already.\nIs this the rest of it?`,
    icon: 'warning',
    confirm: 'Receive the Rest',
    cancel: "Don't Send",
  })
}
