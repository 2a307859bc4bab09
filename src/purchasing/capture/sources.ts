import { addressValue } from '@/core/navigation/address'
import { router } from '@/core/navigation/router'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { joinedRows, lineOfOrder, lineOfVoucher, started } from '@/shared/capture/lines'
import { documentAt, readSavedVoucher } from '@/shared/purchasing/vouchers'
import { newCapture, type GrvLine, type HeldCapture, type SupplierReceivingInfo } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'

/** What the address asks a capture screen for. A value that it doesn't name is "". */
export type CaptureAddress = ReturnType<typeof readCaptureAddress>

export function readCaptureAddress() {
  return {
    /** Names the document. */
    key: documentAt(router.currentRoute.value)!,
    isVoucher: !['', 'false'].includes(addressValue('isGRV')),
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
  /** An order's line without a quantity is received with the quantity on hand. */
  fillsQuantities?: boolean
  /** The lines can't be changed, so one of which nothing was ordered is left out: it couldn't be received. */
  isFixed?: boolean
}

/** What the document begins with: nothing, or the lines of the one that it is made from. */
export async function readSource(
  address: CaptureAddress,
  supplier: Promise<SupplierReceivingInfo>,
  options: SourceOptions,
): Promise<HeldCapture> {
  if (address.savedGrv) return readSavedVoucher(address.savedGrv)
  const [{ rows, expenses, invoiceNumber }, invoiced] = await Promise.all([
    address.grvNumber ? readReturn(address.grvNumber, options) : readOrder(address, options),
    supplier.then(({ tpin }) => readSmartInvoice(address, tpin, options)),
  ])
  const { key, isSmartInvoice } = address
  return newCapture(
    { key, invoiceNumber, isSmartInvoice },
    joinedRows([...rows, ...invoiced], options.decimals),
    expenses,
  )
}

async function readReturn(grvNumber: string, { decimals }: SourceOptions) {
  const { items, otherExpenses, invoiceNumber } = await dispatch('readGrv', grvNumber)
  return {
    rows: (items ?? []).map((row) => ({ ...lineOfVoucher(row, decimals), QTY: toNumber(row.qty) })),
    expenses: otherExpenses ?? [],
    invoiceNumber: phrase`Credit on ${invoiceNumber}`,
  }
}

async function readOrder({ orderNumber, invoiceNumber }: CaptureAddress, options: SourceOptions) {
  const ordered = orderNumber ? await dispatch('getItemsInPurchaseOrder', orderNumber) : []
  const rows = ordered.map((row) => {
    const qty = toNumber(row.qty) || (options.fillsQuantities ? row.currentQTY : 0)
    return lineOfOrder({ ...row, qty }, options.decimals)
  })
  const received = options.isFixed ? rows.filter(({ receivedQty }) => toNumber(receivedQty) > 0) : rows
  return { rows: received, expenses: [], invoiceNumber }
}

async function readSmartInvoice(
  { isSmartInvoice, invoiceNumber }: CaptureAddress,
  tpin: string,
  { decimals }: SourceOptions,
): Promise<GrvLine[]> {
  if (!isSmartInvoice || !invoiceNumber || !tpin) return []
  const rows = await dispatch('getZRAItemsByInvoice', { invoiceNumber, tpin })
  return rows.map((row) => {
    const figures = {
      receivedQty: toNumber(row.receivedQty),
      unitCost: toNumber(row.unitCost),
      selling: toNumber(row.selling),
    }
    return { ...started({ ...row, ...figures }, decimals), oldUnitCost: row.oldUnitCost ?? figures.unitCost }
  })
}
