/*
 * Sets out the columns of the item list as data, with helper functions for the cells that a row
 * can't fill from one field alone. Cost with tax and the tax label join the row's `TaxLabels` to
 * what the store's getters hold when the helper runs, so both depend on the labels being loaded.
 * The tone compares two fields of the row itself.
 */
import type { ListColumn } from '@/core/kit/list/listColumns'
import { toPascalCase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { usualVatRate, vatRate, withVat } from '@/store/catalogue/prices'
import type { StockRow } from '@/store/catalogue/stockItem'
import { getters } from '@/store/store'

/** What the item search shows of each item. */
export const stockColumns: ListColumn<StockRow>[] = [
  { key: 'PLU', label: 'Code' },
  { key: 'Description', label: 'Description', isName: true, note: ({ Description2 }) => Description2 },
  { key: 'Department', label: 'Department', text: ({ Department }) => toPascalCase(Department ?? '') },
  { key: 'InclCost', label: 'Excl Cost', format: 'money', sortable: false, card: { label: 'Cost' } },
  {
    key: 'inclusiveCost',
    label: 'Inclusive Cost',
    format: 'money',
    value: inclusiveCost,
    sortable: false,
    wideOnly: true,
  },
  { key: 'SellingIncl', label: 'Selling Price', format: 'money', symbol: ({ symbol }) => symbol, sortable: false },
  {
    key: 'QTY',
    label: 'QTY',
    format: 'quantity',
    // `stockTone` converts the quantity in the same way, so the number on the chip and its colour
    // can't disagree.
    value: ({ QTY }) => toNumber(QTY),
    isChip: true,
    tone: stockTone,
    card: { place: 'head' },
  },
  {
    key: 'rateOfSale',
    label: 'Rate Of Sale',
    format: 'number',
    decimals: 2,
    card: { label: 'Rate of Sale', isOptional: true },
  },
  {
    key: 'weeksOfStock',
    label: 'Weeks Of Stock',
    format: 'number',
    decimals: 0,
    card: { label: 'Weeks Stock', isOptional: true },
  },
  { key: 'TaxLabels', label: 'Tax Label', text: taxLabel },
]

/** A label that the store doesn't keep counts as standard rated. Without any label, the rates haven't arrived yet. */
function inclusiveCost({ InclCost, TaxLabels }: StockRow): number | null {
  if (getters.getTaxLabels.length === 0) return null
  return withVat(InclCost, vatRate(TaxLabels, getters.getTaxLabels, usualVatRate))
}

/**
 * A label A without a known name comes out as " (A)", and the trim makes that "(A)".
 */
function taxLabel({ TaxLabels }: StockRow): string {
  return `${toPascalCase(getters.getZraCategoryByLabel(TaxLabels)?.TaxName ?? '')} (${TaxLabels ?? ''})`.trim()
}

/**
 * The minimum itself is already too low: with a `minLevel` of 10, 11 is good, 10 and 1 are a
 * warning, 0 and below are bad.
 */
function stockTone({ QTY, minLevel }: StockRow) {
  if (toNumber(QTY) > toNumber(minLevel)) return 'good'
  return toNumber(QTY) > 0 ? 'warning' : 'bad'
}
