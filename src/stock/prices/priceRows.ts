import { toNumber } from '@/core/values/numbers'
import { catalogueRow, type CatalogueRow } from '@/shared/catalogueGrid/cataloguePages'
import { massPriceFigures, usualVatRate, vatRate, type MassPriceFigures } from '@/store/catalogue/prices'
import type { StockBrowseItem } from '@/store/catalogue/stock'
import { rateOf } from '@/store/finance/currencies'
import { getters } from '@/store/store'

export interface PriceRow extends CatalogueRow {
  TaxLabels: string
  rate: number
  /** What the currency that it sells in is worth in the store's. */
  exchange: number
  /** The store knows its label, and that label has a rate. */
  isTaxed: boolean
  /** Of the currency that it sells in, where that isn't the store's. */
  symbol?: string
  /** As the services hold them; 0 for an item that only a workbook names. */
  stored: MassPriceFigures
}

export function priceRow(item: StockBrowseItem, names = catalogueRow(item)): PriceRow {
  const TaxLabels = item.TaxLabels || item.taxLabels || ''
  const rate = vatRate(TaxLabels, getters.getTaxLabels, usualVatRate)
  const cost = toNumber(item.inclCost ?? item.InclCost ?? item.oldCost)
  const price = toNumber(item.sellingIncl ?? item.SellingIncl ?? item.price1 ?? item.oldPrice)
  const isTaxed = vatRate(TaxLabels, getters.getTaxLabels) !== 0
  const currency = foreignCurrency(item)
  const exchange = rateOf(currency)
  return {
    ...names,
    TaxLabels,
    rate,
    isTaxed,
    exchange,
    symbol: currency?.Symbol,
    stored: massPriceFigures(cost, price, { rate, exchange }),
  }
}

function foreignCurrency({ currency }: StockBrowseItem) {
  if (!currency || String(currency) === String(getters.getBaseCurrency.id)) return undefined
  return getters.getCurrencyById(currency)
}
