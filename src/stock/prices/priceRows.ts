import { toNumber } from '@/core/values/numbers'
import { catalogueRow, type CatalogueRow } from '@/shared/catalogueGrid/cataloguePages'
import type { PriceOptions, StoredPrices } from '@/store/catalogue/priceFigures'
import { usualVatRate, vatRate } from '@/store/catalogue/prices'
import type { StockBrowseItem } from '@/store/catalogue/stock'
import { rateOf } from '@/store/finance/currencies'
import { getters } from '@/store/store'

/** An item with its prices as the services hold them, 0 for one that only a workbook names, and how they are reckoned. */
export interface PriceRow extends CatalogueRow, StoredPrices, PriceOptions {
  TaxLabels: string
  exchange: number
  /** The store knows its label, and that label has a rate. */
  isTaxed: boolean
  /** Of the currency that it sells in, where that isn't the store's. */
  symbol?: string
}

export function priceRow(item: StockBrowseItem, names = catalogueRow(item)): PriceRow {
  const TaxLabels = item.TaxLabels || item.taxLabels || ''
  const currency = foreignCurrency(item)
  return {
    ...names,
    TaxLabels,
    InclCost: toNumber(item.inclCost ?? item.InclCost ?? item.oldCost),
    SellingIncl: toNumber(item.sellingIncl ?? item.SellingIncl ?? item.price1 ?? item.oldPrice),
    rate: vatRate(TaxLabels, getters.getTaxLabels, usualVatRate),
    isTaxed: vatRate(TaxLabels, getters.getTaxLabels) !== 0,
    exchange: rateOf(currency),
    formulas: 'list',
    symbol: currency?.Symbol,
  }
}

function foreignCurrency({ currency }: StockBrowseItem) {
  if (!currency || String(currency) === String(getters.getBaseCurrency.id)) return undefined
  return getters.getCurrencyById(currency)
}
