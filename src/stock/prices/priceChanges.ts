import { shallowReactive, toRaw } from 'vue'
import type { NewPrice } from '@/shared/itemFields/priceSlips'
import {
  figuresOf,
  madeAnew,
  withTyped,
  type PriceFigure,
  type StoredPrices,
  type TypedPrices,
} from '@/store/catalogue/priceFigures'
import { withVat } from '@/store/catalogue/prices'
import type { ItemCode } from '@/store/catalogue/stockItem'
import type { MassPriceChange, MassPriceRow } from '@/store/stockWork/stockMassUpdates'
import type { PriceRow } from './priceRows'

/** What was stored when somebody began to type over it, and the price that came of both. A colleague may change it then. */
export interface SeenPrices extends Partial<StoredPrices> {
  selling: number
}

/** What was typed over an item's prices, by hand or with a workbook. All else of it is as stored. */
export interface PriceChange {
  row: PriceRow
  typed: TypedPrices
  seen?: SeenPrices
  /** What its fields have refused, as it stands there. */
  entries?: Partial<Record<PriceFigure, string>>
}

/** The same as the device kept it under an earlier release. */
interface EarlierChange {
  row: Omit<PriceRow, 'InclCost' | 'SellingIncl'> & { stored: { cost: number; price: number } }
  cost?: number
  price?: number
}

export function asKept(kept: PriceChange | EarlierChange): PriceChange {
  if ('typed' in kept) {
    // A field that was only empty as its page was cut off is left by now.
    return { ...kept, typed: { ...kept.typed, missing: refusedFields(kept) } }
  }
  const { row, cost, price } = kept
  return {
    row: { ...row, InclCost: row.stored.cost, SellingIncl: row.stored.price, formulas: 'list' },
    typed: {
      cost: cost === undefined ? undefined : { as: 'cost', value: cost },
      price: price === undefined ? undefined : { as: 'selling', value: price },
    },
  }
}

export const refusedFields = ({ typed, entries }: PriceChange): PriceFigure[] =>
  typed.missing?.filter((field) => entries?.[field]) ?? []

function seenNow(row: PriceRow, typed: TypedPrices): SeenPrices {
  const { InclCost, SellingIncl } = row
  return { InclCost, SellingIncl, selling: figuresOf(row, typed, row).selling }
}

export type PriceChanges = ReturnType<typeof priceChanges>

/**
 * By item code, apart from the rows: so it outlives pages and searches, and a keystroke concerns only whatever shows that
 * item.
 */
