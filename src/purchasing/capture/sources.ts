import { addressValue } from '@/core/navigation/address'
import { toNumber } from '@/core/values/numbers'
import { lineOfOrder, lineOfVoucher, started } from '@/shared/capture/lines'
import type { GrvLine, OtherGrvExpense, SupplierReceivingInfo } from '@/store/purchasing/stockReceive'
import { dispatch } from '@/store/store'

/** What the address asks a capture screen for. A value that it doesn't name is "". */
export type CaptureAddress = ReturnType<typeof readCaptureAddress>

export function readCaptureAddress() {
  return {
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
}

/** What a document starts with when it is made from another one. */
export interface Source {
  lines: GrvLine[]
  expenses: OtherGrvExpense[]
  invoiceNumber: string
}

export const namesSource = ({ grvNumber, orderNumber, isSmartInvoice }: CaptureAddress) =>
  Boolean(grvNumber || orderNumber || isSmartInvoice)

export async function readSource(
  address: CaptureAddress,
  supplier: Promise<SupplierReceivingInfo>,
  options: SourceOptions,
): Promise<Source> {
  const [source, invoiced] = await Promise.all([
    address.grvNumber ? readReturn(address.grvNumber, options) : readOrder(address, options),
    supplier.then(({ tpin }) => readSmartInvoice(address, tpin, options)),
  ])
  return { ...source, lines: [...source.lines, ...invoiced] }
}

async function readReturn(grvNumber: string, { decimals }: SourceOptions): Promise<Source> {
  const { items, otherExpenses, invoiceNumber } = await dispatch('readGrv', grvNumber)
  return {
    lines: (items ?? []).map((row) => ({ ...lineOfVoucher(row, decimals), QTY: toNumber(row.qty) })),
    expenses: otherExpenses ?? [],
    invoiceNumber: `Credit on ${invoiceNumber}`,
  }
}

async function readOrder({ orderNumber, invoiceNumber }: CaptureAddress, options: SourceOptions): Promise<Source> {
  const rows = orderNumber ? await dispatch('getItemsInPurchaseOrder', orderNumber) : []
  const lines = rows.map((row) => {
    const qty = toNumber(row.qty) || (options.fillsQuantities ? row.currentQTY : 0)
    return lineOfOrder({ ...row, qty }, options.decimals)
  })
  return { lines, expenses: [], invoiceNumber }
}

async function readSmartInvoice(
  { isSmartInvoice, invoiceNumber }: CaptureAddress,
  tpin: string,
  { decimals }: SourceOptions,
): Promise<GrvLine[]> {
  if (!isSmartInvoice || !invoiceNumber || !tpin) return []
  const rows = await dispatch('getZRAItemsByInvoice', { invoiceNumber, tpin })
  return rows.map((row) => ({ ...started(row, decimals), oldUnitCost: row.oldUnitCost ?? toNumber(row.unitCost) }))
}
