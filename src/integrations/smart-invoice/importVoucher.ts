import type { CurrencyRecord } from '@/core/storage/records'
import { phrase } from '@/core/values/format'
import { toNumber } from '@/core/values/numbers'
import type { LineSupplier } from '@/shared/capture/lines/lines'
import { atShelfPrices } from '@/shared/capture/lines/shelfPrices'
import { requireRates } from '@/shared/tax/rates'
import type { ZraImportItem } from '@/store/purchasing/fiscalPurchases'
import type { GrvLine } from '@/store/purchasing/stockReceive'

/** A line of an import declaration, and the stock item that the user chose for it. */
export interface ImportLine extends ZraImportItem {
  item: { PLU: string; Description: string } | null
}

/** The linked lines, in the declaration's order. Their costs stay in its currency, neither converted nor rounded. */
export function voucherLines(lines: ImportLine[]): GrvLine[] {
  return lines.flatMap(({ item, itemSeq, qty, invcFcurAmt }) => {
    if (!item) return []
    const [receivedQty, lineCost] = [toNumber(qty), toNumber(invcFcurAmt)]
    const { PLU, Description } = item
    return { PLU, Description, receivedQty, itemSeq, lineCost, unitCost: lineCost / receivedQty }
  })
}

/** The same lines, beside what their items cost and sell for so far. */
export async function comparedLines(lines: ImportLine[], supplier: LineSupplier): Promise<GrvLine[]> {
  await requireRates()
  return atShelfPrices(voucherLines(lines), supplier)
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
