import type { TaxLabelRecord } from '@/core/storage/records'
import { extractDatePart } from '@/core/values/dates'
import { isSet } from '@/core/values/flags'
import { roundAmount } from '@/core/values/format'
import { sumOf, toNumber } from '@/core/values/numbers'
import { isUnpriced } from '@/shared/itemFields/priceSlips'
import { usualVatRate, vatRate, withVat } from '@/store/catalogue/prices'
import type { StockItemRecord } from '@/store/catalogue/stockItem'
import { rateOf } from '@/store/finance/currencies'
import { batchKey, joined, margins, sharedBy } from '@/store/purchasing/batches'
import type { ZraInvoiceLine } from '@/store/purchasing/fiscalPurchases'
import type { PurchaseOrderLine } from '@/store/purchasing/purchaseOrders'
import { levelsOf } from '@/store/purchasing/priceLevels'
import type { GrvLine, SupplierReceivingInfo, TypedProfit, VoucherRow } from '@/store/purchasing/stockReceive'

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
 * way of "10". Nothing is worked out of a refused one. No price gives a profit of 100 %, but goods that came free have it.
 */
export function fieldOf(figure: LineFigure, decimals: number) {
  return {
    decimals: figure === 'receivedQty' ? 3 : decimals,
    isSigned: figure !== 'receivedQty' && figure !== 'selling',
    refusedIsNull: figure !== 'receivedQty',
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
    isUnpriced: isUnpriced(item),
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
  const isTyped = roundAmount(toNumber(line.selling)) !== roundAmount(inShop)
  return isTyped ? { ...line, typed: { price: line.selling } } : line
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
 * The line with one more figure typed. All that was typed for it counts, in whatever order, and its other figures follow.
 * - It sells at the price of its item, unless another one is typed.
 * - A markup or gross profit is a way to type a price: the one that it makes of the cost stands when the cost is corrected.
 *   Where the item has no price yet, or no cost is there, the price follows the cost until the line is listed.
 * - An emptied or refused figure is null, and moves no price. `lineProblem` asks for a cost or a price. A percentage stays null
 *   until another price is typed or the line is listed, which its field prevents while it refuses the entry.
 */
export function withTyped<Line extends GrvLine>(
  line: Line,
  figure: LineFigure,
  value: number | null,
  rules: LineRules,
): Line {
  const typed = { ...line.typed }
  if (figure === 'receivedQty') typed.isCounted = true
  else if (figure === 'selling') Object.assign(typed, { price: value, profit: undefined, missing: undefined })
  else if (figure !== 'markup' && figure !== 'GP') typed.cost = { as: figure, value }
  else if (value === null) typed.missing = { ...typed.missing, [figure]: null }
  else if (figure === 'GP' && value >= 100) return line
  else {
    const profit = { as: figure, value }
    const price = toNumber(line.oldSelling) ? priceAt(profit, costOf(line, rules), rules) : undefined
    Object.assign(typed, { missing: undefined }, price === undefined ? { profit } : { price, profit: undefined })
  }
  const { receivedQty, lineCost, exclCost }: GrvLine = { ...line, [figure]: value }
  return { ...figured({ ...line, receivedQty, lineCost, exclCost, typed }, rules), [figure]: value }
}

/** Works out the figures of a line from what stands on it and what was typed. */
export function figured<Line extends GrvLine>(line: Line, rules: LineRules): Line {
  const { cost, profit, price = line.oldSelling, missing } = line.typed ?? {}
  const unitCost = costOf(line, rules)
  const selling = (profit && priceAt(profit, unitCost, rules)) ?? price
  const unknownProfit = selling === null ? { markup: null, GP: null } : missing
  const typedProfit = { ...(profit && { [profit.as]: profit.value }), ...unknownProfit }
  if (unitCost === null) {
    const unknown = cost?.value === null && { unitCost, lineCost: null, exclCost: null, markup: null, GP: null }
    return { ...line, ...unknown, selling, ...typedProfit }
  }
  const [quantity, total, vatFactor] = [toNumber(line.receivedQty), toNumber(line.lineCost), vatFactorOf(line, rules)]
  const isAsBefore = !profit && unitCost === line.unitCost && selling === line.selling
  const keepsProfit = isAsBefore && line.markup !== null && line.GP !== null
  return {
    ...line,
    unitCost,
    selling,
    // 3 pieces for 70 cost 23.33333 each, which would add up to 69.99999.
    lineCost: sharedBy(quantity, total) === unitCost ? total : roundAmount(worth(quantity, unitCost), rules.decimals),
    exclCost: cost && cost.as !== 'exclCost' && vatFactor ? unitCost / vatFactor : line.exclCost,
    // A typed percentage stays as it is, though the rounded price makes a slightly other one.
    ...(!keepsProfit && margins({ unitCost, selling }, rules.decimals)),
    ...typedProfit,
  }
}

/** What one piece costs; null while nobody can tell, as for a total without its quantity. */
function costOf(line: GrvLine, rules: LineRules): number | null {
  const { unitCost = null, typed } = line
  const { as, value } = typed?.cost ?? { as: 'unitCost', value: unitCost }
  if (value === null || as === 'unitCost') return value
  const [quantity, vatFactor] = [toNumber(line.receivedQty), vatFactorOf(line, rules)]
  if (as === 'lineCost') return quantity ? sharedBy(quantity, value) : null
  return vatFactor ? value * vatFactor : unitCost
}

/** None of goods that are free, or whose cost nobody knows yet. */
function priceAt({ as, value }: TypedProfit, cost: number | null, { decimals }: LineRules): number | undefined {
  if (!cost || cost < 0) return undefined
  return roundAmount(as === 'markup' ? cost + (cost * value) / 100 : cost / (1 - value / 100), decimals)
}

/** The line as it is listed. From then on its cost stands when its quantity is corrected, and its price whatever it costs. */
export function asListed<Line extends GrvLine>(line: Line): Line {
  if (!line.typed) return line
  const price = line.selling === line.oldSelling ? undefined : line.selling
  const emptied = line.typed.missing && margins(line, 5)
  return { ...line, ...emptied, typed: { isCounted: line.typed.isCounted, price } }
}

/** Lines that the device has kept. Those of an earlier release name nothing as typed, but differ from the ones they began as. */
export const asKept = <Line extends GrvLine>(lines: readonly Line[], begun: readonly Line[]) =>
  lines.map((line) => (line.typed ? line : asListed({ ...line, typed: { isCounted: !isUncounted(line, begun) } })))

/** What was typed for an item, on the line of another batch of it, whose own figures stand otherwise. */
export function asBatch(batch: GrvLine, line: GrvLine, rules: LineRules): GrvLine {
  const { receivedQty } = line.typed?.isCounted ? line : batch
  const price = line.typed?.price ?? batch.typed?.price
  return figured({ ...line, ...batch, receivedQty, typed: { ...line.typed, price } }, rules)
}

/**
 * More of an item that is listed comes at the prices that stand there, whatever it costs otherwise. Pieces that came free say
 * nothing of what the others cost.
 */
export function moreOf(listed: GrvLine, found: GrvLine, rules: LineRules): GrvLine {
  const isFree = !toNumber(listed.unitCost)
  const priced = isFree ? withTyped(listed, 'unitCost', toNumber(found.unitCost), rules) : listed
  const { receivedQty, expire, lineCost } = found
  return asListed({ ...priced, receivedQty, expire, lineCost, typed: { isCounted: false } })
}

/** For a line that came without: its exclusive cost follows from the label. */
export function withTaxLabel(line: GrvLine, taxLabel: string | undefined, rules: LineRules): GrvLine {
  if (line.taxLabel || !taxLabel) return line
  const vatFactor = vatFactorOf({ ...line, taxLabel }, rules)
  return { ...line, taxLabel, exclCost: vatFactor ? toNumber(line.unitCost) / vatFactor : line.exclCost }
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
  !line.typed?.isCounted &&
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
