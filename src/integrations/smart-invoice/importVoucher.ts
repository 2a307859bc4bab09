import type { CurrencyRecord } from '@/core/storage/records'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import { costWithVat, listingOf, type LineSupplier } from '@/shared/capture/lines/lines'
import { worthOf } from '@/shared/currencies/worth'
import type { ChosenItem } from '@/shared/itemSearch/ItemChoice.vue'
import { rateOf } from '@/store/finance/currencies'
import type { ZraImportItem } from '@/store/purchasing/fiscalPurchases'
import type { GrvLine } from '@/store/purchasing/stockReceive'
import { getters } from '@/store/store'

/** A line of an import declaration, and the stock item that the user chose for it. */
export interface ImportLine extends ZraImportItem {
  item: ChosenItem | null
}

/** The linked lines, in the declaration's order. Their costs stay in its currency, neither converted nor rounded. */
export function voucherLines(lines: ImportLine[]): GrvLine[] {
  return lines.flatMap(({ item, itemSeq, qty, invcFcurAmt }) => {
    if (!item) return []
    const [receivedQty, lineCost] = [toNumber(qty), toNumber(invcFcurAmt)]
    const { PLU, Description } = item
    return { PLU: String(PLU), Description, receivedQty, itemSeq, lineCost, unitCost: lineCost / receivedQty }
  })
}

/** The same lines, beside what their items cost and sell for so far, as the search tells it. */
export function comparedLines(lines: ImportLine[], supplier: LineSupplier): GrvLine[] {
  const rate = rateOf({ Rate: supplier.currencyRate })
  const rules = { decimals: 5, taxLabels: getters.getTaxLabels }
  return voucherLines(lines).map((line) => {
    const item = lines.find(({ itemSeq }) => itemSeq === line.itemSeq)!.item!
    const ownCost = costWithVat(toNumber(item.InclCost ?? item.inclCost), item.TaxLabels ?? '', rules) / rate
    const oldUnitCost = toNumber(listingOf(item.PLU, supplier)?.InclCost, ownCost)
    return { ...line, oldUnitCost, selling: worthOf(item.SellingIncl, item.symbol) / rate }
  })
}

/** Why these lines can't be received yet. A cost that the service leaves out is not a cost of 0. */
export function importProblem(lines: ImportLine[]): string | undefined {
  const linked = lines.filter(({ item }) => item)
  if (linked.length === 0) return 'Not item has been selected'
  const unpriced = linked.find(({ invcFcurAmt }) => Number.isNaN(toNumber(invcFcurAmt, NaN)))
  if (unpriced) return phrase`The import names no cost for ${unpriced.itemNm}, so it would be received for nothing.`
}

/** The declaration's currencies, by their codes, that aren't known to be the supplier's. */
export function otherCurrencies(
  lines: Pick<ZraImportItem, 'invcFcurCd'>[],
  supplierSymbol: string,
  currencies: Pick<CurrencyRecord, 'code' | 'Symbol'>[],
): string[] {
  const codes = new Set(lines.map(({ invcFcurCd }) => invcFcurCd).filter(Boolean))
  return [...codes].filter((code) => currencies.find((currency) => currency.code === code)?.Symbol !== supplierSymbol)
}
