import { addressValue } from '@/core/navigation/links/address'
import { router } from '@/core/navigation/router'
import { toNumber } from '@/core/values/numbers'
import { joinedRows, lineOfInvoice, lineOfOrder } from '@/shared/capture/lines/lines'
import { creditOn } from '@/shared/purchasing/vouchers/credits'
import type { Returnable } from '@/shared/purchasing/vouchers/returns'
import { documentAt, isVoucher, readSavedVoucher } from '@/shared/purchasing/vouchers/vouchers'
import { newCapture, type GrvLine, type OpenCapture, type SupplierReceivingInfo } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'

/** What the address asks a capture screen for. A value that it doesn't name is "". */
export type CaptureAddress = ReturnType<typeof readCaptureAddress>

export function readCaptureAddress() {
  return {
    /** Names the document. */
    key: documentAt(router.currentRoute.value)!,
    isVoucher: isVoucher(router.currentRoute.value.query),
    supplier: addressValue('supplier'),
    /** The order that is received. */
    orderNumber: addressValue('orderNumber'),
    /** The voucher whose goods go back. */
    grvNumber: addressValue('grvNumber'),
    /** The saved voucher that is continued. */
    savedGrv: addressValue('savedGrv'),
    invoiceNumber: addressValue('invoiceNumber'),
    isSmartInvoice: addressValue('smartInv') === 'true',
  }
}

export interface SourceOptions {
  decimals: number
  /**
   * What becomes of an order's line of which nothing was ordered: it begins with the quantity on hand, which the user
   * corrects, or is left out where lines can't be changed. Unless given it stays as it is.
   */
  unordered?: 'filled' | 'left out'
}

interface Origin {
  supplier: Promise<SupplierReceivingInfo>
  /** Whose goods go back. */
  delivery?: Promise<Returnable>
}

/** What the document begins with: nothing, or the lines of the one that it is made from. */
export async function readSource(
  address: CaptureAddress,
  { supplier, delivery }: Origin,
  options: SourceOptions,
): Promise<OpenCapture> {
  if (address.savedGrv) return readSavedVoucher(address.savedGrv, (await supplier).currencyRate)
  const [{ rows, expenses, invoiceNumber }, invoiced] = await Promise.all([
    delivery ? delivery.then((came) => returned(came, address)) : readOrder(address, options),
    supplier.then((info) => readSmartInvoice(address, info, options)),
  ])
  const { key, isSmartInvoice, orderNumber } = address
  const document = { key, invoiceNumber, isSmartInvoice, purchaseOrder: orderNumber || undefined }
  return newCapture(document, joinedRows([...rows, ...invoiced]), expenses)
}

function returned({ lines, otherExpenses, invoiceNumber }: Returnable, { grvNumber }: CaptureAddress) {
  if (!lines.length) throw new Error(`All goods of GRV ${grvNumber} have gone back already.`)
  return { rows: lines, expenses: otherExpenses, invoiceNumber: creditOn(invoiceNumber) }
}

async function readOrder({ orderNumber, invoiceNumber }: CaptureAddress, options: SourceOptions) {
  const ordered = orderNumber ? await dispatch('getItemsInPurchaseOrder', orderNumber) : []
  const received = options.unordered === 'left out' ? ordered.filter(({ qty }) => toNumber(qty) > 0) : ordered
  const rows = received.map((row) => {
    const qty = toNumber(row.qty) || (options.unordered === 'filled' ? row.currentQTY : 0)
    return lineOfOrder({ ...row, qty }, options.decimals)
  })
  return { rows, expenses: [], invoiceNumber }
}

async function readSmartInvoice(
  { isSmartInvoice, invoiceNumber }: CaptureAddress,
  supplier: SupplierReceivingInfo,
  { decimals }: SourceOptions,
): Promise<GrvLine[]> {
  const { tpin } = supplier
  if (!isSmartInvoice || !invoiceNumber || !tpin) return []
  const rows = await dispatch('getZRAItemsByInvoice', { invoiceNumber, tpin })
  return rows.map((row) => lineOfInvoice(row, decimals))
}
