import type { TaxLabelRecord } from '@/core/storage/records'
import { extractDatePart } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { usualVatRate, vatRate, withVat } from '@/store/catalogue/prices'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { rateOf } from '@/store/finance/currencies'
import { batchKey, joined, margins, sharedBy } from '@/store/purchasing/batches'
import type { ZraInvoiceLine } from '@/store/purchasing/fiscalPurchases'
import type { PurchaseOrderLine } from '@/store/purchasing/purchaseOrders'
import { levelsOf } from '@/store/purchasing/priceLevels'
import type { GrvLine, SupplierReceivingInfo, VoucherRow } from '@/store/purchasing/stockReceive'

/** The arithmetic of a line of a voucher or an order. Costs and prices hold VAT and are in the supplier's currency. */

export interface LineRules {
  /** Of every figure that is worked out. */
  decimals: number
  taxLabels: TaxLabelRecord[]
}

export type LineSupplier = Pick<SupplierReceivingInfo, 'symbol' | 'currencyRate' | 'items'>

/** The figures that move others when they are typed. */
export type LineFigure = 'receivedQty' | 'unitCost' | 'lineCost' | 'exclCost' | 'markup' | 'GP' | 'selling'

/**
 * How the field of a figure takes it. Those that set a cost or a price count once they are finished: "100" is typed by
 * way of "10". No price gives a gross profit of 100 %, but goods that came free have it.
 */
export function fieldOf(figure: LineFigure, decimals: number) {
  return {
    decimals: figure === 'receivedQty' ? 3 : decimals,
    isSigned: figure !== 'receivedQty' && figure !== 'selling',
    isLazy: ['lineCost', 'exclCost', 'markup', 'GP'].includes(figure),
    max: figure === 'GP' ? 99.99 : undefined,
    boundsTypedOnly: figure === 'GP',
  }
}

export function costWithVat(cost: number, taxLabel: string, { decimals, taxLabels }: LineRules): number {
  return withVat(cost, vatRate(taxLabel, taxLabels, usualVatRate), decimals)
}

export function listingOf(PLU: unknown, { items }: LineSupplier) {
  return items?.find((listed) => String(listed.PLU) === String(PLU))
}

/** The supplier's own listed cost wins over the store's. */
export function lineOfItem(item: StockItemRecord, supplier: LineSupplier, rules: LineRules): GrvLine {
  const rate = rateOf({ Rate: supplier.currencyRate })
  const ownCost = costWithVat(item.InclCost, item.TaxLabels, rules) / rate
  const line = {
    PLU: String(item.PLU),
    Description: item.Description,
    Description2: item.Description2,
    QTY: toNumber(item.QTY),
    isArchived: isSet(item.archived),
    itemCurrency: item.currency,
    receivedQty: null,
    unitCost: toNumber(listingOf(item.PLU, supplier)?.InclCost, ownCost),
    // What the store's own records say, without VAT. `unitCost` may be the supplier's listed cost instead.
    exclCost: toNumber(item.InclCost) / rate,
    taxLabel: item.TaxLabels,
    selling: toNumber(item.SellingIncl) / rate,
    oldLevels: levelsOf(item),
  }
  return { ...started(line, rules.decimals), lineCost: null }
}

export function lineOfOrder(row: Partial<PurchaseOrderLine>, decimals: number): GrvLine {
  const line = {
    PLU: String(row.plu ?? ''),
    Description: row.description ?? '',
    Description2: row.description2,
    QTY: row.currentQTY === undefined ? undefined : toNumber(row.currentQTY),
    receivedQty: toNumber(row.qty),
    orderedQty: toNumber(row.qty),
    unitCost: toNumber(row.cost),
    selling: toNumber(row.selling),
    itemCurrency: row.itemCurrency,
  }
  return started(line, decimals)
}

/** What the item cost before is not known from an e-invoice. */
export function lineOfInvoice(row: ZraInvoiceLine, decimals: number): GrvLine {
  const { PLU, Description, Description2, QTY, taxLabel, itemSeq } = row
  const figures = {
    receivedQty: toNumber(row.receivedQty),
    unitCost: toNumber(row.unitCost),
    selling: toNumber(row.selling),
  }
  const line = { PLU: String(PLU), Description, Description2, QTY, taxLabel, itemSeq, ...figures }
  return { ...started(line, decimals), oldUnitCost: undefined }
}

/** Services of different ages name the quantity, the cost and the price of a stored line differently. */
export function lineOfVoucher(row: VoucherRow, decimals: number): GrvLine {
  const line = {
    PLU: String(row.PLU ?? ''),
    Description: row.Description ?? '',
    expire: row.expire && extractDatePart(row.expire),
    receivedQty: toNumber(row.qty) || toNumber(row.receivedQty),
    unitCost: toNumber(row.unitCost) || toNumber(row.InclCost),
    selling: toNumber(row.selling, toNumber(row.SellingIncl)),
  }
  return started(line, decimals)
}