export function priceChanges() {
  const changes = shallowReactive(new Map<string, PriceChange & { seen: SeenPrices }>())

  const typedOver = ({ PLU }: Pick<PriceRow, 'PLU'>) => changes.get(PLU)?.typed ?? {}
  const figures = (row: PriceRow) => figuresOf(row, typedOver(row), row)
  /** For whatever must not follow each keystroke, such as the order of the rows. */
  const peek = (row: PriceRow) => figuresOf(row, toRaw(changes).get(row.PLU)?.typed ?? {}, row)

  /** What is as stored counts as not typed. A percentage that still follows the cost may only pass that price. */
  function put({ row, typed, seen = seenNow(row, typed), entries }: PriceChange): void {
    const { cost, price, missing } = typed
    const selling = price?.as === 'selling' ? price.value : price?.selling
    const left = {
      cost: cost?.value === row.InclCost ? undefined : cost,
      price: selling === row.SellingIncl ? undefined : price,
      missing,
    }
    if (!left.cost && !left.price && !missing?.length) changes.delete(row.PLU)
    else if (row.PLU) changes.set(row.PLU, { row, typed: left, seen, entries })
  }

  /** An `entry` that its field refuses has no value. It is kept, to stand there again should the page be cut off. */
  function type(row: PriceRow, field: PriceFigure, value: number | null, entry?: string): void {
    const earlier = changes.get(row.PLU)
    const typed = withTyped(row, typedOver(row), field, value, row)
    const { selling } = figuresOf(row, typed, row)
    // The item may be read again between two keys.
    const stored = field === 'cost' ? 'InclCost' : 'SellingIncl'
    const seen = { [stored]: row[stored], ...earlier?.seen, selling }
    const entries = { ...earlier?.entries, [field]: entry }
    // No price has a gross profit of 100 %.
    if (selling >= 0 || selling === row.SellingIncl) put({ row, typed, seen, entries })
  }

  function refusedEntry({ PLU }: PriceRow, field: PriceFigure): string | undefined {
    const { typed, entries } = changes.get(PLU) ?? {}
    return typed?.missing?.includes(field) ? entries?.[field] : undefined
  }

  /** A field that was emptied is left: nobody means a price of 0 by that, so what stands holds again. */
  function leaveEmpty(row: PriceRow, field: PriceFigure): void {
    const earlier = changes.get(row.PLU)
    if (!earlier) return
    const typed = { ...earlier.typed, missing: earlier.typed.missing?.filter((one) => one !== field) }
    put({ ...earlier, row, typed, seen: { ...earlier.seen, selling: figuresOf(row, typed, row).selling } })
  }

  /** An item as the services hold it now. */
  function renew(row: PriceRow): PriceRow {
    const earlier = toRaw(changes).get(row.PLU)
    if (earlier) put({ ...earlier, row, typed: madeAnew(earlier.typed, earlier.row, row) })
    return row
  }

  /** The same for one whose row stands in the list. */
  function reprice({ PLU, InclCost, SellingIncl }: PriceRow): void {
    const change = changes.get(PLU)
    if (!change) return
    const typed = madeAnew(change.typed, change.row, { ...change.row, InclCost, SellingIncl })
    put({ ...change, typed, row: Object.assign(change.row, { InclCost, SellingIncl }) })
  }

  /** These prices were taken, so they are stored now. */
  function settle(taken: Iterable<MassPriceChange>): void {
    for (const { plu, newCost, newPrice } of taken) {
      const change = changes.get(String(plu))
      if (!change) continue
      // The list shows the same row.
      const row = Object.assign(change.row, { InclCost: newCost, SellingIncl: newPrice })
      const { cost, selling } = figures(row)
      if (cost === newCost && selling === newPrice) changes.delete(row.PLU)
      else put({ ...change, seen: undefined })
    }
  }

  /** As a chunk holds them: all of them, or those of some codes. */
  function pending(codes: Iterable<ItemCode> = changes.keys()): MassPriceChange[] {
    return [...codes].flatMap((code) => {
      const row = changes.get(String(code))?.row
      if (!row) return []
      const { cost, selling } = figures(row)
      return { plu: row.PLU, newCost: cost, newPrice: selling, oldPrice: row.SellingIncl }
    })
  }

  /** The changed ones among the rows, as the all-at-once request holds them. */
  function changedRows(rows: readonly PriceRow[]): MassPriceRow[] {
    return rows.flatMap((row, originalIndex) => {
      if (!changes.has(row.PLU)) return []
      const { PLU, Description, Description2, TaxLabels, InclCost: oldCost, SellingIncl: oldPrice } = row
      const { cost, costWithVat: costIncl, selling: price, markup, grossProfit: GP } = figures(row)
      const prices = { oldCost, oldPrice, cost, costIncl, price, markup, GP }
      return { PLU, Description, Description2, TaxLabels, ...prices, originalIndex }
    })
  }

  /** For the question about those that look mistyped. */
  const newPrices = (): NewPrice[] =>
    [...changes.values()].map(({ row }) => {
      const { PLU, Description, InclCost, SellingIncl: oldPrice, rate, exchange, symbol } = row
      const { cost, selling: price } = figures(row)
      const [now, before] = [cost, InclCost].map((net) => withVat(net, rate) / exchange) as [number, number]
      return { name: Description || PLU, price, oldPrice, cost: now, oldCost: before, symbol }
    })

  /** The same for costs, with VAT. */
  const newCosts = () =>
    [...changes.values()].map(({ row }) => {
      const { costWithVat: unitCost, selling } = figures(row)
      const oldUnitCost = withVat(row.InclCost, row.rate)
      return { Description: row.Description || row.PLU, unitCost, oldUnitCost, selling: selling * row.exchange }
    })

  return {
    count: () => changes.size,
    has: ({ PLU }: Pick<PriceRow, 'PLU'>) => changes.has(PLU),
    all: () => [...changes.values()],
    clear: () => changes.clear(),
    typedOver,
    figures,
    peek,
    put,
    type,
    refusedEntry,
    leaveEmpty,
    renew,
    reprice,
    settle,
    pending,
    changedRows,
    newPrices,
    newCosts,
  }
}
