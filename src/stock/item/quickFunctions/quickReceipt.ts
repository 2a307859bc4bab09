import { roundAmount } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { isUnpriced } from '@/shared/itemFields/priceSlips'
import { withVat } from '@/store/catalogue/prices'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { levelsOf } from '@/store/purchasing/priceLevels'
import type { GrvCaptureRequest } from '@/store/purchasing/stockReceive'

type Item = Pick<StockItemRecord, 'PLU' | 'Description' | 'InclCost' | 'SellingIncl'> & Partial<StockItemRecord>

/** One item from one supplier. Vouchers count every amount with VAT and in the supplier's currency. */
export interface QuickReceipt {
  invoiceNumber: string
  supplier: string
  quantity: number | null
  totalCost: number | null
}

interface Rates {
  vat: number
  /** Of the supplier's currency. */
  exchange: number
}

/** What the quantity would cost at the item's present cost. */
export function expectedCost(item: Item, quantity: number | null, rates: Rates): number {
  return roundAmount((toNumber(quantity) * withVat(item.InclCost, rates.vat)) / rates.exchange)
}

export function receiptProblem({ invoiceNumber, supplier, quantity, totalCost }: QuickReceipt): string | undefined {
  if (!invoiceNumber.trim()) return 'Please enter Invoice Number'
  if (!supplier) return 'Please select Supplier'
  if (toNumber(quantity) <= 0) return 'Quantity must be greater than 0'
  if (toNumber(totalCost) <= 0) return 'Total cost must be greater than 0'
}

export function voucherOf(item: Item, receipt: QuickReceipt, rates: Rates): GrvCaptureRequest {
  // The service converts this back and makes it the shelf price: not rounded, so that the price stays as it is.
  const selling = toNumber(item.SellingIncl) / rates.exchange
  const line = {
    PLU: String(item.PLU),
    Description: item.Description,
    receivedQty: receipt.quantity,
    expire: null,
    unitCost: toNumber(receipt.totalCost) / toNumber(receipt.quantity),
    oldUnitCost: expectedCost(item, 1, rates),
    selling,
    oldSelling: selling,
    isUnpriced: isUnpriced(item),
    oldLevels: levelsOf(item),
    itemCurrency: item.currency,
  }
  return {
    items: [line],
    supplierNumber: receipt.supplier,
    invoiceNumber: receipt.invoiceNumber.trim(),
    isRefund: false,
    refund: false,
    isSmartInvoice: false,
    otherExpenses: [],
    isApart: true,
  }
}