/** A price that was saved holds where it differs from the one that the item had in the shop by then. */
export function lineOfSavedVoucher(row: VoucherRow, currencyRate: number): GrvLine {
  const line = lineOfVoucher(row, 2)
  const inShop = toNumber(row.SellingIncl) / rateOf({ Rate: currencyRate })
  return { ...line, isRepriced: roundAmount(toNumber(line.selling)) !== roundAmount(inShop) }
}

/** The rows of another document, one line for each batch. */
export function joinedRows(rows: readonly GrvLine[]): GrvLine[] {
  const byBatch = new Map<string, GrvLine>()
  for (const row of rows) {
    const earlier = byBatch.get(batchKey(row))
    byBatch.set(batchKey(row), earlier ? joined(earlier, row) : row)
  }
  return [...byBatch.values()]
}

/** 12.5 pieces at 70.57 are 882.125, and not 882.1249999999999, which would be rounded down. */
export const worth = (quantity: number, cost: number) => roundAmount(quantity * cost, 5)

/** Completes a new line. Its cost and price are what later changes are measured against. */
export function started(line: GrvLine, decimals: number): GrvLine {
  return {
    ...line,
    expire: line.expire || null,
    oldUnitCost: toNumber(line.unitCost),
    oldSelling: toNumber(line.selling),
    lineCost: worth(toNumber(line.receivedQty), toNumber(line.unitCost)),
    ...margins(line, decimals),
  }
}

/**
 * The line after one figure was typed, which itself stays as it is. A line cost needs a quantity to be shared by, and a
 * margin without a price changes nothing.
 */
export function retyped<Line extends GrvLine>(
  line: Line,
  figure: LineFigure,
  value: number | null,
  rules: LineRules,
): Line {
  const next: Line = { ...line, [figure]: value }
  if (figure === 'receivedQty') next.wasCounted = true
  if (isOfPrice(figure)) next.isRepriced = true
  const { decimals } = rules
  const round = (amount: number) => roundAmount(amount, decimals)
  const quantity = toNumber(next.receivedQty)
  const typed = toNumber(value)
  const vatFactor = vatFactorOf(line, rules)

  if (figure === 'lineCost' && quantity === 0) return next
  if (figure === 'exclCost' && (!vatFactor || value === null)) return next
  if ((figure === 'markup' || figure === 'GP') && value === null) return line
  if (figure === 'GP' && typed >= 100) return line

  if (figure === 'lineCost') next.unitCost = value === null ? null : sharedBy(quantity, typed)
  if (figure === 'exclCost') next.unitCost = typed * vatFactor!
  const cost = toNumber(next.unitCost)
  if (figure === 'markup') next.selling = round(cost + (cost * typed) / 100)
  if (figure === 'GP') next.selling = round(cost / (1 - typed / 100))
  if (['receivedQty', 'unitCost', 'exclCost'].includes(figure)) next.lineCost = round(worth(quantity, cost))
  if (vatFactor && ['unitCost', 'lineCost'].includes(figure)) next.exclCost = cost / vatFactor
  return figure === 'receivedQty' ? next : { ...next, ...margins(next, decimals), [figure]: value }
}

const isOfPrice = (figure: LineFigure) => ['markup', 'GP', 'selling'].includes(figure)

interface Typed {
  figure: LineFigure
  value: number | null
}

/** What was typed for a line and goes on counting, which its figures don't tell. */
export interface TypedFigures {
  total?: Typed
  /** The markup or gross profit of an item that had neither cost nor price, and the figure that makes a price of it. */
  share?: Typed & { pricedBy?: LineFigure }
}

/**
 * Takes what is typed for one line, in whatever order. The line's total on the invoice stands when its quantity is corrected
 * after it. A selling price stands whatever the goods cost; only an item that has none yet gets one from its cost, where its
 * markup or gross profit was typed before. Whoever keeps the line keeps `last` with it.
 */
export function lineTyping(last: TypedFigures = {}) {
  return function type<Line extends GrvLine>(
    line: Line,
    figure: LineFigure,
    value: number | null,
    rules: LineRules,
  ): Line {
    const typed = { figure, value }
    const retype = (next: Line, last: Typed) => retyped(next, last.figure, last.value, rules)
    let next = retype(line, typed)
    if (isOfPrice(figure)) {
      last.share = figure === 'selling' || value === null || toNumber(next.selling) ? undefined : typed
      return next
    }
    if (figure !== 'receivedQty') last.total = figure === 'lineCost' && value !== null ? typed : undefined
    else if (last.total) next = retype(next, last.total)
    if (!last.share || !(toNumber(next.unitCost) > 0)) return next
    // The digits of a first cost come one by one, and the price follows each. After that it stands.
    last.share.pricedBy ??= figure
    if (last.share.pricedBy === figure) return retype(next, last.share)
    last.share = undefined
    return next
  }
}

