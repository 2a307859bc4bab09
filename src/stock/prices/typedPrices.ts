import { shallowReactive, toRaw } from 'vue'
import type { NewPrice } from '@/shared/itemFields/priceSlips'
import { massPriceAt, massPriceFigures, withVat, type MassPriceField } from '@/store/catalogue/prices'
import type { ItemCode } from '@/store/catalogue/stockItem'
import type { MassPriceChange, MassPriceRow } from '@/store/stockWork/stockMassUpdates'
import type { PriceRow } from './priceRows'

/** What was typed over an item's prices, by hand or with a workbook. All else of it is as stored. */
export interface TypedPrice {
  row: PriceRow
  cost?: number
  price?: number
  /** The typed percentage stays in its field, though the rounded price makes a slightly other one. */
  share?: { GP: number } | { markup: number }
}

export type TypedPrices = ReturnType<typeof typedPrices>

/**
 * By item code, apart from the rows: so it outlives pages and searches, and a keystroke concerns only whatever shows that
 * item.
 */
export function typedPrices() {
  const typed = shallowReactive(new Map<string, TypedPrice>())

  const figuresOf = (row: PriceRow) => figuresWith({ ...typed.get(row.PLU), row })
  /** For whatever must not follow each keystroke, such as the order of the rows. */
  const peek = (row: PriceRow) => figuresWith({ ...toRaw(typed).get(row.PLU), row })

  /** What is as stored counts as not typed. */
  function put({ row, share, ...figures }: TypedPrice): void {
    const cost = figures.cost === row.stored.cost ? undefined : figures.cost
    const price = figures.price === row.stored.price ? undefined : figures.price
    if (cost === undefined && price === undefined) typed.delete(row.PLU)
    else if (row.PLU) typed.set(row.PLU, { row, cost, price, share: price === undefined ? undefined : share })
  }

  /** A typed cost leaves the price as it is. */
  function type(row: PriceRow, field: MassPriceField, value: number): void {
    const { cost, price } = toRaw(typed).get(row.PLU) ?? {}
    if (field === 'cost') return put({ row, cost: value, price })
    if (field === 'price') return put({ row, cost, price: value })
    // That of a stored price is rounded, and would lead to another one.
    if (cost === undefined && value === row.stored[field]) return put({ row })
    const reckoned = massPriceAt(field, value, cost ?? row.stored.cost, row)
    // No price has a gross profit of 100 %.
    if (Number.isFinite(reckoned) && reckoned >= 0)
      put({ row, cost, price: reckoned, share: { [field]: value } as TypedPrice['share'] })
  }

  /** An item as the services hold it now. */
  function renew(row: PriceRow): PriceRow {
    const earlier = toRaw(typed).get(row.PLU)
    if (earlier) put({ ...earlier, row })
    return row
  }

  /** These prices were taken, so they are stored now. */
  function settle(taken: Iterable<MassPriceChange>): void {
    for (const { plu, newCost, newPrice } of taken) {
      const earlier = typed.get(String(plu))
      if (!earlier) continue
      // The list shows the same row.
      earlier.row.stored = massPriceFigures(newCost, newPrice, earlier.row)
      put(earlier)
    }
  }

  /** As a chunk holds them: all of them, or those of some codes. */
  function pending(codes: Iterable<ItemCode> = typed.keys()): MassPriceChange[] {
    return [...codes].flatMap((code) => {
      const change = typed.get(String(code))
      if (!change) return []
      const { cost, price } = figuresWith(change)
      return { plu: change.row.PLU, newCost: cost, newPrice: price, oldPrice: change.row.stored.price }
    })
  }

  /** The changed ones among the rows, as the all-at-once request holds them. */
  function changedRows(rows: readonly PriceRow[]): MassPriceRow[] {
    return rows.flatMap((row, originalIndex) => {
      if (!typed.has(row.PLU)) return []
      const { PLU, Description, Description2, TaxLabels, stored } = row
      const old = { oldCost: stored.cost, oldPrice: stored.price }
      return { PLU, Description, Description2, TaxLabels, ...old, ...figuresOf(row), originalIndex }
    })
  }

  /** For the question about those that look mistyped. */
  const newPrices = (): NewPrice[] =>
    [...typed.values()].map((change) => {
      const { PLU, Description, stored, rate, exchange, symbol } = change.row
      const { cost, price } = figuresWith(change)
      const [now, before] = [cost, stored.cost].map((net) => withVat(net, rate) / exchange) as [number, number]
      return { name: Description || PLU, price, oldPrice: stored.price, cost: now, oldCost: before, symbol }
    })

  /** The same for costs, with VAT. */
  const newCosts = () =>
    [...typed.values()].map((change) => {
      const { PLU, Description, stored, exchange } = change.row
      const { costIncl, price } = figuresWith(change)
      const selling = price * exchange
      return { Description: Description || PLU, unitCost: costIncl, oldUnitCost: stored.costIncl, selling }
    })

  return {
    count: () => typed.size,
    has: ({ PLU }: Pick<PriceRow, 'PLU'>) => typed.has(PLU),
    of: ({ PLU }: Pick<PriceRow, 'PLU'>) => typed.get(PLU),
    all: () => [...typed.values()],
    clear: () => typed.clear(),
    figuresOf,
    peek,
    put,
    type,
    renew,
    settle,
    pending,
    changedRows,
    newPrices,
    newCosts,
  }
}

export function figuresWith({ row, cost = row.stored.cost, price = row.stored.price, share }: TypedPrice) {
  return { ...massPriceFigures(cost, price, row), ...share }
}
