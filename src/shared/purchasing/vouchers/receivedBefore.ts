import { quietly } from '@/core/failures/errorHandler'
import { plainCode } from '@/core/values/codes'
import { displayDate, extractDatePart, toDateText } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { phrase } from '@/core/values/format'
import { isOwnStore } from '@/shared/otherStore/otherStore'
import type { Doubt } from '@/core/dialogs/doubts'
import { isOrderReceived, stillToReceive } from '@/store/purchasing/stillToReceive'
import type { GrvCaptureRequest, GrvLine } from '@/store/purchasing/stockReceive'
import type { SupplierGrvRow } from '@/store/purchasing/suppliers'
import { dispatch } from '@/store/store'
import { everyVoucher } from '../requests'
import { isNumbered, shareInvoice } from './sameInvoice'

/**
 * Two people may each enter the invoice that came with the goods, or one of them the next morning: then they are owed and
 * counted twice. An invoice can also come in two deliveries, so this asks. A saved voucher that goes on names itself.
 * Whoever receives an invoice item by item isn't asked about each, but only about those that have come already.
 */
export async function receivedBefore(delivery: GrvCaptureRequest): Promise<Doubt | undefined> {
  const { supplierNumber, invoiceNumber, oldGrvNumber, purchaseOrder } = delivery
  if (!supplierNumber || !plainCode(invoiceNumber)) return undefined
  const vouchers = (await quietly(everyVoucher(supplierNumber))) ?? []
  const ofInvoice = vouchers.filter(
    (row) =>
      isOwnStore(row) &&
      shareInvoice(row.InvNum ?? row.Reference, invoiceNumber) &&
      // A word in place of the number stands on the deliveries of other days as well.
      (isNumbered(invoiceNumber) || extractDatePart(row.Date ?? row.created ?? '') === toDateText(new Date())) &&
      String(row.GrvNum) !== String(oldGrvNumber),
  )
  const alike = await withGoodsOf(delivery, ofInvoice)
  const before = alike.find(({ processed }) => isSet(processed)) ?? alike[0]
  if (!before) return undefined
  // Then a saved delivery is asked about together with its order.
  if (oldGrvNumber && purchaseOrder && (await isOrderReceived({ dispatch }, delivery))) return undefined
  // The voucher may be that of the same order or e-invoice, which is refused and no question.
  await stillToReceive({ dispatch }, delivery)
  const voucher = phrase`GRV ${before.GrvNum} (${displayDate(before.Date ?? before.created)})`
  const [title, what] = isSet(before.processed)
    ? ['Received before?', `came with ${voucher} already`]
    : ['Saved before?', `stands on ${voucher}, which was saved and waits to be finalized`]
  return {
    title,
    text: `Invoice ${invoiceNumber} ${what}.\nIs this the rest of it?`,
    confirm: 'Receive the Rest',
    cancel: "Don't Send",
  }
}

/**
 * The vouchers that hold goods of this delivery still, or that can't be read. One that was captured wrongly goes back whole,
 * and its goods are received anew with the same invoice.
 */
async function withGoodsOf(
  { supplierNumber = '', items, isApart }: GrvCaptureRequest,
  vouchers: SupplierGrvRow[],
): Promise<SupplierGrvRow[]> {
  const codes = new Set(items.map(({ PLU }) => String(PLU)))
  const held = await Promise.all(vouchers.map((voucher) => quietly(goodsOn(voucher, supplierNumber))))
  return vouchers.filter((_, place) => held[place]?.some(({ PLU }) => !isApart || codes.has(String(PLU))) ?? true)
}

async function goodsOn({ GrvNum, processed }: SupplierGrvRow, supplier: string): Promise<GrvLine[]> {
  if (!isSet(processed)) return (await dispatch('readGrv', GrvNum)).items
  // Most deliveries are the first of their invoice.
  const { readReturnable } = await import('./returns')
  return (await readReturnable(supplier, GrvNum)).lines
}