/** What was typed for another batch of the item, on the line of this one, whose costs and prices stand unless they were typed. */
export function asBatch(batch: GrvLine, typed: GrvLine, untyped: GrvLine, rules: LineRules): GrvLine {
  const isTyped = (figure: 'unitCost' | 'selling') => typed[figure] !== untyped[figure]
  const valueOf = (figure: LineFigure) => (isMissing(typed[figure]) ? null : toNumber(typed[figure]))
  const figures = [...(['unitCost', 'selling'] as const).filter(isTyped), 'receivedQty' as const]
  const line = retyped({ ...typed, ...batch }, 'unitCost', toNumber(batch.unitCost), rules)
  return figures.reduce((next, figure) => retyped(next, figure, valueOf(figure), rules), line)
}

/**
 * More of an item that is listed comes at the prices that stand there, whatever it costs otherwise. Pieces that came free say
 * nothing of what the others cost.
 */
export function moreOf(listed: GrvLine, found: GrvLine, rules: LineRules): GrvLine {
  const { receivedQty, expire, lineCost } = found
  const isFree = !toNumber(listed.unitCost)
  const priced = isFree ? retyped(listed, 'unitCost', toNumber(found.unitCost), rules) : listed
  return { ...priced, receivedQty, expire, lineCost }
}

/** For a line that came without: its exclusive cost follows from the label. */
export function withTaxLabel(line: GrvLine, taxLabel: string | undefined, rules: LineRules): GrvLine {
  if (line.taxLabel || !taxLabel) return line
  const labelled = { ...line, taxLabel }
  return { ...labelled, exclCost: retyped(labelled, 'unitCost', line.unitCost ?? null, rules).exclCost }
}

/** Of the stock on hand and this delivery together. Where more was sold than had been entered, there is no stock. */
export function averageCost({ QTY, oldUnitCost, lineCost, receivedQty }: GrvLine): number | null {
  const inStock = Math.max(0, toNumber(QTY))
  const quantity = inStock + toNumber(receivedQty)
  // A total that is typed before its quantity is the cost of nothing yet.
  const delivered = toNumber(receivedQty) && toNumber(lineCost)
  return quantity > 0 ? (inStock * toNumber(oldUnitCost) + delivered) / quantity : null
}

/** What the average cost sells for at the line's markup, or at 20 % where it has none. */
export const averageSelling = (average: number, line: GrvLine) => average * (1 + (toNumber(line.markup) || 20) / 100)

/** In percent. */
export function change(before: unknown, now: unknown): number {
  if (toNumber(now) === 0) return 0
  return toNumber(before) === 0 ? 100 : ((toNumber(now) - toNumber(before)) / toNumber(before)) * 100
}

export const costChange = (line: GrvLine) => change(line.oldUnitCost, line.unitCost)
export const sellingChange = (line: GrvLine) => change(line.oldSelling, line.selling)

/** Whether the line still has the quantity with which its document began, and nobody has said that it is right. */
export const isUncounted = (line: GrvLine, begun: readonly GrvLine[]) =>
  !line.wasCounted &&
  begun.some((other) => batchKey(other) === batchKey(line) && other.receivedQty === line.receivedQty)

/** What didn't come is left out of its voucher. An emptied count is no 0: the service refuses it. */
export const withoutMissing = <Line extends GrvLine>(lines: readonly Line[]) =>
  lines.filter(({ receivedQty }) => receivedQty !== 0)

export const totalOfLines = (lines: readonly GrvLine[]) => sumOf(lines, (line) => line.lineCost)

/** Why the line can't be listed yet. Goods may be free, so a cost or a price of 0 passes. */
export function lineProblem(line: GrvLine): { figure: LineFigure; text: string } | undefined {
  if (!(toNumber(line.receivedQty) > 0))
    return { figure: 'receivedQty', text: 'Received Quantity must be a number greater than 0' }
  if (isMissing(line.selling)) return { figure: 'selling', text: 'Please Add a valid selling price' }
  if (isMissing(line.unitCost)) return { figure: 'unitCost', text: 'Please Add a valid cost price' }
}

const isMissing = (figure: unknown) => Number.isNaN(toNumber(figure, NaN))

/** None for a label that the store doesn't have: nothing is converted on a guess. */
function vatFactorOf({ taxLabel }: GrvLine, { taxLabels }: LineRules): number | undefined {
  const label = taxLabels.find(({ TaxLabel }) => TaxLabel.toLowerCase() === taxLabel?.toLowerCase())
  return label && 1 + toNumber(label.TaxRate)
}
